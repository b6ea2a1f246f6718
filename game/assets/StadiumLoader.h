#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace game {

// Adds a stadium from a downloaded bundle to the scene, after loading the stadium's dependencies.
class StadiumLoader : public engine::Component {
public:
    static constexpr const char* StadiumDirectoryName = "stadium/";

    // Loads the stadium with the name `sceneFileName`. `depandencyFilePath` is the path of a text asset that
    // lists the stadium's dependencies, separated by commas.
    engine::Routine AssetBundleLoad(std::string depandencyFilePath, std::string sceneFileName);

    engine::Ptr<engine::SceneObject> Stadium;  // the most recently loaded stadium; null if loading has failed

private:
    void LoadAll(const std::vector<std::string>& paths);
    engine::Routine Load(std::string path);

    int runningLoads = 0;

    BOOST_DESCRIBE_CLASS(StadiumLoader, (engine::Component), (), (), ())
};

}  // namespace game
