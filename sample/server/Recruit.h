#pragma once
#include "sample/server/Requests.h"

namespace sample {

// What clubs drew of late, the newest first, for the scrolling lines.
game::List<game::MessageGetGachaMarquee::GachaMarqueeInfo> RecentDraws(Caller& caller, int languageId);

int PickUpOf(int campaign);  // the footballer that it shows

}  // namespace sample
