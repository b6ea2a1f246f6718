#include "sample/server/OtherClubs.h"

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

// A club's number is that of its division, from 1, in hundreds, and its place there by strength.
constexpr int divisions = 5;
constexpr struct {
    int weakest, strongest;  // the power of the first eleven
} powers[divisions] = {{590, 775}, {690, 814}, {790, 914}, {900, 1055}, {1030, 1216}};

int PlaceOf(int id) { return id % OtherClubs::numbersOfDivision; }
int IdOf(int division, int place) { return (division + 1) * OtherClubs::numbersOfDivision + place; }

int PowerOf(int id) {
    auto [weakest, strongest] = powers[OtherClubs::DivisionOf(id)];
    return weakest + (strongest - weakest) * (PlaceOf(id) - 1) / (OtherClubs::ofDivision - 1);
}

// The clubs that everybody knows, by the number of their name, emblem and kit; three in each division.
constexpr int firstKnown = 2, ledByKeeper = 7, newcomer = 16;
constexpr int emblems = 19, kits = 16, firstEmblem = 1001, firstKit = 1020;

int KnownAt(int division, int place) {
    bool isKnown = place % 8 == 0 && place <= 24;
    return isKnown ? firstKnown + (place / 8 - 1) * divisions + divisions - 1 - division : 0;
}

std::string NameOf(int division, int place) {
    static constexpr const char* words[] = {
        "Amber",  "Birch",  "Cedar",  "Delta", "Ember", "Falcon", "Garnet", "Hazel",
        "Indigo", "Jasper", "Koala",  "Larch", "Maple", "Nova",   "Otter",  "Pepper",
        "Quartz", "Raven",  "Sable",  "Tulip", "Umbra", "Violet", "Willow", "Yarrow",
        "Xenon",  "Zephyr", "Tundra", "Coral", "Dune",  "Fjord",  "Iris",   "Lotus"};
    static constexpr const char* ways[] = {"{0} FC", "SV {0}", "{0} City", "AC {0}", "{0} Utd"};
    if (int club = KnownAt(division, place))
        return TextDatabase::Get(Format("CLUB_NAME_{0:D2}", club)).TextEng;
    return Format(ways[(place + division) % std::size(ways)], words[place - 1]);
}

// Neighbours, and every second club, wear different ones; those of the well-known clubs are theirs in the
// whole division.
int EmblemOf(int division, int place) {
    if (int club = KnownAt(division, place)) return club;
    std::vector<int> free;
    for (int emblem = 2; emblem <= emblems; emblem++)
        if (emblem != KnownAt(division, 8) && emblem != KnownAt(division, 16) &&
            emblem != KnownAt(division, 24))
            free.push_back(emblem);
    return free[place % free.size()];
}

// Each has the kit of its number. There are fewer of them: the last clubs wear another one in their colours.
int KitOf(int emblem) {
    static constexpr int others[emblems - kits] = {10, 2, 3};
    return emblem <= kits ? emblem : others[emblem - kits - 1];
}

struct Player {
    int card, person;
    int first, last;  // his power on the first and the last level
    int levels;
    bool isStarter;                                        // every new club has him
    std::map<FootballerGridPositionType, float> shares{};  // of his power that count on a position
};

std::vector<Player> Market() {
    constexpr int lastCard = 99999;  // those behind only stand in where the game knows nobody
    std::set<int> starters;
    for (const auto& row : FootballerPresetDatabase::GetAll())
        if (row.PresetType == 1) starters.insert(row.FootballerId);
    std::vector<Player> players;
    for (const auto& card : FootballerDatabase::GetAll()) {
        if (card.Id > lastCard) continue;
        int levels = FootballerDatabaseExtension::GetLevelMax(card);
        players.push_back({card.Id, card.PersonId, FootballerDatabaseExtension::GetTotalPower(card, 1),
                           FootballerDatabaseExtension::GetTotalPower(card, levels), levels,
                           starters.contains(card.Id)});
        for (const EnumMember& member : EnumMembers<FootballerGridPositionType>()) {
            const auto position = static_cast<FootballerGridPositionType>(member.value);
            players.back().shares[position] = GetPositionCorrection(card.AbilityId, position);
        }
    }
    return players;
}

constexpr int keeperCell = 90;
constexpr int formations[][10] = {{13, 21, 23, 25, 42, 44, 51, 52, 54, 55},
                                  {11, 13, 15, 32, 33, 34, 51, 52, 54, 55},
                                  {12, 14, 32, 33, 34, 41, 52, 53, 54, 45},
                                  {12, 14, 23, 31, 43, 42, 35, 52, 53, 54},
                                  {12, 14, 31, 32, 34, 35, 51, 52, 54, 55}};
// The bench, and who is at home unless somebody is missing.
constexpr int reserves[] = {keeperCell, 53, 51, 33, 35, 13, 11, keeperCell, 52, 54, 55, 43, 31, 23, 14, 15};

}  // namespace

bool OtherClubs::IsOne(int clubId) {
    return clubId >= IdOf(0, 1) && clubId <= IdOf(divisions - 1, ofDivision);
}

