#include "game/team/squad/BestSquad.h"

#include <algorithm>

#include "game/masterdata/footballer/FootballerGridPositionType.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {
namespace {

using Footballer = BestSquad::Footballer;

// The first one with the highest power; null without any.
template <class Accepts>
Footballer Strongest(const std::vector<Footballer>& among, FootballerGridPositionType position,
                     Accepts accepts) {
    Footballer best;
    int power = 0;
    for (const Footballer& footballer : among) {
        if (!accepts(*footballer)) continue;
        const int own = footballer->GetTotalPower(position);
        if (best && own <= power) continue;
        best = footballer, power = own;
    }
    return best;
}

Footballer Strongest(const std::vector<Footballer>& among,
                     FootballerGridPositionType position = FootballerGridPositionType::None) {
    return Strongest(among, position, [](const UserFootballer&) { return true; });
}

class Selection {
public:
    explicit Selection(const List<UserFootballer>& owned) {
        for (const Footballer& footballer : owned)
            if (footballer && footballer->trade_stat == UserFootballer::TradeFlag::Normal)
                (IsKeeper(*footballer) ? keepers : field).push_back(footballer);
    }

    bool TakeFor(FootballerGridPositionType position) {
        Footballer chosen =
            Strongest(field, position, [&](const auto& f) { return f.isBestPosition(position); });
        if (!chosen)
            chosen = Strongest(field, position, [&](const auto& f) { return f.isGoodPositioin(position); });
        return Take(field, chosen ? chosen : Strongest(field, position));
    }
    bool TakeKeeper() { return Take(keepers, Strongest(keepers)); }
    bool TakeLike(const Footballer& substitute) {
        if (substitute && IsKeeper(*substitute)) return TakeKeeper();
        Footballer chosen;
        if (substitute)
            chosen = Strongest(field, FootballerGridPositionType::None, [&](const auto& f) {
                return f.GetBasePosition() == substitute->GetBasePosition();
            });
        return Take(field, chosen ? chosen : Strongest(field));
    }

    std::vector<Footballer> taken;

private:
    static bool IsKeeper(const UserFootballer& footballer) {
        return footballer.GetBasePosition() == FootballerPositionType::Gk;
    }
    bool Take(std::vector<Footballer>& from, const Footballer& chosen) {
        if (!chosen) return false;
        taken.push_back(chosen);
        const int person = chosen->GetPersonId();
        std::erase_if(from, [&](const Footballer& f) { return f->GetPersonId() == person; });
        return true;
    }

    std::vector<Footballer> field, keepers;
};

}  // namespace

std::optional<BestSquad> BestSquad::Find(const List<UserFootballer>& owned, const TeamMembers& formation,
                                         const std::vector<Footballer>& bench) {
    Selection selection(owned);
    for (int slot = 0; slot < TeamMembers::FieldSlots; ++slot)
        if (!selection.TakeFor(PositionOfCell(formation.Position(slot)))) return std::nullopt;
    if (!selection.TakeKeeper()) return std::nullopt;
    for (const Footballer& substitute : bench)
        if (!selection.TakeLike(substitute)) return std::nullopt;
    if (selection.taken.size() != TeamMembers::Slots) return std::nullopt;

    BestSquad squad;
    squad.Members = selection.taken;
    const std::vector<Footballer> starters(squad.Members.begin(),
                                           squad.Members.begin() + TeamMembers::StartSlots);
    auto captain = Strongest(starters, FootballerGridPositionType::None,
                             [](const auto& f) { return f.GetCaptainSkill() != -1; });
    squad.CaptainID = (captain ? captain : Strongest(starters))->id;
    return squad;
}

}  // namespace game
