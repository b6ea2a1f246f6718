#include "engine/draw/Renderer.h"

#include <GLES3/gl3.h>

#include <GLES2/gl2ext.h>  // must be included after gl3.h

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
flat out uint textureIndex;
flat out uint maskIndex;
void main() {
    gl_Position = toClip * vec4(position, 1.0);
    textureUv = uv;
    maskTextureUv = maskUv;
    tint = vec4(color.rgb * color.a, slots.z == 0u ? color.a : 0.0);
    textureIndex = slots.x;
    maskIndex = slots.y;
})";

// The colours of the textures and of the output are premultiplied by alpha. Textures may be sampled inside
// the branches, because all fragments of a quad take the same branch. CompileQuadShader defines the macros.
constexpr char quadFragmentSource[] = R"(
in vec2 textureUv;
in vec2 maskTextureUv;
in vec4 tint;
flat in uint textureIndex;
flat in uint maskIndex;
out vec4 color;
const uint none = 255u;      // QuadVertex::none
const float lodBias = -0.5;  // makes minified textures slightly sharper
#if TEXTURES > 0
uniform sampler2D textures[TEXTURES];
#endif
#ifdef SINGLE_TEXTURE
vec4 SampleTexture(uint i, vec2 uv) { return i == none ? vec4(1.0) : texture(textures[0], uv, lodBias); }
float SampleMask(vec2 uv) { return texture(textures[1], uv, lodBias).a; }
#else
vec4 SampleTexture(uint i, vec2 uv) {
    TEXTURE_BRANCHES
    return vec4(1.0);
}
float SampleMask(vec2 uv) { return SampleTexture(maskIndex, uv).a; }
#endif
void main() {
    color = tint * SampleTexture(textureIndex, textureUv);
#ifdef MASKED
    if (maskIndex != none) color *= SampleMask(maskTextureUv);
#endif
})";

// The GPU copy of a QuadBuffer.
struct GpuQuads : GpuResource {
    GLuint vertexArray = 0, vertexBuffer = 0;
    int uploadedVersion = -1;
    bool hasMasks = false;
    // Consecutive quads with the same texture and mask. Only used in software rendering.
    struct Run {
        int firstQuad = 0, quadCount = 0;
        std::uint8_t texture = QuadVertex::none, mask = QuadVertex::none;
    };
    std::vector<Run> runs;
    // The draw items of the quads. They are only recalculated if something has changed that affects them.
    std::vector<DrawItem> drawItems;
    struct Inputs {
        int quadsVersion = -1;
        std::size_t settings = 0;  // fingerprint of the textures, the frame size and the depth test
        glm::mat4 toClip{0};
        bool operator==(const Inputs&) const = default;
    };
    Inputs drawItemInputs;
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
    // All quad buffers share one index buffer, because each quad consists of two triangles with the same
    // vertex order.
    GLuint quadIndexBuffer = 0;
    int indexedQuadCount = 0;  // number of quads for which the buffer contains indices
    DrawList windowDrawList;   // everything that the window currently shows
    glm::ivec2 windowSize{0};
    BackgroundCache backgroundCache;
};

std::unique_ptr<GpuState> gpu;
std::multimap<int, std::function<void(const Camera*)>> painters;  // keyed by PaintOrder
int drawCalls = 0, lastDrawCalls = 0;                             // in the current frame and the last one
int contextId = 0;

constexpr const RenderTexture* windowTarget = nullptr;  // the target of cameras that render to the window
constexpr const Camera* overlay = nullptr;              // tells painters to draw the overlay

// The following variables describe the frame or render texture that is being drawn.
DrawList drawList;
Damage damage;  // areas to redraw
glm::ivec2 frameSize{0};
bool isCollecting = false;
bool hasMeshes = false;  // true if the frame contains meshes, and therefore needs a depth buffer
bool mustClearDepth = false;
// Number of groups in the draw list before the first mesh. Only these groups can be cached, because the
// background cache has no depth buffer.
std::size_t groupsBeforeMeshes = 0;
std::size_t begunGroups = 0;  // number of groups of the draw list drawn so far, including the current one
bool isDrawingWindow = false;

