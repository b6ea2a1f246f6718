#pragma once
#include "game/delivery/PlayGachDeliveryData.h"
#include "game/recruit/GachaUIController.h"
#include "game/shop/GachaConfirmDialog.h"
#include "game/tutorial/TutorialAttention.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The recruit screen: the campaigns, what they draw from, what was drawn before, and the draw itself, which
// its presentation then shows. New players come here for their first draw before they see anything else.
class RecruitSceneController : public SceneBase {
public:
    enum class Buttontype {
        LawButton,
        SimpleGachaButton,
        DozenGachaButton,
        HistoryButton,
        DetailsButton,
    };

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnButton(int destination);

private:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    engine::Answer<bool> GetGachaListInfo();
    engine::Routine StartEnter();
    engine::Routine TellEnd();  // of a campaign, and show what there is now
    void UpdateGachaInfo();
    engine::Routine Recruit(bool isSingle);
    engine::Routine GetPlayGachaList(int campaignID, GachaEventList::Draw draw);
    void GoOnWithoutDraw();  // home; the first draw stays due
    engine::Routine TutorialGachaSave();

    engine::Ptr<GachaUIController> UIController;
    engine::SpriteRef GachaBackgournd;
    ObjectPtr UpperBlock, LeftBlock, RightBlock, RightBlockButton, MiddelBlock, Nothing;
    engine::Ptr<engine::CanvasGroup> BannerImageCanvas, LoadingImageCanvas;
    ObjectPtr DetailsButton, HistoryButton;
    std::vector<engine::Ptr<TutorialAttention>> TutorialAnchors;

    std::shared_ptr<PlayGachDeliveryData> delivery;
    List<MessageGetGachaMarquee::GachaMarqueeInfo> FooterInfoList;

    BOOST_DESCRIBE_CLASS(RecruitSceneController, (SceneBase), (OnButton), (),
                         (UIController, GachaBackgournd, UpperBlock, LeftBlock, RightBlock, RightBlockButton,
                          MiddelBlock, Nothing, BannerImageCanvas, LoadingImageCanvas, DetailsButton,
                          HistoryButton, TutorialAnchors))
};

}  // namespace game
