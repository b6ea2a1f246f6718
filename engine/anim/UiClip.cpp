#include "engine/anim/UiClip.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/Color.h"
#include "engine/core/ContentNode.h"
#include "engine/core/FieldTraits.h"
#include "engine/core/Log.h"
#include "engine/resources/Resources.h"

namespace engine {
namespace {

Ease ReadEase(const ContentNode& from) {
    Ease ease;
    ReadEnum(from, ease);
    return ease;
}

void ReadValue(const ContentNode& from, UiClip::Key& key) {
    auto add = [&](float value) {
        if (key.count == 4) from.FailExpecting("at most four numbers");
        key.value[key.count++] = value;
    };
    if (from.Is(ContentNode::Kind::Bool)) {
        key.isDiscrete = true;
        add(from.boolean);
    } else if (from.Is(ContentNode::Kind::Text)) {
        auto color = Color::FromHex(from.text);
        if (!color) from.FailExpecting("a number, true, false, or a colour like \"#RRGGBBAA\"");
        for (int i = 0; i < 4; ++i) add((*color)[i]);
    } else {
        add(float(from.Number()));
    }
}

UiClip::Key ReadKey(const ContentNode& from, Ease defaultEase) {
    auto& items = from.List();
    if (items.size() < 2) from.FailExpecting("[time, value…]");
    UiClip::Key key;
    key.time = items[0].Number();
    key.ease = defaultEase;
    for (std::size_t i = 1; i < items.size(); ++i) {
        bool isEase = i > 1 && i + 1 == items.size() && items[i].Is(ContentNode::Kind::Text) &&
                      !items[i].text.starts_with('#');
        if (isEase)
            key.ease = ReadEase(items[i]);
        else
            ReadValue(items[i], key);
    }
    return key;
}

int ReadChannel(std::string_view name, const ContentNode& from) {
    for (std::string_view parts : {"xyzw", "rgba"})
        if (auto found = parts.find(name); name.size() == 1 && found != parts.npos) return int(found);
    from.FailExpecting("a component of a field (x, y, z, w, r, g, b or a) instead of \"" + std::string(name) +
                       "\"");
}

UiClip::Track ReadTrack(const std::string& node, const std::string& property, const ContentNode& from,
                        Ease defaultEase) {
    static const std::unordered_map<std::string, UiClip::Kind> objectTracks = {
        {"position", UiClip::Kind::Position}, {"rotation", UiClip::Kind::Rotation},
        {"scale", UiClip::Kind::Scale},       {"active", UiClip::Kind::Active},
        {"opacity", UiClip::Kind::Opacity},
    };
    UiClip::Track track;
    track.node = node;
    track.location = *from.file + ":" + std::to_string(from.line);
    if (auto objectTrack = objectTracks.find(property); objectTrack != objectTracks.end()) {
        track.kind = objectTrack->second;
    } else {
        std::size_t dot = property.find('.'), secondDot = property.find('.', dot + 1);
        if (dot == property.npos)
            from.FailExpecting("position, rotation, scale, active, opacity or Component.Field instead of \"" +
                               property + "\"");
        track.component = property.substr(0, dot);
        track.field = property.substr(dot + 1, secondDot == property.npos ? secondDot : secondDot - dot - 1);
        if (secondDot != property.npos)
            track.channel = ReadChannel(std::string_view(property).substr(secondDot + 1), from);
    }
    for (const ContentNode& key : from.List()) {
        track.keys.push_back(ReadKey(key, defaultEase));
        if (track.keys.size() > 1 && track.keys.back().time < track.keys[track.keys.size() - 2].time)
            key.FailExpecting("keys sorted by time");
    }
    if (track.keys.empty()) from.FailExpecting("at least one key");
    return track;
}

}  // namespace

std::array<float, 4> UiClip::Track::At(double time) const {
    auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                 [](double searchedTime, const Key& key) { return searchedTime < key.time; });
    if (next == keys.begin()) return keys.front().value;
    const Key& before = *(next - 1);
    if (next == keys.end() || next->isDiscrete) return before.value;
    float progress = ApplyEase(next->ease, float((time - before.time) / (next->time - before.time)));
    std::array<float, 4> value;
    for (int i = 0; i < 4; ++i) value[i] = before.value[i] + (next->value[i] - before.value[i]) * progress;
    return value;
}

UiClip UiClip::Read(const ContentNode& from, std::string name) {
    UiClip clip;
    clip.name = std::move(name);
    Ease ease = from.Find("ease") ? ReadEase(*from.Find("ease")) : Ease::Linear;
    const ContentNode* nodes = from.Find("tracks");
    if (!nodes) from.FailExpecting("\"tracks\"");
    for (auto& [node, tracks] : nodes->Object())
        for (auto& [property, keys] : tracks.Object()) {
            clip.tracks.push_back(ReadTrack(node, property, keys, ease));
            clip.length = std::max(clip.length, clip.tracks.back().keys.back().time);
        }
    if (auto* length = from.Find("length")) clip.length = length->Number();
    if (auto* loop = from.Find("loop")) clip.isLooped = loop->Bool();
    return clip;
}

std::shared_ptr<const UiClip> UiClip::Load(const std::string& path) {
    static std::unordered_map<std::string, std::shared_ptr<const UiClip>> clipsByFile;
    std::string file = Resources::File(path, {".clip"});
    if (file.empty()) {
        LogError("there is no clip " + path);
        return nullptr;
    }
    auto& clip = clipsByFile[file];
    if (clip) return clip;
    try {
        ContentNode content = ContentNode::Parse(*Resources::Text(path, {".clip"}), file);
        clip = std::make_shared<UiClip>(Read(content, path.substr(path.find_last_of('/') + 1)));
    } catch (const ContentError& error) {
        LogError(error.what());
    }
    return clip;
}

}  // namespace engine
