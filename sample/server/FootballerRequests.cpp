#include <algorithm>
#include <cmath>
#include <set>

#include "game/core/GameDefinition.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/net/FootballerMessages.h"
#include "sample/server/Missions.h"
#include "sample/server/RequestRouter.h"

// Request handlers for the player's footballers: locking, equipment, training, selling and stamina recovery.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

// Replaces a footballer's record with a copy, which can then be changed. A reply can still refer to the old
// record. Rejects the request if the club has no such footballer.
std::shared_ptr<UserFootballer> ReplaceWithCopy(Club& club, int id) {
    for (auto& footballer : club.footballers) {
        if (footballer->id != id) continue;
        footballer = Clone(*footballer);
        return footballer;
    }
    throw Refusal(USER_FOOTBALLER_IS_NOT_FOUND);
}

bool IsMember(const UserTeam& team, int footballerId) {
    return std::ranges::count(team.GetUserFootballerIDList(), footballerId) > 0;
}

// Refuses to remove footballers who are locked, in a championship squad, listed twice, or not in the club.
void CheckRemovable(const Club& club, const List<int>& ids) {
    for (int id : ids) {
        const auto footballer = club.Footballer(id);
        if (!footballer || std::ranges::count(ids, id) != 1) throw Refusal(USER_FOOTBALLER_IS_NOT_FOUND);
        if (footballer->lock_flag == UserFootballer::LockFlag::On)
            throw Refusal(INVALID_ARGUMENT, "a footballer is locked");

        for (const auto& team : club.teams)
            if (team->team_type == static_cast<int>(TeamType::Championship) && IsMember(*team, id))
                throw Refusal(USER_FOOTBALLER_IS_CONTAINED_CS_TEAM);
    }
}

// Chooses the footballer who replaces `removed` in a squad: the strongest one who isn't on the transfer list.
// The squad must not contain another card of the same person. Goalkeepers only replace goalkeepers. Returns 0
// if there is no such footballer.
int FindSubstitute(const Club& club, const UserTeam& team, const UserFootballer& removed) {
    auto isKeeper = [](const UserFootballer& footballer) {
        return footballer.GetBasePosition() == FootballerPositionType::Gk;
    };
    auto powerOf = [](const UserFootballer& footballer) {
        return footballer.GetTotalPower(FootballerGridPositionType::None);
    };

    std::set<int> persons;
    for (const auto& member : club.FootballersOf(team)) persons.insert(member->GetPersonId());
    std::shared_ptr<UserFootballer> best;
    for (const auto& candidate : club.footballers) {
        if (isKeeper(*candidate) != isKeeper(removed)) continue;
        if (candidate->trade_stat != UserFootballer::TradeFlag::Normal ||
            persons.contains(candidate->GetPersonId()))
            continue;
        if (!best || powerOf(*candidate) > powerOf(*best)) best = candidate;
    }
    return best ? best->id : 0;
}

// Returns a footballer's equipment to the club's items. It isn't marked as new again.
void ReturnEquipment(Club& club, UserFootballer& footballer) {
    const int itemId = std::exchange(footballer.equipment_id, 0);
    if (itemId) club.AddItem(itemId, 1)->new_flag = UserItem::NewFlag::Before;
}

// Returns true if the equipment is lost when a footballer takes it off.
bool CanOnlyBeWornOnce(int itemId) {
    if (!itemId) return false;
    const auto equipment = MasterEquipmentDatabase::TryGet(ItemDatabase::Get(itemId).ItemParam1);
    return equipment && equipment->Consumption;
}

// Replaces a footballer who has been removed from the club in all squads, also as a captain or set-piece
// taker.
void ReplaceInTeams(Club& club, const UserFootballer& removed) {
    for (auto& team : club.teams) {
        if (!IsMember(*team, removed.id)) continue;
        team = Clone(*team);
        const int substitute = FindSubstitute(club, *team, removed);
        for (int slot = 0; slot < UserTeam::SlotCount; slot++)
            if (team->FootballerId(slot) == removed.id) team->FootballerId(slot) = substitute;
        for (auto role : {&UserTeam::user_footballer_ck_id, &UserTeam::user_footballer_fk_id,
                          &UserTeam::user_footballer_pk_id, &UserTeam::user_footballer_captain_id})
            if ((*team).*role == removed.id) (*team).*role = substitute;
    }
}

