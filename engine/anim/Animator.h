#pragma once
#include "engine/anim/MotionTable.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace engine {

// Plays skeletal animations (motions) on the child nodes of its object. Nodes are matched by name, and
// missing nodes are ignored. Trigger("Shoot") plays the motion that the motion table lists for "Shoot" in the
// current AnimationState. A new motion fades in over the previous one. After the end of a motion, its last
// pose is kept.
class Animator : public Component {
public:
    MotionTableRef Motions;
    std::string PlayAtStart;  // name of the motion to play when the animator is enabled; none by default

    int AnimationState = 1;
    // For gaits: movement speed in metres per second. For other motions: playback rate. 0: all motions play
    // at their original speed.
    float Speed = 0;
    float Mirror = 0;            // if at least 0.5, motions are mirrored (left and right are swapped)
    float TimeScale = 1;         // multiplies the playback rate; 0 freezes the animation
    bool HasRootMotion = false;  // true: motions move the object; false: they play in place
    // Interval in seconds between the pose updates of looped motions. 0: every frame. Animators with the same
    // interval update in the same frames. Ignored during cross-fades.
    float LoopStep = 0;
    // Starts looped motions at different positions, so characters next to each other don't move in sync. Has
    // no effect on walks and runs, which continue in step with the previous motion.
    bool VariesLoopStart = false;

    // Called for each event of the current motion with the event's name and text, for example "step" and
    // "left". An event without text passes the name of the motion instead. In mirrored motions, "left" and
    // "right" are swapped.
    Event<std::string, std::string> OnEvent;
    // If set, called in each update instead of moving the object. The arguments are the translation and
    // rotation of the root motion, in local space.
    Action<glm::vec3, glm::quat> RootMotionHandler;

    void Trigger(const std::string& trigger);
    void Play(const std::string& motion);
    void Stop();  // stops all motions, so the next motion starts without a cross-fade
    // Advances the animation immediately, outside the frame loop. With 0 seconds, only updates the pose.
    void Advance(float seconds);

    // Returns the time in seconds until the feet reach the position in which `motion` starts. Returns 0 if
    // `motion` isn't a transition from the current gait.
    float SecondsUntilInPhase(const std::string& motion) const;

    // Playback time of the latest motion since its start, in seconds. Scales with the playback rate, and
    // keeps increasing after the end of the motion.
    float PlayedTime() const;
    bool IsFinished() const;            // always false for looped motions
    std::string PlayingMotion() const;  // name of the latest motion; empty if there is none

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Animators;

    // A motion that is playing. The layers are blended in order, and each new layer fades in over the
    // previous ones.
    struct Layer {
        MotionTable::Entry entry;
        bool isMirrored = false;
        // Playback position in seconds. Keeps increasing when the motion loops.
        double time = 0;
        double start = 0;         // initial value of `time`
        double previousTime = 0;  // value of `time` before the latest update
        float age = 0;            // seconds since the motion was started
        std::size_t nextEvent = 0;

        const Motion& motion() const { return *entry.motion; }
        float Weight() const { return age < entry.fade ? age / entry.fade : 1; }
    };

    bool IsMirrored(const MotionTable::Entry& entry) const;
    void Start(const MotionTable::Entry& entry);
    double StartTimeOf(const Layer& next) const;
    double StartPhaseOf(const Layer& next) const;
    void UpdateMirroring();
    float PlaybackRate(const Motion& motion) const;
    void Step(float seconds);
    void AdvanceLayers(float seconds);
    Motion::RootMotion BlendedRootMotion() const;
    void RemoveHiddenLayers();
    void FindNodes();
    double SampleTime() const;
    void ApplyPose() const;
    std::vector<glm::vec3> FootPositions() const;
    void LockFeet(const std::vector<glm::vec3>& feetBefore, Motion::RootMotion& rootMotion) const;
    void ApplyRootMotion(const Motion::RootMotion& rootMotion);
    void SendEvents();

    std::vector<Layer> layers;
    // The rig for which the animated nodes have been looked up. Null if they must be looked up again.
    std::shared_ptr<const Rig> rig;
    std::vector<Ptr<SceneObject>> rotatedNodes, translatedNodes, feet;
    // Indices of the root node in Rig::rotatedNodes and Rig::translatedNodes, or -1 if it isn't animated.
    int rootRotationIndex = -1, rootTranslationIndex = -1;

    BOOST_DESCRIBE_CLASS(Animator, (Component),
                         (Motions, PlayAtStart, AnimationState, Speed, Mirror, TimeScale, LoopStep,
                          VariesLoopStart, HasRootMotion, OnEvent, Trigger, Play),
                         (), ())
};

}  // namespace engine
