#include "engine/draw/GpuTexture.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace engine {
namespace {

std::vector<std::weak_ptr<GpuTexture>> minifiedTextures;

// Returns true if the only change to the texture is that glyphs were added.
bool HasOnlyNewGlyphs(const Texture& texture) {
    const bool hasChangedRows = texture.changedRows.y > texture.changedRows.x;
    return texture.isCoverage && hasChangedRows;
}

// Returns the GPU copy of the texture. Renews its fingerprint if existing pixels have changed since the last
// call.
GpuTexture& EnsureFingerprint(Texture& texture) {
    auto& gpuTexture = EnsureGpuResource<GpuTexture>(texture.gpuResource);
    if (gpuTexture.fingerprintVersion == texture.version) return gpuTexture;

    const bool isNew = gpuTexture.fingerprintVersion < 0;
    if (isNew || !HasOnlyNewGlyphs(texture)) gpuTexture.RenewFingerprint();
    gpuTexture.fingerprintVersion = texture.version;
    gpuTexture.isOpaque = false;  // the opacity is unknown until the image is decoded
    return gpuTexture;
}

// Uploads successively halved versions of the image as mipmaps of the bound texture.
void UploadShrunkImages(Bitmap image) {
    for (GLint level = 1; image.width * image.height > 1; ++level) {
        image.Shrink(std::max(1, image.width / 2), std::max(1, image.height / 2));
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, image.width, image.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     image.pixels.data());
    }
}

// Creates the mipmaps of an uploaded texture. In software rendering, shrinking `image` is many times faster
// than glGenerateMipmap, which is only used if the pixels have already been freed.
void UploadMipmaps(GpuTexture& gpuTexture, Bitmap image) {
    glBindTexture(GL_TEXTURE_2D, gpuTexture.textureId);
    if (Renderer::IsSoftware() && !image.pixels.empty())
        UploadShrunkImages(std::move(image));
    else
        glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    gpuTexture.lacksMipmaps = false;
}

bool IsOpaque(const Bitmap& image) {
    for (std::size_t alpha = 3; alpha < image.pixels.size(); alpha += 4)
        if (image.pixels[alpha] != 255) return false;
    return true;
}

// Uploads a coverage texture to the bound OpenGL texture. If only glyphs were added since the last upload,
// uploads only the changed rows.
void UploadCoverage(const Texture& texture, bool isFirstUpload) {
    // Coverage textures have a single channel, the opacity. Shaders read it in all four channels, which
    // results in white with premultiplied alpha.
    for (GLenum channel :
         {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
        glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);

    if (isFirstUpload || !HasOnlyNewGlyphs(texture)) {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, texture.width, texture.height, 0, GL_RED, GL_UNSIGNED_BYTE,
                     texture.bitmap.pixels.data());
        return;
    }
    const int firstRow = texture.changedRows.x, rowCount = texture.changedRows.y - firstRow;
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstRow, texture.width, rowCount, GL_RED, GL_UNSIGNED_BYTE,
                    &texture.bitmap.pixels[firstRow * texture.width]);
}

// Uploads an image to the bound OpenGL texture, and then frees its pixels. If the image has no pixels, only
// reserves memory on the GPU.
void UploadImage(Bitmap& image, GpuTexture& gpuTexture) {
    const bool hasPixels = !image.pixels.empty();
    image.Premultiply();
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, image.width, image.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 hasPixels ? image.pixels.data() : nullptr);
    gpuTexture.lacksMipmaps = hasPixels;
    if (!hasPixels) return;

    if (IsOpaque(image)) {
        gpuTexture.isOpaque = true;
        gpuTexture.RenewFingerprint();
    }
    Bitmap uploaded{image.width, image.height, std::exchange(image.pixels, {}), image.isPremultiplied};
    if (gpuTexture.isMinified) UploadMipmaps(gpuTexture, std::move(uploaded));
}

