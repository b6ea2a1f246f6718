#include "engine/ui/DropDown.h"

#include <algorithm>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/TouchArea.h"

namespace engine {
namespace {

// Over everything else of the same camera.
void PutInFront(const Ptr<SceneObject>& object, int order) {
    Ptr<Canvas> canvas = object->Get<Canvas>();
    if (!canvas) canvas = object->AddComponent<Canvas>();
    canvas->SetOwnOrder(true);
    canvas->SetSortingOrder(order);
}

}  // namespace

void DropDown::SetSilently(int value) {
    Value = std::clamp(value, 0, std::max(0, static_cast<int>(Options.size()) - 1));
    if (Shown) Shown->SetText(Options.empty() ? "" : Options[Value]);
}

void DropDown::Set(int value) {
    int before = Value;
    SetSilently(value);
    if (Value != before) OnValueChanged(Value);
}

void DropDown::OnEnabled() {
    Selectable::OnEnabled();
    if (List) List->SetActive(false);
    SetSilently(Value);
}

void DropDown::OnDisabled() {
    Close();
    Selectable::OnDisabled();
}

void DropDown::OnPointerClick(PointerEvent&) {
    if (!IsInteractable()) return;
    IsOpen() ? Close() : Open();
}

void DropDown::Open() {
    if (!List || List->Children().empty() || Options.empty()) return;
    ground = SceneObject::NewRect("DropDownGround", Canvas::Of(Object())->Root()->Object());
    ground->layer = Object()->layer;
    ground->transform.SetAnchors({0, 0}, {1, 1});
    ground->transform.SetSizeDelta({0, 0});
    PutInFront(ground, 30000);
    ground->AddComponent<TouchArea>();
    ground->AddComponent<Button>()->OnClick.Add({this, &DropDown::Close});
    PutInFront(List, 30001);
    MakeLines();
    List->SetActive(true);
}

void DropDown::MakeLines() {
    Ptr<SceneObject> pattern = List->Children()[0];
    pattern->SetActive(false);
    for (int i = 0; i < static_cast<int>(Options.size()); ++i) {
        Ptr<SceneObject> line = Instantiate(pattern, List);
        line->name = "Option" + std::to_string(i);
        if (Ptr<Text> text = line->GetInChildren<Text>(true)) text->SetText(Options[i]);
        if (Ptr<Button> button = line->GetInChildren<Button>(true))
            button->OnClick.Add({this, [this, i] {
                                     Close();
                                     Set(i);
                                 }});
        line->SetActive(true);
        lines.push_back(line);
    }
}

void DropDown::Close() {
    if (!IsOpen()) return;
    for (const auto& line : std::exchange(lines, {})) Destroy(line);
    Destroy(std::exchange(ground, nullptr));
    if (List) List->SetActive(false);
}

REGISTER_COMPONENT(DropDown)

}  // namespace engine
