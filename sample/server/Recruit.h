#pragma once
#include "sample/server/RequestRouter.h"

namespace sample {

// Returns the latest draws of other clubs for the ticker, newest first.
game::List<game::MessageGetGachaMarquee::GachaMarqueeInfo> RecentDraws(Caller& caller, int languageId);

int FeaturedFootballerOf(int campaign);  // the footballer that the campaign advertises

}  // namespace sample
