/*
 * Shows one tutorial page at a time, with NowPageNum as the only state that decides what is
 * visible. Both buttons go through TurnTo, which either ends the dialog or changes the number and
 * has SetPage redraw. The text appears at once, while the image follows when ShowImage has loaded
 * it.
 */
#include "game/tutorial/SubTutorialDialog.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/banner/TextureDownloader.h"

namespace game {

// `tutorialTexts` must not be empty, because SetPage reads the first entry immediately.
engine::Ptr<SubTutorialDialog> SubTutorialDialog::Generate(std::vector<TutorialTextMaster> tutorialTexts) {
    auto dialog = Make<SubTutorialDialog>(Buttons::None);
    dialog->SetSize(1040, 680);
    dialog->TutorialTexts = std::move(tutorialTexts);

    const std::size_t pageCount = dialog->TutorialTexts.size();
    const std::size_t dotCount = pageCount > 1 ? pageCount : 0;
    for (std::size_t i = 0; i < dotCount; ++i)
        dialog->dots.push_back(
            engine::Instantiate<engine::Toggle>("UI/Home/Prefabs/PageDot", dialog->PageDots));

    dialog->SetPage();
    return dialog;
}

void SubTutorialDialog::TurnTo(int page) {
    if (Selected || page < 0) return;
    // With three pages, the next button on page 2 asks for page 3, which ends the dialog with OK.
    if (page == static_cast<int>(TutorialTexts.size())) {
        RequestEnd(ButtonAreaType::OK);
        return;
    }
    NowPageNum = page;
    SetPage();
}

void SubTutorialDialog::SetPage() {
    const std::string& key = TutorialTexts[static_cast<std::size_t>(NowPageNum)].TextKey;
    DescriptionText->SetText(TextOf(key));
    DescriptionImage->SetEnabled(false);
    LoadingIcon->SetActive(true);
    StartRoutine(ShowImage(NowPageNum, "/SubTutorial/" + key + ".png"));

    BackButton->SetActive(NowPageNum > 0);
    const bool isLast = NowPageNum + 1 == static_cast<int>(TutorialTexts.size());
    NextLabel->SetText(TextOf(isLast ? "COMMON_BUTTON_CLOSE" : "COMMON_BUTTON_NEXT"));
    for (std::size_t i = 0; i < dots.size(); ++i) dots[i]->SetSilently(static_cast<int>(i) == NowPageNum);
}

engine::Routine SubTutorialDialog::ShowImage(int page, std::string url) {
    auto image = co_await TextureDownloader::Instance()->BannerDownLoadCheck(url, false);
    // The player may have turned the page during the download, and a late image must not replace
    // the current one.
    if (page != NowPageNum) co_return;
    LoadingIcon->SetActive(false);
    if (!image) co_return;
    DescriptionImage->SetTexture(image);
    FitImage();
    DescriptionImage->SetEnabled(true);
}

// Makes the image as large as its area allows without distorting it.
void SubTutorialDialog::FitImage() {
    // The scale is relative to the texture's own size: a 500x500 image in a 1000x600 area gets
    // min(2, 1.2) = 1.2.
    DescriptionImage->SetNativeSize();
    engine::Transform& image = DescriptionImage->transform();
    const glm::vec2 scales = DescriptionImage->Object()->Parent()->transform.Size() / image.Size();
    image.SetLocalScale(std::min(scales.x, scales.y));
}

REGISTER_COMPONENT(SubTutorialDialog)

}  // namespace game
