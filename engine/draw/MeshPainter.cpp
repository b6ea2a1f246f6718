#include "engine/draw/MeshPainter.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <glm/gtc/type_ptr.hpp>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <utility>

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
uniform sampler2D mainTexture, emissionTexture, lightmap, lightmapDirections;
uniform vec4 tint;
uniform vec3 emission, ambient, sun, towardsSun;
uniform vec4 eye;  // position of the camera, or the direction towards it if w is 0
uniform bool isOpaque, hasSmoothEdges;
uniform int fogKind;
uniform vec3 fogColor, fogParameters;  // fogParameters: density, start distance, end distance
out vec4 color;
float FogVisibility() {
    if (fogKind == 0) return (fogParameters.z - viewDepth) / max(fogParameters.z - fogParameters.y, 0.001);
    float thickness = fogParameters.x * viewDepth;
    return exp(fogKind == 1 ? -thickness : -thickness * thickness);
}
// Returns 1 if `value` is above `limit`, and 0 if it is below, with a smooth transition of one pixel.
float Above(float limit, float value) {
    return clamp((value - limit) / max(fwidth(value), 0.0001) + 0.5, 0.0, 1.0);
}
// Toon shading with four flat tones: highlight, light, shade and deep shade. The side away from the sun also
// has a rim light, which gets stronger as the sun gets dimmer.
vec3 ToonShaded(vec4 base) {
    vec3 normal = normalize(worldNormal), towardsEye = normalize(eye.xyz - worldPosition * eye.w);
    float facing = dot(normal, towardsSun);
    vec3 shade = vec3(0.72, 0.7, 0.8) - 0.04 * Above(0.35, -facing);
    vec3 lit = base.rgb * sun * (mix(shade, vec3(1.0), Above(0.12, facing)) + 0.07 * Above(0.74, facing));
    float dimness = 1.0 - clamp(sun.r / 0.45, 0.0, 1.0);
    float rim = Above(-0.3 - 0.25 * dimness, -dot(normal, towardsEye)) *
                Above(0.25 - 0.25 * dimness, dot(normal, towardsSun * vec3(-1.0, 1.0, -1.0)));
    vec3 rimColor = mix(base.rgb, vec3(0.91, 0.89, 1.0) * base.a, dimness);
    return mix(lit, rimColor, rim * mix(0.5, 0.8, dimness));
}
void main() {
#ifndef TEXTURE
    vec4 texel = vec4(1.0);
#elif defined(JOINTS)
    vec4 texel = texture(mainTexture, textureUv, -0.7);  // LOD bias for sharper faces and shirt prints
#else
    vec4 texel = texture(mainTexture, textureUv);
#endif
#ifdef ALPHA_TEST
    if (texel.a < (hasSmoothEdges ? 0.1 : 0.5)) discard;
#endif
    color = isOpaque ? vec4(texel.rgb / max(texel.a, 0.004) * tint.rgb, 1.0) * tint.a
                    : texel * vec4(tint.rgb * tint.a, tint.a);
#if defined(LIGHTMAP)
    color.rgb *= texture(lightmap, lightmapUv).rgb;
#ifdef LIGHTMAP_DIRECTION
    vec4 direction = texture(lightmapDirections, lightmapUv);
    float bakedBrightness = max(direction.a, 0.004);
    vec3 towardsLight = direction.rgb / bakedBrightness - 0.5;  // the texture is premultiplied
    color.rgb *= (dot(normalize(worldNormal), towardsLight) + 0.5) / bakedBrightness;
#endif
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
#ifdef ALPHA_TEST
    if (hasSmoothEdges) color.a = texel.a;
#endif
})";

