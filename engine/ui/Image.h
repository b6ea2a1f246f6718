#pragma once
#include <boost/describe/enum.hpp>

#include "engine/resources/Texture.h"
#include "engine/ui/Graphic.h"

namespace engine {

struct UiVertex;

// Displays a sprite, or a plain colour if there is none, in its whole rectangle. The sprite's borders keep
// their width (nine-slice). If Fill is set, only a fraction of the image is visible, for progress bars and
// countdown clocks.
class Image : public Graphic {
public:
    // FromLeft, FromRight, FromBottom and FromTop fill the image linearly from that side. The others fill it
    // radially, around a corner (Quarter), the middle of a side (Half) or the centre (Circle).
    enum class FillMode { None, FromLeft, FromRight, FromBottom, FromTop, Quarter, Half, Circle };
    // Where a radial fill starts. The meaning depends on the fill mode.
    // Circle: the fill starts at this side.
    // Half: the fill rotates around the middle of this side.
    // Quarter: the fill rotates around a corner. Bottom: lower left. Left: upper left. Top: upper right.
    // Right: lower right.
    enum class Side { Bottom, Left, Top, Right };

    const SpriteRef& GetSprite() const { return Sprite; }
    void SetSprite(SpriteRef sprite);
    void SetKeepsAspect(bool value);
    FillMode GetFill() const { return Fill; }
    void SetFill(FillMode fill, Side start = Side::Bottom, bool clockwise = true);
    float GetFillAmount() const { return FillAmount; }
    void SetFillAmount(float amount);  // 0 to 1

    // Resizes the rectangle to the size of the sprite.
    void SetNativeSize();

    LayoutSize RequestedSize(int axis) const override;

protected:
    void Build(UiMesh& mesh) const override;

private:
    void BuildWhole(UiMesh& mesh) const;  // ignores the fill mode
    void ClipToFill(UiMesh& mesh) const;
    glm::vec4 LinearFillPlane() const;  // the end of a linear fill, as a clip plane
    // Appends the part of the mesh that a radial fill covers to `filledPart`.
    void AddRadialFill(const UiMesh& mesh, std::vector<UiVertex>& filledPart) const;

    SpriteRef Sprite;
    bool KeepsAspect = false;
    FillMode Fill = FillMode::None;
    Side FillStart = Side::Bottom;
    bool Clockwise = true;
    float FillAmount = 1;

    BOOST_DESCRIBE_NESTED_ENUM(FillMode, None, FromLeft, FromRight, FromBottom, FromTop, Quarter, Half,
                               Circle)
    BOOST_DESCRIBE_NESTED_ENUM(Side, Bottom, Left, Top, Right)
    BOOST_DESCRIBE_CLASS(Image, (Graphic), (), (),
                         (Sprite, KeepsAspect, Fill, FillStart, Clockwise, FillAmount))
};

}  // namespace engine
