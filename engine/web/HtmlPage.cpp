#include "engine/web/HtmlPage.h"

#include <litehtml/litehtml.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <glm/common.hpp>
#include <set>
#include <span>

#include "engine/text/GlyphCache.h"
#include "engine/text/LineBreaks.h"
#include "engine/text/TextLayout.h"
#include "engine/web/PageElement.h"
#include "engine/web/PageLengths.h"
#include "engine/web/PageLimits.h"
#include "engine/web/PlainStyle.h"
#include "engine/web/RoundBox.h"
#include "engine/web/WebAddress.h"

namespace engine {
namespace {

struct PageFont {
    FontRef font;
    int size;
    int boldness = 0;  // so many pixels thicker, where there are no bold letters
    bool isSlanted = false;
    unsigned lines = 0;  // below the letters, or through them
};

// By the family that a page names; all others are the usual one.
PageFont FontOf(std::string_view families, int size, bool isBold) {
    if (families.find("Open Sans Condensed") != families.npos)
        return {Font::Named(isBold ? "OpenSansCondBold" : "OpenSansCondLight"), size};
    return {Font::Usual(), size, isBold ? std::max(1, size / 14) : 0};
}

// Where the letters of a word stand, from its left end. Answers how wide it is.
template <class Place>
float ForLetters(const PageFont& font, const char* text, Place place) {
    const float size = static_cast<float>(font.size);
    const TextLayout word(text, {.font = font.font, .size = size, .readsTags = false});
    float width = 0, wider = 0;
    for (const TextLayout::Letter& letter : word.Letters()) {
        if (!letter.glyph.font) continue;
        const glm::vec2 at(letter.x + wider, 0);
        place(letter.glyph, at + letter.shift);
        if (letter.glyph.font->IsOfTheGame()) wider += font.boldness / 2.0f;
        width = std::max(width, letter.x + letter.glyph.advance * size + wider);
    }
    return width;
}

Color ColorOf(const litehtml::web_color& color) {
    return Color(glm::vec4(color.red, color.green, color.blue, color.alpha) / 255.0f);
}

// Corners that don't fit beside each other are smaller: "border-radius: 999px" makes the ends round.
RoundBox BoxOf(const litehtml::position& place, const litehtml::border_radiuses& radius) {
    RoundBox box{
        {place.left(), place.top()},
        {place.right(), place.bottom()},
        {glm::vec2(radius.top_left_x, radius.top_left_y), glm::vec2(radius.top_right_x, radius.top_right_y),
         glm::vec2(radius.bottom_right_x, radius.bottom_right_y),
         glm::vec2(radius.bottom_left_x, radius.bottom_left_y)}};
    const glm::vec2 size = box.max - box.min;
    float share = 1;
    for (int i = 0; i < 4; ++i) {
        const glm::vec2 both = box.radii[i] + box.radii[(i + 1) % 4];
        share = i % 2 == 0 ? std::min(share, size.x / std::max(both.x, 1.0f))
                           : std::min(share, size.y / std::max(both.y, 1.0f));
    }
    for (glm::vec2& corner : box.radii) corner *= share;
    return box;
}

// The text in Game.call('TEXT'), when the script is nothing else.
std::string MessageOf(std::string_view script) {
    for (std::string_view end : {";", " "})
        while (script.ends_with(end)) script.remove_suffix(1);
    constexpr std::string_view begin = "Game.call(";
    if (!script.starts_with(begin) || script.size() < begin.size() + 3) return "";
    script.remove_prefix(begin.size());
    char quote = script.front();
    if ((quote != '\'' && quote != '"') || !script.ends_with(std::string{quote, ')'})) return "";
    script = script.substr(1, script.size() - 3);
    return script.find_first_of("'\"\\") == script.npos ? std::string(script) : "";
}

}  // namespace

struct HtmlPage::Container final : litehtml::document_container {
    Container(std::string address, Files& files, int width, float scale)
        : address(std::move(address)), files(files), width(width), scale(scale) {}

    std::string address;
    Files& files;
    int width;
    float scale;
    bool hasStyles = true;
    std::set<std::string> pictures;  // many elements may share one
    int importCount = 0;             // a style sheet may import itself
    std::size_t importedSize = 0;    // of all style sheets together
    bool isStyleEndless = false;
    PageLimits limits;
    UiMesh* mesh = nullptr;  // while the page is drawn
    litehtml::position rows;
    litehtml::context context;
    litehtml::document::ptr document;  // behind all else, so that it ends first: it gives its fonts back

