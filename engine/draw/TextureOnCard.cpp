/*
 * Keeps OpenGL copies of textures up to date. CopyOf uploads a texture when its version has
 * changed, while LookOf only tells by a number whether it looks different. Textures noted as drawn
 * small get mipmaps, either during the upload or later in AddSmallerCopies. A copy can also own
 * framebuffers for drawing into its texture, and a list of earlier pictures to show again without
 * redrawing.
 */
#include "engine/draw/TextureOnCard.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace engine {
namespace {

// Shared by all copies, so that no two of them are given the same number.
std::size_t lastLook = 0;
std::vector<std::weak_ptr<void>> drawnSmall;  // copies

// Of letters to others.
bool IsAddition(const Texture& texture, glm::ivec2 rows) { return texture.isCoverage && rows.y > rows.x; }

// Without a card the driver takes many times as long for them as halving the pixels, as long as they are
// there.
void MakeSmaller(TextureOnCard& copy, Picture picture) {
    glBindTexture(GL_TEXTURE_2D, copy.texture);
    const bool isOwn = Renderer::IsProcessor() && !picture.pixels.empty();
    if (!isOwn) glGenerateMipmap(GL_TEXTURE_2D);
    // The chain must go down to 1x1, or the texture is incomplete with a mipmap filter: 8x2 is
    // followed by 4x1, 2x1 and 1x1.
    for (GLint level = 1; isOwn && picture.width * picture.height > 1; ++level) {
        picture.Shrink(std::max(1, picture.width / 2), std::max(1, picture.height / 2));
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, picture.width, picture.height, 0, GL_RGBA,
                     GL_UNSIGNED_BYTE, picture.pixels.data());
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    copy.lacksSmaller = false;
}

bool IsSolid(const Picture& picture) {
    // The fourth byte of each pixel is its opacity. An empty picture passes as solid, so Upload
    // checks for pixels first.
    for (std::size_t i = 3; i < picture.pixels.size(); i += 4)
        if (picture.pixels[i] != 255) return false;
    return true;
}

void Upload(Texture& texture, TextureOnCard& copy) {
    if (!copy.texture) glGenTextures(1, &copy.texture);
    glBindTexture(GL_TEXTURE_2D, copy.texture);
    GLint wrap = texture.isRepeating ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, texture.isPixelated ? GL_NEAREST : GL_LINEAR);
    // By default rows are read at multiples of 4 bytes, which would skew one-byte pixels: a row of
    // 5 would be taken as 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    texture.Await();
    // Taking the rows also resets them, so that the next upload starts with a fresh range. Only a
    // copy that was uploaded before has storage to which rows can be added.
    glm::ivec2 rows = std::exchange(texture.changedRows, glm::ivec2(0));
    bool isAddition = copy.version >= 0 && IsAddition(texture, rows);
    bool hasPixels = !texture.picture.pixels.empty();
    if (texture.isCoverage) {
        // One byte a pixel: white of that opacity.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        for (GLenum channel :
             {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
        // Rows 32 to 48 of a texture 256 wide are sent as 16 rows, starting at byte 8192.
        if (isAddition)
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, rows.x, texture.width, rows.y - rows.x, GL_RED,
                            GL_UNSIGNED_BYTE, &texture.picture.pixels[rows.x * texture.width]);
        else
            glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, texture.width, texture.height, 0, GL_RED, GL_UNSIGNED_BYTE,
                         texture.picture.pixels.data());
    } else {
        // New pixels make the old mipmaps outdated, so they aren't sampled until MakeSmaller has
        // replaced them.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        texture.picture.Multiply();
        // A null pointer only reserves storage, with undefined content.
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.picture.width, texture.picture.height, 0, GL_RGBA,
                     GL_UNSIGNED_BYTE, hasPixels ? texture.picture.pixels.data() : nullptr);
        copy.lacksSmaller = hasPixels;
        // LookOf has reset isSolid for this version, so the look number must change once the
        // texture proves solid.
        if (hasPixels && IsSolid(texture.picture)) copy.isSolid = true, copy.ShowAnew();
        auto pixels = std::exchange(texture.picture.pixels, {});  // the card has them now
        if (hasPixels && copy.isDrawnSmall)
            MakeSmaller(copy, {texture.picture.width, texture.picture.height, std::move(pixels), true});
    }
    copy.version = texture.version;
}

}  // namespace

