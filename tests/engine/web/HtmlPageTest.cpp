#include "engine/web/HtmlPage.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

using namespace engine;

namespace {

struct Files final : HtmlPage::Files {
    std::map<std::string, std::string> styles;
    const std::string* StyleSheet(const std::string& address) override {
        auto found = styles.find(address);
        return found == styles.end() ? nullptr : &found->second;
    }
    glm::ivec2 ImageSize(const std::string&) override { return glm::ivec2(0); }
    TextureRef ImageTexture(const std::string&, glm::vec2) override { return nullptr; }
};

const std::string head = "<html><head><link rel=\"stylesheet\" href=\"../style.css\"></head><body>";
const std::string blocks = "body { margin: 0; } div { font-size: 10pt; line-height: 15pt; }";

TEST(HtmlPageTest, HasItsFinalLayoutOnceItsStylesAreLoaded) {
    Files files;
    const std::string text = head + "<div>One</div><div>Two</div></body></html>";
    EXPECT_FALSE(HtmlPage(text, "http://host/en/page.html?1", files, 400, 2).AreStylesLoaded());
    files.styles["http://host/style.css"] = blocks;
    HtmlPage page(text, "http://host/en/page.html?1", files, 400, 2);
    EXPECT_TRUE(page.AreStylesLoaded());
    EXPECT_EQ(page.Height(), 120);  // two lines of 15 points each, with four pixels per point
}

TEST(HtmlPageTest, ShowsAPageWithoutStylesLikeABrowser) {
    Files files;
    HtmlPage page("<title>Title</title><p>a<br><b>b</b><ul><li>c</ul>", "http://host/", files, 400, 1);
    EXPECT_EQ(page.BackgroundColor(), Color(1, 1, 1));
    UiMesh mesh;
    page.Draw(mesh, 0, page.Height());
    std::vector<glm::ivec2> letters;
    for (std::size_t i = 0; i < mesh.vertices.size(); i += 4)
        if (mesh.vertices[i].texture >= 0) letters.emplace_back(mesh.vertices[i].position);
    ASSERT_EQ(letters.size(), 4u) << "bold glyphs are drawn twice, and a list marker isn't a glyph";
    EXPECT_EQ(letters[1], letters[2] - glm::ivec2(1, 0));
    EXPECT_GT(letters[1].y, letters[0].y + 30) << "the next line";
    EXPECT_GT(letters[3].y, letters[2].y + 50) << "the next paragraph";
    EXPECT_GT(letters[3].x, letters[2].x + 50);
}

TEST(HtmlPageTest, MeasuresLikeABrowser) {
    Files files;
    auto height = [&](const char* text) { return HtmlPage(text, "http://host/", files, 400, 1).Height(); };
    EXPECT_EQ(height("<p>a 😀 שלום हिन्दी b</p>"), height("<p>a</p>"))
        << "characters of all languages must have a width";
    EXPECT_EQ(height("<div> <div><h1>Title</h1></div></div>"), height("<h1>Title</h1>"));
}

TEST(HtmlPageTest, BackgroundsStayWithinTheirBoxes) {
    Files files;
    HtmlPage page(
        "<body bgcolor=black><div style=\"height: 20pt; border-radius: 999px; "
        "background: linear-gradient(to right, #FF0000, #00FF00)\"></div>",
        "http://host/", files, 400, 1);
    EXPECT_EQ(page.BackgroundColor(), Color(0, 0, 0));
    UiMesh mesh;
    page.Draw(mesh, 0, page.Height());
    int red = 0;
    for (const UiVertex& corner : mesh.vertices) {
        if (corner.color.r == 0) continue;
        ++red;
        EXPECT_EQ(corner.color.g, 0);
        EXPECT_NEAR(corner.position.x, 200, 190);
        EXPECT_NEAR(corner.position.y, 32, 21);
    }
    EXPECT_GT(red, 20) << "the ends must be rounded";
}

TEST(HtmlPageTest, RejectsOversizedContent) {
    Files files;
    files.styles["http://host/style.css"] = blocks;
    files.styles["http://host/again.css"] = "@import url(again.css); @import url(again.css);";
    files.styles["http://host/tables.css"] = "span { display: table; }";
    files.styles["http://host/large.css"] = std::string(100000, ' ');
    files.styles["http://host/open.css"] = "p " + std::string(100000, '>') + "{ color: red; }";
    auto isRefused = [&](const std::string& body) {
        return HtmlPage(head + body, "http://host/en/page.html", files, 400, 1).IsRefused();
    };
    auto repeat = [](int count, std::string_view text) {
        std::string all;
        while (--count >= 0) all += text;
        return all;
    };
    EXPECT_FALSE(isRefused(repeat(100, "<div>") + "Deep"));
    EXPECT_FALSE(isRefused(repeat(2000, "<div>Long</div>")));
    EXPECT_FALSE(isRefused(repeat(1000, "<p>A <b>long</b> text with <a href=\"a\">links</a></p>")));
    EXPECT_TRUE(isRefused(repeat(300, "<div>")));
    EXPECT_TRUE(isRefused(repeat(100000, "<div>")));
    EXPECT_TRUE(isRefused("<table><tr><td colspan=\"1000000000\">"));
    EXPECT_FALSE(isRefused("<table><tr><td colspan=\"-50000\" rowspan=\"-3\">x"));
    EXPECT_FALSE(isRefused("<style>html { display: table-row; }</style>x"));
    EXPECT_TRUE(isRefused("<link rel=\"stylesheet\" href=\"../tables.css\">" + repeat(30, "<span>")));
    EXPECT_TRUE(isRefused("<link rel=\"stylesheet\" href=\"../open.css\">"));
    EXPECT_TRUE(isRefused(repeat(3, "<link rel=\"stylesheet\" href=\"../large.css\">")));
    EXPECT_TRUE(isRefused("<style>" + repeat(1000, "@media screen {") + "</style>"));
    EXPECT_TRUE(isRefused(repeat(1000, "<p style=\"font-size: 400px\">High</p>")));
    std::string images;
    for (int i = 0; i < 300; ++i) images += "<img src=\"" + std::to_string(i) + ".png\">";
    EXPECT_TRUE(isRefused(images));
    EXPECT_FALSE(isRefused(repeat(300, "<img src=\"a.png\">")));
    EXPECT_TRUE(isRefused("<link rel=\"stylesheet\" href=\"../again.css\">"));
}

// Without limits, laying out any of these short pages would take minutes or use gigabytes of memory.
TEST(HtmlPageTest, RejectsContentWithExcessiveCost) {
    Files files;
    files.styles["http://host/style.css"] = blocks + " .left { float: left; } i { display: inline-block; }";
    auto isRefused = [&](const std::string& body) {
        return HtmlPage(head + body, "http://host/en/page.html", files, 400, 1).IsRefused();
    };
    auto repeatNumbered = [](int count, const std::string& before, const std::string& after) {
        std::string all;
        for (int i = 0; i < count; ++i) all += before + std::to_string(i) + after;
        return all;
    };
    const std::string nestedBlocks = repeatNumbered(90, "<div>", "");
    EXPECT_TRUE(isRefused("<p>" + repeatNumbered(4000, "<font a=", ">") + "</p>" +
                          repeatNumbered(2900, "<p>", "</p>")));
    EXPECT_TRUE(isRefused("<p " + repeatNumbered(100000, "a", " ") + ">Text</p>"));
    EXPECT_TRUE(isRefused("<style>b div div div div div div { color: red; }</style>" + nestedBlocks));
    EXPECT_TRUE(isRefused(repeatNumbered(40, "<div class=\"left\">", "")));
    EXPECT_TRUE(isRefused(repeatNumbered(40, "<i><div>", "")));
    EXPECT_TRUE(isRefused("<style>b {" + repeatNumbered(9000, "a", ": 1px;") + "}</style>" +
                          repeatNumbered(900, "<b>", "</b>")));

    EXPECT_TRUE(isRefused("<table><tr><td colspan=999>" + repeatNumbered(999, "<tr><td>", "")));
    EXPECT_TRUE(isRefused("<table>" + repeatNumbered(2000, "<tr><td rowspan=999>", "")));
    EXPECT_TRUE(isRefused("<p style=\"display: table-cell\" colspan=1000000>Cell without a table</p>"));
    EXPECT_TRUE(isRefused("<style>b { --a: var(--a); color: var(--a); }</style><b>Text</b>"));

    EXPECT_FALSE(isRefused("<style>body div div div { color: red; }</style>" + nestedBlocks));
    EXPECT_FALSE(
        isRefused("<table>" + repeatNumbered(500, "<tr><td rowspan=2>", "<td>a<td>b<tr><td colspan=2>c")));
    EXPECT_FALSE(
        isRefused(repeatNumbered(8, "<div class=\"left\"><i>", "") + repeatNumbered(150, "<b>", "</b>")));
    EXPECT_FALSE(isRefused("<p " + repeatNumbered(500, "a", " ") + ">Text</p>"));
}

TEST(HtmlPageTest, FindsTheActionOfATap) {
    Files files;
    files.styles["http://host/style.css"] = blocks;
    HtmlPage page(head + R"x(<a href="next.html"><div>Link</div></a>
        <div onclick="Game.call('scene://Home')">Button</div>
        <div onclick="Game.call('a'); steal()">More than a call</div>
        <a href="javascript:steal()"><div>Script</div></a>
        <div>Text</div></body></html>)x",
                  "http://host/en/page.html", files, 400, 1);
    const std::pair<const char*, const char*> targets[] = {
        {"http://host/en/next.html", ""}, {"", "scene://Home"}, {"", ""}, {"", ""}, {"", ""}};
    float y = 15;
    for (auto [link, message] : targets) {
        HtmlPage::Target target = page.TargetAt({10, y});
        EXPECT_EQ(target.link, link) << y;
        EXPECT_EQ(target.message, message) << y;
        y += 30;
    }
}

