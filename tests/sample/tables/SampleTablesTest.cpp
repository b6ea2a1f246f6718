/*
 * Checks the tables that much of the game refers to: texts, footballers' cards, levels, skills and
 * kits, and also that tables can be loaded separately. Starting from the cards, the tests follow
 * the references to persons, skills, stamina data and images, and from there to countries and
 * flags. Besides missing rows, they look for gaps in sequences and demand minimum amounts, such as
 * enough goalkeepers or some kits of the same colour. IDs in the configuration are resolved last,
 * in the tables they point into.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "engine/resources/Resources.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerPersonDatabase.h"
#include "game/masterdata/footballer/FootballerPresetDatabase.h"
#include "game/masterdata/footballer/FootballerPrmupDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/footballer/FootballerVitalDatabase.h"
#include "game/masterdata/footballer/VitalDatabase.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/masterdata/frame/MasterTables.h"
#include "game/masterdata/region/CountryDatabase.h"
#include "game/masterdata/skill/MasterSkillSpecialDatabase.h"
#include "game/masterdata/skill/SkillDatabase.h"
#include "game/masterdata/skill/SkillNormalDatabase.h"
#include "game/masterdata/text/TextDatabase.h"
#include "tests/sample/tables/SampleTables.h"

using namespace game;

namespace {

TEST_F(SampleTables, TextsAreTranslatedIntoEveryLanguage) {
    for (const TextMaster& text : TextDatabase::GetAll())
        for (const MasterText* translation :
             {&text.TextJpn, &text.TextHkg, &text.TextEng, &text.TextTch, &text.TextSch, &text.TextGer,
              &text.TextFra, &text.TextIta, &text.TextSpa})
            EXPECT_FALSE(translation->empty()) << text.TextEng;
}

TEST_F(SampleTables, CanBeLoadedOneByOne) {
    std::set<std::string_view> names;
    for (const auto& [name, version] : sample::MasterTables::All()) {
        names.insert(name);
        EXPECT_GE(version, 0) << name;
        // Replaces the fixture's way of loading, which reads all tables from one archive, with one
        // call per table.
        EXPECT_TRUE(
            DatabaseManager::Instance()->LoadMasterDataFromBinary(sample::MasterTables::Read(name), name))
            << name;
    }
    // The loop above starts from the sample's list of tables. This one starts from the client's
    // list, so it finds tables that the client has but the sample lacks.
    for (const auto& table : DatabaseManager::AllDatabaseData())
        EXPECT_TRUE(names.contains(table.Table)) << table.Table;

    // A table is found by its name and not by a path, so this has to give an empty result.
    EXPECT_TRUE(sample::MasterTables::Read("../all").empty());
    // The fixture's destructor would fail the test for anything logged so far. What matters has
    // been checked by the expectations above.
    log.Clear();
}

TEST_F(SampleTables, CardsReferToExistingRowsAndImages) {
    using Cards = FootballerDatabaseExtension;
    std::set<int> persons;
    int keepers = 0;
    std::map<std::pair<std::string, int>, int> shirts;  // person IDs by club and shirt number
    for (const FootballerMaster& card : FootballerDatabase::GetAll()) {
        SCOPED_TRACE(card.Id);
        // A person can have several cards, but insert reports only the first one as new. A
        // goalkeeper with three cards is therefore counted once.
        const bool isNewPerson = persons.insert(FootballerPersonDatabase::Get(card.PersonId).Id).second;
        if (isNewPerson && Cards::GetBasePosition(card) == FootballerPositionType::Gk) keepers++;
        // try_emplace doesn't overwrite, so it returns the person who was first seen with this
        // shirt. If person 5 wears number 10 and a card of person 8 has the same club and number,
        // 5 and 8 are compared and the test fails. Other cards of person 5 pass.
        const int ownerOfShirt =
            shirts.try_emplace({card.OrgClubTk, card.OrgBackNumber}, card.PersonId).first->second;
        EXPECT_EQ(ownerOfShirt, card.PersonId);

        // The power is compared between level 1 and the highest level of the card. A card that
        // starts with 41, the lowest value allowed, must reach at least 57.
        const int initialPower = Cards::GetTotalPower(card, 1);
        const int finalPower = Cards::GetTotalPower(card, Cards::GetLevelMax(card));
        EXPECT_GT(initialPower, 40);
        EXPECT_GT(finalPower, initialPower + 15);

        for (int skill : Cards::GetSkillList(card)) SkillDatabase::Get(skill);
        // VitalType refers to a group of rows, so a wrong reference shows as an empty list.
        EXPECT_FALSE(FootballerVitalDatabase::GetVitalDatas(card.VitalType).empty());
        EXPECT_TRUE(IsInBundles(card.IconName)) << card.IconName;
    }
    // These are numbers of different persons, so more cards of the same footballers don't help.
    EXPECT_GE(persons.size(), 60u);
    EXPECT_GE(keepers, 8);

    for (const auto& person : FootballerPersonDatabase::GetAll()) CountryDatabase::Get(person.CountryId);
    for (const auto& country : CountryDatabase::GetAll())
        EXPECT_TRUE(IsInBundles("icon/flags/" + country.IconName + ".png")) << country.IconName;
    // Value is the ID of a row in the other table, not an amount.
    for (const auto& step : FootballerVitalDatabase::GetAll()) VitalDatabase::Get(step.Value);
    for (const auto& preset : FootballerPresetDatabase::GetAll())
        FootballerDatabase::Get(preset.FootballerId);
}

TEST_F(SampleTables, LevelsReachEveryCapWithoutGaps) {
    for (const FootballerRarityMaster& rarity : FootballerRarityDatabase::GetAll()) {
        SCOPED_TRACE(rarity.Id);
        const auto levels = FootballerLevelDatabase::GetLevelDatas(rarity.LevelGroupId);
        // The number of levels must match the cap after the fifth limit break: with a cap of 80,
        // the group needs 80 rows, and the loop below makes sure that they are numbered from 1 to
        // 80. A wrong number ends the test, so later rarities aren't checked.
        ASSERT_EQ(static_cast<int>(levels.size()), rarity.LimitBreak5Level);
        int expectedLevel = 1, previousExp = -1;
        for (const auto& level : levels) {
            EXPECT_EQ(level.Level, expectedLevel++);
            EXPECT_GT(level.ExpRequire, previousExp) << level.Level;
            previousExp = level.ExpRequire;
        }
        // The last limit break must lead to more stars than the one before; an equal number fails.
        EXPECT_LT(rarity.LimitBreak4Star, rarity.LimitBreak5Star);
    }
}

TEST_F(SampleTables, SkillsHaveIconsAndPersons) {
    for (const SkillMaster& skill : SkillDatabase::GetAll()) {
        // These icons are parts of an atlas and not files of their own, so they are looked up as
        // sprites.
        EXPECT_TRUE(engine::Resources::Sprite("Atlases/IconAtlas/" + skill.IconName)) << skill.IconName;
        // SkillSpecId points back into the same table.
        SkillDatabase::Get(skill.SkillSpecId);
    }
    for (const SkillNormalMaster& skill : SkillNormalDatabase::GetAll()) SkillDatabase::Get(skill.Id);

    int combinations = 0;  // skills that several footballers perform together
    for (const MasterSkillSpecialMaster& skill : MasterSkillSpecialDatabase::GetAll()) {
        // The comparison adds 1 if there is a second person and 0 otherwise.
        combinations += skill.PersonId2 > 0;
        for (int person :
             {skill.ShooterPersonId, skill.PersonId1, skill.PersonId2, skill.PersonId3, skill.PersonId4})
            if (person) FootballerPersonDatabase::Get(person);
    }
    EXPECT_GT(combinations, 0);
}

TEST_F(SampleTables, KitsAndEquipmentAreComplete) {
    // Some kits must have the same main colour, so that matches with clashing kits occur.
    const auto kits = UniformDatabase::GetAll();
    std::set<int> colours;
    for (const UniformMaster& kit : kits) colours.insert(kit.Color1);
    // The set holds each colour once, so 10 kits with 9 colours pass and 10 kits with 10 colours
    // fail.
    EXPECT_GT(kits.size(), colours.size());

    for (const char* key : {"EQUIPMENT_DEFAULT_SHOES_ITEM_ID", "EQUIPMENT_DEFAULT_GLOBE_ITEM_ID"}) {
        const int item = ConfigDatabase::GetConfigKeyInt(key);
        // The default shoes and gloves must use the texture whose number is their own ID.
        EXPECT_EQ(MasterEquipmentDatabase::Get(item).Texture, item) << key;
    }

    // The configuration is read first and its value then used as an ID, so both a missing key and
    // a wrong value are noticed.
    for (const char* key :
         {"CS_CPU_UNIFORM_ID", "TUTORIAL_MATCH_HOME_UNIFORM", "TUTORIAL_MATCH_AWAY_UNIFORM"})
        UniformDatabase::Get(ConfigDatabase::GetConfigKeyInt(key));
    for (const char* key : {"TUTORIAL_FOOTBALLER_01", "TUTORIAL_FOOTBALLER_02"})
        FootballerDatabase::Get(ConfigDatabase::GetConfigKeyInt(key));
    // These values are keys of texts and not numbers, so they are used as they are.
    for (const char* key : {"CS_CPU_NAME_TEXT", "TUTORIAL_MATCH_HOME_NAME", "TUTORIAL_MATCH_AWAY_NAME"})
        TextDatabase::Get(ConfigDatabase::Get(key).Value);
}

}  // namespace
