#pragma once
#include "engine/resources/Texture.h"

namespace engine {

// A texture that a camera draws into (Camera::Target), and that UI or meshes show like any other.
class RenderTexture : public Texture {
public:
    RenderTexture(std::string name, int width, int height)
        : Texture(std::move(name), Picture{width, height, {}}) {}
};

}  // namespace engine
