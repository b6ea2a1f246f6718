#pragma once
#include "engine/core/Action.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/widgets/SelectableStateColorReflector.h"

namespace game {

// How a cell of a grid list answers the finger: a tap, a long press, neither when it was a drag, and only one
// cell at a time. It also frames the cell when it is chosen and dims it when it can't be.
class GridItemTouch : public engine::Component,
                      public engine::PointerDownHandler,
                      public engine::PointerUpHandler,
                      public engine::PointerClickHandler {
public:
    // What a tap and a long press do; a press of any length is a tap where nothing is said of long ones. A
    // cell that is used again forgets what it did before. Whether it looks touchable is up to its list, which
    // may have told it already.
    void SetUp(engine::Action<> tap, engine::Action<> longPress = nullptr);

    void SetActiveSelectFrame(bool isState, int selectedNum = 0);  // with its number among those chosen
    void SetIconPossibleTouch(bool isState);

    static inline bool CanLongTouchForMultiTap = true;  // no cell is held down

    void OnCreated() override { SetIconPossibleTouch(true); }
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    enum class EventType { None, Pressed, LongPress };

    engine::Ptr<engine::Button> IconButton;
    engine::Ptr<engine::SceneObject> SelectFrameObjectSquad, SelectFrameObjectRoster;
    engine::Ptr<engine::Text> RosterSelectNumText;
    engine::Ptr<engine::Image> MaskImage;
    engine::Ptr<SelectableStateColorReflector> ColorReflector;

    EventType Type = EventType::None;
    double StartTime = 0;
    bool isHeld = false;  // by the finger that closed the other cells
    engine::Action<> onTap, onLongPress;

    BOOST_DESCRIBE_CLASS(GridItemTouch, (engine::Component), (), (),
                         (IconButton, SelectFrameObjectSquad, SelectFrameObjectRoster, RosterSelectNumText,
                          MaskImage, ColorReflector, onTap, onLongPress))
};

}  // namespace game
