#include "engine/anim/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace engine {

REGISTER_COMPONENT(Animator)

// The animators that are on. First all move, then all tell their events: who listens finds everybody in
// place.
class Animators {
public:
    static Animators& Instance() {
        static Animators& animators = *new Animators;  // never destroyed: the frame loop keeps its step
        return animators;
    }

    void Add(Animator& animator) { list.push_back(&animator); }
    void Remove(Animator& animator) {
        auto found = std::find(list.begin(), list.end(), &animator);
        if (found != list.end()) *found = nullptr;  // the gap goes after the next pass
    }

private:
    Animators() {
        AddStep(Stage::Clips, [this] {
            ForEach([](Animator& animator) { animator.Step(Time::Delta()); });
            ForEach([](Animator& animator) { animator.SendEvents(); });
            std::erase(list, nullptr);
        });
    }

    template <class Do>
    void ForEach(Do act) {
        for (std::size_t i = 0; i < list.size(); ++i)
            if (Ptr<Animator> animator = list[i]) Guarded("a motion", [&] { act(*animator); });
    }

    std::vector<Animator*> list;
};

namespace {

int PlaceIn(const std::vector<std::string>& names, const std::string& name) {
    auto found = std::find(names.begin(), names.end(), name);
    return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

constexpr float longestSlip = 0.12f;  // in a frame

std::string OtherSide(const std::string& text) {
    return text == "left" ? "right" : text == "right" ? "left" : text;
}

// From 0 to 1, each far from those before it.
double AnyShare() {
    static double share = 0;
    share += 0.618034;
    return share -= std::floor(share);
}

}  // namespace

void Animator::OnDisabled() {
    Animators::Instance().Remove(*this);
    known = nullptr;  // the nodes are looked for again: by then there may be others
    turned.clear();
    moved.clear();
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
        LogError("no motion for " + trigger + " " + std::to_string(AnimationState) + " of \"" +
                 Object()->name + "\"");
}

void Animator::Play(const std::string& motion) {
    auto found = Motions ? Motions->model->FindMotion(motion) : nullptr;
    if (found)
        Start({found, Motions->fade});
    else
        LogError("no motion " + motion + " of \"" + Object()->name + "\"");
}

void Animator::Stop() { layers.clear(); }

void Animator::Start(const MotionTable::Entry& entry) {
    Layer next{entry, entry.isMirrored != (Mirror >= 0.5f)};
    next.start = next.time = TimeInStepWith(next);
    next.nextEvent = entry.motion->EventsBefore(next.time);
    if (!layers.empty() && layers.back().age == 0) layers.pop_back();  // nobody has seen it
    if (!layers.empty() && layers.back().motion().rig != entry.motion->rig)
        layers.clear();  // for other nodes
    layers.push_back(std::move(next));
}

// Gaits follow one another without a change of foot: a share of the loop, counted from the right foot's
// landing.
double Animator::TimeInStepWith(const Layer& next) const {
    if (!next.motion().IsGait())
        return StartsLoopsAnywhere && next.motion().isLooped ? next.motion().length * AnyShare() : 0;
    double share = 0;
    if (!layers.empty()) {
        const Layer& last = layers.back();
        const Motion& motion = last.motion();
        if (motion.IsGait())
            share = last.time / motion.length;
        else if (motion.next == next.motion().name)  // it may be left a little before its end
            share = motion.nextShare - std::max(motion.length - last.time, 0.0) / next.motion().length;
        if (last.isMirrored) share += 0.5;
    }
    if (next.isMirrored) share += 0.5;
    return (share - std::floor(share)) * next.motion().length;
}

float Animator::SecondsUntilFit(const std::string& motion) const {
    auto next = Motions ? Motions->model->FindMotion(motion) : nullptr;
    if (!next || layers.empty() || layers.back().motion().name != next->before) return 0;
    const Layer& last = layers.back();
    double share = next->beforeShare - last.time / last.motion().length;
    if (last.isMirrored != (Mirror >= 0.5f)) share += 0.5;
    return static_cast<float>((share - std::floor(share)) * last.motion().length / PaceOf(last.motion()));
}

void Animator::ChangeSides() {
    Layer changed = layers.back();
    changed.isMirrored = changed.entry.isMirrored != (Mirror >= 0.5f);
    if (changed.isMirrored == layers.back().isMirrored) return;
    if (changed.motion().IsGait()) {  // the other foot's turn is the same picture
        changed.start += changed.motion().length / 2;
        changed.time += changed.motion().length / 2;
        changed.nextEvent = changed.motion().EventsBefore(changed.time);
    } else if (changed.age > 0) {
        layers.push_back(changed);
        layers.back().age = 0;
        return;
    }
    layers.back() = changed;
}

float Animator::PaceOf(const Motion& motion) const {
    if (Speed == 0) return 1;
    return motion.pace != 0 ? Speed / motion.pace : Speed;
}

void Animator::Advance(float seconds) {
    Step(seconds);
    SendEvents();
}

void Animator::Step(float seconds) {
    if (layers.empty() || !Motions) return;
    if (known != layers.back().motion().rig) FindNodes();
    ChangeSides();
    seconds *= TimeScale;
    Motion::Way way;
    for (Layer& layer : layers) {
        double before = layer.time;
        layer.time += seconds * PaceOf(layer.motion());
        layer.age += seconds;
        if (!HasRootMotion) continue;
        Motion::Way own = layer.motion().WayOf(rootTurn, rootMove, before, layer.time, layer.isMirrored);
        float share = &layer == &layers.front() ? 1 : layer.Share();
        way = {way.move + (own.move - way.move) * share, Between(way.turn, own.turn, share)};
    }
    auto covers = std::find_if(layers.rbegin(), layers.rend(), [](const Layer& l) { return l.Share() >= 1; });
    if (covers != layers.rend()) layers.erase(layers.begin(), covers.base() - 1);
    if (!HasRootMotion) {
        ShowPose();
    } else if (layers.size() == 1) {
        ShowPose();
        Move(way);
    } else {
        const auto stood = FeetPlaces();
        ShowPose();
        StandOnFeet(stood, way);
        Move(way);
    }
}

// Seen from the object.
std::vector<glm::vec3> Animator::FeetPlaces() const {
    std::vector<glm::vec3> places;
    for (const auto& foot : feet) places.push_back(transform().ToLocal(foot->transform.Position()));
    return places;
}

// A pose between two motions doesn't go at the pace of either: while a foot stands on the ground, it tells
// how far the body moves. Who falls or gets up doesn't stand on his feet.
void Animator::StandOnFeet(const std::vector<glm::vec3>& before, Motion::Way& way) const {
    const auto after = FeetPlaces();
    float lowest = 0.045f;
    for (std::size_t i = 0; i < before.size(); ++i) {
        const float height = std::max(before[i].y, after[i].y);
        if (height >= lowest) continue;
        const glm::vec3 kept = before[i] - way.turn * after[i];
        if (glm::distance(kept, glm::vec3(way.move.x, kept.y, way.move.z)) > longestSlip) continue;
        lowest = height;
        way.move.x = kept.x, way.move.z = kept.z;
    }
}

// The root stays where it is: its way is the object's, or nobody's.
void Animator::FindNodes() {
    known = layers.back().motion().rig;
    rootTurn = PlaceIn(known->turned, Motions->root);
    rootMove = PlaceIn(known->moved, Motions->root);
    auto find = [this](const std::vector<std::string>& names) {
        std::vector<Ptr<SceneObject>> nodes;
        for (const std::string& name : names)
            nodes.push_back(name == Motions->root ? nullptr : Object()->Find(name));
        return nodes;
    };
    turned = find(known->turned);
    moved = find(known->moved);
    feet = find(Motions->feet);
    std::erase(feet, nullptr);
    auto isThere = [](const Ptr<SceneObject>& node) { return bool(node); };
    if (std::none_of(turned.begin(), turned.end(), isThere) &&
        std::none_of(moved.begin(), moved.end(), isThere))
        known = nullptr;  // the body comes later than its motion
}

// Of the first layer. Steps come at the same moments for all, and the same ones again in each loop.
double Animator::ShownTime() const {
    const Layer& layer = layers.front();
    if (LoopStep <= 0 || layers.size() > 1 || !layer.motion().isLooped) return layer.time;
    const double sinceStep = std::fmod(Time::Now(), LoopStep);
    const double steps = std::round(layer.motion().length / LoopStep);
    return std::fmod(std::round((layer.time - sinceStep) / LoopStep), steps) * LoopStep;
}

void Animator::ShowPose() const {
    static Pose pose, over;  // kept, so that a frame allocates nothing
    layers.front().motion().Sample(ShownTime(), layers.front().isMirrored, pose);
    for (std::size_t i = 1; i < layers.size(); ++i) {
        layers[i].motion().Sample(layers[i].time, layers[i].isMirrored, over);
        pose.MixIn(over, layers[i].Share());
    }
    for (std::size_t i = 0; i < turned.size(); ++i)
        if (turned[i]) turned[i]->transform.SetLocalRotation(pose.turns[i]);
    for (std::size_t i = 0; i < moved.size(); ++i)
        if (moved[i]) moved[i]->transform.SetLocalPosition(pose.places[i]);
}

void Animator::Move(const Motion::Way& way) {
    if (RootMotionHandler) {
        RootMotionHandler(way.move, way.turn);
        return;
    }
    Transform& own = transform();
    own.SetLocalPosition(own.LocalPosition() + own.LocalRotation() * (way.move * own.LocalScale()));
    own.SetLocalRotation(glm::normalize(own.LocalRotation() * way.turn));
}

// Only those of the last motion: what fades out has been given up. A listener may start the next one.
void Animator::SendEvents() {
    if (layers.empty()) return;
    Layer& last = layers.back();
    std::size_t first = last.nextEvent;
    while (last.motion().TimeOfEvent(last.nextEvent) <= last.time) ++last.nextEvent;
    if (first == last.nextEvent) return;
    Layer told = last;
    for (std::size_t i = first; i < told.nextEvent; ++i) {
        const Motion::Event& event = told.motion().EventNumber(i);
        const std::string& text = event.text.empty() ? told.motion().name : event.text;
        OnEvent(event.name, told.isMirrored ? OtherSide(text) : text);
    }
}

float Animator::PlayedTime() const {
    return layers.empty() ? 0 : static_cast<float>(layers.back().time - layers.back().start);
}

bool Animator::IsFinished() const {
    return !layers.empty() && !layers.back().motion().isLooped &&
           layers.back().time >= layers.back().motion().length;
}

std::string Animator::Playing() const { return layers.empty() ? "" : layers.back().motion().name; }

}  // namespace engine
