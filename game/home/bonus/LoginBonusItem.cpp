/*
 * Fills one day of the login bonus dialog. Show derives the scale, frame, stamp and number color
 * from the day's state, then passes the reward to ShowReward, which sets up the icon as a
 * footballer or an item. Both switch objects off as well as on, so a widget can be shown again
 * with another day.
 */
#include "game/home/bonus/LoginBonusItem.h"

#include "engine/core/Register.h"

namespace game {
namespace {

ColorType NumberColor(LoginBonusRow::RecieveStateType state) {
    using enum LoginBonusRow::RecieveStateType;
    if (state == Current) return ColorType::Common_Title;
    return state == Received ? ColorType::Common_Modest : ColorType::Button_Base_Normal;
}

}  // namespace

void LoginBonusItem::Show(const LoginBonusRow::Day& day, int dayNumber) {
    using enum LoginBonusRow::RecieveStateType;
    const bool isToday = day.state == Current;
    transform().SetLocalScale(isToday ? CurrentScale : 1);
    ReceivingBonusFrame->SetActive(isToday);
    // A day without a reward gets neither this layer nor the animation, whatever its state.
    AlreadyReceivedBonusLayer->SetActive(day.state == Received && day.reward);
    AnimationObj->SetActive(isToday && day.reward);
    TabNumText->SetText(std::to_string(dayNumber));
    TabNumTextSetter->SetFontColor(NumberColor(day.state));
    ShowReward(day.reward);
}

void LoginBonusItem::ShowReward(const LoginBonusRow::Reward& reward) {
    using enum LoginBonus::BonusType;
    const bool isFootballer = reward && reward->bonus_type == Footballer;
    const bool isItem = reward && reward->bonus_type == Item;
    // A null reward, or a bonus type other than these two, hides the icon and skips both setters.
    Reward->Object()->SetActive(isFootballer || isItem);
    if (isFootballer) Reward->SetFootballer(reward->bonus_id, FootballerIcon::ViewType::LoginBonus);
    if (isItem) Reward->SetItem(reward->bonus_id, reward->bonus_count);
}

REGISTER_COMPONENT(LoginBonusItem)

}  // namespace game
