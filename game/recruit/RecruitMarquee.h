#pragma once
#include "game/net/GachaMessages.h"

namespace game {

// The footer tells of what others have drawn, while it is shown; the championship repeats it.
void StartFooterMove(const List<MessageGetGachaMarquee::GachaMarqueeInfo>& draws);

}  // namespace game
