#pragma once
#include "engine/resources/Texture.h"

namespace engine {

// A texture that a camera draws into (Camera::Target), and that UI or meshes show like any other.
class RenderTexture : public Texture {
public:
    RenderTexture(std::string name, int width, int height)
        : Texture(std::move(name), Picture{width, height, {}}) {}

    // Without a real card, so many earlier pictures are kept: whatever looks like one of them again, as in
    // the loop of a man who breathes, isn't drawn again.
    int keptPictures = 0;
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
