/*
 * Fills the screen with one cell per prize of a draw, first the drawn prizes and then the bonuses,
 * using the delivery data of the previous screen. A second routine, started next to the base
 * class's own start, waits for the cells to finish loading, fades them in and unlocks the OK
 * button. The tutorial page follows only when both routines have ended. The order of cells in
 * ItemList links them to the drawn prizes, so the strongest footballer's cell can be found by
 * position.
 */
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
    results = GameSceneManager::Instance()->GetDeliveryData<PlayGachDeliveryData>();
    // Without delivery data, an empty result takes its place, so the code below can use `results`
    // without a null check and the lists are simply empty.
    if (!results) results = std::make_shared<PlayGachDeliveryData>();
    const bool showsNavigation = !results->IsTutorial;
    constexpr bool backgroundVisible = true, footerVisible = false;
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(
        backgroundVisible, nullptr, footerVisible, showsNavigation, showsNavigation, showsNavigation);

    // The drawn prizes must be added before the bonuses, because HighlightBest uses a position in
    // playGachaItemList as an index into ItemList.
    for (const auto& drawn : results->playGachaItemList) AddCell(MainGrid, drawn->obj_type, drawn->obj_id);
    HighlightBest();
    for (const auto& bonus : results->playGachaBounsList) AddCell(BounsGrid, bonus->obj_type, bonus->obj_id);
    const bool hasBonus = !results->playGachaBounsList.empty();
    BounsTitle->SetActive(hasBonus);
    BounsGrid->SetActive(hasBonus);
    // Stays locked until StartLoad has shown the cells, so the player can't leave through it
    // earlier.
    OKButton->SetInteractable(false);

    // Started here but awaited only after the base class's start, so both run side by side.
    // Awaiting it before the tutorial also keeps the tutorial behind the messages about a full
    // roster or inventory.
    engine::RoutineHandle loading = StartRoutine(StartLoad());
    co_await SceneBase::OnStart();
    co_await loading;
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::ScoutResult, TutorialType::Sub);
}

engine::Routine ResultSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {.rights = {RightBlock}});
}

void ResultSceneController::AddCell(const ObjectPtr& grid, int objType, int id) {
    auto cell = engine::Instantiate<GachaListItem>("UI/Recruit/Prefabs/GachaListItem", grid);
    // The size is read before the cell is added, so numbering starts at 0 and continues across
    // both grids: after ten drawn prizes, the first bonus is "Result10".
    cell->Object()->name = "Result" + std::to_string(ItemList.size());
    cell->Setup(objType, id);
    ItemList.push_back(cell);
}

// Makes the first tutorial page highlight the strongest of the newly recruited footballers.
void ResultSceneController::HighlightBest() {
    const auto& drawn = results->playGachaItemList;
    if (drawn.empty()) return;
    // Items count as 0 and footballers are compared at the same level. With powers 0, 310, 450 and
    // 450, the third prize wins, because max_element returns the first of equal values.
    auto powerOf = [](const auto& prize) {
        const bool isFootballer = prize->obj_type == static_cast<int>(LoginBonus::BonusType::Footballer);
        constexpr int level = 1;
        if (!isFootballer) return 0;
        return FootballerDatabaseExtension::GetTotalPower(FootballerDatabase::Get(prize->obj_id), level);
    };
    const auto best = std::ranges::max_element(drawn, {}, powerOf);
    const auto& cell = ItemList[static_cast<std::size_t>(best - drawn.begin())];
    // Moves the first anchor under the winning cell. TutorialAnchors needs at least one entry
    // whenever the draw isn't empty.
    TutorialAnchors.front()->Object()->SetParent(cell->Object());
}

// Shows the results when all images have been loaded, then informs the player of results that didn't fit into
// the roster or the inventory.
engine::Routine ResultSceneController::StartLoad() {
    {
        // The inner block ends the loading scope before the cells fade in. With no cells, only
        // IsReadyScene is waited for.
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

    if (results->FootballerMaxOver) {
        const bool isConfirmed =
            co_await CommonDialog::GenerateOK(TextOf("INVENTORY_MAX_FOOTBALLER_DESCRIPTION"))->Ask();
        if (!isConfirmed) co_return;  // the back key also skips the second message
    }
    if (results->ItemMaxOver) co_await CommonDialog::ShowMessage(TextOf("INVENTORY_MAX_ITEM_DESCRIPTION"));
}

void ResultSceneController::OnButton() {
    auto scenes = GameSceneManager::Instance();
    if (results->IsTutorial)
        scenes->ChangeScene(GameSceneName::Home);
    else
        scenes->ChangeScene(GameSceneName::Scout, results);
}

REGISTER_COMPONENT(ResultSceneController)

}  // namespace game
