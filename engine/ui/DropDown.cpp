/*
 * Runs a drop-down through its closed and open states. Opening creates a backdrop and one copy of
 * the template per option; closing destroys them again, and the backdrop pointer doubles as the
 * open flag. A tap on an option closes the list and then goes through Set, which relies on
 * SetSilently to limit the index and refresh the text.
 */
#include "engine/ui/DropDown.h"

#include <algorithm>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/TouchArea.h"

namespace engine {
namespace {

// Sorting orders of an open list. They are higher than those of all other canvases.
constexpr int backdropOrder = 30000, openListOrder = 30001;

// Moves the object in front of everything else that is rendered by the same camera.
void PutInFront(const Ptr<SceneObject>& object, int order) {
    Ptr<Canvas> canvas = object->Get<Canvas>();
    if (!canvas) canvas = object->AddComponent<Canvas>();
    canvas->SetOwnOrder(true);
    canvas->SetSortingOrder(order);
}

}  // namespace

void DropDown::SetSilently(int value) {
    // The inner max keeps the upper bound at 0 when there are no options, because std::clamp needs
    // bounds in order. With three options, 7 becomes 2 and -1 becomes 0.
    Value = std::clamp(value, 0, std::max(0, static_cast<int>(Options.size()) - 1));
    if (ValueText) ValueText->SetText(Options.empty() ? "" : Options[Value]);
}

void DropDown::Set(int value) {
    const int previous = Value;
    SetSilently(value);
    // Compares the value after clamping, so Set(9) raises no event if the last of three options is
    // already selected.
    if (Value != previous) OnValueChanged(Value);
}

void DropDown::OnEnabled() {
    Selectable::OnEnabled();
    if (List) List->SetActive(false);
    // Brings a stored index into range and shows its text without raising OnValueChanged.
    SetSilently(Value);
}

void DropDown::OnDisabled() {
    Close();
    Selectable::OnDisabled();
}

void DropDown::OnPointerClick(PointerEvent&) {
    if (!IsInteractable()) return;
    if (IsOpen())
        Close();
    else
        Open();
}

void DropDown::Open() {
    // Returns before the backdrop exists, so IsOpen stays false when there is nothing to show.
    if (!List || List->Children().empty() || Options.empty()) return;
    CreateBackdrop();
    PutInFront(List, openListOrder);
    CreateItems();
    List->SetActive(true);
}

void DropDown::CreateBackdrop() {
    // The parent is the root canvas, so anchors from 0 to 1 stretch the backdrop over that canvas
    // and not just over the control.
    backdrop = SceneObject::NewRect("DropDownBackdrop", Canvas::Of(Object())->Root()->Object());
    backdrop->layer = Object()->layer;
    backdrop->transform.SetAnchors({0, 0}, {1, 1});
    backdrop->transform.SetSizeDelta({0, 0});
    PutInFront(backdrop, backdropOrder);
    backdrop->AddComponent<TouchArea>();
    backdrop->AddComponent<Button>()->OnClick.Add({this, &DropDown::Close});
}

void DropDown::CreateItems() {
    // The template stays in the list as its first child. Only the copies are stored in `items`, so
    // Close leaves the template for the next opening.
    Ptr<SceneObject> itemTemplate = List->Children()[0];
    itemTemplate->SetActive(false);
    for (int i = 0; i < static_cast<int>(Options.size()); ++i) {
        Ptr<SceneObject> item = Instantiate(itemTemplate, List);
        item->name = "Option" + std::to_string(i);
        if (Ptr<Text> text = item->GetInChildren<Text>(true)) text->SetText(Options[i]);
        if (Ptr<Button> button = item->GetInChildren<Button>(true))
            button->OnClick.Add({this, [this, i] { Choose(i); }});
        item->SetActive(true);
        items.push_back(item);
    }
}

void DropDown::Choose(int option) {
    // Closes first, so that handlers of OnValueChanged find the list closed and may change the
    // options.
    Close();
    Set(option);
}

void DropDown::Close() {
    if (!IsOpen()) return;
    for (const auto& item : items) Destroy(item);
    items.clear();
    Destroy(backdrop);
    backdrop = nullptr;
    if (List) List->SetActive(false);
}

REGISTER_COMPONENT(DropDown)

}  // namespace engine