GpuQuads::~GpuQuads() {
    if (!IsAlive()) return;
    glDeleteVertexArrays(1, &vertexArray);
    glDeleteBuffers(1, &vertexBuffer);
}

void BindWindow() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, static_cast<int>(Screen::Size().x), static_cast<int>(Screen::Size().y));
}

void BindTarget(RenderTexture& target) {
    GpuTexture& gpuTexture = EnsureUploaded(target);
    if (!gpuTexture.framebuffer) gpuTexture.CreateFramebuffers(target.width, target.height);
    glBindFramebuffer(GL_FRAMEBUFFER, gpuTexture.framebuffer);
    glViewport(0, 0, target.width, target.height);
}

// Copies the result from the multisampled framebuffer to the texture.
void ResolveTarget(RenderTexture& target) {
    GpuTexture& gpuTexture = EnsureUploaded(target);
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, gpuTexture.framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, gpuTexture.resolvedFramebuffer);
    glBlitFramebuffer(0, 0, target.width, target.height, 0, 0, target.width, target.height,
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glEnable(GL_SCISSOR_TEST);
    gpuTexture.RenewFingerprint();
}

// Returns the smallest rectangle that contains all non-zero pixels of the render texture.
PixelRect FindFilledRegion(RenderTexture& target) {
    const Bitmap image = Renderer::ReadPixels(target);
    const std::size_t rowSize = target.width * bytesPerPixel;
    auto isSet = [](std::uint8_t byte) { return byte != 0; };

    PixelRect filledRegion{{target.width, target.height}};  // inverted until the first pixel is found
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

// Must be called before each group of the draw list is drawn.
void BeginGroup() {
    if (isDrawingWindow) gpu->backgroundCache.BeginGroup(begunGroups, frameSize);
    ++begunGroups;
}

// Returns true if the current group needn't be drawn, because the background cache contains it.
bool IsGroupCached() { return isDrawingWindow && gpu->backgroundCache.Contains(begunGroups - 1); }

// Returns true if later groups completely hide the current one in this area.
bool IsGroupHidden(const PixelRect& area) { return begunGroups <= area.firstGroup; }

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

// Fills the damaged areas with a colour. Counts as a group of the draw list.
void Clear(Color color) {
    BeginGroup();
    if (IsGroupCached()) return;
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    Renderer::DrawDamaged(DrawItem::WholeFrame(), [] { glClear(GL_COLOR_BUFFER_BIT); });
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

// Lets the painters add everything that the camera sees to the draw list.
void CollectItems(const Camera* camera) {
    isCollecting = true;
    Paint(camera);
    isCollecting = false;
}

// Adds the background of a camera and everything that it sees to the draw list.
void CollectCamera(const Camera& camera) {
    const bool isTransparent = camera.Target && camera.Background == Color(0, 0, 0, 0);
    if (camera.Clear == Camera::Clearing::Colour && !isTransparent) {
        Fingerprint fingerprint;
        fingerprint.Add(camera.Background);
        drawList.AddGroup({{DrawItem{.fingerprint = fingerprint.hash}}});
    }
    CollectItems(&camera);
}

// Calls a function for each camera that renders to `target`.
template <class Function>
void ForEachCamera(const RenderTexture* target, Function function) {
    for (const auto& camera : Camera::ByDepth())
        if (camera->Target.get() == target) function(*camera);
}

constexpr float roundingTolerance = 1e-5f;  // in normalized device coordinates

// Returns true if the corners form a non-empty rectangle with horizontal and vertical edges.
bool IsAxisAligned(const std::array<glm::vec2, 4>& corners) {
    constexpr float minLength = 1e-3f;
    // Returns true if the edge from this corner to the next one is perpendicular to the axis.
    auto isPerpendicular = [&](int corner, int axis) {
        const glm::vec2 edge = glm::abs(corners[(corner + 1) % 4] - corners[corner]);
        return edge[axis] < roundingTolerance && edge[1 - axis] > minLength;
    };
    // Returns true if the four edges are alternately perpendicular to this axis and to the other one.
    auto alternatesFrom = [&](int firstAxis) {
        for (int corner = 0; corner < 4; ++corner)
            if (!isPerpendicular(corner, (firstAxis + corner) % 2)) return false;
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
    Fingerprint fingerprint;
    fingerprint.Add(isDepthTested);
    for (std::uint8_t index : {quad.corners->texture, quad.corners->mask}) {
        Texture* texture = TextureAt(batch, index);
        fingerprint.Add(texture ? FingerprintOf(*texture) : std::size_t(0));
    }
    // The clip positions replace the positions of the vertices, which are their first member.
    fingerprint.Add(quad.clipPositions);
    constexpr std::size_t positionSize = offsetof(QuadVertex, uv);
    for (int i = 0; i < 4; ++i) {
        const char* vertex = reinterpret_cast<const char*>(&quad.corners[i]);
        fingerprint.Add(std::string_view(vertex + positionSize, sizeof(QuadVertex) - positionSize));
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
    if (filledRegion.PixelCount() == 0 || quad.isBehindCamera || !IsAxisAligned(quad.positions)) return;

    // Only quads that show the texture upright are cropped.
    const QuadVertex* corners = quad.corners;
    const auto& positions = quad.positions;
    const glm::vec2 firstUv = corners[0].uv, uvSize = corners[2].uv - firstUv;
    const bool isUpright =
        corners[1].uv == glm::vec2(firstUv.x, corners[2].uv.y) && uvSize.x != 0 && uvSize.y != 0;
    const bool isRotated = std::abs(positions[1].x - positions[0].x) > roundingTolerance;  // by 90 degrees
    if (!isUpright || isRotated) return;

    // Extend the region by one pixel on each side, because linear filtering blends neighbouring pixels.
    auto positionOf = [&](glm::ivec2 pixel) {
        const glm::vec2 uv = glm::vec2(pixel) / glm::vec2(texture.width, texture.height);
        return positions[0] + (uv - firstUv) / uvSize * (positions[2] - positions[0]);
    };
    const glm::vec2 corner = positionOf(filledRegion.min - 1);
    const glm::vec2 oppositeCorner = positionOf(filledRegion.max + 1);
    item.min = glm::clamp(glm::min(corner, oppositeCorner), item.min, item.max);
    item.max = glm::clamp(glm::max(corner, oppositeCorner), item.min, item.max);
}

// Returns an item with the bounds of the quad, or of the whole frame if the quad extends behind the camera.
DrawItem BoundsOf(const ProjectedQuad& quad) {
    if (quad.isBehindCamera) return DrawItem::WholeFrame();
    DrawItem bounds = DrawItem::WithoutArea();
    for (glm::vec2 position : quad.positions) bounds.Include(position);
    return bounds;
}

DrawItem MakeDrawItem(const ProjectedQuad& quad, const QuadBuffer::Batch& batch, bool isDepthTested) {
    DrawItem item = BoundsOf(quad);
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

// Requests mipmaps for the texture or the mask of the quad if necessary. `uv` is the member of the vertices
// that contains the coordinates in this texture.
void RequestMipmapsIfMinified(const ProjectedQuad& quad, glm::vec2 QuadVertex::*uv, Texture* texture) {
    if (texture && !texture->isCoverage && IsMinified(quad, uv, *texture)) RequestMipmaps(*texture);
}

// Recalculates the draw items of the quads if necessary. Requests the mipmaps that the quads need.
void UpdateDrawItems(const QuadBuffer& quads, GpuQuads& gpuQuads, const glm::mat4& toClip) {
    Fingerprint settings;
    settings.Add(quads.isDepthTested);
    settings.Add(frameSize);
    for (const QuadBuffer::Batch& batch : quads.batches)
        for (const TextureRef& texture : batch.textures) settings.Add(FingerprintOf(*texture));
    const GpuQuads::Inputs inputs{quads.version, settings.hash, toClip};
    if (gpuQuads.drawItemInputs == inputs) return;
    gpuQuads.drawItemInputs = inputs;

    gpuQuads.drawItems.clear();
    for (const QuadBuffer::Batch& batch : quads.batches) {
        for (int i = 0; i < batch.quadCount; ++i) {
            const ProjectedQuad quad(quads.CornersOf(batch.firstQuad + i), toClip);
            const DrawItem item = MakeDrawItem(quad, batch, quads.isDepthTested);
            gpuQuads.drawItems.push_back(item);
            const bool isOnScreen = PixelRect::Of(item, frameSize).PixelCount() > 0;
            if (!isOnScreen) continue;
            RequestMipmapsIfMinified(quad, &QuadVertex::uv, TextureAt(batch, quad.corners->texture));
            RequestMipmapsIfMinified(quad, &QuadVertex::maskUv, TextureAt(batch, quad.corners->mask));
        }
    }
}

// Makes sure that the shared index buffer is large enough for this number of quads.
void EnsureQuadIndices(int quadCount) {
    constexpr int minQuadCount = 4096;
    if (gpu->indexedQuadCount >= quadCount) return;
    gpu->indexedQuadCount = std::max(quadCount, minQuadCount);

    std::vector<std::uint32_t> indices;
    indices.reserve(gpu->indexedQuadCount * quadTriangles.size());
    for (std::uint32_t quad = 0; quad < static_cast<std::uint32_t>(gpu->indexedQuadCount); ++quad)
        for (std::uint32_t corner : quadTriangles) indices.push_back(quad * 4 + corner);
    glBindVertexArray(0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gpu->quadIndexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(std::uint32_t), indices.data(),
                 GL_STATIC_DRAW);
}

// Returns the GLSL code that samples texture `i`. It consists of one branch per texture, because GLSL doesn't
// accept a variable as the index of a texture.
std::string TextureBranches(std::size_t textureCount) {
    std::string branches;
    for (std::size_t i = 0; i < textureCount; ++i) {
        const std::string index = std::to_string(i);
        branches += "if (i == " + index + "u) return texture(textures[" + index + "], uv, lodBias); ";
    }
    return branches;
}

std::unique_ptr<Shader> CompileQuadShader(std::size_t textureCount, bool hasMasks) {
    std::string defines = "#define TEXTURES " + std::to_string(textureCount) + "\n";
    defines += "#define TEXTURE_BRANCHES " + TextureBranches(textureCount) + "\n";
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

void CreateVertexArray(GpuQuads& gpuQuads) {
    glGenVertexArrays(1, &gpuQuads.vertexArray);
    glGenBuffers(1, &gpuQuads.vertexBuffer);
    glBindVertexArray(gpuQuads.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, gpuQuads.vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gpu->quadIndexBuffer);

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
    glBindTexture(GL_TEXTURE_2D, EnsureUploaded(*texture).textureId);
}

void DrawQuads(Shader& shader, const glm::mat4& toClip, int firstQuad, int quadCount) {
    constexpr int indicesPerQuad = static_cast<int>(quadTriangles.size());
    const std::size_t firstIndex = static_cast<std::size_t>(firstQuad) * indicesPerQuad;
    shader.Use();
    glUniformMatrix4fv(shader.Uniform("toClip"), 1, GL_FALSE, glm::value_ptr(toClip));
    glDrawElements(GL_TRIANGLES, quadCount * indicesPerQuad, GL_UNSIGNED_INT,
                   BufferOffset(firstIndex * sizeof(std::uint32_t)));
}

void DrawBatch(const GpuQuads& gpuQuads, const QuadBuffer::Batch& batch, const glm::mat4& toClip) {
    for (std::size_t i = 0; i < batch.textures.size(); ++i)
        BindTexture(static_cast<int>(i), batch.textures[i]);
    Shader& shader = QuadShader(batch.textures.size(), gpuQuads.hasMasks);
    Renderer::DrawDamaged(DrawItem::WholeFrame(),
                          [&] { DrawQuads(shader, toClip, batch.firstQuad, batch.quadCount); });
}

void FindRuns(const QuadBuffer& quads, std::vector<GpuQuads::Run>& runs) {
    runs.clear();
    for (const QuadBuffer::Batch& batch : quads.batches) {
        for (int i = 0; i < batch.quadCount; ++i) {
            const int quad = batch.firstQuad + i;
            const QuadVertex& corner = *quads.CornersOf(quad);  // all corners have the same texture and mask
            const bool isNewRun =
                i == 0 || runs.back().texture != corner.texture || runs.back().mask != corner.mask;
            if (isNewRun) runs.push_back({.firstQuad = quad, .texture = corner.texture, .mask = corner.mask});
            ++runs.back().quadCount;
        }
    }
}

// Draws the quads of a run that are in the given area. Quads between them are drawn as well.
void DrawRun(const GpuQuads::Run& run, const PixelRect& area, const GpuQuads& gpuQuads,
             const QuadBuffer::Batch& batch, const glm::mat4& toClip) {
    auto isInArea = [&](const DrawItem& quad) { return PixelRect::Of(quad, frameSize).Intersects(area); };
    const auto runBegin = gpuQuads.drawItems.begin() + run.firstQuad, runEnd = runBegin + run.quadCount;
    const auto first = std::find_if(runBegin, runEnd, isInArea);
    if (first == runEnd) return;
    auto end = runEnd;
    while (!isInArea(end[-1])) --end;

    constexpr std::size_t textureCount = 2;  // the texture and the mask
    const bool hasMask = run.mask != QuadVertex::none;
    if (run.texture != QuadVertex::none) BindTexture(0, batch.textures[run.texture]);
    if (hasMask) BindTexture(1, batch.textures[run.mask]);
    SetScissor(area);
    const int firstQuad = static_cast<int>(first - gpuQuads.drawItems.begin());
    DrawQuads(QuadShader(textureCount, hasMask), toClip, firstQuad, static_cast<int>(end - first));
}

// Draws a batch in software rendering: only the damaged areas, and with a separate draw call for each run of
// quads with the same texture and mask.
void DrawRuns(const GpuQuads& gpuQuads, const QuadBuffer::Batch& batch, const glm::mat4& toClip) {
    for (const GpuQuads::Run& run : gpuQuads.runs) {
        const bool isInBatch =
            run.firstQuad >= batch.firstQuad && run.firstQuad < batch.firstQuad + batch.quadCount;
        if (!isInBatch) continue;
        for (const PixelRect& area : damage.areas)
            if (!IsGroupHidden(area)) DrawRun(run, area, gpuQuads, batch, toClip);
    }
}

void UploadQuads(const QuadBuffer& quads, GpuQuads& gpuQuads) {
    glBindBuffer(GL_ARRAY_BUFFER, gpuQuads.vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, quads.vertices.size() * sizeof(QuadVertex), quads.vertices.data(),
                 GL_DYNAMIC_DRAW);
    gpuQuads.uploadedVersion = quads.version;
    gpuQuads.hasMasks = std::any_of(quads.vertices.begin(), quads.vertices.end(),
                                    [](const QuadVertex& v) { return v.mask != QuadVertex::none; });
    if (gpu->isSoftware) FindRuns(quads, gpuQuads.runs);
}

void DrawBatches(const QuadBuffer& quads, GpuQuads& gpuQuads, const glm::mat4& toClip) {
    if (!gpuQuads.vertexArray) CreateVertexArray(gpuQuads);
    glBindVertexArray(gpuQuads.vertexArray);
    if (gpuQuads.uploadedVersion != quads.version) UploadQuads(quads, gpuQuads);

    const bool canBeHidden = quads.isDepthTested && hasMeshes;  // only meshes are written to the depth buffer
    if (canBeHidden) {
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
            DrawRuns(gpuQuads, batch, toClip);
        else
            DrawBatch(gpuQuads, batch, toClip);
        Renderer::CountDrawCall();
    }
    glActiveTexture(GL_TEXTURE0);
    glBindVertexArray(0);
}

// Redraws a render texture completely if anything that its cameras see has changed.
void UpdateTarget(RenderTexture& target) {
    frameSize = {target.width, target.height};
    drawList.Clear();
    hasMeshes = false;
    ForEachCamera(&target, CollectCamera);

    GpuTexture& gpuTexture = EnsureUploaded(target);
    const bool cachesFrames = gpu->isSoftware && target.maxCachedFrames > 0;
    const bool hasImage = gpuTexture.framebuffer != 0;
    if (hasImage) {
        if (gpuTexture.drawList == drawList) return;
        if (gpuTexture.RestoreCachedFrame(drawList)) return;
        if (cachesFrames)
            gpuTexture.CacheCurrentFrame(target, static_cast<std::size_t>(target.maxCachedFrames));
    }

    std::swap(gpuTexture.drawList, drawList);
    MarkWholeFrameAsDamaged();
    ForEachCamera(&target, DrawCamera);
    ResolveTarget(target);
    // FindFilledRegion is slow, because it reads back all pixels. It is only needed if frames are cached.
    gpuTexture.filledRegion = cachesFrames ? FindFilledRegion(target) : PixelRect();
}

void UpdateTargets() {
    static std::vector<RenderTexture*> targets;  // the cameras' render textures, in rendering order
    targets.clear();
    for (const auto& camera : Camera::ByDepth()) {
        RenderTexture* target = camera->Target.get();
        const bool isNew = std::find(targets.begin(), targets.end(), target) == targets.end();
        if (target && isNew) targets.push_back(target);
    }
    for (RenderTexture* target : targets) UpdateTarget(*target);
}

// Builds the draw list of the window.
void CollectWindow() {
    drawList.Clear();
    hasMeshes = false;
    groupsBeforeMeshes = std::numeric_limits<std::size_t>::max();
    // Add an item for the clear colour. In the first frame and after Invalidate, this item counts as new, so
    // the whole frame is redrawn.
    drawList.AddGroup({{DrawItem::WholeFrame()}});
    ForEachCamera(windowTarget, CollectCamera);
    CollectItems(overlay);
}

// Redraws the damaged areas of the window. The groups are drawn in the same order as in CollectWindow.
void DrawWindow() {
    BindWindow();
    gpu->backgroundCache.CopyToWindow(damage.areas);
    begunGroups = 0;
    isDrawingWindow = true;
    mustClearDepth = true;

    Clear(Color(0, 0, 0));
    ForEachCamera(windowTarget, DrawCamera);
    Paint(overlay);

    isDrawingWindow = false;
    glFlush();  // prevents OpenGL commands from accumulating if the window is offscreen
}

// Some drivers assume linear colours and convert them to sRGB, which would make the whole game too bright.
void DisableColorConversion() {
    const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    const bool canDisable = extensions && std::strstr(extensions, "GL_EXT_sRGB_write_control");
    if (canDisable) glDisable(GL_FRAMEBUFFER_SRGB_EXT);
}

}  // namespace

void Renderer::AddPainter(PaintOrder order, std::function<void(const Camera*)> paint) {
    painters.emplace(static_cast<int>(order), std::move(paint));
}

void Renderer::Start() {
    ++contextId;
    gpu = std::make_unique<GpuState>();
    gpu->isSoftware = IsSoftware();
    DisableColorConversion();
    glGenBuffers(1, &gpu->quadIndexBuffer);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);
}

void Renderer::Stop() {
    if (!gpu) return;
    glDeleteBuffers(1, &gpu->quadIndexBuffer);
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
    UpdateTargets();

    frameSize = Screen::Size();
    if (gpu->windowSize != frameSize) gpu->windowDrawList.Clear();
    gpu->windowSize = frameSize;
    CollectWindow();
    FindDamage(gpu->windowDrawList, drawList, frameSize, damage);
    std::swap(gpu->windowDrawList, drawList);

    // GPUs alternate between several buffers, so each frame must be drawn completely. In software rendering,
    // the window keeps its content, and only damaged areas are redrawn.
    bool redrawsAll = true;
    if (gpu->isSoftware) redrawsAll = gpu->backgroundCache.Update(damage, groupsBeforeMeshes);
    if (damage.areas.empty()) return false;
    if (redrawsAll) MarkWholeFrameAsDamaged();
    DrawWindow();
    lastDrawCalls = drawCalls;
    return true;
}

void Renderer::Invalidate() {
    if (gpu) gpu->windowDrawList.Clear();
}

void Renderer::DrawNow(const std::vector<const Camera*>& cameras) {
    if (!gpu || cameras.empty() || !cameras[0]->Target) return;
    RenderTexture& target = *cameras[0]->Target;
    frameSize = {target.width, target.height};
    MarkWholeFrameAsDamaged();
    for (const Camera* camera : cameras) CollectCamera(*camera);  // needed to update the poses of the meshes
    hasMeshes = true;
    for (const Camera* camera : cameras) DrawCamera(*camera);
    ResolveTarget(target);

    GpuTexture& gpuTexture = EnsureUploaded(target);
    gpuTexture.DeleteFramebuffers();
    // The texture may be drawn at a reduced size, so it needs mipmaps.
    glBindTexture(GL_TEXTURE_2D, gpuTexture.textureId);
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
}

bool Renderer::IsCollecting() { return isCollecting; }

void Renderer::AddMeshes(std::span<const DrawItem> meshes) {
    if (!hasMeshes) groupsBeforeMeshes = drawList.GroupCount();
    hasMeshes = true;
    drawList.AddGroup(meshes);
}

std::size_t Renderer::FingerprintOf(const TextureRef& texture) {
    return texture ? engine::FingerprintOf(*texture) : 0;
}

void Renderer::BeginMeshes() {
    BeginGroup();
    ClearDepthIfNeeded();
}

bool Renderer::IsPartialRedraw() {
    return damage.areas.size() > 1 || damage.areas[0].PixelCount() < frameSize.x * frameSize.y;
}

void Renderer::DrawDamaged(const DrawItem& bounds, const std::function<void()>& draw) {
    const PixelRect pixelBounds = PixelRect::Of(bounds, frameSize);
    for (const PixelRect& area : damage.areas) {
        if (IsGroupHidden(area) || !pixelBounds.Intersects(area)) continue;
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

Bitmap Renderer::ReadPixels(RenderTexture& texture) {
    Bitmap image{.width = texture.width, .height = texture.height, .isPremultiplied = true};
    image.pixels.resize(image.width * bytesPerPixel * image.height);

    GLuint framebuffer = 0;
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                           EnsureUploaded(texture).textureId, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    glDeleteFramebuffers(1, &framebuffer);
    return image;
}

// Textures store the top row first, but OpenGL renders the bottom row first. Render textures are therefore
// drawn upside down, which also reverses the winding order of front faces.
glm::mat4 Renderer::ViewportToClip(const Camera& camera) {
    const float direction = camera.Target ? -1 : 1;
    return glm::scale(glm::mat4(1), glm::vec3(1, direction, 1));
}

glm::mat4 Renderer::ViewProjection(const Camera& camera) {
    return ViewportToClip(camera) * camera.ProjectionMatrix() * camera.ViewMatrix();
}

void Renderer::Draw(QuadBuffer& quads, const glm::mat4& toClip) {
    if (quads.vertices.empty()) return;
    EnsureQuadIndices(quads.QuadCount());
    auto& gpuQuads = EnsureGpuResource<GpuQuads>(quads.gpuResource);
    UpdateDrawItems(quads, gpuQuads, toClip);
    if (isCollecting) {
        drawList.AddGroup(gpuQuads.drawItems);
        return;
    }
    BeginGroup();
    if (!IsGroupCached()) DrawBatches(quads, gpuQuads, toClip);
}

unsigned Renderer::TextureId(Texture& texture) {
    RequestMipmaps(texture);
    GpuTexture& gpuTexture = EnsureUploaded(texture);
    gpuTexture.AddMissingMipmaps();
    return gpuTexture.textureId;
}

int Renderer::DrawCalls() { return lastDrawCalls; }
void Renderer::CountDrawCall() { ++drawCalls; }

}  // namespace engine
