#include "engine/web/HtmlView.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <atomic>
#include <thread>

#include "engine/Engine.h"
#include "engine/core/Loop.h"
#include "engine/core/Prefab.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/resources/PackedBitmap.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasDrawList.h"

using namespace engine;

namespace {

// A view of 400 x 300 pixels, and a web server on the loopback address.
class HtmlViewTest : public testing::Test {
protected:
    HtmlViewTest() {
        const std::map<std::string, std::string> files = {{"/style.css", "body, div { display: block; }"},
                                                          {"/empty.css", ""},
                                                          {"/one", Page("style.css")},
                                                          {"/two", Page("empty.css")},
                                                          {"/unstyled", Page("missing.css")},
                                                          {"/long", std::string(2 << 20, '-')},
                                                          {"/images", R"(<html><head>
            <link rel="stylesheet" href="style.css"><style>
            .hidden { display: none; } .small { width: 40px; height: 20px; }
            </style></head><body><img class="hidden" src="hidden.png"><img class="small" src="large.png">
            <div style="height: 4000px"></div><img src="banner.png"></body></html>)"},
                                                          {"/album", R"(<html><head>
            <link rel="stylesheet" href="style.css"><style> img { width: 2000px; } </style>
            </head><body><div><img src="huge.png?1"></div>
            <div style="height: 4000px"></div><div><img src="huge.png?2"></div></body></html>)"},
                                                          {"/huge.png", ImageFile(3000, 3000)},
                                                          {"/large.png", ImageFile(800, 400)},
                                                          {"/banner.png", ImageFile(300, 100)},
                                                          {"/tower", R"(<html><head>
            <link rel="stylesheet" href="style.css"><style> img { width: 400px; } </style>
            </head><body><img src="tower.png"></body></html>)"},
                                                          {"/slowstyle", Page("slow.css")},
                                                          {"/deep", [] {
                                                               std::string text;
                                                               for (int i = 0; i < 20000; ++i)
                                                                   text += "<div>";
                                                               return text;
                                                           }()}};
        for (const auto& [path, text] : files)
            server.Get(path, [text = text](auto&, auto& reply) { reply.set_content(text, "text/html"); });
        server.Get("/hidden.png", [this](auto&, auto&) { isHiddenImageRequested = true; });
        server.Get("/tower.png", [this](auto&, auto& reply) {
            isImageReady.wait(false);
            reply.set_content(ImageFile(1, 5000), "image/png");
        });
        for (const char* path : {"/slow", "/slow.css"})
            server.Get(path, [this, path](auto&, auto& reply) {
                isSlowFileRequested = true;
                isSlowFileReady.wait(false);
                reply.set_content(
                    path == std::string("/slow") ? Page("style.css") : "div { display: block; }",
                    "text/html");
            });
        server.set_keep_alive_max_count(1);  // an idle connection would delay the server's shutdown
        host = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();

        StartEngine();
        auto canvas = Instantiate(Prefab::Read(R"({ "name": "canvas", "Canvas": {}, "children": [
            { "name": "view", "at": ["box", 0, 0, 400, 300], "HtmlView": {} } ] })",
                                               "t")[0]);
        view = canvas->GetInChildren<HtmlView>();
        view->OnError.Add([this](std::string) { ++errors; });
    }
    ~HtmlViewTest() {
        view = nullptr;
        World::Clear();
        server.stop();
        thread.join();
    }

    static std::string ImageFile(int width, int height) {
        const std::vector<std::uint8_t> pixels(std::size_t(width) * height * 4);
        auto file = PackedBitmap::Pack(width, height, pixels);
        return {file.begin(), file.end()};
    }

    static std::string Page(const std::string& style) {
        return "<html><head><link rel=\"stylesheet\" href=\"" + style +
               "\"></head><body><div>Text</div></body></html>";
    }
    void StepUntil(auto condition) {
        for (int i = 0; i < 3000 && !condition(); ++i) {
            WaitForWebRequests(20);
            StepFrame(Time::frameLength);
        }
        EXPECT_TRUE(condition());
    }
    void WaitUntilLoaded() {
        StepUntil([this] { return !view->IsLoading(); });
    }

    // Makes the displayed page fail while the next one is loading, and expects that the next one opens.
    void FailWhileLoading(const std::string& next) {
        view->Load(host + "/tower");
        WaitUntilLoaded();
        view->Load(host + next);
        StepUntil([this] { return isSlowFileRequested.load(); });
        isImageReady = true;
        isImageReady.notify_all();
        StepUntil([this] { return errors > 0; });
        EXPECT_TRUE(view->IsLoading());
        isSlowFileReady = true;
        isSlowFileReady.notify_all();
        WaitUntilLoaded();
        EXPECT_EQ(view->Address(), host + next);
        EXPECT_EQ(errors, 1);
    }

    // Waits until this number of images is displayed, and returns the sizes of their textures.
    std::vector<std::pair<int, int>> WaitForImages(std::size_t count) {
        std::vector<std::pair<int, int>> sizes;
        for (int i = 0; i < 3000 && sizes.size() != count; ++i) {
            WaitForWebRequests(20);
            StepFrame(Time::frameLength);
            sizes.clear();
            for (const auto& batch : Canvas::Of(view->Object())->UpdateDrawList().Quads().batches)
                for (const TextureRef& texture : batch.textures)
                    if (!texture->isCoverage)
                        sizes.emplace_back(texture->bitmap.width, texture->bitmap.height);
        }
        return sizes;
    }

    httplib::Server server;
    std::thread thread;
    std::string host;
    Ptr<HtmlView> view;
    int errors = 0;
    std::atomic<bool> isHiddenImageRequested = false;
    std::atomic<bool> isImageReady = false, isSlowFileRequested = false, isSlowFileReady = false;
};

