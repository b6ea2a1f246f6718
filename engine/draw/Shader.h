#pragma once
#include <unordered_map>

#include "engine/draw/GpuResource.h"

namespace engine {

// A shader program. The source texts are GLSL ES 3.00 without the #version line. Compiler errors are logged.
class Shader : GpuResource {
public:
    Shader(const char* vertexText, const char* fragmentText);
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    void Use() const;
    // Returns the location of a uniform. `name` must be a string literal: locations are cached by its
    // address, because this function is called many times per frame.
    int Uniform(const char* name);

private:
    unsigned program = 0;
    std::unordered_map<const char*, int> uniforms;
};

}  // namespace engine
