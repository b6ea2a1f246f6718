/*
 * Tests loading, history, errors and image handling of the HTML view against a real web server in
 * the same process. The server answers on its own threads, while the test thread advances the
 * engine frame by frame until a condition holds. Gates hold back chosen replies, which makes the
 * order of events repeatable. State that both sides use is therefore atomic.
 */
#include "engine/web/HtmlView.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <atomic>
#include <thread>

#include "engine/Engine.h"
#include "engine/core/Loop.h"
#include "engine/core/Prefab.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/resources/PackedBitmap.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasDrawList.h"

using namespace engine;

namespace {

using Sizes = std::vector<std::pair<int, int>>;

// Returns a page with one line of text that uses a style sheet.
std::string Page(const std::string& style) {
    return "<html><head><link rel=\"stylesheet\" href=\"" + style +
           "\"></head><body><div>Text</div></body></html>";
}

std::string ImageFile(int width, int height) {
    // Four bytes per pixel, all zero, because the tests compare only the sizes of images.
    const std::vector<std::uint8_t> pixels(std::size_t(width) * height * 4);
    auto file = PackedBitmap::Pack(width, height, pixels);
    return {file.begin(), file.end()};
}

// Delays the reply to a request until the test allows it.
class Gate {
public:
    // Runs on a server thread. The request is reported before the wait, so the test can tell that
    // it has arrived. If the gate is already open, the wait ends at once.
    void Pass() {
        isReached = true;
        isOpen.wait(false);
    }
    bool IsReached() const { return isReached; }
    // A gate stays open from then on. One that is never opened would keep a server thread waiting,
    // and the shutdown with it.
    void Open() {
        isOpen = true;
        isOpen.notify_all();
    }

private:
    std::atomic<bool> isReached = false, isOpen = false;
};

// A view of 400 x 300 pixels, and a web server on the loopback address.
class HtmlViewTest : public testing::Test {
protected:
    HtmlViewTest() {
        // These pages are registered before the server starts. Tests add their own later.
        Serve("/style.css", "body, div { display: block; }");
        Serve("/one", Page("style.css"));
        server.set_keep_alive_max_count(1);  // an idle connection would delay the server's shutdown
        // Binding comes before listening, because the free port that it returns is needed for the
        // addresses.
        host = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();

        StartEngine();
        auto prefab = Prefab::Read(R"({ "name": "canvas", "Canvas": {}, "children": [
            { "name": "view", "at": ["box", 0, 0, 400, 300], "HtmlView": {} } ] })",
                                   "t");
        view = Instantiate(prefab[0])->GetInChildren<HtmlView>();
        view->OnError.Add([this](std::string) { ++errors; });
    }
    ~HtmlViewTest() {
        // The view goes first, while the server still exists. The thread is joined before the
        // gates and the flag, which replies refer to, are destroyed.
        view = nullptr;
        World::Clear();
        Screen::SetSize(Screen::ReferenceSize);
        server.stop();
        thread.join();
    }

    // The reply keeps its own copy of the content, so callers can pass temporary strings. Style
    // sheets and images are sent as "text/html" too.
    void Serve(const std::string& path, const std::string& content) {
        server.Get(path, [content](auto&, auto& reply) { reply.set_content(content, "text/html"); });
    }
    void ServeBehind(Gate& gate, const std::string& path, const std::string& content) {
        // The gate is held by reference and must outlive the server thread. The wait blocks only
        // that thread, so frames continue on the test thread.
        server.Get(path, [&gate, content](auto&, auto& reply) {
            gate.Pass();
            reply.set_content(content, "text/html");
        });
    }

    static void Step() {
        WaitForWebRequests(20);
        StepFrame(Time::frameLength);
    }
    static void StepUntil(auto condition) {
        // The limit turns a condition that is never met into a failure instead of an endless test.
        // The test continues after that failure.
        for (int i = 0; i < 3000 && !condition(); ++i) Step();
        EXPECT_TRUE(condition());
    }
    // Opens a page and waits until it is displayed or has failed.
    void Open(const std::string& path) {
        view->Load(host + path);
        WaitUntilLoaded();
    }
    void WaitUntilLoaded() {
        StepUntil([this] { return !view->IsLoading(); });
    }

    // Waits until this number of images is displayed, and returns the sizes of their textures.
    Sizes WaitForImages(std::size_t count) {
        Sizes sizes;
        // The list is collected anew in each frame, since images come and go. At the limit, the
        // last list is returned, and the caller's comparison then fails. Coverage textures aren't
        // images and are left out.
        for (int i = 0; i < 3000 && sizes.size() != count; ++i) {
            Step();
            sizes.clear();
            for (const auto& batch : Canvas::Of(view->Object())->UpdateDrawList().Quads().batches)
                for (const TextureRef& texture : batch.textures)
                    if (!texture->isCoverage)
                        sizes.emplace_back(texture->bitmap.width, texture->bitmap.height);
        }
        return sizes;
    }

    // While the next page is loading, the current page can still fail, for example if a large image makes it
    // too tall. Expects that the next page opens nevertheless. One of its files must be behind `slowFile`.
    void FailWhileLoading(const std::string& nextPath) {
        // At a width of 400px, an image of 1 x 5000 becomes 2000000px high. The gate lets the page
        // open before that is known.
        ServeBehind(towerImage, "/tower.png", ImageFile(1, 5000));
        Serve("/tower", R"(<html><head>
            <link rel="stylesheet" href="style.css"><style> img { width: 400px; } </style>
            </head><body><img src="tower.png"></body></html>)");
        Open("/tower");

        view->Load(host + nextPath);
        // The next page must really be waiting for its file before the current one fails.
        // Otherwise the two events could happen in the other order.
        StepUntil([this] { return slowFile.IsReached(); });
        towerImage.Open();
        StepUntil([this] { return errors > 0; });
        EXPECT_TRUE(view->IsLoading());

        // The number of errors must remain 1: opening the next page neither repeats the old error
        // nor adds a new one.
        slowFile.Open();
        WaitUntilLoaded();
        EXPECT_EQ(view->Address(), host + nextPath);
        EXPECT_EQ(errors, 1);
    }

    httplib::Server server;
    std::thread thread;
    std::string host;
    Ptr<HtmlView> view;
    int errors = 0;
    Gate towerImage, slowFile;
    // Set on a server thread and read by the test.
    std::atomic<bool> isHiddenImageRequested = false;
};

