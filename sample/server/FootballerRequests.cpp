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

using F = UserFootballer;

// Copies a footballer's record before it is changed, because a reply can still refer to the old record.
// Rejects the request if the club has no such footballer.
std::shared_ptr<F> CopyForChange(Club& club, int id) {
    for (auto& footballer : club.footballers)
        if (footballer->id == id) return footballer = Clone(*footballer);
    throw Refusal(USER_FOOTBALLER_IS_NOT_FOUND);
}

// Refuses to remove footballers who are locked, in a championship squad, listed twice, or not in the club.
void CheckRemovable(const Club& club, const List<int>& ids) {
    for (int id : ids) {
        auto footballer = club.Footballer(id);
        if (!footballer || std::ranges::count(ids, id) != 1) throw Refusal(USER_FOOTBALLER_IS_NOT_FOUND);
        if (footballer->lock_flag == F::LockFlag::On)
            throw Refusal(INVALID_ARGUMENT, "a footballer is locked");
        for (const auto& team : club.teams)
            if (team->team_type == static_cast<int>(TeamType::Championship) &&
                std::ranges::count(team->GetUserFootballerIDList(), id) > 0)
                throw Refusal(USER_FOOTBALLER_IS_CONTAINED_CS_TEAM);
    }
}

// Chooses the footballer who replaces `removed` in a squad: the strongest one who isn't on the transfer list.
// The squad must not contain another card of the same person. Goalkeepers only replace goalkeepers. Returns 0
// if there is no such footballer.
int FindSubstitute(const Club& club, const UserTeam& team, const F& removed) {
    auto isKeeper = [](const F& footballer) {
        return footballer.GetBasePosition() == FootballerPositionType::Gk;
    };
    std::set<int> persons;
    for (const auto& member : club.FootballersOf(team)) persons.insert(member->GetPersonId());
    std::shared_ptr<F> best;
    auto power = [](const F& footballer) {
        return footballer.GetTotalPower(FootballerGridPositionType::None);
    };
    for (const auto& other : club.footballers)
        if (other->trade_stat == F::TradeFlag::Normal && isKeeper(*other) == isKeeper(removed) &&
            !persons.contains(other->GetPersonId()) && (!best || power(*other) > power(*best)))
            best = other;
    return best ? best->id : 0;
}

// Removes a footballer's equipment and returns it to the club's items, unless it can only be worn once.
void RemoveEquipment(Club& club, F& footballer) {
    const int item = std::exchange(footballer.equipment_id, 0);
    if (!item) return;
    auto equipment = MasterEquipmentDatabase::TryGet(ItemDatabase::Get(item).ItemParam1);
    if (!equipment || !equipment->Consumption) club.AddItem(item, 1);
}

// Removes footballers from the club and replaces them in its squads. Returns the records of the removed
// footballers for the reply.
List<F> Remove(Club& club, const List<int>& ids, F::DeleteFlag reason) {
    List<F> removed = Empty;
    for (int id : ids) {
        auto footballer = CopyForChange(club, id);
        footballer->delete_stat = reason;
        RemoveEquipment(club, *footballer);
        removed.push_back(footballer);
        std::erase(club.footballers, footballer);
        for (auto& team : club.teams) {
            if (std::ranges::count(team->GetUserFootballerIDList(), id) == 0) continue;
            team = Clone(*team);
            const int substitute = FindSubstitute(club, *team, *footballer);
            for (int slot = 0; slot < UserTeam::SlotCount; slot++)
                if (team->Footballer(slot) == id) team->Footballer(slot) = substitute;
            for (auto role : {&UserTeam::user_footballer_ck_id, &UserTeam::user_footballer_fk_id,
                              &UserTeam::user_footballer_pk_id, &UserTeam::user_footballer_captain_id})
                if ((*team).*role == id) (*team).*role = substitute;
        }
    }
    return removed;
}

