/*
 * Creates the help dialog through the shared Make helper, with a close button and the caller's
 * callbacks.
 */
#include "game/extras/HelpDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Ptr<HelpDialog> HelpDialog::Generate(EndedDelegate onEnded, SelectedDelegate onSelected) {
    return Make<HelpDialog>(Buttons::Close, std::move(onEnded), std::move(onSelected));
}

REGISTER_COMPONENT(HelpDialog)

}  // namespace game
