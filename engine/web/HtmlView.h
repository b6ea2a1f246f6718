#pragma once
#include <unordered_map>

#include "engine/ui/Pointer.h"
#include "engine/web/HtmlPage.h"
#include "engine/web/WebRequest.h"
#include "engine/web/WebView.h"

namespace engine {

// Shows pages of text and pictures as the content of a scroll view: as wide as that, and as high as the page.
// A page stays on show until the next one has come with its style sheets; pictures follow when they are
// there.
class HtmlView : public WebView,
                 public PointerDownHandler,
                 public PointerUpHandler,
                 public PointerClickHandler,
                 private HtmlPage::Files {
public:
    void Load(const std::string& address) override;
    bool IsLoading() const override { return isLoading; }
    const std::string& Address() const override { return shownAddress; }
    bool CanGoBack() const override { return now > 0; }
    bool CanGoForward() const override { return now + 1 < visits.size(); }
    void GoBack() override { GoTo(now - 1); }
    void GoForward() override { GoTo(now + 1); }

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnFrame() override;
    bool WantsWholePixels() const override { return true; }

protected:
    void Build(UiMesh& mesh) const override;
    bool IsOutdated() const override;

private:
    // A page on the player's way, kept so that going back shows it at once.
    struct Visit {
        std::string address;
        std::string text;
        float scrolled = 0;
        bool wasShown = false;
    };
    struct File {
        WebRequest request;  // until it is there, or isn't to be had
        std::string text, error;
        std::vector<std::uint8_t> picture;  // as it came, if it is one
        glm::ivec2 size{0};
        TextureRef shown, decoding;  // no larger than it is drawn, and only while it is
        bool isOfPage = false, isDrawn = false;
    };

    const std::string* StyleSheet(const std::string& address) override;
    glm::ivec2 PictureSize(const std::string& address) override;
    TextureRef Picture(const std::string& address, glm::vec2 shownSize) override;
    File& Fetch(const std::string& address);
    bool MayDecode(const File& next) const;
    bool TakeDecoded();
    bool TakeFiles();
    bool HoldsTooMuch();

    void GoTo(std::size_t visit);
    void Open();
    void FitPage();
    void Fail(std::string error);
    void Draw();
    HtmlPage::Target TargetAt(const PointerEvent& event) const;
    glm::vec2 ShownRows() const;
    bool IsDrawnAround() const;

    std::vector<Visit> visits;
    std::size_t now = 0;
    std::string shownAddress;
    WebRequest request;
    bool isLoading = false;
    std::unordered_map<std::string, File> files;
    std::string styleError;  // of the page that is being made

    std::unique_ptr<HtmlPage> page;
    UiMesh drawn;  // what is near on the page, in reference pixels from its upper left corner
    glm::vec2 drawnRows{0};
    HtmlPage::Target pressed;
    int pageWidth = 0;  // in pixels of the screen
    float scale = 0;
    mutable glm::vec2 builtRows{0};

    BOOST_DESCRIBE_CLASS(HtmlView, (WebView), (), (), ())
};

}  // namespace engine