// Returns the experience that the footballer `base` gains when `material` is used up to train him. Must match
// the value that the training screen shows in advance.
int ExperienceOf(const FootballerMaster& base, const F& material) {
    FootballerMaster card = FootballerDatabase::Get(material.footballer_id);
    if (card.BaseExp == 0) return 0;
    float bonus = 0;
    if (FootballerDatabaseExtension::GetBasePosition(base) ==
        FootballerDatabaseExtension::GetBasePosition(card))
        bonus += ConfigDatabase::GetConfigKeyInt("REINFORCE_RATIO_SAME_POSITION");
    if (base.AttributeType == card.AttributeType)
        bonus += ConfigDatabase::GetConfigKeyInt("REINFORCE_RATIO_SAME_ATTRIBUTE");
    int ratio = FootballerLevelDatabase::GetLevelData(FootballerDatabaseExtension::GetLevelGroupID(card),
                                                      material.level)
                    .ExpRatio;
    int exp = card.BaseExp + card.BaseExp * ratio / 100;
    return static_cast<int>(std::floor(exp * ((bonus + card.BaseExp) / card.BaseExp)));
}

MessageUserExecReinforce::MessageReceiveData Reinforce(
    Caller& caller, const MessageUserExecReinforce::MessageSendData& request) {
    Club& club = *caller.club;
    CheckRemovable(club, request.target_ids);
    auto base = CopyForChange(club, request.base_id);
    FootballerMaster card = FootballerDatabase::Get(base->footballer_id);
    int group = FootballerDatabaseExtension::GetLevelGroupID(card);
    int price = FootballerLevelDatabase::GetLevelData(group, base->level).ComposeGamePoint;
    if (request.target_ids.empty() ||
        std::ranges::find(request.target_ids, request.base_id) != request.target_ids.end())
        throw Refusal(INVALID_ARGUMENT, "training needs other footballers");
    if (!club.Pay(ItemId::Cash, price * static_cast<int>(request.target_ids.size())))
        throw Refusal(NOT_ENOUGH_POINT);

    int exp = 0;
    for (int id : request.target_ids) exp += ExperienceOf(card, *club.Footballer(id));
    MessageUserExecReinforce::MessageReceiveData reply;
    int roll = caller.world.Random(1, 100);
    // The random result of the training. 0: normal experience, 1: 50% more, 2: twice as much.
    reply.success_result = roll > 95 ? 2 : roll > 80 ? 1 : 0;
    AddExperience(*base, exp + exp * reply.success_result / 2);

    reply.user_footballers = Remove(club, request.target_ids, F::DeleteFlag::ComposeDelete);
    reply.user_footballers.insert(reply.user_footballers.begin(), base);
    reply.user_point = club.point;
    CountMissionEvent(club, MissionEvent::Train, caller.now);
    return reply;
}

