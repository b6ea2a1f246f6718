#include "game/home/bonus/LoginBonusItem.h"

#include "engine/core/Register.h"

namespace game {

void LoginBonusItem::Show(const LoginBonusRow::Day& day, int number) {
    using enum LoginBonusRow::RecieveStateType;
    const bool isToday = day.state == Current;
    transform().SetLocalScale(isToday ? CurrentScale : 1);
    BaseFrame->SetActive(!isToday);
    ReceivingBonusFrame->SetActive(isToday);
    AlreadyReceivedBonusLayer->SetActive(day.state == Received && day.reward);
    AnimationObj->SetActive(isToday && day.reward);
    TabNumText->SetText(std::to_string(number));
    // The number of the current day is black, because its background is gold.
    TabNumTextSetter->SetFontColor(isToday                 ? ColorType::Ap_Possible_Text
                                   : day.state == Received ? ColorType::Common_Modest
                                                           : ColorType::Button_Base_Normal);
    using enum LoginBonus::BonusType;
    const bool isFootballer = day.reward && day.reward->bonus_type == Footballer;
    const bool isItem = day.reward && day.reward->bonus_type == Item;
    Reward->Object()->SetActive(isFootballer || isItem);
    if (isFootballer) Reward->SetFootballer(day.reward->bonus_id);
    if (isItem) Reward->SetItem(day.reward->bonus_id, day.reward->bonus_count);
}

REGISTER_COMPONENT(LoginBonusItem)

}  // namespace game
