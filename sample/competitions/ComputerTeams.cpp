#include "sample/competitions/ComputerTeams.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"

namespace sample {
namespace {

using namespace game;

// A club's line-up.
struct Squad {
    int club;                            // club number; CLUB_NAME_01 is the text key for the name of club 1
    int cells[10], outfieldCardIds[10];  // grid cells and footballers of the ten outfield players
    int keeperCardId, benchCardIds[7];
};

// clang-format off
constexpr Squad squads[] = {
    {1, {13, 21, 23, 25, 42, 44, 51, 52, 54, 55}, {10101, 10092, 10061, 10151, 10031, 10111, 10051, 10021, 10131, 10041}, 10011, {10441, 10281, 10181, 10071, 10081, 10162, 10171}},
    {2, {11, 13, 15, 32, 33, 34, 51, 52, 54, 55}, {10451, 10201, 10251, 10241, 10221, 10411, 10271, 10211, 10531, 10231}, 10191, {10601, 10591, 10481, 10261, 10381, 10611, 10361}},
    {3, {12, 14, 32, 33, 34, 41, 52, 53, 54, 45}, {10501, 10391, 10411, 10381, 10141, 10431, 10401, 10211, 10331, 10481}, 10371, {10441, 10421, 10511, 10241, 10521, 10251, 10361}},
    {4, {12, 14, 23, 31, 43, 42, 35, 52, 53, 54}, {10501, 10581, 10381, 10551, 10521, 10561, 10591, 10531, 10331, 10021}, 10601, {10191, 10211, 10481, 10431, 10301, 10251, 10361}},
    {5, {12, 14, 31, 32, 34, 35, 51, 52, 54, 55}, {10321, 10361, 10431, 10311, 10141, 10341, 10271, 10331, 10281, 10351}, 10601, {10191, 10481, 10211, 10301, 10521, 10291, 10251}},
    {6, {13, 21, 23, 25, 42, 44, 51, 52, 54, 55}, {10501, 10611, 10381, 10361, 10521, 10111, 10271, 10331, 10021, 10481}, 10601, {10191, 10591, 10211, 10301, 10241, 10251, 10451}},
    {7, {11, 13, 15, 32, 33, 34, 51, 52, 54, 55}, {10091, 10321, 10151, 10411, 10241, 10141, 10511, 10531, 10031, 10481}, 10191, {10601, 10331, 10271, 10301, 10221, 10611, 10451}},
    {8, {12, 14, 32, 33, 34, 41, 52, 53, 54, 45}, {10501, 10171, 10311, 10141, 10241, 10621, 10561, 10401, 10211, 10351}, 10121, {10371, 10661, 10231, 10461, 10261, 10291, 10581}},
    {9, {12, 14, 23, 31, 43, 42, 35, 52, 53, 54}, {10611, 10501, 10381, 10431, 10641, 10521, 10631, 10661, 10331, 10211}, 10601, {10191, 10621, 10271, 10241, 10301, 10651, 10361}},
    {10, {12, 14, 31, 32, 34, 35, 51, 52, 54, 55}, {10451, 10501, 10511, 10411, 10521, 10071, 10271, 10531, 10471, 10481}, 10011, {10191, 10281, 10591, 10461, 10221, 10611, 10321}},
    {11, {13, 21, 23, 25, 42, 44, 51, 52, 54, 55}, {10501, 10611, 10381, 10361, 10521, 10301, 10271, 10131, 10331, 10481}, 10601, {10371, 10511, 10211, 10241, 10431, 10251, 10321}},
    {12, {11, 13, 15, 32, 33, 34, 51, 52, 54, 55}, {10681, 10501, 10581, 10311, 10241, 10141, 10621, 10701, 10561, 10591}, 10721, {10371, 10661, 10351, 10261, 10641, 10291, 10611}},
    {13, {12, 14, 32, 33, 34, 41, 52, 53, 54, 45}, {10501, 10171, 10311, 10241, 10141, 10621, 10561, 10401, 10211, 10351}, 10121, {10601, 10231, 10661, 10261, 10491, 10581, 10291}},
    {14, {12, 14, 23, 31, 43, 42, 35, 52, 53, 54}, {10681, 10501, 10461, 10551, 10641, 10111, 10341, 10661, 10561, 10401}, 10721, {10371, 10701, 10421, 10491, 10261, 10581, 10291}},
    {15, {12, 14, 31, 32, 34, 35, 51, 52, 54, 55}, {10161, 10321, 10431, 10411, 10141, 10071, 10511, 10531, 10031, 10591}, 10011, {10191, 10281, 10481, 10301, 10221, 10451, 10611}},
    {16, {13, 21, 23, 25, 42, 44, 51, 52, 54, 55}, {10501, 10291, 10461, 10581, 10111, 10641, 10621, 10561, 10401, 10591}, 10121, {10371, 10661, 10231, 10311, 10261, 10361, 10251}},
    {17, {11, 13, 15, 32, 33, 34, 51, 52, 54, 55}, {10291, 10681, 10581, 10311, 10641, 10241, 10421, 10661, 10401, 10701}, 10371, {10721, 10621, 10591, 10551, 10341, 10501, 10361}},
    {18, {12, 14, 32, 33, 34, 41, 52, 53, 54, 45}, {10681, 10501, 10311, 10141, 10241, 10051, 10401, 10561, 10661, 10591}, 10371, {10721, 10421, 10621, 10551, 10261, 10581, 10291}},
    {19, {12, 14, 23, 31, 43, 42, 35, 52, 53, 54}, {10681, 10501, 10461, 10551, 10641, 10111, 10341, 10661, 10561, 10401}, 10371, {10721, 10701, 10421, 10491, 10261, 10581, 10291}},
    {21, {13, 21, 23, 25, 42, 44, 51, 52, 54, 55}, {10161, 10091, 10221, 10151, 10301, 10521, 10511, 10031, 10531, 10481}, 10191, {10601, 10331, 10211, 10411, 10631, 10321, 10451}},
    {23, {12, 14, 32, 33, 34, 41, 52, 53, 54, 45}, {10501, 10681, 10311, 10241, 10141, 10421, 10661, 10401, 10561, 10351}, 10371, {10721, 10621, 10231, 10261, 10491, 10581, 10291}},
    {24, {12, 14, 23, 31, 43, 42, 35, 52, 53, 54}, {10321, 10161, 10221, 10081, 10301, 10521, 10071, 10531, 10031, 10331}, 10011, {10191, 10511, 10211, 10411, 10431, 10451, 10611}},
    {25, {12, 14, 31, 32, 34, 35, 51, 52, 54, 55}, {10681, 10501, 10261, 10311, 10141, 10341, 10621, 10561, 10661, 10591}, 10371, {10721, 10351, 10401, 10461, 10491, 10291, 10581}},
    {26, {13, 21, 23, 25, 42, 44, 51, 52, 54, 55}, {10501, 10261, 10461, 10581, 10111, 10641, 10051, 10561, 10401, 10231}, 10121, {10601, 10621, 10351, 10311, 10341, 10291, 10681}},
};

constexpr const char* keeperPosition = "GK";

struct Team {
    int matchId, club;
    int level;     // of all footballers
    int strength;  // the footballers' abilities, in percent of the abilities on their cards
    int tacticId;
};

constexpr Team teams[] = {
    {1101, 14, 1, 86, 2},
    {1102, 17, 1, 90, 3},
    {1103, 19, 1, 94, 4},
    {1201, 14, 1, 100, 3},
    {1202, 17, 3, 100, 4},
    {1203, 19, 6, 100, 2},
    {2101, 18, 1, 100, 3},
    {2102, 25, 1, 100, 4},
    {2103, 23, 3, 100, 2},
    {2104, 12, 7, 100, 3},
    {2201, 18, 5, 100, 4},
    {2202, 25, 9, 100, 2},
    {2203, 23, 12, 100, 3},
    {2204, 12, 16, 100, 4},
    {3101, 12, 10, 100, 4},
    {3102, 16, 11, 100, 2},
    {3103, 13, 10, 100, 3},
    {3104, 26, 16, 100, 4},
    {3105, 8, 15, 100, 2},
    {3201, 12, 19, 100, 2},
    {3202, 16, 20, 100, 3},
    {3203, 13, 18, 100, 4},
    {3204, 26, 25, 100, 2},
    {3205, 8, 24, 100, 3},
    {4101, 5, 14, 100, 2},
    {4102, 3, 17, 100, 3},
    {4103, 4, 24, 100, 4},
    {4104, 6, 19, 100, 2},
    {4105, 11, 19, 100, 3},
    {4106, 9, 24, 100, 4},
    {4107, 2, 19, 100, 2},
    {4201, 5, 24, 100, 3},
    {4202, 3, 25, 100, 4},
    {4203, 4, 34, 100, 2},
    {4204, 6, 29, 100, 3},
    {4205, 11, 29, 100, 4},
    {4206, 9, 34, 100, 2},
    {4207, 2, 29, 100, 3},
    {5101, 10, 20, 100, 3},
    {5102, 24, 20, 100, 4},
    {5103, 15, 21, 100, 2},
    {5104, 7, 22, 100, 3},
    {5105, 21, 24, 100, 4},
    {5201, 10, 30, 100, 4},
    {5202, 24, 30, 100, 2},
    {5203, 15, 30, 100, 3},
    {5204, 7, 32, 100, 4},
    {5205, 21, 34, 100, 2},
    {6101, 8, 41, 100, 4},
    {6102, 11, 36, 100, 2},
    {6103, 15, 30, 100, 3},
    {6104, 10, 35, 100, 4},
    {6105, 2, 38, 100, 2},
    {6106, 1, 38, 100, 3},
    {6201, 8, 53, 100, 2},
    {6202, 11, 47, 100, 3},
    {6203, 15, 41, 100, 4},
    {6204, 10, 46, 100, 2},
    {6205, 2, 49, 100, 3},
    {6206, 1, 50, 100, 4},
    {100011, 9, 13, 100, 2},
    {100012, 8, 30, 100, 3},
    {100013, 2, 33, 100, 4},
    {100021, 2, 9, 100, 3},
    {100022, 5, 27, 100, 4},
    {100023, 11, 39, 100, 2}
};
// clang-format on

const Squad& SquadOf(const Team& team) {
    return *std::find_if(std::begin(squads), std::end(squads),
                         [&](const Squad& squad) { return squad.club == team.club; });
}

// Footballers are numbered from 1: first the outfield players, then the goalkeeper, then the substitutes.
constexpr int outfieldPlayerCount = 10, keeperNumber = 11, firstSubstitute = 12;
constexpr int captainNumber = 1, setPieceTakerNumber = 3;
int IdOf(const Team& team, int number) { return team.matchId * 100 + number; }

// Creates a footballer whose abilities are `strength` percent of the abilities on his card.
std::shared_ptr<MasterChallengeFootballer> MakeFootballer(const Team& team, int number, int cardId,
                                                          int strength) {
    auto footballer = std::make_shared<MasterChallengeFootballer>();
    footballer->id = IdOf(team, number);
    footballer->footballer_id = cardId;
    footballer->level = team.level;
    footballer->is_customize = strength != 100;

    using enum FootballerAbilityType;
    const FootballerMaster card = FootballerDatabase::Get(cardId);
    auto ability = [&](FootballerAbilityType type) {
        return FootballerDatabaseExtension::GetAbility(card, team.level, type) * strength / 100;
    };
    footballer->pas = ability(Pas);
    footballer->dri = ability(Dri);
    footballer->sho = ability(Sho);
    footballer->cut = ability(Cut);
    footballer->tkl = ability(Tkl);
    footballer->blk = ability(Blk);
    footballer->sav = ability(Sav);
    footballer->rsh = ability(Rsh);
    footballer->sep = ability(Set);
    footballer->vsn = ability(Vsn);
    footballer->men = ability(Men);
    footballer->jdg = ability(Jdg);
    footballer->rea = ability(Rea);
    return footballer;
}

List<MasterChallengeFootballer> MakeFootballers(const Team& team) {
    const Squad& squad = SquadOf(team);
    List<MasterChallengeFootballer> footballers;
    auto add = [&](int cardId) {
        const int number = static_cast<int>(footballers.size()) + 1;
        footballers.push_back(MakeFootballer(team, number, cardId, team.strength));
    };
    for (int cardId : squad.outfieldCardIds) add(cardId);
    add(squad.keeperCardId);
    for (int cardId : squad.benchCardIds) add(cardId);
    return footballers;
}

// Returns a team's regular footballers, without the replacements for those who also play for the player's
// club.
const List<MasterChallengeFootballer>& RegularMembers(const Team& team) {
    static const auto membersByMatch = [] {
        std::map<int, List<MasterChallengeFootballer>> result;
        for (const Team& anyTeam : teams) result[anyTeam.matchId] = MakeFootballers(anyTeam);
        return result;
    }();
    return membersByMatch.at(team.matchId);
}

// A footballer card, with the properties that FindSimilarCandidate compares.
struct Candidate {
    int cardId, personId, power;
    std::string position;  // main position
};

const std::vector<Candidate>& Candidates() {
    static const std::vector<Candidate> all = [] {
        std::vector<Candidate> candidates;
        for (const auto& card : FootballerDatabase::GetAll())
            candidates.push_back({.cardId = card.Id,
                                  .personId = card.PersonId,
                                  .power = FootballerDatabaseExtension::GetTotalPower(card, 1),
                                  .position = FootballerAbilityDatabase::Get(card.AbilityId).MainPosition1});
        return candidates;
    }();
    return all;
}

const Candidate& CandidateOf(int cardId) {
    return *std::ranges::find(Candidates(), cardId, &Candidate::cardId);
}

// Chooses a replacement for a footballer who also plays for the opponent: preferably one with the same
// position and the most similar strength.
const Candidate& FindSimilarCandidate(const Candidate& missing, const std::set<int>& unavailablePersons) {
    return *std::ranges::min_element(Candidates(), {}, [&](const Candidate& candidate) {
        const bool isUnavailable = unavailablePersons.contains(candidate.personId);
        const bool isWrongType =
            (candidate.position == keeperPosition) != (missing.position == keeperPosition);
        const bool hasOtherPosition = candidate.position != missing.position;
        const int powerDifference = std::abs(candidate.power - missing.power);
        return std::tuple(isUnavailable, isWrongType, hasOtherPosition, powerDifference);
    });
}

// Returns a team's footballers. Those who also play for the opponent are replaced.
List<MasterChallengeFootballer> MembersAgainst(const std::set<int>& opponentPersons, const Team& team) {
    List<MasterChallengeFootballer> members = RegularMembers(team);
    std::set<int> unavailablePersons = opponentPersons;
    for (const auto& member : members) unavailablePersons.insert(CandidateOf(member->footballer_id).personId);

    for (int number = 1; number <= std::ssize(members); number++) {
        const Candidate& missing = CandidateOf(members[number - 1]->footballer_id);
        if (!opponentPersons.contains(missing.personId)) continue;
        const Candidate& replacement = FindSimilarCandidate(missing, unavailablePersons);
        unavailablePersons.insert(replacement.personId);
        const int strength = team.strength * missing.power / replacement.power;
        members[number - 1] = MakeFootballer(team, number, replacement.cardId, strength);
    }
    return members;
}

std::shared_ptr<MasterChallengeTeam> MakeTeam(const Team& team) {
    using T = MasterChallengeTeam;
    static constexpr int T::*outfieldIds[] = {&T::challenge_footballer_id_1, &T::challenge_footballer_id_2,
                                              &T::challenge_footballer_id_3, &T::challenge_footballer_id_4,
                                              &T::challenge_footballer_id_5, &T::challenge_footballer_id_6,
                                              &T::challenge_footballer_id_7, &T::challenge_footballer_id_8,
                                              &T::challenge_footballer_id_9, &T::challenge_footballer_id_10};
    static constexpr int T::*cells[] = {&T::footballer_1_pos, &T::footballer_2_pos, &T::footballer_3_pos,
                                        &T::footballer_4_pos, &T::footballer_5_pos, &T::footballer_6_pos,
                                        &T::footballer_7_pos, &T::footballer_8_pos, &T::footballer_9_pos,
                                        &T::footballer_10_pos};
    static constexpr int T::*benchIds[] = {
        &T::challenge_footballer_id_bench_1, &T::challenge_footballer_id_bench_2,
        &T::challenge_footballer_id_bench_3, &T::challenge_footballer_id_bench_4,
        &T::challenge_footballer_id_bench_5, &T::challenge_footballer_id_bench_6,
        &T::challenge_footballer_id_bench_7};

    auto result = std::make_shared<T>();
    result->id = team.matchId;
    result->formation_id = 1;
    result->tactics_id = team.tacticId;
    for (int i = 0; i < outfieldPlayerCount; i++) {
        (*result).*outfieldIds[i] = IdOf(team, i + 1);
        (*result).*cells[i] = SquadOf(team).cells[i];
    }
    result->challenge_footballer_id_gk = IdOf(team, keeperNumber);
    for (int i = 0; i < std::ssize(benchIds); i++) (*result).*benchIds[i] = IdOf(team, firstSubstitute + i);
    result->footballer_ck_id = result->footballer_fk_id = IdOf(team, setPieceTakerNumber);
    result->footballer_pk_id = result->footballer_captain_id = IdOf(team, captainNumber);
    return result;
}

}  // namespace

List<MasterChallengeTeam> ComputerTeams::Teams() {
    List<MasterChallengeTeam> all;
    for (const Team& team : teams) all.push_back(MakeTeam(team));
    return all;
}

List<MasterChallengeFootballer> ComputerTeams::Footballers(const std::set<int>& opponentPersons, int teamId) {
    List<MasterChallengeFootballer> all = Empty;
    for (const Team& team : teams) {
        if (teamId && teamId != team.matchId) continue;
        const auto members = MembersAgainst(opponentPersons, team);
        all.insert(all.end(), members.begin(), members.end());
    }
    return all;
}

Dictionary<int, int> ComputerTeams::Powers() {
    Dictionary<int, int> powers;
    for (const Team& team : teams) {
        const auto& footballers = RegularMembers(team);
        int power = footballers[keeperNumber - 1]->GetTotalPower(FootballerGridPositionType::Gk);
        for (int i = 0; i < outfieldPlayerCount; i++)
            power += footballers[i]->GetTotalPower(GridFromDetailPosition(SquadOf(team).cells[i]));
        powers[team.matchId] = power;
    }
    return powers;
}

}  // namespace sample
