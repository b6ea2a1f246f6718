#pragma once
#include <memory>
#include <string>

#include "game/delivery/ChampionshipMatchDeliveryData.h"
#include "game/masterdata/competition/TeamType.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// What is said about a match afterwards, where the match itself brings no review.
struct MatchReviewData {
    std::string ResultTextKey, GoodTextKey, BadTextKey;
    int GoodFootballerID = 0, BadFootballerID = 0;
};

// Starts a match: whoever changes to its screen says which one. By default a challenge match of the first
// set.
struct MatchDeliveryData : SceneDeliveryData {
    enum class ChampionshipMatchType { None, Group, Tournament };

    TeamType Type = TeamType::Challenge;  // None: the developers' mode
    int TeamSetID = 1;                    // the player's
    int MatchID = 1;
    bool IsSkip = false;                // straight to its end
    bool IsHithlightDebugMode = false;  // plays every highlight there is
    int UserID = 1;                     // the opponent; in the championship 1 is nobody
    bool IsFrendlyMatch = false;
    bool IsTutorial = false;  // the scripted one of a new player

    // A championship match, which has been played already.
    ChampionshipMatchType ChampionshipType = ChampionshipMatchType::None;
    bool IsHome = true;  // the player's side
    game::ChampionshipMatchDeliveryData ChampionshipMatchData;
    std::shared_ptr<game::MatchReviewData> MatchReviewData;
};

}  // namespace game
