/*
 * Applies the fields of a CanvasSetter to the canvas on the same object: sorting order first, then
 * render mode, plane distance and fit. OrderOnly ends after the first step, and a failed order
 * lookup gives 0, the order of Middle.
 */
#include "game/ui/design/CanvasSetter.h"

#include "engine/core/Register.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"

namespace game {

int CanvasSetter::CalcOrder(OrderType basis, int offset) {
    try {
        return GetNumber(basis) + offset;
    } catch (const std::exception& e) {
        game::Debug::LogError("fail basis=[", EnumName(basis), "] offset=", offset, " e=", e.what());
        return 0;
    }
}

void CanvasSetter::Setup() {
    using engine::Canvas;
    if (Setting == SettingType::Non) return;
    engine::Ptr<Canvas> canvas = Get<Canvas>();
    if (Order != OrderType::Non) canvas->SetSortingOrder(CalcOrder(Order, OrderOffset));
    if (Setting == SettingType::OrderOnly) return;

    const bool isBackground = Setting == SettingType::Background;
    if (Setting == SettingType::Debug) {
        canvas->SetMode(Canvas::Kind::Overlay);
    } else {
        canvas->SetMode(Canvas::Kind::Camera);
        // Puts backgrounds behind the other canvases. 1000 is also the Far distance that
        // CameraSetter sets, so a greater value would lie beyond it.
        canvas->SetPlaneDistance(isBackground ? 1000 : 100);
        if (!canvas->GetCamera()) game::Debug::LogWarning("not set camera");
    }

    // Backgrounds fill the screen and may be cropped. All other canvases are completely visible at any aspect
    // ratio.
    canvas->SetFit(isBackground ? Canvas::ScaleMode::Shrink : Canvas::ScaleMode::Expand);
}

REGISTER_COMPONENT(CanvasSetter)

}  // namespace game
