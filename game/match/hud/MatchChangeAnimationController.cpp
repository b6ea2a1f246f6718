/*
 * Fills and opens the substitution panel, then plays its closing clip at most once per opening.
 */
#include "game/match/hud/MatchChangeAnimationController.h"

#include "engine/core/Register.h"
#include "game/core/Debug.h"

namespace game {

void MatchChangeAnimationController::Play(const Info* inFootballer, const Info* outFootballer) {
    if (!inFootballer || !outFootballer) {
        Debug::LogError("入場選手:", inFootballer != nullptr, " 退場選手:", outFootballer != nullptr);
        return;
    }
    // OnCreated leaves the panel inactive, so it is activated before the clip starts. FinishPlay
    // only plays the closing clip and doesn't deactivate the object.
    ChangeAnimation->Object()->SetActive(true);
    InFootballer->Show(*inFootballer);
    OutFootballer->Show(*outFootballer);
    ChangeAnimation->Play("MatchChange");
    IsPlaying = true;
}

void MatchChangeAnimationController::FinishPlay() {
    if (!IsPlaying) return;
    IsPlaying = false;
    ChangeAnimation->Play("MatchChangeFinish");
}

REGISTER_COMPONENT(MatchChangeAnimationController)

}  // namespace game
