// Packs the images, models and sounds that the build has created into asset bundles, and generates the rows
// of the asset table:
//   pack_bundles FILES PATCHES TABLES HOST ROWS
//
// FILES: folder with one file per asset. Files whose names differ only in their extension share a bundle.
// PATCHES: JSON file that groups the bundles into patches (sample/bundles/tools/patches.json).
// TABLES: folder of the sample tables. The tool checks that every asset they refer to exists.
// HOST: output folder for the bundles, from which the asset host serves them.
// ROWS: output file for the rows of m_assetbundle_version_android, in JSON. build_tables reads it from its
// folder GENERATED.
//
// Bundles have the names that the client requests, in lower case: "common/icon/item/coins_m". If the client
// downloads a whole folder at once, a single bundle contains all bundles of the folder as an archive:
// "common/icon/flags_android_zip". The first row of each patch contains a hash of all its bundles.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <set>
#include <sstream>

#include "content/tools/Files.h"
#include "engine/core/ContentNode.h"
#include "engine/storage/File.h"
#include "engine/storage/ZipWriter.h"
#include "game/assets/AssetPath.h"
#include "sample/tools/Table.h"

namespace {

namespace fs = std::filesystem;
using engine::ContentNode;

using Files = std::map<std::string, std::string>;  // file contents by file name

// Creates a ZIP archive. If `firstFile` isn't empty, the file with this name comes first.
std::string Zip(const Files& files, const std::string& firstFile = "") {
    engine::ZipWriter archive;
    auto add = [&](const std::string& name, const std::string& content) {
        // Only models are compressed, because the formats of images and sounds already include compression.
        const bool isCompressed = name.ends_with(".fbx");
        archive.Add(name, content, isCompressed);
    };
    if (!firstFile.empty()) add(firstFile, files.at(firstFile));
    for (auto& [name, content] : files)
        if (name != firstFile) add(name, content);
    return std::string(engine::AsText(archive.Finish()));
}

// Returns the content of an asset bundle: a ZIP archive that starts with a list of its files.
std::string MakeBundle(Files files) {
    std::string assets;
    for (auto& [name, text] : files) assets += (assets.empty() ? "\"" : ", \"") + name + "\"";
    files["manifest.json"] = "{\"format\": 1, \"assets\": [" + assets + "]}";
    return Zip(files, "manifest.json");
}

std::string BundleNameOf(const std::string& asset) {
    return game::LowerCase(game::GeneratePathes(game::AssetBundleLoadType::COMMON, asset, "").bundle);
}

using Bundles = std::map<std::string, Files>;  // files by bundle name

struct Partition {
    std::vector<std::string> folders;
    Bundles bundles;
    std::map<std::string, Bundles> archives;  // bundles to pack into an archive, by folder
};

struct Patch {
    int number = 0;
    std::vector<Partition> partitions;
};

std::vector<std::string> ReadFolders(const ContentNode& list) {
    std::vector<std::string> folders;
    for (const ContentNode& folder : list.List()) folders.push_back(folder.Text());
    return folders;
}

// Groups all assets into bundles, partitions and patches.
struct Plan {
    std::vector<Patch> patches;
    std::vector<std::string> archives;  // folders whose bundles are packed into one archive each

    explicit Plan(const fs::path& path) {
        const ContentNode file = ContentNode::Parse(content::ReadText(path), path.string());
        for (const ContentNode& node : file.At("patches").List()) {
            Patch& patch = patches.emplace_back();
            patch.number = node.At("number").Integer();
            for (const ContentNode& folders : node.At("partitions").List())
                patch.partitions.push_back({.folders = ReadFolders(folders)});
        }
        archives = ReadFolders(file.At("archives"));
        if (patches.empty()) file.FailExpecting("a patch");
        // Adds a partition for all assets that don't belong to any other partition.
        patches.front().partitions.emplace_back();
    }

    Partition& PartitionOf(const std::string& asset) {
        for (Patch& patch : patches)
            for (Partition& partition : patch.partitions)
                for (const std::string& folder : partition.folders)
                    if (asset.starts_with(folder + "/")) return partition;
        return patches.front().partitions.back();
    }

