#pragma once
#include <unordered_map>

#include "engine/draw/GpuResource.h"

namespace engine {

// A shader program, compiled from GLSL ES 3.00 source code without a #version line. Logs compiler errors.
class Shader : GpuResource {
public:
    Shader(const char* vertexSource, const char* fragmentSource);
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    void Use() const;
    // Returns the location of a uniform. `name` must be a string literal: locations are cached by its
    // address, because this function is called many times per frame.
    int Uniform(const char* name);

private:
    unsigned program = 0;
    std::unordered_map<const char*, int> uniformLocations;
};

}  // namespace engine
