#pragma once
#include "engine/ui/ScrollView.h"
#include "game/delivery/PlayGachDeliveryData.h"
#include "game/recruit/presentation/GachaListItem.h"
#include "game/tutorial/TutorialAttention.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The screen that lists all footballers and items from a gacha draw, with the bonuses at the bottom. Informs
// the player if the roster or the inventory was too full for some of them.
class ResultSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnButton();  // opens the home screen after a new player's first draw, otherwise the recruit screen

private:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    engine::Routine StartLoad();
    void AddCell(const ObjectPtr& grid, int objType, int id);
    void HighlightBest();

    ObjectPtr RightBlock, MainGrid, BounsTitle, BounsGrid;
    engine::Ptr<engine::ScrollView> Window;
    engine::Ptr<engine::Button> OKButton;
    std::vector<engine::Ptr<TutorialAttention>> TutorialAnchors;

    std::shared_ptr<PlayGachDeliveryData> results;
    std::vector<engine::Ptr<GachaListItem>> ItemList;

    BOOST_DESCRIBE_CLASS(ResultSceneController, (SceneBase), (OnButton), (),
                         (RightBlock, MainGrid, BounsTitle, BounsGrid, Window, OKButton, TutorialAnchors))
};

}  // namespace game
