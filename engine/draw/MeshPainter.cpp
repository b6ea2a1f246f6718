#include "engine/draw/MeshPainter.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <glm/gtc/type_ptr.hpp>
#include <map>
#include <span>
#include <string>

#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/OnCard.h"
#include "engine/draw/Shader.h"
#include "engine/draw/Sight.h"
#include "engine/draw/SunLight.h"
#include "engine/draw/Surroundings.h"

namespace engine {
namespace {

constexpr int maxJoints = 64;
constexpr float farPixels = 150;  // with fewer for a unit of the world, bodies are drawn with fewer triangles

constexpr char vertexText[] = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec2 lightUv;
#ifdef JOINTS
layout(location = 4) in uvec4 joints;
layout(location = 5) in vec4 weights;
uniform vec4 jointRows[64 * 3];  // from the mesh to the world, the upper three rows of each matrix
#endif
uniform mat4 toWorld, toPicture;
uniform mat3 turnNormal;
uniform vec4 textureArea, lightmapArea;  // scale, offset
out vec2 textureUv, lightmapUv;
out vec3 worldNormal;
out vec3 worldPlace;
out float ahead;
vec2 Placed(vec2 uv, vec4 area) {
    vec2 placed = vec2(uv.x, 1.0 - uv.y) * area.xy + area.zw;  // counted from the lower left corner
    return vec2(placed.x, 1.0 - placed.y);
}
void main() {
#ifdef JOINTS
    vec4 rows[3] = vec4[3](vec4(0.0), vec4(0.0), vec4(0.0));
    for (int i = 0; i < 4; ++i)
        for (int row = 0; row < 3; ++row) rows[row] += jointRows[int(joints[i]) * 3 + row] * weights[i];
    vec4 p = vec4(position, 1.0), n = vec4(normal, 0.0);
    vec4 place = vec4(dot(rows[0], p), dot(rows[1], p), dot(rows[2], p), 1.0);
    worldNormal = vec3(dot(rows[0], n), dot(rows[1], n), dot(rows[2], n));
#else
    vec4 place = toWorld * vec4(position, 1.0);
    worldNormal = turnNormal * normal;
#endif
    gl_Position = toPicture * place;
    worldPlace = place.xyz;
    ahead = gl_Position.w;
    textureUv = Placed(uv, textureArea);
    lightmapUv = Placed(lightUv, lightmapArea);
})";

// Textures hold colours multiplied by their opacity.
constexpr char fragmentText[] = R"(
in vec2 textureUv, lightmapUv;
in vec3 worldNormal;
in vec3 worldPlace;
in float ahead;
uniform sampler2D mainTexture, emissionTexture, lightmap;
uniform vec4 tint;
uniform vec3 emission, ambient, sun, towardsSun;
uniform vec4 eye;  // a place, or a direction if the last number is 0
uniform bool isSolid;
uniform int fogKind;
uniform vec3 fogColor, fogNumbers;  // density, start, end
out vec4 color;
float Clearness() {
    if (fogKind == 0) return (fogNumbers.z - ahead) / max(fogNumbers.z - fogNumbers.y, 0.001);
    float thickness = fogNumbers.x * ahead;
    return exp(fogKind == 1 ? -thickness : -thickness * thickness);
}
// 1 above the edge, 0 below, with a line between them that is a pixel wide.
float Above(float edge, float value) {
    return clamp((value - edge) / max(fwidth(value), 0.0001) + 0.5, 0.0, 1.0);
}
// A lit and a shaded half, each with a narrow further tone, and an edge lit by the lamp opposite: the darker it
// is, the more it stands out.
vec3 Stepped(vec4 bare) {
    vec3 normal = normalize(worldNormal), towardsEye = normalize(eye.xyz - worldPlace * eye.w);
    float turn = dot(normal, towardsSun);
    vec3 shade = vec3(0.72, 0.7, 0.8) - 0.04 * Above(0.35, -turn);
    vec3 lit = bare.rgb * sun * (mix(shade, vec3(1.0), Above(0.12, turn)) + 0.07 * Above(0.74, turn));
    float dark = 1.0 - clamp(sun.r / 0.45, 0.0, 1.0);
    float edge = Above(-0.3 - 0.25 * dark, -dot(normal, towardsEye)) *
                 Above(0.25 - 0.25 * dark, dot(normal, towardsSun * vec3(-1.0, 1.0, -1.0)));
    return mix(lit, mix(bare.rgb, vec3(0.91, 0.89, 1.0) * bare.a, dark), edge * mix(0.5, 0.8, dark));
}
void main() {
#ifdef JOINTS
    vec4 texel = texture(mainTexture, textureUv, -0.7);  // sharper: faces and what is printed on shirts
#else
    vec4 texel = texture(mainTexture, textureUv);
#endif
#ifdef CUT_OUT
    if (texel.a < 0.5) discard;
#endif
    color = isSolid ? vec4(texel.rgb / max(texel.a, 0.004) * tint.rgb, 1.0) * tint.a
                    : texel * vec4(tint.rgb * tint.a, tint.a);
#if defined(LIGHTMAP)
    color.rgb *= texture(lightmap, lightmapUv).rgb;
#elif defined(STEPPED)
    color.rgb = Stepped(color);
#elif defined(LIT)
    color.rgb *= ambient + sun * max(dot(normalize(worldNormal), towardsSun), 0.0);
#endif
#ifdef EMISSION
    color.rgb += emission * texture(emissionTexture, textureUv).rgb * color.a;
#endif
#ifdef FOG
    color.rgb = mix(fogColor * color.a, color.rgb, clamp(Clearness(), 0.0, 1.0));
#endif
})";

