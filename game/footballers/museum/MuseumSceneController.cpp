/*
 * Shows a grid of the game's footballer cards and lets the player change its order. OnStart
 * fetches the club's footballer history, builds Catalogue from the master table, restores the
 * saved order and then sorts and displays the cards. Later changes of order or direction are saved
 * to the settings and go through UpdatePageProcess again. ShowCard finds its card in SortedCards
 * by cell index, so that list has to be sorted before the grid is shown. Catalogue itself stays in
 * table order and serves as the starting point for each newly chosen order.
 */
#include "game/footballers/museum/MuseumSceneController.h"

#include "engine/core/Register.h"
#include "game/cards/lists/GridListItem.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/footballers/detail/FootballerDetailDialog.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/net/FootballerMessages.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/screens/CommonHeaderController.h"

namespace game {
namespace {

// The order must follow the enum exactly, because UpdatePageProcess uses the enum's value as the
// index without a range check. For example, Total is 2 and gives SORT_TOTAL. Non and No share a
// label, which is why the first one appears twice.
constexpr const char* orderLabels[] = {  // indexed by MuseumSortType
    "MUSEUM_SORT_NO",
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

}  // namespace

// Without a reply, the routine ends with an empty catalogue and runs neither SceneBase::OnStart
// nor the tutorial.
engine::Routine MuseumSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    auto message = MessageGetUserFootballerHistory::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return;  // the request displays an error that returns the player to the title screen

    // A set drops repeated IDs and keeps the lookup fast that FillCatalogue makes for each card in
    // the game.
    std::set<int> knownFootballerIDs;
    for (const auto& known : reply->user_footballer_histories)
        knownFootballerIDs.insert(known->footballer_id);
    FillCatalogue(knownFootballerIDs);
    // Has to run before the page is displayed, or the cards would first appear in the default
    // order.
    LoadOrder();
    co_await UpdatePageProcess();
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_MUSEUM, TutorialType::SubDialog);
}

// Adds all footballers in the game to the catalogue. `knownFootballerIDs` are those that have ever played for
// the player's club.
void MuseumSceneController::FillCatalogue(const std::set<int>& knownFootballerIDs) {
    for (const FootballerMaster& card : FootballerDatabase::GetAll()) {
        GridListNodeData entry;
        entry.InitializeForFootballerMaster(card, knownFootballerIDs.contains(card.Id), Object(),
                                            FootballerGridPositionType::None);
        Catalogue.push_back(std::move(entry));
    }
    // This is a copy, because sorting rearranges SortedCards while Catalogue must keep the table
    // order for ChooseOrder.
    SortedCards = Catalogue;
}

// Restores the sort order from the settings.
void MuseumSceneController::LoadOrder() {
    const int sortType = SaveDataUtility::GetInt(SaveDataUtility::KeyMuseumSortID);
    // Values outside 1 to 13 leave the default, No, in place and so can't index past the end of
    // orderLabels. For example, 12 restores Attribute, while 0 and 14 are ignored.
    if (sortType > 0 && sortType <= static_cast<int>(MuseumSortType::Rarity))
        CurrentMuseamSortType = static_cast<MuseumSortType>(sortType);
    IsAscending = SaveDataUtility::GetInt(SaveDataUtility::KeyMuseumAscendingSortID) == 1;
    // The button must match the restored direction, since OnClickReverseButton reads the direction
    // back from it.
    ReverserToggleButton->SetActive(IsAscending);
}

void MuseumSceneController::OnClickReverseButton() {
    // Takes the direction from the button instead of inverting IsAscending, so the two can't drift
    // apart. State 1 means ascending.
    IsAscending = ReverserToggleButton->GetActive() == 1;
    SaveDataUtility::Set(SaveDataUtility::KeyMuseumAscendingSortID, IsAscending ? 1 : 0);
    SaveDataUtility::SaveUserData();
    // SortedCards isn't reset to Catalogue here. Cards that tie on both sort keys therefore keep
    // their relative places when the direction changes.
    StartRoutine(UpdatePageProcess());
}

engine::Routine MuseumSceneController::ChooseOrder() {
    const auto chosen = co_await SortMuseumDialog::Choose(CurrentMuseamSortType);
    // Closing the dialog without a choice leaves the display and the saved setting as they were.
    if (!chosen) co_return;
    CurrentMuseamSortType = *chosen;
    SaveDataUtility::Set(SaveDataUtility::KeyMuseumSortID, static_cast<int>(*chosen));
    SaveDataUtility::SaveUserData();
    SortedCards = Catalogue;  // undoes the previous order, which would otherwise decide between equal cards
    co_await UpdatePageProcess();
}

// Sorts the cards and displays them.
engine::Routine MuseumSceneController::UpdatePageProcess() {
    OrderLabel->SetText(TextOf(orderLabels[static_cast<std::size_t>(CurrentMuseamSortType)]));
    // The list is moved into the sort and replaced by its result, which avoids copying the cards.
    // SortedCards must not be read between the two.
    SortedCards =
        MuseumSortExtension::GetSortedNodeList(std::move(SortedCards), CurrentMuseamSortType, IsAscending);
    co_await GridList->Show("UI/Other/Prefabs/FootballerGridItem",
                            {.type = ListSetBase::ListNodeType::CollectionList, .columns = 6},
                            SortedCards.size(), {this, &MuseumSceneController::ShowCard});
}

// Displays a card of the sorted catalogue in a cell of the list. Only known footballers can be tapped.
void MuseumSceneController::ShowCard(int index, engine::Ptr<engine::SceneObject> node) {
    const GridListNodeData& card = SortedCards[static_cast<std::size_t>(index)];
    const int id = card.FootballerMasterData.Id;
    const bool isKnown = card.PossessionFlag;
    node->name = "FootballerItem" + std::to_string(id);

    auto cell = node->Get<GridListItem>();
    cell->GetFootballerIcon()->SetupWithMasterData(
        isKnown ? FootballerIcon::ViewType::Museum_Released : FootballerIcon::ViewType::Museum_NotReleased,
        id, MuseumSortExtension::ToFootballerSortType(CurrentMuseamSortType));
    // Stays empty for unknown footballers, so that neither of the cell's two actions opens
    // anything. The lambda captures the ID and not `card`, which refers to an element of
    // SortedCards that the next sort replaces.
    engine::Action<> openDetail;
    if (isKnown) openDetail = {this, [this, id] { OpenDetail(id); }};
    cell->GetGridItemTouch()->SetUp(openDetail, openDetail);
}

// Uses the same maximum level at which GetSortValue compares abilities.
void MuseumSceneController::OpenDetail(int footballerID) {
    const int level = FootballerDatabaseExtension::GetLevelMax(FootballerDatabase::Get(footballerID));
    FootballerDetailDialog::GenerateForLevelSet(footballerID, level)->RequestBegin();
}

REGISTER_COMPONENT(MuseumSceneController)

}  // namespace game
