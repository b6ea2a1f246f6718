#include "engine/text/Font.h"

#include <ft2build.h>

#include <map>

#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"
#include "engine/resources/Resources.h"
#include FT_FREETYPE_H
#include FT_ADVANCES_H

namespace engine {
namespace {

FT_Face OpenFace(std::string_view name) {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    std::string file = Resources::File("Fonts/" + std::string(name), {".ttf", ".otf", ".ttc"});
    FT_Face face = nullptr;
    if (file.empty() || FT_New_Face(library, file.c_str(), 0, &face) != 0) return nullptr;
    return face;
}

}  // namespace

// Fonts stay loaded: there are few, and their files are read where they lie.
FontRef Font::Named(std::string_view name) {
    static std::map<std::string, FontRef, std::less<>> fonts;
    auto found = fonts.find(name);
    if (found != fonts.end()) return found->second;
    constexpr std::string_view usual = "NotoSansCJK";
    FontRef others = name == usual ? nullptr : Usual();
    FT_Face face = OpenFace(name);
    if (!face) LogError("There is no font " + std::string(name));
    FontRef font = face || !others ? FontRef(new Font(face, others)) : others;
    return fonts.emplace(name, font).first->second;
}

Font::Font(FT_FaceRec_* face, FontRef others) : face(face), others(std::move(others)) {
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
    if (number == 0 && others) {
        glyph = others->Find(letter);
    } else if (face) {
        FT_Fixed advance = 0;
        FT_Get_Advance(face, number, FT_LOAD_NO_SCALE, &advance);
        glyph.advance = static_cast<float>(advance) / face->units_per_EM;
    }
    return glyphs.emplace(letter, glyph).first->second;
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