// The GPU copy of a mesh.
struct GpuMesh : GpuResource {
    GLuint vertexArray = 0, vertexBuffer = 0, indexBuffer = 0;
    int uploadedVersion = -1;
    std::size_t fingerprint = 0;  // different for each mesh and each upload
    ~GpuMesh() {
        if (!IsAlive()) return;
        glDeleteVertexArrays(1, &vertexArray);
        glDeleteBuffers(1, &vertexBuffer);
        glDeleteBuffers(1, &indexBuffer);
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
    WithFog = 64,
    Textured = 128,
    DirectionallyLightmapped = 256
};
// The macros that enable the features in the shader's source code.
constexpr std::pair<ShaderFeature, const char*> featureMacros[] = {
    {Stepped, "STEPPED"},
    {Lit, "LIT"},
    {Skinned, "JOINTS"},
    {AlphaTested, "ALPHA_TEST"},
    {Lightmapped, "LIGHTMAP"},
    {Emissive, "EMISSION"},
    {WithFog, "FOG"},
    {Textured, "TEXTURE"},
    {DirectionallyLightmapped, "LIGHTMAP_DIRECTION"},
};

// Texture units of the samplers in the fragment shader.
constexpr int mainUnit = 0, emissionUnit = 1, lightmapUnit = 2, lightmapDirectionUnit = 3;

std::unique_ptr<Shader> CompileMeshShader(int features) {
    std::string defines;
    for (const auto& [feature, macro] : featureMacros)
        if (features & feature) defines += std::string("#define ") + macro + "\n";

    auto shader =
        std::make_unique<Shader>((defines + vertexSource).c_str(), (defines + fragmentSource).c_str());
    shader->Use();
    glUniform1i(shader->Uniform("mainTexture"), mainUnit);
    glUniform1i(shader->Uniform("emissionTexture"), emissionUnit);
    glUniform1i(shader->Uniform("lightmap"), lightmapUnit);
    glUniform1i(shader->Uniform("lightmapDirections"), lightmapDirectionUnit);
    return shader;
}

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

    Shader& WithFeatures(int features) {
        auto& shader = shaders[features];
        if (!shader) shader = CompileMeshShader(features);
        return *shader;
    }
};
std::shared_ptr<void> meshShaders;

// Meshes are drawn in two passes: first all opaque parts, then all transparent ones.
enum class MeshPass { Opaque, Transparent };

// A part of a mesh that is visible to the current camera.
struct VisiblePart {
    MeshRenderer* renderer;
    int index;          // index into Mesh::parts
    float distance;     // distance in front of the camera, in world units
    std::size_t order;  // drawing order of parts at the same distance
};
// The parts to draw in the current pass. Reused between frames to avoid allocations.
std::vector<VisiblePart> visibleParts;

// Describes the layout of MeshVertex in the bound vertex buffer.
void SetMeshVertexLayout() {
    constexpr GLsizei stride = sizeof(MeshVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, stride, BufferOffset(offsetof(MeshVertex, position)));
    glVertexAttribPointer(1, 3, GL_FLOAT, GL_FALSE, stride, BufferOffset(offsetof(MeshVertex, normal)));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, stride, BufferOffset(offsetof(MeshVertex, uv)));
    glVertexAttribPointer(3, 2, GL_FLOAT, GL_FALSE, stride, BufferOffset(offsetof(MeshVertex, lightUv)));
    glVertexAttribIPointer(4, 4, GL_UNSIGNED_BYTE, stride, BufferOffset(offsetof(MeshVertex, joints)));
    glVertexAttribPointer(5, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride,
                          BufferOffset(offsetof(MeshVertex, weights)));
    for (GLuint i = 0; i < 6; ++i) glEnableVertexAttribArray(i);
}

void Upload(const Mesh& mesh, GpuMesh& gpuMesh) {
    if (!gpuMesh.vertexArray) {
        glGenVertexArrays(1, &gpuMesh.vertexArray);
        glGenBuffers(1, &gpuMesh.vertexBuffer);
        glGenBuffers(1, &gpuMesh.indexBuffer);
    }
    glBindVertexArray(gpuMesh.vertexArray);

    glBindBuffer(GL_ARRAY_BUFFER, gpuMesh.vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, mesh.vertices.size() * sizeof(MeshVertex), mesh.vertices.data(),
                 GL_STATIC_DRAW);
    SetMeshVertexLayout();

    // The index buffer contains the indices of the detailed mesh, followed by those of the simplified one.
    const std::size_t size = mesh.indices.size() * sizeof(std::uint32_t);
    const std::size_t lodSize = mesh.lodIndices.size() * sizeof(std::uint32_t);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gpuMesh.indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, size + lodSize, nullptr, GL_STATIC_DRAW);
    glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, 0, size, mesh.indices.data());
    glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, size, lodSize, mesh.lodIndices.data());

    static std::size_t uploadCount = 0;
    ++uploadCount;
    gpuMesh.fingerprint = uploadCount;
    gpuMesh.uploadedVersion = mesh.version;
}

