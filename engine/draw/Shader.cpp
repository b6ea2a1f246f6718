#include "engine/draw/Shader.h"

#include <GLES3/gl3.h>

#include "engine/core/Log.h"

namespace engine {
namespace {

// The compiler's own words about a part or a whole program that it refused.
template <class GetState, class GetWords>
void Check(GLuint object, GLenum state, GetState getState, GetWords getWords, const char* what) {
    GLint good = 0;
    getState(object, state, &good);
    if (good) return;
    char words[2000] = "";
    getWords(object, sizeof words, nullptr, words);
    LogError(std::string("a shader can't be ") + what + ": " + words);
}

GLuint Compile(GLenum kind, const char* text) {
    GLuint shader = glCreateShader(kind);
    const char* texts[] = {"#version 300 es\nprecision highp float;\nprecision highp int;\n", text};
    glShaderSource(shader, 2, texts, nullptr);
    glCompileShader(shader);
    Check(shader, GL_COMPILE_STATUS, glGetShaderiv, glGetShaderInfoLog, "compiled");
    return shader;
}

}  // namespace

Shader::Shader(const char* vertexText, const char* fragmentText) {
    program = glCreateProgram();
    GLuint parts[] = {Compile(GL_VERTEX_SHADER, vertexText), Compile(GL_FRAGMENT_SHADER, fragmentText)};
    for (GLuint part : parts) glAttachShader(program, part);
    glLinkProgram(program);
    for (GLuint part : parts) glDeleteShader(part);
    Check(program, GL_LINK_STATUS, glGetProgramiv, glGetProgramInfoLog, "linked");
}

Shader::~Shader() {
    if (IsAlive()) glDeleteProgram(program);
}
void Shader::Use() const { glUseProgram(program); }

int Shader::Uniform(const char* literal) {
    auto [place, isNew] = uniforms.try_emplace(literal, -1);
    if (isNew) place->second = glGetUniformLocation(program, literal);
    return place->second;
}

}  // namespace engine
