#include "engine/models/Model.h"

#include <future>

#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"
#include "engine/core/Transform.h"
#include "engine/models/ModelReader.h"
#include "engine/resources/Resources.h"

namespace engine {

void Model::Node::Place(Transform& transform) const {
    transform.SetLocalPosition(position);
    transform.SetLocalRotation(rotation);
    transform.SetLocalScale(scale);
}

std::shared_ptr<const Motion> Model::FindMotion(std::string_view name) const {
    auto found = motions.find(name);
    return found == motions.end() ? nullptr : found->second;
}

std::vector<std::shared_ptr<const Motion>> Model::Motions() const {
    std::vector<std::shared_ptr<const Motion>> withoutAliases;
    for (const auto& [name, motion] : motions)
        if (name == motion->name) withoutAliases.push_back(motion);
    return withoutAliases;
}

ModelRef Model::Read(std::span<const std::uint8_t> bytes, const std::string& name) {
    return ModelReader(bytes, name).Read();
}

namespace {

using FutureModel = std::shared_future<ModelRef>;

// Returns the cached future of a model, so each file is parsed only once. The policy `async` parses the file
// immediately on another thread; `deferred` parses it when the model is first used. Returns an empty future
// if the file doesn't exist.
FutureModel FindOrRead(const std::string& path, std::launch policy) {
    static std::map<std::string, FutureModel> modelsByFile;
    std::string file = Resources::FindFile(path, {".glb"});
    if (file.empty()) return {};
    FutureModel& model = modelsByFile[file];
    if (!model.valid())
        model = std::async(
            policy, [file, bytes = *Resources::Bytes(path, {".glb"})] { return Model::Read(bytes, file); });
    return model;
}

}  // namespace

ModelRef Model::Load(const std::string& path) {
    FutureModel model = FindOrRead(path, std::launch::deferred);
    if (!model.valid()) {
        LogError("there is no model " + path);
        return nullptr;
    }
    try {
        return model.get();
    } catch (const ContentError& error) {
        LogError(error.what());
        return nullptr;
    }
}

void Model::Preload(const std::string& path) { FindOrRead(path, std::launch::async); }

}  // namespace engine
