#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/resources/Texture.h"

namespace engine {

struct LoadedPicture;

// What ships inside the client: the files of the folder `content` beside the program, by their path below it
// without ending, letter case ignored. What isn't there gives nothing. Textures and sprites stay loaded while
// somebody holds them, and until ReleaseUnused.
//
// An atlas is a picture with a file "NAME.atlas" beside it, its sprites in their order, measured in pixels
// from the top left corner; border and density may be left out:
//   { "density": 2, "sprites": { "ButtonBlue": [x, y, width, height, left, top, right, bottom] } }
class Resources {
public:
    // Only files with one of the endings (".ogg"), if any are given.
    using Endings = std::initializer_list<std::string_view>;
    static std::optional<std::vector<std::uint8_t>> Bytes(std::string_view path, Endings endings = {});
    static std::optional<std::string> Text(std::string_view path, Endings endings = {});

    static TextureRef Texture(std::string_view path);
    static SpriteRef Sprite(std::string_view path);                // a whole picture, or ATLAS/SPRITE
    static std::vector<SpriteRef> Sprites(std::string_view path);  // of an atlas, always in the same order

    // Large pictures hold hardly more pixels than the screen can show. Called before a frame is drawn: gives
    // those that are loaded more when the screen has grown.
    static void FitToScreen();

    static void ReleaseUnused();
    static void Release(TextureRef texture);  // this one, unless somebody else still holds it

    // Asked for pictures that don't ship with the client: by path, nothing when there is none. For content
    // that was downloaded and names pictures that were, too.
    using Finder = std::function<const LoadedPicture*(std::string_view path)>;
    static void SetFurther(Finder finder);

    static std::string File(std::string_view path, Endings endings = {});  // empty when there is none
    static void SetFolder(std::string folder);         // for tests; an empty one is the usual again
    static void AddFolder(const std::string& folder);  // beside it, for tests' own scenes
    static void FindNewFiles();                        // made since the program has started
};

// Loading over several frames: the pictures of these paths are decoded on other threads. Once it is done,
// Resources has them at once, for as long as this is held.
class ResourceLoading {
public:
    explicit ResourceLoading(const std::vector<std::string>& paths);

    bool IsDone() const;

private:
    std::vector<TextureRef> textures;
};

}  // namespace engine