MessageUserExecLimitBreak::MessageReceiveData BreakLimit(
    Caller& caller, const MessageUserExecLimitBreak::MessageSendData& request) {
    constexpr int lastLimitBreak = GameDefinition::Specification::LimitBreakMaxCount;
    Club& club = *caller.club;
    CheckRemovable(club, request.target_ids);
    auto base = CopyForChange(club, request.base_id);
    FootballerMaster card = FootballerDatabase::Get(base->footballer_id);
    int rarity = card.RarityId, done = base->limit_break_num.value_or(0);
    for (int id : request.target_ids)
        if (club.Footballer(id)->GetPersonId() != card.PersonId)
            throw Refusal(INVALID_ARGUMENT, "a limit break needs cards of the same person");
    if (request.target_ids.empty() ||
        std::ranges::find(request.target_ids, request.base_id) != request.target_ids.end() ||
        done >= lastLimitBreak)
        throw Refusal(INVALID_ARGUMENT, "no limit break is possible");
    int price = FootballerRarityDatabase::GetLimitBreakCost(rarity, done);
    if (!club.Pay(ItemId::Cash, price * static_cast<int>(request.target_ids.size())))
        throw Refusal(NOT_ENOUGH_POINT);

    int points = base->star_num.value_or(0);
    for (int id : request.target_ids) {
        auto material = club.Footballer(id);
        int stars =
            FootballerRarityDatabase::Get(FootballerDatabase::Get(material->footballer_id).RarityId).StarNum;
        points += stars + material->star_num.value_or(0) / 2;
    }
    base->star_num = std::min(points, FootballerRarityDatabase::GetMaxPts(rarity));
    while (done < lastLimitBreak &&
           *base->star_num >= FootballerRarityDatabase::GetLimitBreakPts(rarity, done))
        done++;
    base->limit_break_num = done;

    MessageUserExecLimitBreak::MessageReceiveData reply;
    reply.user_footballers = Remove(club, request.target_ids, F::DeleteFlag::LimitBreakDelete);
    reply.user_footballers.insert(reply.user_footballers.begin(), base);
    reply.user_point = club.point;
    CountMissionEvent(club, MissionEvent::Train, caller.now);
    return reply;
}

MessageUserSellUserFootballer::MessageReceiveData Sell(
    Caller& caller, const MessageUserSellUserFootballer::MessageSendData& request) {
    Club& club = *caller.club;
    CheckRemovable(club, request.user_footballer_ids);
    for (int id : request.user_footballer_ids) {
        auto footballer = club.Footballer(id);
        int rarity = FootballerDatabase::Get(footballer->footballer_id).RarityId;
        club.AddItem(ItemId::Cash,
                     FootballerRarityDatabase::Get(rarity).BaseSellingPrice + footballer->level * 10);
    }
    MessageUserSellUserFootballer::MessageReceiveData reply;
    reply.user_footballers = Remove(club, request.user_footballer_ids, F::DeleteFlag::SoldDelete);
    reply.user_point = club.point;
    return reply;
}

// For each ability, the request's field with the newly assigned points, and the footballer's field with the
// sum of all points assigned so far.
constexpr std::pair<int FootballerAssignParameter::*, std::optional<int> F::*> assigned[] = {
    {&FootballerAssignParameter::pas_point, &F::pas_point},
    {&FootballerAssignParameter::dri_point, &F::dri_point},
    {&FootballerAssignParameter::sho_point, &F::sho_point},
    {&FootballerAssignParameter::cut_point, &F::cut_point},
    {&FootballerAssignParameter::tkl_point, &F::tkl_point},
    {&FootballerAssignParameter::blk_point, &F::blk_point},
    {&FootballerAssignParameter::sav_point, &F::sav_point},
    {&FootballerAssignParameter::rsh_point, &F::rsh_point},
    {&FootballerAssignParameter::fed_point, &F::fed_point},
    {&FootballerAssignParameter::sep_point, &F::sep_point},
    {&FootballerAssignParameter::vsn_point, &F::vsn_point},
    {&FootballerAssignParameter::men_point, &F::men_point},
    {&FootballerAssignParameter::jdg_point, &F::jdg_point},
    {&FootballerAssignParameter::rea_point, &F::rea_point}};

MessageUserAssignUserFootballerParameters::MessageReceiveData Assign(
    Caller& caller, const MessageUserAssignUserFootballerParameters::MessageSendData& request) {
    auto footballer = CopyForChange(*caller.club, request.user_footballer_id);
    if (!request.assign_parameters) throw Refusal(INVALID_ARGUMENT, "the points are missing");
    int total = 0;
    for (auto [from, to] : assigned) {
        int points = (*request.assign_parameters).*from;
        if (points < 0) throw Refusal(INVALID_ARGUMENT, "assigned points can't be reduced");
        total += points;
    }
    if (total * 100 > footballer->bonus_point.value_or(0)) throw Refusal(NOT_ENOUGH_POINT);
    *footballer->bonus_point -= total * 100;
    for (auto [from, to] : assigned)
        (*footballer).*to = ((*footballer).*to).value_or(0) + (*request.assign_parameters).*from;
    return {{}, footballer};
}

