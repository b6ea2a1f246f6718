/*
 * Drives an in-process sample server over HTTP, either through the game's own message classes or
 * with raw signed requests, and compares the replies with the rules and formulas of the client.
 * Both fixtures move the clock to a fixed date, start a world and read the server's address from
 * the world's settings. The text commands of the world set up a situation (a result, a date, a
 * number of items), and then requests read or change the club that belongs to the current session.
 * A login must therefore come before requests for the player's club, and commands that prepare
 * something must come before the request that uses it. Several requests also acknowledge something
 * to the server, so their order in a test is part of what is tested.
 */
#include <gtest/gtest.h>
#include <httplib.h>

#include <boost/json.hpp>
#include <fstream>
#include <map>
#include <numeric>
#include <optional>
#include <set>

#include "engine/core/Register.h"
#include "engine/storage/File.h"
#include "engine/web/WebRequest.h"
#include "game/core/EncryptUtility.h"
#include "game/core/Signature.h"
#include "game/core/Utility.h"
#include "game/footballers/roster/SellFootballerDialogs.h"
#include "game/footballers/training/TrainingRules.h"
#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/masterdata/frame/MasterTableSet.h"
#include "game/net/AccountMessages.h"
#include "game/net/ChallengeTypes.h"
#include "game/net/ChampionshipMessages.h"
#include "game/net/FootballerMessages.h"
#include "game/net/FriendMessages.h"
#include "game/net/GachaMessages.h"
#include "game/net/JsonUtility.h"
#include "game/net/MatchMessages.h"
#include "game/net/NetworkManager.h"
#include "game/net/ProfileMessages.h"
#include "game/net/RecordType.h"
#include "game/net/RequestCatalogue.h"
#include "game/net/ShopMessages.h"
#include "game/net/club/MatchTeam.h"
#include "game/ui/screens/SceneBase.h"
#include "sample/SampleWorld.h"
#include "sample/server/World.h"
#include "tests/game/core/GameFixture.h"
#include "tests/sample/server/FixedDate.h"
#include "tests/sample/tables/SampleTables.h"

using namespace game;
using sample::ItemId;

namespace {

// An empty screen for the client to run in. The fixture's scene refers to it by its class name in
// a text, so the class has to be registered, and a new name must also be entered there.
struct ServerTestScreen : SceneBase {
    BOOST_DESCRIBE_CLASS(ServerTestScreen, (SceneBase), (), (), ())
};
REGISTER_COMPONENT(ServerTestScreen)

int DivideRoundedUp(int dividend, int divisor) { return (dividend + divisor - 1) / divisor; }

// Uses the client's message classes to send requests to the sample server.
class ClientAndServer : public GameFixture {
protected:
    // Connects the client to the world. The settings are loaded before the scene starts, so the
    // client already knows the server's address when its first frame runs.
    ClientAndServer() {
        std::string file = device.path / "deployment.json";
        // The temporary stream is destroyed at the end of this statement, which closes the file. A
        // named stream could still hold text in its buffer when the next line reads the file.
        std::ofstream(file) << world.Settings();
        DeploymentSettings::Load(file);

        // The scene consists of one object with one component and no field values.
        files["Scenes/Title"] = R"([{ "name": "Screen", "ServerTestScreen": {} }])";
        engine::World::LoadScene("Title");
        Run(2);
    }

    // Runs a command of SampleWorld::Command.
    void Command(const std::string& line) { EXPECT_EQ(world.Command(line), "") << line; }

    // Sends a request. The returned message contains the outcome. If the game opens an error dialog instead,
    // the test ends.
    template <class M>
    std::shared_ptr<M> Send(std::shared_ptr<M> message) {
        // The request runs as a routine of the game, so frames must pass until it ends. The wait
        // also stops when a dialog opens, because a routine that waits for the player to close the
        // dialog would not end by itself.
        auto sending = GameManager::Instance()->StartRoutine(message->Send());
        RunUntil([&] { return !sending.IsRunning() || !Dialog::DialogObjects.empty(); });
        if (sending.IsRunning()) {
            const std::string path(FindRequest(*message)->path);
            // An exception is used because the ASSERT macros of GoogleTest can only be used in
            // functions that return void. GoogleTest reports the exception as a failure, and the
            // message names the path of the request.
            throw std::runtime_error(path + " has failed: " + NetworkManager::LastError());
        }
        return message;
    }
    // Sends a request, and returns the data of the reply, or null if the server has refused the request.
    template <class M>
    auto ReplyTo(std::shared_ptr<M> message) {
        // Many callers dereference the result directly, which presumes that the server accepts the
        // request. A test that expects a refusal should call Send and look at the flags of the
        // message, or compare this result with null.
        return Send(message)->ReceiveData();
    }

    // Opens a session for the club of a device and stores its ID in the GameManager, from where
    // later requests take it. Another call replaces the session, so it also stands for a restart
    // of the client. The parameter hides the fixture's member of the same name, which is the
    // folder of the simulated device.
    void LogIn(const std::string& device = "device-1") {
        auto login = Send(MessageUserLogin::New({.uuid = device}));
        // A failed ASSERT leaves this function but not the test. The session and the player's ID
        // then keep their earlier values, and the following requests of the test are likely to
        // fail too.
        ASSERT_TRUE(login->IsSuccess && !login->IsNotFoundUser);
        GameManager::Instance()->SessionID = login->ReceiveData()->session_id;
        player = login->ReceiveData()->user->id;
    }
    // Logs in to the sample club, which has already played a season.
    void LogInToSampleClub() {
        // The command makes the server recognise the device. Without it, a login is answered with
        // "user not found" unless the test has registered a club first.
        Command("know");
        LogIn();
    }

    // The following functions request data of the player's club.
    auto Points() { return ReplyTo(MessageUserGetUserPoint::New())->user_point; }
    // Cash is stored in game_point. The fields with "cash" in their names, cash_point_paid and
    // cash_point_free, hold the coins instead, so the two are easily confused.
    int Cash() { return Points()->game_point; }
    auto Footballers() { return ReplyTo(MessageUserGetUserFootballerList::New())->footballers; }
    // Returns how many of an item are listed in a reply.
    static int CountOf(int itemId, const auto& reply) {
        // Adds up the rows with this item, and returns 0 if there are none. Replies list the
        // number owned after a request, not the change, so tests compare the result with an
        // earlier count. A club with 3 tickets that gets another one is listed with 4.
        int count = 0;
        for (const auto& item : reply->user_items)
            if (item->item_id == itemId) count += item->num;
        return count;
    }
    // Asks the server for the current inventory, whereas CountOf evaluates a reply that a test
    // already has. Use this one if the reply of the request under test doesn't list the items.
    int CountOwned(int itemId) { return CountOf(itemId, ReplyTo(MessageUserGetUserItem::New())); }
    auto ReceivedFriendRequests() {
        constexpr int received = static_cast<int>(MessageGetFriendRequests::RequestType::Receive);
        return ReplyTo(MessageGetFriendRequests::New({.request_type = received}))->user_friends;
    }
    // Returns an editable copy of the squad for one type of match.
    std::shared_ptr<MatchTeam> SquadFor(TeamType type) {
        // Copies each squad of the type over the previous one, so the last squad in the reply
        // remains. When a test has added a second championship squad, this returns the new one. If
        // there is no squad of the type, the result is an empty MatchTeam. Changes to the copy
        // reach the server only through Save.
        auto squad = std::make_shared<MatchTeam>();
        const auto saved = ReplyTo(MessageUserGetAllUserTeam::New())->user_teams;
        for (const auto& team : saved)
            if (team->team_type == static_cast<int>(type)) squad->CopyFromUserTeam(*team);
        return squad;
    }
    // Returns the message instead of the reply, because tests of refused squads need flags such as
    // IsIncludeSameFootballer, which belong to the message.
    auto Save(const std::shared_ptr<MatchTeam>& squad) {
        return Send(MessageUserSaveUserTeam::New({.team_id = squad->id, .team = squad}));
    }
    // Removes a reserve from the championship squad, because its members can't be sold, and returns him.
    std::shared_ptr<UserFootballer> RemoveReserve() {
        // The footballer stays in the club and in the squads for other types of matches, which the
        // test about replacing a sold footballer relies on. The value 0 marks the slot as empty.
        const auto squad = SquadFor(TeamType::Championship);
        const int id = std::exchange(squad->user_footballer_bench7_id, 0);
        EXPECT_TRUE(Save(squad)->ReceiveData());
        const auto footballers = Footballers();
        // The list is requested after the squad was saved, and the result shares ownership of its
        // entry, so it remains valid when the list is gone. There is no check for a missing ID:
        // the slot must have been occupied before.
        return *std::ranges::find(footballers, id, [](auto& footballer) { return footballer->id; });
    }
    auto Sell(int footballer) {
        return ReplyTo(MessageUserSellUserFootballer::New({.user_footballer_ids = {footballer}}));
    }

    // Returns how often the events have happened that a mission requires.
    int MissionProgress(int id) {
        // Daily missions and permanent ones are in separate lists and count in different fields.
        // The result 0 can mean that nothing has happened yet or that the mission isn't listed at
        // all, so a test should also expect a number greater than 0 at some point.
        const auto missions = ReplyTo(MessageGetUserMissions::New());
        for (const auto& mission : missions->user_daily_mission)
            if (mission->mission_id == id) return mission->progress_count;
        for (const auto& mission : missions->user_mission)
            if (mission->mission_id == id) return mission->conditional_count;
        return 0;
    }

    // Returns the ID of a randomly chosen club.
    int RequestEventOpponent() {
        // The request names the player's own club, and the random flag makes the server choose
        // another one. The reply contains a squad of that club, whose user_id tells which club it
        // is.
        return ReplyTo(MessageUserGetUserTeam::New({.user_id = player,
                                                    .team_type = static_cast<int>(TeamType::Event),
                                                    .team_set_id = 1,
                                                    .random_flag = true}))
            ->user_team->user_id;
    }
    // Plays a match in challenge mode, with the given result from the point of view of the player's club.
    auto PlayChallenge(int match, const std::string& result) {
        // Starts a match, sets its result and finishes it. The start must succeed, because its
        // reply is used without a check: the match has to be unlocked, and the club needs enough
        // vitality. Tests that play many matches therefore raise the vitality first. The two IDs
        // from the start reply tell the server which match is being finished.
        const auto started =
            ReplyTo(MessageStartChallengeMatch::New({.challenge_match_id = match, .team_set_id = 1}));
        // The result can contain further options of the command. For example, "1-0 seed 3" results
        // in the command "match 1-0 seed 3". The command comes before the finishing request, whose
        // reply contains the score.
        Command("match " + result);
        return ReplyTo(
            MessageFinishChallengeMatch::New({.user_challenge_status_id = started->user_challenge_status_id,
                                              .transaction_id = started->transaction_id}));
    }

    // The following functions request data of the championship. Seasons are identified by their IDs.
    int CurrentSeason() { return ReplyTo(MessageGetSeasonList::New())->championship_seasons.back()->id; }
    // Returns the entries of the player's club, one for each season. The last one is the latest.
    auto SeasonEntries() { return ReplyTo(MessageGetSeasonList::New())->championship_users; }
    // Besides the matches, the reply contains their schedule, the clubs that take part in them and
    // the squads chosen for single matches, so tests usually keep the whole reply.
    auto LeagueMatches(int season) {
        return ReplyTo(MessageGetGroupMatchList::New({.championship_season_id = season}));
    }
    auto LeagueTable(int season) {
        return ReplyTo(MessageGetGroupMemberList::New({.championship_season_id = season}))->group_members;
    }
    // Asks for the cup in which the player's club took part. The request identifies a cup by the
    // season, the division and the rank in the league, so the club's own entry for the season must
    // be found first. The club must have such an entry, as a missing one isn't handled.
    auto Cup(int season) {
        const auto entries = SeasonEntries();
        const auto& entry = **std::ranges::find(entries, season, &ChampionshipUser::championship_season_id);
        return ReplyTo(MessageGetTournamentResult::New({.championship_season_id = season,
                                                        .division = entry.division_rank,
                                                        .group_ranking = entry.group_ranking}));
    }
    using MatchType = MessageGetTeamInfo::CSMatchType;
    // The ID of a match is sent together with its type. Without a second argument, the ID is taken
    // as that of a league match, so cup matches have to pass MatchType::Tournament.
    auto ReplayOf(int match, MatchType type = MatchType::GroupLeague) {
        return ReplyTo(
            MessageChampionshipGetMatchInfo::New({.type = static_cast<int>(type), .match_id = match}));
    }
    // This request isn't a plain query. It also tells the server that the home screen has shown
    // the login bonuses, after which they are no longer repeated. Tests about bonuses must take
    // care where they call it.
    auto SeasonRewards() { return ReplyTo(MessageReceiveResultReward::New())->result_rewards; }
    auto ProfileOf(int club) { return ReplyTo(MessageUserGetUserProfile::New({.user_id = club})); }
    // The seasons are in chronological order, so back() is the latest one. For a club that takes
    // part in the current season, this is the unfinished season.
    auto HistoryOf(int club) {
        return ReplyTo(MessageGetChampionshipProfileList::New({.user_id = club}))->championship_profiles;
    }

    // Recruits a single footballer for 50 coins.
    const MessagePlayGacha::MessageSendData recruitForCoins{
        .gacha_id = 2, .consume_item_id = ItemId::Coins, .play_times = 1, .gacha_campaign_id = 2};

