#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Action.h"
#include "game/core/Singleton.h"
#include "game/net/PlayerRecords.h"

namespace game {

namespace FBData {
struct FBMyUser;
}

enum class LoginOutcome { Failed, NotFound, Done };  // not found: the server knows no such player

// The player's account, currencies and items as the server last sent them, and the records of other players
// that a screen looked up. Routines fetch them anew; a request that fails shows its own error and leaves them
// as they were.
class UserDataManager : public Singleton<UserDataManager> {
public:
    static constexpr std::string_view StaminaMaxOver = "MaxOver";

    // Before the first reply all points are 0.
    int GetCoinNum() const;   // bought and received ones
    int GetPaidCoin() const;  // never below 0
    int GetFreeCoin() const;
    int GetCashNum() const;
    int GetNowVitality() const;
    int GetMaxVitality() const;
    // When vitality will be full, in local time as "yyyy/MM/dd HH:mm:ss"; StaminaMaxOver while it is.
    std::string GetMaxVitalityTime() const;
    int GetItemNumByMasterItemID(int masterItemID) const;

    // Records of other replies. Absent ones change nothing.
    void UpdataUserItem(const std::shared_ptr<UserItem>& userItem);
    void UpdataUserItemList(const List<UserItem>& itemList);
    void UpdataUserData(const std::shared_ptr<game::UserData>& userData);
    void UpdataUserPoint(const std::shared_ptr<game::UserPoint>& userPoint, bool isUpdateHeader);

    // Whether the server has answered.
    engine::Answer<bool> GetItemlistData();
    engine::Answer<bool> GetProfileList(std::vector<int> userIdList, bool isInBackground = false,
                                        bool isQuiet = false);
    engine::Answer<bool> GetUserPointData(bool isUpdateHeader);
    engine::Routine GetUserData(int searchUserId);  // into SearchUserData; below 0: the player's own
    engine::Answer<bool> GetPresentNowReadNum();
    engine::Answer<bool> GetFriendUnauthorizedNum();

    // Takes another device's account over to this one.
    engine::Answer<bool> ChangeUserAPI(std::string changeID, std::string changePassward);
    engine::Answer<LoginOutcome> RegisterUserAPIWithFacebook(
        std::string uuid, std::shared_ptr<const FBData::FBMyUser> facebookMyUser);

    std::shared_ptr<game::UserData> UserData;  // null until the login
    std::shared_ptr<game::UserPoint> UserPoint;
    List<UserItem> AllUserItemList;
    std::shared_ptr<game::UserData> SearchUserData;
    List<UserProfile> SearchUserProfile;
    bool IsUserDataChangeProcess = false;  // while an account is taken over

    BOOST_DESCRIBE_CLASS(UserDataManager, (Singleton<UserDataManager>), (), (), ())
};

}  // namespace game