// Removes footballers from the club and replaces them in its squads. The club keeps all their equipment, even
// if it can only be worn once: unlike a change of equipment, this doesn't warn the player. Returns the
// records of the removed footballers for the reply.
List<UserFootballer> RemoveFootballers(Club& club, const List<int>& ids, UserFootballer::DeleteFlag reason) {
    List<UserFootballer> removed = Empty;
    for (int id : ids) {
        auto footballer = ReplaceWithCopy(club, id);
        footballer->delete_stat = reason;
        ReturnEquipment(club, *footballer);
        std::erase(club.footballers, footballer);
        ReplaceInTeams(club, *footballer);
        removed.push_back(footballer);
    }
    return removed;
}

// Returns the experience that the footballer `base` gains when `material` is used up to train him. Must match
// the value that the training screen shows in advance.
int ExperienceOf(const FootballerMaster& base, const UserFootballer& material) {
    const FootballerMaster card = FootballerDatabase::Get(material.footballer_id);
    if (card.BaseExp == 0) return 0;

    float bonus = 0;
    if (FootballerDatabaseExtension::GetBasePosition(base) ==
        FootballerDatabaseExtension::GetBasePosition(card))
        bonus += ConfigDatabase::GetConfigKeyInt("REINFORCE_RATIO_SAME_POSITION");
    if (base.AttributeType == card.AttributeType)
        bonus += ConfigDatabase::GetConfigKeyInt("REINFORCE_RATIO_SAME_ATTRIBUTE");

    const int levelGroup = FootballerDatabaseExtension::GetLevelGroupID(card);
    const int levelBonus = FootballerLevelDatabase::GetLevelData(levelGroup, material.level).ExpRatio;
    const int exp = card.BaseExp + card.BaseExp * levelBonus / 100;
    return static_cast<int>(std::floor(exp * ((bonus + card.BaseExp) / card.BaseExp)));
}

// Returns true if `ids` contains footballers who can be used up to train the footballer `baseId`.
bool AreOtherFootballers(const List<int>& ids, int baseId) {
    return !ids.empty() && std::ranges::find(ids, baseId) == ids.end();
}

// Removes the footballers who were used up to train the footballer `base`, and counts the training for the
// club's missions. Returns the reply.
template <class Reply>
Reply FinishTraining(Caller& caller, const std::shared_ptr<UserFootballer>& base,
                     const List<int>& materialIds, UserFootballer::DeleteFlag reason) {
    Reply reply;
    reply.user_footballers = RemoveFootballers(*caller.club, materialIds, reason);
    reply.user_footballers.insert(reply.user_footballers.begin(), base);
    reply.user_point = caller.club->point;
    AddMissionProgress(*caller.club, MissionEvent::Train, caller.now);
    return reply;
}

// Returns the random result of a training. 0: normal experience, 1: 50% more, 2: twice as much.
int RollTrainingResult(World& world) {
    const int roll = world.Random(1, 100);
    if (roll > 95) return 2;
    return roll > 80 ? 1 : 0;
}

// Trains a footballer. The footballers in `target_ids` are used up, and he gains experience from them.
MessageUserExecReinforce::MessageReceiveData TrainFootballer(
    Caller& caller, const MessageUserExecReinforce::MessageSendData& request) {
    Club& club = *caller.club;
    CheckRemovable(club, request.target_ids);
    auto base = ReplaceWithCopy(club, request.base_id);
    if (!AreOtherFootballers(request.target_ids, request.base_id))
        throw Refusal(INVALID_ARGUMENT, "training needs other footballers");

    const FootballerMaster card = FootballerDatabase::Get(base->footballer_id);
    const int levelGroup = FootballerDatabaseExtension::GetLevelGroupID(card);
    const int price = FootballerLevelDatabase::GetLevelData(levelGroup, base->level).ComposeGamePoint;
    if (!club.Pay(ItemId::Cash, price * static_cast<int>(request.target_ids.size())))
        throw Refusal(NOT_ENOUGH_POINT);

    int exp = 0;
    for (int id : request.target_ids) exp += ExperienceOf(card, *club.Footballer(id));
    const int trainingResult = RollTrainingResult(caller.world);
    AddExperience(*base, exp + exp * trainingResult / 2);

    auto reply = FinishTraining<MessageUserExecReinforce::MessageReceiveData>(
        caller, base, request.target_ids, UserFootballer::DeleteFlag::ComposeDelete);
    reply.success_result = trainingResult;
    return reply;
}

