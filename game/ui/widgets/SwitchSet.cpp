/*
 * Builds a row of toggles from SourceTextIDs and keeps Active in step with the one that is on. The
 * layout is configured first, then the tabs are created. Toggles and SwitchLabels run parallel to
 * SourceTextIDs, so an index means the same tab in all three. Each toggle reports to
 * OnToggleUpdate, which finds its index and raises the events.
 */
#include "game/ui/widgets/SwitchSet.h"

#include <algorithm>
#include <limits>

#include "engine/core/Register.h"
#include "engine/ui/LinearLayout.h"
#include "engine/ui/SizeFitter.h"
#include "game/ui/design/ConstantSetter.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/widgets/ButtonCaller.h"

namespace game {
namespace {

// Three tabs give left, centre and right; two give left and right. A single tab is a left one,
// because index 0 is checked first.
ButtonCaller::ButtonType TabType(std::size_t index, std::size_t count) {
    if (index == 0) return ButtonCaller::ButtonType::SwitchLeft_Toggle;
    if (index == count - 1) return ButtonCaller::ButtonType::SwitchRight_Toggle;
    return ButtonCaller::ButtonType::SwitchCenter_Toggle;
}

// Displays all labels in the font size of the one that needs the smallest.
void EqualizeSizes(const std::vector<engine::Ptr<engine::Text>>& labels) {
    float size = std::numeric_limits<float>::max();
    for (const auto& label : labels) {
        auto setter = label->Get<TextSetter>();
        // Selects the label size again on each call, so that SetTexts measures the new text
        // instead of keeping the fixed size from the previous call.
        setter->FontSize = TextSetter::FontSizeType::Swtich_Label;
        setter->Setup();
        size = std::min(size, label->Layout().FontSize());
    }
    for (const auto& label : labels) {
        // Setup adds this adjustment to the size.
        auto setter = label->Get<TextSetter>();
        const int adjustment = FontManager::GetFontSize(setter->FontPurpose, 0);
        setter->FontSize = TextSetter::FontSizeType::Non;
        // With a smallest size of 23.6 and an adjustment of 2, this stores 21, and Setup brings it
        // back to 23. Rounding down keeps the result within the smallest size.
        setter->FontSizeValue = static_cast<int>(size) - adjustment;
        setter->Setup();
    }
}

}  // namespace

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

    if (StandardSetting) {
        constexpr glm::vec2 topLeft{0, 1};
        transform().SetAnchors(topLeft, topLeft);
        transform().SetPivot(topLeft);
        transform().SetAnchoredPosition({10, -20});
    }
}

void SwitchSet::Generate() {
    Get<engine::SizeFitter>()->SetEnabled(true);
    // Both lists get their full length up front, because GenerateSwitch writes to them by index.
    Toggles.assign(SourceTextIDs.size(), nullptr);
    SwitchLabels.assign(SourceTextIDs.size(), nullptr);
    for (std::size_t i = 0; i < SourceTextIDs.size(); ++i) GenerateSwitch(i);
    EqualizeSizes(SwitchLabels);
}

void SwitchSet::GenerateSwitch(std::size_t index) {
    const ButtonCaller::ButtonType type = TabType(index, SourceTextIDs.size());
    ObjectPtr tab = ButtonCaller::DirectCreatePrefab(type);
    if (!tab) return;

    const std::string text = IsText ? SourceTextIDs[index] : "";
    const std::string textID = IsText ? "" : SourceTextIDs[index];
    constexpr bool isInteractable = true;
    const engine::SpriteRef noImage;
    ButtonCaller::SetupCommon(tab, type, isInteractable, UISoundType::Tap, text, textID, noImage);
    if (!tab->Children().empty()) SwitchLabels[index] = tab->Children().back()->Get<engine::Text>();

    auto toggle = tab->Get<engine::Toggle>();
    Toggles[index] = toggle;
    ButtonCaller::ToggleEvent onValueChanged;
    // The callback ignores its argument; OnToggleUpdate reads the state from the toggle.
    onValueChanged.Add({this, [this, toggle](bool) { OnToggleUpdate(toggle); }});
    const bool isOn = static_cast<int>(index) == Active;
    ButtonCaller::SetupToggle(tab, type, isOn, Get<engine::ToggleGroup>(), std::move(onValueChanged));

    tab->name = "switch" + std::to_string(index);
    tab->SetParent(Object());
    OnCreatedPrefab(tab->name, tab);
    // Comes after the event, so it overrides a size set by a handler of OnCreatedPrefab.
    if (IsSizeSetting) tab->transform.SetSizeDelta(SwitchSize);
}

void SwitchSet::OnToggleUpdate(const engine::Ptr<engine::Toggle>& toggle) {
    int index = static_cast<int>(std::find(Toggles.begin(), Toggles.end(), toggle) - Toggles.begin());
    engine::Ptr<SwitchSet> self(this);
    // Going from tab 0 to tab 2 makes two calls. Toggle 0 is off and raises only OnUpdateToggle;
    // toggle 2 is on, sets Active to 2 and raises both events.
    if (toggle->IsOn && index != Active) {
        Active = index;
        OnValueChanged(self);
    }
    OnUpdateToggle(self);
}

void SwitchSet::SetActive(int index) {
    // Set before the toggle changes, so OnToggleUpdate finds index equal to Active and doesn't
    // raise OnValueChanged. Before the tabs exist, the index is only stored, and GenerateSwitch
    // applies it later.
    Active = index;
    if (!Toggles.empty()) GetToggle(index)->Set(true);
}

void SwitchSet::SetTexts(const std::vector<std::string>& textlist) {
    // Needs at least one entry in textlist for each label.
    for (std::size_t i = 0; i < SwitchLabels.size(); ++i) {
        SwitchLabels[i]->SetText(textlist[i]);
        SwitchLabels[i]->Get<TextSetter>()->IsName = true;
    }
    EqualizeSizes(SwitchLabels);
}

REGISTER_COMPONENT(SwitchSet)

}  // namespace game
