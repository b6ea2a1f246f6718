/*
 * Unpacks a ZIP archive into memory when a bundle is constructed, then turns its files into
 * images, prefabs, sounds and text on request. The constructor fills a map of raw files, which
 * later calls only read. Atlas and Prefab decode from that map on first use and keep the result,
 * whereas sounds and text are converted anew on each call. The loaders at the end go through Atlas
 * or File and turn a null result into an empty value.
 */
#include "game/assets/AssetBundle.h"

#include <filesystem>
#include <stdexcept>

#include "engine/core/ContentNode.h"
#include "engine/sound/SoundClip.h"
#include "engine/storage/File.h"
#include "engine/storage/ZipReader.h"
#include "game/assets/AssetPath.h"

namespace game {
namespace {

// Applies to each entry separately, not to their sum. The shift is done in int: 512 << 20 is 2^29,
// which fits, but 2048 << 20 would overflow.
constexpr std::uint64_t maxAssetSize = 512 << 20;  // maximum uncompressed size of an asset in bytes

}  // namespace

AssetBundle::AssetBundle(std::span<const std::uint8_t> archive, std::string name) : name(std::move(name)) {
    engine::ZipReader reader(archive);
    const bool hasManifest = reader.Next() && reader.Name() == "manifest.json";
    if (!hasManifest) throw std::runtime_error("not an asset bundle");
    const std::vector<std::uint8_t> text = reader.Read(maxAssetSize);
    // The parameter `name` has been moved from and hides the member, hence `this->name`.
    const engine::ContentNode manifest = engine::ContentNode::Parse(engine::AsText(text), this->name);
    const engine::ContentNode* format = manifest.Find("format");
    const engine::ContentNode* assets = manifest.Find("assets");
    if (!format || format->Integer() != Format || !assets) throw std::runtime_error("unsupported format");

    while (reader.Next()) files[LowerCase(reader.Name())] = reader.Read(maxAssetSize);
    // Runs after all entries are read, so their order after the manifest doesn't matter. Files
    // that the manifest doesn't list can still be loaded.
    for (const auto& asset : assets->List())
        if (!File(asset.Text())) throw std::runtime_error("missing asset " + asset.Text());
}

const std::vector<std::uint8_t>* AssetBundle::File(const std::string& asset) const {
    auto found = files.find(LowerCase(asset));
    return found == files.end() ? nullptr : &found->second;
}

const engine::TextureAtlas* AssetBundle::Atlas(const std::string& asset) {
    const std::string key = LowerCase(asset);
    if (auto found = atlases.find(key); found != atlases.end()) return &found->second;

    const auto* file = File(key);
    if (!file) return nullptr;
    const std::filesystem::path path(asset);
    engine::TextureRef texture = engine::Texture::FromFile(path.stem(), *file);
    if (!texture) return nullptr;

    // For "ui/Coins.png", this is "ui/Coins.atlas", which File converts to lower case. An image
    // without such a file is still loaded, with an empty sprite description.
    const std::string atlasName = std::filesystem::path(path).replace_extension(".atlas");
    const auto* atlasFile = File(atlasName);
    const std::string_view atlas = atlasFile ? engine::AsText(*atlasFile) : "";
    engine::TextureAtlas loaded(std::move(texture), atlas, name + "/" + atlasName);
    // Adding entries to a std::map doesn't move existing ones, so the pointer stays valid until
    // ReleaseUnused erases the entry.
    return &atlases.emplace(key, std::move(loaded)).first->second;
}

engine::Ptr<engine::SceneObject> AssetBundle::Prefab(const std::string& asset) {
    const std::string key = LowerCase(asset);
    if (auto found = prefabs.find(key); found != prefabs.end()) return found->second[0];

    const auto* file = File(key);
    if (!file) return nullptr;
    engine::DetachedObjects originals = engine::Prefab::Read(engine::AsText(*file), name + "/" + asset);
    // Keeps empty results out of the map, because the cached path above reads element 0 unchecked.
    if (originals.All().empty()) return nullptr;
    return prefabs.emplace(key, std::move(originals)).first->second[0];
}

// Invalidates the pointers that Atlas returned for the erased entries. The encoded files stay in
// memory, so Atlas can decode them again.
void AssetBundle::ReleaseUnused() {
    std::erase_if(atlases, [](const auto& entry) { return !entry.second.IsUsed(); });
}

engine::SpriteRef AssetLoader<engine::SpriteRef>::Load(AssetBundle& bundle, const std::string& asset) {
    const auto* atlas = bundle.Atlas(asset);
    return atlas ? atlas->sprites.front() : nullptr;
}

std::vector<engine::SpriteRef> AssetLoader<engine::SpriteRef>::LoadAll(AssetBundle& bundle,
                                                                       const std::string& asset) {
    const auto* atlas = bundle.Atlas(asset);
    return atlas ? atlas->sprites : std::vector<engine::SpriteRef>();
}

engine::TextureRef AssetLoader<engine::TextureRef>::Load(AssetBundle& bundle, const std::string& asset) {
    const auto* atlas = bundle.Atlas(asset);
    return atlas ? atlas->texture : nullptr;
}

engine::SoundClipRef AssetLoader<engine::SoundClipRef>::Load(AssetBundle& bundle, const std::string& asset) {
    const auto* file = bundle.File(asset);
    return file ? engine::SoundClip::Decode(*file, std::filesystem::path(asset).stem()) : nullptr;
}

// Copies the bytes, so the text can outlive the bundle.
TextAsset AssetLoader<TextAsset>::Load(AssetBundle& bundle, const std::string& asset) {
    const auto* file = bundle.File(asset);
    return file ? std::make_shared<const std::string>(file->begin(), file->end()) : nullptr;
}

}  // namespace game
