#include "game/assets/StadiumLoader.h"

#include <algorithm>
#include <sstream>

#include "engine/core/Register.h"
#include "game/assets/AssetBundleManager.h"

namespace game {
namespace {

std::vector<std::string> SplitAtCommas(const std::string& text) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, ',');) parts.push_back(part);
    return parts;
}

}  // namespace

// Loads the dependencies of a stadium, then the stadium itself.
engine::Routine StadiumLoader::AssetBundleLoad(std::string depandencyFilePath, std::string sceneFileName) {
    auto& bundles = *AssetBundleManager::Instance();
    const std::string folder = StadiumDirectoryName + sceneFileName + "/";
    const TextAsset list =
        co_await bundles.LoadAsset<TextAsset>(AssetBundleLoadType::COMMON, depandencyFilePath, Object());

    // Wait for everything except the materials. The stadium is displayed without waiting for them.
    std::vector<std::string> paths = SplitAtCommas(list ? *list : "");
    const auto firstMaterial = std::stable_partition(
        paths.begin(), paths.end(), [](const auto& path) { return path.find(".mat") == path.npos; });
    LoadAll({paths.begin(), firstMaterial});
    co_await engine::Until([this] { return runningLoads == 0; });
    LoadAll({firstMaterial, paths.end()});

    auto original = co_await bundles.LoadAsset<engine::Ptr<engine::SceneObject>>(
        AssetBundleLoadType::COMMON, folder + sceneFileName + ".json", Object());
    Stadium = original ? engine::Instantiate(original) : nullptr;
}

// Loads the bundles at these paths. Failed loads count as finished, because an incomplete stadium is better
// than none.
void StadiumLoader::LoadAll(const std::vector<std::string>& paths) {
    for (const std::string& path : paths) {
        ++runningLoads;
        StartRoutine(Load(path));
    }
}

engine::Routine StadiumLoader::Load(std::string path) {
    co_await AssetBundleManager::Instance()->LoadAsset<AssetBundleRef>(AssetBundleLoadType::COMMON, path,
                                                                       Object());
    --runningLoads;
}

REGISTER_COMPONENT(StadiumLoader)

}  // namespace game