void Upload(Texture& texture, GpuTexture& gpuTexture) {
    if (!gpuTexture.textureId) glGenTextures(1, &gpuTexture.textureId);
    glBindTexture(GL_TEXTURE_2D, gpuTexture.textureId);
    const GLint wrapMode = texture.isRepeating ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrapMode);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrapMode);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, texture.isPixelated ? GL_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);  // until there are mipmaps

    texture.AwaitDecoding();
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    const bool isFirstUpload = gpuTexture.uploadedVersion < 0;
    if (texture.isCoverage)
        UploadCoverage(texture, isFirstUpload);
    else
        UploadImage(texture.bitmap, gpuTexture);
    texture.changedRows = glm::ivec2(0);
    gpuTexture.uploadedVersion = texture.version;
}

}  // namespace

GpuTexture& EnsureUploaded(Texture& texture) {
    GpuTexture& gpuTexture = EnsureFingerprint(texture);
    if (gpuTexture.uploadedVersion != texture.version) Upload(texture, gpuTexture);
    return gpuTexture;
}

std::size_t FingerprintOf(Texture& texture) { return EnsureFingerprint(texture).fingerprint; }

void RequestMipmaps(Texture& texture) {
    auto& gpuTexture = EnsureGpuResource<GpuTexture>(texture.gpuResource);
    if (gpuTexture.isMinified) return;
    gpuTexture.isMinified = true;
    minifiedTextures.push_back(std::static_pointer_cast<GpuTexture>(texture.gpuResource));
}

void AddRequestedMipmaps() {
    std::erase_if(minifiedTextures, [](const std::weak_ptr<GpuTexture>& texture) {
        const auto gpuTexture = texture.lock();
        return !gpuTexture || !gpuTexture->IsAlive();
    });
    for (const auto& texture : minifiedTextures) texture.lock()->AddMissingMipmaps();
}

void GpuTexture::RenewFingerprint() {
    static std::size_t lastFingerprint = 0;
    fingerprint = ++lastFingerprint;
}

void GpuTexture::AddMissingMipmaps() {
    if (!lacksMipmaps) return;
    const Bitmap freedImage;  // the pixels are freed after each upload
    UploadMipmaps(*this, freedImage);
    RenewFingerprint();
}

void GpuTexture::CreateFramebuffers(int width, int height) {
    constexpr GLint wantedSamples = 4;
    GLint maxSamples = 0;  // 0 or 1 if the driver has no multisampling, as in some virtual machines
    glGetIntegerv(GL_MAX_SAMPLES, &maxSamples);
    const GLint samplesPerPixel = std::min(wantedSamples, maxSamples);

    glGenFramebuffers(1, &resolvedFramebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, resolvedFramebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, textureId, 0);

    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    auto attach = [&](GLuint& buffer, GLenum format, GLenum attachment) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samplesPerPixel, format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
    };
    attach(colorBuffer, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(depthBuffer, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
}

void GpuTexture::DeleteFramebuffers() {
    for (GLuint each : {framebuffer, resolvedFramebuffer}) glDeleteFramebuffers(1, &each);
    for (GLuint each : {colorBuffer, depthBuffer}) glDeleteRenderbuffers(1, &each);
    framebuffer = resolvedFramebuffer = colorBuffer = depthBuffer = 0;
}

bool GpuTexture::RestoreCachedFrame(const DrawList& wanted) {
    const auto frame = std::ranges::find(cachedFrames, wanted, &CachedFrame::drawList);
    if (frame == cachedFrames.end()) return false;
    std::swap(frame->drawList, drawList);
    std::swap(frame->filledRegion, filledRegion);
    std::swap(frame->textureId, textureId);
    RenewFingerprint();
    return true;
}

void GpuTexture::CacheCurrentFrame(Texture& texture, std::size_t maxCount) {
    cachedFrames.push_back({drawList, filledRegion, textureId});
    if (cachedFrames.size() > maxCount) {
        textureId = cachedFrames.front().textureId;
        cachedFrames.erase(cachedFrames.begin());
    } else {
        textureId = 0;  // makes Upload create a new OpenGL texture
        Upload(texture, *this);
    }

    glBindFramebuffer(GL_FRAMEBUFFER, resolvedFramebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, textureId, 0);
}

GpuTexture::~GpuTexture() {
    if (!IsAlive()) return;
    for (const CachedFrame& frame : cachedFrames) glDeleteTextures(1, &frame.textureId);
    glDeleteTextures(1, &textureId);
    DeleteFramebuffers();
}

}  // namespace engine
