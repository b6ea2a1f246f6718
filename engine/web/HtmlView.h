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
    bool CanGoBack() const override { return currentEntry > 0; }
    bool CanGoForward() const override { return currentEntry + 1 < history.size(); }
    void GoBack() override { GoTo(currentEntry - 1); }
    void GoForward() override { GoTo(currentEntry + 1); }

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

        double PixelCount() const { return double(size.x) * size.y; }
    };
    // A vertical range of the page, in reference pixels from its top.
    struct Rows {
        float top = 0, bottom = 0;

        float Height() const { return bottom - top; }
        bool operator==(const Rows&) const = default;
    };

    void GoTo(std::size_t index);
    bool FinishPageDownload();
    void OpenCurrentPage();
    void FinishLoading();
    bool IsResized() const;
    void LayOutPage();
    void FitHeightToPage();
    void Fail(std::string error, bool isNextPageLoading = false);
    void FailDisplayedPage();

    const std::string* StyleSheet(const std::string& address) override;
    glm::ivec2 ImageSize(const std::string& address) override;
    TextureRef ImageTexture(const std::string& address, glm::vec2 displayedSize) override;
    File& Fetch(const std::string& address);
    bool MayDecode(const File& next) const;
    bool DisplayDecodedImages();
    bool ProcessDownloads();
    static void FinishDownload(File& file);
    bool KeepWithinMemoryLimit();

    void DrawPage();
    void ReleaseHiddenImages();
    double ImagePixels() const;
    void DrawHighlight();
    Rows VisibleRows() const;
    bool HasDrawnMargin() const;

    HtmlPage::Target TargetAt(const PointerEvent& event) const;

    std::vector<HistoryEntry> history;
    std::size_t currentEntry = 0;  // index in `history`
    std::string displayedAddress;
    WebRequest pageRequest;  // downloads the HTML source of the current entry
    bool isLoading = false;  // true until the current entry's page is displayed or has failed
    std::unordered_map<std::string, File> files;
    std::string styleError;  // error message if a style sheet of the page being opened couldn't be loaded

    std::unique_ptr<HtmlPage> page;
    // The rendered part of the page, which is larger than the visible area. Positions are in reference
    // pixels, relative to the page's upper left corner.
    UiMesh drawnMesh;
    Rows drawnRows;                  // the part of the page that drawnMesh contains
    HtmlPage::Target pressedTarget;  // the link or button that is being pressed
    int pageWidth = 0;               // in screen pixels
    float scale = 0;
    mutable Rows builtRows;  // the part of the page that was visible in the last call to Build

    BOOST_DESCRIBE_CLASS(HtmlView, (WebView), (), (), ())
};

}  // namespace engine