void TextureOnCard::ShowAnew() { look = ++lastLook; }

void TextureOnCard::AddSmaller() {
    if (!lacksSmaller) return;
    // The pixels were given up after the upload, so the empty picture lets the driver build the
    // mipmaps from level 0.
    MakeSmaller(*this, {});
    ShowAnew();
}

void AddSmallerCopies() {
    // Living copies stay in the list, as a later upload may leave them without mipmaps again.
    std::erase_if(drawnSmall, [](const auto& each) {
        auto copy = std::static_pointer_cast<TextureOnCard>(each.lock());
        const bool isThere = copy && copy->IsAlive();
        if (isThere) copy->AddSmaller();
        return !isThere;
    });
}

void NoteDrawnSmall(Texture& texture) {
    // The flag keeps a copy from being listed twice.
    if (!std::exchange(CopyOnCard<TextureOnCard>(texture.onCard).isDrawnSmall, true))
        drawnSmall.push_back(texture.onCard);
}

std::size_t LookOf(Texture& texture) {
    auto& copy = CopyOnCard<TextureOnCard>(texture.onCard);
    if (copy.seenVersion == texture.version) return copy.look;
    // Added rows leave the existing ones as they were, so what already shows this texture needs no
    // redraw.
    if (copy.seenVersion < 0 || !IsAddition(texture, texture.changedRows)) copy.ShowAnew();
    copy.seenVersion = texture.version;
    copy.isSolid = false;  // until its pixels are there
    return copy.look;
}

TextureOnCard& CopyOf(Texture& texture) {
    // Must come before Upload, which resets the changedRows that LookOf needs, and may set the
    // isSolid that LookOf clears.
    LookOf(texture);
    auto& copy = CopyOnCard<TextureOnCard>(texture.onCard);
    if (copy.version != texture.version) Upload(texture, copy);
    return copy;
}

bool TextureOnCard::ShowsAgain(const Sight& sight) {
    auto found = std::ranges::find(earlier, sight, &Earlier::seen);
    if (found == earlier.end()) return false;
    // Swapping keeps the current picture in the list in place of the one found, so it can return
    // later.
    std::swap(found->seen, seen);
    std::swap(found->filled, filled);
    std::swap(found->texture, texture);
    ShowAnew();
    return true;
}

void TextureOnCard::KeepPicture(Texture& from, std::size_t most) {
    // Stores the current texture and sets its ID to 0, so that Upload creates another. Once the
    // list exceeds `most`, the oldest texture is reused instead, with its old content: with a
    // `most` of 2, from the third call on.
    earlier.push_back({seen, filled, std::exchange(texture, 0)});
    if (earlier.size() > most) {
        texture = earlier.front().texture;
        earlier.erase(earlier.begin());
    } else {
        Upload(from, *this);
    }
    // The framebuffer still refers to the texture that was put away, so the new one must be
    // attached.
    glBindFramebuffer(GL_FRAMEBUFFER, finished);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

TextureOnCard::~TextureOnCard() {
    if (!IsAlive()) return;
    for (const Earlier& each : earlier) glDeleteTextures(1, &each.texture);
    glDeleteTextures(1, &texture);
    FreeFrames();
}

void TextureOnCard::FreeFrames() {
    // OpenGL ignores the ID 0, so this also works if no frames were made.
    for (GLuint each : {frame, finished}) glDeleteFramebuffers(1, &each);
    for (GLuint each : {color, depth}) glDeleteRenderbuffers(1, &each);
    frame = finished = color = depth = 0;
}

// Needs an existing `texture`, and replaces the IDs without freeing earlier frames. Drawing goes
// to `frame`, with 4 samples per pixel; these must be resolved into `finished` before the texture
// shows them.
void TextureOnCard::MakeFrames(int width, int height) {
    glGenFramebuffers(1, &finished);
    glBindFramebuffer(GL_FRAMEBUFFER, finished);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    auto attach = [&](GLuint& buffer, GLenum format, GLenum place) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, 4, format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    attach(color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(depth, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
}

}  // namespace engine
