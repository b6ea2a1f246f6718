#pragma once
#include "engine/core/Action.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/widgets/SelectableStateColorReflector.h"

namespace game {

// Handles taps and long presses on a cell of a grid. Ignores drags, and allows only one cell at a time to be
// pressed. Also displays a frame around a selected cell, and dims a cell that can't be selected.
class GridItemTouch : public engine::Component,
                      public engine::PointerDownHandler,
                      public engine::PointerUpHandler,
                      public engine::PointerClickHandler {
public:
    // Replaces the handlers for taps and long presses. Without a long-press handler, a press of any duration
    // counts as a tap.
    void SetUp(engine::Action<> tap, engine::Action<> longPress = nullptr);

    // Shows or hides the frame of a selected cell. selectedNum is the position of the cell in the order of
    // selection, starting at 1. The frame displays this number unless it is 0.
    void SetActiveSelectFrame(bool isState, int selectedNum = 0);
    void SetIconPossibleTouch(bool isState);  // if false, dims the cell and ignores taps

    // False while a cell is pressed, so a second finger can't press another cell.
    static inline bool CanLongTouchForMultiTap = true;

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
    bool isHeld = false;  // true while this cell is pressed
    engine::Action<> onTap, onLongPress;

    BOOST_DESCRIBE_CLASS(GridItemTouch, (engine::Component), (), (),
                         (IconButton, SelectFrameObjectSquad, SelectFrameObjectRoster, RosterSelectNumText,
                          MaskImage, ColorReflector, onTap, onLongPress))
};

}  // namespace game
