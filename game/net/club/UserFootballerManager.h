#pragma once
#include <functional>
#include <vector>

#include "game/core/Singleton.h"
#include "game/net/club/UserFootballer.h"

namespace game {

// The player's footballers, and those of the other player who was looked up last.
class UserFootballerManager : public Singleton<UserFootballerManager> {
public:
    using Footballer = std::shared_ptr<UserFootballer>;

    engine::Task<bool> GetAllUserFootballersAPI();  // returns true if the server has answered
    engine::Task<bool> RecoverUserFootballerStaminasToMax(int masterItemID,
                                                          std::vector<int> userFootballerIDList);
    engine::Task<bool> ApiGetSearchedUsersAllFootabllers(int userId);

    // Store records from the replies of other requests. Existing records with the same ID are replaced.
    void UpdateUserFootballer(const Footballer& userFootballer);
    void UpdateUserFootballers(const List<UserFootballer>& userFootballers);
    // Returns true if any of the footballers had equipment. The equipment is returned to the player's items,
    // which must then be fetched again.
    bool RemoveUserFootballers(const List<UserFootballer>& userFootballers);

    // Logs an error and returns null if the footballer doesn't exist.
    Footballer GetUserFootbalerByKey(int userFootaballerID, bool isGetSelf) const;
    // Omits footballers that are no longer in the club.
    std::vector<Footballer> GetUserFootballerByKeyList(const std::vector<int>& userFootballerIDList) const;

    // For the player's own footballers only. Returns false for other IDs.
    bool IsSamePerson(int baseUserFootballerID, int targetUserFootballerID) const;
    bool IsMaxLevel(int userFootballerID) const;
    bool IsMaxLimitBreak(int userFootballerID) const;
    static bool IsGoalKeeper(int footballerId);  // card ID

    // Returns the footballers that match the filter, see UserFootballer::IsContainFilter.
    static List<UserFootballer> GetUserFootballerByPickOut(const List<UserFootballer>& userFootballerList,
                                                           int positionTypeBit, int rarityTypeBit);
    // Return the footballer with the highest power in a position, or null if there is none. If several are
    // equal, the first one is returned. GetStrongest considers all accepted footballers, the others only
    // those for whom the position is a best or a good one.
    using Condition = std::function<bool(const UserFootballer&)>;
    static Footballer GetStrongest(
        FootballerGridPositionType positionType, const List<UserFootballer>& footballerList,
        const Condition& accepts = [](const UserFootballer&) { return true; });
    static Footballer GetBestFootballer(FootballerGridPositionType positionType,
                                        const List<UserFootballer>& footballerList);
    static Footballer GetGoodFootballer(FootballerGridPositionType positionType,
                                        const List<UserFootballer>& footballerList);

    List<UserFootballer> UserAllFootballerList = Empty;
    List<UserFootballer> SearchUserAllFootbalerList = Empty;

    BOOST_DESCRIBE_CLASS(UserFootballerManager, (Singleton<UserFootballerManager>), (), (), ())
};

}  // namespace game
