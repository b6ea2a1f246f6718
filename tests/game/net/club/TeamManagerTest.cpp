/*
 * Checks how squads are saved and how the next championship opponent is prepared, with a server
 * that answers as the test decides. A test turns a reply structure into JSON with AnswerWith, runs
 * a routine of the TeamManager singleton, and then looks at what the manager remembers or at the
 * dialog it opened. Copying a championship team is a routine too, since it may have to request the
 * club's name. Texts come from the shared TextManager, where the tests register those they expect.
 */
#include "game/net/club/TeamManager.h"

#include <boost/json.hpp>

#include "engine/ui/Text.h"
#include "game/core/TextManager.h"
#include "game/net/FootballerMessages.h"
#include "game/net/JsonUtility.h"
#include "game/net/club/MatchTeam.h"
#include "game/net/club/UserDataManager.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/net/GameServer.h"

using namespace game;

namespace {

class TeamManagerTest : public GameServer {
protected:
    // Splices the record's fields into an ordinary reply. The outer braces of its JSON are cut off
    // and a comma is put in front, so {"a":1} becomes ,"a":1 behind the fields that Reply writes
    // itself. The record needs at least one field, or a lone comma would remain.
    template <class Record>
    void AnswerWith(const Record& record) {
        const std::string json = boost::json::serialize(JsonUtility::ToJson(record));
        Answer(Reply(0, "," + json.substr(1, json.size() - 2)));
    }

    engine::Ptr<TeamManager> teams = TeamManager::Instance();
    // The squad to be saved. It keeps its default values, because the outcome depends on the
    // prepared reply.
    std::shared_ptr<MatchTeam> edited = std::make_shared<MatchTeam>();
};

TEST_F(TeamManagerTest, MembersOfSavedSquadsCantBeSold) {
    for (int id : {7, 8}) {
        MessageUserSaveUserTeam::MessageReceiveData reply;
        UserTeam team;
        team.id = id;
        // The last slot is on the bench, so substitutes have to be found as well.
        team.FootballerId(TeamMembers::SlotCount - 1) = 10 * id;
        reply.user_team = Clone(team);
        AnswerWith(reply);
        EXPECT_TRUE(Finish(teams->SaveTeamAPI(team.id, edited)));
    }
    // The second squad doesn't displace the first, and slots without a member add no ID.
    EXPECT_EQ(teams->GetUserFootballerIDListInAllMyTeams(), (std::set{70, 80}));
}

TEST_F(TeamManagerTest, TellsWhyASquadWasRefused) {
    using enum MessageResultCode;
    struct {
        MessageResultCode code;
        const char* reason;
    } cases[] = {{USER_SAME_FOOTBALLER, "ERROR_SAVE_TEAM_INCLUDE_SAME_FOOTBALLER"},
                 {USER_TRADING_FOOTBALLER, "ERROR_SAVE_TEAM_INCLUDE_TRADING"},
                 {USER_NOT_INCLUDE_RULED_FOOTBALLER, "ERROR_SAVE_TEAM_NOT_INCLUDE_RULED_FOOTBALLER"},
                 {USER_ALREADY_REMOVED_FOOTBALLER, "ERROR_SAVE_TEAM_INCLUDE_REMOVED"}};
    // Each key is its own text, so the dialog reveals which key was used.
    for (const auto& [code, reason] : cases) TextManager::Instance().DicTexts[reason] = reason;

    for (const auto& [code, reason] : cases) {
        Answer(Reply(code));
        bool isSaved = false;
        // Runs in the background, because the dialog has to be read while it is open.
        auto saving = Start(Keep(teams->SaveTeamAPI(7, edited), isSaved));
        WaitUntil([] { return !Dialog::DialogObjects.empty(); });
        EXPECT_EQ(Dialog::DialogObjects.back()->Find("Text")->Get<engine::Text>()->GetText(), reason);

        // The routine is stopped before its dialog is destroyed, so it can't go on with an object
        // that is gone.
        saving.Stop();
        // A dialog left open would end the wait of the next case at once.
        Dialog::DestroyAll();
    }
}

TEST_F(TeamManagerTest, OpponentsInTheChampionshipHaveACaptain) {
    constexpr int ownUserId = -1;  // avoids a request for the club's name
    UserDataManager::Instance()->UserData = Clone(UserData{.name = "Tovelle"});
    MatchTeamData lineUp;
    for (int slot = 0; slot < TeamMembers::SlotCount; ++slot) lineUp.FootballerId(slot) = 100 + slot;
    const ChampionshipUser opponent{.user_id = ownUserId};

    auto team = Finish(MatchTeam::CopyFromChampionshipTeam(lineUp, opponent));
    EXPECT_EQ(team->team_name, "Tovelle");
    // Without a captain in the line-up, the member in slot 0 takes the role.
    EXPECT_EQ(team->user_footballer_captain_id, 100) << "the default captain";

    lineUp.match_footballer_captain_id = 104;
    team = Finish(MatchTeam::CopyFromChampionshipTeam(lineUp, opponent));
    EXPECT_EQ(team->user_footballer_captain_id, 104);
}

TEST_F(TeamManagerTest, ComputerOpponentsHaveTheIdentityInTheirChallengeMatch) {
    SetTable("m_challenge_match", R"([{Id: 9, NameTk: "Harbour Select", EmblemId: 37, UniformId: 24}])");
    TextManager::Instance().DicTexts["Harbour Select"] = "Harbour Select";
    UserDataManager::Instance()->UserData = Clone(UserData{.id = 5});
    // The user ID is that of UserData, so this is the player's own side. The other side has a
    // challenge_team_id instead, which is the Id of the row in m_challenge_match.
    const auto player = Clone(ChampionshipUser{.user_id = 5});
    const auto computer = Clone(ChampionshipUser{.challenge_team_id = 9});

    MessageGetTeamInfo::MessageReceiveData reply;
    // Both sides share one default line-up, since the test only reads the opponent's name, emblem
    // and kit.
    reply.home_match_team = reply.away_match_team = Clone(MatchTeamData());
    AnswerWith(reply);
    // Has to come before the next line, which fetches the teams of the match described here.
    teams->SetChampionshipNextVsVariables(MessageGetTeamInfo::CSMatchType::GroupLeague, 1, player, computer);
    // Ends the test on failure, because NextVsTeam is dereferenced below.
    ASSERT_TRUE(Finish(teams->GetSetChampionshipNextVsTeamIfNeeded()));

    const auto& match = teams->ChampionshipNextMatchData;
    EXPECT_EQ(match.NextVsUserEmblemID, 37);
    EXPECT_EQ(match.NextVsUserUniformID, 24);
    const auto team =
        Finish(MatchTeam::CopyFromChampionshipTeam(*match.NextVsTeam, *match.NextVsChampionshipUser));
    EXPECT_EQ(team->team_name, "Harbour Select");
}

}  // namespace
