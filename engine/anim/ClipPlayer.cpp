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
        if (std::find(playing.begin(), playing.end(), &player) == playing.end()) playing.push_back(&player);
    }
    void Remove(ClipPlayer& player) {
        auto found = std::find(playing.begin(), playing.end(), &player);
        if (found != playing.end()) *found = nullptr;  // null entries are erased after the next update
    }

private:
    ClipPlayers() {
        RunEveryFrame(Stage::Clips, [this] { Step(); });
    }
    void Step() {
        // Iterates by index, because clips and their handlers may start other players.
        for (std::size_t i = 0; i < playing.size(); ++i)
            if (Ptr<ClipPlayer> player = playing[i]) RunCatchingErrors("a clip", [&] { player->Step(); });
        std::erase(playing, nullptr);
    }

    std::vector<ClipPlayer*> playing;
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
    void Apply(double time) const;  // sets the animated property to its value at this time of the clip
    void ApplyPosition(const std::array<float, 4>& value) const;
    void ApplyRotation(const std::array<float, 4>& value) const;
    void ApplyScale(const std::array<float, 4>& value) const;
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

    const bool hasChannel = field && field->type->channelCount > std::max(track->channel, 0);
    if (hasChannel)
        component = *found;
    else
        LogError(track->location + ": expected a component on \"" + node->name +
                 "\" with an animatable field instead of \"" + track->component + "." + track->field + "\"");
}

// Without a third number, the z position of the node doesn't change.
void ClipPlayer::Target::ApplyPosition(const std::array<float, 4>& value) const {
    Transform& transform = node->transform;
    const bool hasZ = track->keys.front().numberCount > 2;
    if (transform.IsRect())
        transform.SetAnchoredPosition({value[0], value[1]});
    else
        transform.SetLocalPosition({value[0], value[1], hasZ ? value[2] : transform.LocalPosition().z});
}

// A single number is a rotation around the z axis.
void ClipPlayer::Target::ApplyRotation(const std::array<float, 4>& value) const {
    const bool hasAllAngles = track->keys.front().numberCount > 2;
    if (hasAllAngles)
        node->transform.SetLocalEulerAngles({value[0], value[1], value[2]});
    else
        node->transform.SetLocalEulerAngles({0, 0, value[0]});
}

// A single number is the scale of all axes.
void ClipPlayer::Target::ApplyScale(const std::array<float, 4>& value) const {
    const int numberCount = track->keys.front().numberCount;
    if (numberCount == 1)
        node->transform.SetLocalScale(value[0]);
    else
        node->transform.SetLocalScale({value[0], value[1], numberCount > 2 ? value[2] : 1});
}

void ClipPlayer::Target::Apply(double time) const {
    const std::array<float, 4> value = track->ValueAt(time);
    switch (track->kind) {
        case UiClip::Kind::Position:
            ApplyPosition(value);
            break;
        case UiClip::Kind::Rotation:
            ApplyRotation(value);
            break;
        case UiClip::Kind::Scale:
            ApplyScale(value);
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
        const int count = std::min(track->keys.front().numberCount, field->type->channelCount);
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
    for (const auto& clip : copy) {
        const bool isStopped =
            std::find(playingClips.begin(), playingClips.end(), clip) == playingClips.end();
        const bool hasJustStarted = clip->startFrame == Time::Frame();
        if (isStopped || hasJustStarted) continue;

        const auto speed = speeds.find(clip->name);
        clip->Advance(Time::Delta() * (speed == speeds.end() ? 1 : speed->second));
        clip->Apply();
        if (!clip->IsOver()) continue;

        // The clip itself may have stopped the player. In that case, OnEnd isn't called.
        const bool wasPlaying = std::erase(playingClips, clip) > 0;
        if (wasPlaying) OnEnd(clip->name);
    }
    if (playingClips.empty()) ClipPlayers::Instance().Remove(*this);
}

const ClipPlayer::PlayingClip* ClipPlayer::FindPlaying(std::string_view clip) const {
    for (const auto& playingClip : playingClips)
        if (playingClip->name == clip) return playingClip.get();
    return nullptr;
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
