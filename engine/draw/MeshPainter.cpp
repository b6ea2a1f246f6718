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
#include "engine/draw/DrawList.h"
#include "engine/draw/Environment.h"
#include "engine/draw/GpuResource.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Shader.h"
#include "engine/draw/SunLight.h"

namespace engine {
namespace {

constexpr int maxJoints = 64;
// A mesh uses its simplified version if one world unit covers fewer pixels than this on the screen.
constexpr float lodPixelsPerUnit = 150;

constexpr char vertexSource[] = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec2 lightUv;
#ifdef JOINTS
layout(location = 4) in uvec4 joints;
layout(location = 5) in vec4 weights;
uniform vec4 jointRows[64 * 3];  // for each joint, the upper three rows of its mesh-to-world matrix
#endif
uniform mat4 toWorld, toClip;
uniform mat3 normalMatrix;
uniform vec4 textureArea, lightmapArea;  // scale (xy) and offset (zw) of the texture coordinates
out vec2 textureUv, lightmapUv;
out vec3 worldNormal;
out vec3 worldPosition;
out float viewDepth;
vec2 TransformUv(vec2 uv, vec4 area) {
    // `uv` is relative to the upper left corner of the texture, but `area` to the lower left corner.
    vec2 transformed = vec2(uv.x, 1.0 - uv.y) * area.xy + area.zw;
    return vec2(transformed.x, 1.0 - transformed.y);
}
void main() {
#ifdef JOINTS
    vec4 rows[3] = vec4[3](vec4(0.0), vec4(0.0), vec4(0.0));
    for (int i = 0; i < 4; ++i)
        for (int row = 0; row < 3; ++row) rows[row] += jointRows[int(joints[i]) * 3 + row] * weights[i];
    vec4 p = vec4(position, 1.0), n = vec4(normal, 0.0);
    vec4 world = vec4(dot(rows[0], p), dot(rows[1], p), dot(rows[2], p), 1.0);
    worldNormal = vec3(dot(rows[0], n), dot(rows[1], n), dot(rows[2], n));
#else
    vec4 world = toWorld * vec4(position, 1.0);
    worldNormal = normalMatrix * normal;
#endif
    gl_Position = toClip * world;
    worldPosition = world.xyz;
    viewDepth = gl_Position.w;
    textureUv = TransformUv(uv, textureArea);
    lightmapUv = TransformUv(lightUv, lightmapArea);
})";

// The colours of the textures and of the output are premultiplied by alpha.
constexpr char fragmentSource[] = R"(
in vec2 textureUv, lightmapUv;
in vec3 worldNormal;
in vec3 worldPosition;
in float viewDepth;
uniform sampler2D mainTexture, emissionTexture, lightmap;
uniform vec4 tint;
uniform vec3 emission, ambient, sun, towardsSun;
uniform vec4 eye;  // position of the camera, or the direction towards it if w is 0
uniform bool isOpaque;
uniform int fogKind;
uniform vec3 fogColor, fogParameters;  // fogParameters: density, start distance, end distance
out vec4 color;
float FogVisibility() {
    if (fogKind == 0) return (fogParameters.z - viewDepth) / max(fogParameters.z - fogParameters.y, 0.001);
    float thickness = fogParameters.x * viewDepth;
    return exp(fogKind == 1 ? -thickness : -thickness * thickness);
}
// Returns 1 if `value` is above `edge`, and 0 if it is below, with a smooth transition of one pixel.
float Above(float edge, float value) {
    return clamp((value - edge) / max(fwidth(value), 0.0001) + 0.5, 0.0, 1.0);
}
// Toon shading with four flat tones: highlight, light, shade and deep shade. The side away from the sun also
// has a rim light, which gets stronger as the sun gets dimmer.
vec3 ToonShaded(vec4 base) {
    vec3 normal = normalize(worldNormal), towardsEye = normalize(eye.xyz - worldPosition * eye.w);
    float facing = dot(normal, towardsSun);
    vec3 shade = vec3(0.72, 0.7, 0.8) - 0.04 * Above(0.35, -facing);
    vec3 lit = base.rgb * sun * (mix(shade, vec3(1.0), Above(0.12, facing)) + 0.07 * Above(0.74, facing));
    float dark = 1.0 - clamp(sun.r / 0.45, 0.0, 1.0);
    float edge = Above(-0.3 - 0.25 * dark, -dot(normal, towardsEye)) *
                 Above(0.25 - 0.25 * dark, dot(normal, towardsSun * vec3(-1.0, 1.0, -1.0)));
    return mix(lit, mix(base.rgb, vec3(0.91, 0.89, 1.0) * base.a, dark), edge * mix(0.5, 0.8, dark));
}
void main() {
#ifdef JOINTS
    vec4 texel = texture(mainTexture, textureUv, -0.7);  // LOD bias for sharper faces and shirt prints
#else
    vec4 texel = texture(mainTexture, textureUv);
#endif
#ifdef ALPHA_TEST
    if (texel.a < 0.5) discard;
#endif
    color = isOpaque ? vec4(texel.rgb / max(texel.a, 0.004) * tint.rgb, 1.0) * tint.a
                    : texel * vec4(tint.rgb * tint.a, tint.a);
#if defined(LIGHTMAP)
    color.rgb *= texture(lightmap, lightmapUv).rgb;
#elif defined(STEPPED)
    color.rgb = ToonShaded(color);
#elif defined(LIT)
    color.rgb *= ambient + sun * max(dot(normalize(worldNormal), towardsSun), 0.0);
#endif
#ifdef EMISSION
    color.rgb += emission * texture(emissionTexture, textureUv).rgb * color.a;
#endif
#ifdef FOG
    color.rgb = mix(fogColor * color.a, color.rgb, clamp(FogVisibility(), 0.0, 1.0));
#endif
})";

