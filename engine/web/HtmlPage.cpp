#include "engine/web/HtmlPage.h"

#include <litehtml/litehtml.h>
#include <unicode/brkiter.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <glm/common.hpp>
#include <memory>
#include <set>
#include <span>

#include "engine/text/GlyphCache.h"
#include "engine/text/LineBreaks.h"
#include "engine/text/TextLayout.h"
#include "engine/web/CssLengths.h"
#include "engine/web/PageElement.h"
#include "engine/web/PageLimits.h"
#include "engine/web/RoundedRect.h"
#include "engine/web/UserAgentStyle.h"
#include "engine/web/WebAddress.h"

namespace engine {
namespace {

struct PageFont {
    FontRef font;
    int size;
    bool isSlanted = false;
    unsigned decoration = 0;  // litehtml's flags for underline and strikethrough
};

// Returns the font for a list of CSS font families. Unknown families are replaced by the default font.
PageFont FontOf(std::string_view families, int size, bool isBold) {
    const bool isCondensed = families.find("Open Sans Condensed") != families.npos;
    if (isCondensed)
        return {.font = Font::Named(isBold ? "OpenSansCondBold" : "OpenSansCondLight"), .size = size};
    return {.font = isBold ? Font::DefaultBold() : Font::Default(), .size = size};
}

bool IsHiragana(char32_t c) { return c >= 0x3041 && c < 0x30a0; }

// Finds the phrases of Japanese text. A line only ends after a phrase. Creating the iterator is slow, so it
// is reused.
icu::BreakIterator& PhraseIterator() {
    static const std::unique_ptr<icu::BreakIterator> iterator = [] {
        UErrorCode error = U_ZERO_ERROR;
        return std::unique_ptr<icu::BreakIterator>(
            icu::BreakIterator::createLineInstance(icu::Locale("ja@lw=phrase"), error));
    }();
    return *iterator;
}

// Calls visit(glyph, position) for each glyph of a word. Positions are relative to the word's left end.
// Returns the width of the word.
template <class Visit>
float ForEachGlyph(const PageFont& pageFont, const char* text, Visit visit) {
    const float size = static_cast<float>(pageFont.size);
    const TextLayout word(text, {.font = pageFont.font, .size = size, .isRichText = false});
    float width = 0;
    for (const TextLayout::PositionedGlyph& positioned : word.Glyphs()) {
        if (!positioned.glyph.font) continue;
        visit(positioned.glyph, glm::vec2(positioned.x, 0) + positioned.offset);
        width = std::max(width, positioned.x + positioned.glyph.advance * size);
    }
    return width;
}

// Returns the bytes of the first UTF-8 character of a text.
std::string FirstCharacter(const char* text) {
    auto isContinuationByte = [](char byte) { return (byte & 0xc0) == 0x80; };
    std::size_t length = 1;
    while (isContinuationByte(text[length])) ++length;
    return std::string(text, length);
}

Color ColorOf(const litehtml::web_color& color) {
    return Color(glm::vec4(color.red, color.green, color.blue, color.alpha) / 255.0f);
}

// Radii that are too large for the box are scaled down, so "border-radius: 999px" gives the box round ends.
void FitRadii(RoundedRect& box) {
    const glm::vec2 size = box.max - box.min;
    const auto& [topLeft, topRight, bottomRight, bottomLeft] = box.radii;
    auto factorFor = [](float length, float radiusSum) { return length / std::max(radiusSum, 1.0f); };
    const float factor = std::min({
        1.0f,
        factorFor(size.x, topLeft.x + topRight.x),
        factorFor(size.y, topRight.y + bottomRight.y),
        factorFor(size.x, bottomRight.x + bottomLeft.x),
        factorFor(size.y, bottomLeft.y + topLeft.y),
    });
    for (glm::vec2& radius : box.radii) radius *= factor;
}

RoundedRect BoxOf(const litehtml::position& area, const litehtml::border_radiuses& radius) {
    RoundedRect box{
        .min = {area.left(), area.top()},
        .max = {area.right(), area.bottom()},
        .radii = {glm::vec2(radius.top_left_x, radius.top_left_y),
                  glm::vec2(radius.top_right_x, radius.top_right_y),
                  glm::vec2(radius.bottom_right_x, radius.bottom_right_y),
                  glm::vec2(radius.bottom_left_x, radius.bottom_left_y)},
    };
    FitRadii(box);
    return box;
}

// Returns the part of an image that is inside a box. Its corners are only rounded where they coincide with
// the corners of the box.
RoundedRect ClipImage(const UiMesh::Box& image, const RoundedRect& box) {
    RoundedRect part{.min = glm::max(image.min, box.min), .max = glm::min(image.max, box.max)};
    const bool touchesLeft = part.min.x <= box.min.x;
    const bool touchesTop = part.min.y <= box.min.y;
    const bool touchesRight = part.max.x >= box.max.x;
    const bool touchesBottom = part.max.y >= box.max.y;
    const bool isBoxCorner[] = {touchesLeft && touchesTop, touchesRight && touchesTop,
                                touchesRight && touchesBottom, touchesLeft && touchesBottom};
    for (int i = 0; i < 4; ++i)
        if (isBoxCorner[i]) part.radii[i] = box.radii[i];
    return part;
}

// Returns TEXT if the script consists only of Game.call('TEXT'), otherwise an empty string.
std::string ExtractMessage(std::string_view script) {
    while (script.ends_with(';')) script.remove_suffix(1);
    while (script.ends_with(' ')) script.remove_suffix(1);

    for (const std::string quote : {"'", "\""}) {
        const std::string start = "Game.call(" + quote, end = quote + ")";
        if (!script.starts_with(start) || !script.substr(start.size()).ends_with(end)) continue;
        const std::string_view message =
            script.substr(start.size(), script.size() - start.size() - end.size());
        const bool needsUnescaping = message.find_first_of("'\"\\") != message.npos;
        return needsUnescaping ? "" : std::string(message);
    }
    return "";
}

// Skips the "<!--" at the start of old style sheets, which hid them from browsers that didn't support style
// sheets.
const char* SkipCommentStart(const char* text) {
    constexpr std::string_view commentStart = "<!--";
    const char* firstWord = text + std::strspn(text, " \t\r\n");
    return std::string_view(firstWord).starts_with(commentStart) ? firstWord + commentStart.size() : text;
}

}  // namespace

// Provides litehtml with fonts, files and drawing functions, and holds the page's document.
struct HtmlPage::Container final : litehtml::document_container {
    Container(std::string address, Files& files, int width, float scale)
        : address(std::move(address)), files(files), width(width), scale(scale) {}

