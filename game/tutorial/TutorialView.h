#pragma once
#include "game/masterdata/tutorial/TutorialTextDatabase.h"
#include "game/tutorial/FirstTutorialController.h"
#include "game/tutorial/PageRest.h"
#include "game/ui/screens/TipsLoadUIController.h"

namespace game {

// The first tutorial: pages over the whole screen on which a new player founds his club. It turns the pages;
// what is chosen on them is the page set's.
class TutorialView : public TipsLoadUIController {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    static constexpr const char* PrefabPath = "UI/Tutorial/Prefab/TutorialViewPrefab";

    engine::Routine StartTutorilal(std::vector<TutorialTextMaster> tutorialTexts);  // to the last page's end

    void NextPageButton();
    void BackPageButton();

private:
    // A row of the kind of the row before is the small note of the same page.
    struct Page {
        std::string title;  // empty: that of the page before stays
        std::string body, sub;
    };
    static std::vector<Page> PagesOf(const std::vector<TutorialTextMaster>& texts);

    bool CanTurn() const { return rest.IsOver() && !turning.IsRunning() && !isFinished; }
    engine::Routine UpdateNextPageButton();
    void ShowPage(int page);
    void ShowTitle(const std::string& title);
    void UpdatePage();

    std::vector<ObjectPtr> BackgroundPatternImageObjects;  // one a page, with its texts
    std::vector<engine::Ptr<engine::Text>> TutorilaBodyMainText, TutorilaBodySubText;
    ObjectPtr TutorialViewParentImageObject;  // of the page set
    ObjectPtr BackButtonImageObject, CancelButtonImageObject;
    ObjectPtr NaviImageObject;
    ObjectPtr TitleArea;
    ObjectPtr PageDots, PageMark;  // a row of dots, and the light on one of them

    engine::Ptr<game::FirstTutorialController> FirstTutorialController;
    std::vector<Page> pages;
    int PageNumber = 0;
    PageRest rest;
    bool isFinished = false;
    engine::RoutineHandle turning;

    BOOST_DESCRIBE_CLASS(TutorialView, (TipsLoadUIController), (NextPageButton, BackPageButton), (),
                         (BackgroundPatternImageObjects, TutorilaBodyMainText, TutorilaBodySubText,
                          TutorialViewParentImageObject, BackButtonImageObject, CancelButtonImageObject,
                          NaviImageObject, TitleArea, PageDots, PageMark))
};

}  // namespace game
