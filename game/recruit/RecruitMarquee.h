#pragma once
#include "game/net/GachaMessages.h"

namespace game {

// Scrolls messages about other players' draws through the footer, if the footer is visible. The championship
// screen displays the same messages again.
void StartFooterMove(const List<MessageGetGachaMarquee::GachaMarqueeInfo>& draws);

}  // namespace game
