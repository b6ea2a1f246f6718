#include "engine/models/Motion.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {
namespace {

// The step before a moment of one loop, and how far it is to the next.
struct Moment {
    std::size_t step;
    float share;

    Moment(const Motion& motion, double time) {
        double steps = motion.length > 0 ? std::clamp(time / motion.length, 0.0, 1.0) * motion.steps : 0;
        step = static_cast<std::size_t>(std::min<double>(steps, motion.steps - 1));
        share = static_cast<float>(steps - static_cast<double>(step));
    }

    // Of the node at this place among `count`.
    glm::quat Of(const std::vector<glm::quat>& turns, std::size_t count, std::size_t node) const {
        const glm::quat* before = &turns[step * count + node];
        return Between(before[0], before[count], share);
    }
    glm::vec3 Of(const std::vector<glm::vec3>& places, std::size_t count, std::size_t node) const {
        const glm::vec3* before = &places[step * count + node];
        return before[0] + (before[count] - before[0]) * share;
    }
};

std::vector<int> Opposites(const std::vector<std::string>& names) {
    std::vector<int> opposites;
    for (std::string name : names) {
        if (name.ends_with("_r"))
            name.back() = 'l';
        else if (name.ends_with("_l"))
            name.back() = 'r';
        auto found = std::find(names.begin(), names.end(), name);
        opposites.push_back(found == names.end() ? static_cast<int>(opposites.size())
                                                 : static_cast<int>(found - names.begin()));
    }
    return opposites;
}

glm::quat Reflected(const glm::quat& q) { return {q.w, q.x, -q.y, -q.z}; }
glm::vec3 Reflected(const glm::vec3& v) { return {-v.x, v.y, v.z}; }

}  // namespace

void Rig::FindOpposites() {
    turnedOpposite = Opposites(turned);
    movedOpposite = Opposites(moved);
}

// A straight line, brought back to length: exact enough between neighbours, and far quicker than the arc.
glm::quat Between(const glm::quat& a, const glm::quat& b, float share) {
    float other = glm::dot(a, b) < 0 ? -share : share, own = 1 - share;
    glm::quat mixed(a.w * own + b.w * other, a.x * own + b.x * other, a.y * own + b.y * other,
                    a.z * own + b.z * other);
    float scale = 1 / std::sqrt(glm::dot(mixed, mixed));
    return {mixed.w * scale, mixed.x * scale, mixed.y * scale, mixed.z * scale};
}

void Pose::MixIn(const Pose& other, float share) {
    for (std::size_t i = 0; i < turns.size(); ++i) turns[i] = Between(turns[i], other.turns[i], share);
    for (std::size_t i = 0; i < places.size(); ++i) places[i] += (other.places[i] - places[i]) * share;
}

void Motion::Sample(double time, bool isMirrored, Pose& pose) const {
    Moment moment(*this, isLooped ? std::fmod(time, length) : time);
    std::size_t turned = rig->turned.size(), moved = rig->moved.size();
    pose.turns.resize(turned);
    pose.places.resize(moved);
    for (std::size_t i = 0; i < turned; ++i) {
        glm::quat turn = moment.Of(turns, turned, i);
        pose.turns[isMirrored ? rig->turnedOpposite[i] : i] = isMirrored ? Reflected(turn) : turn;
    }
    for (std::size_t i = 0; i < moved; ++i) {
        glm::vec3 place = moment.Of(places, moved, i);
        pose.places[isMirrored ? rig->movedOpposite[i] : i] = isMirrored ? Reflected(place) : place;
    }
}

Motion::Way Motion::WayWithinLoop(int turnedNode, int movedNode, double from, double to) const {
    Moment start(*this, from), end(*this, to);
    Way way;
    glm::quat back(1, 0, 0, 0);
    if (turnedNode >= 0) {
        back = glm::conjugate(start.Of(turns, rig->turned.size(), turnedNode));
        way.turn = back * end.Of(turns, rig->turned.size(), turnedNode);
    }
    if (movedNode >= 0)
        way.move = back * (end.Of(places, rig->moved.size(), movedNode) -
                           start.Of(places, rig->moved.size(), movedNode));
    return way;
}

// A loop ends somewhere else than it began, so each is walked by itself and they are added up.
Motion::Way Motion::WayOf(int turnedNode, int movedNode, double from, double to, bool isMirrored) const {
    Way whole;
    double begin = isLooped ? std::floor(from / length) * length : 0;
    for (;;) {
        double end = isLooped ? std::min(to, begin + length) : to;
        Way way = WayWithinLoop(turnedNode, movedNode, from - begin, end - begin);
        whole.move += whole.turn * way.move;
        whole.turn = whole.turn * way.turn;
        if (end >= to) break;
        from = begin = begin + length;
    }
    return isMirrored ? Way{Reflected(whole.move), Reflected(whole.turn)} : whole;
}

std::size_t Motion::EventsBefore(double time) const {
    std::size_t number = 0;
    constexpr double rounding = 1e-4;
    while (TimeOfEvent(number) < time - rounding) ++number;
    return number;
}

double Motion::TimeOfEvent(std::size_t number) const {
    if (events.empty() || (!isLooped && number >= events.size()))
        return std::numeric_limits<double>::infinity();
    return static_cast<double>(number / events.size()) * length + EventNumber(number).time;
}

}  // namespace engine
