#pragma once
#include "engine/ui/Toggle.h"
#include "game/core/EnumAttribute.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Lets the player choose the language. Confirmed, all that is on the screen speaks it at once.
class LanguageSwitchingDialog : public ButtonDialog {
public:
    // As the settings keep it and the server gets it.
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

    // With OK alone it confirms any choice, also the present one.
    static engine::Ptr<LanguageSwitchingDialog> GenerateForLanguageSwitching(
        bool isOnlyOK, EndedDelegate onEnded = nullptr, SelectedDelegate onSelected = nullptr);

    void SetItem(bool isOnlyOK);
    void OnValueChangedToggle(int changedIndex);  // a LanguageIndex
    static void SetLanguage(int language);

private:
    void Choose(int index);

    std::vector<engine::Ptr<engine::Toggle>> LanguageToggles;  // as they stand on the screen
    std::vector<engine::Ptr<engine::SceneObject>> HideLanguage;
    int OriginalLanguageIndex = -1, CurrentLanguageIndex = -1;
    bool IsOnlyOK = false;

    BOOST_DESCRIBE_NESTED_ENUM(LanguageIndex, Non, Chinese, Japanese, English, TraditionalChinese,
                               SimplifiedChinese, German, French, Italian, Spanish, Max)
    BOOST_DESCRIBE_CLASS(LanguageSwitchingDialog, (ButtonDialog), (OnValueChangedToggle), (),
                         (LanguageToggles, HideLanguage))
};

}  // namespace game
