#include "engine/draw/Renderer.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstring>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <limits>
#include <map>
#include <memory>
#include <string>
#include <utility>

#include "engine/core/Loop.h"
#include "engine/core/Screen.h"
#include "engine/draw/BackgroundCache.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/GpuTexture.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Shader.h"
#include "engine/resources/Resources.h"

namespace engine {
namespace {

constexpr char quadVertexSource[] = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec2 maskUv;
layout(location = 3) in vec4 color;
layout(location = 4) in uvec3 slots;  // index of the texture, index of the mask, 1 for additive blending
uniform mat4 toClip;
out vec2 textureUv;
out vec2 maskTextureUv;
out vec4 tint;
flat out uvec2 slot;
void main() {
    gl_Position = toClip * vec4(position, 1.0);
    textureUv = uv;
    maskTextureUv = maskUv;
    tint = vec4(color.rgb * color.a, slots.z == 0u ? color.a : 0.0);
    slot = slots.xy;
})";

// The colours of the textures and of the output are premultiplied by alpha. A negative LOD bias makes
// minified textures slightly sharper. Textures may be sampled inside the branches, because all fragments of a
// quad take the same branch.
constexpr char quadFragmentSource[] = R"(
in vec2 textureUv;
in vec2 maskTextureUv;
in vec4 tint;
flat in uvec2 slot;
out vec4 color;
#if TEXTURES > 0
uniform sampler2D textures[TEXTURES];
#endif
#ifdef SINGLE_TEXTURE
vec4 SampleTexture(uint i, vec2 uv) { return i == 255u ? vec4(1.0) : texture(textures[0], uv, -0.5); }
float SampleMask(vec2 uv) { return texture(textures[1], uv, -0.5).a; }
#else
vec4 SampleTexture(uint i, vec2 uv) {
#if TEXTURES > 0
    if (i == 0u) return texture(textures[0], uv, -0.5);
#endif
#if TEXTURES > 1
    if (i == 1u) return texture(textures[1], uv, -0.5);
#endif
#if TEXTURES > 2
    if (i == 2u) return texture(textures[2], uv, -0.5);
#endif
#if TEXTURES > 3
    if (i == 3u) return texture(textures[3], uv, -0.5);
#endif
#if TEXTURES > 4
    if (i == 4u) return texture(textures[4], uv, -0.5);
#endif
#if TEXTURES > 5
    if (i == 5u) return texture(textures[5], uv, -0.5);
#endif
#if TEXTURES > 6
    if (i == 6u) return texture(textures[6], uv, -0.5);
#endif
#if TEXTURES > 7
    if (i == 7u) return texture(textures[7], uv, -0.5);
#endif
    return vec4(1.0);
}
float SampleMask(vec2 uv) { return SampleTexture(slot.y, uv).a; }
#endif
void main() {
    color = tint * SampleTexture(slot.x, textureUv);
#ifdef MASKED
    if (slot.y != 255u) color *= SampleMask(maskTextureUv);
#endif
})";

// The GPU copy of a QuadBuffer.
struct GpuQuads : GpuResource {
    GLuint array = 0, vertices = 0;
    int version = -1;
    bool hasMasks = false;
    // Consecutive quads with the same texture and mask. Only used in software rendering.
    struct Run {
        int firstQuad, quadCount;
        std::uint8_t texture, mask;
    };
    std::vector<Run> runs;
    // The draw items of the quads. They are only recalculated if the quads, their textures or the matrix to
    // clip space have changed.
    std::vector<DrawItem> drawItems;
    glm::mat4 trackedTransform{0};
    std::size_t trackedTextures = 0;
    int trackedVersion = -1;
    ~GpuQuads();
};

