/*
 * Checks that the images named in the sample tables and the sounds marked for download exist in
 * the bundles. Column reads the names from a table's JSON file, and IsInBundles looks for each
 * file on the disk. Sprites of skills are looked up through the engine's resources instead.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/ContentNode.h"
#include "engine/resources/Resources.h"
#include "engine/storage/File.h"
#include "game/cards/EmblemView.h"
#include "game/core/Format.h"
#include "game/core/SoundResource.h"

namespace {

namespace fs = std::filesystem;
using engine::ContentNode;

// Returns the values in a column of a sample table, or an empty list if there is no such table or column.
std::vector<std::string> Column(const std::string& table, const std::string& name) {
    const std::string file = "sample/tables/" + table + ".json";
    const auto bytes = engine::ReadFile(file);
    if (!bytes) return {};

    const auto content = ContentNode::Parse(engine::AsText(*bytes), file);
    const auto& columns = content.Find("columns")->List();
    std::size_t column = 0;
    while (column < columns.size() && columns[column].Text() != name) ++column;
    if (column == columns.size()) return {};

    std::vector<std::string> values;
    for (const auto& row : content.Find("rows")->List()) {
        const ContentNode& value = row.List()[column];
        // Numbers become text, so that a column has one type; the check of the emblems turns them
        // back with stoi.
        const bool isNumber = value.Is(ContentNode::Kind::Number);
        values.push_back(isNumber ? std::to_string(value.Integer()) : value.text);
    }
    return values;
}

// Returns true if the asset bundles contain the file. The path is relative to "common/".
bool IsInBundles(const std::string& path) {
    // Looks next to the running program, so the working directory doesn't matter here.
    // /proc/self/exe is a Linux link to that program.
    return fs::exists(fs::read_symlink("/proc/self/exe").parent_path() / "bundles" / path);
}

TEST(BundleFiles, IncludeAllImagesOfTheTables) {
    // Column returns an empty list for a missing table or column, and the loop below would then
    // pass without a check. This line fails in that case.
    EXPECT_GT(Column("m_footballer", "IconName").size(), 60u);
    for (const auto& name : Column("m_footballer", "IconName")) EXPECT_TRUE(IsInBundles(name)) << name;

    for (const auto& name : Column("m_country", "IconName"))
        EXPECT_TRUE(IsInBundles("icon/flags/" + name + ".png")) << name;

    for (const auto& name : Column("m_skill", "IconName"))
        EXPECT_TRUE(engine::Resources::Sprite("Atlases/IconAtlas/" + name)) << name;

    for (const auto& name : Column("m_item", "IconName")) {
        const bool hasBothSizes = IsInBundles(name + "_m.png") && IsInBundles(name + "_l.png");
        EXPECT_TRUE(hasBothSizes || IsInBundles(name + ".png")) << name;
    }

    for (const auto& number : Column("m_challenge_match", "EmblemId"))
        EXPECT_TRUE(IsInBundles(game::Format(game::EmblemView::EmblemPath, std::stoi(number)))) << number;

    // Each banner needs a file for each language; its path is appended directly to the language
    // key.
    for (const auto& name : Column("m_home_banner", "BannerPath"))
        for (const auto& language : Column("m_language", "LanguageKey"))
            EXPECT_TRUE(IsInBundles("BannerImage/" + language + name)) << language << name;
}

TEST(BundleFiles, IncludeAllSoundsThatTheGameDownloads) {
    int count = 0;
    for (const game::SoundGroupData& data : game::SoundResource::AllSounds()) {
        if (!data.isAssetBundle) continue;
        EXPECT_TRUE(IsInBundles(data.path + ".ogg")) << data.path;
        ++count;
    }
    // Guards against a list without downloadable sounds, for which the loop would check nothing.
    EXPECT_GT(count, 0);
}

}  // namespace
