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

constexpr std::uint64_t mostBytes = 512 << 20;  // of one asset, unpacked

}  // namespace

AssetBundle::AssetBundle(std::span<const std::uint8_t> archive, std::string name) : name(std::move(name)) {
    engine::ZipReader reader(archive);
    if (!reader.Next() || reader.Name() != "manifest.json") throw std::runtime_error("no asset bundle");
    auto text = reader.Read(mostBytes);
    auto manifest = engine::ContentNode::Parse(engine::AsText(text), this->name);
    const auto *format = manifest.Find("format"), *assets = manifest.Find("assets");
    if (!format || format->Integer() != Format || !assets) throw std::runtime_error("another format");
    while (reader.Next()) files[LowerCase(reader.Name())] = reader.Read(mostBytes);
    for (const auto& asset : assets->List())
        if (!File(asset.Text())) throw std::runtime_error("without its asset " + asset.Text());
}

const std::vector<std::uint8_t>* AssetBundle::File(const std::string& asset) const {
    auto found = files.find(LowerCase(asset));
    return found == files.end() ? nullptr : &found->second;
}

const engine::LoadedPicture* AssetBundle::Picture(const std::string& asset) {
    std::string key = LowerCase(asset);
    if (auto made = pictures.find(key); made != pictures.end()) return &made->second;
    const auto* file = File(key);
    if (!file) return nullptr;
    std::filesystem::path path(asset);
    engine::TextureRef texture = engine::Texture::FromFile(path.stem(), *file);
    if (!texture) {
        auto picture = engine::Picture::Decode(*file);
        if (!picture) return nullptr;
        texture = std::make_shared<engine::Texture>(path.stem(), std::move(*picture));
    }
    const auto* atlas = File(path.replace_extension(".atlas"));
    return &(pictures[key] = engine::LoadedPicture(texture, atlas ? engine::AsText(*atlas) : "",
                                                   name + "/" + path.string()));
}

engine::Ptr<engine::SceneObject> AssetBundle::Prefab(const std::string& asset) {
    std::string key = LowerCase(asset);
    if (auto made = prefabs.find(key); made != prefabs.end()) return made->second[0];
    const auto* file = File(key);
    if (!file) return nullptr;
    engine::Originals originals = engine::Prefab::Read(engine::AsText(*file), name + "/" + asset);
    if (originals.All().empty()) return nullptr;
    return prefabs.emplace(key, std::move(originals)).first->second[0];
}

void AssetBundle::ReleaseUnused() {
    std::erase_if(pictures, [](const auto& entry) { return !entry.second.IsUsed(); });
}

engine::SpriteRef AssetKind<engine::SpriteRef>::Load(AssetBundle& bundle, const std::string& asset) {
    const auto* picture = bundle.Picture(asset);
    return picture ? picture->sprites.front() : nullptr;
}

std::vector<engine::SpriteRef> AssetKind<engine::SpriteRef>::LoadAll(AssetBundle& bundle,
                                                                     const std::string& asset) {
    const auto* picture = bundle.Picture(asset);
    return picture ? picture->sprites : std::vector<engine::SpriteRef>();
}

engine::TextureRef AssetKind<engine::TextureRef>::Load(AssetBundle& bundle, const std::string& asset) {
    const auto* picture = bundle.Picture(asset);
    return picture ? picture->texture : nullptr;
}

engine::SoundClipRef AssetKind<engine::SoundClipRef>::Load(AssetBundle& bundle, const std::string& asset) {
    const auto* file = bundle.File(asset);
    return file ? engine::SoundClip::Decode(*file, std::filesystem::path(asset).stem()) : nullptr;
}

TextAsset AssetKind<TextAsset>::Load(AssetBundle& bundle, const std::string& asset) {
    const auto* file = bundle.File(asset);
    return file ? std::make_shared<const std::string>(file->begin(), file->end()) : nullptr;
}

}  // namespace game
