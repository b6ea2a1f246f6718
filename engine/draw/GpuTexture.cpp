#include "engine/draw/GpuTexture.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace engine {
namespace {

std::size_t lastFingerprint = 0;
std::vector<std::weak_ptr<void>> minifiedTextures;  // each points to a GpuTexture

// Returns true if the only change to the texture is that glyphs were added. `rows` is the range of changed
// pixel rows (see Texture::changedRows).
bool IsGlyphAddition(const Texture& texture, glm::ivec2 rows) {
    return texture.isCoverage && rows.y > rows.x;
}

// Renews the texture's fingerprint if existing pixels have changed since the last call.
GpuTexture& UpdateFingerprint(Texture& texture) {
    auto& copy = EnsureGpuResource<GpuTexture>(texture.gpuResource);
    if (copy.trackedVersion == texture.version) return copy;

    const bool isNew = copy.trackedVersion < 0;
    if (isNew || !IsGlyphAddition(texture, texture.changedRows)) copy.RenewFingerprint();
    copy.trackedVersion = texture.version;
    copy.isOpaque = false;  // the opacity is unknown until the image is decoded
    return copy;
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
void UploadMipmaps(GpuTexture& copy, Bitmap image) {
    glBindTexture(GL_TEXTURE_2D, copy.texture);
    if (Renderer::IsSoftware() && !image.pixels.empty())
        UploadShrunkImages(std::move(image));
    else
        glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    copy.lacksMipmaps = false;
}

bool IsOpaque(const Bitmap& image) {
    for (std::size_t alpha = 3; alpha < image.pixels.size(); alpha += 4)
        if (image.pixels[alpha] != 255) return false;
    return true;
}

// Uploads a coverage texture, or only its changed rows if the rest has been uploaded before.
void UploadCoverage(const Texture& texture, bool isUploaded) {
    // Coverage textures have a single channel, the opacity. Shaders read it in all four channels, which
    // results in white with premultiplied alpha.
    for (GLenum channel :
         {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
        glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);

    const glm::ivec2 rows = texture.changedRows;
    if (isUploaded && IsGlyphAddition(texture, rows))
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, rows.x, texture.width, rows.y - rows.x, GL_RED, GL_UNSIGNED_BYTE,
                        &texture.bitmap.pixels[rows.x * texture.width]);
    else
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, texture.width, texture.height, 0, GL_RED, GL_UNSIGNED_BYTE,
                     texture.bitmap.pixels.data());
}

// Uploads an image and then frees its pixels. If it has no pixels, only reserves memory on the GPU.
void UploadImage(Bitmap& image, GpuTexture& copy) {
    const bool hasPixels = !image.pixels.empty();
    image.Premultiply();
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, image.width, image.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 hasPixels ? image.pixels.data() : nullptr);
    copy.lacksMipmaps = hasPixels;
    if (!hasPixels) return;

    if (IsOpaque(image)) {
        copy.isOpaque = true;
        copy.RenewFingerprint();
    }
    auto pixels = std::exchange(image.pixels, {});
    if (copy.isMinified) UploadMipmaps(copy, {image.width, image.height, std::move(pixels), true});
}

void Upload(Texture& texture, GpuTexture& copy) {
    if (!copy.texture) glGenTextures(1, &copy.texture);
    glBindTexture(GL_TEXTURE_2D, copy.texture);
    const GLint wrapMode = texture.isRepeating ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrapMode);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrapMode);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, texture.isPixelated ? GL_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);  // until there are mipmaps

    texture.Await();
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (texture.isCoverage)
        UploadCoverage(texture, copy.version >= 0);
    else
        UploadImage(texture.bitmap, copy);
    texture.changedRows = glm::ivec2(0);
    copy.version = texture.version;
}

}  // namespace

void GpuTexture::RenewFingerprint() { fingerprint = ++lastFingerprint; }

void GpuTexture::AddMipmaps() {
    if (!lacksMipmaps) return;
    UploadMipmaps(*this, {});
    RenewFingerprint();
}

void AddRequestedMipmaps() {
    auto copyOf = [](const std::weak_ptr<void>& texture) {
        return std::static_pointer_cast<GpuTexture>(texture.lock());
    };
    std::erase_if(minifiedTextures, [&](const std::weak_ptr<void>& texture) {
        const auto copy = copyOf(texture);
        return !copy || !copy->IsAlive();
    });
    for (const auto& texture : minifiedTextures) copyOf(texture)->AddMipmaps();
}

void RequestMipmaps(Texture& texture) {
    auto& copy = EnsureGpuResource<GpuTexture>(texture.gpuResource);
    if (copy.isMinified) return;
    copy.isMinified = true;
    minifiedTextures.push_back(texture.gpuResource);
}

std::size_t FingerprintOf(Texture& texture) { return UpdateFingerprint(texture).fingerprint; }

GpuTexture& EnsureUploaded(Texture& texture) {
    GpuTexture& copy = UpdateFingerprint(texture);
    if (copy.version != texture.version) Upload(texture, copy);
    return copy;
}

bool GpuTexture::RestoreCachedFrame(const DrawList& list) {
    auto found = std::ranges::find(cachedFrames, list, &CachedFrame::drawItems);
    if (found == cachedFrames.end()) return false;
    std::swap(found->drawItems, drawItems);
    std::swap(found->filledRegion, filledRegion);
    std::swap(found->texture, texture);
    RenewFingerprint();
    return true;
}

void GpuTexture::CacheCurrentFrame(Texture& from, std::size_t maxCount) {
    cachedFrames.push_back({drawItems, filledRegion, texture});
    if (cachedFrames.size() > maxCount) {
        texture = cachedFrames.front().texture;
        cachedFrames.erase(cachedFrames.begin());
    } else {
        texture = 0;  // makes Upload create a new OpenGL texture
        Upload(from, *this);
    }

    glBindFramebuffer(GL_FRAMEBUFFER, resolvedFramebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

GpuTexture::~GpuTexture() {
    if (!IsAlive()) return;
    for (const CachedFrame& each : cachedFrames) glDeleteTextures(1, &each.texture);
    glDeleteTextures(1, &texture);
    DeleteFramebuffers();
}

void GpuTexture::DeleteFramebuffers() {
    for (GLuint each : {framebuffer, resolvedFramebuffer}) glDeleteFramebuffers(1, &each);
    for (GLuint each : {color, depth}) glDeleteRenderbuffers(1, &each);
    framebuffer = resolvedFramebuffer = color = depth = 0;
}

void GpuTexture::CreateFramebuffers(int width, int height) {
    constexpr GLsizei samplesPerPixel = 4;
    glGenFramebuffers(1, &resolvedFramebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, resolvedFramebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);

    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    auto attach = [&](GLuint& buffer, GLenum format, GLenum attachment) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samplesPerPixel, format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
    };
    attach(color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(depth, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
}

}  // namespace engine
