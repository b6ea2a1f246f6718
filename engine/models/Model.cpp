#include "engine/models/Model.h"

#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"
#include "engine/models/ModelReader.h"
#include "engine/resources/Resources.h"

namespace engine {

std::shared_ptr<const Motion> Model::FindMotion(std::string_view name) const {
    auto found = motions.find(name);
    return found == motions.end() ? nullptr : found->second;
}

ModelRef Model::Read(std::span<const std::uint8_t> bytes, const std::string& name) {
    return ModelReader(bytes, name).Read();
}

ModelRef Model::Load(const std::string& path) {
    static std::map<std::string, ModelRef> loaded;  // by file
    std::string file = Resources::File(path, {".glb"});
    if (file.empty()) {
        LogError("there is no model " + path);
        return nullptr;
    }
    ModelRef& model = loaded[file];
    if (model) return model;
    try {
        model = Read(*Resources::Bytes(path, {".glb"}), file);
    } catch (const ContentError& error) {
        LogError(error.what());
    }
    return model;
}

}  // namespace engine
