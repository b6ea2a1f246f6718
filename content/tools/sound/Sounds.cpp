#include "content/tools/sound/Sounds.h"

#include <unistd.h>

#include <boost/json.hpp>
#include <map>
#include <sstream>
#include <stdexcept>
#include <vector>

#include "content/tools/ReadJson.h"
#include "content/tools/Run.h"
#include "content/tools/sound/Score.h"

namespace content {

namespace fs = std::filesystem;
namespace json = boost::json;

void MakeSounds(const fs::path& source, const fs::path& cache, Manifest& results) {
    struct Sound {
        std::string path;
        json::object score;
        std::uint64_t hash;
        fs::path renderedFile;
    };
    std::map<std::string, Sound> sounds;
    for (const auto& entry : fs::recursive_directory_iterator(source)) {
        if (entry.path().extension() != ".json") continue;
        std::string folder = entry.path().lexically_relative(source).replace_extension().generic_string();
        json::value scores = ReadJson(entry.path());
        for (auto& [name, score] : scores.as_object()) {
            std::string path = folder + "/" + std::string(name) + ".ogg";
            std::uint64_t hash = HashOf(json::serialize(score), HashOf(SOUND_TOOLS));
            std::ostringstream file;
            file << std::hex << hash << ".ogg";
            sounds[path] = {path, score.as_object(), hash, cache / file.str()};
        }
    }

    // The sounds that aren't in the cache yet. The key is the file name in the cache, which is the same for
    // identical sounds, so they are rendered only once.
    std::map<fs::path, const Sound*> missingSounds;
    for (auto& [path, sound] : sounds)
        if (!fs::exists(sound.renderedFile)) missingSounds[sound.renderedFile] = &sound;
    std::vector<const Sound*> soundsToRender;
    for (auto& [file, sound] : missingSounds) soundsToRender.push_back(sound);
    ParallelFor(soundsToRender.size(), [&](std::size_t i) {
        const Sound& sound = *soundsToRender[i];
        fs::path temporaryFile = sound.renderedFile.string() + "." + std::to_string(getpid());
        WithErrorContext(sound.path, [&] { PlayScore(sound.score).Write(temporaryFile); });
        fs::rename(temporaryFile, sound.renderedFile);
    });
    for (auto& [path, sound] : sounds) {
        if (!results.NeedsBuild(path, sound.hash)) continue;
        fs::create_directories(results.PathOf(path).parent_path());
        fs::copy_file(sound.renderedFile, results.PathOf(path), fs::copy_options::overwrite_existing);
    }
}

}  // namespace content
