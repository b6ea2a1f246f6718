#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/Prefab.h"
#include "engine/resources/LoadedPicture.h"
#include "game/assets/AssetPath.h"
#include "game/core/Debug.h"

namespace engine {
class SoundClip;
}

namespace game {

class AssetBundle;
using AssetBundleRef = std::shared_ptr<AssetBundle>;
using TextAsset = std::shared_ptr<const std::string>;

// How an asset is made from its file in a bundle: empty when there is no such asset. A subsystem with assets
// of its own kind adds a specialisation.
template <class T>
struct AssetKind;

// What is downloaded as one piece: files by name, read and checked as a whole.
//
// Prefabs in it name pictures of other bundles by their whole path: "common/stadium/grass.png".
//
// It is a ZIP archive whose first entry "manifest.json" says { "format": 1, "assets": ["coins_m.png"] }. The
// sprites of a picture NAME.png stand in an entry NAME.atlas, in the form that Resources.h tells.
class AssetBundle {
public:
    static constexpr int Format = 1;

    // Throws when anything is damaged or missing.
    AssetBundle(std::span<const std::uint8_t> archive, std::string name);

    const std::string& Name() const { return name; }

    // Assets by name with ending, letter case ignored. One that can't be read counts as missing.
    template <class T>
    T Load(const std::string& asset) {
        try {
            return AssetKind<T>::Load(*this, asset);
        } catch (const std::exception& error) {
            Debug::LogException(error);
            return {};
        }
    }
    // The asset with all its parts: the sprites of an atlas.
    template <class T>
    std::vector<T> LoadAll(const std::string& asset) {
        return AssetKind<T>::LoadAll(*this, asset);
    }

    const std::vector<std::uint8_t>* File(const std::string& asset) const;
    const engine::LoadedPicture* Picture(const std::string& asset);  // null when there is none
    bool IsPictureReady(const std::string& asset) const { return pictures.contains(LowerCase(asset)); }
    engine::Ptr<engine::SceneObject> Prefab(const std::string& asset);  // an original to instantiate

    void ReleaseUnused();  // forgets the pictures that nobody shows

private:
    std::string name;
    std::map<std::string, std::vector<std::uint8_t>> files;  // by name in lower case
    std::map<std::string, engine::LoadedPicture> pictures;   // the same
    std::map<std::string, engine::Originals> prefabs;        // the same
};

template <>
struct AssetKind<engine::SpriteRef> {
    static engine::SpriteRef Load(AssetBundle& bundle, const std::string& asset);
    static std::vector<engine::SpriteRef> LoadAll(AssetBundle& bundle, const std::string& asset);
};
template <>
struct AssetKind<engine::TextureRef> {
    static engine::TextureRef Load(AssetBundle& bundle, const std::string& asset);
};
template <>
struct AssetKind<std::shared_ptr<engine::SoundClip>> {
    static std::shared_ptr<engine::SoundClip> Load(AssetBundle& bundle, const std::string& asset);
};
template <>
struct AssetKind<engine::Ptr<engine::SceneObject>> {
    static engine::Ptr<engine::SceneObject> Load(AssetBundle& bundle, const std::string& asset) {
        return bundle.Prefab(asset);
    }
};
template <>
struct AssetKind<TextAsset> {
    static TextAsset Load(AssetBundle& bundle, const std::string& asset);
};

}  // namespace game
