#pragma once
#include <string>
#include <string_view>

namespace game {

// The folder that a load begins in.
enum class AssetBundleLoadType { START, COMMON, LANGUAGE };

// Where an asset lies: each has a bundle of its own, called like it.
struct AssetPath {
    std::string bundle;  // "common/icon/item/coins_m"
    std::string asset;   // "OXU/AssetBundles/common/icon/item/coins_m.png"

    std::string AssetName() const { return asset.substr(asset.rfind('/') + 1); }
};

// The base path is that of the asset below the folder, "icon/item/coins_m.png"; the language a code like
// "eng". The packer forms its names here too. Bundles are stored under their names in lower case.
AssetPath GeneratePathes(AssetBundleLoadType type, std::string_view basePath, std::string_view language);

std::string LowerCase(std::string_view text);  // letters of the alphabet only

}  // namespace game
