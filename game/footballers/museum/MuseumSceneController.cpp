#include "game/footballers/museum/MuseumSceneController.h"

#include <set>

#include "engine/core/Register.h"
#include "game/cards/lists/GridListItem.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/footballers/detail/FootballerDetailDialog.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/net/FootballerMessages.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

engine::Routine MuseumSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    auto message = MessageGetUserFootballerHistory::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return;  // the request displays an error that returns the player to the title screen
    std::set<int> known;
    for (const auto& entry : reply->user_footballer_histories) known.insert(entry->footballer_id);
    for (const FootballerMaster& card : FootballerDatabase::GetAll()) {
        Catalogue.emplace_back();
        Catalogue.back().InitializeForFootballerMaster(card, known.contains(card.Id), Object(),
                                                       FootballerGridPositionType::None);
    }
    SortedCards = Catalogue;
    if (int saved = SaveDataUtility::GetInt(SaveDataUtility::KeyMuseumSortID);
        saved > 0 && saved <= static_cast<int>(MuseumSortType::Rarity))
        CurrentMuseamSortType = static_cast<MuseumSortType>(saved);
    IsAscending = SaveDataUtility::GetInt(SaveDataUtility::KeyMuseumAscendingSortID) == 1;
    ReverserToggleButton->SetActive(IsAscending);
    co_await UpdatePageProcess();
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_MUSEUM, TutorialType::SubDialog);
}

engine::Routine MuseumSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {}, {}, {}, {UpperBlock, CenterBlock}, nullptr, true);
}

void MuseumSceneController::OnClickReverseButton() {
    IsAscending = ReverserToggleButton->GetActive() == 1;
    SaveDataUtility::Set(SaveDataUtility::KeyMuseumAscendingSortID, IsAscending ? 1 : 0);
    SaveDataUtility::SaveUserData();
    StartRoutine(UpdatePageProcess());
}

engine::Routine MuseumSceneController::ChooseOrder() {
    const auto chosen = co_await SortMuseumDialog::Choose(CurrentMuseamSortType);
    if (!chosen || std::exchange(CurrentMuseamSortType, *chosen) == *chosen) co_return;
    SaveDataUtility::Set(SaveDataUtility::KeyMuseumSortID, static_cast<int>(*chosen));
    SaveDataUtility::SaveUserData();
    SortedCards = Catalogue;
    co_await UpdatePageProcess();
}

engine::Routine MuseumSceneController::UpdatePageProcess() {
    static constexpr const char* labels[] = {"MUSEUM_SORT_NO",
                                             "MUSEUM_SORT_NO",
                                             "SORT_TOTAL",
                                             "FOOTBALLER_ABILITY_PAS",
                                             "FOOTBALLER_ABILITY_DRI",
                                             "FOOTBALLER_ABILITY_SHO",
                                             "FOOTBALLER_ABILITY_CUT",
                                             "FOOTBALLER_ABILITY_TKL",
                                             "FOOTBALLER_ABILITY_BLK",
                                             "FOOTBALLER_ABILITY_SAV",
                                             "FOOTBALLER_ABILITY_RSH",
                                             "FOOTBALLER_ABILITY_SET",
                                             "SORT_TYPES",
                                             "SORT_RARITY"};
    OrderLabel->SetText(TextOf(labels[static_cast<std::size_t>(CurrentMuseamSortType)]));
    SortedCards =
        MuseumSortExtension::GetSortedNodeList(std::move(SortedCards), CurrentMuseamSortType, IsAscending);
    constexpr auto kind = ListSetBase::ListNodeType::CollectionList;
    const FootballerSortType displayedValue = MuseumSortExtension::DisplayedValue(CurrentMuseamSortType);
    co_await GridList->Show("UI/Other/Prefabs/FootballerGridItem", {kind, 6}, SortedCards.size(),
                            {this, [this, displayedValue](int index, engine::Ptr<engine::SceneObject> node) {
                                 const GridListNodeData& card = SortedCards[static_cast<std::size_t>(index)];
                                 const int id = card.FootballerMasterData.Id;
                                 node->name = "FootballerItem" + std::to_string(id);
                                 auto cell = node->Get<GridListItem>();
                                 cell->GetFootballerIcon()->SetupWithMasterData(
                                     card.PossessionFlag ? FootballerIcon::ViewType::Museum_Released
                                                         : FootballerIcon::ViewType::Museum_NotReleased,
                                     id, displayedValue);
                                 engine::Action<> open(this, [this, id] { OpenDetail(id); });
                                 if (!card.PossessionFlag) open = nullptr;
                                 cell->GetGridItemTouch()->SetUp(open, open);
                             }});
}

void MuseumSceneController::OpenDetail(int footballerID) {
    const int level = FootballerDatabaseExtension::GetLevelMax(FootballerDatabase::Get(footballerID));
    FootballerDetailDialog::GenerateForLevelSet(footballerID, level)->RequestBegin();
}

REGISTER_COMPONENT(MuseumSceneController)

}  // namespace game
