/*
 * Finds broken references and malformed dates in a set of parsed tables. Columns are chosen by
 * name alone: a list of name fragments decides which table and key column a value must occur in,
 * and a suffix marks dates. Each failed cell becomes a message in one shared list, so a single run
 * reports the problems of all tables.
 */
#include "sample/tools/TableChecks.h"

#include <set>

#include "game/core/DateTime.h"

namespace sample {
namespace {

using engine::ContentNode;
using Errors = std::vector<std::string>;

// All columns whose names contain `column` refer to rows of `table` by their value in the column `key`.
constexpr struct Reference {
    // Matching is by substring and case-sensitive, so "ItemId" also covers a column called
    // "RewardItemId2". A new column whose name contains an entry is checked without further
    // changes here.
    const char *column, *table, *key = "Id";
} references[] = {
    {"AbilityId", "m_footballer_ability"},
    {"ChallengeStageId", "m_challenge_stage"},
    {"CommentaryKey", "m_text", "TextKey"},
    {"CountryId", "m_country"},
    {"DescriptionTk", "m_text", "TextKey"},
    {"Division", "m_challenge_match"},
    {"FootballerId", "m_footballer"},
    {"HighlightId", "m_match_highlight"},
    {"HighlightPickupId", "m_match_highlight_pickup"},
    {"ItemId", "m_item"},
    {"LevelGroupId", "m_footballer_level", "GroupId"},
    {"LoginBonusId", "m_login_bonus"},
    {"MainPosition", "m_footballer_position", "Name"},
    {"NameShortTk", "m_text", "TextKey"},
    {"NameTk", "m_text", "TextKey"},
    {"OrgClubTk", "m_text", "TextKey"},
    {"PersonId", "m_footballer_person"},
    {"PrmUpId", "m_footballer_prmup"},
    {"RarityId", "m_footballer_rarity"},
    {"SceneId", "m_match_scene"},
    {"ShopCategoryId", "m_shop_category"},
    {"ShopItemSetId", "m_shop_item_set"},
    {"SkillId", "m_skill"},
    {"SkillSpecId", "m_skill"},
    {"SubPosition", "m_footballer_position", "Name"},
    {"TextGroupId", "m_tutorial_text", "GroupId"},
    {"TextKey", "m_text", "TextKey"},
    {"TitleTk", "m_text", "TextKey"},
    {"UniformId", "m_uniform"},
    {"VitalType", "m_footballer_vital", "VitalType"},
};

// Gives numbers and texts a common form, so that a key 12 matches a reference written as "12".
std::string AsText(const ContentNode& cell) {
    return cell.Is(ContentNode::Kind::Number) ? std::to_string(cell.Integer()) : cell.text;
}

// FailExpecting reports by throwing. Catching the exception here keeps its message and lets the
// checks go on with the next cell.
void AddError(Errors& errors, const ContentNode& cell, const std::string& expected) {
    try {
        cell.FailExpecting(expected);
    } catch (const engine::ContentError& error) {
        errors.emplace_back(error.what());
    }
}

void CheckReferences(const Table& table, const std::string& column, const Reference& reference,
                     const Table& target, Errors& errors) {
    // These two values pass even if the target table has no such key.
    std::set<std::string> keys = {"", "0"};  // no reference
    for (const ContentNode& key : target.Column(reference.key)) keys.insert(AsText(key));

    // The std::string makes this compare characters instead of pointers.
    const std::string place = reference.table == std::string("m_text") ? "sample/texts" : reference.table;
    for (const ContentNode& cell : table.Column(column))
        if (!keys.contains(AsText(cell)))
            AddError(errors, cell,
                     "an existing " + column + ": " + place + " doesn't contain " + AsText(cell));
}

// Offers that start again every day or week contain this word instead of a date.
bool IsDate(const std::string& text) {
    return text == "day" || text == "week" || game::DateTime::Parse(text);
}

void CheckDates(const Table& table, const std::string& column, Errors& errors) {
    for (const ContentNode& cell : table.Column(column))
        if (!cell.text.empty() && !IsDate(cell.text))
            AddError(errors, cell, "a date such as \"2026/12/24 13:46:00\", not \"" + cell.text + "\"");
}

}  // namespace

std::vector<std::string> CheckTables(const std::map<std::string, Table>& tables) {
    Errors errors;
    for (const auto& [name, table] : tables)
        for (const std::string& column : table.columns) {
            // There is no break, so a column that matches several entries must satisfy them all.
            // at() throws std::out_of_range if a matching entry names a table that isn't in the
            // map.
            for (const Reference& reference : references)
                if (column.find(reference.column) != column.npos)
                    CheckReferences(table, column, reference, tables.at(reference.table), errors);
            if (column.ends_with("Dt")) CheckDates(table, column, errors);
        }
    return errors;
}

}  // namespace sample
