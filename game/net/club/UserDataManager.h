#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Action.h"
#include "game/core/Singleton.h"
#include "game/net/PlayerRecords.h"
#include "game/net/RequestMode.h"

namespace game {

namespace FBData {
struct FBMyUser;
}

enum class LoginOutcome { Failed, NotFound, Done };  // NotFound: the server has no account for this device

// Fetches and stores the player's account, currencies and items, and the data of other players that a screen
// displays. If a request fails, an error dialog is shown.
class UserDataManager : public Singleton<UserDataManager> {
public:
    static constexpr std::string_view StaminaMaxOver = "MaxOver";

    // Return the player's currencies and vitality, or 0 if they haven't been received from the server yet.
    int GetCoinNum() const;   // sum of purchased and free coins
    int GetPaidCoin() const;  // purchased coins; 0 if the balance is negative
    int GetFreeCoin() const;  // coins received for free; 0 if the balance is negative
    int GetCashNum() const;
    int GetNowVitality() const;
    int GetMaxVitality() const;
    // Returns the local time when vitality will be full, as "yyyy/MM/dd HH:mm:ss", or StaminaMaxOver if
    // vitality is full.
    std::string GetMaxVitalityTime() const;
    int GetItemNumByMasterItemID(int masterItemID) const;

    // Store new data about the player from a server reply. Null pointers are ignored. If `isUpdateHeader` is
    // true, the header of the screen also displays the new currencies.
    void UpdataUserItem(const std::shared_ptr<UserItem>& userItem);
    void UpdataUserItemList(const List<UserItem>& itemList);
    void UpdataUserData(const std::shared_ptr<game::UserData>& userData);
    void UpdataUserPoint(const std::shared_ptr<game::UserPoint>& userPoint, bool isUpdateHeader);

    // Fetch data from the server and store it in this object: the player's items in AllUserItemList, profiles
    // of other players in SearchUserProfile, and the player's currencies in UserPoint. Return true if the
    // request has succeeded.
    engine::Task<bool> GetItemlistData();
    engine::Task<bool> GetProfileList(std::vector<int> userIdList,
                                      RequestMode mode = RequestMode::Foreground);
    engine::Task<bool> GetUserPointData(bool isUpdateHeader);
    // Fetches the data of any player and stores it in SearchUserData, or null if the request fails. A
    // negative ID means the local player.
    engine::Routine GetUserData(int searchUserId);
    // Update the badges for presents and friend requests on the home screen. Return true even if the server
    // refuses the request, because the home screen can open without up-to-date badges.
    engine::Task<bool> GetPresentNowReadNum();
    engine::Task<bool> GetFriendUnauthorizedNum();

    // Transfers an account from another device to this one.
    engine::Task<bool> ChangeUserAPI(std::string changeID, std::string changePassward);
    // Links a social account to the player.
    engine::Task<LoginOutcome> RegisterUserAPIWithFacebook(
        std::string uuid, std::shared_ptr<const FBData::FBMyUser> facebookMyUser);

    std::shared_ptr<game::UserData> UserData;  // null until the player has logged in
    std::shared_ptr<game::UserPoint> UserPoint;
    List<UserItem> AllUserItemList;
    std::shared_ptr<game::UserData> SearchUserData;
    List<UserProfile> SearchUserProfile;
    bool IsUserDataChangeProcess = false;  // true while an account is being transferred to this device

    BOOST_DESCRIBE_CLASS(UserDataManager, (Singleton<UserDataManager>), (), (), ())
};

}  // namespace game
