#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <set>
#include <sstream>

#include "engine/anim/ClipPlayer.h"
#include "engine/anim/MotionTable.h"
#include "engine/anim/Tween.h"
#include "engine/anim/UiClip.h"
#include "engine/core/Log.h"
#include "engine/core/Prefab.h"
#include "engine/draw/Camera.h"
#include "engine/resources/Resources.h"
#include "engine/sound/SoundClip.h"
#include "engine/ui/Button.h"
#include "game/core/SoundResource.h"
#include "game/ui/dialog/Dialog.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/SelectableClickSound.h"

namespace {

namespace fs = std::filesystem;
using engine::Resources;

// Returns the paths of all files with this extension in the content folder next to the test program, relative
// to the folder and without the extension.
std::vector<std::string> FilesWithExtension(const std::string& extension) {
    std::vector<std::string> paths;
    fs::path folder = fs::read_symlink("/proc/self/exe").parent_path() / "content";
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == extension)
            paths.push_back(entry.path().lexically_relative(folder).replace_extension().generic_string());
    return paths;
}

TEST(Content, EveryAtlasLoadsWithValidBorders) {
    engine::LogCapture log;
    const auto paths = FilesWithExtension(".atlas");
    ASSERT_GT(paths.size(), 10u);

    for (const std::string& path : paths) {
        auto sprites = Resources::Sprites(path);
        ASSERT_FALSE(sprites.empty()) << path;
        for (auto& sprite : sprites) {
            EXPECT_GE(sprite->size.x, sprite->border.x + sprite->border.z) << path << "/" << sprite->name;
            EXPECT_GE(sprite->size.y, sprite->border.y + sprite->border.w) << path << "/" << sprite->name;
        }
        Resources::ReleaseUnused();
    }
    EXPECT_EQ(log.Text(), "");
}

TEST(Content, ButtonSpritesHaveFixedCorners) {
    auto button = Resources::Sprite("Atlases/Parts/button-positive");
    ASSERT_TRUE(button);
    EXPECT_EQ(button->size / button->density, glm::vec2(64, 64));
    EXPECT_EQ(button->border / button->density, glm::vec4(24));
}

// Loads every prefab in the same way as the game. Loading fails if a component, field, image or nested prefab
// is missing.
TEST(Content, EveryPrefabClipAndMotionLoads) {
    const auto prefabs = FilesWithExtension(".json");
    ASSERT_FALSE(prefabs.empty());

    for (const std::string& path : prefabs) {
        if (path.starts_with("Scenes/"))
            EXPECT_NO_THROW(engine::Prefab::Read(*engine::Prefab::ReadSource(path), path)) << path;
        else
            EXPECT_NO_THROW(engine::Prefab::Load(path)) << path;
    }
    engine::Prefab::ClearCache();

    engine::LogCapture log;
    for (const std::string& path : FilesWithExtension(".clip"))
        EXPECT_TRUE(engine::UiClip::Load(path)) << path;
    for (const std::string& path : FilesWithExtension(".motions"))
        EXPECT_TRUE(engine::MotionTable::Load(path)) << path;
    EXPECT_EQ(log.Text(), "");
}

// Objects without a CanvasGroup have no opacity. A clip can't hide them, so they would appear too early.
TEST(Content, ClipsOnlyFadeObjectsWithAnOpacity) {
    auto check = [](const engine::ClipPlayer& player) {
        for (const auto& track : engine::UiClip::Load(player.Folder + "/" + player.PlayAtStart)->tracks) {
            if (track.kind != engine::UiClip::Kind::Opacity) continue;
            const auto node = track.node.empty() ? player.Object() : player.Object()->Find(track.node);
            engine::SetOpacity(*node, 0.5f);
            EXPECT_EQ(engine::Opacity(*node), 0.5f) << player.PlayAtStart << ": " << node->name;
        }
    };
    for (const std::string& path : FilesWithExtension(".json")) {
        engine::DetachedObjects prefab = engine::Prefab::Read(*engine::Prefab::ReadSource(path), path);
        for (const auto& root : prefab.All())
            for (const auto& player : root->GetAllInChildren<engine::ClipPlayer>(true))
                if (!player->PlayAtStart.empty()) check(*player);
    }
}

// The dialogs of the developer tools are skipped, because their prefabs are in another folder.
TEST(Content, EveryDialogHasAPrefabWithItsName) {
    int dialogs = 0;
    for (const engine::TypeInfo* type : engine::TypeInfo::All()) {
        const bool isDebugDialog = type->name.starts_with("Debug");
        if (!type->name.ends_with("Dialog") || isDebugDialog || type->name == "Dialog") continue;

        engine::Ptr<engine::Component> component(type->create());
        if (!component.As<game::Dialog>()) continue;

        ++dialogs;
        EXPECT_TRUE(engine::Prefab::Exists("UI/Dialog/Prefabs/" + type->name)) << type->name;
    }
    EXPECT_GT(dialogs, 40);
}

// Every camera in a scene must be below the object with the screen's controller. Otherwise, the screen
// becomes visible too early. The controller's object also needs a CanvasGroup for fading the screen.
TEST(Content, ScreensContainTheirCamerasAndCanFade) {
    for (const std::string& path : FilesWithExtension(".json")) {
        if (!path.starts_with("Scenes/")) continue;

        engine::DetachedObjects scene = engine::Prefab::Read(*engine::Prefab::ReadSource(path), path);
        for (const auto& root : scene.All()) {
            const bool canFade = root->Get<game::SceneBase>() && root->Get<engine::CanvasGroup>();
            const bool hasCamera = bool(root->GetInChildren<engine::Camera>(true));
            EXPECT_TRUE(canFade || !hasCamera) << path << ": " << root->name;
        }
    }
    engine::Prefab::ClearCache();
}

// Buttons that are silent, or whose sound is played by code, must say so with the sound "Non".
TEST(Content, EveryButtonHasAClickSound) {
    for (const std::string& path : FilesWithExtension(".json")) {
        engine::DetachedObjects objects = engine::Prefab::Read(*engine::Prefab::ReadSource(path), path);
        for (const auto& root : objects.All())
            for (const auto& button : root->GetAllInChildren<engine::Button>(true))
                EXPECT_TRUE(button->Get<game::SelectableClickSound>())
                    << path << ": " << button->Object()->name;
    }
    engine::Prefab::ClearCache();
}

// Each line of the built-in strings consists of a key, a comma and the string. A second comma would cut off
// the string, and a second line with the same key would be ignored.
TEST(Content, NoBuiltInTextIsCutOffOrLost) {
    std::set<std::string> keys;
    std::istringstream lines(Resources::Text("LocalText/LocalText").value_or(""));
    for (std::string line; std::getline(lines, line);) {
        EXPECT_EQ(std::count(line.begin(), line.end(), ','), 1) << line;
        const std::string key = line.substr(0, line.find(','));
        EXPECT_TRUE(keys.insert(key).second) << line;
    }
    EXPECT_GT(keys.size(), 30u);
}

TEST(Content, EverySoundInTheCatalogueExists) {
    const fs::path bundles = fs::read_symlink("/proc/self/exe").parent_path() / "bundles";
    for (const game::SoundGroupData& sound : game::SoundResource::AllSounds()) {
        if (sound.isAssetBundle)
            EXPECT_TRUE(fs::exists(bundles / (sound.path + ".ogg"))) << sound.path;
        else
            EXPECT_TRUE(engine::SoundClip::Load(sound.path)) << sound.path;
    }
}

}  // namespace
