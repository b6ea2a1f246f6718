/*
 * Copies the typed shirt name and number into an appearance; text that does not parse as a number
 * gives 0.
 */
#include "game/devtools/viewer/MVUniformTestClass.h"

#include "engine/core/Register.h"
#include "game/core/ParseNumber.h"

namespace game {

void MVUniformTestClass::ApplyTo(FootballerAppearance& look) const {
    look.backName = OutPutName->GetValue();
    look.backNumber = ParseNumber<int>(BackNumber->GetValue()).value_or(0);
}

REGISTER_COMPONENT(MVUniformTestClass)

}  // namespace game
