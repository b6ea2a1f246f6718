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

// The id of a simulated club is 100 * (division + 1) + rank. The club with rank 1 is the weakest of its
// division.
constexpr int divisions = 5;
constexpr struct {
    int weakest, strongest;  // total power of the weakest and the strongest club in the division
} powers[divisions] = {{590, 775}, {690, 814}, {790, 914}, {900, 1055}, {1030, 1216}};

int RankOf(int id) { return id % SimulatedClubs::idsPerDivision; }
int IdOf(int division, int rank) { return (division + 1) * SimulatedClubs::idsPerDivision + rank; }

int PowerOf(int id) {
    auto [weakest, strongest] = powers[SimulatedClubs::DivisionOf(id)];
    return weakest + (strongest - weakest) * (RankOf(id) - 1) / (SimulatedClubs::clubsPerDivision - 1);
}

// Three clubs in each division have an individual name and emblem. These clubs are numbered from
// `firstNamedClub`. The number determines the emblem's ID and the text key of the name, such as CLUB_NAME_02.
constexpr int firstNamedClub = 2, clubLedByKeeper = 7, clubWithoutMessage = 16;
constexpr int emblems = 19, kits = 16, firstEmblem = 1001, firstKit = 1020;

int NamedClubAt(int division, int rank) {
    bool isNamed = rank % 8 == 0 && rank <= 24;
    return isNamed ? firstNamedClub + (rank / 8 - 1) * divisions + divisions - 1 - division : 0;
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
    std::vector<int> free;
    for (int emblem = 2; emblem <= emblems; emblem++)
        if (emblem != NamedClubAt(division, 8) && emblem != NamedClubAt(division, 16) &&
            emblem != NamedClubAt(division, 24))
            free.push_back(emblem);
    return free[rank % free.size()];
}

// Returns the number of the kit that matches an emblem. Usually both have the same number. There are fewer
// kits than emblems, so the last emblems use other kits in the same colours.
int KitOf(int emblem) {
    static constexpr int kitsInSameColours[emblems - kits] = {10, 2, 3};
    return emblem <= kits ? emblem : kitsInSameColours[emblem - kits - 1];
}

struct Candidate {
    int card, person;
    int minPower, maxPower;  // total power at level 1 and at the highest level
    int levelCount;
    bool isStarter;  // every new club starts with this footballer
    // How well the footballer plays in each position, as a factor for his power.
    std::map<FootballerGridPositionType, float> positionFactors{};
};

std::vector<Candidate> AllCandidates() {
    constexpr int lastCard = 99999;  // cards with higher ids are placeholders for unknown footballers
    std::set<int> starters;
    for (const auto& row : FootballerPresetDatabase::GetAll())
        if (row.PresetType == 1) starters.insert(row.FootballerId);
    std::vector<Candidate> candidates;
    for (const auto& card : FootballerDatabase::GetAll()) {
        if (card.Id > lastCard) continue;
        int levelCount = FootballerDatabaseExtension::GetLevelMax(card);
        candidates.push_back({card.Id, card.PersonId, FootballerDatabaseExtension::GetTotalPower(card, 1),
                              FootballerDatabaseExtension::GetTotalPower(card, levelCount), levelCount,
                              starters.contains(card.Id)});
        for (const EnumMember& member : EnumMembers<FootballerGridPositionType>()) {
            const auto position = static_cast<FootballerGridPositionType>(member.value);
            candidates.back().positionFactors[position] = GetPositionCorrection(card.AbilityId, position);
        }
    }
    return candidates;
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

}  // namespace

bool SimulatedClubs::Contains(int clubId) {
    return clubId >= IdOf(0, 1) && clubId <= IdOf(divisions - 1, clubsPerDivision);
}

int SimulatedClubs::DivisionOf(int clubId) { return clubId / idsPerDivision - 1; }

List<Club> SimulatedClubs::Create(std::int64_t now) {
    List<Club> clubs = Empty;
    for (int rank = 1; rank <= clubsPerDivision; rank++)
        for (int division = divisions - 1; division >= 0; division--) {
            const int id = IdOf(division, rank), number = NamedClubAt(division, rank);
            const int emblem = EmblemOf(division, rank);
            std::mt19937 random(static_cast<unsigned>(id));
            auto club =
                Club::Create(id, RandomText(9, random), NameOf(division, rank), firstEmblem + emblem - 1,
                             firstKit + KitOf(emblem) - 1, now - (id * 7 % 60 + 1) * 5400);
            club->SetLevel(6 + 9 * division + rank / 4);
            clubs.push_back(club);
            if (number == clubWithoutMessage) continue;
            // The messages are in different languages, like those of real players. They are not translated.
            static constexpr const char* messages[] = {"The sea wind is our twelfth man.",
                                                       "Wir spielen, bis das Licht ausgeht.",
                                                       "一球入魂！",
                                                       "Friendlies every evening. Ask us!",
                                                       "Ici, on attaque.",
                                                       "Piano, piano… gol!"};
            club->message = messages[static_cast<std::size_t>(id) % std::size(messages)];
        }
    std::ranges::stable_partition(
        clubs, [](const auto& club) { return NamedClubAt(DivisionOf(club->Id()), RankOf(club->Id())) > 0; });
    return clubs;
}

