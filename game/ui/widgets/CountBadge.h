#pragma once
#include "engine/ui/Text.h"

namespace game {

// A badge on a button that displays the number of new items, up to 999. The badge is hidden if there are
// none.
class CountBadge : public engine::Component {
public:
    static constexpr int MaxBadgeNum = 999;

    void Show(int count);

private:
    engine::Ptr<engine::Text> Number;

    BOOST_DESCRIBE_CLASS(CountBadge, (engine::Component), (Show), (), (Number))
};

}  // namespace game
