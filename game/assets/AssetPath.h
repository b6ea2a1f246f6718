#pragma once
#include <string>
#include <string_view>

namespace game {

// Top-level folder of an asset's path.
enum class AssetBundleLoadType { START, COMMON, LANGUAGE };

// Location of an asset. Each asset is in a bundle of its own, which has the same name.
struct AssetPath {
    std::string bundle;  // "common/icon/item/coins_m"
    std::string asset;   // "OXU/AssetBundles/common/icon/item/coins_m.png"

    std::string AssetName() const { return asset.substr(asset.rfind('/') + 1); }
};

// Returns the location of an asset. `basePath` is relative to the top-level folder, such as
// "icon/item/coins_m.png"; `language` is a code such as "eng". The tool that builds the bundles uses this
// function, too. On the device, bundles have lower-case names.
AssetPath GeneratePathes(AssetBundleLoadType type, std::string_view basePath, std::string_view language);

std::string LowerCase(std::string_view text);  // converts only A to Z

}  // namespace game