GpuMesh& EnsureUploaded(Mesh& mesh) {
    auto& gpuMesh = EnsureGpuResource<GpuMesh>(mesh.gpuResource);
    if (gpuMesh.uploadedVersion != mesh.version) Upload(mesh, gpuMesh);
    return gpuMesh;
}

bool HasJoints(const MeshRenderer& renderer) {
    return !renderer.Joints.empty() && renderer.Joints.size() == renderer.Mesh->bindMatrices.size() &&
           renderer.Joints.size() <= maxJoints;
}

// Returns false for the bounding box of a joint to which no vertices are skinned.
bool HasVertices(const Mesh::Box& box) { return box.min.x <= box.max.x; }

std::array<glm::vec4, 8> TransformedCorners(const Mesh::Box& box, const glm::mat4& matrix) {
    std::array<glm::vec4, 8> corners;
    for (int i = 0; i < 8; ++i) {
        const glm::bvec3 usesMax(i & 1, i & 2, i & 4);  // each bit selects one of two opposite sides
        corners[i] = matrix * glm::vec4(glm::mix(box.min, box.max, usesMax), 1);
    }
    return corners;
}

// Returns true if two poses of a mesh look the same on the screen.
bool LooksTheSame(const Mesh& mesh, std::span<const glm::mat4> a, std::span<const glm::mat4> b,
                  const glm::mat4& toClip, glm::vec2 frameSize) {
    constexpr float visibleDistance = 0.5f;  // in pixels; smaller movements are invisible
    if (a.size() != b.size()) return false;

    for (std::size_t joint = 0; joint < a.size(); ++joint) {
        const Mesh::Box& box = mesh.JointBoxes()[joint];
        if (!HasVertices(box)) continue;
        const auto cornersA = TransformedCorners(box, toClip * a[joint]);
        const auto cornersB = TransformedCorners(box, toClip * b[joint]);
        for (std::size_t i = 0; i < cornersA.size(); ++i) {
            const glm::vec2 positionA = glm::vec2(cornersA[i]) / cornersA[i].w;
            const glm::vec2 positionB = glm::vec2(cornersB[i]) / cornersB[i].w;
            const float pixels = glm::length((positionB - positionA) * frameSize * 0.5f);
            const bool isInvisible = pixels < visibleDistance;  // false if `pixels` isn't a number
            if (!isInvisible) return false;
        }
    }
    return true;
}

// Ignores changes to the pose until they add up to a visible difference, so an idle character isn't redrawn
// in every frame.
void UpdatePose(MeshRenderer& renderer, const glm::mat4& toClip, glm::vec2 frameSize) {
    static std::vector<glm::mat4> newPose;  // reused between frames to avoid allocations
    const Mesh& mesh = *renderer.Mesh;
    newPose.assign(mesh.JointBoxes().size(), renderer.transform().WorldMatrix());
    if (HasJoints(renderer)) {
        for (std::size_t i = 0; i < newPose.size(); ++i) {
            const Ptr<SceneObject>& joint = renderer.Joints[i];
            if (joint) newPose[i] = joint->transform.WorldMatrix() * mesh.bindMatrices[i];
        }
    }
    if (!LooksTheSame(mesh, renderer.Pose, newPose, toClip, frameSize)) renderer.Pose = newPose;
}

// Returns an item with the bounds of the mesh, or of the whole frame if the mesh extends behind the camera.
DrawItem BoundsOf(const MeshRenderer& renderer, const glm::mat4& toClip) {
    DrawItem bounds = DrawItem::WithoutArea();
    for (std::size_t joint = 0; joint < renderer.Pose.size(); ++joint) {
        const Mesh::Box& box = renderer.Mesh->JointBoxes()[joint];
        if (!HasVertices(box)) continue;
        for (const glm::vec4& corner : TransformedCorners(box, toClip * renderer.Pose[joint])) {
            const bool isBehindCamera = corner.w <= 0;
            if (isBehindCamera) return DrawItem::WholeFrame();
            bounds.Include(glm::vec2(corner) / corner.w);
        }
    }
    return bounds;
}

