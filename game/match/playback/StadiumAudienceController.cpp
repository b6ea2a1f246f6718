#include "game/match/playback/StadiumAudienceController.h"

#include "engine/core/Register.h"
#include "game/core/Utility.h"

namespace game {

void StadiumAudienceController::SetColor(engine::Color color, const StadiumParts::Renderers& renderers) {
    for (const auto& renderer : renderers)
        if (renderer) renderer->SetTint(color);
}

void StadiumAudienceController::SetColor(const std::string& colorCode,
                                         const StadiumParts::Renderers& renderers) {
    SetColor(Utility::GetHtmlStringColor(colorCode), renderers);
}

// Shows an image on flags or advertising boards. Also uses the image as the emission texture, so it is
// visible in the dark.
void StadiumAudienceController::SetImage(engine::TextureRef image, const StadiumParts::Renderers& renderers) {
    for (const auto& renderer : renderers) {
        if (!renderer) continue;
        for (const auto& material : renderer->Materials) {
            material->Texture = image;
            material->EmissionTexture = image;
            material->Tint = engine::Color();
        }
    }
}

REGISTER_COMPONENT(StadiumAudienceController)

}  // namespace game
