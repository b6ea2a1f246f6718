#include "engine/resources/Resources.h"

#include <algorithm>
#include <filesystem>
#include <limits>
#include <unordered_map>

#include "engine/core/Log.h"
#include "engine/core/Screen.h"
#include "engine/resources/LoadedPicture.h"
#include "engine/storage/File.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

std::string Lower(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

std::string PictureFile(std::string_view path) {
    return Resources::File(path, {".picture", ".png", ".jpg", ".jpeg"});
}

struct Content {
    std::unordered_map<std::string, std::vector<fs::path>> files;  // by path in lower case without ending
    std::unordered_map<std::string, LoadedPicture> loaded;         // the same
    std::vector<fs::path> folders;

    explicit Content(const fs::path& folder) { Add(folder); }

    void Add(const fs::path& folder) {
        folders.push_back(folder);
        Look(folder);
    }
    void LookAgain() {
        files.clear();
        for (const fs::path& folder : folders) Look(folder);
    }
    void Look(const fs::path& folder) {
        std::error_code error;
        for (const auto& entry : fs::recursive_directory_iterator(folder, error))
            if (entry.is_regular_file())
                files[Lower(entry.path().lexically_relative(folder).replace_extension().generic_string())]
                    .push_back(entry.path());
        for (auto& [path, found] : files) std::sort(found.begin(), found.end());
    }
};

fs::path UsualFolder() { return fs::read_symlink("/proc/self/exe").parent_path() / "content"; }

std::optional<Content>& Slot() {
    static std::optional<Content> content;
    return content;
}

Content& TheContent() {
    if (!Slot()) Slot().emplace(UsualFolder());
    return *Slot();
}

Resources::Finder& Further() {
    static Resources::Finder finder;
    return finder;
}

std::vector<std::uint8_t> ReadWhole(const std::string& file) {
    try {
        if (auto bytes = ReadFile(file)) return std::move(*bytes);
    } catch (const std::exception& e) {
        LogError(e.what());
    }
    return {};
}

std::string ReadAtlas(std::string_view path) {
    std::string file = Resources::File(path, {".atlas"});
    if (file.empty()) return {};
    std::vector<std::uint8_t> bytes = ReadWhole(file);
    return {bytes.begin(), bytes.end()};
}

float fittedScale = std::numeric_limits<float>::max();  // the smallest for which a picture in memory was made

// More pixels than the screen can show only take memory. An atlas is halved or left alone, so that its
// sprites stay apart; grounds and heroes get just what is seen.
float ShareFor(std::string_view atlas) {
    if (atlas.empty()) return 1;
    fittedScale = std::min(fittedScale, Screen::Scale());
    float share = Screen::Scale() / DensityOf(atlas);
    bool hasManySprites = std::count(atlas.begin(), atlas.end(), '[') > 1;
    if (hasManySprites) return share <= 0.55f ? 0.5f : 1;
    return share <= 0.9f ? share : 1;
}

const LoadedPicture& KeepLoaded(std::string_view path, TextureRef texture, const std::string& atlas) {
    return TheContent().loaded[Lower(path)] =
               LoadedPicture(std::move(texture), atlas, Resources::File(path, {".atlas"}));
}

const LoadedPicture* Load(std::string_view path) {
    auto& loaded = TheContent().loaded;
    if (auto found = loaded.find(Lower(path)); found != loaded.end()) return &found->second;
    std::string file = PictureFile(path);
    if (file.empty()) return Further() ? Further()(path) : nullptr;
    std::string name = fs::path(file).stem(), atlas = ReadAtlas(path);
    auto bytes = ReadWhole(file);
    if (auto texture = Texture::FromFile(name, bytes, ShareFor(atlas)))
        return &KeepLoaded(path, texture, atlas);
    auto picture = Picture::Decode(bytes);
    if (!picture) LogError(file + ": expected a picture");
    return picture ? &KeepLoaded(path, std::make_shared<Texture>(name, std::move(*picture)), atlas) : nullptr;
}

}  // namespace

std::string Resources::File(std::string_view path, Endings endings) {
    auto& files = TheContent().files;
    auto found = files.find(Lower(path));
    if (found == files.end()) return {};
    for (const fs::path& file : found->second) {
        std::string ending = Lower(file.extension().string());
        if (endings.size() ? std::find(endings.begin(), endings.end(), ending) != endings.end()
                           : ending != ".atlas")
            return file;
    }
    return {};
}

void Resources::SetFolder(std::string folder) {
    Slot().emplace(folder.empty() ? UsualFolder() : fs::path(folder));
}

void Resources::SetFurther(Finder finder) { Further() = std::move(finder); }

void Resources::AddFolder(const std::string& folder) { TheContent().Add(folder); }
void Resources::FindNewFiles() { TheContent().LookAgain(); }

std::optional<std::vector<std::uint8_t>> Resources::Bytes(std::string_view path, Endings endings) {
    std::string file = File(path, endings);
    if (file.empty()) return std::nullopt;
    return ReadWhole(file);
}

std::optional<std::string> Resources::Text(std::string_view path, Endings endings) {
    auto bytes = Bytes(path, endings);
    if (!bytes) return std::nullopt;
    return std::string(bytes->begin(), bytes->end());
}

TextureRef Resources::Texture(std::string_view path) {
    const LoadedPicture* loaded = Load(path);
    return loaded ? loaded->texture : nullptr;
}

std::vector<SpriteRef> Resources::Sprites(std::string_view path) {
    const LoadedPicture* loaded = Load(path);
    return loaded ? loaded->sprites : std::vector<SpriteRef>();
}

SpriteRef Resources::Sprite(std::string_view path) {
    if (const LoadedPicture* loaded = Load(path)) return loaded->sprites.front();
    std::size_t slash = path.find_last_of('/');
    const LoadedPicture* atlas = slash == path.npos ? nullptr : Load(path.substr(0, slash));
    if (!atlas) return nullptr;
    for (const SpriteRef& sprite : atlas->sprites)
        if (sprite->name == path.substr(slash + 1)) return sprite;
    return nullptr;
}

void Resources::FitToScreen() {
    if (Screen::Scale() <= fittedScale) return;  // smaller again: what is there will do
    fittedScale = Screen::Scale();
    for (const auto& [path, picture] : TheContent().loaded) {
        if (picture.texture->Share() >= 1) continue;
        float share = ShareFor(ReadAtlas(path));
        if (share > picture.texture->Share() * 1.1f)
            picture.texture->Decode(ReadWhole(PictureFile(path)), share);
    }
}

void Resources::ReleaseUnused() {
    std::erase_if(TheContent().loaded, [](const auto& entry) { return !entry.second.IsUsed(); });
}

void Resources::Release(TextureRef texture) {
    const engine::Texture* which = texture.get();
    texture = nullptr;
    std::erase_if(TheContent().loaded, [which](const auto& entry) {
        return entry.second.texture.get() == which && !entry.second.IsUsed();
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
