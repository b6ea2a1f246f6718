#include "engine/text/Font.h"

#include <ft2build.h>
#include <hb-ft.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <map>

#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"
#include "engine/resources/Resources.h"
#include FT_FREETYPE_H
#include FT_ADVANCES_H

namespace engine {
namespace {

// Fallback fonts, in the order they are searched for characters that a font lacks.
constexpr std::string_view fallbacks[] = {
    "NotoSansCJK",        "NotoSans",        "NotoSansHebrew",   "NotoSansArabic",    "NotoSansThai",
    "NotoSansDevanagari", "NotoSansBengali", "NotoSansGurmukhi", "NotoSansGujarati",  "NotoSansOriya",
    "NotoSansTamil",      "NotoSansTelugu",  "NotoSansKannada",  "NotoSansMalayalam", "NotoSansSinhala",
    "NotoSansLao",        "NotoSansKhmer",   "NotoSansMyanmar",  "NotoSansGeorgian",  "NotoSansArmenian",
    "NotoSansEthiopic",   "NotoColorEmoji",  "NotoSansSymbols2", "NotoSansMath",
};
constexpr std::string_view defaultName = fallbacks[0], defaultBoldName = "NotoSansCJKBold";
Font::CjkRegion cjkRegion = Font::CjkRegion::Japan;

std::map<std::string, std::shared_ptr<Font>, std::less<>>& Fonts() {
    static std::map<std::string, std::shared_ptr<Font>, std::less<>> fonts;
    return fonts;
}

// Returns the path of a font file, or an empty string if there is none with this name.
std::string FontFile(std::string_view name) {
    return Resources::FindFile("Fonts/" + std::string(name), {".ttf", ".otf", ".ttc"});
}

// Returns null if the file is missing or invalid.
FT_Face OpenFace(std::string_view name) {
    static FT_Library library = [] {
        FT_Library created = nullptr;
        FT_Init_FreeType(&created);
        return created;
    }();

    const std::string file = FontFile(name);
    if (file.empty()) return nullptr;
    const bool hasRegions = name == defaultName || name == defaultBoldName;
    const int faceIndex = hasRegions ? static_cast<int>(cjkRegion) : 0;
    FT_Face face = nullptr;
    const bool isOpen = FT_New_Face(library, file.c_str(), faceIndex, &face) == 0;
    return isOpen ? face : nullptr;
}

// Returns the advance width of a glyph as a fraction of the font size.
float AdvanceOf(FT_Face face, unsigned glyphIndex) {
    FT_Fixed advance = 0;
    FT_Get_Advance(face, glyphIndex, FT_LOAD_NO_SCALE, &advance);
    return static_cast<float>(advance) / face->units_per_EM;
}

// Returns the width of two adjacent letters in font units.
int WidthOfPair(char32_t left, char32_t right, hb_font_t* font, bool isKerned) {
    const std::uint32_t letters[] = {left, right};
    const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(hb_buffer_create(),
                                                                            hb_buffer_destroy);
    hb_buffer_add_utf32(buffer.get(), letters, 2, 0, 2);
    hb_buffer_guess_segment_properties(buffer.get());
    const hb_feature_t kerning{.tag = HB_TAG('k', 'e', 'r', 'n'),
                               .value = isKerned,
                               .start = HB_FEATURE_GLOBAL_START,
                               .end = HB_FEATURE_GLOBAL_END};
    hb_shape(font, buffer.get(), &kerning, 1);

    unsigned glyphCount = 0;
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer.get(), &glyphCount);
    int width = 0;
    for (unsigned i = 0; i < glyphCount; ++i) width += positions[i].x_advance;
    return width;
}

// Returns true for code points that are invisible if the font has no glyph for them, such as joiners.
bool IsIgnorable(char32_t c) {
    return u_hasBinaryProperty(static_cast<UChar32>(c), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

}  // namespace

// Fonts are never unloaded. There are only a few, and their glyphs are read from the files on demand.
std::shared_ptr<Font> Font::Load(std::string_view name) {
    auto loaded = Fonts().find(name);
    if (loaded != Fonts().end()) return loaded->second;

    FT_Face face = OpenFace(name);
    if (!face) LogError("There is no font " + std::string(name));

    const auto* fallback = std::ranges::find(fallbacks, name);
    const bool isFallback = fallback != std::end(fallbacks);
    std::shared_ptr<Font> font;
    if (face || isFallback) {
        // A fallback font whose file is missing is kept without glyphs, because it leads to the next one.
        const std::size_t nextFallback = isFallback ? fallback - fallbacks + 1 : 0;
        font.reset(new Font(face, nextFallback));
    } else {
        font = Load(defaultName);
    }
    return Fonts().emplace(name, font).first->second;
}

FontRef Font::Named(std::string_view name) { return Load(name); }

// Each region has its own glyphs for many CJK characters. A change of region only affects which glyphs are
// used, so cached glyph images stay valid.
void Font::SetCjkRegion(CjkRegion region) {
    if (cjkRegion == region) return;
    cjkRegion = region;

    for (const std::string_view name : {defaultName, defaultBoldName}) {
        auto font = Fonts().find(name);
        if (font == Fonts().end()) continue;  // not loaded yet
        FT_Face face = OpenFace(name);
        if (!face) continue;
        FT_Done_Face(font->second->face);
        font->second->SetFace(face);
    }
    for (auto& [name, font] : Fonts()) font->glyphs.clear();
}

Font::CjkRegion Font::CurrentCjkRegion() { return cjkRegion; }

Font::Font(FT_FaceRec_* face, std::size_t nextFallback) : nextFallback(nextFallback) { SetFace(face); }

const Font* Font::NextFallback() const {
    // Bold fonts first use the bold version of the default font.
    const bool isBold = face && (face->style_flags & FT_STYLE_FLAG_BOLD);
    if (isBold && this != DefaultBold().get()) return DefaultBold().get();

    return nextFallback < std::size(fallbacks) ? Load(fallbacks[nextFallback]).get() : nullptr;
}

void Font::SetFace(FT_FaceRec_* newFace) {
    face = newFace;
    shapingFont = nullptr;
    kerning.clear();
    if (!face) {
        // Typical metrics, so text has a sensible size even if the font's file is missing.
        ascent = 1;
        descent = 0.2f;
        lineHeight = 1.2f;
        return;
    }
    const float em = face->units_per_EM;
    ascent = face->ascender / em;
    descent = -face->descender / em;
    lineHeight = face->height / em;
}

const Font::Glyph& Font::Find(char32_t codePoint) const {
    auto cached = glyphs.find(codePoint);
    if (cached != glyphs.end()) return cached->second;

    Glyph glyph{.font = this};
    if (face) {
        glyph.index = FT_Get_Char_Index(face, codePoint);
        glyph.advance = AdvanceOf(face, glyph.index);
    }

    const bool isMissing = glyph.index == 0;
    const Font* next = isMissing ? NextFallback() : nullptr;
    if (next) {
        // If no font has the character, use the default font's symbol for missing characters.
        const Glyph& fallbackGlyph = next->Find(codePoint);
        const bool isNextDefault = nextFallback == 0;
        if (fallbackGlyph.index != 0 || isNextDefault) glyph = fallbackGlyph;
    }
    return glyphs.emplace(codePoint, glyph).first->second;
}

// FreeType can't read the kerning of all fonts, so HarfBuzz measures each pair once.
float Font::Kerning(char32_t left, char32_t right) const {
    // Chinese and Japanese characters all have the same width.
    constexpr char32_t firstCjkCharacter = 0x2e80;
    if (!face || left >= firstCjkCharacter || right >= firstCjkCharacter) return 0;

    const auto [cached, isNew] = kerning.try_emplace(std::uint64_t{left} << 32 | right);
    if (isNew) {
        const int kernedWidth = WidthOfPair(left, right, ShapingFont(), true);
        const int plainWidth = WidthOfPair(left, right, ShapingFont(), false);
        cached->second = static_cast<float>(kernedWidth - plainWidth) / face->units_per_EM;
    }
    return cached->second;
}

bool Font::Has(char32_t codePoint) const { return face && FT_Get_Char_Index(face, codePoint) != 0; }

const Font* Font::FallbackFor(std::u32string_view codePoints) const {
    for (const Font* font = this; font; font = font->NextFallback()) {
        auto canDisplay = [font](char32_t c) { return font->Has(c) || IsIgnorable(c); };
        if (std::ranges::all_of(codePoints, canDisplay)) return font;
    }
    return Find(codePoints[0]).font;
}

hb_font_t* Font::ShapingFont() const {
    if (!shapingFont) {
        hb_face_t* fontFace = face ? hb_ft_face_create_referenced(face) : hb_face_get_empty();
        shapingFont = {hb_font_create(fontFace), hb_font_destroy};
        hb_face_destroy(fontFace);
    }
    return shapingFont.get();
}

void FieldTraits<FontRef>::Read(const ContentNode& from, FontRef& field, ReferenceResolver&) {
    if (FontFile(from.Text()).empty()) from.FailExpecting("the name of a font");
    field = Font::Named(from.Text());
}

}  // namespace engine
