#include "engine/shader.h"

#include "engine/files.h"
#include "engine/graphics.h"
#include "engine/log.h"

#include <map>

namespace engine {
namespace {

constexpr const char* kVertex = R"(
uniform mat4 u_projection;
attribute vec3 a_position;
attribute vec2 a_texCoord;
attribute vec4 a_color;
varying vec4 v_color;
varying vec2 v_texCoord;
void main() {
    gl_Position = u_projection * vec4(a_position, 1.0);
    v_color = a_color;
    v_texCoord = a_texCoord;
}
)";

// Medium precision is ten bits on many phones: enough for a colour, but a whole pixel of a large picture. Complaints
// count the lines of the file that follows.
constexpr const char* kFragmentStart = R"(
precision mediump float;
uniform sampler2D u_texture;
varying vec4 v_color;
#ifdef GL_FRAGMENT_PRECISION_HIGH
varying highp vec2 v_texCoord;
#else
varying vec2 v_texCoord;
#endif
#line 1
)";

// Takes the larger of two copies somewhat earlier than the card would: bubbles stay crisp at half their size.
constexpr const char* kPlain = R"(
void main() { gl_FragColor = v_color * texture2D(u_texture, v_texCoord, -0.5); }
)";

unsigned compile(GLenum kind, const std::string& source, const std::string& name) {
    unsigned shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    int good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good) return shader;
    char message[1024] = "";
    glGetShaderInfoLog(shader, sizeof message, nullptr, message);
    log::complain("shader " + name + ": " + message);
    glDeleteShader(shader);
    return 0;
}

}  // namespace

Program::~Program() {
    if (program_ && context_ == graphics::context()) glDeleteProgram(program_);
}

void Program::build() const {
    context_ = graphics::context();
    program_ = 0;
    unsigned vertex = compile(GL_VERTEX_SHADER, kVertex, name_);
    unsigned fragment = compile(GL_FRAGMENT_SHADER, kFragmentStart + fragment_, name_);
    if (vertex && fragment) {
        program_ = glCreateProgram();
        glAttachShader(program_, vertex);
        glAttachShader(program_, fragment);
        glBindAttribLocation(program_, 0, "a_position");
        glBindAttribLocation(program_, 1, "a_texCoord");
        glBindAttribLocation(program_, 2, "a_color");
        glLinkProgram(program_);
        int good = 0;
        glGetProgramiv(program_, GL_LINK_STATUS, &good);
        if (good) {
            projection_ = glGetUniformLocation(program_, "u_projection");
        } else {
            log::complain("shader " + name_ + " does not link");
            glDeleteProgram(program_);
            program_ = 0;
        }
    }
    glDeleteShader(vertex);
    glDeleteShader(fragment);
}

bool Program::use(const float (&projection)[16]) const {
    if (context_ != graphics::context()) build();
    if (!program_) return false;
    glUseProgram(program_);
    glUniformMatrix4fv(projection_, 1, GL_FALSE, projection);
    return true;
}

const Program& plainProgram() {
    static const Program* plain = new Program("plain", kPlain);  // never destroyed: the context may go first
    return *plain;
}

std::shared_ptr<Shader> loadShader(std::string_view fragmentFile) {
    // Sprites with the same file share one program, and so one draw call.
    static std::map<std::string, std::weak_ptr<Program>, std::less<>> loaded;
    if (auto found = loaded.find(fragmentFile); found != loaded.end())
        if (auto alive = found->second.lock()) return alive;
    std::string name(fragmentFile);
    auto text = files::read(name);
    if (!text) {
        log::complain("shader " + name + " is missing");
        return nullptr;
    }
    auto fresh = std::make_shared<Program>(name, std::move(*text));
    loaded[name] = fresh;
    return fresh;
}

}  // namespace engine
