#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

class ContentNode;
class Font;
class PrefabReader;
template <class T>
struct FieldTraits;

using FontRef = std::shared_ptr<const Font>;

// The letters of one typeface, from the content file "Fonts/NAME". Letters that it doesn't have come from the
// usual font, which has those of all languages of the game, or else from fonts for what players write. All
// measures are shares of the letter size.
class Font {
public:
    static FontRef Named(std::string_view name);  // logged, and the usual font, when there is none
    static FontRef Usual() { return Named("NotoSansCJK"); }

    // Chinese and Japanese write many of the same letters in forms of their own: each has its face in the
    // usual font's file, by these numbers. A change counts for texts that are drawn anew from then on.
    enum class Forms { Japan = 0, China = 2, Taiwan = 3, HongKong = 4 };
    static void SetForms(Forms forms);
    static Forms CurrentForms();

    struct Glyph {
        const Font* font = nullptr;
        unsigned number = 0;
        float advance = 0;
    };
    const Glyph& Find(char32_t letter) const;
    float Kerning(const Glyph& left, const Glyph& right) const;

    // For Shape: letters of fonts that aren't of the game can't just be put one after the other.
    bool IsOfTheGame() const { return place <= 1; }
    bool BringsWholeWords() const { return place == 2; }  // who needs one of its letters takes all from it
    bool Has(char32_t letter) const;
    const Font* FirstWith(std::u32string_view letters) const;  // from this one on, with all of them
    hb_font_t* Shaper() const;

    float Ascent() const { return ascent; }
    float Descent() const { return descent; }        // below the line, positive
    float LineHeight() const { return lineHeight; }  // from line to line

    FT_FaceRec_* Face() const { return face; }

private:
    static std::shared_ptr<Font> Load(std::string_view name);
    Font(FT_FaceRec_* face, std::size_t place);
    void SetFace(FT_FaceRec_* face);
    const Font* Next() const;  // for letters that this one doesn't have

    FT_FaceRec_* face = nullptr;
    std::size_t place;  // in the row of those that are asked: 1 is the usual one, 0 are all before it
    float ascent, descent, lineHeight;
    mutable std::shared_ptr<hb_font_t> shaper;
    mutable std::unordered_map<char32_t, Glyph> glyphs;
};

// Content names a font as Named does.
template <>
struct FieldTraits<FontRef> {
    static void Read(const ContentNode& from, FontRef& field, PrefabReader& reader);
};

}  // namespace engine