TEST_F(HtmlViewTest, TheHistoryContainsOnlyDisplayedPages) {
    view->Load(host + "/one");
    WaitUntilLoaded();
    EXPECT_FALSE(view->CanGoBack());
    for (int taps = 0; taps < 3; ++taps) view->Load(host + "/two");
    WaitUntilLoaded();
    EXPECT_EQ(view->Address(), host + "/two") << "an empty style sheet is valid";
    view->GoBack();
    WaitUntilLoaded();
    EXPECT_EQ(view->Address(), host + "/one");
    EXPECT_FALSE(view->CanGoBack());
    EXPECT_TRUE(view->CanGoForward());
    EXPECT_EQ(errors, 0);
}

TEST_F(HtmlViewTest, EveryPageThatFailsReportsAnError) {
    for (const char* page : {"/unstyled", "/missing", "/deep", "/long", "/unstyled"}) {
        view->Load(host + "/one");
        WaitUntilLoaded();
        EXPECT_EQ(std::exchange(errors, 0), 0);
        view->Load(host + page);
        WaitUntilLoaded();
        EXPECT_EQ(std::exchange(errors, 0), 1) << page;
        EXPECT_EQ(view->Address(), "");
        view->GoBack();
        WaitUntilLoaded();
        EXPECT_EQ(view->Address(), host + "/one");
    }
}

// While the next page is loading, the current page can still fail, for example if a large image makes it too
// tall.
TEST_F(HtmlViewTest, ASlowPageOpensAfterAnErrorOfThePreviousOne) { FailWhileLoading("/slow"); }
TEST_F(HtmlViewTest, APageWithASlowStyleOpensAfterAnErrorOfThePreviousOne) { FailWhileLoading("/slowstyle"); }

// Only images near the visible part of the page are decoded, at their displayed resolution.
TEST_F(HtmlViewTest, KeepsOnlyImagesNearTheVisiblePart) {
    using Sizes = std::vector<std::pair<int, int>>;
    view->Load(host + "/images");
    WaitUntilLoaded();
    EXPECT_EQ(WaitForImages(1), (Sizes{{60, 30}}));
    EXPECT_FALSE(isHiddenImageRequested);
    Transform& page = view->Object()->transform;
    EXPECT_GT(page.Size().y, 6100) << "the last image must have its original size";
    page.SetAnchoredPosition(page.AnchoredPosition() + glm::vec2(0, 6000));
    EXPECT_EQ(WaitForImages(1), (Sizes{{300, 100}}));
    EXPECT_EQ(errors, 0);
}

// Huge images are decoded one at a time. If the first image leaves the screen before it is decoded, the
// second one must still appear.
TEST_F(HtmlViewTest, AnImageLoadsAfterAnAbandonedOne) {
    view->Load(host + "/album");
    WaitUntilLoaded();
    Transform& page = view->Object()->transform;
    for (int i = 0; i < 3000 && page.Size().y < 12000; ++i) {
        WaitForWebRequests(20);
        StepFrame(Time::frameLength);
    }
    page.SetAnchoredPosition(page.AnchoredPosition() + glm::vec2(0, 9000));
    EXPECT_EQ(WaitForImages(1), (std::vector<std::pair<int, int>>{{3000, 3000}}));
}

}  // namespace
