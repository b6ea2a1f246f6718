#pragma once
#include <string>

#include "engine/core/Action.h"
#include "engine/ui/Text.h"

namespace game {

// Shows the number of entries in a list, optionally with the maximum and a button for buying more roster
// slots. The button is hidden if the player can't buy any more.
class TotalViewSet : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    static constexpr int ViewMaxCount = 999;
    static constexpr const char* HaveAndMaXTextFormat = "{0} / {1}";

    int GetCount() const { return Total; }
    void SetCount(int count);
    void SetCount(int haveCount, int maxCount, engine::Action<> buttonAction);
    void SetPlusButtonActive(bool isActive) { PlusButtonObject->SetActive(isActive); }
    // Replaces the click handler of the button for buying roster slots. Has no effect if the button doesn't
    // have a handler yet.
    void UpdateAction(engine::Action<> buttonAction);

    void OnClick() { ClickAction(); }

private:
    void SetupPlusButton(engine::Action<> buttonAction);

    engine::Ptr<engine::Text> TotalText;
    ObjectPtr PlusButtonObject;  // the button for buying roster slots
    int Total = 0;
    engine::Action<> ClickAction;

    BOOST_DESCRIBE_CLASS(TotalViewSet, (engine::Component), (OnClick), (),
                         (TotalText, PlusButtonObject, ClickAction))
};

}  // namespace game
