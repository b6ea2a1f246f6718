#include "game/team/squad/BestSquad.h"

#include <algorithm>

#include "game/masterdata/footballer/FootballerGridPositionType.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {
namespace {

using Footballer = BestSquad::Footballer;

Footballer Strongest(const List<UserFootballer>& footballers,
                     FootballerGridPositionType position = FootballerGridPositionType::None) {
    return UserFootballerManager::GetStrongest(position, footballers);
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

    // Selects the strongest footballer for a position. Prefers those for whom it is one of their best
    // positions, then those for whom it is a good one.
    bool SelectFor(FootballerGridPositionType position) {
        Footballer chosen = UserFootballerManager::GetBestFootballer(position, outfieldPlayers);
        if (!chosen) chosen = UserFootballerManager::GetGoodFootballer(position, outfieldPlayers);
        return Select(outfieldPlayers, chosen ? chosen : Strongest(outfieldPlayers, position));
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
    for (int slot = 0; slot < TeamMembers::FieldSlotCount; ++slot) {
        const FootballerGridPositionType position = GridFromDetailPosition(formation.Cell(slot));
        if (!selection.SelectFor(position)) return std::nullopt;
    }
    if (!selection.SelectKeeper()) return std::nullopt;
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
