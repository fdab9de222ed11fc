// file: break/silhouette.fsh
// The shape of a picture in one colour: edges and shadows of what has no round form.
void main() {
    gl_FragColor = v_color * texture2D(u_texture, v_texCoord).a;
}
