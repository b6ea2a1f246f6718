// Builds the content that ships with the client, or other content: build_content SOURCE RESULT CACHE
// [LIBRARY]
//   SOURCE/art      drawings, rendered to images and atlases (see Art.h)
//   SOURCE/sounds   descriptions of sounds, rendered to .ogg files (see sound/Score.h)
//   SOURCE/staging  descriptions of match scenes, built by tools/staging
//   SOURCE/tools    not shipped
//   all other files are copied to the same path
// CACHE stores rendered drawings and sounds. LIBRARY is the art folder whose drawings can be used by others,
// by default SOURCE/art.
#include <cstdio>
#include <exception>

#include "content/tools/Art.h"
#include "content/tools/sound/Sounds.h"

namespace fs = std::filesystem;
using namespace content;

namespace {

bool IsShipped(const fs::path& path) {
    std::string top = path.begin()->string(), ending = path.extension().string();
    return top != "art" && top != "sounds" && top != "staging" && top != "tools" && ending != ".cmake" &&
           ending != ".md" && path.filename() != "CMakeLists.txt" &&
           !path.filename().string().starts_with('.');
}

void CopyFiles(const fs::path& source, Manifest& results) {
    for (const auto& entry : fs::recursive_directory_iterator(source)) {
        fs::path path = entry.path().lexically_relative(source);
        if (!entry.is_regular_file() || !IsShipped(path)) continue;
        std::string text = ReadText(entry.path());
        if (results.Needs(path.generic_string(), HashOf(text)))
            WriteText(results.PathOf(path.generic_string()), text);
    }
}

}  // namespace

int main(int count, char** words) {
    if (count != 4 && count != 5) {
        std::fprintf(stderr, "build_content SOURCE RESULT CACHE [LIBRARY]\n");
        return 2;
    }
    try {
        fs::path source = words[1], result = words[2], cache = words[3];
        Manifest results(result, result.string() + ".manifest");
        fs::create_directories(cache);
        CopyFiles(source, results);
        fs::path art = source / "art";
        if (fs::exists(art)) Art(art, cache, count > 4 ? words[4] : art).Make(results);
        if (fs::exists(source / "sounds")) MakeSounds(source / "sounds", cache, results);
        results.Finish();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "build_content: %s\n", error.what());
        return 1;
    }
}
