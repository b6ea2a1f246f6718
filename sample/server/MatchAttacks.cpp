#include "sample/server/Match.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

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
// Factor for the goalkeeper's strength against shots from open play.
constexpr float keeperOpenPlayFactor = 1.34f;
// Factor for the strength of the footballer who has the ball in a duel.
constexpr float ballCarrierFactor = 1.08f;

bool IsHeaderSkill(int skill) { return skill / 10 == headerSkill; }

// The abilities that decide a duel.
struct DuelAbilities {
    FootballerAbilityType attack, defense;
};
DuelAbilities AbilitiesFor(Action action) {
    switch (action) {
        case Action::Pas:
            return {.attack = Pas, .defense = Cut};
        case Action::Dri:
            return {.attack = Dri, .defense = Tkl};
        default:
            return {.attack = Sho, .defense = Blk};
    }
}

// Returns how many points a skill adds to an ability.
int SkillBonus(const SkillNormalMaster& skill, FootballerAbilityType type) {
    switch (type) {
        case Pas:
            // A skill's vision bonus also counts as a passing bonus, unless the skill improves shots.
            return std::max(skill.Pas, skill.Sho ? 0 : skill.Vsn);
        case Dri:
            return skill.Dri;
        case Sho:
            return skill.Sho;
        case Cut:
            return skill.Cut;
        case Tkl:
            return skill.Tkl;
        case Blk:
            return skill.Blk;
        default:
            return std::max(skill.Sav, skill.Rsh);
    }
}

// The numbers that the client shows for a footballer in a duel: without and with the effect of his skill.
struct ShownPower {
    float base, boosted;
};

// Returns the numbers to show for two opponents after their duel. Players compare them with their
// footballers, so they are closer to the footballers' abilities than the strengths that have decided the
// duel. The winner's number is always higher. If both were equally strong, the defender has won.
std::pair<ShownPower, ShownPower> ShownPowers(const Duelist& attacker, const Duelist& defender) {
    const bool isWon = attacker.boostedPower > defender.boostedPower;
    const Duelist& winner = isWon ? attacker : defender;
    const Duelist& loser = isWon ? defender : attacker;
    const float winnersBonus = winner.boostedPower - winner.basePower;
    const float losersBonus = loser.boostedPower - loser.basePower;

    constexpr float visibleForm = 0.35f;  // exponent that reduces the effect of the footballers' form
    float winnersPower = winner.ability * std::pow(winner.form, visibleForm);
    float losersPower = loser.ability * std::pow(loser.form, visibleForm);

    // If the weaker footballer has won, raises his number and lowers the other one by the same percentage.
    const float gap = losersPower + losersBonus - winnersPower - winnersBonus;
    if (gap > 0) {
        const float change = gap / (winnersPower + losersPower);
        winnersPower *= 1 + change;
        losersPower *= 1 - change;
    }

    const float losersBase = std::max(1.0f, std::floor(losersPower));
    const ShownPower shownLoser{losersBase, losersBase + losersBonus};
    const float winnersBase = std::max(std::floor(winnersPower), shownLoser.boosted + 1 - winnersBonus);
    const ShownPower shownWinner{winnersBase, winnersBase + winnersBonus};
    return isWon ? std::pair(shownWinner, shownLoser) : std::pair(shownLoser, shownWinner);
}

constexpr int scenesBeforeShot = 5;

// Returns the one of the two attackers who exchanges passes with `footballer`.
FootballerState* PartnerOf(const Attack& attack, const FootballerState* footballer) {
    return footballer == attack.attacker.footballer ? attack.partner : attack.attacker.footballer;
}

// Returns who has the ball in each scene of a highlight. The last one is the shot.
std::array<FootballerState*, scenesBeforeShot + 1> BallCarriers(
    const Attack& attack, const Highlights::AttackHighlight& highlight) {
    std::array<FootballerState*, scenesBeforeShot + 1> carriers{};
    const int duel = highlight.keyScene - 1;
    carriers[duel] = attack.attacker.footballer;
    for (int i = duel; i < scenesBeforeShot; i++) {
        const bool hasPass = highlight.changesCarrier[i];
        carriers[i + 1] = hasPass ? PartnerOf(attack, carriers[i]) : carriers[i];
    }
    for (int i = duel - 1; i >= 0; i--) {
        const bool hasPass = highlight.changesCarrier[i];
        carriers[i] = hasPass ? PartnerOf(attack, carriers[i + 1]) : carriers[i + 1];
    }

    // The first pass to the two attackers comes from a third one.
    if (duel > 0 && highlight.changesCarrier[0]) carriers[0] = attack.starter;
    return carriers;
}

