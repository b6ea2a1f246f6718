#pragma once
#include "game/masterdata/tutorial/TutorialTextDatabase.h"
#include "game/tutorial/FirstTutorialController.h"
#include "game/ui/screens/TipsLoadUIController.h"

namespace game {

// The first tutorial, with full-screen pages where a new player creates a club. This class handles the
// navigation between the pages, and FirstTutorialController handles the selection of the emblem, kit and
// name.
class TutorialView : public TipsLoadUIController {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    static constexpr const char* PrefabPath = "UI/Tutorial/Prefab/TutorialViewPrefab";

    // Displays the tutorial. The routine ends when the player has completed the last page.
    engine::Routine StartTutorilal(std::vector<TutorialTextMaster> tutorialTexts);

    void NextPageButton();
    void BackPageButton();

private:
    struct Page {
        std::string title;  // if empty, the title of the previous page remains
        std::string body;
        std::string note;  // small note below the main text; may be empty
    };
    // Creates the pages from the rows of the master table. Consecutive rows with the same `Type` belong to
    // one page: the first is its main text, the second its note.
    static std::vector<Page> PagesOf(const std::vector<TutorialTextMaster>& texts);

    bool CanTurnPage() const { return !turning.IsRunning() && !isFinished; }
    engine::Routine UpdateNextPageButton();
    void ShowPage(int page);
    void ShowTitle(const std::string& title);
    void UpdatePage();

    std::vector<ObjectPtr> BackgroundPatternImageObjects;  // despite the name, the root objects of the pages
    std::vector<engine::Ptr<engine::Text>> TutorilaBodyMainText, TutorilaBodySubText;
    ObjectPtr TutorialViewParentImageObject;  // parent of the FirstTutorialController
    ObjectPtr BackButtonImageObject, CancelButtonImageObject;
    ObjectPtr NaviImageObject;
    ObjectPtr TitleArea;
    ObjectPtr PageDots, PageMark;  // the dots of the page indicator, and the marker on the current page's dot

    engine::Ptr<game::FirstTutorialController> FirstTutorialController;
    std::vector<Page> pages;
    int PageNumber = 0;
    bool isFinished = false;
    engine::RoutineHandle turning;  // turns the page or, at the start, fades in the first one

    BOOST_DESCRIBE_CLASS(TutorialView, (TipsLoadUIController), (NextPageButton, BackPageButton), (),
                         (BackgroundPatternImageObjects, TutorilaBodyMainText, TutorilaBodySubText,
                          TutorialViewParentImageObject, BackButtonImageObject, CancelButtonImageObject,
                          NaviImageObject, TitleArea, PageDots, PageMark))
};

}  // namespace game
