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
    void CrossFade(engine::Color tint, float seconds);
    engine::Color GetTint() const { return tint; }

    // Returns true if the element receives touches at this screen point: it is active, touchable, not masked
    // there, and not in a group that lets touches through.
    bool Hit(glm::vec2 screenPoint) const;

    // Invalidates the mesh. It is rebuilt before the element is drawn again.
    void Redraw() {
        meshChanged = true;
        ++version;
    }
    // Invalidates the layout. Must be called when the element's preferred size may have changed.
    void MarkSizeChanged() { transform().InvalidateLayout(); }
    LayoutSize SizeAlong(int) const override { return {}; }

    // Returns true if the element must be aligned with whole screen pixels.
    virtual bool SnapsToPixels() const { return false; }

    // Returns the mesh, which is rebuilt first if necessary. The tint isn't applied to it.
    const UiMesh& Mesh();
    unsigned Version() const { return version; }  // incremented whenever the appearance changes

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFieldsChanged() override;

protected:
    virtual void Build(UiMesh& mesh) const { (void)mesh; }
    // Returns true if the mesh must be rebuilt for a reason other than a changed field or size.
    virtual bool IsOutdated() const { return false; }

    engine::Color Color;
    bool Touchable = true;

private:
    static void StepFades();
    void SetTint(engine::Color to);

    engine::Color tint;
    std::unique_ptr<UiMesh> mesh;
    bool meshChanged = true;
    unsigned version = 1;
    glm::vec2 meshSize{0}, meshPivot{0};

    BOOST_DESCRIBE_CLASS(Graphic, (Component), (), (Color, Touchable), ())
};

}  // namespace engine