    // Members are destroyed in reverse order, so the clock returns to the real time only after the
    // world has ended.
    FixedDate date;  // must start before the world does
    sample::SampleWorld world;
    int player = 0;  // ID of the player's club, known after the login
};

// The lambda registers the same device each time, so the attempts depend on each other: if one of
// the first three had created a club in spite of its bad name, the fourth would be refused. After
// the registration, the test checks what a new club starts with.
TEST_F(ClientAndServer, ANewPlayerCanRegisterAndLogIn) {
    // These are not the first items of their kinds, so a server that ignored the choice and handed
    // out the first emblem and kit would fail the check of the club's items.
    constexpr int emblem = ItemId::FirstEmblem + 2, kit = ItemId::FirstKit + 3;
    EXPECT_TRUE(Send(MessageUserLogin::New({.uuid = "device-1"}))->IsNotFoundUser);

    auto registerClub = [&](const char* name) {
        return Send(MessageUserRegisterUser::New(
            {.uuid = "device-1", .name = name, .emblem_id = emblem, .uniform_id = kit}));
    };
    EXPECT_TRUE(registerClub("Port Halvek")->IsRegisteredSameName);
    EXPECT_TRUE(registerClub("Cheaters")->IsNGWordIsUsedByClubNameChange);
    // U+3000 is the ideographic space. A check that only knows the ASCII space would accept this
    // name.
    EXPECT_TRUE(registerClub(" \u3000")->IsNGWordIsUsedByClubNameChange) << "a name that consists of spaces";
    // The space at the end is accepted but not stored: the profile is later expected to contain
    // "Lantern FC".
    const auto registered = registerClub("Lantern FC ");
    EXPECT_TRUE(registered->IsSuccess);
    EXPECT_EQ(registered->ResultCode, MessageResultCode::Success);
    // By now, both the device and the name are in use. The flag that is checked is the one for an
    // existing club.
    EXPECT_TRUE(registerClub("Lantern FC ")->IsAlreadyExist);

    LogIn();
    EXPECT_EQ(ReplyTo(MessageUserGetUser::New({.user_id = player}))->user->name, "Lantern FC");

    const auto footballers = Footballers();
    EXPECT_EQ(footballers.size(), 18u);
    std::set<int> items;
    const auto ownedItems = ReplyTo(MessageUserGetUserItem::New())->user_items;
    for (const auto& item : ownedItems) items.insert(item->item_id);
    EXPECT_TRUE(items.contains(emblem) && items.contains(kit));
    const auto squads = ReplyTo(MessageUserGetAllUserTeam::New())->user_teams;
    // The following lines access the first squad by its index, so the test must stop here if there
    // is none.
    ASSERT_EQ(squads.size(), 3u);
    // The first squad is filled in the order of the list: the first footballer takes the first
    // slot, and the eleventh, with index 10, is the goalkeeper.
    EXPECT_EQ(squads[0]->user_footballer1_id, footballers[0]->id);
    EXPECT_EQ(squads[0]->user_footballer_gk_id, footballers[10]->id);

    EXPECT_EQ(ReplyTo(MessageGetNewPresentNum::New())->num, 1) << "a welcome present";
    const auto home = ReplyTo(MessageGetHomeInfo::New({.language_id = 2}));
    EXPECT_EQ(home->user_info_list->next_challenge_match->challenge_match_id, 1101);
    EXPECT_GT(home->user_info_list->opponent_ovr, 400);
    EXPECT_FALSE(home->home_banners.empty());
}

// The squad is saved without any change. This is enough for the mission, which counts the request
// and not the differences.
TEST_F(ClientAndServer, SavingASquadCountsForAMission) {
    constexpr int saveSquad = 2;
    Send(MessageUserRegisterUser::New({.uuid = "device-1", .name = "Lantern FC"}));
    LogIn();
    EXPECT_EQ(MissionProgress(saveSquad), 0);
    ASSERT_TRUE(Save(SquadFor(TeamType::Championship))->IsSuccess);
    EXPECT_EQ(MissionProgress(saveSquad), 1);
}

// The command makes the server execute the next registration but withhold its reply. The client
// can't distinguish this from a server that received nothing. The second attempt proves that the
// club was created, because it is refused. With "once", this second reply arrives normally.
TEST_F(ClientAndServer, RequestsTakeEffectEvenIfTheirRepliesAreLost) {
    const MessageUserRegisterUser::MessageSendData club{.uuid = "device-1", .name = "Lantern FC"};
    Command("lose user/register_user once");
    auto lost = MessageUserRegisterUser::New(club);
    lost->OnMessageFinished = [](Message&) { return true; };  // prevents an error dialog

    EXPECT_FALSE(Send(lost)->IsSuccessConvertJsonToObject);
    EXPECT_EQ(lost->ErrorType, MessageErrorType::Connect);
    EXPECT_TRUE(Send(MessageUserRegisterUser::New(club))->IsAlreadyExist);
}

TEST_F(ClientAndServer, TrainingUsesUpFootballersAndMoney) {
    constexpr int dailyTraining = 105;  // a mission
    LogInToSampleClub();
    const auto footballers = Footballers();
    const int cash = Cash();
    // These are references into the list requested above. The list isn't updated by later replies,
    // so base->exp remains the experience before the training, with which the result can be
    // compared.
    const auto &base = footballers[0], &material = footballers[17];
    auto train = [&] {
        return Send(MessageUserExecReinforce::New({.base_id = base->id, .target_ids = {material->id}}));
    };

    // Members of the championship squad can't be used up to train another footballer.
    EXPECT_TRUE(train()->IsAlreadyExist);

    // The footballer with index 17 is the one on the last place of the bench. Emptying this slot
    // makes him available, so the same request that has just been refused now succeeds.
    const auto squad = SquadFor(TeamType::Championship);
    squad->user_footballer_bench7_id = 0;
    const auto saving = Save(squad);
    ASSERT_TRUE(saving->IsSuccess);
    EXPECT_EQ(saving->ReceiveData()->user_team->user_footballer_bench7_id, 0);

    const auto result = train()->ReceiveData();
    ASSERT_TRUE(result);
    // The reply lists the trained footballer first and then the one who was used up. The latter is
    // no longer in the club, but is still reported with a flag that tells the client why he is
    // gone.
    ASSERT_EQ(result->user_footballers.size(), 2u);
    EXPECT_GT(result->user_footballers[0]->exp, base->exp);
    EXPECT_EQ(result->user_footballers[1]->delete_stat, UserFootballer::DeleteFlag::ComposeDelete);
    EXPECT_LT(result->user_point->game_point, cash);
    EXPECT_EQ(Footballers().size(), footballers.size() - 1);
    EXPECT_EQ(MissionProgress(dailyTraining), 1);
    Command("away 1");
    EXPECT_EQ(MissionProgress(dailyTraining), 0) << "the mission restarts every day";
}

// A footballer gains at least the experience that the training screen predicts. A random bonus may add 50 %
// or 100 %.
TEST_F(ClientAndServer, TrainingResultsMatchTheirPrediction) {
    using Footballer = std::shared_ptr<UserFootballer>;
    // The predictions are calculated on the client's side and need master tables. The lookup scope
    // makes these tables available until the end of the test. They are declared first so that they
    // are destroyed after the scope that refers to them.
    sample::World tables;
    MasterTableSet::LookupScope lookupScope(tables.Tables());
    LogInToSampleClub();
    Command("have 1 9000");  // coins for the recruitments
    auto recruit = [&] {
        // The command determines the card that the next draw brings, so all footballers in this
        // test have the same card. It has to be repeated for each draw.
        Command("recruit 10291");
        const Footballer recruited = ReplyTo(MessagePlayGacha::New(recruitForCoins))->user_footballer.at(0);
        EXPECT_TRUE(recruited->new_flag);
        return recruited;
    };
    // Raises the level limit of a footballer by using up another one, and compares the reply with
    // the client's formulas. These are applied to `base` as it was before the request, since the
    // price and the gauge depend on that state. The second argument of GetPrice is false here and
    // true for a training. The result is the footballer as the server returns him, with the new
    // limit.
    auto breakLimit = [&](const Footballer& base, const Footballer& material) {
        const int cashBefore = Cash();
        const auto reply =
            ReplyTo(MessageUserExecLimitBreak::New({.base_id = base->id, .target_ids = {material->id}}));
        EXPECT_EQ(reply->user_point->game_point, cashBefore - TrainingRules::GetPrice(*base, false));
        // The gain depends on the footballer who is used up. It is added to the stars of the other
        // one, and the same number must lead to the level limit that the gauge of the client
        // shows.
        const int gained = TrainingRules::GetAcquisitionPtsValue({material});
        EXPECT_EQ(reply->user_footballers[0]->star_num, *base->star_num + gained);
        EXPECT_EQ(TrainingRules::LevelCap(*reply->user_footballers[0]),
                  TrainingRules::LimitBreakGauge(*base, gained).level);
        return reply->user_footballers[0];
    };

    // C++ doesn't define which of the two recruitments runs first, but this makes no difference,
    // as both bring the same card.
    const Footballer improved = breakLimit(recruit(), recruit());
    // The footballer who is used up here has already been improved himself, so this call also
    // covers the gain from such a footballer.
    const Footballer base = breakLimit(recruit(), improved);
    // The amount is read before another recruitment. This is possible because a recruitment costs
    // coins, while the training is paid for with cash.
    const int cashBefore = Cash();
    const Footballer material = recruit();
    Command("seed 4");  // the training is a great success
    const auto reply =
        ReplyTo(MessageUserExecReinforce::New({.base_id = base->id, .target_ids = {material->id}}));
    EXPECT_EQ(reply->user_point->game_point, cashBefore - TrainingRules::GetPrice(*base, true));

    const Footballer trained = reply->user_footballers[0];
    const int predictedExp = static_cast<int>(TrainingRules::GetAcquisitionEXPValue(*base, {material}));
    EXPECT_EQ(reply->success_result, 2);
    // The result of a training is a number of halves. With a predicted experience of 300, the
    // result 0 adds nothing, 1 adds 300 * 1 / 2 = 150 and 2 adds 300 * 2 / 2 = 300. The
    // multiplication comes first, because 1 / 2 would be 0 in integers.
    const int bonusExp = predictedExp * reply->success_result / 2;
    EXPECT_EQ(trained->exp, base->exp + predictedExp + bonusExp);

    // Without a rise in level, the comparisons below would only show that nothing has changed.
    // AtLevel calculates on the client's side what the footballer gains up to the level that the
    // server has reported.
    ASSERT_GT(trained->level, base->level);
    const UserFootballer expected = base->AtLevel(trained->level);
    EXPECT_EQ(trained->bonus_point, expected.bonus_point);
    EXPECT_EQ(trained->GetFieldPlayerParameters(), expected.GetFieldPlayerParameters());
}

TEST_F(ClientAndServer, AssignedAbilityPointsAddUp) {
    LogInToSampleClub();
    const auto footballers = Footballers();
    // Two requests with five points in total follow, so the test takes the footballer with the
    // most unassigned points. Missing values count as 0 in the comparison.
    const auto footballer =
        *std::ranges::max_element(footballers, {}, [](auto& f) { return f->bonus_point.value_or(0); });
    std::shared_ptr<UserFootballer> improved;
    // The requests assign 1 + 2 and 1 + 1 points. In total, passing must rise by 2 and shooting by
    // 3. If the second request replaced the first instead of adding to it, both would have risen
    // by only 1.
    for (int shootingPoints : {2, 1}) {
        const FootballerAssignParameter points{.pas_point = 1, .sho_point = shootingPoints};
        improved = ReplyTo(MessageUserAssignUserFootballerParameters::New(
                               {.user_footballer_id = footballer->id, .assign_parameters = Clone(points)}))
                       ->user_footballer;
    }
    EXPECT_EQ(improved->pas_point, footballer->pas_point.value_or(0) + 2);
    EXPECT_EQ(improved->sho_point, footballer->sho_point.value_or(0) + 3);
    // One point is stored as 100, so the five assigned points reduce the remaining ones by 500.
    EXPECT_EQ(improved->bonus_point, *footballer->bonus_point - 500) << "in hundredths of a point";
}

TEST_F(ClientAndServer, EveryTicketCanBeUsedForADraw) {
    LogInToSampleClub();
    // Collects the items that the server accepts as payment in any of the draws. The test only
    // looks at this list and doesn't use up a ticket.
    std::set<int> acceptedItems;
    const auto draws = ReplyTo(MessageGetGachaList::New());
    for (const auto& cost : draws->gacha_cost_list) acceptedItems.insert(cost->item_id);

    for (int ticket : {ItemId::Ticket, ItemId::GoldenTicket, ItemId::NightTicket})
        EXPECT_TRUE(acceptedItems.contains(ticket)) << ticket;
}

// Matches cost energy and earn cash. If cash bought energy, players would never have to wait for it.
TEST_F(ClientAndServer, CashDoesntBuyEnergy) {
    constexpr int townTrials = 4, bootRoom = 7;
    LogInToSampleClub();
    for (int draw : {townTrials, bootRoom}) {
        const auto prizes = ReplyTo(MessageGetGachaDropInfo::New({.gacha_id = draw}));
        // The type of each prize is compared, not its ID, so the test also fails if another item
        // that restores vitality is added to the prizes.
        for (const auto& prize : prizes->gacha_item_list)
            EXPECT_NE(sample::TypeOf(prize->obj_id), sample::ItemType::UserVitalityRecoverItem);
    }
}

// Without a ticket, the client offers the price with the highest priority.
TEST_F(ClientAndServer, TheGoldenDrawCostsCoinsWithoutATicket) {
    constexpr int goldenDraw = 5;
    LogInToSampleClub();
    const auto draws = ReplyTo(MessageGetGachaList::New());
    // Finds the cost with the highest priority, in the way the client does. With the priorities 1,
    // 3 and 2, the loop takes the first, replaces it by the second and skips the third. Of equal
    // priorities, the first one wins. A priority of 0 or less is never chosen, and offeredItem
    // remains 0 if there is no other.
    int highestPriority = 0, offeredItem = 0;
    for (const auto& cost : draws->gacha_cost_list) {
        if (cost->cost_group_id != goldenDraw || cost->priority <= highestPriority) continue;
        highestPriority = cost->priority;
        offeredItem = cost->item_id;
    }
    EXPECT_EQ(offeredItem, ItemId::Coins);
}

// The first recruitment is free and brings ten different footballers. If the client repeats the request
// because the reply was lost, it receives the same footballers again. Later recruitments must be paid for.
TEST_F(ClientAndServer, TheFirstDrawIsFreeOnlyOnce) {
    LogInToSampleClub();
    const MessagePlayGacha::MessageSendData firstDraw{
        .gacha_id = 101, .consume_item_id = ItemId::Ticket, .play_times = 1, .gacha_campaign_id = 1};
    // Returns the cards in the order of the reply. The order matters for the comparison of the
    // repeated draw, which must bring exactly the same list.
    auto cardsIn = [](const auto& reply) {
        std::vector<int> ids;
        for (const auto& result : reply->gacha_result_list) ids.push_back(result->obj_id);
        return ids;
    };

    const auto first = ReplyTo(MessagePlayGacha::New(firstDraw));
    const auto again = ReplyTo(MessagePlayGacha::New(firstDraw));
    ASSERT_TRUE(first && again);
    const std::vector<int> cards = cardsIn(first);
    // A set drops duplicates, so its size is 10 only if ten different cards were drawn.
    EXPECT_EQ(std::set(cards.begin(), cards.end()).size(), 10u);
    EXPECT_EQ(cardsIn(again), cards);
    EXPECT_EQ(again->user_items.size(), first->user_items.size());

    // The repeated reply applies to the free draw. This draw is a different one, which must bring
    // the card set by the command and be paid for.
    Command("recruit 3001");
    const auto paid = ReplyTo(MessagePlayGacha::New(recruitForCoins));
    ASSERT_TRUE(paid);
    EXPECT_EQ(cardsIn(paid), std::vector{3001});
    // The sample club had 350 coins.
    EXPECT_EQ(paid->user_point->cash_point_paid + paid->user_point->cash_point_free, 350 - 50);
}

// A new club can rely on a star among its first signings, and gets none of its footballers again.
TEST_F(ClientAndServer, TheFirstSigningsMakeANewClubStronger) {
    // Draws are random, so a single club could get a star by luck. Twenty clubs make it very
    // unlikely that the test passes without a rule that ensures it. Each club needs its own device
    // and name, because neither can be registered twice.
    for (int club = 0; club < 20; ++club) {
        const std::string name = "Lantern " + std::to_string(club);
        Send(MessageUserRegisterUser::New({.uuid = name, .name = name}));
        LogIn(name);
        std::set<int> cards;
        for (const auto& footballer : Footballers()) cards.insert(footballer->footballer_id);
        // Counts different cards rather than footballers, as the comparison below works with the
        // size of the set.
        const std::size_t ownedCards = cards.size();

        const auto draw = ReplyTo(MessagePlayGacha::New(
            {.gacha_id = 101, .consume_item_id = ItemId::Ticket, .play_times = 1, .gacha_campaign_id = 1}));
        int mostStars = 0;
        for (const auto& result : draw->gacha_result_list) {
            cards.insert(result->obj_id);
            mostStars = std::max(mostStars, result->rarity);
        }
        // The set grows by ten only if the drawn cards differ from each other and from those that
        // the club already had. A single duplicate would leave it one smaller.
        EXPECT_EQ(cards.size(), ownedCards + 10);
        EXPECT_GE(mostStars, 4);
    }
}

TEST_F(ClientAndServer, RecruitingAchievesADailyMission) {
    LogInToSampleClub();
    ASSERT_TRUE(ReplyTo(MessagePlayGacha::New(recruitForCoins)));

    constexpr int recruitmentMission = 106, achieved = 1;
    const auto missions = ReplyTo(MessageGetUserMissions::New())->user_daily_mission;
    const auto mission =
        std::ranges::find(missions, recruitmentMission, [](auto& mission) { return mission->mission_id; });
    // The iterator is dereferenced in the next line, so the test must stop if the mission is
    // missing.
    ASSERT_NE(mission, missions.end());
    EXPECT_EQ((*mission)->state, achieved);
}

TEST_F(ClientAndServer, SomeDrawsBringATicketAndAnotherFootballer) {
    LogInToSampleClub();
    Command("have 1 500");
    const int ticketsBefore = CountOwned(ItemId::Ticket);
    const auto reply = ReplyTo(MessagePlayGacha::New(
        {.gacha_id = 102, .consume_item_id = ItemId::Coins, .play_times = 1, .gacha_campaign_id = 2}));
    ASSERT_TRUE(reply);
    // The reply contains the number of tickets after the draw, so it is compared with the earlier
    // number plus one.
    EXPECT_EQ(CountOf(ItemId::Ticket, reply), ticketsBefore + 1);
    // The extra footballer joins the club but isn't among the results of the draw. This is why the
    // list of footballers is longer by one than the list of results.
    EXPECT_EQ(reply->user_footballer.size(), reply->gacha_result_list.size() + 1);

    constexpr int recruitTenTimes = 9;  // a mission
    EXPECT_EQ(MissionProgress(recruitTenTimes), 10) << "each footballer in the draw counts";
}

TEST_F(ClientAndServer, FootballersWithoutAPlaceInTheClubBecomePresents) {
    LogInToSampleClub();
    // With a single place left or less, the next footballer is delivered as a present. The
    // following command makes his card known, so that the present can be recognised by it.
    Command("have places 1");  // the club can't hold any more footballers
    Command("recruit 10291");
    const auto presents = ReplyTo(MessagePlayGacha::New(recruitForCoins))->footballers_user_presents;
    ASSERT_EQ(presents.size(), 1u);
    EXPECT_EQ(presents[0]->obj_id, 10291);
}

// The server credits a store receipt only once, and only to the club that paid, even if another club sends
// it.
TEST_F(ClientAndServer, AReceiptIsCreditedOnce) {
    using enum PurchaseState::State;
    LogInToSampleClub();
    const std::string storeKey = DeploymentSettings::GetString("storeKey");
    auto receiptOf = [&](const char* order) {
        // The purchase happened a minute ago. The store counts in milliseconds, whereas the
        // server's clock counts in seconds, hence the factor 1000. The payload names the club that
        // has paid, such as "club300" for the ID 300, so the server can recognise it whoever sends
        // the receipt. The signature covers this exact text, so a receipt is created once and then
        // passed on unchanged.
        return boost::json::serialize(
            boost::json::object{{"orderId", order},
                                {"productId", "coins_330"},
                                {"purchaseTime", (sample::Now() - 60) * 1000},
                                {"developerPayload", "club" + std::to_string(player)}});
    };
    auto coins = [&] {
        const auto points = Points();
        return std::pair(points->cash_point_paid, points->cash_point_free);
    };
    // Returns the message, since a receipt with a wrong signature is reported by a flag of the
    // message.
    auto redeem = [&](const std::string& receipt, const std::string& signature) {
        return Send(MessageShopPurchaseAtGooglePlay::New({.receipt = receipt, .signature = signature}));
    };
    auto redeemSigned = [&](const std::string& receipt) {
        // Used for receipts whose signature is valid. The server accepts such requests even if it
        // doesn't credit anything, and explains the outcome in the state of the purchase. The pack
        // is reported in each case.
        const auto state =
            redeem(receipt, Signature::Sign(receipt, storeKey))->ReceiveData()->purchase_states[0];
        EXPECT_EQ(state->id, "2");  // the pack of 330 coins, with 30 free coins
        return state->state;
    };
    const auto packs = ReplyTo(MessageShopGetPremiumItemList::New())->premium_items;
    EXPECT_EQ(std::pair(packs.at(1)->quantity, packs[1]->free_quantity), std::pair(330, 30));
    const auto [paidCoins, freeCoins] = coins();
    const std::string first = receiptOf("A-1"), second = receiptOf("A-2");

    // Three signatures that must fail: an empty one, one made with another key, and one made with
    // the right key for a different receipt. The last one shows that a signature is only valid for
    // its own text. The number of coins must not have changed afterwards.
    EXPECT_TRUE(redeem(first, "")->InvalidReceiptInfoGoogleStore);
    EXPECT_TRUE(redeem(first, Signature::Sign(first, Signature::NewKey()))->InvalidReceiptInfoGoogleStore);
    EXPECT_TRUE(redeem(first, Signature::Sign(second, storeKey))->InvalidReceiptInfoGoogleStore);
    EXPECT_EQ(coins(), std::pair(paidCoins, freeCoins));

    EXPECT_EQ(redeemSigned(first), SuccessBuy);
    // The same receipt again. The expected total below contains 330 and 30 coins only once.
    EXPECT_EQ(redeemSigned(first), AllreadyBought);
    EXPECT_EQ(coins(), std::pair(paidCoins + 330, freeCoins + 30));

    Command("sale -1");  // ends the sale; earlier payments still earn its bonus coins
    const std::string otherSession = ReplyTo(MessageUserLogin::New({.uuid = "device-2"}))->session_id;
    // Continues with another club's session and keeps the own one for later. The ID in `player`
    // stays the same, and the receipt was created before, so it still names the first club.
    const auto ownSession = std::exchange(GameManager::Instance()->SessionID, otherSession);
    const auto otherCoins = coins();
    // Although the other club sends the receipt and is told that it belongs to someone else, the
    // club that has paid receives the coins. This becomes visible when the first session is
    // restored: together with the first receipt, it has gained 2 * 330 and 2 * 30.
    EXPECT_EQ(redeemSigned(second), ReceiptOtherUser);
    EXPECT_EQ(coins(), otherCoins);
    GameManager::Instance()->SessionID = ownSession;
    EXPECT_EQ(coins(), std::pair(paidCoins + 2 * 330, freeCoins + 2 * 30));
}

// Items that exceed the maximum number a club can own are delivered to the present box.
TEST_F(ClientAndServer, PurchasesAreLimitedByStockAndMoney) {
    // Pages of the shop, and the item sets they offer. A club can buy five packs of ten drinks a day.
    constexpr int recoveryPage = 1, tenDrinks = 101, oneDrink = 102;
    constexpr int eventPage = 101, eventTicket = 1001;
    constexpr int ticketsOfOtherPage = 201;
    constexpr int delivered = 0, sentToPresentBox = 1;
    // Must differ from 0, which is the stock of an item that is offered but sold out.
    static constexpr int notOffered = -2;
    LogInToSampleClub();
    auto buy = [&](int page, int set, int count) {
        return Send(MessageShopBuyShopItem::New({.category_id = page, .item_set_id = set, .num = count}));
    };
    // Searches all pages in a reply. It accepts both the reply to a purchase and that of the
    // shop's list, because both contain the pages.
    auto stockOf = [](int set, const auto& reply) {
        for (const auto& page : reply->category_list)
            for (const auto& item : page->item_list)
                if (item->id == set) return item->now_stock;
        return notOffered;
    };

    // Three refusals for different reasons: the item set belongs to another page, the club can't
    // pay for 99 drinks, and six packs are more than a day's stock of five. None of them may
    // reduce the stock, which the calculation with 5 - 2 below confirms.
    EXPECT_TRUE(buy(recoveryPage, ticketsOfOtherPage, 1)->INVALID_MASTER_DATA);
    EXPECT_TRUE(buy(recoveryPage, oneDrink, 99)->NOT_ENOUGH_POINT);
    EXPECT_TRUE(buy(recoveryPage, tenDrinks, 6)->OVER_BUY_LIMIT_COUNT);

    auto coinsOf = [](const UserPoint& points) { return points.cash_point_free + points.cash_point_paid; };
    const int coinsBefore = coinsOf(*Points());
    const auto firstPurchase = buy(recoveryPage, tenDrinks, 2)->ReceiveData();
    // The price is taken from the reply, so the test doesn't depend on the price in the tables.
    // Two packs must cost exactly twice as much as one.
    for (const auto& item : firstPurchase->category_list.at(0)->item_list)
        if (item->id == tenDrinks)
            EXPECT_EQ(coinsOf(*firstPurchase->user_point), coinsBefore - 2 * item->cost_value);
    EXPECT_EQ(stockOf(tenDrinks, firstPurchase), 5 - 2);
    EXPECT_EQ(firstPurchase->state, delivered);

    Command("have 3001 9995");  // drinks, of which a club can own 9999
    // With 9995 drinks, ten more would exceed the maximum of 9999 by six. The club is filled up to
    // the maximum, and the state reports that something has gone to the present box.
    const auto overflow = buy(recoveryPage, tenDrinks, 1)->ReceiveData();
    EXPECT_EQ(overflow->state, sentToPresentBox);
    EXPECT_EQ(std::ranges::count_if(overflow->user_items, [](auto& item) { return item->num == 9999; }), 1);

    const auto eventPurchase = buy(eventPage, eventTicket, 1)->ReceiveData();
    EXPECT_EQ(stockOf(eventTicket, eventPurchase), 4) << "the reply contains the event's shop";

    // The stock has gone down from 5 to 3 and then to 2, so these two packs use it up. The club
    // already owns 9999 drinks and can't take any of the 20, which is why the newest present
    // contains all of them.
    const auto lastPurchase = buy(recoveryPage, tenDrinks, 2)->ReceiveData();
    EXPECT_EQ(stockOf(tenDrinks, lastPurchase), 0);
    using PresentFilter = MessageItemGetPresentList::MessageSendData;
    // With the newest present first, front() is the one from the last purchase and not the one
    // from the purchase before.
    const auto presents = ReplyTo(MessageItemGetPresentList::New(
        {.state = PresentFilter::PresentState::Unopened, .page = 1, .order = PresentFilter::SortOrder::New}));
    EXPECT_EQ(presents->item_list.front()->obj_count, 20) << "two packs of ten";
    // Makes room for the present. After it is opened, the club must own 7 + 20 = 27 drinks, and
    // the item must be marked as new.
    Command("have 3001 7");
    const auto opened = ReplyTo(MessageItemGetPresent::New({.ids = {presents->item_list.front()->id}}));
    EXPECT_EQ(std::ranges::count_if(opened->user_items,
                                    [](auto& item) {
                                        return item->item_id == ItemId::Drink && item->num == 7 + 20 &&
                                               item->new_flag == UserItem::NewFlag::After;
                                    }),
              1);

    Command("away 1");
    EXPECT_EQ(stockOf(tenDrinks, ReplyTo(MessageShopGetItemShopList::New())), 5) << "a new day's offer";
    Command("sale -1");
    EXPECT_TRUE(buy(recoveryPage, tenDrinks, 1)->OUT_OF_SALES_PERIOD);
    // After the end of the sale, the item set disappears from the shop. This differs from the
    // sold-out state above, in which it was still listed with a stock of 0.
    EXPECT_EQ(stockOf(tenDrinks, ReplyTo(MessageShopGetItemShopList::New())), notOffered);
}

TEST_F(ClientAndServer, ASecondTeamTalkExtendsTheFirst) {
    LogInToSampleClub();
    const auto footballers = Footballers();
    const List<int> ids = {footballers[0]->id};
    // Uses an item on the first footballer and returns when its effect ends, in seconds. Each call
    // uses up an item and changes this date, so the order of the calls matters.
    auto endAfter = [&](int item) {
        const auto reply =
            ReplyTo(MessageUseFootballerItem::New({.user_footballer_ids = ids, .item_id = item}));
        return sample::ParseDate(reply->user_footballers.at(0)->vital_boost_dt);
    };
    // The two variables are initialised one after the other, so the second talk is given after the
    // first.
    const std::int64_t firstEnd = endAfter(ItemId::TeamTalk), secondEnd = endAfter(ItemId::TeamTalk);
    // If a second talk restarted the effect instead of extending it, both dates would be almost
    // the same. They must be at least a day apart.
    EXPECT_GE(secondEnd, firstEnd + sample::secondsPerDay);
    // Compares what each talk adds: the captain's talk must move the end further than the second
    // team talk did.
    EXPECT_GT(endAfter(ItemId::CaptainsTalk) - secondEnd, secondEnd - firstEnd) << "it has a longer effect";
}

TEST_F(ClientAndServer, ATeamTalkCanMotivateSeveralFootballers) {
    LogInToSampleClub();
    const auto footballers = Footballers();
    // A single request with one item applies to both footballers, and the reply has to contain
    // both of them.
    const auto talk = ReplyTo(MessageUseFootballerItem::New(
        {.user_footballer_ids = {footballers[0]->id, footballers[1]->id}, .item_id = ItemId::TeamTalk}));
    ASSERT_EQ(talk->user_footballers.size(), 2u);
    for (const auto& footballer : talk->user_footballers) EXPECT_FALSE(footballer->vital_boost_dt.empty());
}

TEST_F(ClientAndServer, PresentsCanBeFiltered) {
    using Filter = MessageItemGetPresentList::MessageSendData;
    // The sample club has three presents: cash, and drinks and a footballer that expire.
    LogInToSampleClub();
    const struct {
        // Cash counts neither as an item nor as a footballer, so it isn't found with OnlyItem but
        // with OnlyOhter.
        Filter::ObjType type;
        Filter::ExpirationState expiry;
        std::vector<int> expected;  // from the newest to the oldest
    } cases[] = {
        {Filter::ObjType::All, Filter::ExpirationState::All, {10291, ItemId::Drink, ItemId::Cash}},
        {Filter::ObjType::All, Filter::ExpirationState::Have, {10291, ItemId::Drink}},
        {Filter::ObjType::All, Filter::ExpirationState::No, {ItemId::Cash}},
        {Filter::ObjType::OnlyItem, Filter::ExpirationState::All, {ItemId::Drink}},
        {Filter::ObjType::OnlyFootballer, Filter::ExpirationState::All, {10291}},
        {Filter::ObjType::OnlyOhter, Filter::ExpirationState::All, {ItemId::Cash}},
    };
    for (const auto& row : cases) {
        const auto reply = ReplyTo(MessageItemGetPresentList::New({.obj_type = row.type,
                                                                   .state = Filter::PresentState::Unopened,
                                                                   .expire_date_state = row.expiry,
                                                                   .page = 1,
                                                                   .order = Filter::SortOrder::New}));
        std::vector<int> contents;
        // The ID of the content is an item's ID or the card of a footballer, depending on the kind
        // of present. The IDs are different in this sample, so one list can hold both.
        for (const auto& present : reply->item_list) contents.push_back(present->obj_id);
        EXPECT_EQ(contents, row.expected);
    }
}

// Recovering stamina or vitality costs exactly the number of items or coins that the client displays.
TEST_F(ClientAndServer, StaminaRecoveryCostsWhatTheClientShows) {
    LogInToSampleClub();
    // The first ID is an empty slot, so the request for the whole squad also shows that the server
    // skips it.
    List<int> ids = {0};  // 0 means an empty slot on the bench
    int drinksNeeded = 0;
    const auto footballers = Footballers();
    for (const auto& footballer : footballers) {
        const int maximum = footballer->GetStaminaMax();
        // A drink restores 30 % of the maximum, rounded up. With a maximum of 105, this is (3150 +
        // 99) / 100 = 32. A footballer who lacks 40 then needs (40 + 31) / 32 = 2 drinks, and one
        // who lacks nothing needs 31 / 32 = 0.
        const int restoredPerDrink = DivideRoundedUp(maximum * 30, 100);
        ids.push_back(footballer->id);
        drinksNeeded += DivideRoundedUp(maximum - *footballer->stamina, restoredPerDrink);
    }
    // At least one footballer must be tired, or the recovery would have nothing to do.
    ASSERT_GT(drinksNeeded, 0);

    // A single drink restores 30 %.
    const auto tired = std::ranges::min_element(footballers, {}, [](auto& f) { return *f->stamina; });
    Command("have 3001 2");
    const auto refreshed = ReplyTo(
        MessageUseFootballerItem::New({.user_footballer_ids = {(*tired)->id}, .item_id = ItemId::Drink}));
    ASSERT_TRUE(refreshed);
    // The expected value isn't limited to the maximum. It is right as long as the footballer with
    // the least stamina lacks at least 30 %, which is what the choice of this footballer aims at.
    const int restoredStamina = DivideRoundedUp((*tired)->GetStaminaMax() * 30, 100);
    EXPECT_EQ(refreshed->user_footballers.at(0)->stamina, *(*tired)->stamina + restoredStamina);
    EXPECT_EQ(CountOf(ItemId::Drink, refreshed), 1);
    // The drink has restored a full portion to this footballer, so he needs exactly one less. The
    // others haven't changed.
    drinksNeeded--;

    // The club gets one drink more than necessary. A single one must be left: none would mean that
    // the server charges more than the client shows, and two that it charges less.
    Command("have 3001 " + std::to_string(drinksNeeded + 1));
    const auto restored = ReplyTo(
        MessageRecoverUserFootballerStamina::New({.user_footballer_ids = ids, .item_id = ItemId::Drink}));
    ASSERT_TRUE(restored);
    for (const auto& footballer : restored->user_footballers) EXPECT_TRUE(footballer->IsStaminaMax());
    EXPECT_EQ(CountOf(ItemId::Drink, restored), 1);

    auto recoverVitality = [&] {
        // The ID 0 stands for no item, which makes the server take coins.
        constexpr int payWithCoins = 0;
        return Send(MessageUserRecoverUserVitality::New({.item_id = payWithCoins}));
    };
    Command("have vitality 5");
    Command("have 1 32");  // two coins more than the price
    const auto recovered = recoverVitality()->ReceiveData();
    ASSERT_TRUE(recovered);
    const UserPoint& points = *recovered->user_point;
    EXPECT_EQ(points.vitality, points.vitality_max);
    EXPECT_EQ(points.cash_point_free + points.cash_point_paid, 2);
    // The previous request has filled the vitality, so there is nothing to buy. The club couldn't
    // pay for it any more either, but the reply must name the full vitality as the reason.
    EXPECT_TRUE(recoverVitality()->IsMaxVitality);

    Command("have vitality 5");
    Command("have 9001 2");
    const auto eaten = ReplyTo(MessageUserRecoverUserVitality::New({.item_id = ItemId::EnergyBar}));
    EXPECT_EQ(CountOf(ItemId::EnergyBar, eaten), 1);

    Command("wait 1800");
    // Half an hour has passed without any request to recover. The value before is taken from the
    // reply about the energy bar.
    EXPECT_GT(Points()->vitality, eaten->user_point->vitality) << "vitality also recovers by itself";
}

// Requests that come too late or exceed a limit have their own result codes, so the client can explain the
// problem without leaving the screen.
TEST_F(ClientAndServer, LateRequestsHaveTheirOwnResultCodes) {
    LogInToSampleClub();

    Command("recruit end 0");
    EXPECT_TRUE(Send(MessagePlayGacha::New(recruitForCoins))->IsCampaignOver);

    // The club has extended its capacity 39 times. One more extension, the fortieth, is allowed,
    // and the next one exceeds the limit.
    Command("have extensions 39");
    EXPECT_FALSE(Send(MessageAddInventory::New())->IsOverLimit);
    EXPECT_TRUE(Send(MessageAddInventory::New())->IsOverLimit);
}

// The probabilities in a recruitment campaign must add up to 100 %. At most four of them can be greater than
// 0, because the client has no room to display more.
TEST_F(ClientAndServer, DrawRatesAddUpTo100Percent) {
    LogInToSampleClub();
    const auto campaigns = ReplyTo(MessageGetGachaList::New());
    for (const auto& draw : campaigns->gacha_master_list) {
        // The chances are separate fields of the record: one for items and seven numbered ones.
        // They are collected in an array so that they can be added and counted.
        const int chances[] = {draw->prob_item, draw->prob_1, draw->prob_2, draw->prob_3,
                               draw->prob_4,    draw->prob_5, draw->prob_6, draw->prob_7};
        EXPECT_EQ(std::accumulate(std::begin(chances), std::end(chances), 0), 100) << draw->id;
        EXPECT_LE(std::ranges::count_if(chances, [](int chance) { return chance > 0; }), 4) << draw->id;
    }
}

TEST_F(ClientAndServer, SellingAFootballerReturnsHisBoots) {
    sample::World tables;
    MasterTableSet::LookupScope lookupScope(tables.Tables());
    LogInToSampleClub();
    const int before = CountOwned(ItemId::NightBoots), cashBefore = Cash();
    // He is taken out of the championship squad first, as its members can't be sold. The copy was
    // made before he wears any boots of this test.
    const auto sold = RemoveReserve();

    constexpr int takeOff = 0, putOn = 1;
    // Changes what the footballer wears, and returns how many night boots are left in the
    // inventory, whichever boots were passed. Boots that are worn aren't counted there.
    auto bootsOwnedAfter = [&](int action, int boots) {
        Send(MessageSetUserFootballerEquipment::New(
            {.set_type = action, .target_id = sold->id, .item_id = boots}));
        return CountOwned(ItemId::NightBoots);
    };
    // Starting with n night boots, putting them on leaves n - 1, and taking them off brings back
    // n. After they are put on again, the change to other boots must also return them, so there
    // are n again without a separate request to take them off.
    EXPECT_EQ(bootsOwnedAfter(putOn, ItemId::NightBoots), before - 1);
    EXPECT_EQ(bootsOwnedAfter(takeOff, ItemId::NightBoots), before);
    EXPECT_EQ(bootsOwnedAfter(putOn, ItemId::NightBoots), before - 1);
    EXPECT_EQ(bootsOwnedAfter(putOn, ItemId::LamplighterBoots), before);
    EXPECT_EQ(bootsOwnedAfter(putOn, ItemId::NightBoots), before - 1);

    // The game warns the player before he takes off boots that are then lost, but not before the sale.
    Command("have 7023 1");
    // The club owns one pair of these boots, and now none is left in the inventory. The night
    // boots come back at the same time, as with the other change.
    EXPECT_EQ(bootsOwnedAfter(putOn, ItemId::TideBoots), before);
    const auto reply = Sell(sold->id);
    ASSERT_TRUE(reply);
    EXPECT_EQ(reply->user_point->game_point, cashBefore + SellFootballerInformation::GetSellPrice(*sold));
    // The boots he wore at the time of the sale are in the inventory again, so the player loses
    // nothing.
    EXPECT_EQ(CountOwned(ItemId::TideBoots), 1);
}

TEST_F(ClientAndServer, TheStrongestReserveReplacesASoldFootballer) {
    sample::World tables;
    MasterTableSet::LookupScope lookupScope(tables.Tables());
    LogInToSampleClub();
    const int sold = RemoveReserve()->id;
    const auto squad = SquadFor(TeamType::Challenge);
    // The reserve has only been removed from the championship squad. In the other squads he still
    // has his place on the bench.
    ASSERT_EQ(squad->user_footballer_bench7_id, sold);
    // Moves him from the bench to the first slot and makes him captain. The sale must then fill a
    // place in the starting eleven and also find a new captain.
    std::swap(squad->user_footballer1_id, squad->user_footballer_bench7_id);
    squad->user_footballer_captain_id = sold;
    ASSERT_TRUE(Save(squad)->IsSuccess);

    ASSERT_TRUE(Sell(sold));
    const auto changedSquad = SquadFor(TeamType::Challenge);
    EXPECT_NE(changedSquad->user_footballer1_id, sold);
    // The replacement takes over both the slot and the role of captain. An ID of a sold footballer
    // must not remain anywhere, which the next line also checks for the event squad.
    EXPECT_EQ(changedSquad->user_footballer_captain_id, changedSquad->user_footballer1_id);
    EXPECT_NE(SquadFor(TeamType::Event)->user_footballer_bench7_id, sold);

    const auto footballers = Footballers();
    const List<int> members = changedSquad->GetUserFootballerIDList();
    // Persons rather than footballers are compared, because a club can have several cards of one
    // person, and a squad can't contain two of them. Another card of a squad member could be
    // stronger but wouldn't be allowed as a replacement.
    std::set<int> squadPersons;
    std::map<int, int> powers;  // of the outfield players, by ID
    for (const auto& other : footballers) {
        if (std::ranges::count(members, other->id)) squadPersons.insert(other->GetPersonId());
        if (other->GetBasePosition() != FootballerPositionType::Gk)
            powers[other->id] = other->GetTotalPower(FootballerGridPositionType::None);
    }
    // Goalkeepers have no entry in the map. The index operator creates one with the value 0 for
    // them, so they pass the comparison and don't count as stronger outfield players.
    for (const auto& other : footballers)
        if (!squadPersons.contains(other->GetPersonId()))
            EXPECT_LE(powers[other->id], powers[changedSquad->user_footballer1_id]) << other->id;
}

TEST_F(ClientAndServer, TheMuseumStillShowsSoldFootballers) {
    LogInToSampleClub();
    const auto sold = RemoveReserve();
    ASSERT_TRUE(Sell(sold->id));
    // The entries are compared by the card, not by the ID of the footballer, which no longer
    // exists after the sale.
    const auto known = ReplyTo(MessageGetUserFootballerHistory::New())->user_footballer_histories;
    EXPECT_TRUE(
        std::ranges::count(known, sold->footballer_id, [](auto& entry) { return entry->footballer_id; }));
}

TEST_F(ClientAndServer, FootballersCanBeLocked) {
    LogInToSampleClub();
    // Locks the footballer and then unlocks him. The list is requested again after each step, so
    // the state is the one that the server has stored.
    for (int isLocked : {1, 0}) {
        const int id = Footballers()[0]->id;
        Send(MessageSetLockStateUserFootballer::New({.user_footballer_id = id, .lock_state = isLocked}));
        EXPECT_EQ(Footballers()[0]->lock_flag == UserFootballer::LockFlag::On, isLocked == 1);
    }
}

TEST_F(ClientAndServer, MutualRequestsMakeAFriendship) {
    constexpr int friends = static_cast<int>(MessageGetFriends::StateType::Friends);
    LogInToSampleClub();
    const auto requests = ReceivedFriendRequests();
    ASSERT_FALSE(requests.empty());
    // This club has already sent a request to the player. A request in the opposite direction acts
    // as an answer, so no separate acceptance is necessary.
    const int club = requests[0]->user_id;
    constexpr int fiveFriends = 12;  // a mission
    const int friendsBefore = MissionProgress(fiveFriends);

    const auto reply = ReplyTo(MessageRequestFriend::New({.partner_user_id = club}));
    ASSERT_TRUE(reply);
    // The list contains the other friends too, so only the entry of this club is checked. The
    // progress of the mission confirms that the number of friends has risen by one.
    for (const auto& entry : reply->user_friends)
        if (entry->user_id == club) EXPECT_EQ(entry->friend_state, friends);
    EXPECT_EQ(MissionProgress(fiveFriends), friendsBefore + 1);
}

// After an answer, the server lists the other requests that the club has received, but not those it has sent.
TEST_F(ClientAndServer, AnswersToFriendRequestsReturnTheRemainingOnes) {
    constexpr int anotherClub = 101, deny = static_cast<int>(MessageRespondFriendRequest::ResponsType::Dany);
    LogInToSampleClub();
    // Denies the single request that must be waiting, and returns the reply with those that
    // remain. The first call makes room for the request that arrives an hour later.
    auto denyRequest = [&] {
        const auto requests = ReceivedFriendRequests();
        EXPECT_EQ(requests.size(), 1u);
        return ReplyTo(MessageRespondFriendRequest::New(
            {.partner_user_id = requests.at(0)->user_id, .response_type = deny}));
    };
    ASSERT_TRUE(denyRequest());
    Command("wait 3600");  // until the next request arrives

    // The player's own request is now waiting for an answer. It has to be absent from the reply to
    // the second denial, and the list there must be empty.
    ASSERT_TRUE(ReplyTo(MessageRequestFriend::New({.partner_user_id = anotherClub})));
    const auto friends = ReplyTo(MessageGetFriends::New())->user_friends;
    for (const auto& entry : friends) EXPECT_NE(entry->user_id, anotherClub) << "it hasn't answered yet";
    const auto remaining = denyRequest();
    ASSERT_TRUE(remaining);
    EXPECT_TRUE(remaining->user_friends.empty());
}

TEST_F(ClientAndServer, SearchResultsOmitTheOwnClub) {
    LogInToSampleClub();
    constexpr int byName = static_cast<int>(MessageSearchUser::SearchType::ClubName);
    const Text ownName = ReplyTo(MessageUserGetUser::New({.user_id = player}))->user->name;
    // No other club has this name. A search without any result is answered with a refusal, so the
    // reply is null and not an empty list.
    EXPECT_FALSE(ReplyTo(MessageSearchUser::New({.search_type = byName, .search_id = ownName})));
}

TEST_F(ClientAndServer, ProfilesShowTheSelectedEmblemKitAndMessage) {
    constexpr int emblem = ItemId::FirstEmblem + 2, kit = ItemId::FirstKit + 3;
    LogInToSampleClub();
    Send(MessageChangeUserEmblem::New({.equip_item_id = emblem}));
    Send(MessageChangeUserUniform::New({.equip_item_id = kit}));
    Send(MessageChangeUserMessage::New({.message = "We play at night."}));
    // The refused message must leave the previous one in place, which the profile below shows.
    EXPECT_TRUE(Send(MessageChangeUserMessage::New({.message = "Cheaters"}))->IsNgWord);

    const auto profile = ProfileOf(player);
    EXPECT_EQ(profile->equip_emblem_id, emblem);
    EXPECT_EQ(profile->equip_uniform_id, kit);
    EXPECT_EQ(profile->message, "We play at night.");
}

// The list of friends shows the same data about a club as the club's profile.
TEST_F(ClientAndServer, ProfilesAgreeWithTheListOfFriends) {
    LogInToSampleClub();
    const auto friends = ReplyTo(MessageGetFriends::New())->user_profiles;
    ASSERT_GT(friends.size(), 1u);
    for (const auto& entry : friends) {
        SCOPED_TRACE(entry->user_id);
        // Requests the same type of record by another route, so the texts of both records can be
        // compared as a whole. The reply of the profile screen has a different type, and its
        // fields are therefore compared one by one.
        const auto found = ReplyTo(MessageUserGetUserProfileList::New({.user_ids = {entry->user_id}}));
        EXPECT_EQ(ToString(*found->user_profiles.at(0)), ToString(*entry));
        const auto profile = ProfileOf(entry->user_id);
        EXPECT_EQ(profile->name, entry->name);
        EXPECT_EQ(profile->id_game, entry->id_game);
        EXPECT_EQ(profile->level, entry->level);
        EXPECT_EQ(profile->equip_emblem_id, entry->equip_emblem_id);
        EXPECT_EQ(profile->message, entry->message);
        EXPECT_GT(entry->ovr, 0);
        EXPECT_EQ(profile->last_login_date, entry->last_login_date);
        EXPECT_EQ(profile->division_rank, entry->division_rank);
        EXPECT_EQ(profile->friend_state, static_cast<int>(MessageGetFriends::StateType::Friends));

        const auto& footballers = profile->user_footballer_list;
        EXPECT_EQ(profile->total_footballer_count, std::ssize(footballers));
        // The squad refers to the captain by the ID of the footballer, whereas the list of friends
        // contains his card. The footballer must be looked up in between.
        const auto captain = std::ranges::find(footballers, profile->user_team->user_footballer_captain_id,
                                               [](auto& footballer) { return footballer->id; });
        ASSERT_NE(captain, footballers.end());
        EXPECT_EQ((*captain)->footballer_id, entry->captain_footballer_id);
    }
}

TEST_F(ClientAndServer, AMatchIsChargedAndRewardedOnlyOnce) {
    constexpr int matchId = 4103, nextMatchId = 4104;
    LogInToSampleClub();
    const int initialVitality = Points()->vitality;
    // Returns the state of a challenge match, or nothing if the match isn't unlocked.
    auto stateOf = [](int id, const auto& reply) -> std::optional<ServerClearState> {
        for (const auto& match : reply->user_challenge_matches)
            if (match->challenge_match_id == id) return static_cast<ServerClearState>(match->state);
        return std::nullopt;
    };
    auto start = [&] {
        return ReplyTo(MessageStartChallengeMatch::New({.challenge_match_id = matchId, .team_set_id = 1}));
    };
    const auto matches = ReplyTo(MessageGetUserChallengeMode::New());
    EXPECT_EQ(stateOf(matchId, matches), ServerClearState::New);
    // The list omits locked matches instead of giving them a state of their own.
    EXPECT_EQ(stateOf(nextMatchId, matches), std::nullopt);

    auto started = start();
    ASSERT_TRUE(started);
    // The price is measured rather than taken from the tables, so the calculations below stay
    // right if it changes.
    const int cost = initialVitality - started->user_point->vitality;
    EXPECT_GT(cost, 0);
    // If the client repeats the request to start a match because the reply was lost, the server doesn't
    // charge vitality again.
    const auto startedAgain = start();
    EXPECT_EQ(startedAgain->user_point->vitality, initialVitality - cost);
    // The same transaction ID shows that the server returned to the running match and didn't start
    // a second one.
    EXPECT_EQ(startedAgain->transaction_id, started->transaction_id);

    // The lambda refers to the variable `started`, not to its present value. When the variable is
    // assigned a new match below, the same lambda finishes that match.
    auto finish = [&] {
        return ReplyTo(
            MessageFinishChallengeMatch::New({.user_challenge_status_id = started->user_challenge_status_id,
                                              .transaction_id = started->transaction_id}));
    };
    Command("match 2-1");
    const auto victory = finish();
    ASSERT_TRUE(victory);
    EXPECT_EQ(victory->match_result->user_score, 2);
    EXPECT_EQ(victory->match_result->opponent_user_score, 1);
    const auto& result = *victory->match_result;
    // The result names its best and worst footballer by their cards, while the most valuable one
    // is given by the ID of the footballer. This is why the ratings are stored by card here, but
    // the check below compares the other ID.
    std::map<int, float> ratings;  // of the club's footballers, by card
    for (const auto& player : result.is_home ? victory->home_players : victory->away_players)
        ratings[player->user_footballer->footballer_id] = player->rating;
    EXPECT_GT(ratings.at(result.good_footballer_id), ratings.at(result.bad_footballer_id));
    // The most valuable footballer can belong to either club. Exactly one member of his team may
    // have the mark, and it must be the one whom the result names.
    const auto& bestTeam = result.is_mom_home_team ? victory->home_players : victory->away_players;
    EXPECT_EQ(std::ranges::count_if(bestTeam,
                                    [&](auto& player) {
                                        return player->is_mom &&
                                               player->user_footballer->id == result.mon_user_footballer_id;
                                    }),
              1);
    EXPECT_EQ(stateOf(matchId, victory), ServerClearState::Cleared);
    EXPECT_EQ(stateOf(nextMatchId, victory), ServerClearState::New) << "the victory unlocks the next match";

    // The match has already been finished, so this request must return the same result and the
    // same amounts. If the reward were paid again, the points would differ.
    const auto repeatedReply = finish();
    ASSERT_TRUE(repeatedReply);
    EXPECT_EQ(ToString(*repeatedReply->user_point), ToString(*victory->user_point));
    EXPECT_EQ(repeatedReply->key_scenes.size(), victory->key_scenes.size());

    // The result screen requests the statistics again later. They must agree with the reply that
    // ended the match, as the player can compare the two.
    const auto statistics =
        ReplyTo(MessageGetGameResult::New({.user_match_status_id = started->user_challenge_status_id}));
    ASSERT_TRUE(statistics);
    // The last entry contains the final score, and the first one the score at half-time.
    EXPECT_EQ(statistics->half_game_results.back()->home_team_score,
              victory->half_game_results.back()->home_team_score);
    ASSERT_EQ(statistics->home_players.size(), victory->home_players.size());
    // Puts the compared fields into one tuple. The texts of the records aren't compared, so a new
    // field has to be added here if it is to be checked.
    auto valuesOf = [](const auto& player) {
        return std::tuple(player->shoot_count, player->foul_count, player->yellow_card_count,
                          player->is_red_card, player->rating, player->scene_count, player->is_mom,
                          player->changed_from_user_footballer_id);
    };
    for (std::size_t i = 0; i < statistics->home_players.size(); i++)
        EXPECT_EQ(valuesOf(statistics->home_players[i]), valuesOf(victory->home_players[i])) << i;
    // The statistics list the footballers in the order of the slots, so the first one must be the
    // footballer in the first slot of the squad.
    EXPECT_EQ(statistics->home_players[0]->user_footballer->id, statistics->home_team->user_footballer1_id);
    EXPECT_EQ(statistics->away_players[0]->user_footballer->id, statistics->away_team->user_footballer1_id);

    // A draw earns 70 % of the reward for a victory.
    const int victoryReward = victory->user_point->game_point - started->user_point->game_point;
    started = start();
    EXPECT_EQ(started->user_point->vitality, initialVitality - 2 * cost) << "a new match";
    Command("match 1-1");
    const int drawReward = finish()->user_point->game_point - started->user_point->game_point;
    EXPECT_EQ(drawReward, DivideRoundedUp(victoryReward * 70, 100));

    // The vitality spent on an unfinished match is refunded when another match starts or at the next login.
    started = start();
    // If v is the vitality before the unfinished match, that match has reduced it to v - c, with
    // the cost c. Starting an event match returns c, and starting the challenge match again takes
    // it once more, so the value is v - c as before. The login then refunds the last match, too,
    // which results in v.
    ASSERT_TRUE(Send(MessageStartMatch::New({.match_type = 1, .match_id = 1, .opponent_user_id = 308})));
    EXPECT_EQ(start()->user_point->vitality, started->user_point->vitality);
    LogIn();
    EXPECT_EQ(Points()->vitality, started->user_point->vitality + cost);
}

// A match that has been started but not played costs nothing if the game, and with it the server, ends.
TEST_F(ClientAndServer, AnUnfinishedMatchIsNotChargedAfterARestart) {
    // Holds the running server. Replacing its content destroys the old server before the new one
    // is created from the same file, as a restart of the game does.
    std::optional<sample::SampleWorld> savedWorld;
    auto vitalityAfterRestart = [&] {
        savedWorld.emplace(device.path / "world.json");
        savedWorld->Command("know");
        const auto settings = boost::json::parse(savedWorld->Settings());
        // The client has already loaded the address of the fixture's world. It must be redirected
        // to each new server, and a new login is necessary for a session there.
        GameManager::Instance()->HostName = settings.at("apiHosts").at("QVT_Production").as_string();
        LogIn();
        return Points()->vitality;
    };
    const int initialVitality = vitalityAfterRestart();
    const auto match =
        ReplyTo(MessageStartChallengeMatch::New({.challenge_match_id = 4103, .team_set_id = 1}));
    ASSERT_TRUE(match);
    EXPECT_LT(match->user_point->vitality, initialVitality);
    // The first line shows that the running server had charged for the match. After the restart,
    // the charge must be gone. The value can be higher than before, because vitality also recovers
    // with time.
    EXPECT_GE(vitalityAfterRestart(), initialVitality);
}

// A victory brings the rewards that the list of matches shows in advance, and counts for the daily missions.
TEST_F(ClientAndServer, VictoriesBringTheAnnouncedRewards) {
    constexpr int matchId = 4103;
    constexpr int playMatches = 102, spendVitality = 103, winMatches = 203;  // restart daily
    sample::World tables;
    MasterTableSet::LookupScope lookupScope(tables.Tables());
    // The rewards that the client would display, read from its own copy of the tables. The
    // server's payment is compared with them.
    const auto announced = ChallengeMatchDatabase::Get(matchId);
    LogInToSampleClub();
    const int played = MissionProgress(playMatches), won = MissionProgress(winMatches);
    const int exp = ReplyTo(MessageUserGetUser::New({.user_id = player}))->user->exp, cash = Cash();
    const auto footballers = Footballers();

    const auto victory = PlayChallenge(matchId, "1-0");
    EXPECT_EQ(victory->user->exp, exp + announced.UserExp);
    EXPECT_EQ(victory->user_point->game_point, cash + announced.Cache);
    // Only footballers who took part gain experience, so the reply must list as many as the
    // line-up marks as participants. Those who stayed on the bench aren't included.
    const auto appearances =
        std::ranges::count_if(victory->home_players, [](auto& player) { return player->is_participated; });
    EXPECT_EQ(std::ssize(victory->user_footballers), appearances);
    // The reply contains the new values, and the list from before the match the old ones. They are
    // matched by ID, since the two lists differ in length.
    for (const auto& trained : victory->user_footballers)
        for (const auto& footballer : footballers)
            if (footballer->id == trained->id) EXPECT_EQ(trained->exp, footballer->exp + announced.Exp);

    EXPECT_EQ(MissionProgress(playMatches), played + 1);
    EXPECT_EQ(MissionProgress(winMatches), won + 1);
    // This mission counts the vitality that was spent, not the matches. There is no earlier value
    // to add, because the club hasn't spent any on this day.
    EXPECT_EQ(MissionProgress(spendVitality), announced.ActionPoint);
}

TEST_F(ClientAndServer, DrawsAndDefeatsBringExperienceButNotTheNextMatch) {
    constexpr int firstMatch = 4103, nextMatch = 4104;
    sample::World tables;
    MasterTableSet::LookupScope lookupScope(tables.Tables());
    const auto next = ChallengeMatchDatabase::Get(nextMatch);
    LogInToSampleClub();
    // The victory unlocks the match that is then drawn and lost. The variable holds the club's
    // state after the previous match, and is updated in each pass so that only the gain from the
    // latest match is measured.
    std::shared_ptr<UserData> club = PlayChallenge(firstMatch, "1-0")->user;
    for (const auto& [result, percent] : {std::pair("0-0", 70), std::pair("0-1", 50)}) {
        // In the first pass, this confirms that the victory has unlocked the match. In the second
        // pass, it shows that the draw hasn't unlocked the one after it.
        EXPECT_EQ(
            ReplyTo(MessageGetHomeInfo::New())->user_info_list->next_challenge_match->challenge_match_id,
            nextMatch);
        const auto played = PlayChallenge(nextMatch, result);
        // The percentage is rounded up. With 15 points for a victory, a draw brings (1050 + 99) /
        // 100 = 11 and a defeat (750 + 99) / 100 = 8.
        EXPECT_EQ(played->user->exp - club->exp, DivideRoundedUp(next.UserExp * percent, 100)) << result;
        club = played->user;
        const auto& bestTeam =
            played->match_result->is_mom_home_team ? played->home_players : played->away_players;
        EXPECT_TRUE(std::ranges::any_of(bestTeam, [](auto& player) { return player->is_mom; })) << result;
    }
}

TEST_F(ClientAndServer, BonusTasksDependOnTheResult) {
    LogInToSampleClub();
    // The rows below play seven matches, each of which costs vitality.
    Command("have vitality 200");
    const struct {
        int match;
        const char* result;
        // One number per task, in the order given in the comments: 1 if it has been achieved. A
        // 3-2, for example, is a victory with three goals but a lead of only one, so it results in
        // {1, 0, 1}. The rows depend on their order, as achievements from earlier rows remain.
        std::vector<int> achievedTasks;
    } cases[] = {
        // The tasks: win, win by two goals, keep a clean sheet
        {.match = 3201, .result = "0-0", .achievedTasks = {0, 0, 1}},
        {.match = 3201, .result = "1-0", .achievedTasks = {1, 0, 1}},
        // Away. The tasks: win, win by two goals, score three goals
        {.match = 3202, .result = "3-2", .achievedTasks = {1, 0, 1}},
        // Win, keep a clean sheet, win by two goals
        {.match = 3203, .result = "3-1", .achievedTasks = {1, 0, 1}},
        // Away. Win, win by two goals, score three goals
        {.match = 3204, .result = "2-0", .achievedTasks = {1, 1, 0}},
        // Achieved tasks stay achieved.
        {.match = 3202, .result = "0-1", .achievedTasks = {1, 0, 1}},
        {.match = 3204, .result = "0-1", .achievedTasks = {1, 1, 0}},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(std::to_string(row.match) + " " + row.result);
        const auto played = PlayChallenge(row.match, row.result);
        ASSERT_TRUE(played);
        const auto& matches = played->user_challenge_matches;
        const auto match =
            std::ranges::find(matches, row.match, [](auto& match) { return match->challenge_match_id; });
        ASSERT_NE(match, matches.end());
        // The additional parentheses are necessary, as the preprocessor would otherwise take the
        // commas between the braces as separators of the macro's arguments.
        EXPECT_EQ((std::vector<int>{(*match)->mission_1_state, (*match)->mission_2_state,
                                    (*match)->mission_3_state}),
                  row.achievedTasks);
        // The first task is a victory in all of these matches. As it stays achieved, a later
        // defeat must not take back the cleared state either.
        const bool hasWon = row.achievedTasks[0];
        EXPECT_EQ((*match)->state,
                  static_cast<int>(hasWon ? ServerClearState::Cleared : ServerClearState::Release));
    }
}

// Some bonus tasks depend on statistics of the match that the player sees in the results.
TEST_F(ClientAndServer, BonusTasksDependOnTheCourseOfTheMatch) {
    using Reply = MessageFinishChallengeMatch::MessageReceiveData;
    LogInToSampleClub();
    Command("have vitality 900");
    // Connects a bonus task with the condition that it stands for. The member pointer selects the
    // field in which the server stores the state, and the function evaluates the condition from
    // the statistics in the reply. The functions look at the home team, so the listed matches must
    // be home matches of the player's club.
    struct Case {
        int match;
        int UserChallengeMatch::*state;
        bool (*isFulfilled)(const Reply&);
    };
    const Case cases[] = {
        {4103, &UserChallengeMatch::mission_2_state,  // score in the first half
         [](const Reply& match) { return match.half_game_results.front()->home_team_score > 0; }},
        {4104, &UserChallengeMatch::mission_3_state,  // get no cards
         [](const Reply& match) {
             return std::ranges::none_of(match.home_players, [](const auto& player) {
                 return player->yellow_card_count || player->is_red_card;
             });
         }},
        {4105, &UserChallengeMatch::mission_3_state,  // use three skills
         [](const Reply& match) {
             return match.half_game_results.back()->home_team_skill_performed_count >= 3;
         }},
        {4106, &UserChallengeMatch::mission_3_state,  // have more possession
         [](const Reply& match) { return match.half_game_results.back()->home_team_control_power > 0.5f; }},
    };
    for (const auto& row : cases) {
        bool isFulfilled = false;
        // The score is the same each time, but another seed changes the course of the match. The
        // state is checked after each attempt: it must be 0 as long as the condition hasn't been
        // met, and 1 as soon as it has. The loop must end then, since an achieved task stays
        // achieved even if the next match doesn't meet the condition.
        for (int seed = 1; seed <= 20 && !isFulfilled; seed++) {
            const auto played = PlayChallenge(row.match, "1-0 seed " + std::to_string(seed));
            ASSERT_TRUE(played);
            isFulfilled = row.isFulfilled(*played);
            for (const auto& match : played->user_challenge_matches)
                if (match->challenge_match_id == row.match)
                    EXPECT_EQ((*match).*row.state, isFulfilled) << row.match;
        }
        // If none of the seeds met the condition, the comparisons above would have covered only
        // the state 0.
        EXPECT_TRUE(isFulfilled) << row.match;
    }
}

TEST_F(ClientAndServer, EventOpponentsHaveASimilarStrength) {
    LogInToSampleClub();
    // Fixes the random choice, so the test compares the same opponent in each run.
    Command("seed 1");
    const int opponent = RequestEventOpponent();
    const auto profiles =
        ReplyTo(MessageUserGetUserProfileList::New({.user_ids = {player, opponent}}))->user_profiles;
    // The distance is the same in both directions, so it doesn't matter in which order the reply
    // lists the clubs.
    EXPECT_NEAR(profiles.at(0)->ovr, profiles.at(1)->ovr, 100);
}

// The randomly chosen opponent of an event match stays the same until the match is played. The result counts
// towards the statistics in the club's profile.
TEST_F(ClientAndServer, EventMatchesUseTheEventSquad) {
    constexpr int eventMatch = 999;
    LogInToSampleClub();
    const auto squad = SquadFor(TeamType::Event);
    // Exchanges a starter for a reserve, so the event squad differs from what the club had before.
    // If the match used an older squad or one of another type, the comparison of the slots would
    // notice it.
    std::swap(squad->FootballerId(0), squad->FootballerId(TeamMembers::StartSlotCount + 1));
    ASSERT_TRUE(Save(squad)->IsSuccess);
    auto statistics = [&] {
        const auto profile = ProfileOf(player);
        // The order matters: the expected values below are changed by their index in this list.
        return std::vector{profile->win, profile->draw, profile->lose, profile->goal, profile->goal_against};
    };

    Command("seed 1");
    const int opponent = RequestEventOpponent();
    std::vector<int> expected = statistics();
    constexpr int winMatches = 203;  // restarts daily
    const int won = MissionProgress(winMatches);
    // The second request also asks for a random opponent but must return the one chosen before.
    // Otherwise, a player could exchange a strong opponent by asking again.
    EXPECT_EQ(RequestEventOpponent(), opponent);

    const auto started = ReplyTo(MessageStartMatch::New({.match_type = 1,
                                                         .match_id = eventMatch,
                                                         .team_set_id = 1,
                                                         .is_home = 1,
                                                         .opponent_user_id = opponent}));
    ASSERT_TRUE(started);
    Command("match 1-1");
    const auto match = ReplyTo(MessageFinishMatch::New(
        {.user_match_status_id = started->user_match_status_id, .transaction_id = started->transaction_id}));
    ASSERT_TRUE(match);
    for (int slot = 0; slot < TeamMembers::SlotCount; slot++)
        EXPECT_EQ(match->home_match_team->FootballerId(slot), squad->FootballerId(slot)) << slot;
    EXPECT_EQ(match->home_match_team->match_footballer_captain_id, squad->user_footballer_captain_id);
    // A 1-1 adds one draw (index 1), one goal scored (3) and one conceded (4). The numbers of
    // victories and defeats stay the same.
    for (int drawOrGoals : {1, 3, 4}) expected[drawOrGoals]++;
    EXPECT_EQ(statistics(), expected);
    EXPECT_EQ(MissionProgress(winMatches), won);
    Command("seed 2");
    // The match has been played, so the server chooses again. The new seed leads to a different
    // club here.
    EXPECT_NE(RequestEventOpponent(), opponent);
}

// The squad that was saved last is the active one of its type. Each squad has its own plans for substitutions
// and tactics.
TEST_F(ClientAndServer, SquadsAreSavedWithTheirPlans) {
    constexpr int championship = static_cast<int>(TeamType::Championship);
    LogInToSampleClub();
    Command("have 1 9000");
    const auto first = SquadFor(TeamType::Championship);
    ASSERT_TRUE(ReplyTo(MessageUserAddUserTeam::New({.team_type = championship, .set_id = 2})));
    // The new squad comes last in the reply, so SquadFor returns it. The set number confirms that
    // this is not the first squad again.
    const auto second = SquadFor(TeamType::Championship);
    ASSERT_EQ(second->team_set_id, 2);
    // Changes a slot, the formation, the tactics and the captain, so each of them can be
    // recognised after saving. The captain is taken from a slot of the squad and is therefore one
    // of its members.
    std::swap(second->FootballerId(0), second->FootballerId(TeamMembers::StartSlotCount));
    second->formation_id = 2;
    second->tactic_id = 5;
    second->user_footballer_captain_id = second->FootballerId(3);

    // The second squad is saved first, and then the first one. In this way, the mark of the active
    // squad has to move in both directions.
    for (const auto& squad : {second, first}) {
        // The clock moves on, so the dates of the two saves can be told apart.
        Command("wait 60");
        const std::string savingTime = sample::FormatDate(sample::Now());
        ASSERT_TRUE(Save(squad)->IsSuccess);
        const auto teams = ReplyTo(MessageUserGetAllUserTeam::New())->user_teams;
        for (const auto& team : teams) {
            if (team->team_type != championship) continue;
            EXPECT_EQ(team->current_flag, team->id == squad->id) << team->id;
            // The dates are compared as texts. This works because they start with the year and
            // have a fixed number of digits, so their alphabetical order is also their order in
            // time.
            if (team->id == squad->id) EXPECT_GE(std::string(team->latest_save_team_dt), savingTime);
            if (team->id != second->id) continue;
            MatchTeam saved;
            saved.CopyFromUserTeam(*team);
            // This flag depends on which squad was saved last, and is checked above. It is aligned
            // here so that only the content of the squad is compared. In the second pass, this
            // shows that saving the first squad hasn't changed the second.
            saved.current_flag = second->current_flag;
            EXPECT_FALSE(MatchTeam::IsDifferenceTeams(saved, *second));
        }
    }

    const auto withDouble = SquadFor(TeamType::Championship);
    withDouble->user_footballer_bench7_id = Footballers().back()->id;  // another card of a squad member
    EXPECT_TRUE(Save(withDouble)->IsIncludeSameFootballer);

    // Returns the plan of one of the squads.
    auto planOf = [](const auto& squad, const auto& rows) {
        // The rows of all squads arrive in one list. Those of the given squad are copied with
        // Clone, because the rows are changed below, while `plans` must keep the original values
        // for the comparison at the end.
        std::decay_t<decltype(rows)> plan;
        for (const auto& row : rows)
            if (row->user_team_id == squad->id) plan.push_back(Clone(*row));
        return plan;
    };
    const auto plans = ReplyTo(MessageUserGetAllUserTeam::New());
    const auto substitutions = planOf(second, plans->user_team_member_changes);
    const auto tactics = planOf(second, plans->user_team_tactic_changes);
    // Only the second row of each plan is changed. The pointers are in a constant list, but the
    // rows they point to can be modified.
    substitutions.at(1)->middle_stage = 3;
    tactics.at(1)->last_stage = 5;
    Send(MessageSetUserTeamMemberChange::New(
        {.user_team_id = second->id, .user_team_member_changes = substitutions}));
    Send(MessageSetUserTeamTacticChange::New(
        {.user_team_id = second->id, .user_team_tactic_changes = tactics}));

    // Reads the plans again instead of relying on the replies. The second squad must have the new
    // rows, and the first squad those from before the change.
    const auto saved = ReplyTo(MessageUserGetAllUserTeam::New());
    EXPECT_EQ(ToString(*planOf(second, saved->user_team_member_changes).at(1)), ToString(*substitutions[1]));
    EXPECT_EQ(ToString(*planOf(second, saved->user_team_tactic_changes).at(1)), ToString(*tactics[1]));
    EXPECT_EQ(ToString(*planOf(first, saved->user_team_tactic_changes).at(1)),
              ToString(*planOf(first, plans->user_team_tactic_changes).at(1)));
}

// Players can choose one of their squads for each match of the season.
TEST_F(ClientAndServer, EachMatchCanHaveItsOwnSquad) {
    constexpr int championship = static_cast<int>(TeamType::Championship), league = 1, cup = 2;
    LogInToSampleClub();
    Command("have 1 9000");
    const int first = SquadFor(TeamType::Championship)->id;
    const int second =
        ReplyTo(MessageUserAddUserTeam::New({.team_type = championship, .set_id = 2}))->user_team->id;
    // A request for a squad by its type and set number must return the squad with the ID that was
    // created for that number.
    for (const auto& [set, squad] : {std::pair(1, first), std::pair(2, second)})
        EXPECT_EQ(ReplyTo(MessageUserGetUserTeam::New({.team_type = championship, .team_set_id = set}))
                      ->user_team->id,
                  squad);
    const int season = CurrentSeason();
    auto choose = [&](int type, int match, int squad) {
        return Send(MessageSetTeamOrder::New(
            {.championship_season_id = season, .type = type, .match_no = match, .user_team_id = squad}));
    };

    EXPECT_TRUE(choose(league, 1, second)->IsOrderTimeUp) << "the match has been played";
    // Matches are numbered separately in the league and in the cup, so the number alone would not
    // be a unique key.
    std::map<std::pair<int, int>, int> expected;  // squads by type and number of the match
    // The league match 14 appears twice. The later choice replaces the earlier one, so the map and
    // the server must both have the second squad for it.
    for (auto [type, match, squad] : {std::tuple(league, 13, first), std::tuple(league, 14, first),
                                      std::tuple(league, 14, second), std::tuple(cup, 1, second)}) {
        EXPECT_TRUE(choose(type, match, squad)->IsSuccess);
        expected[{type, match}] = squad;
    }
    const auto cupMatches = ReplyTo(MessageGetTournamentList::New({.championship_season_id = season}));
    // The lists of league and cup matches both contain the complete set of choices, not only those
    // of their own kind.
    for (const auto& orders : {LeagueMatches(season)->team_orders, cupMatches->team_orders}) {
        std::map<std::pair<int, int>, int> chosen;
        for (const auto& order : orders) chosen[{order->type, order->match_no}] = order->user_team_id;
        EXPECT_EQ(chosen, expected);
    }
}

// The replay of a match shows the squads that played in it, even if the player has changed the squad since.
TEST_F(ClientAndServer, ReplaysDontChangeWithTheSquad) {
    LogInToSampleClub();
    // The command arranges the next match. With a 3-3, it makes no difference whether the club
    // plays at home, so both scores can be checked without knowing this.
    Command("match red 3-3");
    Command("season 6");  // the fourth league match
    const auto fixture = LeagueMatches(CurrentSeason())->championship_matches[3];
    EXPECT_EQ(fixture->home_score, 3);
    EXPECT_EQ(fixture->away_score, 3);
    const auto replay = ReplayOf(fixture->id);
    ASSERT_TRUE(replay);
    EXPECT_EQ(replay->half_game_results.back()->home_team_score, 3);
    const auto lineUps =
        ReplyTo(MessageGetTeamInfo::New({.type = MatchType::GroupLeague, .match_id = fixture->id}));
    // The content of the line-ups is compared, not the pointers, which belong to different
    // replies.
    EXPECT_EQ(*lineUps->home_match_team, *replay->home_match_team);
    EXPECT_EQ(*lineUps->away_match_team, *replay->away_match_team);

    // Requests the entry anew each time, so the lambda returns the current power and not a stored
    // one.
    auto power = [&] { return SeasonEntries().back()->ovr; };
    const int powerBefore = power();
    const auto squad = SquadFor(TeamType::Championship);
    // The same eleven still play, but two of them have changed places. This is enough to lower the
    // power, and the line-up would look different if the replay used the current squad.
    std::swap(squad->user_footballer1_id, squad->user_footballer9_id);
    EXPECT_TRUE(Save(squad)->IsSuccess);

    const auto laterReplay = ReplayOf(fixture->id);
    EXPECT_EQ(*laterReplay->home_match_team, *replay->home_match_team);
    EXPECT_EQ(*laterReplay->away_match_team, *replay->away_match_team);
    EXPECT_EQ(laterReplay->key_scenes.size(), replay->key_scenes.size());
    EXPECT_LT(power(), powerBefore) << "the power is that of the squad that plays next";
}

TEST_F(ClientAndServer, SquadsSavedAfterKickOffDontAffectTheMatch) {
    LogInToSampleClub();
    const auto squad = SquadFor(TeamType::Championship);
    constexpr int championship = static_cast<int>(TeamType::Championship);
    const auto reply = ReplyTo(
        MessageUserGetUserTeam::New({.user_id = player, .team_type = championship, .team_set_id = 1}));
    const UserTeam& atKickOff = *reply->user_team;
    EXPECT_EQ(atKickOff.id, squad->id);
    // The ID is copied before the swap. The swap changes only `squad`, and `atKickOff` belongs to
    // another reply.
    const int firstAtKickOff = atKickOff.FootballerId(0);
    std::swap(squad->FootballerId(0), squad->FootballerId(8));
    Command("season 5 0.02");  // the fourth league match begins in a second
    Command("wait 2");
    // No request has been sent since the start of the match, so this one is the first from which
    // the server learns that time has passed. The match must still be played with the squad from
    // before the request.
    ASSERT_TRUE(Save(squad)->IsSuccess);

    const auto fixture = LeagueMatches(CurrentSeason())->championship_matches[3];
    // The value 0 means that the match hasn't been played yet.
    ASSERT_NE(fixture->match_result, 0);
    const auto replay = ReplayOf(fixture->id);
    // The club can be on either side, so its first footballer is looked for in both line-ups.
    EXPECT_TRUE(replay->home_match_team->FootballerId(0) == firstAtKickOff ||
                replay->away_match_team->FootballerId(0) == firstAtKickOff);
}

TEST_F(ClientAndServer, ASeasonIsPlayedToItsEnd) {
    LogInToSampleClub();
    const int season = CurrentSeason();
    const auto league = LeagueMatches(season);
    ASSERT_EQ(league->championship_matches.size(), 14u);
    EXPECT_GT(league->championship_matches.front()->match_result, 0);
    EXPECT_EQ(league->championship_matches.back()->match_result, 0);
    EXPECT_EQ(league->schedules.size(), 14u);
    std::set<int> opponents;
    for (const auto& match : league->championship_matches) {
        // The schedule is accessed by the number of the match. A match must have a result exactly
        // when its date has passed, neither earlier nor later. The dates are compared as texts.
        const bool isDue =
            std::string(league->schedules.at(match->match_no)) <= sample::FormatDate(sample::Now());
        EXPECT_EQ(match->match_result > 0, isDue) << match->match_no;
        opponents.insert(match->championship_user_id_home);
        opponents.insert(match->championship_user_id_away);
    }
    // The set contains the club itself and 14 opponents. If the club met one of them twice, the
    // set would be smaller. As a group has 16 clubs, it doesn't meet all 15 others.
    EXPECT_EQ(opponents.size(), 1u + 14) << "the club meets each opponent once";
    // The last match hasn't been played, so it must show the present power of both clubs as the
    // list of members gives it.
    const auto& last = *league->championship_matches.back();
    for (const auto& club : league->match_members) {
        EXPECT_GT(club->ovr, 0) << club->id;
        if (club->id == last.championship_user_id_home) EXPECT_EQ(last.ovr_home, club->ovr);
        if (club->id == last.championship_user_id_away) EXPECT_EQ(last.ovr_away, club->ovr);
    }

    Command("season 24");  // the end of the season
    auto table = LeagueTable(season);
    ASSERT_EQ(table.size(), 16u);
    int played = 0, goalDifference = 0;
    std::set<int> rankings;
    for (const auto& club : table) {
        played += club->win_num + club->draw_num + club->lose_num;
        goalDifference += club->goal_difference;
        rankings.insert(club->group_ranking);
    }
    // Each of the 16 clubs has played 14 matches, which gives 224. Every match is counted twice,
    // once for each side.
    EXPECT_EQ(played, 16 * 14);
    // Each goal counts as plus one for one club and as minus one for the other, so the differences
    // of a whole group cancel out.
    EXPECT_EQ(goalDifference, 0);
    // No two clubs share a rank, even if their results are the same.
    EXPECT_EQ(rankings.size(), 16u);
    // League tables are sorted by points, then goal difference, then goals.
    std::ranges::sort(table, {}, [](const auto& club) { return club->group_ranking; });
    // Tuples are compared element by element, so the goal difference only matters with equal
    // points, and the goals only if both are equal. Eight victories and three draws, for example,
    // make 8 * 3 + 3 = 27 points. Clubs with the same values may be in any order.
    EXPECT_TRUE(std::ranges::is_sorted(table, std::greater(), [](const auto& club) {
        return std::tuple(club->win_num * 3 + club->draw_num, club->goal_difference, club->goal_num);
    }));

    const auto ownCup = ReplyTo(MessageGetTournamentList::New({.championship_season_id = season}));
    EXPECT_GT(std::string(ownCup->schedules.at(1)), std::string(LeagueMatches(season)->schedules.at(14)))
        << "the cup follows the league";
    const auto cup = Cup(season);
    // A knockout cup with 16 clubs has 8 + 4 + 2 + 1 matches.
    EXPECT_EQ(cup->championship_tournaments.size(), 15u);
    // The winners of the matches 2n and 2n + 1 meet in match n.
    std::map<int, std::set<int>> clubs, winners;  // by match number
    for (const auto& match : cup->championship_tournaments) {
        EXPECT_GT(std::min(match->ovr_home, match->ovr_away), 0) << match->match_no;
        const auto replay = ReplayOf(match->id, MatchType::Tournament);
        EXPECT_EQ(replay->half_game_results.back()->home_team_score, match->home_score) << match->match_no;
        EXPECT_EQ(replay->half_game_results.back()->away_team_score, match->away_score) << match->match_no;
        clubs[match->match_no] = {match->championship_user_id_home, match->championship_user_id_away};
        const bool isHomeWin = match->home_score > match->away_score;
        // Match 1 is the final, and the first round has the numbers 8 to 15. The winners of 8 and
        // 9 are both stored under 4, because 9 / 2 is 4 in integers. The winner of the final ends
        // up under 0, which isn't compared.
        winners[match->match_no / 2].insert(isHomeWin ? match->championship_user_id_home
                                                      : match->championship_user_id_away);
    }
    // Sets are compared, so it doesn't matter which of the two winners plays at home.
    for (int match = 1; match < 8; match++) EXPECT_EQ(clubs[match], winners[match]) << match;
    std::set<int> cupClubs;
    // The comparison below equates a number with a condition: the player's club must be found once
    // in the league table, and the other clubs not at all.
    for (const auto& member : cup->tournament_members) {
        cupClubs.insert(member->user_id);
        // The player's opponents in the cup come from other league groups.
        EXPECT_EQ(std::ranges::count(table, member->id, [](auto& club) { return club->id; }),
                  member->user_id == player);
    }
    EXPECT_EQ(cupClubs.size(), 16u) << "all clubs of the tournament are different";
    EXPECT_EQ(std::ranges::count_if(cup->tournament_members,
                                    [](auto& club) { return club->tournament_ranking == 1; }),
              1);

    // The season's reward is paid once. The server reports it until the client has displayed it and then
    // requested the number of new presents.
    auto presentCount = [&] { return ReplyTo(MessageGetNewPresentNum::New())->num; };
    // This request is also an acknowledgement, but the server hasn't reported the reward yet, so
    // nothing is marked as seen. It must come before the rewards are requested.
    const int presentsBefore = presentCount();
    const auto rewards = SeasonRewards();
    ASSERT_EQ(rewards.size(), 1u);
    const ResultReward& reward = *rewards[0];
    EXPECT_EQ(reward.is_received_group_league, 1);
    const int ranking =
        std::ranges::find(table, player, [](auto& club) { return club->user_id; })->get()->group_ranking;
    // The reward is 120 divided by the rank, without the remainder: 120 for the first, 60 for the
    // second and 17 for the seventh.
    EXPECT_EQ(reward.user_presents_group_league.at(0)->obj_num, 120 / ranking);
    // The list of seasons doesn't count as an acknowledgement of this reward. After the new login,
    // the reward must still be reported. It is gone only after the number of presents has been
    // requested as well.
    Send(MessageGetSeasonList::New());
    LogIn();
    EXPECT_EQ(SeasonRewards().size(), 1u);
    EXPECT_EQ(presentCount(), presentsBefore + std::ssize(reward.user_presents_group_league) +
                                  std::ssize(reward.user_presents_tournament));
    LogIn();
    EXPECT_TRUE(SeasonRewards().empty());
}

TEST_F(ClientAndServer, TheLeagueTableAddsUpTheMatches) {
    LogInToSampleClub();
    Command("season 17");  // all league matches have been played
    const auto entry = SeasonEntries().back();
    // Used as a set of counters. They are filled from the matches and then compared with the entry
    // that the server keeps.
    ChampionshipUser expected;
    const auto league = LeagueMatches(entry->championship_season_id);
    for (const auto& match : league->championship_matches) {
        const bool isHome = match->championship_user_id_home == entry->id;
        const int scored = isHome ? match->home_score : match->away_score;
        // The lead is seen from the club's side. If it wins an away match 1-2, `scored` is 2 and
        // the lead is 2 - 1 = 1. The comparisons below add 1 if they are true and 0 if not.
        const int lead = isHome ? scored - match->away_score : scored - match->home_score;
        expected.win_num += lead > 0;
        expected.draw_num += lead == 0;
        expected.lose_num += lead < 0;
        expected.goal_num += scored;
        expected.goal_difference += lead;
    }
    EXPECT_EQ(entry->win_num, expected.win_num);
    EXPECT_EQ(entry->draw_num, expected.draw_num);
    EXPECT_EQ(entry->lose_num, expected.lose_num);
    EXPECT_EQ(entry->goal_num, expected.goal_num);
    EXPECT_EQ(entry->goal_difference, expected.goal_difference);
    EXPECT_EQ(entry->group_point, 3 * expected.win_num + expected.draw_num);

    const auto group =
        ReplyTo(MessageGetGroupMemberList::New({.championship_season_id = entry->championship_season_id}));
    EXPECT_EQ(group->championship_group->division_rank, entry->division_rank);
}

TEST_F(ClientAndServer, LeagueMatchesAreRewardedOnceByTheirResults) {
    static constexpr int victoryRewards[] = {400, 800, 1400, 2200, 3200};  // cash per victory, by division
    LogInToSampleClub();
    auto receiveRewards = [&] { return ReplyTo(MessageReceiveMatchReward::New()); };
    // The first call pays whatever is still due from the past, so the cash afterwards is a clean
    // starting point for the calculation.
    const int cashBefore = receiveRewards()->user_point->game_point;
    Send(MessageGetSeasonList::New());  // marks the match rewards as seen

    Command("season 17");  // all league matches have been played
    const auto paid = receiveRewards();
    ASSERT_EQ(paid->match_rewards.size(), 1u);
    const auto& matches = *paid->match_rewards[0];
    const auto entry = SeasonEntries().back();
    // The reward summarises the whole season in one record, whose numbers must agree with the
    // league table.
    EXPECT_EQ(std::tuple(matches.win, matches.draw, matches.lose),
              std::tuple(entry->win_num, entry->draw_num, entry->lose_num));
    // Draws earn 70 % and defeats 50 % of a victory's reward. With 8 victories, 3 draws and 3
    // defeats, this is 800 + 210 + 150 = 1160 %. In the division with index 1, the club gets 800 *
    // 1160 / 100 = 9280. The division by 100 comes last, so nothing is lost by rounding before.
    const int percent = matches.win * 100 + matches.draw * 70 + matches.lose * 50;
    EXPECT_EQ(paid->user_point->game_point,
              cashBefore + victoryRewards[matches.division_rank] * percent / 100);
    // The reward is reported again until the client has seen it, but the money isn't paid again.
    // After the list of seasons has been requested, the report is gone, too.
    EXPECT_EQ(receiveRewards()->user_point->game_point, paid->user_point->game_point);
    Send(MessageGetSeasonList::New());
    EXPECT_TRUE(receiveRewards()->match_rewards.empty());
}

TEST_F(ClientAndServer, ClubsArePromotedAndRelegatedAfterASeason) {
    LogInToSampleClub();
    Command("season 17");  // all league matches have been played
    const int division = SeasonEntries().back()->division_rank;
    Command("season 18");  // simulates the same season again
    const auto oldEntry = SeasonEntries().back();
    EXPECT_EQ(oldEntry->division_rank, division);

    // The expected change of division by rank in the league: the first four clubs are promoted (1), the last
    // four are relegated (-1).
    static constexpr int divisionChanges[] = {1, 1, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, -1, -1, -1, -1};
    const auto table = LeagueTable(oldEntry->championship_season_id);
    // The new division stays between 1 and 4. The winner in division 4 gets 4 + 1, which is
    // reduced to 4, and the last club in division 1 gets 1 - 1, which is raised to 1. From
    // division 0, every rank leads to division 1.
    for (const auto& club : table)
        EXPECT_EQ(club->next_division, std::clamp(division + divisionChanges[club->group_ranking - 1], 1, 4))
            << club->group_ranking;
    // Different types of records contain these five fields, so the results from the table and from
    // the history can be compared with one function.
    auto resultsOf = [](const auto& season) {
        return std::vector{season->win_num, season->draw_num, season->lose_num, season->goal_num,
                           season->goal_difference};
    };
    for (const auto& club : table) {
        // Clubs without a user ID are controlled by the computer and have no profile to request.
        if (!club->user_id) continue;
        EXPECT_EQ(ProfileOf(club->user_id)->group_ranking, club->group_ranking) << club->user_id;
        EXPECT_EQ(resultsOf(HistoryOf(club->user_id).back()), resultsOf(club)) << club->user_id;
    }

    Command("season next");
    const auto newEntry = SeasonEntries().back();
    EXPECT_EQ(newEntry->championship_season_id, oldEntry->championship_season_id + 1);
    EXPECT_EQ(newEntry->division_rank, oldEntry->next_division);
    // The club has an entry for each season that is listed, including the new one.
    EXPECT_EQ(ReplyTo(MessageGetSeasonList::New())->championship_seasons.size(), SeasonEntries().size());
    EXPECT_EQ(ProfileOf(player)->group_ranking, 0) << "before the first match";
    for (const auto& club : table)
        if (club->user_id)
            EXPECT_EQ(ProfileOf(club->user_id)->division_rank, club->next_division) << club->user_id;
    const auto newLeague = LeagueMatches(newEntry->championship_season_id);
    EXPECT_EQ(newLeague->championship_matches.size(), 14u);
    const auto lastResult =
        ReplyTo(MessageGetGroupResult::New({.championship_season_id = oldEntry->championship_season_id}));
    EXPECT_EQ(lastResult->best_eleven.size(), 11u) << "last season's result is still available";

    // The other clubs are also promoted and relegated. Those that are now in another division can't be the
    // player's opponents. The profile of each club shows its ranking in last season's table.
    for (const auto& other : table) {
        if (!other->user_id || other->user_id == player) continue;
        SCOPED_TRACE(other->user_id);
        // Only one direction can be checked. A club in the same division may be in another group,
        // so it needn't be an opponent.
        if (other->next_division != oldEntry->next_division)
            EXPECT_FALSE(std::ranges::count(newLeague->match_members, other->user_id,
                                            [](auto& member) { return member->user_id; }));
        const auto history = HistoryOf(other->user_id);
        const auto lastSeason =
            std::ranges::find(history, oldEntry->championship_season_id,
                              [](auto& season) { return season->championship_season_id; });
        ASSERT_NE(lastSeason, history.end());
        EXPECT_EQ((*lastSeason)->group_ranking, other->group_ranking);
        EXPECT_EQ(resultsOf(*lastSeason), resultsOf(other));
    }
}

// A club that joins a season after the last league match isn't ranked and gets no reward. It starts the next
// season in the lowest division.
TEST_F(ClientAndServer, ClubsThatJoinAfterTheLeagueStartInTheNextSeason) {
    LogInToSampleClub();
    Command("season 20");  // during the cup
    // The sample club already takes part in the season, so it has to leave before it can join as a
    // latecomer.
    Command("season leave");
    const int season = CurrentSeason();
    ASSERT_TRUE(ReplyTo(MessageJoinChampionship::New({.championship_season_id = season})));
    EXPECT_TRUE(SeasonRewards().empty());

    Command("season next");
    const auto entry = SeasonEntries().back();
    EXPECT_EQ(entry->championship_season_id, season + 1);
    EXPECT_EQ(entry->division_rank, 0);
    // The unfinished attempt leaves no trace in the history, whereas the seasons before it may
    // still be there.
    for (const auto& pastSeason : HistoryOf(player)) EXPECT_NE(pastSeason->championship_season_id, season);
}

TEST_F(ClientAndServer, NewClubsGetASecondLoginBonusForAWeek) {
    Send(MessageUserRegisterUser::New({.uuid = "device-1", .name = "Lantern FC"}));
    for (int day = 1; day <= 8; day++) {
        SCOPED_TRACE(day);
        const auto login = ReplyTo(MessageUserLogin::New({.uuid = "device-1"}));
        // The request at the end of the loop needs a session. LogIn isn't used here, because the
        // test evaluates the bonuses in the reply.
        GameManager::Instance()->SessionID = login->session_id;
        // Two bonuses are given on the first seven days, and on the eighth only one is left. Their
        // titles must differ, so that the player can tell them apart.
        EXPECT_EQ(login->login_bonuses.size(), day <= 7 ? 2u : 1u);
        std::set<std::string> titles;
        for (const auto& bonus : login->login_bonuses)
            titles.insert(std::string(bonus->login_bonus->name_tk));
        EXPECT_EQ(titles.size(), login->login_bonuses.size());
        if (day <= 7)
            for (const auto& bonus : login->login_bonuses) {
                EXPECT_EQ(bonus->received_seq, day);
                // The days count from 1, but the list of items starts at index 0.
                for (const auto& item : bonus->login_bonus_items.at(day - 1))
                    EXPECT_EQ(item->login_bonus_id, bonus->login_bonus->id);
            }
        // This must happen before the day ends. Without the acknowledgement, the server would
        // repeat the bonuses at the next login, and the numbers would no longer match the day.
        Send(MessageReceiveResultReward::New());  // sent by the home screen, which displays the bonuses
        Command("away 1");
    }
}

TEST_F(ClientAndServer, LoginBonusesAreRepeatedUntilTheHomeScreenShowsThem) {
    Command("know");
    auto countBonuses = [&] {
        return ReplyTo(MessageUserLogin::New({.uuid = "device-1"}))->login_bonuses.size();
    };
    // Neither of these logins is followed by the request of the home screen, so the second one
    // must report the bonuses again.
    EXPECT_GT(countBonuses(), 0u);
    EXPECT_GT(countBonuses(), 0u);

    // The club receives the bonus of a new day, but only once.
    LogIn();
    // Returns everything that a bonus can consist of as one map. Cash and coins aren't in the list
    // of items, so they are added from the points. Of the coins, only the free ones are included,
    // which is the kind that bonuses add to.
    auto inventory = [&] {
        const auto points = Points();
        const auto items = ReplyTo(MessageUserGetUserItem::New())->user_items;
        std::map<int, int> counts = {{ItemId::Cash, points->game_point},
                                     {ItemId::Coins, points->cash_point_free}};
        for (const auto& item : items) counts[item->item_id] = item->num;
        return counts;
    };
    std::map<int, int> expected = inventory();
    Command("away 1");
    // This login and the one in the next line both report the bonus, but it may be credited only
    // once. The expected inventory therefore contains it a single time.
    const auto bonus = ReplyTo(MessageUserLogin::New({.uuid = "device-1"}))->login_bonuses.at(0);
    LogIn();
    for (const auto& item : bonus->login_bonus_items[bonus->received_seq - 1])
        expected[item->bonus_id] += item->bonus_count;
    EXPECT_EQ(inventory(), expected);

    const auto items = ReplyTo(MessageUserGetUserItem::New())->user_items;
    for (const auto& item : items)
        EXPECT_NE(item->new_flag, UserItem::NewFlag::After) << "items are only new until the next login";

    LogIn();
    // An ordinary request after the login doesn't prove that the bonuses were shown. Only the
    // request of the home screen does.
    Send(MessageUserGetUserPoint::New());
    EXPECT_GT(countBonuses(), 0u) << "the bonuses are repeated if the client crashed before it showed them";

    LogIn();
    Send(MessageReceiveResultReward::New());  // sent by the home screen
    EXPECT_EQ(countBonuses(), 0u);
}

// A club is withdrawn from the season if its player hasn't logged in for seven days. The player can then join
// the season again.
TEST_F(ClientAndServer, AnAbsentClubLeavesTheSeason) {
    LogInToSampleClub();
    // Returns the number of days that the login reports.
    auto daysReportedAfter = [&](const char* absence) {
        Send(MessageReceiveResultReward::New());  // fetches last season's result, as the home screen does
        Command(absence);
        // The session of this login isn't stored, so a call to LogIn must follow before the club's
        // data is requested.
        return ReplyTo(MessageUserLogin::New({.uuid = "device-1"}))->interval_days;
    };
    const auto entries = SeasonEntries();
    const int season = entries.back()->championship_season_id;
    // Counts the league matches that have a result. The number can only be requested while the
    // club takes part in the season.
    auto countPlayed = [&] {
        const auto matches = LeagueMatches(season)->championship_matches;
        return std::ranges::count_if(matches, [](const auto& match) { return match->match_result > 0; });
    };
    const auto playedBefore = countPlayed();

    EXPECT_EQ(daysReportedAfter("away 6"), 6);
    LogIn();
    // Incomplete days don't count, so 6.9 days must not be reported as seven. The club keeps its
    // place in the season.
    EXPECT_LT(daysReportedAfter("away 6.9"), 7) << "on the seventh day, but some hours too early";
    LogIn();
    EXPECT_EQ(SeasonEntries().size(), entries.size());

    EXPECT_EQ(daysReportedAfter("away 8"), 8);
    LogIn();
    // The entry of the current season is gone, while those of earlier seasons remain.
    EXPECT_EQ(SeasonEntries().size(), entries.size() - 1);

    const auto rejoined = ReplyTo(MessageJoinChampionship::New({.championship_season_id = season}));
    ASSERT_TRUE(rejoined);
    // The club gets its old entry back, with the same ID, instead of a new one without results.
    // Further matches can have been played in the meantime, so the number may also be higher.
    EXPECT_EQ(rejoined->championship_user->id, entries.back()->id);
    EXPECT_EQ(SeasonEntries().size(), entries.size());
    EXPECT_GE(countPlayed(), playedBefore) << "earlier results still count";

    // A login only reports a week or more if the club was withdrawn.
    Command("season leave");
    EXPECT_LT(daysReportedAfter("away 20"), 7);
}

// If a player is absent for a week, the club is withdrawn from the season, even if it has already played all
// league matches. Its reward and new division are reported after the season.
TEST_F(ClientAndServer, AbsentPlayersGetTheirResultsAfterTheSeason) {
    LogInToSampleClub();
    Command("season 18");  // all league matches have been played
    const auto entry = SeasonEntries().back();

    Command("away 8");
    LogIn();
    // The season isn't over yet, so there is no reward. The withdrawn entry is missing from the
    // list, and the last entry is one from an earlier season.
    EXPECT_TRUE(SeasonRewards().empty());
    EXPECT_NE(SeasonEntries().back()->id, entry->id);

    Command("season next");
    // After the end of the season, the result of the withdrawn club is delivered like any other,
    // and its entry is visible again with the division that it reached.
    const auto rewards = SeasonRewards();
    ASSERT_EQ(rewards.size(), 1u);
    EXPECT_EQ(rewards[0]->championship_season_id, entry->championship_season_id);
    EXPECT_FALSE(rewards[0]->user_presents_group_league.empty());
    EXPECT_EQ(SeasonEntries().back()->next_division, entry->next_division);
    EXPECT_EQ(ProfileOf(player)->division_rank, entry->next_division);
    EXPECT_EQ(HistoryOf(player).back()->tournament_ranking, 16) << "withdrawn before the first round";
}

TEST_F(ClientAndServer, FootballerStatisticsIncludeMatchesPlayedBeforeTheLogin) {
    LogInToSampleClub();
    Command("season next");
    auto countAppearances = [&] {
        // Adds up the appearances of all footballers in the club. The sum depends on the number of
        // matches and on how many footballers took part in each.
        int sum = 0;
        for (const auto& footballer : Footballers()) sum += footballer->match_cnt;
        return sum;
    };
    const int before = countAppearances();

    Command("season 9");  // six matches have been played
    LogIn();
    // Eleven footballers start in each of the six matches, which makes at least 66 appearances.
    // Substitutes increase the number, so no exact value is expected.
    EXPECT_GE(countAppearances(), before + 6 * 11);
}

TEST_F(ClientAndServer, PlayingPastMidnightCountsAsALogin) {
    constexpr int dailyLogin = 101, achieved = 1;
    LogInToSampleClub();
    // A day passes, but the client keeps its session and doesn't log in again. The mission for the
    // new day must be achieved nevertheless.
    Command("away 1");

    const auto missions = ReplyTo(MessageGetUserMissions::New())->user_daily_mission;
    const auto mission =
        std::ranges::find(missions, dailyLogin, [](auto& mission) { return mission->mission_id; });
    ASSERT_NE(mission, missions.end());
    EXPECT_EQ((*mission)->state, achieved);
}

// In a club's generated history, the ranking in each season must match the division in the next season. The
// current season has no ranking yet.
TEST_F(ClientAndServer, GeneratedHistoriesFollowTheRules) {
    LogInToSampleClub();
    const auto seasons = HistoryOf(player);
    ASSERT_GT(seasons.size(), 5u);
    // The loop follows the club from its first season and predicts the next division from each
    // ranking. At the same time, it adds up the results for the comparison with the profile.
    int expectedDivision = 0, wins = 0, draws = 0, defeats = 0, scored = 0, conceded = 0;
    for (const auto& season : seasons) {
        wins += season->win_num;
        draws += season->draw_num;
        defeats += season->lose_num;
        scored += season->goal_num;
        // The history doesn't contain the goals conceded, but they follow from the other two
        // numbers: 20 goals with a difference of 5 mean 15 conceded.
        conceded += season->goal_num - season->goal_difference;
        EXPECT_EQ(season->division_rank, expectedDivision) << season->championship_season_id;
        if (season->group_ranking) EXPECT_EQ(season->win_num + season->draw_num + season->lose_num, 14);

        // A missing ranking becomes 0 and so counts as a promotion below. This has no effect in
        // the first season, which leads to division 1 in any case, or in the current one, after
        // which no division is checked.
        const int ranking = season->group_ranking.value_or(0);
        const bool isPromoted = ranking <= 4, isRelegated = ranking > 12;
        // Every club leaves division 0 after its first season.
        expectedDivision =
            expectedDivision == 0 ? 1 : std::clamp(expectedDivision + isPromoted - isRelegated, 1, 4);
    }
    EXPECT_FALSE(seasons.back()->group_ranking);
    EXPECT_FALSE(seasons.front()->group_ranking) << "clubs win no trophies in the beginners' division";

    // The profile adds up all league and cup matches.
    const int lastSeason = seasons.back()->championship_season_id - 1;
    const auto cup = Cup(lastSeason);
    // The player's club is expected to be the first member in the list. Its entry has another ID
    // than the club itself, and the matches refer to this ID.
    const int entry = cup->tournament_members.at(0)->id;
    for (const auto& match : cup->championship_tournaments) {
        const bool isHome = match->championship_user_id_home == entry;
        // Skips the matches of other clubs. The remaining ones end with the club's elimination or
        // the final. Nothing is added to the draws, as cup matches have a winner.
        if (!isHome && match->championship_user_id_away != entry) continue;
        const int ownGoals = isHome ? match->home_score : match->away_score;
        const int otherGoals = isHome ? match->away_score : match->home_score;
        wins += ownGoals > otherGoals;
        defeats += ownGoals < otherGoals;
        scored += ownGoals;
        conceded += otherGoals;
    }
    const auto profile = ProfileOf(player);
    EXPECT_EQ((std::vector{profile->win, profile->draw, profile->lose, profile->goal, profile->goal_against}),
              (std::vector{wins, draws, defeats, scored, conceded}));

    // A club's profile shows a trophy for its rank in the league. League winners who reach the top four of
    // the cup get a trophy for their rank in the cup instead.
    for (const auto& club : cup->tournament_members) {
        if (!club->user_id) continue;
        // The latest season comes first in this list, so trophies[0] belongs to the season whose
        // cup was requested.
        const auto trophies = ProfileOf(club->user_id)->recent_honors;
        ASSERT_EQ(trophies.size(), 3u) << "for the last three seasons";
        const int inLeague = club->group_ranking, inCup = club->tournament_ranking;
        // A club that was first in the league and third in the cup shows a cup trophy (type 2)
        // with rank 3. If it was only fifth in the cup, it shows a league trophy (type 1) with
        // rank 1. The second in the league shows rank 2 even if it won the cup.
        const bool showsCup = inLeague == 1 && inCup <= 4;
        EXPECT_EQ(trophies[0]->group_type, showsCup ? 2 : 1) << club->user_id;
        EXPECT_EQ(trophies[0]->ranking, showsCup ? inCup : inLeague) << club->user_id;
        for (const auto& season : HistoryOf(club->user_id))
            if (season->championship_season_id == lastSeason) EXPECT_EQ(season->tournament_ranking, inCup);
    }
}

// The command "season" can simulate rare events: with "forfeit", the opponent has forfeited the club's latest
// league match, and with "byes", some clubs skip the first round of the cup.
TEST_F(ClientAndServer, ASeasonIncludesForfeitsAndByes) {
    LogInToSampleClub();
    Command("season 17 forfeit");
    const int season = CurrentSeason();
    const auto league = LeagueMatches(season);
    EXPECT_EQ(league->championship_matches.back()->is_forfeited, 1);
    EXPECT_EQ(league->championship_matches.front()->is_forfeited, 0);
    EXPECT_EQ(std::ranges::count_if(league->match_members, [](auto& club) { return club->user_id == 0; }), 1);

    const auto best = ReplyTo(MessageGetGroupResult::New({.championship_season_id = season}));
    ASSERT_EQ(best->best_eleven.size(), 11u);
    // The most valuable footballer of the season leads the team of the season.
    EXPECT_EQ(best->best_eleven[0]->id, best->mvp->id);
    using enum FootballerPositionType;
    std::map<FootballerPositionType, int> formation;
    for (const auto& footballer : best->best_eleven) {
        formation[static_cast<FootballerPositionType>(footballer->base_position)]++;
        EXPECT_GE(footballer->match_count, 7) << "half of the matches";
    }
    EXPECT_EQ(formation, (std::map<FootballerPositionType, int>{{Gk, 1}, {Df, 4}, {Mf, 3}, {Fw, 3}}));
    ASSERT_FALSE(best->best_scorers.empty());
    // Several footballers can share the first place. The list then contains all of them, and
    // nobody with fewer goals.
    for (const auto& scorer : best->best_scorers)
        EXPECT_EQ(scorer->goal_count, best->best_scorers[0]->goal_count);

    using Record = ChampionshipFootballerRecord;
    const auto rankings = ReplyTo(MessageGetGroupRanking::New({.championship_season_id = season}));
    // Each ranking is paired with the field by which it is sorted, so one loop can check all
    // three.
    for (const auto& [ranking, value] : {std::pair(rankings->rate_ranking, &Record::rate),
                                         std::pair(rankings->mom_ranking, &Record::mom_count),
                                         std::pair(rankings->goal_ranking, &Record::goal_count)}) {
        auto valueOf = [value](const auto& record) { return (*record).*value; };
        EXPECT_TRUE(std::ranges::is_sorted(ranking, std::greater(), valueOf));
        // The rankings are sorted in descending order. If the last value is greater than 0, nobody
        // is listed without having achieved anything.
        EXPECT_GT(valueOf(ranking.back()), 0);
        EXPECT_GT(ranking.size(), 10u);
    }
    for (const auto& record : rankings->mom_ranking) {
        if (!record->user_id) continue;  // a computer-controlled club
        const auto footballers = ProfileOf(record->user_id)->user_footballer_list;
        const auto footballer =
            std::ranges::find(footballers, record->user_footballer_id, &UserFootballer::id);
        ASSERT_NE(footballer, footballers.end());
        // The number in the profile covers earlier seasons as well, so it can be higher than the
        // number in this season's ranking.
        EXPECT_GE((*footballer)->mom_cnt, record->mom_count) << "profiles include the season";
    }

    Command("season 20 byes");
    const auto cup = Cup(season);
    // Five of the 16 places are empty, so five clubs skip the first round and the other six play 3
    // matches. The 8 remaining clubs play 4 matches, and the last 4 are drawn into 2 more. Three
    // clubs and then four have been eliminated, so 11 - 3 - 4 = 4 clubs don't have a ranking yet.
    EXPECT_EQ(cup->tournament_members.size(), 11u);
    EXPECT_EQ(cup->championship_tournaments.size(), 3u + 4 + 2) << "three rounds are drawn";
    EXPECT_EQ(std::ranges::count_if(cup->tournament_members,
                                    [](auto& club) { return club->tournament_ranking == 0; }),
              4)
        << "eliminated clubs have a ranking immediately";
}

TEST_F(ClientAndServer, AccountsCanBeMovedToAnotherDevice) {
    // The credentials of the sample account are read from the settings, so the test stays valid if
    // they change. The path is relative, so the tests have to be started in the folder that
    // contains it.
    const auto deployment = engine::ReadFile("sample/deployment.json");
    ASSERT_TRUE(deployment);
    const auto account = boost::json::parse(engine::AsText(*deployment)).at("sampleAccount");
    MessageUserChangeUser::MessageSendData transfer{
        .uuid = "device-1",
        .change_id = std::string(account.at("changeId").as_string()),
        .change_password = "guessed"};
    EXPECT_TRUE(Send(MessageUserChangeUser::New(transfer))->IsWrongInputValue);

    transfer.change_password = std::string(account.at("changePassword").as_string());
    const auto reply = Send(MessageUserChangeUser::New(transfer));
    // After the transfer, the device can log in without having registered a club. This login also
    // stores the club's ID, with which the second transfer is compared.
    EXPECT_TRUE(reply->IsSuccess && !reply->IsWrongInputValue);
    LogIn();

    // The club asks for new credentials, which are then used on another device. The server must
    // ignore the spaces at the end of both values.
    const auto credentials = ReplyTo(MessageSetUserChangePass::New());
    transfer = {.uuid = "device-2",
                .change_id = credentials->change_id + " ",  // pasted with a space
                .change_password = credentials->change_password + " "};
    EXPECT_EQ(Send(MessageUserChangeUser::New(transfer))->ResultCode, MessageResultCode::Success);
    // A club belongs to one device at a time, so the transfer takes it away from the first one.
    EXPECT_TRUE(Send(MessageUserLogin::New({.uuid = "device-1"}))->IsNotFoundUser);
    EXPECT_EQ(ReplyTo(MessageUserLogin::New({.uuid = "device-2"}))->user->id, player);
    EXPECT_TRUE(Send(MessageUserChangeUser::New(transfer))->IsWrongInputValue)
        << "a transfer ID is valid only once";

    Send(MessageUserRegisterFacebook::New({.uuid = "device-2", .facebook_account = "account"}));
    // This device was neither registered nor the target of a transfer. Only the account identifies
    // the club.
    const auto login = ReplyTo(MessageUserLogin::New({.uuid = "device-3", .facebook_account = "account"}));
    ASSERT_TRUE(login) << "a linked social account opens the club on any device";
    EXPECT_EQ(login->user->id, player);
}

// Tests the server's protocol with raw HTTP requests, without the client's message classes.
class RawServer : public testing::Test {
protected:
    // The three values belong together. The hash is calculated from the target, including its
    // query, and from the body, so a change of a single character in either of them requires
    // another hash.
    struct SignedRequest {
        std::string target, body, hash;
    };

