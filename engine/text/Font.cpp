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

constexpr std::string_view usualName = "NotoSansCJK";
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
    std::shared_ptr<Font> others = name == usualName ? nullptr : Load(usualName);
    FT_Face face = OpenFace(name);
    if (!face) LogError("There is no font " + std::string(name));
    std::shared_ptr<Font> font = face || !others ? std::shared_ptr<Font>(new Font(face, others)) : others;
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

Font::Font(FT_FaceRec_* face, FontRef others) : others(std::move(others)) { SetFace(face); }

void Font::SetFace(FT_FaceRec_* changed) {
    face = changed;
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
