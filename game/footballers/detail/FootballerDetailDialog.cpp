/*
 * Builds a dialog about one footballer from one of three sources: a club's footballer, a bare card
 * at a given level, or a member of a computer opponent's squad. Each Generate function first
 * displays what the card determines through SetItemFromMaster, then adds the values of its own
 * source. The club variant alone sets CurrentUserFootballer, which SetItem and the button routines
 * depend on. Those routines wait for a request or another dialog, replace CurrentUserFootballer
 * with the updated record and then refresh the display from it. The OK button leads to training,
 * through the caller's action or a change of scene.
 */
#include "game/footballers/detail/FootballerDetailDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/cards/SkillDatabaseExtension.h"
#include "game/core/Utility.h"
#include "game/footballers/UserFootballerRequests.h"
#include "game/footballers/detail/EquipmentDialogs.h"
#include "game/footballers/detail/PointAssignDialog.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/footballer/PositionCorrection.h"
#include "game/masterdata/footballer/VitalDatabase.h"
#include "game/net/club/GridHelper.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/design/FootballerPositionTypeExtensions.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/screens/DeliveryDataFromFootballerDetail.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {
namespace {

// Wraps the card in a temporary footballer with nothing but the card ID set, so that a card nobody
// owns can go through the same OfUser path as a club's footballer.
FootballerAppearance AppearanceInOwnKit(const FootballerMaster& card) {
    UserFootballer footballer;
    footballer.footballer_id = card.Id;
    return FootballerAppearance::OfUser(footballer);
}

// Indices of the toggles in Pages. They must match the order of the tabs there, because
// HideClubData and OnCategoryChanged rely on them.
constexpr int positionsTab = 0, statisticsTab = 1;

void Hide(const std::vector<engine::Ptr<engine::SceneObject>>& objects) {
    for (const auto& object : objects) object->SetActive(false);
}

// Compares by text. Entries without a value are skipped before the conversion to a string view.
bool Contains(const std::vector<MasterText>& positionCodes, std::string_view code) {
    return std::ranges::any_of(positionCodes, [code](const MasterText& text) {
        return text.HasValue() && std::string_view(text) == code;
    });
}

}  // namespace

// Returns null if the footballer can't be found, so callers must check the result before opening
// it.
FootballerDetailDialog::DialogPtr FootballerDetailDialog::GenerateByUserFootballer(
    int userFootballerID, FootballerGridPositionType gridPositionType, TeamType teamType,
    PlayerType playerType, GoOtherSceneAction goOtherScene, EndedDelegate onEnded) {
    const bool isOpponent = playerType == PlayerType::OpponentUser;
    auto footballer = UserFootballerManager::Instance()->GetUserFootbalerByKey(userFootballerID, !isOpponent);
    if (!footballer) return nullptr;

    const bool isProfile = teamType == TeamType::Profile;
    auto dialog =
        Make<FootballerDetailDialog>(isProfile ? Buttons::Close : Buttons::Selection, std::move(onEnded));
    dialog->SetSize(1280, 742);
    // These fields must be set before SetItem, which reads the footballer, his squad position and
    // the team type to decide which values to display.
    dialog->CurrentUserFootballer = footballer;
    dialog->GridPositionType = gridPositionType;
    dialog->CurrentTeamType = teamType;
    // Stays false in a profile even if the footballer belongs to the player, so a profile never
    // offers the lock, points or equipment actions.
    dialog->isOwned = !isOpponent && !isProfile;

    // Another club's footballer is drawn with that club's data. If none is loaded, otherClub is
    // null and the look comes from the footballer alone.
    const auto otherClub = isOpponent ? UserDataManager::Instance()->SearchUserData : nullptr;
    dialog->SetItemFromMaster(footballer->GetFootballerMaster(),
                              otherClub ? FootballerAppearance::OfOtherUser(*otherClub, *footballer)
                                        : FootballerAppearance::OfUser(*footballer));
    dialog->SetItem();

    if (!dialog->isOwned) Hide(dialog->OwnerObjects);
    // Creating the dialog already counts as having seen the footballer. Opponents are left out
    // because the flag isn't the player's to clear.
    if (!isOpponent && footballer->new_flag == 1)
        dialog->StartRoutine(UserFootballerRequests::ClearNewFlag(userFootballerID));
    if (isProfile)
        dialog->Plate->HideCondition();
    else
        dialog->SetUpTrainingButton(std::move(goOtherScene));
    return dialog;
}

