// file: break/ob_bre_australia.fsh
// A reward that cannot be had yet, a locked item.
void main() {
    vec4 color = texture2D(u_texture, v_texCoord) * v_color;
    gl_FragColor = vec4(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.a);
}
