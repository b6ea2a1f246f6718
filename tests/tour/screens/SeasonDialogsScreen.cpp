/*
 * Builds season results and prizes from fixed values and feeds them to the real dialogs. OnCreated
 * prepares the sample data and the user; OnLanguage then loads the texts and starts ShowAll, which
 * awaits one dialog after another.
 */
#include "engine/core/Register.h"
#include "game/competitions/CommendationRewardDialog.h"
#include "game/competitions/DivisionMoveDialog.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/net/club/UserDataManager.h"
#include "tests/tour/screens/SampleData.h"

namespace {

// Only division, next division and ranking vary. The 34 points fit the record: 11 wins at three
// points plus one draw.
game::ChampionshipUser EntryOf(int division, int next, int ranking) {
    game::ChampionshipUser entry;
    entry.championship_season_id = 112;
    entry.division_rank = division;
    entry.next_division = next;
    entry.group_ranking = ranking;
    entry.win_num = 11;
    entry.draw_num = 1;
    entry.lose_num = 2;
    entry.group_point = 34;
    entry.goal_num = 36;
    entry.goal_difference = -23;
    return entry;
}

// Every fourth prize, starting with the third, is a single footballer; the others are items whose
// amount halves with each index. Prizes(5) gives 50000, 25000, one footballer, 6250 and 3125. The
// indices aren't checked: Prizes(8) reads items up to index 21 and footballers up to index 30, so
// the databases must be at least that large.
game::List<game::RewardMasterData> Prizes(int count) {
    game::List<game::RewardMasterData> prizes;
    const auto items = game::ItemDatabase::GetAll();
    for (int i = 0; i < count; ++i) {
        auto prize = std::make_shared<game::RewardMasterData>();
        const bool isFootballer = i % 4 == 2;
        prize->obj_type = isFootballer ? 2 : 1;
        prize->obj_id = isFootballer ? game::FootballerDatabase::GetAll()[i * 5].Id : items[i * 3].Id;
        prize->obj_num = isFootballer ? 1 : 50000 >> i;
        prizes.push_back(prize);
    }
    return prizes;
}

}  // namespace

// A test screen that displays all dialogs that can appear at the end of a season, one after another, in the
// selected language.
class SeasonDialogsScreen : public engine::Component {
public:
    void OnCreated() override {
        LoadSampleData();
        auto player = std::make_shared<game::UserData>();
        player->name = "Sportfreunde Wolkenheim";
        player->base_emblem_id = 1001;
        game::UserDataManager::Instance()->UserData = player;
    }

    void OnLanguage(int languageID) {
        // Texts come first, since the dialogs are generated inside the routine.
        LoadTexts(languageID);
        StartRoutine(ShowAll());
    }

private:
    engine::Routine ShowAll() {
        using game::CommendationRewardDialog, game::DivisionMoveDialog;
        // First place moves from division 2 to 3, 14th place from 3 to 2, and 9th place from 0 to
        // 1.
        co_await DivisionMoveDialog::Generate(EntryOf(2, 3, 1))->Show();
        co_await DivisionMoveDialog::Generate(EntryOf(3, 2, 14))->Show();
        co_await DivisionMoveDialog::Generate(EntryOf(0, 1, 9))->Show();
        co_await CommendationRewardDialog::GenerateForGroupLeague(112, 0, Prizes(5))->Show();
        co_await CommendationRewardDialog::GenerateForTournament(112, 4, Prizes(8))->Show();
    }

    BOOST_DESCRIBE_CLASS(SeasonDialogsScreen, (engine::Component), (OnLanguage), (), ())
};

REGISTER_COMPONENT(SeasonDialogsScreen)
