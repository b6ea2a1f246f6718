#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/resources/Texture.h"

namespace engine {

struct TextureAtlas;

// Loads the files that ship with the client, from the folder `content` next to the executable. Paths are
// relative to that folder, case-insensitive and without extension. If a file doesn't exist, the functions
// return null or an empty value. Unused textures and sprites stay loaded until ReleaseUnused is called.
class Resources {
public:
    // Accepted file extensions, such as ".ogg". If empty, all extensions except ".atlas" are accepted.
    using Extensions = std::initializer_list<std::string_view>;
    static std::optional<std::vector<std::uint8_t>> Bytes(std::string_view path, Extensions extensions = {});
    static std::optional<std::string> Text(std::string_view path, Extensions extensions = {});

    static TextureRef Texture(std::string_view path);
    static SpriteRef Sprite(std::string_view path);  // takes the path of an image, or ATLAS/SPRITE
    static std::vector<SpriteRef> Sprites(std::string_view path);  // returns all sprites of an atlas

    // Images with an ".atlas" file are only decoded at the resolution that the screen needs. This function
    // decodes them again if the screen resolution has increased. Must be called before each frame.
    static void FitToScreen();

    static void ReleaseUnused();
    static void Release(TextureRef texture);  // unloads the texture if it isn't used elsewhere

    // Sets a function that provides images that don't ship with the client, so content files can refer to
    // downloaded images. The function returns null if there is no image with the given path.
    using Finder = std::function<const TextureAtlas*(std::string_view path)>;
    static void SetFallback(Finder finder);

    // Returns the full path of a content file, or an empty string if there is no such file.
    static std::string FindFile(std::string_view path, Extensions extensions = {});
    // For tests: replaces the content folder; an empty path restores the default.
    static void SetFolder(std::string folder);
    // Adds another content folder, for tests and developer tools.
    static void AddFolder(const std::string& folder);
    static void FindNewFiles();  // scans the folders again for files created since the program was started
};

// Loads images in the background, on other threads. Once IsDone returns true, Resources returns these images
// without delay for as long as this object exists.
class ResourceLoading {
public:
    explicit ResourceLoading(const std::vector<std::string>& paths);

    bool IsDone() const;

private:
    std::vector<TextureRef> textures;
};

}  // namespace engine
