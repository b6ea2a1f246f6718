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
constexpr std::string_view defaultName = fallbacks[0];
Font::CjkRegion cjkRegion = Font::CjkRegion::Japan;

std::map<std::string, std::shared_ptr<Font>, std::less<>>& Fonts() {
    static std::map<std::string, std::shared_ptr<Font>, std::less<>> fonts;
    return fonts;
}

FT_Face OpenFace(std::string_view name) {
    int faceIndex = name == defaultName ? static_cast<int>(cjkRegion) : 0;
    static FT_Library library = [] {
        FT_Library created = nullptr;
        FT_Init_FreeType(&created);
        return created;
    }();
    std::string file = Resources::File("Fonts/" + std::string(name), {".ttf", ".otf", ".ttc"});
    FT_Face face = nullptr;
    if (file.empty() || FT_New_Face(library, file.c_str(), faceIndex, &face) != 0) return nullptr;
    return face;
}

}  // namespace

// Fonts are never unloaded. There are only a few, and their glyphs are read from the files on demand.
std::shared_ptr<Font> Font::Load(std::string_view name) {
    auto found = Fonts().find(name);
    if (found != Fonts().end()) return found->second;
    const auto* fallback = std::ranges::find(fallbacks, name);
    const std::size_t nextFallback = fallback == std::end(fallbacks) ? 0 : fallback - fallbacks + 1;
    FT_Face face = OpenFace(name);
    if (!face) LogError("There is no font " + std::string(name));
    std::shared_ptr<Font> font =
        face || nextFallback > 0 ? std::shared_ptr<Font>(new Font(face, nextFallback)) : Load(defaultName);
    return Fonts().emplace(name, font).first->second;
}

FontRef Font::Named(std::string_view name) { return Load(name); }

// Each region has its own glyphs for many CJK characters. A change of region only affects which glyphs are
// used, so cached glyph images stay valid.
void Font::SetCjkRegion(CjkRegion region) {
    if (cjkRegion == region) return;
    cjkRegion = region;
    auto defaultFont = Fonts().find(defaultName);
    if (defaultFont == Fonts().end()) return;
    FT_Face face = OpenFace(defaultName);
    if (!face) return;
    FT_Done_Face(defaultFont->second->face);
    defaultFont->second->SetFace(face);
    for (auto& [name, font] : Fonts()) font->glyphs.clear();
}

Font::CjkRegion Font::CurrentCjkRegion() { return cjkRegion; }

Font::Font(FT_FaceRec_* face, std::size_t nextFallback) : nextFallback(nextFallback) { SetFace(face); }

const Font* Font::Next() const {
    return nextFallback < std::size(fallbacks) ? Load(fallbacks[nextFallback]).get() : nullptr;
}

void Font::SetFace(FT_FaceRec_* newFace) {
    face = newFace;
    shaper = nullptr;
    float em = face ? face->units_per_EM : 1;
    ascent = face ? face->ascender / em : 1;
    descent = face ? -face->descender / em : 0.2f;
    lineHeight = face ? face->height / em : 1.2f;
}

const Font::Glyph& Font::Find(char32_t codePoint) const {
    auto known = glyphs.find(codePoint);
    if (known != glyphs.end()) return known->second;
    unsigned number = face ? FT_Get_Char_Index(face, codePoint) : 0;
    Glyph glyph{this, number, 0};
    if (face) {
        FT_Fixed advance = 0;
        FT_Get_Advance(face, number, FT_LOAD_NO_SCALE, &advance);
        glyph.advance = static_cast<float>(advance) / face->units_per_EM;
    }
    // If no font has the character, use the default font's symbol for missing characters.
    if (const Font* next = number == 0 ? Next() : nullptr)
        if (const Glyph& other = next->Find(codePoint); other.number != 0 || nextFallback == 0) glyph = other;
    return glyphs.emplace(codePoint, glyph).first->second;
}

bool Font::Has(char32_t codePoint) const { return face && FT_Get_Char_Index(face, codePoint) != 0; }

const Font* Font::FallbackFor(std::u32string_view codePoints) const {
    auto hasGlyph = [](const Font& font, char32_t c) {
        return font.Has(c) ||
               u_hasBinaryProperty(static_cast<UChar32>(c), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
    };
    for (const Font* font = this; font; font = font->Next())
        if (std::ranges::all_of(codePoints, [&](char32_t c) { return hasGlyph(*font, c); })) return font;
    return Find(codePoints[0]).font;
}

hb_font_t* Font::Shaper() const {
    if (!shaper) {
        hb_face_t* fontFace = face ? hb_ft_face_create_referenced(face) : hb_face_get_empty();
        shaper = {hb_font_create(fontFace), hb_font_destroy};
        hb_face_destroy(fontFace);
    }
    return shaper.get();
}

float Font::Kerning(const Glyph& left, const Glyph& right) const {
    if (!face || left.font != this || right.font != this || !FT_HAS_KERNING(face)) return 0;
    FT_Vector distance{0, 0};
    FT_Get_Kerning(face, left.number, right.number, FT_KERNING_UNSCALED, &distance);
    return static_cast<float>(distance.x) / face->units_per_EM;
}

void FieldTraits<FontRef>::Read(const ContentNode& from, FontRef& field, PrefabReader&) {
    if (Resources::File("Fonts/" + from.Text(), {".ttf", ".otf", ".ttc"}).empty())
        from.FailExpecting("the name of a font");
    field = Font::Named(from.Text());
}

}  // namespace engine
