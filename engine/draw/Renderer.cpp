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

constexpr std::size_t bytesPerPixel = 4;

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
        int firstQuad = 0, quadCount = 0;
        std::uint8_t texture = QuadVertex::none, mask = QuadVertex::none;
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

void BindWindow() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, static_cast<int>(Screen::Size().x), static_cast<int>(Screen::Size().y));
}

void BindTarget(RenderTexture& target) {
    GpuTexture& copy = EnsureUploaded(target);
    if (!copy.framebuffer) copy.CreateFramebuffers(target.width, target.height);
    glBindFramebuffer(GL_FRAMEBUFFER, copy.framebuffer);
    glViewport(0, 0, target.width, target.height);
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
    const std::size_t rowSize = target.width * bytesPerPixel;
    auto isSet = [](std::uint8_t byte) { return byte != 0; };

    PixelRect filledRegion{{target.width, target.height}};
    for (int y = 0; y < target.height; ++y) {
        const auto row = std::span(image.pixels).subspan(rowSize * y, rowSize);
        const auto first = std::find_if(row.begin(), row.end(), isSet);
        if (first == row.end()) continue;
        const auto last = std::find_if(row.rbegin(), row.rend(), isSet).base() - 1;
        const glm::ivec2 firstPixel((first - row.begin()) / bytesPerPixel, y);
        const glm::ivec2 lastPixel((last - row.begin()) / bytesPerPixel, y);
        filledRegion.min = glm::min(filledRegion.min, firstPixel);
        filledRegion.max = glm::max(filledRegion.max, lastPixel + 1);
    }
    return filledRegion;
}

void SetScissor(const PixelRect& area) {
    glScissor(area.min.x, area.min.y, area.max.x - area.min.x, area.max.y - area.min.y);
}

void MarkWholeFrameAsDamaged() { damage.areas = {{glm::ivec2(0), frameSize}}; }

// Must be called before each group of the draw list is drawn. Returns false if the group can be skipped,
// because the background cache contains it.
bool BeginGroup() {
    const std::size_t group = groupCount;
    ++groupCount;
    if (!isDrawingWindow) return true;
    gpu->backgroundCache.BeginGroup(group, frameSize);
    return !gpu->backgroundCache.Contains(group);
}

bool IsHidden(const PixelRect& area) { return groupCount <= area.firstGroup; }

// Clears the depth buffer when it is first needed, because clearing it is slow in software rendering.
void ClearDepthIfNeeded() {
    if (!mustClearDepth) return;
    mustClearDepth = false;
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
    if (camera.Target)
        BindTarget(*camera.Target);
    else
        BindWindow();
    glFrontFace(camera.Target ? GL_CCW : GL_CW);  // render textures are drawn upside down
    if (camera.Clear == Camera::Clearing::Colour) Clear(camera.Background);
    if (camera.Clear != Camera::Clearing::Nothing) mustClearDepth = true;
    Paint(&camera);
}

// Adds everything that the camera sees to the draw list. A null camera stands for the overlay.
void CollectCamera(const Camera* camera) {
    isCollecting = true;
    const bool isTransparent = camera && camera->Target && camera->Background == Color(0, 0, 0, 0);
    if (camera && camera->Clear == Camera::Clearing::Colour && !isTransparent) {
        Fingerprint background;
        background.Add(camera->Background);
        drawItems.Add({{DrawItem{.fingerprint = background.hash}}});
    }
    Paint(camera);
    isCollecting = false;
}

// Calls a function for each camera that renders to `target`, or to the window if `target` is null.
template <class Function>
void ForEachCamera(const RenderTexture* target, Function function) {
    for (const auto& camera : Camera::ByDepth())
        if (camera->Target.get() == target) function(*camera);
}

