#include "game/recruit/presentation/ResultSceneController.h"

#include <algorithm>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/net/PlayerRecords.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

engine::Routine ResultSceneController::OnStart() {
    TutorialManager::Instance()->MaskRectTransforms = TutorialAnchors;
    delivery = GameSceneManager::Instance()->GetDeliveryData<PlayGachDeliveryData>();
    if (!delivery) delivery = std::make_shared<PlayGachDeliveryData>();
    const bool showsNavigation = !delivery->IsTutorial;
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(true, nullptr, false, showsNavigation,
                                                                        showsNavigation, showsNavigation);

    for (const auto& drawn : delivery->playGachaItemList) Add(MainGrid, drawn->obj_type, drawn->obj_id);
    HighlightBest();
    for (const auto& bonus : delivery->playGachaBounsList) Add(BounsGrid, bonus->obj_type, bonus->obj_id);
    const bool hasBonus = !delivery->playGachaBounsList.empty();
    BounsTitle->SetActive(hasBonus);
    BounsGrid->SetActive(hasBonus);
    OKButton->SetInteractable(false);

    engine::RoutineHandle loading = StartRoutine(StartLoad());
    co_await SceneBase::OnStart();
    co_await loading;
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::ScoutResult, TutorialType::Sub);
}

engine::Routine ResultSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {}, {}, {RightBlock}, {}, nullptr, true);
}

void ResultSceneController::Add(const ObjectPtr& grid, int objType, int id) {
    auto cell = engine::Instantiate<GachaListItem>("UI/Recruit/Prefabs/GachaListItem", grid);
    cell->Object()->name = "Result" + std::to_string(ItemList.size());
    cell->Setup(objType, id);
    ItemList.push_back(cell);
}

// Makes the first tutorial page highlight the strongest of the newly recruited footballers.
void ResultSceneController::HighlightBest() {
    const auto& drawn = delivery->playGachaItemList;
    if (drawn.empty()) return;
    auto powerOf = [](const auto& prize) {
        const bool isFootballer = prize->obj_type == static_cast<int>(LoginBonus::BonusType::Footballer);
        if (!isFootballer) return 0;
        return FootballerDatabaseExtension::GetTotalPower(FootballerDatabase::Get(prize->obj_id), 1);
    };
    const auto best = std::ranges::max_element(drawn, {}, powerOf);
    const auto& cell = ItemList[static_cast<std::size_t>(best - drawn.begin())];
    TutorialAnchors.front()->Object()->SetParent(cell->Object());
}

// Shows the results when all images have been loaded, then informs the player of results that didn't fit into
// the roster or the inventory.
engine::Routine ResultSceneController::StartLoad() {
    {
        LoadingScope loading;
        co_await engine::Until([this] {
            return IsReadyScene &&
                   std::ranges::none_of(ItemList, [](const auto& cell) { return cell->InProcess(); });
        });
    }
    Window->SetVerticalPosition(1);
    if (!ItemList.empty())
        co_await MenuDirection::GridEnterByFade(MainGrid->Parent(), SoundResourceID::OXU_SysSE_31);
    OKButton->SetInteractable(true);

    if (delivery->FootballerMaxOver)
        co_await CommonDialog::ShowMessage(TextOf("INVENTORY_MAX_FOOTBALLER_DESCRIPTION"));
    if (delivery->ItemMaxOver) co_await CommonDialog::ShowMessage(TextOf("INVENTORY_MAX_ITEM_DESCRIPTION"));
}

void ResultSceneController::OnButton() {
    auto scenes = GameSceneManager::Instance();
    if (delivery->IsTutorial)
        scenes->ChangeScene(GameSceneName::Home, nullptr, false, true, false);
    else
        scenes->ChangeScene(GameSceneName::Scout, delivery, false, true, false);
}

REGISTER_COMPONENT(ResultSceneController)

}  // namespace game