    void AddAsset(const std::string& asset, std::string content) {
        Files& bundle = BundlesFor(asset)[BundleNameOf(asset)];
        bundle[fs::path(asset).filename()] = std::move(content);
    }

private:
    // Returns the bundles of the asset's partition or, if it belongs to an archive, those of the archive.
    Bundles& BundlesFor(const std::string& asset) {
        Partition& partition = PartitionOf(asset);
        for (const std::string& folder : archives)
            if (asset.starts_with(folder + "/"))
                return partition.archives[game::LowerCase("common/" + folder)];
        return partition.bundles;
    }
};

// Returns the contents of all bundles in a partition, by bundle name.
Files Pack(const Partition& partition) {
    Files packed;
    for (auto& [name, files] : partition.bundles) packed[name] = MakeBundle(files);
    for (auto& [folder, bundles] : partition.archives) {
        Files archiveFiles;
        for (auto& [name, files] : bundles) archiveFiles[name.substr(folder.size() + 1)] = MakeBundle(files);
        const std::string archiveName = folder + "_android_zip";
        const std::string fileName = fs::path(archiveName).filename().string() + ".bytes";
        packed[archiveName] = MakeBundle({{fileName, Zip(archiveFiles)}});
    }
    return packed;
}

std::string Hex(std::uint64_t hash) {
    char text[17];
    std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(hash));
    return text;
}

// Writes the bundles to the folder `host` and returns the rows of the asset table as JSON.
std::string WriteBundles(const Plan& plan, const fs::path& host) {
    content::Manifest manifest(host, host.string() + ".manifest");
    std::ostringstream rows;
    int id = 0;
    auto addRow = [&](int patch, std::size_t partition, const std::string& name, const std::string& hash) {
        id++;
        rows << "    [" << id << ", " << partition << ", \"" << name << "\", \"" << hash << "\", " << patch
             << "],\n";
    };

    struct WrittenBundle {
        std::size_t partition;
        std::string name, hash;
    };
    for (const Patch& patch : plan.patches) {
        std::vector<WrittenBundle> bundles;
        std::uint64_t patchHash = content::HashOf("");
        for (std::size_t i = 0; i < patch.partitions.size(); ++i)
            for (auto& [name, bytes] : Pack(patch.partitions[i])) {
                const std::uint64_t hash = content::HashOf(bytes);
                if (manifest.NeedsBuild(name, hash)) content::WriteText(manifest.PathOf(name), bytes);
                bundles.push_back({.partition = i + 1, .name = name, .hash = Hex(hash)});
                patchHash = content::HashOf(name + Hex(hash), patchHash);
            }

        const bool isFirstDownload = patch.number == 0;
        const char* hashName = isFirstDownload ? "FirstDownloadDataHashString" : "PatchDataHashString";
        addRow(patch.number, 1, hashName, Hex(patchHash));
        for (auto& [partition, name, hash] : bundles) addRow(patch.number, partition, name, hash);
    }
    manifest.Finish();
    return "{\n  \"columns\": [\"Id\", \"PartitionNumber\", \"AssetBundleName\", \"AssetBundleHash\", "
           "\"PatchNumber\"],\n  \"rows\": [\n" +
           rows.str() + "  ]\n}\n";
}

// The path of the asset that a value in a table column refers to. {} is replaced by the value, and {4} by the
// value padded with zeros to four digits. Some assets are stored at `fallback` instead of `path`.
struct AssetReference {
    const char *table, *column, *path, *fallback = nullptr;
};
constexpr AssetReference assetReferences[] = {
    {"m_item", "IconName", "{}_m.png", "{}.png"},
    {"m_item", "IconName", "{}_l.png", "{}.png"},
    {"m_shop_item_set", "IconName", "{}_m.png"},
    {"m_footballer", "IconName", "{}"},
    {"m_country", "IconName", "icon/flags/{}.png"},
    {"m_footballer", "ModelName", "footballer/head/head_{7}/head_{7}.fbx"},
    {"m_footballer", "TextureName", "footballer/head/head_{7}/materials/mt_skin.mat"},
    {"m_footballer", "TextureName", "footballer/head/head_{7}/tx_skin_{7}.png"},
    {"m_uniform", "Texture1", "footballer/uniform/tx_uniform_{5}.png"},
    {"m_uniform", "Texture2", "footballer/uniform/tx_uniform_{5}.png"},
    {"m_uniform", "GkTexture1", "footballer/uniform/tx_uniform_{5}.png"},
    {"m_uniform", "GkTexture2", "footballer/uniform/tx_uniform_{5}.png"},
    {"m_uniform", "ChestLogo1", "footballer/logo/tx_logo_{4}.png"},
    {"m_uniform", "ChestLogo2", "footballer/logo/tx_logo_{4}.png"},
    {"m_equipment", "Texture", "footballer/equiptment/tx_equiptment_{4}.png"},
    {"m_challenge_match", "EmblemId", "icon/emblem/tx_emblem_{4}.png"},
};