// For each grid cell of the club's formation, chooses the footballer whose strength and position suit it
// best.
void SimulatedClubs::SignFootballers(Club& club) {
    static const std::vector<Candidate> allCandidates = AllCandidates();
    std::mt19937 random(static_cast<unsigned>(club.Id()));
    std::vector<const Candidate*> candidates;
    for (const Candidate& candidate : allCandidates) candidates.push_back(&candidate);
    std::ranges::shuffle(candidates, random);
    const float averagePower = static_cast<float>(PowerOf(club.Id())) / 11;
    std::vector<int> ids;
    auto sign = [&](int cell) {
        const FootballerGridPositionType position = GridFromDetailPosition(cell);
        const Candidate* best = *std::ranges::min_element(candidates, {}, [&](const Candidate* candidate) {
            const float factor = candidate->positionFactors.at(position), power = averagePower / factor;
            float excess = std::max({0.0f, static_cast<float>(candidate->minPower) - power,
                                     power - static_cast<float>(candidate->maxPower)});
            return excess + 100 * (1 - factor) + (candidate->isStarter ? 12.0f : 0.0f);
        });
        float power = averagePower / best->positionFactors.at(position) - static_cast<float>(best->minPower);
        int level = 1 + static_cast<int>(power * static_cast<float>(best->levelCount - 1) /
                                         static_cast<float>(best->maxPower - best->minPower));
        auto footballer = club.AddFootballer(best->card, std::clamp(level, 1, best->levelCount));
        footballer->new_flag = 0;
        // A footballer's daily form depends on the date when he joined the club. A fixed date ensures that
        // his form stays the same when the world is reloaded.
        footballer->get_dt =
            FormatDate(ParseDate("2020-01-01 00:00:00") + footballer->id % 28 * secondsPerDay);
        ids.push_back(footballer->id);
        std::erase_if(candidates,
                      [best](const Candidate* candidate) { return candidate->person == best->person; });
    };
    const auto& cells = formations[RankOf(club.Id()) % std::size(formations)];
    for (int cell : cells) sign(cell);
    sign(keeperCell);
    for (int cell : benchCells) sign(cell);
    ids.resize(UserTeam::SlotCount);
    club.AddTeams(ids, cells);
    // Reduces the footballers' abilities if the squad is too strong for the club's rank. The lowest-ranked
    // clubs need this, because even a squad of the weakest footballers is too strong for them.
    if (int power = club.Power(*club.teams.front()), targetPower = PowerOf(club.Id()); power > targetPower)
        for (const auto& footballer : club.footballers) SetAbilities(*footballer, 100 * targetPower / power);
    if (NamedClubAt(DivisionOf(club.Id()), RankOf(club.Id())) != clubLedByKeeper) return;
    for (const auto& team : club.teams)
        team->user_footballer_captain_id = team->Footballer(UserTeam::KeeperSlot);
}

std::vector<int> SimulatedClubs::FindOpponents(const List<Club>& clubs, int division, int power,
                                               const std::function<int(const Club&)>& currentDivisionOf) {
    std::vector<int> group;
    for (const auto& club : clubs)
        if (Contains(club->Id()) && currentDivisionOf(*club) == division) group.push_back(club->Id());
    std::ranges::sort(group);
    std::ranges::stable_sort(group, {}, [=](int id) {
        // Sort order: clubs for the league group (even rank), clubs for the cup (odd rank), and clubs that
        // were promoted or relegated to this division. The beginners' division has no cup, so all of its own
        // clubs can play in the league group.
        const int isOther = DivisionOf(id) != division ? 2 : division > 0 && RankOf(id) % 2;
        return std::pair(isOther, std::abs(PowerOf(id) - power));
    });
    return group;
}

int SimulatedClubs::ChooseOpponent(int power, std::mt19937& random) {
    constexpr int candidates = 5;
    std::vector<int> all;
    for (int division = 0; division < divisions; division++)
        for (int rank = 1; rank <= clubsPerDivision; rank++) all.push_back(IdOf(division, rank));
    std::ranges::stable_sort(all, {}, [power](int id) { return std::abs(PowerOf(id) - power); });
    return all[random() % candidates];
}

}  // namespace sample
