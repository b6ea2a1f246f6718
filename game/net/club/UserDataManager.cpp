#include "game/net/club/UserDataManager.h"

#include <algorithm>
#include <utility>

#include "engine/core/Register.h"
#include "engine/text/TextLayout.h"
#include "game/core/ClampToInt.h"
#include "game/core/EncryptUtility.h"
#include "game/core/FlagScope.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/Utility.h"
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

// An account transfer that may have succeeded on the server, even though its reply was lost.
struct PendingTransfer {
    static constexpr const char* NoClub = "-1";

    std::string replacedClub;  // ID of the device's club before the account transfer, or NoClub
    std::string digest;        // digest of the credentials; empty if no transfer is pending

    static PendingTransfer Load() {
        return {SaveDataUtility::GetString(SaveDataUtility::KeyTransferReplacedClub),
                SaveDataUtility::GetString(SaveDataUtility::KeyTransferDigest)};
    }
    void Save() const {
        SaveDataUtility::Set(SaveDataUtility::KeyTransferReplacedClub, replacedClub);
        SaveDataUtility::Set(SaveDataUtility::KeyTransferDigest, digest);
        SaveDataUtility::SaveUserData();
    }
};

// Returns a digest that identifies the credentials of an account transfer. IDs aren't case-sensitive.
std::string TransferDigest(const std::string& changeID, const std::string& password) {
    const std::string credentials = engine::ToUpperCase(changeID) + " " + password;
    return Utility::BytesToHexString(EncryptUtility::CalcSha256(AsBytes(credentials)));
}

// Before an account transfer, saves the ID of the club that it will replace. Returns false if this club is
// unknown. In that case, don't start the transfer, because IsTransferComplete couldn't detect that the club
// has changed.
engine::Task<bool> SaveReplacedClub(std::string digest) {
    // Log in first, because the ID in the settings can be missing or outdated.
    const LoginOutcome login = co_await GameManager::Instance()->StartLoginAPI(nullptr);
    std::string clubID = SaveDataUtility::GetString(SaveDataUtility::KeyUserID);
    if (login == LoginOutcome::Failed && clubID == PendingTransfer::NoClub) co_return false;

    if (login == LoginOutcome::NotFound) clubID = PendingTransfer::NoClub;
    PendingTransfer{.replacedClub = clubID, .digest = digest}.Save();
    co_return true;
}

// Finds out whether an account transfer has succeeded even though its reply was lost: logs in, and returns
// true if this device now has a different club than before the transfer.
engine::Task<bool> IsTransferComplete() {
    const LoginOutcome login = co_await GameManager::Instance()->StartLoginAPI(nullptr);
    if (login != LoginOutcome::Done) co_return false;

    co_return PendingTransfer::Load().replacedClub != SaveDataUtility::GetString(SaveDataUtility::KeyUserID);
}

}  // namespace

int UserDataManager::GetCoinNum() const {
    return UserPoint ? ClampToInt(double(UserPoint->cash_point_paid) + UserPoint->cash_point_free) : 0;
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
    return ClampToInt(num);
}

