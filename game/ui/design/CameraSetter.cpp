/*
 * Applies the fields of a CameraSetter to the camera on the same object. Setup writes the depth
 * first, then the layer mask, then the projection, and stops early for settings that cover less.
 * Depth numbers and layer names both come from the attached values of DepthType, and a failed
 * lookup is logged and becomes 0 instead of an exception.
 */
#include "game/ui/design/CameraSetter.h"

#include <cstdio>

#include "engine/core/Register.h"
#include "engine/core/RenderLayers.h"
#include "engine/draw/Camera.h"

namespace game {

int CameraSetter::CalcDepth(DepthType basis, int offset) {
    try {
        return GetNumber(basis) + offset;
    } catch (const std::exception& e) {
        Debug::LogError("fail basis=[", EnumName(basis), "] offset=", offset, " e=", e.what());
        // The same value as Scene_Middle with offset 0, so only the log tells a failure from a
        // real depth.
        return 0;
    }
}

int CameraSetter::GetCullingMask(DepthType basis) {
    try {
        std::string name = GetName(basis);
        int layer = engine::RenderLayers::Number(name);
        // Layer 5 gives 1 << 5 = 0x20. A negative number leads to the message below and a mask of
        // 0.
        if (layer >= 0) return 1 << layer;
        Debug::LogError("not found layer name=[", name, "]  basis=[", EnumName(basis), "]");
    } catch (const std::exception& e) {
        Debug::LogError("fail basis=[", EnumName(basis), "] e=", e.what());
    }
    return 0;
}

void CameraSetter::Setup() {
    if (Setting == SettingType::Non) return;
    engine::Ptr<engine::Camera> camera = Get<engine::Camera>();
    if (Depth != DepthType::Non) {
        camera->Depth = static_cast<float>(CalcDepth(Depth, DepthOffset));
        if (Setting == SettingType::DepthOnly) return;
        if (Setting != SettingType::Standard2D_ExceptCullingMask) ChooseLayer();
    }
    SetProjection();
}

// Makes the camera draw only the layer that belongs to its depth.
void CameraSetter::ChooseLayer() {
    int mask = GetCullingMask(Depth), objectMask = 1 << Object()->layer;
    Get<engine::Camera>()->Layers = mask;
    // A failed lookup also ends in the warning: its mask is 0, while objectMask has one bit set.
    if (mask == objectMask) return;
    char masks[64];
    std::snprintf(masks, sizeof masks, "0x%08X gameObject=0x%08X", mask, objectMask);
    Debug::LogWarning("not match layer setting. cullingMask=", masks);
}

void CameraSetter::SetProjection() {
    using Clearing = engine::Camera::Clearing;
    engine::Ptr<engine::Camera> camera = Get<engine::Camera>();
    switch (Setting) {
        case SettingType::Standard2D:
        case SettingType::Standard2D_ExceptCullingMask:
            transform().SetLocalPosition(glm::vec3(0));
            // glm::quat takes w first, so this is no rotation.
            transform().SetLocalRotation(glm::quat(1, 0, 0, 0));
            transform().SetLocalScale(1);
            camera->Clear = Clearing::Depth;
            camera->Orthographic = true;
            camera->PixelUnits = true;
            break;
        case SettingType::Standard3D:
            camera->Orthographic = false;
            camera->FieldOfView = DefaultFieldOfView;
            break;
        case SettingType::StandardRenderTexture:
        case SettingType::EffectRenderTexture:
            camera->Clear = Clearing::Colour;
            camera->Background = {0, 0, 0, Setting == SettingType::EffectRenderTexture ? 1.0f : 0.0f};
            camera->Orthographic = true;
            camera->OrthographicSize = RenderTextureOrthographicSize;
            break;
        default:
            // DepthOnly arrives here when Depth is Non; it must not get the clipping distances
            // below.
            return;
    }
    camera->Near = 0.3f;
    camera->Far = 1000;
}

REGISTER_COMPONENT(CameraSetter)

}  // namespace game