TEST_F(HtmlViewTest, TheHistoryContainsOnlyDisplayedPages) {
    Serve("/empty.css", "");
    // The extra block follows the closing tag of the page, and the parser still adds it to the
    // body.
    Serve("/two", Page("empty.css") + R"(<div style="display: block; height: 1000px"></div>)");
    Open("/one");
    EXPECT_FALSE(view->CanGoBack());
    Transform& page = view->Object()->transform;
    page.SetAnchoredPosition({0, 10});

    // Repeated taps on a link, before the page has opened, must create only one history entry. The
    // single step back below would otherwise not reach the first page.
    for (int taps = 0; taps < 3; ++taps) view->Load(host + "/two");
    WaitUntilLoaded();
    EXPECT_EQ(view->Address(), host + "/two") << "an empty style sheet is valid";
    EXPECT_GT(page.Size().y, 1000);
    EXPECT_EQ(page.AnchoredPosition().y, 0);
    // This position belongs to the second page and must return when going forward.
    page.SetAnchoredPosition({0, 500});

    view->GoBack();
    WaitUntilLoaded();
    EXPECT_EQ(view->Address(), host + "/one");
    EXPECT_LT(page.Size().y, 100);
    EXPECT_EQ(page.AnchoredPosition().y, 10) << "the scroll position must be restored";
    EXPECT_FALSE(view->CanGoBack());
    EXPECT_TRUE(view->CanGoForward());

    view->GoForward();
    WaitUntilLoaded();
    EXPECT_EQ(view->Address(), host + "/two");
    EXPECT_GT(page.Size().y, 1000);
    EXPECT_EQ(page.AnchoredPosition().y, 500);
    EXPECT_EQ(errors, 0);
}

TEST_F(HtmlViewTest, LinksRespondWhereTheyAreDrawn) {
    // With a doubled screen, positions on the screen and lengths in the page differ, so a missing
    // conversion would make the tap miss.
    Screen::SetSize(2.0f * Screen::ReferenceSize);
    Serve("/link", R"(<div style="height: 100px"></div>
        <a href="/one"><div style="height: 20px; background: #FF0000"></div></a>)");
    Open("/link");

    PointerEvent tap;
    int redCorners = 0;
    for (const QuadVertex& corner : Canvas::Of(view->Object())->UpdateDrawList().Quads().vertices) {
        const bool isRed = corner.color[0] == 255 && corner.color[1] == 0;
        if (!isRed) continue;
        // Adds up all corners of the red block. Their average is its middle, in the same
        // coordinates in which it was drawn.
        tap.position += glm::vec2(corner.position);
        ++redCorners;
    }
    // Stops here if the block wasn't drawn, before the division by the number of corners.
    ASSERT_GT(redCorners, 0);
    tap.position /= redCorners;
    view->OnPointerClick(tap);
    WaitUntilLoaded();
    EXPECT_EQ(view->Address(), host + "/one");
}

