#include "sample/server/Match.h"

#include <algorithm>
#include <cmath>

#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/skill/MasterSkillSpecialDatabase.h"
#include "game/masterdata/skill/SkillNormalDatabase.h"

namespace sample {

using namespace game;

namespace {

using Action = HighlightActionType;
using Duel = HighlightActionResultType;
using Shot = HighlightShootResultType;
using Scene = MatchApiReceiveData::UserGameScene;
using enum FootballerAbilityType;

constexpr int headerSkill = 103;  // id of the header skill without the last digit, which is the skill's level
constexpr int middleOfGoal = 13;
// Factor for the goalkeeper's strength against shots from open play.
constexpr float keeperOpenPlayFactor = 1.28f;
// Factor for the strength of the footballer who has the ball in a duel.
constexpr float ballCarrierFactor = 1.08f;

}  // namespace

// Chooses a random outfield player who isn't in `excluded`. Footballers are more likely to be chosen if they
// play further forward, close to the grid column `column`, or have a high ability of the given type.
FootballerState* Match::ChooseAttacker(const TeamState& own, int column, FootballerAbilityType type,
                                       const FootballerGroup& excluded) {
    return ChooseFootballer(own.Field(), random, [&](const FootballerState& footballer) {
        static constexpr float rows[] = {1, 6, 5, 3, 1, 0.6f};
        if (std::ranges::find(excluded, &footballer) != excluded.end()) return 0.0f;
        int distance = std::abs(footballer.cell % 10 - column);
        return rows[std::min(footballer.cell / 10, 5)] * own.Ability(footballer, type) /
               static_cast<float>(1 + distance);
    });
}

// Chooses a random outfield player who isn't in `excluded`. Footballers are more likely to be chosen if they
// play further back, close to the attack, or have a high ability of the given type. `column` is the grid
// column of the attack, seen from the attacking team.
FootballerState* Match::ChooseDefender(const TeamState& other, int column, FootballerAbilityType type,
                                       const FootballerGroup& excluded) {
    return ChooseFootballer(other.Field(), random, [&](const FootballerState& footballer) {
        static constexpr float rows[] = {1, 0.5f, 1, 2, 4, 5};
        if (std::ranges::find(excluded, &footballer) != excluded.end()) return 0.0f;
        int distance = std::abs(6 - footballer.cell % 10 - column);
        return rows[std::min(footballer.cell / 10, 5)] * other.Ability(footballer, type) /
               static_cast<float>(1 + distance);
    });
}

// Calculates a footballer's strength in a duel. For each of his skills, a random number decides whether it is
// available. The best available skill increases his strength.
Duelist Match::MakeDuelist(const TeamState& own, FootballerState* footballer, FootballerAbilityType type,
                           float boost, bool mayUseSkill) {
    Duelist duelist{footballer,
                    std::max(1.0f, std::floor(own.Ability(*footballer, type) * RandomForm() * boost))};
    duelist.boostedPower = duelist.basePower;
    FootballerMaster card = FootballerDatabase::Get(footballer->member->card);
    for (int id : {card.SkillId1, card.SkillId2, card.SkillId3, card.SkillId4}) {
        if (id / 10 == headerSkill && !allowsHeader) continue;
        auto skill = mayUseSkill && id ? SkillNormalDatabase::TryGet(id) : std::nullopt;
        if (!skill || Pick(1, 1000) > skill->Incidence) continue;
        // A skill's vision bonus also counts as a passing bonus, unless the skill improves shots.
        const int vision = skill->Sho ? 0 : skill->Vsn;
        int points = type == Pas   ? std::max(skill->Pas, vision)
                     : type == Dri ? skill->Dri
                     : type == Sho ? skill->Sho
                     : type == Cut ? skill->Cut
                     : type == Tkl ? skill->Tkl
                     : type == Blk ? skill->Blk
                                   : std::max(skill->Sav, skill->Rsh);
        if (points <= static_cast<int>(duelist.boostedPower - duelist.basePower)) continue;
        duelist.boostedPower = duelist.basePower + static_cast<float>(points);
        duelist.skill = id;
    }
    return duelist;
}

Duelist Match::MakeKeeper(const TeamState& own, int cell, float boost, bool mayUseSkill) {
    float saveFactor = own.KeeperAbility(cell) / own.Ability(*own.Keeper(), Sav);
    return MakeDuelist(own, own.Keeper(), Sav, saveFactor * boost, mayUseSkill);
}

Attack Match::SimulateAttack(int side, float boost) {
    const TeamState &own = sides[side], &other = sides[1 - side];
    Attack attack;
    int wingRoll = Pick(1, 10);
    attack.wing = wingRoll <= 3 ? Highlights::Left : wingRoll <= 6 ? Highlights::Right : Highlights::Middle;
    int actionRoll = Pick(1, 100);
    attack.action = actionRoll <= 36   ? Action::Dri
                    : actionRoll <= 72 ? Action::Pas
                    : actionRoll <= 86 ? Action::Sho_Blk
                                       : Action::Sho_Gk;
    bool isPass = attack.action == Action::Pas, isDribble = attack.action == Action::Dri;
    FootballerAbilityType attackAbility = isPass ? Pas : isDribble ? Dri : Sho;
    FootballerAbilityType defenseAbility = isPass ? Cut : isDribble ? Tkl : Blk;

    // Headers are only possible after crosses.
    allowsHeader = attack.wing != Highlights::Middle && attack.action != Action::Sho_Blk;
    FootballerState* attacker = ChooseAttacker(own, attack.wing, attackAbility, {});
    attack.partner = ChooseAttacker(own, attack.wing, Sho, {attacker});
    attack.starter = ChooseAttacker(own, Highlights::Middle, Pas, {attacker, attack.partner});
    FootballerState* defender = ChooseDefender(other, attack.wing, defenseAbility, {});
    attack.attacker = MakeDuelist(own, attacker, attackAbility, ballCarrierFactor * boost);
    attack.defender = attack.action == Action::Sho_Gk
                          ? MakeKeeper(other, middleOfGoal, keeperOpenPlayFactor / boost, true)
                          : MakeDuelist(other, defender, defenseAbility, 1 / boost);
    bool isWon = attack.attacker.boostedPower > attack.defender.boostedPower;
    attack.duel = isWon ? Duel::Success : Duel::Failure;
    attack.shot = Shot::Failure;
    auto takeShot = [&](FootballerState* shooter, float advantage) {
        if (shooter == attacker && !isPass && !isDribble)
            attack.shooter = attack.attacker;
        else
            attack.shooter = MakeDuelist(own, shooter, Sho, boost);
        attack.stopper = MakeKeeper(other, middleOfGoal, advantage / boost, attack.shooter.skill > 0);
        if (attack.shooter.boostedPower > attack.stopper.boostedPower) attack.shot = Shot::Success;
    };
    if (isPass || isDribble) {
        if (!isWon) return attack;
        // After a dribble in the middle or a pass on the wing, the attacker always shoots himself, because
        // the client has no scenes in which his partner shoots.
        bool isWing = attack.wing != Highlights::Middle,
             isOwn = isPass ? isWing || Chance(50) : !isWing || Chance(50);
        takeShot(isOwn ? attacker : attack.partner, keeperOpenPlayFactor);
        // The more defenders there are compared to forwards, the more often a shot is blocked.
        int surplusDefenders = other.Formation().DfNum - own.Formation().FwNum;
        if (!Chance(30 + 5 * surplusDefenders)) return attack;
        Duelist block = MakeDuelist(other, ChooseDefender(other, attack.wing, Blk, {defender}), Blk,
                                    1 / boost, attack.shooter.skill > 0);
        if (block.boostedPower < attack.shooter.boostedPower) return attack;
        attack.stopper = block;
        attack.shot = Shot::Block;
    } else if (attack.action == Action::Sho_Gk) {
        attack.shooter = attack.attacker;
        attack.stopper = attack.defender;
        if (isWon) attack.shot = Shot::Success;
    } else if (isWon) {
        takeShot(attacker, keeperOpenPlayFactor);
        // takeShot stores the goalkeeper as the shooter's opponent, but the client expects the defender who
        // tried to block the shot.
        attack.stopper = attack.defender;
    } else {
        attack.shooter = attack.attacker;
        attack.stopper = attack.defender;
    }
    return attack;
}

void Match::PlayAttack(int side, Goal goal) {
    // A team that leads by three or more goals plays below its strength.
    const int surplusLead = std::max(0, sides[side].goals - sides[1 - side].goals - 2);
    float boost = std::pow(0.85f, static_cast<float>(surplusLead));
    Attack attack = SimulateAttack(side, boost);
    // If `goal` is set, it determines whether the attack must end with a goal. Repeats the simulation until
    // the result is right, each time with slightly stronger or weaker attackers.
    while (goal && attack.IsGoal() != *goal)
        attack = SimulateAttack(side, boost *= *goal ? 1.01f : 1 / 1.01f);
    Show(attack, side);
}

// Returns the row of m_match_highlight_pickup for a goal. For a first goal, an equaliser or a late goal that
// puts a side ahead, chooses a row with special commentary if there is one.
int Match::PickupWithCommentary(const Highlights::Attack& highlight, int side) const {
    int own = sides[side].goals, other = sides[1 - side].goals;
    bool isLate = half == 2 && turn >= 8;
    if (own == other && isLate)
        return Highlights::All().PickupWithCommentary(highlight, Highlights::LateLead);
    if (own + other == 0) return Highlights::All().PickupWithCommentary(highlight, Highlights::FirstGoal);
    return own + 1 == other ? Highlights::All().PickupWithCommentary(highlight, Highlights::Equaliser)
                            : highlight.pickup;
}

void Match::Score(int side, FootballerState& scorer) {
    sides[side].goals++;
    if (goalsLeft[side]) --*goalsLeft[side];
    scorer.result->shoot_count++;
    scorer.result->scene_count++;
    scorer.stats.goals++;
    scorer.stats.rating += 1.1f;
    FootballerStats& keeper = sides[1 - side].Keeper()->stats;
    keeper.conceded++;
    keeper.rating -= 0.35f;
}

void Match::Show(const Attack& attack, int side) {
    TeamState &own = sides[side], &other = sides[1 - side];
    int shotSkill = attack.shooter.skill;
    const Highlights::Attack& highlight =
        Highlights::All().Draw({attack.action, attack.duel, attack.shot, attack.wing,
                                attack.shooter.footballer == attack.attacker.footballer,
                                shotSkill ? std::optional(shotSkill / 10 == headerSkill) : std::nullopt},
                               shownHighlights, random);
    bool isShotDuel = attack.action == Action::Sho_Blk || attack.action == Action::Sho_Gk;
    auto scene = std::make_shared<Scene>();
    scene->user_match_status_id = options.id;
    scene->game_progress = half;
    scene->turn = turn;
    scene->is_home_turn = side == 0;
    scene->highlight_pickup_id = attack.IsGoal() ? PickupWithCommentary(highlight, side) : highlight.pickup;

    const Duelist &attacker = attack.attacker, &defender = attack.defender;
    scene->attacker_footballer_id = attacker.footballer->Id();
    scene->defender_footballer_id = defender.footballer->Id();
    scene->attacker_base_power = attacker.basePower;
    scene->attacker_buff_power = attacker.boostedPower;
    scene->defender_base_power = defender.basePower;
    scene->defender_buff_power = defender.boostedPower;
    scene->attacker_skill_id = attacker.skill;
    scene->defender_skill_id = defender.skill;
    scene->keeper_footballer_id = other.Keeper()->Id();
    own.skills += attacker.skill > 0;
    other.skills += defender.skill > 0;
    if (attack.shooter.footballer) {
        const Duelist &shooter = attack.shooter, &stopper = attack.stopper;
        scene->shooter_footballer_id = shooter.footballer->Id();
        scene->blocker_footballer_id = stopper.footballer->Id();
        scene->shooter_base_power = shooter.basePower;
        scene->shooter_buff_power = shooter.boostedPower;
        scene->keeper_base_power = stopper.basePower;
        scene->keeper_buff_power = stopper.boostedPower;
        // If the duel was the shot itself, its skills have already been recorded above.
        if (!isShotDuel) {
            scene->shooter_skill_id = shooter.skill;
            scene->keeper_skill_id = stopper.skill;
            own.skills += shooter.skill > 0;
            other.skills += stopper.skill > 0;
        }
    }
    AssignFootballers(*scene, attack, highlight, side);
    match.key_scenes.push_back(scene);
    Rate(attack, side);
}

// Assigns footballers to the roles in the scenes of a highlight. Two attackers pass the ball to each other.
// The first pass to them may come from a third one, `attack.starter`.
void Match::AssignFootballers(Scene& scene, const Attack& attack, const Highlights::Attack& highlight,
                              int side) {
    const TeamState &own = sides[side], &other = sides[1 - side];
    const Duelist &attacker = attack.attacker, &defender = attack.defender;
    FootballerState* ballCarriers[6];
    auto pass = [&](FootballerState* footballer) {
        return footballer == attacker.footballer ? attack.partner : attacker.footballer;
    };
    int duel = highlight.keyScene - 1;
    ballCarriers[duel] = attacker.footballer;
    for (int i = duel; i < 5; i++)
        ballCarriers[i + 1] = highlight.steps[i].changesCarrier ? pass(ballCarriers[i]) : ballCarriers[i];
    for (int i = duel - 1; i >= 0; i--)
        ballCarriers[i] = highlight.steps[i].changesCarrier ? pass(ballCarriers[i + 1]) : ballCarriers[i + 1];
    if (duel > 0 && highlight.steps[0].changesCarrier) ballCarriers[0] = attack.starter;
    FootballerGroup teammates = {ballCarriers[1], pass(ballCarriers[1]), attack.starter}, opponents;
    if (attack.stopper.footballer && attack.stopper.footballer != other.Keeper())
        opponents.push_back(attack.stopper.footballer);
    while (teammates.size() < 8 && teammates.size() < own.Field().size())
        teammates.push_back(ChooseAttacker(own, attack.wing, Pas, teammates));
    while (opponents.size() < 7 && opponents.size() < other.Field().size())
        opponents.push_back(ChooseDefender(other, attack.wing, Cut, opponents));

    static constexpr int Scene::*carriers[] = {
        &Scene::scene_attacker_footballer1_id, &Scene::scene_attacker_footballer2_id,
        &Scene::scene_attacker_footballer3_id, &Scene::scene_attacker_footballer4_id,
        &Scene::scene_attacker_footballer5_id};
    static constexpr int Scene::*markers[] = {
        &Scene::scene_defender_footballer1_id, &Scene::scene_defender_footballer2_id,
        &Scene::scene_defender_footballer3_id, &Scene::scene_defender_footballer4_id,
        &Scene::scene_defender_footballer5_id};
    static constexpr int Scene::*attackers[] = {
        &Scene::attacker_mob_footballer1_id, &Scene::attacker_mob_footballer2_id,
        &Scene::attacker_mob_footballer3_id, &Scene::attacker_mob_footballer4_id,
        &Scene::attacker_mob_footballer5_id, &Scene::attacker_mob_footballer6_id,
        &Scene::attacker_mob_footballer7_id, &Scene::attacker_mob_footballer8_id};
    static constexpr int Scene::*defenders[] = {
        &Scene::defender_mob_footballer1_id, &Scene::defender_mob_footballer2_id,
        &Scene::defender_mob_footballer3_id, &Scene::defender_mob_footballer4_id,
        &Scene::defender_mob_footballer5_id, &Scene::defender_mob_footballer6_id,
        &Scene::defender_mob_footballer7_id};
    for (int i = 0; i < 5; i++) {
        scene.*carriers[i] = ballCarriers[i]->Id();
        bool isDuel = i == duel && defender.footballer != other.Keeper();
        scene.*markers[i] = isDuel ? defender.footballer->Id() : opponents[(i + 1) % opponents.size()]->Id();
    }
    for (std::size_t i = 0; i < teammates.size(); i++) scene.*attackers[i] = teammates[i]->Id();
    for (std::size_t i = 0; i < opponents.size(); i++) scene.*defenders[i] = opponents[i]->Id();
}

void Match::Rate(const Attack& attack, int side) {
    const Duelist &attacker = attack.attacker, &defender = attack.defender;
    for (const Duelist* duelist : {&attacker, &defender}) duelist->footballer->result->scene_count++;
    bool isWon = attack.duel == Duel::Success;
    (isWon ? attacker : defender).footballer->stats.rating += 0.3f;
    (isWon ? defender : attacker).footballer->stats.rating -= 0.15f;
    (isWon ? defender : attacker).footballer->stats.lostDuels++;
    if (attack.IsGoal()) {
        FootballerState* last =
            attack.shooter.footballer == attacker.footballer ? attack.partner : attacker.footballer;
        last->stats.assists++;
        last->stats.rating += 0.5f;
        Score(side, *attack.shooter.footballer);
    } else if (attack.shooter.footballer) {
        attack.shooter.footballer->stats.missedChances++;
        attack.shooter.footballer->stats.rating -= 0.1f;
        attack.stopper.footballer->stats.rating += 0.3f;
    }
}

// Simulates the use of a special skill, which scores a goal (`isAttack`) or prevents one. `isBond` selects
// skills that need several footballers. Returns false if the side has no skill left: each can be used once
// per match, and only while all its footballers are on the pitch.
bool Match::PlaySpecialSkill(int side, bool isAttack, bool isBond) {
    static constexpr int attackingType = 1;
    int owner = isAttack ? side : 1 - side;
    TeamState &own = sides[owner], &attackers = sides[side], &defenders = sides[1 - side];
    for (const auto& skill : MasterSkillSpecialDatabase::GetAll()) {
        if ((skill.Type == attackingType) != isAttack || (skill.PersonId2 > 0) != isBond) continue;
        FootballerGroup performers;
        for (int person : {skill.ShooterPersonId ? skill.ShooterPersonId : skill.PersonId1, skill.PersonId1,
                           skill.PersonId2, skill.PersonId3, skill.PersonId4})
            if (person) performers.push_back(own.FindPerson(person));
        bool isComplete = std::ranges::find(performers, nullptr) == performers.end();
        if (!isComplete || !usedSpecialSkills.insert(skill.Id * 2 + owner).second) continue;

        auto phase = std::make_shared<UserGameSpecialPhase>();
        phase->id = static_cast<int>(match.special_scenes.size()) + 1;
        phase->match_id = options.id;
        phase->game_progress = half;
        phase->turn = turn;
        phase->is_home = side == 0;
        phase->is_home_team_performed = owner == 0;
        phase->special_skill_id = skill.Id;
        // The id of the normal skill that corresponds to the special skill: 3013 for 901, 3023 for 902, 4013
        // for 911, and so on.
        phase->skill_id = skill.Id > 910 ? 4003 + (skill.Id - 910) * 10 : 3003 + (skill.Id - 900) * 10;
        phase->keeper_id = defenders.Keeper()->Id();
        using P = UserGameSpecialPhase;
        static constexpr int P::*attackerIds[] = {
            &P::attacker_mob_footballer_id1, &P::attacker_mob_footballer_id2, &P::attacker_mob_footballer_id3,
            &P::attacker_mob_footballer_id4, &P::attacker_mob_footballer_id5};
        static constexpr int P::*defenderIds[] = {
            &P::defender_mob_footballer_id1, &P::defender_mob_footballer_id2, &P::defender_mob_footballer_id3,
            &P::defender_mob_footballer_id4, &P::defender_mob_footballer_id5};
        FootballerGroup others = performers;
        for (auto id : attackerIds) {
            others.push_back(ChooseAttacker(attackers, Highlights::Middle, Sho, others));
            (*phase).*id = others.back() ? others.back()->Id() : 0;
        }
        for (auto id : defenderIds) {
            others.push_back(ChooseDefender(defenders, Highlights::Middle, Blk, others));
            (*phase).*id = others.back() ? others.back()->Id() : 0;
        }
        match.special_scenes.push_back(phase);
        own.skills++;
        performers[0]->stats.rating += 0.3f;
        if (isAttack) Score(side, *performers[0]);
        return true;
    }
    return false;
}

}  // namespace sample
