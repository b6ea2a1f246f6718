#pragma once

namespace engine {

class Camera;

// Draws all mesh renderers: opaque meshes first, then transparent ones from back to front.
class MeshPainter {
public:
    static void PaintOpaque(const Camera* camera);
    static void PaintTransparent(const Camera* camera);
};

}  // namespace engine
