#pragma once
#include <boost/describe/enum.hpp>

#include "engine/resources/Texture.h"
#include "engine/ui/Graphic.h"

namespace engine {

// Shows a sprite over its whole rectangle, or a plain colour without one. Edges of the sprite that have a
// border keep their width. A part of it can be shown: for gauges and clocks.
class Image : public Graphic {
public:
    // From a side straight across; or turning, about a corner, the middle of a side, or the centre.
    enum class Filling { None, FromLeft, FromRight, FromBottom, FromTop, Quarter, Half, Circle };
    // Where a turning fill begins: a side's middle, or for quarters the corner that follows it clockwise
    // (lower left, upper left, upper right, lower right).
    enum class Side { Bottom, Left, Top, Right };

    const SpriteRef& GetSprite() const { return Sprite; }
    void SetSprite(SpriteRef sprite);
    void SetKeepsAspect(bool value);
    void SetFill(Filling fill, Side start = Side::Bottom, bool clockwise = true);
    float GetFillAmount() const { return FillAmount; }
    void SetFillAmount(float amount);  // 0 to 1

    // Makes the rectangle as large as the sprite.
    void SetNativeSize();

    LayoutSize SizeAlong(int axis) const override;

protected:
    void Build(UiMesh& mesh) const override;

private:
    void BuildWhole(UiMesh& mesh) const;
    void CutToFill(UiMesh& mesh) const;

    SpriteRef Sprite;
    bool KeepsAspect = false;
    Filling Fill = Filling::None;
    Side FillStart = Side::Bottom;
    bool Clockwise = true;
    float FillAmount = 1;

    BOOST_DESCRIBE_NESTED_ENUM(Filling, None, FromLeft, FromRight, FromBottom, FromTop, Quarter, Half, Circle)
    BOOST_DESCRIBE_NESTED_ENUM(Side, Bottom, Left, Top, Right)
    BOOST_DESCRIBE_CLASS(Image, (Graphic), (), (),
                         (Sprite, KeepsAspect, Fill, FillStart, Clockwise, FillAmount))
};

}  // namespace engine
