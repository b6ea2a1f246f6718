#include "engine/draw/Shader.h"

#include <GLES3/gl3.h>

#include "engine/core/Log.h"

namespace engine {
namespace {

// Logs the driver's error message if a shader can't be compiled or a program can't be linked.
template <class GetState, class GetLog>
void CheckStatus(GLuint object, GLenum state, GetState getState, GetLog getLog, const char* action) {
    GLint isAccepted = 0;
    getState(object, state, &isAccepted);
    if (isAccepted) return;
    char log[2000] = "";
    getLog(object, sizeof log, nullptr, log);
    LogError(std::string("a shader can't be ") + action + ": " + log);
}

GLuint Compile(GLenum kind, const char* source) {
    GLuint shader = glCreateShader(kind);
    const char* sources[] = {"#version 300 es\nprecision highp float;\nprecision highp int;\n", source};
    glShaderSource(shader, 2, sources, nullptr);
    glCompileShader(shader);
    CheckStatus(shader, GL_COMPILE_STATUS, glGetShaderiv, glGetShaderInfoLog, "compiled");
    return shader;
}

}  // namespace

Shader::Shader(const char* vertexSource, const char* fragmentSource) {
    program = glCreateProgram();
    GLuint parts[] = {Compile(GL_VERTEX_SHADER, vertexSource), Compile(GL_FRAGMENT_SHADER, fragmentSource)};
    for (GLuint part : parts) glAttachShader(program, part);
    glLinkProgram(program);
    for (GLuint part : parts) glDeleteShader(part);
    CheckStatus(program, GL_LINK_STATUS, glGetProgramiv, glGetProgramInfoLog, "linked");
}

Shader::~Shader() {
    if (IsAlive()) glDeleteProgram(program);
}
void Shader::Use() const { glUseProgram(program); }

int Shader::Uniform(const char* name) {
    auto [entry, isNew] = uniforms.try_emplace(name, -1);
    if (isNew) entry->second = glGetUniformLocation(program, name);
    return entry->second;
}

}  // namespace engine
