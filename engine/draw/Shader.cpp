#include "engine/draw/Shader.h"

#include <GLES3/gl3.h>

#include "engine/core/Log.h"

namespace engine {
namespace {

GLuint Compile(GLenum kind, const char* text) {
    GLuint shader = glCreateShader(kind);
    const char* texts[] = {"#version 300 es\nprecision highp float;\nprecision highp int;\n", text};
    glShaderSource(shader, 2, texts, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
        char words[2000] = "";
        glGetShaderInfoLog(shader, sizeof words, nullptr, words);
        LogError(std::string("a shader can't be compiled: ") + words);
    }
    return shader;
}

}  // namespace

Shader::Shader(const char* vertexText, const char* fragmentText) {
    program = glCreateProgram();
    GLuint parts[] = {Compile(GL_VERTEX_SHADER, vertexText), Compile(GL_FRAGMENT_SHADER, fragmentText)};
    for (GLuint part : parts) glAttachShader(program, part);
    glLinkProgram(program);
    for (GLuint part : parts) glDeleteShader(part);
    GLint good = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &good);
    if (!good) {
        char words[2000] = "";
        glGetProgramInfoLog(program, sizeof words, nullptr, words);
        LogError(std::string("a shader can't be linked: ") + words);
    }
}

Shader::~Shader() {
    if (IsAlive()) glDeleteProgram(program);
}
void Shader::Use() const { glUseProgram(program); }

int Shader::Uniform(const char* name) {
    auto [place, isNew] = uniforms.try_emplace(name, -1);
    if (isNew) place->second = glGetUniformLocation(program, name);
    return place->second;
}

}  // namespace engine
