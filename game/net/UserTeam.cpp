/*
 * Turns the separate slot fields of a saved squad into lists that callers can loop over.
 * GetUserFootballerIDList sets the slot order, and the member lists are index ranges of it that
 * Find resolves through UserFootballerManager. The cell lists keep the same order, so an index
 * means the same slot in both kinds of list.
 */
#include "game/net/UserTeam.h"

#include "game/net/UserFootballerManager.h"

namespace game {
namespace {

// Resolves the IDs from index `from` up to but not including `to`. The range must lie within
// `ids`, as ids[i] isn't checked. Each ID adds one entry whatever the lookup returns, so entries
// stay aligned with their slots.
std::vector<std::shared_ptr<UserFootballer>> Find(const std::vector<int>& ids, std::size_t from,
                                                  std::size_t to, bool isMySelf) {
    std::vector<std::shared_ptr<UserFootballer>> list;
    for (std::size_t i = from; i < to; ++i)
        list.push_back(UserFootballerManager::Instance()->GetUserFootbalerByKey(ids[i], isMySelf));
    return list;
}

std::vector<std::shared_ptr<UserFootballer>> All(const UserTeam& team, bool isMySelf) {
    auto ids = team.GetUserFootballerIDList();
    return Find(ids, 0, ids.size(), isMySelf);
}

}  // namespace

std::vector<int> UserTeam::GetUserFootballerIDList() const {
    // The ranges below depend on this order: indices 0 to 9 are the field, 10 is the keeper and 11
    // to 17 are the bench.
    return {user_footballer1_id,       user_footballer2_id,       user_footballer3_id,
            user_footballer4_id,       user_footballer5_id,       user_footballer6_id,
            user_footballer7_id,       user_footballer8_id,       user_footballer9_id,
            user_footballer10_id,      user_footballer_gk_id,     user_footballer_bench1_id,
            user_footballer_bench2_id, user_footballer_bench3_id, user_footballer_bench4_id,
            user_footballer_bench5_id, user_footballer_bench6_id, user_footballer_bench7_id};
}

std::vector<std::shared_ptr<UserFootballer>> UserTeam::GetStartMemberUserFootballerList(bool isMySelf) const {
    return Find(GetUserFootballerIDList(), 0, 11, isMySelf);
}
std::vector<std::shared_ptr<UserFootballer>> UserTeam::GetBenchMemberUserFootballerList(bool isMySelf) const {
    return Find(GetUserFootballerIDList(), 11, 18, isMySelf);
}

std::vector<int> UserTeam::GetStartMemberUserFootballerGridPositionList() const {
    // The keeper has no position field, so the fixed cell 90 fills index 10.
    return {user_footballer1_pos, user_footballer2_pos,  user_footballer3_pos, user_footballer4_pos,
            user_footballer5_pos, user_footballer6_pos,  user_footballer7_pos, user_footballer8_pos,
            user_footballer9_pos, user_footballer10_pos, SquadGKIndexFromGrid};
}

std::vector<int> UserTeam::GetStartAndBenchUserFootballerGridPositionList() const {
    std::vector<int> cells = GetStartMemberUserFootballerGridPositionList();
    // Bench cells are fixed too: index 11 gets 101 and index 17 gets 107.
    cells.insert(cells.end(), std::begin(SquadBenchIndexFromGrid), std::end(SquadBenchIndexFromGrid));
    return cells;
}

std::vector<std::shared_ptr<UserFootballer>> UserTeamExtension::GetAllUserFootballerList(
    const UserTeam& team) {
    return All(team, true);
}
std::vector<std::shared_ptr<UserFootballer>> UserTeamExtension::GetAllOtherFootballerList(
    const UserTeam& team) {
    return All(team, false);
}

}  // namespace game
