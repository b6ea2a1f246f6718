#include "game/team/strategy/StrategyDialogs.h"

#include "engine/core/Register.h"
#include "engine/ui/Image.h"
#include "game/team/strategy/StrategyCell.h"
#include "game/ui/design/ColorType.h"

namespace game {

engine::Task<int> StrategyChangeDialog::Choose(std::string title, int position) {
    auto dialog = Make<StrategyChangeDialog>(Buttons::Selection);
    dialog->TitleText->SetText(title);
    dialog->DefaultSelectNum = position;
    if (position >= 0 && position < static_cast<int>(dialog->PositionToggles.size()))
        dialog->PositionToggles[static_cast<std::size_t>(position)]->Set(true);
    dialog->SetButtonInteractable(ButtonAreaType::OK, false);
    auto chosen = std::make_shared<int>(position);
    dialog->OnSelected = [chosen](ButtonDialog& ended) {
        *chosen = static_cast<StrategyChangeDialog&>(ended).GetSelectPosition();
        return true;
    };
    co_return co_await dialog->Ask() ? *chosen : position;
}

int StrategyChangeDialog::GetSelectPosition() const {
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
    if (tactics > 0) dialog->TacticsSlider->SetSilently(static_cast<float>(tactics));
    dialog->TacticsToggles[tactics > 0]->Set(true);
    dialog->Show();
    dialog->SetButtonInteractable(ButtonAreaType::OK, false);
    auto chosen = std::make_shared<int>(tactics);
    dialog->OnSelected = [chosen](ButtonDialog& ended) {
        *chosen = static_cast<StrategyTacticsDialog&>(ended).GetSelectTactics();
        return true;
    };
    co_return co_await dialog->Ask() ? *chosen : tactics;
}

int StrategyTacticsDialog::GetSelectTactics() const {
    return TacticsToggles[0]->IsOn ? 0 : static_cast<int>(TacticsSlider->Value);
}

void StrategyTacticsDialog::OnValueChangeSlider(float) {
    TacticsToggles[1]->Set(true);
    Show();
}

void StrategyTacticsDialog::Show() {
    const int tactics = GetSelectTactics();
    for (std::size_t i = 0; i < ArrowImages.size(); ++i)
        ArrowImages[i]->SetColor(static_cast<int>(i) + 1 == tactics
                                     ? ColorTypeExtensions::GetColor(ColorType::Common_Title)
                                     : engine::Color(0x6C / 255.0f, 0x2E / 255.0f, 0x90 / 255.0f));
    SetUIButtonInteractable(ButtonAreaType::OK, tactics != DefaultSelectNum);
}

REGISTER_COMPONENT(StrategyChangeDialog)
REGISTER_COMPONENT(StrategyTacticsDialog)

}  // namespace game