TEST_F(HtmlViewTest, EveryPageThatFailsReportsAnError) {
    std::string nestedBlocks;
    for (int i = 0; i < 20000; ++i) nestedBlocks += "<div>";
    Serve("/deep", nestedBlocks);
    Serve("/long", std::string(2 << 20, '-'));
    Serve("/unstyled", Page("missing.css"));

    // The pages fail for different reasons: a missing style sheet, a missing page, too many
    // levels, and 2 MiB of text. The first one comes again at the end, because a failure that
    // happened before must be reported again.
    for (const char* path : {"/unstyled", "/missing", "/deep", "/long", "/unstyled"}) {
        SCOPED_TRACE(path);
        Open("/one");
        // Reading the counter also resets it, so each page is checked for exactly one error of its
        // own.
        EXPECT_EQ(std::exchange(errors, 0), 0);

        Open(path);
        EXPECT_EQ(std::exchange(errors, 0), 1);
        EXPECT_EQ(view->Address(), "");

        // A failed page must not cost the user the way back to the page before it.
        view->GoBack();
        WaitUntilLoaded();
        EXPECT_EQ(view->Address(), host + "/one");
    }
}

TEST_F(HtmlViewTest, ASlowPageOpensAfterAnErrorOfThePreviousOne) {
    // Here the page itself is late, so the view has nothing of it when the error occurs.
    ServeBehind(slowFile, "/slow", Page("style.css"));
    FailWhileLoading("/slow");
}

TEST_F(HtmlViewTest, APageWithASlowStyleOpensAfterAnErrorOfThePreviousOne) {
    // Here the page has arrived and only its style sheet is missing, a later stage of loading than
    // in the test above.
    ServeBehind(slowFile, "/slow.css", "div { display: block; }");
    Serve("/slowstyle", Page("slow.css"));
    FailWhileLoading("/slowstyle");
}

// Only images near the visible part of the page are decoded, at their displayed resolution.
TEST_F(HtmlViewTest, KeepsOnlyImagesNearTheVisiblePart) {
    server.Get("/hidden.png", [this](auto&, auto&) { isHiddenImageRequested = true; });
    Serve("/large.png", ImageFile(800, 400));
    Serve("/banner.png", ImageFile(300, 100));
    Serve("/images", R"(<html><head>
        <link rel="stylesheet" href="style.css"><style>
        .hidden { display: none; } .small { width: 40px; height: 20px; }
        </style></head><body><img class="hidden" src="hidden.png"><img class="small" src="large.png">
        <div style="height: 4000px"></div><img src="banner.png"></body></html>)");

    Open("/images");
    // 40px x 20px are 60 x 30 pixels at 1.5 pixels per px, so the file of 800 x 400 isn't kept at
    // full size.
    EXPECT_EQ(WaitForImages(1), (Sizes{{60, 30}}));
    EXPECT_FALSE(isHiddenImageRequested);

    Transform& page = view->Object()->transform;
    // The block of 4000px takes 6000 pixels. The page exceeds 6100 only when the size of the last
    // image is known.
    StepUntil([&] { return page.Size().y > 6100; });  // the last image has its original size
    // Moving the page up brings its end into view. The first image is then far away and must be
    // gone, so that one image remains.
    page.SetAnchoredPosition(page.AnchoredPosition() + glm::vec2(0, 6000));
    EXPECT_EQ(WaitForImages(1), (Sizes{{300, 100}}));
    EXPECT_EQ(errors, 0);
}

// Huge images are decoded one at a time. If the first image leaves the screen before it is decoded, the
// second one must still appear.
TEST_F(HtmlViewTest, AnImageLoadsAfterAnAbandonedOne) {
    Serve("/huge.png", ImageFile(3000, 3000));
    // The different queries make two addresses out of one file, so the second image can't simply
    // reuse the first.
    Serve("/album", R"(<html><head>
        <link rel="stylesheet" href="style.css"><style> img { width: 2000px; } </style>
        </head><body><div><img src="huge.png?1"></div>
        <div style="height: 4000px"></div><div><img src="huge.png?2"></div></body></html>)");

    Open("/album");
    Transform& page = view->Object()->transform;
    // Each image is 2000px or 3000 pixels high, and the block between them 6000, which makes
    // 12000.
    StepUntil([&] { return page.Size().y >= 12000; });  // the sizes of both images are known
    // 9000 pixels are the first image and the block, so the second image is now at the top of the
    // view.
    page.SetAnchoredPosition(page.AnchoredPosition() + glm::vec2(0, 9000));
    EXPECT_EQ(WaitForImages(1), (Sizes{{3000, 3000}}));
}

}  // namespace
