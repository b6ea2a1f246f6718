#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/net/ChallengeModeMessageController.h"
#include "game/net/ChallengeTypes.h"

namespace game {

constexpr Difficulty ToDifficulty(ServerDifficulty difficulty) {
    return static_cast<Difficulty>(static_cast<int>(difficulty) - 1);
}

// Creates the lists of challenge stages and matches that are available to the player. Combines the server's
// reply, which contains the player's progress, with the master tables.
class ChallengeLists {
public:
    struct StageData {
        int Id = 0;
        game::Difficulty Difficulty = game::Difficulty::Normal;  // unused for special stages
        std::string Name;
        game::ClearState ClearState = game::ClearState::Other;
        int MatchCount = 0;

        bool IsSpecial() const { return Id >= SpecialStageBaseId; }
    };

    // One of up to three missions of a challenge match.
    struct BonusData {
        bool IsAchieve = false;
        std::string BonusType;  // description of the mission; empty if there is none
    };

    struct MatchDetailData {
        std::string HomeName, AwayName;  // "Home" is the player's club, "Away" the opponent
        int HomeOVR = 0, AwayOVR = 0;
        int HomeEmblemId = 0, AwayEmblemId = 0;
        int ExpFootballer = 0, ExpClub = 0;
    };

    struct MatchData {
        int Id = 0, Number = 0, StageId = 0;
        std::string Name;
        game::ClearState ClearState = game::ClearState::Other;
        game::Difficulty Difficulty = game::Difficulty::Normal;
        int Ovr = 0;             // the opponent's overall power
        int UseActionPoint = 0;  // cost in vitality points
        int AchieveNum = 0;      // number of completed missions
        std::array<BonusData, 3> BonusDataList;
        MatchDetailData MatchDatailData;
        std::shared_ptr<UserChallengeMatch> UserChallengeMatchData;

        bool IsSpecial() const { return StageId >= SpecialStageBaseId; }
    };

    using Reply = ChallengeModeMessageController::UserReply;
    explicit ChallengeLists(Reply reply = nullptr) : reply(std::move(reply)) {}

    // Ordinary stages are listed from newest to oldest, special stages in the order of the server's reply.
    std::vector<StageData> CreateStageDatas(ServerDifficulty difficulty) const;
    std::vector<StageData> CreateSpecialStageDatas() const;
    std::vector<MatchData> CreateMatchDataList(int stageId, ServerDifficulty difficulty) const;

    // Returns true if the player has completed all missions of the stage's available matches.
    bool IsMatchComplete(int stageId) const;

    // Returns all rewards (items and footballers) with this reward ID.
    static List<RewardMasterData> RewardsOf(int rewardId);

    // Returns the overall power of the opponent in a match, or 0 if it is unknown.
    static int OpponentPower(const Reply& reply, int matchId);

private:
    bool HasStarted(int stageId, ServerDifficulty difficulty) const;
    ClearState StateOf(int stageId, int serverState, bool hasStarted) const;
    MatchData MakeMatchData(const std::shared_ptr<UserChallengeMatch>& entry,
                            const ChallengeMatchMaster& match, ServerDifficulty difficulty) const;
    MatchDetailData MakeDetailData(const ChallengeMatchMaster& match) const;

    Reply reply;
};

}  // namespace game