// Returns false if the bounding sphere of the mesh is outside the view. Skinned meshes are always considered
// visible, because their joints may move them out of the sphere.
bool IsInView(const MeshRenderer& renderer, const glm::mat4& toClip) {
    if (HasJoints(renderer)) return true;

    const Mesh::Sphere& sphere = renderer.Mesh->BoundingSphere();
    glm::vec3 scale = glm::abs(renderer.transform().WorldScale());
    float radius = sphere.radius * std::max({scale.x, scale.y, scale.z});
    glm::vec4 center(renderer.transform().ToWorld(sphere.center), 1);

    // Check the distance to each of the six planes that enclose the view.
    glm::mat4 rows = glm::transpose(toClip);
    for (int axis = 0; axis < 3; ++axis) {
        for (float side : {-1.0f, 1.0f}) {
            glm::vec4 plane = rows[3] + rows[axis] * side;
            if (glm::dot(plane, center) < -radius * glm::length(glm::vec3(plane))) return false;
        }
    }
    return true;
}

// Returns the pass in which a part is drawn. While a mesh fades in or out, its opaque parts are drawn
// together with the transparent ones.
MeshPass PassOf(const MeshRenderer& renderer, int part) {
    const Material& material = *renderer.MaterialOf(part);
    const bool isTransparent = renderer.Alpha < 1 || (material.IsTransparent() && !material.IsDecal);
    return isTransparent ? MeshPass::Transparent : MeshPass::Opaque;
}

// Finds the parts to draw in this pass. Transparent parts are sorted from back to front.
void FindVisibleParts(const Camera& camera, const glm::mat4& toClip, MeshPass pass) {
    visibleParts.clear();
    const glm::vec3 eye = camera.transform().Position(), forward = camera.transform().Forward();
    for (MeshRenderer* renderer : MeshRenderer::All()) {
        if (!renderer->Mesh || renderer->Alpha <= 0 || !camera.ShowsLayerOf(*renderer->Object())) continue;

        const std::size_t firstPart = visibleParts.size();
        const glm::vec3 center = renderer->transform().ToWorld(renderer->Mesh->BoundingSphere().center);
        const float distance = glm::dot(center - eye, forward);
        for (int part = 0; part < static_cast<int>(renderer->Mesh->parts.size()); ++part)
            if (PassOf(*renderer, part) == pass)
                visibleParts.push_back({renderer, part, distance, visibleParts.size()});

        // This is checked last, because it is slow and many meshes have no such parts.
        const bool hasParts = visibleParts.size() > firstPart;
        if (hasParts && !IsInView(*renderer, toClip)) visibleParts.resize(firstPart);
    }

    if (pass == MeshPass::Opaque) return;
    std::sort(visibleParts.begin(), visibleParts.end(), [](const VisiblePart& a, const VisiblePart& b) {
        return a.distance != b.distance ? a.distance > b.distance : a.order < b.order;
    });
}

// Returns the direction to a light on the left of the camera, so characters facing the camera are half lit
// and half shaded.
glm::vec3 DirectionToDefaultLight(const Camera& camera) {
    glm::vec3 forward = camera.transform().Forward(), right = camera.transform().Right();
    return glm::normalize(glm::vec3(0, 0.45f, 0) - right - forward * 0.25f);
}

struct DirectionalLight {
    glm::vec3 color{0}, directionToLight{0, 1, 0};
};

DirectionalLight LightFor(const Material& material, const Camera& camera) {
    if (Ptr<SunLight> sun = SunLight::Current())
        return {glm::vec3(sun->Color) * sun->Intensity, -sun->transform().Forward()};
    // Toon shading needs a light, so there is a default.
    if (material.Look == Material::Kind::Stepped) return {glm::vec3(1), DirectionToDefaultLight(camera)};
    return {};
}