    bool HasTooMuch() const {
        return pictures.size() > PageLimits::MaxPictures || importCount > PageLimits::MaxImports ||
               isStyleEndless;
    }

    std::string FullAddress(const char* file, const char* base = nullptr) const {
        return ResolveAddress(base && *base ? base : address, file ? file : "");
    }

    // Fonts and texts.

    litehtml::uint_ptr create_font(const char* families, int size, int weight, litehtml::font_style style,
                                   unsigned lines, litehtml::font_metrics* metrics) override {
        size = std::clamp(size, 1, PageLimits::MaxFontSize);
        auto* font = new PageFont(FontOf(families, size, weight >= 600));
        font->isSlanted = style == litehtml::fontStyleItalic;
        font->lines = lines;
        if (metrics) {
            metrics->ascent = static_cast<int>(std::ceil(font->font->Ascent() * size));
            metrics->descent = static_cast<int>(std::ceil(font->font->Descent() * size));
            metrics->height = metrics->ascent + metrics->descent;
            metrics->x_height = size / 2;
        }
        return reinterpret_cast<litehtml::uint_ptr>(font);
    }
    void delete_font(litehtml::uint_ptr font) override { delete reinterpret_cast<PageFont*>(font); }
    int text_width(const char* text, litehtml::uint_ptr font) override {
        float width = ForLetters(*reinterpret_cast<PageFont*>(font), text, [](auto&&...) {});
        return static_cast<int>(std::ceil(width - 0.01f));
    }

    void draw_text(litehtml::uint_ptr, const char* text, litehtml::uint_ptr handle, litehtml::web_color color,
                   const litehtml::position& place) override {
        const PageFont& font = *reinterpret_cast<PageFont*>(handle);
        // The number of a list's line is given the height of the whole line.
        const float descent = std::ceil(font.font->Descent() * font.size),
                    height = descent + std::ceil(font.font->Ascent() * font.size);
        const float baseline = place.bottom() - descent - std::floor((place.height - height) / 2);
        ForLetters(font, text, [&](const Font::Glyph& glyph, glm::vec2 at) {
            const GlyphCache::Picture& picture = GlyphCache::Find(glyph, font.size);
            if (!picture.page) return;
            // Letters are measured upwards from their line.
            glm::vec2 low(place.left() + std::round(at.x) + picture.min.x,
                          baseline - std::round(at.y) - picture.min.y);
            const std::size_t first = mesh->vertices.size();
            for (int i = 0; i <= font.boldness; ++i, ++low.x)
                mesh->AddQuad({low, low + glm::vec2(picture.size.x, -picture.size.y)},
                              {picture.uvMin, picture.uvMax}, picture.In(ColorOf(color)),
                              mesh->AddTexture(picture.page));
            if (font.isSlanted)
                for (UiVertex& corner : std::span(mesh->vertices).subspan(first))
                    corner.position.x += (baseline - corner.position.y) / 5;
        });
        auto drawLine = [&](float y) {
            const glm::vec2 from(place.left(), std::round(baseline + y * font.size));
            const glm::vec2 to(place.right(), from.y + std::max(1.0f, std::round(font.size / 16.0f)));
            RoundBox{from, to}.Fill(*mesh, ColorOf(color));
        };
        if (font.lines & litehtml::font_decoration_underline) drawLine(0.1f);
        if (font.lines & litehtml::font_decoration_linethrough) drawLine(-0.3f);
    }

    void split_text(const char* text, const std::function<void(const char*)>& onWord,
                    const std::function<void(const char*)>& onSpace) override {
        // Old style sheets begin so, to hide from even older browsers.
        const char* begin = text + std::strspn(text, " \t\r\n");
        if (std::string_view(begin).starts_with("<!--")) text = begin + 4;
        std::string word;
        char32_t before = 0;
        auto endWord = [&] {
            if (!word.empty()) onWord(word.c_str());
            word.clear();
        };
        while (*text) {
            int length = 1;
            while ((text[length] & 0xc0) == 0x80) ++length;
            std::string letter(text, length);
            text += length;
            char32_t code = LettersOf(letter)[0];
            if (code <= ' ') {
                endWord();
                onSpace(letter.c_str());
            } else {
                if (!word.empty() && MayBreakBetween(before, code)) endWord();
                word += letter;
            }
            before = code;
        }
        endWord();
    }
    void transform_text(std::string&, litehtml::text_transform) override {}

