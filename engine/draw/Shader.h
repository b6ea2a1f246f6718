#pragma once
#include <unordered_map>

#include "engine/draw/OnCard.h"

namespace engine {

// A program on the card. Both texts are bodies of GLSL ES 3.00 without the version line; a mistake in them is
// logged with the compiler's own words.
class Shader : OnCard {
public:
    Shader(const char* vertexText, const char* fragmentText);
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    void Use() const;
    int Uniform(const char* literal);  // its address tells which one it is, many times a frame

private:
    unsigned program = 0;
    std::unordered_map<const char*, int> uniforms;
};

}  // namespace engine
