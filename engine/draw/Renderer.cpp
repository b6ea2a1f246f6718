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
#include "engine/draw/Camera.h"
#include "engine/draw/Ground.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Shader.h"
#include "engine/draw/Sight.h"
#include "engine/draw/TextureOnCard.h"
#include "engine/resources/Resources.h"

namespace engine {
namespace {

constexpr char quadVertexText[] = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec2 maskUv;
layout(location = 3) in vec4 color;
layout(location = 4) in uvec3 slots;  // texture, mask, whether it shines
uniform mat4 toPicture;
out vec2 textureUv;
out vec2 maskTextureUv;
out vec4 tint;
flat out uvec2 slot;
void main() {
    gl_Position = toPicture * vec4(position, 1.0);
    textureUv = uv;
    maskTextureUv = maskUv;
    tint = vec4(color.rgb * color.a, slots.z == 0u ? color.a : 0.0);
    slot = slots.xy;
})";

// Textures hold colours multiplied by their opacity. Reduced pictures are taken a bit sharper than usual.
// The texture is the same all over a quad, so that the slopes are right inside the branches.
constexpr char quadFragmentText[] = R"(
in vec2 textureUv;
in vec2 maskTextureUv;
in vec4 tint;
flat in uvec2 slot;
out vec4 color;
#if TEXTURES > 0
uniform sampler2D textures[TEXTURES];
#endif
#ifdef ONE_EACH
vec4 Look(uint i, vec2 uv) { return i == 255u ? vec4(1.0) : texture(textures[0], uv, -0.5); }
float LookAtMask(vec2 uv) { return texture(textures[1], uv, -0.5).a; }
#else
vec4 Look(uint i, vec2 uv) {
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
float LookAtMask(vec2 uv) { return Look(slot.y, uv).a; }
#endif
void main() {
    color = tint * Look(slot.x, textureUv);
#ifdef MASKED
    if (slot.y != 255u) color *= LookAtMask(maskTextureUv);
#endif
})";

struct QuadsOnCard : OnCard {
    GLuint array = 0, vertices = 0;
    int version = -1;
    bool hasMasks = false;
    // Neighbours with the same texture and mask, for processors that draw by themselves.
    struct Run {
        int firstQuad, quadCount;
        std::uint8_t texture, mask;
    };
    std::vector<Run> runs;
    // Its quads as they were seen last: from where, with which textures.
    std::vector<Seen> seen;
    glm::mat4 seenFrom{0};
    std::size_t seenTextures = 0;
    int seenVersion = -1;
    ~QuadsOnCard();
};

struct Card {
    // By the number of textures that they choose from, without and with masks; made at their first use.
    std::array<std::array<std::unique_ptr<Shader>, 2>, QuadBuffer::maxTextures + 1> quadShaders;
    // Without a real card, a choice of textures costs as much as all of them: then each texture is drawn by
    // itself, with the shaders for none.
    bool isProcessor = false;
    GLuint quadIndices = 0;
    int quadIndexCount = 0;
    Sight shown;  // what the window shows
    glm::ivec2 shownSize{0};
    Ground ground;
};

std::unique_ptr<Card> card;
std::multimap<int, std::function<void(const Camera*)>> painters;
int drawCalls = 0, lastDrawCalls = 0;
int contextNumber = 0;

// Of the picture that is being drawn.
Sight seen;
Changes changes;  // what is drawn anew
glm::ivec2 pictureSize{0};
bool isLooking = false;
bool hasMeshes = false;  // the depth counts only with them
bool hasOldDepth = false;
std::size_t groupsBeforeMeshes = 0;  // a ground has no depth: it ends there
std::size_t groupCount = 0;          // of those that were begun, in the order in which they were seen
bool isOnScreen = false;

QuadsOnCard::~QuadsOnCard() {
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
    TextureOnCard& copy = CopyOf(*target);
    if (!copy.frame) copy.MakeFrames(target->width, target->height);
    glBindFramebuffer(GL_FRAMEBUFFER, copy.frame);
    glViewport(0, 0, target->width, target->height);
}

void FinishTarget(RenderTexture& target) {
    TextureOnCard& copy = CopyOf(target);
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, copy.frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copy.finished);
    glBlitFramebuffer(0, 0, target.width, target.height, 0, 0, target.width, target.height,
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glEnable(GL_SCISSOR_TEST);
    copy.ShowAnew();
}

// Where something is in the picture.
Area FilledPartOf(RenderTexture& target) {
    const Picture picture = Renderer::TakePicture(target);
    Area filled{{target.width, target.height}};
    for (int y = 0; y < target.height; ++y) {
        const auto row = std::span(picture.pixels).subspan(target.width * 4u * y, target.width * 4u);
        auto isThere = [](std::uint8_t byte) { return byte != 0; };
        const auto first = std::find_if(row.begin(), row.end(), isThere);
        if (first == row.end()) continue;
        const auto last = std::find_if(row.rbegin(), row.rend(), isThere).base() - 1;
        filled.min = glm::min(filled.min, {(first - row.begin()) / 4, y});
        filled.max = glm::max(filled.max, {(last - row.begin()) / 4 + 1, y + 1});
    }
    return filled;
}

void LimitTo(const Area& area) {
    glScissor(area.min.x, area.min.y, area.max.x - area.min.x, area.max.y - area.min.y);
}

// Whether it is still to be drawn.
bool BeginGroup() {
    const std::size_t group = groupCount++;
    return !isOnScreen || !card->ground.Shows(group, pictureSize);
}

bool IsHidden(const Area& area) { return groupCount <= area.firstGroup; }

// Not before somebody needs it: it takes a processor long.
void ClearOldDepth() {
    if (!std::exchange(hasOldDepth, false)) return;
    glDepthMask(GL_TRUE);
    for (const Area& area : changes.areas) {
        LimitTo(area);
        glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    }
}

void Clear(Color color) {
    if (!BeginGroup()) return;
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    Renderer::DrawChanged(Seen(), [] { glClear(GL_COLOR_BUFFER_BIT); });
}

void Paint(const Camera* camera) {
    for (const auto& [order, paint] : painters) Guarded("drawing", [&] { paint(camera); });
}

void DrawSeenBy(const Camera& camera) {
    BindTarget(&camera);
    glFrontFace(camera.Target ? GL_CCW : GL_CW);  // the world is left-handed
    if (camera.Clear == Camera::Clearing::Colour) Clear(camera.Background);
    if (camera.Clear != Camera::Clearing::Nothing) hasOldDepth = true;
    Paint(&camera);
}

void LookFrom(const Camera* camera) {
    isLooking = true;
    const bool isClear = camera && camera->Target && camera->Background == Color(0, 0, 0, 0);
    if (camera && camera->Clear == Camera::Clearing::Colour && !isClear) {
        Look background;
        background.Add(camera->Background);
        seen.Add({{Seen{glm::vec2(-1), glm::vec2(1), background.number}}});
    }
    Paint(camera);
    isLooking = false;
}

// An upright rectangle, and not one that was cut at a corner.
bool IsUpright(const std::array<glm::vec2, 4>& corners) {
    auto isEven = [&](int from, int direction) {
        const glm::vec2 side = glm::abs(corners[(from + 1) % 4] - corners[from]);
        return side[direction] < 1e-5f && side[1 - direction] > 1e-3f;
    };
    return (isEven(0, 0) && isEven(1, 1) && isEven(2, 0) && isEven(3, 1)) ||
           (isEven(0, 1) && isEven(1, 0) && isEven(2, 1) && isEven(3, 0));
}

// In its place; all over the picture when it reaches behind the camera.
Seen LookAt(const QuadVertex* corners, const glm::mat4& toPicture, std::size_t textures, bool isSolid) {
    Seen quad{glm::vec2(1e9f), glm::vec2(-1e9f)};
    Look look{textures};
    std::array<glm::vec2, 4> places;
    for (int i = 0; i < 4; ++i) {
        glm::vec4 place = toPicture * glm::vec4(corners[i].position, 1);
        look.Add(place);
        places[i] = glm::vec2(place) / place.w;
        isSolid = isSolid && place.w > 0 && corners[i].color[3] == 255 && !corners[i].shines;
        quad.min = glm::min(quad.min, places[i]);
        quad.max = glm::max(quad.max, places[i]);
        if (place.w <= 0) quad.min = glm::vec2(-1e9f), quad.max = glm::vec2(1e9f);
    }
    constexpr std::size_t rest = offsetof(QuadVertex, uv);
    for (int i = 0; i < 4; ++i)
        look.Add({reinterpret_cast<const char*>(corners + i) + rest, sizeof(QuadVertex) - rest});
    quad.look = look.number;
    quad.isSolid = isSolid && IsUpright(places);
    return quad;
}

// Of a picture that cameras draw only the part is there in which something is: around a man who breathes
// nothing has to be drawn again.
void LeaveOutMargins(Seen& quad, const QuadVertex* corners, const glm::mat4& toPicture, Texture& texture) {
    const Area& filled = CopyOnCard<TextureOnCard>(texture.onCard).filled;
    if (filled.Size() == 0) return;
    const glm::vec2 from = corners[0].uv, way = corners[2].uv - from;
    const bool isStraight = corners[1].uv == glm::vec2(from.x, corners[2].uv.y) && way.x != 0 && way.y != 0;
    std::array<glm::vec2, 4> places;
    for (int i = 0; i < 4; ++i) {
        const glm::vec4 place = toPicture * glm::vec4(corners[i].position, 1);
        if (place.w <= 0) return;
        places[i] = glm::vec2(place) / place.w;
    }
    if (!isStraight || !IsUpright(places)) return;
    if (std::abs(places[1].x - places[0].x) > 1e-5f) return;  // it lies on its side
    auto placeOf = [&](glm::ivec2 pixel) {
        const glm::vec2 uv = glm::vec2(pixel) / glm::vec2(texture.width, texture.height);
        return places[0] + (uv - from) / way * (places[2] - places[0]);
    };
    const glm::vec2 a = placeOf(filled.min - 1), b = placeOf(filled.max + 1);  // pixels blend into the next
    quad.min = glm::clamp(glm::min(a, b), quad.min, quad.max);
    quad.max = glm::clamp(glm::max(a, b), quad.min, quad.max);
}

// From one and a half pixels of the texture for one of the picture on, the card takes a smaller copy.
bool IsDrawnSmall(const QuadVertex* corners, glm::vec2 QuadVertex::*uv, const glm::mat4& toPicture,
                  const Texture& texture) {
    constexpr float enough = 1.4f;
    const glm::vec2 size = glm::vec2(texture.width, texture.height) * texture.Share();
    auto place = [&](int i) {
        const glm::vec4 place = toPicture * glm::vec4(corners[i].position, 1);
        return glm::vec2(place) / place.w * glm::vec2(pictureSize) * 0.5f;
    };
    for (int i = 0; i < 2; ++i) {
        const float texels = glm::length((corners[i + 1].*uv - corners[i].*uv) * size);
        if (!(texels <= glm::length(place(i + 1) - place(i)) * enough)) return true;
    }
    return false;
}

void LookAt(const QuadBuffer& quads, QuadsOnCard& copy, const glm::mat4& toPicture) {
    Look textures{quads.isAmongMeshes};
    textures.Add(pictureSize);
    for (const auto& batch : quads.batches)
        for (const auto& texture : batch.textures) textures.Add(LookOf(*texture));
    if (copy.seenVersion == quads.version && copy.seenTextures == textures.number &&
        copy.seenFrom == toPicture)
        return;
    copy.seenVersion = quads.version, copy.seenTextures = textures.number, copy.seenFrom = toPicture;
    copy.seen.clear();
    for (const auto& batch : quads.batches) {
        auto lookOf = [&](std::uint8_t i) { return i == QuadVertex::none ? 0 : LookOf(*batch.textures[i]); };
        auto noteSize = [&](std::uint8_t i, const QuadVertex* corners, glm::vec2 QuadVertex::*uv) {
            if (i == QuadVertex::none || batch.textures[i]->isCoverage) return;
            Texture& texture = *batch.textures[i];
            if (IsDrawnSmall(corners, uv, toPicture, texture)) NoteDrawnSmall(texture);
        };
        for (int i = 0; i < batch.quadCount; ++i) {
            const QuadVertex* corners = &quads.vertices[static_cast<std::size_t>(batch.firstQuad + i) * 4];
            std::size_t looks = lookOf(corners->texture) * 31 + lookOf(corners->mask) * 1009;
            const bool isSolid =
                corners->mask == QuadVertex::none && !quads.isAmongMeshes &&
                (corners->texture == QuadVertex::none ||
                 CopyOnCard<TextureOnCard>(batch.textures[corners->texture]->onCard).isSolid);
            copy.seen.push_back(LookAt(corners, toPicture, looks + quads.isAmongMeshes, isSolid));
            if (corners->texture != QuadVertex::none)
                LeaveOutMargins(copy.seen.back(), corners, toPicture, *batch.textures[corners->texture]);
            if (Area::Of(copy.seen.back(), pictureSize).Size() == 0) continue;
            noteSize(corners->texture, corners, &QuadVertex::uv);
            noteSize(corners->mask, corners, &QuadVertex::maskUv);
        }
    }
}

// Every quad is two triangles over its four vertices, so one list of indices serves all buffers.
void MakeQuadIndices(int quads) {
    if (card->quadIndexCount >= quads) return;
    card->quadIndexCount = std::max(quads, 4096);
    std::vector<std::uint32_t> indices;
    indices.reserve(card->quadIndexCount * 6);
    for (std::uint32_t i = 0; i < static_cast<std::uint32_t>(card->quadIndexCount); ++i)
        for (std::uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(i * 4 + corner);
    glBindVertexArray(0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, card->quadIndices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * 4, indices.data(), GL_STATIC_DRAW);
}

Shader& QuadShader(std::size_t textures, bool hasMasks) {
    auto& shader = card->quadShaders[textures][hasMasks];
    if (!shader) {
        std::string prefix = card->isProcessor ? "#define ONE_EACH\n#define TEXTURES 2\n"
                                               : "#define TEXTURES " + std::to_string(textures) + "\n";
        if (hasMasks) prefix += "#define MASKED\n";
        shader = std::make_unique<Shader>(quadVertexText, (prefix + quadFragmentText).c_str());
        shader->Use();
        int places[QuadBuffer::maxTextures] = {0, 1, 2, 3, 4, 5, 6, 7};
        if (card->isProcessor) textures = 2;
        if (textures > 0) glUniform1iv(shader->Uniform("textures"), static_cast<int>(textures), places);
    }
    return *shader;
}

void MakeQuadArray(QuadsOnCard& copy) {
    glGenVertexArrays(1, &copy.array);
    glGenBuffers(1, &copy.vertices);
    glBindVertexArray(copy.array);
    glBindBuffer(GL_ARRAY_BUFFER, copy.vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, card->quadIndices);
    auto place = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    constexpr GLsizei step = sizeof(QuadVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, step, place(offsetof(QuadVertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, step, place(offsetof(QuadVertex, uv)));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, step, place(offsetof(QuadVertex, maskUv)));
    glVertexAttribPointer(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, step, place(offsetof(QuadVertex, color)));
    glVertexAttribIPointer(4, 3, GL_UNSIGNED_BYTE, step, place(offsetof(QuadVertex, texture)));
    for (GLuint i = 0; i < 5; ++i) glEnableVertexAttribArray(i);
}

void BindTexture(int place, const TextureRef& texture) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(place));
    glBindTexture(GL_TEXTURE_2D, CopyOf(*texture).texture);
}

void DrawQuads(Shader& shader, const glm::mat4& toPicture, int first, int count) {
    shader.Use();
    glUniformMatrix4fv(shader.Uniform("toPicture"), 1, GL_FALSE, glm::value_ptr(toPicture));
    glDrawElements(GL_TRIANGLES, count * 6, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(static_cast<std::size_t>(first) * 6 * 4));
}

void DrawBatch(const QuadsOnCard& copy, const QuadBuffer::Batch& batch, const glm::mat4& toPicture) {
    for (std::size_t i = 0; i < batch.textures.size(); ++i)
        BindTexture(static_cast<int>(i), batch.textures[i]);
    Shader& shader = QuadShader(batch.textures.size(), copy.hasMasks);
    Renderer::DrawChanged(Seen(), [&] { DrawQuads(shader, toPicture, batch.firstQuad, batch.quadCount); });
}

void FindRuns(const QuadBuffer& quads, std::vector<QuadsOnCard::Run>& runs) {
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

// Where something changed: there from the first to the last quad that lies in it.
void DrawRuns(const QuadsOnCard& copy, const QuadBuffer::Batch& batch, const glm::mat4& toPicture) {
    for (const QuadsOnCard::Run& run : copy.runs) {
        if (run.firstQuad < batch.firstQuad || run.firstQuad >= batch.firstQuad + batch.quadCount) continue;
        for (const Area& area : changes.areas) {
            if (IsHidden(area)) continue;
            auto isThere = [&](const Seen& quad) { return Area::Of(quad, pictureSize).Meets(area); };
            auto begin = copy.seen.begin() + run.firstQuad, end = begin + run.quadCount;
            begin = std::find_if(begin, end, isThere);
            while (end != begin && !isThere(end[-1])) --end;
            if (begin == end) continue;
            if (run.texture != QuadVertex::none) BindTexture(0, batch.textures[run.texture]);
            if (run.mask != QuadVertex::none) BindTexture(1, batch.textures[run.mask]);
            LimitTo(area);
            DrawQuads(QuadShader(0, run.mask != QuadVertex::none), toPicture,
                      static_cast<int>(begin - copy.seen.begin()), static_cast<int>(end - begin));
        }
    }
}

// What all cameras of that target see, as a whole when anything in it changed.
void DrawTarget(RenderTexture& target) {
    pictureSize = {target.width, target.height};
    seen.Clear();
    hasMeshes = false;
    auto forEachCamera = [&](auto use) {
        for (const auto& camera : Camera::ByDepth())
            if (camera->Target.get() == &target) use(*camera);
    };
    forEachCamera([](const Camera& camera) { LookFrom(&camera); });
    TextureOnCard& copy = CopyOf(target);
    if (copy.frame && (copy.seen == seen || copy.ShowsAgain(seen))) return;
    const bool isKept = card->isProcessor && target.keptPictures > 0;
    if (copy.frame && isKept) copy.KeepPicture(target, static_cast<std::size_t>(target.keptPictures));
    std::swap(copy.seen, seen);
    changes.areas = {{glm::ivec2(0), pictureSize}};
    forEachCamera(DrawSeenBy);
    FinishTarget(target);
    copy.filled = isKept ? FilledPartOf(target) : Area();  // a look that pays where the picture comes again
}

void DrawTargets() {
    static std::vector<RenderTexture*> targets;  // in the order of their first cameras
    targets.clear();
    for (const auto& camera : Camera::ByDepth())
        if (camera->Target &&
            std::find(targets.begin(), targets.end(), camera->Target.get()) == targets.end())
            targets.push_back(camera->Target.get());
    for (RenderTexture* target : targets) DrawTarget(*target);
}

void LookAtScreen() {
    seen.Clear();
    hasMeshes = false;
    groupsBeforeMeshes = std::numeric_limits<std::size_t>::max();
    seen.Add({{Seen()}});  // the ground: all is new when nothing was shown
    for (const auto& camera : Camera::ByDepth())
        if (!camera->Target) LookFrom(camera.Raw());
    LookFrom(nullptr);
}

void DrawScreen() {
    BindTarget(nullptr);
    card->ground.CopyTo(changes.areas);
    groupCount = 0;
    isOnScreen = true;
    hasOldDepth = true;
    Clear(Color(0, 0, 0));
    for (const auto& camera : Camera::ByDepth())
        if (!camera->Target) DrawSeenBy(*camera);
    BindTarget(nullptr);
    Paint(nullptr);
    isOnScreen = false;
    glFlush();  // offscreen nothing else does, and the commands of all frames would pile up
}

}  // namespace

void Renderer::AddPainter(Layer layer, std::function<void(const Camera*)> paint) {
    painters.emplace(static_cast<int>(layer), std::move(paint));
}

void Renderer::Start() {
    ++contextNumber;
    card = std::make_unique<Card>();
    card->isProcessor = IsProcessor();
    glGenBuffers(1, &card->quadIndices);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);
}

