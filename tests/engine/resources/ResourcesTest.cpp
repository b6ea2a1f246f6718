/*
 * Checks how Resources finds, decodes, caches and releases texts, images and sprites. Before each
 * test, the fixture writes a small folder of valid and damaged files and then hands it to
 * Resources, whose state is shared by the whole process. Paths leave out the extension, and a
 * sprite inside an atlas is addressed by the atlas's path followed by its own name. What a test
 * has requested stays cached until ReleaseUnused finds it without a user.
 */
#include "engine/resources/Resources.h"

#include <SDL_image.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/core/Component.h"
#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"
#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/core/Screen.h"
#include "engine/core/World.h"

namespace {

namespace fs = std::filesystem;
using engine::Resources;

// Described and registered so that a prefab can create it by name and fill in its sprite from a
// path.
struct ImageComponent : engine::Component {
    engine::SpriteRef sprite;
    BOOST_DESCRIBE_CLASS(ImageComponent, (engine::Component), (sprite), (), ())
};
REGISTER_COMPONENT(ImageComponent)

struct ResourcesTest : testing::Test {
    // The process ID keeps simultaneous test runs from sharing a folder.
    fs::path folder = fs::temp_directory_path() / ("resources" + std::to_string(getpid()));

    void Write(const std::string& name, const std::string& text) {
        fs::create_directories((folder / name).parent_path());
        std::ofstream(folder / name, std::ios::binary) << text;
    }
    // Writes an image whose pixel in column x and row y is (x, y, 7, 128).
    void WriteImage(const std::string& name, int width, int height) {
        fs::create_directories((folder / name).parent_path());
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
        for (int y = 0; y < height; ++y) {
            // Rows are `pitch` bytes apart, which can be more than 4 * width.
            auto* pixel = static_cast<std::uint8_t*>(surface->pixels) + y * surface->pitch;
            for (int x = 0; x < width; ++x) {
                for (int channel : {x, y, 7, 128}) *pixel++ = static_cast<std::uint8_t>(channel);
            }
        }
        ASSERT_EQ(IMG_SavePNG(surface, (folder / name).c_str()), 0);
        SDL_FreeSurface(surface);
    }
    void SetUp() override {
        Write("LocalText/Texts.txt", "Olé\n");
        WriteImage("UI/Logo.png", 5, 3);
        Write("UI/Broken.png", "not an image");

        WriteImage("Atlases/Icons.png", 20, 10);
        Write("Atlases/Icons.atlas", R"({ "density": 2, "sprites": {
            "Zeta": [0, 0, 10, 10],
            "Alpha": [10, 2, 8, 6, 1, 2, 3, 4] } })");

        // The sprite is wider than the image.
        WriteImage("Atlases/Wide.png", 20, 10);
        Write("Atlases/Wide.atlas", R"({ "sprites": {
            "Wide": [0, 0, 99, 10] } })");
        // Files written after this call are found only through FindNewFiles, so it comes last.
        Resources::SetFolder(folder);
    }
    void TearDown() override {
        Resources::SetFolder("");
        fs::remove_all(folder);
    }
};

TEST_F(ResourcesTest, FindsFilesWithoutExtensionInAnyCase) {
    EXPECT_EQ(Resources::Text("localtext/TEXTS"), "Olé\n");
    EXPECT_EQ(Resources::Bytes("LocalText/Nothing"), std::nullopt);
    EXPECT_EQ(Resources::Text("../LocalText/Texts"), std::nullopt);
    // The file exists, but it is a text and not an image.
    EXPECT_EQ(Resources::Texture("LocalText/Texts"), nullptr);
    EXPECT_EQ(Resources::Sprite("UI/Nothing"), nullptr);
}

TEST_F(ResourcesTest, FindsNewFilesOnRequest) {
    Write("LocalText/New.txt", "new");
    EXPECT_FALSE(Resources::Text("LocalText/New"));
    Resources::FindNewFiles();
    EXPECT_EQ(Resources::Text("LocalText/New"), "new");
}

TEST_F(ResourcesTest, DecodesImagesFromTheTopRow) {
    auto texture = Resources::Texture("ui/logo");
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->name, "Logo");
    EXPECT_EQ(glm::ivec2(texture->width, texture->height), glm::ivec2(5, 3));
    // The size is available before this call, but the pixels may still be waiting for their
    // decoding.
    texture->AwaitDecoding();
    ASSERT_EQ(texture->bitmap.pixels.size(), 5u * 3 * 4);

    // The colours of the last pixel, (4, 2, 7), are premultiplied by its alpha of 50%.
    const std::uint8_t* lastPixel = &texture->bitmap.pixels[(2 * 5 + 4) * 4];
    // The results are rounded: 4, 2 and 7 times 128 / 255 are 2.01, 1.00 and 3.51.
    EXPECT_EQ(std::vector<int>(lastPixel, lastPixel + 4), (std::vector<int>{2, 1, 4, 128}));
    EXPECT_EQ(Resources::Sprite("UI/Logo")->texture, texture);
}

