#pragma once
#include "engine/models/Model.h"

namespace tinygltf {
class Model;
struct Animation;
struct AnimationChannel;
}  // namespace tinygltf

namespace engine {

// Reads the motions of a glTF file and adds them to a model. Nodes can be rotated and translated, but not
// scaled. The "extras" of a glTF animation contain additional properties:
//   "loop"             true for looped motions
//   "speed"            speed of a gait in metres per second
//   "also"             list of aliases
//   "enter", "leave"   previous and next gait of a transition: [name, phase]
//   "events"           [[time, name, text], …]
class MotionReader {
public:
    // `nodeIndices`: for each node of the file, its index in the model, or -1 if it isn't in the model.
    MotionReader(const tinygltf::Model& file, const std::vector<int>& nodeIndices, Model& model);

    void Read();

private:
    void FindAnimatedNodes();
    std::shared_ptr<Motion> ReadMotion(const tinygltf::Animation& animation) const;
    void ReadChannel(const tinygltf::Animation& animation, const tinygltf::AnimationChannel& channel,
                     Motion& motion) const;
    int NodeOf(const tinygltf::AnimationChannel& channel) const;

    const tinygltf::Model& file;
    const std::vector<int>& nodeIndices;
    Model& model;
    std::shared_ptr<Rig> rig = std::make_shared<Rig>();
    std::vector<int> rotatedNodes, translatedNodes;  // animated nodes, as indices into Model::nodes
};

}  // namespace engine
