#pragma once
#include "engine/models/Model.h"

namespace tinygltf {
class Model;
struct Animation;
struct AnimationChannel;
}  // namespace tinygltf

namespace engine {

// Reads the motions of a glTF file and adds them to a model. Supports rotations and translations, but not
// scales. Additional properties are stored in the "extras" of an animation: "loop", "speed" (of a gait),
// "also" (aliases), "enter" and "leave" ([previous or next gait, phase of its loop]) and "events" ([[time,
// name, text], ...]).
class MotionReader {
public:
    // `nodeIndices` contains the index in the model for each node of the file, or -1.
    MotionReader(const tinygltf::Model& file, const std::vector<int>& nodeIndices, Model& model);

    void Read();

private:
    void FindMovedNodes();
    std::shared_ptr<Motion> ReadMotion(const tinygltf::Animation& from) const;
    void ReadTrack(const tinygltf::Animation& from, const tinygltf::AnimationChannel& channel,
                   Motion& motion) const;

    const tinygltf::Model& file;
    const std::vector<int>& nodeIndices;
    Model& model;
    std::shared_ptr<Rig> rig = std::make_shared<Rig>();
    std::vector<int> rotatedNodes, translatedNodes;  // indices of the animated nodes in the model
};

}  // namespace engine
