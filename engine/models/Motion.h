#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// The nodes that the motions of one file move, by name. A node called "hand_r" is the other side's "hand_l".
struct Rig {
    std::vector<std::string> turned, moved;
    std::vector<int> turnedOpposite, movedOpposite;  // places of the other side's nodes in the same list

    void FindOpposites();
};

// Where the nodes of a rig are at a moment, beside their parents, in the order of its lists.
struct Pose {
    std::vector<glm::quat> turns;
    std::vector<glm::vec3> places;

    void MixIn(const Pose& other, float share);
};

// What moves a tree of nodes for a while: a run, a shot, a hop. It is kept in even steps, every node in each,
// so that a moment is found without a search and no motion leaves a trace in the next.
struct Motion {
    struct Event {
        double time = 0;
        std::string name, text;
    };

    std::string name;
    std::shared_ptr<const Rig> rig;
    double length = 0;
    bool isLooped = false;  // only what takes time
    float pace = 0;         // of a gait: metres a second at which feet don't slide
    // The gaits out of which it grows and that go on after it, and the share of their loop that fits.
    std::string before, next;
    float beforeShare = 0, nextShare = 0;
    std::vector<Event> events;  // in the order of their time

    int steps = 1;
    std::vector<glm::quat> turns;   // of all turned nodes at the start, then after each step
    std::vector<glm::vec3> places;  // the same of the moved ones

    // A gait begins with the right foot, and half a loop later it is its own mirror image.
    bool IsGait() const { return isLooped && pace != 0; }

    // The time runs on over all loops. In a mirrored pose the sides have changed places.
    void Sample(double time, bool isMirrored, Pose& pose) const;
    // The way that one node makes between two times, seen from where it was; -1 for what doesn't move at all.
    struct Way {
        glm::vec3 move{0};
        glm::quat turn{1, 0, 0, 0};
    };
    Way WayOf(int turnedNode, int movedNode, double from, double to, bool isMirrored) const;

    // Events are numbered on over all loops.
    std::size_t EventsBefore(double time) const;
    double TimeOfEvent(std::size_t number) const;  // infinite when there is none
    const Event& EventNumber(std::size_t number) const { return events[number % events.size()]; }

private:
    Way WayWithinLoop(int turnedNode, int movedNode, double from, double to) const;
};

// Between two directions, the short way round.
glm::quat Between(const glm::quat& a, const glm::quat& b, float share);

}  // namespace engine
