#pragma once
#include <boost/json/fwd.hpp>
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "content/tools/Files.h"

namespace content {

// Renders the SVG drawings of an art folder. Each folder below "Atlases" becomes an atlas with the folder's
// name. All other drawings become single images at the same path. Drawings in folders named "Templates" are
// only used as parts of others. A folder can contain a file "art.json" with these settings:
//   "density"     number of pixels per reference pixel
//   "densities"   { "page": 0.5, "campaign-*": 1 }   density of individual images
//   "packed"      false: writes PNG files, which asset bundles need, instead of packed bitmaps
//   "index"       false: single images get no ".atlas" file, which contains their density and border
//   "borders"     { "panel": [left, top, right, bottom], "row*": … }   widths of the edges that the client
//                 doesn't stretch when it scales the image
//   "make"        { "home-blue": ["home", { "#EA006E": "#1048B0" }] }   creates an additional drawing from an
//                 existing one by replacing text. "@coins" stands for the content of the drawing "coins"
//   "words"       { "blond": { "$hair": "#F9BC30" } }   named replacements for "make": ["head", "blond"]
// Density, packed, index and words also apply to subfolders.
class Art {
public:
    // `cache` is a folder for rendered drawings, so that only changed drawings are rendered again. `library`
    // is the art folder in which "make" looks for existing drawings.
    Art(std::filesystem::path source, std::filesystem::path cache, std::filesystem::path library);

    void Make(Manifest& output);  // writes all images and atlases

private:
    struct Drawing {
        std::string name, svg;
        std::filesystem::path path;          // path of the drawing without its extension
        std::filesystem::path renderedFile;  // path of the rendered image in the cache
        float density;
        // Widths of the nine-slice borders (left, top, right, bottom). Empty if the image isn't a nine-slice.
        std::vector<int> border;
    };
    struct Folder {
        std::string path;  // relative to the art folder
        float density = 1;
        bool isPacked = true, hasIndex = true;
        const char* Extension() const { return isPacked ? ".picture" : ".png"; }
        std::vector<Drawing> drawings = {};  // sorted by name
    };

    std::vector<Folder> ReadFolders() const;
    boost::json::object ReadSettings(const std::filesystem::path& path) const;
    Folder ReadFolder(const std::filesystem::path& path) const;
    std::map<std::string, std::string> ReadDrawings(const std::filesystem::path& path,
                                                    const boost::json::object& settings) const;
    std::string ReadLibraryDrawing(const std::string& name) const;
    std::string Compose(const boost::json::array& recipe, const boost::json::object& settings) const;
    void Render(const std::vector<Folder>& folders);
    void MakeAtlas(const Folder& folder, Manifest& output);
    void WriteAtlas(const Folder& folder, const Manifest& output);
    void MakeImage(const Folder& folder, const Drawing& drawing, Manifest& output);

    std::filesystem::path source, cache, library;
};

}  // namespace content