void Renderer::Stop() {
    if (!card) return;
    glDeleteBuffers(1, &card->quadIndices);
    card = nullptr;  // the context takes the rest with it
}

bool Renderer::IsReady() { return card != nullptr; }
bool Renderer::IsProcessor() {
    auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return name && (std::strstr(name, "llvmpipe") || std::strstr(name, "softpipe"));
}

int Renderer::Context() { return contextNumber; }

bool Renderer::DrawFrame() {
    if (!card) return false;
    drawCalls = 0;
    Resources::FitToScreen();
    AddSmallerCopies();
    DrawTargets();
    pictureSize = Screen::Size();
    if (std::exchange(card->shownSize, pictureSize) != pictureSize) card->shown.Clear();
    LookAtScreen();
    FindChanges(card->shown, seen, pictureSize, changes);
    std::swap(card->shown, seen);
    // Cards show several pictures in turn; without one the window keeps what was drawn.
    const bool isWhole = !card->isProcessor || card->ground.WantsWhole(changes, groupsBeforeMeshes);
    if (changes.areas.empty()) return false;
    if (isWhole) changes.areas = {{glm::ivec2(0), pictureSize}};
    DrawScreen();
    lastDrawCalls = drawCalls;
    return true;
}

void Renderer::Forget() {
    if (card) card->shown.Clear();
}

