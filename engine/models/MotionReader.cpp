#include "engine/models/MotionReader.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <stdexcept>

#include "engine/models/GltfNumbers.h"

namespace engine {
namespace {

constexpr double stepsPerSecond = 30, longest = 600;

double NumberOf(const tinygltf::Value& extras, const char* key) {
    return extras.Has(key) && extras.Get(key).IsNumber() ? extras.Get(key).GetNumberAsDouble() : 0;
}
bool TruthOf(const tinygltf::Value& extras, const char* key) {
    return extras.Has(key) && extras.Get(key).IsBool() && extras.Get(key).Get<bool>();
}
std::string TextAt(const tinygltf::Value& list, int place) {
    return static_cast<int>(list.ArrayLen()) > place && list.Get(place).IsString()
               ? list.Get(place).Get<std::string>()
               : std::string();
}
double NumberAt(const tinygltf::Value& list, int place) {
    return static_cast<int>(list.ArrayLen()) > place ? list.Get(place).GetNumberAsDouble() : 0;
}

void ReadExtras(const tinygltf::Value& extras, Motion& motion) {
    motion.isLooped = motion.length > 0 && TruthOf(extras, "loop");
    motion.pace = static_cast<float>(NumberOf(extras, "speed"));
    if (extras.Has("enter")) {
        motion.before = TextAt(extras.Get("enter"), 0);
        motion.beforeShare = static_cast<float>(NumberAt(extras.Get("enter"), 1));
    }
    if (extras.Has("leave")) {
        motion.next = TextAt(extras.Get("leave"), 0);
        motion.nextShare = static_cast<float>(NumberAt(extras.Get("leave"), 1));
    }
    if (!extras.Has("events")) return;
    const tinygltf::Value& events = extras.Get("events");
    for (int i = 0; i < static_cast<int>(events.ArrayLen()); ++i) {
        const tinygltf::Value& event = events.Get(i);
        motion.events.push_back({NumberAt(event, 0), TextAt(event, 1), TextAt(event, 2)});
    }
    std::stable_sort(motion.events.begin(), motion.events.end(),
                     [](const auto& a, const auto& b) { return a.time < b.time; });
}

// The keys around a time, and how far it is between them.
struct Keys {
    std::size_t before, after;
    float share;
};

Keys KeysAround(const GltfNumbers& times, double time) {
    std::size_t first = 0, end = times.Count();  // the key after the time lies from first to end
    while (first < end) {
        std::size_t middle = (first + end) / 2;
        if (times.At(middle) <= time)
            first = middle + 1;
        else
            end = middle;
    }
    if (first == 0 || first == times.Count()) return {first ? first - 1 : 0, first ? first - 1 : 0, 0};
    double before = times.At(first - 1), after = times.At(first);
    return {first - 1, first, static_cast<float>((time - before) / (after - before))};
}

}  // namespace

MotionReader::MotionReader(const tinygltf::Model& file, const std::vector<int>& places, Model& model)
    : file(file), places(places), model(model) {}

void MotionReader::Read() {
    FindMovedNodes();
    for (const tinygltf::Animation& animation : file.animations) {
        std::shared_ptr<const Motion> motion = ReadMotion(animation);
        model.Add(motion, motion->name);
        if (!animation.extras.Has("also")) continue;
        const tinygltf::Value& also = animation.extras.Get("also");
        for (int i = 0; i < static_cast<int>(also.ArrayLen()); ++i) model.Add(motion, TextAt(also, i));
    }
}

// All that any of the motions moves, so that each of them can put everything in its place.
void MotionReader::FindMovedNodes() {
    auto add = [](std::vector<int>& nodes, int node) {
        if (node >= 0 && std::find(nodes.begin(), nodes.end(), node) == nodes.end()) nodes.push_back(node);
    };
    for (const tinygltf::Animation& animation : file.animations)
        for (const tinygltf::AnimationChannel& channel : animation.channels) {
            int node = channel.target_node < 0 ? -1 : places.at(channel.target_node);
            if (channel.target_path == "rotation") add(turned, node);
            if (channel.target_path == "translation") add(moved, node);
        }
    for (int node : turned) rig->turned.push_back(model.nodes[node].name);
    for (int node : moved) rig->moved.push_back(model.nodes[node].name);
    rig->FindOpposites();
}

std::shared_ptr<Motion> MotionReader::ReadMotion(const tinygltf::Animation& from) const {
    auto motion = std::make_shared<Motion>();
    motion->name = from.name;
    motion->rig = rig;
    for (const tinygltf::AnimationSampler& sampler : from.samplers) {
        GltfNumbers times(file, sampler.input, 1);
        motion->length = std::max<double>(motion->length, times.At(times.Count() - 1));
    }
    if (!(motion->length <= longest)) throw std::out_of_range("a motion that ends: " + from.name);
    motion->steps = std::max(1, static_cast<int>(std::lround(motion->length * stepsPerSecond)));
    for (int i = 0; i <= motion->steps; ++i) {  // at rest, unless a track says more
        for (int node : turned) motion->turns.push_back(model.nodes[node].rotation);
        for (int node : moved) motion->places.push_back(model.nodes[node].position);
    }
    for (const tinygltf::AnimationChannel& channel : from.channels) ReadTrack(from, channel, *motion);
    ReadExtras(from.extras, *motion);
    return motion;
}

void MotionReader::ReadTrack(const tinygltf::Animation& from, const tinygltf::AnimationChannel& channel,
                             Motion& motion) const {
    bool isTurn = channel.target_path == "rotation";
    const std::vector<int>& nodes = isTurn ? turned : moved;
    int node = channel.target_node < 0 ? -1 : places[channel.target_node];
    std::size_t place = std::find(nodes.begin(), nodes.end(), node) - nodes.begin();
    if (place == nodes.size() || (!isTurn && channel.target_path != "translation")) return;
    const tinygltf::AnimationSampler& sampler = from.samplers.at(channel.sampler);
    GltfNumbers times(file, sampler.input, 1), values(file, sampler.output, isTurn ? 4 : 3);
    if (values.Count() != times.Count()) throw std::out_of_range("a value for each time of " + from.name);
    for (int i = 0; i <= motion.steps; ++i, place += nodes.size()) {
        auto [before, after, share] = KeysAround(times, motion.length * i / motion.steps);
        if (isTurn)
            motion.turns[place] = Between(values.Turn(before), values.Turn(after), share);
        else
            motion.places[place] = glm::mix(values.Place(before), values.Place(after), share);
    }
}

}  // namespace engine