    std::string address;
    Files& files;
    int width;
    float scale;
    bool areStylesLoaded = true;
    std::set<std::string> imageAddresses;  // distinct, because several elements may display the same image
    int importCount = 0;  // number of imported style sheets; limited, because a style sheet may import itself
    std::size_t importedSize = 0;  // total size of the imported style sheets in bytes
    bool isStyleTooComplex = false;
    PageLimits limits;
    UiMesh* mesh = nullptr;        // the mesh being built; null unless the page is being drawn
    litehtml::position drawnArea;  // the part of the page that is being drawn
    litehtml::context context;
    // The document must be the last member, so it is destroyed first: its destructor calls delete_font.
    litehtml::document::ptr document;

    bool ExceedsLimits() const {
        return imageAddresses.size() > PageLimits::MaxImages || importCount > PageLimits::MaxImports ||
               isStyleTooComplex;
    }

    std::string FullAddress(const char* file, const char* base = nullptr) const {
        return ResolveAddress(base && *base ? base : address, file ? file : "");
    }

    // Returns an empty string if the element doesn't link to a web page.
    std::string WebLinkOf(const litehtml::element& element) const {
        const char* link = element.get_attr("href", "");
        if (!*link) return "";
        const std::string fullAddress = FullAddress(link);
        return fullAddress.starts_with("http") ? fullAddress : "";
    }

    // litehtml callbacks for fonts and text

    litehtml::uint_ptr create_font(const char* families, int size, int weight, litehtml::font_style style,
                                   unsigned decoration, litehtml::font_metrics* metrics) override {
        constexpr int minBoldWeight = 600;
        size = std::clamp(size, 1, PageLimits::MaxFontSize);
        auto* pageFont = new PageFont(FontOf(families, size, weight >= minBoldWeight));
        pageFont->isSlanted = style == litehtml::fontStyleItalic;
        pageFont->decoration = decoration;

        if (metrics) {
            metrics->ascent = static_cast<int>(std::ceil(pageFont->font->Ascent() * size));
            metrics->descent = static_cast<int>(std::ceil(pageFont->font->Descent() * size));
            metrics->height = metrics->ascent + metrics->descent;
            metrics->x_height = size / 2;
        }
        return reinterpret_cast<litehtml::uint_ptr>(pageFont);
    }
    void delete_font(litehtml::uint_ptr fontHandle) override {
        delete reinterpret_cast<PageFont*>(fontHandle);
    }
    int text_width(const char* text, litehtml::uint_ptr fontHandle) override {
        const float width = ForEachGlyph(*reinterpret_cast<PageFont*>(fontHandle), text, [](auto&&...) {});
        constexpr float tolerance = 0.01f;  // prevents a rounding error from adding a pixel
        return static_cast<int>(std::ceil(width - tolerance));
    }

