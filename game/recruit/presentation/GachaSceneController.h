#pragma once
#include "game/delivery/PlayGachDeliveryData.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "game/recruit/presentation/GachaFootballerUIController.h"
#include "game/recruit/presentation/GachaItemUIController.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// What was drawn arrives: the floodlights go on, the captain plays a ball into the night, and its trail
// already tells how rare it is what it will find. Then one after the other comes out of the dark. A tap jumps
// to the moment in which he is seen, the next one to who follows.
class GachaSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override { co_return; }  // it begins in the dark

    void OnTap() { isTapped = true; }
    void SkipRun();  // to the results

private:
    using Drawn = MessagePlayGacha::PlayGachaItemList;
    using Result = MatchSceneData::GachaResult;

    engine::Answer<int> FindCaptain();
    engine::Routine SetUpStage();
    engine::Routine MainLoop();
    engine::Routine PlayOpening();
    engine::Routine PlayResult(Result result);
    engine::Routine Play(std::vector<std::string> cuts, Result result);
    void ChangeTrail(Result result, bool isOpening);
    void Cheer();
    void FinishPlay();
    bool IsPlaying() const;

    engine::Ptr<MatchScenePlaybackController> ScenePlayer;
    engine::Ptr<GachaFootballerUIController> GachaFootballerUIPlay;
    engine::Ptr<GachaItemUIController> GachaItemUIPlay;

    std::shared_ptr<PlayGachDeliveryData> delivery;
    int CamptainID = 0;
    bool isTapped = false;
    bool isReadyToShow = false;  // the first picture stands
    bool isLeaving = false;

    BOOST_DESCRIBE_CLASS(GachaSceneController, (SceneBase), (OnTap, SkipRun), (),
                         (ScenePlayer, GachaFootballerUIPlay, GachaItemUIPlay))
};

}  // namespace game
