/*
 * Turns clip files into tracks of keys and computes the value of a track at a given time. Load
 * finds the file, parses it and caches the clip that Read builds from it. Read goes through the
 * nodes and their properties: for each property, ReadTrack works out what is animated and then
 * reads the keys in order. Invalid content throws a ContentError from any depth, which Load
 * catches and logs. ValueAt relies on what ReadTrack has checked: a track has at least one key,
 * and its keys are sorted by time.
 */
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

// Adds a value from a content file to the key. A colour consists of four numbers.
void ReadValue(const ContentNode& from, UiClip::Key& key) {
    // The check comes before the write, so a fifth number can't land outside the array. A colour
    // fills all four places, so nothing may follow it except an easing.
    auto add = [&](float number) {
        if (key.numberCount == 4) from.FailExpecting("at most four numbers");
        key.value[key.numberCount] = number;
        ++key.numberCount;
    };

    if (from.Is(ContentNode::Kind::Bool)) {
        key.isDiscrete = true;
        // Stored as 1 or 0.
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

    // A text after the values is the easing, unless it is a colour.
    const ContentNode& last = items.back();
    // In a key of two items, the text must be the value, so [0.3, "QuadOut"] is rejected as an
    // invalid colour. In [0.3, 0, 0, "QuadOut"], `valuesEnd` is 3 and the two zeros are the
    // values.
    const bool hasEase = items.size() > 2 && last.Is(ContentNode::Kind::Text) && !last.text.starts_with('#');
    const std::size_t valuesEnd = hasEase ? items.size() - 1 : items.size();
    for (std::size_t i = 1; i < valuesEnd; ++i) ReadValue(items[i], key);
    if (hasEase) key.ease = ReadEase(last);
    return key;
}

int ReadChannel(std::string_view name, const ContentNode& from) {
    for (std::string_view channels : {"xyzw", "rgba"}) {
        const std::size_t channel = channels.find(name);
        // The length has to be checked too, because `find` also matches an empty name and
        // sequences such as "xy". The index is the position in the group: "y" gives 1, "a" gives
        // 3.
        if (name.size() == 1 && channel != channels.npos) return int(channel);
    }
    from.FailExpecting("a component of a field (x, y, z, w, r, g, b or a) instead of \"" + std::string(name) +
                       "\"");
}

// Reads what a track animates, for example "position", "Text.Size" or "Image.Color.a".
void ReadProperty(const std::string& property, const ContentNode& from, UiClip::Track& track) {
    static const std::unordered_map<std::string, UiClip::Kind> objectProperties = {
        {"position", UiClip::Kind::Position}, {"rotation", UiClip::Kind::Rotation},
        {"scale", UiClip::Kind::Scale},       {"active", UiClip::Kind::Active},
        {"opacity", UiClip::Kind::Opacity},
    };
    const auto objectProperty = objectProperties.find(property);
    if (objectProperty != objectProperties.end()) {
        track.kind = objectProperty->second;
        return;
    }

    const std::size_t dot = property.find('.');
    if (dot == property.npos)
        from.FailExpecting("position, rotation, scale, active, opacity or Component.Field instead of \"" +
                           property + "\"");
    // "Image.Color.a" is split into the component "Image" and the field "Color.a". The second
    // split below yields channel 3 and shortens the field to "Color". "Text.Size" has no second
    // dot and keeps channel -1.
    track.component = property.substr(0, dot);
    track.field = property.substr(dot + 1);

    const std::size_t channelDot = track.field.find('.');
    if (channelDot == property.npos) return;
    track.channel = ReadChannel(track.field.substr(channelDot + 1), from);
    track.field.resize(channelDot);
}

UiClip::Track ReadTrack(const std::string& node, const std::string& property, const ContentNode& from,
                        Ease defaultEase) {
    UiClip::Track track;
    track.node = node;
    track.location = *from.file + ":" + std::to_string(from.line);
    ReadProperty(property, from, track);

    for (const ContentNode& key : from.List()) {
        const UiClip::Key next = ReadKey(key, defaultEase);
        // Equal times are allowed and make the value jump: with keys at 0, 1 and 1, ValueAt(1)
        // returns the value of the last one.
        const bool isSorted = track.keys.empty() || next.time >= track.keys.back().time;
        if (!isSorted) key.FailExpecting("keys sorted by time");
        track.keys.push_back(next);
    }
    if (track.keys.empty()) from.FailExpecting("at least one key");
    return track;
}

}  // namespace

std::array<float, 4> UiClip::Track::ValueAt(double time) const {
    // Finds the first key that is later than `time`. A time before the first key gives the first
    // value, and a time from the last key on gives the last value.
    auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                 [](double searchedTime, const Key& key) { return searchedTime < key.time; });
    if (next == keys.begin()) return keys.front().value;
    const Key& before = *(next - 1);
    if (next == keys.end() || next->isDiscrete) return before.value;

    // The divisor is positive, because `before` is at or before `time` and `next` is after it. The
    // easing belongs to the key being approached. For opacity [[0, 0], [0.2, 1]] at 0.05 seconds,
    // linear progress is 0.25, and so is the value.
    float progress = ApplyEase(next->ease, float((time - before.time) / (next->time - before.time)));
    std::array<float, 4> value;
    for (int i = 0; i < 4; ++i) value[i] = before.value[i] + (next->value[i] - before.value[i]) * progress;
    return value;
}

UiClip UiClip::Read(const ContentNode& from, std::string name) {
    UiClip clip;
    clip.name = std::move(name);

    const ContentNode* ease = from.Find("ease");
    // Has to be known before the tracks are read, because each key stores its own easing.
    const Ease defaultEase = ease ? ReadEase(*ease) : Ease::Linear;
    const ContentNode* tracks = from.Find("tracks");
    if (!tracks) from.FailExpecting("\"tracks\"");
    for (auto& [node, properties] : tracks->Object()) {
        for (auto& [property, keys] : properties.Object()) {
            UiClip::Track track = ReadTrack(node, property, keys, defaultEase);
            // The keys are sorted, so the last one is the latest of its track.
            clip.length = std::max(clip.length, track.keys.back().time);
            clip.tracks.push_back(std::move(track));
        }
    }

    // Replaces the computed length even if it is shorter than the tracks.
    if (auto* length = from.Find("length")) clip.length = length->Number();
    if (auto* loop = from.Find("loop")) clip.isLooped = loop->Bool();
    return clip;
}

std::shared_ptr<const UiClip> UiClip::Load(const std::string& path) {
    static std::unordered_map<std::string, std::shared_ptr<const UiClip>> clipsByFile;
    std::string file = Resources::FindFile(path, {".clip"});
    if (file.empty()) {
        LogError("there is no clip " + path);
        return nullptr;
    }

    // The key is the file that was found, so paths that lead to the same file share a clip. After
    // a failure the entry stays null, and the next call tries to read the file again.
    auto& clip = clipsByFile[file];
    if (clip) return clip;
    try {
        ContentNode content = ContentNode::Parse(*Resources::Text(path, {".clip"}), file);
        // "Menu/Open" gives the name "Open". Without a slash, npos + 1 wraps around to 0 and the
        // whole path is used.
        clip = std::make_shared<UiClip>(Read(content, path.substr(path.find_last_of('/') + 1)));
    } catch (const ContentError& error) {
        LogError(error.what());
    }
    return clip;
}

}  // namespace engine
