#pragma once
#include "engine/ui/RawImage.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/masterdata/tutorial/TutorialTextDatabase.h"
#include "game/tutorial/PageRest.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Explains a screen with pages of a picture and a sentence. Who closes it on its last page has seen it; the
// back key puts it off to the next visit.
class SubTutorialDialog : public ButtonDialog {
public:
    static engine::Ptr<SubTutorialDialog> Generate(std::vector<TutorialTextMaster> tutorialTexts);

    void OnClickNextButton() { TurnTo(NowPageNum + 1); }
    void OnClickBackButton() { TurnTo(NowPageNum - 1); }

private:
    void TurnTo(int page);
    void SetPage();
    engine::Routine ShowPicture(int page, std::string url);

    engine::Ptr<engine::Text> TitleText, DescriptionText, NextLabel;
    engine::Ptr<engine::RawImage> DescriptionImage;
    ObjectPtr BackButton, PageDots;

    std::vector<TutorialTextMaster> TutorialTexts;  // its pages
    std::vector<engine::Ptr<engine::Toggle>> dots;
    int NowPageNum = 0;
    PageRest rest;

    BOOST_DESCRIBE_CLASS(SubTutorialDialog, (ButtonDialog), (OnClickNextButton, OnClickBackButton), (),
                         (TitleText, DescriptionText, NextLabel, DescriptionImage, BackButton, PageDots))
};

}  // namespace game
