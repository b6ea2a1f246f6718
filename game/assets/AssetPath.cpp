#include "game/assets/AssetPath.h"

namespace game {

AssetPath GeneratePathes(AssetBundleLoadType type, std::string_view basePath, std::string_view language) {
    std::string path(basePath);
    switch (type) {
        case AssetBundleLoadType::START:
            path = "start/" + path;
            break;
        case AssetBundleLoadType::COMMON:
            path = "common/" + path;
            break;
        case AssetBundleLoadType::LANGUAGE:
            path = std::string(language) + "/" + path;
            break;
    }
    AssetPath result{path, "OXU/AssetBundles/" + path};
    std::size_t dot = path.rfind('.');
    if (dot == std::string::npos || path.find('/', dot) != std::string::npos) return result;
    // The name of a bundle is the path without the extension. All occurrences of the extension are removed,
    // not only the last one, because that is how the bundles are named on the asset hosts.
    std::string extension = path.substr(dot);
    for (std::size_t at = 0; (at = result.bundle.find(extension, at)) != std::string::npos;)
        result.bundle.erase(at, extension.size());
    return result;
}

std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

}  // namespace game