void Renderer::DrawNow(const std::vector<const Camera*>& cameras) {
    if (!card || cameras.empty() || !cameras[0]->Target) return;
    RenderTexture& target = *cameras[0]->Target;
    pictureSize = {target.width, target.height};
    changes.areas = {{glm::ivec2(0), pictureSize}};
    for (const Camera* camera : cameras) LookFrom(camera);
    hasMeshes = true;
    for (const Camera* camera : cameras) DrawSeenBy(*camera);
    FinishTarget(target);
    auto& copy = CopyOf(target);
    copy.FreeFrames();
    glBindTexture(GL_TEXTURE_2D, copy.texture);  // it may be seen from afar
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
}

bool Renderer::IsLooking() { return isLooking; }

void Renderer::SeeMeshes(std::span<const Seen> meshes) {
    if (!std::exchange(hasMeshes, true)) groupsBeforeMeshes = seen.GroupCount();
    seen.Add(meshes);
}

std::size_t Renderer::LookOf(const TextureRef& texture) { return texture ? engine::LookOf(*texture) : 0; }

void Renderer::BeginMeshes() {
    BeginGroup();
    ClearOldDepth();
}

bool Renderer::DrawsInParts() {
    return changes.areas.size() > 1 || changes.areas[0].Size() < pictureSize.x * pictureSize.y;
}

