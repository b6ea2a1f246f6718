#pragma once
#include "game/cards/lists/GridListSet.h"
#include "game/footballers/museum/MuseumSort.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/MultiToggleButton.h"

namespace game {

// The museum, a catalogue of all footballers in the game. Footballers who have ever played for the club are
// revealed, with their details at the maximum level.
class MuseumSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnClickSortFootballerButton() { StartRoutine(ChooseOrder()); }
    void OnClickReverseButton();

private:
    engine::Routine ChooseOrder();
    engine::Routine UpdatePageProcess();
    void OpenDetail(int footballerID);

    engine::Ptr<engine::SceneObject> UpperBlock, CenterBlock;
    engine::Ptr<GridListSet> GridList;
    engine::Ptr<MultiToggleButton> ReverserToggleButton;
    engine::Ptr<engine::Text> OrderLabel;

    MuseumSortExtension::Cards Catalogue, Shown;  // in table order; as sorted
    MuseumSortType CurrentMuseamSortType = MuseumSortType::No;
    bool IsAscending = false;

    BOOST_DESCRIBE_CLASS(MuseumSceneController, (SceneBase),
                         (OnClickSortFootballerButton, OnClickReverseButton), (),
                         (UpperBlock, CenterBlock, GridList, ReverserToggleButton, OrderLabel))
};

}  // namespace game
