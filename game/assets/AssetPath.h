#pragma once
#include <string>
#include <string_view>

namespace game {

// The top-level folder in an asset's path: "start", "common", or the code of the language.
enum class AssetBundleLoadType { START, COMMON, LANGUAGE };

// The location of an asset. Each asset has its own bundle with the same name.
struct AssetPath {
    std::string bundle;  // such as "common/icon/item/coins_m"
    std::string asset;   // such as "OXU/AssetBundles/common/icon/item/coins_m.png"

    std::string AssetName() const { return asset.substr(asset.rfind('/') + 1); }
};

// Returns the location of an asset. `basePath` is relative to the top-level folder, such as
// "icon/item/coins_m.png", and `language` is a code such as "eng". On the device, bundles are stored under
// the lower-case version of their name.
AssetPath GeneratePathes(AssetBundleLoadType type, std::string_view basePath, std::string_view language);

std::string LowerCase(std::string_view text);  // converts only the letters A to Z

}  // namespace game
