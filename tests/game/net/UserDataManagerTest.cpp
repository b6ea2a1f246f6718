/*
 * Checks the player's account data against prepared server replies: coin and item counts, the
 * profile search, the friends badge and the takeover of accounts. A test sets a reply with Answer,
 * runs a routine of the UserDataManager singleton with Finish or Start, and then reads the
 * manager's fields, the recorded requests and the letters that callbacks appended to called.
 * Requests and letters pile up within a test, so they are cleared before they are checked anew.
 */
#include "game/net/UserDataManager.h"

#include "game/net/HomeBadgeInfo.h"
#include "game/ui/CommonHeaderController.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/net/GameServer.h"

using namespace game;

namespace {

class UserDataManagerTest : public GameServer {
protected:
    engine::Ptr<UserDataManager> player = UserDataManager::Instance();
    std::string called;
    // The letter identifies the callback, so the collected text shows which callbacks ran and in
    // which order. The lambda holds this and must not outlive the fixture.
    engine::Action<> Call(char name) {
        return [this, name] { called += name; };
    }
    // Starts a request that fails, and lets go of its error dialog.
    void Fail(engine::Routine routine) {
        Answer(Reply(5));
        // An older dialog would end the wait below at once, and dialogs[0] would belong to another
        // request.
        dialogs.clear();
        auto running = Start(std::move(routine));
        WaitUntil([&] { return !dialogs.empty(); });
        GameManager::Instance()->IsInitialized = true;
        dialogs[0].first.action();
        WaitUntil([&] { return !running.IsRunning(); });
    }
};

TEST_F(UserDataManagerTest, CountsPointsAndItems) {
    EXPECT_EQ(player->GetCoinNum(), 0);
    EXPECT_EQ(player->GetMaxVitalityTime(), "MaxOver");
    // With an offset of 0, the server's times are UTC, as the expected DateTime below assumes.
    SetTable("m_config", R"([{Id: 1, ConfigKey: "SERVER_TIMEZONE", Value: "0"}])");
    UserPoint point{.cash_point_paid = -5, .cash_point_free = 10, .vitality = 3};
    point.vitality_recovered_dt = "2026-01-02 03:04:05";
    player->UpdataUserPoint(Clone(point), false);
    EXPECT_EQ(player->GetPaidCoin(), 0);
    EXPECT_EQ(player->GetFreeCoin(), 10);
    // The paid coins enter the sum as -5, although GetPaidCoin reports them as 0.
    EXPECT_EQ(player->GetCoinNum(), 5);
    EXPECT_EQ(
        player->GetMaxVitalityTime(),
        DateTime(2026, 1, 2, 3, 4, 5, DateTime::Kind::Utc).ToLocalTime().ToString("yyyy/MM/dd HH:mm:ss"));
    // A null update leaves the stored points in place, so the vitality is still 3.
    player->UpdataUserPoint(nullptr, true);
    EXPECT_EQ(CommonHeaderController::Instance()->NowVitality, 3);

    player->AllUserItemList = {Clone(UserItem{.item_id = 7, .num = 3}),
                               Clone(UserItem{.item_id = 8, .num = 1}),
                               Clone(UserItem{.item_id = 7, .num = 2})};
    EXPECT_EQ(player->GetItemNumByMasterItemID(7), 5);
    // Item 8 is replaced and stays in the list with 0 pieces, null is skipped, and the unknown
    // item 9 is appended: 3 entries become 4.
    player->UpdataUserItemList(
        {Clone(UserItem{.item_id = 8, .num = 0}), nullptr, Clone(UserItem{.item_id = 9})});
    EXPECT_EQ(player->AllUserItemList.size(), 4u);
    EXPECT_EQ(player->AllUserItemList[1]->num, 0);
}

TEST_F(UserDataManagerTest, FetchesOtherPlayersAndBadges) {
    player->UserData = Clone(UserData{.id = 1});
    // The ID -1 means the player himself, whose data is already here, so no request is sent.
    Finish(player->GetUserData(-1));
    EXPECT_EQ(player->SearchUserData->id, 1);
    EXPECT_TRUE(requests.empty());
    // A failed search also removes the result of the search before it.
    Fail(player->GetUserData(42));
    EXPECT_EQ(player->SearchUserData, nullptr);

    Answer(Reply(0, R"(,"user_friends":[{"user_id":3,"friend_state":1},{"user_id":4,"friend_state":1}],)"
                    R"("user_profiles":[])"));
    Finish(player->GetFriendUnauthorizedNum(nullptr));
    EXPECT_EQ(HomeBadgeInfo::Instance()->FriendsUnauthorizedNum, 2);
    Fail(player->GetFriendUnauthorizedNum(Call('f')));
    EXPECT_EQ(HomeBadgeInfo::Instance()->FriendsUnauthorizedNum, 2);
    EXPECT_EQ(called, "f");
}

TEST_F(UserDataManagerTest, TakesAccountsOver) {
    struct {
        int code;
        const char* calls;
    } cases[] = {{0, ""}, {202, "f"}, {206, "f"}};
    for (auto [code, calls] : cases) {
        called.clear();
        Answer(Reply(code));
        // Started instead of finished, because the flag has to be seen while the request is still
        // running.
        auto running = Start(player->ChangeUserAPI("id", "password", Call('f')));
        EXPECT_TRUE(player->IsUserDataChangeProcess);
        WaitUntil([&] { return !running.IsRunning(); });
        EXPECT_EQ(called, calls) << code;
        EXPECT_FALSE(player->IsUserDataChangeProcess);
    }
    called.clear();
    // Code 105 runs both callbacks, n before f.
    Answer(Reply(105));
    Finish(player->RegisterUserAPIWithFacebook("u", nullptr, Call('f'), Call('n')));
    EXPECT_EQ(called, "nf");

    called.clear();
    requests.clear();
    SaveDataUtility::SetUUID("");
    Finish(player->ChangeUserAPI("id", "password", Call('f')));
    EXPECT_EQ(called, "f");
    EXPECT_TRUE(requests.empty());
}

}  // namespace
