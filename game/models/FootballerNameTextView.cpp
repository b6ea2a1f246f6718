#include "game/models/FootballerNameTextView.h"

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/draw/Renderer.h"

namespace game {

// Renders the name with a temporary text object and returns the texture.
engine::TextureRef FootballerNameTextView::SetUpTextTexture(const std::string& footballerName) {
    auto view = engine::Instantiate<FootballerNameTextView>(PrefabPath);
    engine::RenderTextureRef texture = view->RenderTextureCamera->Target;
    view->FootballerNameText->SetText(footballerName);
    engine::Renderer::DrawNow({view->RenderTextureCamera.Raw()});
    engine::DestroyNow(view->Object());
    return texture;
}

REGISTER_COMPONENT(FootballerNameTextView)

}  // namespace game
