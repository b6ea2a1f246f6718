#include "game/ui/widgets/SwitchSet.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/ui/LinearLayout.h"
#include "engine/ui/SizeFitter.h"
#include "game/ui/design/ConstantSetter.h"
#include "game/ui/widgets/ButtonCaller.h"

namespace game {

void SwitchSet::OnCreated() {
    if (!IsEnabled()) return;
    Setup();
    Generate();
}

void SwitchSet::Setup() {
    auto row = Get<engine::RowLayout>();
    row->SetSpacing(ConstantSetter::GetValue(ConstantSetter::ConstantType::Switch_Space, 1));
    row->SetPadding(glm::vec4(0));
    row->SetAlign(engine::Alignment::TopLeft);
    row->SetSizesChildren(false, false);
    row->SetExpandsChildren(false, false);
    Get<engine::SizeFitter>()->SetFit(engine::SizeFitter::Size::Preferred,
                                      engine::SizeFitter::Size::Preferred);
    Get<engine::ToggleGroup>()->AllowSwitchOff = false;
    if (!StandardSetting) return;
    transform().SetAnchors({0, 1}, {0, 1});
    transform().SetPivot({0, 1});
    transform().SetAnchoredPosition({10, -20});
}

void SwitchSet::Generate() {
    Get<engine::SizeFitter>()->SetEnabled(true);
    Toggles.assign(SourceTextIDs.size(), nullptr);
    SwitchLabels.assign(SourceTextIDs.size(), nullptr);
    for (std::size_t i = 0; i < SourceTextIDs.size(); ++i) GenerateSwitch(i);
}

void SwitchSet::GenerateSwitch(std::size_t index) {
    using Type = ButtonCaller::ButtonType;
    Type type = index == 0                          ? Type::SwitchLeft_Toggle
                : index == SourceTextIDs.size() - 1 ? Type::SwitchRight_Toggle
                                                    : Type::SwitchCenter_Toggle;
    ObjectPtr tab = ButtonCaller::DirectCreatePrefab(type);
    if (!tab) return;
    const std::string &label = SourceTextIDs[index], none;
    ButtonCaller::SetupCommon(tab, type, true, UISoundType::Tap, IsText ? label : none, IsText ? none : label,
                              nullptr);
    if (!tab->Children().empty()) SwitchLabels[index] = tab->Children().back()->Get<engine::Text>();

    auto toggle = tab->Get<engine::Toggle>();
    Toggles[index] = toggle;
    ButtonCaller::ToggleEvent changed;
    changed.Add({this, [this, toggle](bool) { OnToggleUpdate(toggle); }});
    ButtonCaller::SetupToggle(tab, type, static_cast<int>(index) == Active, Get<engine::ToggleGroup>(),
                              std::move(changed));
    tab->name = "switch" + std::to_string(index);
    tab->SetParent(Object());
    OnCreatedPrefab(tab->name, tab);
    if (IsSizeSetting) tab->transform.SetSizeDelta(SwitchSize);
}

void SwitchSet::OnToggleUpdate(const engine::Ptr<engine::Toggle>& toggle) {
    int index = static_cast<int>(std::find(Toggles.begin(), Toggles.end(), toggle) - Toggles.begin());
    engine::Ptr<SwitchSet> self(this);
    if (toggle->IsOn && index != Active) {
        Active = index;
        OnValueChanged(self);
    }
    OnUpdateToggle(self);
}

void SwitchSet::SetActive(int index) {
    Active = index;
    if (!Toggles.empty()) GetToggle(index)->Set(true);
}

void SwitchSet::SetTexts(const std::vector<std::string>& textlist) {
    for (std::size_t i = 0; i < SwitchLabels.size(); ++i) SwitchLabels[i]->SetText(textlist[i]);
}

REGISTER_COMPONENT(SwitchSet)

}  // namespace game