// The fields for the footballer with the ball and his marker in each scene, and for all other footballers.
constexpr int Scene::*carrierIds[] = {
    &Scene::scene_attacker_footballer1_id, &Scene::scene_attacker_footballer2_id,
    &Scene::scene_attacker_footballer3_id, &Scene::scene_attacker_footballer4_id,
    &Scene::scene_attacker_footballer5_id};
constexpr int Scene::*markerIds[] = {
    &Scene::scene_defender_footballer1_id, &Scene::scene_defender_footballer2_id,
    &Scene::scene_defender_footballer3_id, &Scene::scene_defender_footballer4_id,
    &Scene::scene_defender_footballer5_id};
constexpr int Scene::*teammateIds[] = {
    &Scene::attacker_mob_footballer1_id, &Scene::attacker_mob_footballer2_id,
    &Scene::attacker_mob_footballer3_id, &Scene::attacker_mob_footballer4_id,
    &Scene::attacker_mob_footballer5_id, &Scene::attacker_mob_footballer6_id,
    &Scene::attacker_mob_footballer7_id, &Scene::attacker_mob_footballer8_id};
constexpr int Scene::*opponentIds[] = {
    &Scene::defender_mob_footballer1_id, &Scene::defender_mob_footballer2_id,
    &Scene::defender_mob_footballer3_id, &Scene::defender_mob_footballer4_id,
    &Scene::defender_mob_footballer5_id, &Scene::defender_mob_footballer6_id,
    &Scene::defender_mob_footballer7_id};

// Returns the footballers who perform a special skill, starting with the one who shoots. The result is empty
// if one of them isn't on the pitch.
FootballerGroup PerformersOf(const MasterSkillSpecialMaster& skill, const TeamState& team) {
    FootballerGroup performers;
    const int shooter = skill.ShooterPersonId ? skill.ShooterPersonId : skill.PersonId1;
    for (int person : {shooter, skill.PersonId1, skill.PersonId2, skill.PersonId3, skill.PersonId4}) {
        if (!person) continue;
        performers.push_back(team.FindPerson(person));
        if (!performers.back()) return {};
    }
    return performers;
}

// Returns the id of the normal skill that corresponds to a special skill: 3013 for 901, 3023 for 902, 4013
// for 911, and so on.
int NormalSkillFor(int specialSkill) {
    return specialSkill > 910 ? 4003 + (specialSkill - 910) * 10 : 3003 + (specialSkill - 900) * 10;
}

}  // namespace

// Chooses a random outfield player who isn't in `excluded`. Footballers are more likely to be chosen if they
// play further forward, close to the grid column `column`, or have a high ability of the given type.
// Centre-backs hardly ever join an attack.
FootballerState* Match::ChooseAttacker(const TeamState& team, int column, FootballerAbilityType type,
                                       const FootballerGroup& excluded) {
    return ChooseFootballer(team.OutfieldPlayers(), random, [&](const FootballerState& footballer) {
        static constexpr float rowWeights[] = {1, 6, 5, 3, 1, 0.6f};  // row 1 is the attack
        if (std::ranges::find(excluded, &footballer) != excluded.end()) return 0.0f;
        const int distance = std::abs(footballer.Column() - column);
        const float weight = footballer.IsCentreBack() ? 0.1f : rowWeights[std::min(footballer.Row(), 5)];
        return weight * team.Ability(footballer, type) / static_cast<float>(1 + distance);
    });
}

// Chooses a random outfield player who isn't in `excluded`. Footballers are more likely to be chosen if they
// play further back, close to the attack, or have a high ability of the given type. `column` is the grid
// column of the attack, seen from the attacking team.
FootballerState* Match::ChooseDefender(const TeamState& team, int column, FootballerAbilityType type,
                                       const FootballerGroup& excluded) {
    return ChooseFootballer(team.OutfieldPlayers(), random, [&](const FootballerState& footballer) {
        static constexpr float rowWeights[] = {1, 0.1f, 0.5f, 2, 4, 5};  // row 1 is the attack
        if (std::ranges::find(excluded, &footballer) != excluded.end()) return 0.0f;
        const int columnSeenByAttackers = 6 - footballer.Column();
        const int distance = std::abs(columnSeenByAttackers - column);
        return rowWeights[std::min(footballer.Row(), 5)] * team.Ability(footballer, type) /
               static_cast<float>(1 + distance);
    });
}

