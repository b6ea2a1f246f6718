/*
 * Tests the layout, drawing, tap targets and limits of HTML pages without a network. The fixture
 * takes style sheets from a map, lays out a page in the constructor of HtmlPage, and then examines
 * its height, its mesh or its targets. Many expected numbers rely on the shared style sheet, which
 * gives every line a known height. The tests of the limits pair refused pages with similar ones
 * that must still be accepted.
 */
#include "engine/web/HtmlPage.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

using namespace engine;

namespace {

struct FakeFiles final : HtmlPage::Files {
    std::map<std::string, std::string> styles;
    // Null means that the style sheet isn't loaded, which differs from an empty one. The returned
    // pointer stays valid while its map entry exists.
    const std::string* StyleSheet(const std::string& address) override {
        auto found = styles.find(address);
        return found == styles.end() ? nullptr : &found->second;
    }
    glm::ivec2 ImageSize(const std::string&) override { return glm::ivec2(0); }
    TextureRef ImageTexture(const std::string&, glm::vec2) override { return nullptr; }
};

const std::string head = "<html><head><link rel=\"stylesheet\" href=\"../style.css\"></head><body>";
const std::string tail = "</body></html>";
const std::string blocks = "body { margin: 0; } div { font-size: 10pt; line-height: 15pt; }";

// Pages are 400 pixels wide. With two pixels per point, each <div> is 30 pixels high.
class HtmlPageTest : public testing::Test {
protected:
    HtmlPageTest() { files.styles["http://host/style.css"] = blocks; }

    HtmlPage LayOut(const std::string& html, int width = 400) {
        return HtmlPage(html, "http://host/en/page.html", files, width, 1);
    }
    // The end tags are left out on purpose: the content may leave elements open, and the parser
    // has to close them.
    bool IsRefused(const std::string& body) { return LayOut(head + body).IsRefused(); }

    // Draws the full height, so nothing is skipped for being outside the visible part.
    static UiMesh Draw(const HtmlPage& page) {
        UiMesh mesh;
        page.Draw(mesh, 0, page.Height());
        return mesh;
    }