    void draw_text(litehtml::uint_ptr, const char* text, litehtml::uint_ptr fontHandle,
                   litehtml::web_color color, const litehtml::position& area) override {
        // Centres the text vertically, because `area` can be higher than the text.
        const PageFont& pageFont = *reinterpret_cast<PageFont*>(fontHandle);
        const float descent = std::ceil(pageFont.font->Descent() * pageFont.size);
        const float height = descent + std::ceil(pageFont.font->Ascent() * pageFont.size);
        const float baseline = area.bottom() - descent - std::floor((area.height - height) / 2);

        ForEachGlyph(pageFont, text, [&](const Font::Glyph& glyph, glm::vec2 offset) {
            // Y points up in glyph positions, but down on the page.
            const glm::vec2 origin(area.left() + std::round(offset.x), baseline - std::round(offset.y));
            const std::size_t firstVertex = mesh->vertices.size();
            DrawGlyph(glyph, pageFont, ColorOf(color), origin);
            constexpr float rowsPerSlantedPixel = 5;
            if (pageFont.isSlanted)
                for (UiVertex& vertex : std::span(mesh->vertices).subspan(firstVertex))
                    vertex.position.x += (baseline - vertex.position.y) / rowsPerSlantedPixel;
        });

        auto drawLine = [&](float distanceBelowBaseline) {  // as a fraction of the font size
            const glm::vec2 min(area.left(), std::round(baseline + distanceBelowBaseline * pageFont.size));
            const float thickness = std::max(1.0f, std::round(pageFont.size / 16.0f));
            const glm::vec2 max(area.right(), min.y + thickness);
            RoundedRect{min, max}.Fill(*mesh, ColorOf(color));
        };
        if (pageFont.decoration & litehtml::font_decoration_underline) drawLine(0.1f);
        if (pageFont.decoration & litehtml::font_decoration_linethrough) drawLine(-0.3f);
    }
    void DrawGlyph(const Font::Glyph& glyph, const PageFont& font, Color color, glm::vec2 origin) {
        const GlyphCache::Image& image = GlyphCache::Find(glyph, font.size);
        if (!image.page) return;
        const glm::vec2 size(image.size.x, -image.size.y);
        const glm::vec2 lowerLeft(origin.x + image.lowerLeft.x, origin.y - image.lowerLeft.y);
        mesh->AddQuad({lowerLeft, lowerLeft + size}, {image.uvMin, image.uvMax}, image.TintFor(color),
                      mesh->AddTexture(image.page));
    }

    void split_text(const char* text, const std::function<void(const char*)>& onWord,
                    const std::function<void(const char*)>& onSpace) override {
        text = SkipCommentStart(text);
        const bool isJapanese = std::ranges::any_of(DecodeUtf8(text), IsHiragana);
        const icu::UnicodeString utf16 = icu::UnicodeString::fromUTF8(text);
        if (isJapanese) PhraseIterator().setText(utf16);
        int utf16Offset = 0;
        std::string word;
        char32_t previous = 0;
        auto endWord = [&] {
            if (!word.empty()) onWord(word.c_str());
            word.clear();
        };
        while (*text) {
            const std::string character = FirstCharacter(text);
            const char32_t codePoint = DecodeUtf8(character)[0];
            text += character.size();
            if (codePoint <= ' ') {
                endWord();
                onSpace(character.c_str());
            } else {
                const bool isInPhrase = isJapanese && !PhraseIterator().isBoundary(utf16Offset);
                if (!word.empty() && !isInPhrase && MayBreakBetween(previous, codePoint)) endWord();
                word += character;
            }
            previous = codePoint;
            utf16Offset += U16_LENGTH(codePoint);
        }
        endWord();
    }
    void transform_text(std::string&, litehtml::text_transform) override {}

    // litehtml callbacks that create or draw elements, and load images and style sheets

