#pragma once
#include "engine/text/TextLayout.h"
#include "engine/ui/Alignment.h"
#include "engine/ui/Graphic.h"

namespace engine {

// Shows words in its rectangle. By default they wrap at its width, what doesn't fit its height is left out,
// colour tags (<color=#RRGGBB>…</color>) count, and touches go through.
class Text : public Graphic {
public:
    Text() { Touchable = false; }

    const std::string& GetText() const { return Content; }
    void SetText(std::string text);
    float GetSize() const { return Size; }
    void SetSize(float size);  // height of the letters, in reference pixels
    const FontRef& GetFont() const { return Font; }
    void SetFont(FontRef font);
    // Makes the letters smaller when the rectangle needs it, from the size down to this one.
    void SetBestFit(bool value, float minSize = 10);
    void SetAlign(Alignment align);
    void SetLineSpacing(float share);
    void SetWraps(bool value);      // or one long line
    void SetTruncates(bool value);  // or goes on below the rectangle
    void SetReadsTags(bool value);

    float PreferredWidth() const;   // on one line
    float PreferredHeight() const;  // as wide as it is now
    LayoutSize SizeAlong(int axis) const override;
    bool Fits() const;  // with all its lines, and whole words
    void OnFieldsChanged() override { Changed(); }
    bool WantsWholePixels() const override { return true; }

    // Where the letters are now: lines from the top of the text, which begins at this place of the rectangle.
    TextLayout Layout() const;
    glm::vec2 LineStart(const TextLayout& layout, std::size_t line) const;  // its upper left corner

protected:
    void Build(UiMesh& mesh) const override;
    bool IsOutdated() const override;

private:
    void Changed();
    TextStyle Style() const;
    std::size_t ShownLines(const TextLayout& layout) const;

    std::string Content;
    FontRef Font;  // the usual one without it
    float Size = 24;
    bool BestFit = false;
    float MinSize = 10;
    Alignment Align = Alignment::TopLeft;
    float LineSpacing = 0.83f;
    bool Wraps = true, Truncates = true, ReadsTags = true;
    bool Capitals = false;  // whatever it is set to

    // Preferred sizes are asked for again and again while layouts settle.
    struct Measured {
        float width = -1, height = -1, heightAt = -1;
    };
    mutable Measured measured;
    mutable float builtScale = 0;  // screen pixels for a reference pixel

    BOOST_DESCRIBE_CLASS(Text, (Graphic), (), (),
                         (Content, Font, Size, BestFit, MinSize, Align, LineSpacing, Wraps, Truncates,
                          ReadsTags, Capitals))
};

}  // namespace engine