// Renderer state that is created and destroyed together with the OpenGL context.
struct GpuState {
    // Shaders for quads, compiled on first use. The first index is the number of textures, the second is 1
    // for quads with masks and 0 for others.
    std::array<std::array<std::unique_ptr<Shader>, 2>, QuadBuffer::maxTextures + 1> quadShaders;
    // True if there is no GPU. In that case, quads with different textures are drawn separately: a shader
    // that selects one of several textures samples all of them, which is slow on a CPU.
    bool isSoftware = false;
    GLuint quadIndices = 0;
    int quadIndexCount = 0;
    DrawList windowItems;  // the items that the window currently displays
    glm::ivec2 windowSize{0};
    BackgroundCache backgroundCache;
};

std::unique_ptr<GpuState> gpu;
std::multimap<int, std::function<void(const Camera*)>> painters;
int drawCalls = 0, lastDrawCalls = 0;
int contextId = 0;

// The following variables describe the frame or render texture that is being drawn.
DrawList drawItems;
Damage damage;  // areas to redraw
glm::ivec2 frameSize{0};
bool isCollecting = false;
bool hasMeshes = false;  // true if the frame contains meshes, and therefore needs a depth buffer
bool mustClearDepth = false;
// Number of groups in the draw list before the first mesh. Only these groups can be cached, because the
// background cache has no depth buffer.
std::size_t groupsBeforeMeshes = 0;
std::size_t groupCount = 0;  // number of groups of the draw list that have been drawn so far
bool isDrawingWindow = false;

GpuQuads::~GpuQuads() {
    if (!IsAlive()) return;
    glDeleteVertexArrays(1, &array);
    glDeleteBuffers(1, &vertices);
}

void BindTarget(const Camera* camera) {
    RenderTexture* target = camera ? camera->Target.get() : nullptr;
    if (!target) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glViewport(0, 0, static_cast<int>(Screen::Size().x), static_cast<int>(Screen::Size().y));
        return;
    }
    GpuTexture& copy = EnsureUploaded(*target);
    if (!copy.framebuffer) copy.CreateFramebuffers(target->width, target->height);
    glBindFramebuffer(GL_FRAMEBUFFER, copy.framebuffer);
    glViewport(0, 0, target->width, target->height);
}

void ResolveTarget(RenderTexture& target) {
    GpuTexture& copy = EnsureUploaded(target);
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, copy.framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copy.resolvedFramebuffer);
    glBlitFramebuffer(0, 0, target.width, target.height, 0, 0, target.width, target.height,
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glEnable(GL_SCISSOR_TEST);
    copy.RenewFingerprint();
}

// Returns the smallest rectangle that contains all non-zero pixels of the render texture.
PixelRect FindFilledRegion(RenderTexture& target) {
    const Bitmap image = Renderer::ReadPixels(target);
    PixelRect filledRegion{{target.width, target.height}};
    for (int y = 0; y < target.height; ++y) {
        const auto row = std::span(image.pixels).subspan(target.width * 4u * y, target.width * 4u);
        auto isSet = [](std::uint8_t byte) { return byte != 0; };
        const auto first = std::find_if(row.begin(), row.end(), isSet);
        if (first == row.end()) continue;
        const auto last = std::find_if(row.rbegin(), row.rend(), isSet).base() - 1;
        filledRegion.min = glm::min(filledRegion.min, {(first - row.begin()) / 4, y});
        filledRegion.max = glm::max(filledRegion.max, {(last - row.begin()) / 4 + 1, y + 1});
    }
    return filledRegion;
}

void SetScissor(const PixelRect& area) {
    glScissor(area.min.x, area.min.y, area.max.x - area.min.x, area.max.y - area.min.y);
}

// Must be called before each group of the draw list is drawn. Returns false if the group can be skipped,
// because the background cache contains it.
bool BeginGroup() {
    const std::size_t group = groupCount++;
    return !isDrawingWindow || !gpu->backgroundCache.Contains(group, frameSize);
}

bool IsHidden(const PixelRect& area) { return groupCount <= area.firstGroup; }

// Clears the depth buffer when it is first needed, because clearing it is slow in software rendering.
void ClearDepthIfNeeded() {
    if (!std::exchange(mustClearDepth, false)) return;
    glDepthMask(GL_TRUE);
    for (const PixelRect& area : damage.areas) {
        SetScissor(area);
        glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    }
}

