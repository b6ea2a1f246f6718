/*
 * Creates the teams that the computer fields in challenge matches, from two constant tables:
 * `squads` says who plays where for a club, and `teams` says which club appears in which match, at
 * what level and strength. Teams() yields line-ups that refer to footballers only by id, and
 * Footballers() yields the footballers with these ids; both compute them with IdOf(), so they fit
 * together without shared state. Footballers() also replaces those who play for the opponent,
 * whereas Powers() rates the regular line-up. Regular members and candidate cards are cached at
 * first use, so the footballer database must be filled by then.
 */
#include "sample/competitions/ComputerTeams.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"

namespace sample {
namespace {

using namespace game;

// A club's line-up. Clubs that a player meets one after another have different footballers. Those that a
// player meets first don't have any from a new club's squad.
struct Squad {
    int club;                            // club number; CLUB_NAME_01 is the text key for the name of club 1
    // The two arrays belong together: the footballer at an index plays on the cell at the same
    // index. The index also decides the footballer's number and thus his role. In club 1, card
    // 10391 plays on cell 13 as number 1, the captain, and card 10061 plays on cell 23 as number
    // 3, who takes set pieces.
    int cells[10], outfieldCardIds[10];  // grid cells and footballers of the ten outfield players
    int keeperCardId, benchCardIds[7];
};

// clang-format off
constexpr Squad squads[] = {
    {1, {13, 21, 23, 25, 42, 44, 51, 52, 54, 55}, {10391, 10081, 10061, 10651, 10301, 10111, 10621, 10401, 10281, 10351}, 10191, {10711, 10471, 10231, 10071, 10431, 10541, 10171}},
    {2, {11, 13, 15, 32, 33, 34, 51, 52, 54, 55}, {10091, 10201, 10581, 10691, 10381, 10311, 10051, 10561, 10031, 10481}, 10441, {10601, 10591, 10041, 10551, 10221, 10611, 10501}},
    {3, {12, 14, 32, 33, 34, 41, 52, 53, 54, 45}, {10651, 10361, 10311, 10141, 10061, 10511, 10211, 10561, 10401, 10181}, 10721, {10711, 10421, 10031, 10491, 10521, 10581, 10501}},
    {4, {12, 14, 23, 31, 43, 42, 35, 52, 53, 54}, {10091, 10681, 10461, 10081, 10111, 10641, 10341, 10661, 10531, 10021}, 10191, {10011, 10131, 10041, 10431, 10301, 10151, 10251}},
    {5, {12, 14, 31, 32, 34, 35, 51, 52, 54, 55}, {10321, 10451, 10551, 10241, 10411, 10341, 10271, 10331, 10281, 10231}, 10121, {10191, 10591, 10531, 10071, 10111, 10291, 10151}},
    {6, {13, 21, 23, 25, 42, 44, 51, 52, 54, 55}, {10291, 10261, 10221, 10071, 10521, 10111, 10271, 10401, 10031, 10351}, 10601, {10441, 10231, 10331, 10631, 10241, 10361, 10451}},
    {7, {11, 13, 15, 32, 33, 34, 51, 52, 54, 55}, {10611, 10171, 10651, 10311, 10571, 10241, 10512, 10401, 10281, 10481}, 10191, {10601, 10021, 10051, 10071, 10061, 10161, 10321}},
    {8, {12, 14, 32, 33, 34, 41, 52, 53, 54, 45}, {10161, 10291, 10311, 10241, 10141, 10421, 10021, 10661, 10131, 10041}, 10371, {10721, 10701, 10181, 10461, 10261, 10681, 10251}},
    {9, {12, 14, 23, 31, 43, 42, 35, 52, 53, 54}, {10151, 10501, 10461, 10431, 10641, 10521, 10631, 10331, 10661, 10561}, 10011, {10441, 10421, 10271, 10341, 10411, 10101, 10361}},
    {10, {12, 14, 31, 32, 34, 35, 51, 52, 54, 55}, {10321, 10251, 10261, 10691, 10141, 10491, 10511, 10531, 10471, 10231}, 10011, {10191, 10281, 10181, 10461, 10061, 10171, 10161}},
    {11, {13, 21, 23, 25, 42, 44, 51, 52, 54, 55}, {10171, 10611, 10381, 10251, 10641, 10302, 10051, 10211, 10131, 10181}, 10601, {10371, 10511, 10481, 10491, 10081, 10581, 10201}},
    {12, {11, 13, 15, 32, 33, 34, 51, 52, 54, 55}, {10261, 10091, 10151, 10411, 10221, 10301, 10511, 10331, 10131, 10591}, 10601, {10011, 10211, 10271, 10081, 10111, 10451, 10321}},
    {13, {12, 14, 32, 33, 34, 41, 52, 53, 54, 45}, {10611, 10581, 10311, 10221, 10241, 10051, 10531, 10661, 10211, 10701}, 10121, {10011, 10181, 10421, 10551, 10341, 10361, 10291}},
    {14, {12, 14, 23, 31, 43, 42, 35, 52, 53, 54}, {10171, 10251, 10381, 10261, 10521, 10111, 10591, 10331, 10211, 10131}, 10121, {10601, 10181, 10621, 10241, 10431, 10361, 10611}},
    {15, {12, 14, 31, 32, 34, 35, 51, 52, 54, 55}, {10101, 10361, 10081, 10411, 10311, 10631, 10621, 10331, 10671, 10591}, 10011, {10441, 10471, 10351, 10521, 10221, 10451, 10151}},
    {16, {13, 21, 23, 25, 42, 44, 51, 52, 54, 55}, {10501, 10551, 10461, 10251, 10111, 10641, 10421, 10401, 10561, 10481}, 10121, {10371, 10661, 10231, 10491, 10261, 10581, 10171}},
    {17, {11, 13, 15, 32, 33, 34, 51, 52, 54, 55}, {10451, 10611, 10151, 10241, 10411, 10141, 10271, 10021, 10131, 10351}, 10601, {10121, 10511, 10041, 10081, 10071, 10321, 10091}},
    {18, {12, 14, 32, 33, 34, 41, 52, 53, 54, 45}, {10171, 10361, 10411, 10521, 10241, 10051, 10021, 10181, 10331, 10041}, 10121, {10601, 10351, 10621, 10431, 10261, 10251, 10611}},
    {19, {12, 14, 23, 31, 43, 42, 35, 52, 53, 54}, {10321, 10091, 10221, 10431, 10301, 10111, 10071, 10021, 10031, 10531}, 10011, {10191, 10481, 10511, 10141, 10081, 10161, 10451}},
    {21, {13, 21, 23, 25, 42, 44, 51, 52, 54, 55}, {10501, 10451, 10221, 10152, 10521, 10301, 10271, 10531, 10031, 10591}, 10441, {10121, 10561, 10331, 10411, 10631, 10201, 10091}},
    {23, {12, 14, 32, 33, 34, 41, 52, 53, 54, 45}, {10611, 10251, 10141, 10381, 10411, 10621, 10531, 10031, 10021, 10351}, 10121, {10601, 10051, 10041, 10431, 10521, 10161, 10171}},
    {24, {12, 14, 23, 31, 43, 42, 35, 52, 53, 54}, {10391, 10291, 10061, 10431, 10641, 10301, 10072, 10281, 10561, 10211}, 10191, {10441, 10271, 10131, 10411, 10381, 10091, 10611}},
    {25, {12, 14, 31, 32, 34, 35, 51, 52, 54, 55}, {10161, 10361, 10081, 10141, 10221, 10071, 10271, 10211, 10131, 10481}, 10601, {10121, 10591, 10031, 10381, 10111, 10451, 10151}},
    {26, {13, 21, 23, 25, 42, 44, 51, 52, 54, 55}, {10681, 10431, 10381, 10491, 10521, 10641, 10621, 10401, 10561, 10231}, 10721, {10601, 10051, 10351, 10141, 10341, 10501, 10581}},
};

constexpr const char* keeperPosition = "GK";

// One opponent in one match. `matchId` must be unique, because it serves as the team's id, as the
// key of the cached members and as the basis of the footballers' ids. `club` must occur in
// `squads`.
struct Team {
    int matchId, club;
    int level;     // of all footballers
    int strength;  // the abilities of all but the first goalkeeper, in percent of those on their cards
    int tacticId;
};

// The same club can appear in several matches with different values. Club 14 plays match 1101 at
// level 1 with 69 percent of its abilities and tactic 2, and match 1201 at level 1 with 91 percent
// and tactic 3.
constexpr Team teams[] = {
    {1101, 14, 1, 69, 2},
    {1102, 17, 1, 77, 3},
    {1103, 19, 1, 78, 4},
    {1201, 14, 1, 91, 3},
    {1202, 17, 3, 86, 4},
    {1203, 19, 6, 83, 2},
    {2101, 18, 1, 95, 3},
    {2102, 25, 1, 90, 4},
    {2103, 23, 3, 91, 2},
    {2104, 12, 7, 89, 3},
    {2201, 18, 5, 95, 4},
    {2202, 25, 9, 89, 2},
    {2203, 23, 12, 91, 3},
    {2204, 12, 16, 89, 4},
    {3101, 12, 10, 90, 4},
    {3102, 16, 11, 100, 2},
    {3103, 13, 10, 100, 3},
    {3104, 26, 15, 100, 4},
    {3105, 8, 14, 100, 2},
    {3201, 12, 19, 89, 2},
    {3202, 16, 20, 100, 3},
    {3203, 13, 18, 100, 4},
    {3204, 26, 24, 100, 2},
    {3205, 8, 23, 100, 3},
    {4101, 5, 14, 100, 2},
    {4102, 3, 15, 100, 3},
    {4103, 4, 25, 100, 4},
    {4104, 6, 20, 100, 2},
    {4105, 11, 19, 100, 3},
    {4106, 9, 25, 100, 4},
    {4107, 2, 20, 100, 2},
    {4201, 5, 23, 100, 3},
    {4202, 3, 23, 100, 4},
    {4203, 4, 36, 100, 2},
    {4204, 6, 29, 100, 3},
    {4205, 11, 29, 100, 4},
    {4206, 9, 35, 100, 2},
    {4207, 2, 31, 100, 3},
    {5101, 10, 20, 100, 3},
    {5102, 24, 20, 100, 4},
    {5103, 15, 21, 100, 2},
    {5104, 7, 22, 100, 3},
    {5105, 21, 25, 100, 4},
    {5201, 10, 30, 105, 4},
    {5202, 24, 30, 106, 2},
    {5203, 15, 30, 108, 3},
    {5204, 7, 32, 108, 4},
    {5205, 21, 35, 109, 2},
    {6101, 8, 40, 100, 4},
    {6102, 11, 36, 100, 2},
    {6103, 15, 30, 100, 3},
    {6104, 10, 35, 100, 4},
    {6105, 2, 40, 100, 2},
    {6106, 1, 38, 100, 3},
    {6201, 8, 51, 110, 2},
    {6202, 11, 47, 112, 3},
    {6203, 15, 41, 112, 4},
    {6204, 10, 46, 112, 2},
    {6205, 2, 51, 113, 3},
    {6206, 1, 50, 113, 4},
    {100011, 9, 14, 100, 2},
    {100012, 8, 28, 100, 3},
    {100013, 2, 35, 100, 4},
    {100021, 2, 10, 100, 3},
    {100022, 5, 26, 100, 4},
    {100023, 11, 39, 100, 2}
};
// clang-format on

const Squad& SquadOf(const Team& team) {
    // Relies on an entry for each club in `teams`, as the search result is dereferenced without a
    // check. A new team with a new club therefore needs a squad first.
    return *std::find_if(std::begin(squads), std::end(squads),
                         [&](const Squad& squad) { return squad.club == team.club; });
}

// Footballers are numbered from 1: first the outfield players, then the goalkeeper, then the substitutes.
constexpr int outfieldPlayerCount = 10, keeperNumber = 11, firstSubstitute = 12;
// Roles belong to numbers and not to persons, so a replacement takes over the role of the
// footballer whose number he gets.
constexpr int captainNumber = 1, setPieceTakerNumber = 3;
// The goalkeeper of match 1101 gets 1101 * 100 + 11 = 110111. Ids stay unique as long as a team
// has fewer than 100 footballers; the squads have 18.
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
    // The card's ability is first raised to the team's level and then scaled, so the percentage
    // refers to the same card at the same level.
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

// The power of the unmodified card at this level. It doesn't include a team's strength, which
// callers have to apply themselves.
int PowerOf(int cardId, int level) {
    return FootballerDatabaseExtension::GetTotalPower(FootballerDatabase::Get(cardId), level);
}

// Returns the strength that makes the goalkeeper as powerful as the average outfield player. Goalkeepers
// decide far more duels than others, but count as only one of eleven in the displayed power. A better one
// would make his club harder to beat than it looks, and a worse one easier.
int KeeperStrength(const Team& team) {
    const Squad& squad = SquadOf(team);
    int outfieldPower = 0;
    for (int cardId : squad.outfieldCardIds) outfieldPower += PowerOf(cardId, team.level);
    // The goalkeeper's scaled power should equal the scaled average of the ten outfield players,
    // and this solves that equation for his percentage. With strength 90, a total outfield power
    // of 3000 and a goalkeeper of 250, it is 90 * 3000 / (10 * 250) = 108. Multiplying first keeps
    // the loss from integer division below one percentage point.
    return team.strength * outfieldPower / (outfieldPlayerCount * PowerOf(squad.keeperCardId, team.level));
}

List<MasterChallengeFootballer> MakeFootballers(const Team& team) {
    const Squad& squad = SquadOf(team);
    List<MasterChallengeFootballer> footballers;
    auto add = [&](int cardId, int strength) {
        // The number follows from the position in the list: 1 to 10 for the outfield players, 11
        // for the goalkeeper and 12 to 18 for the bench. MembersAgainst() and Powers() rely on
        // this order, so the three steps below can't be swapped.
        const int number = static_cast<int>(footballers.size()) + 1;
        footballers.push_back(MakeFootballer(team, number, cardId, strength));
    };
    for (int cardId : squad.outfieldCardIds) add(cardId, team.strength);
    add(squad.keeperCardId, KeeperStrength(team));
    for (int cardId : squad.benchCardIds) add(cardId, team.strength);
    return footballers;
}

// Returns a team's regular footballers, without the replacements for those who also play for the player's
// club.
const List<MasterChallengeFootballer>& RegularMembers(const Team& team) {
    // Built for all teams at the first call and kept until the program ends. The lists hold shared
    // pointers, so changing one of these footballers would change him for all later callers;
    // MembersAgainst() puts new objects into its own list instead.
    static const auto membersByMatch = [] {
        std::map<int, List<MasterChallengeFootballer>> result;
        for (const Team& anyTeam : teams) result[anyTeam.matchId] = MakeFootballers(anyTeam);
        return result;
    }();
    return membersByMatch.at(team.matchId);
}

// A footballer card, with the properties that FindSimilarCandidate compares.
struct Candidate {
    // `personId` is separate from `cardId` because availability depends on the person: if he is
    // taken, all of his cards are. `power` is the power at level 1.
    int cardId, personId, power;
    std::string position;  // main position
    std::string club;      // text key for the name of the club he is known from
};

const std::vector<Candidate>& Candidates() {
    // Computed once, since each replacement searches the whole list. The list never changes
    // afterwards, so references to its elements stay valid. Using level 1 for all cards makes
    // their powers comparable regardless of the team's level.
    static const std::vector<Candidate> all = [] {
        std::vector<Candidate> candidates;
        for (const auto& card : FootballerDatabase::GetAll())
            candidates.push_back({.cardId = card.Id,
                                  .personId = card.PersonId,
                                  .power = FootballerDatabaseExtension::GetTotalPower(card, 1),
                                  .position = FootballerAbilityDatabase::Get(card.AbilityId).MainPosition1,
                                  .club = card.OrgClubTk});
        return candidates;
    }();
    return all;
}

const Candidate& CandidateOf(int cardId) {
    // The card must exist in the footballer database, because the result isn't checked before it
    // is dereferenced.
    return *std::ranges::find(Candidates(), cardId, &Candidate::cardId);
}

// Chooses a replacement for a footballer who also plays for the opponent: preferably one with the same
// position and similar strength. Each club prefers others, so the same footballer doesn't fill in for
// everyone. Velmora's footballers don't fill in: new players know them from the first match and want to
// recruit them.
const Candidate& FindSimilarCandidate(const Candidate& missing, const std::set<int>& unavailablePersons,
                                      int club) {
    constexpr int similarPower = 20, personCount = 72, distanceBetweenClubs = 5;
    // These criteria are an order of preference and not filters, so there is a result even if no
    // candidate is ideal. An unavailable person is chosen only if nobody else is left, and an
    // outfield player fills in for a goalkeeper only if no goalkeeper is available.
    return *std::ranges::min_element(Candidates(), {}, [&](const Candidate& candidate) {
        const bool isUnavailable = unavailablePersons.contains(candidate.personId);
        const bool isWrongType =
            (candidate.position == keeperPosition) != (missing.position == keeperPosition);
        const bool isFromVelmora = candidate.club == "CLUB_NAME_01";
        const bool hasOtherPosition = candidate.position != missing.position;
        // Integer division forms groups of 20: differences of 5 and 19 both give 0 and count as
        // equally good, while 35 gives 1. Without these groups, the closest power would nearly
        // always decide and `rank` would hardly matter.
        const int powerDifference = std::abs(candidate.power - missing.power) / similarPower;
        // Shifts the order of persons by 5 for each club number; the lowest rank wins. Person 10
        // has rank (10 + 2 * 5) % 72 = 20 for club 2 but (10 + 14 * 5) % 72 = 8 for club 14.
        // Persons whose ids differ by less than 72 never share a rank.
        const int rank = (candidate.personId + club * distanceBetweenClubs) % personCount;
        // Tuples are compared from left to right, and false sorts before true. A later criterion
        // therefore only decides between candidates that are equal in all earlier ones.
        return std::tuple(isUnavailable, isWrongType, isFromVelmora, hasOtherPosition, powerDifference, rank);
    });
}

// Returns a team's footballers. Those who also play for the opponent are replaced.
List<MasterChallengeFootballer> MembersAgainst(const std::set<int>& opponentPersons, const Team& team) {
    List<MasterChallengeFootballer> members = RegularMembers(team);
    std::set<int> unavailablePersons = opponentPersons;
    // The team's own footballers are unavailable too, including the substitutes. Otherwise a
    // replacement could already be playing for this team.
    for (const auto& member : members) unavailablePersons.insert(CandidateOf(member->footballer_id).personId);

    int number = 0;
    for (auto& member : members) {
        // Counted before the `continue` below, so the number also advances for footballers who
        // stay. A replacement thus gets the number and id of the one he replaces, and the ids from
        // MakeTeam() remain correct.
        number++;
        const Candidate& missing = CandidateOf(member->footballer_id);
        if (!opponentPersons.contains(missing.personId)) continue;
        const Candidate& replacement = FindSimilarCandidate(missing, unavailablePersons, team.club);
        // Keeps the same person from filling in twice when several footballers of this team are
        // replaced.
        unavailablePersons.insert(replacement.personId);
        const int power = member->GetTotalPower(FootballerGridPositionType::None);
        // Gives the replacement about the same power as the missing footballer. If that one has
        // 180 after scaling and the new card has 200 at this level, the strength is 100 * 180 /
        // 200 = 90; with a card of 150 it is 120. As the power comes from the member himself, a
        // goalkeeper's special strength carries over.
        const int strength = 100 * power / PowerOf(replacement.cardId, team.level);
        member = MakeFootballer(team, number, replacement.cardId, strength);
    }
    return members;
}

std::shared_ptr<MasterChallengeTeam> MakeTeam(const Team& team) {
    using T = MasterChallengeTeam;
    // Pointers to members let the loops below fill the numbered fields. The order in each array
    // must be that of the footballers' numbers.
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
    // The seven substitutes have the numbers 12 to 18, so the first one in match 1101 has the id
    // 110112.
    for (int i = 0; i < std::ssize(benchIds); i++) (*result).*benchIds[i] = IdOf(team, firstSubstitute + i);
    result->footballer_ck_id = result->footballer_fk_id = IdOf(team, setPieceTakerNumber);
    // In match 1101, footballer 110101 is the captain and takes penalties, while 110103 takes
    // corners and free kicks.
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
        // A `teamId` of 0 selects all teams. An id that doesn't occur in `teams` leads to a list
        // without footballers and not to an error.
        if (teamId && teamId != team.matchId) continue;
        const auto members = MembersAgainst(opponentPersons, team);
        all.insert(all.end(), members.begin(), members.end());
    }
    return all;
}

// Adds up the power of the eleven who start, each in the position where he plays; substitutes
// don't count. Replacements aren't considered, but MembersAgainst() matches their power to that of
// the regular members.
Dictionary<int, int> ComputerTeams::Powers() {
    Dictionary<int, int> powers;
    for (const Team& team : teams) {
        const auto& footballers = RegularMembers(team);
        // Numbers start at 1 and list indexes at 0, so the goalkeeper, number 11, is at index 10,
        // right after the outfield players.
        int power = footballers[keeperNumber - 1]->GetTotalPower(FootballerGridPositionType::Gk);
        for (int i = 0; i < outfieldPlayerCount; i++)
            power += footballers[i]->GetTotalPower(GridFromDetailPosition(SquadOf(team).cells[i]));
        powers[team.matchId] = power;
    }
    return powers;
}

}  // namespace sample
