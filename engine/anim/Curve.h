#pragma once
#include <glm/vec3.hpp>
#include <vector>

namespace engine {

// A smooth curve through the given points, parameterized by arc length.
class Curve {
public:
    explicit Curve(std::vector<glm::vec3> waypoints);

    glm::vec3 At(float fraction) const;  // fraction of the arc length, 0 to 1

private:
    glm::vec3 TangentAt(int waypoint) const;
    glm::vec3 PointOnSegment(int segment, float fraction) const;

    std::vector<glm::vec3> waypoints;
    // Arc length from the start of the curve to each sample. Each segment between two waypoints is divided
    // into the same number of samples.
    std::vector<float> lengths;
};

}  // namespace engine