void SetEnvironment(Shader& shader, const Material& material, const Camera& camera) {
    const Environment& environment = Environment::Current();
    const glm::vec3 ambient = glm::vec3(environment.AmbientColor) * environment.AmbientIntensity;
    const DirectionalLight light = LightFor(material, camera);
    glUniform3fv(shader.Uniform("ambient"), 1, glm::value_ptr(ambient));
    glUniform3fv(shader.Uniform("sun"), 1, glm::value_ptr(light.color));
    glUniform3fv(shader.Uniform("towardsSun"), 1, glm::value_ptr(light.directionToLight));

    const glm::vec4 eye = camera.Orthographic ? glm::vec4(-camera.transform().Forward(), 0)
                                              : glm::vec4(camera.transform().Position(), 1);
    glUniform4fv(shader.Uniform("eye"), 1, glm::value_ptr(eye));

    glUniform1i(shader.Uniform("fogKind"), static_cast<int>(environment.Fog));
    glUniform3fv(shader.Uniform("fogColor"), 1, &environment.FogColor.r);
    glUniform3f(shader.Uniform("fogParameters"), environment.FogDensity, environment.FogStart,
                environment.FogEnd);
}

void SetJoints(Shader& shader, const MeshRenderer& renderer) {
    constexpr std::size_t rowsPerJoint = 3;  // the fourth row of an affine matrix is always the same
    std::array<glm::vec4, maxJoints * rowsPerJoint> rows;
    const std::size_t jointCount = renderer.Joints.size();
    for (std::size_t joint = 0; joint < jointCount; ++joint) {
        const glm::mat4 transposed = glm::transpose(renderer.Pose[joint]);
        for (int row = 0; row < 3; ++row) rows[joint * rowsPerJoint + row] = transposed[row];
    }
    glUniform4fv(shader.Uniform("jointRows"), static_cast<GLsizei>(jointCount * rowsPerJoint),
                 glm::value_ptr(rows[0]));
}

// Sets the transforms that a mesh needs for its vertex positions.
void SetPose(Shader& shader, const MeshRenderer& renderer, const glm::mat4& toClip) {
    glUniformMatrix4fv(shader.Uniform("toWorld"), 1, GL_FALSE, glm::value_ptr(renderer.Pose[0]));
    glUniformMatrix4fv(shader.Uniform("toClip"), 1, GL_FALSE, glm::value_ptr(toClip));
    if (HasJoints(renderer)) SetJoints(shader, renderer);
}

void BindTexture(int unit, Texture& texture) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, Renderer::TextureId(texture));
}

void SetMaterial(Shader& shader, const Material& material, float alpha, Texture& whiteTexture) {
    if (material.Texture) BindTexture(mainUnit, *material.Texture);
    BindTexture(emissionUnit, material.EmissionTexture ? *material.EmissionTexture : whiteTexture);
    glUniform4f(shader.Uniform("textureArea"), material.Scale.x, material.Scale.y, material.Offset.x,
                material.Offset.y);

    const float opacity = material.IsTransparent() ? material.Tint.a * alpha : alpha;
    glUniform4f(shader.Uniform("tint"), material.Tint.r, material.Tint.g, material.Tint.b, opacity);
    glUniform3fv(shader.Uniform("emission"), 1, &material.Emission.r);
    glUniform1i(shader.Uniform("isOpaque"), !material.IsTransparent());
}

// Returns the renderer's texture in one of the lists of the environment, or null if it has none.
Texture* LightmapOf(const MeshRenderer& renderer, const std::vector<TextureRef>& lightmaps) {
    const auto index = static_cast<std::size_t>(renderer.Lightmap);
    return renderer.Lightmap >= 0 && index < lightmaps.size() ? lightmaps[index].get() : nullptr;
}

void SetLightmap(Shader& shader, const MeshRenderer& renderer) {
    const Environment& environment = Environment::Current();
    Texture* lightmap = LightmapOf(renderer, environment.Lightmaps);
    if (!lightmap) return;
    BindTexture(lightmapUnit, *lightmap);
    if (Texture* directions = LightmapOf(renderer, environment.LightmapDirections))
        BindTexture(lightmapDirectionUnit, *directions);
    glUniform4fv(shader.Uniform("lightmapArea"), 1, glm::value_ptr(renderer.LightmapArea));
}

