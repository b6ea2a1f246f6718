#pragma once
#include <memory>

#include "engine/core/Color.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/LayoutSize.h"

namespace engine {

class UiMesh;

// Something that a canvas shows: an image, a text. White by default, and touched wherever its rectangle is.
class Graphic : public Component, public LayoutSource {
public:
    Graphic();
    ~Graphic() override;

    engine::Color GetColor() const { return Color; }
    void SetColor(engine::Color color);
    bool GetTouchable() const { return Touchable; }
    void SetTouchable(bool value) { Touchable = value; }

    // A tint over the colour, which stays what it is: controls show their state with it. Fades from the
    // present tint by unscaled time.
    void CrossFade(engine::Color tint, float seconds);
    engine::Color GetTint() const { return tint; }

    // Whether a touch at this point of the screen meets the element: shown, touchable, not masked there, and
    // not in a group that lets touches through.
    bool Hit(glm::vec2 screenPoint) const;

    // What is drawn of it is made anew before the next drawing.
    void Redraw() {
        meshChanged = true;
        ++version;
    }
    // It asks the layouts around it for another size.
    void MarkSizeChanged() { transform().TellLayout(); }
    LayoutSize SizeAlong(int) const override { return {}; }

    // It is drawn a little beside its place where that makes its pixels meet those of the screen.
    virtual bool WantsWholePixels() const { return false; }

    // What it looks like now, but for the tint.
    const UiMesh& Mesh();
    unsigned Version() const { return version; }  // moves on with every change of its look

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFieldsChanged() override;

protected:
    virtual void Build(UiMesh& mesh) const { (void)mesh; }
    // Something else than its own fields and size changed that its look was built from.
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
