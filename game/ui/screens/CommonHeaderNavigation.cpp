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
#include "game/ui/widgets/SelectableClickSound.h"

namespace game {

using Scene = GameSceneName;

const std::vector<GameSceneName> CommonHeaderController::SideMenuItems = {
    Scene::Home,   Scene::PresentList, Scene::Championship, Scene::Challenge, Scene::SquadSelection,
    Scene::Roster, Scene::Training,    Scene::Museum,       Scene::Scout,     Scene::Shop,
    Scene::Items,  Scene::Friends,     Scene::Exchange,     Scene::Mission,   Scene::ClubProfile,
    Scene::Option, Scene::Help,        Scene::Information};

namespace {

const std::string sideMenuIn = "CommonHeader_SideMenu_In", sideMenuOut = "CommonHeader_SideMenu_Out";

// Passed to OnSideMenuItemButtonProcess to close the side menu without opening a screen.
constexpr int noScreen = -1;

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
    const auto quitIfConfirmed = [](ButtonDialog& dialog) {
        if (dialog.Result == ButtonDialog::ButtonAreaType::OK) engine::TheDevice().application->Quit();
    };
    exitDialog = CommonDialog::GenerateSelection(TextOf("DIALOG_EXIT_GAME"), quitIfConfirmed);
    if (exitDialog) exitDialog->RequestBegin();
}

void CommonHeaderController::OnBackWithDeliveryData(std::shared_ptr<SceneDeliveryData> data) {
    if (BackSaveDialog)
        BackSaveDialog(PreviousSceneOrHome());
    else
        StartRoutine(OnBackButtonProcess(std::move(data)));
}

engine::Routine CommonHeaderController::OnBackButtonProcess(std::shared_ptr<SceneDeliveryData> data) {
    if (!co_await CheckTransition(TransitionReason::Back)) co_return;
    auto scenes = GameSceneManager::Instance();
    GameSceneName previous = scenes->UpperSceneName();
    if (previous == Scene::Non || previous == Scene::Gacha) previous = Scene::Home;
    scenes->ChangeScene(previous, std::move(data));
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
    if (IsCreatedSideMenuButtons) return;
    IsCreatedSideMenuButtons = true;
    // The rows have the same indices as SideMenuItems, because only the last item can be hidden.
    const bool isNewsHidden = IsNewsHidden();
    for (std::size_t i = 0; i < SideMenuItems.size(); ++i)
        if (SideMenuItems[i] != Scene::Information || !isNewsHidden) AddSideMenuButton(static_cast<int>(i));
}

void CommonHeaderController::AddSideMenuButton(int index) {
    const GameSceneName scene = SideMenuItems[static_cast<std::size_t>(index)];
    auto row =
        Utility::Instantiate<SideMenuButtonController>(SideMenuScrollRect->Content, SideMenuButtonTemplate);
    row->Object()->name = "SideMenu" + EnumName(scene);
    SideMenuButtonControllerList.push_back(row);

    engine::Action<> openDialog;
    if (scene == Scene::Help) openDialog = {this, &CommonHeaderController::OnSideMenuHelpButton};
    if (scene == Scene::Information)
        openDialog = {this, &CommonHeaderController::OnSideMenuInformationButton};
    // The other rows open a screen. They have no click sound, because closing the menu has its own sound.
    if (openDialog) row->Get<SelectableClickSound>()->SetSound(UISoundType::Tap);
    const engine::Action<> openScreen(this, [this, index] { OnSideMenuItemButton(index); });
    row->Setup(TitleOf(scene), GetSideMenuIcons(scene), openDialog ? openDialog : openScreen);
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

// Opens the side menu, or closes it if it is open.
engine::Routine CommonHeaderController::OnMenuButtonProcess() {
    if (SideMenuMask->ActiveSelf()) {
        StartRoutine(OnSideMenuItemButtonProcess(noScreen));
        co_return;
    }

    SoundManager::Instance()->PlaySound(SoundResourceID::OXU_SysSE_07);
    HighlightCurrentRow();
    SideMenuMask->SetActive(true);
    SetOverallOperation(false);
    Animation->PlayOnLayer(SideMenu, sideMenuIn);
    co_await engine::Until([this] { return !Animation->IsPlaying(); });

    // While the menu is open, the only header button that works is the one that closes it.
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

    // The scroll position is 1 at the top of the list and 0 at the bottom.
    const float rowHeight = 1.0f / static_cast<float>(SideMenuItems.size());
    float scrollPosition = 1;
    for (std::size_t i = 0; i < SideMenuButtonControllerList.size(); ++i) {
        const bool isCurrent = SideMenuItems[i] == current;
        SideMenuButtonControllerList[i]->SetButtonActive(!isCurrent);
        if (isCurrent) scrollPosition = 1 - static_cast<float>(i) * rowHeight;
    }
    SideMenuScrollRect->SetVerticalPosition(scrollPosition);
}

void CommonHeaderController::OnSideMenuItemButton(int index) {
    StartRoutine(OnSideMenuItemButtonProcess(index));
}

// Closes the side menu and opens the screen at index `value` in SideMenuItems, unless `value` is `noScreen`.
engine::Routine CommonHeaderController::OnSideMenuItemButtonProcess(int value) {
    if (!SideMenuCanvasGroup->GetInteractable()) co_return;
    const bool opensScreen = value != noScreen;
    if (opensScreen && !co_await CheckTransition(TransitionReason::Menu)) co_return;

    SoundManager::Instance()->PlaySound(SoundResourceID::OXU_SysSE_07);
    SetOverallOperation(false);
    Animation->PlayOnLayer(SideMenu, sideMenuOut);
    co_await engine::Until([this] { return !Animation->IsPlaying(); });
    SetOverallOperation(true);
    SideMenuMask->SetActive(false);
    SetAllButtonsInteractable(true);

    if (opensScreen) ChangeSceneTo(SideMenuItems.at(static_cast<std::size_t>(value)));
}

void CommonHeaderController::ChangeSceneTo(GameSceneName target) {
    if (SideMenuSaveDialog)
        SideMenuSaveDialog(target);
    else
        GameSceneManager::Instance()->ChangeSceneWithClearHistory(target);
}

void CommonHeaderController::CloseMenuButton() {
    if (SideMenuMask->ActiveSelf()) StartRoutine(CloseMenuAfterOpening());
}

// Closes the side menu. Waits until the opening animation has ended, because the menu ignores input until
// then.
engine::Routine CommonHeaderController::CloseMenuAfterOpening() {
    co_await engine::Until([this] { return SideMenuCanvasGroup->GetInteractable(); });
    if (SideMenuMask->ActiveSelf()) co_await OnSideMenuItemButtonProcess(noScreen);
}

}  // namespace game