// Returns true if the corners form a non-empty rectangle with horizontal and vertical edges.
bool IsAxisAligned(const std::array<glm::vec2, 4>& corners) {
    // Returns true if the edge from corner `from` to the next corner is perpendicular to `axis`.
    auto isFlat = [&](int from, int axis) {
        const glm::vec2 side = glm::abs(corners[(from + 1) % 4] - corners[from]);
        return side[axis] < 1e-5f && side[1 - axis] > 1e-3f;
    };
    auto alternatesFrom = [&](int firstAxis) {
        for (int edge = 0; edge < 4; ++edge)
            if (!isFlat(edge, (firstAxis + edge) % 2)) return false;
        return true;
    };
    return alternatesFrom(0) || alternatesFrom(1);
}

// A quad as it appears on the screen.
struct ProjectedQuad {
    const QuadVertex* corners;
    std::array<glm::vec4, 4> clipPositions;
    std::array<glm::vec2, 4> positions;  // in normalized device coordinates
    bool isBehindCamera = false;         // true if at least one corner is behind the camera

    ProjectedQuad(const QuadVertex* corners, const glm::mat4& toClip) : corners(corners) {
        for (int i = 0; i < 4; ++i) {
            const glm::vec4 position = toClip * glm::vec4(corners[i].position, 1);
            clipPositions[i] = position;
            positions[i] = glm::vec2(position) / position.w;
            if (position.w <= 0) isBehindCamera = true;
        }
    }
};

// Returns a texture of the batch, or null if the index is QuadVertex::none.
Texture* TextureAt(const QuadBuffer::Batch& batch, std::uint8_t index) {
    return index == QuadVertex::none ? nullptr : batch.textures[index].get();
}

// Returns a fingerprint of everything that affects the appearance of a quad.
std::size_t QuadFingerprint(const ProjectedQuad& quad, const QuadBuffer::Batch& batch, bool isDepthTested) {
    Fingerprint fingerprint{isDepthTested};
    for (std::uint8_t index : {quad.corners->texture, quad.corners->mask}) {
        Texture* texture = TextureAt(batch, index);
        fingerprint.Add(texture ? FingerprintOf(*texture) : std::size_t(0));
    }
    fingerprint.Add(quad.clipPositions);
    constexpr std::size_t afterPosition = offsetof(QuadVertex, uv);
    for (int i = 0; i < 4; ++i) {
        const char* bytes = reinterpret_cast<const char*>(&quad.corners[i]);
        fingerprint.Add(std::string_view(bytes + afterPosition, sizeof(QuadVertex) - afterPosition));
    }
    return fingerprint.hash;
}

// Returns true if the quad hides everything behind it within its bounds.
bool HidesBackground(const ProjectedQuad& quad, const QuadBuffer::Batch& batch) {
    Texture* texture = TextureAt(batch, quad.corners->texture);
    const bool hasOpaqueTexture = !texture || EnsureGpuResource<GpuTexture>(texture->gpuResource).isOpaque;
    const bool hasOpaqueColor = std::all_of(quad.corners, quad.corners + 4, [](const QuadVertex& corner) {
        return corner.color[3] == 255 && !corner.isAdditive;
    });
    const bool hasMask = quad.corners->mask != QuadVertex::none;
    return hasOpaqueTexture && hasOpaqueColor && !hasMask && !quad.isBehindCamera &&
           IsAxisAligned(quad.positions);
}

// Crops the bounds of a quad to the non-empty part of its render texture, so the empty space around an
// animated character isn't redrawn.
void CropToFilledRegion(DrawItem& item, const ProjectedQuad& quad, Texture& texture) {
    const PixelRect& filledRegion = EnsureGpuResource<GpuTexture>(texture.gpuResource).filledRegion;
    if (filledRegion.Size() == 0 || quad.isBehindCamera || !IsAxisAligned(quad.positions)) return;

    // Only quads that show the texture upright are cropped.
    const QuadVertex* corners = quad.corners;
    const auto& positions = quad.positions;
    const glm::vec2 firstUv = corners[0].uv, uvSize = corners[2].uv - firstUv;
    const bool isUpright =
        corners[1].uv == glm::vec2(firstUv.x, corners[2].uv.y) && uvSize.x != 0 && uvSize.y != 0;
    const bool isRotated = std::abs(positions[1].x - positions[0].x) > 1e-5f;  // by 90 degrees
    if (!isUpright || isRotated) return;

    // Extend the region by one pixel on each side, because linear filtering blends neighbouring pixels.
    auto positionOf = [&](glm::ivec2 pixel) {
        const glm::vec2 uv = glm::vec2(pixel) / glm::vec2(texture.width, texture.height);
        return positions[0] + (uv - firstUv) / uvSize * (positions[2] - positions[0]);
    };
    const glm::vec2 a = positionOf(filledRegion.min - 1), b = positionOf(filledRegion.max + 1);
    item.min = glm::clamp(glm::min(a, b), item.min, item.max);
    item.max = glm::clamp(glm::max(a, b), item.min, item.max);
}

