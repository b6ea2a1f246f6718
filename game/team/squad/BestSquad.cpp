#include "game/team/squad/BestSquad.h"

#include <algorithm>
#include <map>

#include "game/masterdata/footballer/FootballerGridPositionType.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {
namespace {

using Footballer = BestSquad::Footballer;

Footballer Strongest(const List<UserFootballer>& footballers,
                     FootballerGridPositionType position = FootballerGridPositionType::None) {
    return UserFootballerManager::GetStrongest(position, footballers);
}

// Returns a list for each person with all of his cards.
std::vector<List<UserFootballer>> GroupByPerson(const List<UserFootballer>& footballers) {
    std::vector<List<UserFootballer>> persons;
    std::map<int, std::size_t> indexes;
    for (const Footballer& footballer : footballers) {
        const auto [found, isNew] = indexes.try_emplace(footballer->GetPersonId(), persons.size());
        if (isNew) persons.emplace_back(Empty);
        persons[found->second].push_back(footballer);
    }
    return persons;
}

// Returns the footballers with the highest total power in these positions, in the order of the positions.
// They are null if there aren't enough footballers.
//
// Adds one person after another, and finds the strongest line-up for each set of positions: either the person
// takes one of them, or the line-up stays as it was. The bits of a `set` stand for the positions.
std::vector<Footballer> StrongestLineUp(const List<UserFootballer>& footballers,
                                        const std::vector<FootballerGridPositionType>& positions) {
    const std::size_t everyPosition = (std::size_t{1} << positions.size()) - 1;
    const auto persons = GroupByPerson(footballers);
    std::vector<int> powers(everyPosition + 1);  // of the strongest line-up, by set
    constexpr int none = -1;
    std::vector<std::vector<int>> chosenPositions;  // of each person, by set
    for (const auto& cards : persons) {
        std::vector<int> ownPowers;
        for (const auto position : positions)
            ownPowers.push_back(Strongest(cards, position)->GetTotalPower(position));

        auto& chosen = chosenPositions.emplace_back(everyPosition + 1, none);
        for (std::size_t set = everyPosition; set > 0; --set)
            for (std::size_t i = 0; i < positions.size(); ++i) {
                const std::size_t bit = std::size_t{1} << i;
                if (!(set & bit)) continue;
                const int power = powers[set ^ bit] + ownPowers[i];
                if (power <= powers[set]) continue;
                powers[set] = power;
                chosen[set] = static_cast<int>(i);
            }
    }

    std::vector<Footballer> lineUp(positions.size());
    std::size_t set = everyPosition;
    for (std::size_t person = persons.size(); person-- > 0;) {
        const int i = chosenPositions[person][set];
        if (i == none) continue;
        lineUp[i] = Strongest(persons[person], positions[i]);
        set ^= std::size_t{1} << i;
    }
    return lineUp;
}

// Moves footballers from the player's roster to the squad, one after another. The functions return false if
// no suitable footballer is left.
class Selection {
public:
    explicit Selection(const List<UserFootballer>& owned) {
        for (const Footballer& footballer : owned) {
            if (!footballer || footballer->trade_stat != UserFootballer::TradeFlag::Normal) continue;
            List<UserFootballer>& available = IsKeeper(*footballer) ? keepers : outfieldPlayers;
            available.push_back(footballer);
        }
    }

    // Selects the outfield players with the highest total power in these positions.
    bool SelectFor(const std::vector<FootballerGridPositionType>& positions) {
        for (const Footballer& footballer : StrongestLineUp(outfieldPlayers, positions))
            if (!Select(outfieldPlayers, footballer)) return false;
        return true;
    }
    bool SelectKeeper() { return Select(keepers, Strongest(keepers)); }
    // Selects a footballer with the same position as a previous substitute, if possible.
    bool SelectSimilar(const Footballer& substitute) {
        if (substitute && IsKeeper(*substitute)) return SelectKeeper();
        auto hasSamePosition = [&](const UserFootballer& footballer) {
            return substitute && footballer.GetBasePosition() == substitute->GetBasePosition();
        };
        const Footballer chosen = UserFootballerManager::GetStrongest(FootballerGridPositionType::None,
                                                                      outfieldPlayers, hasSamePosition);
        return Select(outfieldPlayers, chosen ? chosen : Strongest(outfieldPlayers));
    }

    std::vector<Footballer> selected;

private:
    static bool IsKeeper(const UserFootballer& footballer) {
        return footballer.GetBasePosition() == FootballerPositionType::Gk;
    }
    // Moves a candidate to the squad. Also removes all other cards of the same person, because a squad can
    // only contain one of them.
    bool Select(List<UserFootballer>& candidates, const Footballer& chosen) {
        if (!chosen) return false;
        selected.push_back(chosen);
        const int person = chosen->GetPersonId();
        std::erase_if(candidates, [&](const Footballer& f) { return f->GetPersonId() == person; });
        return true;
    }

    List<UserFootballer> outfieldPlayers, keepers;
};

}  // namespace

std::optional<BestSquad> BestSquad::Find(const List<UserFootballer>& owned, const TeamMembers& formation,
                                         const std::vector<Footballer>& bench) {
    Selection selection(owned);
    std::vector<FootballerGridPositionType> positions;
    for (int slot = 0; slot < TeamMembers::FieldSlotCount; ++slot)
        positions.push_back(GridFromDetailPosition(formation.Cell(slot)));
    if (!selection.SelectFor(positions) || !selection.SelectKeeper()) return std::nullopt;
    for (const Footballer& substitute : bench)
        if (!selection.SelectSimilar(substitute)) return std::nullopt;
    if (selection.selected.size() != TeamMembers::SlotCount) return std::nullopt;

    List<UserFootballer> starters = selection.selected;
    starters.resize(TeamMembers::StartSlotCount);
    auto hasCaptainSkill = [](const UserFootballer& footballer) {
        constexpr int noSkill = -1;
        return footballer.GetCaptainSkill() != noSkill;
    };
    auto captain =
        UserFootballerManager::GetStrongest(FootballerGridPositionType::None, starters, hasCaptainSkill);
    if (!captain) captain = Strongest(starters);

    BestSquad squad;
    squad.Members = selection.selected;
    squad.CaptainID = captain->id;
    return squad;
}

}  // namespace game
