#pragma once
#include <boost/json/fwd.hpp>
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "content/tools/Files.h"

namespace content {

// Turns the drawings of an art folder (SVG) into pictures. Each folder below "Atlases" becomes one atlas of
// its name; every other drawing becomes a picture of its own at the same path. A folder's "art.json" can say:
//   "density"   pixels for one reference pixel
//   "densities" { "page": 0.5 }   for single pictures that need less than the others: soft ones
//   "packed"    false: they stay PNG files, as asset bundles hold them
//   "index"     false: pictures of their own get no ".atlas", which tells density and border
//   "borders"   { "panel": [left, top, right, bottom], "row*": … }   edges that aren't stretched
//   "make"      { "home-blue": ["home", { "#EA006E": "#1048B0" }] }   further drawings, made by replacing
//   parts
//               of the text of others; "@coins" puts in what that drawing holds
//   "words"     { "blond": { "$hair": "#F9BC30" } }   replacements with a name, for "make": ["head", "blond"]
// Density, packed, index and words hold for the folders below too.
// Drawings in a folder "Templates" are only there to make others from.
class Art {
public:
    // Rendered drawings stay in the cache folder, so that a change renders one drawing only. The library is
    // the art folder in which "make" looks for drawings.
    Art(std::filesystem::path source, std::filesystem::path cache, std::filesystem::path library);

    void Make(Manifest& results);

private:
    struct Drawing {
        std::string name, text;
        std::filesystem::path place, rendered;  // where its source is, and its picture
        float density;
        std::vector<int> border;  // empty or four
    };
    struct Folder {
        std::string path;  // below the art folder
        float density = 1;
        bool isPacked = true, hasIndex = true;
        const char* Ending() const { return isPacked ? ".picture" : ".png"; }
        std::vector<Drawing> drawings = {};  // by name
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
