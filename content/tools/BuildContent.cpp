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
    const std::string folder = path.begin()->string();
    const bool isSource = folder == "art" || folder == "sounds" || folder == "staging" || folder == "tools";

    const std::string name = path.filename().string();
    const std::string extension = path.extension().string();
    const bool isForDevelopers =
        extension == ".cmake" || extension == ".md" || name == "CMakeLists.txt" || name.starts_with('.');
    return !isSource && !isForDevelopers;
}

void CopyFiles(const fs::path& source, Manifest& output) {
    for (const auto& entry : fs::recursive_directory_iterator(source)) {
        const fs::path path = entry.path().lexically_relative(source);
        if (!entry.is_regular_file() || !IsShipped(path)) continue;

        const std::string name = path.generic_string();
        const std::string text = ReadText(entry.path());
        if (output.NeedsBuild(name, HashOf(text))) WriteText(output.PathOf(name), text);
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 4 && count != 5) {
        std::fprintf(stderr, "build_content SOURCE RESULT CACHE [LIBRARY]\n");
        return 2;
    }

    try {
        const fs::path source = arguments[1];
        const fs::path outputFolder = arguments[2];
        const fs::path cache = arguments[3];
        const fs::path art = source / "art";
        const fs::path library = count > 4 ? fs::path(arguments[4]) : art;
        const fs::path sounds = source / "sounds";

        Manifest output(outputFolder, outputFolder.string() + ".manifest");
        fs::create_directories(cache);
        CopyFiles(source, output);
        if (fs::exists(art)) Art(art, cache, library).Make(output);
        if (fs::exists(sounds)) MakeSounds(sounds, cache, output);
        output.Finish();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "build_content: %s\n", error.what());
        return 1;
    }
}