TEST(HtmlPageTest, NumbersLists) {
    Files files;
    files.styles["http://host/style.css"] = blocks;
    auto letters = [&](const std::string& lines) {
        HtmlPage page(head + lines + "</body></html>", "http://host/en/page.html", files, 400, 1);
        UiMesh mesh;
        page.Draw(mesh, 0, page.Height());
        std::set<std::pair<float, float>> glyphs;
        for (const auto& corner : mesh.vertices) glyphs.emplace(corner.uv.x, corner.uv.y);
        return glyphs.size();
    };
    EXPECT_GT(letters("<ol><li>a</li><li>a</li></ol>"), letters("<ol><li>a</li></ol>"))
        << "the second item must have another number";
}

TEST(HtmlPageTest, JapaneseLinesDontBeginWithPunctuation) {
    Files files;
    files.styles["http://host/style.css"] = blocks;
    // The width fits four characters. The fifth is a full stop, which must stay with the character before it.
    HtmlPage page(head + "<div>一二三四。五六</div></body></html>", "http://host/en/page.html", files, 82, 1);
    UiMesh mesh;
    page.Draw(mesh, 0, page.Height());
    ASSERT_EQ(mesh.vertices.size(), 7u * 4);
    auto lineOf = [&](std::size_t letter) {
        return static_cast<int>(mesh.vertices[letter * 4].position.y / 30);
    };
    EXPECT_EQ(lineOf(2), 0);
    EXPECT_EQ(lineOf(3), 1);
    EXPECT_EQ(lineOf(4), 1);
}

}  // namespace
