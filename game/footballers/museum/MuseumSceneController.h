#pragma once
#include <set>

#include "game/cards/lists/GridListSet.h"
#include "game/footballers/museum/MuseumSort.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/MultiToggleButton.h"

namespace game {

// The museum screen: a catalogue of all footballers in the game. Tapping a footballer who has ever played for
// the player's club displays his abilities at the maximum level. The others are displayed as silhouettes.
class MuseumSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

    void OnClickSortFootballerButton() { StartRoutine(ChooseOrder()); }
    void OnClickReverseButton();

private:
    void FillCatalogue(const std::set<int>& knownFootballerIDs);
    void LoadOrder();
    engine::Routine ChooseOrder();
    engine::Routine UpdatePageProcess();
    void ShowCard(int index, engine::Ptr<engine::SceneObject> node);
    void OpenDetail(int footballerID);

    engine::Ptr<GridListSet> GridList;
    engine::Ptr<MultiToggleButton> ReverserToggleButton;
    engine::Ptr<engine::Text> OrderLabel;

    MuseumSortExtension::Cards Catalogue;  // all cards, in the order of the master table
    MuseumSortExtension::Cards SortedCards;
    MuseumSortType CurrentMuseamSortType = MuseumSortType::No;
    bool IsAscending = false;

    BOOST_DESCRIBE_CLASS(MuseumSceneController, (SceneBase),
                         (OnClickSortFootballerButton, OnClickReverseButton), (),
                         (GridList, ReverserToggleButton, OrderLabel))
};

}  // namespace game
