#include "game/home/bonus/LoginBonusDialog.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"

namespace game {

engine::Ptr<LoginBonusDialog> LoginBonusDialog::Generate(const LoginBonusData& bonus) {
    auto dialog = Make<LoginBonusDialog>(Buttons::OK);
    const LoginBonusRow row = LoginBonusRow::Of(bonus);
    for (std::size_t i = 0; i < dialog->Days.size(); ++i) {
        const bool isUsed = i < row.days.size();
        dialog->Days[i]->Object()->SetActive(isUsed);
        if (isUsed) dialog->Days[i]->Show(row.days[i], static_cast<int>(i) + 1);
    }

    dialog->TitleText->SetText(TextOf(bonus.login_bonus->name_tk));
    dialog->ReceiveText->SetText(row.today ? TextOf("LOGIN_BONUS_RECEIVED") : "");
    dialog->BonusItemName->SetText(row.today ? GetBonusItemName(*row.today) : "");

    std::string nextItem;
    if (row.next) {
        const std::string name = ColorTypeExtensions::GetColorTag(GetBonusItemName(*row.next),
                                                                  ColorType::ListItem_Expiration_Normal);
        nextItem = TextOf("LOGIN_BONUS_NEXT_ITEM", name);
    }
    dialog->NextItemNameText->SetText(nextItem);
    return dialog;
}

std::string LoginBonusDialog::GetBonusItemName(const LoginBonusItems& reward) {
    UserPresent present;
    present.obj_type = static_cast<UserPresent::ObjType>(reward.bonus_type);
    present.obj_id = reward.bonus_id;
    return TextOf("LOGIN_BONUS_ITEM_FORMAT", present.GetName(true), reward.bonus_count);
}

REGISTER_COMPONENT(LoginBonusDialog)

}  // namespace game
