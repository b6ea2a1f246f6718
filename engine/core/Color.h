#pragma once
#include <glm/vec4.hpp>
#include <optional>
#include <string_view>

namespace engine {

// An RGBA colour. Each component ranges from 0 to 1.
struct Color : glm::vec4 {
    Color() : glm::vec4(1) {}
    Color(float r, float g, float b, float a = 1) : glm::vec4(r, g, b, a) {}
    explicit Color(glm::vec4 v) : glm::vec4(v) {}

    // Parses a colour in the form "#RRGGBB" or "#RRGGBBAA". The '#' is optional.
    static std::optional<Color> FromHex(std::string_view text);
};

}  // namespace engine
