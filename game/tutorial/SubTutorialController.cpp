#include "game/tutorial/SubTutorialController.h"

#include "engine/core/Register.h"
#include "engine/core/Screen.h"

namespace game {
namespace {

using Place = SubTutorialController::DialogType;
using Finger = SubTutorialController::FingerDirection;
using Coach = SubTutorialController::NaviCharacterID;
using Area = TutorialMaskController::Area;

struct Page {
    Place window = Place::BigTop;
    Finger finger = Finger::Down;
    Coach coach = Coach::FingerPointing;
};

// clang-format off
constexpr Page squadSelectPages[] = {{Place::BigUnder, Finger::Up}, {Place::BigUnder, Finger::Up}};
constexpr Page squadPages[] = {
    {Place::SmallLeftUnder,  Finger::Up,   Coach::FingerPointing},
    {Place::SmallLeftUnder,  Finger::Down, Coach::Arms},
    {Place::SmallLeftUnder,  Finger::Up,   Coach::Arms},
    {Place::SmallLeftUnder,  Finger::Down, Coach::FingerPointing},
    {Place::SmallLeftUnder,  Finger::Up,   Coach::FingerPointing},
    {Place::SmallLeftUnder,  Finger::Up,   Coach::GutsPose},
    {Place::SmallRightUnder, Finger::Down, Coach::Arms},
    {Place::SmallRightUnder, Finger::Down, Coach::Arms},
    {Place::SmallRightUnder, Finger::Up,   Coach::Arms},
    {Place::SmallLeftUnder,  Finger::Down, Coach::GutsPose},
};
constexpr Page leftPages[] = {{Place::SmallLeftUnder}, {Place::SmallLeftUnder}, {Place::SmallLeftUnder}, {Place::SmallLeftUnder}};
constexpr Page scoutPages[] = {{Place::SamllRightTop}};  // the footballer's details stand left

// By DialogType, from the middle of the screen.
constexpr Area windows[] = {
    {{-650, -330}, {10, -75}}, {{0, -330}, {660, -75}},
    {{-650, 70}, {10, 325}},   {{0, 70}, {660, 325}},
    {{-650, -330}, {643, -75}}, {{-650, 70}, {643, 325}},
    {{-650, -330}, {-320, 230}}, {{320, -330}, {650, 230}},
};
// clang-format on

constexpr float frameWidth = 8;  // around what is lit
constexpr float coachWidth = 236, coachHeight = 250, edge = 20;

constexpr glm::vec3 fingerAngles[] = {{0, 0, 0},     {0, 0, 180}, {0, 180, 270}, {0, 0, 270},
                                      {0, 180, 315}, {0, 0, 315}, {0, 0, 135},   {0, 180, 135}};

std::span<const Page> PagesOf(TutorialID tutorialID) {
    switch (tutorialID) {
        case TutorialID::SquadSelect:
            return squadSelectPages;
        case TutorialID::Squad:
            return squadPages;
        case TutorialID::Scout:
            return scoutPages;
        case TutorialID::ScoutResult:
        case TutorialID::Home:
            return leftPages;
        default:
            return {};
    }
}

}  // namespace

engine::Routine SubTutorialController::Setup(TutorialID tutorialID, int pageNumber, std::string text) {
    const auto pages = PagesOf(tutorialID);
    const auto number = static_cast<std::size_t>(pageNumber);
    const Page page = number < pages.size() ? pages[number] : Page();
    const Place place = FreePlace(page.window, TutorialMaskController->AreaOf(pageNumber));
    const bool isMoved = place != shownAt;
    if (shownAt && isMoved) co_await SerifDialogFadeOut();

    shownPage = pageNumber;
    PointAtPage();
    FingerRect->transform.SetLocalEulerAngles(fingerAngles[static_cast<int>(page.finger)]);
    TutorialText->SetText(std::move(text));
    NaviImage->SetSprite(NaviSprites.at(static_cast<std::size_t>(page.coach)));
    if (!isMoved) co_return;
    PlaceWindow(place);
    DialogAnimation->Play("SubTutorialHevyFadeIn");
}

void SubTutorialController::PointAtPage() {
    screen = engine::Screen::Size();
    TutorialMaskController->MaskChange(shownPage);
    FingerRect->SetActive(TutorialMaskController->PlaceFinger(shownPage, FingerRect));
}

// Screens lie differently in a window of another shape.
void SubTutorialController::OnFrame() {
    if (!shownAt || screen == engine::Screen::Size()) return;
    PointAtPage();
    PlaceWindow(FreePlace(*shownAt, TutorialMaskController->AreaOf(shownPage)));
}

SubTutorialController::DialogType SubTutorialController::FreePlace(DialogType wanted, const Area& lit) const {
    const Area taken{lit.min - frameWidth, lit.max + frameWidth};
    auto isFree = [&](int place) { return !windows[place].Meets(taken); };
    if (isFree(static_cast<int>(wanted))) return wanted;
    for (int place = 0; place < static_cast<int>(std::size(windows)); ++place)
        if (isFree(place)) return static_cast<DialogType>(place);
    return wanted;
}

// The coach stands in the lower left corner; the words beside him, or above him in a tall window.
void SubTutorialController::PlaceWindow(DialogType place) {
    shownAt = place;
    const Area& window = windows[static_cast<int>(place)];
    WindowRect->transform.SetSize(window.max - window.min);
    WindowRect->transform.SetLocalPosition(glm::vec3((window.min + window.max) * 0.5f, 0));
    const bool isTall = place == DialogType::TallLeft || place == DialogType::TallRight;
    const glm::vec2 lower = isTall ? glm::vec2(edge, coachHeight) : glm::vec2(coachWidth, edge), upper(edge);
    TutorialText->transform().SetSizeDelta(-lower - upper);
    TutorialText->transform().SetAnchoredPosition((lower - upper) * 0.5f);
}

engine::Routine SubTutorialController::SerifDialogFadeOut() {
    DialogAnimation->Play("SubTutorialHevyFadeOut");
    co_await engine::Until([this] { return !DialogAnimation->IsPlaying(); });
}

REGISTER_COMPONENT(SubTutorialController)

}  // namespace game
