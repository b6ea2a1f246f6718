#pragma once
#include <GLES3/gl3.h>

#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/draw/GpuResource.h"
#include "engine/resources/Texture.h"

namespace engine {

// The GPU copy of a texture. The texture is uploaded when it is first drawn, and again after each change.
struct GpuTexture : GpuResource {
    GLuint texture = 0;
    int version = -1;             // uploaded version of the texture; -1 if none
    std::size_t fingerprint = 0;  // changes when existing pixels change, but not when glyphs are added
    int trackedVersion = -1;      // version of the texture to which `fingerprint` belongs
    bool isMinified = false;      // drawn at a reduced size, so it needs mipmaps
    bool lacksMipmaps = false;    // uploaded without mipmaps
    bool isOpaque = false;        // all pixels are opaque
    DrawList drawItems;           // render textures: items of the current image
    PixelRect filledRegion;       // render textures with cached frames: bounds of all non-empty pixels
    // Only used by render textures. Cameras draw into the multisampled `framebuffer`. It is then resolved to
    // `resolvedFramebuffer`, whose colour attachment is `texture`.
    GLuint framebuffer = 0, resolvedFramebuffer = 0, color = 0, depth = 0;

    struct CachedFrame {
        DrawList drawItems;
        PixelRect filledRegion;
        GLuint texture;
    };
    // Cached frames of a render texture (see RenderTexture::maxCachedFrames), oldest first.
    std::vector<CachedFrame> cachedFrames;

    void RenewFingerprint();
    void AddMipmaps();  // does nothing if they exist
    void CreateFramebuffers(int width, int height);
    void DeleteFramebuffers();
    // Swaps the current image with a cached one that has the same draw list. Returns false if there is none.
    bool RestoreCachedFrame(const DrawList& list);
    // Adds the current image to the cache, which keeps the latest `maxCount` images. The next image is drawn
    // to another OpenGL texture.
    void CacheCurrentFrame(Texture& texture, std::size_t maxCount);
    ~GpuTexture();
};

GpuTexture& EnsureUploaded(Texture& texture);

// Doesn't upload the texture, so that only textures that are drawn use GPU memory.
std::size_t FingerprintOf(Texture& texture);

void RequestMipmaps(Texture& texture);
void AddRequestedMipmaps();  // for all textures passed to RequestMipmaps

}  // namespace engine
