#include "engine/anim/Curve.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/gtx/spline.hpp>

namespace engine {
namespace {
constexpr int samplesPerSegment = 16;
}

Curve::Curve(std::vector<glm::vec3> points) : waypoints(std::move(points)), lengths{0} {
    for (int segment = 0; segment + 1 < int(waypoints.size()); ++segment) {
        for (int i = 1; i <= samplesPerSegment; ++i) {
            glm::vec3 previous = PointOnSegment(segment, float(i - 1) / samplesPerSegment);
            glm::vec3 sample = PointOnSegment(segment, float(i) / samplesPerSegment);
            lengths.push_back(lengths.back() + glm::distance(previous, sample));
        }
    }
}

// Returns the tangent of the curve at a waypoint. It mostly follows the shorter of the two adjacent segments,
// which prevents loops between unevenly spaced waypoints.
glm::vec3 Curve::TangentAt(int waypoint) const {
    // The first and the last waypoint only have one adjacent segment.
    int inSegment = std::max(waypoint - 1, 0), outSegment = std::min(waypoint, int(waypoints.size()) - 2);
    glm::vec3 in = waypoints[inSegment + 1] - waypoints[inSegment];
    glm::vec3 out = waypoints[outSegment + 1] - waypoints[outSegment];
    float inLength = glm::length(in), outLength = glm::length(out);
    if (inLength <= 0 || outLength <= 0) return glm::vec3(0);
    return (in / inLength * outLength + out / outLength * inLength) / (inLength + outLength);
}

glm::vec3 Curve::PointOnSegment(int segment, float fraction) const {
    const glm::vec3 &start = waypoints[segment], &end = waypoints[segment + 1];
    float length = glm::distance(start, end);
    return glm::hermite(start, TangentAt(segment) * length, end, TangentAt(segment + 1) * length, fraction);
}

glm::vec3 Curve::At(float fraction) const {
    if (waypoints.empty()) return glm::vec3(0);
    if (fraction <= 0 || lengths.back() <= 0) return waypoints.front();
    if (fraction >= 1) return waypoints.back();

    // Find the last sample before the given length, and interpolate between it and the next one.
    float length = fraction * lengths.back();
    auto next = std::upper_bound(lengths.begin() + 1, lengths.end() - 1, length);
    int sample = int(next - lengths.begin()) - 1;
    float untilNext = lengths[sample + 1] - lengths[sample];
    float sampleFraction = untilNext > 0 ? (length - lengths[sample]) / untilNext : 0;
    float samplesIntoSegment = float(sample % samplesPerSegment) + sampleFraction;
    return PointOnSegment(sample / samplesPerSegment, samplesIntoSegment / samplesPerSegment);
}

}  // namespace engine