    // Elements and files.

    litehtml::element::ptr create_element(const char* tag, const litehtml::string_map&,
                                          const litehtml::document::ptr& page) override {
        return MakePageElement(tag, page, limits);
    }
    void load_image(const char* file, const char* base, bool) override {
        pictures.insert(FullAddress(file, base));
    }
    void get_image_size(const char* file, const char* base, litehtml::size& size) override {
        const glm::vec2 known(files.PictureSize(FullAddress(file, base)));
        size.width = static_cast<int>(known.x * linesOfPixel * scale);
        size.height = static_cast<int>(known.y * linesOfPixel * scale);
    }
    void import_css(std::string& text, const std::string& file, std::string& base) override {
        if (++importCount > PageLimits::MaxImports) return text.clear();
        std::string place = FullAddress(file.c_str(), base.c_str());
        if (const std::string* style = files.StyleSheet(place))
            text = *style;
        else
            hasStyles = false;
        importedSize += text.size();
        if (importedSize > PageLimits::MaxStyleSize || PageLimits::IsEndlessStyle(text)) {
            isStyleEndless = true;
            text.clear();
        }
        base = place;
    }

    // Boxes.

    // A ground that goes from one colour to others has the first: the library would make it black.
    std::string resolve_color(const std::string& name) const override {
        if (name.find("gradient(") == name.npos) return "";
        const std::size_t color = std::min(name.find('#'), name.find("rgb"));
        if (color == name.npos) return "transparent";
        const std::size_t end =
            name[color] == '#' ? name.find_first_of(" ,)", color) : name.find(')', color) + 1;
        return name.substr(color, end - color);
    }
    void draw_background(litehtml::uint_ptr, const litehtml::background_paint& ground) override {
        RoundBox box = BoxOf(ground.clip_box, ground.border_radius);
        if (ground.color.alpha > 0) box.Fill(*mesh, ColorOf(ground.color));
        if (ground.image.empty()) return;
        const glm::vec2 size(ground.image_size.width, ground.image_size.height);
        TextureRef picture = files.Picture(FullAddress(ground.image.c_str(), ground.baseurl.c_str()), size);
        if (!picture) return;
        glm::vec2 min(ground.position_x, ground.position_y), max = min + size;
        // Round only where its corner is that of the box.
        RoundBox part{glm::max(min, box.min), glm::min(max, box.max)};
        if (part.min.x >= part.max.x || part.min.y >= part.max.y) return;
        const bool left = part.min.x <= box.min.x, top = part.min.y <= box.min.y,
                   right = part.max.x >= box.max.x, bottom = part.max.y >= box.max.y;
        const bool meets[] = {left && top, right && top, right && bottom, left && bottom};
        for (int i = 0; i < 4; ++i)
            if (meets[i]) part.radii[i] = box.radii[i];
        part.Fill(*mesh, Color(), picture, {min, max});
    }
    void draw_borders(litehtml::uint_ptr, const litehtml::borders& borders, const litehtml::position& place,
                      bool) override {
        auto side = [](const litehtml::border& border) {
            const bool isShown = border.style > litehtml::border_style_hidden;
            return RoundBox::Side{isShown ? border.width : 0.0f, ColorOf(border.color)};
        };
        BoxOf(place, borders.radius)
            .Frame(*mesh, {side(borders.left), side(borders.top), side(borders.right), side(borders.bottom)});
    }

    // A little larger and lower than the library has it: in the middle of small letters.
    // The library draws those of the whole page.
    void draw_list_marker(litehtml::uint_ptr, const litehtml::list_marker& mark) override {
        if (!mark.pos.does_intersect(&rows)) return;
        const float width = static_cast<float>(mark.pos.width), size = std::round(width * 1.2f);
        const glm::vec2 from = glm::round(glm::vec2(mark.pos.x - width * 0.1f, mark.pos.y + width * 0.1f));
        RoundBox box{from, from + size};
        if (mark.marker_type != litehtml::list_style_type_square) box.radii.fill(glm::vec2(size / 2));
        const RoundBox::Side line{std::max(1.0f, scale), ColorOf(mark.color)};
        if (mark.marker_type == litehtml::list_style_type_circle)
            box.Frame(*mesh, {line, line, line, line});
        else
            box.Fill(*mesh, line.color);
    }