void Clear(Color color) {
    if (!BeginGroup()) return;
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    Renderer::DrawDamaged(DrawItem(), [] { glClear(GL_COLOR_BUFFER_BIT); });
}

void Paint(const Camera* camera) {
    for (const auto& [order, paint] : painters) RunCatchingErrors("drawing", [&] { paint(camera); });
}

void DrawCamera(const Camera& camera) {
    BindTarget(&camera);
    glFrontFace(camera.Target ? GL_CCW : GL_CW);  // render textures are drawn upside down
    if (camera.Clear == Camera::Clearing::Colour) Clear(camera.Background);
    if (camera.Clear != Camera::Clearing::Nothing) mustClearDepth = true;
    Paint(&camera);
}

void CollectCamera(const Camera* camera) {
    isCollecting = true;
    const bool isTransparent = camera && camera->Target && camera->Background == Color(0, 0, 0, 0);
    if (camera && camera->Clear == Camera::Clearing::Colour && !isTransparent) {
        Fingerprint background;
        background.Add(camera->Background);
        drawItems.Add({{DrawItem{glm::vec2(-1), glm::vec2(1), background.hash}}});
    }
    Paint(camera);
    isCollecting = false;
}

// Returns true if the corners form a non-empty rectangle with horizontal and vertical edges.
bool IsAxisAligned(const std::array<glm::vec2, 4>& corners) {
    // Returns true if the edge from corner `from` to the next corner is perpendicular to `axis`.
    auto isFlat = [&](int from, int axis) {
        const glm::vec2 side = glm::abs(corners[(from + 1) % 4] - corners[from]);
        return side[axis] < 1e-5f && side[1 - axis] > 1e-3f;
    };
    return (isFlat(0, 0) && isFlat(1, 1) && isFlat(2, 0) && isFlat(3, 1)) ||
           (isFlat(0, 1) && isFlat(1, 0) && isFlat(2, 1) && isFlat(3, 0));
}

// Returns the draw item of a quad. Its bounds are the whole frame if the quad extends behind the camera.
DrawItem MakeDrawItem(const QuadVertex* corners, const glm::mat4& toClip, std::size_t textures,
                      bool isOpaque) {
    DrawItem quad{glm::vec2(1e9f), glm::vec2(-1e9f)};
    Fingerprint fingerprint{textures};
    std::array<glm::vec2, 4> positions;
    for (int i = 0; i < 4; ++i) {
        glm::vec4 position = toClip * glm::vec4(corners[i].position, 1);
        fingerprint.Add(position);
        positions[i] = glm::vec2(position) / position.w;
        isOpaque = isOpaque && position.w > 0 && corners[i].color[3] == 255 && !corners[i].isAdditive;
        quad.min = glm::min(quad.min, positions[i]);
        quad.max = glm::max(quad.max, positions[i]);
        if (position.w <= 0) {
            quad.min = glm::vec2(-1e9f);
            quad.max = glm::vec2(1e9f);
        }
    }
    constexpr std::size_t afterPosition = offsetof(QuadVertex, uv);
    for (int i = 0; i < 4; ++i)
        fingerprint.Add(
            {reinterpret_cast<const char*>(corners + i) + afterPosition, sizeof(QuadVertex) - afterPosition});
    quad.fingerprint = fingerprint.hash;
    quad.isOpaque = isOpaque && IsAxisAligned(positions);
    return quad;
}

