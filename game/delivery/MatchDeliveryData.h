#pragma once
#include <memory>
#include <string>

#include "game/delivery/ChampionshipMatchDeliveryData.h"
#include "game/masterdata/competition/TeamType.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// The post-match review of a championship match. For other matches, the review is part of the match data.
struct MatchReviewData {
    std::string ResultTextKey, GoodTextKey, BadTextKey;
    int GoodFootballerID = 0, BadFootballerID = 0;
};

// Data passed to the match screen: the match to play. The default is a challenge match with the first squad.
struct MatchDeliveryData : SceneDeliveryData {
    enum class ChampionshipMatchType { None, Group, Tournament };

    TeamType Type = TeamType::Challenge;  // None: a match started with the development tools
    int TeamSetID = 1;                    // the player's squad: 1 for the first, 2 for the second, …
    int MatchID = 1;
    bool IsSkip = false;                // if true, skips to the end of the match
    bool IsHithlightDebugMode = false;  // used by the development tools to play selected highlights
    int UserID = 1;  // ID of the opponent; in the championship, 1 means a computer-controlled club
    bool IsFrendlyMatch = false;
    bool IsTutorial = false;  // true for the scripted match of the tutorial

    // The following data is only used for replays of championship matches.
    ChampionshipMatchType ChampionshipType = ChampionshipMatchType::None;
    bool IsHome = true;  // true if the player's club is the home side
    game::ChampionshipMatchDeliveryData ChampionshipMatchData;
    std::shared_ptr<game::MatchReviewData> MatchReviewData;
};

}  // namespace game
