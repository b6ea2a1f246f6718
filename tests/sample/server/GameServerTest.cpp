#include <gtest/gtest.h>
#include <httplib.h>

#include <boost/json.hpp>
#include <fstream>
#include <numeric>
#include <set>

#include "engine/core/Register.h"
#include "engine/storage/File.h"
#include "engine/web/WebRequest.h"
#include "game/core/EncryptUtility.h"
#include "game/core/Signature.h"
#include "game/core/Utility.h"
#include "game/footballers/training/TrainingRules.h"
#include "game/masterdata/frame/MasterTableSet.h"
#include "game/net/AccountMessages.h"
#include "game/net/ChampionshipMessages.h"
#include "game/net/FootballerMessages.h"
#include "game/net/FriendMessages.h"
#include "game/net/GachaMessages.h"
#include "game/net/JsonUtility.h"
#include "game/net/MatchMessages.h"
#include "game/net/ProfileMessages.h"
#include "game/net/RecordType.h"
#include "game/net/RequestCatalogue.h"
#include "game/net/ShopMessages.h"
#include "game/net/club/MatchTeam.h"
#include "game/ui/screens/SceneBase.h"
#include "sample/SampleWorld.h"
#include "sample/server/World.h"
#include "tests/game/core/GameFixture.h"
#include "tests/sample/tables/SampleTables.h"

using namespace game;

namespace {

struct ServerTestScreen : SceneBase {
    BOOST_DESCRIBE_CLASS(ServerTestScreen, (SceneBase), (), (), ())
};
REGISTER_COMPONENT(ServerTestScreen)

// Uses the client's message classes to send requests to the sample server.
class ClientAndServer : public GameFixture {
protected:
    ClientAndServer() {
        std::string file = device.path / "deployment.json";
        std::ofstream(file) << world.Settings();
        DeploymentSettings::Load(file);
        files["Scenes/Title"] = R"([{ "name": "Screen", "ServerTestScreen": {} }])";
        engine::World::LoadScene("Title");
        Run(2);
    }

    template <class M>
    std::shared_ptr<M> Send(std::shared_ptr<M> message) {
        auto sending = GameManager::Instance()->StartRoutine(message->Send());
        RunUntil([&] { return !sending.IsRunning(); });
        return message;
    }

    void LogIn() {
        auto login = Send(MessageUserLogin::New({.uuid = "device-1"}));
        ASSERT_TRUE(login->IsSuccess && !login->IsNotFoundUser);
        GameManager::Instance()->SessionID = login->ReceiveData()->session_id;
        player = login->ReceiveData()->user->id;
    }

