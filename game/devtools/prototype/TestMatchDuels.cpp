// The part of TestMatchLogicController that determines the result of a turn. Logs all random numbers, so
// developers can retrace how each goal came about.
#include <algorithm>

#include "game/devtools/prototype/TestMatchLog.h"
#include "game/devtools/prototype/TestMatchLogicController.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/skill/SkillDatabase.h"
#include "game/masterdata/skill/SkillNormalDatabase.h"

namespace game {

using Config = ConfigDatabase;
using Log = TestMatchLog;
using Ability = TestFootballerController::Ability;

namespace {

// IDs of the skills that can be used in a duel.
constexpr int passSkill = 1, dribbleSkill = 2, interceptionSkill = 4;

int ShooterWeight(const TestFootballerController& footballer) {
    return footballer.ShootPoint + footballer.NearGoalPoint;
}

}  // namespace

// Simulates the duels of a turn. Returns true if the attack succeeds: the attackers must win at least as many
// duels as they lose. Without attackers, the attack fails.
bool TestMatchLogicController::IsAttackJuge() {
    Log::Append("---------- 攻撃判定 ---------- ");
    usesOffenseSkill = false;
    usesDefenceSkill = false;
    OffenseKeyFootballer = nullptr;
    DefenceKeyFootballer = nullptr;
    if (OffenseList.empty()) return false;

    ReplaceMissingDefenders();
    const bool isAttackersChoice = HasAttackInitiative();
    int won = 0, lost = 0;
    for (std::size_t i = 0; i < OffenseList.size(); ++i) {
        const auto& attacker = *OffenseList[i];
        Log::Append("------ Phase", i + 1);
        Log::Append("Select Offense Phase", i + 1, " Grid ID = ", attacker.GridObject->ID,
                    ": Footballer ID = ", attacker.FootballerID, ":", attacker.Name);
        const bool isWon = PlayDuel(OffenseList[i], DefenceList[i], isAttackersChoice);
        if (isWon)
            ++won;
        else
            ++lost;
    }

    const bool isSuccess = won >= lost;
    KeyFootballerDecision(isSuccess);
    return isSuccess;
}

// Fills the gaps in DefenceList with dummies that have the lowest abilities.
void TestMatchLogicController::ReplaceMissingDefenders() {
    dummies.clear();
    for (Footballer& defender : DefenceList) {
        if (defender) continue;
        auto dummy = std::make_unique<TestFootballerController>();
        dummy->Now.fill(1);
        defender = dummy.get();
        dummies.push_back(std::move(dummy));
    }
}

// Decides at random whether the attackers (true) or the defenders (false) may choose between passes and
// dribbles in this turn. The stronger team has the better chance.
bool TestMatchLogicController::HasAttackInitiative() const {
    const float myPower = FootballerManagaer.MyFieldPlayerTotalPower;
    const float vsPower = FootballerManagaer.VsFieldPlayerTotalPower;
    const float attack = IsMyTeamTurn ? myPower : vsPower;
    const float defence = IsMyTeamTurn ? vsPower : myPower;
    Log::Append("------ イニシアチブ判定　ランダマイズ前 攻撃側", attack, " 防御側", defence);

    const float min = Config::GetConfigKeyFloat("MATCH_TOTALPOWER_RANDAM_MIN");
    const float max = Config::GetConfigKeyFloat("MATCH_TOTALPOWER_RANDAM_MAX");
    const int randomizedAttack = static_cast<int>(attack * random.Float(min, max));
    const int randomizedDefence = static_cast<int>(defence * random.Float(min, max));
    Log::Append("------ イニシアチブ判定　ランダマイズ後 攻撃側", randomizedAttack, " 防御側",
                randomizedDefence);

    const bool isTie = randomizedAttack == randomizedDefence;
    const bool hasInitiative = isTie ? random.Coin() : randomizedAttack > randomizedDefence;
    Log::Append("------ イニシアチブ　", hasInitiative ? "攻撃側" : "防御側");
    return hasInitiative;
}

// Simulates a duel: either a pass against an interception, or a dribble against a tackle. One of the
// footballers chooses the type that suits him better: the attacker if `isAttackersChoice` is true, otherwise
// the defender. Returns true if the attacker wins.
bool TestMatchLogicController::PlayDuel(Footballer attacker, Footballer defender, bool isAttackersChoice) {
    const int attackersAdvantage = attacker->Now[Ability::Pas] - attacker->Now[Ability::Dri];
    const int defendersAdvantage = defender->Now[Ability::Cut] - defender->Now[Ability::Tkl];
    const int passAdvantage = isAttackersChoice ? attackersAdvantage : defendersAdvantage;
    const bool isPass = passAdvantage == 0 ? random.Coin() : passAdvantage > 0;
    attacker->OffenseActionType = isPass ? HighlightActionType::Pas : HighlightActionType::Dri;

    int& attack = attacker->Now[isPass ? Ability::Pas : Ability::Dri];
    int& defence = defender->Now[isPass ? Ability::Cut : Ability::Tkl];
    auto logAbilities = [&](const char* when) {
        const std::string attackText = Join(isPass ? "Pas = " : "Dri = ", attack);
        const std::string defenceText = Join(isPass ? "Cut = " : "Tkl = ", defence);
        if (isAttackersChoice)
            Log::Append(when, attackText, ":", defenceText);
        else
            Log::Append(when, defenceText, ":", attackText);
    };

    logAbilities("ランダマイズ前 ");
    const float min = Config::GetConfigKeyFloat("MATCH_PARAMETER_RANDAM_MIN");
    const float max = Config::GetConfigKeyFloat("MATCH_PARAMETER_RANDAM_MAX");
    attack = static_cast<int>(attack * random.Float(min, max));
    defence = static_cast<int>(defence * random.Float(min, max));
    logAbilities("ランダマイズ後 ");
    attacker->OriginParameter = attack;
    attacker->BuffParameter = attack;
    defender->OriginParameter = defence;
    defender->BuffParameter = defence;

    UseSkills(*attacker, *defender, isPass);
    if (usesOffenseSkill || usesDefenceSkill) logAbilities("スキル発生後 ");

    const bool isWon = attack >= defence;
    Log::Append(isWon ? "offense win" : "offense lose");
    return isWon;
}

// Decides at random which skills are used in a duel. There is no skill for tackles. Skills don't affect the
// result of the duel.
void TestMatchLogicController::UseSkills(TestFootballerController& attacker,
                                         TestFootballerController& defender, bool isPass) {
    MatchTurnData& turn = Turn();

    const int attackSkill = isPass ? passSkill : dribbleSkill;
    if (SkillOccurrence(attacker, attackSkill, turn.OffenseSkillID, turn.OffenseSkillLevel)) {
        usesOffenseSkill = true;
        Log::Append("攻撃スキルレベル", turn.OffenseSkillLevel);
    }

    if (isPass && SkillOccurrence(defender, interceptionSkill, turn.DefenseSkillID, turn.DefenseSkillLevel)) {
        usesDefenceSkill = true;
        Log::Append("防御スキルレベル", turn.DefenseSkillLevel);
    }
}

// Decides at random whether a footballer uses the skill with this ID. If so, sets `usedID` and `usedLevel`,
// and returns true.
bool TestMatchLogicController::SkillOccurrence(TestFootballerController& footballer, int id, int& usedID,
                                               int& usedLevel) {
    auto skill = SkillDatabase::TryGet(id);
    auto normal = SkillNormalDatabase::TryGet(id);
    if (!skill || !normal) {
        Debug::LogError("スキルマスターなし");
        return false;
    }

    const int randomValue = random.Int(0, 1000);
    Log::Append(skill->NameTk, " スキル発生率 = ", normal->Incidence, ": 乱数 = ", randomValue, "/1000");
    if (randomValue > normal->Incidence) return false;

    Log::Append("発動スキル ", skill->NameTk);
    usedID = id;
    usedLevel = skill->Level;
    footballer.UseSkillID = usedID;
    footballer.UseSkillLevel = usedLevel;
    return true;
}

// Selects the duel that the turn's highlight shows: the one with the winning side's strongest footballer. If
// that side has used skills, the footballer with the highest skill level counts instead.
void TestMatchLogicController::KeyFootballerDecision(bool isAttack) {
    Log::Append("------ キープレイヤー決定----- ");
    const bool usesSkillLevel = isAttack ? usesOffenseSkill : usesDefenceSkill;
    auto valueOf = [&](Footballer footballer) {
        return usesSkillLevel ? footballer->UseSkillLevel : footballer->GetTotalPower();
    };
    auto bestFirst = isAttack ? OffenseList : DefenceList;
    std::ranges::stable_sort(bestFirst, std::greater(), valueOf);

    // If the best two are equally good, the one who takes part in the later phase counts.
    Footballer key = bestFirst[0];
    const bool isTie = bestFirst.size() > 1 && valueOf(bestFirst[1]) == valueOf(key);
    if (isTie && bestFirst[1]->SelectPhase >= key->SelectPhase) key = bestFirst[1];

    // The dummy footballer that replaces a missing defender in phase 1 has a SelectPhase of 0 instead of 1.
    const auto phase = static_cast<std::size_t>(std::max(1, key->SelectPhase));
    OffenseKeyFootballer = OffenseList[phase - 1];
    DefenceKeyFootballer = DefenceList[phase - 1];
    Log::Append("キープレイヤー ", OffenseKeyFootballer->Name, ":", DefenceKeyFootballer->Name,
                ": フェーズ = ", phase);

    MatchTurnData& turn = Turn();
    turn.ActionType = OffenseKeyFootballer->OffenseActionType;
    turn.OffenseFootballerID = OffenseKeyFootballer->FootballerID;
    turn.OffenseBaseParameter = OffenseKeyFootballer->OriginParameter;
    turn.OffenseBuffParameter = OffenseKeyFootballer->BuffParameter;
    turn.DefenseFootballerID = DefenceKeyFootballer->FootballerID;
    turn.DefenseBaseParameter = DefenceKeyFootballer->OriginParameter;
    turn.DefenseBuffParameter = DefenceKeyFootballer->BuffParameter;
}

// Simulates the shot at the end of a successful attack, and updates the score.
void TestMatchLogicController::ShootJuge() {
    Log::Append("---------- シュート判定 ---------- ");
    AssignShooterWeights();
    const auto& footballers = FootballerManagaer.FootballerControllers;
    const auto foundKeeper = std::ranges::find_if(footballers, [](const auto& footballer) {
        return footballer->IsGoalKeerper && !footballer->IsAttacker;
    });
    if (foundKeeper == footballers.end()) {
        Log::Append("goalKeeper none");
        return;
    }

    const TestFootballerController& shooter = PickShooter();
    const TestFootballerController& keeper = **foundKeeper;
    Log::Append("Shooter Footballer　Person ID = ", shooter.PersonID, ":", shooter.Name);
    Log::Append("Keeper Footballer　Person ID = ", keeper.PersonID, ":", keeper.Name);

    const float shooterRate = constants.GetValue("shooter_win_rate");
    const float keeperRate = constants.GetValue("goalkeeper_win_rate");
    const int shooterAbility = shooter.Now[Ability::Sho];
    const int keeperAbility = keeper.Now[Ability::Sav] + keeper.Now[Ability::Rsh];
    const float shotValue = shooterAbility * shooterRate;
    const float saveValue = keeperAbility * keeperRate;
    Log::Append("シュート勝敗 (sho = ", shooterAbility, " * shooter_win_rate = ", shooterRate,
                ") = ", shotValue, " vs (sav + rsh) = ", keeperAbility,
                " * goalkeeper_win_rate = ", keeperRate, ") = ", saveValue);

    const bool isGoal = shotValue >= saveValue;
    Log::Append(isGoal ? "Shoot Success" : "Shoot Miss ");
    Turn().ShootResult = isGoal ? HighlightShootResultType::Success : HighlightShootResultType::Failure;
    if (!isGoal) return;

    int& score = keeper.IsMyTeam ? VsScore : MyScore;
    ++score;
    Log::Append("---------- Score ---------- \n", MyScore, ":", VsScore);
}

// Assigns each attacker two weights for the random selection of the shooter: one for his shooting ability,
// and one for his distance from the goal.
void TestMatchLogicController::AssignShooterWeights() const {
    // Sorts the attackers by `valueOf`, highest first, and assigns them the weights in this order.
    auto assignWeights = [&](auto valueOf, const std::vector<float>& weights,
                             int TestFootballerController::*targetField) {
        auto highestFirst = OffenseList;
        std::ranges::stable_sort(highestFirst, std::greater(), valueOf);
        for (std::size_t i = 0; i < highestFirst.size(); ++i)
            highestFirst[i]->*targetField = i < weights.size() ? static_cast<int>(weights[i]) : 0;
    };
    auto shootingAbility = [](Footballer footballer) { return footballer->Now[Ability::Sho]; };
    auto goalDistance = [](Footballer footballer) { return footballer->NearGoalValue; };
    assignWeights(shootingAbility, constants.ShooterWeights, &TestFootballerController::ShootPoint);
    assignWeights(goalDistance, constants.ShooterPositionWeights, &TestFootballerController::NearGoalPoint);

    for (Footballer attacker : OffenseList)
        Log::Append(
            "Footballer Person　ID =  ", attacker->PersonID, " シュート値高い順 =", attacker->ShootPoint,
            "　ゴール近く高い順 =", attacker->NearGoalPoint, "　シュート値 = ", attacker->Now[Ability::Sho]);
}

// Picks an attacker at random, with the weights from AssignShooterWeights.
const TestFootballerController& TestMatchLogicController::PickShooter() const {
    int total = 0;
    for (Footballer attacker : OffenseList) total += ShooterWeight(*attacker);

    const int randomValue = random.Int(0, total);
    int sum = 0;
    for (Footballer attacker : OffenseList) {
        const int weight = ShooterWeight(*attacker);
        Log::Append("シュート判定  Footballer Person ID =  ", attacker->PersonID, " 確率", weight, "/",
                    total);
        sum += weight;
        if (sum >= randomValue) return *attacker;
    }
    return *OffenseList.back();
}

}  // namespace game
