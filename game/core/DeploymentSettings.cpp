/*
 * Holds the process-wide settings in a single map that Load, Read, Set and GetString share. Load
 * reads a file and passes its text to Read, which replaces the map's contents.
 */
#include "game/core/DeploymentSettings.h"

#include <boost/json.hpp>
#include <map>
#include <stdexcept>

#include "engine/storage/File.h"

namespace game {
namespace {

// The transparent comparator lets find take a string_view without building a string.
std::map<std::string, std::string, std::less<>> settings;

}  // namespace

void DeploymentSettings::Load(const std::string& path) {
    auto content = engine::ReadFile(path);
    if (!content) throw std::runtime_error("no deployment settings at " + path);
    try {
        Read(engine::AsText(*content));
    } catch (const std::exception& error) {
        throw std::runtime_error("the deployment settings at " + path + " can't be read: " + error.what());
    }
}

void DeploymentSettings::Read(std::string_view json) {
    // Parsing comes before clear, so malformed JSON or a non-object leaves the old settings
    // intact.
    auto parsed = boost::json::parse({json.data(), json.size()}).as_object();
    settings.clear();
    // Values that aren't strings keep their JSON text: 8080 becomes "8080".
    for (const auto& [name, value] : parsed)
        settings[name] = value.is_string() ? std::string(value.as_string()) : boost::json::serialize(value);
}

std::string DeploymentSettings::GetString(std::string_view name) {
    auto found = settings.find(name);
    return found == settings.end() ? "" : found->second;
}

void DeploymentSettings::Set(std::string_view name, std::string_view value) {
    settings.insert_or_assign(std::string(name), std::string(value));
}

}  // namespace game
