#include "game/tutorial/SubTutorialController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Screen.h"

namespace game {
namespace {

using DialogType = SubTutorialController::DialogType;
using Finger = SubTutorialController::FingerDirection;
using Coach = SubTutorialController::NaviCharacterID;
using Area = TutorialMaskController::Area;

struct Page {
    TutorialID tutorial = TutorialID::Squad;
    DialogType dialog = DialogType::BigTop;
    Finger finger = Finger::Down;
    Coach coach = Coach::FingerPointing;
};

// clang-format off
constexpr Page pages[] = {
    {TutorialID::SquadSelect, DialogType::BigUnder,        Finger::Up,   Coach::FingerPointing},
    {TutorialID::SquadSelect, DialogType::BigUnder,        Finger::Up,   Coach::FingerPointing},
    {TutorialID::Squad,       DialogType::SmallLeftUnder,  Finger::Down, Coach::FingerPointing},
    {TutorialID::Squad,       DialogType::SmallLeftUnder,  Finger::Down, Coach::Arms},
    {TutorialID::Squad,       DialogType::SmallLeftUnder,  Finger::Up,   Coach::Arms},
    {TutorialID::Squad,       DialogType::SmallLeftUnder,  Finger::Down, Coach::FingerPointing},
    {TutorialID::Squad,       DialogType::SmallLeftUnder,  Finger::Up,   Coach::FingerPointing},
    {TutorialID::Squad,       DialogType::SmallLeftUnder,  Finger::Up,   Coach::GutsPose},
    {TutorialID::Squad,       DialogType::SmallRightUnder, Finger::Down, Coach::Arms},
    {TutorialID::Squad,       DialogType::SmallRightUnder, Finger::Down, Coach::Arms},
    {TutorialID::Squad,       DialogType::SmallRightUnder, Finger::Up,   Coach::Arms},
    {TutorialID::Squad,       DialogType::SmallLeftUnder,  Finger::Down, Coach::GutsPose},
    {TutorialID::Scout,       DialogType::SmallLeftUnder},
    {TutorialID::ScoutResult, DialogType::SmallLeftUnder},
    {TutorialID::ScoutResult, DialogType::SmallLeftUnder},
    {TutorialID::Home,        DialogType::SmallLeftUnder},
    {TutorialID::Home,        DialogType::SmallLeftUnder},
    {TutorialID::Home,        DialogType::SmallLeftUnder},
    {TutorialID::Home,        DialogType::SmallLeftUnder},
};

// Dialog areas relative to the centre of the screen, indexed by DialogType.
constexpr Area dialogAreas[] = {
    {{-650, -330}, {10, -75}}, {{0, -330}, {660, -75}},
    {{-650, 70}, {10, 325}},   {{0, 70}, {660, 325}},
    {{-650, -330}, {643, -75}}, {{-650, 70}, {643, 325}},
    {{-650, -330}, {-320, 230}}, {{320, -330}, {650, 230}},
};
// clang-format on

constexpr float frameWidth = 8;  // width of the frame around the highlighted control, in reference pixels
constexpr float coachWidth = 236, coachHeight = 250, edge = 20;

constexpr glm::vec3 fingerAngles[] = {{0, 0, 0},     {0, 0, 180}, {0, 180, 270}, {0, 0, 270},
                                      {0, 180, 315}, {0, 0, 315}, {0, 0, 135},   {0, 180, 135}};

// Returns the layout of a page. If a tutorial has more texts than pages, the pages of the next one follow.
// Tutorials without pages use the squad tutorial's first page for all texts.
Page FindPage(TutorialID tutorialID, int pageNumber) {
    const auto firstPageOf = [](TutorialID id) { return std::ranges::find(pages, id, &Page::tutorial); };
    const auto first = firstPageOf(tutorialID);
    if (first == std::end(pages)) return *firstPageOf(TutorialID::Squad);
    return pageNumber < std::end(pages) - first ? first[pageNumber] : Page();
}

}  // namespace

engine::Routine SubTutorialController::Setup(TutorialID tutorialID, int pageNumber, std::string text) {
    const Page page = FindPage(tutorialID, pageNumber);
    const bool isFading = page.dialog != preferredType;
    if (preferredType && isFading) co_await SerifDialogFadeOut();

    preferredType = page.dialog;
    currentPage = pageNumber;
    LayOutPage();
    FingerRect->transform.SetLocalEulerAngles(fingerAngles[static_cast<int>(page.finger)]);
    TutorialText->SetText(std::move(text));
    NaviImage->SetSprite(NaviSprites.at(static_cast<std::size_t>(page.coach)));
    if (isFading) DialogAnimation->Play("SubTutorialHevyFadeIn");
}

// Highlights the control that the current page explains, and moves the finger and the dialog.
void SubTutorialController::LayOutPage() {
    screenSize = engine::Screen::Size();
    TutorialMaskController->MaskChange(currentPage);
    FingerRect->SetActive(TutorialMaskController->PlaceFinger(currentPage, FingerRect));
    LayOutDialog(ChooseDialogType(*preferredType, TutorialMaskController->AreaOf(currentPage)));
}

// Updates the page after the window size has changed, because the highlighted control may have moved.
void SubTutorialController::OnFrame() {
    if (preferredType && screenSize != engine::Screen::Size()) LayOutPage();
}

SubTutorialController::DialogType SubTutorialController::ChooseDialogType(DialogType preferred,
                                                                          const Area& highlighted) const {
    const Area occupied{highlighted.min - frameWidth, highlighted.max + frameWidth};
    auto isFree = [&](int type) { return !dialogAreas[type].Intersects(occupied); };
    if (isFree(static_cast<int>(preferred))) return preferred;

    for (int type = 0; type < static_cast<int>(std::size(dialogAreas)); ++type)
        if (isFree(type)) return static_cast<DialogType>(type);
    return preferred;
}

// Moves and resizes the dialog. The coach is in its lower left corner. The text is next to him or, in a tall
// dialog, above him.
void SubTutorialController::LayOutDialog(DialogType type) {
    const Area& area = dialogAreas[static_cast<int>(type)];
    WindowRect->transform.SetSize(area.max - area.min);
    WindowRect->transform.SetLocalPosition(glm::vec3((area.min + area.max) * 0.5f, 0));

    const bool isTall = type == DialogType::TallLeft || type == DialogType::TallRight;
    const glm::vec2 lowerMargin = isTall ? glm::vec2(edge, coachHeight) : glm::vec2(coachWidth, edge);
    const glm::vec2 upperMargin(edge);
    TutorialText->transform().SetSizeDelta(-lowerMargin - upperMargin);
    TutorialText->transform().SetAnchoredPosition((lowerMargin - upperMargin) * 0.5f);
}

engine::Routine SubTutorialController::SerifDialogFadeOut() {
    DialogAnimation->Play("SubTutorialHevyFadeOut");
    co_await engine::Until([this] { return !DialogAnimation->IsPlaying(); });
}

REGISTER_COMPONENT(SubTutorialController)

}  // namespace game
