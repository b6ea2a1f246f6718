#pragma once
#include <unordered_map>

#include "engine/ui/Pointer.h"
#include "engine/web/HtmlPage.h"
#include "engine/web/WebRequest.h"
#include "engine/web/WebView.h"

namespace engine {

// Displays HTML pages as the content of a scroll view. It is as wide as the view and as high as the page. The
// current page stays visible until the next one and its style sheets have loaded; images appear as they
// arrive.
class HtmlView : public WebView,
                 public PointerDownHandler,
                 public PointerUpHandler,
                 public PointerClickHandler,
                 private HtmlPage::Files {
public:
    void Load(const std::string& address) override;
    bool IsLoading() const override { return isLoading; }
    const std::string& Address() const override { return shownAddress; }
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
    // A page in the history. Its text is kept, so that the page is displayed immediately when the player goes
    // back.
    struct HistoryEntry {
        std::string address;
        std::string text;
        float scrolled = 0;
        bool wasShown = false;
    };
    struct File {
        WebRequest request;  // empty after it has succeeded or failed
        std::string text, error;
        std::vector<std::uint8_t> imageBytes;  // the encoded image, if the file is one
        glm::ivec2 size{0};
        TextureRef shown, decoding;  // downscaled to the displayed size; null while the image isn't drawn
        bool isUsedByPage = false, isDrawn = false;
    };

    const std::string* StyleSheet(const std::string& address) override;
    glm::ivec2 ImageSize(const std::string& address) override;
    TextureRef ImageTexture(const std::string& address, glm::vec2 shownSize) override;
    File& Fetch(const std::string& address);
    bool MayDecode(const File& next) const;
    bool TakeDecoded();
    bool TakeFiles();
    bool ExceedsMemoryLimit();

    void GoTo(std::size_t index);
    void Open();
    void FitPage();
    void Fail(std::string error);
    void Draw();
    HtmlPage::Target TargetAt(const PointerEvent& event) const;
    glm::vec2 ShownRows() const;
    bool IsDrawnAround() const;

    std::vector<HistoryEntry> history;
    std::size_t current = 0;
    std::string shownAddress;
    WebRequest request;
    bool isLoading = false;
    std::unordered_map<std::string, File> files;
    std::string styleError;  // error of a style sheet of the page that is being opened

    std::unique_ptr<HtmlPage> page;
    UiMesh drawn;  // the part near the visible area, in reference pixels from the page's upper left corner
    glm::vec2 drawnRows{0};
    HtmlPage::Target pressed;
    int pageWidth = 0;  // in screen pixels
    float scale = 0;
    mutable glm::vec2 builtRows{0};

    BOOST_DESCRIBE_CLASS(HtmlView, (WebView), (), (), ())
};

}  // namespace engine
