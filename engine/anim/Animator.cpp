#include "engine/anim/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace engine {

REGISTER_COMPONENT(Animator)

// Updates all enabled animators. Events are sent after all poses have been updated, so event handlers see
// every character in its new position.
class Animators {
public:
    static Animators& Instance() {
        // This singleton is never destroyed, because the frame loop holds a pointer to it.
        static Animators& animators = *new Animators;
        return animators;
    }

    void Add(Animator& animator) { enabled.push_back(&animator); }
    void Remove(Animator& animator) {
        auto found = std::find(enabled.begin(), enabled.end(), &animator);
        if (found != enabled.end()) *found = nullptr;  // null entries are erased after the next update
    }

private:
    Animators() {
        RunEveryFrame(Stage::Clips, [this] {
            ForEach([](Animator& animator) { animator.Step(Time::Delta()); });
            ForEach([](Animator& animator) { animator.SendEvents(); });
            std::erase(enabled, nullptr);
        });
    }

    template <class Function>
    void ForEach(Function function) {
        // Iterates by index, because the function may enable other animators.
        for (std::size_t i = 0; i < enabled.size(); ++i)
            if (Ptr<Animator> animator = enabled[i])
                RunCatchingErrors("a motion", [&] { function(*animator); });
    }

    std::vector<Animator*> enabled;
};

