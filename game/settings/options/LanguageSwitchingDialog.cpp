/*
 * Builds the language dialog from one table that links each language to its toggle and its label.
 * Taps only move the selection and update the OK button; the language changes when the dialog
 * closes with OK, through the callback set up in GenerateForLanguageSwitching. SetLanguage then
 * saves the choice and refreshes the texts. Language values and toggle positions are different
 * numbers: English is language 3 but toggle 0.
 */
#include "game/settings/options/LanguageSwitchingDialog.h"

#include "engine/core/Register.h"
#include "engine/ui/Text.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/masterdata/text/LanguageDatabase.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/LoadingTips.h"

namespace game {

using Language = LanguageSwitchingDialog::LanguageIndex;
// For each language, the index of its toggle in LanguageToggles and the name of the language.
static constexpr AttachedValues<Language> languageValues[] = {
    {Language::Chinese, NumberAttribute(8), LabelAttribute("中国語")},
    {Language::Japanese, NumberAttribute(3), LabelAttribute("日本語")},
    {Language::English, NumberAttribute(0), LabelAttribute("English")},
    {Language::TraditionalChinese, NumberAttribute(2), LabelAttribute("繁體字")},
    {Language::SimplifiedChinese, NumberAttribute(1), LabelAttribute("简体字")},
    {Language::German, NumberAttribute(4), LabelAttribute("Deutsch")},
    {Language::French, NumberAttribute(6), LabelAttribute("Français")},
    {Language::Italian, NumberAttribute(7), LabelAttribute("Italiano")},
    {Language::Spanish, NumberAttribute(5), LabelAttribute("Español")},
};
// Returns the whole table whatever the argument is; the parameter only ties this overload to the
// enum.
static constexpr std::span<const AttachedValues<Language>> GetAttachedValues(Language) {
    return languageValues;
}

engine::Ptr<LanguageSwitchingDialog> LanguageSwitchingDialog::GenerateForLanguageSwitching(
    bool isOnlyOK, EndedDelegate onEnded, SelectedDelegate onSelected) {
    // Runs when the dialog has ended. The language is applied before onEnded is called, so the
    // opener's callback already works with the new one.
    auto applySelection = [onEnded](ButtonDialog& closedDialog) {
        if (closedDialog.Result == ButtonAreaType::OK)
            SetLanguage(static_cast<LanguageSwitchingDialog&>(closedDialog).CurrentLanguageIndex);
        onEnded(closedDialog);
    };
    auto dialog = Make<LanguageSwitchingDialog>(isOnlyOK ? Buttons::OK : Buttons::Selection, applySelection,
                                                std::move(onSelected));
    dialog->SetItem(isOnlyOK);
    return dialog;
}

void LanguageSwitchingDialog::SetItem(bool isOnlyOK) {
    IsOnlyOK = isOnlyOK;
    // With a cancel button, OK stays disabled until the player picks a language other than the
    // original.
    if (!IsOnlyOK) SetButtonInteractable(ButtonAreaType::OK, false);

    for (const auto& attached : languageValues) {
        const Language language = attached.member;
        const auto toggleIndex = static_cast<std::size_t>(GetNumber(language));
        const auto toggle = LanguageToggles[toggleIndex]->Object();
        toggle->GetInChildren<engine::Text>(true)->SetText(GetLabel(language));

        const int languageID = static_cast<int>(language);
        // FindAvailable returns a different language if this one isn't supported, so only an exact
        // match keeps the toggle visible.
        const bool isAvailable = LanguageDatabase::FindAvailable(languageID) == languageID;
        toggle->SetActive(isAvailable);
    }
    // Done after the loop, so that these objects end up hidden even if the loop has activated one
    // of them.
    for (const auto& hidden : HideLanguage) hidden->SetActive(false);

    OriginalLanguageIndex = SaveDataUtility::GetInt(SaveDataUtility::Language);
    SelectToggle(OriginalLanguageIndex);
}

void LanguageSwitchingDialog::OnValueChangedToggle(int changedIndex) {
    // The current language needs no update.
    if (changedIndex == CurrentLanguageIndex) return;
    SelectToggle(changedIndex);
    // If the dialog opened with English (3), choosing German (6) enables OK, and going back to 3
    // disables it again.
    if (!IsOnlyOK) SetUIButtonInteractable(ButtonAreaType::OK, changedIndex != OriginalLanguageIndex);
}

// Selects the toggle of a language. If the server doesn't support the language, selects the toggle of the
// fallback language. The selected toggle ignores taps, so the player can't switch it off.
void LanguageSwitchingDialog::SelectToggle(int language) {
    // Keeps the requested language even if the toggle of a fallback is selected below. Closing
    // with OK therefore saves the requested one.
    CurrentLanguageIndex = language;
    const auto availableLanguage = static_cast<LanguageIndex>(LanguageDatabase::FindAvailable(language));
    // Null for values that aren't in the table, such as Non; toggle 0, the English one, is then
    // selected.
    const auto* toggleIndex = Utility::GetAttribute<NumberAttribute>(availableLanguage);
    const auto& selectedToggle =
        LanguageToggles[toggleIndex ? static_cast<std::size_t>(toggleIndex->Value) : 0];

    for (const auto& toggle : LanguageToggles) {
        toggle->SetSilently(toggle == selectedToggle);
        toggle->SetInteractable(toggle != selectedToggle);
    }
}

// The new language is stored first, so that the texts, loading tips and header are refreshed with
// it in place.
void LanguageSwitchingDialog::SetLanguage(int language) {
    TextManager::Instance().NowLangauage = language;
    SaveDataUtility::Set(SaveDataUtility::Language, language);
    SaveDataUtility::SaveUserData();

    TextManager::Instance().LoadMasterText();
    ReadLoadingTips();
    GameManager::Instance()->MarqueeTextList.clear();  // makes the ticker reload in the new language

    auto header = CommonHeaderController::Instance();
    header->UpdateFontSetting();
    header->UpdateSideMenuTexts();
    header->UpdateSceneName();
}

REGISTER_COMPONENT(LanguageSwitchingDialog)

}  // namespace game
