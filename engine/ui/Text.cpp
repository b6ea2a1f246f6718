/*
 * Lays out a string in its rectangle and turns the visible lines into textured glyph quads. The
 * setters go through MarkChanged, which drops the cached preferred sizes and invalidates mesh and
 * layout. Build records the canvas scale, obtains a layout and adds it line by line; IsOutdated
 * later compares the recorded scale with the current one. Preferred sizes come from separate
 * layouts at the full font size, so best fit changes what is displayed but not what is requested.
 */
#include "engine/ui/Text.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Register.h"
#include "engine/text/GlyphCache.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiMesh.h"

namespace engine {

void Text::MarkChanged() {
    // Restores the negative defaults, which make the next queries measure the text again.
    preferredSize = {};
    InvalidateMesh();
    InvalidateLayout();
}

void Text::SetText(std::string text) {
    // Converts before comparing, because Content already holds capitals; otherwise setting the
    // same lower-case text again would count as a change.
    if (Capitals) text = ToUpperCase(text);
    if (Content == text) return;
    Content = std::move(text);
    MarkChanged();
}

void Text::SetSize(float size) {
    if (Size == size) return;
    Size = size;
    MarkChanged();
}

void Text::SetFont(FontRef font) {
    if (Font == font) return;
    Font = std::move(font);
    MarkChanged();
}

void Text::SetBestFit(bool value, float minSize) {
    BestFit = value;
    MinSize = minSize;
    MarkChanged();
}

void Text::SetAlign(Alignment align) {
    Align = align;
    MarkChanged();
}

void Text::SetLineSpacing(float factor) {
    LineSpacing = factor;
    MarkChanged();
}

void Text::SetWraps(bool value) {
    Wraps = value;
    MarkChanged();
}

void Text::SetTruncates(bool value) {
    Truncates = value;
    MarkChanged();
}

void Text::SetRichText(bool value) {
    RichText = value;
    MarkChanged();
}

TextStyle Text::Style() const {
    return {
        .font = Font ? Font : engine::Font::Default(),
        .size = Size,
        .lineSpacing = LineSpacing,
        .isRichText = RichText,
    };
}

float Text::PreferredWidth() const {
    if (preferredSize.width < 0) preferredSize.width = TextLayout(Content, Style()).Width();
    return preferredSize.width;
}

float Text::PreferredHeight() const {
    float width = Wraps ? transform().Size().x : TextLayout::unlimitedWidth;
    // The height depends on the wrap width, so a cached height is only reused for the width it was
    // calculated for. Resizing the rectangle needs no call of MarkChanged for this.
    if (preferredSize.height < 0 || preferredSize.wrapWidth != width) {
        preferredSize.height = TextLayout(Content, Style(), width).Height();
        preferredSize.wrapWidth = width;
    }
    return preferredSize.height;
}

// Rounds the requested size up, so the text fits a rectangle of that size.
LayoutSize Text::RequestedSize(int axis) const {
    return {.preferred = std::ceil(axis == 0 ? PreferredWidth() : PreferredHeight())};
}

TextLayout Text::Layout() const {
    const glm::vec2 box = transform().Size();
    TextStyle style = Style();
    auto layOut = [&](bool wraps) {
        // Overwrites the captured style, so the text is then laid out at the fitted size. The
        // search runs between MinSize and Size.
        if (BestFit) style.size = TextLayout::FittingSize(Content, style, box.x, box.y, wraps, MinSize, Size);
        return TextLayout(Content, style, wraps ? box.x : TextLayout::unlimitedWidth);
    };

    // Rectangles of names, titles and labels have the height of one line.
    const bool prefersOneLine = BestFit && Wraps && box.y < 2 * TextLayout("", style).LineHeight();
    if (prefersOneLine) {
        // First tries a single line at a reduced size. If even that is wider than the box, the
        // text is laid out again with wrapping.
        TextLayout unwrapped = layOut(false);
        if (unwrapped.Width() <= box.x) return unwrapped;
    }
    return layOut(Wraps);
}

// Returns the number of visible lines. The first line is visible even if it is higher than the rectangle.
std::size_t Text::VisibleLineCount(const TextLayout& layout) const {
    std::size_t count = layout.Lines().size();
    if (!Truncates) return count;
    // A height of 50 with lines of 20 gives floor(2.5) = 2 lines, and a height of 15 still gives
    // 1. The added 0.01 keeps rounding errors from dropping a line that just fits, such as the
    // third one in a height of 59.995.
    float lineLimit = std::max(1.0f, std::floor((transform().Size().y + 0.01f) / layout.LineHeight()));
    return std::min(count, static_cast<std::size_t>(lineLimit));
}

bool Text::Fits() const {
    TextLayout layout = Layout();
    return VisibleLineCount(layout) == layout.Lines().size() && !layout.BreaksWords();
}

glm::vec2 Text::LineStart(const TextLayout& layout, std::size_t line) const {
    const glm::vec2 min = transform().RectMin(), max = transform().RectMax();
    const glm::vec2 alignment = AlignmentFraction(Align);
    const float freeWidth = max.x - min.x - layout.Lines()[line].width;
    // Only visible lines count, so truncated text is aligned by what is displayed. The y axis
    // points up: with a height of 100, two lines of 20 and a vertical fraction of 0.5, 60 is free,
    // and the lines start 30 and 50 below the top.
    const float freeHeight = max.y - min.y - VisibleLineCount(layout) * layout.LineHeight();
    return {min.x + freeWidth * alignment.x, max.y - freeHeight * alignment.y - line * layout.LineHeight()};
}

bool Text::IsOutdated() const {
    Ptr<Canvas> canvas = Canvas::Of(Object());
    return canvas && meshScale != canvas->ScaleFactor();
}

void Text::Build(UiMesh& mesh) const {
    Ptr<Canvas> canvas = Canvas::Of(Object());
    // Must be set before the lines are added, because AddLine uses it for glyph sizes and pixel
    // positions.
    meshScale = canvas ? canvas->ScaleFactor() : 1;
    const TextLayout layout = Layout();
    const std::size_t lineCount = VisibleLineCount(layout);
    for (std::size_t line = 0; line < lineCount; ++line) AddLine(mesh, layout, line);
}

// Glyphs are rasterized at their size on the screen and aligned to whole screen pixels.
void Text::AddLine(UiMesh& mesh, const TextLayout& layout, std::size_t lineIndex) const {
    // Bitmaps have whole pixel sizes, at least 1. A font size of 15 at scale 1.25 is 18.75 pixels,
    // rounded to 19; unitsPerPixel is then 15 / 19, which brings the quads back to the exact
    // layout size.
    const int fontPixels = std::max(1, static_cast<int>(std::lround(layout.FontSize() * meshScale)));
    const float unitsPerPixel = layout.FontSize() / fontPixels;
    auto snapToPixel = [&](float position) { return std::round(position * meshScale) / meshScale; };

    const TextLayout::Line& line = layout.Lines()[lineIndex];
    const glm::vec2 start = LineStart(layout, lineIndex);
    // Snapped once per line, so glyphs without a vertical offset share exactly the same baseline.
    const float baseline = snapToPixel(start.y - layout.Baseline());
    for (std::size_t i = line.firstGlyph; i < line.endGlyph; ++i) {
        const TextLayout::PositionedGlyph& positioned = layout.Glyphs()[i];
        if (!positioned.glyph.font) continue;
        const GlyphCache::Image& bitmap = GlyphCache::Find(positioned.glyph, fontPixels);
        if (!bitmap.page) continue;

        engine::Color color = Color;
        // A colour from a tag replaces the element's colour, but is still multiplied by its alpha,
        // so fading the element also fades tagged text.
        if (positioned.color)
            color = engine::Color(glm::vec4(*positioned.color) * glm::vec4(1, 1, 1, Color.a));
        const glm::vec2 origin(snapToPixel(start.x + positioned.x + positioned.offset.x),
                               baseline + snapToPixel(positioned.offset.y));
        const glm::vec2 min = origin + bitmap.lowerLeft * unitsPerPixel;
        const glm::vec2 max = min + bitmap.size * unitsPerPixel;
        const int texture = mesh.AddTexture(bitmap.page);
        mesh.AddQuad({min, max}, {bitmap.uvMin, bitmap.uvMax}, bitmap.TintFor(color), texture);
    }
}

REGISTER_COMPONENT(Text)

}  // namespace engine
