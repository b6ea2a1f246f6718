#pragma once
#include <array>

#include "game/masterdata/footballer/FootballerGridPositionType.h"
#include "game/net/DataBasis.h"

// The computer-controlled teams in challenge mode, as sent by the server.
namespace game {

struct MasterChallengeFootballer : DataBasis {
    int id = 0;             // ID by which MasterChallengeTeam refers to this footballer
    int footballer_id = 0;  // ID of the footballer card
    int level = 0;
    int is_customize = 0;  // if greater than 0, the abilities in this record replace those of the card
    std::optional<int> pas, dri, sho, cut, tkl, blk, sav, rsh, sep, vsn, men, jdg, rea;
    std::optional<int> skill_id;

    // Returns the footballer's total power when he plays in the given position. Pass None for footballers on
    // the bench.
    int GetTotalPower(FootballerGridPositionType gridpositionType) const;
    // Returns the multiplier for the footballer's abilities in a position of the formation.
    float GetCorrectionNum(FootballerGridPositionType positionDetailtype) const;

    // Return the abilities that screens display for an outfield player (in the order of fieldAbilities) or a
    // goalkeeper (in the order of keeperAbilities). Abilities that the server didn't send are 0.
    std::array<int, 8> GetFieldPlayerParameters() const;
    std::array<int, 5> GetGKPlayerParameters() const;

    RECORD(MasterChallengeFootballer, id, footballer_id, level, is_customize, pas, dri, sho, cut, tkl, blk,
           sav, rsh, sep, vsn, men, jdg, rea, skill_id)
};

struct MasterChallengeTeam : DataBasis {
    int id = 0;
    std::optional<int> formation_id, tactics_id;
    int challenge_footballer_id_1 = 0, challenge_footballer_id_2 = 0, challenge_footballer_id_3 = 0,
        challenge_footballer_id_4 = 0, challenge_footballer_id_5 = 0, challenge_footballer_id_6 = 0,
        challenge_footballer_id_7 = 0, challenge_footballer_id_8 = 0, challenge_footballer_id_9 = 0,
        challenge_footballer_id_10 = 0;
    int challenge_footballer_id_gk = 0;
    int challenge_footballer_id_bench_1 = 0, challenge_footballer_id_bench_2 = 0,
        challenge_footballer_id_bench_3 = 0, challenge_footballer_id_bench_4 = 0,
        challenge_footballer_id_bench_5 = 0, challenge_footballer_id_bench_6 = 0,
        challenge_footballer_id_bench_7 = 0;
    int footballer_1_pos = 0, footballer_2_pos = 0, footballer_3_pos = 0, footballer_4_pos = 0,
        footballer_5_pos = 0, footballer_6_pos = 0, footballer_7_pos = 0, footballer_8_pos = 0,
        footballer_9_pos = 0, footballer_10_pos = 0;
    std::optional<int> footballer_ck_id, footballer_fk_id, footballer_pk_id, footballer_captain_id;

    // Return MasterChallengeFootballer::id of the starters, the substitutes, or all members. The goalkeeper
    // is the last starter. The list of all members begins with the substitutes.
    std::vector<int> GetChallengeStartMemberFootballerIDs() const;
    std::vector<int> GetChallengeBenchFootballerIDs() const;
    std::vector<int> GetAllChallengeFootballerIDs() const;
    std::vector<int> GetChallengeFootballerCells() const;  // grid cells of the outfield players

    // Returns this team's footballers from the given list, in the same order as GetAllChallengeFootballerIDs.
    List<MasterChallengeFootballer> PickedOutChallengeFootballers(
        const List<MasterChallengeFootballer>& beforePickedOutFootballers) const;

    RECORD(MasterChallengeTeam, id, formation_id, tactics_id, challenge_footballer_id_1,
           challenge_footballer_id_2, challenge_footballer_id_3, challenge_footballer_id_4,
           challenge_footballer_id_5, challenge_footballer_id_6, challenge_footballer_id_7,
           challenge_footballer_id_8, challenge_footballer_id_9, challenge_footballer_id_10,
           challenge_footballer_id_gk, challenge_footballer_id_bench_1, challenge_footballer_id_bench_2,
           challenge_footballer_id_bench_3, challenge_footballer_id_bench_4, challenge_footballer_id_bench_5,
           challenge_footballer_id_bench_6, challenge_footballer_id_bench_7, footballer_1_pos,
           footballer_2_pos, footballer_3_pos, footballer_4_pos, footballer_5_pos, footballer_6_pos,
           footballer_7_pos, footballer_8_pos, footballer_9_pos, footballer_10_pos, footballer_ck_id,
           footballer_fk_id, footballer_pk_id, footballer_captain_id)
};

}  // namespace game
