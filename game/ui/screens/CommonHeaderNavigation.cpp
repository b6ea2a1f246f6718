#include <algorithm>

#include "engine/anim/ClipPlayer.h"
#include "engine/device/Device.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScrollView.h"
#include "game/core/EnumNames.h"
#include "game/core/ObjectUtility.h"
#include "game/core/SoundManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/SideMenuButtonController.h"

namespace game {

using Scene = GameSceneName;

const std::vector<GameSceneName> CommonHeaderController::SideMenuItems = {
    Scene::Home,   Scene::PresentList, Scene::Championship, Scene::Challenge, Scene::SquadSelection,
    Scene::Roster, Scene::Training,    Scene::Museum,       Scene::Scout,     Scene::Shop,
    Scene::Items,  Scene::Friends,     Scene::Exchange,     Scene::Mission,   Scene::ClubProfile,
    Scene::Option, Scene::Help,        Scene::Information};

namespace {

const std::string sideMenuIn = "CommonHeader_SideMenu_In", sideMenuOut = "CommonHeader_SideMenu_Out";

bool IsNewsHidden() { return ConfigDatabase::GetConfig<int>("DISABLE_NEWS_DIALOG_FEATURE") == 1; }

std::string TitleOf(GameSceneName scene) {
    return TextManager::Instance().GetString(CommonHeaderController::TextKey("SIDEMENU_TITLE_{0}", scene));
}

GameSceneName PreviousSceneOrHome() {
    GameSceneName upper = GameSceneManager::Instance()->UpperSceneName();
    return upper == Scene::Non ? Scene::Home : upper;
}

}  // namespace

bool CommonHeaderController::CheckTopLevel(GameSceneName sceneName) {
    return std::find(SideMenuItems.begin(), SideMenuItems.end(), sceneName) != SideMenuItems.end();
}

void CommonHeaderController::ShowExitDialog() {
    exitDialog = CommonDialog::GenerateSelection(TextManager::Instance().GetString("DIALOG_EXIT_GAME"),
                                                 [](ButtonDialog& dialog) {
                                                     if (dialog.Result == ButtonDialog::ButtonAreaType::Area1)
                                                         engine::TheDevice().application->Quit();
                                                 });
    if (exitDialog) exitDialog->RequestBegin();
}

void CommonHeaderController::OnBackWithDeliveryData(std::shared_ptr<SceneDeliveryData> data) {
    GameSceneName active = GameSceneManager::Instance()->GetActiveScene();
    if ((active == Scene::Squad || active == Scene::Strategy) && BackSaveDialog)
        BackSaveDialog(PreviousSceneOrHome());
    else
        StartRoutine(OnBackButtonProcess(std::move(data)));
}

engine::Routine CommonHeaderController::OnBackButtonProcess(std::shared_ptr<SceneDeliveryData> data) {
    if (!co_await CheckTransition(TransitionReason::Back)) co_return;
    auto scenes = GameSceneManager::Instance();
    GameSceneName upper = scenes->UpperSceneName();
    scenes->ChangeScene(upper >= Scene::Title ? upper : Scene::Home, std::move(data), false, true, false);
}

// Asks the current screen whether the player may leave it, and returns the answer. Returns false immediately
// if the screen hasn't answered a previous call yet.
engine::Task<bool> CommonHeaderController::CheckTransition(TransitionReason reason) {
    if (!OnCheckTransition) co_return true;
    if (transitionCheck.IsRunning()) co_return false;
    SetOverallOperation(false);
    // A shared_ptr, because the screen may still call setResult after this function has returned.
    auto isAllowed = std::make_shared<bool>(false);
    SetTransitionResultDelegate setResult = [isAllowed](bool result) { *isAllowed = result; };
    transitionCheck = OnCheckTransition.Start(reason, setResult);
    co_await engine::WhenEnded(transitionCheck);
    SetOverallOperation(true);
    if (*isAllowed) OnCheckTransition = nullptr;
    co_return *isAllowed;
}

void CommonHeaderController::CreateSideMenuButtons() {
    if (std::exchange(IsCreatedSideMenuButtons, true)) return;
    bool isNewsHidden = IsNewsHidden();
    for (std::size_t i = 0; i < SideMenuItems.size(); ++i)
        if (SideMenuItems[i] != Scene::Information || !isNewsHidden) AddSideMenuButton(static_cast<int>(i));
}

void CommonHeaderController::AddSideMenuButton(int index) {
    GameSceneName scene = SideMenuItems[static_cast<std::size_t>(index)];
    auto row =
        Utility::Instantiate<SideMenuButtonController>(SideMenuScrollRect->Content, SideMenuButtonTemplate);
    SideMenuButtonControllerList.push_back(row);
    engine::Action<> action(this, [this, index] { OnSideMenuItemButton(index); });
    if (scene == Scene::Help) action = {this, &CommonHeaderController::OnSideMenuHelpButton};
    if (scene == Scene::Information) action = {this, &CommonHeaderController::OnSideMenuInformationButton};
    row->Object()->name = "SideMenu" + EnumName(scene);
    row->Setup(TitleOf(scene), GetSideMenuIcons(scene), action);
}

CommonHeaderController::IconImage CommonHeaderController::GetSideMenuIcons(GameSceneName sceneName) const {
    switch (sceneName) {
        case Scene::Home:
            return HomeIcon;
        case Scene::PresentList:
            return PresentList;
        case Scene::Championship:
            return ChampionshipIcon;
        case Scene::Challenge:
            return ChallengeIcon;
        case Scene::SquadSelection:
            return SquadIcon;
        case Scene::Roster:
            return RosterIcon;
        case Scene::Training:
            return TrainingIcon;
        case Scene::Museum:
            return MuseumIcon;
        case Scene::Scout:
            return ScoutIcon;
        case Scene::Shop:
            return ShopIcon;
        case Scene::Items:
            return ItemsIcon;
        case Scene::Friends:
            return FriendsIcon;
        case Scene::Exchange:
            return ExchangeIcon;
        case Scene::Mission:
            return AchievementsIcon;
        case Scene::ClubProfile:
            return ProfileIcon;
        case Scene::Option:
            return OptionIcon;
        case Scene::Help:
            return HelpIcon;
        case Scene::Information:
            return Information;
        default:
            Debug::LogError("アイコンが登録されていません");
            return {};
    }
}

void CommonHeaderController::UpdateSideMenuTexts() {
    for (std::size_t i = 0; i < SideMenuButtonControllerList.size(); ++i)
        SideMenuButtonControllerList[i]->SetText(TitleOf(SideMenuItems[i]));
}

void CommonHeaderController::OnMenuButton() { StartRoutine(OnMenuButtonProcess()); }

engine::Routine CommonHeaderController::OnMenuButtonProcess() {
    if (SideMenuMask->ActiveSelf()) {
        StartRoutine(OnSideMenuItemButtonProcess(-1));
        co_return;
    }
    SoundManager::Instance()->PlaySound(SoundResourceID::OXU_SysSE_07);
    HighlightCurrentRow();
    SideMenuMask->SetActive(true);
    SetOverallOperation(false);
    Animation->PlayOnLayer(SideMenu, sideMenuIn);
    co_await engine::Until([this] { return !Animation->IsPlaying(); });
    SetOverallOperation(true);
    SetAllButtonsInteractable(false);
    MenuButton->SetInteractable(true);
}

// Highlights the side menu row of the current screen, or of the top-level screen that it was opened from, and
// scrolls to this row.
void CommonHeaderController::HighlightCurrentRow() {
    auto scenes = GameSceneManager::Instance();
    GameSceneName current = scenes->CurrentSceneName();
    if (!CheckTopLevel(current)) current = scenes->CheckHistories(&CommonHeaderController::CheckTopLevel);
    float position = 1;
    for (std::size_t i = 0; i < SideMenuButtonControllerList.size(); ++i) {
        const auto& row = SideMenuButtonControllerList[i];
        bool isCurrent = SideMenuItems[i] == current;
        row->SetButtonActive(!isCurrent);
        if (isCurrent)
            position = 1 - static_cast<float>(i) * (1.0f / static_cast<float>(SideMenuItems.size()));
    }
    SideMenuScrollRect->SetVerticalPosition(position);
}

void CommonHeaderController::OnSideMenuItemButton(int index) {
    StartRoutine(OnSideMenuItemButtonProcess(index));
}

engine::Routine CommonHeaderController::OnSideMenuItemButtonProcess(int value) {
    if (!SideMenuCanvasGroup->GetInteractable()) co_return;
    if (value >= 0 && !co_await CheckTransition(TransitionReason::Menu)) co_return;
    SoundManager::Instance()->PlaySound(SoundResourceID::OXU_SysSE_07);
    SetOverallOperation(false);
    Animation->PlayOnLayer(SideMenu, sideMenuOut);
    co_await engine::Until([this] { return !Animation->IsPlaying(); });
    SetOverallOperation(true);
    SideMenuMask->SetActive(false);
    SetAllButtonsInteractable(true);
    if (value >= 0) ChangeSceneTo(SideMenuItems.at(static_cast<std::size_t>(value)));
}

void CommonHeaderController::ChangeSceneTo(GameSceneName target) {
    auto scenes = GameSceneManager::Instance();
    GameSceneName active = scenes->GetActiveScene();
    if ((active == Scene::Squad || active == Scene::Strategy) && SideMenuSaveDialog)
        SideMenuSaveDialog(target);
    else
        scenes->ChangeSceneWithClearHistory(target, nullptr, false, true);
}

void CommonHeaderController::CloseMenuButton() {
    if (SideMenuMask->ActiveSelf()) StartRoutine(CloseMenuAfterOpening());
}

// Closes the side menu. Waits until the opening animation has ended, because the menu ignores input until
// then.
engine::Routine CommonHeaderController::CloseMenuAfterOpening() {
    co_await engine::Until([this] { return SideMenuCanvasGroup->GetInteractable(); });
    if (SideMenuMask->ActiveSelf()) co_await OnSideMenuItemButtonProcess(-1);
}

}  // namespace game