// Calculates a footballer's strength in a duel. For each of his skills, a random number decides whether it is
// available. The best available skill increases his strength.
Duelist Match::MakeDuelist(const TeamState& team, FootballerState* footballer, FootballerAbilityType type,
                           float factor, bool mayUseSkill) {
    const float ability = team.Ability(*footballer, type);
    const float form = RandomForm();
    const float power = std::floor(ability * form * factor);
    Duelist duelist{
        .footballer = footballer, .ability = ability, .form = form, .basePower = std::max(1.0f, power)};
    duelist.boostedPower = duelist.basePower;
    if (!mayUseSkill) return duelist;

    const FootballerMaster card = FootballerDatabase::Get(footballer->member->card);
    int bestBonus = 0;
    for (int id : {card.SkillId1, card.SkillId2, card.SkillId3, card.SkillId4}) {
        if (!id || (IsHeaderSkill(id) && !allowsHeader)) continue;
        const auto skill = SkillNormalDatabase::TryGet(id);
        const bool isAvailable = skill && Pick(1, 1000) <= skill->Incidence;
        if (!isAvailable || SkillBonus(*skill, type) <= bestBonus) continue;

        bestBonus = SkillBonus(*skill, type);
        duelist.boostedPower = duelist.basePower + static_cast<float>(bestBonus);
        duelist.skill = id;
    }
    return duelist;
}

Duelist Match::MakeKeeper(const TeamState& team, int cell, float factor, bool mayUseSkill) {
    const float saveFactor = team.KeeperAbility(cell) / team.Ability(*team.Keeper(), Sav);
    Duelist keeper = MakeDuelist(team, team.Keeper(), Sav, saveFactor * factor, mayUseSkill);
    keeper.ability = team.KeeperAbility(cell);
    return keeper;
}

Highlights::Wing Match::ChooseWing() {
    const int roll = Pick(1, 10);
    if (roll <= 3) return Highlights::Left;
    return roll <= 6 ? Highlights::Right : Highlights::Middle;
}

HighlightActionType Match::ChooseAction() {
    const int roll = Pick(1, 100);
    if (roll <= 36) return Action::Dri;
    if (roll <= 72) return Action::Pas;
    return roll <= 86 ? Action::Sho_Blk : Action::Sho_Gk;
}

Attack Match::SimulateAttack(int side, float boost) {
    const TeamState &attackers = teams[side], &defenders = teams[1 - side];
    Attack attack;
    attack.wing = ChooseWing();
    attack.action = ChooseAction();
    // Headers are only possible after crosses.
    allowsHeader = attack.wing != Highlights::Middle && attack.action != Action::Sho_Blk;

    const DuelAbilities abilities = AbilitiesFor(attack.action);
    FootballerState* attacker = ChooseAttacker(attackers, attack.wing, abilities.attack, {});
    attack.partner = ChooseAttacker(attackers, attack.wing, Sho, {attacker});
    attack.starter = ChooseAttacker(attackers, Highlights::Middle, Pas, {attacker, attack.partner});
    FootballerState* defender = ChooseDefender(defenders, attack.wing, abilities.defense, {});

    attack.attacker = MakeDuelist(attackers, attacker, abilities.attack, ballCarrierFactor * boost);
    constexpr bool mayUseSkill = true;
    if (attack.action == Action::Sho_Gk)
        attack.defender = MakeKeeper(defenders, middleOfGoal, keeperOpenPlayFactor / boost, mayUseSkill);
    else
        attack.defender = MakeDuelist(defenders, defender, abilities.defense, 1 / boost, mayUseSkill);
    const bool isWon = attack.attacker.boostedPower > attack.defender.boostedPower;
    attack.duel = isWon ? Duel::Success : Duel::Failure;
    attack.shot = Shot::Failure;

    if (!attack.StartsWithShot()) {
        if (isWon) SimulateShot(attack, side, boost);
        return attack;
    }
    attack.shooter = attack.attacker;
    // The client expects the defender who tried to block the shot, even if it was the goalkeeper who saved
    // it.
    attack.stopper = attack.defender;
    bool isGoal = isWon;
    if (isWon && attack.action == Action::Sho_Blk) {
        const Duelist keeper = MakeKeeperAgainst(attack.shooter, side, boost);
        isGoal = attack.shooter.boostedPower > keeper.boostedPower;
    }
    if (isGoal) attack.shot = Shot::Success;
    return attack;
}