struct MeshOnCard : OnCard {
    GLuint array = 0, vertices = 0, indices = 0;
    int version = -1;
    std::size_t look = 0;  // another number for each upload
    ~MeshOnCard() {
        if (!IsAlive()) return;
        glDeleteVertexArrays(1, &array);
        glDeleteBuffers(1, &vertices);
        glDeleteBuffers(1, &indices);
    }
};

// What a way to draw consists of. Each has a program of its own: without a card, what is switched off in a
// shared one would take its time all the same.
enum Way {
    Stepped = 1,
    Smooth = 2,
    MovedByJoints = 4,
    CutOut = 8,
    Lightmapped = 16,
    Emitting = 32,
    Foggy = 64
};
constexpr const char* wayNames[] = {"STEPPED", "LIT", "JOINTS", "CUT_OUT", "LIGHTMAP", "EMISSION", "FOG"};

struct Programs : OnCard {
    std::map<int, std::unique_ptr<Shader>> shaders;  // by their ways, made at their first use
    TextureRef white = std::make_shared<Texture>("white", Picture{1, 1, {255, 255, 255, 255}});

    GLuint repeating = 0;  // a sampler: textures themselves are shared with the UI
    ~Programs() {
        if (IsAlive()) glDeleteSamplers(1, &repeating);
    }

    GLuint Repeating() {
        if (!repeating) {
            glGenSamplers(1, &repeating);
            glSamplerParameteri(repeating, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
            glSamplerParameteri(repeating, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        }
        return repeating;
    }

    Shader& For(int way) {
        auto& shader = shaders[way];
        if (!shader) {
            std::string prefix;
            for (std::size_t i = 0; i < std::size(wayNames); ++i)
                if (way >> i & 1) prefix += std::string("#define ") + wayNames[i] + "\n";
            shader = std::make_unique<Shader>((prefix + vertexText).c_str(), (prefix + fragmentText).c_str());
            shader->Use();
            glUniform1i(shader->Uniform("mainTexture"), 0);
            glUniform1i(shader->Uniform("emissionTexture"), 1);
            glUniform1i(shader->Uniform("lightmap"), 2);
        }
        return *shader;
    }
};
std::shared_ptr<void> programs;

struct Drawn {
    MeshRenderer* renderer;
    int part;
    float distance;
    std::size_t order;
};
std::vector<Drawn> drawn;  // kept, so that a frame allocates nothing

void Upload(const Mesh& mesh, MeshOnCard& copy) {
    if (!copy.array) {
        glGenVertexArrays(1, &copy.array);
        glGenBuffers(1, &copy.vertices);
        glGenBuffers(1, &copy.indices);
    }
    glBindVertexArray(copy.array);
    glBindBuffer(GL_ARRAY_BUFFER, copy.vertices);
    glBufferData(GL_ARRAY_BUFFER, mesh.vertices.size() * sizeof(MeshVertex), mesh.vertices.data(),
                 GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, copy.indices);
    const std::size_t near = mesh.indices.size() * 4, far = mesh.farIndices.size() * 4;
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, near + far, nullptr, GL_STATIC_DRAW);
    glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, 0, near, mesh.indices.data());
    glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, near, far, mesh.farIndices.data());
    auto place = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    constexpr GLsizei step = sizeof(MeshVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, step, place(offsetof(MeshVertex, position)));
    glVertexAttribPointer(1, 3, GL_FLOAT, GL_FALSE, step, place(offsetof(MeshVertex, normal)));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, step, place(offsetof(MeshVertex, uv)));
    glVertexAttribPointer(3, 2, GL_FLOAT, GL_FALSE, step, place(offsetof(MeshVertex, lightUv)));
    glVertexAttribIPointer(4, 4, GL_UNSIGNED_BYTE, step, place(offsetof(MeshVertex, joints)));
    glVertexAttribPointer(5, 4, GL_UNSIGNED_BYTE, GL_TRUE, step, place(offsetof(MeshVertex, weights)));
    for (GLuint i = 0; i < 6; ++i) glEnableVertexAttribArray(i);
    static std::size_t uploads = 0;
    copy.version = mesh.version;
    copy.look = ++uploads;
}

