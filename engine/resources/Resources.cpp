#include "engine/resources/Resources.h"

#include <algorithm>
#include <filesystem>
#include <limits>
#include <unordered_map>

#include "engine/core/Log.h"
#include "engine/core/Screen.h"
#include "engine/resources/TextureAtlas.h"
#include "engine/storage/File.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

std::string ToLowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

std::string FindImageFile(std::string_view path) {
    return Resources::FindFile(path, {".picture", ".png", ".jpg", ".jpeg"});
}

// An index of all content files, and a cache of the loaded images.
struct Content {
    // Content files by lower-case path without extension. A path can have several files, such as an image and
    // its atlas file.
    std::unordered_map<std::string, std::vector<fs::path>> files;
    std::unordered_map<std::string, TextureAtlas> images;  // loaded images by lower-case path
    std::vector<fs::path> folders;

    explicit Content(const fs::path& folder) { Add(folder); }

    void Add(const fs::path& folder) {
        folders.push_back(folder);
        Scan(folder);
    }
    void ScanAgain() {
        files.clear();
        for (const fs::path& folder : folders) Scan(folder);
    }
    void Scan(const fs::path& folder) {
        std::error_code error;
        for (const auto& entry : fs::recursive_directory_iterator(folder, error)) {
            if (!entry.is_regular_file()) continue;
            const fs::path path = entry.path().lexically_relative(folder).replace_extension();
            files[ToLowerCase(path.generic_string())].push_back(entry.path());
        }
        for (auto& [path, found] : files) std::sort(found.begin(), found.end());
    }
};

fs::path DefaultFolder() { return fs::read_symlink("/proc/self/exe").parent_path() / "content"; }

std::optional<Content>& ContentSlot() {
    static std::optional<Content> content;
    return content;
}

Content& GetContent() {
    if (!ContentSlot()) ContentSlot().emplace(DefaultFolder());
    return *ContentSlot();
}

Resources::Finder& Fallback() {
    static Resources::Finder finder;
    return finder;
}

std::vector<std::uint8_t> ReadOrLogError(const std::string& file) {
    try {
        if (auto bytes = ReadFile(file)) return std::move(*bytes);
    } catch (const std::exception& e) {
        LogError(e.what());
    }
    return {};
}

// Returns the content of an image's atlas file, or an empty string if it has none.
std::string ReadAtlasFile(std::string_view path) {
    std::string file = Resources::FindFile(path, {".atlas"});
    if (file.empty()) return {};
    std::vector<std::uint8_t> bytes = ReadOrLogError(file);
    return {bytes.begin(), bytes.end()};
}

// The lowest screen scale for which any of the loaded images was decoded. If the screen scale rises above
// this value, images may have to be decoded again at a higher resolution.
float lowestDecodedScale = std::numeric_limits<float>::max();

// Returns the scale for decoding an image, given the content of its atlas file. On low-resolution screens, a
// smaller scale saves memory. An atlas with several sprites is only decoded at full or half size, so adjacent
// sprites don't bleed into each other.
float DecodingScale(std::string_view atlasText) {
    if (atlasText.empty()) return 1;
    const float screenScale = Screen::Scale() / DensityOf(atlasText);
    const bool hasManySprites = std::count(atlasText.begin(), atlasText.end(), '[') > 1;
    if (hasManySprites) return screenScale <= 0.55f ? 0.5f : 1;
    // Shrinking an image only slightly would blur it, but save little.
    return screenScale <= 0.9f ? screenScale : 1;
}

// Loads an image that ships with the client, and adds it to the cache. Returns null if the file is invalid.
const TextureAtlas* LoadImageFile(std::string_view path, const std::string& file) {
    const std::string atlasText = ReadAtlasFile(path);
    if (!atlasText.empty()) lowestDecodedScale = std::min(lowestDecodedScale, Screen::Scale());

    TextureRef texture =
        Texture::FromFile(fs::path(file).stem(), ReadOrLogError(file), DecodingScale(atlasText));
    if (!texture) {
        LogError(file + ": expected an image");
        return nullptr;
    }
    TextureAtlas image(std::move(texture), atlasText, Resources::FindFile(path, {".atlas"}));
    return &GetContent().images.emplace(ToLowerCase(path), std::move(image)).first->second;
}

