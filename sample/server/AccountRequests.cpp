#include "game/net/AccountMessages.h"

#include <algorithm>

#include "engine/text/TextLayout.h"
#include "game/core/EncryptUtility.h"
#include "game/core/Utility.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/masterdata/item/LoginBonusDatabase.h"
#include "game/masterdata/item/LoginBonusItemDatabase.h"
#include "sample/server/Challenge.h"
#include "sample/server/Championship.h"
#include "sample/server/Missions.h"
#include "sample/server/RequestRouter.h"
#include "sample/server/Words.h"

// Request handlers for login, registration, account transfer, currencies and items.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

std::string DigestOf(std::string_view transferId, std::string_view password) {
    const std::string text = std::string(transferId) + " " + std::string(password);
    return Utility::BytesToHexString(EncryptUtility::CalcSha256(AsBytes(text)));
}

std::shared_ptr<LoginBonus> MakeLoginBonusCampaign(const LoginBonusMaster& row) {
    auto campaign = std::make_shared<LoginBonus>();
    campaign->id = row.Id;
    campaign->login_bonus_type = static_cast<LoginBonus::BonusType>(row.LoginBonusType);
    campaign->name_tk = row.NameTk;
    campaign->priority = row.Priority;
    campaign->start_dt = row.StartDt;
    campaign->end_dt = row.EndDt;
    return campaign;
}

std::shared_ptr<LoginBonusItems> MakeLoginBonusReward(const LoginBonusItemMaster& row) {
    auto reward = std::make_shared<LoginBonusItems>();
    reward->id = row.Id;
    reward->login_bonus_id = row.LoginBonusId;
    reward->seq = row.Seq;
    reward->bonus_type = static_cast<LoginBonus::BonusType>(row.BonusType);
    reward->bonus_id = row.BonusId;
    reward->bonus_count = row.BonusCount;
    return reward;
}

// Creates the record of a login bonus campaign for the reply, with the rewards of all days. `loginDay` is the
// number of the player's current login day.
std::shared_ptr<LoginBonusData> MakeLoginBonus(const LoginBonusMaster& campaign, int loginDay) {
    auto bonus = std::make_shared<LoginBonusData>();
    bonus->login_bonus = MakeLoginBonusCampaign(campaign);
    auto& rewardsByDay = bonus->login_bonus_items;
    for (const auto& row : LoginBonusItemDatabase::GetAll()) {
        if (row.LoginBonusId != campaign.Id) continue;
        if (std::ssize(rewardsByDay) < row.Seq) rewardsByDay.resize(row.Seq);
        rewardsByDay[row.Seq - 1].push_back(MakeLoginBonusReward(row));
    }

    // After the last day of the campaign, the rewards start again.
    const int dayCount = static_cast<int>(rewardsByDay.size());
    if (dayCount > 0) bonus->received_seq = (loginDay - 1) % dayCount + 1;
    return bonus;
}

// Gives the club the bonuses of its login bonus campaigns. Called at the first login of a day. The campaign
// for new clubs only lasts a week.
List<LoginBonusData> GiveLoginBonuses(Club& club, std::int64_t now) {
    static constexpr int dailyCampaign = 1, firstWeekCampaign = 2, daysPerWeek = 7;
    club.login_bonus_day++;
    const bool isFirstWeek = club.login_bonus_day <= daysPerWeek;

    List<LoginBonusData> bonuses = Empty;
    for (const auto& row : LoginBonusDatabase::GetAll()) {
        const bool isRunning = row.Id == dailyCampaign || (row.Id == firstWeekCampaign && isFirstWeek);
        if (!isRunning) continue;
        auto bonus = MakeLoginBonus(row, club.login_bonus_day);
        for (const auto& item : bonus->login_bonus_items[bonus->received_seq - 1])
            club.Deliver(static_cast<int>(item->bonus_type), item->bonus_id, item->bonus_count,
                         "PRESENT_REASON_LOGIN", now);
        bonuses.push_back(bonus);
    }
    return bonuses;
}

