#pragma once
#include <optional>
#include <vector>

#include "game/net/DataBasis.h"

namespace game {

struct UserFootballer;

// Cell numbers of the keeper and of the bench. These cells are outside the formation grid.
inline constexpr int SquadGKIndexFromGrid = 90;
inline constexpr int SquadBenchIndexFromGrid[] = {101, 102, 103, 104, 105, 106, 107};

// The members of a squad and their positions. Members are footballer IDs, or 0 for an empty slot. Positions
// are cells of the formation grid (row * 10 + column). All lists of members are in slot order: outfield
// players 1 to 10, the goalkeeper, substitutes 1 to 7.
struct TeamMembers : DataBasis {
    static constexpr int FieldSlotCount = 10, KeeperSlot = 10, StartSlotCount = 11, SlotCount = 18;

    int user_footballer1_id = 0, user_footballer2_id = 0, user_footballer3_id = 0, user_footballer4_id = 0,
        user_footballer5_id = 0, user_footballer6_id = 0, user_footballer7_id = 0, user_footballer8_id = 0,
        user_footballer9_id = 0, user_footballer10_id = 0;
    int user_footballer_gk_id = 0;
    int user_footballer_bench1_id = 0, user_footballer_bench2_id = 0, user_footballer_bench3_id = 0,
        user_footballer_bench4_id = 0, user_footballer_bench5_id = 0, user_footballer_bench6_id = 0,
        user_footballer_bench7_id = 0;
    std::optional<int> user_footballer_ck_id, user_footballer_fk_id, user_footballer_pk_id,
        user_footballer_captain_id;
    int user_footballer1_pos = 0, user_footballer2_pos = 0, user_footballer3_pos = 0,
        user_footballer4_pos = 0, user_footballer5_pos = 0, user_footballer6_pos = 0,
        user_footballer7_pos = 0, user_footballer8_pos = 0, user_footballer9_pos = 0,
        user_footballer10_pos = 0;

    int& FootballerId(int slot);
    int FootballerId(int slot) const;
    int& Cell(int fieldSlot);  // the cell of an outfield player, as a reference that can be assigned
    int Cell(int slot) const;  // for all slots, including the goalkeeper and the substitutes
    void CopyMembers(const TeamMembers& other) { *this = other; }

    // Return the footballers of the squad; unknown footballers are null. `isMySelf` must be true if the squad
    // belongs to the player, and false if it belongs to an opponent.
    using Footballers = std::vector<std::shared_ptr<UserFootballer>>;
    Footballers GetStartMemberUserFootballerList(bool isMySelf) const;
    Footballers GetBenchMemberUserFootballerList(bool isMySelf) const;
    Footballers GetAllUserFootballerList(bool isMySelf) const;
    std::vector<int> GetUserFootballerIDList() const;
    std::vector<int> GetStartMemberUserFootballerGridPositionList() const;
    std::vector<int> GetStartAndBenchUserFootballerGridPositionList() const;
};

// The fields of TeamMembers in serialization order. Records derived from TeamMembers pass this list to the
// RECORD macro.
#define TEAM_MEMBER_FIELDS                                                                                   \
    user_footballer1_id, user_footballer2_id, user_footballer3_id, user_footballer4_id, user_footballer5_id, \
        user_footballer6_id, user_footballer7_id, user_footballer8_id, user_footballer9_id,                  \
        user_footballer10_id, user_footballer_gk_id, user_footballer_bench1_id, user_footballer_bench2_id,   \
        user_footballer_bench3_id, user_footballer_bench4_id, user_footballer_bench5_id,                     \
        user_footballer_bench6_id, user_footballer_bench7_id, user_footballer_ck_id, user_footballer_fk_id,  \
        user_footballer_pk_id, user_footballer_captain_id, user_footballer1_pos, user_footballer2_pos,       \
        user_footballer3_pos, user_footballer4_pos, user_footballer5_pos, user_footballer6_pos,              \
        user_footballer7_pos, user_footballer8_pos, user_footballer9_pos, user_footballer10_pos

}  // namespace game