    litehtml::element::ptr create_element(const char* tag, const litehtml::string_map&,
                                          const litehtml::document::ptr& page) override {
        return MakePageElement(tag, page, limits);
    }
    // Only counts the images. They are loaded when they are laid out or drawn.
    void load_image(const char* file, const char* base, bool) override {
        imageAddresses.insert(FullAddress(file, base));
    }
    void get_image_size(const char* file, const char* base, litehtml::size& size) override {
        const glm::vec2 sizeInFile(files.ImageSize(FullAddress(file, base)));
        size.width = static_cast<int>(sizeInFile.x * unitsPerPx * scale);
        size.height = static_cast<int>(sizeInFile.y * unitsPerPx * scale);
    }
    // Sets `text` to the content of a style sheet, and `base` to its full address.
    void import_css(std::string& text, const std::string& file, std::string& base) override {
        ++importCount;
        if (importCount > PageLimits::MaxImports) {
            text.clear();
            return;
        }

        const std::string fullAddress = FullAddress(file.c_str(), base.c_str());
        if (const std::string* style = files.StyleSheet(fullAddress))
            text = *style;
        else
            areStylesLoaded = false;

        importedSize += text.size();
        if (importedSize > PageLimits::MaxStyleSize || PageLimits::IsStyleTooComplex(text)) {
            isStyleTooComplex = true;
            text.clear();
        }
        base = fullAddress;
    }

    // Drawing backgrounds, borders and list markers

    // Gradients aren't supported. They are replaced by their first colour, because litehtml would draw them
    // in black.
    std::string resolve_color(const std::string& name) const override {
        if (name.find("gradient(") == name.npos) return "";
        const std::size_t start = std::min(name.find('#'), name.find("rgb"));
        if (start == name.npos) return "transparent";
        const bool isHex = name[start] == '#';
        const std::size_t end = isHex ? name.find_first_of(" ,)", start) : name.find(')', start) + 1;
        return name.substr(start, end - start);
    }
    void draw_background(litehtml::uint_ptr, const litehtml::background_paint& background) override {
        const RoundedRect box = BoxOf(background.clip_box, background.border_radius);
        if (background.color.alpha > 0) box.Fill(*mesh, ColorOf(background.color));
        if (background.image.empty()) return;

        const std::string imageAddress = FullAddress(background.image.c_str(), background.baseurl.c_str());
        const glm::vec2 size(background.image_size.width, background.image_size.height);
        const TextureRef image = files.ImageTexture(imageAddress, size);
        if (!image) return;
        const glm::vec2 min(background.position_x, background.position_y);
        const UiMesh::Box imageArea{.min = min, .max = min + size};
        const RoundedRect visiblePart = ClipImage(imageArea, box);
        const bool isOutsideBox =
            visiblePart.min.x >= visiblePart.max.x || visiblePart.min.y >= visiblePart.max.y;
        if (!isOutsideBox) visiblePart.Fill(*mesh, Color(), image, imageArea);
    }
    void draw_borders(litehtml::uint_ptr, const litehtml::borders& borders, const litehtml::position& area,
                      bool) override {
        auto side = [](const litehtml::border& border) {
            const bool isShown = border.style > litehtml::border_style_hidden;
            return RoundedRect::Side{isShown ? border.width : 0.0f, ColorOf(border.color)};
        };
        BoxOf(area, borders.radius)
            .DrawBorders(*mesh,
                         {side(borders.left), side(borders.top), side(borders.right), side(borders.bottom)});
    }

    // Draws list markers slightly larger and lower than litehtml does, to centre them on lower-case letters.
    void draw_list_marker(litehtml::uint_ptr, const litehtml::list_marker& marker) override {
        if (!marker.pos.does_intersect(&drawnArea)) return;

        const float width = static_cast<float>(marker.pos.width);
        const float size = std::round(width * 1.2f);
        const glm::vec2 min = glm::round(glm::vec2(marker.pos.x - width * 0.1f, marker.pos.y + width * 0.1f));
        RoundedRect box{.min = min, .max = min + size};
        if (marker.marker_type != litehtml::list_style_type_square) box.radii.fill(glm::vec2(size / 2));

        const RoundedRect::Side line{std::max(1.0f, scale), ColorOf(marker.color)};
        if (marker.marker_type == litehtml::list_style_type_circle)
            box.DrawBorders(*mesh, {line, line, line, line});
        else
            box.Fill(*mesh, line.color);
    }

