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

namespace {

struct Sound {
    json::object score;
    std::uint64_t hash;
    fs::path renderedFile;  // path of the rendered sound in the cache
};

// Reads the descriptions of all sounds. The keys are the paths of the .ogg files to build.
std::map<std::string, Sound> ReadSounds(const fs::path& source, const fs::path& cache) {
    std::map<std::string, Sound> sounds;
    for (const auto& entry : fs::recursive_directory_iterator(source)) {
        if (entry.path().extension() != ".json") continue;

        const fs::path folder = entry.path().lexically_relative(source).replace_extension();
        const json::value scores = ReadJson(entry.path());
        for (auto& [name, score] : scores.as_object()) {
            const std::string path = folder.generic_string() + "/" + std::string(name) + ".ogg";
            const std::uint64_t hash = HashOf(json::serialize(score), HashOf(SOUND_TOOLS));
            std::ostringstream renderedFile;
            renderedFile << std::hex << hash << ".ogg";
            sounds[path] = {
                .score = score.as_object(), .hash = hash, .renderedFile = cache / renderedFile.str()};
        }
    }
    return sounds;
}

// Renders all sounds that aren't in the cache yet.
void RenderSounds(const std::map<std::string, Sound>& sounds) {
    struct Job {
        std::string path;
        const Sound* sound;
    };
    // Identical sounds have the same file in the cache, so they are rendered only once.
    std::map<fs::path, Job> missingSounds;
    for (auto& [path, sound] : sounds)
        if (!fs::exists(sound.renderedFile)) missingSounds[sound.renderedFile] = {path, &sound};

    std::vector<Job> jobs;
    for (auto& [file, job] : missingSounds) jobs.push_back(job);
    ParallelFor(jobs.size(), [&](std::size_t i) {
        const Sound& sound = *jobs[i].sound;
        const fs::path temporaryFile = sound.renderedFile.string() + "." + std::to_string(getpid());
        WithErrorContext(jobs[i].path, [&] { PlayScore(sound.score).Write(temporaryFile); });
        fs::rename(temporaryFile, sound.renderedFile);
    });
}

}  // namespace

void MakeSounds(const fs::path& source, const fs::path& cache, Manifest& output) {
    const std::map<std::string, Sound> sounds = ReadSounds(source, cache);
    RenderSounds(sounds);
    for (auto& [path, sound] : sounds) {
        if (!output.NeedsBuild(path, sound.hash)) continue;
        fs::create_directories(output.PathOf(path).parent_path());
        fs::copy_file(sound.renderedFile, output.PathOf(path), fs::copy_options::overwrite_existing);
    }
}

}  // namespace content
