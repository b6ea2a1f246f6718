#pragma once
#include <string>

#include "engine/core/Action.h"
#include "engine/ui/Text.h"

namespace game {

// How many there are, or how many of how many; then with a button that makes room for more, as long as the
// player can.
class TotalViewSet : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    static constexpr int ViewMaxCount = 999;
    static constexpr const char* HaveAndMaXTextFormat = "{0} / {1}";

    static bool IsRoomForSale();  // the player may still extend his roster

    int GetCount() const { return Total; }
    void SetCount(int count);
    void SetCount(int haveCount, int maxCount, engine::Action<> buttonAction);
    void SetPlusButtonActive(bool isActive) { PlusButtonObject->SetActive(isActive); }
    void UpdateAction(engine::Action<> buttonAction);  // only where there was one

    void OnClick() { ClickAction(); }

private:
    void SetupPlusButton(engine::Action<> buttonAction);

    engine::Ptr<engine::Text> TotalText;
    ObjectPtr PlusButtonObject;  // off until there is something to buy
    int Total = 0;
    engine::Action<> ClickAction;

    BOOST_DESCRIBE_CLASS(TotalViewSet, (engine::Component), (OnClick), (),
                         (TotalText, PlusButtonObject, ClickAction))
};

}  // namespace game
