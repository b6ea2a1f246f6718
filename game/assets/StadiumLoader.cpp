#include "game/assets/StadiumLoader.h"

#include <algorithm>
#include <sstream>

#include "engine/core/Register.h"
#include "game/assets/AssetBundleManager.h"

namespace game {
namespace {

std::vector<std::string> Split(const std::string& text) {
    std::vector<std::string> paths;
    std::istringstream parts(text);
    for (std::string path; std::getline(parts, path, ',');) paths.push_back(path);
    return paths;
}

}  // namespace

engine::Routine StadiumLoader::AssetBundleLoad(std::string depandencyFilePath, std::string sceneFileName) {
    auto& bundles = *AssetBundleManager::Instance();
    std::string list, folder = StadiumDirectoryName + sceneFileName + "/";
    engine::Action<TextAsset> take([&list](TextAsset text) { list = *text; });
    co_await bundles.LoadAsset<TextAsset>(AssetBundleLoadType::COMMON, depandencyFilePath, Object(), take,
                                          nullptr);
    std::vector<std::string> paths = Split(list);
    auto materials = std::stable_partition(paths.begin(), paths.end(),
                                           [](auto& path) { return path.find(".mat") == path.npos; });
    LoadAll({paths.begin(), materials});
    engine::Until loaded([this] { return waiting == 0; });
    co_await loaded;
    LoadAll({materials, paths.end()});  // the stadium may come before them

    engine::Ptr<engine::SceneObject> original;
    engine::Action<engine::Ptr<engine::SceneObject>> takeScene([&original](auto scene) { original = scene; });
    co_await bundles.LoadAsset<engine::Ptr<engine::SceneObject>>(
        AssetBundleLoadType::COMMON, folder + sceneFileName + ".json", Object(), takeScene, nullptr);
    Stadium = original ? engine::Instantiate(original) : nullptr;
}

// One that fails counts as loaded: a stadium without it is better than none.
void StadiumLoader::LoadAll(const std::vector<std::string>& paths) {
    for (const std::string& path : paths) {
        ++waiting;
        engine::Action<AssetBundleRef> loaded(this, [this](AssetBundleRef) { --waiting; });
        engine::Action<> failed(this, [this] { --waiting; });
        StartRoutine(AssetBundleManager::Instance()->LoadAsset<AssetBundleRef>(
            AssetBundleLoadType::COMMON, path, Object(), loaded, failed));
    }
}

REGISTER_COMPONENT(StadiumLoader)

}  // namespace game
