#pragma once
#include <memory>

#include "engine/core/Color.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/LayoutSize.h"

namespace engine {

class UiMesh;

// Base class of visible UI elements such as Image and Text. By default, an element is white and receives
// touches in its whole rectangle.
class Graphic : public Component, public LayoutSource {
public:
    Graphic();
    ~Graphic() override;

    engine::Color GetColor() const { return Color; }
    void SetColor(engine::Color color);
    bool GetTouchable() const { return Touchable; }
    void SetTouchable(bool value) { Touchable = value; }

    // Gradually changes the tint, which is a multiplier for the element's colour. Controls use the tint to
    // show their state, such as pressed or disabled. The fade continues while the game is paused.
    void CrossFade(engine::Color newTint, float seconds);
    engine::Color GetTint() const { return tint; }

    // Returns true if the element contains this screen point and is active, touchable, not masked there, and
    // not in a group that lets touches through.
    bool ReceivesTouchAt(glm::vec2 screenPoint) const;

    // Must be called when the element's appearance has changed. The mesh is rebuilt before the element is
    // drawn again.
    void InvalidateMesh() {
        isMeshInvalid = true;
        ++version;
    }
    // Must be called when the element's preferred size may have changed.
    void InvalidateLayout() { transform().InvalidateLayout(); }
    LayoutSize RequestedSize(int) const override { return {}; }

    // Returns true if the element must be aligned with whole screen pixels.
    virtual bool SnapsToPixels() const { return false; }

    // Rebuilds the mesh if necessary, and returns it. The tint isn't applied to the mesh.
    const UiMesh& UpdateMesh();
    unsigned Version() const { return version; }  // incremented whenever the appearance changes

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFieldsChanged() override;

protected:
    // Adds the element's quads to an empty mesh.
    virtual void Build(UiMesh& mesh) const { (void)mesh; }
    // Returns true if the mesh must be rebuilt for a reason other than a changed field or size.
    virtual bool IsOutdated() const { return false; }

    engine::Color Color;
    bool Touchable = true;

private:
    static void AdvanceFades();
    void SetTint(engine::Color newTint);

    engine::Color tint;
    std::unique_ptr<UiMesh> mesh;
    bool isMeshInvalid = true;
    unsigned version = 1;
    glm::vec2 meshSize{0}, meshPivot{0};  // size and pivot of the rectangle when the mesh was built

    BOOST_DESCRIBE_CLASS(Graphic, (Component), (), (Color, Touchable), ())
};

}  // namespace engine
