#pragma once
#include <string>

#include "engine/draw/Camera.h"
#include "engine/ui/Text.h"

namespace game {

// Writes the names on shirts: a text in front of a camera that draws it a single time.
class FootballerNameTextView : public engine::Component {
public:
    static constexpr const char* PrefabPath = "FootBaller/Prefab/TextFontRendererCanvasPrefab";

    static engine::TextureRef SetUpTextTexture(const std::string& footballerName);  // white; at once

private:
    engine::Ptr<engine::Camera> RenderTextureCamera;
    engine::Ptr<engine::Text> FootballerNameText;

    BOOST_DESCRIBE_CLASS(FootballerNameTextView, (engine::Component), (), (),
                         (RenderTextureCamera, FootballerNameText))
};

}  // namespace game