// Crops the bounds of a quad to the non-empty part of its render texture, so the empty space around an
// animated character isn't redrawn.
void CropToFilledRegion(DrawItem& quad, const QuadVertex* corners, const glm::mat4& toClip,
                        Texture& texture) {
    const PixelRect& filledRegion = EnsureGpuResource<GpuTexture>(texture.gpuResource).filledRegion;
    if (filledRegion.Size() == 0) return;
    const glm::vec2 firstUv = corners[0].uv, uvSize = corners[2].uv - firstUv;
    const bool isUpright =
        corners[1].uv == glm::vec2(firstUv.x, corners[2].uv.y) && uvSize.x != 0 && uvSize.y != 0;
    std::array<glm::vec2, 4> positions;
    for (int i = 0; i < 4; ++i) {
        const glm::vec4 position = toClip * glm::vec4(corners[i].position, 1);
        if (position.w <= 0) return;
        positions[i] = glm::vec2(position) / position.w;
    }
    if (!isUpright || !IsAxisAligned(positions)) return;
    const bool isRotated = std::abs(positions[1].x - positions[0].x) > 1e-5f;  // by 90 degrees
    if (isRotated) return;
    auto positionOf = [&](glm::ivec2 pixel) {
        const glm::vec2 uv = glm::vec2(pixel) / glm::vec2(texture.width, texture.height);
        return positions[0] + (uv - firstUv) / uvSize * (positions[2] - positions[0]);
    };
    // Extends the region by one pixel on each side, because linear filtering blends neighbouring pixels.
    const glm::vec2 a = positionOf(filledRegion.min - 1), b = positionOf(filledRegion.max + 1);
    quad.min = glm::clamp(glm::min(a, b), quad.min, quad.max);
    quad.max = glm::clamp(glm::max(a, b), quad.min, quad.max);
}

// Returns true if the quad needs mipmaps. Because of the LOD bias in the shader, the GPU only uses them above
// about 1.4 texels per pixel.
bool IsMinified(const QuadVertex* corners, glm::vec2 QuadVertex::*uv, const glm::mat4& toClip,
                const Texture& texture) {
    constexpr float maxTexelsPerPixel = 1.4f;
    const glm::vec2 size = glm::vec2(texture.width, texture.height) * texture.Scale();
    auto toPixels = [&](int i) {
        const glm::vec4 position = toClip * glm::vec4(corners[i].position, 1);
        return glm::vec2(position) / position.w * glm::vec2(frameSize) * 0.5f;
    };
    for (int i = 0; i < 2; ++i) {
        const float texels = glm::length((corners[i + 1].*uv - corners[i].*uv) * size);
        if (!(texels <= glm::length(toPixels(i + 1) - toPixels(i)) * maxTexelsPerPixel)) return true;
    }
    return false;
}

void UpdateDrawItems(const QuadBuffer& quads, GpuQuads& copy, const glm::mat4& toClip) {
    Fingerprint textures{quads.isDepthTested};
    textures.Add(frameSize);
    for (const auto& batch : quads.batches)
        for (const auto& texture : batch.textures) textures.Add(FingerprintOf(*texture));
    if (copy.trackedVersion == quads.version && copy.trackedTextures == textures.hash &&
        copy.trackedTransform == toClip)
        return;
    copy.trackedVersion = quads.version;
    copy.trackedTextures = textures.hash;
    copy.trackedTransform = toClip;
    copy.drawItems.clear();
    for (const auto& batch : quads.batches) {
        auto fingerprintOf = [&](std::uint8_t i) {
            return i == QuadVertex::none ? 0 : FingerprintOf(*batch.textures[i]);
        };
        auto requestMipmaps = [&](std::uint8_t i, const QuadVertex* corners, glm::vec2 QuadVertex::*uv) {
            if (i == QuadVertex::none || batch.textures[i]->isCoverage) return;
            Texture& texture = *batch.textures[i];
            if (IsMinified(corners, uv, toClip, texture)) RequestMipmaps(texture);
        };
        for (int i = 0; i < batch.quadCount; ++i) {
            const QuadVertex* corners = &quads.vertices[static_cast<std::size_t>(batch.firstQuad + i) * 4];
            std::size_t textureFingerprint =
                fingerprintOf(corners->texture) * 31 + fingerprintOf(corners->mask) * 1009;
            const bool isOpaque =
                corners->mask == QuadVertex::none && !quads.isDepthTested &&
                (corners->texture == QuadVertex::none ||
                 EnsureGpuResource<GpuTexture>(batch.textures[corners->texture]->gpuResource).isOpaque);
            copy.drawItems.push_back(
                MakeDrawItem(corners, toClip, textureFingerprint + quads.isDepthTested, isOpaque));
            if (corners->texture != QuadVertex::none)
                CropToFilledRegion(copy.drawItems.back(), corners, toClip, *batch.textures[corners->texture]);
            if (PixelRect::Of(copy.drawItems.back(), frameSize).Size() == 0) continue;
            requestMipmaps(corners->texture, corners, &QuadVertex::uv);
            requestMipmaps(corners->mask, corners, &QuadVertex::maskUv);
        }
    }
}

