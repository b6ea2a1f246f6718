#pragma once
#include <string>

#include "engine/draw/Camera.h"
#include "engine/ui/Text.h"

namespace game {

// Renders the name on a shirt to a texture, with a text object and a camera that renders only once.
class FootballerNameTextView : public engine::Component {
public:
    static constexpr const char* PrefabPath = "FootBaller/Prefab/TextFontRendererCanvasPrefab";

    // Returns a texture with white text, which is rendered immediately.
    static engine::TextureRef SetUpTextTexture(const std::string& footballerName);

private:
    engine::Ptr<engine::Camera> RenderTextureCamera;
    engine::Ptr<engine::Text> FootballerNameText;

    BOOST_DESCRIBE_CLASS(FootballerNameTextView, (engine::Component), (), (),
                         (RenderTextureCamera, FootballerNameText))
};

}  // namespace game
