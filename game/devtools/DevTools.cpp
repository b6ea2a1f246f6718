/*
 * Starts the client in debug mode, loads the title scene and places the debug menu on it.
 */
#include "game/devtools/DevTools.h"

#include "engine/core/Prefab.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "game/core/Debug.h"
#include "game/devtools/DebugMenuCtrl.h"

namespace game {

void DevTools::Start(const std::string& contentFolder, const std::string& screen) {
    Debug::isDebugBuild = true;
    Debug::isOutputLog = true;
    Debug::IsRelease = false;

    // Comes before the scene and the menu, so that the tools' content is available once they load.
    engine::Resources::AddFolder(contentFolder);
    engine::World::LoadScene("Title");
    auto menu = engine::Instantiate("UI/Debug/Prefabs/DebugMenu");
    if (!screen.empty()) menu->Get<DebugMenuCtrl>()->OpenScreenByName(screen);
}

}  // namespace game
