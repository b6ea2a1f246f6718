#include "engine/anim/Curve.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/gtx/spline.hpp>

namespace engine {
namespace {
constexpr int samplesPerSegment = 16;
}

Curve::Curve(std::vector<glm::vec3> waypoints) : points(std::move(waypoints)), lengths{0} {
    for (int segment = 0; segment + 1 < int(points.size()); ++segment) {
        for (int i = 1; i <= samplesPerSegment; ++i) {
            glm::vec3 from = Point(segment, float(i - 1) / samplesPerSegment);
            glm::vec3 to = Point(segment, float(i) / samplesPerSegment);
            lengths.push_back(lengths.back() + glm::distance(from, to));
        }
    }
}

// Returns the tangent of the curve at a point. It mostly follows the shorter of the two adjacent segments,
// which prevents loops between unevenly spaced points.
glm::vec3 Curve::Tangent(int point) const {
    // The first and the last point only have one adjacent segment.
    int inSegment = std::max(point - 1, 0), outSegment = std::min(point, int(points.size()) - 2);
    glm::vec3 in = points[inSegment + 1] - points[inSegment];
    glm::vec3 out = points[outSegment + 1] - points[outSegment];
    float inLength = glm::length(in), outLength = glm::length(out);
    if (inLength <= 0 || outLength <= 0) return glm::vec3(0);
    return (in / inLength * outLength + out / outLength * inLength) / (inLength + outLength);
}

glm::vec3 Curve::Point(int segment, float t) const {
    const glm::vec3 &from = points[segment], &to = points[segment + 1];
    float length = glm::distance(from, to);
    return glm::hermite(from, Tangent(segment) * length, to, Tangent(segment + 1) * length, t);
}

glm::vec3 Curve::At(float fraction) const {
    if (points.empty()) return glm::vec3(0);
    if (fraction <= 0 || lengths.back() <= 0) return points.front();
    if (fraction >= 1) return points.back();

    // Find the last sample before the given length, and interpolate between it and the next one.
    float length = fraction * lengths.back();
    auto next = std::upper_bound(lengths.begin() + 1, lengths.end() - 1, length);
    int sample = int(next - lengths.begin()) - 1;
    float step = lengths[sample + 1] - lengths[sample];
    float stepFraction = step > 0 ? (length - lengths[sample]) / step : 0;
    float sampleInSegment = float(sample % samplesPerSegment) + stepFraction;
    return Point(sample / samplesPerSegment, sampleInSegment / samplesPerSegment);
}

}  // namespace engine
