#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/cards/CostIcon.h"
#include "game/recruit/GachaEventList.h"

namespace game {

// A button on the recruit screen that draws footballers or items. Displays the price, how many the player
// gets and, if `showsBonus` is true, how many are added as a bonus.
class GachaDrawButton : public engine::Component {
public:
    void Show(const GachaEventList::Draw& draw, bool showsBonus = false);

    engine::Ptr<engine::Button> Button;

private:
    engine::Ptr<engine::Text> CountText, BonusText, Price;
    engine::Ptr<engine::SceneObject> BonusTag;
    engine::Ptr<CostIcon> CostImage;

    BOOST_DESCRIBE_CLASS(GachaDrawButton, (engine::Component), (Button), (),
                         (CountText, BonusText, Price, BonusTag, CostImage))
};

}  // namespace game
