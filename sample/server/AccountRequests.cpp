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

std::string Digest(std::string_view id, std::string_view password) {
    const std::string text = std::string(id) + " " + std::string(password);
    return Utility::BytesToHexString(EncryptUtility::CalcSha256(AsBytes(text)));
}

// Creates the record of a login bonus campaign for the reply, with the rewards of all days. `day` is the
// number of the player's current login day. After the last day of the campaign, the rewards start again.
std::shared_ptr<LoginBonusData> MakeLoginBonus(const LoginBonusMaster& row, int day) {
    auto bonus = std::make_shared<LoginBonusData>();
    auto head = bonus->login_bonus = std::make_shared<LoginBonus>();
    head->id = row.Id;
    head->login_bonus_type = static_cast<LoginBonus::BonusType>(row.LoginBonusType);
    head->name_tk = row.NameTk;
    head->priority = row.Priority;
    head->start_dt = row.StartDt;
    head->end_dt = row.EndDt;
    for (const auto& line : LoginBonusItemDatabase::GetAll()) {
        if (line.LoginBonusId != row.Id) continue;
        auto item = std::make_shared<LoginBonusItems>();
        item->id = line.Id;
        item->login_bonus_id = line.LoginBonusId;
        item->seq = line.Seq;
        item->bonus_type = static_cast<LoginBonus::BonusType>(line.BonusType);
        item->bonus_id = line.BonusId;
        item->bonus_count = line.BonusCount;
        if (bonus->login_bonus_items.size() < static_cast<std::size_t>(line.Seq))
            bonus->login_bonus_items.resize(line.Seq);
        bonus->login_bonus_items[line.Seq - 1].push_back(item);
    }
    if (int days = static_cast<int>(bonus->login_bonus_items.size()))
        bonus->received_seq = (day - 1) % days + 1;
    return bonus;
}

// Gives the club the bonuses of its login bonus campaigns. Called at the first login of a day. The campaign
// for new clubs only lasts a week.
List<LoginBonusData> GiveLoginBonuses(Club& club, std::int64_t now) {
    static constexpr int dailyCampaign = 1, firstWeekCampaign = 2, daysPerWeek = 7;
    List<LoginBonusData> bonuses = Empty;
    club.login_bonus_day++;
    for (const auto& row : LoginBonusDatabase::GetAll()) {
        bool isRunning =
            row.Id == dailyCampaign || (row.Id == firstWeekCampaign && club.login_bonus_day <= daysPerWeek);
        if (!isRunning) continue;
        auto bonus = MakeLoginBonus(row, club.login_bonus_day);
        for (const auto& item : bonus->login_bonus_items[bonus->received_seq - 1])
            club.Deliver(static_cast<int>(item->bonus_type), item->bonus_id, item->bonus_count,
                         "PRESENT_REASON_LOGIN", now);
        bonuses.push_back(bonus);
    }
    return bonuses;
}

std::shared_ptr<Club> FindOrCreateClub(Caller& caller, const MessageUserLogin::MessageSendData& request) {
    World& world = caller.world;
    auto club = world.FindByDevice(request.uuid);
    if (auto linkedClub = world.FindByFacebook(request.facebook_account); linkedClub && linkedClub != club) {
        if (club) throw Refusal(USER_ALREADY_EXISTS_USER);
        world.LinkDevice(*linkedClub, request.uuid);
        club = linkedClub;
    }
    if (!club && world.givesSampleClubs) club = world.AddSampleClub(request.uuid, caller.now);
    if (!club) throw Refusal(USER_NOT_FOUND);
    return club;
}

