#pragma once
#include "game/net/GachaMessages.h"

namespace game {

// Displays messages about other players' draws as a marquee in the footer, if the footer is visible. Also
// stores the messages for the championship screen, which displays them again.
void StartFooterMove(const List<MessageGetGachaMarquee::GachaMarqueeInfo>& draws);

}  // namespace game
