#include "game/net/club/UserDataManager.h"

#include <algorithm>
#include <utility>

#include "engine/core/Register.h"
#include "game/core/FlagHold.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/WithinInt.h"
#include "game/net/AccountMessages.h"
#include "game/net/FBData.h"
#include "game/net/FriendMessages.h"
#include "game/net/ProfileMessages.h"
#include "game/net/ShopMessages.h"
#include "game/net/club/HomeBadgeInfo.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"

namespace game {
namespace {

void NoteTransferFrom(const std::string& club) {
    SaveDataUtility::Set(SaveDataUtility::KeyTransferFrom, club);
    SaveDataUtility::SaveUserData();
}

// An earlier try may have brought it, although the reply was lost: the login tells.
engine::Answer<bool> HasAnotherClub() {
    using Save = SaveDataUtility;
    if (co_await GameManager::Instance()->StartLoginAPI(nullptr) != LoginOutcome::Done) co_return false;
    co_return Save::GetString(Save::KeyUserID) != Save::GetString(Save::KeyTransferFrom);
}

}  // namespace

int UserDataManager::GetCoinNum() const {
    return UserPoint ? WithinInt(double(UserPoint->cash_point_paid) + UserPoint->cash_point_free) : 0;
}
int UserDataManager::GetPaidCoin() const { return UserPoint ? std::max(UserPoint->cash_point_paid, 0) : 0; }
int UserDataManager::GetFreeCoin() const { return UserPoint ? std::max(UserPoint->cash_point_free, 0) : 0; }
int UserDataManager::GetCashNum() const { return UserPoint ? UserPoint->game_point : 0; }
int UserDataManager::GetNowVitality() const { return UserPoint ? UserPoint->vitality : 0; }
int UserDataManager::GetMaxVitality() const { return UserPoint ? UserPoint->vitality_max : 0; }

std::string UserDataManager::GetMaxVitalityTime() const {
    if (!UserPoint || !UserPoint->vitality_recovered_dt.HasValue()) return std::string(StaminaMaxOver);
    auto time = MenuUtility::ConvertServerTimeToClientTime(UserPoint->vitality_recovered_dt);
    return time ? time->ToString("yyyy/MM/dd HH:mm:ss") : std::string(StaminaMaxOver);
}

int UserDataManager::GetItemNumByMasterItemID(int masterItemID) const {
    double num = 0;
    for (const auto& item : AllUserItemList)
        if (item->item_id == masterItemID) num += std::max(item->num, 0);
    return WithinInt(num);
}

void UserDataManager::UpdataUserItem(const std::shared_ptr<UserItem>& userItem) {
    if (!userItem) return;
    auto held = std::find_if(AllUserItemList.begin(), AllUserItemList.end(),
                             [&](const auto& item) { return item->item_id == userItem->item_id; });
    if (held != AllUserItemList.end())
        *held = userItem;
    else
        AllUserItemList.push_back(userItem);
}

void UserDataManager::UpdataUserItemList(const List<UserItem>& itemList) {
    for (const auto& item : itemList) UpdataUserItem(item);
}

void UserDataManager::UpdataUserData(const std::shared_ptr<game::UserData>& userData) {
    if (userData) UserData = userData;
}

void UserDataManager::UpdataUserPoint(const std::shared_ptr<game::UserPoint>& userPoint,
                                      bool isUpdateHeader) {
    if (userPoint) UserPoint = userPoint;
    if (isUpdateHeader) CommonHeaderController::Instance()->UpdateHeaderDate();
}

engine::Answer<bool> UserDataManager::GetItemlistData() {
    auto message = MessageUserGetUserItem::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;
    AllUserItemList = reply->user_items;
    std::erase(AllUserItemList, nullptr);
    co_return true;
}

engine::Answer<bool> UserDataManager::GetProfileList(std::vector<int> userIdList, bool isInBackground,
                                                     bool isQuiet) {
    auto message = MessageUserGetUserProfileList::New({.user_ids = std::move(userIdList)});
    message->IsInBackground = isInBackground;
    if (isQuiet) message->BeQuiet();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (reply) SearchUserProfile = reply->user_profiles;
    co_return reply != nullptr;
}

engine::Answer<bool> UserDataManager::GetUserPointData(bool isUpdateHeader) {
    auto message = MessageUserGetUserPoint::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (reply) UpdataUserPoint(reply->user_point, isUpdateHeader);
    co_return reply != nullptr;
}

engine::Routine UserDataManager::GetUserData(int searchUserId) {
    if (searchUserId < 0) {
        SearchUserData = UserData;
        co_return;
    }
    auto message = MessageUserGetUser::New({.user_id = searchUserId});
    co_await message->Send();
    auto reply = message->ReceiveData();
    SearchUserData = reply ? reply->user : nullptr;
}

engine::Answer<bool> UserDataManager::GetPresentNowReadNum() {
    auto message = MessageGetNewPresentNum::New();
    message->MayBeRefused = true;
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (reply) HomeBadgeInfo::Instance()->PresentBoxNotGetNum = reply->num;
    co_return reply || message->IsRefused();
}

engine::Answer<bool> UserDataManager::GetFriendUnauthorizedNum() {
    auto message = MessageGetFriendRequests::New(
        {.request_type = static_cast<int>(MessageGetFriendRequests::RequestType::Receive)});
    message->MayBeRefused = true;
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (reply)
        HomeBadgeInfo::Instance()->FriendsUnauthorizedNum = static_cast<int>(reply->user_friends.size());
    co_return reply || message->IsRefused();
}

engine::Answer<bool> UserDataManager::ChangeUserAPI(std::string changeID, std::string changePassward) {
    FlagHold busy(Instance(), &UserDataManager::IsUserDataChangeProcess);
    const std::string& uuid = SaveDataUtility::GetUUID();
    if (uuid.empty()) {
        Debug::LogError("uuidがnullです。");
        co_return false;
    }
    using Save = SaveDataUtility;
    // Which club another one is to replace: it may never have been seen here, or have moved away since.
    const bool isFirstTry = Save::GetString(Save::KeyTransferFrom).empty();
    if (isFirstTry) {
        const bool mayHaveClub =
            Save::GetInt(Save::KeyRegisterd) == 1 || Save::GetInt(Save::KeyFirstScout) != 0;
        const bool hasNone =
            mayHaveClub && co_await GameManager::Instance()->StartLoginAPI(nullptr) == LoginOutcome::NotFound;
        NoteTransferFrom(hasNone ? "-1" : Save::GetString(Save::KeyUserID));
    }
    auto message = MessageUserChangeUser::New(
        {.uuid = uuid, .change_id = std::move(changeID), .change_password = std::move(changePassward)});
    co_await message->Send();
    if (!message->IsSuccess) co_return false;
    if (message->IsAlreadyExist || message->IsWrongInputValue || message->IsEmptyUserID) {
        const bool mayHaveCounted = !isFirstTry || message->IsRepeated;
        if (!mayHaveCounted) NoteTransferFrom("");
        if (!mayHaveCounted || !co_await HasAnotherClub()) co_return false;
    }
    Save::Set(Save::KeyFirstScoutFinish, 1);  // a club that somebody has played has drawn
    Save::SaveUserData();
    co_return true;
}

engine::Answer<LoginOutcome> UserDataManager::RegisterUserAPIWithFacebook(
    std::string uuid, std::shared_ptr<const FBData::FBMyUser> facebookMyUser) {
    auto message = MessageUserRegisterFacebook::New(
        {.uuid = std::move(uuid), .facebook_account = facebookMyUser ? facebookMyUser->id : ""});
    message->MayBeRefused = true;  // every start sends it, also once they are linked
    co_await message->Send();
    if (message->IsNotFoundUser) co_return LoginOutcome::NotFound;
    const bool isLinked =
        message->IsSuccess || message->ResultCode == MessageResultCode::USER_ALREADY_EXISTS_USER;
    co_return isLinked ? LoginOutcome::Done : LoginOutcome::Failed;
}

REGISTER_COMPONENT(UserDataManager)

}  // namespace game
