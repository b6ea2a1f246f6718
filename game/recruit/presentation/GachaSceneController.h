#pragma once
#include "engine/ui/Pointer.h"
#include "game/delivery/PlayGachDeliveryData.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "game/recruit/presentation/GachaFootballerUIController.h"
#include "game/recruit/presentation/GachaItemUIController.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// Presents the results of a draw in a 3D scene. First, the floodlights are switched on, and the captain kicks
// a ball into the night sky. The ball's trail indicates the rarity of the first result. Then the footballers
// and items appear one after another. A tap reveals the current one immediately, or continues with the next
// one.
class GachaSceneController : public SceneBase, public engine::PointerDownHandler {
public:
    engine::Routine OnStart() override;
    // No entrance animation, because the 3D scene starts dark.
    engine::Routine OnEntranceDirection() override { co_return; }

    void OnPointerDown(engine::PointerEvent&) override { isTapped = true; }
    void SkipRun();  // skips to the results screen

private:
    using Result = MatchSceneData::GachaResult;

    engine::Task<int> FindCaptain();
    engine::Routine SetUpStage();
    void SetUpActors(const UniformMaster& kit, std::vector<int> footballerIDs);
    void SetUpOverlays();
    engine::Routine MainLoop();
    engine::Routine PlayOpening();
    engine::Routine PlayOpeningCut(std::string cut, Result result);
    engine::Routine PlayResult(Result result);
    engine::Routine Play(std::vector<std::string> cuts, Result result);
    void ChangeTrail(Result result, bool isOpening);
    void Cheer();
    void FinishPlay();  // hides the overlays
    bool IsPlaying() const;
    engine::Routine WaitForEndOrTap();

    engine::Ptr<MatchScenePlaybackController> ScenePlayer;
    engine::Ptr<GachaFootballerUIController> GachaFootballerUIPlay;
    engine::Ptr<GachaItemUIController> GachaItemUIPlay;

    std::shared_ptr<PlayGachDeliveryData> results;
    int CamptainID = 0;
    bool isTapped = false;
    bool isReadyToShow = false;  // true once the opening animation is playing, so the screen can be displayed
    bool isLeaving = false;

    BOOST_DESCRIBE_CLASS(GachaSceneController, (SceneBase), (SkipRun), (),
                         (ScenePlayer, GachaFootballerUIPlay, GachaItemUIPlay))
};

}  // namespace game