// The handler's return value decides whether the dialog closes: true lets it close, false keeps it
// open. Without a custom action, the dialog goes to training and closes at once.
void FootballerDetailDialog::SetUpTrainingButton(GoOtherSceneAction goOtherScene) {
    SetButtonText(ButtonAreaType::OK, "FOOTBALLER_TRANING_BUTTON");
    OnSelected = [this, goOtherScene](ButtonDialog& pressed) {
        if (pressed.Result != ButtonAreaType::OK) return true;
        if (!goOtherScene) {
            GoToTraining();
            return true;
        }
        // Keep the dialog open. The action closes it if the player really leaves the current screen.
        goOtherScene(CurrentUserFootballer->id, {this, [this] { RequestEnd(); }});
        return false;
    };
}

// CurrentUserFootballer stays null and isOwned stays false here, so SetItem must not be called,
// and RunIfOwned ignores the lock, points and equipment buttons.
FootballerDetailDialog::DialogPtr FootballerDetailDialog::GenerateForLevelSet(int footballerID, int level,
                                                                              EndedDelegate onEnded) {
    auto dialog = Make<FootballerDetailDialog>(Buttons::Close, std::move(onEnded));
    dialog->SetSize(1280, 742);

    const FootballerMaster card = FootballerDatabase::Get(footballerID);
    dialog->SetItemFromMaster(card, AppearanceInOwnKit(card));
    dialog->Plate->ShowCard(card, level);
    dialog->Parameters->ForEach([&](FootballerAbilityType ability, AbilityRow& row) {
        row.SetText(std::to_string(FootballerDatabaseExtension::GetAbility(card, level, ability)));
    });
    dialog->HideClubData();
    return dialog;
}

// Takes level and power from the squad member instead of a club record. As with
// GenerateForLevelSet, CurrentUserFootballer stays null.
FootballerDetailDialog::DialogPtr FootballerDetailDialog::GenerateForCPU(
    const TeamMemberFootballer& footballer, int uniformMasterID, int gridID, EndedDelegate onEnded) {
    auto dialog = Make<FootballerDetailDialog>(Buttons::Close, std::move(onEnded));
    dialog->SetSize(1280, 742);

    const FootballerMaster& card = footballer.GetSetFootballerMaster();
    const UniformMaster kit = UniformDatabase::Get(uniformMasterID);
    dialog->SetItemFromMaster(card, FootballerAppearance::InKit(card.Id, kit));
    dialog->Plate->ShowCard(card, footballer.GetFootballerLevel());
    // If the footballer's cell is unknown, display his power on the bench.
    const int cell = gridID < 1 ? SquadBenchIndexFromGrid[0] : gridID;
    // Total power depends on the cell. For example, a gridID of 7 is used as it is, while 0 or -1
    // is replaced by the first bench index.
    dialog->Plate->ShowPower(footballer.GetTotalPower(cell));
    dialog->Parameters->HideValues();
    dialog->HideClubData();
    return dialog;
}

// Functions that display the footballer's data

void FootballerDetailDialog::SetItemFromMaster(const FootballerMaster& card,
                                               const FootballerAppearance& look) {
    constexpr bool isLongName = true;
    NamePlateText->SetText(FootballerDatabaseExtension::GetVisibleName(card, isLongName));
    // The sprite is chosen by the displayed star count, not by the rarity ID. A count of 5 selects
    // "stars-5".
    const int stars = FootballerRarityDatabase::GetDisplayedStarCount(card.RarityId);
    RarityImage->SetSprite(MenuUtility::GetSprite("Atlases/Cards", "stars-" + std::to_string(stars)));
    const FootballerPositionType position = FootballerDatabaseExtension::GetBasePosition(card);
    PositionText->SetText(FootballerPositionTypeExtensions::GetCode(position));
    TextSetter::SetColor(PositionText, FootballerPositionTypeExtensions::GetColorType(position));
    constexpr int notTradeable = 2;
    NonTradeableArea->SetActive(card.TradeType == notTradeable);

    Plate->GetFigure()->Show(look);
    // Selects the goalkeeper or outfield abilities. This has to happen before the callers fill the
    // rows with ForEach.
    Parameters->SetIsKeeper(position == FootballerPositionType::Gk);
    SkillDatabaseExtension::SetAllIconSprites(card, SkillIconList);
    // The cells are created once and then reused, since a second call would otherwise put another
    // set on top of the first.
    if (cells.empty()) CreatePositionCells();
    ShowPositions(card);
}

// Creates the cells of a small pitch: the formation grid, and the goal below its centre.
void FootballerDetailDialog::CreatePositionCells() {
    // Indices run row by row. If the grid had 5 columns, index 7 would land in row 1, column 2.
    // The goal takes the row after the last one.
    for (int index = 0; index < GridHelper::Cells; ++index)
        CreatePositionCell(GridHelper::CellOf(index), index / GridHelper::Columns,
                           index % GridHelper::Columns);
    CreatePositionCell(SquadGKIndexFromGrid, GridHelper::Rows, GridHelper::Columns / 2);
}

