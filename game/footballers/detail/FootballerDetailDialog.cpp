#include "game/footballers/detail/FootballerDetailDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/cards/SkillDatabaseExtension.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/footballers/UserFootballerRequests.h"
#include "game/footballers/detail/EquipmentDialogs.h"
#include "game/footballers/detail/PointAssignDialog.h"
#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/footballer/PositionCorrection.h"
#include "game/masterdata/footballer/VitalDatabase.h"
#include "game/net/club/GridHelper.h"
#include "game/net/club/ItemDatabaseExtention.h"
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

FootballerAppearance AppearanceInOwnKit(const FootballerMaster& card) {
    UserFootballer footballer;
    footballer.footballer_id = card.Id;
    return FootballerAppearance::OfUser(footballer);
}

void Hide(const std::vector<engine::Ptr<engine::SceneObject>>& objects) {
    for (const auto& object : objects) object->SetActive(false);
}

bool IsKeeper(const FootballerMaster& card) {
    return FootballerDatabaseExtension::GetBasePosition(card) == FootballerPositionType::Gk;
}

}  // namespace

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
    dialog->CurrentUserFootballer = footballer;
    dialog->GridPositionType = gridPositionType;
    dialog->CurrentTeamType = teamType;
    dialog->isOwned = !isOpponent && !isProfile;

    FootballerAppearance look = FootballerAppearance::OfUser(*footballer);
    if (isOpponent) {
        auto club = UserDataManager::Instance()->SearchUserData;
        if (auto kit = club ? ItemDatabaseExtention::GetUniformMaster(*club) : std::nullopt)
            look = FootballerAppearance::InKit(footballer->footballer_id, *kit);
    }
    dialog->SetItemFromMaster(footballer->GetFootballerMaster(), look);
    dialog->SetItem();
    if (!dialog->isOwned) Hide(dialog->OwnerObjects);
    if (isProfile) {
        dialog->Plate->HideCondition();
        return dialog;
    }
    if (dialog->isOwned && footballer->new_flag == 1)
        dialog->StartRoutine(UserFootballerRequests::ClearNewFlag(userFootballerID));

    dialog->SetButtonText(ButtonAreaType::OK, "FOOTBALLER_TRANING_BUTTON");
    dialog->OnSelected = [dialog, goOtherScene](ButtonDialog& pressed) {
        if (pressed.Result != ButtonAreaType::OK) return true;
        if (!goOtherScene) {
            dialog->GoToTraining();
            return true;
        }
        goOtherScene(dialog->CurrentUserFootballer->id, {dialog, [dialog] { dialog->RequestEnd(); }});
        return false;
    };
    return dialog;
}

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
    Hide(dialog->GachaHideObjects);
    return dialog;
}

FootballerDetailDialog::DialogPtr FootballerDetailDialog::GenerateForCPU(
    const TeamMemberFootballer& footballer, int uniformMasterID, int gridID, EndedDelegate onEnded) {
    auto dialog = Make<FootballerDetailDialog>(Buttons::Close, std::move(onEnded));
    dialog->SetSize(1280, 742);
    const FootballerMaster& card = footballer.GetSetFootballerMaster();
    dialog->SetItemFromMaster(card,
                              FootballerAppearance::InKit(card.Id, UniformDatabase::Get(uniformMasterID)));
    dialog->Plate->ShowCard(card, footballer.GetFootballerLevel());
    dialog->Plate->ShowPower(footballer.GetTotalPower(gridID < 1 ? SquadBenchIndexFromGrid[0] : gridID));
    dialog->Parameters->Hide();
    Hide(dialog->GachaHideObjects);
    return dialog;
}

// Functions that display the footballer's data

void FootballerDetailDialog::SetItemFromMaster(const FootballerMaster& card,
                                               const FootballerAppearance& look) {
    NamePlateText->SetText(FootballerDatabaseExtension::GetVisibleName(card, true));
    RarityImage->SetSprite(MenuUtility::GetSprite(
        "Atlases/Cards",
        "stars-" + std::to_string(FootballerRarityDatabase::GetDisplayedStarCount(card.RarityId))));
    const FootballerPositionType position = FootballerDatabaseExtension::GetBasePosition(card);
    PositionText->SetText(TextManager::Instance().GetString(GetLabel(position)));
    TextSetter::SetColor(PositionText, FootballerPositionTypeExtensions::GetColorType(position));
    constexpr int notTradeable = 2;
    NonTradeableArea->SetActive(card.TradeType == notTradeable);
    Plate->GetFigure()->Show(look);
    Parameters->SetIsKeeper(IsKeeper(card));
    SkillDatabaseExtension::SetAllIconSprites(card, SkillIconList);

    if (cells.empty()) {
        for (int index = 0; index <= GridHelper::Cells; ++index) {
            auto cell = engine::Instantiate<GridArea>("UI/Growth/Prefabs/PositionCell", FieldObject);
            const bool isGoal = index == GridHelper::Cells;
            const int row = isGoal ? GridHelper::Rows : index / GridHelper::Columns,
                      column = isGoal ? GridHelper::Columns / 2 : index % GridHelper::Columns;
            cell->transform().SetLocalScale(glm::vec3(0.56f));
            cell->transform().SetAnchoredPosition(
                {74.0f * static_cast<float>(column - 2), 104 - 42.0f * static_cast<float>(row)});
            cell->SetUp(isGoal ? SquadGKIndexFromGrid : GridHelper::CellOf(index));
            cells.push_back(cell);
        }
    }
    using Type = GridArea::OnFootballerGridType;
    const auto best = FootballerAbilityDatabase::GetBestPositionList(card.AbilityId),
               good = FootballerAbilityDatabase::GetGoodPositionList(card.AbilityId);
    for (const auto& cell : cells) {
        const std::string code = PositionCode(GridFromDetailPosition(cell->GridID));
        auto isThisCell = [&](const MasterText& text) {
            return text.HasValue() && std::string_view(text) == code;
        };
        cell->SetGridImage(std::ranges::any_of(best, isThisCell)   ? Type::Best
                           : std::ranges::any_of(good, isThisCell) ? Type::Good
                                                                   : Type::Normal);
    }
}

