// Builds the content of the client, the asset bundles or the development tools:
//   build_content SOURCE RESULT CACHE [LIBRARY]
//
// SOURCE: folder of the source files:
//   art       drawings, which are rendered to images and atlases (see Art.h)
//   sounds    descriptions of sounds, which are rendered to .ogg files (see sound/Score.h)
//   staging   descriptions of match scenes, which tools/staging/make_scenes.py builds
//   tools     build tools
//   All other files are copied to the same path in RESULT.
// RESULT: output folder.
// CACHE: folder that stores rendered drawings and sounds.
// LIBRARY: art folder whose drawings can be used to compose others (default: SOURCE/art).
#include <cstdio>
#include <exception>

#include "content/tools/Art.h"
#include "content/tools/sound/Sounds.h"

namespace fs = std::filesystem;
using namespace content;

namespace {

bool IsShipped(const fs::path& path) {
    std::string top = path.begin()->string(), extension = path.extension().string();
    return top != "art" && top != "sounds" && top != "staging" && top != "tools" && extension != ".cmake" &&
           extension != ".md" && path.filename() != "CMakeLists.txt" &&
           !path.filename().string().starts_with('.');
}

void CopyFiles(const fs::path& source, Manifest& results) {
    for (const auto& entry : fs::recursive_directory_iterator(source)) {
        fs::path path = entry.path().lexically_relative(source);
        if (!entry.is_regular_file() || !IsShipped(path)) continue;
        std::string text = ReadText(entry.path());
        if (results.NeedsBuild(path.generic_string(), HashOf(text)))
            WriteText(results.PathOf(path.generic_string()), text);
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 4 && count != 5) {
        std::fprintf(stderr, "build_content SOURCE RESULT CACHE [LIBRARY]\n");
        return 2;
    }
    try {
        fs::path source = arguments[1], result = arguments[2], cache = arguments[3];
        Manifest results(result, result.string() + ".manifest");
        fs::create_directories(cache);
        CopyFiles(source, results);
        fs::path art = source / "art";
        if (fs::exists(art)) Art(art, cache, count > 4 ? arguments[4] : art).Make(results);
        if (fs::exists(source / "sounds")) MakeSounds(source / "sounds", cache, results);
        results.Finish();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "build_content: %s\n", error.what());
        return 1;
    }
}
