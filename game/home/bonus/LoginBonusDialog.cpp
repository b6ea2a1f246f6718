/*
 * Builds the login bonus dialog from a campaign's data. Generate lets LoginBonusRow::Of choose the
 * days and rewards, gives each day to one of the day widgets and fills in the texts, leaving those
 * without a reward blank. GetBonusItemName supplies the reward names together with their counts.
 */
#include "game/home/bonus/LoginBonusDialog.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"

namespace game {

engine::Ptr<LoginBonusDialog> LoginBonusDialog::Generate(const LoginBonusData& bonus) {
    auto dialog = Make<LoginBonusDialog>(Buttons::OK);
    const LoginBonusRow row = LoginBonusRow::Of(bonus);
    // Goes over the widgets rather than the days, so a short row, such as the last two days of a
    // seven-day campaign, hides the widgets left over.
    for (std::size_t i = 0; i < dialog->Days.size(); ++i) {
        const bool isUsed = i < row.days.size();
        dialog->Days[i]->Object()->SetActive(isUsed);
        if (isUsed) dialog->Days[i]->Show(row.days[i], static_cast<int>(i) + 1);
    }

    dialog->TitleText->SetText(TextOf(bonus.login_bonus->name_tk));
    dialog->ReceiveText->SetText(row.todaysReward ? TextOf("LOGIN_BONUS_RECEIVED") : "");
    dialog->BonusItemName->SetText(row.todaysReward ? GetBonusItemName(*row.todaysReward) : "");

    std::string nextItem;
    if (row.nextReward) {
        const std::string name = ColorTypeExtensions::GetColorTag(GetBonusItemName(*row.nextReward),
                                                                  ColorType::ListItem_Expiration_Normal);
        nextItem = TextOf("LOGIN_BONUS_NEXT_ITEM", name);
    }
    dialog->NextItemNameText->SetText(nextItem);
    return dialog;
}

std::string LoginBonusDialog::GetBonusItemName(const LoginBonusItems& reward) {
    // This temporary present is only a means of lookup: GetName resolves the name from its type
    // and id.
    UserPresent present;
    present.obj_type = static_cast<UserPresent::ObjType>(reward.bonus_type);
    present.obj_id = reward.bonus_id;
    constexpr bool isLongName = true;
    return TextOf("LOGIN_BONUS_ITEM_FORMAT", present.GetName(isLongName), reward.bonus_count);
}

REGISTER_COMPONENT(LoginBonusDialog)

}  // namespace game