// Returns the draw item of a quad. Its bounds are the whole frame if the quad extends behind the camera.
DrawItem MakeDrawItem(const ProjectedQuad& quad, const QuadBuffer::Batch& batch, bool isDepthTested) {
    DrawItem item;
    if (!quad.isBehindCamera) {
        item.min = glm::vec2(1e9f);
        item.max = glm::vec2(-1e9f);
        for (glm::vec2 position : quad.positions) {
            item.min = glm::min(item.min, position);
            item.max = glm::max(item.max, position);
        }
    }
    item.fingerprint = QuadFingerprint(quad, batch, isDepthTested);
    item.isOpaque = !isDepthTested && HidesBackground(quad, batch);
    if (Texture* texture = TextureAt(batch, quad.corners->texture)) CropToFilledRegion(item, quad, *texture);
    return item;
}

// Returns true if the quad needs mipmaps. Because of the LOD bias in the shader, the GPU only uses them above
// about 1.4 texels per pixel.
bool IsMinified(const ProjectedQuad& quad, glm::vec2 QuadVertex::*uv, const Texture& texture) {
    constexpr float maxTexelsPerPixel = 1.4f;
    const glm::vec2 textureSize = glm::vec2(texture.width, texture.height) * texture.Scale();
    auto pixelPosition = [&](int i) { return quad.positions[i] * glm::vec2(frameSize) * 0.5f; };

    // Check two adjacent sides of the quad.
    for (int i = 0; i < 2; ++i) {
        const float texels = glm::length((quad.corners[i + 1].*uv - quad.corners[i].*uv) * textureSize);
        const float pixels = glm::length(pixelPosition(i + 1) - pixelPosition(i));
        const bool isSharp = texels <= pixels * maxTexelsPerPixel;  // false if `pixels` isn't a number
        if (!isSharp) return true;
    }
    return false;
}

// Requests mipmaps for a texture or mask of the quad if necessary. `uv` are its texture coordinates.
void RequestMipmapsIfMinified(const ProjectedQuad& quad, glm::vec2 QuadVertex::*uv, Texture* texture) {
    if (texture && !texture->isCoverage && IsMinified(quad, uv, *texture)) RequestMipmaps(*texture);
}

void UpdateDrawItems(const QuadBuffer& quads, GpuQuads& copy, const glm::mat4& toClip) {
    Fingerprint textures{quads.isDepthTested};
    textures.Add(frameSize);
    for (const QuadBuffer::Batch& batch : quads.batches)
        for (const TextureRef& texture : batch.textures) textures.Add(FingerprintOf(*texture));
    const bool isUpToDate = copy.trackedVersion == quads.version && copy.trackedTextures == textures.hash &&
                            copy.trackedTransform == toClip;
    if (isUpToDate) return;
    copy.trackedVersion = quads.version;
    copy.trackedTextures = textures.hash;
    copy.trackedTransform = toClip;

    copy.drawItems.clear();
    for (const QuadBuffer::Batch& batch : quads.batches) {
        for (int i = 0; i < batch.quadCount; ++i) {
            const ProjectedQuad quad(quads.CornersOf(batch.firstQuad + i), toClip);
            const DrawItem item = MakeDrawItem(quad, batch, quads.isDepthTested);
            copy.drawItems.push_back(item);
            const bool isOnScreen = PixelRect::Of(item, frameSize).Size() > 0;
            if (!isOnScreen) continue;
            RequestMipmapsIfMinified(quad, &QuadVertex::uv, TextureAt(batch, quad.corners->texture));
            RequestMipmapsIfMinified(quad, &QuadVertex::maskUv, TextureAt(batch, quad.corners->mask));
        }
    }
}