// The GPU copy of a mesh.
struct GpuMesh : GpuResource {
    GLuint array = 0, vertices = 0, indices = 0;
    int version = -1;
    std::size_t fingerprint = 0;  // identifies the uploaded version; different for each mesh and each upload
    ~GpuMesh() {
        if (!IsAlive()) return;
        glDeleteVertexArrays(1, &array);
        glDeleteBuffers(1, &vertices);
        glDeleteBuffers(1, &indices);
    }
};

// Features of the mesh shader. Each combination is compiled as a separate program, because branches for
// disabled features would still cost time in software rendering.
enum ShaderFeature {
    Stepped = 1,
    Lit = 2,
    Skinned = 4,
    AlphaTested = 8,
    Lightmapped = 16,
    Emissive = 32,
    WithFog = 64
};
constexpr const char* featureDefines[] = {"STEPPED",  "LIT",      "JOINTS", "ALPHA_TEST",
                                          "LIGHTMAP", "EMISSION", "FOG"};

// Shaders and other GPU resources that all meshes share.
struct MeshShaders : GpuResource {
    std::map<int, std::unique_ptr<Shader>> shaders;  // keyed by ShaderFeature flags; compiled on first use
    TextureRef whiteTexture = std::make_shared<Texture>("white", Bitmap{1, 1, {255, 255, 255, 255}});

    // A sampler that repeats textures. The wrap mode of the textures themselves isn't changed, because the UI
    // may use the same textures.
    GLuint repeatingSampler = 0;
    ~MeshShaders() {
        if (IsAlive()) glDeleteSamplers(1, &repeatingSampler);
    }

