#pragma once
#include "game/core/Singleton.h"

namespace game {

// The numbers on the home screen's badges.
class HomeBadgeInfo : public Singleton<HomeBadgeInfo> {
public:
    int PresentBoxNotGetNum = 0;     // presents not yet opened
    int FriendsUnauthorizedNum = 0;  // friend requests waiting for an answer
    int NowExchangeNum = 0;

    BOOST_DESCRIBE_CLASS(HomeBadgeInfo, (Singleton<HomeBadgeInfo>), (), (), ())
};

}  // namespace game
