#include "game/match/hud/MatchParameterAnimationController.h"

#include "engine/core/Register.h"

namespace game {

using Controller = MatchParameterAnimationController;
using Ability = MatchParameterView::Ability;

void Controller::OnCreated() {
    HomeView->Object()->SetActive(false);
    AwayView->Object()->SetActive(false);
}

Ability Controller::AbilityOf(const MatchTurnData& turn, HighlightActionType type, bool isAttacking) {
    using enum FootballerAbilityType;
    struct Duel {
        FootballerAbilityType attack, defense;
    };
    static constexpr Duel duels[] = {{None, None}, {Dri, Tkl}, {Pas, Cut}, {Sho, Blk}, {Sho, Gk}};
    const auto row = static_cast<std::size_t>(type);
    // Duel types that this version of the client doesn't know are displayed without ability names.
    const Duel& duel = duels[row < std::size(duels) ? row : 0];
    bool isShot = type == HighlightActionType::Sho_Blk || type == HighlightActionType::Sho_Gk;
    if (isAttacking)
        return {duel.attack, isShot ? turn.ShooterBaseParameter : turn.OffenseBaseParameter,
                isShot ? turn.ShooterBuffParameter : turn.OffenseBuffParameter};
    return {duel.defense, isShot ? turn.BlockerBaseParameter : turn.DefenseBaseParameter,
            isShot ? turn.BlockerBuffParameter : turn.DefenseBuffParameter};
}

std::string Controller::ClipOf(bool isHome, Ability own, Ability opponent, bool isNameOnly) {
    bool isBuffed = own.buffValue > own.value;
    bool isWinner = own.buffValue > opponent.buffValue && !isNameOnly;
    return std::string("MatchParameter") + (isHome ? "Home" : "Away") + (isBuffed ? "Buff" : "") +
           (isWinner ? "Win" : "Lose");
}

void Controller::Play(const Info* homeFootballer, const Info* awayFootballer, const MatchTurnData* turnData,
                      bool isHomeAttack, HighlightActionType type, bool isNameOnly) {
    static const MatchTurnData noTurn;
    const MatchTurnData& turn = turnData ? *turnData : noTurn;
    Ability home = AbilityOf(turn, type, isHomeAttack), away = AbilityOf(turn, type, !isHomeAttack);
    IsHomeAnimationPlay = homeFootballer != nullptr;
    IsAwayAnimationPlay = awayFootballer != nullptr;
    if (homeFootballer) {
        HomeView->Initialze(*homeFootballer, home, isHomeAttack, isNameOnly);
        HomeView->Play(ClipOf(true, home, away, isNameOnly));
    }
    if (awayFootballer) {
        AwayView->Initialze(*awayFootballer, away, !isHomeAttack, isNameOnly);
        AwayView->Play(ClipOf(false, away, home, isNameOnly));
    }
    IsPlaying = true;
    ++playCount;
}

void Controller::ParameterOff() {
    if (IsHomeAnimationPlay) HomeView->ParmeterOff();
    if (IsAwayAnimationPlay) AwayView->ParmeterOff();
}

void Controller::FinishPlay(bool isSpecialSkill) {
    if (!std::exchange(IsPlaying, false)) return;
    std::string name = isSpecialSkill ? "MatchParameterSpecialFinish" : "MatchParameterFinish";
    if (IsHomeAnimationPlay) HomeView->Play(name + "Home");
    if (IsAwayAnimationPlay) AwayView->Play(name + "Away");
}

// Closes the duel panels after a delay, unless another duel has started in the meantime.
engine::Routine Controller::OnNameErasePlay() {
    const int duel = playCount;
    co_await engine::Seconds(EraseAnimationWaitTime);
    if (duel == playCount) FinishPlay(false);
}

engine::Routine Controller::ErasePlay() {
    const int duel = playCount;
    co_await engine::Seconds(EraseAnimationWaitTime);
    if (duel != playCount || !std::exchange(IsPlaying, false)) co_return;
    if (IsHomeAnimationPlay) HomeView->Play("MatchParameterHomeErase");
    if (IsAwayAnimationPlay) AwayView->Play("MatchParameterAwayErase");
}

REGISTER_COMPONENT(MatchParameterAnimationController)

}  // namespace game