MeshOnCard& CopyOf(Mesh& mesh) {
    auto& copy = CopyOnCard<MeshOnCard>(mesh.onCard);
    if (copy.version != mesh.version) Upload(mesh, copy);
    return copy;
}

bool HasJoints(const MeshRenderer& renderer) {
    return !renderer.Joints.empty() && renderer.Joints.size() == renderer.Mesh->bindMatrices.size() &&
           renderer.Joints.size() <= maxJoints;
}

// The corners of the box around what a joint moves, seen through a matrix; none if it moves nothing.
std::span<const glm::vec4> CornersOf(const Mesh::Box& box, const glm::mat4& matrix) {
    static std::array<glm::vec4, 8> corners;
    if (box.min.x > box.max.x) return {};
    for (int i = 0; i < 8; ++i)
        corners[i] = matrix * glm::vec4(glm::mix(box.min, box.max, glm::bvec3(i & 1, i & 2, i & 4)), 1);
    return corners;
}

// Whether somebody could tell the two poses of a mesh apart.
bool IsSameToTheEye(const Mesh& mesh, std::span<const glm::mat4> a, std::span<const glm::mat4> b,
                    const glm::mat4& toPicture, glm::vec2 pictureSize) {
    constexpr float visible = 0.5f;  // pixels
    if (a.size() != b.size()) return false;
    for (std::size_t i = 0; i < a.size(); ++i) {
        std::array<glm::vec2, 8> places;
        std::size_t count = 0;
        for (const glm::vec4& at : CornersOf(mesh.JointBoxes()[i], toPicture * a[i]))
            places[count++] = glm::vec2(at) / at.w;
        count = 0;
        for (const glm::vec4& at : CornersOf(mesh.JointBoxes()[i], toPicture * b[i]))
            if (!(glm::length((glm::vec2(at) / at.w - places[count++]) * pictureSize * 0.5f) < visible))
                return false;
    }
    return true;
}

// Small steps wait until they add up: who only breathes isn't drawn anew in every frame.
void UpdatePose(MeshRenderer& renderer, const glm::mat4& toPicture, glm::vec2 pictureSize) {
    static std::vector<glm::mat4> pose;
    pose.assign(renderer.Mesh->JointBoxes().size(), renderer.transform().WorldMatrix());
    for (std::size_t i = 0; HasJoints(renderer) && i < pose.size(); ++i)
        if (const auto& joint = renderer.Joints[i])
            pose[i] = joint->transform.WorldMatrix() * renderer.Mesh->bindMatrices[i];
    if (!IsSameToTheEye(*renderer.Mesh, renderer.Pose, pose, toPicture, pictureSize)) renderer.Pose = pose;
}

