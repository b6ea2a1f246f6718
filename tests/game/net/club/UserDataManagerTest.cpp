/*
 * Runs the manager of the player's data against prepared replies and checks what it keeps: coins,
 * vitality, items, profiles, the friends badge and the state of an account transfer. The routines
 * report their outcome as a result, which Finish returns and Keep stores for a routine in the
 * background. Some errors open a dialog and hold the routine until it is closed, which is what
 * Fail does; others merely change the result. The tests of coins and items need no server, as they
 * hand records to the manager directly.
 */
#include "game/net/club/UserDataManager.h"

#include "game/net/club/HomeBadgeInfo.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/net/GameServer.h"

using namespace game;

namespace {

class UserDataManagerTest : public GameServer {
protected:
    engine::Ptr<UserDataManager> player = UserDataManager::Instance();

    // Runs a request that fails, and closes its error dialog.
    void Fail(engine::Routine routine) {
        Answer(Reply(5));
        // The wait below must not end because of an older dialog, and dialogs[0] has to be the one
        // of this request.
        dialogs.clear();
        auto running = Start(std::move(routine));
        WaitForErrorDialog();
        GameManager::Instance()->IsInitialized = true;
        dialogs[0].first.action();
        WaitForEndOf(running);
    }
};

TEST_F(UserDataManagerTest, CountsCoinsAndVitality) {
    // Before points have arrived, there are no coins, and a fixed text replaces the time.
    EXPECT_EQ(player->GetCoinNum(), 0);
    EXPECT_EQ(player->GetMaxVitalityTime(), "MaxOver");

    SetTable("m_config", R"([{Id: 1, ConfigKey: "SERVER_TIMEZONE", Value: "2"}])");
    UserPoint point{.cash_point_paid = -5, .cash_point_free = 10, .vitality = 3};
    const DateTime now = DateTime::UtcNow();
    // The server's clock is two hours ahead of UTC, so this text denotes the present moment, and
    // the conversion has to lead back to now. Both formats end with the seconds, so fractions
    // don't disturb the comparison.
    point.vitality_recovered_dt = now.AddSeconds(2 * 3600).ToString("yyyy-MM-dd HH:mm:ss");
    player->UpdataUserPoint(Clone(point), false);
    // A negative number of paid coins is reported as 0 but enters the sum below unchanged.
    EXPECT_EQ(player->GetPaidCoin(), 0);
    EXPECT_EQ(player->GetFreeCoin(), 10);
    EXPECT_EQ(player->GetCoinNum(), -5 + 10);
    EXPECT_EQ(player->GetMaxVitalityTime(), now.ToLocalTime().ToString("yyyy/MM/dd HH:mm:ss"));

    // Adding the 10 free coins would overflow an int, so the sum stops at the largest value.
    player->UserPoint->cash_point_paid = INT32_MAX;
    EXPECT_EQ(player->GetCoinNum(), INT32_MAX);

    // Null leaves the stored points as they are, so the vitality is still 3.
    player->UpdataUserPoint(nullptr, true);
    EXPECT_EQ(CommonHeaderController::Instance()->NowVitality, 3);
}

TEST_F(UserDataManagerTest, CountsItemsInAllStacks) {
    player->AllUserItemList = {Clone(UserItem{.item_id = 7, .num = 3}),
                               Clone(UserItem{.item_id = 8, .num = 1}),
                               Clone(UserItem{.item_id = 7, .num = 2})};
    EXPECT_EQ(player->GetItemNumByMasterItemID(7), 3 + 2);

    // With the 2 pieces in the other stack, this sum would overflow too and is limited in the same
    // way.
    player->AllUserItemList[0]->num = INT32_MAX;
    EXPECT_EQ(player->GetItemNumByMasterItemID(7), INT32_MAX);

    // Records are matched by item_id: item 8 is replaced and remains with 0 pieces, null is
    // skipped, and item 9 is appended.
    player->UpdataUserItemList(
        {Clone(UserItem{.item_id = 8, .num = 0}), nullptr, Clone(UserItem{.item_id = 9})});
    EXPECT_EQ(player->AllUserItemList.size(), 4u);
    EXPECT_EQ(player->AllUserItemList[1]->num, 0);
}

TEST_F(UserDataManagerTest, FetchesOtherPlayersAndBadges) {
    player->UserData = Clone(UserData{.id = 1});
    // -1 selects the player's own data, which needs no request.
    Finish(player->GetUserData(-1));
    EXPECT_EQ(player->SearchUserData->id, 1);
    EXPECT_TRUE(requests.empty());

    // The profile found before is dropped, so a failed search can't show the wrong player.
    Fail(player->GetUserData(42));
    EXPECT_EQ(player->SearchUserData, nullptr);

    // Both friends are in state 1 and count, although no profiles are sent for them.
    Answer(Reply(0, R"(,"user_friends":[{"user_id":3,"friend_state":1},{"user_id":4,"friend_state":1}],)"
                    R"("user_profiles":[])"));
    EXPECT_TRUE(Finish(player->GetFriendUnauthorizedNum()));
    EXPECT_EQ(HomeBadgeInfo::Instance()->FriendsUnauthorizedNum, 2);

    // If the server refuses the request, the friends badge keeps its old number, and no error is reported.
    Answer(Reply(3));
    EXPECT_TRUE(Finish(player->GetFriendUnauthorizedNum()));
    EXPECT_EQ(HomeBadgeInfo::Instance()->FriendsUnauthorizedNum, 2);
}

TEST_F(UserDataManagerTest, TransfersAccounts) {
    // The successful code comes last, because it sets KeyFirstScoutFinish to 1, and the refused
    // transfers expect 0.
    struct {
        int code;
        bool isTransferred;
    } cases[] = {{.code = 202, .isTransferred = false},
                 {.code = 206, .isTransferred = false},
                 {.code = 0, .isTransferred = true}};

    for (auto [code, isTransferred] : cases) {
        // One fixed reply isn't enough, because logins need another code than the transfer under
        // test.
        answer = [code](const httplib::Request& request, httplib::Response& response) {
            // Logins are answered with code 105, because the device has no club yet.
            const bool isLogin = request.path.ends_with("user/login");
            response.set_content(Reply(isLogin ? 105 : code), "application/json");
        };

        bool result = false;
        auto running = Start(Keep(player->ChangeUserAPI("id", "password"), result));
        // Checked before the wait, as the flag is set just while the transfer is running.
        EXPECT_TRUE(player->IsUserDataChangeProcess) << code;

        WaitForEndOf(running);
        EXPECT_EQ(result, isTransferred) << code;
        EXPECT_EQ(SaveDataUtility::GetInt(SaveDataUtility::KeyFirstScoutFinish), isTransferred) << code;
        EXPECT_FALSE(player->IsUserDataChangeProcess) << code;
    }

    // This code is an outcome for the caller to handle, so Finish gets a result without a dialog
    // being closed.
    Answer(Reply(MessageResultCode::USER_NOT_FOUND));
    EXPECT_EQ(Finish(player->RegisterUserAPIWithFacebook("u", nullptr)), LoginOutcome::NotFound);

    // Without an identifier of the device, no request is sent.
    requests.clear();
    SaveDataUtility::SetUUID("");
    EXPECT_FALSE(Finish(player->ChangeUserAPI("id", "password")));
    EXPECT_TRUE(requests.empty());
}

}  // namespace
