#pragma once
#include "engine/anim/MotionTable.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace engine {

// Plays skeletal animations (motions) on the child nodes of its object. Nodes are matched by name, and
// missing nodes are ignored. A trigger starts the motion that the motion table assigns to the trigger for the
// current AnimationState, with a cross-fade from the previous motion. After the end of a motion, its last
// pose is kept.
class Animator : public Component {
public:
    MotionTableRef Motions;
    std::string PlayAtStart;  // name of the motion to play when the animator is enabled; none by default

    int AnimationState = 1;
    // Speed of gaits in metres per second, and playback rate of other motions. 0: all motions play at their
    // original speed.
    float Speed = 0;
    float Mirror = 0;            // if at least 0.5, motions are mirrored (left and right are swapped)
    float TimeScale = 1;         // multiplies the playback rate; 0 freezes the animation
    bool HasRootMotion = false;  // true: motions move the object; false: they play in place
    // Interval in seconds at which a looped motion updates the pose, in sync with all other animators. During
    // cross-fades, the pose is updated every frame. 0: the pose is always updated every frame.
    float LoopStep = 0;
    // Starts looped motions, except gaits, at varying times, so that characters next to each other don't move
    // in sync.
    bool VariesLoopStart = false;

    // Called for each event of the current motion, in order, after the pose has been updated. The arguments
    // are the event's name and text, for example "step" and "left". If the event has no text, the second
    // argument is the name of the motion. In mirrored motions, "left" and "right" are swapped.
    Event<std::string, std::string> OnEvent;
    // If set, this handler is responsible for moving the object. Each update passes the translation and
    // rotation of the root motion, in local space.
    Action<glm::vec3, glm::quat> RootMotionHandler;

    void Trigger(const std::string& trigger);
    void Play(const std::string& motion);
    void Stop();  // stops all motions, so that the next motion starts without a cross-fade
    // Advances the animation immediately, outside the frame loop. A value of 0 applies the first pose of a
    // motion that has just been started, so that it is visible in the current frame.
    void Advance(float seconds);

    // Returns the number of seconds until the current gait reaches the phase at which it can change to
    // `motion` without sliding feet. Returns 0 if `motion` isn't designed to follow the current gait.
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

    // A motion that is playing. The layers are blended in order, and each new layer fades in over the
    // previous ones.
    struct Layer {
        MotionTable::Entry entry;
        bool isMirrored = false;
        // Position in the motion, in seconds at its original speed. Keeps increasing when the motion loops.
        double time = 0;
        double start = 0;  // initial value of `time`
        float age = 0;     // seconds since the motion was started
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
    double SampleTime() const;
    void ApplyPose() const;
    std::vector<glm::vec3> FootPositions() const;
    void LockFeet(const std::vector<glm::vec3>& before, Motion::RootMotion& rootMotion) const;
    void Move(const Motion::RootMotion& rootMotion);
    void SendEvents();

    std::vector<Layer> layers;
    std::shared_ptr<const Rig> rig;  // lists the names of rotatedNodes and translatedNodes
    std::vector<Ptr<SceneObject>> rotatedNodes, translatedNodes, feet;
    // Indices of the root node in Rig::rotatedNodes and Rig::translatedNodes; -1 if the list doesn't contain
    // it.
    int rootRotationIndex = -1, rootTranslationIndex = -1;

    BOOST_DESCRIBE_CLASS(Animator, (Component),
                         (Motions, PlayAtStart, AnimationState, Speed, Mirror, TimeScale, LoopStep,
                          VariesLoopStart, HasRootMotion, OnEvent, Trigger, Play),
                         (), ())
};

}  // namespace engine
