#include "engine/anim/ClipPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace engine {

REGISTER_COMPONENT(ClipPlayer)

// All clip players that are playing, in the order they started.
class ClipPlayers {
public:
    static ClipPlayers& Instance() {
        // This singleton is never destroyed, because the frame loop holds a pointer to it.
        static ClipPlayers& players = *new ClipPlayers;
        return players;
    }

    void Add(ClipPlayer& player) {
        if (std::find(list.begin(), list.end(), &player) == list.end()) list.push_back(&player);
    }
    void Remove(ClipPlayer& player) {
        auto found = std::find(list.begin(), list.end(), &player);
        if (found != list.end()) *found = nullptr;  // null entries are erased after the next update
    }

private:
    ClipPlayers() {
        AddStep(Stage::Clips, [this] { Step(); });
    }
    void Step() {
        for (std::size_t i = 0; i < list.size(); ++i)
            if (Ptr<ClipPlayer> player = list[i]) RunCatchingErrors("a clip", [&] { player->Step(); });
        std::erase(list, nullptr);
    }

    std::vector<ClipPlayer*> list;
};

// The animated node of a track and, if the track animates a component field, that field.
struct ClipPlayer::Target {
    const UiClip::Track* track;
    Ptr<SceneObject> node;
    Ptr<Component> component;
    const FieldInfo* field = nullptr;

    Target(const UiClip::Track& track, const SceneObject& root);
    explicit operator bool() const { return node && (track->kind != UiClip::Kind::Field || component); }
    void FindField();
    void Apply(double time) const;
    void ApplyToField(const std::array<float, 4>& value) const;
};

struct ClipPlayer::PlayingClip {
    std::shared_ptr<const UiClip> clip;  // null if the file is missing or invalid
    std::string name;
    int layer = 0;
    double time = 0;
    std::uint64_t startFrame = Time::Frame();
    std::vector<Target> targets;

    bool IsLooped() const { return clip && clip->isLooped && clip->length > 0; }
    double Length() const { return clip ? clip->length : 0; }
    bool IsOver() const {
        constexpr double tolerance = 1e-6;  // compensates for rounding errors in the accumulated time
        return !IsLooped() && time >= Length() - tolerance;
    }
    void Advance(double seconds) {
        time += seconds;
        if (IsLooped()) time = std::fmod(time, Length());
        if (IsOver()) time = Length();
    }
    void Apply() const {
        for (const Target& target : targets)
            if (target) target.Apply(time);
    }
};

ClipPlayer::Target::Target(const UiClip::Track& track, const SceneObject& root) : track(&track) {
    node = track.node.empty() ? Ptr<SceneObject>(const_cast<SceneObject*>(&root)) : root.Find(track.node);
    if (!node)
        LogError(track.location + ": expected a node below \"" + root.name + "\" instead of \"" + track.node +
                 "\"");
    else if (track.kind == UiClip::Kind::Field)
        FindField();
}

// Looks up the animated component and its field. Logs an error if there is no such field, or if it can't be
// animated.
void ClipPlayer::Target::FindField() {
    const auto& components = node->Components();
    const auto found = std::find_if(components.begin(), components.end(), [&](const auto& candidate) {
        return candidate->Type().name == track->component;
    });
    if (found != components.end()) field = (*found)->Type().Field(track->field);

    const bool hasChannel = field && field->type->channels > std::max(track->channel, 0);
    if (hasChannel)
        component = *found;
    else
        LogError(track->location + ": expected a component on \"" + node->name +
                 "\" with an animatable field instead of \"" + track->component + "." + track->field + "\"");
}