// What the mesh may cover; all of the picture when it reaches behind the camera.
Seen PlaceOf(const MeshRenderer& renderer, const glm::mat4& toPicture) {
    Seen place{glm::vec2(1e9f), glm::vec2(-1e9f)};
    for (std::size_t i = 0; i < renderer.Pose.size(); ++i)
        for (const glm::vec4& at : CornersOf(renderer.Mesh->JointBoxes()[i], toPicture * renderer.Pose[i])) {
            const bool isBehind = at.w <= 0;
            place.min = isBehind ? glm::vec2(-1e9f) : glm::min(place.min, glm::vec2(at) / at.w);
            place.max = isBehind ? glm::vec2(1e9f) : glm::max(place.max, glm::vec2(at) / at.w);
        }
    return place;
}

// Whether the ball around the mesh is at least partly in the picture; joints may move it anywhere.
bool IsInPicture(const MeshRenderer& renderer, const glm::mat4& toPicture) {
    if (HasJoints(renderer)) return true;
    const Mesh::Bounds& bounds = renderer.Mesh->GetBounds();
    glm::vec3 scale = glm::abs(renderer.transform().WorldScale());
    float radius = bounds.radius * std::max({scale.x, scale.y, scale.z});
    glm::vec4 center(renderer.transform().ToWorld(bounds.center), 1);
    glm::mat4 rows = glm::transpose(toPicture);
    for (int axis = 0; axis < 3; ++axis) {
        for (float side : {-1.0f, 1.0f}) {
            glm::vec4 plane = rows[3] + rows[axis] * side;
            if (glm::dot(plane, center) < -radius * glm::length(glm::vec3(plane))) return false;
        }
    }
    return true;
}

// A solid body that fades is seen through, too.
bool IsSeenThrough(const MeshRenderer& renderer, int part) {
    return renderer.Alpha < 1 || renderer.MaterialOf(part)->IsTransparent();
}

void Collect(const Camera& camera, const glm::mat4& toPicture, bool transparent) {
    drawn.clear();
    glm::vec3 eye = camera.transform().Position(), forward = camera.transform().Forward();
    for (MeshRenderer* renderer : MeshRenderer::All()) {
        if (!renderer->Mesh || renderer->Alpha <= 0 || !(camera.Layers >> renderer->Object()->layer & 1))
            continue;
        bool isSeen = false;
        for (int part = 0; part < static_cast<int>(renderer->Mesh->parts.size()); ++part) {
            if (IsSeenThrough(*renderer, part) != transparent) continue;
            if (!isSeen && !(isSeen = IsInPicture(*renderer, toPicture))) break;
            glm::vec3 middle = renderer->transform().ToWorld(renderer->Mesh->GetBounds().center);
            drawn.push_back({renderer, part, glm::dot(middle - eye, forward), drawn.size()});
        }
    }
}

// Towards a lamp on the left of who looks: whoever faces him is lit on one half and shaded on the other.
glm::vec3 TowardsLamp(const Camera& camera) {
    glm::vec3 forward = camera.transform().Forward(), right = camera.transform().Right();
    return glm::normalize(glm::vec3(0, 0.45f, 0) - right - forward * 0.25f);
}

void SetSurroundings(Shader& shader, const Material& material, const Camera& camera) {
    const Surroundings& around = Surroundings::Current();
    glm::vec3 ambient = glm::vec3(around.AmbientColor) * around.AmbientIntensity, sun(0), towardsSun(0, 1, 0);
    if (Ptr<SunLight> light = SunLight::Current()) {
        sun = glm::vec3(light->Color) * light->Intensity;
        towardsSun = -light->transform().Forward();
    } else if (material.Look == Material::Kind::Stepped) {  // bare colours would have no shape
        sun = glm::vec3(1);
        towardsSun = TowardsLamp(camera);
    }
    glm::vec4 eye = camera.Orthographic ? glm::vec4(-camera.transform().Forward(), 0)
                                        : glm::vec4(camera.transform().Position(), 1);
    glUniform4fv(shader.Uniform("eye"), 1, glm::value_ptr(eye));
    glUniform3fv(shader.Uniform("ambient"), 1, glm::value_ptr(ambient));
    glUniform3fv(shader.Uniform("sun"), 1, glm::value_ptr(sun));
    glUniform3fv(shader.Uniform("towardsSun"), 1, glm::value_ptr(towardsSun));
    glUniform1i(shader.Uniform("fogKind"), static_cast<int>(around.Fog));
    glUniform3fv(shader.Uniform("fogColor"), 1, &around.FogColor.r);
    glUniform3f(shader.Uniform("fogNumbers"), around.FogDensity, around.FogStart, around.FogEnd);
}

