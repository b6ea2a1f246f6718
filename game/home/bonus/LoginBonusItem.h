#pragma once
#include "engine/ui/Text.h"
#include "game/cards/RewardItem.h"
#include "game/home/bonus/LoginBonusRow.h"
#include "game/ui/design/TextSetter.h"

namespace game {

// A day in the login bonus dialog, with its reward. The current day is displayed larger than the others, and
// is marked as received by an animated stamp.
class LoginBonusItem : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    void Show(const LoginBonusRow::Day& day, int dayNumber);

private:
    void ShowReward(const LoginBonusRow::Reward& reward);

    engine::Ptr<RewardItem> Reward;
    ObjectPtr ReceivingBonusFrame, AlreadyReceivedBonusLayer, AnimationObj;
    engine::Ptr<engine::Text> TabNumText;
    engine::Ptr<TextSetter> TabNumTextSetter;
    float CurrentScale = 1.25f;

    BOOST_DESCRIBE_CLASS(LoginBonusItem, (engine::Component), (), (),
                         (Reward, ReceivingBonusFrame, AlreadyReceivedBonusLayer, AnimationObj, TabNumText,
                          TabNumTextSetter, CurrentScale))
};

}  // namespace game
