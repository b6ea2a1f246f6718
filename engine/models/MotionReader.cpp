#include "engine/models/MotionReader.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <stdexcept>

#include "engine/models/GltfAccessor.h"

namespace engine {
namespace {

constexpr double stepsPerSecond = 30, maxSeconds = 600;

double NumberOf(const tinygltf::Value& extras, const char* key) {
    return extras.Has(key) && extras.Get(key).IsNumber() ? extras.Get(key).GetNumberAsDouble() : 0;
}
bool BoolOf(const tinygltf::Value& extras, const char* key) {
    return extras.Has(key) && extras.Get(key).IsBool() && extras.Get(key).Get<bool>();
}
std::string TextAt(const tinygltf::Value& list, int index) {
    return static_cast<int>(list.ArrayLen()) > index && list.Get(index).IsString()
               ? list.Get(index).Get<std::string>()
               : std::string();
}
double NumberAt(const tinygltf::Value& list, int index) {
    return static_cast<int>(list.ArrayLen()) > index ? list.Get(index).GetNumberAsDouble() : 0;
}

void ReadExtras(const tinygltf::Value& extras, Motion& motion) {
    motion.isLooped = motion.length > 0 && BoolOf(extras, "loop");
    motion.gaitSpeed = static_cast<float>(NumberOf(extras, "speed"));
    if (extras.Has("enter")) {
        motion.previousGait = TextAt(extras.Get("enter"), 0);
        motion.entryPhase = static_cast<float>(NumberAt(extras.Get("enter"), 1));
    }
    if (extras.Has("leave")) {
        motion.nextGait = TextAt(extras.Get("leave"), 0);
        motion.exitPhase = static_cast<float>(NumberAt(extras.Get("leave"), 1));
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

// The keyframes before and after a point in time, and the interpolation factor between them.
struct Keys {
    std::size_t before, after;
    float fraction;
};

Keys KeysAround(const GltfAccessor& times, double time) {
    // Binary search for the first keyframe after `time`.
    std::size_t first = 0, end = times.Count();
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

MotionReader::MotionReader(const tinygltf::Model& file, const std::vector<int>& nodeIndices, Model& model)
    : file(file), nodeIndices(nodeIndices), model(model) {}

void MotionReader::Read() {
    FindAnimatedNodes();
    for (const tinygltf::Animation& animation : file.animations) {
        std::shared_ptr<const Motion> motion = ReadMotion(animation);
        model.Add(motion, motion->name);
        if (!animation.extras.Has("also")) continue;
        const tinygltf::Value& aliases = animation.extras.Get("also");
        for (int i = 0; i < static_cast<int>(aliases.ArrayLen()); ++i) model.Add(motion, TextAt(aliases, i));
    }
}

// Finds the nodes that are animated by at least one motion. Every motion stores samples for all of these
// nodes.
void MotionReader::FindAnimatedNodes() {
    auto add = [](std::vector<int>& nodes, int node) {
        if (node >= 0 && std::find(nodes.begin(), nodes.end(), node) == nodes.end()) nodes.push_back(node);
    };
    for (const tinygltf::Animation& animation : file.animations)
        for (const tinygltf::AnimationChannel& channel : animation.channels) {
            int node = channel.target_node < 0 ? -1 : nodeIndices.at(channel.target_node);
            if (channel.target_path == "rotation") add(rotatedNodes, node);
            if (channel.target_path == "translation") add(translatedNodes, node);
        }
    for (int node : rotatedNodes) rig->rotatedNodes.push_back(model.nodes[node].name);
    for (int node : translatedNodes) rig->translatedNodes.push_back(model.nodes[node].name);
    rig->FindMirrorImages();
}

std::shared_ptr<Motion> MotionReader::ReadMotion(const tinygltf::Animation& from) const {
    auto motion = std::make_shared<Motion>();
    motion->name = from.name;
    motion->rig = rig;
    for (const tinygltf::AnimationSampler& sampler : from.samplers) {
        GltfAccessor times(file, sampler.input, 1);
        motion->length = std::max<double>(motion->length, times.At(times.Count() - 1));
    }
    if (!(motion->length <= maxSeconds)) throw std::out_of_range("the length of motion " + from.name);
    motion->steps = std::max(1, static_cast<int>(std::lround(motion->length * stepsPerSecond)));
    // Initializes all samples with the rest pose. Nodes that this motion doesn't animate keep it.
    for (int i = 0; i <= motion->steps; ++i) {
        for (int node : rotatedNodes) motion->rotations.push_back(model.nodes[node].rotation);
        for (int node : translatedNodes) motion->positions.push_back(model.nodes[node].position);
    }
    for (const tinygltf::AnimationChannel& channel : from.channels) ReadTrack(from, channel, *motion);
    ReadExtras(from.extras, *motion);
    return motion;
}

void MotionReader::ReadTrack(const tinygltf::Animation& from, const tinygltf::AnimationChannel& channel,
                             Motion& motion) const {
    bool isRotation = channel.target_path == "rotation";
    const std::vector<int>& nodes = isRotation ? rotatedNodes : translatedNodes;
    int node = channel.target_node < 0 ? -1 : nodeIndices[channel.target_node];
    std::size_t index = std::find(nodes.begin(), nodes.end(), node) - nodes.begin();
    if (index == nodes.size() || (!isRotation && channel.target_path != "translation")) return;
    const tinygltf::AnimationSampler& sampler = from.samplers.at(channel.sampler);
    GltfAccessor times(file, sampler.input, 1), values(file, sampler.output, isRotation ? 4 : 3);
    if (values.Count() != times.Count())
        throw std::out_of_range("the number of values in motion " + from.name);
    for (int i = 0; i <= motion.steps; ++i, index += nodes.size()) {
        auto [before, after, fraction] = KeysAround(times, motion.length * i / motion.steps);
        if (isRotation)
            motion.rotations[index] = Nlerp(values.Rotation(before), values.Rotation(after), fraction);
        else
            motion.positions[index] = glm::mix(values.Position(before), values.Position(after), fraction);
    }
}

}  // namespace engine
