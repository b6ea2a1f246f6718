#pragma once
#include <optional>

#include "engine/core/Action.h"
#include "engine/core/Color.h"
#include "engine/core/Component.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "game/ui/screens/Loading.h"

namespace game {

// Full-screen fades between screens: to black, to white, or with an iris that closes to a point ("whisper").
// Also contains the object that blocks touches while the screen changes.
class FadeScreen : public engine::Component {
public:
    enum class ScreenState { NONE, FADE_IN, FADE_OUT, FADE_IN_OF_WHISPER, FADE_OUT_OF_WHISPER };

    // FadeOut covers the screen, FadeIn reveals it. A new fade replaces the current one and discards its
    // callback. If isLoadingTemplateOn is true, FadeOut leaves the loading indicator visible.
    void FadeOut(float time, engine::Action<> onFinishCallback, bool isWhite = false,
                 bool isLoadingTemplateOn = false);
    void FadeIn(float time, engine::Action<> onFinishCallback, bool isWhite = false,
                bool isLoadingTemplateOn = false);
    void FadeOutOfWhisper(float time, engine::Action<> onFinishCallback);
    void FadeInOfWhisper(float time, engine::Action<> onFinishCallback);
    void FadeRelease();                   // stops the current fade and reveals the screen
    void MaskRaycastEnable(bool enable);  // if true, blocks all touches
    bool IsMaskRaycastOn() const { return MaskRaycast->ActiveSelf(); }

    ScreenState CurrentScreenState() const { return state; }
    float Alpha() const { return color.a; }

    void OnCreated() override;
    void OnFrame() override;

private:
    // The parameters of a fade. By default, the screen is clear and stays clear.
    struct Fade {
        ScreenState state = ScreenState::NONE;
        float startAlpha = 0;
        float rate = 0;  // change per second of the opacity or, for an iris, of its scale
        bool isWhite = false;
        engine::Action<> onFinish;
    };
    void Begin(Fade fade);
    void SkipFade(float finalAlpha, const engine::Action<>& onFinish, bool isWhite = false);
    void Finish();
    void Paint(float alpha);
    void StepWhisperOut();
    void StepWhisperIn();
    float IrisScale() const;
    void SetIrisScale(float scale);

    engine::Ptr<engine::Graphic> ScreenPanel;
    engine::Ptr<engine::Canvas> FadeCanvas;
    engine::Ptr<engine::SceneObject> MaskPanel;    // the iris, which opens and closes by scaling
    engine::Ptr<engine::SceneObject> MaskObject;   // the visible part of the iris, a black image with a hole
    engine::Ptr<engine::SceneObject> MaskRaycast;  // blocks touches
    int BackLayout = -1, ForwardLayout = 1;  // sorting orders behind and in front of the loading indicator

    ScreenState state = ScreenState::NONE;
    engine::Color color{0, 0, 0, 0};
    float ScreenAlphaToSec = 0;  // the rate of the current fade
    engine::Action<> FinishCallBack;
    bool IsWhisperWait = false;        // true once the closing iris has reached its pause
    int WhisperWaitFrame = 0;          // remaining frames of the pause
    std::optional<LoadingScope> busy;  // shows the loading indicator while the iris is closed

    BOOST_DESCRIBE_CLASS(FadeScreen, (engine::Component), (), (),
                         (ScreenPanel, FadeCanvas, MaskPanel, MaskObject, MaskRaycast, BackLayout,
                          ForwardLayout))
};

}  // namespace game
