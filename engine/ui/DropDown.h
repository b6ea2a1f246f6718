#pragma once
#include <string>
#include <vector>

#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace engine {

// One choice of several: shows the chosen text, and a list of all while it is open. The list is a hidden
// object below it whose first child is the pattern of a line: something that can be clicked, with a text. It
// closes with a choice or a touch beside it.
class DropDown : public Selectable, public PointerClickHandler {
public:
    Ptr<Text> Shown;
    Ptr<SceneObject> List;
    std::vector<std::string> Options;
    int Value = 0;  // as content sets it; code calls Set
    Event<int> OnValueChanged;

    void Set(int value);
    void SetSilently(int value);
    bool IsOpen() const { return ground != nullptr; }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerClick(PointerEvent& event) override;

private:
    void Open();
    void Close();
    void MakeLines();

    Ptr<SceneObject> ground;  // behind the open list: takes the touches beside it
    std::vector<Ptr<SceneObject>> lines;

    BOOST_DESCRIBE_CLASS(DropDown, (Selectable), (Shown, List, Options, Value, OnValueChanged, Set), (), ())
};

}  // namespace engine