// Returns an image and its sprites, or null if it doesn't exist.
const TextureAtlas* LoadImage(std::string_view path) {
    auto& images = GetContent().images;
    if (auto loaded = images.find(ToLowerCase(path)); loaded != images.end()) return &loaded->second;

    const std::string file = FindImageFile(path);
    if (!file.empty()) return LoadImageFile(path, file);
    return Fallback() ? Fallback()(path) : nullptr;
}

}  // namespace

std::string Resources::FindFile(std::string_view path, Extensions extensions) {
    auto isAccepted = [extensions](const std::string& extension) {
        if (extensions.size() == 0) return extension != ".atlas";
        return std::find(extensions.begin(), extensions.end(), extension) != extensions.end();
    };
    const auto& files = GetContent().files;
    auto found = files.find(ToLowerCase(path));
    if (found == files.end()) return {};
    for (const fs::path& file : found->second)
        if (isAccepted(ToLowerCase(file.extension().string()))) return file;
    return {};
}

void Resources::SetFolder(std::string folder) {
    ContentSlot().emplace(folder.empty() ? DefaultFolder() : fs::path(folder));
}

void Resources::SetFallback(Finder finder) { Fallback() = std::move(finder); }

void Resources::AddFolder(const std::string& folder) { GetContent().Add(folder); }
void Resources::FindNewFiles() { GetContent().ScanAgain(); }

std::optional<std::vector<std::uint8_t>> Resources::Bytes(std::string_view path, Extensions extensions) {
    std::string file = FindFile(path, extensions);
    if (file.empty()) return std::nullopt;
    return ReadOrLogError(file);
}

std::optional<std::string> Resources::Text(std::string_view path, Extensions extensions) {
    auto bytes = Bytes(path, extensions);
    if (!bytes) return std::nullopt;
    return std::string(bytes->begin(), bytes->end());
}

TextureRef Resources::Texture(std::string_view path) {
    const TextureAtlas* image = LoadImage(path);
    return image ? image->texture : nullptr;
}

std::vector<SpriteRef> Resources::Sprites(std::string_view path) {
    const TextureAtlas* atlas = LoadImage(path);
    return atlas ? atlas->sprites : std::vector<SpriteRef>();
}

SpriteRef Resources::Sprite(std::string_view path) {
    if (const TextureAtlas* image = LoadImage(path)) return image->sprites.front();

    const std::size_t slash = path.find_last_of('/');
    if (slash == path.npos) return nullptr;
    const TextureAtlas* atlas = LoadImage(path.substr(0, slash));
    if (!atlas) return nullptr;
    const std::string_view name = path.substr(slash + 1);
    for (const SpriteRef& sprite : atlas->sprites)
        if (sprite->name == name) return sprite;
    return nullptr;
}

void Resources::FitToScreen() {
    if (Screen::Scale() <= lowestDecodedScale) return;  // the resolution of the loaded images is sufficient
    lowestDecodedScale = Screen::Scale();

    constexpr float minIncrease = 1.1f;  // a smaller increase in resolution wouldn't be visible
    for (const auto& [path, image] : GetContent().images) {
        if (image.texture->Scale() >= 1) continue;
        const float scale = DecodingScale(ReadAtlasFile(path));
        if (scale > image.texture->Scale() * minIncrease)
            image.texture->Decode(ReadOrLogError(FindImageFile(path)), scale);
    }
}

void Resources::ReleaseUnused() {
    std::erase_if(GetContent().images, [](const auto& entry) { return !entry.second.IsUsed(); });
}

void Resources::Release(TextureRef texture) {
    const engine::Texture* releasedTexture = texture.get();
    texture = nullptr;
    std::erase_if(GetContent().images, [releasedTexture](const auto& entry) {
        return entry.second.texture.get() == releasedTexture && !entry.second.IsUsed();
    });
}

ResourceLoading::ResourceLoading(const std::vector<std::string>& paths) {
    for (const std::string& path : paths)
        if (TextureRef texture = Resources::Texture(path)) textures.push_back(std::move(texture));
}

bool ResourceLoading::IsDone() const {
    return std::all_of(textures.begin(), textures.end(), [](const TextureRef& t) { return t->IsDecoded(); });
}

}  // namespace engine