TEST_F(ResourcesTest, AnAtlasListsItsSpritesInOrder) {
    auto sprites = Resources::Sprites("Atlases/Icons");
    ASSERT_EQ(sprites.size(), 2u);
    EXPECT_EQ(sprites[0]->name, "Zeta");

    const engine::SpriteRef alpha = sprites[1];
    EXPECT_EQ(alpha, Resources::Sprite("Atlases/Icons/Alpha"));
    EXPECT_EQ(alpha->position, glm::vec2(10, 2));
    EXPECT_EQ(alpha->border, glm::vec4(1, 2, 3, 4));
    EXPECT_EQ(alpha->density, 2);
    // Unlike the paths of files, the names of sprites in an atlas are case-sensitive.
    EXPECT_EQ(Resources::Sprite("Atlases/Icons/alpha"), nullptr);
}

TEST_F(ResourcesTest, TexturesAreReloadedForALargerWindow) {
    const glm::vec2 originalSize = engine::Screen::Size();
    auto resizeScreen = [](float scale) {
        engine::Screen::SetSize(engine::Screen::ReferenceSize * scale);
        Resources::FitToScreen();
    };
    resizeScreen(2);
    resizeScreen(1);
    // The atlas has a density of 2, so half its resolution is enough at the reference size. That
    // the window was larger before makes no difference.
    EXPECT_EQ(Resources::Texture("Atlases/Icons")->Scale(), 0.5f);
    resizeScreen(2);
    EXPECT_EQ(Resources::Texture("Atlases/Icons")->Scale(), 1);
    // The screen size is global and would otherwise carry over into later tests.
    engine::Screen::SetSize(originalSize);
}

TEST_F(ResourcesTest, SeveralThreadsCanParseContentAtOnce) {
    auto parseMany = [](int first) {
        for (int i = first; i < first + 2000; ++i) {
            const std::string name = std::to_string(i);
            EXPECT_EQ(*engine::ContentNode::Parse("{}", name).file, name);
        }
    };
    std::vector<std::thread> threads;
    // The ranges overlap: the first thread parses the names 0 to 1999 and the second 1000 to 2999,
    // so two threads can handle the same name at the same time.
    for (int i = 0; i < 4; ++i) threads.emplace_back(parseMany, i * 1000);
    for (std::thread& thread : threads) thread.join();
}

TEST_F(ResourcesTest, DamagedFilesAreLoggedAndIgnored) {
    engine::LogCapture log;
    EXPECT_EQ(Resources::Texture("UI/Broken"), nullptr);
    EXPECT_TRUE(log.Contains("UI/Broken.png: expected an image"));
    Resources::Sprites("Atlases/Wide");
    EXPECT_TRUE(log.Contains("Wide.atlas:2: expected a region inside the image"));
}

TEST_F(ResourcesTest, ReleasesOnlyUnusedResources) {
    auto alpha = Resources::Sprite("Atlases/Icons/Alpha");
    // Weak pointers watch the textures without counting as users.
    std::weak_ptr<engine::Texture> icons = alpha->texture, logo = Resources::Texture("UI/Logo");

    Resources::ReleaseUnused();
    EXPECT_TRUE(logo.expired());
    EXPECT_EQ(Resources::Sprite("Atlases/Icons/Alpha"), alpha);

    alpha = nullptr;
    // The sprite has kept its texture in use until now. Dropping it frees nothing yet, since
    // Resources holds on to the texture until the next release.
    EXPECT_FALSE(icons.expired());
    Resources::ReleaseUnused();
    EXPECT_TRUE(icons.expired());
}

TEST_F(ResourcesTest, LoadsImagesInTheBackground) {
    // The path without a file must not keep the loading from finishing.
    engine::ResourceLoading loading({"UI/Logo", "Atlases/Icons", "UI/Nothing"});
    while (!loading.IsDone()) std::this_thread::yield();

    // What has been loaded must survive this call while `loading` exists, although no sprite or
    // texture has been requested yet.
    Resources::ReleaseUnused();
    fs::remove_all(folder);  // Resources must return the images without reading the files again
    EXPECT_EQ(Resources::Sprites("Atlases/Icons").size(), 2u);
    EXPECT_EQ(Resources::Sprite("UI/Logo")->size, glm::vec2(5, 3));
}

TEST_F(ResourcesTest, ContentFilesReferToSpritesByPath) {
    auto readWithSprite = [](const std::string& path) {
        return engine::Prefab::Read(R"({ "name": "A", "ImageComponent": { "sprite": ")" + path + R"(" } })",
                                    "a.json");
    };
    auto objects = readWithSprite("Atlases/Icons/Alpha");
    EXPECT_EQ(objects[0]->Get<ImageComponent>()->sprite, Resources::Sprite("Atlases/Icons/Alpha"));
    // A missing sprite is an error in a content file, while Resources::Sprite just returns null
    // for it.
    EXPECT_THROW(readWithSprite("Atlases/Icons/Beta"), engine::ContentError);
}

}  // namespace