// All quad buffers share one index buffer, because each quad consists of two triangles with the same vertex
// order.
void EnsureQuadIndices(int quads) {
    if (gpu->quadIndexCount >= quads) return;
    gpu->quadIndexCount = std::max(quads, 4096);
    std::vector<std::uint32_t> indices;
    indices.reserve(gpu->quadIndexCount * 6);
    for (std::uint32_t i = 0; i < static_cast<std::uint32_t>(gpu->quadIndexCount); ++i)
        for (std::uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(i * 4 + corner);
    glBindVertexArray(0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gpu->quadIndices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * 4, indices.data(), GL_STATIC_DRAW);
}

Shader& QuadShader(std::size_t textures, bool hasMasks) {
    auto& shader = gpu->quadShaders[textures][hasMasks];
    if (!shader) {
        std::string prefix = gpu->isSoftware ? "#define SINGLE_TEXTURE\n#define TEXTURES 2\n"
                                             : "#define TEXTURES " + std::to_string(textures) + "\n";
        if (hasMasks) prefix += "#define MASKED\n";
        shader = std::make_unique<Shader>(quadVertexSource, (prefix + quadFragmentSource).c_str());
        shader->Use();
        int units[QuadBuffer::maxTextures] = {0, 1, 2, 3, 4, 5, 6, 7};
        if (gpu->isSoftware) textures = 2;
        if (textures > 0) glUniform1iv(shader->Uniform("textures"), static_cast<int>(textures), units);
    }
    return *shader;
}

void CreateQuadArray(GpuQuads& copy) {
    glGenVertexArrays(1, &copy.array);
    glGenBuffers(1, &copy.vertices);
    glBindVertexArray(copy.array);
    glBindBuffer(GL_ARRAY_BUFFER, copy.vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gpu->quadIndices);
    auto pointerTo = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    constexpr GLsizei stride = sizeof(QuadVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, stride, pointerTo(offsetof(QuadVertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, stride, pointerTo(offsetof(QuadVertex, uv)));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, stride, pointerTo(offsetof(QuadVertex, maskUv)));
    glVertexAttribPointer(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, pointerTo(offsetof(QuadVertex, color)));
    glVertexAttribIPointer(4, 3, GL_UNSIGNED_BYTE, stride, pointerTo(offsetof(QuadVertex, texture)));
    for (GLuint i = 0; i < 5; ++i) glEnableVertexAttribArray(i);
}

void BindTexture(int unit, const TextureRef& texture) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, EnsureUploaded(*texture).texture);
}

void DrawQuads(Shader& shader, const glm::mat4& toClip, int first, int count) {
    shader.Use();
    glUniformMatrix4fv(shader.Uniform("toClip"), 1, GL_FALSE, glm::value_ptr(toClip));
    glDrawElements(GL_TRIANGLES, count * 6, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(static_cast<std::size_t>(first) * 6 * 4));
}

void DrawBatch(const GpuQuads& copy, const QuadBuffer::Batch& batch, const glm::mat4& toClip) {
    for (std::size_t i = 0; i < batch.textures.size(); ++i)
        BindTexture(static_cast<int>(i), batch.textures[i]);
    Shader& shader = QuadShader(batch.textures.size(), copy.hasMasks);
    Renderer::DrawDamaged(DrawItem(), [&] { DrawQuads(shader, toClip, batch.firstQuad, batch.quadCount); });
}

