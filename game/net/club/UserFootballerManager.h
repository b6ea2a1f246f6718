#pragma once
#include <functional>
#include <vector>

#include "game/core/Singleton.h"
#include "game/net/club/UserFootballer.h"

namespace game {

// Stores the player's footballers, and those of one other player, such as an opponent. Functions that send a
// request return true on success.
class UserFootballerManager : public Singleton<UserFootballerManager> {
public:
    using Footballer = std::shared_ptr<UserFootballer>;

    // Fetch all footballers of the player (stored in UserAllFootballerList) or of another player (stored in
    // SearchUserAllFootbalerList).
    engine::Task<bool> GetAllUserFootballersAPI();
    engine::Task<bool> ApiGetSearchedUsersAllFootabllers(int userId);
    // Uses items of one type to restore the stamina of these footballers.
    engine::Task<bool> RecoverUserFootballerStaminasToMax(int masterItemID,
                                                          std::vector<int> userFootballerIDList);

    // Add footballers from a server reply to the player's footballers. They replace footballers with the same
    // ID.
    void UpdateUserFootballer(const Footballer& userFootballer);
    void UpdateUserFootballers(const List<UserFootballer>& userFootballers);
    // Returns true if any of the removed footballers had equipment. In that case, fetch the player's items
    // again, because they now include this equipment.
    bool RemoveUserFootballers(const List<UserFootballer>& userFootballers);

    // Searches the player's own footballers if `isGetSelf` is true, and those of the other player otherwise.
    // Logs an error and returns null if there is no such footballer.
    Footballer GetUserFootbalerByKey(int userFootaballerID, bool isGetSelf = true) const;
    // Returns the player's footballers with these IDs. Footballers that are no longer in the club are
    // omitted.
    std::vector<Footballer> GetUserFootballerByKeyList(const std::vector<int>& userFootballerIDList) const;

    // These functions return false if the player doesn't own the footballer.
    bool IsSamePerson(int baseUserFootballerID, int targetUserFootballerID) const;
    bool IsMaxLevel(int userFootballerID) const;
    bool IsMaxLimitBreak(int userFootballerID) const;
    static bool IsGoalKeeper(int footballerId);  // takes the ID of a card

    // Returns the footballers that match a filter (see UserFootballer::IsContainFilter).
    static List<UserFootballer> GetUserFootballerByPickOut(const List<UserFootballer>& userFootballerList,
                                                           int positionTypeBit, int rarityTypeBit);
    using Condition = std::function<bool(const UserFootballer&)>;
    // Returns the footballer with the highest power in a position. Only considers footballers for whom
    // `accepts` returns true. Returns null if there are none.
    static Footballer GetStrongest(
        FootballerGridPositionType positionType, const List<UserFootballer>& footballerList,
        const Condition& accepts = [](const UserFootballer&) { return true; });
    // Like GetStrongest, but only considers footballers who have this position among their best positions.
    static Footballer GetBestFootballer(FootballerGridPositionType positionType,
                                        const List<UserFootballer>& footballerList);
    // Like GetStrongest, but only considers footballers who have this position among their good positions.
    static Footballer GetGoodFootballer(FootballerGridPositionType positionType,
                                        const List<UserFootballer>& footballerList);

    List<UserFootballer> UserAllFootballerList = Empty;       // the player's footballers
    List<UserFootballer> SearchUserAllFootbalerList = Empty;  // the footballers of the other player

    BOOST_DESCRIBE_CLASS(UserFootballerManager, (Singleton<UserFootballerManager>), (), (), ())
};

}  // namespace game
