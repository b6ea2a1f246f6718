#pragma once
#include <string>

#include "engine/draw/Camera.h"
#include "engine/ui/Text.h"

namespace game {

// Renders the name for a footballer's shirt to a texture, using a text object and a camera.
class FootballerNameTextView : public engine::Component {
public:
    static constexpr const char* PrefabPath = "FootBaller/Prefab/TextFontRendererCanvasPrefab";

    // Returns a texture with the name in white. Renders it immediately.
    static engine::TextureRef SetUpTextTexture(const std::string& footballerName);

private:
    engine::Ptr<engine::Camera> RenderTextureCamera;
    engine::Ptr<engine::Text> FootballerNameText;

    BOOST_DESCRIBE_CLASS(FootballerNameTextView, (engine::Component), (), (),
                         (RenderTextureCamera, FootballerNameText))
};

}  // namespace game
