#pragma once
#include "engine/ui/Toggle.h"
#include "game/core/EnumAttribute.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Lets the player choose the language. When the dialog has closed, the screen that opened it must update its
// labels.
class LanguageSwitchingDialog : public ButtonDialog {
public:
    // The numeric values of the languages must not change, because they are saved in the preferences and sent
    // to the server.
    enum class LanguageIndex {
        Non,
        Chinese,
        Japanese,
        English,
        TraditionalChinese,
        SimplifiedChinese,
        German,
        French,
        Italian,
        Spanish,
        Max
    };

    // If `isOnlyOK` is true, there is no cancel button, and the player can also confirm the current language.
    static engine::Ptr<LanguageSwitchingDialog> GenerateForLanguageSwitching(
        bool isOnlyOK, EndedDelegate onEnded = nullptr, SelectedDelegate onSelected = nullptr);

    void SetItem(bool isOnlyOK);                  // sets up the toggles and selects the current language
    void OnValueChangedToggle(int changedIndex);  // `changedIndex` is a LanguageIndex
    // Saves the language and updates the texts of the game. `language` is a LanguageIndex.
    static void SetLanguage(int language);

private:
    void SelectToggle(int language);

    std::vector<engine::Ptr<engine::Toggle>> LanguageToggles;    // one per language, in display order
    std::vector<engine::Ptr<engine::SceneObject>> HideLanguage;  // objects that are always hidden
    // The LanguageIndex selected when the dialog opened, and the one selected now.
    int OriginalLanguageIndex = -1, CurrentLanguageIndex = -1;
    bool IsOnlyOK = false;

    BOOST_DESCRIBE_NESTED_ENUM(LanguageIndex, Non, Chinese, Japanese, English, TraditionalChinese,
                               SimplifiedChinese, German, French, Italian, Spanish, Max)
    BOOST_DESCRIBE_CLASS(LanguageSwitchingDialog, (ButtonDialog), (OnValueChangedToggle), (),
                         (LanguageToggles, HideLanguage))
};

}  // namespace game
