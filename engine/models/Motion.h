#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// Names of the nodes that are animated by the motions of a file. Nodes such as "hand_r" and "hand_l" are
// mirror images, which are swapped in mirrored motions.
struct Rig {
    std::vector<std::string> rotatedNodes, translatedNodes;
    // For each node in the lists above, the index of its mirror image (left/right).
    std::vector<int> rotatedMirrorIndices, translatedMirrorIndices;

    void FindMirrorImages();
};

// Local rotations and positions of a rig's nodes at one point in time, in the order of Rig::rotatedNodes and
// Rig::translatedNodes.
struct Pose {
    std::vector<glm::quat> rotations;
    std::vector<glm::vec3> positions;

    void Blend(const Pose& other, float fraction);  // 0: keeps this pose; 1: replaces it with the other one
};

// A skeletal animation, such as a run or a shot. It is stored as samples at a constant rate, which are faster
// to evaluate than keyframes.
struct Motion {
    struct Event {
        double time = 0;
        std::string name, text;
    };

    std::string name;
    std::shared_ptr<const Rig> rig;
    double length = 0;
    bool isLooped = false;  // must be false if `length` is 0
    // Gaits: the speed in metres per second at which the feet don't slide. 0 for other motions.
    float gaitSpeed = 0;
    // For motions between two gaits, such as a shot during a run: the previous and the next gait, and the
    // phase of each gait (0 to 1) at the transition.
    std::string previousGait, nextGait;
    float entryPhase = 0, exitPhase = 0;
    std::vector<Event> events;  // sorted by time

    int stepCount = 1;  // number of equal intervals between the samples
    // The samples in chronological order. Each sample consists of the rotations of Rig::rotatedNodes and the
    // positions of Rig::translatedNodes.
    std::vector<glm::quat> rotations;
    std::vector<glm::vec3> positions;

    // A gait is a looped walk or run. Its loop starts when the right foot lands, and the second
    // half mirrors the first.
    bool IsGait() const { return isLooped && gaitSpeed != 0; }

    // Computes the pose at `time`. For looped motions, `time` may exceed `length`. Mirroring swaps left and
    // right.
    void Sample(double time, bool isMirrored, Pose& pose) const;
    // Returns the movement of a node between two points in time, relative to its pose at `from`.
    // `rotatedNode` and `translatedNode` are the node's indices into Rig::rotatedNodes and
    // Rig::translatedNodes, or -1 if it isn't in the list.
    struct RootMotion {
        glm::vec3 translation{0};
        glm::quat rotation{1, 0, 0, 0};
    };
    RootMotion RootMotionOf(int rotatedNode, int translatedNode, double from, double to,
                            bool isMirrored) const;

    // Events are numbered from 0, across loops: if a loop has two events, number 2 is the first event of the
    // second loop.
    std::size_t EventCountBefore(double time) const;
    double TimeOfEvent(std::size_t number) const;  // in seconds; infinity if there is no such event
    const Event& EventAt(std::size_t number) const { return events[number % events.size()]; }

private:
    RootMotion RootMotionWithinLoop(int rotatedNode, int translatedNode, double from, double to) const;
};

// Normalized linear interpolation along the shorter arc.
glm::quat Nlerp(const glm::quat& a, const glm::quat& b, float fraction);

}  // namespace engine