    RawServer() { Connect(world); }

    // Directs the following requests to the given server, whose address is in its settings. Tests
    // use it to replace the fixture's own world. The server isn't kept alive by this, so it must
    // exist as long as requests are sent to it.
    void Connect(const sample::SampleWorld& to) {
        const auto settings = boost::json::parse(to.Settings());
        client = std::make_unique<httplib::Client>(
            std::string(settings.at("apiHosts").at("QVT_Production").as_string()));
        client->set_read_timeout(60);  // long enough for busy machines
    }

    // Returns the JSON reply or, if the request failed, an object that contains only the HTTP status.
    boost::json::object Post(const SignedRequest& request, httplib::Headers headers = {}) {
        // The headers are passed by value, because the hash is added to them.
        headers.emplace("X-Oxu-RequestHash", request.hash);
        const auto reply = client->Post(request.target.c_str(), headers, request.body, "application/json");
        // A failed request doesn't throw an exception here. Its result has no "result_code",
        // however, so a test that reads this key with at() then fails with an exception.
        if (!reply || reply->status != 200) return {{"status", reply ? reply->status : noReply}};
        // The hash is only updated by successful HTTP replies, including those whose result code
        // reports a problem. After a failed request, the previous one remains.
        masterHash = reply->get_header_value("HTTP_X_OXU_MASTERDATAVERSIONHASH");
        return boost::json::parse(reply->body).as_object();
    }

