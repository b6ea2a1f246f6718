#pragma once
#include "sample/server/RequestRouter.h"

namespace sample {

// Returns the footballers that other clubs have recruited most recently, starting with the latest. The client
// shows them in a ticker.
game::List<game::MessageGetGachaMarquee::GachaMarqueeInfo> RecentDraws(Caller& caller, int languageId);

// Adds a footballer who has already joined the club to its recruitment history, as if the player had
// recruited him in this campaign.
void AddToRecruitHistory(Club& club, int campaignId, const game::UserFootballer& footballer);

int FeaturedFootballerOf(int campaignId);  // card id of the footballer featured in a recruitment campaign

}  // namespace sample