void SetJoints(Shader& shader, const MeshRenderer& renderer) {
    std::array<glm::vec4, maxJoints * 3> rows;
    std::size_t count = renderer.Joints.size();
    for (std::size_t i = 0; i < count; ++i) {
        glm::mat4 turned = glm::transpose(renderer.Pose[i]);
        for (int row = 0; row < 3; ++row) rows[i * 3 + row] = turned[row];
    }
    glUniform4fv(shader.Uniform("jointRows"), static_cast<GLsizei>(count * 3), glm::value_ptr(rows[0]));
}

void Bind(int place, Texture& texture) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(place));
    glBindTexture(GL_TEXTURE_2D, Renderer::TextureNumber(texture));
}

void SetMaterial(Shader& shader, const Material& material, float alpha, Texture& white) {
    Bind(0, material.Texture ? *material.Texture : white);
    Bind(1, material.EmissionTexture ? *material.EmissionTexture : white);
    glUniform4f(shader.Uniform("textureArea"), material.Scale.x, material.Scale.y, material.Offset.x,
                material.Offset.y);
    float opacity = material.IsTransparent() ? material.Tint.a * alpha : alpha;
    glUniform4f(shader.Uniform("tint"), material.Tint.r, material.Tint.g, material.Tint.b, opacity);
    glUniform3fv(shader.Uniform("emission"), 1, &material.Emission.r);
    glUniform1i(shader.Uniform("isSolid"), !material.IsTransparent());
}

Texture* LightmapOf(const MeshRenderer& renderer) {
    const auto& lightmaps = Surroundings::Current().Lightmaps;
    const auto place = static_cast<std::size_t>(renderer.Lightmap);
    return renderer.Lightmap >= 0 && place < lightmaps.size() ? lightmaps[place].get() : nullptr;
}

void SetLightmap(Shader& shader, const MeshRenderer& renderer) {
    Texture* lightmap = LightmapOf(renderer);
    if (!lightmap) return;
    Bind(2, *lightmap);
    glUniform4fv(shader.Uniform("lightmapArea"), 1, glm::value_ptr(renderer.LightmapArea));
}

int WayOf(const Material& material, const MeshRenderer& renderer) {
    int way = material.Look == Material::Kind::Stepped ? Stepped : material.IsLit() ? Smooth : 0;
    if (HasJoints(renderer)) way |= MovedByJoints;
    if (material.CutsOut) way |= CutOut;
    if (LightmapOf(renderer)) way |= Lightmapped;
    if (glm::vec3(material.Emission) != glm::vec3(0)) way |= Emitting;
    if (Surroundings::Current().HasFog) way |= Foggy;
    return way;
}

void DrawTriangles(const Seen& place, std::size_t firstIndex, std::size_t count) {
    auto first = reinterpret_cast<const void*>(firstIndex * 4);
    Renderer::DrawChanged(
        place, [&] { glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count), GL_UNSIGNED_INT, first); });
    Renderer::CountDrawCall();
}

bool IsFar(const Drawn& item, const Camera& camera) {
    return camera.PixelSize().y < farPixels * camera.HeightAt(item.distance);
}

void DrawPart(const Drawn& item, const Seen& place, const Camera& camera, const glm::mat4& toPicture) {
    MeshRenderer& renderer = *item.renderer;
    const Material& material = *renderer.MaterialOf(item.part);
    auto& copy = CopyOf(*renderer.Mesh);
    auto& all = CopyOnCard<Programs>(programs);
    Shader& shader = all.For(WayOf(material, renderer));
    shader.Use();
    SetSurroundings(shader, material, camera);
    SetMaterial(shader, material, renderer.Alpha, *all.white);
    for (GLuint place : {0, 1}) glBindSampler(place, material.Repeats ? all.Repeating() : 0);
    SetLightmap(shader, renderer);
    const glm::mat4& toWorld = renderer.Pose[0];
    glm::mat3 turnNormal = glm::transpose(glm::inverse(glm::mat3(toWorld)));
    glUniformMatrix4fv(shader.Uniform("toWorld"), 1, GL_FALSE, glm::value_ptr(toWorld));
    glUniformMatrix3fv(shader.Uniform("turnNormal"), 1, GL_FALSE, glm::value_ptr(turnNormal));
    glUniformMatrix4fv(shader.Uniform("toPicture"), 1, GL_FALSE, glm::value_ptr(toPicture));
    if (HasJoints(renderer)) SetJoints(shader, renderer);
    const Mesh::Part& part = renderer.Mesh->parts[static_cast<std::size_t>(item.part)];
    glBindVertexArray(copy.array);
    if (part.farIndexCount && IsFar(item, camera))
        DrawTriangles(place, renderer.Mesh->indices.size() + part.firstFarIndex, part.farIndexCount);
    else
        DrawTriangles(place, part.firstIndex, part.indexCount);
}

