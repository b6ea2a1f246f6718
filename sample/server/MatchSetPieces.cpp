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
float KeeperFactor(Highlights::SetPiece type) {
    switch (type) {
        case Highlights::Penalty:
            return 0.88f;
        case Highlights::FreeKick:
            return 1.4f;
        case Highlights::Corner:
            return 1.6f;
    }
    return 1;
}

// Returns the ability that decides a footballer's shot. After a corner, the ball is in the air, so defenders
// who are good at blocking are also dangerous.
FootballerAbilityType AbilityForShot(Highlights::SetPiece type, const TeamState& team,
                                     const FootballerState& shooter) {
    if (type != Highlights::Corner) return Sho;
    return team.Ability(shooter, Blk) > team.Ability(shooter, Sho) ? Blk : Sho;
}

}  // namespace

// Chooses the footballer who commits a foul. Defenders and rough footballers are more likely. The requested
// card can depend on whether he has been booked before.
FootballerState* Match::ChooseFouler(const TeamState& team, MatchEvent event) {
    if (event == MatchEvent::KeeperRed) return team.Keeper();

    const bool mustBeBooked = event == MatchEvent::SecondYellow;
    const bool mustNotBeBooked = event == MatchEvent::Red || event == MatchEvent::Yellow;
    return ChooseFootballer(team.OutfieldPlayers(), random, [&](const FootballerState& footballer) {
        const bool isBooked = footballer.result->yellow_card_count > 0;
        if ((mustBeBooked && !isBooked) || (mustNotBeBooked && isBooked)) return 0.0f;
        const int roughness = FootballerAbilityDatabase::Get(footballer.member->card).Roughness;
        return static_cast<float>((10 + roughness) * (1 + footballer.Row()));
    });
}