    GLuint RepeatingSampler() {
        if (!repeatingSampler) {
            glGenSamplers(1, &repeatingSampler);
            glSamplerParameteri(repeatingSampler, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
            glSamplerParameteri(repeatingSampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        }
        return repeatingSampler;
    }

    Shader& Get(int features) {
        auto& shader = shaders[features];
        if (!shader) {
            std::string prefix;
            for (std::size_t i = 0; i < std::size(featureDefines); ++i)
                if (features >> i & 1) prefix += std::string("#define ") + featureDefines[i] + "\n";
            shader =
                std::make_unique<Shader>((prefix + vertexSource).c_str(), (prefix + fragmentSource).c_str());
            shader->Use();
            glUniform1i(shader->Uniform("mainTexture"), 0);
            glUniform1i(shader->Uniform("emissionTexture"), 1);
            glUniform1i(shader->Uniform("lightmap"), 2);
        }
        return *shader;
    }
};
std::shared_ptr<void> meshShaders;

// A part of a mesh that is visible to the current camera.
struct VisiblePart {
    MeshRenderer* renderer;
    int part;           // index into Mesh::parts
    float distance;     // distance in front of the camera, in world units
    std::size_t order;  // drawing order of parts at the same distance
};
std::vector<VisiblePart> visibleParts;  // reused between frames to avoid allocations

void Upload(const Mesh& mesh, GpuMesh& copy) {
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
    const std::size_t size = mesh.indices.size() * 4, lodSize = mesh.lodIndices.size() * 4;
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, size + lodSize, nullptr, GL_STATIC_DRAW);
    glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, 0, size, mesh.indices.data());
    glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, size, lodSize, mesh.lodIndices.data());
    auto pointerTo = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    constexpr GLsizei stride = sizeof(MeshVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, stride, pointerTo(offsetof(MeshVertex, position)));
    glVertexAttribPointer(1, 3, GL_FLOAT, GL_FALSE, stride, pointerTo(offsetof(MeshVertex, normal)));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, stride, pointerTo(offsetof(MeshVertex, uv)));
    glVertexAttribPointer(3, 2, GL_FLOAT, GL_FALSE, stride, pointerTo(offsetof(MeshVertex, lightUv)));
    glVertexAttribIPointer(4, 4, GL_UNSIGNED_BYTE, stride, pointerTo(offsetof(MeshVertex, joints)));
    glVertexAttribPointer(5, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, pointerTo(offsetof(MeshVertex, weights)));
    for (GLuint i = 0; i < 6; ++i) glEnableVertexAttribArray(i);
    static std::size_t uploadCount = 0;
    copy.version = mesh.version;
    copy.fingerprint = ++uploadCount;
}

GpuMesh& EnsureUploaded(Mesh& mesh) {
    auto& copy = EnsureGpuResource<GpuMesh>(mesh.gpuResource);
    if (copy.version != mesh.version) Upload(mesh, copy);
    return copy;
}

bool HasJoints(const MeshRenderer& renderer) {
    return !renderer.Joints.empty() && renderer.Joints.size() == renderer.Mesh->bindMatrices.size() &&
           renderer.Joints.size() <= maxJoints;
}

// Returns the corners of a joint's bounding box, transformed by `matrix`, or an empty span if no vertices are
// skinned to the joint.
std::span<const glm::vec4> CornersOf(const Mesh::Box& box, const glm::mat4& matrix) {
    static std::array<glm::vec4, 8> corners;
    if (box.min.x > box.max.x) return {};
    for (int i = 0; i < 8; ++i)
        corners[i] = matrix * glm::vec4(glm::mix(box.min, box.max, glm::bvec3(i & 1, i & 2, i & 4)), 1);
    return corners;
}

