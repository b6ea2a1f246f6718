#pragma once
#include "engine/models/Model.h"

namespace tinygltf {
class Model;
struct Animation;
struct AnimationChannel;
}  // namespace tinygltf

namespace engine {

// Reads the motions of a glTF file into the model whose nodes they move. Turns and places count, sizes don't.
// What the format has no words for stands in an animation's extras: "loop", "speed" (a gait's pace), "also"
// (further names), "enter" and "leave" ([gait before or after it, share of its loop]) and "events" ([[time,
// name, text], ...]).
class MotionReader {
public:
    // `places` leads from the file's nodes to the model's, or to -1.
    MotionReader(const tinygltf::Model& file, const std::vector<int>& places, Model& model);

    void Read();

private:
    void FindMovedNodes();
    std::shared_ptr<Motion> ReadMotion(const tinygltf::Animation& from) const;
    void ReadTrack(const tinygltf::Animation& from, const tinygltf::AnimationChannel& channel,
                   Motion& motion) const;

    const tinygltf::Model& file;
    const std::vector<int>& places;
    Model& model;
    std::shared_ptr<Rig> rig = std::make_shared<Rig>();
    std::vector<int> turned, moved;  // the rig's nodes in the model
};

}  // namespace engine
