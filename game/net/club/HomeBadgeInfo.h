#pragma once
#include "game/core/Singleton.h"

namespace game {

// Numbers displayed in the badges on the home screen.
class HomeBadgeInfo : public Singleton<HomeBadgeInfo> {
public:
    int PresentBoxNotGetNum = 0;     // number of unopened presents
    int FriendsUnauthorizedNum = 0;  // number of unanswered friend requests
    int NowExchangeNum = 0;          // always 0

    BOOST_DESCRIBE_CLASS(HomeBadgeInfo, (Singleton<HomeBadgeInfo>), (), (), ())
};

}  // namespace game
