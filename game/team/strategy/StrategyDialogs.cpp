/*
 * Runs the two dialogs that edit a single cell of the match plan. Each Choose creates a dialog,
 * presets its controls from the old value, waits for the answer and then reads the result back
 * from the controls. DefaultSelectNum holds the old value, and the handlers compare the current
 * selection with it to decide whether OK is enabled.
 */
#include "game/team/strategy/StrategyDialogs.h"

#include "engine/core/Register.h"
#include "engine/ui/Image.h"
#include "game/team/strategy/StrategyCell.h"
#include "game/ui/design/ColorType.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

constexpr std::size_t noChangeToggle = 0, sliderToggle = 1;  // indices into TacticsToggles

}  // namespace

engine::Task<int> StrategyChangeDialog::Choose(std::string title, int position) {
    auto dialog = Make<StrategyChangeDialog>(Buttons::Selection);
    dialog->TitleText->SetText(title);
    dialog->DefaultSelectNum = position;
    // An old position without a matching toggle preselects nothing, and cancelling still returns
    // it unchanged.
    const bool isValid = position >= 0 && position < std::ssize(dialog->PositionToggles);
    if (isValid) dialog->PositionToggles[static_cast<std::size_t>(position)]->Set(true);
    dialog->SetButtonInteractable(ButtonAreaType::OK, false);

    co_await dialog->ShowUntilAnswered();
    const bool isConfirmed = dialog->Result == ButtonAreaType::OK;
    co_return isConfirmed ? dialog->GetSelectPosition() : position;
}

int StrategyChangeDialog::GetSelectPosition() const {
    // The first toggle that is on wins, and its index is the position. If none is on, the result
    // is 0, which stands for all footballers.
    for (std::size_t i = 0; i < PositionToggles.size(); ++i)
        if (PositionToggles[i]->IsOn) return static_cast<int>(i);
    return 0;
}

void StrategyChangeDialog::ToggleValueChange(bool) {
    SetUIButtonInteractable(ButtonAreaType::OK, GetSelectPosition() != DefaultSelectNum);
}

engine::Task<int> StrategyTacticsDialog::Choose(std::string title, int tactics) {
    auto dialog = Make<StrategyTacticsDialog>(Buttons::Selection);
    dialog->TitleText->SetText(title);
    dialog->DefaultSelectNum = tactics;
    const bool isChange = tactics > 0;
    // For tactics 0 the slider keeps its initial value, since GetSelectTactics ignores it while
    // "no change" is on.
    if (isChange) dialog->TacticsSlider->SetSilently(static_cast<float>(tactics));
    dialog->TacticsToggles[isChange ? sliderToggle : noChangeToggle]->Set(true);
    dialog->ShowSelection();
    dialog->SetButtonInteractable(ButtonAreaType::OK, false);

    co_await dialog->ShowUntilAnswered();
    const bool isConfirmed = dialog->Result == ButtonAreaType::OK;
    co_return isConfirmed ? dialog->GetSelectTactics() : tactics;
}

int StrategyTacticsDialog::GetSelectTactics() const {
    // The cast drops any fraction, so a slider value of 3.7 would count as tactics 3.
    return TacticsToggles[noChangeToggle]->IsOn ? 0 : static_cast<int>(TacticsSlider->Value);
}

void StrategyTacticsDialog::OnValueChangeSlider(float) {
    // Moving the slider also selects its toggle. GetSelectTactics tests only the "no change"
    // toggle, so this relies on that one going off when the slider's toggle goes on.
    TacticsToggles[sliderToggle]->Set(true);
    ShowSelection();
}

// Highlights the arrow at the slider's position. The OK button is only enabled if the selected tactics differ
// from the old ones.
void StrategyTacticsDialog::ShowSelection() {
    const engine::Color highlightColor = ColorTypeExtensions::GetColor(ColorType::Common_Title);
    const engine::Color normalColor{0x6C / 255.0f, 0x2E / 255.0f, 0x90 / 255.0f};
    const int tactics = GetSelectTactics();
    for (std::size_t i = 0; i < ArrowImages.size(); ++i) {
        // Arrow 0 belongs to tactics 1, so a slider at 4 highlights ArrowImages[3]. This follows
        // the slider even while "no change" is selected.
        const bool isAtSlider = static_cast<int>(i) + 1 == static_cast<int>(TacticsSlider->Value);
        ArrowImages[i]->SetColor(isAtSlider ? highlightColor : normalColor);
    }
    TextSetter::SetColor(NoChangeLabel, tactics == 0 ? ColorType::Common_Title : ColorType::Common_Text);
    SetUIButtonInteractable(ButtonAreaType::OK, tactics != DefaultSelectNum);
}

REGISTER_COMPONENT(StrategyChangeDialog)
REGISTER_COMPONENT(StrategyTacticsDialog)

}  // namespace game
