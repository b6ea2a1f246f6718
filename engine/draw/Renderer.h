#pragma once
#include <functional>
#include <glm/mat4x4.hpp>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/Color.h"
#include "engine/draw/QuadBuffer.h"

namespace engine {

class Camera;
struct DrawItem;
class RenderTexture;

// Renders frames with OpenGL ES 3: first all cameras in ascending order of Depth, then an overlay. The
// content is drawn by painters, so the renderer depends on neither UI nor meshes. It requires the OpenGL
// context of a window (see Window.h). Without one, nothing is drawn, but the game still runs.
class Renderer {
public:
    // Adds a painter: a function that draws part of a frame. Painters are called for each camera, and then
    // with a null camera for the overlay. Painters with a lower order are called first.
    enum class PaintOrder { Meshes = 0, Transparent = 10, Particles = 20, Interface = 30 };
    static void AddPainter(PaintOrder order, std::function<void(const Camera* camera)> paint);

    // Start uses the calling thread's current OpenGL context. Stop invalidates all GPU resources, which are
    // freed when the caller deletes the context.
    static void Start();
    static void Stop();
    static bool IsReady();
    static bool IsSoftware();  // true if the current OpenGL context renders on the CPU
    static int ContextId();    // identifies the OpenGL context; each Start assigns a new ID

    // Returns false if nothing has changed since the last frame, so there is nothing to present.
    static bool DrawFrame();
    static void Invalidate();  // forces a full redraw after the window has lost its content
    // Immediately renders the cameras to their common Target texture, even if they are disabled. For textures
    // that don't change afterwards, such as a snapshot of the screen.
    static void DrawNow(const std::vector<const Camera*>& cameras);
    // These functions read an image back from the GPU: the last frame on the screen, or a render texture.
    static Bitmap ReadPixels();
    static Bitmap ReadPixels(RenderTexture& texture);

    // Returns the camera's matrix from world space to clip space.
    static glm::mat4 ViewProjection(const Camera& camera);
    // Returns the matrix for quads that cover the camera's view, from (-1, -1) at the bottom left to (1, 1).
    static glm::mat4 ViewportToClip(const Camera& camera);
    // Draws quads. `toClip` transforms their vertices to clip space. Must only be called by painters.
    static void Draw(QuadBuffer& quads, const glm::mat4& toClip);
    // Returns the OpenGL ID of a texture. Uploads the texture and creates its mipmaps if necessary.
    static unsigned TextureId(Texture& texture);
    // For painters that issue their own draw calls. Painters are called twice per frame: first to report
    // their meshes with AddMeshes (IsCollecting returns true), then to redraw the changed areas with
    // DrawDamaged.
    static bool IsCollecting();
    static void AddMeshes(std::span<const DrawItem> meshes);
    static std::size_t FingerprintOf(const TextureRef& texture);
    // Prepares for drawing the meshes of one AddMeshes call. In the second pass, painters must call this once
    // for each of their AddMeshes calls.
    static void BeginMeshes();
    static bool IsPartialRedraw();
    // Calls `draw` for each area to redraw that overlaps `bounds`. OpenGL then only draws inside this area.
    static void DrawDamaged(const DrawItem& bounds, const std::function<void()>& draw);
    // Number of draw calls in the last frame. Painters must report their own draw calls with CountDrawCall.
    static int DrawCalls();
    static void CountDrawCall();
};

}  // namespace engine
