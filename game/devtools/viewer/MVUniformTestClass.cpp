#include "game/devtools/viewer/MVUniformTestClass.h"

#include "engine/core/Register.h"
#include "game/devtools/viewer/ViewerModeController.h"

namespace game {

void MVUniformTestClass::Print(FootballerLook& look) const {
    look.backName = OutPutName->GetValue();
    look.backNumber = ViewerModeController::NumberIn<int>(BackNumber).value_or(0);
}

REGISTER_COMPONENT(MVUniformTestClass)

}  // namespace game