// Tough footballers are less likely to get injured. An injured footballer must be replaced.
FootballerState* Match::ChooseFouledFootballer(const TeamState& team, bool isInjured) {
    constexpr float baseLikelihood = 110;
    return ChooseFootballer(team.OutfieldPlayers(), random, [&](const FootballerState& footballer) {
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

// Returns the squad's penalty or free-kick taker. If he isn't on the pitch or has just been fouled, chooses
// somebody else.
FootballerState& Match::ChooseSetPieceTaker(const TeamState& team, bool isPenalty, FootballerState& fouled) {
    const int takerId = isPenalty ? team.Side().penalties : team.Side().free_kicks;
    FootballerState* taker = team.FindOutfieldPlayer(takerId);
    if (!taker || taker == &fouled) taker = ChooseAttacker(team, Highlights::Middle, Sho, {&fouled});
    return *taker;
}

// Sends a footballer off. If he is the goalkeeper, the reserve goalkeeper replaces an outfield player.
void Match::SendOff(TeamState& team, FootballerState& footballer, UserGameAccidentPhase& scene) {
    footballer.result->is_red_card = 1;
    footballer.stats.rating -= 1.5f;
    if (&footballer != team.Keeper()) {
        team.LeavePitch(footballer);
        return;
    }

    FootballerState& reserveKeeper = *team.ReserveKeeper();
    FootballerState& out = *ChooseAttacker(team, Highlights::Middle, Sho, {});
    scene.changed_in_keeper_id = reserveKeeper.Id();
    scene.changed_out_footballer_id = out.Id();
    team.ReplaceSentOffKeeper(reserveKeeper, out);
}

int Match::ChooseFoulHighlight(bool isInjured, int card, bool isPenalty) {
    std::vector<int> highlights = Highlights::All().Fouls(isInjured, card);
    std::erase_if(highlights,
                  [&](int highlight) { return Highlights::All().IsInPenaltyArea(highlight) != isPenalty; });
    return Highlights::ChooseRarest(highlights, shownHighlights, random);
}

void Match::AddFoulToStatistics(FootballerState& fouler, Card card) {
    fouler.result->foul_count++;
    fouler.stats.rating -= 0.2f;
    if (card == NoCard) return;

    if (card == YellowCard) fouler.result->yellow_card_count++;
    fouler.stats.bookings++;
    fouler.stats.rating -= 0.3f;
}

// Simulates a foul and its consequences: a card, an injury, and the free kick or penalty.
bool Match::PlayFoul(int side, MatchEvent event, std::optional<bool> mustScore) {
    TeamState &attackers = teams[side], &defenders = teams[1 - side];
    const bool maySendOff = defenders.OutfieldPlayers().size() > minFieldPlayers;
    const bool isKeeperFoul = event == MatchEvent::KeeperRed;
    if (isKeeperFoul && (!maySendOff || !defenders.ReserveKeeper())) return false;

    FootballerState* fouler = ChooseFouler(defenders, event);
    const bool isInjured = event == MatchEvent::Injury || Chance(6);
    FootballerState* fouled = ChooseFouledFootballer(attackers, isInjured);
    if (!fouler || !fouled) return false;

    Card card = ChooseCard(event, *fouler);
    const bool isSecondYellow = card == YellowCard && fouler->result->yellow_card_count > 0;
    bool isSentOff = card == RedCard || isSecondYellow;
    if (isSentOff && !maySendOff) {
        card = NoCard;
        isSentOff = false;
    }

    const bool isPenalty = event == MatchEvent::Penalty || isKeeperFoul;
    auto scene = MakeRecord(match.accident_scenes, side);
    scene->foul_footballer_id = fouler->Id();
    scene->injured_footballer_id = fouled->Id();
    scene->intcard_type = isSentOff ? RedCard : card;
    scene->is_workout = isSentOff;
    scene->is_injured = isInjured;
    scene->foul_highlight_id = ChooseFoulHighlight(isInjured, scene->intcard_type, isPenalty);
    AddFoulToStatistics(*fouler, card);
    if (isSentOff) SendOff(defenders, *fouler, *scene);

    const auto setPiece = isPenalty ? Highlights::Penalty : Highlights::FreeKick;
    FootballerState& shooter = ChooseSetPieceTaker(attackers, isPenalty, *fouled);
    PlaySetPiece(*scene, side, setPiece, shooter, mustScore);
    match.accident_scenes.push_back(scene);

    if (isInjured) {
        fouled->result->is_injured = 1;
        Substitute(side, *fouled, ChooseReplacement(attackers, *fouled));
    }
    return true;
}

// Chooses the footballer who shoots after a corner: usually an attacker or a centre-back, because these go up
// for corners.
FootballerState& Match::ChooseCornerShooter(const TeamState& team) {
    const FootballerState* cornerTaker = team.FindOutfieldPlayer(team.Side().corners);
    return *ChooseFootballer(team.OutfieldPlayers(), random, [&](const FootballerState& footballer) {
        if (&footballer == cornerTaker) return 0.0f;
        const bool isAttacker = footballer.Row() <= attackingMidfieldRow;
        return isAttacker || footballer.IsCentreBack() ? 5.0f : 1.0f;
    });
}

// Simulates a corner after a shot that the goalkeeper has deflected.
bool Match::PlayCorner(int side, std::optional<bool> mustScore) {
    const TeamState& attackers = teams[side];
    auto scene = MakeRecord(match.accident_scenes, side);
    FootballerState& shooter = ChooseCornerShooter(attackers);
    PlaySetPiece(*scene, side, Highlights::Corner, shooter, mustScore);

    // The client shows the same footballer in the shot that leads to this corner. A defender is only in front
    // of the goal if that shot follows an earlier corner.
    const bool isAfterCorner = shooter.Row() == defenceRow;
    const std::vector<int>& deflectedShots =
        Highlights::All().DeflectedShots(scene->freekick_highlight_id, isAfterCorner);
    scene->foul_highlight_id = Highlights::ChooseRarest(deflectedShots, shownHighlights, random);
    match.accident_scenes.push_back(scene);
    return true;
}

// Simulates the shot of a set piece, or after a corner, and adds it to `scene`.
void Match::PlaySetPiece(UserGameAccidentPhase& scene, int side, Highlights::SetPiece type,
                         FootballerState& shooter, std::optional<bool> mustScore) {
    const TeamState &attackers = teams[side], &defenders = teams[1 - side];
    const int cell = type == Highlights::FreeKick ? freeKickCell : middleOfGoal;
    const FootballerAbilityType ability = AbilityForShot(type, attackers, shooter);
    Duelist shot, save;
    bool isGoal = false, hasRequiredResult = false;
    float boost = 1;
    constexpr bool mayUseSkill = false;
    while (!hasRequiredResult) {
        shot = MakeDuelist(attackers, &shooter, ability, boost, mayUseSkill);
        save = MakeKeeper(defenders, cell, KeeperFactor(type) / boost, mayUseSkill);
        isGoal = shot.boostedPower >= save.boostedPower;
        hasRequiredResult = !mustScore || isGoal == *mustScore;
        if (!hasRequiredResult) boost = AdjustBoost(boost, *mustScore);
    }

    scene.set_play_type = type;
    scene.shooter_id = shooter.Id();
    scene.keeper_id = defenders.Keeper()->Id();
    scene.shooter_base_power = scene.shooter_buff_power = shot.basePower;
    scene.keeper_base_power = scene.keeper_buff_power = save.basePower;
    scene.freekick_highlight_id =
        Highlights::ChooseRarest(Highlights::All().SetPieces(type, isGoal), shownHighlights, random);

    if (isGoal) {
        AddGoal(side, shooter);
    } else {
        if (type == Highlights::Penalty) shooter.stats.missedPenalties++;
        defenders.Keeper()->stats.rating += 0.3f;
    }
}

// Simulates the additional attack that decides a tied cup match. It always ends with a goal.
void Match::PlayDecidingAttack() {
    half = 3;
    UpdatePossession();
    int side = ChooseAttackingSide();
    const auto homeGoals = options.overrides.home_goals, awayGoals = options.overrides.away_goals;
    if (homeGoals && *homeGoals != *awayGoals) side = *homeGoals > *awayGoals ? 0 : 1;

    FootballerState* shooter = ChooseAttacker(teams[side], Highlights::Middle, Sho, {});
    match.finalize_scene = MakeDecidingScene(side, *shooter);
    goalsLeft[side].reset();  // the goal is additional to the requested ones
    AddGoal(side, *shooter);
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

    const TeamState &attackingTeam = teams[side], &defendingTeam = teams[1 - side];
    auto scene = std::make_shared<UserGameFinalizePhase>();
    scene->id = 1;
    scene->user_match_status_id = options.id;
    scene->game_progress = half;
    scene->turn = 1;
    scene->is_home = side == 0;
    scene->shooter_id = shooter.Id();
    scene->keeper_id = defendingTeam.Keeper()->Id();
    scene->highlight_id = PickOne(MasterMatchFinalizePhaseHighlightDatabase::GetAll()).Id;

    FootballerGroup attackers = {&shooter}, defenders;
    for (auto [attackerId, defenderId] : ids) {
        attackers.push_back(ChooseAttacker(attackingTeam, Highlights::Middle, Pas, attackers));
        defenders.push_back(ChooseDefender(defendingTeam, Highlights::Middle, Blk, defenders));
        (*scene).*attackerId = attackers.back()->Id();
        (*scene).*defenderId = defenders.back()->Id();
    }
    return scene;
}

}  // namespace sample
