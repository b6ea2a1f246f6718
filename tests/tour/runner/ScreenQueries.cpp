#include "tests/tour/runner/ScreenQueries.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <regex>
#include <sstream>

#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/web/WebView.h"
#include "game/core/EnumNames.h"
#include "game/core/TextManager.h"
#include "game/ui/screens/CommonHeaderController.h"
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

// Returns false if the object is completely transparent, like the panel of a tab that isn't selected.
bool IsOpaque(const Ptr<SceneObject>& object) { return CanvasGroup::OpacityOf(object) > 0; }

// Adds the visible objects with a matching path to `found`: `object` and the objects below it.
void CollectActive(const Ptr<SceneObject>& object, const Names& names, std::vector<Ptr<SceneObject>>& found) {
    if (!object->ActiveInHierarchy()) return;
    if (Matches(*object, names) && IsOpaque(object)) found.push_back(object);
    for (const auto& child : object->Children()) CollectActive(child, names, found);
}

// Returns the text of all scenes and prefabs of the game.
std::string ReadPrefabs() {
    namespace fs = std::filesystem;
    const fs::path content = fs::read_symlink("/proc/self/exe").parent_path() / "content";
    std::ostringstream text;
    for (const char* folder : {"Scenes", "UI"})
        for (const auto& entry : fs::recursive_directory_iterator(content / folder))
            if (entry.path().extension() == ".json") text << std::ifstream(entry.path()).rdbuf();
    return text.str();
}

bool IsInPrefab(const std::string& name) {
    static const std::string prefabs = ReadPrefabs();
    return prefabs.find("\"name\": \"" + name + '"') != prefabs.npos;
}

// Returns true if `position` is in the middle of a number such as "1,280".
bool IsWithinNumber(const std::string& text, std::size_t position) {
    static const std::regex number("[0-9]+([.,][0-9]+)*");
    const auto index = static_cast<std::ptrdiff_t>(position);
    return std::any_of(std::sregex_iterator(text.begin(), text.end(), number), std::sregex_iterator(),
                       [&](const auto& match) {
                           return match.position() < index && index < match.position() + match.length();
                       });
}

// Returns the position of `part` in `text`, starting at `from`. Ignores places where `part` begins or ends
// within a number, so that "3" isn't found in "13".
std::size_t FindWholeNumbers(const std::string& text, const std::string& part, std::size_t from) {
    std::size_t position = text.find(part, from);
    while (position != std::string::npos &&
           (IsWithinNumber(text, position) || IsWithinNumber(text, position + part.size())))
        position = text.find(part, position + 1);
    return position;
}

Content GaugeContent(float filledPart) {
    return {Content::Kind::Gauge, std::to_string(std::lround(filledPart * 100))};
}

// Returns everything that the object displays, in the order of the object tree.
std::vector<Content> ContentsOf(const SceneObject& object) {
    std::vector<Content> contents;
    for (const auto& component : object.GetAllInChildren<Component>()) {
        if (!component->IsActiveAndEnabled() || !IsOpaque(component->Object())) continue;
        const auto* graphic = dynamic_cast<const Graphic*>(component.Raw());
        if (graphic && graphic->GetColor().a <= 0) continue;
        if (const auto* text = dynamic_cast<const Text*>(component.Raw()))
            contents.push_back({Content::Kind::Text, text->GetText()});
        if (const auto* page = dynamic_cast<const WebView*>(component.Raw()))
            contents.push_back({Content::Kind::Text, page->Address()});
        if (const auto* slider = dynamic_cast<const Slider*>(component.Raw()))
            contents.push_back(GaugeContent(slider->NormalizedValue()));
        if (const auto* image = dynamic_cast<const Image*>(component.Raw())) {
            if (image->GetSprite()) contents.push_back({Content::Kind::Image, image->GetSprite()->name});
            if (image->GetFill() != Image::FillMode::None)
                contents.push_back(GaugeContent(image->GetFillAmount()));
        }
        const auto* picture = dynamic_cast<const RawImage*>(component.Raw());
        if (picture && picture->GetTexture())
            contents.push_back({Content::Kind::Image, picture->GetTexture()->name});
    }
    return contents;
}

