/*
 * Resamples the animations of a glTF file at a constant rate and adds them to a model whose nodes
 * have already been read. Read first collects the nodes that any animation moves into one rig,
 * which all motions share, so that their samples have the same layout. Each motion then starts out
 * in the rest pose, its channels overwrite the samples of the nodes they animate, and the extras
 * add looping, gaits and events. Invalid content is reported as std::out_of_range, which
 * ModelReader turns into a ContentError.
 */
#include "engine/models/MotionReader.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <stdexcept>

#include "engine/models/GltfAccessor.h"

namespace engine {
namespace {

// The limit bounds the memory for a motion: 600 seconds make 18000 steps.
constexpr double stepsPerSecond = 30, maxSeconds = 600;

// A missing key or a value of another type counts as 0, and as false in BoolOf.
double NumberOf(const tinygltf::Value& extras, const char* key) {
    return extras.Has(key) && extras.Get(key).IsNumber() ? extras.Get(key).GetNumberAsDouble() : 0;
}
bool BoolOf(const tinygltf::Value& extras, const char* key) {
    return extras.Has(key) && extras.Get(key).IsBool() && extras.Get(key).Get<bool>();
}
// An entry that is missing or isn't a string gives an empty text, so trailing entries can be left
// out.
std::string TextAt(const tinygltf::Value& list, int index) {
    return static_cast<int>(list.ArrayLen()) > index && list.Get(index).IsString()
               ? list.Get(index).Get<std::string>()
               : std::string();
}
double NumberAt(const tinygltf::Value& list, int index) {
    return static_cast<int>(list.ArrayLen()) > index ? list.Get(index).GetNumberAsDouble() : 0;
}

// Reads the gait before or after a transition, and its phase at the transition.
void ReadTransition(const tinygltf::Value& extras, const char* key, std::string& gait, float& phase) {
    // Without the key, the motion keeps its empty gait name and phase 0. With ["run", 0.5], the
    // gait is "run" and the phase 0.5.
    if (!extras.Has(key)) return;
    gait = TextAt(extras.Get(key), 0);
    phase = static_cast<float>(NumberAt(extras.Get(key), 1));
}

std::vector<Motion::Event> ReadEvents(const tinygltf::Value& list) {
    std::vector<Motion::Event> events;
    for (int i = 0; i < static_cast<int>(list.ArrayLen()); ++i) {
        const tinygltf::Value& event = list.Get(i);
        events.push_back({.time = NumberAt(event, 0), .name = TextAt(event, 1), .text = TextAt(event, 2)});
    }
    // Motion::EventCountBefore steps through the events until one is late enough, so they must be
    // in order of time. Events at the same time keep their order in the file.
    std::stable_sort(events.begin(), events.end(),
                     [](const auto& a, const auto& b) { return a.time < b.time; });
    return events;
}

void ReadExtras(const tinygltf::Value& extras, Motion& motion) {
    // Needs the final length. A motion of length 0 can't loop, because Motion divides by the
    // length of looped motions.
    motion.isLooped = motion.length > 0 && BoolOf(extras, "loop");
    motion.gaitSpeed = static_cast<float>(NumberOf(extras, "speed"));
    ReadTransition(extras, "enter", motion.previousGait, motion.entryPhase);
    ReadTransition(extras, "leave", motion.nextGait, motion.exitPhase);
    if (extras.Has("events")) motion.events = ReadEvents(extras.Get("events"));
}

// The keyframes before and after a point in time, and the interpolation factor between them.
struct Keys {
    std::size_t before, after;
    float fraction;
};

Keys KeysAround(const GltfAccessor& times, double time) {
    // Binary search for the first keyframe after `time`.
    std::size_t after = 0, end = times.Count();
    // Keyframes before `after` are at or before `time`, and those from `end` on are later. With
    // keyframes at 0, 1 and 2 seconds, time 1.5 ends with `after` at 2.
    while (after < end) {
        const std::size_t middle = (after + end) / 2;
        if (times.At(middle) <= time)
            after = middle + 1;
        else
            end = middle;
    }

    // The value is constant before the first keyframe and after the last one.
    if (after == 0) return {.before = 0, .after = 0, .fraction = 0};
    const std::size_t before = after - 1;
    if (after == times.Count()) return {.before = before, .after = before, .fraction = 0};

    // The search ensures timeBefore <= time < timeAfter, so the divisor is above 0 and the
    // fraction stays below 1.
    const double timeBefore = times.At(before), timeAfter = times.At(after);
    return {before, after, static_cast<float>((time - timeBefore) / (timeAfter - timeBefore))};
}

}  // namespace

// Keeps references to all three arguments, so they must outlive the reader.
MotionReader::MotionReader(const tinygltf::Model& file, const std::vector<int>& nodeIndices, Model& model)
    : file(file), nodeIndices(nodeIndices), model(model) {}

void MotionReader::Read() {
    // Must come first, because the layout of the samples depends on the complete lists of nodes.
    FindAnimatedNodes();
    for (const tinygltf::Animation& animation : file.animations) {
        std::shared_ptr<const Motion> motion = ReadMotion(animation);
        model.AddMotion(motion, motion->name);
        if (!animation.extras.Has("also")) continue;
        const tinygltf::Value& aliases = animation.extras.Get("also");
        // Aliases share the same motion object instead of copying its samples.
        for (int i = 0; i < static_cast<int>(aliases.ArrayLen()); ++i)
            model.AddMotion(motion, TextAt(aliases, i));
    }
}

// Finds the nodes that are animated by at least one motion. Every motion stores samples for all of these
// nodes.
void MotionReader::FindAnimatedNodes() {
    // Keeps the order in which nodes are first seen, and skips the -1 of nodes outside the model.
    auto addOnce = [](std::vector<int>& nodes, int node) {
        if (node >= 0 && std::find(nodes.begin(), nodes.end(), node) == nodes.end()) nodes.push_back(node);
    };
    for (const tinygltf::Animation& animation : file.animations) {
        for (const tinygltf::AnimationChannel& channel : animation.channels) {
            const int node = NodeOf(channel);
            // A node can be in both lists. Channels with other targets, such as scale, are
            // ignored.
            if (channel.target_path == "rotation") addOnce(rotatedNodes, node);
            if (channel.target_path == "translation") addOnce(translatedNodes, node);
        }
    }

    // The names are in the same order as the node indices, so one position fits the rig, the
    // samples and these lists. The mirror images are looked up by name, so they come last.
    for (int node : rotatedNodes) rig->rotatedNodes.push_back(model.nodes[node].name);
    for (int node : translatedNodes) rig->translatedNodes.push_back(model.nodes[node].name);
    rig->FindMirrorImages();
}

// Returns the index of the animated node in the model, or -1 if the model doesn't contain it.
int MotionReader::NodeOf(const tinygltf::AnimationChannel& channel) const {
    return channel.target_node < 0 ? -1 : nodeIndices.at(channel.target_node);
}

std::shared_ptr<Motion> MotionReader::ReadMotion(const tinygltf::Animation& animation) const {
    auto motion = std::make_shared<Motion>();
    motion->name = animation.name;
    motion->rig = rig;
    for (const tinygltf::AnimationSampler& sampler : animation.samplers) {
        GltfAccessor times(file, sampler.input, 1);
        // The motion lasts until the latest final keyframe of its samplers.
        motion->length = std::max<double>(motion->length, times.At(times.Count() - 1));
    }
    const bool isLengthValid = motion->length <= maxSeconds;
    if (!isLengthValid) throw std::out_of_range("the length of motion " + animation.name);

    // Initialize all samples with the rest pose. Nodes that this motion doesn't animate keep it.
    motion->stepCount = std::max(1, static_cast<int>(std::lround(motion->length * stepsPerSecond)));
    // There is one more sample than steps: 1 second has 30 steps and 31 samples. Even a motion of
    // length 0 has two samples, because interpolation also reads the one after.
    for (int i = 0; i <= motion->stepCount; ++i) {
        for (int node : rotatedNodes) motion->rotations.push_back(model.nodes[node].rotation);
        for (int node : translatedNodes) motion->positions.push_back(model.nodes[node].position);
    }

    for (const tinygltf::AnimationChannel& channel : animation.channels)
        ReadChannel(animation, channel, *motion);
    ReadExtras(animation.extras, *motion);
    return motion;
}

// Fills the samples of one node's rotation or translation.
void MotionReader::ReadChannel(const tinygltf::Animation& animation,
                               const tinygltf::AnimationChannel& channel, Motion& motion) const {
    const bool isRotation = channel.target_path == "rotation";
    if (!isRotation && channel.target_path != "translation") return;
    const std::vector<int>& nodes = isRotation ? rotatedNodes : translatedNodes;
    const std::size_t nodeIndex = std::find(nodes.begin(), nodes.end(), NodeOf(channel)) - nodes.begin();
    // Targets outside the model have index -1, which is in neither list.
    if (nodeIndex == nodes.size()) return;

    const tinygltf::AnimationSampler& sampler = animation.samplers.at(channel.sampler);
    GltfAccessor times(file, sampler.input, 1), values(file, sampler.output, isRotation ? 4 : 3);
    // Cubic spline samplers store three values per keyframe, so they are rejected here as well.
    if (values.Count() != times.Count())
        throw std::out_of_range("the number of values in motion " + animation.name);

    for (int step = 0; step <= motion.stepCount; ++step) {
        // Samples are stored step by step: with 3 nodes, node 1 of step 2 is at 2 * 3 + 1 = 7.
        const std::size_t i = step * nodes.size() + nodeIndex;
        // The steps divide the length evenly, so the last one falls on its end. A motion of 1.01
        // seconds gets 30 steps of about 0.0337 seconds.
        const auto [before, after, fraction] = KeysAround(times, motion.length * step / motion.stepCount);
        if (isRotation)
            motion.rotations[i] = Nlerp(values.Rotation(before), values.Rotation(after), fraction);
        else
            motion.positions[i] = glm::mix(values.Position(before), values.Position(after), fraction);
    }
}

}  // namespace engine
