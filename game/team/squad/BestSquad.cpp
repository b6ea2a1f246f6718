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

// Moves footballers from the player's roster to the squad, one after the other. The functions return false if
// no suitable footballer is left.
class Selection {
public:
    explicit Selection(const List<UserFootballer>& owned) {
        for (const Footballer& footballer : owned)
            if (footballer && footballer->trade_stat == UserFootballer::TradeFlag::Normal)
                (IsKeeper(*footballer) ? keepers : field).push_back(footballer);
    }

    bool TakeFor(FootballerGridPositionType position) {
        Footballer chosen = UserFootballerManager::GetBestFootballer(position, field);
        if (!chosen) chosen = UserFootballerManager::GetGoodFootballer(position, field);
        return Take(field, chosen ? chosen : Strongest(field, position));
    }
    bool TakeKeeper() { return Take(keepers, Strongest(keepers)); }
    bool TakeLike(const Footballer& substitute) {
        if (substitute && IsKeeper(*substitute)) return TakeKeeper();
        Footballer chosen;
        if (substitute)
            chosen = UserFootballerManager::GetStrongest(
                FootballerGridPositionType::None, field, [&](const UserFootballer& f) {
                    return f.GetBasePosition() == substitute->GetBasePosition();
                });
        return Take(field, chosen ? chosen : Strongest(field));
    }

    std::vector<Footballer> taken;

private:
    static bool IsKeeper(const UserFootballer& footballer) {
        return footballer.GetBasePosition() == FootballerPositionType::Gk;
    }
    bool Take(List<UserFootballer>& from, const Footballer& chosen) {
        if (!chosen) return false;
        taken.push_back(chosen);
        const int person = chosen->GetPersonId();
        std::erase_if(from, [&](const Footballer& f) { return f->GetPersonId() == person; });
        return true;
    }

    List<UserFootballer> field, keepers;
};

}  // namespace

std::optional<BestSquad> BestSquad::Find(const List<UserFootballer>& owned, const TeamMembers& formation,
                                         const std::vector<Footballer>& bench) {
    Selection selection(owned);
    for (int slot = 0; slot < TeamMembers::FieldSlots; ++slot)
        if (!selection.TakeFor(GridFromDetailPosition(formation.Position(slot)))) return std::nullopt;
    if (!selection.TakeKeeper()) return std::nullopt;
    for (const Footballer& substitute : bench)
        if (!selection.TakeLike(substitute)) return std::nullopt;
    if (selection.taken.size() != TeamMembers::Slots) return std::nullopt;

    BestSquad squad;
    squad.Members = selection.taken;
    List<UserFootballer> starters = squad.Members;
    starters.resize(TeamMembers::StartSlots);
    auto captain = UserFootballerManager::GetStrongest(
        FootballerGridPositionType::None, starters, [](const auto& f) { return f.GetCaptainSkill() != -1; });
    squad.CaptainID = (captain ? captain : Strongest(starters))->id;
    return squad;
}

}  // namespace game
