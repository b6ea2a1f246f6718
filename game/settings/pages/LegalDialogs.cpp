/*
 * Builds the purchase notice dialog and registers all three legal dialogs as components.
 */
#include "game/settings/pages/LegalDialogs.h"

#include "engine/core/Register.h"

namespace game {

engine::Ptr<CommonWebDialog> CommonWebDialog::Generate(EndedDelegate onEnded, PageType type,
                                                       const std::string& titletext) {
    auto dialog = MakeFor<CommonWebDialog>(type, std::move(onEnded), Buttons::Close);
    // One class serves page types 601 and 602, so the caller supplies the matching title.
    dialog->TitleText->SetText(titletext);
    return dialog;
}

REGISTER_COMPONENT(LawRightDialog)
REGISTER_COMPONENT(TermOfUseDialog)
REGISTER_COMPONENT(CommonWebDialog)

}  // namespace game