void FootballerDetailDialog::SetItem() {
    const UserFootballer& footballer = *CurrentUserFootballer;
    Plate->Show(footballer, CurrentTeamType, GridPositionType);
    auto player = UserDataManager::Instance()->UserData;
    if (CurrentTeamType == TeamType::Profile && player && footballer.user_id != player->id)
        Parameters->Hide();
    else
        Parameters->ForEach([&](FootballerAbilityType ability, AbilityRow& row) {
            row.SetText(std::to_string(footballer.GetAbilityCurrent(ability, GridPositionType)));
        });
    ParameterPointText->SetText(std::to_string(footballer.GetBonusPoint()));
    ParameterPointBox->SetActive(footballer.GetBonusPoint() > 0);
    EquipIcon->SetupWithMasterData(ItemIcon::ViewType::Items, footballer.GetEquipmentId());

    std::optional<DateTime> boost;
    if (footballer.vital_boost_dt.HasValue())
        boost = MenuUtility::ConvertServerTimeToClientTime(footballer.vital_boost_dt);
    std::vector<int> conditions;
    for (const VitalMaster& day : footballer.GetVitalCurrents(boost)) conditions.push_back(day.IconId);
    VitalGraph->SetVitalGraph(conditions);

    const int stats[] = {footballer.match_cnt, footballer.goal_cnt, footballer.mom_cnt};
    for (std::size_t i = 0; i < StatsTexts.size(); ++i) StatsTexts[i]->SetText(Utility::Separate(stats[i]));
}

void FootballerDetailDialog::OnCategoryChanged(engine::Ptr<SwitchSet> tabs) {
    FieldObject->SetActive(tabs->GetActive() == 0);
    StatsObject->SetActive(tabs->GetActive() == 1);
}

engine::Routine FootballerDetailDialog::OnAfterProcessOpen() {
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_PLAYERDETAIL, TutorialType::SubDialog);
}

// Button handlers
//
// Each button starts a routine. Taps are ignored while another routine is running.

void FootballerDetailDialog::Run(engine::Routine routine) {
    if (isOwned) RunIfIdle(std::move(routine));
}

engine::Routine FootballerDetailDialog::ChangeLock() {
    const bool isLocked = CurrentUserFootballer->lock_flag == UserFootballer::LockFlag::On;
    auto updated = co_await UserFootballerRequests::RequestSetLockState(CurrentUserFootballer->id, !isLocked);
    if (!updated) co_return;
    CurrentUserFootballer = updated;
    Plate->ShowLock(!isLocked);
}

engine::Routine FootballerDetailDialog::AssignPoints() {
    const int id = CurrentUserFootballer->id;
    isChangeStatus |= co_await PointAssignDialog::Open(id);
    auto now = UserFootballerManager::Instance()->GetUserFootbalerByKey(id, true);
    if (!now) co_return;  // the footballer has left the club
    CurrentUserFootballer = now;
    SetItem();
}

engine::Routine FootballerDetailDialog::ChangeEquipment() {
    const int id = CurrentUserFootballer->id;
    if (!co_await EquipmentChangeDialog::Open(id)) co_return;
    isChangeStatus = true;
    CurrentUserFootballer = UserFootballerManager::Instance()->GetUserFootbalerByKey(id, true);
    SetItem();
    Plate->GetFigure()->Show(FootballerAppearance::OfUser(*CurrentUserFootballer));
}

void FootballerDetailDialog::OnClickEquipIconButton() {
    if (CurrentUserFootballer) EquipmentInfomationDialog::Open(CurrentUserFootballer->GetEquipmentId());
}

void FootballerDetailDialog::GoToTraining() {
    auto scenes = GameSceneManager::Instance();
    const GameSceneName now = scenes->GetActiveScene(),
                        back = now == GameSceneName::Training ? GameSceneName::Home : now;
    auto delivery = std::make_shared<DeliveryDataFromFootballerDetail>();
    delivery->UserFootballerID = CurrentUserFootballer->id;
    delivery->BackButtonCallback = {
        scenes, [scenes, back] { scenes->ChangeSceneWithClearHistory(back, nullptr, false, true); }};
    scenes->ChangeScene(GameSceneName::Training, delivery, true, true, false);
}

REGISTER_COMPONENT(FootballerDetailDialog)

}  // namespace game
