#include "tests/tour/screens/LineUps.h"

#include <set>

#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

using game::MatchScenePlaybackManager;

// Fills the line-ups of both sides with the first footballers in m_footballer. Goalkeepers only play in goal,
// and only one card of each person is used.
void SetUpLineUps() {
    auto& manager = *MatchScenePlaybackManager::Instance();
    std::vector<int> keepers, others;
    std::set<int> persons;
    for (const auto& card : game::FootballerDatabase::GetAll()) {
        if (!persons.insert(card.PersonId).second) continue;
        bool isKeeper =
            game::FootballerDatabaseExtension::GetBasePosition(card) == game::FootballerPositionType::Gk;
        (isKeeper ? keepers : others).push_back(card.Id);
    }
    int id = 1, nextKeeper = 0, nextOther = 0;
    auto fill = [&](auto& members, bool isMine, bool areStarters) {
        for (std::size_t i = 0; i < members.size(); ++i) {
            bool isKeeper = i == (areStarters ? members.size() - 1 : 0);
            auto footballer = std::make_shared<game::MatchApiReceiveData::MatchFootballer>();
            footballer->id = id++;
            footballer->footballer_id =
                isKeeper ? keepers[nextKeeper++ % keepers.size()] : others[nextOther++ % others.size()];
            game::MatchFootballerInfo info(footballer, 0,
                                           isKeeper ? 1 : static_cast<int>(areStarters ? 11 - i : 12 + i));
            info.IsMyTeam = isMine;
            info.IsGoalKeeper = isKeeper;
            info.UniformMasterID = isMine ? 1 : 2;
            info.UniformTextureID = isMine ? (isKeeper ? 13 : 11) : (isKeeper ? 23 : 21);
            members[i] = info;
        }
    };
    fill(manager.MyTeamStartingMemberDatas, true, true);
    fill(manager.VsTeamStartingMemberDatas, false, true);
    fill(manager.MyTeamBenchMemberDatas, true, false);
    fill(manager.VsTeamBenchMemberDatas, false, false);
}
