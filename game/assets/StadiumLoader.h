#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace game {

// Adds a downloaded stadium to the scene: first the assets it is made of, then the stadium itself. Without it
// the caller goes on alone.
class StadiumLoader : public engine::Component {
public:
    static constexpr const char* StadiumDirectoryName = "stadium/";

    // A list of paths below the folder of all bundles, separated by commas, and the stadium's name.
    engine::Routine AssetBundleLoad(std::string depandencyFilePath, std::string sceneFileName);

    engine::Ptr<engine::SceneObject> Stadium;  // what was added last

private:
    void LoadAll(const std::vector<std::string>& paths);
    engine::Routine Load(std::string path);

    int waiting = 0;  // loads under way

    BOOST_DESCRIBE_CLASS(StadiumLoader, (engine::Component), (), (), ())
};

}  // namespace game