void Renderer::DrawChanged(const Seen& place, const std::function<void()>& draw) {
    const Area whole = Area::Of(place, pictureSize);
    for (const Area& area : changes.areas) {
        if (IsHidden(area) || !whole.Meets(area)) continue;
        LimitTo(area);
        draw();
    }
}

Picture Renderer::TakePicture() {
    Picture picture{static_cast<int>(Screen::Size().x), static_cast<int>(Screen::Size().y), {}};
    std::size_t row = picture.width * 4u;
    std::vector<std::uint8_t> bottomUp(row * picture.height);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, bottomUp.data());
    picture.pixels.resize(bottomUp.size());
    for (int y = 0; y < picture.height; ++y)
        std::copy_n(&bottomUp[row * (picture.height - 1 - y)], row, &picture.pixels[row * y]);
    for (std::size_t i = 3; i < picture.pixels.size(); i += 4) picture.pixels[i] = 255;
    return picture;
}

Picture Renderer::TakePicture(RenderTexture& from) {
    Picture picture{from.width, from.height, std::vector<std::uint8_t>(from.width * 4u * from.height), true};
    GLuint frame = 0;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, CopyOf(from).texture, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, from.width, from.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    glDeleteFramebuffers(1, &frame);
    return picture;
}

// Pictures have their top row first, what is drawn into a texture would have its bottom row first: so it is
// drawn upside down, with fronts turning the other way.
glm::mat4 Renderer::FromWorld(const Camera& camera) {
    glm::mat4 projection = camera.ProjectionMatrix();
    if (camera.Target) projection = glm::scale(glm::mat4(1), glm::vec3(1, -1, 1)) * projection;
    return projection * camera.ViewMatrix();
}