// Returns the club of the device that logs in. If it has none, links it to the club of the player's social
// account, or to a new sample club if `givesSampleClubs` is set. Rejects the request if neither is possible,
// or if the device and the account belong to different clubs.
std::shared_ptr<Club> FindOrCreateClub(Caller& caller, const MessageUserLogin::MessageSendData& request) {
    World& world = caller.world;
    const auto deviceClub = world.FindByDevice(request.uuid);
    const auto accountClub = world.FindByFacebook(request.facebook_account);
    if (accountClub && accountClub != deviceClub) {
        if (deviceClub) throw Refusal(USER_ALREADY_EXISTS_USER);
        world.LinkDevice(*accountClub, request.uuid);
        return accountClub;
    }
    if (deviceClub) return deviceClub;
    if (world.givesSampleClubs) return world.AddSampleClub(request.uuid, caller.now);
    throw Refusal(USER_NOT_FOUND);
}

// Updates the last login of the simulated clubs, as if their owners logged in every four days.
void SimulateLogins(World& world, std::int64_t now) {
    constexpr std::int64_t loginInterval = 4 * secondsPerDay;
    for (const auto& club : world.Clubs()) {
        const std::int64_t lastLogin = ParseDate(club->user->last_login_dt);
        if (club->HasPlayer() || now < lastLogin + loginInterval) continue;
        club->user = Clone(*club->user);
        club->user->last_login_dt = FormatDate(now - (now - lastLogin) % loginInterval);
    }
}

// Withdraws the club from the championship if its player was absent for too long. Returns for how many days
// the player was absent. From CS_USER_EXCLUSION_NEEDED_NOT_LOGIN_DAYS on, the home screen shows a message
// that the club was withdrawn, so the result stays below this number if it wasn't.
int WithdrawIfAbsent(Caller& caller, Club& club) {
    const std::int64_t lastLogin = ParseDate(club.user->last_login_dt);
    const int daysAway = DaysBetween(lastLogin, caller.now);
    const int maxDaysAway = ConfigDatabase::GetConfig<int>("CS_USER_EXCLUSION_NEEDED_NOT_LOGIN_DAYS");
    if (daysAway < maxDaysAway) return daysAway;

    // The player's absence starts with the club's last request, not with its last login, because the client
    // can stay open for days.
    const std::int64_t lastActivity = std::max(lastLogin, club.stamina_time);
    const std::int64_t withdrawalTime = lastActivity + maxDaysAway * secondsPerDay;
    const bool isWithdrawn =
        caller.now >= withdrawalTime && WithdrawFromSeason(caller.world, club, withdrawalTime);
    return isWithdrawn ? daysAway : maxDaysAway - 1;
}

// If this is the club's first login of the day, updates the number of login days and gives the club its login
// bonuses. Returns these bonuses.
List<LoginBonusData> AddLoginDay(Club& club, int daysAway, std::int64_t now) {
    UserData& user = *club.user;
    const bool isNewDay = daysAway > 0 || user.login_day_total == 0;
    if (!isNewDay) return Empty;

    user.login_day_total++;
    user.login_day_continue = daysAway == 1 ? user.login_day_continue + 1 : 1;
    return GiveLoginBonuses(club, now);
}

// Items are only marked as new until the next login.
void MarkItemsAsSeen(Club& club) {
    for (auto& item : club.items) {
        if (item->new_flag != UserItem::NewFlag::After) continue;
        item = Clone(*item);
        item->new_flag = UserItem::NewFlag::Before;
    }
}

MessageUserLogin::MessageReceiveData LogIn(Caller& caller, const MessageUserLogin::MessageSendData& request) {
    if (request.uuid.empty()) throw Refusal(INVALID_ARGUMENT, "the device id is missing");

    auto club = FindOrCreateClub(caller, request);
    SimulateLogins(caller.world, caller.now);
    DiscardUnfinishedMatch(caller.world, *club);
    club->RecoverVitality(caller.now);
    club->language_id = request.language_id;
    club->results_told = false;

    const int daysAway = WithdrawIfAbsent(caller, *club);
    // Simulates all due matches now, because the client requests the footballers' statistics right after the
    // login.
    AdvanceSeasons(caller.world, *club, caller.now);

    club->user = Clone(*club->user);
    const List<LoginBonusData> newBonuses = AddLoginDay(*club, daysAway, caller.now);
    AddDailyLogin(*club, caller.now);
    MarkItemsAsSeen(*club);
    club->user->last_login_dt = FormatDate(caller.now);

    LoginSummary& summary = caller.world.pendingLoginSummaries[club->Id()];
    if (!newBonuses.empty()) summary.bonuses = newBonuses;
    summary.daysAway = std::max(summary.daysAway, daysAway);

    MessageUserLogin::MessageReceiveData reply;
    reply.session_id = caller.world.LogIn(*club);
    reply.user = club->user;
    reply.ban_type = caller.world.warningLevel;
    reply.login_bonuses = summary.bonuses;
    reply.interval_days = summary.daysAway;
    reply.region_id = club->region_id;
    return reply;
}

