#pragma once
#include <boost/json/fwd.hpp>
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "content/tools/Files.h"

namespace content {

// Renders the drawings (SVG) of an art folder. Each folder below "Atlases" becomes an atlas of the same name;
// all other drawings become single images at the same path. Drawings in folders called "Templates" are only
// used to compose others. A folder can contain an "art.json" with these settings:
//   "density"     pixels per reference pixel
//   "densities"   { "page": 0.5 }   for single images that need less, for example blurred ones
//   "packed"      false: writes PNG files, as used in asset bundles, instead of packed bitmaps
//   "index"       false: single images get no ".atlas" file, which contains their density and border
//   "borders"     { "panel": [left, top, right, bottom], "row*": … }   edges that are not stretched
//   "make"        { "home-blue": ["home", { "#EA006E": "#1048B0" }] }   additional drawings, composed from
//                 another one by text replacement; "@coins" inserts the content of that drawing
//   "words"       { "blond": { "$hair": "#F9BC30" } }   named replacements for "make": ["head", "blond"]
// Density, packed, index and words also apply to subfolders.
class Art {
public:
    // Rendered drawings are stored in `cache`, so that only changed ones are rendered again. `library` is the
    // art folder that "make" takes its drawings from.
    Art(std::filesystem::path source, std::filesystem::path cache, std::filesystem::path library);

    void Make(Manifest& results);

private:
    struct Drawing {
        std::string name, text;
        std::filesystem::path place, rendered;  // path without extension, and the rendered image
        float density;
        std::vector<int> border;  // empty, or left, top, right, bottom
    };
    struct Folder {
        std::string path;  // relative to the art folder
        float density = 1;
        bool isPacked = true, hasIndex = true;
        const char* Ending() const { return isPacked ? ".picture" : ".png"; }
        std::vector<Drawing> drawings = {};  // sorted by name
    };

    boost::json::object ReadSettings(const std::filesystem::path& folder) const;
    Folder ReadFolder(const std::filesystem::path& folder);
    std::string Find(const std::string& name) const;
    std::string Compose(const boost::json::array& recipe, const boost::json::object& settings) const;
    void Render(const std::vector<Folder>& folders);
    void MakeAtlas(const Folder& folder, Manifest& results);
    void MakePicture(const Folder& folder, const Drawing& drawing, Manifest& results);

    std::filesystem::path source, cache, library;
};

}  // namespace content