    sample::SampleWorld world;
    int player = 0;
};

TEST_F(ClientAndServer, ANewPlayerCanRegisterAndLogIn) {
    EXPECT_TRUE(Send(MessageUserLogin::New({.uuid = "device-1"}))->IsNotFoundUser);

    MessageUserRegisterUser::MessageSendData club{.uuid = "device-1", .name = "Port Halvek"};
    EXPECT_TRUE(Send(MessageUserRegisterUser::New(club))->IsRegisteredSameName);
    club.name = "Cheaters";
    EXPECT_TRUE(Send(MessageUserRegisterUser::New(club))->IsNGWordIsUsedByClubNameChange);
    club.name = " \u3000";
    EXPECT_TRUE(Send(MessageUserRegisterUser::New(club))->IsNGWordIsUsedByClubNameChange);
    club.name = "Lantern FC ";
    auto registered = Send(MessageUserRegisterUser::New(club));
    EXPECT_TRUE(registered->IsSuccess);
    EXPECT_EQ(registered->ResultCode, MessageResultCode::Success);
    EXPECT_TRUE(Send(MessageUserRegisterUser::New(club))->IsAlreadyExist);

    LogIn();
    EXPECT_EQ(Send(MessageUserGetUser::New({.user_id = player}))->ReceiveData()->user->name, "Lantern FC");
    auto footballers = Send(MessageUserGetUserFootballerList::New())->ReceiveData()->footballers;
    EXPECT_EQ(footballers.size(), 18u);
    auto teams = Send(MessageUserGetAllUserTeam::New())->ReceiveData();
    ASSERT_EQ(teams->user_teams.size(), 4u);
    EXPECT_EQ(teams->user_teams[0]->user_footballer1_id, footballers[0]->id);
    EXPECT_EQ(teams->user_teams[0]->user_footballer_gk_id, footballers[10]->id);
    auto home = Send(MessageGetHomeInfo::New({.language_id = 2}))->ReceiveData();
    EXPECT_EQ(home->user_info_list->next_challenge_match->challenge_match_id, 1101);
    EXPECT_GT(home->user_info_list->opponent_ovr, 400);
    EXPECT_FALSE(home->home_banners.empty());
}

TEST_F(ClientAndServer, RequestsTakeEffectEvenIfTheirRepliesAreLost) {
    MessageUserRegisterUser::MessageSendData club{.uuid = "device-1", .name = "Lantern FC"};
    EXPECT_EQ(world.Command("lose user/register_user once"), "");
    auto lost = MessageUserRegisterUser::New(club);
    lost->OnMessageFinished = [](Message&) { return true; };
    EXPECT_FALSE(Send(lost)->IsSuccessConvertJsonToObject);
    EXPECT_EQ(lost->ErrorType, MessageErrorType::Connect);
    EXPECT_TRUE(Send(MessageUserRegisterUser::New(club))->IsAlreadyExist);
}

TEST_F(ClientAndServer, TrainingUsesUpFootballersAndMoney) {
    world.Command("know");
    LogIn();
    auto footballers = Send(MessageUserGetUserFootballerList::New())->ReceiveData()->footballers;
    int cash = Send(MessageUserGetUserPoint::New())->ReceiveData()->user_point->game_point;
    int base = footballers[0]->id, material = footballers[17]->id;

    // Members of the championship squad can't be used up to train another footballer.
    auto refused = Send(MessageUserExecReinforce::New({.base_id = base, .target_ids = {material}}));
    EXPECT_TRUE(refused->IsAlreadyExist);

    auto teams = Send(MessageUserGetAllUserTeam::New())->ReceiveData()->user_teams;
    auto team = std::make_shared<MatchTeam>();
    for (const auto& saved : teams)
        if (saved->team_type == 2) {
            boost::json::object fields = JsonUtility::ToJson(*saved);
            fields["myPath"] = boost::json::array();
            ASSERT_TRUE(JsonUtility::JsonToObject(fields, *team));
            team->id = saved->id;
        }
    team->user_footballer_bench7_id = 0;
    auto save = Send(MessageUserSaveUserTeam::New({.team_id = team->id, .team = team}));
    ASSERT_TRUE(save->IsSuccess);
    EXPECT_EQ(save->ReceiveData()->user_team->user_footballer_bench7_id, 0);

    auto trained =
        Send(MessageUserExecReinforce::New({.base_id = base, .target_ids = {material}}))->ReceiveData();
    ASSERT_TRUE(trained);
    ASSERT_EQ(trained->user_footballers.size(), 2u);
    EXPECT_GT(trained->user_footballers[0]->exp, footballers[0]->exp);
    EXPECT_EQ(trained->user_footballers[1]->delete_stat, UserFootballer::DeleteFlag::ComposeDelete);
    EXPECT_LT(trained->user_point->game_point, cash);
    EXPECT_EQ(Send(MessageUserGetUserFootballerList::New())->ReceiveData()->footballers.size(),
              footballers.size() - 1);
}

// A footballer gains at least the experience that the training screen predicts. A random bonus may add 50 %
// or 100 %.
TEST_F(ClientAndServer, TrainingResultsMatchTheirPrediction) {
    using Footballer = std::shared_ptr<UserFootballer>;
    sample::World tables;
    MasterTableSet::LookupScope lookupScope(tables.Tables());
    world.Command("know");
    LogIn();
    world.Command("have 1 9000");
    auto recruit = [&] {
        world.Command("recruit 10291");
        return Send(MessagePlayGacha::New(
                        {.gacha_id = 2, .consume_item_id = 1, .play_times = 1, .gacha_campaign_id = 2}))
            ->ReceiveData()
            ->user_footballer.at(0);
    };
    auto cash = [&] { return Send(MessageUserGetUserPoint::New())->ReceiveData()->user_point->game_point; };
    auto breakLimit = [&](const Footballer& base, const Footballer& material) {
        const int before = cash();
        auto reply = Send(MessageUserExecLimitBreak::New({.base_id = base->id, .target_ids = {material->id}}))
                         ->ReceiveData();
        EXPECT_EQ(reply->user_point->game_point, before - TrainingRules::GetPrice(*base, false));
        EXPECT_EQ(reply->user_footballers[0]->star_num,
                  *base->star_num + TrainingRules::GetAcquisitionPtsValue({material}));
        return reply->user_footballers[0];
    };
    const Footballer improved = breakLimit(recruit(), recruit()), base = breakLimit(recruit(), improved);

    const int before = cash();
    const Footballer material = recruit();
    auto reply = Send(MessageUserExecReinforce::New({.base_id = base->id, .target_ids = {material->id}}))
                     ->ReceiveData();
    EXPECT_EQ(reply->user_point->game_point, before - TrainingRules::GetPrice(*base, true));
    const int predicted = static_cast<int>(TrainingRules::GetAcquisitionEXPValue(*base, {material}));
    const Footballer trained = reply->user_footballers[0];
    EXPECT_EQ(trained->exp, base->exp + predicted + predicted * reply->success_result / 2);
    ASSERT_GT(trained->level, base->level);
    const UserFootballer expected = base->AtLevel(trained->level);
    EXPECT_EQ(trained->bonus_point, expected.bonus_point);
    EXPECT_EQ(trained->GetFieldPlayerParameters(), expected.GetFieldPlayerParameters());
}

TEST_F(ClientAndServer, EveryTicketCanBeUsedForADraw) {
    world.Command("know");
    LogIn();
    std::set<int> prices;
    auto draws = Send(MessageGetGachaList::New())->ReceiveData();
    for (const auto& cost : draws->gacha_cost_list) prices.insert(cost->item_id);
    for (int ticket : {4, 4002, 4003}) EXPECT_TRUE(prices.contains(ticket)) << ticket;
}

// The first recruitment is free. If the client repeats the request because the reply was lost, it receives
// the same footballers again. Later recruitments must be paid for.
TEST_F(ClientAndServer, TheFirstDrawIsFreeOnlyOnce) {
    world.Command("know");
    LogIn();
    auto draw = [&](int campaign, int id, int item) {
        return Send(MessagePlayGacha::New({.gacha_id = id,
                                           .consume_item_id = item,
                                           .play_times = 1,
                                           .gacha_campaign_id = campaign}))
            ->ReceiveData();
    };
    auto footballersOf = [](const auto& reply) {
        std::string ids;
        for (const auto& result : reply->gacha_result_list) ids += std::to_string(result->obj_id) + " ";
        return ids;
    };
    auto first = draw(1, 101, 4), again = draw(1, 101, 4);
    ASSERT_TRUE(first && again);
    EXPECT_EQ(first->gacha_result_list.size(), 10u);
    EXPECT_EQ(footballersOf(again), footballersOf(first));
    EXPECT_EQ(again->user_items.size(), first->user_items.size());

    world.Command("recruit 3001");
    auto paid = draw(2, 2, 1);
    ASSERT_TRUE(paid);
    EXPECT_EQ(footballersOf(paid), "3001 ");
    EXPECT_EQ(paid->user_point->cash_point_paid + paid->user_point->cash_point_free, 300);
}

// The server credits a store receipt only once, and only to the club that paid, even if another club sends
// it.
TEST_F(ClientAndServer, AReceiptIsCreditedOnce) {
    using enum PurchaseState::State;
    world.Command("know");
    LogIn();
    const std::string key = DeploymentSettings::GetString("storeKey");
    auto receiptOf = [&](const char* order) {
        return boost::json::serialize(
            boost::json::object{{"orderId", order},
                                {"productId", "coins_330"},
                                {"purchaseTime", (sample::Now() - 60) * 1000},
                                {"developerPayload", "club" + std::to_string(player)}});
    };
    auto coins = [&] {
        auto point = Send(MessageUserGetUserPoint::New())->ReceiveData()->user_point;
        return std::pair(point->cash_point_paid, point->cash_point_free);
    };
    auto redeem = [&](const std::string& receipt, const std::string& signature) {
        return Send(MessageShopPurchaseAtGooglePlay::New({.receipt = receipt, .signature = signature}));
    };
    auto stateOf = [&](const std::string& receipt) {
        auto state = redeem(receipt, Signature::Sign(receipt, key))->ReceiveData()->purchase_states[0];
        EXPECT_EQ(state->id, "2");
        return state->state;
    };
    const auto [paid, received] = coins();
    const std::string first = receiptOf("A-1");
    EXPECT_TRUE(redeem(first, "")->InvalidReceiptInfoGoogleStore);
    EXPECT_TRUE(redeem(first, Signature::Sign(first, Signature::NewKey()))->InvalidReceiptInfoGoogleStore);
    EXPECT_TRUE(redeem(first, Signature::Sign(receiptOf("A-2"), key))->InvalidReceiptInfoGoogleStore);
    EXPECT_EQ(coins(), std::pair(paid, received));
    EXPECT_EQ(stateOf(first), SuccessBuy);
    EXPECT_EQ(stateOf(first), AllreadyBought);
    EXPECT_EQ(coins(), std::pair(paid + 330, received + 30));

    const std::string second = receiptOf("A-2");
    world.Command("sale -1");  // ends the sale; earlier payments still earn its bonus coins
    const std::string other = Send(MessageUserLogin::New({.uuid = "device-2"}))->ReceiveData()->session_id;
    const auto own = std::exchange(GameManager::Instance()->SessionID, other);
    const auto before = coins();
    EXPECT_EQ(stateOf(second), ReceiptOtherUser);
    EXPECT_EQ(coins(), before);
    GameManager::Instance()->SessionID = own;
    EXPECT_EQ(coins(), std::pair(paid + 660, received + 60));
}

// Items that exceed the maximum number a club can own are delivered to the present box.
TEST_F(ClientAndServer, PurchasesAreLimitedByStockAndMoney) {
    world.Command("know");
    LogIn();
    auto buy = [&](int category, int set, int num) {
        return Send(MessageShopBuyShopItem::New({.category_id = category, .item_set_id = set, .num = num}));
    };
    auto stockOf = [](const auto& reply, int set) {
        for (const auto& category : reply->category_list)
            for (const auto& item : category->item_list)
                if (item->id == set) return item->now_stock;
        return -2;
    };
    EXPECT_TRUE(buy(1, 201, 1)->INVALID_MASTER_DATA);
    EXPECT_TRUE(buy(1, 102, 99)->NOT_ENOUGH_POINT);
    EXPECT_TRUE(buy(1, 101, 6)->OVER_BUY_LIMIT_COUNT);
    auto drinks = buy(1, 101, 2)->ReceiveData();
    EXPECT_EQ(stockOf(drinks, 101), 3);
    EXPECT_EQ(drinks->state, 0);
    world.Command("have 3001 995");
    auto overflow = buy(1, 101, 1)->ReceiveData();
    EXPECT_EQ(overflow->state, 1);
    EXPECT_EQ(std::ranges::count_if(overflow->user_items, [](auto& item) { return item->num == 999; }), 1);
    auto ticket = buy(101, 1001, 1)->ReceiveData();
    EXPECT_EQ(stockOf(ticket, 1001), 4) << "the reply contains the event's shop";
    auto remaining = buy(1, 101, 2)->ReceiveData();
    EXPECT_EQ(stockOf(remaining, 101), 0);
    using PresentFilter = MessageItemGetPresentList::MessageSendData;
    auto presents = Send(MessageItemGetPresentList::New(
        {.state = PresentFilter::PresentState::Unopened, .page = 1, .order = PresentFilter::SortOrder::New}));
    EXPECT_EQ(presents->ReceiveData()->item_list.front()->obj_count, 20) << "two packs of ten";
    EXPECT_EQ(world.Command("away 1"), "");
    EXPECT_EQ(stockOf(Send(MessageShopGetItemShopList::New())->ReceiveData(), 101), 5) << "a new day's offer";
    EXPECT_EQ(world.Command("sale -1"), "");
    EXPECT_TRUE(buy(1, 101, 1)->OUT_OF_SALES_PERIOD);
    EXPECT_EQ(stockOf(Send(MessageShopGetItemShopList::New())->ReceiveData(), 101), -2);
}

// Recovering stamina or vitality costs exactly the number of items or coins that the client displays.
TEST_F(ClientAndServer, StaminaRecoveryCostsWhatTheClientShows) {
    static constexpr int drink = 3001, byCoins = 0;
    world.Command("know");
    LogIn();
    List<int> ids = {0};  // 0 means an empty slot on the bench
    int drinksNeeded = 0;
    const auto footballers = Send(MessageUserGetUserFootballerList::New())->ReceiveData();
    for (const auto& footballer : footballers->footballers) {
        const int maximum = footballer->GetStaminaMax(), perDrink = (maximum * 30 + 99) / 100;
        ids.push_back(footballer->id);
        drinksNeeded += (maximum - *footballer->stamina + perDrink - 1) / perDrink;
    }
    ASSERT_GT(drinksNeeded, 0);
    auto restore = [&] {
        return Send(MessageRecoverUserFootballerStamina::New({.user_footballer_ids = ids, .item_id = drink}));
    };
    auto recover = [&] { return Send(MessageUserRecoverUserVitality::New({.item_id = byCoins})); };
    world.Command("have 3001 " + std::to_string(drinksNeeded + 1));
    auto restored = restore()->ReceiveData();
    ASSERT_TRUE(restored);
    for (const auto& footballer : restored->user_footballers) EXPECT_TRUE(footballer->IsStaminaMax());
    for (const auto& item : restored->user_items)
        if (item->item_id == drink) EXPECT_EQ(item->num, 1);

    world.Command("have vitality 5");
    world.Command("have 1 12");
    auto points = recover()->ReceiveData();
    ASSERT_TRUE(points);
    EXPECT_EQ(points->user_point->vitality, points->user_point->vitality_max);
    EXPECT_EQ(points->user_point->cash_point_free + points->user_point->cash_point_paid, 2);
    EXPECT_TRUE(recover()->IsMaxVitality);
}

// Requests that come too late or exceed a limit have their own result codes, so the client can explain the
// problem without leaving the screen.
TEST_F(ClientAndServer, LateRequestsHaveTheirOwnResultCodes) {
    world.Command("know");
    LogIn();
    world.Command("recruit end 0");
    EXPECT_TRUE(Send(MessagePlayGacha::New(
                         {.gacha_id = 2, .consume_item_id = 1, .play_times = 1, .gacha_campaign_id = 2}))
                    ->IsCampaignOver);
    world.Command("have extensions 40");
    EXPECT_TRUE(Send(MessageAddInventory::New())->IsOverLimit);
    const int season = Send(MessageGetSeasonList::New())->ReceiveData()->championship_seasons.back()->id;
    world.Command("season leave");
    world.Command("season next");
    EXPECT_TRUE(Send(MessageJoinChampionship::New({.championship_season_id = season}))->IsNotJoinSeason);
}

// The probabilities in a recruitment campaign must add up to 100 %. At most four of them can be greater than
// 0, because the client has no room to display more.
TEST_F(ClientAndServer, DrawRatesAddUpTo100Percent) {
    world.Command("know");
    LogIn();
    const auto campaigns = Send(MessageGetGachaList::New())->ReceiveData();
    for (const auto& draw : campaigns->gacha_master_list) {
        const int chances[] = {draw->prob_item, draw->prob_1, draw->prob_2, draw->prob_3,
                               draw->prob_4,    draw->prob_5, draw->prob_6, draw->prob_7};
        EXPECT_EQ(std::accumulate(std::begin(chances), std::end(chances), 0), 100) << draw->id;
        EXPECT_LE(std::ranges::count_if(chances, [](int chance) { return chance > 0; }), 4) << draw->id;
    }
}

TEST_F(ClientAndServer, SellingAFootballerReturnsHisBoots) {
    static constexpr int boots = 7021;
    world.Command("know");
    LogIn();
    auto bootsOwned = [&] {
        const auto items = Send(MessageUserGetUserItem::New())->ReceiveData();
        for (const auto& item : items->user_items)
            if (item->item_id == boots) return item->num;
        return 0;
    };
    const int before = bootsOwned(),
              footballer =
                  Send(MessageUserGetUserFootballerList::New())->ReceiveData()->footballers.back()->id;
    ASSERT_TRUE(Send(MessageSetUserFootballerEquipment::New(
                         {.set_type = 1, .target_id = footballer, .item_id = boots}))
                    ->IsSuccess);
    EXPECT_EQ(bootsOwned(), before - 1);
    ASSERT_TRUE(
        Send(MessageUserSellUserFootballer::New({.user_footballer_ids = {footballer}}))->ReceiveData());
    EXPECT_EQ(bootsOwned(), before);
}

TEST_F(ClientAndServer, MutualRequestsMakeAFriendship) {
    using enum MessageGetFriends::StateType;
    world.Command("know");
    LogIn();
    auto requests = Send(MessageGetFriendRequests::New({.request_type = 0}))->ReceiveData();
    ASSERT_FALSE(requests->user_friends.empty());
    const int club = requests->user_friends[0]->user_id;
    auto reply = Send(MessageRequestFriend::New({.partner_user_id = club}))->ReceiveData();
    ASSERT_TRUE(reply);
    for (const auto& entry : reply->user_friends)
        if (entry->user_id == club) EXPECT_EQ(entry->friend_state, static_cast<int>(Friends));
}

TEST_F(ClientAndServer, AMatchIsChargedAndRewardedOnlyOnce) {
    world.Command("know");
    LogIn();
    int vitality = Send(MessageUserGetUserPoint::New())->ReceiveData()->user_point->vitality;
    auto stateOf = [](const auto& reply, int id) {
        for (const auto& match : reply->user_challenge_matches)
            if (match->challenge_match_id == id) return match->state;
        return -1;
    };
    auto matches = Send(MessageGetUserChallengeMode::New())->ReceiveData();
    EXPECT_EQ(stateOf(matches, 4103), 0) << "new";
    EXPECT_EQ(stateOf(matches, 4104), -1) << "not open";
    auto start = [&] {
        return Send(MessageStartChallengeMatch::New({.challenge_match_id = 4103, .team_set_id = 1}))
            ->ReceiveData();
    };
    auto started = start();
    ASSERT_TRUE(started);
    int cost = vitality - started->user_point->vitality;
    EXPECT_GT(cost, 0);
    // If the client repeats the request to start a match because the reply was lost, the server doesn't
    // charge vitality again.
    auto again = start();
    EXPECT_EQ(again->user_point->vitality, vitality - cost);
    EXPECT_EQ(again->transaction_id, started->transaction_id);

    EXPECT_EQ(world.Command("match 2-1"), "");
    auto finish = [&] {
        return Send(MessageFinishChallengeMatch::New(
                        {.user_challenge_status_id = started->user_challenge_status_id,
                         .transaction_id = started->transaction_id}))
            ->ReceiveData();
    };
    auto match = finish();
    ASSERT_TRUE(match);
    EXPECT_EQ(match->match_result->user_score, 2);
    EXPECT_EQ(match->match_result->opponent_user_score, 1);
    EXPECT_EQ(stateOf(match, 4103), 2);
    EXPECT_EQ(stateOf(match, 4104), 0) << "the victory unlocks the next match";
    auto secondReply = finish();
    ASSERT_TRUE(secondReply);
    EXPECT_EQ(ToString(*secondReply->user_point), ToString(*match->user_point));
    EXPECT_EQ(secondReply->key_scenes.size(), match->key_scenes.size());
    auto statistics =
        Send(MessageGetGameResult::New({.user_match_status_id = started->user_challenge_status_id}))
            ->ReceiveData();
    ASSERT_TRUE(statistics);
    EXPECT_EQ(statistics->half_game_results.back()->home_team_score,
              match->half_game_results.back()->home_team_score);
    EXPECT_EQ(statistics->home_players.size(), match->home_players.size());
    EXPECT_EQ(statistics->home_players[0]->user_footballer->id, statistics->home_team->user_footballer1_id);
    const int victoryReward = match->user_point->game_point - started->user_point->game_point;
    started = start();
    EXPECT_EQ(started->user_point->vitality, vitality - 2 * cost) << "a new match";
    EXPECT_EQ(world.Command("match 1-1"), "");
    EXPECT_EQ(finish()->user_point->game_point - started->user_point->game_point,
              (victoryReward * 70 + 99) / 100);
    // The vitality spent on an unfinished match is refunded when another match starts or at the next login.
    started = start();
    ASSERT_TRUE(Send(MessageStartMatch::New({.match_type = 1, .match_id = 1, .opponent_user_id = 308})));
    EXPECT_EQ(start()->user_point->vitality, started->user_point->vitality);
    LogIn();
    EXPECT_EQ(Send(MessageUserGetUserPoint::New())->ReceiveData()->user_point->vitality,
              started->user_point->vitality + cost);
}

// The randomly chosen opponent of an event match stays the same until the match is played. The result counts
// towards the statistics in the club's profile.
TEST_F(ClientAndServer, EventMatchesUseTheEventSquad) {
    constexpr int event = static_cast<int>(TeamType::Event);
    world.Command("know");
    LogIn();
    auto squad = std::make_shared<MatchTeam>();
    int teamId = 0;
    const auto teams = Send(MessageUserGetAllUserTeam::New())->ReceiveData();
    for (const auto& team : teams->user_teams)
        if (team->team_type == event) {
            squad->CopyFromUserTeam(*team);
            teamId = team->id;
        }
    std::swap(squad->FootballerId(0), squad->FootballerId(TeamMembers::StartSlotCount + 1));
    ASSERT_TRUE(Send(MessageUserSaveUserTeam::New({.team_id = teamId, .team = squad}))->IsSuccess);
    auto requestOpponent = [&] {
        MessageUserGetUserTeam::MessageSendData request{
            .user_id = player, .team_type = event, .team_set_id = 1, .random_flag = true};
        return Send(MessageUserGetUserTeam::New(request))->ReceiveData()->user_team->user_id;
    };
    auto matchesPlayed = [&] {
        auto club = Send(MessageUserGetUserProfile::New({.user_id = player}))->ReceiveData();
        return club->win + club->draw + club->lose;
    };
    const int opponentId = requestOpponent(), before = matchesPlayed();
    EXPECT_EQ(requestOpponent(), opponentId);
    auto started = Send(MessageStartMatch::New({.match_type = 1,
                                                .match_id = 999,
                                                .team_set_id = 1,
                                                .is_home = 1,
                                                .opponent_user_id = opponentId}))
                       ->ReceiveData();
    ASSERT_TRUE(started);
    auto match = Send(MessageFinishMatch::New({.user_match_status_id = started->user_match_status_id,
                                               .transaction_id = started->transaction_id}))
                     ->ReceiveData();
    ASSERT_TRUE(match);
    EXPECT_EQ(match->home_match_team->FootballerId(0), squad->FootballerId(0));
    EXPECT_EQ(matchesPlayed(), before + 1);
}

// The replay of a match shows the squads that played in it, even if the player has changed the squad since.
TEST_F(ClientAndServer, ReplaysDontChangeWithTheSquad) {
    world.Command("know");
    LogIn();
    EXPECT_EQ(world.Command("match red 3-3"), "");
    EXPECT_EQ(world.Command("season 6"), "");
    int season = Send(MessageGetSeasonList::New())->ReceiveData()->championship_seasons.back()->id;
    auto fixture = Send(MessageGetGroupMatchList::New({.championship_season_id = season}))
                       ->ReceiveData()
                       ->championship_matches[3];
    EXPECT_EQ(fixture->home_score * 10 + fixture->away_score, 33);
    auto loadMatch = [&] {
        return Send(MessageChampionshipGetMatchInfo::New({.type = 1, .match_id = fixture->id}))
            ->ReceiveData();
    };
    auto match = loadMatch();
    ASSERT_TRUE(match);
    EXPECT_EQ(match->half_game_results.back()->home_team_score, 3);

    auto power = [&] {
        return Send(MessageGetSeasonList::New())->ReceiveData()->championship_users.back()->ovr;
    };
    const int before = power();
    auto teams = Send(MessageUserGetAllUserTeam::New())->ReceiveData();
    for (const auto& team : teams->user_teams) {
        if (team->team_type != static_cast<int>(TeamType::Championship)) continue;
        auto changed = std::make_shared<MatchTeam>();
        changed->CopyFromUserTeam(*team);
        std::swap(changed->user_footballer1_id, changed->user_footballer9_id);
        EXPECT_TRUE(Send(MessageUserSaveUserTeam::New({.team_id = team->id, .team = changed}))->IsSuccess);
    }
    auto later = loadMatch();
    EXPECT_EQ(*later->home_match_team, *match->home_match_team);
    EXPECT_EQ(*later->away_match_team, *match->away_match_team);
    EXPECT_EQ(later->key_scenes.size(), match->key_scenes.size());
    EXPECT_LT(power(), before) << "the power is that of the squad that plays next";
}

TEST_F(ClientAndServer, SquadsSavedAfterKickOffDontAffectTheMatch) {
    constexpr int championship = static_cast<int>(TeamType::Championship);
    world.Command("know");
    LogIn();
    const auto reply =
        Send(MessageUserGetUserTeam::New({.user_id = player, .team_type = championship, .team_set_id = 1}))
            ->ReceiveData();
    auto team = std::make_shared<MatchTeam>();
    team->CopyFromUserTeam(*reply->user_team);
    const int first = team->FootballerId(0);
    std::swap(team->FootballerId(0), team->FootballerId(8));
    world.Command("season 5 0.02");  // the next match begins in a second
    world.Command("wait 2");
    ASSERT_TRUE(Send(MessageUserSaveUserTeam::New({.team_id = team->id, .team = team}))->IsSuccess);

    const int season = Send(MessageGetSeasonList::New())->ReceiveData()->championship_seasons.back()->id;
    const auto fixture = Send(MessageGetGroupMatchList::New({.championship_season_id = season}))
                             ->ReceiveData()
                             ->championship_matches[3];
    ASSERT_NE(fixture->match_result, 0);
    const auto match =
        Send(MessageChampionshipGetMatchInfo::New({.type = 1, .match_id = fixture->id}))->ReceiveData();
    EXPECT_TRUE(match->home_match_team->FootballerId(0) == first ||
                match->away_match_team->FootballerId(0) == first);
}

TEST_F(ClientAndServer, ASeasonIsPlayedToItsEnd) {
    world.Command("know");
    LogIn();
    auto seasons = Send(MessageGetSeasonList::New())->ReceiveData();
    int season = seasons->championship_seasons.back()->id;
    auto league = Send(MessageGetGroupMatchList::New({.championship_season_id = season}))->ReceiveData();
    ASSERT_EQ(league->championship_matches.size(), 14u);
    EXPECT_GT(league->championship_matches.front()->match_result, 0);
    EXPECT_EQ(league->championship_matches.back()->match_result, 0);
    EXPECT_EQ(league->schedules.size(), 14u);
    const auto& last = *league->championship_matches.back();
    for (const auto& club : league->match_members) {
        if (club->id == last.championship_user_id_home) EXPECT_EQ(last.ovr_home, club->ovr);
        if (club->id == last.championship_user_id_away) EXPECT_EQ(last.ovr_away, club->ovr);
    }

    EXPECT_EQ(world.Command("season 24"), "");
    auto table = Send(MessageGetGroupMemberList::New({.championship_season_id = season}))
                     ->ReceiveData()
                     ->group_members;
    ASSERT_EQ(table.size(), 16u);
    int played = 0, difference = 0;
    std::set<int> rankings;
    for (const auto& club : table) {
        played += club->win_num + club->draw_num + club->lose_num;
        difference += club->goal_difference;
        rankings.insert(club->group_ranking);
    }
    EXPECT_EQ(played, 16 * 14);
    EXPECT_EQ(difference, 0);
    EXPECT_EQ(rankings.size(), 16u);
    // League tables are sorted by points, then goal difference, then goals.
    std::ranges::sort(table, {}, [](const auto& club) { return club->group_ranking; });
    EXPECT_TRUE(std::ranges::is_sorted(table, std::greater(), [](const auto& club) {
        return std::tuple(club->win_num * 3 + club->draw_num, club->goal_difference, club->goal_num);
    }));

    auto cup = Send(MessageGetTournamentResult::New({.championship_season_id = season}))->ReceiveData();
    EXPECT_EQ(cup->championship_tournaments.size(), 15u);
    std::set<int> clubs;
    // The player's opponents in the cup come from other league groups.
    for (const auto& member : cup->tournament_members) {
        clubs.insert(member->user_id);
        EXPECT_EQ(std::ranges::count(table, member->id, [](auto& club) { return club->id; }),
                  member->user_id == player);
    }
    EXPECT_EQ(clubs.size(), 16u) << "all clubs of the tournament are different";
    EXPECT_EQ(std::ranges::count_if(cup->tournament_members,
                                    [](auto& club) { return club->tournament_ranking == 1; }),
              1);

    // The season's reward is paid once. The server reports it until the client has displayed it and then
    // requested the number of new presents.
    auto rewards = [&] { return Send(MessageReceiveResultReward::New())->ReceiveData()->result_rewards; };
    auto presents = [&] { return Send(MessageGetNewPresentNum::New())->ReceiveData()->num; };
    const int before = presents();
    auto reported = rewards();
    ASSERT_EQ(reported.size(), 1u);
    EXPECT_EQ(reported[0]->is_received_group_league, 1);
    const int ranking =
        std::ranges::find(table, player, [](auto& club) { return club->user_id; })->get()->group_ranking;
    EXPECT_EQ(reported[0]->user_presents_group_league.at(0)->obj_num, 120 / ranking);
    Send(MessageGetSeasonList::New());
    LogIn();
    EXPECT_EQ(rewards().size(), 1u);
    EXPECT_EQ(presents(), before + std::ssize(reported[0]->user_presents_group_league) +
                              std::ssize(reported[0]->user_presents_tournament));
    LogIn();
    EXPECT_TRUE(rewards().empty());
}

TEST_F(ClientAndServer, LeagueMatchesAreRewardedOnceByTheirResults) {
    static constexpr int victoryRewards[] = {400, 800, 1400, 2200, 3200};  // cash per victory, by division
    world.Command("know");
    LogIn();
    auto receive = [&] { return Send(MessageReceiveMatchReward::New())->ReceiveData(); };
    const int before = receive()->user_point->game_point;
    Send(MessageGetSeasonList::New());  // marks the match rewards as seen
    world.Command("season 17");
    const auto paid = receive();
    ASSERT_EQ(paid->match_rewards.size(), 1u);
    const auto& matches = *paid->match_rewards[0];
    EXPECT_EQ(matches.win + matches.draw + matches.lose, 14);
    const int percent = matches.win * 100 + matches.draw * 70 + matches.lose * 50;
    EXPECT_EQ(paid->user_point->game_point, before + victoryRewards[matches.division_rank] * percent / 100);
    EXPECT_EQ(receive()->user_point->game_point, paid->user_point->game_point);
}

TEST_F(ClientAndServer, ClubsArePromotedAndRelegatedAfterASeason) {
    world.Command("know");
    LogIn();
    auto seasons = [&] { return Send(MessageGetSeasonList::New())->ReceiveData(); };
    EXPECT_EQ(world.Command("season 17"), "");
    const int division = seasons()->championship_users.back()->division_rank;
    EXPECT_EQ(world.Command("season 18"), "");  // simulates the same season again
    const auto old = seasons()->championship_users.back();
    EXPECT_EQ(old->division_rank, division);
    const auto group =
        Send(MessageGetGroupMemberList::New({.championship_season_id = old->championship_season_id}))
            ->ReceiveData();
    // The expected change of division by rank in the league: the first four clubs are promoted (1), the last
    // four are relegated (-1).
    static constexpr int divisionChanges[] = {1, 1, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, -1, -1, -1, -1};
    for (const auto& club : group->group_members)
        EXPECT_EQ(club->next_division, std::clamp(division + divisionChanges[club->group_ranking - 1], 1, 4))
            << club->group_ranking;
    auto profileOf = [&](int id) {
        return Send(MessageUserGetUserProfile::New({.user_id = id}))->ReceiveData();
    };
    for (const auto& club : group->group_members)
        if (club->user_id)
            EXPECT_EQ(profileOf(club->user_id)->group_ranking, club->group_ranking) << club->user_id;
    EXPECT_EQ(world.Command("season next"), "");
    auto reply = seasons();
    EXPECT_EQ(reply->championship_users.back()->championship_season_id, old->championship_season_id + 1);
    EXPECT_EQ(reply->championship_users.back()->division_rank, old->next_division);
    EXPECT_EQ(profileOf(player)->group_ranking, 0) << "before the first match";
    for (const auto& club : group->group_members)
        if (club->user_id)
            EXPECT_EQ(profileOf(club->user_id)->division_rank, club->next_division) << club->user_id;
    auto matches =
        Send(MessageGetGroupMatchList::New(
                 {.championship_season_id = reply->championship_users.back()->championship_season_id}))
            ->ReceiveData();
    EXPECT_EQ(matches->championship_matches.size(), 14u);
    // The other clubs are also promoted and relegated. Those that are now in another division can't be the
    // player's opponents. The profile of each club shows its ranking in last season's table.
    for (const auto& other : group->group_members) {
        if (!other->user_id || other->user_id == player) continue;
        if (other->next_division != old->next_division)
            EXPECT_FALSE(std::ranges::count(matches->match_members, other->user_id,
                                            [](auto& member) { return member->user_id; }));
        const auto history =
            Send(MessageGetChampionshipProfileList::New({.user_id = other->user_id}))->ReceiveData();
        const auto season = std::ranges::find(history->championship_profiles, old->championship_season_id,
                                              [](auto& season) { return season->championship_season_id; });
        ASSERT_NE(season, history->championship_profiles.end());
        EXPECT_EQ((*season)->group_ranking, other->group_ranking);
        EXPECT_EQ((*season)->win_num, other->win_num);
    }
}

// A club that joins a season after the last league match isn't ranked and gets no reward. It starts the next
// season in the lowest division.
TEST_F(ClientAndServer, ClubsThatJoinAfterTheLeagueStartInTheNextSeason) {
    world.Command("know");
    LogIn();
    world.Command("season 20");
    world.Command("season leave");
    auto seasons = [&] { return Send(MessageGetSeasonList::New())->ReceiveData(); };
    const int season = seasons()->championship_seasons.back()->id;
    ASSERT_TRUE(Send(MessageJoinChampionship::New({.championship_season_id = season}))->ReceiveData());
    EXPECT_TRUE(Send(MessageReceiveResultReward::New())->ReceiveData()->result_rewards.empty());
    world.Command("season next");
    auto entry = seasons()->championship_users.back();
    EXPECT_EQ(entry->championship_season_id, season + 1);
    EXPECT_EQ(entry->division_rank, 0);
    auto history = Send(MessageGetChampionshipProfileList::New({.user_id = player}))->ReceiveData();
    for (const auto& profile : history->championship_profiles)
        EXPECT_NE(profile->championship_season_id, season);
}

TEST_F(ClientAndServer, LoginBonusesAreRepeatedUntilTheHomeScreenShowsThem) {
    world.Command("know");
    auto bonusesOf = [&] {
        return Send(MessageUserLogin::New({.uuid = "device-1"}))->ReceiveData()->login_bonuses.size();
    };
    EXPECT_GT(bonusesOf(), 0u);
    EXPECT_GT(bonusesOf(), 0u);
    LogIn();
    Send(MessageUserGetUserPoint::New());
    EXPECT_GT(bonusesOf(), 0u) << "the bonuses are repeated if the client crashed before it showed them";
    LogIn();
    Send(MessageReceiveResultReward::New());
    EXPECT_EQ(bonusesOf(), 0u);
}

// A club is withdrawn from the season if its player hasn't logged in for seven days. The player can then join
// the season again.
TEST_F(ClientAndServer, AnAbsentClubLeavesTheSeason) {
    world.Command("know");
    LogIn();
    auto logInAfter = [&](const char* days) {
        Send(MessageReceiveResultReward::New());  // fetches last season's result, as the home screen does
        world.Command(days);
        return Send(MessageUserLogin::New({.uuid = "device-1"}))->ReceiveData();
    };
    auto entries = [&] { return Send(MessageGetSeasonList::New())->ReceiveData()->championship_users; };
    const auto before = entries();
    EXPECT_EQ(logInAfter("away 6")->interval_days, 6);
    LogIn();
    EXPECT_LT(logInAfter("away 6.9")->interval_days, 7) << "on the seventh day, but some hours too early";
    LogIn();
    EXPECT_EQ(entries().size(), before.size());
    EXPECT_EQ(logInAfter("away 8")->interval_days, 8);
    LogIn();
    EXPECT_EQ(entries().size(), before.size() - 1);
    const int season = before.back()->championship_season_id;
    auto again = Send(MessageJoinChampionship::New({.championship_season_id = season}))->ReceiveData();
    ASSERT_TRUE(again);
    EXPECT_EQ(again->championship_user->id, before.back()->id);
    EXPECT_EQ(entries().size(), before.size());
    world.Command("season leave");
    EXPECT_LT(logInAfter("away 20")->interval_days, 7);
}

// If a player is absent for a week, the club is withdrawn from the season, even if it has already played all
// league matches. Its reward and new division are reported after the season.
TEST_F(ClientAndServer, AbsentPlayersGetTheirResultsAfterTheSeason) {
    world.Command("know");
    LogIn();
    auto rewards = [&] { return Send(MessageReceiveResultReward::New())->ReceiveData()->result_rewards; };
    auto entries = [&] { return Send(MessageGetSeasonList::New())->ReceiveData()->championship_users; };
    world.Command("season 18");
    const auto entry = entries().back();
    world.Command("away 8");
    LogIn();
    EXPECT_TRUE(rewards().empty());
    EXPECT_NE(entries().back()->id, entry->id);
    world.Command("season next");
    const auto reported = rewards();
    ASSERT_EQ(reported.size(), 1u);
    EXPECT_EQ(reported[0]->championship_season_id, entry->championship_season_id);
    EXPECT_FALSE(reported[0]->user_presents_group_league.empty());
    EXPECT_EQ(entries().back()->next_division, entry->next_division);
    const auto profile = Send(MessageUserGetUserProfile::New({.user_id = player}))->ReceiveData();
    EXPECT_EQ(profile->division_rank, entry->next_division);
}

TEST_F(ClientAndServer, FootballerStatisticsIncludeMatchesPlayedBeforeTheLogin) {
    world.Command("know");
    LogIn();
    world.Command("season next");
    auto matchesPlayed = [&] {
        const auto footballers = Send(MessageUserGetUserFootballerList::New())->ReceiveData()->footballers;
        int sum = 0;
        for (const auto& footballer : footballers) sum += footballer->match_cnt;
        return sum;
    };
    const int before = matchesPlayed();
    world.Command("season 9");
    LogIn();
    EXPECT_GE(matchesPlayed(), before + 6 * 11);
}

TEST_F(ClientAndServer, PlayingPastMidnightCountsAsALogin) {
    world.Command("know");
    LogIn();
    world.Command("away 1");
    const auto missions = Send(MessageGetUserMissions::New())->ReceiveData()->user_daily_mission;
    const auto login = std::ranges::find(missions, 101, [](auto& mission) { return mission->mission_id; });
    ASSERT_NE(login, missions.end());
    EXPECT_EQ((*login)->state, 1);
}

// In a club's generated history, the ranking in each season must match the division in the next season. The
// current season has no ranking yet.
TEST_F(ClientAndServer, GeneratedHistoriesFollowTheRules) {
    world.Command("know");
    LogIn();
    auto seasons = Send(MessageGetChampionshipProfileList::New({.user_id = player}))->ReceiveData();
    ASSERT_GT(seasons->championship_profiles.size(), 5u);
    int division = 0, wins = 0;
    for (const auto& season : seasons->championship_profiles) {
        wins += season->win_num;
        EXPECT_EQ(season->division_rank, division) << season->championship_season_id;
        const int ranking = season->group_ranking.value_or(0);
        division = !division ? 1 : std::clamp(division + (ranking <= 4) - (ranking > 12), 1, 4);
    }
    EXPECT_FALSE(seasons->championship_profiles.back()->group_ranking);
    const auto profile = Send(MessageUserGetUserProfile::New({.user_id = player}))->ReceiveData();
    EXPECT_GE(profile->win, wins);
    EXPECT_LE(profile->win, wins + 4) << "cup matches count, too";

    // A club's profile shows a trophy for its rank in the league. League winners who reach the top four of
    // the cup get a trophy for their rank in the cup instead.
    const int season = seasons->championship_profiles.back()->championship_season_id - 1;
    const auto cup = Send(MessageGetTournamentResult::New({.championship_season_id = season}))->ReceiveData();
    for (const auto& club : cup->tournament_members) {
        if (!club->user_id) continue;
        const auto other = Send(MessageUserGetUserProfile::New({.user_id = club->user_id}))->ReceiveData();
        ASSERT_FALSE(other->recent_honors.empty());
        const auto& honour = *other->recent_honors[0];
        const int inLeague = club->group_ranking, inCup = club->tournament_ranking;
        EXPECT_EQ(honour.ranking, inLeague == 1 && inCup <= 4 ? inCup : inLeague) << club->user_id;
    }
}

// The command "season" can simulate rare events: with "forfeit", the opponent has forfeited the club's latest
// league match, and with "byes", some clubs skip the first round of the cup.
TEST_F(ClientAndServer, ASeasonIncludesForfeitsAndByes) {
    world.Command("know");
    LogIn();
    EXPECT_EQ(world.Command("season 17 forfeit"), "");
    const int season = Send(MessageGetSeasonList::New())->ReceiveData()->championship_seasons.back()->id;
    auto group = Send(MessageGetGroupMatchList::New({.championship_season_id = season}))->ReceiveData();
    EXPECT_EQ(group->championship_matches.back()->is_forfeited, 1);
    EXPECT_EQ(group->championship_matches.front()->is_forfeited, 0);
    EXPECT_EQ(std::ranges::count_if(group->match_members, [](auto& club) { return club->user_id == 0; }), 1);

    auto best = Send(MessageGetGroupResult::New({.championship_season_id = season}))->ReceiveData();
    ASSERT_EQ(best->best_eleven.size(), 11u);
    EXPECT_EQ(best->best_eleven[0]->id, best->mvp->id);
    EXPECT_EQ(std::ranges::count_if(best->best_eleven,
                                    [](auto& footballer) { return footballer->base_position == 4; }),
              1);
    ASSERT_FALSE(best->best_scorers.empty());
    for (const auto& scorer : best->best_scorers)
        EXPECT_EQ(scorer->goal_count, best->best_scorers[0]->goal_count);

    EXPECT_EQ(world.Command("season 20 byes"), "");
    auto cup = Send(MessageGetTournamentResult::New({.championship_season_id = season}))->ReceiveData();
    EXPECT_EQ(cup->tournament_members.size(), 11u);
    EXPECT_EQ(cup->championship_tournaments.size(), 3u + 4 + 2) << "three rounds are drawn";
    EXPECT_EQ(std::ranges::count_if(cup->tournament_members,
                                    [](auto& club) { return club->tournament_ranking == 0; }),
              4)
        << "eliminated clubs have a ranking immediately";
}

TEST_F(ClientAndServer, AccountsCanBeMovedToAnotherDevice) {
    auto account = boost::json::parse([] {
                       std::ifstream file("sample/deployment.json");
                       return std::string(std::istreambuf_iterator<char>(file), {});
                   }())
                       .at("sampleAccount");
    MessageUserChangeUser::MessageSendData transfer{
        .uuid = "device-1",
        .change_id = std::string(account.at("changeId").as_string()),
        .change_password = "guessed"};
    EXPECT_TRUE(Send(MessageUserChangeUser::New(transfer))->IsWrongInputValue);
    transfer.change_password = std::string(account.at("changePassword").as_string());
    auto reply = Send(MessageUserChangeUser::New(transfer));
    EXPECT_TRUE(reply->IsSuccess && !reply->IsWrongInputValue);
    LogIn();

    auto credentials = Send(MessageSetUserChangePass::New())->ReceiveData();
    transfer = {.uuid = "device-2",
                .change_id = credentials->change_id + " ",  // pasted with a space
                .change_password = credentials->change_password};
    EXPECT_EQ(Send(MessageUserChangeUser::New(transfer))->ResultCode, MessageResultCode::Success);
    EXPECT_TRUE(Send(MessageUserLogin::New({.uuid = "device-1"}))->IsNotFoundUser);
    EXPECT_EQ(Send(MessageUserLogin::New({.uuid = "device-2"}))->ReceiveData()->user->id, player);
    EXPECT_TRUE(Send(MessageUserChangeUser::New(transfer))->IsWrongInputValue)
        << "a transfer ID is valid only once";
}

// Tests the server's protocol with raw HTTP requests, without the client's message classes.
class RawServer : public testing::Test {
protected:
    RawServer() { Connect(world); }

