#pragma once
#include <unordered_map>

#include "engine/ui/Pointer.h"
#include "engine/web/HtmlPage.h"
#include "engine/web/WebRequest.h"
#include "engine/web/WebView.h"

namespace engine {

// Displays HTML pages as the content of a scroll view. The element is as wide as the view and as high as the
// page. The current page stays visible until the next page and its style sheets have loaded; images appear as
// they arrive.
class HtmlView : public WebView,
                 public PointerDownHandler,
                 public PointerUpHandler,
                 public PointerClickHandler,
                 private HtmlPage::Files {
public:
    void Load(const std::string& address) override;
    bool IsLoading() const override { return isLoading; }
    const std::string& Address() const override { return displayedAddress; }
    bool CanGoBack() const override { return current > 0; }
    bool CanGoForward() const override { return current + 1 < history.size(); }
    void GoBack() override { GoTo(current - 1); }
    void GoForward() override { GoTo(current + 1); }

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnFrame() override;
    bool SnapsToPixels() const override { return true; }

protected:
    void Build(UiMesh& mesh) const override;
    bool IsOutdated() const override;

private:
    // A page in the history. Its HTML source is kept, so the page is displayed immediately when the player
    // goes back.
    struct HistoryEntry {
        std::string address;
        std::string html;
        float scrollPosition = 0;
        bool wasDisplayed = false;
    };
    // A style sheet or image that a page refers to.
    struct File {
        WebRequest request;  // the download; empty once it has finished
        std::string text, error;
        std::vector<std::uint8_t> imageBytes;  // contents of the file if it is an image; otherwise empty
        glm::ivec2 size{0};                    // image size in pixels
        // The image, downscaled to its displayed size. Null while the image isn't near the visible area.
        TextureRef texture;
        TextureRef decoding;  // replaces `texture` once it is decoded
        bool isUsedByPage = false, isDrawn = false;
    };

    const std::string* StyleSheet(const std::string& address) override;
    glm::ivec2 ImageSize(const std::string& address) override;
    TextureRef ImageTexture(const std::string& address, glm::vec2 displayedSize) override;
    File& Fetch(const std::string& address);
    bool MayDecode(const File& next) const;
    bool DisplayDecodedImages();
    bool ProcessDownloads();
    static void FinishDownload(File& file);
    bool ExceedsMemoryLimit();

    void GoTo(std::size_t index);
    void Open();
    void FinishLoading();
    bool IsResized() const;
    void LayOutPage();
    void FitPage();
    void Fail(std::string error, bool isNextPageLoading = false);
    void FailDisplayedPage();
    void Draw();
    void ReleaseHiddenImages();
    double ImagePixels() const;
    void DrawHighlight();
    HtmlPage::Target TargetAt(const PointerEvent& event) const;
    glm::vec2 VisibleRows() const;
    bool HasDrawnMargin() const;

    std::vector<HistoryEntry> history;
    std::size_t current = 0;
    std::string displayedAddress;
    WebRequest request;
    bool isLoading = false;
    std::unordered_map<std::string, File> files;
    std::string styleError;  // error message if a style sheet of the page being opened couldn't be loaded

    std::unique_ptr<HtmlPage> page;
    // The rendered part of the page, which is larger than the visible area. Positions are in reference
    // pixels, relative to the page's upper left corner.
    UiMesh drawnMesh;
    glm::vec2 drawnRows{0};          // the vertical range of drawnMesh, in reference pixels
    HtmlPage::Target pressedTarget;  // the link or button that is being pressed
    int pageWidth = 0;               // in screen pixels
    float scale = 0;
    mutable glm::vec2 meshRows{0};  // the vertical range that was visible in the last call to Build

    BOOST_DESCRIBE_CLASS(HtmlView, (WebView), (), (), ())
};

}  // namespace engine
