#pragma once
#include "engine/text/TextLayout.h"
#include "engine/ui/Alignment.h"
#include "engine/ui/Graphic.h"

namespace engine {

// Displays text in its rectangle. By default, text wraps at the width of the rectangle, lines that exceed its
// height are omitted, colour tags (<color=#RRGGBB>…</color>) are applied, and touches are ignored.
class Text : public Graphic {
public:
    Text() { Touchable = false; }

    const std::string& GetText() const { return Content; }
    void SetText(std::string text);
    float GetSize() const { return Size; }
    void SetSize(float size);  // font size in reference pixels
    const FontRef& GetFont() const { return Font; }
    void SetFont(FontRef font);
    // If enabled, reduces the font size until the text fits the rectangle, but not below minSize. If the
    // rectangle is too low for two lines of the full size, the text only wraps if it is too wide at minSize.
    void SetBestFit(bool value, float minSize = 10);
    void SetAlign(Alignment align);
    void SetLineSpacing(float factor);
    void SetWraps(bool value);      // if false, only line breaks in the text start a new line
    void SetTruncates(bool value);  // if false, excess lines are displayed outside the rectangle
    void SetRichText(bool value);

    float PreferredWidth() const;   // width of the text without wrapping
    float PreferredHeight() const;  // height of the text, wrapped at the rectangle's current width
    LayoutSize RequestedSize(int axis) const override;
    bool Fits() const;  // true if all lines are visible and no word is broken across lines
    void OnFieldsChanged() override { MarkChanged(); }
    bool SnapsToPixels() const override { return true; }

    // Returns the lines and glyph positions of the displayed text.
    TextLayout Layout() const;
    glm::vec2 LineStart(const TextLayout& layout, std::size_t line) const;  // upper left corner of the line

protected:
    void Build(UiMesh& mesh) const override;
    bool IsOutdated() const override;

private:
    void MarkChanged();
    TextStyle Style() const;
    std::size_t VisibleLineCount(const TextLayout& layout) const;
    void AddLine(UiMesh& mesh, const TextLayout& layout, std::size_t lineIndex) const;

    std::string Content;
    FontRef Font;  // null: the default font
    float Size = 24;
    bool BestFit = false;
    float MinSize = 10;
    Alignment Align = Alignment::TopLeft;
    float LineSpacing = 0.83f;
    bool Wraps = true, Truncates = true, RichText = true;
    bool Capitals = false;  // if true, SetText converts the text to upper case

    // Preferred sizes, cached because layouts query them repeatedly.
    struct PreferredSize {
        float width = -1, height = -1;
        float wrapWidth = -1;  // the available width for which `height` was calculated
    };
    mutable PreferredSize preferredSize;
    mutable float meshScale = 0;  // the canvas's scale factor when the mesh was built

    BOOST_DESCRIBE_CLASS(Text, (Graphic), (), (),
                         (Content, Font, Size, BestFit, MinSize, Align, LineSpacing, Wraps, Truncates,
                          RichText, Capitals))
};

}  // namespace engine
