#include "engine/ui/Text.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Register.h"
#include "engine/text/GlyphCache.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiMesh.h"

namespace engine {

void Text::Changed() {
    measured = {};
    Redraw();
    MarkSizeChanged();
}

void Text::SetText(std::string text) {
    if (Capitals) text = InCapitals(text);
    if (Content == text) return;
    Content = std::move(text);
    Changed();
}

void Text::SetSize(float size) {
    if (Size == size) return;
    Size = size;
    Changed();
}

void Text::SetFont(FontRef font) {
    if (Font == font) return;
    Font = std::move(font);
    Changed();
}

void Text::SetBestFit(bool value, float minSize) {
    BestFit = value, MinSize = minSize;
    Changed();
}

void Text::SetAlign(Alignment align) {
    Align = align;
    Changed();
}

void Text::SetLineSpacing(float share) {
    LineSpacing = share;
    Changed();
}

void Text::SetWraps(bool value) {
    Wraps = value;
    Changed();
}

void Text::SetTruncates(bool value) {
    Truncates = value;
    Changed();
}

void Text::SetReadsTags(bool value) {
    ReadsTags = value;
    Changed();
}

TextStyle Text::Style() const { return {Font ? Font : engine::Font::Usual(), Size, LineSpacing, ReadsTags}; }

float Text::PreferredWidth() const {
    if (measured.width < 0) measured.width = TextLayout(Content, Style()).Width();
    return measured.width;
}

float Text::PreferredHeight() const {
    float width = Wraps ? transform().Size().x : TextLayout::noLimit;
    if (measured.height < 0 || measured.heightAt != width) {
        measured.height = TextLayout(Content, Style(), width).Height();
        measured.heightAt = width;
    }
    return measured.height;
}

// Rounded up, so that a rectangle of that size holds the text.
LayoutSize Text::SizeAlong(int axis) const {
    return {-1, std::ceil(axis == 0 ? PreferredWidth() : PreferredHeight()), -1};
}

TextLayout Text::Layout() const {
    glm::vec2 box = transform().Size();
    TextStyle style = Style();
    if (BestFit) style.size = TextLayout::FittingSize(Content, style, box.x, box.y, Wraps, MinSize, Size);
    return TextLayout(Content, style, Wraps ? box.x : TextLayout::noLimit);
}

// The first line shows in any case.
std::size_t Text::ShownLines(const TextLayout& layout) const {
    std::size_t count = layout.Lines().size();
    if (!Truncates) return count;
    float room = std::max(1.0f, std::floor((transform().Size().y + 0.01f) / layout.LineHeight()));
    return std::min(count, static_cast<std::size_t>(room));
}

bool Text::Fits() const {
    TextLayout layout = Layout();
    return ShownLines(layout) == layout.Lines().size() && !layout.BreaksWords();
}

glm::vec2 Text::LineStart(const TextLayout& layout, std::size_t line) const {
    glm::vec2 min = transform().RectMin(), max = transform().RectMax(), share = ShareBefore(Align);
    float rest = max.y - min.y - ShownLines(layout) * layout.LineHeight();
    return {min.x + (max.x - min.x - layout.Lines()[line].width) * share.x,
            max.y - rest * share.y - line * layout.LineHeight()};
}

bool Text::IsOutdated() const {
    Ptr<Canvas> canvas = Canvas::Of(Object());
    return canvas && builtScale != canvas->ScaleFactor();
}

// Letters are drawn in the size that they have on the screen, and stand on whole pixels of it.
void Text::Build(UiMesh& mesh) const {
    Ptr<Canvas> canvas = Canvas::Of(Object());
    builtScale = canvas ? canvas->ScaleFactor() : 1;
    TextLayout layout = Layout();
    int pixels = std::max(1, static_cast<int>(std::lround(layout.Size() * builtScale)));
    float unit = layout.Size() / pixels;
    auto onPixel = [&](float place) { return std::round(place * builtScale) / builtScale; };
    for (std::size_t i = 0; i < ShownLines(layout); ++i) {
        const TextLayout::Line& line = layout.Lines()[i];
        glm::vec2 start = LineStart(layout, i);
        float baseline = onPixel(start.y - layout.Baseline());
        for (std::size_t k = line.firstLetter; k < line.endLetter; ++k) {
            const TextLayout::Letter& letter = layout.Letters()[k];
            if (!letter.glyph.font) continue;
            const GlyphCache::Picture& picture = GlyphCache::Find(letter.glyph, pixels);
            if (!picture.page) continue;
            engine::Color color = Color;
            if (letter.color) color = engine::Color(glm::vec4(*letter.color) * glm::vec4(1, 1, 1, Color.a));
            glm::vec2 place(onPixel(start.x + letter.x + letter.shift.x), baseline + onPixel(letter.shift.y));
            glm::vec2 min = place + picture.min * unit;
            mesh.AddQuad({min, min + picture.size * unit}, {picture.uvMin, picture.uvMax}, picture.In(color),
                         mesh.AddTexture(picture.page));
        }
    }
}

REGISTER_COMPONENT(Text)

}  // namespace engine
