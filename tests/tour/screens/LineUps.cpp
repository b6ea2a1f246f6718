/*
 * Builds two teams from the footballer table and stores them in MatchScenePlaybackManager. The
 * cards are first split into keepers and others, then dealt to four member lists. Both card cycles
 * and the ID counter run on across these lists, so the order of the fill calls decides who gets
 * which card and ID.
 */
#include "tests/tour/screens/LineUps.h"

#include <set>

#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

using game::MatchScenePlaybackManager;

namespace {

// A list of cards that starts again after its last card.
struct CardCycle {
    std::vector<int> cards;
    std::size_t next = 0;

    // With three cards, the fourth call returns the first again. The list must not be empty,
    // because the index is taken modulo its size.
    int TakeNext() { return cards[next++ % cards.size()]; }
};

}  // namespace

// Fills the line-ups of both sides with the first footballers in m_footballer. Goalkeepers only play in goal,
// and only one card of each person is used.
void SetUpLineUps() {
    CardCycle keepers, others;
    std::set<int> persons;
    for (const auto& card : game::FootballerDatabase::GetAll()) {
        // insert reports false for a known person, so the first card in table order wins.
        const bool isNewPerson = persons.insert(card.PersonId).second;
        if (!isNewPerson) continue;
        const bool isKeeper =
            game::FootballerDatabaseExtension::GetBasePosition(card) == game::FootballerPositionType::Gk;
        (isKeeper ? keepers : others).cards.push_back(card.Id);
    }

    int id = 1;
    auto fill = [&](auto& members, bool isMine, bool areStarters) {
        // The keeper has the last slot among the starters, but the first on the bench.
        const int keeperSlot = areStarters ? static_cast<int>(members.size()) - 1 : 0;
        for (int slot = 0; slot < static_cast<int>(members.size()); ++slot) {
            const bool isKeeper = slot == keeperSlot;
            auto footballer = std::make_shared<game::MatchApiReceiveData::MatchFootballer>();
            footballer->id = id++;
            footballer->footballer_id = isKeeper ? keepers.TakeNext() : others.TakeNext();

            // Starters count down from 11 in slot 0 to 2 in slot 9; bench slot 1 gets 13. Keepers
            // get 1 instead.
            const int outfieldNumber = areStarters ? 11 - slot : 12 + slot;
            game::MatchFootballerInfo info(footballer, 0, isKeeper ? 1 : outfieldNumber);
            info.IsMyTeam = isMine;
            info.IsGoalKeeper = isKeeper;
            info.UniformMasterID = isMine ? 1 : 2;
            // Gives 11 and 13 for the player's team, and 21 and 23 for the opponents; the higher
            // one is the keeper's.
            info.UniformTextureID = info.UniformMasterID * 10 + (isKeeper ? 3 : 1);
            members[slot] = info;
        }
    };
    auto& manager = *MatchScenePlaybackManager::Instance();
    // HighlightsScreen refers to footballers by ID, so changing this order changes whom it picks.
    fill(manager.MyTeamStartingMemberDatas, true, true);
    fill(manager.VsTeamStartingMemberDatas, false, true);
    fill(manager.MyTeamBenchMemberDatas, true, false);
    fill(manager.VsTeamBenchMemberDatas, false, false);
}