int ShaderFeaturesOf(const Material& material, const MeshRenderer& renderer) {
    const Environment& environment = Environment::Current();
    int features = 0;
    if (material.Look == Material::Kind::Stepped) features |= Stepped;
    if (material.IsLit()) features |= Lit;
    if (HasJoints(renderer)) features |= Skinned;
    if (material.AlphaTest) features |= AlphaTested;
    if (material.Texture) features |= Textured;
    if (LightmapOf(renderer, environment.Lightmaps)) features |= Lightmapped;
    if (LightmapOf(renderer, environment.LightmapDirections)) features |= DirectionallyLightmapped;
    if (glm::vec3(material.Emission) != glm::vec3(0)) features |= Emissive;
    if (environment.HasFog) features |= WithFog;
    return features;
}

void SetCapability(GLenum capability, bool isEnabled) {
    if (isEnabled)
        glEnable(capability);
    else
        glDisable(capability);
}

// Lets the alpha of a texture determine how many samples of a pixel are drawn. This gives alpha-tested
// textures smooth edges, also where they are smaller than a pixel. The alpha of the frame isn't changed.
void SetAlphaToCoverage(bool isEnabled) {
    SetCapability(GL_SAMPLE_ALPHA_TO_COVERAGE, isEnabled);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, !isEnabled);
}

// Blends a decal with the opaque surface below it.
void SetDecalBlending(bool isEnabled) {
    SetCapability(GL_BLEND, isEnabled);
    glDepthMask(!isEnabled);
}

bool IsMultisampled() {
    GLint samples = 0;
    glGetIntegerv(GL_SAMPLES, &samples);
    return samples > 1;
}

void DrawTriangles(const DrawItem& bounds, std::size_t firstIndex, std::size_t indexCount) {
    const void* offset = BufferOffset(firstIndex * sizeof(std::uint32_t));
    Renderer::DrawDamaged(bounds, [&] {
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indexCount), GL_UNSIGNED_INT, offset);
    });
    Renderer::CountDrawCall();
}

// Returns true if the part is so far away that its simplified version is drawn.
bool UsesLod(const VisiblePart& part, const Camera& camera) {
    return camera.PixelSize().y < lodPixelsPerUnit * camera.VisibleHeightAt(part.distance);
}

void DrawPart(const VisiblePart& part, const DrawItem& bounds, const Camera& camera,
              const glm::mat4& toClip) {
    const MeshRenderer& renderer = *part.renderer;
    const Material& material = *renderer.MaterialOf(part.index);
    const GpuMesh& gpuMesh = EnsureUploaded(*renderer.Mesh);
    auto& shaders = EnsureGpuResource<MeshShaders>(meshShaders);
    Shader& shader = shaders.WithFeatures(ShaderFeaturesOf(material, renderer));
    shader.Use();

    SetEnvironment(shader, material, camera);
    SetMaterial(shader, material, renderer.Alpha, *shaders.whiteTexture);
    const GLuint sampler = material.Repeats ? shaders.RepeatingSampler() : 0;
    for (int unit : {mainUnit, emissionUnit}) glBindSampler(unit, sampler);
    SetLightmap(shader, renderer);

    const glm::mat3 normalMatrix = glm::transpose(glm::inverse(glm::mat3(renderer.Pose[0])));
    glUniformMatrix3fv(shader.Uniform("normalMatrix"), 1, GL_FALSE, glm::value_ptr(normalMatrix));
    SetPose(shader, renderer, toClip);

    const bool isInOpaquePass = PassOf(renderer, part.index) == MeshPass::Opaque;
    const bool isDecal = material.IsDecal && isInOpaquePass;
    const bool hasSmoothEdges = material.AlphaTest && isInOpaquePass && IsMultisampled();
    if (isDecal) SetDecalBlending(true);
    if (hasSmoothEdges) SetAlphaToCoverage(true);
    if (material.AlphaTest) glUniform1i(shader.Uniform("hasSmoothEdges"), hasSmoothEdges);

    const Mesh::Part& triangles = renderer.Mesh->parts[static_cast<std::size_t>(part.index)];
    const std::size_t lodOffset = renderer.Mesh->indices.size();  // see Upload
    glBindVertexArray(gpuMesh.vertexArray);
    if (triangles.lodIndexCount && UsesLod(part, camera))
        DrawTriangles(bounds, lodOffset + triangles.firstLodIndex, triangles.lodIndexCount);
    else
        DrawTriangles(bounds, triangles.firstIndex, triangles.indexCount);

    if (isDecal) SetDecalBlending(false);
    if (hasSmoothEdges) SetAlphaToCoverage(false);
}