// Simulates the shot after a won dribble or pass. The attacker or his partner shoots.
void Match::SimulateShot(Attack& attack, int side, float boost) {
    const TeamState &attackers = teams[side], &defenders = teams[1 - side];
    // After a dribble in the middle or a pass on the wing, the attacker always shoots himself, because the
    // client has no scenes in which his partner shoots.
    const bool isPass = attack.action == Action::Pas, isOnWing = attack.wing != Highlights::Middle;
    const bool attackerShoots = isPass == isOnWing || Chance(50);
    FootballerState* shooter = attackerShoots ? attack.attacker.footballer : attack.partner;
    attack.shooter = MakeDuelist(attackers, shooter, Sho, boost);
    attack.stopper = MakeKeeperAgainst(attack.shooter, side, boost);
    if (attack.shooter.boostedPower > attack.stopper.boostedPower) attack.shot = Shot::Success;

    // The more defenders there are compared to forwards, the more often a defender can try to block the shot.
    const float surplusDefenders = defenders.DefenderCount() - attackers.ForwardCount();
    if (!Chance(10 + static_cast<int>(15 * surplusDefenders))) return;
    FootballerState* blocker = ChooseDefender(defenders, attack.wing, Blk, {attack.defender.footballer});
    const bool mayUseSkill = attack.shooter.skill > 0;  // skills are only answered with skills
    Duelist block = MakeDuelist(defenders, blocker, Blk, 1 / boost, mayUseSkill);
    if (block.boostedPower < attack.shooter.boostedPower) return;
    attack.stopper = block;
    attack.shot = Shot::Block;
}

// Returns the goalkeeper in a duel with a footballer who shoots from open play.
Duelist Match::MakeKeeperAgainst(const Duelist& shooter, int side, float boost) {
    const bool mayUseSkill = shooter.skill > 0;  // skills are only answered with skills
    return MakeKeeper(teams[1 - side], middleOfGoal, keeperOpenPlayFactor / boost, mayUseSkill);
}

void Match::PlayAttack(int side, std::optional<bool> mustScore) {
    // A team that leads by three or more goals plays below its strength.
    const int surplusLead = std::max(0, Lead(side) - 2);
    float boost = std::pow(0.85f, static_cast<float>(surplusLead));
    // It is easier to attack a team with fewer than four defenders.
    const float missingDefenders = std::max(0.0f, 4 - teams[1 - side].DefenderCount());
    boost *= 1 + 0.03f * missingDefenders;
    Attack attack = SimulateAttack(side, boost);
    while (mustScore && attack.IsGoal() != *mustScore) {
        boost = AdjustBoost(boost, *mustScore);
        attack = SimulateAttack(side, boost);
    }

    AddAttackScene(attack, side);
    AddUsedSkills(attack, side);
    RateFootballers(attack, side);
    if (attack.IsGoal()) AddGoal(side, *attack.shooter.footballer);
}

// Returns the row of m_match_highlight_pickup for a goal. For a first goal, an equaliser or a late goal that
// puts a side ahead, chooses a row with special commentary if there is one.
int Match::PickupWithCommentary(const Highlights::AttackHighlight& highlight, int side) const {
    const Highlights& highlights = Highlights::All();
    const int oldLead = Lead(side);
    const bool isLate = half == 2 && turn >= 8;
    const bool isFirstGoal = teams[0].goals + teams[1].goals == 0;
    if (isLate && oldLead == 0) return highlights.PickupWithCommentary(highlight, Highlights::LateLead);
    if (isFirstGoal) return highlights.PickupWithCommentary(highlight, Highlights::FirstGoal);
    if (oldLead == -1) return highlights.PickupWithCommentary(highlight, Highlights::Equaliser);
    return highlight.pickup;
}

void Match::AddGoal(int side, FootballerState& scorer) {
    teams[side].goals++;
    if (goalsLeft[side]) --*goalsLeft[side];
    scorer.result->shoot_count++;
    scorer.result->scene_count++;
    scorer.stats.goals++;
    scorer.stats.rating += 1.1f;

    FootballerStats& keeper = teams[1 - side].Keeper()->stats;
    keeper.conceded++;
    keeper.rating -= 0.35f;
}

