#pragma once
#include "sample/server/RequestRouter.h"

namespace sample {

// Returns the footballers that other clubs have recruited most recently, starting with the latest. The client
// shows them in a ticker.
game::List<game::MessageGetGachaMarquee::GachaMarqueeInfo> RecentDraws(Caller& caller, int languageId);

int FeaturedFootballerOf(int campaignId);  // card id of the footballer featured in a recruitment campaign

}  // namespace sample