void FindRuns(const QuadBuffer& quads, std::vector<GpuQuads::Run>& runs) {
    runs.clear();
    for (const QuadBuffer::Batch& batch : quads.batches) {
        for (int i = 0; i < batch.quadCount; ++i) {
            const QuadVertex& v = quads.vertices[static_cast<std::size_t>(batch.firstQuad + i) * 4];
            if (i == 0 || runs.back().texture != v.texture || runs.back().mask != v.mask)
                runs.push_back({batch.firstQuad + i, 0, v.texture, v.mask});
            ++runs.back().quadCount;
        }
    }
}

// Draws a batch in software rendering: only the damaged areas, and with a separate draw call for each run of
// quads with the same texture and mask.
void DrawRuns(const GpuQuads& copy, const QuadBuffer::Batch& batch, const glm::mat4& toClip) {
    for (const GpuQuads::Run& run : copy.runs) {
        if (run.firstQuad < batch.firstQuad || run.firstQuad >= batch.firstQuad + batch.quadCount) continue;
        for (const PixelRect& area : damage.areas) {
            if (IsHidden(area)) continue;
            auto isInArea = [&](const DrawItem& quad) {
                return PixelRect::Of(quad, frameSize).Intersects(area);
            };
            auto begin = copy.drawItems.begin() + run.firstQuad, end = begin + run.quadCount;
            begin = std::find_if(begin, end, isInArea);
            while (end != begin && !isInArea(end[-1])) --end;
            if (begin == end) continue;
            if (run.texture != QuadVertex::none) BindTexture(0, batch.textures[run.texture]);
            if (run.mask != QuadVertex::none) BindTexture(1, batch.textures[run.mask]);
            SetScissor(area);
            DrawQuads(QuadShader(0, run.mask != QuadVertex::none), toClip,
                      static_cast<int>(begin - copy.drawItems.begin()), static_cast<int>(end - begin));
        }
    }
}

// Redraws a render texture completely if anything that its cameras see has changed.
void DrawTarget(RenderTexture& target) {
    frameSize = {target.width, target.height};
    drawItems.Clear();
    hasMeshes = false;
    auto forEachCamera = [&](auto function) {
        for (const auto& camera : Camera::ByDepth())
            if (camera->Target.get() == &target) function(*camera);
    };
    forEachCamera([](const Camera& camera) { CollectCamera(&camera); });
    GpuTexture& copy = EnsureUploaded(target);
    if (copy.framebuffer && (copy.drawItems == drawItems || copy.RestoreCachedFrame(drawItems))) return;
    const bool cachesFrames = gpu->isSoftware && target.maxCachedFrames > 0;
    if (copy.framebuffer && cachesFrames)
        copy.CacheCurrentFrame(target, static_cast<std::size_t>(target.maxCachedFrames));
    std::swap(copy.drawItems, drawItems);
    damage.areas = {{glm::ivec2(0), frameSize}};
    forEachCamera(DrawCamera);
    ResolveTarget(target);
    // FindFilledRegion is slow, because it reads back all pixels. It is only needed if frames are cached.
    copy.filledRegion = cachesFrames ? FindFilledRegion(target) : PixelRect();
}

void DrawTargets() {
    static std::vector<RenderTexture*> targets;  // the cameras' render textures, in rendering order
    targets.clear();
    for (const auto& camera : Camera::ByDepth())
        if (camera->Target &&
            std::find(targets.begin(), targets.end(), camera->Target.get()) == targets.end())
            targets.push_back(camera->Target.get());
    for (RenderTexture* target : targets) DrawTarget(*target);
}

void CollectScreen() {
    drawItems.Clear();
    hasMeshes = false;
    groupsBeforeMeshes = std::numeric_limits<std::size_t>::max();
    // Add a full-screen item for the clear colour. In the first frame and after Invalidate, this item counts
    // as new, so the whole frame is redrawn.
    drawItems.Add({{DrawItem()}});
    for (const auto& camera : Camera::ByDepth())
        if (!camera->Target) CollectCamera(camera.Raw());
    CollectCamera(nullptr);
}

