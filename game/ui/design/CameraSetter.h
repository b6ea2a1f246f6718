/*
 * Declares a component that sets up a camera from three fields as soon as it is created enabled.
 * Setting selects how much is written, while Depth picks a row of depthTypeValues that gives both
 * the depth number and the name of the render layer. The two static functions read the same table
 * for callers without a component.
 */
#pragma once
#include "engine/core/Component.h"
#include "game/core/EnumAttribute.h"

namespace game {

// Configures the camera component on the same object: the camera's depth, the render layer that it draws, and
// its projection. By default, it becomes a 2D camera for the middle layer of the screen.
class CameraSetter : public engine::Component {
public:
    enum class SettingType {
        Non = 0,
        DepthOnly = 100,
        Standard2D = 1000,
        // Leaves the camera's layer mask as it is; the rest is the same as Standard2D.
        Standard2D_ExceptCullingMask = 1001,
        Standard3D = 2000,
        StandardRenderTexture = 3000,
        // Differs from StandardRenderTexture only in the background alpha: 1 instead of 0.
        EffectRenderTexture = 3010,
    };
    // The layers of the screen, from back to front.
    enum class DepthType {
        // Skips depth and layer; has no row in depthTypeValues.
        Non = 0,
        Background = 100,
        Scene_Under = 1000,
        Scene_Middle = 1010,
        Scene_Over = 1020,
        Header = 10000,
        CommonDialog = 15000,
        ScreenMask = 20000,
        SystemDialog = 21000,
        TouchEffect = 30000,
        RenderTexture1 = 40000,
        RenderTexture2 = 41000,
    };

    static constexpr float DefaultFieldOfView = 35;
    static constexpr float RenderTextureOrthographicSize = 60;

    SettingType Setting = SettingType::Standard2D;
    DepthType Depth = DepthType::Scene_Middle;
    // Added to the number of Depth: Header with 5 gives 1000 + 5 = 1005. An offset of 100 lifts
    // Scene_Under to the depth of Scene_Middle.
    int DepthOffset = 0;

    void Setup();
    static int CalcDepth(DepthType basis, int offset);
    static int GetCullingMask(DepthType basis);

    void OnCreated() override {
        if (IsEnabled()) Setup();
    }

private:
    void ChooseLayer();
    void SetProjection();

    // Boost.Describe sees only the names listed here, so a new enumerator or field must be added
    // to its list.
    BOOST_DESCRIBE_NESTED_ENUM(SettingType, Non, DepthOnly, Standard2D, Standard2D_ExceptCullingMask,
                               Standard3D, StandardRenderTexture, EffectRenderTexture)
    BOOST_DESCRIBE_NESTED_ENUM(DepthType, Non, Background, Scene_Under, Scene_Middle, Scene_Over, Header,
                               CommonDialog, ScreenMask, SystemDialog, TouchEffect, RenderTexture1,
                               RenderTexture2)
    BOOST_DESCRIBE_CLASS(CameraSetter, (engine::Component), (Setting, Depth, DepthOffset), (), ())
};

// The depth is the NumberAttribute, not the enumerator's own value: RenderTexture1 is 40000 in the
// enum but has depth -100. The name must be one that RenderLayers knows, or GetCullingMask returns
// 0.
inline constexpr AttachedValues<CameraSetter::DepthType> depthTypeValues[] = {
    {CameraSetter::DepthType::Background, NumberAttribute(-1000), NameAttribute("Background")},
    {CameraSetter::DepthType::Scene_Under, NumberAttribute(-100), NameAttribute("Scene-under")},
    {CameraSetter::DepthType::Scene_Middle, NumberAttribute(0), NameAttribute("Scene-middle")},
    {CameraSetter::DepthType::Scene_Over, NumberAttribute(100), NameAttribute("Scene-over")},
    {CameraSetter::DepthType::Header, NumberAttribute(1000), NameAttribute("Header")},
    {CameraSetter::DepthType::CommonDialog, NumberAttribute(5000), NameAttribute("Common Dialog")},
    {CameraSetter::DepthType::ScreenMask, NumberAttribute(10000), NameAttribute("Screen Mask")},
    {CameraSetter::DepthType::SystemDialog, NumberAttribute(11000), NameAttribute("System Dialog")},
    {CameraSetter::DepthType::TouchEffect, NumberAttribute(20000), NameAttribute("Touch Effect")},
    {CameraSetter::DepthType::RenderTexture1, NumberAttribute(-100), NameAttribute("RenderTexture1")},
    {CameraSetter::DepthType::RenderTexture2, NumberAttribute(-100), NameAttribute("RenderTexture2")},
};
// The argument only selects the overload by its type; its value is not used.
constexpr std::span<const AttachedValues<CameraSetter::DepthType>> GetAttachedValues(
    CameraSetter::DepthType) {
    return depthTypeValues;
}

}  // namespace game
