#pragma once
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
    // Makes the letters as large as the rectangle allows, between these sizes.
    void SetBestFit(bool value, float min = 10, float max = 40);
    void SetAlign(Alignment align);
    void SetLineSpacing(float share);
    void SetWraps(bool value);      // or one long line
    void SetTruncates(bool value);  // or goes on below the rectangle
    void SetReadsTags(bool value);

private:
    void Changed();

    std::string Content;
    float Size = 24;
    bool BestFit = false;
    float MinSize = 10, MaxSize = 40;
    Alignment Align = Alignment::TopLeft;
    float LineSpacing = 0.83f;
    bool Wraps = true, Truncates = true, ReadsTags = true;

    BOOST_DESCRIBE_CLASS(Text, (Graphic), (), (),
                         (Content, Size, BestFit, MinSize, MaxSize, Align, LineSpacing, Wraps, Truncates,
                          ReadsTags))
};

}  // namespace engine
