#pragma once
#include "engine/anim/MotionTable.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace engine {

// Plays skeletal animations (motions) on the child nodes of its object. Nodes are matched by name, and
// missing ones are ignored. A trigger starts the motion that the motion table assigns to it for the current
// AnimationState, with a cross-fade from the previous motion. After the end of a motion, its last pose is
// kept.
class Animator : public Component {
public:
    MotionTableRef Motions;
    std::string PlayAtStart;  // name of a motion

    int AnimationState = 1;
    // Speed of a gait in metres per second, or playback rate of any other motion. 0: original speed of the
    // motion.
    float Speed = 0;
    float Mirror = 0;            // left and right are swapped if this is at least 0.5
    float TimeScale = 1;         // 0 freezes the animation
    bool HasRootMotion = false;  // the motion moves the object instead of playing in place
    // Interval in seconds at which a looped motion updates the pose, in sync with all other animators. During
    // cross-fades, the pose is updated every frame. 0: always every frame.
    float LoopStep = 0;
    // Starts looped motions, except gaits, at varying times, so that characters next to each other don't move
    // in sync.
    bool VariesLoopStart = false;

    // Called for each event of the current motion, in order, after the pose has been updated. The arguments
    // are the name of the event, such as "step", and its text. The text defaults to the name of the motion.
    // If the motion is mirrored, the texts "left" and "right" are swapped.
    Event<std::string, std::string> OnEvent;
    // If set, called with the root motion of each update instead of moving the object. The arguments are
    // translation and rotation in local space.
    Action<glm::vec3, glm::quat> RootMotionHandler;

    void Trigger(const std::string& trigger);
    void Play(const std::string& motion);
    void Stop();  // the next motion then starts without a cross-fade
    // Advances the animation immediately, outside the frame loop. A value of 0 applies the first pose of a
    // motion that has just been started, so that it is visible in the current frame.
    void Advance(float seconds);

    // Returns the number of seconds until the current gait reaches the phase at which it can change to this
    // motion without sliding feet. Returns 0 if the motion doesn't continue that gait.
    float SecondsUntilInPhase(const std::string& motion) const;

    // Time since the start of the latest motion, in seconds at its original speed. Keeps increasing after the
    // end of the motion.
    float PlayedTime() const;
    bool IsFinished() const;  // always false for looped motions
    std::string Playing() const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Animators;

    // A playing motion. Each layer is blended over the previous ones, with a weight that increases while it
    // fades in.
    struct Layer {
        MotionTable::Entry entry;
        bool isMirrored = false;
        double start = 0, time = 0;  // in seconds of the motion; keep increasing when it loops
        float age = 0;               // game time since its start, in seconds
        std::size_t nextEvent = 0;

        const Motion& motion() const { return *entry.motion; }
        float Weight() const { return age < entry.fade ? age / entry.fade : 1; }
    };

    void Start(const MotionTable::Entry& entry);
    double StartTimeOf(const Layer& next) const;
    void UpdateMirroring();
    float PlaybackRate(const Motion& motion) const;
    void Step(float seconds);
    void FindNodes();
    double ShownTime() const;
    void ShowPose() const;
    std::vector<glm::vec3> FootPositions() const;
    void LockFeet(const std::vector<glm::vec3>& before, Motion::RootMotion& rootMotion) const;
    void Move(const Motion::RootMotion& rootMotion);
    void SendEvents();

    std::vector<Layer> layers;
    std::shared_ptr<const Rig> rig;  // rig that the following nodes belong to
    std::vector<Ptr<SceneObject>> rotated, translated, feet;
    int rootRotationIndex = -1, rootTranslationIndex = -1;  // in the rig's lists, or -1

    BOOST_DESCRIBE_CLASS(Animator, (Component),
                         (Motions, PlayAtStart, AnimationState, Speed, Mirror, TimeScale, LoopStep,
                          VariesLoopStart, HasRootMotion, OnEvent, Trigger, Play),
                         (), ())
};

}  // namespace engine