// Returns true if two poses of a mesh look the same on the screen.
bool LooksTheSame(const Mesh& mesh, std::span<const glm::mat4> a, std::span<const glm::mat4> b,
                  const glm::mat4& toClip, glm::vec2 frameSize) {
    constexpr float visibleDistance = 0.5f;  // in pixels; smaller movements are invisible
    if (a.size() != b.size()) return false;
    for (std::size_t i = 0; i < a.size(); ++i) {
        std::array<glm::vec2, 8> positions;
        std::size_t count = 0;
        for (const glm::vec4& corner : CornersOf(mesh.JointBoxes()[i], toClip * a[i]))
            positions[count++] = glm::vec2(corner) / corner.w;
        count = 0;
        for (const glm::vec4& corner : CornersOf(mesh.JointBoxes()[i], toClip * b[i]))
            if (!(glm::length((glm::vec2(corner) / corner.w - positions[count++]) * frameSize * 0.5f) <
                  visibleDistance))
                return false;
    }
    return true;
}

// Ignores changes to the pose until they add up to a visible difference, so an idle character isn't redrawn
// in every frame.
void UpdatePose(MeshRenderer& renderer, const glm::mat4& toClip, glm::vec2 frameSize) {
    static std::vector<glm::mat4> pose;
    pose.assign(renderer.Mesh->JointBoxes().size(), renderer.transform().WorldMatrix());
    for (std::size_t i = 0; HasJoints(renderer) && i < pose.size(); ++i)
        if (const auto& joint = renderer.Joints[i])
            pose[i] = joint->transform.WorldMatrix() * renderer.Mesh->bindMatrices[i];
    if (!LooksTheSame(*renderer.Mesh, renderer.Pose, pose, toClip, frameSize)) renderer.Pose = pose;
}

// Returns the bounds of the mesh on the screen, or the whole frame if the mesh extends behind the camera.
DrawItem ScreenBoundsOf(const MeshRenderer& renderer, const glm::mat4& toClip) {
    DrawItem bounds{glm::vec2(1e9f), glm::vec2(-1e9f)};
    for (std::size_t i = 0; i < renderer.Pose.size(); ++i)
        for (const glm::vec4& corner : CornersOf(renderer.Mesh->JointBoxes()[i], toClip * renderer.Pose[i])) {
            const bool isBehind = corner.w <= 0;
            bounds.min = isBehind ? glm::vec2(-1e9f) : glm::min(bounds.min, glm::vec2(corner) / corner.w);
            bounds.max = isBehind ? glm::vec2(1e9f) : glm::max(bounds.max, glm::vec2(corner) / corner.w);
        }
    return bounds;
}

// Returns false if the bounding sphere of the mesh is outside the view. Skinned meshes are always considered
// visible, because their joints may move them out of the sphere.
bool IsInView(const MeshRenderer& renderer, const glm::mat4& toClip) {
    if (HasJoints(renderer)) return true;
    const Mesh::Bounds& bounds = renderer.Mesh->GetBounds();
    glm::vec3 scale = glm::abs(renderer.transform().WorldScale());
    float radius = bounds.radius * std::max({scale.x, scale.y, scale.z});
    glm::vec4 center(renderer.transform().ToWorld(bounds.center), 1);
    glm::mat4 rows = glm::transpose(toClip);
    for (int axis = 0; axis < 3; ++axis) {
        for (float side : {-1.0f, 1.0f}) {
            glm::vec4 plane = rows[3] + rows[axis] * side;
            if (glm::dot(plane, center) < -radius * glm::length(glm::vec3(plane))) return false;
        }
    }
    return true;
}

// While a mesh fades in or out, its opaque materials are drawn as transparent ones.
bool IsDrawnTransparent(const MeshRenderer& renderer, int part) {
    return renderer.Alpha < 1 || renderer.MaterialOf(part)->IsTransparent();
}

void Collect(const Camera& camera, const glm::mat4& toClip, bool transparent) {
    visibleParts.clear();
    glm::vec3 eye = camera.transform().Position(), forward = camera.transform().Forward();
    for (MeshRenderer* renderer : MeshRenderer::All()) {
        if (!renderer->Mesh || renderer->Alpha <= 0 || !(camera.Layers >> renderer->Object()->layer & 1))
            continue;
        bool isInView = false;
        for (int part = 0; part < static_cast<int>(renderer->Mesh->parts.size()); ++part) {
            if (IsDrawnTransparent(*renderer, part) != transparent) continue;
            if (!isInView && !(isInView = IsInView(*renderer, toClip))) break;
            glm::vec3 center = renderer->transform().ToWorld(renderer->Mesh->GetBounds().center);
            visibleParts.push_back({renderer, part, glm::dot(center - eye, forward), visibleParts.size()});
        }
    }
}

