#pragma once
#include "game/net/GachaMessages.h"

namespace game {

// The footer tells of what others have drawn, while it is shown.
void ShowRecruitMarquee(const List<MessageGetGachaMarquee::GachaMarqueeInfo>& draws);

// A date of the server as recruiting shows it.
std::string RecruitDateText(const Text& serverTime);

}  // namespace game