    void Connect(const sample::SampleWorld& to) {
        auto settings = boost::json::parse(to.Settings());
        client = std::make_unique<httplib::Client>(
            std::string(settings.at("apiHosts").at("QVT_Production").as_string()));
        client->set_read_timeout(60);  // long enough for busy machines
    }

    // Returns the JSON reply or, if the request failed, an object that contains only the HTTP status.
    boost::json::object Post(const std::string& target, const std::string& body, const std::string& hash,
                             httplib::Headers headers = {}) {
        headers.emplace("X-Oxu-RequestHash", hash);
        auto reply = client->Post(target.c_str(), headers, body, "application/json");
        if (!reply || reply->status != 200) return {{"status", reply ? reply->status : noReply}};
        masterHash = reply->get_header_value("HTTP_X_OXU_MASTERDATAVERSIONHASH");
        return boost::json::parse(reply->body).as_object();
    }

    static constexpr int noReply = 999;  // stands for the HTTP status if there was no reply

    const std::string info =
        "/api/app/get_server_info?client_type=2&client_version=1.0.2&time_stamp=639343583330000000";
    const std::string infoBody = R"({"platform_type":2,"client_version":"1.0.2"})";
    const std::string infoHash = "a0e004e4d9e78e9637325b0320339220907cc2872aff4ad946feb00d34d4ead0";
    const std::string login =
        "/api/user/login?client_type=2&client_version=1.0.2&time_stamp=639343583330000000";
    const std::string loginBody =
        R"({"uuid":"5d4c9a52-0c1e-4b7e-9d0a-3f6f2b1c8e77","platform_type":2,"facebook_account":"","device_token":"","language_id":2})";
    const std::string loginHash = "072c7e9887535852acfcc4204c664d49944dd75b511ebe1db03c18a30b32157d";