int OtherClubs::DivisionOf(int clubId) { return clubId / numbersOfDivision - 1; }

List<Club> OtherClubs::Found(std::int64_t now) {
    List<Club> clubs = Empty;
    for (int place = 1; place <= ofDivision; place++)
        for (int division = divisions - 1; division >= 0; division--) {
            const int id = IdOf(division, place), number = KnownAt(division, place);
            const int emblem = EmblemOf(division, place);
            std::mt19937 random(static_cast<unsigned>(id));
            auto club =
                Club::Found(id, RandomText(9, random), NameOf(division, place), firstEmblem + emblem - 1,
                            firstKit + KitOf(emblem) - 1, now - (id * 7 % 60 + 1) * 5400);
            club->SetLevel(6 + 9 * division + place / 4);
            clubs.push_back(club);
            if (number == newcomer) continue;
            // In the languages of their players.
            static constexpr const char* messages[] = {"The sea wind is our twelfth man.",
                                                       "Wir spielen, bis das Licht ausgeht.",
                                                       "一球入魂！",
                                                       "Friendlies every evening. Ask us!",
                                                       "Ici, on attaque.",
                                                       "Piano, piano… gol!"};
            club->message = messages[static_cast<std::size_t>(id) % std::size(messages)];
        }
    std::ranges::stable_partition(
        clubs, [](const auto& club) { return KnownAt(DivisionOf(club->Id()), PlaceOf(club->Id())) > 0; });
    return clubs;
}

// Each place takes whoever fits it best: first of all by his strength, then by his position.
void OtherClubs::SignFootballers(Club& club) {
    static const std::vector<Player> market = Market();
    std::mt19937 random(static_cast<unsigned>(club.Id()));
    std::vector<const Player*> players;
    for (const Player& player : market) players.push_back(&player);
    std::ranges::shuffle(players, random);
    const float wanted = static_cast<float>(PowerOf(club.Id())) / 11;
    std::vector<int> ids;
    auto sign = [&](int cell) {
        const FootballerGridPositionType position = GridFromDetailPosition(cell);
        const Player* best = *std::ranges::min_element(players, {}, [&](const Player* player) {
            const float share = player->shares.at(position), power = wanted / share;
            float excess = std::max(
                {0.0f, static_cast<float>(player->first) - power, power - static_cast<float>(player->last)});
            return excess + 100 * (1 - share) + (player->isStarter ? 12.0f : 0.0f);
        });
        float power = wanted / best->shares.at(position) - static_cast<float>(best->first);
        int level = 1 + static_cast<int>(power * static_cast<float>(best->levels - 1) /
                                         static_cast<float>(best->last - best->first));
        auto footballer = club.AddFootballer(best->card, std::clamp(level, 1, best->levels));
        footballer->new_flag = 0;
        // His condition takes the same course, whenever the world is opened.
        footballer->get_dt = DateText(TimeOf("2020-01-01 00:00:00") + footballer->id % 28 * secondsOfDay);
        ids.push_back(footballer->id);
        std::erase_if(players, [best](const Player* player) { return player->person == best->person; });
    };
    const auto& cells = formations[PlaceOf(club.Id()) % std::size(formations)];
    for (int cell : cells) sign(cell);
    sign(keeperCell);
    for (int cell : reserves) sign(cell);
    ids.resize(UserTeam::Slots);
    club.AddTeams(ids, cells);
    // Nobody is as weak as the weakest clubs: their men are beginners, too.
    if (int power = club.Power(*club.teams.front()), most = PowerOf(club.Id()); power > most)
        for (const auto& footballer : club.footballers) SetAbilities(*footballer, 100 * most / power);
    if (KnownAt(DivisionOf(club.Id()), PlaceOf(club.Id())) != ledByKeeper) return;
    for (const auto& team : club.teams)
        team->user_footballer_captain_id = team->Footballer(UserTeam::KeeperSlot);
}

std::vector<int> OtherClubs::GroupFor(const List<Club>& clubs, int division, int power,
                                      const std::function<int(const Club&)>& divisionNow) {
    std::vector<int> group;
    for (const auto& club : clubs)
        if (IsOne(club->Id()) && divisionNow(*club) == division) group.push_back(club->Id());
    std::ranges::sort(group);
    std::ranges::stable_sort(group, {}, [=](int id) {
        // They make up other groups, most of all those who are there for a season.
        const int isOther = DivisionOf(id) != division ? 2 : division > 0 && PlaceOf(id) % 2;
        return std::pair(isOther, std::abs(PowerOf(id) - power));
    });
    return group;
}

int OtherClubs::OpponentFor(int power, std::mt19937& random) {
    constexpr int choice = 5;
    std::vector<int> all;
    for (int division = 0; division < divisions; division++)
        for (int place = 1; place <= ofDivision; place++) all.push_back(IdOf(division, place));
    std::ranges::stable_sort(all, {}, [power](int id) { return std::abs(PowerOf(id) - power); });
    return all[random() % choice];
}

}  // namespace sample
