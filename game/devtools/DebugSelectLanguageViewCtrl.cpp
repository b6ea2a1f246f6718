/*
 * Passes the tapped button's index to the debug menu, which must already exist, then hides the
 * panel.
 */
#include "game/devtools/DebugSelectLanguageViewCtrl.h"

#include "engine/core/Register.h"
#include "game/devtools/DebugMenuCtrl.h"

namespace game {

void DebugSelectLanguageViewCtrl::OnClickLangageButton(int index) {
    DebugMenuCtrl::Instance()->SetLanguage(index);
    Object()->SetActive(false);
}

REGISTER_COMPONENT(DebugSelectLanguageViewCtrl)

}  // namespace game
