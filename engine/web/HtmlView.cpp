#include "engine/web/HtmlView.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Register.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "engine/web/RoundedRect.h"

namespace engine {
namespace {

constexpr int idleTimeoutSeconds = 20;  // a download fails after this time without data
constexpr std::size_t maxPageBytes = 1 << 20, maxFileBytes = 16 << 20;
constexpr std::size_t maxTotalBytes = 64 << 20;  // total size of all downloaded files
// Maximum total number of pixels of all images near the visible area. Pages that exceed it aren't displayed.
constexpr double maxImagePixels = 24e6;
// Maximum number of pixels that are decoded at the same time. A larger image is decoded alone.
constexpr double maxDecodingPixels = 8e6;
constexpr const char* pageTooLarge = "The page is too large";

// Requests with headers don't follow redirects (see WebRequest). The page therefore always comes from
// `address`, and its relative links can be resolved with it.
WebRequest SendGet(const std::string& address, const char* acceptedType, std::size_t maxBytes) {
    return WebRequest::Get(address, {.headers = {{"Accept", acceptedType}},
                                     .idleTimeoutSeconds = idleTimeoutSeconds,
                                     .maxBytes = maxBytes});
}

}  // namespace

// Functions that open pages

void HtmlView::Load(const std::string& address) {
    // Replaces the current history entry if its page was never displayed, so tapping a link repeatedly adds
    // only one entry.
    const bool keepsCurrentEntry = !history.empty() && history[currentEntry].wasDisplayed;
    const std::size_t newEntry = keepsCurrentEntry ? currentEntry + 1 : currentEntry;
    history.resize(newEntry);
    history.push_back({address});
    GoTo(newEntry);
}

void HtmlView::GoTo(std::size_t index) {
    if (index >= history.size()) return;  // GoBack on the first page wraps to the largest index
    if (index != currentEntry && history[currentEntry].wasDisplayed)
        history[currentEntry].scrollPosition = transform().AnchoredPosition().y;

    currentEntry = index;
    isLoading = true;
    pageRequest.Cancel();
    if (history[currentEntry].html.empty())
        pageRequest = SendGet(history[currentEntry].address, "text/html", maxPageBytes);
    else
        OpenCurrentPage();
}

void HtmlView::OnFrame() {
    if (pageRequest.IsDone()) {
        const bool hasPage = FinishPageDownload();
        if (!hasPage) return;
    }

    const bool hasNewStyle = ProcessDownloads();
    if (history.empty()) return;
    const bool isPageDownloading = static_cast<bool>(pageRequest);
    if (!KeepWithinMemoryLimit()) return Fail(pageTooLarge, isPageDownloading);
    const bool awaitsStyle = isLoading && !isPageDownloading;
    if (IsResized() || (awaitsStyle && hasNewStyle)) OpenCurrentPage();

    const bool hasNewImage = DisplayDecodedImages();
    if (page && (hasNewImage || !HasDrawnMargin())) DrawPage();
}

// Opens the page that has been downloaded. Returns false if the download has failed.
bool HtmlView::FinishPageDownload() {
    WebRequest done = std::move(pageRequest);
    const bool hasPage = done.Error().empty() && done.Bytes() && !done.Bytes()->empty();
    if (!hasPage) {
        Fail(done.Error());
        return false;
    }
    history[currentEntry].html = done.TakeBytes();
    OpenCurrentPage();
    return true;
}

// Returns true if the page was laid out for another width or screen resolution.
bool HtmlView::IsResized() const {
    const Ptr<Canvas> canvas = Canvas::Of(Object());
    if (!page || !canvas) return false;
    return scale != canvas->ScaleFactor() || pageWidth != std::lround(transform().Size().x * scale);
}

// Lays out the current page of the history and displays it, unless its style sheets are still loading.
void HtmlView::OpenCurrentPage() {
    const HistoryEntry& entry = history[currentEntry];
    if (entry.html.empty()) return;

    scale = Canvas::Of(Object())->ScaleFactor();
    pageWidth = static_cast<int>(std::lround(transform().Size().x * scale));
    styleError.clear();
    for (auto& [address, file] : files) file.isUsedByPage = false;
    std::unique_ptr<HtmlPage> newPage(new HtmlPage(entry.html, entry.address, *this, pageWidth, scale));
    if (newPage->IsRefused()) return Fail(pageTooLarge);
    if (!styleError.empty()) return Fail(styleError);
    if (!newPage->AreStylesLoaded()) return;  // OnFrame tries again when they have loaded

    page = std::move(newPage);
    pressedTarget = {};
    FitHeightToPage();
    if (isLoading) FinishLoading();
}

void HtmlView::FinishLoading() {
    isLoading = false;
    HistoryEntry& entry = history[currentEntry];
    entry.wasDisplayed = true;
    transform().SetAnchoredPosition({transform().AnchoredPosition().x, entry.scrollPosition});
    if (auto scroll = Object()->GetInParents<ScrollView>()) scroll->StopMovement();
    displayedAddress = entry.address;
    OnLoaded(displayedAddress);
}

// Lays out the displayed page again, because the sizes of its images have changed.
void HtmlView::LayOutPage() {
    page->LayOut();
    if (page->IsRefused())
        FailDisplayedPage();
    else
        FitHeightToPage();
}

// Adjusts the element's height to the page, and makes OnFrame draw the page again.
void HtmlView::FitHeightToPage() {
    transform().SetSize({transform().Size().x, page->Height() / scale});
    drawnRows = {};
}

// Removes the displayed page and reports an error.
void HtmlView::Fail(std::string error, bool isNextPageLoading) {
    isLoading = isNextPageLoading;
    page = nullptr;
    // Remove files that have failed or are still loading, so they are requested again when a page needs them.
    std::erase_if(files, [](const auto& file) { return file.second.request || !file.second.error.empty(); });
    displayedAddress.clear();
    drawnMesh.Clear();
    InvalidateMesh();
    OnError(error.empty() ? "The page is empty" : std::move(error));
}

// Removes the displayed page because it is too large. If the next page is already loading, it continues to
// load.
void HtmlView::FailDisplayedPage() {
    Fail(pageTooLarge, isLoading);
    if (isLoading && !pageRequest)
        OpenCurrentPage();  // restarts the next page's downloads, which Fail has cancelled
}

// Functions that load style sheets and images

// Returns a style sheet or image, and starts its download when it is needed for the first time.
HtmlView::File& HtmlView::Fetch(const std::string& address) {
    auto [entry, isNew] = files.try_emplace(address);
    File& file = entry->second;
    if (isNew) file.request = SendGet(address, "*/*", maxFileBytes);
    file.isUsedByPage = true;
    return file;
}

// A missing style sheet is an error, because the page would be unreadable without it.
const std::string* HtmlView::StyleSheet(const std::string& address) {
    const File& file = Fetch(address);
    if (!file.error.empty()) styleError = file.error;
    return file.request ? nullptr : &file.text;
}

glm::ivec2 HtmlView::ImageSize(const std::string& address) { return Fetch(address).size; }

TextureRef HtmlView::ImageTexture(const std::string& address, glm::vec2 displayedSize) {
    File& file = Fetch(address);
    if (file.imageBytes.empty()) return nullptr;
    file.isDrawn = true;

    const glm::vec2 displayedScale = displayedSize / glm::vec2(file.size);
    const float neededScale = std::min(1.0f, std::max(displayedScale.x, displayedScale.y));
    const TextureRef& latestTexture = file.decoding ? file.decoding : file.texture;
    const bool isSharp = latestTexture && latestTexture->Scale() >= neededScale;
    if (!isSharp && MayDecode(file)) {
        const std::string name = address.substr(0, address.find('?'));
        file.decoding = Texture::FromFile(name, file.imageBytes, neededScale);
    }
    return file.texture;
}

// Returns true if the image may be decoded now. Decoding needs several times as much memory as the decoded
// image, so large images wait until other images are decoded.
bool HtmlView::MayDecode(const File& next) const {
    double pixels = 0;
    for (const auto& [address, file] : files)
        if (file.decoding) pixels += file.PixelCount();
    return pixels == 0 || pixels + next.PixelCount() <= maxDecodingPixels;
}

// Returns true if images have been decoded since the last call and the page must be drawn again.
bool HtmlView::DisplayDecodedImages() {
    bool hasNewImage = false;
    for (auto& [address, file] : files) {
        if (!file.decoding || !file.decoding->IsDecoded()) continue;
        file.texture = std::exchange(file.decoding, nullptr);
        file.texture->AwaitDecoding();
        // If the image file is damaged, the bitmap is empty. Discard the file, so it isn't decoded again.
        if (file.texture->bitmap.pixels.empty()) {
            file.texture = nullptr;
            file.imageBytes.clear();
        }
        hasNewImage = true;
    }
    return hasNewImage;
}

// Processes finished downloads. Returns true if any of them isn't an image, and may therefore be a style
// sheet.
bool HtmlView::ProcessDownloads() {
    bool hasNewStyle = false;
    bool hasNewImage = false;
    for (auto& [address, file] : files) {
        if (!file.request || !file.request.IsDone()) continue;
        FinishDownload(file);
        const bool isImage = !file.imageBytes.empty();
        if (isImage)
            hasNewImage = true;
        else
            hasNewStyle = true;
    }
    if (hasNewImage && page) LayOutPage();
    return hasNewStyle;
}

void HtmlView::FinishDownload(File& file) {
    WebRequest done = std::move(file.request);
    file.error = done.Error();
    if (file.error.empty()) file.text = done.TakeBytes();

    std::vector<std::uint8_t> bytes(file.text.begin(), file.text.end());
    const std::optional<glm::ivec2> imageSize = engine::Bitmap::SizeOf(bytes);
    if (!imageSize) return;
    file.size = *imageSize;
    file.imageBytes = std::move(bytes);
    file.text.clear();
}

// If the downloaded files exceed maxTotalBytes, removes those of earlier pages. If the current page alone
// exceeds the limit, removes all files and returns false.
bool HtmlView::KeepWithinMemoryLimit() {
    auto totalBytes = [this] {
        std::size_t bytes = 0;
        for (const auto& [address, file] : files)
            bytes += file.request.ReceivedBytes() + file.text.size() + file.imageBytes.size();
        return bytes;
    };
    if (totalBytes() <= maxTotalBytes) return true;

    std::erase_if(files, [](const auto& file) { return !file.second.isUsedByPage; });
    if (totalBytes() <= maxTotalBytes) return true;

    files.clear();
    return false;
}

// Functions that draw the page

// Draws only the part of the page near the visible area, so images elsewhere on the page don't take up
// memory.
void HtmlView::DrawPage() {
    const Rows visible = VisibleRows();
    const float margin = 2 * visible.Height();
    drawnRows = {visible.top - margin, visible.bottom + margin};

    for (auto& [address, file] : files) file.isDrawn = false;
    drawnMesh.Clear();
    page->Draw(drawnMesh, static_cast<int>(drawnRows.top * scale),
               static_cast<int>(drawnRows.bottom * scale));
    ReleaseHiddenImages();
    if (ImagePixels() > maxImagePixels) {
        files.clear();
        return FailDisplayedPage();
    }

    if (pressedTarget.IsVisible()) DrawHighlight();
    for (UiVertex& vertex : drawnMesh.vertices)
        vertex.position = glm::vec3(vertex.position.x / scale, -vertex.position.y / scale, 0);
    InvalidateMesh();
}

// Doesn't reset `decoding`: images that are still being decoded take up memory, and MayDecode must count
// them.
void HtmlView::ReleaseHiddenImages() {
    for (auto& [address, file] : files)
        if (!file.isDrawn) file.texture = nullptr;
}

// Returns the total number of pixels of all decoded images.
double HtmlView::ImagePixels() const {
    double pixels = 0;
    for (const auto& [address, file] : files) {
        if (!file.texture) continue;
        const float textureScale = file.texture->Scale();
        pixels += file.PixelCount() * textureScale * textureScale;
    }
    return pixels;
}

void HtmlView::DrawHighlight() {
    const engine::Color transparentWhite(1, 1, 1, 0.12f);
    const engine::Color transparentGrey(0.5f, 0.5f, 0.5f, 0.3f);
    const bool hasBackground = page->BackgroundColor().a > 0;
    const RoundedRect area{.min = pressedTarget.min, .max = pressedTarget.max};
    area.Fill(drawnMesh, hasBackground ? transparentGrey : transparentWhite);
}

HtmlView::Rows HtmlView::VisibleRows() const {
    const float top = transform().AnchoredPosition().y;  // the scroll view moves this element up
    Ptr<SceneObject> viewport = Object()->Parent();
    return {top, top + (viewport ? viewport->transform.Size().y : 0)};
}

// Returns true if the rendered part of the page extends beyond the visible area by at least one view height,
// both above and below.
bool HtmlView::HasDrawnMargin() const {
    const Rows visible = VisibleRows();
    const float margin = visible.Height();
    return visible.top - margin >= drawnRows.top && visible.bottom + margin <= drawnRows.bottom;
}

bool HtmlView::IsOutdated() const { return VisibleRows() != builtRows; }

void HtmlView::Build(UiMesh& mesh) const {
    builtRows = VisibleRows();
    mesh.textures = drawnMesh.textures;
    const glm::vec3 topLeft(transform().RectMin().x, transform().RectMax().y, 0);
    if (page && page->BackgroundColor().a > 0) {
        const UiMesh::Box visibleArea{
            .min = {topLeft.x, topLeft.y - builtRows.bottom},
            .max = {transform().RectMax().x, topLeft.y - builtRows.top},
        };
        mesh.AddQuad(visibleArea, {}, page->BackgroundColor(), UiMesh::noTexture);
    }

    for (std::size_t i = 0; i < drawnMesh.vertices.size(); i += 4) {
        const UiVertex* quad = &drawnMesh.vertices[i];
        // Y points up in the mesh, so it is the negative row on the page.
        const auto [low, high] = std::minmax({quad[0].position.y, quad[1].position.y, quad[2].position.y});
        const bool isVisible = -low >= builtRows.top && -high <= builtRows.bottom;
        if (!isVisible) continue;
        for (int k = 0; k < 4; ++k) {
            mesh.vertices.push_back(quad[k]);
            mesh.vertices.back().position += topLeft;
        }
    }
}

// Handlers for touches on the page

HtmlPage::Target HtmlView::TargetAt(const PointerEvent& event) const {
    const auto point = Canvas::ScreenToRect(Object(), event.position);
    if (!page || !point) return {};
    const glm::vec2 fromTopLeft(point->x - transform().RectMin().x, transform().RectMax().y - point->y);
    return page->TargetAt(fromTopLeft * scale);
}

void HtmlView::OnPointerDown(PointerEvent& event) {
    pressedTarget = TargetAt(event);
    if (page && pressedTarget.IsVisible()) DrawPage();
}

void HtmlView::OnPointerUp(PointerEvent&) {
    const bool wasHighlighted = pressedTarget.IsVisible();
    pressedTarget = {};
    if (page && wasHighlighted) DrawPage();
}

void HtmlView::OnPointerClick(PointerEvent& event) {
    const HtmlPage::Target target = TargetAt(event);
    if (!target.HasEffect()) return;
    OnTapped();
    if (!target.message.empty())
        OnMessage(target.message);
    else
        Load(target.link);
}

REGISTER_COMPONENT(HtmlView)

}  // namespace engine
