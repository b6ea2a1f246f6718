#include "tests/tour/runner/ScreenQueries.h"

#include <sstream>

#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/core/EnumNames.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/widgets/MultiToggleButton.h"

using namespace engine;

namespace {

using Names = std::vector<std::string>;

Names SplitPath(const std::string& path) {
    Names names;
    std::istringstream stream(path);
    for (std::string name; std::getline(stream, name, '/');) names.push_back(name);
    return names;
}

// Returns true if the object has the last of the names, and its ancestors include the others in the same
// order.
bool Matches(const SceneObject& object, const Names& names) {
    std::size_t unmatched = names.size();
    if (unmatched == 0 || object.name != names[unmatched - 1]) return false;
    --unmatched;
    for (auto ancestor = object.Parent(); ancestor && unmatched > 0; ancestor = ancestor->Parent())
        if (ancestor->name == names[unmatched - 1]) --unmatched;
    return unmatched == 0;
}

// Adds the active objects with a matching path to `found`: `object` and the objects below it.
void CollectActive(const Ptr<SceneObject>& object, const Names& names, std::vector<Ptr<SceneObject>>& found) {
    if (!object->ActiveInHierarchy()) return;
    if (Matches(*object, names)) found.push_back(object);
    for (const auto& child : object->Children()) CollectActive(child, names, found);
}

}  // namespace

std::vector<Ptr<SceneObject>> FindActive(const std::string& path) {
    const Names names = SplitPath(path);
    std::vector<Ptr<SceneObject>> found;
    for (const auto& root : World::Roots()) CollectActive(root, names, found);
    return found;
}

glm::vec2 CenterOf(const Ptr<SceneObject>& object) {
    const Transform& transform = object->transform;
    glm::vec2 middle = (transform.RectMin() + transform.RectMax()) * 0.5f;
    return Canvas::WorldToScreen(object, transform.ToWorld({middle, 0}));
}

bool ShowsText(const std::string& path, const std::string& text) {
    for (const auto& object : FindActive(path))
        for (const auto& candidate : object->GetAllInChildren<Text>())
            if (candidate->GetText().find(text) != std::string::npos) return true;
    return false;
}

bool ShowsImage(const std::string& path, const std::string& name) {
    for (const auto& object : FindActive(path))
        for (const auto& image : object->GetAllInChildren<Image>()) {
            const bool isVisible = image->IsActiveAndEnabled() && image->GetSprite();
            if (isVisible && image->GetSprite()->name.find(name) != std::string::npos) return true;
        }
    return false;
}

std::string TextOf(const std::string& path) {
    for (const auto& object : FindActive(path))
        for (const auto& text : object->GetAllInChildren<Text>())
            if (!text->GetText().empty()) return text->GetText();
    return "";
}

bool IsOn(const Ptr<SceneObject>& object) {
    const auto toggle = object->Get<Toggle>();
    const auto button = object->Get<game::MultiToggleButton>();
    return (toggle && toggle->IsOn) || (button && button->GetActive() != 0);
}

bool IsSceneReady(const std::string& scene) {
    if (!game::GameSceneManager::IsExists()) return World::ActiveScene() == scene;

    const auto manager = game::GameSceneManager::Instance();
    const bool isInputBlocked = game::Loading::IsExists() && game::Loading::Instance()->IsLimit();
    if (manager->IsChangingScene() || isInputBlocked) return false;
    if (game::EnumName(manager->CurrentSceneName()) != scene) return false;
    const auto objects = manager->Object()->Find(scene);  // null if the scene file contains an error
    return objects && !objects->Children().empty();
}
