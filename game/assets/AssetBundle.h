#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/Prefab.h"
#include "engine/resources/TextureAtlas.h"
#include "game/assets/AssetPath.h"
#include "game/core/Debug.h"

namespace engine {
class SoundClip;
}

namespace game {

class AssetBundle;
using AssetBundleRef = std::shared_ptr<AssetBundle>;
using TextAsset = std::shared_ptr<const std::string>;

// Loads assets of type T from the files in a bundle. Returns an empty value if the asset is missing.
// Subsystems add specializations for their own asset types.
template <class T>
struct AssetLoader;

// A ZIP archive of assets. Each bundle is downloaded, read and validated as a whole.
//
// The first entry is "manifest.json": { "format": 1, "assets": ["coins_m.png"] }. The entry NAME.atlas lists
// the sprites of the image NAME.png, in the format described in Resources.h. Prefabs refer to images in other
// bundles by their full path: "common/stadium/grass.png".
class AssetBundle {
public:
    static constexpr int Format = 1;

    // Throws if the archive is corrupt or doesn't contain all assets in the manifest.
    AssetBundle(std::span<const std::uint8_t> archive, std::string name);

    const std::string& Name() const { return name; }

    // Loads an asset by its file name, including the extension. Names aren't case-sensitive. The result is
    // empty if the asset is missing or can't be read.
    template <class T>
    T Load(const std::string& asset) {
        try {
            return AssetLoader<T>::Load(*this, asset);
        } catch (const std::exception& error) {
            Debug::LogException(error);
            return {};
        }
    }
    // Loads all parts of an asset, such as the sprites of an atlas.
    template <class T>
    std::vector<T> LoadAll(const std::string& asset) {
        return AssetLoader<T>::LoadAll(*this, asset);
    }

    // Return a file or an image, or null if the bundle doesn't contain it.
    const std::vector<std::uint8_t>* File(const std::string& asset) const;
    const engine::TextureAtlas* Atlas(const std::string& asset);
    bool IsAtlasLoaded(const std::string& asset) const { return atlases.contains(LowerCase(asset)); }
    // Returns the original object of a prefab, which must be instantiated to be displayed.
    engine::Ptr<engine::SceneObject> Prefab(const std::string& asset);

    void ReleaseUnused();  // frees images that aren't in use

private:
    std::string name;
    // The keys of these maps are lower-case file names. Images and prefabs are decoded on first use.
    std::map<std::string, std::vector<std::uint8_t>> files;
    std::map<std::string, engine::TextureAtlas> atlases;
    std::map<std::string, engine::DetachedObjects> prefabs;
};

template <>
struct AssetLoader<engine::SpriteRef> {
    static engine::SpriteRef Load(AssetBundle& bundle, const std::string& asset);
    static std::vector<engine::SpriteRef> LoadAll(AssetBundle& bundle, const std::string& asset);
};
template <>
struct AssetLoader<engine::TextureRef> {
    static engine::TextureRef Load(AssetBundle& bundle, const std::string& asset);
};
template <>
struct AssetLoader<std::shared_ptr<engine::SoundClip>> {
    static std::shared_ptr<engine::SoundClip> Load(AssetBundle& bundle, const std::string& asset);
};
template <>
struct AssetLoader<engine::Ptr<engine::SceneObject>> {
    static engine::Ptr<engine::SceneObject> Load(AssetBundle& bundle, const std::string& asset) {
        return bundle.Prefab(asset);
    }
};
template <>
struct AssetLoader<TextAsset> {
    static TextAsset Load(AssetBundle& bundle, const std::string& asset);
};

}  // namespace game