// Columns with the paths of banners, which must exist in the folder of each language.
constexpr struct {
    const char *table, *column;
} bannerColumns[] = {
    {"m_home_banner", "BannerPath"},        {"m_shop_category", "BunnerName"},
    {"m_shop_category", "EventBunnerName"}, {"m_challenge_stage", "BannerUrl"},
    {"m_stadium", "AdNameLarge"},           {"m_stadium", "AdNameMiddle"},
    {"m_stadium", "AdNameSmall"},
};

// Replaces the placeholders {} and {DIGITS} in a path with a value (see AssetReference).
std::string FormatPath(std::string path, const std::string& text) {
    for (std::size_t start = path.find('{'); start != path.npos; start = path.find('{')) {
        const std::size_t end = path.find('}', start);
        const bool hasDigits = end > start + 1;
        const std::size_t digits = hasDigits ? path[start + 1] - '0' : 0;
        const std::string zeros(digits - std::min(digits, text.size()), '0');
        path.replace(start, end + 1 - start, zeros + text);
    }
    return path;
}

// Throws an exception if the asset that a table cell refers to doesn't exist.
void CheckCell(const ContentNode& cell, const AssetReference& reference,
               const std::set<std::string>& assets) {
    const bool isNumber = cell.Is(ContentNode::Kind::Number);
    if (isNumber && cell.Integer() == 0) return;  // 0: default asset, nothing to check
    const std::string text = isNumber ? std::to_string(cell.Integer()) : cell.text;
    if (text.empty()) return;

    const std::string asset = FormatPath(reference.path, text);
    const bool hasFallback = reference.fallback && assets.contains(FormatPath(reference.fallback, text));
    if (!assets.contains(asset) && !hasFallback) cell.FailExpecting("an asset: there is no " + asset);
}

// Throws an exception if the banner that a table cell refers to doesn't exist in every language.
void CheckBanner(const ContentNode& cell, const fs::path& banners) {
    if (cell.text.empty()) return;
    for (const auto& entry : fs::directory_iterator(banners)) {
        const std::string language = entry.path().filename();
        if (language.starts_with("text_") && !fs::exists(entry.path().string() + cell.text))
            cell.FailExpecting("a banner: there is no " + language + cell.text);
    }
}

// Throws an exception if a table refers to an image or model that doesn't exist.
void CheckTables(const fs::path& tables, const std::set<std::string>& assets, const fs::path& banners) {
    auto cellsOf = [&](const std::string& table, const char* column) {
        return sample::ReadTable(tables / (table + ".json")).Column(column);
    };
    for (const AssetReference& reference : assetReferences)
        for (const ContentNode& cell : cellsOf(reference.table, reference.column))
            CheckCell(cell, reference, assets);
    for (const auto& [table, column] : bannerColumns)
        for (const ContentNode& cell : cellsOf(table, column)) CheckBanner(cell, banners);
}

void PackBundles(const fs::path& files, const fs::path& patches, const fs::path& tables, const fs::path& host,
                 const fs::path& rowsFile) {
    Plan plan(patches);
    std::set<std::string> assets;
    for (const auto& entry : fs::recursive_directory_iterator(files)) {
        const std::string asset = fs::relative(entry.path(), files);
        const bool isInFolder = asset.find('/') != asset.npos;
        const bool isDownloadedAlone = !isInFolder || asset.starts_with("BannerImage/");
        if (!entry.is_regular_file() || isDownloadedAlone) continue;
        assets.insert(asset);
        plan.AddAsset(asset, content::ReadText(entry.path()));
    }
    CheckTables(tables, assets, files / "BannerImage");

    const std::string rows = WriteBundles(plan, host);
    if (!fs::exists(rowsFile) || content::ReadText(rowsFile) != rows) content::WriteText(rowsFile, rows);
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 6) {
        std::fprintf(stderr, "pack_bundles FILES PATCHES TABLES HOST ROWS\n");
        return 2;
    }
    try {
        PackBundles(arguments[1], arguments[2], arguments[3], arguments[4], arguments[5]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "pack_bundles: %s\n", error.what());
        return 1;
    }
}
