#pragma once
#include <glm/vec3.hpp>
#include <vector>

namespace engine {

// A smooth curve through the given points, parameterized by arc length.
class Curve {
public:
    explicit Curve(std::vector<glm::vec3> points);

    glm::vec3 At(float fraction) const;  // fraction of the arc length, 0 to 1

private:
    glm::vec3 Tangent(int point) const;
    glm::vec3 Point(int segment, float t) const;

    std::vector<glm::vec3> points;
    std::vector<float> lengths;  // arc length from the start of the curve to each sample
};

}  // namespace engine
