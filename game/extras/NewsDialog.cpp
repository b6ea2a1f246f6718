/*
 * Builds the news dialog with Make, which receives the close button setting and both callbacks.
 */
#include "game/extras/NewsDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Ptr<NewsDialog> NewsDialog::Generate(EndedDelegate onEnded, SelectedDelegate onSelected) {
    return Make<NewsDialog>(Buttons::Close, std::move(onEnded), std::move(onSelected));
}

REGISTER_COMPONENT(NewsDialog)

}  // namespace game