// Returns the direction to a light on the left of the camera, so characters facing the camera are half lit
// and half shaded.
glm::vec3 DirectionToDefaultLight(const Camera& camera) {
    glm::vec3 forward = camera.transform().Forward(), right = camera.transform().Right();
    return glm::normalize(glm::vec3(0, 0.45f, 0) - right - forward * 0.25f);
}

void SetEnvironment(Shader& shader, const Material& material, const Camera& camera) {
    const Environment& environment = Environment::Current();
    glm::vec3 ambient = glm::vec3(environment.AmbientColor) * environment.AmbientIntensity, sun(0),
              towardsSun(0, 1, 0);
    if (Ptr<SunLight> light = SunLight::Current()) {
        sun = glm::vec3(light->Color) * light->Intensity;
        towardsSun = -light->transform().Forward();
    } else if (material.Look == Material::Kind::Stepped) {  // toon shading needs a light, so use a default
        sun = glm::vec3(1);
        towardsSun = DirectionToDefaultLight(camera);
    }
    glm::vec4 eye = camera.Orthographic ? glm::vec4(-camera.transform().Forward(), 0)
                                        : glm::vec4(camera.transform().Position(), 1);
    glUniform4fv(shader.Uniform("eye"), 1, glm::value_ptr(eye));
    glUniform3fv(shader.Uniform("ambient"), 1, glm::value_ptr(ambient));
    glUniform3fv(shader.Uniform("sun"), 1, glm::value_ptr(sun));
    glUniform3fv(shader.Uniform("towardsSun"), 1, glm::value_ptr(towardsSun));
    glUniform1i(shader.Uniform("fogKind"), static_cast<int>(environment.Fog));
    glUniform3fv(shader.Uniform("fogColor"), 1, &environment.FogColor.r);
    glUniform3f(shader.Uniform("fogParameters"), environment.FogDensity, environment.FogStart,
                environment.FogEnd);
}

void SetJoints(Shader& shader, const MeshRenderer& renderer) {
    std::array<glm::vec4, maxJoints * 3> rows;
    std::size_t count = renderer.Joints.size();
    for (std::size_t i = 0; i < count; ++i) {
        glm::mat4 transposed = glm::transpose(renderer.Pose[i]);
        for (int row = 0; row < 3; ++row) rows[i * 3 + row] = transposed[row];
    }
    glUniform4fv(shader.Uniform("jointRows"), static_cast<GLsizei>(count * 3), glm::value_ptr(rows[0]));
}

void BindTexture(int unit, Texture& texture) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, Renderer::TextureId(texture));
}

void SetMaterial(Shader& shader, const Material& material, float alpha, Texture& whiteTexture) {
    BindTexture(0, material.Texture ? *material.Texture : whiteTexture);
    BindTexture(1, material.EmissionTexture ? *material.EmissionTexture : whiteTexture);
    glUniform4f(shader.Uniform("textureArea"), material.Scale.x, material.Scale.y, material.Offset.x,
                material.Offset.y);
    float opacity = material.IsTransparent() ? material.Tint.a * alpha : alpha;
    glUniform4f(shader.Uniform("tint"), material.Tint.r, material.Tint.g, material.Tint.b, opacity);
    glUniform3fv(shader.Uniform("emission"), 1, &material.Emission.r);
    glUniform1i(shader.Uniform("isOpaque"), !material.IsTransparent());
}

