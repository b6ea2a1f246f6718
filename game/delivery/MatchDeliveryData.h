#pragma once
#include <memory>
#include <string>

#include "game/delivery/ChampionshipMatchDeliveryData.h"
#include "game/masterdata/competition/TeamType.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// The review of a match, for matches whose own data doesn't contain one.
struct MatchReviewData {
    std::string ResultTextKey, GoodTextKey, BadTextKey;
    int GoodFootballerID = 0, BadFootballerID = 0;
};

// Passed to the match screen: which match to play. The default is a challenge match with the first squad.
struct MatchDeliveryData : SceneDeliveryData {
    enum class ChampionshipMatchType { None, Group, Tournament };

    TeamType Type = TeamType::Challenge;  // None: developer mode
    int TeamSetID = 1;                    // the player's squad
    int MatchID = 1;
    bool IsSkip = false;                // skips to the end of the match
    bool IsHithlightDebugMode = false;  // developer mode: plays selected highlights
    int UserID = 1;                     // the opponent; in the championship, 1 is a computer club
    bool IsFrendlyMatch = false;
    bool IsTutorial = false;  // the scripted match for new players

    // For championship matches, which have already been played.
    ChampionshipMatchType ChampionshipType = ChampionshipMatchType::None;
    bool IsHome = true;  // the player's club is the home side
    game::ChampionshipMatchDeliveryData ChampionshipMatchData;
    std::shared_ptr<game::MatchReviewData> MatchReviewData;
};

}  // namespace game
