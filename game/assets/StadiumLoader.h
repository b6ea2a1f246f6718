#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace game {

// Adds a downloaded stadium to the scene. Loads the stadium's dependencies first. `Stadium` is null if
// loading has failed.
class StadiumLoader : public engine::Component {
public:
    static constexpr const char* StadiumDirectoryName = "stadium/";

    // `depandencyFilePath` is a text asset that contains the paths of the dependencies, separated by commas.
    // `sceneFileName` is the name of the stadium.
    engine::Routine AssetBundleLoad(std::string depandencyFilePath, std::string sceneFileName);

    engine::Ptr<engine::SceneObject> Stadium;  // the most recently loaded one

private:
    void LoadAll(const std::vector<std::string>& paths);
    engine::Routine Load(std::string path);

    int runningLoads = 0;

    BOOST_DESCRIBE_CLASS(StadiumLoader, (engine::Component), (), (), ())
};

}  // namespace game
