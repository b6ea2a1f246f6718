#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/net/ChallengeModeMessageController.h"
#include "game/net/ChallengeTypes.h"

namespace game {

// The challenge stages and matches available to the player, created from the server's reply and the master
// tables. Only stages and matches in the reply are listed.
class ChallengeLists {
public:
    struct StageData {
        int Id = 0;
        game::Difficulty Difficulty = game::Difficulty::Normal;  // not used for special stages
        std::string Name;
        game::ClearState ClearState = game::ClearState::Other;
        int MatchCount = 0;

        bool IsSpecial() const { return Id >= SpecialStageBaseId; }
    };

    struct BonusData {  // a mission
        bool IsAchieve = false;
        std::string BonusType;  // description; empty: no mission
    };

    struct MatchDetailData {
        std::string HomeName, AwayName;  // the player's club, the opponent
        int HomeOVR = 0, AwayOVR = 0;
        int HomeEmblemId = 0, AwayEmblemId = 0;
        int ExpFootballer = 0, ExpClub = 0;
    };

    struct MatchData {
        int Id = 0, Number = 0, StageId = 0;
        std::string Name;
        game::ClearState ClearState = game::ClearState::Other;
        game::Difficulty Difficulty = game::Difficulty::Normal;
        int Ovr = 0;             // power of the opponent
        int UseActionPoint = 0;  // cost in vitality points
        int AchieveNum = 0;
        std::array<BonusData, 3> BonusDataList;
        MatchDetailData MatchDatailData;
        std::shared_ptr<UserChallengeMatch> UserChallengeMatchData;

        bool IsSpecial() const { return StageId >= SpecialStageBaseId; }
    };

    using Mode = ChallengeModeMessageController::UserReply;
    explicit ChallengeLists(Mode mode = nullptr) : mode(std::move(mode)) {}

    // The newest stage is first. Special stages are in the order given by the server.
    std::vector<StageData> CreateStageDatas(ServerDifficulty difficulty) const;
    std::vector<StageData> CreateSpecialStageDatas() const;
    std::vector<MatchData> CreateMatchDataList(int stageId, ServerDifficulty difficulty) const;

    // Returns true if all missions in the stage's available matches have been achieved.
    bool IsMatchComplete(int stageId) const;

    // Returns the rewards with this ID.
    static List<RewardMasterData> RewardsOf(int rewardId);

private:
    ClearState StateOf(int stageId, int serverState, bool isBegun) const;
    MatchData MakeMatchData(const std::shared_ptr<UserChallengeMatch>& entry,
                            const ChallengeMatchMaster& match, ServerDifficulty difficulty) const;

    Mode mode;
};

}  // namespace game