// Updates the last login of the simulated clubs, as if their owners logged in every four days.
void SimulateLogins(World& world, std::int64_t now) {
    constexpr std::int64_t loginInterval = 4 * secondsPerDay;
    for (const auto& club : world.Clubs()) {
        const std::int64_t last = ParseDate(club->user->last_login_dt);
        if (!club->devices.empty() || now < last + loginInterval) continue;
        club->user = Clone(*club->user);
        club->user->last_login_dt = FormatDate(now - (now - last) % loginInterval);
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

    MessageUserLogin::MessageReceiveData reply;
    const std::int64_t lastLogin = ParseDate(club->user->last_login_dt);
    std::int64_t days = caller.now / secondsPerDay - lastLogin / secondsPerDay;
    // After this many days of absence, the home screen shows a message that the club was withdrawn from the
    // championship.
    const int maxDaysAway = ConfigDatabase::GetConfig<int>("CS_USER_EXCLUSION_NEEDED_NOT_LOGIN_DAYS");
    // The player's absence starts with the club's last request, not with its last login, because the client
    // can stay open for days.
    const std::int64_t lastActivity = std::max(lastLogin, club->stamina_time);
    const std::int64_t withdrawalTime = lastActivity + maxDaysAway * secondsPerDay;
    if (days >= maxDaysAway &&
        (caller.now < withdrawalTime || !WithdrawFromSeason(caller.world, *club, withdrawalTime)))
        days = maxDaysAway - 1;
    // Simulates all due matches now, because the client requests the footballers' statistics right after the
    // login.
    AdvanceSeasons(caller.world, *club, caller.now);
    reply.login_bonuses = Empty;
    auto user = club->user = Clone(*club->user);
    if (days > 0 || user->login_day_total == 0) {
        user->login_day_total++;
        user->login_day_continue = days == 1 ? user->login_day_continue + 1 : 1;
        reply.login_bonuses = GiveLoginBonuses(*club, caller.now);
    }
    CountLogin(*club, caller.now);
    // Items are only marked as new until the next login.
    for (auto& item : club->items)
        if (item->new_flag == UserItem::NewFlag::After) {
            item = Clone(*item);
            item->new_flag = UserItem::NewFlag::Before;
        }
    user->last_login_dt = FormatDate(caller.now);
    LoginSummary& summary = caller.world.pendingLoginSummaries[club->Id()];
    if (!reply.login_bonuses.empty()) summary.bonuses = reply.login_bonuses;
    summary.daysAway = std::max(summary.daysAway, static_cast<int>(days));
    reply.session_id = caller.world.LogIn(*club);
    reply.user = user;
    reply.ban_type = caller.world.warningLevel;
    reply.login_bonuses = summary.bonuses;
    reply.interval_days = summary.daysAway;
    reply.region_id = club->region_id;
    return reply;
}

void Register(Caller& caller, const MessageUserRegisterUser::MessageSendData& request) {
    if (request.uuid.empty()) throw Refusal(INVALID_ARGUMENT, "the device id is missing");
    if (caller.world.FindByDevice(request.uuid)) throw Refusal(USER_ALREADY_EXISTS_USER);
    const std::string name = Trim(request.name);
    if (name.empty() || HasForbiddenWord(name)) throw Refusal(NG_WORD_IS_USED_BY_CLUB_NAME_CHANGE);
    for (const auto& club : caller.world.Clubs())
        if (club->user->name == name) throw Refusal(USER_ALREADY_EXIST_USER_NAME);
    for (int item : {request.emblem_id, request.uniform_id})
        if (ItemDatabase::TryGet(item).value_or(ItemMaster()).ItemParam2 != 1)
            throw Refusal(INVALID_ARGUMENT, "new clubs can't choose item " + std::to_string(item));
    auto club = caller.world.Register(request.uuid, name, request.emblem_id, request.uniform_id, caller.now);
    club->facebook_account = request.facebook_account;
    club->region_id = request.device_country == "JPN" ? 1 : 2;
}

void ChangeUser(Caller& caller, const MessageUserChangeUser::MessageSendData& request) {
    World& world = caller.world;
    if (request.change_id.empty() || request.uuid.empty()) throw Refusal(EMPTY_USER_ID);
    const std::string id = engine::ToUpperCase(request.change_id);  // players may type it in lower case
    if (id == world.sampleChangeId && request.change_password == world.sampleChangePassword) {
        world.AddSampleClub(request.uuid, caller.now);
        return;
    }
    std::string digest = Digest(id, request.change_password);
    auto found =
        std::ranges::find_if(world.Clubs(), [&](const auto& club) { return club->change_digest == digest; });
    if (found == world.Clubs().end()) throw Refusal(WRONG_INPUT_VALUE_USER_CHANGE);
    auto club = *found;
    if (world.FindByDevice(request.uuid) == club) throw Refusal(USER_ALREADY_EXISTS_USER);
    club->devices = Empty;
    club->change_digest = Empty;
    world.LinkDevice(*club, request.uuid);
}

MessageUserRecoverUserVitality::MessageReceiveData RecoverVitality(
    Caller& caller, const MessageUserRecoverUserVitality::MessageSendData& request) {
    static constexpr int byCoins = 0;
    Club& club = *caller.club;
    int missing = club.point->vitality_max - club.point->vitality;
    if (missing <= 0) throw Refusal(USER_NOT_NEED_VITALITY_RECOVERY);
    int points = missing, price = 1;
    if (request.item_id == byCoins) {
        price = ConfigDatabase::GetConfig<int>("NEEDED_COIN_FOR_RECOVER_BEHAVIOR");
    } else {
        if (TypeOf(request.item_id) != ItemType::UserVitalityRecoverItem)
            throw Refusal(INVALID_ARGUMENT, "this item doesn't restore vitality");
        points = ItemDatabase::Get(request.item_id).ItemParam1;
    }
    if (!club.Pay(request.item_id == byCoins ? ItemId::Coins : request.item_id, price))
        throw Refusal(NOT_ENOUGH_POINT);
    club.AddVitality(points);
    club.RecoverVitality(caller.now);
    return {{}, club.point, club.items};
}

MessageAddInventory::MessageReceiveData AddInventory(Caller& caller) {
    Club& club = *caller.club;
    if (club.user->add_inventory_count >= ConfigDatabase::GetConfig<int>("MAX_INVENTORY_COUNT"))
        throw Refusal(OVER_BUY_LIMIT_COUNT);
    if (!club.Pay(ItemId::Coins, ConfigDatabase::GetConfig<int>("INVENTORY_CONSUME_COIN_COUNT")))
        throw Refusal(NOT_ENOUGH_POINT);
    club.user = Clone(*club.user);
    club.user->add_inventory_count++;
    club.user->max_footballer_count += ConfigDatabase::GetConfig<int>("ADD_INVENTORY_COUNT");
    return {{}, club.items, club.point, club.user};
}

}  // namespace