// Returns how many of the expected contents are displayed in the same order, before the first missing one.
std::size_t CountInOrder(const std::vector<Content>& displayed, const std::vector<Content>& expected) {
    auto next = expected.begin();
    for (const Content& content : displayed) {
        // One text can include several of the expected ones.
        std::size_t position = 0;
        while (next != expected.end() && next->kind == content.kind) {
            position = FindWholeNumbers(content.value, next->value, position);
            if (position == std::string::npos) break;
            position += next->value.size();
            ++next;
        }
    }
    return next - expected.begin();
}

// Returns false if the header displays the name of another screen. Each screen must set up the header when it
// opens.
bool HeaderShowsNameOf(game::GameSceneName scene) {
    using Header = game::CommonHeaderController;
    if (!Header::IsExists() || !Header::Instance()->HeaderVisible()) return true;
    const std::string key = Header::TextKey("SCENE_TITLE_{0}", scene);
    const auto& texts = game::TextManager::Instance();
    return !texts.IsKeyCheck(key) || Shows("SceneName", {{.value = texts.GetString(key)}});
}

}  // namespace

std::vector<Ptr<SceneObject>> FindActive(const std::string& path) {
    const Names names = SplitPath(path);
    std::vector<Ptr<SceneObject>> found;
    for (const auto& root : World::Roots()) CollectActive(root, names, found);
    return found;
}

std::string FindUnknownName(const std::string& path) {
    constexpr bool includeInactive = true;
    for (const std::string& name : SplitPath(path)) {
        // The game numbers the copies of some objects, for example "Item12".
        const std::string original = name.substr(0, name.find_last_not_of("0123456789") + 1);
        if (!World::Find(name, includeInactive) && !IsInPrefab(name) && !IsInPrefab(original)) return name;
    }
    return "";
}

glm::vec2 CenterOf(const Ptr<SceneObject>& object) {
    const Transform& transform = object->transform;
    glm::vec2 middle = (transform.RectMin() + transform.RectMax()) * 0.5f;
    return Canvas::WorldToScreen(object, transform.ToWorld({middle, 0}));
}

std::string Content::ToString() const {
    switch (kind) {
        case Kind::Text:
            return '"' + value + '"';
        case Kind::Image:
            return "image " + value;
        case Kind::Gauge:
            return "filled " + value;
    }
    return "";
}

bool Shows(const std::string& path, const std::vector<Content>& contents) {
    return !FindActive(path).empty() && CountShown(path, contents) == contents.size();
}

std::size_t CountShown(const std::string& path, const std::vector<Content>& contents) {
    std::size_t count = 0;
    for (const auto& object : FindActive(path))
        count = std::max(count, CountInOrder(ContentsOf(*object), contents));
    return count;
}

std::string AllTextsOf(const std::string& path) {
    std::string lines;
    for (const auto& object : FindActive(path))
        for (const Content& content : ContentsOf(*object))
            if (content.kind == Content::Kind::Text && !content.value.empty()) lines += content.value + "\n";
    return lines;
}

std::string TextOf(const std::string& path) {
    const std::string texts = AllTextsOf(path);
    return texts.substr(0, texts.find('\n'));
}

bool IsOn(const Ptr<SceneObject>& object) {
    const auto toggle = object->Get<Toggle>();
    const auto button = object->Get<game::MultiToggleButton>();
    return (toggle && toggle->IsOn) || (button && button->GetActive() != 0);
}

bool IsDisabled(const Ptr<SceneObject>& object) {
    const auto control = object->Get<Selectable>();
    return control && !control->Interactable;
}

bool IsSceneReady(const std::string& scene) {
    if (!game::GameSceneManager::IsExists()) return World::ActiveScene() == scene;

    const auto manager = game::GameSceneManager::Instance();
    const bool isInputBlocked = game::Loading::IsExists() && game::Loading::Instance()->IsLimit();
    if (manager->IsChangingScene() || isInputBlocked) return false;
    if (game::EnumName(manager->CurrentSceneName()) != scene) return false;
    const auto objects = manager->Object()->Find(scene);  // null if the scene file contains an error
    return objects && !objects->Children().empty() && HeaderShowsNameOf(manager->CurrentSceneName());
}
