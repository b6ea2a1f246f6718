#include "game/assets/AssetPath.h"

namespace game {
namespace {

std::string TopLevelFolder(AssetBundleLoadType type, std::string_view language) {
    switch (type) {
        case AssetBundleLoadType::START:
            return "start";
        case AssetBundleLoadType::COMMON:
            return "common";
        case AssetBundleLoadType::LANGUAGE:
            break;
    }
    return std::string(language);
}

// Returns the file extension with its dot, or an empty string if the path has none.
std::string ExtensionOf(const std::string& path) {
    const std::size_t dot = path.rfind('.');
    const bool hasExtension = dot != path.npos && path.find('/', dot) == path.npos;
    return hasExtension ? path.substr(dot) : "";
}

}  // namespace

AssetPath GeneratePathes(AssetBundleLoadType type, std::string_view basePath, std::string_view language) {
    const std::string path = TopLevelFolder(type, language) + "/" + std::string(basePath);
    AssetPath location{.bundle = path, .asset = "OXU/AssetBundles/" + path};
    const std::string extension = ExtensionOf(path);
    if (extension.empty()) return location;

    // The name of a bundle is the path without the extension. All occurrences of the extension are removed,
    // not only the last one, because that is how the bundles are named on the asset hosts.
    std::size_t extensionStart = location.bundle.find(extension);
    while (extensionStart != location.bundle.npos) {
        location.bundle.erase(extensionStart, extension.size());
        extensionStart = location.bundle.find(extension, extensionStart);
    }
    return location;
}

std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

}  // namespace game