// Puts a fading body into the depth alone: of what lies behind its front, such as the far arm, nothing shows.
void HideInside(const Drawn& first, const Seen& place, const Camera& camera, const glm::mat4& toPicture) {
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glDepthMask(GL_TRUE);
    for (const Drawn* item = &first; item <= &drawn.back() && item->renderer == first.renderer; ++item)
        if (!item->renderer->MaterialOf(item->part)->IsTransparent())
            DrawPart(*item, place, camera, toPicture);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_FALSE);
}

void DrawAll(const Camera& camera, const glm::mat4& toPicture, bool hides) {
    glDepthMask(hides);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_CULL_FACE);
    const MeshRenderer* last = nullptr;
    Seen place;  // all of the picture
    for (const Drawn& item : drawn) {
        bool isNext = std::exchange(last, item.renderer) != item.renderer;
        if (isNext && Renderer::DrawsInParts()) place = PlaceOf(*item.renderer, toPicture);
        if (!hides && isNext && item.renderer->Alpha < 1) HideInside(item, place, camera, toPicture);
        DrawPart(item, place, camera, toPicture);
    }
    for (GLuint place : {0, 1}) glBindSampler(place, 0);
    glBindVertexArray(0);
    glActiveTexture(GL_TEXTURE0);
}

// Along the light onto the ground.
glm::mat4 Flattened(glm::vec3 light, float ground) {
    glm::vec3 slope = light / light.y;
    glm::mat4 flat(1);
    flat[1] = {-slope.x, 0, -slope.z, 0};
    flat[3] = {slope.x * ground, ground, slope.z * ground, 1};
    return flat;
}

// A whole mesh in one go, in one colour.
void DrawShadow(MeshRenderer& renderer, const glm::mat4& toPicture, Color color) {
    auto& copy = CopyOf(*renderer.Mesh);
    auto& all = CopyOnCard<Programs>(programs);
    static Material dark;
    dark.Look = Material::Kind::TransparentUnlit;
    dark.Tint = color;
    Shader& shader = all.For(HasJoints(renderer) ? MovedByJoints : 0);
    shader.Use();
    SetMaterial(shader, dark, renderer.Alpha, *all.white);
    glUniformMatrix4fv(shader.Uniform("toWorld"), 1, GL_FALSE, glm::value_ptr(renderer.Pose[0]));
    glUniformMatrix4fv(shader.Uniform("toPicture"), 1, GL_FALSE, glm::value_ptr(toPicture));
    if (HasJoints(renderer)) SetJoints(shader, renderer);
    glBindVertexArray(copy.array);
    const Mesh& mesh = *renderer.Mesh;
    const Seen place = Renderer::DrawsInParts() ? PlaceOf(renderer, toPicture) : Seen();
    if (mesh.farIndices.empty())
        DrawTriangles(place, 0, mesh.indices.size());
    else
        DrawTriangles(place, mesh.indices.size(), mesh.farIndices.size());
}

bool CastsShadows(const SunLight& sun) { return sun.Shadow.a > 0 && sun.transform().Forward().y <= -0.05f; }

