#include "tests/tour/runner/ScreenQueries.h"

#include <algorithm>
#include <functional>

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

std::vector<Ptr<SceneObject>> FindActive(const std::string& path) {
    std::string last = path.substr(path.rfind('/') + 1);
    std::vector<Ptr<SceneObject>> found;
    std::function<void(const Ptr<SceneObject>&)> search = [&](const Ptr<SceneObject>& object) {
        if (!object->ActiveInHierarchy()) return;
        if (object->name == last) {
            // The object's name matches the last name in `path`. Check that its ancestors include the other
            // names in the same order.
            Ptr<SceneObject> ancestor = object->Parent();
            std::string names = path.substr(0, path.size() - std::min(path.size(), last.size() + 1));
            while (!names.empty() && ancestor) {
                std::string name = names.substr(names.rfind('/') + 1);
                if (ancestor->name == name)
                    names.resize(names.size() == name.size() ? 0 : names.size() - name.size() - 1);
                ancestor = ancestor->Parent();
            }
            if (names.empty()) found.push_back(object);
        }
        for (const auto& child : std::vector(object->Children())) search(child);
    };
    for (const auto& root : std::vector(World::Roots())) search(root);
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
        for (const auto& image : object->GetAllInChildren<Image>())
            if (image->IsActiveAndEnabled() && image->GetSprite() &&
                image->GetSprite()->name.find(name) != std::string::npos)
                return true;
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
    auto manager = game::GameSceneManager::Instance();
    bool isBusy = game::Loading::IsExists() && game::Loading::Instance()->IsLimit();
    auto objects = manager->Object()->Find(scene);  // null if the scene file contains an error
    return !manager->IsChangingScene() && !isBusy && objects && !objects->Children().empty() &&
           game::EnumName(manager->CurrentSceneName()) == scene;
}