void AddAccountRequests(RequestRouter& requests) {
    using enum RequestRouter::Session;
    requests.On<MessageUserLogin>(LogIn, NotNeeded);
    requests.On<MessageUserRegisterUser>(Register, NotNeeded);
    requests.On<MessageUserRegisterFacebook>(
        [](Caller& caller, const MessageUserRegisterFacebook::MessageSendData& request) {
            auto club = caller.world.FindByDevice(request.uuid);
            auto linkedClub = caller.world.FindByFacebook(request.facebook_account);
            if (!club || (linkedClub && linkedClub != club)) throw Refusal(USER_NOT_FOUND);
            club->facebook_account = request.facebook_account;
        },
        NotNeeded);
    requests.On<MessageUserChangeUser>(ChangeUser, NotNeeded);
    requests.On<MessageSetUserChangePass>([](Caller& caller) {
        MessageSetUserChangePass::MessageReceiveData reply;
        reply.change_id = caller.world.RandomText(9);
        reply.change_password = caller.world.RandomText(10);
        caller.club->change_digest = Digest(reply.change_id, reply.change_password);
        return reply;
    });

    requests.On<MessageUserGetUser>([](Caller& caller, const MessageUserGetUser::MessageSendData& request) {
        if (!request.user_id) throw Refusal(EMPTY_USER_ID);
        auto club = caller.world.Find(*request.user_id);
        if (!club) throw Refusal(USER_IS_NOT_FOUND);
        return MessageUserGetUser::MessageReceiveData{{}, club->user};
    });
    requests.On<MessageUserGetUserPoint>([](Caller& caller) {
        return MessageUserGetUserPoint::MessageReceiveData{{}, caller.club->point};
    });
    requests.On<MessageUserGetUserItem>([](Caller& caller) {
        List<UserItem> ownedItems(caller.club->items);
        std::erase_if(ownedItems, [](const auto& item) { return item->num < 1; });
        return MessageUserGetUserItem::MessageReceiveData{{}, ownedItems};
    });
    requests.On<MessageUserRecoverUserVitality>(RecoverVitality);
    requests.On<MessageAddInventory>(AddInventory);

    requests.On<MessageSetUserInitTutorial>(
        [](Caller&, const MessageSetUserInitTutorial::MessageSendData&) {}, NotNeeded);
    requests.On<MessageSetUserTutorial>(
        [](Caller& caller, const MessageSetUserTutorial::MessageSendData& request) {
            auto& tutorials = caller.club->tutorials;
            if (std::ranges::find(tutorials, request.tutorial_id) == tutorials.end())
                tutorials.push_back(request.tutorial_id);
        });
    requests.On<MessageFinishUserInitTutorial>([](Caller&) {});
}

}  // namespace sample
