#pragma once
#include <optional>

#include "engine/core/Action.h"
#include "engine/core/Color.h"
#include "engine/core/Component.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "game/ui/screens/Loading.h"

namespace game {

// The panel over the whole screen that hides the change from one scene to the next, black or white, and the
// iris that closes on a point. It also holds the blocker that takes touches meanwhile. Clear and idle by
// default.
class FadeScreen : public engine::Component {
public:
    enum class ScreenState { NONE, FADE_IN, FADE_OUT, FADE_IN_OF_WHISPER, FADE_OUT_OF_WHISPER };

    // Towards opaque, and back to clear. A time of 0 or less is over within the call. A new fade replaces a
    // running one, whose callback is dropped. The last flag places the panel behind (out) or before (in) the
    // loading screen.
    void FadeOut(float time, engine::Action<> onFinishCallback, bool isWhite = false,
                 bool isLoadingTemplateOn = false);
    void FadeIn(float time, engine::Action<> onFinishCallback, bool isWhite = false,
                bool isLoadingTemplateOn = false);
    void FadeOutOfWhisper(float time, engine::Action<> onFinishCallback);
    void FadeInOfWhisper(float time, engine::Action<> onFinishCallback);
    void FadeRelease();
    void MaskRaycastEnable(bool enable);  // takes all touches
    bool MaskRaycastIsOn() const { return MaskRaycast->ActiveSelf(); }

    ScreenState CurrentScreenState() const { return state; }
    float Alpha() const { return color.a; }

    void OnCreated() override;
    void OnFrame() override;

private:
    void Begin(ScreenState newState, float alpha, float rate, engine::Action<> onFinishCallback,
               bool isWhite);
    void Finish();
    void Paint(float alpha);
    void ShowMasks(bool panel, bool object);
    void StepWhisperOut();
    void StepWhisperIn();
    float WhisperScale() const;
    void SetWhisperScale(float scale);

    engine::Ptr<engine::Graphic> ScreenPanel;
    engine::Ptr<engine::Canvas> FadeCanvas;
    engine::Ptr<engine::SceneObject> MaskPanel;  // scaled by the iris
    engine::Ptr<engine::SceneObject> MaskObject;
    engine::Ptr<engine::SceneObject> MaskRaycast;  // takes touches
    int BackLayout = -1;
    int ForwardLayout = 1;

    ScreenState state = ScreenState::NONE;
    engine::Color color{0, 0, 0, 0};
    float ScreenAlphaToSec = 0;
    engine::Action<> FinishCallBack;
    bool IsWhisperWait = false;
    int WhisperWaitFrame = 0;
    std::optional<LoadingHold> busy;  // while the iris is closed

    BOOST_DESCRIBE_CLASS(FadeScreen, (engine::Component), (), (),
                         (ScreenPanel, FadeCanvas, MaskPanel, MaskObject, MaskRaycast, BackLayout,
                          ForwardLayout))
};

}  // namespace game