void DrawScreen() {
    BindTarget(nullptr);
    gpu->backgroundCache.CopyToWindow(damage.areas);
    groupCount = 0;
    isDrawingWindow = true;
    mustClearDepth = true;
    Clear(Color(0, 0, 0));
    for (const auto& camera : Camera::ByDepth())
        if (!camera->Target) DrawCamera(*camera);
    BindTarget(nullptr);
    Paint(nullptr);
    isDrawingWindow = false;
    glFlush();  // prevents OpenGL commands from accumulating if the window is offscreen
}

}  // namespace

void Renderer::AddPainter(Layer layer, std::function<void(const Camera*)> paint) {
    painters.emplace(static_cast<int>(layer), std::move(paint));
}

void Renderer::Start() {
    ++contextId;
    gpu = std::make_unique<GpuState>();
    gpu->isSoftware = IsSoftware();
    glGenBuffers(1, &gpu->quadIndices);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);
}

void Renderer::Stop() {
    if (!gpu) return;
    glDeleteBuffers(1, &gpu->quadIndices);
    gpu = nullptr;  // the remaining OpenGL objects are freed with their context
}

bool Renderer::IsReady() { return gpu != nullptr; }
bool Renderer::IsSoftware() {
    auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return name && (std::strstr(name, "llvmpipe") || std::strstr(name, "softpipe"));
}

int Renderer::ContextId() { return contextId; }

bool Renderer::DrawFrame() {
    if (!gpu) return false;
    drawCalls = 0;
    Resources::FitToScreen();
    AddRequestedMipmaps();
    DrawTargets();
    frameSize = Screen::Size();
    if (std::exchange(gpu->windowSize, frameSize) != frameSize) gpu->windowItems.Clear();
    CollectScreen();
    FindDamage(gpu->windowItems, drawItems, frameSize, damage);
    std::swap(gpu->windowItems, drawItems);
    // GPUs alternate between several buffers, so each frame must be drawn completely. In software rendering,
    // the window keeps its content, and only damaged areas are redrawn.
    const bool redrawsAll =
        !gpu->isSoftware || gpu->backgroundCache.NeedsFullRedraw(damage, groupsBeforeMeshes);
    if (damage.areas.empty()) return false;
    if (redrawsAll) damage.areas = {{glm::ivec2(0), frameSize}};
    DrawScreen();
    lastDrawCalls = drawCalls;
    return true;
}

void Renderer::Invalidate() {
    if (gpu) gpu->windowItems.Clear();
}

void Renderer::DrawNow(const std::vector<const Camera*>& cameras) {
    if (!gpu || cameras.empty() || !cameras[0]->Target) return;
    RenderTexture& target = *cameras[0]->Target;
    frameSize = {target.width, target.height};
    damage.areas = {{glm::ivec2(0), frameSize}};
    for (const Camera* camera : cameras) CollectCamera(camera);
    hasMeshes = true;
    for (const Camera* camera : cameras) DrawCamera(*camera);
    ResolveTarget(target);
    auto& copy = EnsureUploaded(target);
    copy.DeleteFramebuffers();
    // The texture may be drawn at a reduced size, so it needs mipmaps.
    glBindTexture(GL_TEXTURE_2D, copy.texture);
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
}

bool Renderer::IsCollecting() { return isCollecting; }

void Renderer::AddMeshes(std::span<const DrawItem> meshes) {
    if (!std::exchange(hasMeshes, true)) groupsBeforeMeshes = drawItems.GroupCount();
    drawItems.Add(meshes);
}

std::size_t Renderer::FingerprintOf(const TextureRef& texture) {
    return texture ? engine::FingerprintOf(*texture) : 0;
}

void Renderer::BeginMeshes() {
    BeginGroup();
    ClearDepthIfNeeded();
}

bool Renderer::IsPartialRedraw() {
    return damage.areas.size() > 1 || damage.areas[0].Size() < frameSize.x * frameSize.y;
}

