/*
 * Collects the reasons why footballers are valuable and asks the player a question about them. The
 * two functions don't call each other: the caller passes the text from CheckMaterialWarning to
 * Confirm, and an empty text means that no reason applies.
 */
#include "game/footballers/WarningConfirmDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabase.h"

namespace game {

std::string WarningConfirmDialog::CheckMaterialWarning(const Footballers& footballers, int minLimitBreaks,
                                                       int personID) {
    constexpr int WarningRarity = 5, WarningLevel = 2;
    std::string warnings;
    auto warnIfAny = [&](const auto& isValuable, const char* textKey) {
        // Adds a reason once, however many footballers it applies to: three rare ones give a
        // single line.
        if (std::ranges::any_of(footballers, isValuable)) warnings += TextOf(textKey) + "\n";
    };

    auto isRare = [](const auto& footballer) {
        return footballer->GetFootballerMaster().RarityId >= WarningRarity;
    };
    auto isTrained = [](const auto& footballer) { return footballer->level >= WarningLevel; };
    auto hasLimitBreaks = [&](const auto& footballer) {
        // A missing count is treated as 0, so a minimum of 0 matches every footballer.
        return footballer->limit_break_num.value_or(0) >= minLimitBreaks;
    };
    auto isSamePerson = [&](const auto& footballer) { return footballer->GetPersonId() == personID; };

    warnIfAny(isRare, "TRAINING_WARNING_HIGHT_RARITY_FOOTBALLER");
    warnIfAny(isTrained, "TRAINING_WARNING_ENHANCED_FOOTBALLER");
    warnIfAny(hasLimitBreaks, "TRAINING_WARNING_LIMIT_BREAK_FOOTBALLER");
    // 0 means that there is no person to compare with, so the check is skipped.
    if (personID) warnIfAny(isSamePerson, "TRAINING_WARNING_SAME_FOOTBALLER");
    return warnings;
}

// `titleKey` and `questionKey` are looked up here, but `warnings` must already be localized. Any
// answer other than OK counts as a refusal.
engine::Task<bool> WarningConfirmDialog::Confirm(std::string titleKey, std::string warnings,
                                                 std::string questionKey) {
    auto dialog = Make<WarningConfirmDialog>(Buttons::Selection);
    dialog->SetSize(960, 622);  // covers the dialog that it opens over
    auto& texts = TextManager::Instance();
    dialog->TitleText->SetText(texts.GetString(titleKey));
    dialog->WarningText->SetText(warnings);
    dialog->ConfirmText->SetText(texts.GetString(questionKey));
    // Don't wait until it is closed, so the first dialog can close together with it.
    co_await dialog->ShowUntilAnswered();
    co_return dialog->Result == ButtonAreaType::OK;
}

REGISTER_COMPONENT(WarningConfirmDialog)

}  // namespace game