void UserDataManager::UpdataUserItem(const std::shared_ptr<UserItem>& userItem) {
    if (!userItem) return;

    auto existing = std::find_if(AllUserItemList.begin(), AllUserItemList.end(),
                                 [&](const auto& item) { return item->item_id == userItem->item_id; });
    if (existing != AllUserItemList.end())
        *existing = userItem;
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

// Fetches the player's items and stores them in AllUserItemList.
engine::Task<bool> UserDataManager::GetItemlistData() {
    auto message = MessageUserGetUserItem::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (reply) AllUserItemList = reply->user_items;
    co_return reply != nullptr;
}

// Fetches the profiles of other players and stores them in SearchUserProfile.
engine::Task<bool> UserDataManager::GetProfileList(std::vector<int> userIdList, RequestMode mode) {
    auto message = MessageUserGetUserProfileList::New({.user_ids = std::move(userIdList)});
    message->SetMode(mode);
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (reply) SearchUserProfile = reply->user_profiles;
    co_return reply != nullptr;
}

// Fetches the player's vitality, cash and coins. If another reply updates them in the meantime, this one may
// be older, so the request is repeated.
engine::Task<bool> UserDataManager::GetUserPointData(bool isUpdateHeader) {
    std::shared_ptr<game::UserPoint> previous, received;
    do {
        previous = UserPoint;
        auto message = MessageUserGetUserPoint::New();
        co_await message->Send();
        auto reply = message->ReceiveData();
        if (!reply) co_return false;
        received = reply->user_point;
    } while (UserPoint != previous);

    UpdataUserPoint(received, isUpdateHeader);
    co_return true;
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

// Updates the number of unopened presents on the home screen.
engine::Task<bool> UserDataManager::GetPresentNowReadNum() {
    auto message = MessageGetNewPresentNum::New();
    message->IsRefusalExpected = true;
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (reply) HomeBadgeInfo::Instance()->PresentBoxNotGetNum = reply->num;
    co_return reply || message->IsRefused();
}

// Updates the number of unanswered friend requests on the home screen.
engine::Task<bool> UserDataManager::GetFriendUnauthorizedNum() {
    auto message = MessageGetFriendRequests::New(
        {.request_type = static_cast<int>(MessageGetFriendRequests::RequestType::Receive)});
    message->IsRefusalExpected = true;
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (reply)
        HomeBadgeInfo::Instance()->FriendsUnauthorizedNum = static_cast<int>(reply->user_friends.size());
    co_return reply || message->IsRefused();
}

// Transfers an account from another device to this one, with the ID and password created there.
engine::Task<bool> UserDataManager::ChangeUserAPI(std::string changeID, std::string changePassward) {
    FlagScope busy(Instance(), &UserDataManager::IsUserDataChangeProcess);
    const std::string& uuid = SaveDataUtility::GetUUID();
    if (uuid.empty()) {
        Debug::LogError("uuidがnullです。");
        co_return false;
    }

    // Check whether this transfer has been attempted before. That attempt may have succeeded, even though its
    // reply was lost.
    const std::string digest = TransferDigest(changeID, changePassward);
    const PendingTransfer earlierTransfer = PendingTransfer::Load();
    const bool isFirstTry = earlierTransfer.digest != digest;
    if (isFirstTry) {
        const bool isSaved = co_await SaveReplacedClub(digest);
        if (!isSaved) co_return false;
    }

    auto message = MessageUserChangeUser::New(
        {.uuid = uuid, .change_id = std::move(changeID), .change_password = std::move(changePassward)});
    co_await message->Send();
    if (!message->IsSuccess) co_return false;

    bool isTransferred = !message->IsAlreadyExist && !message->IsWrongInputValue && !message->IsEmptyUserID;
    const bool mayHaveSucceededEarlier = !isFirstTry || message->IsRetry;
    if (!isTransferred && mayHaveSucceededEarlier) isTransferred = co_await IsTransferComplete();
    if (!isTransferred) {
        earlierTransfer.Save();
        co_return false;
    }

    // The player has already recruited footballers on the other device, so the tutorial for the first
    // recruitment isn't needed.
    SaveDataUtility::Set(SaveDataUtility::KeyFirstScoutFinish, 1);
    SaveDataUtility::SaveUserData();
    co_return true;
}

engine::Task<LoginOutcome> UserDataManager::RegisterUserAPIWithFacebook(
    std::string uuid, std::shared_ptr<const FBData::FBMyUser> facebookMyUser) {
    auto message = MessageUserRegisterFacebook::New(
        {.uuid = std::move(uuid), .facebook_account = facebookMyUser ? facebookMyUser->id : ""});
    // A refusal isn't an error: the game sends this request at every start, even if the account is already
    // linked.
    message->IsRefusalExpected = true;
    co_await message->Send();

    if (message->IsNotFoundUser) co_return LoginOutcome::NotFound;
    const bool isLinked =
        message->IsSuccess || message->ResultCode == MessageResultCode::USER_ALREADY_EXISTS_USER;
    co_return isLinked ? LoginOutcome::Done : LoginOutcome::Failed;
}

REGISTER_COMPONENT(UserDataManager)

}  // namespace game
