#pragma once
#include "engine/anim/MotionTable.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace engine {

// Moves the nodes below its object by the motions of a table: a trigger starts the one that belongs to the
// AnimationState of that moment, and it takes over little by little from what was playing. The last pose
// stays. Nodes are found by name, so any tree will do that has some of them.
class Animator : public Component {
public:
    MotionTableRef Motions;
    std::string PlayAtStart;  // a motion by name

    int AnimationState = 1;
    // Metres a second for gaits, a share of its own pace for any other motion; 0 leaves it alone.
    float Speed = 0;
    float Mirror = 0;            // from 0.5 on the sides change places
    float TimeScale = 1;         // 0 freezes everything
    bool HasRootMotion = false;  // the object goes where the motion goes; else it moves on the spot
    float LoopStep = 0;          // seconds: a loop that plays alone goes on in such steps, with all others
    // All loops but gaits: who waits beside others doesn't breathe in step with them.
    bool StartsLoopsAnywhere = false;

    // What a motion tells on its way, in order, once its moment is shown: a name such as "step", and a text.
    Event<std::string, std::string> OnEvent;
    // Takes the place of moving the object: how far the motion went in this step, seen from the object.
    Action<glm::vec3, glm::quat> RootMotionHandler;

    void Trigger(const std::string& trigger);
    void Play(const std::string& motion);
    void Stop();  // the next motion doesn't take over from this one: it is there at once
    // A step at once, also one of no time: then the trigger's motion is there before the frame is over.
    void Advance(float seconds);

    // Until the gait that plays comes to the moment out of which this motion grows: started then, it lets no
    // foot slide. 0 for what doesn't depend on it.
    float SecondsUntilFit(const std::string& motion) const;

    // Of the motion that was started last, from its start on, while it still fades in and after its end, too.
    float PlayedTime() const;
    bool IsFinished() const;  // never, for a loop
    std::string Playing() const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Animators;

    // A motion on its way. Each covers those before it as far as it has faded in.
    struct Layer {
        MotionTable::Entry entry;
        bool isMirrored = false;
        double start = 0, time = 0;  // on the motion's own line, which runs on over all loops
        float age = 0;               // seconds of the game since its start
        std::size_t nextEvent = 0;

        const Motion& motion() const { return *entry.motion; }
        float Share() const { return age < entry.fade ? age / entry.fade : 1; }
    };

    void Start(const MotionTable::Entry& entry);
    double TimeInStepWith(const Layer& next) const;
    void ChangeSides();
    float PaceOf(const Motion& motion) const;
    void Step(float seconds);
    void FindNodes();
    double ShownTime() const;
    void ShowPose() const;
    std::vector<glm::vec3> FeetPlaces() const;
    void StandOnFeet(const std::vector<glm::vec3>& before, Motion::Way& way) const;
    void Move(const Motion::Way& way);
    void SendEvents();

    std::vector<Layer> layers;
    std::shared_ptr<const Rig> known;  // whose nodes these are
    std::vector<Ptr<SceneObject>> turned, moved, feet;
    int rootTurn = -1, rootMove = -1;  // their places in the rig's lists

    BOOST_DESCRIBE_CLASS(Animator, (Component),
                         (Motions, PlayAtStart, AnimationState, Speed, Mirror, TimeScale, LoopStep,
                          StartsLoopsAnywhere, HasRootMotion, OnEvent, Trigger, Play),
                         (), ())
};

}  // namespace engine