// Draws a fading mesh to the depth buffer only, so hidden parts, such as an arm behind the body, don't show
// through.
void DrawDepthPrepass(const MeshRenderer& renderer, const DrawItem& bounds, const Camera& camera,
                      const glm::mat4& toClip) {
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glDepthMask(GL_TRUE);
    for (const VisiblePart& part : visibleParts) {
        if (part.renderer != &renderer || renderer.MaterialOf(part.index)->IsTransparent()) continue;
        DrawPart(part, bounds, camera, toClip);
    }
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_FALSE);
}

void DrawVisibleParts(const Camera& camera, const glm::mat4& toClip, MeshPass pass) {
    const bool isOpaque = pass == MeshPass::Opaque;
    SetCapability(GL_BLEND, !isOpaque);
    glDepthMask(isOpaque);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_CULL_FACE);

    const MeshRenderer* previousRenderer = nullptr;
    DrawItem bounds = DrawItem::WholeFrame();  // in a partial redraw, the bounds of the current mesh
    for (const VisiblePart& part : visibleParts) {
        const MeshRenderer& renderer = *part.renderer;
        const bool isNewMesh = &renderer != previousRenderer;
        previousRenderer = &renderer;
        if (isNewMesh && Renderer::IsPartialRedraw()) bounds = BoundsOf(renderer, toClip);
        if (isNewMesh && !isOpaque && renderer.Alpha < 1) DrawDepthPrepass(renderer, bounds, camera, toClip);
        DrawPart(part, bounds, camera, toClip);
    }

    for (int unit : {mainUnit, emissionUnit}) glBindSampler(unit, 0);
    glBindVertexArray(0);
    glActiveTexture(GL_TEXTURE0);
}

// Returns the matrix that projects the scene onto the ground, along the direction of the light. `length`
// multiplies the horizontal length of the shadows.
glm::mat4 PlanarShadowMatrix(glm::vec3 lightDirection, float length, float groundHeight) {
    const glm::vec3 slope = lightDirection * (length / lightDirection.y);
    glm::mat4 projection(1);
    projection[1] = {-slope.x, 0, -slope.z, 0};
    projection[3] = {slope.x * groundHeight, groundHeight, slope.z * groundHeight, 1};
    return projection;
}

// Returns the matrix from the scene to its shadow in clip space, or nothing if the sun casts no shadows.
std::optional<glm::mat4> ShadowToClip(const glm::mat4& toClip) {
    constexpr float minElevation = 0.05f;  // sine of the angle; a lower sun would cast endless shadows
    Ptr<SunLight> sun = SunLight::Current();
    if (!sun || sun->Shadow.a <= 0) return std::nullopt;

    const glm::vec3 lightDirection = sun->transform().Forward();
    if (lightDirection.y > -minElevation) return std::nullopt;
    return toClip * PlanarShadowMatrix(lightDirection, sun->ShadowLength, sun->Ground);
}

bool CastsVisibleShadow(const MeshRenderer& renderer, const Camera& camera, const glm::mat4& shadowToClip) {
    return renderer.CastsShadow && renderer.Mesh && camera.ShowsLayerOf(*renderer.Object()) &&
           IsInView(renderer, shadowToClip);
}

// Draws the shadow of a mesh: all parts in one colour, with a single draw call.
void DrawShadow(const MeshRenderer& renderer, const glm::mat4& shadowToClip, Color color) {
    const GpuMesh& gpuMesh = EnsureUploaded(*renderer.Mesh);
    auto& shaders = EnsureGpuResource<MeshShaders>(meshShaders);
    Shader& shader = shaders.WithFeatures(HasJoints(renderer) ? Skinned : 0);
    shader.Use();

    Material material;
    material.Look = Material::Kind::TransparentUnlit;
    material.Tint = color;
    SetMaterial(shader, material, renderer.Alpha, *shaders.whiteTexture);
    SetPose(shader, renderer, shadowToClip);

    const Mesh& mesh = *renderer.Mesh;
    const DrawItem bounds =
        Renderer::IsPartialRedraw() ? BoundsOf(renderer, shadowToClip) : DrawItem::WholeFrame();
    glBindVertexArray(gpuMesh.vertexArray);
    if (mesh.lodIndices.empty())
        DrawTriangles(bounds, 0, mesh.indices.size());
    else
        DrawTriangles(bounds, mesh.indices.size(), mesh.lodIndices.size());
}