    FakeFiles files;
};

TEST_F(HtmlPageTest, HasItsFinalLayoutOnceItsStylesAreLoaded) {
    const std::string html = head + "<div>One</div><div>Two</div>" + tail;
    // The query must not disturb the resolution of the relative style sheet address.
    const std::string address = "http://host/en/page.html?1";
    FakeFiles loadedFiles;
    EXPECT_FALSE(HtmlPage(html, address, loadedFiles, 400, 2).AreStylesLoaded());

    loadedFiles.styles["http://host/style.css"] = blocks;
    // A page doesn't change when a file arrives later. It has to be constructed again.
    HtmlPage page(html, address, loadedFiles, 400, 2);
    EXPECT_TRUE(page.AreStylesLoaded());
    EXPECT_EQ(page.Height(), 2 * 15 * 4);  // two lines of 15 points each, with four pixels per point
}

TEST_F(HtmlPageTest, ShowsAPageWithoutStylesLikeABrowser) {
    HtmlPage page = LayOut("<title>Title</title><p>a<br><b>b</b><ul><li>c</ul>");
    EXPECT_EQ(page.BackgroundColor(), Color(1, 1, 1));

    const UiMesh mesh = Draw(page);
    std::vector<glm::ivec2> glyphs;
    // Looks at the first corner of each quad. Quads without a texture, such as the list marker,
    // are skipped. The title must not appear, so only "a", "b" and "c" remain.
    for (std::size_t i = 0; i < mesh.vertices.size(); i += 4)
        if (mesh.vertices[i].texture != UiMesh::noTexture) glyphs.emplace_back(mesh.vertices[i].position);
    ASSERT_EQ(glyphs.size(), 3u) << "a list marker isn't a glyph";
    const glm::ivec2 a = glyphs[0], b = glyphs[1], c = glyphs[2];
    EXPECT_GT(b.y, a.y + 30) << "the next line";
    EXPECT_GT(c.y, b.y + 50) << "the next paragraph";
    EXPECT_GT(c.x, b.x + 50) << "list items are indented";

    const UiMesh words = Draw(LayOut("<p style=\"color: #0000FF\">ww ww"));
    EXPECT_EQ(words.vertices[0].color, Color(0, 0, 1));
    // The space has no quad, so glyph 2 is the first letter of the second word. All letters are
    // the same, so the distances between their left edges are the distances between the letters.
    auto leftEdgeOf = [&words](int glyph) { return words.vertices[glyph * 4].position.x; };
    const float letterWidth = leftEdgeOf(1) - leftEdgeOf(0);
    EXPECT_GT(letterWidth, 10);
    EXPECT_GT(leftEdgeOf(2) - leftEdgeOf(1), letterWidth + 3) << "there is a space between the words";
}

TEST_F(HtmlPageTest, MeasuresLikeABrowser) {
    auto heightOf = [this](const char* html) { return LayOut(html).Height(); };
    EXPECT_EQ(heightOf("<p>a 😀 שלום हिन्दी b</p>"), heightOf("<p>a</p>"))
        << "characters of all languages must have a width";
    // White space between blocks must not create a line, and the margins of the heading must
    // collapse through the surrounding blocks instead of adding up.
    EXPECT_EQ(heightOf("<div> <div><h1>Title</h1></div></div>"), heightOf("<h1>Title</h1>"));
}

TEST_F(HtmlPageTest, BackgroundsStayWithinTheirBoxes) {
    // The radius is far larger than the box and has to be limited to it, or corners would end up
    // outside.
    HtmlPage page = LayOut(
        "<body bgcolor=black><div style=\"height: 20pt; border-radius: 999px; "
        "background: linear-gradient(to right, #FF0000, #00FF00)\"></div>");
    EXPECT_EQ(page.BackgroundColor(), Color(0, 0, 0));

    const UiMesh mesh = Draw(page);
    int redCorners = 0;
    for (const UiVertex& corner : mesh.vertices) {
        // Corners without red are skipped. The others must have no green, so a mix of the two
        // gradient colors would fail.
        if (corner.color.r == 0) continue;
        ++redCorners;
        EXPECT_EQ(corner.color.g, 0);
        EXPECT_NEAR(corner.position.x, 200, 190);
        // 20pt are 40 pixels. Around a middle of 32, the box extends from 12 to 52, and the
        // tolerance of 21 adds one pixel on each side.
        EXPECT_NEAR(corner.position.y, 32, 21);
    }
    // A plain rectangle would have only four corners.
    EXPECT_GT(redCorners, 20) << "the ends must be rounded";
}

std::string Repeat(int count, std::string_view text) {
    std::string all;
    for (int i = 0; i < count; ++i) all += text;
    return all;
}

// Repeats a text with a different number in each copy.
std::string RepeatNumbered(int count, const std::string& beforeNumber, const std::string& afterNumber) {
    // Numbers start at 0: two copies of "<p>" and "</p>" give "<p>0</p><p>1</p>". They keep the
    // copies distinct where equal ones could be merged or counted once.
    std::string all;
    for (int i = 0; i < count; ++i) all += beforeNumber + std::to_string(i) + afterNumber;
    return all;
}

TEST_F(HtmlPageTest, RejectsOversizedContent) {
    // The sheet imports itself twice, so the number of imports would double with each level if
    // nothing stopped it.
    files.styles["http://host/again.css"] = "@import url(again.css); @import url(again.css);";
    files.styles["http://host/tables.css"] = "span { display: table; }";
    files.styles["http://host/large.css"] = std::string(100000, ' ');
    files.styles["http://host/open.css"] = "p " + std::string(100000, '>') + "{ color: red; }";
    auto linkTo = [](const std::string& style) {
        return "<link rel=\"stylesheet\" href=\"../" + style + "\">";
    };

    EXPECT_FALSE(IsRefused(Repeat(100, "<div>") + "Deep"));
    // 2000 lines of 30 pixels make 60000 pixels, a height that must still be allowed.
    EXPECT_FALSE(IsRefused(Repeat(2000, "<div>Long</div>")));
    EXPECT_FALSE(IsRefused(Repeat(1000, "<p>A <b>long</b> text with <a href=\"a\">links</a></p>")));
    // The same image 300 times is accepted, while 300 different images are refused below.
    EXPECT_FALSE(IsRefused(Repeat(300, "<img src=\"a.png\">")));
    // Negative spans are invalid and must not count as huge ones.
    EXPECT_FALSE(IsRefused("<table><tr><td colspan=\"-50000\" rowspan=\"-3\">x"));
    EXPECT_FALSE(IsRefused("<style>html { display: table-row; }</style>x"));

    EXPECT_TRUE(IsRefused(Repeat(300, "<div>")));
    EXPECT_TRUE(IsRefused(Repeat(100000, "<div>")));
    EXPECT_TRUE(IsRefused(Repeat(1000, "<p style=\"font-size: 400px\">High</p>")));
    EXPECT_TRUE(IsRefused(RepeatNumbered(300, "<img src=\"", ".png\">")));
    EXPECT_TRUE(IsRefused("<table><tr><td colspan=\"1000000000\">"));
    EXPECT_TRUE(IsRefused("<style>" + Repeat(1000, "@media screen {") + "</style>"));
    // Only 30 levels, but each one is a table. Plain blocks may be nested 100 deep.
    EXPECT_TRUE(IsRefused(linkTo("tables.css") + Repeat(30, "<span>")));
    EXPECT_TRUE(IsRefused(linkTo("open.css")));
    // One such sheet is within the limit. Repeated links to the same address must add up.
    EXPECT_TRUE(IsRefused(Repeat(3, linkTo("large.css"))));
    EXPECT_TRUE(IsRefused(linkTo("again.css")));
}

// Without limits, laying out any of these short pages would take minutes or use gigabytes of memory.
TEST_F(HtmlPageTest, RejectsContentWithExcessiveCost) {
    // Replaces the sheet from the constructor, which the head of each page links to.
    files.styles["http://host/style.css"] = blocks + " .left { float: left; } i { display: inline-block; }";
    // 90 levels are below the permitted depth, so a refusal of these blocks is due to the cost of
    // the selector.
    const std::string nestedBlocks = RepeatNumbered(90, "<div>", "");

    // The open font elements are created again in each paragraph, up to 4000 * 2900 = 11.6 million
    // in all. They need different attributes, because HTML parsers reopen only three equal ones.
    EXPECT_TRUE(IsRefused("<p>" + RepeatNumbered(4000, "<font a=", ">") + "</p>" +
                          RepeatNumbered(2900, "<p>", "</p>")));
    // Comparing each attribute name with all earlier ones would take about 5 billion comparisons.
    EXPECT_TRUE(IsRefused("<p " + RepeatNumbered(100000, "a", " ") + ">Text</p>"));
    // There is no <b> around the blocks, so the selector never matches, and a simple matcher would
    // try every choice of ancestors before giving up.
    EXPECT_TRUE(IsRefused("<style>b div div div div div div { color: red; }</style>" + nestedBlocks));
    // If each level measured its content twice, 40 levels would need 2^40 passes. The same applies
    // to the inline blocks below.
    EXPECT_TRUE(IsRefused(RepeatNumbered(40, "<div class=\"left\">", "")));
    EXPECT_TRUE(IsRefused(RepeatNumbered(40, "<i><div>", "")));
    // 9000 properties for each of 900 elements are 8.1 million values.
    EXPECT_TRUE(IsRefused("<style>b {" + RepeatNumbered(9000, "a", ": 1px;") + "}</style>" +
                          RepeatNumbered(900, "<b>", "</b>")));
    // 999 columns in 1000 rows are about a million cells, although the text is short.
    EXPECT_TRUE(IsRefused("<table><tr><td colspan=999>" + RepeatNumbered(999, "<tr><td>", "")));
    EXPECT_TRUE(IsRefused("<table>" + RepeatNumbered(2000, "<tr><td rowspan=999>", "")));
    EXPECT_TRUE(IsRefused("<p style=\"display: table-cell\" colspan=1000000>Cell without a table</p>"));
    // The variable refers to itself, so replacing it would never end.
    EXPECT_TRUE(IsRefused("<style>b { --a: var(--a); color: var(--a); }</style><b>Text</b>"));

    // Similar pages with an acceptable cost.
    EXPECT_FALSE(IsRefused("<style>body div div div { color: red; }</style>" + nestedBlocks));
    EXPECT_FALSE(
        IsRefused("<table>" + RepeatNumbered(500, "<tr><td rowspan=2>", "<td>a<td>b<tr><td colspan=2>c")));
    EXPECT_FALSE(
        IsRefused(RepeatNumbered(8, "<div class=\"left\"><i>", "") + RepeatNumbered(150, "<b>", "</b>")));
    EXPECT_FALSE(IsRefused("<p " + RepeatNumbered(500, "a", " ") + ">Text</p>"));
}

TEST_F(HtmlPageTest, FindsTheActionOfATap) {
    struct Line {
        std::string html, link, message;
    };
    // An empty link and message mean that a tap does nothing. Only a script that consists of
    // exactly one call is accepted. The raw strings with calls need the delimiter "x", because
    // they contain a parenthesis followed by a quotation mark.
    const Line lines[] = {
        {.html = R"(<a href="next.html"><div>Link</div></a>)", .link = "http://host/en/next.html"},
        {.html = R"x(<div onclick="Game.call('scene://Home')">Button</div>)x", .message = "scene://Home"},
        {.html = R"x(<div onclick="Game.call('a'); steal()">More than a call</div>)x"},
        {.html = R"x(<a href="javascript:steal()"><div>Script</div></a>)x"},
        {.html = "<div>Text</div>"},
    };
    std::string body;
    for (const Line& line : lines) body += line.html + "\n";
    HtmlPage page = LayOut(head + body + tail);

    // Each entry is one line of 30 pixels, so the taps hit the middles at 15, 45, 75 and so on.
    float middle = 15;
    for (const Line& line : lines) {
        HtmlPage::Target target = page.TargetAt({10, middle});
        EXPECT_EQ(target.link, line.link) << line.html;
        EXPECT_EQ(target.message, line.message) << line.html;
        middle += 30;
    }
}

TEST_F(HtmlPageTest, NumbersLists) {
    // Equal glyphs share their place in the texture, so a repeated "a" adds no coordinates and
    // only a new number can increase the count.
    auto differentGlyphs = [this](const std::string& body) {
        const UiMesh mesh = Draw(LayOut(head + body + tail));
        std::set<std::pair<float, float>> textureCoordinates;
        for (const UiVertex& corner : mesh.vertices) textureCoordinates.emplace(corner.uv.x, corner.uv.y);
        return textureCoordinates.size();
    };
    EXPECT_GT(differentGlyphs("<ol><li>a</li><li>a</li></ol>"), differentGlyphs("<ol><li>a</li></ol>"))
        << "the second item must have another number";
}

TEST_F(HtmlPageTest, KeepsJapanesePhrasesAndPunctuationOnOneLine) {
    // The width fits four characters. The phrase after the first line doesn't fit on it.
    struct Case {
        std::string text;
        std::size_t firstLineLength;
    };
    // Characters are 20 pixels wide, so four take 80 of the 82 pixels. In the first case the full
    // stop may not begin a line and takes the character before it along. In the others the break
    // falls between phrases, after three or two characters.
    for (const auto& [text, firstLineLength] :
         {Case{"一二三四。五六", 3}, Case{"試合を待ちます", 3}, Case{"次も引き分けだ", 2}}) {
        const UiMesh mesh = Draw(LayOut(head + "<div>" + text + "</div>" + tail, 82));
        // One quad per character is what lets a character's index find its vertices below.
        ASSERT_EQ(mesh.vertices.size(), 7u * 4);
        auto lineOf = [&](std::size_t character) {
            return static_cast<int>(mesh.vertices[character * 4].position.y / 30);
        };
        EXPECT_EQ(lineOf(firstLineLength - 1), 0) << text;
        EXPECT_EQ(lineOf(firstLineLength), 1) << text;
        EXPECT_EQ(lineOf(firstLineLength + 1), 1) << text;
    }
}

}  // namespace
