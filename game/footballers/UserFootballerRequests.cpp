#include "game/footballers/UserFootballerRequests.h"

#include "game/net/FootballerMessages.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {
namespace {

using Footballer = UserFootballerRequests::Footballer;

// Stores the updated footballer and items from a reply. Returns the footballer, or null if there is no reply.
template <class Message>
Footballer Store(const std::shared_ptr<Message>& message) {
    auto reply = message->ReceiveData();
    if (!reply || !reply->user_footballer) return nullptr;
    UserFootballerManager::Instance()->UpdateUserFootballer(reply->user_footballer);
    if constexpr (requires { reply->user_items; })
        UserDataManager::Instance()->UpdataUserItemList(reply->user_items);
    return reply->user_footballer;
}

}  // namespace

engine::Task<Footballer> UserFootballerRequests::RequestSetLockState(int userFootballerID, bool isLocked) {
    auto message = MessageSetLockStateUserFootballer::New(
        {.user_footballer_id = userFootballerID, .lock_state = isLocked ? 1 : 0});
    co_await message->Send();
    co_return Store(message);
}

engine::Task<Footballer> UserFootballerRequests::RequestAssignAbilityPointsAPI(int userFootballerID,
                                                                               Points points) {
    using A = FootballerAssignParameter;
    static constexpr int A::*columns[] = {&A::pas_point, &A::dri_point, &A::sho_point, &A::cut_point,
                                          &A::tkl_point, &A::blk_point, &A::sav_point, &A::rsh_point,
                                          &A::sep_point, &A::vsn_point, &A::men_point, &A::jdg_point,
                                          &A::rea_point};
    auto parameters = std::make_shared<A>();
    for (std::size_t i = 0; i < points.size(); ++i) (*parameters).*columns[i] = points[i];
    auto message = MessageUserAssignUserFootballerParameters::New(
        {.user_footballer_id = userFootballerID, .assign_parameters = parameters});
    co_await message->Send();
    co_return Store(message);
}

engine::Task<Footballer> UserFootballerRequests::RequestSetUserFootballerEquipmentAPI(int userFootballerID,
                                                                                      int itemID) {
    static constexpr int equip = 1;
    auto message = MessageSetUserFootballerEquipment::New(
        {.set_type = equip, .target_id = userFootballerID, .item_id = itemID});
    co_await message->Send();
    co_return Store(message);
}

engine::Routine UserFootballerRequests::ClearNewFlag(int userFootballerID) {
    auto message = MessageSetUserFootballerNewFlag::New({.user_footballer_ids = {userFootballerID}});
    co_await message->Send();
    if (message->IsSuccess) co_await UserFootballerManager::Instance()->GetAllUserFootballersAPI();
}

}  // namespace game