// Chooses the highlight that shows an attack.
const Highlights::AttackHighlight& Match::ChooseHighlight(const Attack& attack, int side) {
    std::optional<bool> isHeader;
    if (attack.shooter.skill) isHeader = IsHeaderSkill(attack.shooter.skill);
    const bool attackerShoots = attack.shooter.footballer == attack.attacker.footballer;
    return Highlights::All().ChooseAttack({.action = attack.action,
                                           .duel = attack.duel,
                                           .shot = attack.shot,
                                           .wing = attack.wing,
                                           .isHomeTeam = side == 0,
                                           .attackerShoots = attackerShoots,
                                           .isHeader = isHeader},
                                          shownHighlights, random);
}

// Adds the scene that shows an attack.
void Match::AddAttackScene(const Attack& attack, int side) {
    const Duelist &attacker = attack.attacker, &defender = attack.defender;
    const Duelist &shooter = attack.shooter, &stopper = attack.stopper;
    const Highlights::AttackHighlight& highlight = ChooseHighlight(attack, side);
    auto scene = std::make_shared<Scene>();
    scene->user_match_status_id = options.id;
    scene->game_progress = half;
    scene->turn = turn;
    scene->is_home_turn = side == 0;
    scene->highlight_pickup_id = attack.IsGoal() ? PickupWithCommentary(highlight, side) : highlight.pickup;

    scene->attacker_footballer_id = attacker.footballer->Id();
    scene->defender_footballer_id = defender.footballer->Id();
    const auto [attackersPower, defendersPower] = ShownPowers(attacker, defender);
    scene->attacker_base_power = attackersPower.base;
    scene->attacker_buff_power = attackersPower.boosted;
    scene->defender_base_power = defendersPower.base;
    scene->defender_buff_power = defendersPower.boosted;
    scene->attacker_skill_id = attacker.skill;
    scene->defender_skill_id = defender.skill;
    scene->keeper_footballer_id = teams[1 - side].Keeper()->Id();

    if (shooter.footballer) {
        scene->shooter_footballer_id = shooter.footballer->Id();
        scene->blocker_footballer_id = stopper.footballer->Id();
        const auto [shootersPower, stoppersPower] = ShownPowers(shooter, stopper);
        scene->shooter_base_power = shootersPower.base;
        scene->shooter_buff_power = shootersPower.boosted;
        scene->keeper_base_power = stoppersPower.base;
        scene->keeper_buff_power = stoppersPower.boosted;
    }
    if (!attack.StartsWithShot()) {
        scene->shooter_skill_id = shooter.skill;
        scene->keeper_skill_id = stopper.skill;
    }
    AssignFootballers(*scene, attack, highlight, side);
    match.key_scenes.push_back(scene);
}

void Match::AddUsedSkills(const Attack& attack, int side) {
    int &attackerSkills = teams[side].skills, &defenderSkills = teams[1 - side].skills;
    attackerSkills += attack.attacker.skill > 0;
    defenderSkills += attack.defender.skill > 0;
    if (attack.StartsWithShot()) return;  // the shot was the duel, whose skills have been counted
    attackerSkills += attack.shooter.skill > 0;
    defenderSkills += attack.stopper.skill > 0;
}

// Assigns footballers to the roles in the scenes of a highlight.
void Match::AssignFootballers(Scene& scene, const Attack& attack,
                              const Highlights::AttackHighlight& highlight, int side) {
    const TeamState &attackers = teams[side], &defenders = teams[1 - side];
    const auto carriers = BallCarriers(attack, highlight);

    FootballerGroup teammates = {carriers[1], PartnerOf(attack, carriers[1]), attack.starter};
    while (teammates.size() < std::size(teammateIds) && teammates.size() < attackers.OutfieldPlayers().size())
        teammates.push_back(ChooseAttacker(attackers, attack.wing, Pas, teammates));
    FootballerGroup opponents;
    FootballerState* stopper = attack.stopper.footballer;
    if (stopper && stopper != defenders.Keeper()) opponents.push_back(stopper);
    while (opponents.size() < std::size(opponentIds) && opponents.size() < defenders.OutfieldPlayers().size())
        opponents.push_back(ChooseDefender(defenders, attack.wing, Cut, opponents));

    const FootballerState* defender = attack.defender.footballer;
    for (int i = 0; i < scenesBeforeShot; i++) {
        const bool isDuel = i == highlight.keyScene - 1 && defender != defenders.Keeper();
        const FootballerState* marker = isDuel ? defender : opponents[(i + 1) % opponents.size()];
        scene.*carrierIds[i] = carriers[i]->Id();
        scene.*markerIds[i] = marker->Id();
    }
    for (std::size_t i = 0; i < teammates.size(); i++) scene.*teammateIds[i] = teammates[i]->Id();
    for (std::size_t i = 0; i < opponents.size(); i++) scene.*opponentIds[i] = opponents[i]->Id();
}