// Returns how much a footballer contributes to a limit break when he is used up for it.
int LimitBreakPointsOf(const UserFootballer& material) {
    const int rarityId = FootballerDatabase::Get(material.footballer_id).RarityId;
    return FootballerRarityDatabase::Get(rarityId).StarNum + material.star_num.value_or(0) / 2;
}

// Returns the number of limit breaks that a footballer has completed when he has this number of points.
int CompletedLimitBreaks(int rarityId, int points, int oldCount) {
    int count = oldCount;
    while (count < GameDefinition::Specification::LimitBreakMaxCount &&
           points >= FootballerRarityDatabase::GetLimitBreakPts(rarityId, count))
        count++;
    return count;
}

// Uses up other cards of the same person (`target_ids`) to raise a footballer's level cap. Each of them
// contributes points, and the footballer completes a limit break when he has enough of them.
MessageUserExecLimitBreak::MessageReceiveData BreakLimit(
    Caller& caller, const MessageUserExecLimitBreak::MessageSendData& request) {
    Club& club = *caller.club;
    CheckRemovable(club, request.target_ids);
    auto base = ReplaceWithCopy(club, request.base_id);
    const FootballerMaster card = FootballerDatabase::Get(base->footballer_id);
    for (int id : request.target_ids)
        if (club.Footballer(id)->GetPersonId() != card.PersonId)
            throw Refusal(INVALID_ARGUMENT, "a limit break needs cards of the same person");
    const int oldCount = base->limit_break_num.value_or(0);
    const bool isMaximum = oldCount >= GameDefinition::Specification::LimitBreakMaxCount;
    if (!AreOtherFootballers(request.target_ids, request.base_id) || isMaximum)
        throw Refusal(INVALID_ARGUMENT, "no limit break is possible");

    const int price = FootballerRarityDatabase::GetLimitBreakCost(card.RarityId, oldCount);
    if (!club.Pay(ItemId::Cash, price * static_cast<int>(request.target_ids.size())))
        throw Refusal(NOT_ENOUGH_POINT);

    int points = base->star_num.value_or(0);
    for (int id : request.target_ids) points += LimitBreakPointsOf(*club.Footballer(id));
    points = std::min(points, FootballerRarityDatabase::GetMaxPts(card.RarityId));
    base->star_num = points;
    base->limit_break_num = CompletedLimitBreaks(card.RarityId, points, oldCount);

    return FinishTraining<MessageUserExecLimitBreak::MessageReceiveData>(
        caller, base, request.target_ids, UserFootballer::DeleteFlag::LimitBreakDelete);
}

MessageUserSellUserFootballer::MessageReceiveData SellFootballers(
    Caller& caller, const MessageUserSellUserFootballer::MessageSendData& request) {
    constexpr int cashPerLevel = 10;
    Club& club = *caller.club;
    CheckRemovable(club, request.user_footballer_ids);
    for (int id : request.user_footballer_ids) {
        const auto footballer = club.Footballer(id);
        const int rarityId = FootballerDatabase::Get(footballer->footballer_id).RarityId;
        const int basePrice = FootballerRarityDatabase::Get(rarityId).BaseSellingPrice;
        club.AddItem(ItemId::Cash, basePrice + footballer->level * cashPerLevel);
    }

    MessageUserSellUserFootballer::MessageReceiveData reply;
    reply.user_footballers =
        RemoveFootballers(club, request.user_footballer_ids, UserFootballer::DeleteFlag::SoldDelete);
    reply.user_point = club.point;
    return reply;
}

