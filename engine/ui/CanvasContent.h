#pragma once
#include <vector>

#include "engine/core/SceneObject.h"

namespace engine {

class Graphic;

// The elements that one canvas draws, in their order.
class CanvasContent {
public:
    // Nothing is done unless objects came, went or changed places since.
    const std::vector<Ptr<Graphic>>& Elements(const SceneObject& root);
    void Clear();

private:
    void Gather(const SceneObject& object, bool isRoot);

    std::vector<Ptr<Graphic>> elements;
    unsigned treeVersion = 0;
};

}  // namespace engine
