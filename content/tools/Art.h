#pragma once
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
//   "borders"   { "panel": [left, top, right, bottom], "row*": … }   edges that aren't stretched
//   "recolour"  { "captain-blue": ["captain", { "EA006E": "1048B0" }] }   further drawings made from others
class Art {
public:
    // Rendered drawings stay in the cache folder, so that a change renders one drawing only.
    Art(std::filesystem::path source, std::filesystem::path cache);

    void Make(Manifest& results);

private:
    struct Drawing {
        std::string name, text;
        std::filesystem::path rendered;
        float density;
        std::vector<int> border;  // empty or four
    };
    struct Folder {
        std::string path;  // below the art folder
        float density;
        std::vector<Drawing> drawings;  // by name
    };

    Folder ReadFolder(const std::filesystem::path& folder);
    void Render(const std::vector<Folder>& folders);
    void MakeAtlas(const Folder& folder, Manifest& results);
    void MakePicture(const Folder& folder, const Drawing& drawing, Manifest& results);

    std::filesystem::path source, cache;
};

}  // namespace content