void FootballerDetailDialog::CreatePositionCell(int gridID, int row, int column) {
    constexpr float cellScale = 0.56f;
    constexpr float columnWidth = 74, rowHeight = 42, firstRowY = 104;
    // The middle column is at x = 0 and the next one to the right at 74. Rows go downwards from
    // 104, so row 2 is at 104 - 2 * 42 = 20.
    const float x = columnWidth * static_cast<float>(column - GridHelper::Columns / 2);
    const float y = firstRowY - rowHeight * static_cast<float>(row);

    // The cell is a child of FieldObject, so OnCategoryChanged shows and hides it together with
    // the positions tab.
    auto cell = engine::Instantiate<GridArea>("UI/Growth/Prefabs/PositionCell", FieldObject);
    cell->Object()->name = "Cell" + std::to_string(gridID);
    cell->transform().SetLocalScale(glm::vec3(cellScale));
    cell->transform().SetAnchoredPosition({x, y});
    cell->SetUp(gridID);
    cells.push_back(cell);
}

// Highlights the positions that suit the footballer.
void FootballerDetailDialog::ShowPositions(const FootballerMaster& card) {
    using Suitability = GridArea::OnFootballerGridType;
    const auto bestPositions = FootballerAbilityDatabase::GetBestPositionList(card.AbilityId);
    const auto goodPositions = FootballerAbilityDatabase::GetGoodPositionList(card.AbilityId);
    for (const auto& cell : cells) {
        const std::string code = PositionCode(GridFromDetailPosition(cell->GridID));
        Suitability suitability = Suitability::Normal;
        // The order matters: a position in both lists ends up as Best, because the second check
        // overwrites the first.
        if (Contains(goodPositions, code)) suitability = Suitability::Good;
        if (Contains(bestPositions, code)) suitability = Suitability::Best;
        cell->SetGridImage(suitability);
    }
}

// Runs when the dialog is created and again after points or equipment have changed. It needs a
// non-null CurrentUserFootballer, and leaves the name, positions and skills from the card
// untouched.
void FootballerDetailDialog::SetItem() {
    const UserFootballer& footballer = *CurrentUserFootballer;
    Plate->Show(footballer, CurrentTeamType, GridPositionType);
    ShowAbilities();
    ParameterPointText->SetText(std::to_string(footballer.GetBonusPoint()));
    ParameterPointBox->SetActive(footballer.GetBonusPoint() > 0);
    EquipIcon->SetupWithMasterData(ItemIcon::ViewType::Items, footballer.GetEquipmentId());
    ShowConditions();

    // The order must match StatsTexts. The loop runs over the texts, so there must be no more of
    // them than values here.
    const int stats[] = {footballer.match_cnt, footballer.goal_cnt, footballer.mom_cnt};
    for (std::size_t i = 0; i < StatsTexts.size(); ++i) StatsTexts[i]->SetText(Utility::Separate(stats[i]));
}

// Before the player's data is loaded, this returns false, so the footballer counts as the player's
// own. CurrentUserFootballer must not be null.
bool FootballerDetailDialog::IsOfOtherClub() const {
    auto player = UserDataManager::Instance()->UserData;
    return player && CurrentUserFootballer->user_id != player->id;
}

// Displays the footballer's abilities. They are hidden in the profiles of other clubs.
void FootballerDetailDialog::ShowAbilities() {
    const UserFootballer& footballer = *CurrentUserFootballer;
    // Both conditions are needed: the player's own profile still displays the abilities, and so
    // does an opponent's footballer outside a profile.
    if (CurrentTeamType == TeamType::Profile && IsOfOtherClub()) {
        Parameters->HideValues();
        return;
    }
    Parameters->ForEach([&](FootballerAbilityType ability, AbilityRow& row) {
        row.SetText(std::to_string(footballer.GetAbilityCurrent(ability, GridPositionType)));
    });
}

// Displays the footballer's condition today and on the following days.
void FootballerDetailDialog::ShowConditions() {
    const UserFootballer& footballer = *CurrentUserFootballer;
    // Stays empty if the footballer has no boost. Otherwise the end is converted from server time
    // to the device's time before the conditions are calculated.
    std::optional<DateTime> boostEnd;
    if (footballer.vital_boost_dt.HasValue())
        boostEnd = MenuUtility::ConvertServerTimeToClientTime(footballer.vital_boost_dt);
    std::vector<int> conditions;
    for (const VitalMaster& day : footballer.GetVitalCurrents(boostEnd)) conditions.push_back(day.IconId);
    VitalGraph->SetVitalGraph(conditions);
}

