#pragma once
#include <GLES3/gl3.h>

#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/draw/GpuResource.h"
#include "engine/resources/Texture.h"

namespace engine {

// The GPU copy of a texture. The texture is uploaded when it is first drawn, and again after each change.
struct GpuTexture : GpuResource {
    GLuint textureId = 0;         // OpenGL texture; 0: not created yet
    int uploadedVersion = -1;     // version of the uploaded pixels; -1: not uploaded yet
    std::size_t fingerprint = 0;  // changes when existing pixels change, but not when glyphs are added
    int fingerprintVersion = -1;  // texture version for which `fingerprint` was last updated
    bool isMinified = false;      // the texture is drawn at a reduced size and needs mipmaps
    bool lacksMipmaps = false;
    bool isOpaque = false;  // all pixels are opaque

    // The remaining fields are only used by render textures. Cameras draw into `framebuffer`, which is
    // multisampled. The result is then resolved to the texture, which is attached to `resolvedFramebuffer`.
    GLuint framebuffer = 0, resolvedFramebuffer = 0, colorBuffer = 0, depthBuffer = 0;
    DrawList drawList;       // everything that the texture currently shows
    PixelRect filledRegion;  // only if frames are cached: bounds of all non-zero pixels
    struct CachedFrame {
        DrawList drawList;
        PixelRect filledRegion;
        GLuint textureId;
    };
    // Earlier frames that can be shown again (see RenderTexture::maxCachedFrames), oldest first.
    std::vector<CachedFrame> cachedFrames;

    void RenewFingerprint();
    void AddMissingMipmaps();
    void CreateFramebuffers(int width, int height);
    void DeleteFramebuffers();
    // Swaps the current image with the cached frame that was rendered from `wanted`. Returns false if there
    // is no such frame.
    bool RestoreCachedFrame(const DrawList& wanted);
    // Keeps the current image as a cached frame, and provides another OpenGL texture for the next frame. If
    // there are more than `maxCount` cached frames, reuses the texture of the oldest.
    void CacheCurrentFrame(Texture& texture, std::size_t maxCount);
    ~GpuTexture();
};

GpuTexture& EnsureUploaded(Texture& texture);

// Returns a value that changes when existing pixels of the texture change, so the renderer can detect what
// must be redrawn. Adding glyphs to a glyph texture doesn't change the value.
std::size_t FingerprintOf(Texture& texture);

// Marks a texture that is drawn at a reduced size. AddRequestedMipmaps creates the mipmaps of all marked
// textures.
void RequestMipmaps(Texture& texture);
void AddRequestedMipmaps();

}  // namespace engine
