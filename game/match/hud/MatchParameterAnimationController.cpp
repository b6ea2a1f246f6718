/*
 * Runs both sides of the duel panel. Play derives one ability per side from the action type and
 * the turn, compares the two to pick each side's clip, and records which panels it opened. The
 * methods that hide or close act only on those panels. IsPlaying keeps a duel from being closed
 * twice, and playCount lets a delayed close notice that a newer duel has begun.
 */
#include "game/match/hud/MatchParameterAnimationController.h"

#include "engine/core/Register.h"

namespace game {

using Controller = MatchParameterAnimationController;
using Ability = MatchParameterView::Ability;

namespace {

// The abilities that are compared in a duel.
struct Duel {
    FootballerAbilityType attack, defense;
};

Duel DuelOf(HighlightActionType type) {
    using enum FootballerAbilityType;
    switch (type) {
        case HighlightActionType::Dri:
            return {Dri, Tkl};
        case HighlightActionType::Pas:
            return {Pas, Cut};
        case HighlightActionType::Sho_Blk:
            return {Sho, Blk};
        case HighlightActionType::Sho_Gk:
            return {Sho, Gk};
        case HighlightActionType::None:
            break;
    }
    return {None, None};  // also for duel types that this version of the client doesn't know
}

}  // namespace

void Controller::OnCreated() {
    HomeView->Object()->SetActive(false);
    AwayView->Object()->SetActive(false);
}

// Shots read the shooter and blocker values of the turn, other types the offense and defense
// values. For example, Sho_Gk with isAttacking false gives Gk with the blocker values. An unknown
// type still carries the offense or defense values, but under the type None.
Ability Controller::AbilityOf(const MatchTurnData& turn, HighlightActionType type, bool isAttacking) {
    const Duel duel = DuelOf(type);
    const bool isShot = type == HighlightActionType::Sho_Blk || type == HighlightActionType::Sho_Gk;
    if (isShot && isAttacking) return {duel.attack, turn.ShooterBaseParameter, turn.ShooterBuffParameter};
    if (isShot) return {duel.defense, turn.BlockerBaseParameter, turn.BlockerBuffParameter};
    if (isAttacking) return {duel.attack, turn.OffenseBaseParameter, turn.OffenseBuffParameter};
    return {duel.defense, turn.DefenseBaseParameter, turn.DefenseBuffParameter};
}

std::string Controller::ClipOf(bool isHome, Ability ability, Ability opposingAbility, bool isNameOnly) {
    const bool isBuffed = ability.buffValue > ability.value;
    // Compares the values including skills. If home rises from 80 to 95 and away stays at 90, the
    // clips are MatchParameterHomeBuffWin and MatchParameterAwayLose. With isNameOnly both sides
    // get a Lose clip.
    const bool isWinner = ability.buffValue > opposingAbility.buffValue && !isNameOnly;

    std::string name = "MatchParameter";
    name += isHome ? "Home" : "Away";
    if (isBuffed) name += "Buff";
    name += isWinner ? "Win" : "Lose";
    return name;
}

void Controller::Play(const Info* homeFootballer, const Info* awayFootballer, const MatchTurnData* turnData,
                      bool isHomeAttack, HighlightActionType type, bool isNameOnly) {
    // Used if turnData is null. It is static, so it is built once and the reference to it stays
    // valid.
    static const MatchTurnData noTurn;
    const MatchTurnData& turn = turnData ? *turnData : noTurn;
    const Ability home = AbilityOf(turn, type, isHomeAttack);
    const Ability away = AbilityOf(turn, type, !isHomeAttack);

    // Overwritten by each call, so a panel left open by an earlier duel is no longer closed from
    // here if its footballer is null this time.
    IsHomeAnimationPlay = homeFootballer != nullptr;
    IsAwayAnimationPlay = awayFootballer != nullptr;
    // The light rays behind the attacker belong to duels. A special skill is performed without an opponent.
    const bool isDuel = !turn.IsSpecialTurn;
    if (homeFootballer) {
        HomeView->Initialze(*homeFootballer, home, isDuel && isHomeAttack, isNameOnly);
        HomeView->Play(ClipOf(true, home, away, isNameOnly));
    }
    if (awayFootballer) {
        AwayView->Initialze(*awayFootballer, away, isDuel && !isHomeAttack, isNameOnly);
        AwayView->Play(ClipOf(false, away, home, isNameOnly));
    }

    IsPlaying = true;
    // Makes delayed closes that were started for earlier duels do nothing.
    ++playCount;
}

void Controller::ParameterOff() {
    if (IsHomeAnimationPlay) HomeView->ParmeterOff();
    if (IsAwayAnimationPlay) AwayView->ParmeterOff();
}

void Controller::FinishPlay(bool isSpecialSkill) {
    if (!IsPlaying) return;
    IsPlaying = false;
    const std::string name = isSpecialSkill ? "MatchParameterSpecialFinish" : "MatchParameterFinish";
    if (IsHomeAnimationPlay) HomeView->Play(name + "Home");
    if (IsAwayAnimationPlay) AwayView->Play(name + "Away");
}

engine::Routine Controller::OnNameErasePlay() {
    // Remembered before the wait: if it was 3 and Play has since made it 4, the newer duel stays
    // open. FinishPlay itself checks whether the panels are still open.
    const int duelNumber = playCount;
    co_await engine::Seconds(EraseAnimationWaitTime);
    if (duelNumber == playCount) FinishPlay(false);
}

// Closes the duel panels after a delay, unless another duel has started in the meantime.
engine::Routine Controller::ErasePlay() {
    const int duelNumber = playCount;
    co_await engine::Seconds(EraseAnimationWaitTime);
    const bool isStillOpen = IsPlaying && duelNumber == playCount;
    if (!isStillOpen) co_return;

    // Keeps a later FinishPlay from playing a second closing clip over this one.
    IsPlaying = false;
    if (IsHomeAnimationPlay) HomeView->Play("MatchParameterHomeErase");
    if (IsAwayAnimationPlay) AwayView->Play("MatchParameterAwayErase");
}

REGISTER_COMPONENT(MatchParameterAnimationController)

}  // namespace game
