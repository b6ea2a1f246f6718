/*
 * Compiles two GLSL sources and links them into one program. Failures are only logged, so the
 * object exists even if its program can't be used.
 */
#include "engine/draw/Shader.h"

#include <GLES3/gl3.h>

#include "engine/core/Log.h"

namespace engine {
namespace {

// Logs the driver's error message if a shader couldn't be compiled or a program couldn't be linked.
template <class GetStatus, class GetLog>
void LogFailure(GLuint object, GLenum status, GetStatus getStatus, GetLog getLog, const char* operation) {
    GLint hasSucceeded = 0;
    getStatus(object, status, &hasSucceeded);
    if (hasSucceeded) return;
    char log[2000] = "";
    getLog(object, sizeof log, nullptr, log);
    LogError(std::string("a shader can't be ") + operation + ": " + log);
}

GLuint CompileShader(GLenum type, const char* source) {
    GLuint shader = glCreateShader(type);
    // A #version line must come before all other code, so this header is the first of two strings
    // that the driver joins.
    const char* sources[] = {"#version 300 es\nprecision highp float;\nprecision highp int;\n", source};
    glShaderSource(shader, 2, sources, nullptr);
    glCompileShader(shader);
    LogFailure(shader, GL_COMPILE_STATUS, glGetShaderiv, glGetShaderInfoLog, "compiled");
    return shader;
}

}  // namespace

Shader::Shader(const char* vertexSource, const char* fragmentSource) {
    program = glCreateProgram();
    GLuint shaders[] = {CompileShader(GL_VERTEX_SHADER, vertexSource),
                        CompileShader(GL_FRAGMENT_SHADER, fragmentSource)};
    for (GLuint shader : shaders) glAttachShader(program, shader);
    glLinkProgram(program);
    // The driver keeps an attached shader until its program is deleted, so these calls only give
    // up our handles.
    for (GLuint shader : shaders) glDeleteShader(shader);
    LogFailure(program, GL_LINK_STATUS, glGetProgramiv, glGetProgramInfoLog, "linked");
}

Shader::~Shader() {
    if (IsAlive()) glDeleteProgram(program);
}
void Shader::Use() const { glUseProgram(program); }

int Shader::Uniform(const char* name) {
    // A name the program doesn't use is cached as -1 too, so it is looked up once; OpenGL ignores
    // values set at location -1.
    auto [cached, isNew] = uniformLocations.try_emplace(name, -1);
    if (isNew) cached->second = glGetUniformLocation(program, name);
    return cached->second;
}

}  // namespace engine