void Renderer::DrawDamaged(const DrawItem& bounds, const std::function<void()>& draw) {
    const PixelRect rect = PixelRect::Of(bounds, frameSize);
    for (const PixelRect& area : damage.areas) {
        if (IsHidden(area) || !rect.Intersects(area)) continue;
        SetScissor(area);
        draw();
    }
}

Bitmap Renderer::ReadPixels() {
    Bitmap image{static_cast<int>(Screen::Size().x), static_cast<int>(Screen::Size().y), {}};
    std::size_t rowSize = image.width * 4u;
    std::vector<std::uint8_t> bottomUp(rowSize * image.height);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, bottomUp.data());
    image.pixels.resize(bottomUp.size());
    for (int y = 0; y < image.height; ++y)
        std::copy_n(&bottomUp[rowSize * (image.height - 1 - y)], rowSize, &image.pixels[rowSize * y]);
    for (std::size_t i = 3; i < image.pixels.size(); i += 4) image.pixels[i] = 255;
    return image;
}

Bitmap Renderer::ReadPixels(RenderTexture& from) {
    Bitmap image{from.width, from.height, std::vector<std::uint8_t>(from.width * 4u * from.height), true};
    GLuint framebuffer = 0;
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, EnsureUploaded(from).texture,
                           0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, from.width, from.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    glDeleteFramebuffers(1, &framebuffer);
    return image;
}

// Textures store the top row first, but OpenGL renders the bottom row first. Render textures are therefore
// drawn upside down, which also reverses the winding order of front faces.
glm::mat4 Renderer::ViewProjection(const Camera& camera) {
    glm::mat4 projection = camera.ProjectionMatrix();
    if (camera.Target) projection = glm::scale(glm::mat4(1), glm::vec3(1, -1, 1)) * projection;
    return projection * camera.ViewMatrix();
}

void Renderer::Draw(QuadBuffer& quads, const glm::mat4& toClip) {
    if (quads.vertices.empty()) return;
    EnsureQuadIndices(static_cast<int>(quads.vertices.size() / 4));
    auto& copy = EnsureGpuResource<GpuQuads>(quads.gpuResource);
    UpdateDrawItems(quads, copy, toClip);
    if (isCollecting) return drawItems.Add(copy.drawItems);
    if (!BeginGroup()) return;
    if (!copy.array) CreateQuadArray(copy);
    glBindVertexArray(copy.array);
    if (copy.version != quads.version) {
        glBindBuffer(GL_ARRAY_BUFFER, copy.vertices);
        glBufferData(GL_ARRAY_BUFFER, quads.vertices.size() * sizeof(QuadVertex), quads.vertices.data(),
                     GL_DYNAMIC_DRAW);
        copy.version = quads.version;
        copy.hasMasks = std::any_of(quads.vertices.begin(), quads.vertices.end(),
                                    [](const QuadVertex& v) { return v.mask != QuadVertex::none; });
        if (gpu->isSoftware) FindRuns(quads, copy.runs);
    }
    const bool hasDepth = quads.isDepthTested && hasMeshes;
    if (hasDepth) ClearDepthIfNeeded();
    glEnable(GL_BLEND);
    (hasDepth ? glEnable : glDisable)(GL_DEPTH_TEST);
    glDepthMask(GL_FALSE);
    glDisable(GL_CULL_FACE);
    for (const QuadBuffer::Batch& batch : quads.batches) {
        if (gpu->isSoftware)
            DrawRuns(copy, batch, toClip);
        else
            DrawBatch(copy, batch, toClip);
        CountDrawCall();
    }
    glActiveTexture(GL_TEXTURE0);
    glBindVertexArray(0);
}

unsigned Renderer::TextureId(Texture& texture) {
    RequestMipmaps(texture);
    GpuTexture& copy = EnsureUploaded(texture);
    copy.AddMipmaps();
    return copy.texture;
}
int Renderer::DrawCalls() { return lastDrawCalls; }
void Renderer::CountDrawCall() { ++drawCalls; }

}  // namespace engine