// Returns true if players can choose this emblem or kit when they found a club.
bool IsForNewClubs(int itemId) {
    constexpr int forNewClubs = 1;
    const auto row = ItemDatabase::TryGet(itemId);
    return row && row->ItemParam2 == forNewClubs;
}

void RegisterClub(Caller& caller, const MessageUserRegisterUser::MessageSendData& request) {
    constexpr int japan = 1, restOfWorld = 2;  // ids in m_region_config
    if (request.uuid.empty()) throw Refusal(INVALID_ARGUMENT, "the device id is missing");
    if (caller.world.FindByDevice(request.uuid)) throw Refusal(USER_ALREADY_EXISTS_USER);

    const std::string name = Trim(request.name);
    if (name.empty() || HasForbiddenWord(name)) throw Refusal(NG_WORD_IS_USED_BY_CLUB_NAME_CHANGE);
    for (const auto& club : caller.world.Clubs())
        if (club->user->name == name) throw Refusal(USER_ALREADY_EXIST_USER_NAME);

    for (int itemId : {request.emblem_id, request.uniform_id})
        if (!IsForNewClubs(itemId))
            throw Refusal(INVALID_ARGUMENT, "new clubs can't choose item " + std::to_string(itemId));

    auto club = caller.world.Register(request.uuid, name, request.emblem_id, request.uniform_id, caller.now);
    club->facebook_account = request.facebook_account;
    club->region_id = request.device_country == "JPN" ? japan : restOfWorld;
}

// Moves a club to the device on which the player has entered its transfer id and password.
void TransferClub(Caller& caller, const MessageUserChangeUser::MessageSendData& request) {
    World& world = caller.world;
    if (request.change_id.empty() || request.uuid.empty()) throw Refusal(EMPTY_USER_ID);

    // Players may type the ID in lower case, or paste spaces together with the ID or the password.
    const std::string transferId = engine::ToUpperCase(Trim(request.change_id));
    const std::string password = Trim(request.change_password);
    if (transferId == world.sampleChangeId && password == world.sampleChangePassword) {
        world.AddSampleClub(request.uuid, caller.now);
        return;
    }

    const std::string digest = DigestOf(transferId, password);
    const auto found =
        std::ranges::find_if(world.Clubs(), [&](const auto& club) { return club->change_digest == digest; });
    if (found == world.Clubs().end()) throw Refusal(WRONG_INPUT_VALUE_USER_CHANGE);
    const auto club = *found;
    if (world.FindByDevice(request.uuid) == club) throw Refusal(USER_ALREADY_EXISTS_USER);

    // The club moves to the new device, and the transfer id can't be used again.
    club->devices = Empty;
    club->change_digest = Empty;
    world.LinkDevice(*club, request.uuid);
}

// Restores the club's vitality. Coins restore all of it, an item only a certain amount.
MessageUserRecoverUserVitality::MessageReceiveData RestoreVitality(
    Caller& caller, const MessageUserRecoverUserVitality::MessageSendData& request) {
    static constexpr int byCoins = 0;
    Club& club = *caller.club;
    const int missingPoints = club.point->vitality_max - club.point->vitality;
    if (missingPoints <= 0) throw Refusal(USER_NOT_NEED_VITALITY_RECOVERY);

    if (request.item_id == byCoins) {
        const int price = ConfigDatabase::GetConfig<int>("NEEDED_COIN_FOR_RECOVER_BEHAVIOR");
        if (!club.Pay(ItemId::Coins, price)) throw Refusal(NOT_ENOUGH_POINT);
        club.AddVitality(missingPoints);
    } else {
        if (TypeOf(request.item_id) != ItemType::UserVitalityRecoverItem)
            throw Refusal(INVALID_ARGUMENT, "this item doesn't restore vitality");
        if (!club.Pay(request.item_id, 1)) throw Refusal(NOT_ENOUGH_POINT);
        club.AddVitality(ItemDatabase::Get(request.item_id).ItemParam1);
    }
    club.RecoverVitality(caller.now);
    return {.user_point = club.point, .user_items = club.items};
}