void DrawShadows(const Camera& camera, const glm::mat4& toClip) {
    const std::optional<glm::mat4> shadowToClip = ShadowToClip(toClip);
    if (!shadowToClip) return;
    const Color color = SunLight::Current()->Shadow;

    // Use the stencil buffer to darken each pixel only once where shadows overlap.
    glEnable(GL_BLEND);
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, 0, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
    glDepthMask(GL_FALSE);
    for (const MeshRenderer* renderer : MeshRenderer::All())
        if (CastsVisibleShadow(*renderer, camera, *shadowToClip)) DrawShadow(*renderer, *shadowToClip, color);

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

// Returns a fingerprint of the settings that affect all meshes, such as the sunlight.
MeshFingerprint FingerprintOfSurroundings(const glm::mat4& toClip) {
    MeshFingerprint fingerprint;
    fingerprint.Add(toClip);
    fingerprint.AddFields(Environment::Current());
    if (Ptr<SunLight> sun = SunLight::Current()) {
        fingerprint.AddFields(*sun);
        fingerprint.Add(sun->transform().Forward());
    }
    return fingerprint;
}

// Reports the visible meshes to the renderer, which then decides what to redraw. Shadows are reported
// together with the opaque meshes.
void CollectMeshes(const Camera& camera, const glm::mat4& toClip, MeshPass pass) {
    static std::vector<DrawItem> items;  // reused between frames to avoid allocations
    items.clear();
    const MeshFingerprint surroundings = FingerprintOfSurroundings(toClip);
    auto addMesh = [&](MeshRenderer& renderer, const glm::mat4& boundsToClip) {
        UpdatePose(renderer, toClip, camera.PixelSize());
        MeshFingerprint fingerprint = surroundings;
        fingerprint.Add(renderer);
        items.push_back(BoundsOf(renderer, boundsToClip));
        items.back().fingerprint = fingerprint.hash;
    };

    const MeshRenderer* previousRenderer = nullptr;
    for (const VisiblePart& part : visibleParts) {
        if (part.renderer != previousRenderer) addMesh(*part.renderer, toClip);
        previousRenderer = part.renderer;
        MeshFingerprint fingerprint{items.back().fingerprint};
        fingerprint.Add(part.index);
        fingerprint.Add(UsesLod(part, camera));
        fingerprint.AddFields(*part.renderer->MaterialOf(part.index));
        items.back().fingerprint = fingerprint.hash;
    }

    const bool includesShadows = pass == MeshPass::Opaque;
    const std::optional<glm::mat4> shadowToClip = includesShadows ? ShadowToClip(toClip) : std::nullopt;
    if (shadowToClip) {
        for (MeshRenderer* renderer : MeshRenderer::All())
            if (CastsVisibleShadow(*renderer, camera, *shadowToClip)) addMesh(*renderer, *shadowToClip);
    }
    Renderer::AddMeshes(items);
}

void PaintMeshes(const Camera* camera, MeshPass pass) {
    if (!camera) return;
    const glm::mat4 toClip = Renderer::ViewProjection(*camera);
    FindVisibleParts(*camera, toClip, pass);
    if (visibleParts.empty()) return;
    if (Renderer::IsCollecting()) {
        CollectMeshes(*camera, toClip, pass);
        return;
    }

    Renderer::BeginMeshes();
    DrawVisibleParts(*camera, toClip, pass);
    if (pass == MeshPass::Opaque) DrawShadows(*camera, toClip);
}

}  // namespace

void MeshPainter::PaintOpaque(const Camera* camera) { PaintMeshes(camera, MeshPass::Opaque); }
void MeshPainter::PaintTransparent(const Camera* camera) { PaintMeshes(camera, MeshPass::Transparent); }

}  // namespace engine
