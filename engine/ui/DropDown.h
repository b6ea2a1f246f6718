#pragma once
#include <string>
#include <vector>

#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace engine {

// A control for selecting one of several options. It displays the selected option and, while it is open, a
// list of all options. `List` is a hidden child object; its first child is the template for the options, a
// Button with a Text. The list closes when an option is selected or when a touch lands outside it.
class DropDown : public Selectable, public PointerClickHandler {
public:
    Ptr<Text> ValueText;
    Ptr<SceneObject> List;
    std::vector<std::string> Options;
    int Value = 0;  // index of the selected option; use Set to change it
    Event<int> OnValueChanged;

    void Set(int value);
    void SetSilently(int value);
    bool IsOpen() const { return backdrop != nullptr; }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerClick(PointerEvent& event) override;

private:
    void Open();
    void Close();
    void CreateBackdrop();
    void CreateItems();
    void Choose(int option);  // called when an option in the open list is tapped

    Ptr<SceneObject> backdrop;  // fills the screen behind the open list; a touch on it closes the list
    std::vector<Ptr<SceneObject>> items;

    BOOST_DESCRIBE_CLASS(DropDown, (Selectable), (ValueText, List, Options, Value, OnValueChanged, Set), (),
                         ())
};

}  // namespace engine
