#pragma once
#include "engine/ui/RawImage.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/masterdata/tutorial/TutorialTextDatabase.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// A tutorial dialog that explains a screen on several pages with images and text. The tutorial is finished
// when the player closes the dialog on the last page. If the player closes it earlier with the back key, it
// opens again on the next visit to the screen.
class SubTutorialDialog : public ButtonDialog {
public:
    static engine::Ptr<SubTutorialDialog> Generate(std::vector<TutorialTextMaster> tutorialTexts);

    void OnClickNextButton() { TurnTo(NowPageNum + 1); }
    void OnClickBackButton() { TurnTo(NowPageNum - 1); }

private:
    void TurnTo(int page);
    void SetPage();  // displays page NowPageNum
    engine::Routine ShowImage(int page, std::string url);
    void FitImage();

    engine::Ptr<engine::Text> DescriptionText, NextLabel;
    engine::Ptr<engine::RawImage> DescriptionImage;
    ObjectPtr LoadingIcon, BackButton, PageDots;

    std::vector<TutorialTextMaster> TutorialTexts;  // one for each page
    std::vector<engine::Ptr<engine::Toggle>> dots;
    int NowPageNum = 0;

    BOOST_DESCRIBE_CLASS(SubTutorialDialog, (ButtonDialog), (OnClickNextButton, OnClickBackButton), (),
                         (DescriptionText, NextLabel, DescriptionImage, LoadingIcon, BackButton, PageDots))
};

}  // namespace game