// All quad buffers share one index buffer, because each quad consists of two triangles with the same vertex
// order.
void EnsureQuadIndices(int quadCount) {
    constexpr int minQuadCount = 4096;
    if (gpu->quadIndexCount >= quadCount) return;
    gpu->quadIndexCount = std::max(quadCount, minQuadCount);

    std::vector<std::uint32_t> indices;
    indices.reserve(gpu->quadIndexCount * quadTriangles.size());
    for (std::uint32_t quad = 0; quad < static_cast<std::uint32_t>(gpu->quadIndexCount); ++quad)
        for (std::uint32_t corner : quadTriangles) indices.push_back(quad * 4 + corner);
    glBindVertexArray(0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gpu->quadIndices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(std::uint32_t), indices.data(),
                 GL_STATIC_DRAW);
}

std::unique_ptr<Shader> CompileQuadShader(std::size_t textureCount, bool hasMasks) {
    std::string defines = "#define TEXTURES " + std::to_string(textureCount) + "\n";
    if (gpu->isSoftware) defines += "#define SINGLE_TEXTURE\n";
    if (hasMasks) defines += "#define MASKED\n";

    auto shader = std::make_unique<Shader>(quadVertexSource, (defines + quadFragmentSource).c_str());
    shader->Use();
    const int units[QuadBuffer::maxTextures] = {0, 1, 2, 3, 4, 5, 6, 7};
    if (textureCount > 0) glUniform1iv(shader->Uniform("textures"), static_cast<int>(textureCount), units);
    return shader;
}

Shader& QuadShader(std::size_t textureCount, bool hasMasks) {
    auto& shader = gpu->quadShaders[textureCount][hasMasks];
    if (!shader) shader = CompileQuadShader(textureCount, hasMasks);
    return *shader;
}

void CreateQuadArray(GpuQuads& copy) {
    glGenVertexArrays(1, &copy.array);
    glGenBuffers(1, &copy.vertices);
    glBindVertexArray(copy.array);
    glBindBuffer(GL_ARRAY_BUFFER, copy.vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gpu->quadIndices);

    constexpr GLsizei stride = sizeof(QuadVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, stride, BufferOffset(offsetof(QuadVertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, stride, BufferOffset(offsetof(QuadVertex, uv)));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, stride, BufferOffset(offsetof(QuadVertex, maskUv)));
    glVertexAttribPointer(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, BufferOffset(offsetof(QuadVertex, color)));
    glVertexAttribIPointer(4, 3, GL_UNSIGNED_BYTE, stride, BufferOffset(offsetof(QuadVertex, texture)));
    for (GLuint i = 0; i < 5; ++i) glEnableVertexAttribArray(i);
}

void BindTexture(int unit, const TextureRef& texture) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, EnsureUploaded(*texture).texture);
}

void DrawQuads(Shader& shader, const glm::mat4& toClip, int firstQuad, int quadCount) {
    constexpr int indicesPerQuad = static_cast<int>(quadTriangles.size());
    const std::size_t firstIndex = static_cast<std::size_t>(firstQuad) * indicesPerQuad;
    shader.Use();
    glUniformMatrix4fv(shader.Uniform("toClip"), 1, GL_FALSE, glm::value_ptr(toClip));
    glDrawElements(GL_TRIANGLES, quadCount * indicesPerQuad, GL_UNSIGNED_INT,
                   BufferOffset(firstIndex * sizeof(std::uint32_t)));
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
            const int quad = batch.firstQuad + i;
            const QuadVertex& v = *quads.CornersOf(quad);
            const bool isNewRun = i == 0 || runs.back().texture != v.texture || runs.back().mask != v.mask;
            if (isNewRun) runs.push_back({.firstQuad = quad, .texture = v.texture, .mask = v.mask});
            ++runs.back().quadCount;
        }
    }
}