Texture* LightmapOf(const MeshRenderer& renderer) {
    const auto& lightmaps = Environment::Current().Lightmaps;
    const auto index = static_cast<std::size_t>(renderer.Lightmap);
    return renderer.Lightmap >= 0 && index < lightmaps.size() ? lightmaps[index].get() : nullptr;
}

void SetLightmap(Shader& shader, const MeshRenderer& renderer) {
    Texture* lightmap = LightmapOf(renderer);
    if (!lightmap) return;
    BindTexture(2, *lightmap);
    glUniform4fv(shader.Uniform("lightmapArea"), 1, glm::value_ptr(renderer.LightmapArea));
}

int ShaderFeaturesOf(const Material& material, const MeshRenderer& renderer) {
    int features = material.Look == Material::Kind::Stepped ? Stepped : material.IsLit() ? Lit : 0;
    if (HasJoints(renderer)) features |= Skinned;
    if (material.AlphaTest) features |= AlphaTested;
    if (LightmapOf(renderer)) features |= Lightmapped;
    if (glm::vec3(material.Emission) != glm::vec3(0)) features |= Emissive;
    if (Environment::Current().HasFog) features |= WithFog;
    return features;
}

void DrawTriangles(const DrawItem& bounds, std::size_t firstIndex, std::size_t count) {
    auto first = reinterpret_cast<const void*>(firstIndex * 4);
    Renderer::DrawDamaged(
        bounds, [&] { glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count), GL_UNSIGNED_INT, first); });
    Renderer::CountDrawCall();
}

bool UsesLod(const VisiblePart& item, const Camera& camera) {
    return camera.PixelSize().y < lodPixelsPerUnit * camera.VisibleHeightAt(item.distance);
}

void DrawPart(const VisiblePart& item, const DrawItem& bounds, const Camera& camera,
              const glm::mat4& toClip) {
    MeshRenderer& renderer = *item.renderer;
    const Material& material = *renderer.MaterialOf(item.part);
    auto& copy = EnsureUploaded(*renderer.Mesh);
    auto& shaders = EnsureGpuResource<MeshShaders>(meshShaders);
    Shader& shader = shaders.Get(ShaderFeaturesOf(material, renderer));
    shader.Use();
    SetEnvironment(shader, material, camera);
    SetMaterial(shader, material, renderer.Alpha, *shaders.whiteTexture);
    for (GLuint unit : {0, 1}) glBindSampler(unit, material.Repeats ? shaders.RepeatingSampler() : 0);
    SetLightmap(shader, renderer);
    const glm::mat4& toWorld = renderer.Pose[0];
    glm::mat3 normalMatrix = glm::transpose(glm::inverse(glm::mat3(toWorld)));
    glUniformMatrix4fv(shader.Uniform("toWorld"), 1, GL_FALSE, glm::value_ptr(toWorld));
    glUniformMatrix3fv(shader.Uniform("normalMatrix"), 1, GL_FALSE, glm::value_ptr(normalMatrix));
    glUniformMatrix4fv(shader.Uniform("toClip"), 1, GL_FALSE, glm::value_ptr(toClip));
    if (HasJoints(renderer)) SetJoints(shader, renderer);
    const Mesh::Part& part = renderer.Mesh->parts[static_cast<std::size_t>(item.part)];
    glBindVertexArray(copy.array);
    if (part.lodIndexCount && UsesLod(item, camera))
        DrawTriangles(bounds, renderer.Mesh->indices.size() + part.firstLodIndex, part.lodIndexCount);
    else
        DrawTriangles(bounds, part.firstIndex, part.indexCount);
}

// Draws a fading mesh to the depth buffer only, so hidden parts, such as an arm behind the body, don't show
// through.
void DrawDepthPrepass(const VisiblePart& first, const DrawItem& bounds, const Camera& camera,
                      const glm::mat4& toClip) {
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glDepthMask(GL_TRUE);
    for (const VisiblePart* item = &first; item <= &visibleParts.back() && item->renderer == first.renderer;
         ++item)
        if (!item->renderer->MaterialOf(item->part)->IsTransparent()) DrawPart(*item, bounds, camera, toClip);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_FALSE);
}

