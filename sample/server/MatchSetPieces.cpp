#include "sample/server/Match.h"

#include <algorithm>

#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/match/MasterMatchFinalizePhaseHighlightDatabase.h"

namespace sample {

using namespace game;

namespace {

using enum FootballerAbilityType;

constexpr int minFieldPlayers = 7;
constexpr int freeKickCell = 23;

// Returns the factor for the goalkeeper's strength against a set piece.
float KeeperFactor(Highlights::SetPiece type) { return type == Highlights::Penalty ? 0.88f : 1.4f; }

}  // namespace

// Chooses the footballer who commits a foul. Defenders and rough footballers are more likely. The requested
// card can depend on whether he has been booked before.
FootballerState* Match::ChooseFouler(const TeamState& team, MatchEvent event) {
    if (event == MatchEvent::KeeperRed) return team.Keeper();

    const bool mustBeBooked = event == MatchEvent::SecondYellow;
    const bool mustNotBeBooked = event == MatchEvent::Red || event == MatchEvent::Yellow;
    return ChooseFootballer(team.Field(), random, [&](const FootballerState& footballer) {
        const bool isBooked = footballer.result->yellow_card_count > 0;
        if ((mustBeBooked && !isBooked) || (mustNotBeBooked && isBooked)) return 0.0f;
        const int roughness = FootballerAbilityDatabase::Get(footballer.member->card).Roughness;
        return static_cast<float>((10 + roughness) * (1 + footballer.Row()));
    });
}

// Tough footballers are less likely to get injured. An injured footballer must be replaced.
FootballerState* Match::ChooseFouledFootballer(const TeamState& team, bool isInjured) {
    constexpr float baseLikelihood = 110;
    return ChooseFootballer(team.Field(), random, [&](const FootballerState& footballer) {
        if (!isInjured) return baseLikelihood;
        if (team.Replacements(footballer).empty()) return 0.0f;
        const int toughness = FootballerAbilityDatabase::Get(footballer.member->card).Toughness;
        return baseLikelihood - static_cast<float>(toughness);
    });
}

Match::Card Match::ChooseCard(MatchEvent event, const FootballerState& fouler) {
    const int roll = Pick(1, 100);
    if (event == MatchEvent::Red || event == MatchEvent::KeeperRed) return RedCard;
    if (event == MatchEvent::Yellow || event == MatchEvent::SecondYellow) return YellowCard;

    // Footballers who have been booked are more careful.
    const bool isBooked = fouler.result->yellow_card_count > 0;
    if (!isBooked && roll <= 4) return RedCard;
    return roll <= (isBooked ? 15 : 45) ? YellowCard : NoCard;
}

// Sends a footballer off. If he is the goalkeeper, the reserve goalkeeper replaces an outfield player.
void Match::SendOff(TeamState& team, FootballerState& footballer, UserGameAccidentPhase& phase) {
    footballer.result->is_red_card = 1;
    footballer.stats.rating -= 1.5f;
    if (&footballer != team.Keeper()) {
        team.LeaveField(footballer);
        return;
    }

    FootballerState& reserveKeeper = *team.ReserveKeeper();
    FootballerState& out = *ChooseAttacker(team, Highlights::Middle, Sho, {});
    phase.changed_in_keeper_id = reserveKeeper.Id();
    phase.changed_out_footballer_id = out.Id();
    team.ChangeKeeper(reserveKeeper, out);
}

int Match::DrawFoulHighlight(bool isInjured, int card, bool isPenalty) {
    std::vector<int> highlights = Highlights::All().Fouls(isInjured, card);
    std::erase_if(highlights,
                  [&](int highlight) { return Highlights::All().IsInPenaltyArea(highlight) != isPenalty; });
    return Highlights::Draw(highlights, shownHighlights, random);
}

void Match::CountFoul(FootballerState& fouler, Card card) {
    fouler.result->foul_count++;
    fouler.stats.rating -= 0.2f;
    if (card == NoCard) return;

    if (card == YellowCard) fouler.result->yellow_card_count++;
    fouler.stats.cards++;
    fouler.stats.rating -= 0.3f;
}

// Simulates a foul and its consequences: a card, an injury, and the free kick or penalty.
bool Match::PlayFoul(int side, MatchEvent event, Goal goal) {
    TeamState &own = sides[side], &other = sides[1 - side];
    const bool maySendOff = other.Field().size() > minFieldPlayers;
    const bool isKeeperFoul = event == MatchEvent::KeeperRed;
    if (isKeeperFoul && (!maySendOff || !other.ReserveKeeper())) return false;

    FootballerState* fouler = ChooseFouler(other, event);
    const bool isInjured = event == MatchEvent::Injury || Chance(6);
    FootballerState* fouled = ChooseFouledFootballer(own, isInjured);
    if (!fouler || !fouled) return false;

    Card card = ChooseCard(event, *fouler);
    const bool isSecondYellow = card == YellowCard && fouler->result->yellow_card_count > 0;
    bool isSentOff = card == RedCard || isSecondYellow;
    if (isSentOff && !maySendOff) {
        card = NoCard;
        isSentOff = false;
    }

    const bool isPenalty = event == MatchEvent::Penalty || isKeeperFoul;
    auto phase = MakeRecord(match.accident_scenes, side);
    phase->foul_footballer_id = fouler->Id();
    phase->injured_footballer_id = fouled->Id();
    phase->intcard_type = isSentOff ? RedCard : card;
    phase->is_workout = isSentOff;
    phase->is_injured = isInjured;
    phase->foul_highlight_id = DrawFoulHighlight(isInjured, phase->intcard_type, isPenalty);
    CountFoul(*fouler, card);
    if (isSentOff) SendOff(other, *fouler, *phase);

    FootballerState* shooter = own.Find(isPenalty ? own.Side().penalties : own.Side().free_kicks);
    if (!shooter || shooter == fouled) shooter = ChooseAttacker(own, Highlights::Middle, Sho, {fouled});
    PlaySetPiece(*phase, side, isPenalty ? Highlights::Penalty : Highlights::FreeKick, *shooter, goal);
    match.accident_scenes.push_back(phase);

    if (isInjured) {
        fouled->result->is_injured = 1;
        Substitute(side, *fouled, ChooseReplacement(own, *fouled));
    }
    return true;
}

// Simulates a corner after a shot that the goalkeeper has deflected. Any outfield player except the corner
// taker can shoot next.
bool Match::PlayCorner(int side, Goal goal) {
    const TeamState& own = sides[side];
    auto phase = MakeRecord(match.accident_scenes, side);
    phase->foul_highlight_id = Highlights::Draw(Highlights::All().DeflectedShots(), shownHighlights, random);
    FootballerState* shooter = ChooseAttacker(own, Highlights::Middle, Sho, {own.Find(own.Side().corners)});
    PlaySetPiece(*phase, side, Highlights::Corner, *shooter, goal);
    match.accident_scenes.push_back(phase);
    return true;
}

void Match::PlaySetPiece(UserGameAccidentPhase& phase, int side, Highlights::SetPiece type,
                         FootballerState& shooter, Goal goal) {
    const TeamState &own = sides[side], &other = sides[1 - side];
    const int cell = type == Highlights::FreeKick ? freeKickCell : middleOfGoal;
    Duelist shot, save;
    bool isGoal = false, hasRequiredResult = false;
    float boost = 1;
    while (!hasRequiredResult) {
        shot = MakeDuelist(own, &shooter, Sho, boost, false);
        save = MakeKeeper(other, cell, KeeperFactor(type) / boost, false);
        isGoal = shot.boostedPower >= save.boostedPower;
        hasRequiredResult = !goal || isGoal == *goal;
        if (!hasRequiredResult) boost = AdjustBoost(boost, *goal);
    }

    phase.set_play_type = type;
    phase.shooter_id = shooter.Id();
    phase.keeper_id = other.Keeper()->Id();
    phase.shooter_base_power = phase.shooter_buff_power = shot.basePower;
    phase.keeper_base_power = phase.keeper_buff_power = save.basePower;
    phase.freekick_highlight_id =
        Highlights::Draw(Highlights::All().SetPieces(type, isGoal), shownHighlights, random);

    if (isGoal) {
        Score(side, shooter);
    } else {
        shooter.stats.missedChances++;
        other.Keeper()->stats.rating += 0.3f;
    }
}

// Simulates the additional attack that decides a tied cup match. It always ends with a goal.
void Match::PlayDecidingAttack() {
    half = 3;
    UpdatePossession();
    int side = ChooseAttackingSide();
    const auto homeGoals = options.overrides.home_goals, awayGoals = options.overrides.away_goals;
    if (homeGoals && *homeGoals != *awayGoals) side = *homeGoals > *awayGoals ? 0 : 1;

    FootballerState* shooter = ChooseAttacker(sides[side], Highlights::Middle, Sho, {});
    match.finalize_scene = MakeDecidingScene(side, *shooter);
    goalsLeft[side].reset();  // the goal is additional to the requested ones
    Score(side, *shooter);
    FinishHalf();
}

std::shared_ptr<UserGameFinalizePhase> Match::MakeDecidingScene(int side, FootballerState& shooter) {
    using P = UserGameFinalizePhase;
    static constexpr std::pair<int P::*, int P::*> ids[] = {
        {&P::attacker_mob_footballer_id1, &P::defender_mob_footballer_id1},
        {&P::attacker_mob_footballer_id2, &P::defender_mob_footballer_id2},
        {&P::attacker_mob_footballer_id3, &P::defender_mob_footballer_id3},
        {&P::attacker_mob_footballer_id4, &P::defender_mob_footballer_id4},
        {&P::attacker_mob_footballer_id5, &P::defender_mob_footballer_id5}};

    const TeamState &own = sides[side], &other = sides[1 - side];
    auto scene = std::make_shared<UserGameFinalizePhase>();
    scene->id = 1;
    scene->user_match_status_id = options.id;
    scene->game_progress = half;
    scene->turn = 1;
    scene->is_home = side == 0;
    scene->shooter_id = shooter.Id();
    scene->keeper_id = other.Keeper()->Id();
    scene->highlight_id = PickOne(MasterMatchFinalizePhaseHighlightDatabase::GetAll()).Id;

    FootballerGroup attackers = {&shooter}, defenders;
    for (auto [attackerId, defenderId] : ids) {
        attackers.push_back(ChooseAttacker(own, Highlights::Middle, Pas, attackers));
        defenders.push_back(ChooseDefender(other, Highlights::Middle, Blk, defenders));
        (*scene).*attackerId = attackers.back()->Id();
        (*scene).*defenderId = defenders.back()->Id();
    }
    return scene;
}

}  // namespace sample
