#pragma once
#include "engine/ui/MeshModifier.h"

namespace game {

// Multiplies the colours of a graphic by a gradient between the colours of its four corners. By default, the
// gradient is applied to each glyph separately.
class GradientColor2 : public engine::MeshModifier {
public:
    engine::Color colorLeftTop() const { return m_colorLeftTop; }
    engine::Color colorRightTop() const { return m_colorRightTop; }
    engine::Color colorLeftBottom() const { return m_colorLeftBottom; }
    engine::Color colorRightBottom() const { return m_colorRightBottom; }
    void colorLeftTop(engine::Color color) { Change(m_colorLeftTop, color); }
    void colorRightTop(engine::Color color) { Change(m_colorRightTop, color); }
    void colorLeftBottom(engine::Color color) { Change(m_colorLeftBottom, color); }
    void colorRightBottom(engine::Color color) { Change(m_colorRightBottom, color); }

    void Modify(engine::UiMesh& mesh) override;

private:
    void Change(engine::Color& corner, engine::Color color);

    engine::Color m_colorLeftTop, m_colorRightTop, m_colorLeftBottom, m_colorRightBottom;
    bool m_splitTextGradient = true;  // if false, the gradient extends over the whole text

    BOOST_DESCRIBE_CLASS(GradientColor2, (engine::MeshModifier), (), (),
                         (m_colorLeftTop, m_colorRightTop, m_colorLeftBottom, m_colorRightBottom,
                          m_splitTextGradient))
};

}  // namespace game