// Draws the quads of a run that are in the given area. Quads between them are drawn as well.
void DrawRun(const GpuQuads::Run& run, const PixelRect& area, const GpuQuads& copy,
             const QuadBuffer::Batch& batch, const glm::mat4& toClip) {
    auto isInArea = [&](const DrawItem& quad) { return PixelRect::Of(quad, frameSize).Intersects(area); };
    const auto runBegin = copy.drawItems.begin() + run.firstQuad, runEnd = runBegin + run.quadCount;
    const auto first = std::find_if(runBegin, runEnd, isInArea);
    if (first == runEnd) return;
    auto end = runEnd;
    while (!isInArea(end[-1])) --end;

    constexpr std::size_t textureCount = 2;  // the texture and the mask
    const bool hasMask = run.mask != QuadVertex::none;
    if (run.texture != QuadVertex::none) BindTexture(0, batch.textures[run.texture]);
    if (hasMask) BindTexture(1, batch.textures[run.mask]);
    SetScissor(area);
    DrawQuads(QuadShader(textureCount, hasMask), toClip, static_cast<int>(first - copy.drawItems.begin()),
              static_cast<int>(end - first));
}

// Draws a batch in software rendering: only the damaged areas, and with a separate draw call for each run of
// quads with the same texture and mask.
void DrawRuns(const GpuQuads& copy, const QuadBuffer::Batch& batch, const glm::mat4& toClip) {
    for (const GpuQuads::Run& run : copy.runs) {
        const bool isInBatch =
            run.firstQuad >= batch.firstQuad && run.firstQuad < batch.firstQuad + batch.quadCount;
        if (!isInBatch) continue;
        for (const PixelRect& area : damage.areas)
            if (!IsHidden(area)) DrawRun(run, area, copy, batch, toClip);
    }
}

void UploadQuads(const QuadBuffer& quads, GpuQuads& copy) {
    glBindBuffer(GL_ARRAY_BUFFER, copy.vertices);
    glBufferData(GL_ARRAY_BUFFER, quads.vertices.size() * sizeof(QuadVertex), quads.vertices.data(),
                 GL_DYNAMIC_DRAW);
    copy.version = quads.version;
    copy.hasMasks = std::any_of(quads.vertices.begin(), quads.vertices.end(),
                                [](const QuadVertex& v) { return v.mask != QuadVertex::none; });
    if (gpu->isSoftware) FindRuns(quads, copy.runs);
}

// Redraws a render texture completely if anything that its cameras see has changed.
void DrawTarget(RenderTexture& target) {
    frameSize = {target.width, target.height};
    drawItems.Clear();
    hasMeshes = false;
    ForEachCamera(&target, [](const Camera& camera) { CollectCamera(&camera); });

    GpuTexture& copy = EnsureUploaded(target);
    const bool cachesFrames = gpu->isSoftware && target.maxCachedFrames > 0;
    const bool hasImage = copy.framebuffer != 0;
    if (hasImage) {
        if (copy.drawItems == drawItems) return;
        if (copy.RestoreCachedFrame(drawItems)) return;
        if (cachesFrames) copy.CacheCurrentFrame(target, static_cast<std::size_t>(target.maxCachedFrames));
    }

    std::swap(copy.drawItems, drawItems);
    MarkWholeFrameAsDamaged();
    ForEachCamera(&target, DrawCamera);
    ResolveTarget(target);
    // FindFilledRegion is slow, because it reads back all pixels. It is only needed if frames are cached.
    copy.filledRegion = cachesFrames ? FindFilledRegion(target) : PixelRect();
}

void DrawTargets() {
    static std::vector<RenderTexture*> targets;  // the cameras' render textures, in rendering order
    targets.clear();
    for (const auto& camera : Camera::ByDepth()) {
        RenderTexture* target = camera->Target.get();
        const bool isNew = std::find(targets.begin(), targets.end(), target) == targets.end();
        if (target && isNew) targets.push_back(target);
    }
    for (RenderTexture* target : targets) DrawTarget(*target);
}