// Each pixel once, however many parts lie over one another there.
void DrawShadows(const Camera& camera, const glm::mat4& toPicture) {
    Ptr<SunLight> sun = SunLight::Current();
    if (!sun || !CastsShadows(*sun)) return;
    glm::mat4 flat = toPicture * Flattened(sun->transform().Forward(), sun->Ground);
    glEnable(GL_BLEND);
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, 0, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
    glDepthMask(GL_FALSE);
    for (MeshRenderer* renderer : MeshRenderer::All())
        if (renderer->CastsShadow && renderer->Mesh && camera.Layers >> renderer->Object()->layer & 1)
            DrawShadow(*renderer, flat, sun->Shadow);
    glDisable(GL_STENCIL_TEST);
    glBindVertexArray(0);
    glActiveTexture(GL_TEXTURE0);
}

// Everything of which the pictures of meshes are made; described classes count with all their fields.
struct MeshLook : Look {
    using Look::Add;
    void Add(const std::string&) {}  // names
    void Add(const TextureRef& texture) { Add(Renderer::LookOf(texture)); }
    void Add(const MeshRef& mesh) { Add(CopyOf(*mesh).look); }
    void Add(const MaterialRef&) {}       // each part that is drawn adds its own
    void Add(const Ptr<SceneObject>&) {}  // joints: the pose tells
    template <class T>
    void Add(const std::vector<T>& list) {
        for (const T& each : list) Add(each);
    }
    template <class T>
    void AddFields(const T& object) {
        boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_public>>(
            [&](auto field) { Add(object.*field.pointer); });
    }
    void Add(const MeshRenderer& renderer) {
        AddFields(renderer);
        Add(renderer.Pose);
    }
};

// Tells the renderer what there is to see: each mesh, and with the solid ones all shadows.
void LookAtAll(const Camera& camera, const glm::mat4& toPicture, bool isSolid) {
    static std::vector<Seen> seen;
    seen.clear();
    MeshLook light;  // which all have in common
    glm::mat4 onGround(0);
    light.Add(toPicture);
    light.AddFields(Surroundings::Current());
    if (Ptr<SunLight> sun = SunLight::Current()) {
        light.AddFields(*sun);
        light.Add(sun->transform().Forward());
        if (isSolid && CastsShadows(*sun))
            onGround = toPicture * Flattened(sun->transform().Forward(), sun->Ground);
    }
    auto add = [&](MeshRenderer& renderer, const glm::mat4& toPlace) {
        UpdatePose(renderer, toPicture, camera.PixelSize());
        seen.push_back(PlaceOf(renderer, toPlace));
        MeshLook look = light;
        look.Add(renderer);
        seen.back().look = look.number;
    };
    const MeshRenderer* last = nullptr;
    for (const Drawn& item : drawn) {
        if (std::exchange(last, item.renderer) != item.renderer) add(*item.renderer, toPicture);
        MeshLook look{seen.back().look};
        look.Add(item.part);
        look.Add(IsFar(item, camera));
        look.AddFields(*item.renderer->MaterialOf(item.part));
        seen.back().look = look.number;
    }
    for (MeshRenderer* renderer : MeshRenderer::All())
        if (onGround != glm::mat4(0) && renderer->CastsShadow && renderer->Mesh &&
            camera.Layers >> renderer->Object()->layer & 1)
            add(*renderer, onGround);
    Renderer::SeeMeshes(seen);
}

}  // namespace

void MeshPainter::PaintSolid(const Camera* camera) {
    if (!camera) return;
    glm::mat4 toPicture = Renderer::FromWorld(*camera);
    Collect(*camera, toPicture, false);
    if (drawn.empty()) return;
    if (Renderer::IsLooking()) return LookAtAll(*camera, toPicture, true);
    Renderer::BeginMeshes();
    glDisable(GL_BLEND);
    DrawAll(*camera, toPicture, true);
    DrawShadows(*camera, toPicture);
}

void MeshPainter::PaintTransparent(const Camera* camera) {
    if (!camera) return;
    glm::mat4 toPicture = Renderer::FromWorld(*camera);
    Collect(*camera, toPicture, true);
    if (drawn.empty()) return;
    std::sort(drawn.begin(), drawn.end(), [](const Drawn& a, const Drawn& b) {
        return a.distance != b.distance ? a.distance > b.distance : a.order < b.order;
    });
    if (Renderer::IsLooking()) return LookAtAll(*camera, toPicture, false);
    Renderer::BeginMeshes();
    glEnable(GL_BLEND);
    DrawAll(*camera, toPicture, false);
}

}  // namespace engine
