// Who takes part in a turn of the match on the device, and what comes of it.
#include <algorithm>
#include <limits>

#include "game/devtools/prototype/TestMatchLog.h"
#include "game/devtools/prototype/TestMatchLogicController.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/skill/SkillDatabase.h"
#include "game/masterdata/skill/SkillNormalDatabase.h"

namespace game {

using Config = ConfigDatabase;
using Ability = TestFootballerController::Ability;

// By the weights of the cells on which attackers stand. Where all are 0, everybody has the same chance.
void TestMatchLogicController::StartFootballerDecision() {
    TestMatchLog::Append(IsMyTeamTurn ? "\n My team turn" : "\n Vs team turn");
    for (const auto& footballer : FootballerManagaer.FootballerControllers)
        footballer->IsAttacker = footballer->IsMyTeam == IsMyTeamTurn;
    std::vector<const TestGridObject*> cells;
    for (const TestGridObject& cell : grid.Cells()) cells.push_back(&cell);
    std::ranges::stable_sort(cells, std::greater(), &TestGridObject::Weight);
    std::vector<Footballer> attackers;
    int total = 0;
    for (const TestGridObject* cell : cells)
        for (Footballer footballer : cell->FootballerList)
            if (footballer->IsAttacker) attackers.push_back(footballer), total += cell->Weight;
    if (attackers.empty()) return;
    Footballer first = attackers.back();
    if (total == 0) {
        first = attackers[static_cast<std::size_t>(random.Whole(0, static_cast<int>(attackers.size())))];
    } else {
        const int drawn = random.Whole(0, total);
        int sum = 0;
        for (Footballer footballer : attackers)
            if ((sum += footballer->GridObject->Weight) >= drawn) {
                first = footballer;
                break;
            }
    }
    first->IsStartFootballer = first->IsSelect = true;
    TestMatchLog::Append("Start Footballer Person ID = ", first->PersonID,
                         " Grid ID = ", first->GridObject->ID);
}

TestMatchLogicController::Footballer TestMatchLogicController::AnyOf(
    const std::function<bool(const TestFootballerController&)>& isMeant) const {
    std::vector<Footballer> found;
    for (const auto& footballer : FootballerManagaer.FootballerControllers)
        if (!footballer->IsSelect && !footballer->IsStartFootballer && !footballer->IsGoalKeerper &&
            footballer->GridObject && isMeant(*footballer))
            found.push_back(footballer.get());
    if (found.empty()) return nullptr;
    return found[static_cast<std::size_t>(random.Whole(0, static_cast<int>(found.size())))];
}

// Up to five phases, each of one against one. The first that lacks somebody ends it.
void TestMatchLogicController::SelectAttackAndDefense() {
    OffenseList.clear();
    DefenceList.clear();
    const auto& all = FootballerManagaer.FootballerControllers;
    auto start =
        std::ranges::find_if(all, [](const auto& footballer) { return footballer->IsStartFootballer; });
    if (start == all.end()) return;
    const bool isMine = IsMyTeamTurn;
    auto isAhead = [isMine](const TestFootballerController& footballer, int y) {
        return isMine ? footballer.GridObject->Y <= y : footballer.GridObject->Y >= y;
    };
    auto defenderFor = [&](Footballer attacker) {
        return grid.FootballerSeartchNearby(*attacker->GridObject, false, isMine ? 6 : 0, isMine);
    };
    auto add = [&](Footballer attacker, Footballer defender) {
        OffenseList.push_back(attacker), DefenceList.push_back(defender);
        attacker->SelectPhase = static_cast<int>(OffenseList.size());
        if (defender) defender->SelectPhase = attacker->SelectPhase;
    };

    Footballer first = start->get(), defender = defenderFor(first);
    const int firstY = first->GridObject->Y;
    if (!defender) {
        Debug::Log("防御側が存在しない");
        defender = AnyOf([&](const auto& other) { return !other.IsAttacker && isAhead(other, firstY); });
        if (!defender) defender = AnyOf([](const auto& other) { return !other.IsAttacker; });
    }
    add(first, defender);
    int y = firstY;
    for (int phase = 2; phase <= 5; ++phase) {
        Footballer attacker =
            phase == 2   ? grid.GoalSeartchNearby(y, isMine, 1)
            : phase == 3 ? grid.FootballerSeartchNearby(*first->GridObject, true, y, isMine)
            : phase == 4 ? grid.GoalSeartchNearby(y, isMine, 2)
                         : AnyOf([&](const auto& other) { return other.IsAttacker && isAhead(other, y); });
        if (!attacker) return;
        defender = defenderFor(attacker);
        if (!defender) return;
        attacker->IsSelect = defender->IsSelect = true;
        add(attacker, defender);
        if (phase != 3) y = attacker->GridObject->Y;
    }
}

// The attack succeeds when it wins at least as many duels as it loses. Without an attacker it fails.
bool TestMatchLogicController::IsAttackJuge() {
    TestMatchLog::Append("---------- 攻撃判定 ---------- ");
    usesOffenseSkill = usesDefenceSkill = false;
    OffenseKeyFootballer = DefenceKeyFootballer = nullptr;
    if (OffenseList.empty()) return false;
    const float min = Config::GetConfigKeyFloat("MATCH_TOTALPOWER_RANDAM_MIN"),
                max = Config::GetConfigKeyFloat("MATCH_TOTALPOWER_RANDAM_MAX");
    const auto& sides = FootballerManagaer;
    const float attack = IsMyTeamTurn ? sides.MyFieldPlayerTotalPower : sides.VsFieldPlayerTotalPower,
                defence = IsMyTeamTurn ? sides.VsFieldPlayerTotalPower : sides.MyFieldPlayerTotalPower;
    const int ours = static_cast<int>(attack * random.Real(min, max)),
              theirs = static_cast<int>(defence * random.Real(min, max));
    const bool isAttackersChoice = ours > theirs || (ours == theirs && random.Coin());
    TestMatchLog::Append("------ イニシアチブ　", isAttackersChoice ? "攻撃側" : "防御側", " ", ours, " : ",
                         theirs);

    int won = 0, lost = 0;
    dummies.clear();
    for (std::size_t i = 0; i < OffenseList.size(); ++i) {
        if (!DefenceList[i]) {
            dummies.push_back(std::make_unique<TestFootballerController>());
            dummies.back()->Now.fill(1);
            DefenceList[i] = dummies.back().get();
        }
        TestMatchLog::Append("------ Phase", i + 1, " Footballer ID = ", OffenseList[i]->FootballerID, ":",
                             OffenseList[i]->Name);
        PlayDuel(OffenseList[i], DefenceList[i], isAttackersChoice) ? ++won : ++lost;
    }
    KeyFootballerDecision(won >= lost);
    return won >= lost;
}

// Who has the choice plays to his strength: a pass against an interception, or a dribble against a tackle.
bool TestMatchLogicController::PlayDuel(Footballer attacker, Footballer defender, bool isAttackersChoice) {
    const int passing = isAttackersChoice ? attacker->Now[Ability::Pas] - attacker->Now[Ability::Dri]
                                          : defender->Now[Ability::Cut] - defender->Now[Ability::Tkl];
    const bool isPass = passing > 0 || (passing == 0 && random.Coin());
    const Ability with = isPass ? Ability::Pas : Ability::Dri, against = isPass ? Ability::Cut : Ability::Tkl;
    attacker->OffenseActionType = isPass ? HighlightActionType::Pas : HighlightActionType::Dri;
    const float min = Config::GetConfigKeyFloat("MATCH_PARAMETER_RANDAM_MIN"),
                max = Config::GetConfigKeyFloat("MATCH_PARAMETER_RANDAM_MAX");
    const int before = attacker->Now[with], beforeAgainst = defender->Now[against];
    attacker->Now[with] = static_cast<int>(before * random.Real(min, max));
    defender->Now[against] = static_cast<int>(beforeAgainst * random.Real(min, max));
    attacker->OriginParameter = attacker->BuffParameter = attacker->Now[with];
    defender->OriginParameter = defender->BuffParameter = defender->Now[against];
    usesOffenseSkill |= TrySkill(*attacker, with, true);
    usesDefenceSkill |= TrySkill(*defender, against, false);
    const bool isWon = attacker->Now[with] >= defender->Now[against];
    TestMatchLog::Append("ランダマイズ ", isPass ? "Pas = " : "Dri = ", before, " > ", attacker->Now[with],
                         isPass ? ":Cut = " : ":Tkl = ", beforeAgainst, " > ", defender->Now[against],
                         isWon ? " offense win" : " offense lose");
    return isWon;
}

// Everybody knows the skills 1 to 4, each for the ability with that number; tackles have none.
bool TestMatchLogicController::TrySkill(TestFootballerController& footballer, Ability ability,
                                        bool isAttacker) {
    const int id = ability == Ability::Pas   ? 1
                   : ability == Ability::Dri ? 2
                   : ability == Ability::Cut ? 4
                                             : 0;
    if (id == 0) return false;
    auto skill = SkillDatabase::TryGet(id);
    auto normal = SkillNormalDatabase::TryGet(id);
    if (!skill || !normal) {
        Debug::Log("スキルマスターなし");
        return false;
    }
    const int drawn = random.Whole(0, 1000);
    TestMatchLog::Append(skill->NameTk, " スキル発生率 = ", normal->Incidence, ": 乱数 = ", drawn, "/1000");
    if (drawn > normal->Incidence) return false;
    footballer.UseSkillID = id;
    footballer.UseSkillLevel = skill->Level;
    (isAttacker ? Turn().OffenseSkillID : Turn().DefenseSkillID) = id;
    (isAttacker ? Turn().OffenseSkillLevel : Turn().DefenseSkillLevel) = skill->Level;
    return true;
}

// Of the side that won: whose skill was highest, or who is strongest; of two alike the one of the later
// phase.
void TestMatchLogicController::KeyFootballerDecision(bool isAttack) {
    const bool bySkill = isAttack ? usesOffenseSkill : usesDefenceSkill;
    auto worth = [&](Footballer footballer) {
        return bySkill ? footballer->UseSkillLevel : footballer->GetTotalPower();
    };
    auto winners = isAttack ? OffenseList : DefenceList;
    std::ranges::stable_sort(winners, std::greater(), worth);
    Footballer key = winners[0];
    if (winners.size() > 1 && worth(winners[1]) == worth(key) && winners[1]->SelectPhase >= key->SelectPhase)
        key = winners[1];
    // They stand in their lists side by side.
    const auto& side = isAttack ? OffenseList : DefenceList;
    const auto place = static_cast<std::size_t>(std::ranges::find(side, key) - side.begin());
    OffenseKeyFootballer = OffenseList[place];
    DefenceKeyFootballer = DefenceList[place];
    TestMatchLog::Append("キープレイヤー ", OffenseKeyFootballer->Name, ":", DefenceKeyFootballer->Name,
                         ": フェーズ = ", place + 1);
    MatchTurnData& turn = Turn();
    turn.ActionType = OffenseKeyFootballer->OffenseActionType;
    turn.OffenseFootballerID = OffenseKeyFootballer->FootballerID;
    turn.OffenseBaseParameter = OffenseKeyFootballer->OriginParameter;
    turn.OffenseBuffParameter = OffenseKeyFootballer->BuffParameter;
    turn.DefenseFootballerID = DefenceKeyFootballer->FootballerID;
    turn.DefenseBaseParameter = DefenceKeyFootballer->OriginParameter;
    turn.DefenseBuffParameter = DefenceKeyFootballer->BuffParameter;
}

// One of the attackers shoots: rather who shoots well and stands near the goal.
void TestMatchLogicController::ShootJuge() {
    TestMatchLog::Append("---------- シュート判定 ---------- ");
    auto rank = [&](auto worth, const std::vector<float>& weights, int TestFootballerController::*points) {
        auto ranked = OffenseList;
        std::ranges::stable_sort(ranked, std::greater(), worth);
        for (std::size_t i = 0; i < ranked.size(); ++i)
            ranked[i]->*points = i < weights.size() ? static_cast<int>(weights[i]) : 0;
    };
    rank([](Footballer footballer) { return footballer->Now[Ability::Sho]; }, constants.ShooterWeights,
         &TestFootballerController::ShootPoint);
    rank([](Footballer footballer) { return footballer->NearGoalValue; }, constants.ShooterPositionWeights,
         &TestFootballerController::NearGoalPoint);
    int total = 0;
    for (Footballer attacker : OffenseList) total += attacker->ShootPoint + attacker->NearGoalPoint;

    const auto& all = FootballerManagaer.FootballerControllers;
    auto keeper = std::ranges::find_if(
        all, [](const auto& other) { return other->IsGoalKeerper && !other->IsAttacker; });
    if (keeper == all.end()) return TestMatchLog::Append("goalKeeper none");
    const int drawn = random.Whole(0, total);
    Footballer shooter = OffenseList.back();
    int sum = 0;
    for (Footballer attacker : OffenseList) {
        sum += attacker->ShootPoint + attacker->NearGoalPoint;
        if (sum < drawn) continue;
        shooter = attacker;
        break;
    }
    const float shot = shooter->Now[Ability::Sho] * constants.GetValue("shooter_win_rate"),
                save = ((*keeper)->Now[Ability::Sav] + (*keeper)->Now[Ability::Rsh]) *
                       constants.GetValue("goalkeeper_win_rate");
    const bool isGoal = shot >= save;
    TestMatchLog::Append("シュート勝敗 ", shooter->Name, " ", shot, " vs ", (*keeper)->Name, " ", save,
                         isGoal ? " Shoot Success" : " Shoot Miss ");
    Turn().ShootResult = isGoal ? HighlightShootResultType::Success : HighlightShootResultType::Failure;
    if (!isGoal) return;
    ++((*keeper)->IsMyTeam ? VsScore : MyScore);
    TestMatchLog::Append("---------- Score ---------- \n", MyScore, ":", VsScore);
}

}  // namespace game