void CollectScreen() {
    drawItems.Clear();
    hasMeshes = false;
    groupsBeforeMeshes = std::numeric_limits<std::size_t>::max();
    // Add a full-screen item for the clear colour. In the first frame and after Invalidate, this item counts
    // as new, so the whole frame is redrawn.
    drawItems.Add({{DrawItem()}});
    ForEachCamera(nullptr, [](const Camera& camera) { CollectCamera(&camera); });
    CollectCamera(nullptr);
}

void DrawScreen() {
    BindWindow();
    gpu->backgroundCache.CopyToWindow(damage.areas);
    groupCount = 0;
    isDrawingWindow = true;
    mustClearDepth = true;

    Clear(Color(0, 0, 0));
    ForEachCamera(nullptr, DrawCamera);
    BindWindow();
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
    if (gpu->windowSize != frameSize) gpu->windowItems.Clear();
    gpu->windowSize = frameSize;
    CollectScreen();
    FindDamage(gpu->windowItems, drawItems, frameSize, damage);
    std::swap(gpu->windowItems, drawItems);

    // GPUs alternate between several buffers, so each frame must be drawn completely. In software rendering,
    // the window keeps its content, and only damaged areas are redrawn.
    bool redrawsAll = true;
    if (gpu->isSoftware) redrawsAll = gpu->backgroundCache.Update(damage, groupsBeforeMeshes);
    if (damage.areas.empty()) return false;
    if (redrawsAll) MarkWholeFrameAsDamaged();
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
    MarkWholeFrameAsDamaged();
    for (const Camera* camera : cameras) CollectCamera(camera);  // also updates the poses of the meshes
    hasMeshes = true;
    for (const Camera* camera : cameras) DrawCamera(*camera);
    ResolveTarget(target);

    GpuTexture& copy = EnsureUploaded(target);
    copy.DeleteFramebuffers();
    // The texture may be drawn at a reduced size, so it needs mipmaps.
    glBindTexture(GL_TEXTURE_2D, copy.texture);
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
}

bool Renderer::IsCollecting() { return isCollecting; }

void Renderer::AddMeshes(std::span<const DrawItem> meshes) {
    if (!hasMeshes) groupsBeforeMeshes = drawItems.GroupCount();
    hasMeshes = true;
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
    const std::size_t rowSize = image.width * bytesPerPixel;
    std::vector<std::uint8_t> bottomUp(rowSize * image.height);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, bottomUp.data());

    // OpenGL returns the bottom row first.
    image.pixels.resize(bottomUp.size());
    for (int y = 0; y < image.height; ++y)
        std::copy_n(&bottomUp[rowSize * (image.height - 1 - y)], rowSize, &image.pixels[rowSize * y]);
    // The window is opaque, whatever its alpha channel contains.
    for (std::size_t alpha = 3; alpha < image.pixels.size(); alpha += bytesPerPixel)
        image.pixels[alpha] = 255;
    return image;
}

Bitmap Renderer::ReadPixels(RenderTexture& from) {
    Bitmap image{.width = from.width, .height = from.height, .isPremultiplied = true};
    image.pixels.resize(from.width * bytesPerPixel * from.height);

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
    EnsureQuadIndices(quads.QuadCount());
    auto& copy = EnsureGpuResource<GpuQuads>(quads.gpuResource);
    UpdateDrawItems(quads, copy, toClip);
    if (isCollecting) {
        drawItems.Add(copy.drawItems);
        return;
    }
    if (!BeginGroup()) return;

    if (!copy.array) CreateQuadArray(copy);
    glBindVertexArray(copy.array);
    if (copy.version != quads.version) UploadQuads(quads, copy);

    const bool hasDepth = quads.isDepthTested && hasMeshes;
    if (hasDepth) {
        ClearDepthIfNeeded();
        glEnable(GL_DEPTH_TEST);
    } else {
        glDisable(GL_DEPTH_TEST);
    }
    glDepthMask(GL_FALSE);
    glEnable(GL_BLEND);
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