    static constexpr int noReply = 999;  // stands for the HTTP status if there was no reply

    // Result codes of the protocol.
    static constexpr int success = 0, wrongArgument = 3, unknownDevice = 105, outdatedTables = 109,
                         maintenance = 199, accountClosed = 291;

    // The hashes of these two requests are fixed texts and aren't calculated by functions of the
    // project. If the calculation on the server changed, the requests would be refused even if the
    // client's code had changed in the same way.
    const SignedRequest serverInfo{
        .target = "/api/app/get_server_info?client_type=2&client_version=1.0.2&time_stamp=639343583330000000",
        .body = R"({"platform_type":2,"client_version":"1.0.2"})",
        .hash = "a0e004e4d9e78e9637325b0320339220907cc2872aff4ad946feb00d34d4ead0"};
    const SignedRequest login{
        .target = "/api/user/login?client_type=2&client_version=1.0.2&time_stamp=639343583330000000",
        .body =
            R"({"uuid":"5d4c9a52-0c1e-4b7e-9d0a-3f6f2b1c8e77","platform_type":2,"facebook_account":"","device_token":"","language_id":2})",
        .hash = "072c7e9887535852acfcc4204c664d49944dd75b511ebe1db03c18a30b32157d"};

    FixedDate date;  // must start before the world does
    sample::SampleWorld world;
    std::unique_ptr<httplib::Client> client;
    std::string masterHash;  // hash of the master tables' versions, from the latest reply
};

TEST_F(RawServer, FollowsTheProtocol) {
    const auto info = Post(serverInfo);
    EXPECT_EQ(info.at("result_code"), success);
    EXPECT_EQ(info.at("release_version"), "1.0.2");
    EXPECT_TRUE(info.at("hostname").as_string().starts_with("http://127.0.0.1:"));
    EXPECT_TRUE(info.at("store_url").as_string().starts_with("https://"));
    // The time itself isn't known exactly, so only its length is compared with that of a date in
    // the expected format.
    EXPECT_EQ(info.at("time").as_string().size(), std::string("2026-12-23 03:30:00").size());
    EXPECT_FALSE(masterHash.empty());

    // This hash is valid, but for a different request. The server must compare it with the content
    // and not just accept a known value.
    const SignedRequest forged{.target = serverInfo.target, .body = serverInfo.body, .hash = login.hash};
    EXPECT_EQ(Post(forged).at("result_code"), wrongArgument);
    // The signature is right, so the request gets as far as the search for the device, which isn't
    // known before the command below.
    EXPECT_EQ(Post(login).at("result_code"), unknownDevice);

    world.Command("know");
    const auto loggedIn = Post(login);
    EXPECT_EQ(loggedIn.at("result_code"), success);
    EXPECT_EQ(loggedIn.at("session_id").as_string().size(), 32u);
    const auto& user = loggedIn.at("user").as_object();
    for (const char* key :
         {"id", "id_game", "name", "level", "exp", "login_day_total", "login_day_continue", "last_login_dt",
          "max_friend_count", "base_emblem_id", "equip_emblem_id", "base_uniform_id", "equip_uniform_id",
          "max_footballer_count", "add_inventory_count"})
        EXPECT_TRUE(user.contains(key)) << key;
    EXPECT_EQ(loggedIn.at("login_bonuses").at(0).at("login_bonus_items").at(0).at(0).at("seq"), 1);
}

TEST_F(RawServer, LoadsTheWorldFromItsFile) {
    DeviceFolder folder;
    const std::string file = folder.path / "world.json";
    // Starts a server with the saved world, runs a command, and logs in.
    auto logInAfter = [&](const char* command) {
        // The server exists only during this call. The next call can therefore know the earlier
        // state only from the file.
        sample::SampleWorld savedWorld(file);
        savedWorld.Command(command);
        Connect(savedWorld);
        return Post(login);
    };
    // The three logins use the same file. The second happens a day later and raises the number of
    // login days. The third happens on the same day after another restart, so the number must have
    // been saved and must not rise again.
    const auto created = logInAfter("know").at("user");
    const auto nextDay = logInAfter("away 1").at("user");
    const auto loaded = logInAfter("clear").at("user");
    for (const char* key : {"id", "id_game", "name", "exp"})
        EXPECT_EQ(created.at(key), loaded.at(key)) << key;
    EXPECT_NE(created.at("login_day_total"), nextDay.at("login_day_total"));
    EXPECT_EQ(loaded.at("login_day_total"), nextDay.at("login_day_total"));

    // If the save file is damaged, the server renames it and creates a new world.
    engine::WriteFile(file, AsBytes("{\"clubs\""));
    // The file ends in the middle of the JSON text, so it can't be parsed. The next case is valid
    // JSON but contains no world.
    logInAfter("know");
    engine::WriteFile(file, AsBytes("{}"));
    logInAfter("know");
    // A file must be removed before a folder of the same name can be created. As a folder can't be
    // read as a file, this is the third kind of damage.
    std::filesystem::remove(file);
    std::filesystem::create_directory(file);
    EXPECT_EQ(logInAfter("know").at("result_code"), success);
    // Each damaged file gets a name of its own, so a later one doesn't overwrite an earlier one.
    for (const char* suffix : {".damaged", ".damaged2", ".damaged3"})
        EXPECT_TRUE(std::filesystem::exists(file + suffix)) << suffix;

    // If the save file can't be written, the server replies to requests with an error.
    constexpr int insufficientStorage = 507;
    // The proc file system of Linux doesn't allow new files or folders, not even for an
    // administrator. The path is therefore unwritable regardless of who runs the test.
    sample::SampleWorld unsavableWorld("/proc/nowhere/world.json");
    unsavableWorld.Command("know");
    Connect(unsavableWorld);
    EXPECT_EQ(Post(login).at("status"), insufficientStorage);
}

TEST_F(RawServer, ExecutesWorldCommands) {
    // Runs a command, and logs in. Returns the result code of the login, or the negated HTTP status if the
    // request failed.
    auto logInAfter = [&](const char* command) {
        EXPECT_EQ(world.Command(command), "") << command;
        // The hash from the latest reply tells the server which tables the client has. This is
        // what allows it to detect that they are outdated.
        const auto reply = Post(login, {{"X-Oxu-MASTERDATAVERSIONHASH", masterHash}});
        // The sign keeps the two kinds of numbers apart: the HTTP status 500 becomes -500, while a
        // result code of the server stays positive. A missing reply becomes -999.
        return reply.contains("status") ? -reply.at("status").to_number<int>()
                                        : reply.at("result_code").to_number<int>();
    };
    EXPECT_EQ(logInAfter("know"), success);
    // The code applies to a single login, as the command says "once". Commands without this word,
    // such as the next one, stay in effect until another command ends them.
    EXPECT_EQ(logInAfter("answer user/login 202 once"), 202);
    EXPECT_EQ(logInAfter("maintenance"), maintenance);
    // This request has no hash at all. During maintenance, the server doesn't complain about that
    // but reports the maintenance.
    EXPECT_EQ(Post({.target = "/api/app/get_master_data", .body = "{}"}).at("result_code"), maintenance);
    EXPECT_EQ(logInAfter("clear"), success);
    EXPECT_EQ(logInAfter("ban 4"), accountClosed);
    EXPECT_EQ(logInAfter("ban 0"), success);
    EXPECT_EQ(logInAfter("fail * once"), -500);
    EXPECT_EQ(logInAfter("drop user/login once"), -noReply);
    // The client still sends the hash of the previous tables and is refused. The refusal itself
    // contains the new hash, which Post stores, so the next login isn't refused for this reason.
    EXPECT_EQ(logInAfter("raise m_config"), outdatedTables);
    EXPECT_EQ(logInAfter("forget"), unknownDevice) << "the previous reply contained the new hash";
    EXPECT_EQ(logInAfter("stop"), -noReply);
    // The client isn't connected anew, so the server must be reachable at the same address after
    // the restart. The device is still unknown because of the earlier command.
    EXPECT_EQ(logInAfter("start"), unknownDevice);

    // The first call finds the logins from above and clears the record, so the second one finds
    // nothing.
    EXPECT_TRUE(world.ClearRequestsIfReceived("user/login"));
    EXPECT_FALSE(world.ClearRequestsIfReceived("user/login"));

    // An unknown request, a missing result code, an unknown table, an invalid number and an
    // unknown command. Each of them must return a message instead of being ignored.
    for (const char* wrong :
         {"answer user/nothing 3", "answer user/login", "raise m_nothing", "ban 7", "dance"})
        EXPECT_NE(world.Command(wrong), "") << wrong;
}

// Checks that a JSON record contains a key for every field of its type, even for empty values.
void ExpectAllKeys(const RecordType& type, const boost::json::object& record, std::string_view where) {
    for (const auto& field : type.fields) {
        // The check ends at the first missing key, because the next lines access its value. A
        // failure leaves this function but not the calling test.
        ASSERT_TRUE(record.contains(field.name)) << where << " lacks " << field.name;
        // An empty list must be sent as an empty array. A null would have the key but not the type
        // that the client expects.
        const bool isList = dynamic_cast<const values::ListTypeBase*>(field.type) != nullptr;
        EXPECT_TRUE(!isList || record.at(field.name).is_array()) << where << ": " << field.name;
    }
}

// Creates the body of a request from `validValues`. Fields that aren't listed there keep their defaults.
boost::json::object MakeBody(const RequestInfo& request, const boost::json::object& validValues) {
    // The fields come from a new object of the type that the request sends, so the body contains
    // exactly the fields that the client would send. A request without such a type gets an empty
    // body.
    boost::json::object body;
    if (request.sendType) body = JsonUtility::ToJson(*request.sendType, request.sendType->New().get());
    // Values are only replaced for fields that exist, so one table of values can serve all
    // requests, and no request receives fields that it doesn't have.
    for (auto& [name, value] : body)
        if (const auto* validValue = validValues.if_contains(name)) value = *validValue;
    // This field is a record of its own. It gets the default values of its type, as the table of
    // valid values has no entry for it.
    if (body.contains("assign_parameters"))
        body["assign_parameters"] = JsonUtility::ToJson(FootballerAssignParameter());
    return body;
}

TEST_F(RawServer, AnswersEveryRequest) {
    world.Command("know");
    const auto loggedIn = Post(login);
    const std::string session(loggedIn.at("session_id").as_string());
    const std::string key(boost::json::parse(world.Settings()).at("requestKey").as_string());
    // Signs a request in the way the client does. The hash covers the target, the body, the
    // session and the key, separated by spaces, and is sent as hexadecimal digits. The session in
    // the header must be the one in the hash, and the body must be sent exactly as it was hashed,
    // so it is converted to text only once.
    auto signAndPost = [&](std::string_view path, const boost::json::object& fields) {
        const std::string target = "/api/" + std::string(path) + "?client_type=2";
        const std::string body = boost::json::serialize(fields);
        const auto hash =
            EncryptUtility::CalcSha256(AsBytes(target + " " + body + " " + session + " " + key));
        return Post({.target = target, .body = body, .hash = Utility::BytesToHexString(hash)},
                    {{"X-Oxu-SessionId", session}});
    };

    // The IDs in the table below are requested from the server, because they depend on the world
    // that was created. The other values are fixed entries of the sample's tables.
    const auto team = signAndPost("user/get_all_user_team", {}).at("user_teams").at(1);
    const auto seasons = signAndPost("championship/get_season_list", {});
    const auto season = seasons.at("championship_seasons").as_array().back().at("id");
    const auto entry = seasons.at("championship_users").as_array().back();
    const auto league =
        signAndPost("championship/get_group_match_list", {{"championship_season_id", season}});
    const auto match = league.at("championship_matches").at(0).at("id");
    // A name has the same value in all requests that contain it, so each value must suit as many
    // of them as possible. Requests for which this doesn't work are in the list of permitted
    // refusals.
    const boost::json::object validValues = {{"championship_season_id", season},
                                             {"division", entry.at("division_rank")},
                                             {"group_ranking", entry.at("group_ranking")},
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
    // All requests share one session and one world, so each can change what a later one finds. A
    // new request that uses something up can therefore make another one fail.
    for (const RequestInfo& request : AllRequests()) {
        if (request.path == "app/get_master_data") continue;
        const auto reply = signAndPost(request.path, MakeBody(request, validValues));
        // A reply without a result code contains the HTTP status instead. It is printed with the
        // path, and the test ends.
        ASSERT_TRUE(reply.contains("result_code")) << request.path << " " << boost::json::serialize(reply);
        EXPECT_TRUE(reply.at("time").is_string()) << request.path;
        // A refused request isn't checked for its keys, as the reply may lack the data. It is only
        // noted, so that all unexpected refusals are reported together at the end.
        if (reply.at("result_code") != success)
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
    // The comparison works in one direction: a request in the list may also succeed, but one that
    // isn't listed must not be refused.
    for (const std::string& path : refused) EXPECT_TRUE(allowed.contains(path)) << path;
}

}  // namespace