void DrawAll(const Camera& camera, const glm::mat4& toClip, bool isOpaque) {
    glDepthMask(isOpaque);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_CULL_FACE);
    const MeshRenderer* last = nullptr;
    DrawItem bounds;  // of the current mesh, or the whole frame if everything is redrawn
    for (const VisiblePart& item : visibleParts) {
        bool isNewMesh = std::exchange(last, item.renderer) != item.renderer;
        if (isNewMesh && Renderer::IsPartialRedraw()) bounds = ScreenBoundsOf(*item.renderer, toClip);
        if (!isOpaque && isNewMesh && item.renderer->Alpha < 1)
            DrawDepthPrepass(item, bounds, camera, toClip);
        DrawPart(item, bounds, camera, toClip);
    }
    for (GLuint unit : {0, 1}) glBindSampler(unit, 0);
    glBindVertexArray(0);
    glActiveTexture(GL_TEXTURE0);
}

// Returns the matrix that projects the scene onto the ground, along the direction of the light.
glm::mat4 PlanarShadowMatrix(glm::vec3 light, float ground) {
    glm::vec3 slope = light / light.y;
    glm::mat4 projection(1);
    projection[1] = {-slope.x, 0, -slope.z, 0};
    projection[3] = {slope.x * ground, ground, slope.z * ground, 1};
    return projection;
}

// Draws the shadow of a mesh: all parts in one colour, with a single draw call.
void DrawShadow(MeshRenderer& renderer, const glm::mat4& toClip, Color color) {
    auto& copy = EnsureUploaded(*renderer.Mesh);
    auto& shaders = EnsureGpuResource<MeshShaders>(meshShaders);
    static Material material;
    material.Look = Material::Kind::TransparentUnlit;
    material.Tint = color;
    Shader& shader = shaders.Get(HasJoints(renderer) ? Skinned : 0);
    shader.Use();
    SetMaterial(shader, material, renderer.Alpha, *shaders.whiteTexture);
    glUniformMatrix4fv(shader.Uniform("toWorld"), 1, GL_FALSE, glm::value_ptr(renderer.Pose[0]));
    glUniformMatrix4fv(shader.Uniform("toClip"), 1, GL_FALSE, glm::value_ptr(toClip));
    if (HasJoints(renderer)) SetJoints(shader, renderer);
    glBindVertexArray(copy.array);
    const Mesh& mesh = *renderer.Mesh;
    const DrawItem bounds = Renderer::IsPartialRedraw() ? ScreenBoundsOf(renderer, toClip) : DrawItem();
    if (mesh.lodIndices.empty())
        DrawTriangles(bounds, 0, mesh.indices.size());
    else
        DrawTriangles(bounds, mesh.indices.size(), mesh.lodIndices.size());
}

bool CastsShadows(const SunLight& sun) { return sun.Shadow.a > 0 && sun.transform().Forward().y <= -0.05f; }

// Uses the stencil buffer to darken each pixel only once where shadows overlap.
void DrawShadows(const Camera& camera, const glm::mat4& toClip) {
    Ptr<SunLight> sun = SunLight::Current();
    if (!sun || !CastsShadows(*sun)) return;
    glm::mat4 toGround = toClip * PlanarShadowMatrix(sun->transform().Forward(), sun->Ground);
    glEnable(GL_BLEND);
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, 0, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
    glDepthMask(GL_FALSE);
    for (MeshRenderer* renderer : MeshRenderer::All())
        if (renderer->CastsShadow && renderer->Mesh && camera.Layers >> renderer->Object()->layer & 1)
            DrawShadow(*renderer, toGround, sun->Shadow);
    glDisable(GL_STENCIL_TEST);
    glBindVertexArray(0);
    glActiveTexture(GL_TEXTURE0);
}

