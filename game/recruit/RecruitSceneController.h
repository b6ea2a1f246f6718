#pragma once
#include "game/delivery/PlayGachDeliveryData.h"
#include "game/recruit/GachaUIController.h"
#include "game/shop/GachaConfirmDialog.h"
#include "game/tutorial/TutorialAttention.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The recruit screen, where the player draws footballers and items. Displays the campaigns, what players can
// obtain in them, and the player's previous draws. After a draw, GachaSceneController presents the results.
// New players make their first draw here as part of the tutorial.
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

    engine::Task<bool> GetGachaListInfo();
    engine::Task<std::shared_ptr<GachaEventList::Reply>> RequestCampaigns();
    engine::Routine ShowCampaigns(std::vector<GachaEventList> campaigns);
    enum class Slide { In, Out };
    engine::Routine MoveDetails(Slide slide, std::vector<ObjectPtr> rightBlocks);
    engine::Routine StartEnter();
    engine::Routine ShowCampaignEnded();
    void UpdateGachaInfo();
    engine::Routine Recruit(bool isSingle);
    engine::Routine GetPlayGachaList(int campaignID, GachaEventList::Draw draw);
    void StoreResults(const MessagePlayGacha::MessageReceiveData& reply);
    void ContinueWithoutDraw();  // opens the home screen if a new player's free gacha draw isn't possible
    engine::Routine TutorialGachaSave();

    engine::Ptr<GachaUIController> UIController;
    engine::SpriteRef GachaBackgournd;
    // RightBlock contains the draw buttons. Despite its name, RightBlockButton contains the skills of the
    // featured footballer.
    ObjectPtr UpperBlock, LeftBlock, RightBlock, RightBlockButton, MiddelBlock, Nothing;
    engine::Ptr<engine::CanvasGroup> BannerImageCanvas, LoadingImageCanvas;
    ObjectPtr DetailsButton, HistoryButton;
    std::vector<engine::Ptr<TutorialAttention>> TutorialAnchors;

    // The results of the latest draw. Also says whether this screen is part of the tutorial.
    std::shared_ptr<PlayGachDeliveryData> results;
    List<MessageGetGachaMarquee::GachaMarqueeInfo> FooterInfoList;

    BOOST_DESCRIBE_CLASS(RecruitSceneController, (SceneBase), (OnButton), (),
                         (UIController, GachaBackgournd, UpperBlock, LeftBlock, RightBlock, RightBlockButton,
                          MiddelBlock, Nothing, BannerImageCanvas, LoadingImageCanvas, DetailsButton,
                          HistoryButton, TutorialAnchors))
};

}  // namespace game
