#include "engine/models/Model.h"

#include <future>

#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"
#include "engine/models/ModelReader.h"
#include "engine/resources/Resources.h"

namespace engine {

std::shared_ptr<const Motion> Model::FindMotion(std::string_view name) const {
    auto found = motions.find(name);
    return found == motions.end() ? nullptr : found->second;
}

std::vector<std::shared_ptr<const Motion>> Model::Motions() const {
    std::vector<std::shared_ptr<const Motion>> all;
    for (const auto& [name, motion] : motions)
        if (name == motion->name) all.push_back(motion);
    return all;
}

ModelRef Model::Read(std::span<const std::uint8_t> bytes, const std::string& name) {
    return ModelReader(bytes, name).Read();
}

namespace {

using Reading = std::shared_future<ModelRef>;

// Starts reading the file if this hasn't happened before. The returned future is invalid if the file doesn't
// exist.
Reading ReadingOf(const std::string& path, std::launch how) {
    static std::map<std::string, Reading> readings;  // by file path
    std::string file = Resources::File(path, {".glb"});
    if (file.empty()) return {};
    Reading& reading = readings[file];
    if (!reading.valid())
        reading = std::async(
            how, [file, bytes = *Resources::Bytes(path, {".glb"})] { return Model::Read(bytes, file); });
    return reading;
}

}  // namespace

ModelRef Model::Load(const std::string& path) {
    Reading reading = ReadingOf(path, std::launch::deferred);
    if (!reading.valid()) {
        LogError("there is no model " + path);
        return nullptr;
    }
    try {
        return reading.get();
    } catch (const ContentError& error) {
        LogError(error.what());
        return nullptr;
    }
}

void Model::Preload(const std::string& path) { ReadingOf(path, std::launch::async); }

}  // namespace engine
