#pragma once
#include "game/net/GachaMessages.h"

namespace game {

// Displays a marquee in the footer that announces which footballers other players have recruited. Also stores
// these messages for the championship screen.
void StartFooterMove(const List<MessageGetGachaMarquee::GachaMarqueeInfo>& draws);

}  // namespace game
