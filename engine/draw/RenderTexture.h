#pragma once
#include "engine/resources/Texture.h"

namespace engine {

// A texture that a camera draws into (Camera::Target), and that UI or meshes show like any other.
class RenderTexture : public Texture {
public:
    RenderTexture(std::string name, int width, int height)
        : Texture(std::move(name), Picture{width, height, {}}) {}
};

using RenderTextureRef = std::shared_ptr<RenderTexture>;

// Content makes one by its size in pixels: "Target": [512, 512]. A copied object draws into its own.
template <>
struct FieldTraits<RenderTextureRef> {
    static void Read(const ContentNode& from, RenderTextureRef& field, PrefabReader& reader);
    static void Copy(const RenderTextureRef& from, RenderTextureRef& to);
    static void Release(RenderTextureRef& field) { field = nullptr; }
};

}  // namespace engine