    sample::SampleWorld world;
    std::unique_ptr<httplib::Client> client;
    std::string masterHash;
};

TEST_F(RawServer, FollowsTheProtocol) {
    auto reply = Post(info, infoBody, infoHash);
    EXPECT_EQ(reply.at("result_code"), 0);
    EXPECT_EQ(reply.at("release_version"), "1.0.2");
    EXPECT_TRUE(reply.at("hostname").as_string().starts_with("http://127.0.0.1:"));
    EXPECT_EQ(reply.at("time").as_string().size(), std::string("2026-12-23 03:30:00").size());
    EXPECT_FALSE(masterHash.empty());

    EXPECT_EQ(Post(info, infoBody, loginHash).at("result_code"), 3) << "a wrong hash";
    EXPECT_EQ(Post(login, loginBody, loginHash).at("result_code"), 105);
    world.Command("know");
    reply = Post(login, loginBody, loginHash);
    EXPECT_EQ(reply.at("result_code"), 0);
    EXPECT_EQ(reply.at("session_id").as_string().size(), 32u);
    const auto& user = reply.at("user").as_object();
    for (const char* key :
         {"id", "id_game", "name", "level", "exp", "login_day_total", "login_day_continue", "last_login_dt",
          "max_friend_count", "base_emblem_id", "equip_emblem_id", "base_uniform_id", "equip_uniform_id",
          "max_footballer_count", "add_inventory_count"})
        EXPECT_TRUE(user.contains(key)) << key;
    EXPECT_EQ(reply.at("login_bonuses").at(0).at("login_bonus_items").at(0).at(0).at("seq"), 1);
}

TEST_F(RawServer, LoadsTheWorldFromItsFile) {
    DeviceFolder folder;
    std::string file = folder.path / "world.json";
    auto logIn = [&](const char* command) {
        sample::SampleWorld savedWorld(file);
        savedWorld.Command(command);
        Connect(savedWorld);
        return Post(login, loginBody, loginHash);
    };
    auto before = logIn("know").at("user"), after = logIn("clear").at("user");
    for (const char* key : {"id", "id_game", "name", "exp", "login_day_total"})
        EXPECT_EQ(before.at(key), after.at(key));

    // If the save file is damaged, the server renames it and creates a new world.
    engine::WriteFile(file, AsBytes("{\"clubs\""));
    logIn("know");
    engine::WriteFile(file, AsBytes("{}"));
    logIn("know");
    std::filesystem::remove(file);
    std::filesystem::create_directory(file);
    EXPECT_EQ(logIn("know").at("result_code"), 0);
    for (const char* suffix : {".damaged", ".damaged2", ".damaged3"})
        EXPECT_TRUE(std::filesystem::exists(file + suffix)) << suffix;

    // If the save file can't be written, the server replies to requests with an error.
    sample::SampleWorld unsavableWorld("/proc/nowhere/world.json");
    unsavableWorld.Command("know");
    Connect(unsavableWorld);
    EXPECT_EQ(Post(login, loginBody, loginHash).at("status"), 507);
}

TEST_F(RawServer, ExecutesWorldCommands) {
    // Sends the sample server a test command, such as "maintenance", and logs in. Returns the result code of
    // the login, or the negated HTTP status if the login failed.
    auto code = [&](const char* command) {
        EXPECT_EQ(world.Command(command), "");
        auto reply = Post(login, loginBody, loginHash, {{"X-Oxu-MASTERDATAVERSIONHASH", masterHash}});
        return reply.contains("status") ? -reply.at("status").to_number<int>()
                                        : reply.at("result_code").to_number<int>();
    };
    EXPECT_EQ(code("know"), 0);
    EXPECT_EQ(code("answer user/login 202 once"), 202);
    EXPECT_EQ(code("maintenance"), 199);
    EXPECT_EQ(Post("/api/app/get_master_data", "{}", "").at("result_code"), 199);
    EXPECT_EQ(code("clear"), 0);
    EXPECT_EQ(code("ban 4"), 291);
    EXPECT_EQ(code("ban 0"), 0);
    EXPECT_EQ(code("fail * once"), -500);
    EXPECT_EQ(code("drop user/login once"), -noReply);
    EXPECT_EQ(code("raise m_config"), 109);
    EXPECT_EQ(code("forget"), 105) << "the previous reply contained the new hash";
    EXPECT_EQ(code("stop"), -noReply);
    EXPECT_EQ(code("start"), 105);
    EXPECT_TRUE(world.ClearRequestsIfReceived("user/login"));
    EXPECT_FALSE(world.ClearRequestsIfReceived("user/login"));
    for (const char* wrong :
         {"answer user/nothing 3", "answer user/login", "raise m_nothing", "ban 7", "dance"})
        EXPECT_NE(world.Command(wrong), "") << wrong;
}

// Checks that a JSON record contains a key for every field of its type, even for empty values.
void ExpectAllKeys(const RecordType& type, const boost::json::object& record, std::string_view where) {
    for (const auto& field : type.fields) {
        ASSERT_TRUE(record.contains(field.name)) << where << " lacks " << field.name;
        const boost::json::value& value = record.at(field.name);
        bool isList = dynamic_cast<const values::ListTypeBase*>(field.type) != nullptr;
        EXPECT_TRUE(!isList || value.is_array()) << field.name;
    }
}

TEST_F(RawServer, AnswersEveryRequest) {
    world.Command("know");
    auto loggedIn = Post(login, loginBody, loginHash);
    std::string session(loggedIn.at("session_id").as_string());
    std::string key(boost::json::parse(world.Settings()).at("requestKey").as_string());
    auto signAndPost = [&](std::string_view path, const std::string& body) {
        std::string target = "/api/" + std::string(path) + "?client_type=2";
        std::string text = target + " " + body + " " + session + " " + key;
        auto hash = EncryptUtility::CalcSha256(AsBytes(text));
        return Post(target, body, Utility::BytesToHexString(hash), {{"X-Oxu-SessionId", session}});
    };
    auto team = signAndPost("user/get_all_user_team", "{}").at("user_teams").at(1);
    auto season = signAndPost("championship/get_season_list", "{}")
                      .at("championship_seasons")
                      .as_array()
                      .back()
                      .at("id");
    auto match = signAndPost("championship/get_group_match_list",
                             boost::json::serialize(boost::json::object{{"championship_season_id", season}}))
                     .at("championship_matches")
                     .at(0)
                     .at("id");
    // Valid values for request fields, by name. All other fields keep their defaults.
    const boost::json::object validValues = {{"championship_season_id", season},
                                             {"match_id", match},
                                             {"type", 1},
                                             {"match_no", 14},
                                             {"user_id", loggedIn.at("user").at("id")},
                                             {"user_team_id", team.at("id")},
                                             {"team_id", team.at("id")},
                                             {"user_footballer_id", team.at("user_footballer1_id")},
                                             {"base_id", team.at("user_footballer1_id")},
                                             {"target_id", team.at("user_footballer1_id")},
                                             {"team_type", 1},
                                             {"team_set_id", 1},
                                             {"set_id", 2},
                                             {"item_id", 9001},
                                             {"equip_item_id", 1001},
                                             {"gacha_id", 4},
                                             {"gacha_campaign_id", 4},
                                             {"consume_item_id", 2},
                                             {"play_times", 1},
                                             {"category_id", 1},
                                             {"item_set_id", 102},
                                             {"num", 1},
                                             {"challenge_match_id", 1101},
                                             {"opponent_user_id", 103},
                                             {"partner_user_id", 108},
                                             {"search_type", 1},
                                             {"search_id", "Port Halvek"}};

    std::set<std::string> refused;
    for (const RequestInfo& request : AllRequests()) {
        if (request.path == "app/get_master_data") continue;
        boost::json::object body;
        if (request.sendType) body = JsonUtility::ToJson(*request.sendType, request.sendType->New().get());
        for (auto& [name, value] : body)
            if (const auto* validValue = validValues.if_contains(name)) value = *validValue;
        if (body.contains("assign_parameters"))
            body["assign_parameters"] = JsonUtility::ToJson(FootballerAssignParameter());
        auto reply = signAndPost(request.path, boost::json::serialize(body));
        ASSERT_TRUE(reply.contains("result_code")) << request.path << " " << boost::json::serialize(reply);
        EXPECT_TRUE(reply.at("time").is_string());
        if (reply.at("result_code") != 0)
            refused.insert(std::string(request.path));
        else if (request.receiveType)
            ExpectAllKeys(*request.receiveType, reply, request.path);
    }
    // Requests that can fail in this test, because they require a purchase, a running match, a second device
    // or more footballers.
    const std::set<std::string> allowed = {"championship/join_championship",
                                           "friend/respond_friend_request",
                                           "item/use_footballer_item",
                                           "match/finish_challenge_match",
                                           "match/finish_match",
                                           "match/get_game_result",
                                           "shop/purchase_at_app_store",
                                           "shop/purchase_at_google_play",
                                           "shop/purchase_premium_item",
                                           "user/change_user",
                                           "user/change_user_uniform",
                                           "user/exec_limit_break",
                                           "user/exec_reinforce",
                                           "user/login",
                                           "user/recover_user_footballer_stamina",
                                           "user/recover_user_vitality",
                                           "user/register_facebook",
                                           "user/register_user",
                                           "user/save_user_team"};
    for (const std::string& path : refused) EXPECT_TRUE(allowed.contains(path)) << path;
}

}  // namespace
