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
struct Seen;
class RenderTexture;

// Draws a frame with OpenGL ES 3: each camera in the order of its depth into its target, then what lies over
// everything. What there is to draw comes from painters, so that the renderer knows neither UI nor meshes.
// Needs a window's context (see Window.h); without one nothing is drawn and the game runs on.
class Renderer {
public:
    // Called for every camera, and for the overlay with none; lower orders first.
    enum class Layer { Meshes = 0, Transparent = 10, Particles = 20, Interface = 30 };
    static void AddPainter(Layer layer, std::function<void(const Camera* camera)> paint);

    // With the context of the current thread; Stop frees what is on the card.
    static void Start();
    static void Stop();
    static bool IsReady();
    static bool IsProcessor();  // the context of the current thread draws without a card
    static int Context();       // another number for each start: what the last one held is gone

    // False when nothing changed since the last frame, and so there is nothing new to show.
    static bool DrawFrame();
    static void Forget();  // the window lost its picture: the next frame draws all of it
    // What cameras see, one over the other, into the target that they share, at once: for pictures that are
    // drawn a single time. The cameras may be off. Nothing but the picture stays on the card.
    static void DrawNow(const std::vector<const Camera*>& cameras);
    // Of what was drawn last on the screen, and of what a camera drew into its target.
    static Picture TakePicture();
    static Picture TakePicture(RenderTexture& from);

    // For painters: from the world to the picture that the camera draws.
    static glm::mat4 FromWorld(const Camera& camera);
    // For painters: quads through a matrix from their own space to the camera's picture, and the number of
    // the texture on the card, uploaded if it isn't there yet.
    static void Draw(QuadBuffer& quads, const glm::mat4& toPicture);
    // With smaller copies of itself.
    static unsigned TextureNumber(Texture& texture);
    // For painters of their own: they are first asked what there is to see, and tell where it is, with a
    // number that changes with it; then they draw where something changed.
    static bool IsLooking();
    static void SeeMeshes(std::span<const Seen> meshes);
    static std::size_t LookOf(const TextureRef& texture);
    static void BeginMeshes();  // before what they told is drawn
    static bool DrawsInParts();
    static void DrawChanged(const Seen& place, const std::function<void()>& draw);
    static int DrawCalls();  // of the last frame; painters of their own count theirs with CountDrawCall
    static void CountDrawCall();
};

}  // namespace engine
