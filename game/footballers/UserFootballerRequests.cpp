/*
 * Sends a message for each change to a footballer, waits for it and hands the reply to StoreReply,
 * which updates the shared managers before the caller gets the footballer. ClearNewFlag and
 * HaveLeftClub instead reload the whole list of footballers, since they don't take a footballer
 * from a reply. The functions are coroutines, so other code can run, and the shared data can
 * change, while a request is under way.
 */
#include "game/footballers/UserFootballerRequests.h"

#include "game/net/FootballerMessages.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {
namespace {

using Footballer = UserFootballerRequests::Footballer;

// Stores the updated footballer and items from a reply. Returns the footballer, or null if there is no reply.
template <class Message>
Footballer StoreReply(const std::shared_ptr<Message>& message) {
    auto reply = message->ReceiveData();
    // A reply without a footballer counts as a failure too, and then neither manager is changed.
    if (!reply || !reply->user_footballer) return nullptr;
    UserFootballerManager::Instance()->UpdateUserFootballer(reply->user_footballer);
    // The type of the reply depends on the template parameter, so a missing member makes this
    // false instead of causing a compile error. The `if constexpr` then drops the call.
    constexpr bool hasItems = requires { reply->user_items; };  // not all types of reply have them
    if constexpr (hasItems) UserDataManager::Instance()->UpdataUserItemList(reply->user_items);
    return reply->user_footballer;
}

}  // namespace

engine::Task<Footballer> UserFootballerRequests::RequestSetLockState(int userFootballerID, bool isLocked) {
    auto message = MessageSetLockStateUserFootballer::New(
        {.user_footballer_id = userFootballerID, .lock_state = isLocked ? 1 : 0});
    co_await message->Send();
    co_return StoreReply(message);
}

engine::Task<Footballer> UserFootballerRequests::RequestAssignAbilityPointsAPI(int userFootballerID,
                                                                               Points points) {
    using Assignment = FootballerAssignParameter;
    // The order must match AbilityColumn, because entry i receives points[i]: points[0] goes to
    // pas_point and points[12] to rea_point. The table needs as many entries as Points, or the
    // loop would read past its end.
    static constexpr int Assignment::*columns[] = {
        &Assignment::pas_point, &Assignment::dri_point, &Assignment::sho_point, &Assignment::cut_point,
        &Assignment::tkl_point, &Assignment::blk_point, &Assignment::sav_point, &Assignment::rsh_point,
        &Assignment::sep_point, &Assignment::vsn_point, &Assignment::men_point, &Assignment::jdg_point,
        &Assignment::rea_point};
    auto assignment = std::make_shared<Assignment>();
    for (std::size_t i = 0; i < points.size(); ++i) (*assignment).*columns[i] = points[i];

    auto message = MessageUserAssignUserFootballerParameters::New(
        {.user_footballer_id = userFootballerID, .assign_parameters = assignment});
    co_await message->Send();
    co_return StoreReply(message);
}

engine::Task<Footballer> UserFootballerRequests::RequestSetUserFootballerEquipmentAPI(int userFootballerID,
                                                                                      int itemID) {
    static constexpr int equip = 1;
    auto message = MessageSetUserFootballerEquipment::New(
        {.set_type = equip, .target_id = userFootballerID, .item_id = itemID});
    co_await message->Send();
    co_return StoreReply(message);
}

// Clears the flag on the device first, so the footballer isn't marked as new any more when the player returns
// to the list, even if the server replies later.
engine::Routine UserFootballerRequests::ClearNewFlag(int userFootballerID) {
    // The manager must hold a footballer with this ID, because the result is used directly.
    UserFootballerManager::Instance()->GetUserFootbalerByKey(userFootballerID)->new_flag = 0;
    auto message = MessageSetUserFootballerNewFlag::New({.user_footballer_ids = {userFootballerID}});
    co_await message->Send();
    // After a failure nothing is reloaded, and the flag stays cleared on the device.
    if (message->IsSuccess) co_await UserFootballerManager::Instance()->GetAllUserFootballersAPI();
}

// Takes the IDs by value because they are read after the coroutine has been suspended, when a
// referenced vector might no longer exist.
engine::Task<bool> UserFootballerRequests::HaveLeftClub(std::vector<int> userFootballerIDs) {
    auto footballers = UserFootballerManager::Instance();
    auto player = UserDataManager::Instance();
    constexpr bool updatesHeader = true;
    // The requests run one after another, and the first failure skips the rest. If the reload
    // works and one of two footballers is still found, the list isn't empty and the result is
    // false.
    const bool isReloaded = co_await footballers->GetAllUserFootballersAPI() &&
                            co_await player->GetItemlistData() &&
                            co_await player->GetUserPointData(updatesHeader);
    co_return isReloaded && footballers->GetUserFootballerByKeyList(userFootballerIDs).empty();
}

}  // namespace game
