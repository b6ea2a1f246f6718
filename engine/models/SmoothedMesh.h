#pragma once
#include "engine/draw/Mesh.h"

namespace engine {

// Returns a copy of the mesh with four times as many triangles, which follow the curvature of the surface.
// For models that are displayed so large that corners in their outline would be visible. The simplified
// version for distant views stays the same.
MeshRef SmoothedMesh(const Mesh& mesh);

}  // namespace engine