namespace {

int IndexOf(const std::vector<std::string>& names, const std::string& name) {
    auto found = std::find(names.begin(), names.end(), name);
    return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

// Mirroring a gait looks the same as shifting it by half a loop.
constexpr double mirroredPhaseShift = 0.5;

// The phase of a gait in which the feet pass each other, like those of a standing character.
constexpr double standingPhase = 0.25;

std::string SwapLeftAndRight(const std::string& text) {
    if (text == "left") return "right";
    if (text == "right") return "left";
    return text;
}

double FractionalPart(double number) { return number - std::floor(number); }

// Returns a different fraction of a loop, from 0 to 1, on each call. Unlike random numbers, consecutive
// results are always far apart, so characters don't move in sync.
double NextQuasirandomFraction() {
    constexpr double step = 0.618034;  // fractional part of the golden ratio
    static double fraction = 0;
    fraction = FractionalPart(fraction + step);
    return fraction;
}

}  // namespace

void Animator::OnDisabled() {
    Animators::Instance().Remove(*this);
    // The animated nodes may be replaced while the animator is disabled, so they must be looked up again.
    rig = nullptr;
    rotatedNodes.clear();
    translatedNodes.clear();
    feet.clear();
}

void Animator::OnEnabled() {
    Animators::Instance().Add(*this);
    if (!PlayAtStart.empty()) Play(PlayAtStart);
}

void Animator::Trigger(const std::string& trigger) {
    const MotionTable::Entry* entry = Motions ? Motions->Find(trigger, AnimationState) : nullptr;
    if (entry)
        Start(*entry);
    else
        LogError("no motion for trigger " + trigger + " in state " + std::to_string(AnimationState) +
                 " of \"" + Object()->name + "\"");
}

void Animator::Play(const std::string& motion) {
    auto found = Motions ? Motions->model->FindMotion(motion) : nullptr;
    if (found)
        Start({found, Motions->fade});
    else
        LogError("there is no motion " + motion + " for \"" + Object()->name + "\"");
}

void Animator::Stop() { layers.clear(); }

bool Animator::IsMirrored(const MotionTable::Entry& entry) const {
    return entry.isMirrored != (Mirror >= 0.5f);
}

void Animator::Start(const MotionTable::Entry& entry) {
    Layer next{.entry = entry, .isMirrored = IsMirrored(entry)};
    next.start = StartTimeOf(next);
    next.time = next.start;
    next.nextEvent = entry.motion->EventCountBefore(next.time);

    // A motion that hasn't advanced yet is replaced without a cross-fade.
    if (!layers.empty() && layers.back().age == 0) layers.pop_back();
    // There are no cross-fades between different rigs.
    if (!layers.empty() && layers.back().motion().rig != entry.motion->rig) layers.clear();
    layers.push_back(std::move(next));
}

// Returns the initial playback position of the next motion.
double Animator::StartTimeOf(const Layer& next) const {
    const Motion& motion = next.motion();
    if (motion.IsGait()) return StartPhaseOf(next) * motion.length;
    if (VariesLoopStart && motion.isLooped) return motion.length * NextQuasirandomFraction();
    return 0;
}

// Returns the phase at which the next gait starts, from 0 to 1. It continues at the phase that the previous
// motion has reached, so the feet keep their rhythm. A transition reaches `exitPhase` at its end. After a
// looped motion, such as standing, the gait doesn't start with a long stride, which would push the character
// forward.
double Animator::StartPhaseOf(const Layer& next) const {
    double phase = 0;
    if (!layers.empty()) {
        const Layer& previous = layers.back();
        const Motion& motion = previous.motion();
        if (motion.IsGait())
            phase = previous.time / motion.length;
        else if (motion.nextGait == next.motion().name)
            phase = motion.exitPhase - std::max(motion.length - previous.time, 0.0) / next.motion().length;
        else if (motion.isLooped)
            phase = standingPhase;
        if (previous.isMirrored) phase += mirroredPhaseShift;
    }
    if (next.isMirrored) phase += mirroredPhaseShift;
    return FractionalPart(phase);
}

float Animator::SecondsUntilInPhase(const std::string& motion) const {
    auto next = Motions ? Motions->model->FindMotion(motion) : nullptr;
    if (!next || layers.empty() || layers.back().motion().name != next->previousGait) return 0;

    const Layer& current = layers.back();
    const Motion& gait = current.motion();
    double remainingPhase = next->entryPhase - current.time / gait.length;
    if (current.isMirrored != (Mirror >= 0.5f)) remainingPhase += mirroredPhaseShift;
    return static_cast<float>(FractionalPart(remainingPhase) * gait.length /
                              (PlaybackRate(gait) * TimeScale));
}

// Applies changes of `Mirror` to the current motion.
void Animator::UpdateMirroring() {
    Layer& current = layers.back();
    const bool isMirrored = IsMirrored(current.entry);
    if (current.isMirrored == isMirrored) return;

    if (current.motion().IsGait()) {  // mirroring and shifting the gait together preserves the current pose
        const double shift = current.motion().length * mirroredPhaseShift;
        current.start += shift;
        current.time += shift;
        current.nextEvent = current.motion().EventCountBefore(current.time);
    } else if (current.age > 0) {  // fade over to the mirrored motion
        layers.push_back(current);
        layers.back().age = 0;
    }
    layers.back().isMirrored = isMirrored;
}

float Animator::PlaybackRate(const Motion& motion) const {
    if (Speed == 0) return 1;
    return motion.gaitSpeed != 0 ? Speed / motion.gaitSpeed : Speed;
}

void Animator::Advance(float seconds) {
    Step(seconds);
    SendEvents();
}

void Animator::Step(float seconds) {
    if (layers.empty() || !Motions) return;
    if (rig != layers.back().motion().rig) FindNodes();
    UpdateMirroring();
    AdvanceLayers(seconds * TimeScale);
    Motion::RootMotion rootMotion;
    if (HasRootMotion) rootMotion = BlendedRootMotion();
    RemoveHiddenLayers();

    const bool locksFeet = HasRootMotion && layers.size() > 1;
    const auto feetBefore = locksFeet ? FootPositions() : std::vector<glm::vec3>();
    ApplyPose();
    if (locksFeet) LockFeet(feetBefore, rootMotion);
    if (HasRootMotion) ApplyRootMotion(rootMotion);
}

void Animator::AdvanceLayers(float seconds) {
    for (Layer& layer : layers) {
        layer.previousTime = layer.time;
        layer.time += seconds * PlaybackRate(layer.motion());
        layer.age += seconds;
    }
}

// Returns the movement of the root node since the previous update.
Motion::RootMotion Animator::BlendedRootMotion() const {
    Motion::RootMotion blended;
    for (const Layer& layer : layers) {
        const Motion::RootMotion movement = layer.motion().RootMotionOf(
            rootRotationIndex, rootTranslationIndex, layer.previousTime, layer.time, layer.isMirrored);
        const bool isFirst = &layer == &layers.front();
        const float weight = isFirst ? 1 : layer.Weight();
        blended.translation += (movement.translation - blended.translation) * weight;
        blended.rotation = Nlerp(blended.rotation, movement.rotation, weight);
    }
    return blended;
}

// Removes the layers below the last one that has completely faded in.
void Animator::RemoveHiddenLayers() {
    auto isOpaque = [](const Layer& layer) { return layer.Weight() >= 1; };
    const auto lastOpaque = std::find_if(layers.rbegin(), layers.rend(), isOpaque);
    if (lastOpaque != layers.rend()) layers.erase(layers.begin(), lastOpaque.base() - 1);
}

// Returns the positions of the feet in the local space of the animated object.
std::vector<glm::vec3> Animator::FootPositions() const {
    std::vector<glm::vec3> positions;
    for (const auto& foot : feet) positions.push_back(transform().ToLocal(foot->transform.Position()));
    return positions;
}

// Adjusts the root motion during a cross-fade, to keep the lowest foot from sliding on the ground. Feet that
// slide further than `maxSlip` are ignored, because they mean that the footballer is falling or getting up.
void Animator::LockFeet(const std::vector<glm::vec3>& feetBefore, Motion::RootMotion& rootMotion) const {
    constexpr float maxSlip = 0.12f;     // in metres per frame
    constexpr float maxHeight = 0.045f;  // in metres; higher feet aren't on the ground
    const auto feetAfter = FootPositions();
    float lowestHeight = maxHeight;
    for (std::size_t i = 0; i < feetBefore.size(); ++i) {
        const float height = std::max(feetBefore[i].y, feetAfter[i].y);
        if (height >= lowestHeight) continue;

        // Calculate the translation that keeps the foot in place. The height of the object doesn't change.
        const glm::vec3 translation = feetBefore[i] - rootMotion.rotation * feetAfter[i];
        const glm::vec3 unlocked(rootMotion.translation.x, translation.y, rootMotion.translation.z);
        if (glm::distance(translation, unlocked) > maxSlip) continue;
        lowestHeight = height;
        rootMotion.translation.x = translation.x;
        rootMotion.translation.z = translation.z;
    }
}

// Looks up the child nodes that the current motion animates. The root node is skipped, because its motion is
// handled separately (see HasRootMotion).
void Animator::FindNodes() {
    auto findAll = [this](const std::vector<std::string>& names) {
        std::vector<Ptr<SceneObject>> nodes;
        for (const std::string& name : names)
            nodes.push_back(name == Motions->root ? nullptr : Object()->Find(name));
        return nodes;
    };
    rig = layers.back().motion().rig;
    rotatedNodes = findAll(rig->rotatedNodes);
    translatedNodes = findAll(rig->translatedNodes);
    rootRotationIndex = IndexOf(rig->rotatedNodes, Motions->root);
    rootTranslationIndex = IndexOf(rig->translatedNodes, Motions->root);
    feet = findAll(Motions->feet);
    std::erase(feet, nullptr);

    // If the model's nodes don't exist yet, look them up again in the next frame.
    auto exists = [](const Ptr<SceneObject>& node) { return bool(node); };
    const bool hasNodes = std::any_of(rotatedNodes.begin(), rotatedNodes.end(), exists) ||
                          std::any_of(translatedNodes.begin(), translatedNodes.end(), exists);
    if (!hasNodes) rig = nullptr;
}

// Returns the time at which the first layer's motion is sampled. If LoopStep is set, the time is rounded, so
// all animators with the same LoopStep update their poses in the same frames.
double Animator::SampleTime() const {
    const Layer& layer = layers.front();
    if (LoopStep <= 0 || layers.size() > 1 || !layer.motion().isLooped) return layer.time;

    const double timeSinceStep = std::fmod(Time::Now(), LoopStep);
    const double stepsPerLoop = std::round(layer.motion().length / LoopStep);
    const double step = std::round((layer.time - timeSinceStep) / LoopStep);
    return std::fmod(step, stepsPerLoop) * LoopStep;
}

void Animator::ApplyPose() const {
    static Pose pose, layerPose;  // reused between frames to avoid allocations
    layers.front().motion().Sample(SampleTime(), layers.front().isMirrored, pose);
    for (std::size_t i = 1; i < layers.size(); ++i) {
        layers[i].motion().Sample(layers[i].time, layers[i].isMirrored, layerPose);
        pose.Blend(layerPose, layers[i].Weight());
    }

    for (std::size_t i = 0; i < rotatedNodes.size(); ++i)
        if (rotatedNodes[i]) rotatedNodes[i]->transform.SetLocalRotation(pose.rotations[i]);
    for (std::size_t i = 0; i < translatedNodes.size(); ++i)
        if (translatedNodes[i]) translatedNodes[i]->transform.SetLocalPosition(pose.positions[i]);
}

void Animator::ApplyRootMotion(const Motion::RootMotion& rootMotion) {
    if (RootMotionHandler) {
        RootMotionHandler(rootMotion.translation, rootMotion.rotation);
        return;
    }
    Transform& target = transform();
    target.SetLocalPosition(target.LocalPosition() +
                            target.LocalRotation() * (rootMotion.translation * target.LocalScale()));
    target.SetLocalRotation(glm::normalize(target.LocalRotation() * rootMotion.rotation));
}

// Sends the events of the latest motion, but not of motions that are fading out.
void Animator::SendEvents() {
    if (layers.empty()) return;
    Layer& current = layers.back();
    const std::size_t firstEvent = current.nextEvent;
    while (current.motion().TimeOfEvent(current.nextEvent) <= current.time) ++current.nextEvent;
    if (current.nextEvent == firstEvent) return;

    const Layer sender = current;  // a copy, because event handlers may start another motion
    for (std::size_t i = firstEvent; i < sender.nextEvent; ++i) {
        const Motion::Event& event = sender.motion().EventAt(i);
        const std::string& text = event.text.empty() ? sender.motion().name : event.text;
        OnEvent(event.name, sender.isMirrored ? SwapLeftAndRight(text) : text);
    }
}

float Animator::PlayedTime() const {
    return layers.empty() ? 0 : static_cast<float>(layers.back().time - layers.back().start);
}

bool Animator::IsFinished() const {
    return !layers.empty() && !layers.back().motion().isLooped &&
           layers.back().time >= layers.back().motion().length;
}

std::string Animator::PlayingMotion() const { return layers.empty() ? "" : layers.back().motion().name; }

}  // namespace engine
