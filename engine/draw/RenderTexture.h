#pragma once
#include "engine/resources/Texture.h"

namespace engine {

// A texture that cameras render to (see Camera::Target). It can be used like any other texture.
class RenderTexture : public Texture {
public:
    RenderTexture(std::string name, int width, int height)
        : Texture(std::move(name), Bitmap{width, height, {}}) {}

    // Number of previous frames to cache in software rendering. If a frame recurs, as in a looped idle
    // animation, the cached frame is reused instead of being drawn again.
    int maxCachedFrames = 0;
};

using RenderTextureRef = std::shared_ptr<RenderTexture>;

// In content files, a render texture is defined by its size in pixels: "Target": [512, 512]. If an object
// that has a render texture is copied, the copy gets a new render texture of the same size.
template <>
struct FieldTraits<RenderTextureRef> {
    static void Read(const ContentNode& from, RenderTextureRef& field, ReferenceResolver& resolver);
    static void Copy(const RenderTextureRef& from, RenderTextureRef& to);
    static void Release(RenderTextureRef& field) { field = nullptr; }
};

}  // namespace engine
