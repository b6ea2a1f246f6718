#include "engine/web/HtmlView.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Register.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "engine/web/RoundBox.h"

namespace engine {
namespace {

constexpr int longestSilence = 20;  // seconds
constexpr std::size_t longestText = 1 << 20, largestPicture = 16 << 20;
constexpr double maxPixels = 24e6;  // of all pictures that a page shows

// With a header redirects are refused: a page is what its address says.
WebRequest Ask(const std::string& address, const char* kind, std::size_t mostBytes) {
    return WebRequest::Get(
        address, {.headers = {{"Accept", kind}}, .silentSeconds = longestSilence, .mostBytes = mostBytes});
}

}  // namespace

// Pages.

void HtmlView::Load(const std::string& address) {
    // A page that was never seen makes way: tapping a link again and again is one step.
    if (!visits.empty() && visits[now].wasShown) {
        visits[now].scrolled = transform().AnchoredPosition().y;
        ++now;
    }
    visits.resize(now);
    visits.push_back({address});
    GoTo(now);
}

void HtmlView::GoTo(std::size_t visit) {
    if (visit >= visits.size()) return;
    if (visit != now && visits[now].wasShown) visits[now].scrolled = transform().AnchoredPosition().y;
    now = visit;
    isLoading = true;
    request.Cancel();
    if (visits[now].text.empty())
        request = Ask(visits[now].address, "text/html", longestText);
    else
        Open();
}

void HtmlView::OnFrame() {
    if (request && request.IsDone()) {
        WebRequest done = std::move(request);
        if (!done.Error().empty() || !done.Bytes() || done.Bytes()->empty()) return Fail(done.Error());
        visits[now].text = done.TakeBytes();
        Open();
    }
    bool isStyleNew = TakeFiles();
    if (visits.empty()) return;
    Ptr<Canvas> canvas = Canvas::Of(Object());
    bool isResized =
        page && canvas &&
        (scale != canvas->ScaleFactor() || pageWidth != std::lround(transform().Size().x * scale));
    if (isResized || (isLoading && isStyleNew && !request)) Open();
}

void HtmlView::Open() {
    Visit& visit = visits[now];
    if (visit.text.empty()) return;
    scale = Canvas::Of(Object())->ScaleFactor();
    pageWidth = static_cast<int>(std::lround(transform().Size().x * scale));
    styleError.clear();
    std::unique_ptr<HtmlPage> made(new HtmlPage(visit.text, visit.address, *this, pageWidth, scale));
    if (made->IsRefused()) return Fail("The page is too large");
    if (!styleError.empty()) return Fail(styleError);
    if (!made->HasItsStyles()) return;  // comes again with them
    page = std::move(made);
    pressed = {};
    if (!Draw()) return;
    transform().SetSize({transform().Size().x, page->Height() / scale});
    if (!std::exchange(isLoading, false)) return;
    visit.wasShown = true;
    transform().SetAnchoredPosition({transform().AnchoredPosition().x, visit.scrolled});
    if (auto scroll = Object()->GetInParents<ScrollView>()) scroll->StopMovement();
    shownAddress = visit.address;
    OnLoaded(shownAddress);
}

void HtmlView::Fail(std::string error) {
    isLoading = false;
    page = nullptr;
    // The next try asks anew for what didn't come.
    std::erase_if(files, [](const auto& file) { return file.second.request || !file.second.error.empty(); });
    shownAddress.clear();
    drawn.Clear();
    Redraw();
    OnError(error.empty() ? "The page is empty" : std::move(error));
}

// Files.

HtmlView::File& HtmlView::Fetch(const std::string& address) {
    auto [file, isNew] = files.try_emplace(address);
    if (isNew) file->second.request = Ask(address, "*/*", largestPicture);
    return file->second;
}

// A page can't be read without its own.
const std::string* HtmlView::StyleSheet(const std::string& address) {
    const File& file = Fetch(address);
    if (!file.error.empty()) styleError = file.error;
    return file.request ? nullptr : &file.text;
}

TextureRef HtmlView::Picture(const std::string& address) { return Fetch(address).picture; }

// True when a style sheet has come, or won't.
bool HtmlView::TakeFiles() {
    bool isStyle = false, isPicture = false;
    for (auto& [address, file] : files) {
        if (!file.request || !file.request.IsDone()) continue;
        WebRequest done = std::move(file.request);
        file.error = done.Error();
        std::string bytes = file.error.empty() ? done.TakeBytes() : "";
        file.picture = Texture::FromFile(address.substr(0, address.find('?')), {bytes.begin(), bytes.end()});
        if (!file.picture) file.text = std::move(bytes);
        (file.picture ? isPicture : isStyle) = true;
    }
    if (isPicture && page) Draw();
    return isStyle;
}

// Its look.

// False when its pictures together are larger than any page needs.
bool HtmlView::Draw() {
    drawn.Clear();
    page->Draw(drawn);
    double pixels = 0;
    for (const TextureRef& picture : drawn.textures) pixels += double(picture->width) * picture->height;
    if (pixels > maxPixels) {
        files.clear();
        Fail("The page is too large");
        return false;
    }
    if (pressed.max != pressed.min)
        RoundBox{pressed.min, pressed.max}.Fill(drawn, engine::Color(1, 1, 1, 0.12f));
    for (UiVertex& corner : drawn.vertices)
        corner.position = glm::vec3(corner.position.x / scale, -corner.position.y / scale, 0);
    Redraw();
    return true;
}

// From where to where the page is seen, in reference pixels from its top.
glm::vec2 HtmlView::ShownRows() const {
    float from = transform().AnchoredPosition().y;
    Ptr<SceneObject> window = Object()->Parent();
    return {from, from + (window ? window->transform.Size().y : 0)};
}

bool HtmlView::IsOutdated() const { return ShownRows() != builtRows; }

void HtmlView::Build(UiMesh& mesh) const {
    builtRows = ShownRows();
    mesh.textures = drawn.textures;
    glm::vec3 corner(transform().RectMin().x, transform().RectMax().y, 0);
    for (std::size_t i = 0; i < drawn.vertices.size(); i += 4) {
        const UiVertex* quad = &drawn.vertices[i];
        auto [low, high] = std::minmax({quad[0].position.y, quad[1].position.y, quad[2].position.y});
        if (-low < builtRows.x || -high > builtRows.y) continue;
        for (int k = 0; k < 4; ++k) {
            mesh.vertices.push_back(quad[k]);
            mesh.vertices.back().position += corner;
        }
    }
}

// Touches.

HtmlPage::Target HtmlView::TargetAt(const PointerEvent& event) const {
    auto point = Canvas::ScreenToRect(Object(), event.position);
    if (!page || !point) return {};
    return page->At(glm::vec2(point->x - transform().RectMin().x, transform().RectMax().y - point->y) *
                    scale);
}

void HtmlView::OnPointerDown(PointerEvent& event) {
    pressed = TargetAt(event);
    if (page && pressed.max != pressed.min) Draw();
}

void HtmlView::OnPointerUp(PointerEvent&) {
    bool wasShown = pressed.max != pressed.min;
    pressed = {};
    if (page && wasShown) Draw();
}

void HtmlView::OnPointerClick(PointerEvent& event) {
    HtmlPage::Target target = TargetAt(event);
    if (target.link.empty() && target.message.empty()) return;
    OnTapped();
    if (!target.message.empty())
        OnMessage(target.message);
    else
        Load(target.link);
}

REGISTER_COMPONENT(HtmlView)

}  // namespace engine