// Increases the number of footballers that the club can hold. Costs coins.
MessageAddInventory::MessageReceiveData BuyFootballerPlaces(Caller& caller) {
    Club& club = *caller.club;
    if (club.user->add_inventory_count >= ConfigDatabase::GetConfig<int>("MAX_INVENTORY_COUNT"))
        throw Refusal(OVER_BUY_LIMIT_COUNT);
    if (!club.Pay(ItemId::Coins, ConfigDatabase::GetConfig<int>("INVENTORY_CONSUME_COIN_COUNT")))
        throw Refusal(NOT_ENOUGH_POINT);

    club.user = Clone(*club.user);
    club.user->add_inventory_count++;
    club.user->max_footballer_count += ConfigDatabase::GetConfig<int>("ADD_INVENTORY_COUNT");
    return {.user_items = club.items, .user_point = club.point, .user = club.user};
}

}  // namespace

void AddAccountRequests(RequestRouter& requests) {
    using enum RequestRouter::Session;
    requests.On<MessageUserLogin>(LogIn, NotNeeded);
    requests.On<MessageUserRegisterUser>(RegisterClub, NotNeeded);
    requests.On<MessageUserRegisterFacebook>(
        [](Caller& caller, const MessageUserRegisterFacebook::MessageSendData& request) {
            auto deviceClub = caller.world.FindByDevice(request.uuid);
            auto accountClub = caller.world.FindByFacebook(request.facebook_account);
            if (!deviceClub || (accountClub && accountClub != deviceClub)) throw Refusal(USER_NOT_FOUND);
            deviceClub->facebook_account = request.facebook_account;
        },
        NotNeeded);
    requests.On<MessageUserChangeUser>(TransferClub, NotNeeded);
    // Creates the transfer id and password with which the player can move the club to another device.
    requests.On<MessageSetUserChangePass>([](Caller& caller) {
        constexpr std::size_t idLength = 9, passwordLength = 10;
        MessageSetUserChangePass::MessageReceiveData reply;
        reply.change_id = caller.world.RandomText(idLength);
        reply.change_password = caller.world.RandomText(passwordLength);
        caller.club->change_digest = DigestOf(reply.change_id, reply.change_password);
        return reply;
    });

    requests.On<MessageUserGetUser>([](Caller& caller, const MessageUserGetUser::MessageSendData& request) {
        if (!request.user_id) throw Refusal(EMPTY_USER_ID);
        auto club = caller.world.Find(*request.user_id);
        if (!club) throw Refusal(USER_IS_NOT_FOUND);
        return MessageUserGetUser::MessageReceiveData{.user = club->user};
    });
    requests.On<MessageUserGetUserPoint>([](Caller& caller) {
        return MessageUserGetUserPoint::MessageReceiveData{.user_point = caller.club->point};
    });
    requests.On<MessageUserGetUserItem>([](Caller& caller) {
        List<UserItem> ownedItems(caller.club->items);
        std::erase_if(ownedItems, [](const auto& item) { return item->num < 1; });
        return MessageUserGetUserItem::MessageReceiveData{.user_items = ownedItems};
    });
    requests.On<MessageUserRecoverUserVitality>(RestoreVitality);
    requests.On<MessageAddInventory>(BuyFootballerPlaces);

    // The server doesn't need to know how far the player is in the first tutorial.
    requests.On<MessageSetUserInitTutorial>(
        [](Caller&, const MessageSetUserInitTutorial::MessageSendData&) {}, NotNeeded);
    requests.On<MessageFinishUserInitTutorial>([](Caller&) {});
    requests.On<MessageSetUserTutorial>(
        [](Caller& caller, const MessageSetUserTutorial::MessageSendData& request) {
            auto& tutorials = caller.club->tutorials;
            if (std::ranges::find(tutorials, request.tutorial_id) == tutorials.end())
                tutorials.push_back(request.tutorial_id);
        });
}

}  // namespace sample
