#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

class ContentNode;
class Font;
class ReferenceResolver;
template <class T>
struct FieldTraits;

using FontRef = std::shared_ptr<const Font>;

// A font from the content file "Fonts/NAME". Characters that the font lacks are taken from the default font,
// which covers all languages of the game, or from fallback fonts, which cover text typed by players in other
// languages. All metrics are fractions of the font size.
class Font {
public:
    // Returns the font with this name. If there is none, logs an error and returns the default font.
    static FontRef Named(std::string_view name);
    static FontRef Default() { return Named("NotoSansCJK"); }
    static FontRef DefaultBold() { return Named("NotoSansCJKBold"); }

    // Many code points have different glyphs in Chinese and Japanese. The default fonts' files contain a
    // face for each region; the enumerators are the indices of these faces. Changing the region only affects
    // text that is laid out afterwards.
    enum class CjkRegion { Japan = 0, China = 2, Taiwan = 3, HongKong = 4 };
    static void SetCjkRegion(CjkRegion region);
    static CjkRegion CurrentCjkRegion();

    struct Glyph {
        const Font* font = nullptr;
        unsigned index = 0;  // glyph index in the font file
        float advance = 0;
    };
    const Glyph& Find(char32_t codePoint) const;
    // Returns how far two adjacent letters of this font are moved apart. Usually negative, so that pairs such
    // as "To" or "L'" have no gap.
    float Kerning(char32_t left, char32_t right) const;

    // Returns true if the font's glyphs can simply be placed next to each other. Fallback fonts need text
    // shaping instead (see Shape.h).
    bool AllowsSimpleLayout() const { return nextFallback <= 1; }
    // Returns true if this is Noto Sans. If any character of a word requires this font, the whole word is
    // displayed in it, so that all letters match.
    bool IsWordFallback() const { return nextFallback == 2; }
    bool Has(char32_t codePoint) const;
    // Returns the first font that has all of these code points: this one or one of its fallbacks. If there is
    // none, returns the font used for the first code point.
    const Font* FallbackFor(std::u32string_view codePoints) const;
    hb_font_t* ShapingFont() const;  // this font in the form needed for text shaping with HarfBuzz

    float Ascent() const { return ascent; }
    float Descent() const { return descent; }        // distance below the baseline, positive
    float LineHeight() const { return lineHeight; }  // from baseline to baseline

    FT_FaceRec_* Face() const { return face; }

private:
    static std::shared_ptr<Font> Load(std::string_view name);
    Font(FT_FaceRec_* face, std::size_t nextFallback);
    void SetFace(FT_FaceRec_* face);
    const Font* NextFallback() const;  // null after the last fallback font

    FT_FaceRec_* face = nullptr;
    // Index in `fallbacks` (see Font.cpp) of the next font to search for characters that this font lacks: 0
    // for ordinary fonts, 1 for the default font, 2 for Noto Sans.
    std::size_t nextFallback;
    float ascent, descent, lineHeight;
    mutable std::shared_ptr<hb_font_t> shapingFont;
    mutable std::unordered_map<char32_t, Glyph> glyphs;
    mutable std::unordered_map<std::uint64_t, float> kerning;  // the key contains both code points
};

// Reads a font field from a content file, where the font is specified by its name (see Font::Named).
template <>
struct FieldTraits<FontRef> {
    static void Read(const ContentNode& from, FontRef& field, ReferenceResolver& resolver);
};

}  // namespace engine
