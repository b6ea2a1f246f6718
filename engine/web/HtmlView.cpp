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
constexpr std::size_t longestText = 1 << 20, largestFile = 16 << 20;
constexpr std::size_t mostBytes = 64 << 20;  // of all files together, as they came
constexpr double mostPixels = 24e6;          // of the pictures that are near
constexpr double mostDecodedPixels = 8e6;    // at the same time; a larger picture comes alone
constexpr const char* tooLarge = "The page is too large";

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
    if (HoldsTooMuch()) return Fail(tooLarge);
    Ptr<Canvas> canvas = Canvas::Of(Object());
    bool isResized =
        page && canvas &&
        (scale != canvas->ScaleFactor() || pageWidth != std::lround(transform().Size().x * scale));
    if (isResized || (isLoading && isStyleNew && !request)) Open();
    const bool isDecoded = TakeDecoded();
    if (page && (isDecoded || !IsDrawnAround())) Draw();
}

void HtmlView::Open() {
    Visit& visit = visits[now];
    if (visit.text.empty()) return;
    scale = Canvas::Of(Object())->ScaleFactor();
    pageWidth = static_cast<int>(std::lround(transform().Size().x * scale));
    styleError.clear();
    for (auto& [address, file] : files) file.isOfPage = false;
    std::unique_ptr<HtmlPage> made(new HtmlPage(visit.text, visit.address, *this, pageWidth, scale));
    if (made->IsRefused()) return Fail(tooLarge);
    if (!styleError.empty()) return Fail(styleError);
    if (!made->HasItsStyles()) return;  // comes again with them
    page = std::move(made);
    pressed = {};
    FitPage();
    if (!std::exchange(isLoading, false)) return;
    visit.wasShown = true;
    transform().SetAnchoredPosition({transform().AnchoredPosition().x, visit.scrolled});
    if (auto scroll = Object()->GetInParents<ScrollView>()) scroll->StopMovement();
    shownAddress = visit.address;
    OnLoaded(shownAddress);
}

// As high as the page, which is then drawn anew.
void HtmlView::FitPage() {
    transform().SetSize({transform().Size().x, page->Height() / scale});
    drawnRows = glm::vec2(0);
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
    auto [place, isNew] = files.try_emplace(address);
    File& file = place->second;
    if (isNew) file.request = Ask(address, "*/*", largestFile);
    file.isOfPage = true;
    return file;
}

// A page can't be read without its own.
const std::string* HtmlView::StyleSheet(const std::string& address) {
    const File& file = Fetch(address);
    if (!file.error.empty()) styleError = file.error;
    return file.request ? nullptr : &file.text;
}

glm::ivec2 HtmlView::PictureSize(const std::string& address) { return Fetch(address).size; }

TextureRef HtmlView::Picture(const std::string& address, glm::vec2 shownSize) {
    File& file = Fetch(address);
    if (file.picture.empty()) return nullptr;
    file.isDrawn = true;
    const glm::vec2 shares = shownSize / glm::vec2(file.size);
    const float share = std::min(1.0f, std::max(shares.x, shares.y));
    const TextureRef& latest = file.decoding ? file.decoding : file.shown;
    if ((!latest || latest->Share() < share) && MayDecode(file))
        file.decoding = Texture::FromFile(address.substr(0, address.find('?')), file.picture, share);
    return file.shown;
}

// Meanwhile a picture takes several times its own size: large ones wait until others are done.
bool HtmlView::MayDecode(const File& next) const {
    double pixels = 0;
    for (const auto& [address, file] : files)
        if (file.decoding) pixels += double(file.size.x) * file.size.y;
    return pixels == 0 || pixels + double(next.size.x) * next.size.y <= mostDecodedPixels;
}

bool HtmlView::TakeDecoded() {
    bool isAny = false;
    for (auto& [address, file] : files) {
        if (!file.decoding || !file.decoding->IsDecoded()) continue;
        file.shown = std::exchange(file.decoding, nullptr);
        file.shown->Await();
        if (file.shown->picture.pixels.empty()) file.shown = nullptr, file.picture.clear();  // damaged
        isAny = true;
    }
    return isAny;
}

