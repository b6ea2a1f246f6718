#include "game/footballers/WarningConfirmDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabase.h"

namespace game {

std::string WarningConfirmDialog::CheckMaterialWarning(const Footballers& leaving, int fromLimitBreak,
                                                       int personID) {
    constexpr int WarningRarity = 5, WarningLevel = 2;
    std::string warnings;
    auto warn = [&](const char* key, const auto& applies) {
        if (std::ranges::any_of(leaving, applies)) warnings += TextManager::Instance().GetString(key) + "\n";
    };
    warn("TRAINING_WARNING_HIGHT_RARITY_FOOTBALLER",
         [](const auto& one) { return one->GetFootballerMaster().RarityId >= WarningRarity; });
    warn("TRAINING_WARNING_ENHANCED_FOOTBALLER", [](const auto& one) { return one->level >= WarningLevel; });
    warn("TRAINING_WARNING_LIMIT_BREAK_FOOTBALLER",
         [&](const auto& one) { return one->limit_break_num.value_or(0) >= fromLimitBreak; });
    if (personID)
        warn("TRAINING_WARNING_SAME_FOOTBALLER",
             [&](const auto& one) { return one->GetPersonId() == personID; });
    return warnings;
}

engine::Task<bool> WarningConfirmDialog::Confirm(std::string titleKey, std::string warnings,
                                                 std::string questionKey) {
    auto dialog = Make<WarningConfirmDialog>(Buttons::Selection);
    auto& texts = TextManager::Instance();
    dialog->TitleText->SetText(texts.GetString(titleKey));
    dialog->WarningText->SetText(warnings);
    dialog->ConfirmText->SetText(texts.GetString(questionKey));
    co_return co_await dialog->Ask();
}

REGISTER_COMPONENT(WarningConfirmDialog)

}  // namespace game
