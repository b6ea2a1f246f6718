#include "sample/server/SimulatedClubs.h"

#include <algorithm>
#include <map>
#include <set>

#include "game/core/Format.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerPresetDatabase.h"
#include "game/masterdata/footballer/PositionCorrection.h"
#include "game/masterdata/text/TextDatabase.h"

namespace sample {

using namespace game;

namespace {

// The clubs of a division are ranked by their strength. The club with rank 1 is the weakest. The id of a
// simulated club is 100 * (division + 1) + rank.
constexpr int divisionCount = 5;
// The clubs of a division differ widely in strength, so that players find equal opponents, no matter how much
// time they spend on their own clubs. Division 1 has the weakest clubs for its level, because every new club
// enters it after its first season.
constexpr struct {
    int weakest, strongest;  // total power of the weakest and the strongest club in the division
} powers[divisionCount] = {{590, 775}, {600, 1100}, {760, 1180}, {800, 1240}, {960, 1400}};

int StrengthRankOf(int id) { return id % SimulatedClubs::idsPerDivision; }
int IdOf(int division, int rank) { return (division + 1) * SimulatedClubs::idsPerDivision + rank; }

int PowerOf(int id) {
    auto [weakest, strongest] = powers[SimulatedClubs::DivisionOf(id)];
    return weakest +
           (strongest - weakest) * (StrengthRankOf(id) - 1) / (SimulatedClubs::clubsPerDivision - 1);
}

// The clubs with these ranks have an individual name and emblem. They are numbered from `firstNamedClub`. The
// number determines the emblem's ID and the text key of the name, such as CLUB_NAME_02.
constexpr int namedRanks[] = {8, 16, 24};
constexpr int firstNamedClub = 2, clubLedByKeeper = 7, clubWithoutMessage = 16;
constexpr int emblemCount = 19, kitCount = 16, sampleClubEmblem = 1;

// Returns the number of a named club, or 0 if the club has no individual name.
int NamedClubAt(int division, int rank) {
    const auto found = std::ranges::find(namedRanks, rank);
    if (found == std::end(namedRanks)) return 0;
    const int rankIndex = static_cast<int>(found - namedRanks);
    return firstNamedClub + rankIndex * divisionCount + (divisionCount - 1 - division);
}

std::string NameOf(int division, int rank) {
    static constexpr const char* words[] = {
        "Amber",  "Birch",  "Cedar",  "Delta", "Ember", "Falcon", "Garnet", "Hazel",
        "Indigo", "Jasper", "Koala",  "Larch", "Maple", "Nova",   "Otter",  "Pepper",
        "Quartz", "Raven",  "Sable",  "Tulip", "Umbra", "Violet", "Willow", "Yarrow",
        "Xenon",  "Zephyr", "Tundra", "Coral", "Dune",  "Fjord",  "Iris",   "Lotus"};
    static constexpr const char* patterns[] = {"{0} FC", "SV {0}", "{0} City", "AC {0}", "{0} Utd"};
    if (int club = NamedClubAt(division, rank))
        return TextDatabase::Get(Format("CLUB_NAME_{0:D2}", club)).TextEng;
    return Format(patterns[(rank + division) % std::size(patterns)], words[rank - 1]);
}

// Returns the number of a club's emblem. Some clubs of a division share an emblem, but not the three clubs
// whose names come from the master tables.
int EmblemOf(int division, int rank) {
    if (int club = NamedClubAt(division, rank)) return club;

    std::vector<int> freeEmblems;
    for (int emblem = sampleClubEmblem + 1; emblem <= emblemCount; emblem++) {
        const bool isTaken = std::ranges::any_of(
            namedRanks, [=](int namedRank) { return NamedClubAt(division, namedRank) == emblem; });
        if (!isTaken) freeEmblems.push_back(emblem);
    }
    return freeEmblems[rank % freeEmblems.size()];
}

// Returns the number of the kit that matches an emblem. Usually both have the same number. There are fewer
// kits than emblems, so the last emblems use other kits in the same colours.
int KitOf(int emblem) {
    static constexpr int kitsInSameColours[emblemCount - kitCount] = {10, 2, 3};
    return emblem <= kitCount ? emblem : kitsInSameColours[emblem - kitCount - 1];
}

struct SigningCandidate {
    int cardId, personId;
    int minPower, maxPower;  // total power at level 1 and at the highest level
    int levelCount;
    bool isStarter;  // every new club starts with this footballer
    // How well the footballer plays in each position, as a factor for his power.
    std::map<FootballerGridPositionType, float> positionFactors{};
};

std::vector<SigningCandidate> ReadCandidates() {
    constexpr int lastCard = 99999;  // cards with higher ids are placeholders for unknown footballers
    std::set<int> starters;
    for (const auto& row : FootballerPresetDatabase::GetAll())
        if (row.PresetType == NewClubPreset) starters.insert(row.FootballerId);

    std::vector<SigningCandidate> candidates;
    for (const auto& card : FootballerDatabase::GetAll()) {
        if (card.Id > lastCard) continue;
        const int levelCount = FootballerDatabaseExtension::GetLevelMax(card);
        SigningCandidate candidate{.cardId = card.Id,
                                   .personId = card.PersonId,
                                   .minPower = FootballerDatabaseExtension::GetTotalPower(card, 1),
                                   .maxPower = FootballerDatabaseExtension::GetTotalPower(card, levelCount),
                                   .levelCount = levelCount,
                                   .isStarter = starters.contains(card.Id)};
        for (const EnumMember& member : EnumMembers<FootballerGridPositionType>()) {
            const auto position = static_cast<FootballerGridPositionType>(member.value);
            candidate.positionFactors[position] = GetPositionCorrection(card.AbilityId, position);
        }
        candidates.push_back(candidate);
    }
    return candidates;
}

// Returns how badly a footballer suits a position in a squad whose footballers have this average power. 0
// means that he suits it perfectly.
float MismatchOf(const SigningCandidate& candidate, FootballerGridPositionType position, float averagePower) {
    const float factor = candidate.positionFactors.at(position), power = averagePower / factor;
    const float excess = std::max({0.0f, static_cast<float>(candidate.minPower) - power,
                                   power - static_cast<float>(candidate.maxPower)});
    // Prefers footballers whom a new player doesn't have in his own squad.
    const float starterPenalty = candidate.isStarter ? 12.0f : 0.0f;
    return excess + 100 * (1 - factor) + starterPenalty;
}

// Returns the level at which a footballer has the given power in this position.
int LevelFor(const SigningCandidate& candidate, FootballerGridPositionType position, float averagePower) {
    const float missingPower =
        averagePower / candidate.positionFactors.at(position) - static_cast<float>(candidate.minPower);
    const int level = 1 + static_cast<int>(missingPower * static_cast<float>(candidate.levelCount - 1) /
                                           static_cast<float>(candidate.maxPower - candidate.minPower));
    return std::clamp(level, 1, candidate.levelCount);
}

// Adds a footballer to the club. Returns his id.
int SignFootballer(Club& club, int cardId, int level) {
    const auto footballer = club.AddFootballer(cardId, level);
    footballer->new_flag = 0;
    // A footballer's daily form depends on the date when he joined the club. A fixed date ensures that his
    // form stays the same when the world is reloaded.
    const std::int64_t firstDate = ParseDate("2020-01-01 00:00:00");
    footballer->get_dt = FormatDate(firstDate + footballer->id % 28 * secondsPerDay);
    return footballer->id;
}

// Reduces the footballers' abilities if the squad is too strong for the club's rank. The lowest-ranked clubs
// need this, because even a squad of the weakest footballers is too strong for them.
void LimitPower(Club& club) {
    const int power = club.Power(*club.teams.front()), targetPower = PowerOf(club.Id());
    if (power <= targetPower) return;
    for (const auto& footballer : club.footballers) SetAbilities(*footballer, 100 * targetPower / power);
}

constexpr int keeperCell = 90;
constexpr int formations[][10] = {{13, 21, 23, 25, 42, 44, 51, 52, 54, 55},
                                  {11, 13, 15, 32, 33, 34, 51, 52, 54, 55},
                                  {12, 14, 32, 33, 34, 41, 52, 53, 54, 45},
                                  {12, 14, 23, 31, 43, 42, 35, 52, 53, 54},
                                  {12, 14, 31, 32, 34, 35, 51, 52, 54, 55}};
// The reserves of a simulated club, given by the grid cells of their positions. The first seven sit on the
// bench. The others replace footballers whom the opponent has also selected.
constexpr int benchCells[] = {keeperCell, 53, 51, 33, 35, 13, 11, keeperCell, 52, 54, 55, 43, 31, 23, 14, 15};

std::shared_ptr<Club> CreateSimulatedClub(int division, int rank, std::int64_t now) {
    // The messages are in different languages, like those of real players. They are not translated.
    static constexpr const char* messages[] = {"The sea wind is our twelfth man.",
                                               "Wir spielen, bis das Licht ausgeht.",
                                               "一球入魂！",
                                               "Friendlies every evening. Ask us!",
                                               "Ici, on attaque.",
                                               "Piano, piano… gol!"};

    const int id = IdOf(division, rank);
    const int emblem = EmblemOf(division, rank), kit = KitOf(emblem);
    // Spreads the last logins of the clubs over almost four days.
    const std::int64_t lastLogin = now - (id * 7 % 60 + 1) * 5400;
    std::mt19937 random(static_cast<unsigned>(id));
    auto club = Club::Create(id, RandomText(gameIdLength, random), NameOf(division, rank),
                             ItemId::FirstEmblem + emblem - 1, ItemId::FirstKit + kit - 1, lastLogin);

    club->SetLevel(6 + 9 * division + rank / 4);
    if (NamedClubAt(division, rank) != clubWithoutMessage)
        club->message = messages[static_cast<std::size_t>(id) % std::size(messages)];
    return club;
}

}  // namespace

bool SimulatedClubs::Contains(int clubId) {
    return clubId >= IdOf(0, 1) && clubId <= IdOf(divisionCount - 1, clubsPerDivision);
}

int SimulatedClubs::DivisionOf(int clubId) { return clubId / idsPerDivision - 1; }

List<Club> SimulatedClubs::Create(std::int64_t now) {
    List<Club> clubs = Empty;
    for (int rank = 1; rank <= clubsPerDivision; rank++)
        for (int division = divisionCount - 1; division >= 0; division--)
            clubs.push_back(CreateSimulatedClub(division, rank, now));

    // The clubs with individual names come first.
    std::ranges::stable_partition(clubs, [](const auto& club) {
        return NamedClubAt(DivisionOf(club->Id()), StrengthRankOf(club->Id())) > 0;
    });
    return clubs;
}

// For each grid cell of the club's formation, chooses the footballer whose strength and position suit it
// best.
void SimulatedClubs::SignFootballers(Club& club) {
    static const std::vector<SigningCandidate> allCandidates = ReadCandidates();
    std::vector<const SigningCandidate*> candidates;
    for (const SigningCandidate& candidate : allCandidates) candidates.push_back(&candidate);
    std::mt19937 random(static_cast<unsigned>(club.Id()));
    std::ranges::shuffle(candidates, random);

    const auto& formation = formations[StrengthRankOf(club.Id()) % std::size(formations)];
    std::vector<int> cells(std::begin(formation), std::end(formation));
    cells.push_back(keeperCell);
    cells.insert(cells.end(), std::begin(benchCells), std::end(benchCells));

    const float averagePower = static_cast<float>(PowerOf(club.Id())) / 11;
    std::vector<int> ids;
    for (int cell : cells) {
        const FootballerGridPositionType position = GridFromDetailPosition(cell);
        const SigningCandidate& best =
            **std::ranges::min_element(candidates, {}, [&](const SigningCandidate* candidate) {
                return MismatchOf(*candidate, position, averagePower);
            });
        ids.push_back(SignFootballer(club, best.cardId, LevelFor(best, position, averagePower)));
        std::erase_if(candidates, [&](const SigningCandidate* candidate) {
            return candidate->personId == best.personId;
        });
    }
    ids.resize(UserTeam::SlotCount);
    club.AddTeams(ids, formation);
    LimitPower(club);

    if (NamedClubAt(DivisionOf(club.Id()), StrengthRankOf(club.Id())) != clubLedByKeeper) return;
    for (const auto& team : club.teams)
        team->user_footballer_captain_id = team->FootballerId(UserTeam::KeeperSlot);
}

std::vector<int> SimulatedClubs::FindOpponents(const List<Club>& clubs, int division, int power,
                                               const std::function<int(const Club&)>& currentDivisionOf) {
    std::vector<int> opponents;
    for (const auto& club : clubs)
        if (Contains(club->Id()) && currentDivisionOf(*club) == division) opponents.push_back(club->Id());

    // Sort order: clubs for the league group (even rank), clubs for the cup (odd rank), and clubs that were
    // promoted or relegated to this division. The beginners' division has no cup, so all of its own clubs can
    // play in the league group.
    enum Priority { LeagueClub, CupClub, ClubFromOtherDivision };
    auto priorityOf = [=](int id) {
        if (DivisionOf(id) != division) return ClubFromOtherDivision;
        return division > 0 && StrengthRankOf(id) % 2 ? CupClub : LeagueClub;
    };
    std::ranges::sort(opponents);
    std::ranges::stable_sort(
        opponents, {}, [=](int id) { return std::pair(priorityOf(id), std::abs(PowerOf(id) - power)); });
    return opponents;
}

int SimulatedClubs::ChooseOpponent(int power, std::mt19937& random) {
    constexpr int candidateCount = 5;
    std::vector<int> ids;
    for (int division = 0; division < divisionCount; division++)
        for (int rank = 1; rank <= clubsPerDivision; rank++) ids.push_back(IdOf(division, rank));
    std::ranges::stable_sort(ids, {}, [power](int id) { return std::abs(PowerOf(id) - power); });
    return ids[random() % candidateCount];
}

}  // namespace sample
