// Makes the rows of the asset table from the bundles that the build has made:
//   list_bundles BUNDLES PATCHES ROWS
//     BUNDLES   one file an asset; files that differ only in their ending share a bundle
//     PATCHES   how they are grouped for the download (sample/bundles/tools/patches.json)
//     ROWS      gets the rows, in the form of sample/tables
// A bundle is called like its asset, in lower case and without an ending: "common/icon/item/coins_m". A
// folder that travels as an archive is one bundle, "common/icon/flags_android_zip". Each patch begins with a
// row that carries the hash of everything in it.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <set>
#include <sstream>

#include "content/tools/Files.h"
#include "engine/core/ContentNode.h"

namespace {

namespace fs = std::filesystem;
using engine::ContentNode;

struct Partition {
    std::vector<std::string> folders;
    std::map<std::string, std::uint64_t> bundles;  // name to hash
};

struct Patch {
    int number = 0;
    std::vector<Partition> partitions;
};

struct Plan {
    std::vector<Patch> patches;
    std::vector<std::string> archives;

    explicit Plan(const fs::path& path) {
        ContentNode file = ContentNode::Parse(content::ReadText(path), path.string());
        for (const ContentNode& patch : file.Find("patches")->List()) {
            patches.push_back({patch.Find("number")->Integer()});
            for (const ContentNode& folders : patch.Find("partitions")->List()) {
                Partition& partition = patches.back().partitions.emplace_back();
                for (const ContentNode& folder : folders.List()) partition.folders.push_back(folder.Text());
            }
        }
        for (const ContentNode& folder : file.Find("archives")->List()) archives.push_back(folder.Text());
        patches.front().partitions.emplace_back();  // for what no folder names
    }

    Partition& PartitionOf(const std::string& asset) {
        for (Patch& patch : patches)
            for (Partition& partition : patch.partitions)
                for (const std::string& folder : partition.folders)
                    if (asset.starts_with(folder + "/")) return partition;
        return patches.front().partitions.back();
    }

    std::string BundleOf(const std::string& asset) const {
        std::string name = asset.substr(0, asset.rfind('.'));
        for (const std::string& folder : archives)
            if (asset.starts_with(folder + "/")) name = folder + "_android_zip";
        std::transform(name.begin(), name.end(), name.begin(),
                       [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; });
        return "common/" + name;
    }
};

std::string Hex(std::uint64_t hash) {
    char text[17];
    std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(hash));
    return text;
}

std::string RowsOf(const Plan& plan) {
    std::ostringstream rows;
    int id = 0;
    auto add = [&](int patch, int partition, const std::string& name, std::uint64_t hash) {
        rows << "    [" << ++id << ", " << partition << ", \"" << name << "\", \"" << Hex(hash) << "\", "
             << patch << "],\n";
    };
    for (const Patch& patch : plan.patches) {
        std::uint64_t all = content::HashOf("");
        for (const Partition& partition : patch.partitions)
            for (auto& [name, hash] : partition.bundles) all = content::HashOf(name + Hex(hash), all);
        add(patch.number, 1, patch.number ? "PatchDataHashString" : "FirstDownloadDataHashString", all);
        int number = 0;
        for (const Partition& partition : patch.partitions) {
            number++;
            for (auto& [name, hash] : partition.bundles) add(patch.number, number, name, hash);
        }
    }
    return "{\n  \"columns\": [\"Id\", \"PartitionNumber\", \"AssetBundleName\", \"AssetBundleHash\", "
           "\"PatchNumber\"],\n  \"rows\": [\n" +
           rows.str() + "  ]\n}\n";
}

void List(const fs::path& bundles, const fs::path& patches, const fs::path& result) {
    Plan plan(patches);
    std::set<std::string> assets;
    for (const auto& entry : fs::recursive_directory_iterator(bundles))
        if (entry.is_regular_file()) assets.insert(fs::relative(entry.path(), bundles));
    for (const std::string& asset : assets) {
        if (asset.starts_with("BannerImage/") || asset.find('/') == std::string::npos)
            continue;  // fetched by address
        auto& hash = plan.PartitionOf(asset)
                         .bundles.try_emplace(plan.BundleOf(asset), content::HashOf(""))
                         .first->second;
        hash = content::HashOf(content::ReadText(bundles / asset), content::HashOf(asset, hash));
    }
    std::string rows = RowsOf(plan);
    if (!fs::exists(result) || content::ReadText(result) != rows) content::WriteText(result, rows);
}

}  // namespace

int main(int count, char** words) {
    if (count != 4) {
        std::fprintf(stderr, "list_bundles BUNDLES PATCHES ROWS\n");
        return 2;
    }
    try {
        fs::create_directories(fs::path(words[3]).parent_path());
        List(words[1], words[2], words[3]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "list_bundles: %s\n", error.what());
        return 1;
    }
}
