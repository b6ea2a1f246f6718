/*
 * Brings the client's device folder into the state after a download: one function unpacks or
 * copies the bundles found beside the running program, the other writes the state file that
 * declares the download done. Neither calls the other, so a tour can have the files, the state or
 * both.
 */
#include "tests/tour/runner/DownloadedAssets.h"

#include <filesystem>

#include "engine/storage/File.h"
#include "engine/storage/Folders.h"
#include "game/assets/AssetBundle.h"
#include "game/assets/DownloadState.h"
#include "game/assets/ZipHelper.h"

namespace fs = std::filesystem;

void InstallAssetBundles() {
    constexpr std::string_view archiveSuffix = "_android_zip";
    const fs::path source = fs::read_symlink("/proc/self/exe").parent_path() / "sample/bundles";
    const fs::path destination = engine::PersistentFolder() + "Android";
    for (const auto& entry : fs::recursive_directory_iterator(source)) {
        if (!entry.is_regular_file()) continue;
        const std::string name = fs::relative(entry.path(), source);
        const std::string target = destination / name;
        if (name.ends_with(archiveSuffix)) {
            const game::AssetBundle bundle(*engine::ReadFile(entry.path()), name);
            const auto archive = bundle.File(entry.path().filename().string() + ".bytes");
            // The suffix is cut off the target: a/b_android_zip is extracted to a/b in the device
            // folder.
            game::ZipHelper::Extract(target.substr(0, target.size() - archiveSuffix.size()), *archive);
        } else {
            // copy_file doesn't create missing folders, and without overwrite_existing it would
            // fail on files from an earlier tour.
            fs::create_directories(fs::path(target).parent_path());
            fs::copy_file(entry.path(), target, fs::copy_options::overwrite_existing);
        }
    }
}

void MarkDownloadComplete() {
    game::DownloadState state;
    state.IsFirstDownloadDone = true;
    state.CurrentPatchNumber = "1000000";  // higher than any patch number, so all patches count as downloaded
    engine::WriteFile(engine::PersistentFolder() + "AndroidDownloadStateFileCommon",
                      engine::AsBytes(state.ToText()));
}