void ClipPlayer::Target::Apply(double time) const {
    const std::array<float, 4> value = track->At(time);
    const int count = track->keys.front().count;
    Transform& transform = node->transform;
    switch (track->kind) {
        case UiClip::Kind::Position:
            if (transform.IsRect())
                transform.SetAnchoredPosition({value[0], value[1]});
            else
                transform.SetLocalPosition(
                    {value[0], value[1], count > 2 ? value[2] : transform.LocalPosition().z});
            break;
        case UiClip::Kind::Rotation:
            transform.SetLocalEulerAngles(count > 2 ? glm::vec3(value[0], value[1], value[2])
                                                    : glm::vec3(0, 0, value[0]));
            break;
        case UiClip::Kind::Scale:
            transform.SetLocalScale(count == 1 ? glm::vec3(value[0])
                                               : glm::vec3(value[0], value[1], count > 2 ? value[2] : 1));
            break;
        case UiClip::Kind::Active:
            node->SetActive(value[0] >= 0.5f);
            break;
        case UiClip::Kind::Opacity:
            SetOpacity(*node, value[0]);
            break;
        case UiClip::Kind::Field:
            ApplyToField(value);
            break;
    }
}

void ClipPlayer::Target::ApplyToField(const std::array<float, 4>& value) const {
    void* address = field->address(*component);
    if (track->channel >= 0) {
        field->type->set(address, track->channel, value[0]);
    } else {
        const int count = std::min(track->keys.front().count, field->type->channels);
        for (int i = 0; i < count; ++i) field->type->set(address, i, value[i]);
    }
    component->OnFieldsChanged();
}

ClipPlayer::~ClipPlayer() { ClipPlayers::Instance().Remove(*this); }

std::shared_ptr<ClipPlayer::PlayingClip> ClipPlayer::Prepare(const std::string& clip) const {
    auto playingClip = std::make_shared<PlayingClip>();
    playingClip->name = clip;
    playingClip->clip = UiClip::Load(Folder.empty() ? clip : Folder + "/" + clip);
    if (!playingClip->clip) return playingClip;

    for (const UiClip::Track& track : playingClip->clip->tracks)
        playingClip->targets.emplace_back(track, *Object());
    return playingClip;
}

void ClipPlayer::PlayOnLayer(int layer, std::string clip) {
    if (!IsEnabled() || !Object()->ActiveInHierarchy()) return;
    auto playingClip = Prepare(clip);
    playingClip->layer = layer;

    std::erase_if(playingClips, [layer](const auto& other) { return other->layer == layer; });
    playingClips.push_back(playingClip);
    ClipPlayers::Instance().Add(*this);
    playingClip->Apply();
}

void ClipPlayer::Stop() {
    playingClips.clear();
    ClipPlayers::Instance().Remove(*this);
}

// Iterates over a copy of the list, because a clip may deactivate this object, and an OnEnd handler may play
// another clip.
void ClipPlayer::Step() {
    const auto copy = playingClips;
    for (const auto& current : copy) {
        const bool isStopped =
            std::find(playingClips.begin(), playingClips.end(), current) == playingClips.end();
        const bool hasJustStarted = current->startFrame == Time::Frame();
        if (isStopped || hasJustStarted) continue;

        const auto speed = speeds.find(current->name);
        current->Advance(Time::Delta() * (speed == speeds.end() ? 1 : speed->second));
        current->Apply();
        if (!current->IsOver()) continue;

        // The clip itself may have stopped the player. In that case, OnEnd isn't called.
        const bool wasPlaying = std::erase(playingClips, current) > 0;
        if (wasPlaying) OnEnd(current->name);
    }
    if (playingClips.empty()) ClipPlayers::Instance().Remove(*this);
}

const ClipPlayer::PlayingClip* ClipPlayer::Find(std::string_view clip) const {
    for (const auto& current : playingClips)
        if (current->name == clip) return current.get();
    return nullptr;
}

float ClipPlayer::NormalizedTime(std::string_view clip) const {
    const PlayingClip* current = Find(clip);
    return current && current->Length() > 0 ? float(current->time / current->Length()) : 0;
}

void ClipPlayer::Show(const std::string& clip, float normalizedTime) {
    auto playingClip = Prepare(clip);
    playingClip->time = playingClip->Length() * normalizedTime;
    playingClip->Apply();
}

void ClipPlayer::OnEnabled() {
    if (!PlayAtStart.empty()) Play(PlayAtStart);
}

}  // namespace engine
