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

// Who is asked for letters that a font doesn't have, one after the other.
constexpr std::string_view row[] = {
    "NotoSansCJK",        "NotoSans",        "NotoSansHebrew",   "NotoSansArabic",    "NotoSansThai",
    "NotoSansDevanagari", "NotoSansBengali", "NotoSansGurmukhi", "NotoSansGujarati",  "NotoSansOriya",
    "NotoSansTamil",      "NotoSansTelugu",  "NotoSansKannada",  "NotoSansMalayalam", "NotoSansSinhala",
    "NotoSansLao",        "NotoSansKhmer",   "NotoSansMyanmar",  "NotoSansGeorgian",  "NotoSansArmenian",
    "NotoSansEthiopic",   "NotoColorEmoji",  "NotoSansSymbols2", "NotoSansMath",
};
constexpr std::string_view usualName = row[0];
Font::Forms usualForms = Font::Forms::Japan;

std::map<std::string, std::shared_ptr<Font>, std::less<>>& Fonts() {
    static std::map<std::string, std::shared_ptr<Font>, std::less<>> fonts;
    return fonts;
}

FT_Face OpenFace(std::string_view name) {
    int number = name == usualName ? static_cast<int>(usualForms) : 0;
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    std::string file = Resources::File("Fonts/" + std::string(name), {".ttf", ".otf", ".ttc"});
    FT_Face face = nullptr;
    if (file.empty() || FT_New_Face(library, file.c_str(), number, &face) != 0) return nullptr;
    return face;
}

}  // namespace

// Fonts stay loaded: there are few, and their files are read where they lie.
std::shared_ptr<Font> Font::Load(std::string_view name) {
    auto found = Fonts().find(name);
    if (found != Fonts().end()) return found->second;
    const auto* asked = std::ranges::find(row, name);
    const std::size_t place = asked == std::end(row) ? 0 : asked - row + 1;
    FT_Face face = OpenFace(name);
    if (!face) LogError("There is no font " + std::string(name));
    std::shared_ptr<Font> font =
        face || place > 0 ? std::shared_ptr<Font>(new Font(face, place)) : Load(usualName);
    return Fonts().emplace(name, font).first->second;
}

FontRef Font::Named(std::string_view name) { return Load(name); }

// All faces of the file share their glyphs, under the same numbers; they differ in which glyph a letter gets.
// So texts that are laid out, and pictures of letters, stay right.
void Font::SetForms(Forms forms) {
    if (usualForms == forms) return;
    usualForms = forms;
    auto usual = Fonts().find(usualName);
    if (usual == Fonts().end()) return;
    FT_Face face = OpenFace(usualName);
    if (!face) return;
    FT_Done_Face(usual->second->face);
    usual->second->SetFace(face);
    for (auto& [name, font] : Fonts()) font->glyphs.clear();
}

Font::Forms Font::CurrentForms() { return usualForms; }

Font::Font(FT_FaceRec_* face, std::size_t place) : place(place) { SetFace(face); }

const Font* Font::Next() const { return place < std::size(row) ? Load(row[place]).get() : nullptr; }

void Font::SetFace(FT_FaceRec_* changed) {
    face = changed;
    shaper = nullptr;
    float em = face ? face->units_per_EM : 1;
    ascent = face ? face->ascender / em : 1;
    descent = face ? -face->descender / em : 0.2f;
    lineHeight = face ? face->height / em : 1.2f;
}

const Font::Glyph& Font::Find(char32_t letter) const {
    auto known = glyphs.find(letter);
    if (known != glyphs.end()) return known->second;
    unsigned number = face ? FT_Get_Char_Index(face, letter) : 0;
    Glyph glyph{this, number, 0};
    if (face) {
        FT_Fixed advance = 0;
        FT_Get_Advance(face, number, FT_LOAD_NO_SCALE, &advance);
        glyph.advance = static_cast<float>(advance) / face->units_per_EM;
    }
    // What nobody has looks as the usual font shows it.
    if (const Font* next = number == 0 ? Next() : nullptr)
        if (const Glyph& other = next->Find(letter); other.number != 0 || place == 0) glyph = other;
    return glyphs.emplace(letter, glyph).first->second;
}

bool Font::Has(char32_t letter) const { return face && FT_Get_Char_Index(face, letter) != 0; }

const Font* Font::FirstWith(std::u32string_view letters) const {
    auto isThere = [](const Font& font, char32_t c) {
        return font.Has(c) ||
               u_hasBinaryProperty(static_cast<UChar32>(c), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
    };
    for (const Font* font = this; font; font = font->Next())
        if (std::ranges::all_of(letters, [&](char32_t c) { return isThere(*font, c); })) return font;
    return Find(letters[0]).font;
}

hb_font_t* Font::Shaper() const {
    if (!shaper) {
        hb_face_t* letters = face ? hb_ft_face_create_referenced(face) : hb_face_get_empty();
        shaper = {hb_font_create(letters), hb_font_destroy};
        hb_face_destroy(letters);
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
        from.Fail("the name of a font");
    field = Font::Named(from.Text());
}

}  // namespace engine