    // litehtml callbacks that return the page size, the default font and the properties of the screen

    int pt_to_px(int points) const override { return static_cast<int>(std::lround(points * scale)); }
    int get_default_font_size() const override { return pt_to_px(24); }
    const char* get_default_font_name() const override { return "Noto Sans CJK"; }
    void get_client_rect(litehtml::position& area) const override { area = {0, 0, width, 0}; }
    void get_media_features(litehtml::media_features& media) const override {
        const int widthInPx = static_cast<int>(std::lround(width / (unitsPerPx * scale)));
        media.type = litehtml::media_type_screen;
        media.width = widthInPx;
        media.height = 0;
        media.device_width = widthInPx;
        media.device_height = 0;
        media.color = 8;  // bits per channel
        media.color_index = 0;
        media.monochrome = 0;
        media.resolution = 96;
    }
    void get_language(std::string&, std::string&) const override {}

    // litehtml callbacks that the game's pages don't need

    void set_clip(const litehtml::position&, const litehtml::border_radiuses&, bool, bool) override {}
    void del_clip() override {}
    void set_caption(const char*) override {}
    void set_base_url(const char*) override {}
    void link(const litehtml::document::ptr&, const litehtml::element::ptr&) override {}
    void on_anchor_click(const char*, const litehtml::element::ptr&) override {}
    void set_cursor(const char*) override {}
};

HtmlPage::HtmlPage(const std::string& html, std::string address, Files& files, int width, float scale)
    : container(std::make_unique<Container>(std::move(address), files, width, scale)) {
    // If the page exceeds a limit, it gets no document, and IsRefused returns true.
    if (PageLimits::IsTooComplex(html)) return;

    container->context.load_master_stylesheet(userAgentStyle);
    try {
        container->document =
            litehtml::document::createFromUTF8(html.c_str(), container.get(), &container->context);
    } catch (const std::length_error&) {  // thrown by PageLimits
        return;
    }
    if (!IsRefused() && container->areStylesLoaded) LayOutWithinLimits();
}

HtmlPage::~HtmlPage() = default;

bool HtmlPage::IsRefused() const { return !container->document || container->ExceedsLimits(); }
bool HtmlPage::AreStylesLoaded() const { return container->areStylesLoaded; }

void HtmlPage::LayOut() {
    container->limits = PageLimits();  // restarts the time limit
    LayOutWithinLimits();
}

// Deletes the document if the page exceeds a limit, so IsRefused returns true.
void HtmlPage::LayOutWithinLimits() {
    litehtml::document::ptr& document = container->document;
    bool isWithinLimits = false;
    try {
        document->render(container->width);
        isWithinLimits = document->height() <= PageLimits::MaxHeight * container->scale;
    } catch (const std::length_error&) {  // thrown by PageLimits
    }
    if (!isWithinLimits) document = nullptr;
}

int HtmlPage::Height() const { return container->document->height(); }

Color HtmlPage::BackgroundColor() const {
    auto root = container->document->root();
    if (!root || root->get_style_property("-view-ground", false)) return Color(0, 0, 0, 0);
    const litehtml::background* background = root->get_background();
    return background && background->m_color.alpha == 255 ? ColorOf(background->m_color) : Color();
}

void HtmlPage::Draw(UiMesh& mesh, int fromRow, int toRow) const {
    container->drawnArea = {0, fromRow, container->width, toRow - fromRow};
    container->mesh = &mesh;
    container->document->draw(0, 0, 0, &container->drawnArea);
    container->mesh = nullptr;
}

HtmlPage::Target HtmlPage::TargetAt(glm::vec2 point) const {
    const int x = static_cast<int>(point.x);
    const int y = static_cast<int>(point.y);
    const litehtml::element::ptr root = container->document->root();
    litehtml::element::ptr element = root ? root->get_element_by_point(x, y, x, y) : nullptr;

    // Find the innermost element that has an effect.
    Target target;
    while (element) {
        target.message = ExtractMessage(element->get_attr("onclick", ""));
        if (target.message.empty()) target.link = container->WebLinkOf(*element);
        if (target.HasEffect()) break;
        element = element->parent();
    }
    if (!element) return {};

    litehtml::position box = element->get_placement();
    box += element->get_paddings();
    box += element->get_borders();
    target.min = {box.left(), box.top()};
    target.max = {box.right(), box.bottom()};
    return target;
}

}  // namespace engine
