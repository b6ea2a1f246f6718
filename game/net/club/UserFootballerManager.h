#pragma once
#include <functional>
#include <vector>

#include "game/core/Singleton.h"
#include "game/net/club/UserFootballer.h"

namespace game {

// The footballers that the player owns, and those of the last other player looked at.
class UserFootballerManager : public Singleton<UserFootballerManager> {
public:
    using Footballer = std::shared_ptr<UserFootballer>;

    engine::Answer<bool> GetAllUserFootballersAPI();  // whether the server has answered
    engine::Answer<bool> RecoverUserFootballerStaminasToMax(int masterItemID,
                                                            std::vector<int> userFootballerIDList);
    engine::Answer<bool> ApiGetSearchedUsersAllFootabllers(int userId);

    // Records of other replies take the place of those with the same id.
    void UpdateUserFootballer(const Footballer& userFootballer);
    void UpdateUserFootballers(const List<UserFootballer>& userFootballers);
    // Whether they wore anything: it is back among the items, which have to be fetched.
    bool RemoveUserFootballers(const List<UserFootballer>& userFootballers);

    // Null, and a line in the log, when there is none.
    Footballer GetUserFootbalerByKey(int userFootaballerID, bool isGetSelf) const;
    // Without those who have left the club meanwhile.
    std::vector<Footballer> GetUserFootballerByKeyList(const std::vector<int>& userFootballerIDList) const;

    // Of the player's own footballers; false for an id that he doesn't own.
    bool IsSamePerson(int baseUserFootballerID, int targetUserFootballerID) const;
    bool IsMaxLevel(int userFootballerID) const;
    bool IsMaxLimitBreak(int userFootballerID) const;
    static bool IsGoalKeeper(int footballerId);  // a card

    // By the bits of UserFootballer::IsContainFilter.
    static List<UserFootballer> GetUserFootballerByPickOut(const List<UserFootballer>& userFootballerList,
                                                           int positionTypeBit, int rarityTypeBit);
    // The first one with the highest power on a place; null without any. Of all who are accepted, or of those
    // for whom the place is a best (or a good) one.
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
