#include "game/tutorial/TutorialView.h"

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

// Horizontal offset of the title on the page that shows two footballers, who take up more space than the
// coach on the other pages.
constexpr float titleOffset = 130;

}  // namespace

engine::Routine TutorialView::StartTutorilal(std::vector<TutorialTextMaster> tutorialTexts) {
    FirstTutorialController = engine::Instantiate<game::FirstTutorialController>(
        game::FirstTutorialController::PrefabPath, TutorialViewParentImageObject);
    pages = PagesOf(tutorialTexts);
    // Show all pages even if some have no text, because the player must register the club on one of them.
    pages.resize(BackgroundPatternImageObjects.size());
    {
        LoadingScope loading;
        co_await FirstTutorialController->Initialize();
    }

    ShowPage(0);
    turning = StartRoutine(FadeAnimation(true));
    co_await turning;
    PlayText(AnimationType::In);
    co_await engine::Until([this] { return isFinished; });
}

std::vector<TutorialView::Page> TutorialView::PagesOf(const std::vector<TutorialTextMaster>& texts) {
    std::vector<Page> pages;
    int previousType = 0;
    for (const TutorialTextMaster& text : texts) {
        const std::string key(text.TextKey), titleKey = key + "_TITLE";
        const bool hasTitle = TextManager::Instance().IsKeyCheck(titleKey);
        if (text.Type != previousType)
            pages.push_back({.title = hasTitle ? TextOf(titleKey) : "", .body = TextOf(key)});
        else if (!pages.empty())
            pages.back().note = TextOf(key);
        previousType = text.Type;
    }
    return pages;
}

void TutorialView::NextPageButton() {
    if (CanTurnPage()) turning = StartRoutine(UpdateNextPageButton());
}

void TutorialView::BackPageButton() {
    if (CanTurnPage() && PageNumber > 0) ShowPage(PageNumber - 1);
}

// Turns to the next page or, on the last page, ends the tutorial. Does nothing if the player must first
// correct their input.
engine::Routine TutorialView::UpdateNextPageButton() {
    if (!co_await FirstTutorialController->NextPageErrorCheck(PageNumber + 1)) co_return;
    if (PageNumber + 1 >= static_cast<int>(pages.size())) {
        isFinished = true;
        co_return;
    }
    ShowPage(PageNumber + 1);
}

void TutorialView::ShowPage(int page) {
    BackgroundPatternImageObjects[PageNumber]->SetActive(false);
    BackgroundPatternImageObjects[page]->SetActive(true);
    PageNumber = page;

    TutorilaBodyMainText[page]->SetText(pages[page].body);
    TutorilaBodySubText[page]->SetText(pages[page].note);
    PageMark->SetParent(PageDots->Children()[page]);
    FirstTutorialController->PageUpdae(page);
    UpdatePage();

    // A page without a title keeps the title of the previous page.
    int titlePage = page;
    while (titlePage > 0 && pages[titlePage].title.empty()) --titlePage;
    ShowTitle(pages[titlePage].title);
}

void TutorialView::ShowTitle(const std::string& title) {
    const float left = FirstTutorialController->IsFootballerViewPage(PageNumber) ? titleOffset : 0;
    TitleArea->transform.SetAnchoredPosition({left, 0});
    if (TitleTipsText->GetText() == title) return;
    TitleTipsText->SetText(title);
    // The first title appears after the background (see StartTutorilal).
    const bool isFadingIn = TipsLoadCanvas->GetAlpha() < 1;
    if (!isFadingIn) TitleTipsAnimation->Play("TipsTitleIn");
}

// Shows the back button and the coach if the current page needs them. The last two pages have no back button,
// because the club has already been registered.
void TutorialView::UpdatePage() {
    const bool isBackPossible = PageNumber > 0 && PageNumber < static_cast<int>(pages.size()) - 2;
    const bool hasBackLabel = FirstTutorialController->IsBackButtonPage(PageNumber);
    BackButtonImageObject->SetActive(isBackPossible && hasBackLabel);
    CancelButtonImageObject->SetActive(isBackPossible && !hasBackLabel);
    NaviImageObject->SetActive(PageNumber > 0 && !FirstTutorialController->IsFootballerViewPage(PageNumber));
}

REGISTER_COMPONENT(TutorialView)

}  // namespace game