// A fingerprint of everything that affects the appearance of a mesh. AddFields adds all public fields of an
// object, except those whose type has an empty Add function.
struct MeshFingerprint : Fingerprint {
    using Fingerprint::Add;
    void Add(const std::string&) {}  // ignores names, because they don't affect the appearance
    void Add(const TextureRef& texture) { Add(Renderer::FingerprintOf(texture)); }
    void Add(const MeshRef& mesh) { Add(EnsureUploaded(*mesh).fingerprint); }
    void Add(const MaterialRef&) {}       // CollectMeshes adds the materials of the visible parts instead
    void Add(const Ptr<SceneObject>&) {}  // ignores joints, because Pose already contains their transforms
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

// Reports the visible meshes to the renderer, which then decides what to redraw. Shadows are reported
// together with the opaque meshes.
void CollectMeshes(const Camera& camera, const glm::mat4& toClip, bool isOpaque) {
    static std::vector<DrawItem> items;
    items.clear();
    MeshFingerprint common;  // hash of the settings that affect all meshes, such as the sunlight
    glm::mat4 shadowMatrix(0);
    common.Add(toClip);
    common.AddFields(Environment::Current());
    if (Ptr<SunLight> sun = SunLight::Current()) {
        common.AddFields(*sun);
        common.Add(sun->transform().Forward());
        if (isOpaque && CastsShadows(*sun))
            shadowMatrix = toClip * PlanarShadowMatrix(sun->transform().Forward(), sun->Ground);
    }
    auto add = [&](MeshRenderer& renderer, const glm::mat4& toFrame) {
        UpdatePose(renderer, toClip, camera.PixelSize());
        items.push_back(ScreenBoundsOf(renderer, toFrame));
        MeshFingerprint fingerprint = common;
        fingerprint.Add(renderer);
        items.back().fingerprint = fingerprint.hash;
    };
    const MeshRenderer* last = nullptr;
    for (const VisiblePart& item : visibleParts) {
        if (std::exchange(last, item.renderer) != item.renderer) add(*item.renderer, toClip);
        MeshFingerprint fingerprint{items.back().fingerprint};
        fingerprint.Add(item.part);
        fingerprint.Add(UsesLod(item, camera));
        fingerprint.AddFields(*item.renderer->MaterialOf(item.part));
        items.back().fingerprint = fingerprint.hash;
    }
    for (MeshRenderer* renderer : MeshRenderer::All())
        if (shadowMatrix != glm::mat4(0) && renderer->CastsShadow && renderer->Mesh &&
            camera.Layers >> renderer->Object()->layer & 1)
            add(*renderer, shadowMatrix);
    Renderer::AddMeshes(items);
}

}  // namespace

void MeshPainter::PaintOpaque(const Camera* camera) {
    if (!camera) return;
    glm::mat4 toClip = Renderer::ViewProjection(*camera);
    Collect(*camera, toClip, false);
    if (visibleParts.empty()) return;
    if (Renderer::IsCollecting()) return CollectMeshes(*camera, toClip, true);
    Renderer::BeginMeshes();
    glDisable(GL_BLEND);
    DrawAll(*camera, toClip, true);
    DrawShadows(*camera, toClip);
}

void MeshPainter::PaintTransparent(const Camera* camera) {
    if (!camera) return;
    glm::mat4 toClip = Renderer::ViewProjection(*camera);
    Collect(*camera, toClip, true);
    if (visibleParts.empty()) return;
    std::sort(visibleParts.begin(), visibleParts.end(), [](const VisiblePart& a, const VisiblePart& b) {
        return a.distance != b.distance ? a.distance > b.distance : a.order < b.order;
    });
    if (Renderer::IsCollecting()) return CollectMeshes(*camera, toClip, false);
    Renderer::BeginMeshes();
    glEnable(GL_BLEND);
    DrawAll(*camera, toClip, false);
}

}  // namespace engine