// Updates the ratings and statistics of the footballers in an attack, except those that AddGoal() updates.
void Match::RateFootballers(const Attack& attack, int side) {
    FootballerState &attacker = *attack.attacker.footballer, &defender = *attack.defender.footballer;
    attacker.result->scene_count++;
    defender.result->scene_count++;

    const bool isWon = attack.duel == Duel::Success;
    FootballerStats& winner = isWon ? attacker.stats : defender.stats;
    FootballerStats& loser = isWon ? defender.stats : attacker.stats;
    winner.rating += 0.3f;
    loser.rating -= 0.15f;
    loser.lostDuels++;

    FootballerState* shooter = attack.shooter.footballer;
    if (attack.IsGoal()) {
        FootballerStats& assistant = shooter == &attacker ? attack.partner->stats : attacker.stats;
        assistant.assists++;
        assistant.rating += 0.5f;
    } else if (shooter) {
        shooter->stats.missedChances++;
        shooter->stats.rating -= 0.1f;
        // If the shot got past the defender who tried to block it, the goalkeeper has saved it.
        const bool isSavedAfterBlock = attack.action == Action::Sho_Blk && isWon;
        FootballerState* saver = isSavedAfterBlock ? teams[1 - side].Keeper() : attack.stopper.footballer;
        saver->stats.rating += 0.3f;
    }
}

// Simulates the use of a special skill, which scores or prevents a goal. `isBond` selects skills that need
// several footballers. Returns false if the side has no skill left: each can be used once per match, and only
// while all its footballers are on the pitch.
bool Match::PlaySpecialSkill(int side, SkillType type, bool isBond) {
    static constexpr int attackingType = 1;
    const bool isAttack = type == SkillType::Attacking;
    const int performingSide = isAttack ? side : 1 - side;
    for (const auto& skill : MasterSkillSpecialDatabase::GetAll()) {
        const bool isAttackingSkill = skill.Type == attackingType, isBondSkill = skill.PersonId2 > 0;
        if (isAttackingSkill != isAttack || isBondSkill != isBond) continue;
        const FootballerGroup performers = PerformersOf(skill, teams[performingSide]);
        if (performers.empty()) continue;
        const bool isUnused = usedSpecialSkills.insert({performingSide, skill.Id}).second;
        if (!isUnused) continue;

        AddSpecialScene(side, performingSide, skill.Id, performers);
        teams[performingSide].skills++;
        performers[0]->stats.rating += 0.3f;
        if (isAttack) AddGoal(side, *performers[0]);
        return true;
    }
    return false;
}

// Adds the scene that shows a special skill. `performingSide` is the side that uses the skill.
void Match::AddSpecialScene(int side, int performingSide, int skillId, const FootballerGroup& performers) {
    using P = UserGameSpecialPhase;
    static constexpr int P::*attackerIds[] = {
        &P::attacker_mob_footballer_id1, &P::attacker_mob_footballer_id2, &P::attacker_mob_footballer_id3,
        &P::attacker_mob_footballer_id4, &P::attacker_mob_footballer_id5};
    static constexpr int P::*defenderIds[] = {
        &P::defender_mob_footballer_id1, &P::defender_mob_footballer_id2, &P::defender_mob_footballer_id3,
        &P::defender_mob_footballer_id4, &P::defender_mob_footballer_id5};

    const TeamState &attackers = teams[side], &defenders = teams[1 - side];
    auto scene = MakeRecord(match.special_scenes, side);
    scene->is_home_team_performed = performingSide == 0;
    scene->special_skill_id = skillId;
    scene->skill_id = NormalSkillFor(skillId);
    scene->keeper_id = defenders.Keeper()->Id();

    FootballerGroup shown = performers;
    for (auto id : attackerIds) {
        shown.push_back(ChooseAttacker(attackers, Highlights::Middle, Sho, shown));
        (*scene).*id = shown.back() ? shown.back()->Id() : 0;
    }
    for (auto id : defenderIds) {
        shown.push_back(ChooseDefender(defenders, Highlights::Middle, Blk, shown));
        (*scene).*id = shown.back() ? shown.back()->Id() : 0;
    }
    match.special_scenes.push_back(scene);
}

}  // namespace sample
