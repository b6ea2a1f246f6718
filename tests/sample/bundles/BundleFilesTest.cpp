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

// Returns the values in a column of a sample table, or an empty list if the table doesn't exist.
std::vector<std::string> Column(const std::string& table, const std::string& name) {
    std::string file = "sample/tables/" + table + ".json";
    auto bytes = engine::ReadFile(file);
    if (!bytes) return {};
    auto content = ContentNode::Parse(engine::AsText(*bytes), file);
    std::size_t column = 0;
    auto& columns = content.Find("columns")->List();
    while (column < columns.size() && columns[column].Text() != name) ++column;
    std::vector<std::string> values;
    if (column < columns.size())
        for (auto& row : content.Find("rows")->List()) {
            const ContentNode& value = row.List()[column];
            values.push_back(value.Is(ContentNode::Kind::Number) ? std::to_string(value.Integer())
                                                                 : value.text);
        }
    return values;
}

// Returns true if the asset bundles contain the file. The path is relative to "common/".
bool IsInBundles(const std::string& path) {
    return fs::exists(fs::read_symlink("/proc/self/exe").parent_path() / "bundles" / path);
}

TEST(BundleFiles, IncludeAllImagesOfTheTables) {
    EXPECT_GT(Column("m_footballer", "IconName").size(), 60u);
    for (auto& name : Column("m_footballer", "IconName")) EXPECT_TRUE(IsInBundles(name)) << name;
    for (auto& name : Column("m_country", "IconName"))
        EXPECT_TRUE(IsInBundles("icon/flags/" + name + ".png")) << name;
    for (auto& name : Column("m_skill", "IconName"))
        EXPECT_TRUE(engine::Resources::Sprite("Atlases/IconAtlas/" + name)) << name;
    for (auto& name : Column("m_item", "IconName"))
        EXPECT_TRUE(IsInBundles(name + ".png") ||
                    (IsInBundles(name + "_m.png") && IsInBundles(name + "_l.png")))
            << name;
    for (auto& number : Column("m_challenge_match", "EmblemId"))
        EXPECT_TRUE(IsInBundles(game::Format(game::EmblemView::EmblemPath, std::stoi(number)))) << number;
    for (auto& name : Column("m_home_banner", "BannerPath"))
        for (auto& language : Column("m_language", "LanguageKey"))
            EXPECT_TRUE(IsInBundles("BannerImage/" + language + name)) << language << name;
}

TEST(BundleFiles, IncludeAllSoundsThatTheGameDownloads) {
    int count = 0;
    for (const game::SoundGroupData& data : game::SoundResource::AllSounds()) {
        if (!data.isAssetBundle) continue;
        EXPECT_TRUE(IsInBundles(data.path + ".ogg")) << data.path;
        ++count;
    }
    EXPECT_GT(count, 0);
}

}  // namespace