// True when a style sheet has come, or won't.
bool HtmlView::TakeFiles() {
    bool isStyle = false, isPicture = false;
    for (auto& [address, file] : files) {
        if (!file.request || !file.request.IsDone()) continue;
        WebRequest done = std::move(file.request);
        file.error = done.Error();
        if (file.error.empty()) file.text = done.TakeBytes();
        std::vector<std::uint8_t> bytes(file.text.begin(), file.text.end());
        if (auto size = engine::Picture::SizeOf(bytes))
            file.size = *size, file.picture = std::move(bytes), file.text.clear();
        (file.picture.empty() ? isStyle : isPicture) = true;
    }
    if (isPicture && page) {
        page->LayOut();
        if (page->IsRefused())
            Fail(tooLarge);
        else
            FitPage();
    }
    return isStyle;
}

// What only earlier pages needed makes way first.
bool HtmlView::HoldsTooMuch() {
    auto holds = [this] {
        std::size_t bytes = 0;
        for (const auto& [address, file] : files)
            bytes += file.request.ReceivedBytes() + file.text.size() + file.picture.size();
        return bytes;
    };
    if (holds() <= mostBytes) return false;
    std::erase_if(files, [](const auto& file) { return !file.second.isOfPage; });
    if (holds() <= mostBytes) return false;
    files.clear();
    return true;
}

// Its look.

// Only what is near, since the rest would hold pictures that nobody sees.
void HtmlView::Draw() {
    const glm::vec2 shown = ShownRows();
    const float more = 2 * (shown.y - shown.x);
    drawnRows = {shown.x - more, shown.y + more};
    for (auto& [address, file] : files) file.isDrawn = false;
    drawn.Clear();
    page->Draw(drawn, static_cast<int>(drawnRows.x * scale), static_cast<int>(drawnRows.y * scale));
    double pixels = 0;
    for (auto& [address, file] : files) {
        if (!file.isDrawn) file.shown = nullptr;  // what is being decoded goes once it is done: others wait
        if (file.shown)
            pixels += double(file.size.x) * file.size.y * file.shown->Share() * file.shown->Share();
    }
    if (pixels > mostPixels) {
        files.clear();
        return Fail(tooLarge);
    }
    if (pressed.max != pressed.min) {
        const bool hasGround = page->Ground().a > 0;
        const engine::Color veil =
            hasGround ? engine::Color(0.5f, 0.5f, 0.5f, 0.3f) : engine::Color(1, 1, 1, 0.12f);
        RoundBox{pressed.min, pressed.max}.Fill(drawn, veil);
    }
    for (UiVertex& corner : drawn.vertices)
        corner.position = glm::vec3(corner.position.x / scale, -corner.position.y / scale, 0);
    Redraw();
}

// From where to where the page is seen, in reference pixels from its top.
glm::vec2 HtmlView::ShownRows() const {
    float from = transform().AnchoredPosition().y;
    Ptr<SceneObject> window = Object()->Parent();
    return {from, from + (window ? window->transform.Size().y : 0)};
}

// One more window in both directions.
bool HtmlView::IsDrawnAround() const {
    const glm::vec2 shown = ShownRows();
    const float more = shown.y - shown.x;
    return shown.x - more >= drawnRows.x && shown.y + more <= drawnRows.y;
}

bool HtmlView::IsOutdated() const { return ShownRows() != builtRows; }

void HtmlView::Build(UiMesh& mesh) const {
    builtRows = ShownRows();
    mesh.textures = drawn.textures;
    glm::vec3 corner(transform().RectMin().x, transform().RectMax().y, 0);
    if (page && page->Ground().a > 0)
        mesh.AddQuad({{corner.x, corner.y - builtRows.y}, {transform().RectMax().x, corner.y - builtRows.x}},
                     {}, page->Ground(), -1);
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
