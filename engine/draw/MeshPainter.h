#pragma once

namespace engine {

class Camera;

// Draws what mesh renderers show: what hides others first, then what is seen through, from far to near.
class MeshPainter {
public:
    static void PaintSolid(const Camera* camera);
    static void PaintTransparent(const Camera* camera);
};

}  // namespace engine
