#pragma once
#include "engine/ui/Text.h"

namespace game {

// How many things wait behind a button. Gone at 0, and never above 999.
class CountBadge : public engine::Component {
public:
    static constexpr int MaxBadgeNum = 999;

    void Show(int count);

private:
    engine::Ptr<engine::Text> Number;

    BOOST_DESCRIBE_CLASS(CountBadge, (engine::Component), (Show), (), (Number))
};

}  // namespace game