MessageSetUserFootballerEquipment::MessageReceiveData Equip(
    Caller& caller, const MessageSetUserFootballerEquipment::MessageSendData& request) {
    static constexpr int putOn = 1;
    Club& club = *caller.club;
    auto footballer = CopyForChange(club, request.target_id);
    int item = request.set_type == putOn ? request.item_id.value_or(0) : 0;
    if (item) {
        if (TypeOf(item) != ItemType::Equipment) throw Refusal(INVALID_ARGUMENT, "this item isn't equipment");
        if (!club.Pay(item, 1)) throw Refusal(INVALID_ARGUMENT, "the club doesn't own this item");
    }
    RemoveEquipment(club, *footballer);
    footballer->equipment_id = item;
    return {{}, footballer, club.items};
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
    int needed = 0;
    for (int id : ids) {
        const auto footballer = club.Footballer(id);
        if (!footballer) throw Refusal(USER_FOOTBALLER_IS_NOT_FOUND);
        needed += footballer->GetMaxStaminaItemNum(request.item_id);
    }
    if (!club.Pay(request.item_id, needed)) throw Refusal(NOT_ENOUGH_POINT);
    MessageRecoverUserFootballerStamina::MessageReceiveData reply;
    for (int id : ids) {
        reply.user_footballers.push_back(CopyForChange(club, id));
        reply.user_footballers.back()->stamina = reply.user_footballers.back()->GetStaminaMax();
    }
    reply.user_items = club.items;
    return reply;
}

// Uses one item on each footballer. Drinks restore a percentage of his stamina. Team talks raise his form to
// the best level for a number of days.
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
        auto footballer = CopyForChange(club, id);
        if (type == ItemType::FootballerStaminaItem) {
            int maxStamina = footballer->max_stamina.value_or(0);
            int restored = (maxStamina * effect + 99) / 100;
            footballer->stamina = std::min(maxStamina, footballer->stamina.value_or(0) + restored);
        } else {
            // If an earlier team talk is still in effect, the new one extends it.
            const std::int64_t since = std::max(caller.now, ParseDate(footballer->vital_boost_dt));
            footballer->vital_boost_dt = FormatDate(since + effect * secondsPerDay);
        }
        reply.user_footballers.push_back(footballer);
    }
    reply.user_items = club.items;
    return reply;
}

}  // namespace

void AddFootballerRequests(RequestRouter& requests) {
    requests.On<MessageUserGetUserFootballerList>([](Caller& caller) {
        return MessageUserGetUserFootballerList::MessageReceiveData{{}, caller.club->footballers};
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
            auto footballer = CopyForChange(*caller.club, request.user_footballer_id);
            footballer->lock_flag = request.lock_state ? F::LockFlag::On : F::LockFlag::Off;
            return MessageSetLockStateUserFootballer::MessageReceiveData{{}, footballer};
        });
    requests.On<MessageSetUserFootballerNewFlag>(
        [](Caller& caller, const MessageSetUserFootballerNewFlag::MessageSendData& request) {
            for (int id : request.user_footballer_ids) CopyForChange(*caller.club, id)->new_flag = 0;
        });
    requests.On<MessageSetUserFootballerEquipment>(Equip);
    requests.On<MessageUserAssignUserFootballerParameters>(Assign);
    requests.On<MessageUserExecReinforce>(Reinforce);
    requests.On<MessageUserExecLimitBreak>(BreakLimit);
    requests.On<MessageUserSellUserFootballer>(Sell);
    requests.On<MessageRecoverUserFootballerStamina>(RestoreStamina);
    requests.On<MessageUseFootballerItem>(UseItemOnFootballers);
}

}  // namespace sample