    // The place where it is shown.

    int pt_to_px(int points) const override { return static_cast<int>(std::lround(points * scale)); }
    int get_default_font_size() const override { return pt_to_px(24); }
    const char* get_default_font_name() const override { return "Noto Sans CJK"; }
    void get_client_rect(litehtml::position& place) const override { place = {0, 0, width, 0}; }
    void get_media_features(litehtml::media_features& media) const override {
        media.type = litehtml::media_type_screen;
        media.width = media.device_width = static_cast<int>(std::lround(width / (linesOfPixel * scale)));
        media.height = media.device_height = 0;
        media.color = 8;
        media.monochrome = media.color_index = 0;
        media.resolution = 96;
    }
    void get_language(std::string&, std::string&) const override {}

    // What pages of the game don't need: clipped boxes, a mouse.

    void set_clip(const litehtml::position&, const litehtml::border_radiuses&, bool, bool) override {}
    void del_clip() override {}
    void set_caption(const char*) override {}
    void set_base_url(const char*) override {}
    void link(const litehtml::document::ptr&, const litehtml::element::ptr&) override {}
    void on_anchor_click(const char*, const litehtml::element::ptr&) override {}
    void set_cursor(const char*) override {}
};

HtmlPage::HtmlPage(const std::string& text, std::string address, Files& files, int width, float scale)
    : container(std::make_unique<Container>(std::move(address), files, width, scale)) {
    if (PageLimits::IsEndless(text)) return;
    container->context.load_master_stylesheet(plainStyle);
    try {
        container->document =
            litehtml::document::createFromUTF8(text.c_str(), container.get(), &container->context);
    } catch (const std::length_error&) {
        return;
    }
    if (!IsRefused() && container->hasStyles) Render();
}

HtmlPage::~HtmlPage() = default;

bool HtmlPage::IsRefused() const { return !container->document || container->HasTooMuch(); }
bool HtmlPage::HasItsStyles() const { return container->hasStyles; }

void HtmlPage::LayOut() {
    container->limits = PageLimits();
    Render();
}

void HtmlPage::Render() {
    auto& document = container->document;
    try {
        document->render(container->width);
        if (document->height() <= PageLimits::MaxHeight * container->scale) return;
    } catch (const std::length_error&) {
    }
    document = nullptr;
}

int HtmlPage::Height() const { return container->document->height(); }

Color HtmlPage::Ground() const {
    auto root = container->document->root();
    if (!root || root->get_style_property("-view-ground", false)) return Color(0, 0, 0, 0);
    const litehtml::background* ground = root->get_background();
    return ground && ground->m_color.alpha == 255 ? ColorOf(ground->m_color) : Color();
}

void HtmlPage::Draw(UiMesh& mesh, int fromRow, int toRow) const {
    container->rows = {0, fromRow, container->width, toRow - fromRow};
    container->mesh = &mesh;
    container->document->draw(0, 0, 0, &container->rows);
    container->mesh = nullptr;
}

HtmlPage::Target HtmlPage::At(glm::vec2 place) const {
    int x = static_cast<int>(place.x), y = static_cast<int>(place.y);
    auto root = container->document->root();
    for (auto element = root ? root->get_element_by_point(x, y, x, y) : nullptr; element;
         element = element->parent()) {
        Target target;
        target.message = MessageOf(element->get_attr("onclick", ""));
        const char* link = element->get_attr("href", "");
        if (target.message.empty() && *link) target.link = container->FullAddress(link);
        if (!target.link.starts_with("http")) target.link.clear();
        if (target.link.empty() && target.message.empty()) continue;
        litehtml::position box = element->get_placement();
        box += element->get_paddings();
        box += element->get_borders();
        target.min = {box.left(), box.top()}, target.max = {box.right(), box.bottom()};
        return target;
    }
    return {};
}

}  // namespace engine
