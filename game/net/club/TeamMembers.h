#pragma once
#include <optional>
#include <vector>

#include "game/net/DataBasis.h"

namespace game {

struct UserFootballer;

// The cells of the formation grid for those who don't stand on its field.
inline constexpr int SquadGKIndexFromGrid = 90;
inline constexpr int SquadBenchIndexFromGrid[] = {101, 102, 103, 104, 105, 106, 107};

// Who plays where in a squad. Members are footballers by their ids, 0 for none; places on the pitch are cells
// of the formation grid (row * 10 + column). Whatever lists members does so in the order of the slots: field
// player 1 to 10, keeper, bench 1 to 7.
struct TeamMembers : DataBasis {
    static constexpr int FieldSlots = 10, KeeperSlot = 10, StartSlots = 11, Slots = 18;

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

    int& Footballer(int slot);
    int Footballer(int slot) const { return const_cast<TeamMembers*>(this)->Footballer(slot); }
    int& Position(int fieldSlot);  // of the ten field players
    int Position(int slot) const;  // of all: the keeper and the bench have cells of their own
    void CopyMembers(const TeamMembers& other) { *this = other; }

    // A footballer who isn't found is an empty entry. Whose footballers: the player's own, or those of the
    // last other player looked at.
    using Footballers = std::vector<std::shared_ptr<UserFootballer>>;
    std::vector<int> GetUserFootballerIDList() const;
    Footballers GetStartMemberUserFootballerList(bool isMySelf) const;
    Footballers GetBenchMemberUserFootballerList(bool isMySelf) const;
    Footballers GetAllUserFootballerList(bool isMySelf) const;
    std::vector<int> GetStartMemberUserFootballerGridPositionList() const;
    std::vector<int> GetStartAndBenchUserFootballerGridPositionList() const;
};

// The fields above in the order in which they travel, for the descriptions of the records that hold them.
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