void Renderer::Draw(QuadBuffer& quads, const glm::mat4& toPicture) {
    if (quads.vertices.empty()) return;
    MakeQuadIndices(static_cast<int>(quads.vertices.size() / 4));
    auto& copy = CopyOnCard<QuadsOnCard>(quads.onCard);
    LookAt(quads, copy, toPicture);
    if (isLooking) return seen.Add(copy.seen);
    if (!BeginGroup()) return;
    if (!copy.array) MakeQuadArray(copy);
    glBindVertexArray(copy.array);
    if (copy.version != quads.version) {
        glBindBuffer(GL_ARRAY_BUFFER, copy.vertices);
        glBufferData(GL_ARRAY_BUFFER, quads.vertices.size() * sizeof(QuadVertex), quads.vertices.data(),
                     GL_DYNAMIC_DRAW);
        copy.version = quads.version;
        copy.hasMasks = std::any_of(quads.vertices.begin(), quads.vertices.end(),
                                    [](const QuadVertex& v) { return v.mask != QuadVertex::none; });
        if (card->isProcessor) FindRuns(quads, copy.runs);
    }
    const bool hasDepth = quads.isAmongMeshes && hasMeshes;
    if (hasDepth) ClearOldDepth();
    glEnable(GL_BLEND);
    (hasDepth ? glEnable : glDisable)(GL_DEPTH_TEST);
    glDepthMask(GL_FALSE);
    glDisable(GL_CULL_FACE);
    for (const QuadBuffer::Batch& batch : quads.batches) {
        if (card->isProcessor)
            DrawRuns(copy, batch, toPicture);
        else
            DrawBatch(copy, batch, toPicture);
        CountDrawCall();
    }
    glActiveTexture(GL_TEXTURE0);
    glBindVertexArray(0);
}

unsigned Renderer::TextureNumber(Texture& texture) {
    NoteDrawnSmall(texture);
    TextureOnCard& copy = CopyOf(texture);
    copy.AddSmaller();
    return copy.texture;
}
int Renderer::DrawCalls() { return lastDrawCalls; }
void Renderer::CountDrawCall() { ++drawCalls; }

}  // namespace engine
