#pragma once
#include <string>

#include "engine/core/Action.h"
#include "engine/ui/Text.h"

namespace game {

// Shows a count, optionally with a maximum and a button for increasing it. The button is hidden if the player
// can't buy any more slots.
class TotalViewSet : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    static constexpr int ViewMaxCount = 999;
    static constexpr const char* HaveAndMaXTextFormat = "{0} / {1}";

    static bool IsRoomForSale();  // true if the player can still buy roster slots

    int GetCount() const { return Total; }
    void SetCount(int count);
    void SetCount(int haveCount, int maxCount, engine::Action<> buttonAction);
    void SetPlusButtonActive(bool isActive) { PlusButtonObject->SetActive(isActive); }
    void UpdateAction(engine::Action<> buttonAction);  // replaces the button's action, if it has one

    void OnClick() { ClickAction(); }

private:
    void SetupPlusButton(engine::Action<> buttonAction);

    engine::Ptr<engine::Text> TotalText;
    ObjectPtr PlusButtonObject;  // hidden if there is nothing to buy
    int Total = 0;
    engine::Action<> ClickAction;

    BOOST_DESCRIBE_CLASS(TotalViewSet, (engine::Component), (OnClick), (),
                         (TotalText, PlusButtonObject, ClickAction))
};

}  // namespace game
