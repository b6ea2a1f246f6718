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

// Creates the mipmaps of an uploaded texture. In software rendering, shrinking `image` is many times faster
// than glGenerateMipmap, which is only used if the pixels have already been freed.
void UploadMipmaps(GpuTexture& copy, Bitmap image) {
    glBindTexture(GL_TEXTURE_2D, copy.texture);
    const bool isShrunkOnCpu = Renderer::IsSoftware() && !image.pixels.empty();
    if (!isShrunkOnCpu) glGenerateMipmap(GL_TEXTURE_2D);
    for (GLint level = 1; isShrunkOnCpu && image.width * image.height > 1; ++level) {
        image.Shrink(std::max(1, image.width / 2), std::max(1, image.height / 2));
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, image.width, image.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     image.pixels.data());
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    copy.lacksMipmaps = false;
}

bool IsOpaque(const Bitmap& image) {
    for (std::size_t i = 3; i < image.pixels.size(); i += 4)
        if (image.pixels[i] != 255) return false;
    return true;
}

void Upload(Texture& texture, GpuTexture& copy) {
    if (!copy.texture) glGenTextures(1, &copy.texture);
    glBindTexture(GL_TEXTURE_2D, copy.texture);
    GLint wrapMode = texture.isRepeating ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrapMode);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrapMode);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, texture.isPixelated ? GL_NEAREST : GL_LINEAR);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    texture.Await();
    glm::ivec2 rows = std::exchange(texture.changedRows, glm::ivec2(0));
    bool isGlyphAddition = copy.version >= 0 && IsGlyphAddition(texture, rows);
    bool hasPixels = !texture.bitmap.pixels.empty();
    if (texture.isCoverage) {
        // Coverage textures have a single channel, the opacity. Shaders read it in all four channels, which
        // results in white with premultiplied alpha.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        for (GLenum channel :
             {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
        if (isGlyphAddition)
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, rows.x, texture.width, rows.y - rows.x, GL_RED,
                            GL_UNSIGNED_BYTE, &texture.bitmap.pixels[rows.x * texture.width]);
        else
            glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, texture.width, texture.height, 0, GL_RED, GL_UNSIGNED_BYTE,
                         texture.bitmap.pixels.data());
    } else {
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        texture.bitmap.Premultiply();
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.bitmap.width, texture.bitmap.height, 0, GL_RGBA,
                     GL_UNSIGNED_BYTE, hasPixels ? texture.bitmap.pixels.data() : nullptr);
        copy.lacksMipmaps = hasPixels;
        if (hasPixels && IsOpaque(texture.bitmap)) {
            copy.isOpaque = true;
            copy.RenewFingerprint();
        }
        auto pixels = std::exchange(texture.bitmap.pixels, {});  // frees the memory after the upload
        if (hasPixels && copy.isMinified)
            UploadMipmaps(copy, {texture.bitmap.width, texture.bitmap.height, std::move(pixels), true});
    }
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
    std::erase_if(minifiedTextures, [](const auto& each) {
        auto copy = std::static_pointer_cast<GpuTexture>(each.lock());
        const bool isAlive = copy && copy->IsAlive();
        if (isAlive) copy->AddMipmaps();
        return !isAlive;
    });
}

void RequestMipmaps(Texture& texture) {
    if (!std::exchange(EnsureGpuResource<GpuTexture>(texture.gpuResource).isMinified, true))
        minifiedTextures.push_back(texture.gpuResource);
}

std::size_t FingerprintOf(Texture& texture) {
    auto& copy = EnsureGpuResource<GpuTexture>(texture.gpuResource);
    if (copy.trackedVersion == texture.version) return copy.fingerprint;
    if (copy.trackedVersion < 0 || !IsGlyphAddition(texture, texture.changedRows)) copy.RenewFingerprint();
    copy.trackedVersion = texture.version;
    copy.isOpaque = false;  // the opacity is unknown until the image is decoded
    return copy.fingerprint;
}

GpuTexture& EnsureUploaded(Texture& texture) {
    FingerprintOf(texture);
    auto& copy = EnsureGpuResource<GpuTexture>(texture.gpuResource);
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
    cachedFrames.push_back({drawItems, filledRegion, std::exchange(texture, 0)});
    if (cachedFrames.size() > maxCount) {
        texture = cachedFrames.front().texture;
        cachedFrames.erase(cachedFrames.begin());
    } else {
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
    glGenFramebuffers(1, &resolvedFramebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, resolvedFramebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    auto attach = [&](GLuint& buffer, GLenum format, GLenum attachment) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, 4, format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
    };
    attach(color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(depth, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
}

}  // namespace engine