// For each ability, the request's field with the newly assigned points, and the footballer's field with the
// sum of all points assigned so far.
constexpr std::pair<int FootballerAssignParameter::*, std::optional<int> UserFootballer::*> assignedPoints[] =
    {{&FootballerAssignParameter::pas_point, &UserFootballer::pas_point},
     {&FootballerAssignParameter::dri_point, &UserFootballer::dri_point},
     {&FootballerAssignParameter::sho_point, &UserFootballer::sho_point},
     {&FootballerAssignParameter::cut_point, &UserFootballer::cut_point},
     {&FootballerAssignParameter::tkl_point, &UserFootballer::tkl_point},
     {&FootballerAssignParameter::blk_point, &UserFootballer::blk_point},
     {&FootballerAssignParameter::sav_point, &UserFootballer::sav_point},
     {&FootballerAssignParameter::rsh_point, &UserFootballer::rsh_point},
     {&FootballerAssignParameter::fed_point, &UserFootballer::fed_point},
     {&FootballerAssignParameter::sep_point, &UserFootballer::sep_point},
     {&FootballerAssignParameter::vsn_point, &UserFootballer::vsn_point},
     {&FootballerAssignParameter::men_point, &UserFootballer::men_point},
     {&FootballerAssignParameter::jdg_point, &UserFootballer::jdg_point},
     {&FootballerAssignParameter::rea_point, &UserFootballer::rea_point}};

// Assigns bonus points to a footballer's abilities.
MessageUserAssignUserFootballerParameters::MessageReceiveData AssignPoints(
    Caller& caller, const MessageUserAssignUserFootballerParameters::MessageSendData& request) {
    auto footballer = ReplaceWithCopy(*caller.club, request.user_footballer_id);
    if (!request.assign_parameters) throw Refusal(INVALID_ARGUMENT, "the points are missing");

    int total = 0;
    for (auto [newPoints, allPoints] : assignedPoints) {
        const int points = (*request.assign_parameters).*newPoints;
        if (points < 0) throw Refusal(INVALID_ARGUMENT, "assigned points can't be reduced");
        total += points;
    }
    const int price = total * 100;  // `bonus_point` is in hundredths of a point
    if (price > footballer->bonus_point.value_or(0)) throw Refusal(NOT_ENOUGH_POINT);

    *footballer->bonus_point -= price;
    for (auto [newPoints, allPoints] : assignedPoints) {
        const int oldPoints = ((*footballer).*allPoints).value_or(0);
        (*footballer).*allPoints = oldPoints + (*request.assign_parameters).*newPoints;
    }
    return {.user_footballer = footballer};
}

// Replaces a footballer's equipment, or only takes it off.
MessageSetUserFootballerEquipment::MessageReceiveData ChangeEquipment(
    Caller& caller, const MessageSetUserFootballerEquipment::MessageSendData& request) {
    static constexpr int putOn = 1;
    Club& club = *caller.club;
    auto footballer = ReplaceWithCopy(club, request.target_id);
    const int itemId = request.set_type == putOn ? request.item_id.value_or(0) : 0;
    if (itemId) {
        if (TypeOf(itemId) != ItemType::Equipment)
            throw Refusal(INVALID_ARGUMENT, "this item isn't equipment");
        if (!club.Pay(itemId, 1)) throw Refusal(INVALID_ARGUMENT, "the club doesn't own this item");
    }

    if (!CanOnlyBeWornOnce(footballer->equipment_id)) ReturnEquipment(club, *footballer);
    footballer->equipment_id = itemId;
    return {.user_footballer = footballer, .user_items = club.items};
}

// Fully restores the stamina of several footballers, using as many items as needed. The id 0 in the request
// means an empty slot in the squad.
MessageRecoverUserFootballerStamina::MessageReceiveData RestoreStamina(
    Caller& caller, const MessageRecoverUserFootballerStamina::MessageSendData& request) {
    Club& club = *caller.club;
    if (TypeOf(request.item_id) != ItemType::FootballerStaminaItem)
        throw Refusal(INVALID_ARGUMENT, "this item doesn't restore stamina");

    List<int> ids = request.user_footballer_ids;
    std::erase(ids, 0);
    int itemCount = 0;
    for (int id : ids) {
        const auto footballer = club.Footballer(id);
        if (!footballer) throw Refusal(USER_FOOTBALLER_IS_NOT_FOUND);
        itemCount += footballer->GetMaxStaminaItemNum(request.item_id);
    }
    if (!club.Pay(request.item_id, itemCount)) throw Refusal(NOT_ENOUGH_POINT);

    MessageRecoverUserFootballerStamina::MessageReceiveData reply;
    for (int id : ids) {
        auto footballer = ReplaceWithCopy(club, id);
        footballer->stamina = footballer->GetStaminaMax();
        reply.user_footballers.push_back(footballer);
    }
    reply.user_items = club.items;
    return reply;
}

