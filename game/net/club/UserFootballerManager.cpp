/*
 * Keeps the lists of footballers in step with server replies and answers questions about them.
 * Requests replace or update the stored lists, and lookups by a footballer's own ID go through
 * GetUserFootbalerByKey, whose null result each caller here handles. The lists hold shared
 * pointers: an update swaps the pointer and leaves the old object unchanged, so code that keeps a
 * pointer across an update goes on seeing the old values. The functions that filter or pick the
 * strongest footballer work on the list passed to them, not on the stored ones.
 */
#include "game/net/club/UserFootballerManager.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/GameDefinition.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerFilterFlags.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/net/FootballerMessages.h"
#include "game/net/ProfileMessages.h"
#include "game/net/club/UserDataManager.h"

namespace game {
namespace {

using Footballer = UserFootballerManager::Footballer;

// Returns end() if the ID is missing, so compare the result before dereferencing it. It is a
// template so that const and non-const lists both work. Entries must not be null, because each one
// is dereferenced until the ID matches.
template <class Footballers>
auto FindById(Footballers& list, int id) {
    return std::find_if(list.begin(), list.end(),
                        [id](const Footballer& existing) { return existing->id == id; });
}

}  // namespace

// Fetches all footballers of the player. If another reply updates some of them in the meantime, this one may
// be older, so the request is repeated.
engine::Task<bool> UserFootballerManager::GetAllUserFootballersAPI() {
    List<UserFootballer> previous, received;
    do {
        // Sending suspends this coroutine, and other code can change the list until it resumes.
        // The comparison below notices this because UpdateUserFootballer stores a different
        // pointer; a change made inside an existing object would go unnoticed.
        previous = UserAllFootballerList;
        auto message = MessageUserGetUserFootballerList::New();
        co_await message->Send();
        auto reply = message->ReceiveData();
        // A failed request leaves the stored list as it was.
        if (!reply) co_return false;
        received = reply->footballers;
    } while (UserAllFootballerList != previous);  // compares pointers

    // Replaces the whole list, so footballers that the server no longer reports disappear here.
    UserAllFootballerList = received;
    co_return true;
}

// Fetches all footballers of another player.
engine::Task<bool> UserFootballerManager::ApiGetSearchedUsersAllFootabllers(int userId) {
    auto message = MessageUserGetUserProfile::New({.user_id = userId});
    co_await message->Send();
    auto reply = message->ReceiveData();
    // Without a reply, the list keeps the footballers of the user fetched before.
    if (reply) SearchUserAllFootbalerList = reply->user_footballer_list;
    co_return reply != nullptr;
}

engine::Task<bool> UserFootballerManager::RecoverUserFootballerStaminasToMax(
    int masterItemID, std::vector<int> userFootballerIDList) {
    auto message = MessageRecoverUserFootballerStamina::New(
        {.user_footballer_ids = std::move(userFootballerIDList), .item_id = masterItemID});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;

    // The new stamina values and the remaining items both come from the reply; nothing is
    // calculated here. Update both, or the stored footballers and items no longer match.
    UpdateUserFootballers(reply->user_footballers);
    UserDataManager::Instance()->UpdataUserItemList(reply->user_items);
    co_return true;
}

// Ignores null, which keeps null entries out of the list. A known footballer is replaced at its
// current index, so the order of the list stays the same; a new one goes to the end.
void UserFootballerManager::UpdateUserFootballer(const Footballer& userFootballer) {
    if (!userFootballer) return;
    auto existing = FindById(UserAllFootballerList, userFootballer->id);
    if (existing != UserAllFootballerList.end())
        *existing = userFootballer;
    else
        UserAllFootballerList.push_back(userFootballer);
}

void UserFootballerManager::UpdateUserFootballers(const List<UserFootballer>& userFootballers) {
    // Entries are applied in order, so if an ID occurs twice, the later entry wins: the first is
    // stored and the second replaces it.
    for (const Footballer& footballer : userFootballers) UpdateUserFootballer(footballer);
}

// Only the IDs of the passed footballers matter; those that aren't in the player's list are
// skipped. Don't pass UserAllFootballerList itself, because the loop erases from it.
bool UserFootballerManager::RemoveUserFootballers(const List<UserFootballer>& userFootballers) {
    bool hadEquipment = false;
    for (const Footballer& footballer : userFootballers) {
        if (!footballer) continue;
        auto existing = FindById(UserAllFootballerList, footballer->id);
        if (existing == UserAllFootballerList.end()) continue;

        // Reads the stored footballer rather than the passed one, and must do so before erase()
        // invalidates the iterator.
        if ((*existing)->equipment_id != 0) hadEquipment = true;
        UserAllFootballerList.erase(existing);
    }
    return hadEquipment;
}

// The result shares ownership with the list and isn't a copy, so changes made through it are
// visible to everyone who holds the same footballer.
Footballer UserFootballerManager::GetUserFootbalerByKey(int userFootaballerID, bool isGetSelf) const {
    const auto& list = isGetSelf ? UserAllFootballerList : SearchUserAllFootbalerList;
    auto found = FindById(list, userFootaballerID);
    if (found != list.end()) return *found;

    // An ID of 0 means an empty slot in a squad, so it isn't reported as an error.
    if (userFootaballerID) Debug::LogError("存在しないキーです", userFootaballerID);
    return nullptr;
}

std::vector<Footballer> UserFootballerManager::GetUserFootballerByKeyList(
    const std::vector<int>& userFootballerIDList) const {
    // Keeps the order of the IDs, and an ID that is given twice yields two entries. The result can
    // be shorter than the input, so don't match the two by index.
    std::vector<Footballer> list;
    for (int id : userFootballerIDList)
        if (auto footballer = GetUserFootbalerByKey(id)) list.push_back(footballer);
    return list;
}

bool UserFootballerManager::IsSamePerson(int baseUserFootballerID, int targetUserFootballerID) const {
    Footballer base = GetUserFootbalerByKey(baseUserFootballerID);
    Footballer target = GetUserFootbalerByKey(targetUserFootballerID);
    // Compares persons instead of card IDs, because different cards can show the same person. Both
    // footballers must exist; otherwise two unknown IDs would count as a match.
    return base && target && base->GetPersonId() == target->GetPersonId();
}

bool UserFootballerManager::IsMaxLevel(int userFootballerID) const {
    Footballer footballer = GetUserFootbalerByKey(userFootballerID);
    if (!footballer) return false;

    // The highest level depends on the card's rarity and rises with the limit breaks done, so a
    // footballer at the maximum can drop out of it after another limit break. A missing count is
    // treated as 0.
    const int highestLevel = FootballerRarityDatabase::GetCurrentLimitBreakLevel(
        footballer->GetFootballerMaster().RarityId, footballer->limit_break_num.value_or(0));
    return footballer->level >= highestLevel;
}

bool UserFootballerManager::IsMaxLimitBreak(int userFootballerID) const {
    Footballer footballer = GetUserFootbalerByKey(userFootballerID);
    // An empty optional never equals a number, so a footballer without limit_break_num gives
    // false.
    return footballer && footballer->limit_break_num == GameDefinition::Specification::LimitBreakMaxCount;
}

bool UserFootballerManager::IsGoalKeeper(int footballerId) {
    return FootballerDatabaseExtension::GetBasePosition(FootballerDatabase::Get(footballerId)) ==
           FootballerPositionType::Gk;
}

// Returns the footballers that match a filter for positions and rarities.
List<UserFootballer> UserFootballerManager::GetUserFootballerByPickOut(
    const List<UserFootballer>& userFootballerList, int positionTypeBit, int rarityTypeBit) {
    const bool acceptsAll = positionTypeBit == static_cast<int>(FootballerPositionTypeFlags::All) &&
                            rarityTypeBit == static_cast<int>(FootballerRarityFlags::All);
    // Skips the check of each footballer when nothing is filtered out. If only one of the two
    // filters is All, the loop below still has to run.
    if (acceptsAll) return userFootballerList;

    List<UserFootballer> matchingFootballers = Empty;
    for (const Footballer& footballer : userFootballerList)
        if (footballer->IsContainFilter(positionTypeBit, rarityTypeBit))
            matchingFootballers.push_back(footballer);
    return matchingFootballers;
}

// Makes one pass and keeps the best so far. Only a strictly higher power replaces it, so the
// earliest wins a tie: powers of 70, 82 and 82 give the second footballer.
Footballer UserFootballerManager::GetStrongest(FootballerGridPositionType positionType,
                                               const List<UserFootballer>& footballerList,
                                               const Condition& accepts) {
    Footballer strongest;
    int highestPower = 0;
    for (const Footballer& footballer : footballerList) {
        // The condition comes first, so the power is calculated only for footballers who can be
        // chosen.
        if (!footballer || !accepts(*footballer)) continue;

        const int power = footballer->GetTotalPower(positionType);
        // The test for null lets the first accepted footballer in even if their power is 0, which
        // isn't above the initial highestPower.
        if (!strongest || power > highestPower) {
            strongest = footballer;
            highestPower = power;
        }
    }
    return strongest;
}

// Returns the strongest footballer who has this position among his best ones.
Footballer UserFootballerManager::GetBestFootballer(FootballerGridPositionType positionType,
                                                    const List<UserFootballer>& footballerList) {
    // The same position serves for the condition and for the power. The result is null if nobody
    // passes the condition, however strong the others are.
    return GetStrongest(positionType, footballerList,
                        [=](const auto& footballer) { return footballer.isBestPosition(positionType); });
}
// Returns the strongest footballer who has this position among his good ones.
Footballer UserFootballerManager::GetGoodFootballer(FootballerGridPositionType positionType,
                                                    const List<UserFootballer>& footballerList) {
    return GetStrongest(positionType, footballerList,
                        [=](const auto& footballer) { return footballer.isGoodPositioin(positionType); });
}

// These functions belong to master tables, but need the player's footballers. They are defined here so that
// the code of the master tables doesn't depend on UserFootballerManager.

FootballerRarityMaster FootballerRarityDatabase::GetRarityMaster(int userFootballerID) {
    auto footballer = UserFootballerManager::Instance()->GetUserFootbalerByKey(userFootballerID);
    // An unknown ID gives a default-constructed master instead of null, so callers can read its
    // fields but get default values.
    return footballer ? Get(footballer->GetFootballerMaster().RarityId) : FootballerRarityMaster();
}

FootballerLevelMaster FootballerLevelDatabase::GetLevelMaster(int userFootballerID) {
    auto footballer = UserFootballerManager::Instance()->GetUserFootbalerByKey(userFootballerID);
    if (!footballer) return {};

    // The card determines the level group, while the level is that of the owned footballer. Two
    // footballers with the same card can therefore get different rows.
    const int levelGroup = FootballerDatabaseExtension::GetLevelGroupID(footballer->GetFootballerMaster());
    return GetLevelData(levelGroup, footballer->level);
}

REGISTER_COMPONENT(UserFootballerManager)

}  // namespace game
