/*
 * Gives access by index to the numbered line-up fields of MatchTeamData, using constant tables of
 * member pointers. Both methods return references into the object, so callers can also assign
 * through them while it exists.
 */
#include "game/net/MatchRecords.h"

namespace game {

// Slots 0 to 9 are the outfield players, 10 is the goalkeeper and 11 to 17 are the bench, so slot
// 11 is match_footballer_id_bench_1. Other values aren't allowed.
int& MatchTeamData::FootballerId(int slot) {
    using T = MatchTeamData;
    static constexpr int T::*footballerIds[] = {
        &T::match_footballer_id_1,       &T::match_footballer_id_2,       &T::match_footballer_id_3,
        &T::match_footballer_id_4,       &T::match_footballer_id_5,       &T::match_footballer_id_6,
        &T::match_footballer_id_7,       &T::match_footballer_id_8,       &T::match_footballer_id_9,
        &T::match_footballer_id_10,      &T::match_footballer_id_gk,      &T::match_footballer_id_bench_1,
        &T::match_footballer_id_bench_2, &T::match_footballer_id_bench_3, &T::match_footballer_id_bench_4,
        &T::match_footballer_id_bench_5, &T::match_footballer_id_bench_6, &T::match_footballer_id_bench_7};
    return this->*footballerIds[slot];
}

// Takes 0 to 9, where 0 is match_footballer_pos_1. The goalkeeper's slot 10 has no cell.
int& MatchTeamData::Cell(int fieldSlot) {
    using T = MatchTeamData;
    static constexpr int T::*cells[] = {&T::match_footballer_pos_1, &T::match_footballer_pos_2,
                                        &T::match_footballer_pos_3, &T::match_footballer_pos_4,
                                        &T::match_footballer_pos_5, &T::match_footballer_pos_6,
                                        &T::match_footballer_pos_7, &T::match_footballer_pos_8,
                                        &T::match_footballer_pos_9, &T::match_footballer_pos_10};
    return this->*cells[fieldSlot];
}

}  // namespace game
