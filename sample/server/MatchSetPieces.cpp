#include "sample/server/Match.h"

#include <algorithm>

#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/match/MasterMatchFinalizePhaseHighlightDatabase.h"

namespace sample {

using namespace game;

namespace {

using enum FootballerAbilityType;

constexpr int minFieldPlayers = 7;
constexpr int middleOfGoal = 13, freeKickCell = 23;
// Factors for the goalkeeper's strength against penalties, free kicks and corners.
constexpr float keeperPenaltyFactor = 0.88f, keeperFreeKickFactor = 1.4f, keeperCornerFactor = 1.4f;

}  // namespace

// Simulates a foul and its consequences: a card, an injury, and the free kick or penalty.
bool Match::PlayFoul(int side, MatchEvent event, Goal goal) {
    TeamState &own = sides[side], &other = sides[1 - side];
    bool isKeeper = event == MatchEvent::KeeperRed, maySendOff = other.Field().size() > minFieldPlayers;
    FootballerState* reserveKeeper = isKeeper ? other.ReserveKeeper() : nullptr;
    if (isKeeper && (!reserveKeeper || !maySendOff)) return false;
    bool mustBeBooked = event == MatchEvent::SecondYellow,
         mustNotBeBooked = event == MatchEvent::Red || event == MatchEvent::Yellow;
    FootballerState* fouler =
        isKeeper
            ? other.Keeper()
            : ChooseFootballer(other.Field(), random, [&](const FootballerState& footballer) {
                  int yellowCards = footballer.result->yellow_card_count;
                  if ((mustBeBooked && !yellowCards) || (mustNotBeBooked && yellowCards)) return 0.0f;
                  int row = footballer.cell / 10;
                  return static_cast<float>(
                      (10 + FootballerAbilityDatabase::Get(footballer.member->card).Roughness) * (1 + row));
              });
    bool isInjured = event == MatchEvent::Injury || Chance(6);
    FootballerState* fouled = ChooseFootballer(own.Field(), random, [&](const FootballerState& footballer) {
        if (isInjured && own.Replacements(footballer).empty()) return 0.0f;
        return 110.0f -
               static_cast<float>(
                   isInjured ? FootballerAbilityDatabase::Get(footballer.member->card).Toughness : 0);
    });
    if (!fouler || !fouled) return false;

    int yellowCards = fouler->result->yellow_card_count, roll = Pick(1, 100);
    enum {
        None,
        Yellow,
        Red
    } card = isKeeper || event == MatchEvent::Red          ? Red
             : mustBeBooked || event == MatchEvent::Yellow ? Yellow
             : roll <= 4 && !yellowCards                   ? Red
             : roll <= (yellowCards ? 15 : 45)             ? Yellow
                                                           : None;
    bool isSentOff = card == Red || (card == Yellow && yellowCards);
    if (isSentOff && !maySendOff) {
        card = None;
        isSentOff = false;
    }

    auto phase = std::make_shared<UserGameAccidentPhase>();
    phase->foul_footballer_id = fouler->Id();
    phase->injured_footballer_id = fouled->Id();
    phase->intcard_type = isSentOff ? Red : card;
    phase->is_workout = isSentOff;
    phase->is_injured = isInjured;
    bool isPenalty = event == MatchEvent::Penalty || isKeeper;
    std::vector<int> highlights = Highlights::All().Fouls(isInjured, phase->intcard_type);
    std::erase_if(highlights,
                  [&](int highlight) { return Highlights::All().IsInPenaltyArea(highlight) != isPenalty; });
    phase->foul_highlight_id = Highlights::Draw(highlights, shownHighlights, random);

    fouler->result->foul_count++;
    fouler->stats.rating -= 0.2f;
    if (card == Yellow) fouler->result->yellow_card_count++;
    if (card) {
        fouler->stats.cards++;
        fouler->stats.rating -= 0.3f;
    }
    if (isSentOff) {
        fouler->result->is_red_card = 1;
        fouler->stats.rating -= 1.5f;
        if (isKeeper) {
            FootballerState* out = ChooseAttacker(other, Highlights::Middle, Sho, {});
            phase->changed_in_keeper_id = reserveKeeper->Id();
            phase->changed_out_footballer_id = out->Id();
            other.ChangeKeeper(*reserveKeeper, *out);
        } else {
            other.LeaveField(*fouler);
        }
    }
    FootballerState* shooter = own.Find(isPenalty ? own.Side().penalties : own.Side().free_kicks);
    if (!shooter || shooter == fouled) shooter = ChooseAttacker(own, Highlights::Middle, Sho, {fouled});
    PlaySetPiece(*phase, side, isPenalty ? Highlights::Penalty : Highlights::FreeKick, *shooter, goal);
    match.accident_scenes.push_back(phase);
    if (!isInjured) return true;
    fouled->result->is_injured = 1;
    Substitute(side, *fouled, ChooseReplacement(own, *fouled));
    return true;
}

// Simulates a corner after a shot that the goalkeeper has deflected. Any outfield player except the corner
// taker can shoot next.
bool Match::PlayCorner(int side, Goal goal) {
    const TeamState& own = sides[side];
    auto phase = std::make_shared<UserGameAccidentPhase>();
    phase->foul_highlight_id = Highlights::Draw(Highlights::All().DeflectedShots(), shownHighlights, random);
    FootballerState* shooter = ChooseAttacker(own, Highlights::Middle, Sho, {own.Find(own.Side().corners)});
    PlaySetPiece(*phase, side, Highlights::Corner, *shooter, goal);
    match.accident_scenes.push_back(phase);
    return true;
}

void Match::PlaySetPiece(UserGameAccidentPhase& phase, int side, Highlights::SetPiece type,
                         FootballerState& shooter, Goal goal) {
    TeamState &own = sides[side], &other = sides[1 - side];
    float advantage = type == Highlights::Penalty  ? keeperPenaltyFactor
                      : type == Highlights::Corner ? keeperCornerFactor
                                                   : keeperFreeKickFactor;
    int cell = type == Highlights::FreeKick ? freeKickCell : middleOfGoal;
    Duelist shot, save;
    bool isGoal = false;
    float boost = 1;
    do {
        shot = MakeDuelist(own, &shooter, Sho, boost, false);
        save = MakeKeeper(other, cell, advantage / boost, false);
        isGoal = shot.boostedPower >= save.boostedPower;
        if (goal) boost *= *goal ? 1.01f : 1 / 1.01f;
    } while (goal && isGoal != *goal);
    phase.id = static_cast<int>(match.accident_scenes.size()) + 1;
    phase.match_id = options.id;
    phase.game_progress = half;
    phase.turn = turn;
    phase.is_home = side == 0;
    phase.set_play_type = type;
    phase.shooter_id = shooter.Id();
    phase.keeper_id = other.Keeper()->Id();
    phase.shooter_base_power = phase.shooter_buff_power = shot.basePower;
    phase.keeper_base_power = phase.keeper_buff_power = save.basePower;
    phase.freekick_highlight_id =
        Highlights::Draw(Highlights::All().SetPieces(type, isGoal), shownHighlights, random);
    if (isGoal)
        Score(side, shooter);
    else {
        shooter.stats.missedChances++;
        other.Keeper()->stats.rating += 0.3f;
    }
}

// Simulates the additional attack that decides a tied cup match. It always ends with a goal.
void Match::PlayDecidingAttack() {
    int side = ChooseAttackingSide();
    if (options.overrides.home_goals && *options.overrides.home_goals != *options.overrides.away_goals)
        side = *options.overrides.home_goals > *options.overrides.away_goals ? 0 : 1;
    goalsLeft[side].reset();
    TeamState &own = sides[side], &other = sides[1 - side];
    FootballerState* shooter = ChooseAttacker(own, Highlights::Middle, Sho, {});
    auto rows = MasterMatchFinalizePhaseHighlightDatabase::GetAll();
    auto phase = std::make_shared<UserGameFinalizePhase>();
    phase->id = 1;
    phase->user_match_status_id = options.id;
    phase->game_progress = 3;
    phase->turn = 1;
    phase->is_home = side == 0;
    phase->shooter_id = shooter->Id();
    phase->keeper_id = other.Keeper()->Id();
    phase->highlight_id = PickOne(rows).Id;
    using P = UserGameFinalizePhase;
    static constexpr std::pair<int P::*, int P::*> ids[] = {
        {&P::attacker_mob_footballer_id1, &P::defender_mob_footballer_id1},
        {&P::attacker_mob_footballer_id2, &P::defender_mob_footballer_id2},
        {&P::attacker_mob_footballer_id3, &P::defender_mob_footballer_id3},
        {&P::attacker_mob_footballer_id4, &P::defender_mob_footballer_id4},
        {&P::attacker_mob_footballer_id5, &P::defender_mob_footballer_id5}};
    FootballerGroup attackers = {shooter}, defenders;
    for (auto [attacker, defender] : ids) {
        attackers.push_back(ChooseAttacker(own, Highlights::Middle, Pas, attackers));
        defenders.push_back(ChooseDefender(other, Highlights::Middle, Blk, defenders));
        (*phase).*attacker = attackers.back()->Id();
        (*phase).*defender = defenders.back()->Id();
    }
    match.finalize_scene = phase;
    Score(side, *shooter);
    half = 3;
    FinishHalf();
}

}  // namespace sample
