#pragma once
#include "sample/server/RequestRouter.h"

namespace sample {

// Returns the latest recruit draws of other clubs, newest first. The client shows them as a scrolling
// message.
game::List<game::MessageGetGachaMarquee::GachaMarqueeInfo> RecentDraws(Caller& caller, int languageId);

int FeaturedFootballerOf(int campaign);  // card id of the footballer that a recruit campaign advertises

}  // namespace sample