// Hides everything that only footballers in a player's club have, including the tab with their statistics.
void FootballerDetailDialog::HideClubData() {
    Hide(GachaHideObjects);
    // The toggle has to go as well, because the statistics are filled in by SetItem, which never
    // runs for these footballers.
    Pages->GetToggle(statisticsTab)->Object()->SetActive(false);
}

// Exactly one panel matches the active tab. ChangeEquipment also calls this directly after
// switching tabs.
void FootballerDetailDialog::OnCategoryChanged(engine::Ptr<SwitchSet> tabs) {
    FieldObject->SetActive(tabs->GetActive() == positionsTab);
    StatsObject->SetActive(tabs->GetActive() == statisticsTab);
}

engine::Routine FootballerDetailDialog::OnAfterProcessOpen() {
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_PLAYERDETAIL, TutorialType::SubDialog);
}

// Button handlers
//
// Each button starts a routine. Taps are ignored while another routine is running.

void FootballerDetailDialog::RunIfOwned(engine::Routine routine) {
    // Guards the actions that change a footballer. The equipment icon doesn't pass through here,
    // because it only displays information and has its own check.
    if (isOwned) RunIfIdle(std::move(routine));
}

engine::Routine FootballerDetailDialog::ChangeLock() {
    // Remembered before the request, because CurrentUserFootballer is replaced afterwards. If the
    // request fails, the record and the lock icon stay as they were.
    const bool isLocked = CurrentUserFootballer->lock_flag == UserFootballer::LockFlag::On;
    auto updated = co_await UserFootballerRequests::RequestSetLockState(CurrentUserFootballer->id, !isLocked);
    if (!updated) co_return;
    CurrentUserFootballer = updated;
    Plate->ShowLock(!isLocked);
}

engine::Routine FootballerDetailDialog::AssignPoints() {
    const int id = CurrentUserFootballer->id;
    // The flag is combined rather than overwritten: if the player assigns points, reopens the
    // dialog and cancels, it stays true.
    isChangeStatus |= co_await PointAssignDialog::Open(id);
    // The record is fetched even if no points were assigned, because the lock can also be changed
    // in that dialog.
    auto updated = UserFootballerManager::Instance()->GetUserFootbalerByKey(id);
    if (!updated) co_return;  // the footballer has left the club
    CurrentUserFootballer = updated;
    SetItem();
}

engine::Routine FootballerDetailDialog::ChangeEquipment() {
    const int id = CurrentUserFootballer->id;
    if (!co_await EquipmentChangeDialog::Open(id)) co_return;
    isChangeStatus = true;
    CurrentUserFootballer = UserFootballerManager::Instance()->GetUserFootbalerByKey(id);
    SetItem();
    // Returns to the positions tab. The direct call makes the visible panel match it, whichever
    // tab was open before.
    Pages->SetActive(positionsTab);
    OnCategoryChanged(Pages);
    // SetItem doesn't redraw the 3D model, so the new equipment has to be applied to it here.
    Plate->GetFigure()->Show(FootballerAppearance::OfUser(*CurrentUserFootballer));
}

void FootballerDetailDialog::OnClickEquipIconButton() {
    // The null check must come first, since IsOfOtherClub reads the footballer. He is null in
    // dialogs made from a card or a computer opponent's squad.
    if (!CurrentUserFootballer || IsOfOtherClub()) return;
    EquipmentInfomationDialog::Open(CurrentUserFootballer->GetEquipmentId());
}

void FootballerDetailDialog::GoToTraining() {
    auto scenes = GameSceneManager::Instance();
    const GameSceneName currentScene = scenes->GetActiveScene();
    // If the player is already in training, going back leads home, because returning to the
    // current scene would lead nowhere.
    const GameSceneName backScene =
        currentScene == GameSceneName::Training ? GameSceneName::Home : currentScene;

    // Captures the scene manager and the target but not the dialog, which has been closed by the
    // time the player goes back.
    auto goBack = [scenes, backScene] { scenes->ChangeSceneWithClearHistory(backScene); };
    auto training = std::make_shared<DeliveryDataFromFootballerDetail>();
    training->UserFootballerID = CurrentUserFootballer->id;
    training->BackButtonCallback = {scenes, goBack};
    scenes->ChangeScene(GameSceneName::Training, training, {.fadeOn = true});
}

REGISTER_COMPONENT(FootballerDetailDialog)

}  // namespace game