void RestoreStaminaBy(UserFootballer& footballer, int percent) {
    const int maxStamina = footballer.max_stamina.value_or(0);
    const int restoredStamina = (maxStamina * percent + 99) / 100;  // rounded up
    footballer.stamina = std::min(maxStamina, footballer.stamina.value_or(0) + restoredStamina);
}

// Raises the footballer's form to the best level for a number of days. If an earlier team talk is still in
// effect, the new one extends it.
void HoldTeamTalk(UserFootballer& footballer, int days, std::int64_t now) {
    const std::int64_t start = std::max(now, ParseDate(footballer.vital_boost_dt));
    footballer.vital_boost_dt = FormatDate(start + days * secondsPerDay);
}

// Uses one item on each footballer: a drink or a team talk.
MessageUseFootballerItem::MessageReceiveData UseItemOnFootballers(
    Caller& caller, const MessageUseFootballerItem::MessageSendData& request) {
    Club& club = *caller.club;
    const List<int>& ids = request.user_footballer_ids;
    const ItemType type = TypeOf(request.item_id);
    if (type != ItemType::FootballerStaminaItem && type != ItemType::FootballerConditionBoost)
        throw Refusal(INVALID_ARGUMENT, "this item can't be used on footballers");

    for (int id : ids)
        if (!club.Footballer(id)) throw Refusal(USER_FOOTBALLER_IS_NOT_FOUND);
    if (!club.Pay(request.item_id, static_cast<int>(ids.size()))) throw Refusal(NOT_ENOUGH_POINT);

    const int effect = ItemDatabase::Get(request.item_id).ItemParam1;
    MessageUseFootballerItem::MessageReceiveData reply;
    for (int id : ids) {
        auto footballer = ReplaceWithCopy(club, id);
        if (type == ItemType::FootballerStaminaItem)
            RestoreStaminaBy(*footballer, effect);
        else
            HoldTeamTalk(*footballer, effect, caller.now);
        reply.user_footballers.push_back(footballer);
    }
    reply.user_items = club.items;
    return reply;
}

}  // namespace

void AddFootballerRequests(RequestRouter& requests) {
    requests.On<MessageUserGetUserFootballerList>([](Caller& caller) {
        return MessageUserGetUserFootballerList::MessageReceiveData{.footballers = caller.club->footballers};
    });
    requests.On<MessageGetUserFootballerHistory>([](Caller& caller) {
        MessageGetUserFootballerHistory::MessageReceiveData reply;
        for (int card : caller.club->history) {
            auto entry = std::make_shared<MessageGetUserFootballerHistory::UserFootballerHistory>();
            entry->id = static_cast<int>(reply.user_footballer_histories.size()) + 1;
            entry->footballer_id = card;
            reply.user_footballer_histories.push_back(entry);
        }
        return reply;
    });
    requests.On<MessageSetLockStateUserFootballer>(
        [](Caller& caller, const MessageSetLockStateUserFootballer::MessageSendData& request) {
            auto footballer = ReplaceWithCopy(*caller.club, request.user_footballer_id);
            footballer->lock_flag =
                request.lock_state ? UserFootballer::LockFlag::On : UserFootballer::LockFlag::Off;
            return MessageSetLockStateUserFootballer::MessageReceiveData{.user_footballer = footballer};
        });
    requests.On<MessageSetUserFootballerNewFlag>(
        [](Caller& caller, const MessageSetUserFootballerNewFlag::MessageSendData& request) {
            for (int id : request.user_footballer_ids) ReplaceWithCopy(*caller.club, id)->new_flag = 0;
        });
    requests.On<MessageSetUserFootballerEquipment>(ChangeEquipment);
    requests.On<MessageUserAssignUserFootballerParameters>(AssignPoints);
    requests.On<MessageUserExecReinforce>(TrainFootballer);
    requests.On<MessageUserExecLimitBreak>(BreakLimit);
    requests.On<MessageUserSellUserFootballer>(SellFootballers);
    requests.On<MessageRecoverUserFootballerStamina>(RestoreStamina);
    requests.On<MessageUseFootballerItem>(UseItemOnFootballers);
}

}  // namespace sample
