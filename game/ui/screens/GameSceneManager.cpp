#include "game/ui/screens/GameSceneManager.h"

#include <algorithm>
#include <ctime>
#include <utility>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/resources/Resources.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/EnumNames.h"
#include "game/core/SaveDataUtility.h"
#include "game/ui/dialog/Dialog.h"
#include "game/ui/screens/CommonBackgroundController.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/DeliveryDataFromFootballerDetail.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/widgets/ButtonCaller.h"

namespace game {

void GameSceneManager::OnFirstFrame() {
    std::string name = engine::World::ActiveScene();
    // The first screen is inactive while the game is being initialized.
    constexpr bool includeInactive = true;
    CreateMainSceneObject(name, includeInactive);
    currentSceneName = GetGameSceneName(name);
    Histories.push_back({currentSceneName, nullptr});
}

// Clears the delivery data, which can contain callbacks that refer to this manager and create reference
// cycles.
void GameSceneManager::OnDestroyed() {
    deliveryData = nullptr;
    Histories.clear();
}

bool GameSceneManager::SceneExists(GameSceneName sceneName) {
    return engine::Prefab::Exists("Scenes/" + EnumName(sceneName));
}

void GameSceneManager::ChangeScene(GameSceneName nextSceneName, DeliveryPtr delivery,
                                   SceneChangeOptions options) {
    if (!SceneExists(nextSceneName)) {
        Debug::LogError("The screen doesn't exist: ", EnumName(nextSceneName));
        return;
    }
    ButtonCaller::AllButtonImages.clear();
    deliveryData = std::move(delivery);
    ++latestChange;
    StartRoutine(Change(nextSceneName, options, latestChange));
}

void GameSceneManager::ChangeSceneWithClearHistory(GameSceneName nextSceneName, DeliveryPtr delivery,
                                                   SceneChangeOptions options) {
    if (!DeleteHistories(GameSceneName::Home)) ClearHistories();

    // On the training screen, the back button only calls BackButtonCallback, which must therefore open the
    // home screen.
    if (nextSceneName == GameSceneName::Training) {
        auto training = std::make_shared<DeliveryDataFromFootballerDetail>();
        training->BackButtonCallback = {this, [this] { ChangeScene(GameSceneName::Home); }};
        ChangeScene(GameSceneName::Training, training);
        return;
    }
    ChangeScene(nextSceneName, std::move(delivery), options);
}

// Replaces the current screen with the next one. If several changes are requested, only the latest one is
// completed. The others stop at their next check of IsSuperseded.
engine::Routine GameSceneManager::Change(GameSceneName nextSceneName, SceneChangeOptions options,
                                         int thisChange) {
    const std::string next = EnumName(nextSceneName);
    ClearPopUps();
    if (isChangingScene && !options.forcedChange)
        Debug::LogError("ChangeScene\nBad calling.\nCurrentSceneName=", EnumName(currentSceneName),
                        "\nNextSceneName=", next);
    while (isLoadingScene) co_await engine::NextFrame();
    if (IsSuperseded(thisChange)) co_return;

    isChangingScene = true;
    ChangeSceneLoading = true;
    FadeScreenRunning = false;
    if (MainSceneObject) prevSceneName = GetGameSceneName(MainSceneObject->name);
    CommonBackgroundController::Instance()->SetBackgroundImage(nullptr);

    co_await LeaveScreen(options.fadeOn, next, thisChange);
    if (IsSuperseded(thisChange)) co_return;
    co_await RemoveScene();
    if (IsSuperseded(thisChange)) co_return;

    UpdateHistory(nextSceneName);
    // The device may be in another time zone by now. Don't update it while a screen is open, because screens
    // store local times.
    tzset();
    LoadScene(next);
    if (IsSuperseded(thisChange)) co_return;
    co_await RevealScreen(options.fadeOn, thisChange);
    if (IsSuperseded(thisChange)) co_return;

    isChangingScene = false;
    if (options.updateHeader && NeedsPoints(nextSceneName))
        co_await CommonHeaderController::Instance()->FetchPoints();
}

// Returns true if the header must fetch vitality, cash and coins for the given screen. The server can only
// provide them if the player has an account and the master tables are up to date.
bool GameSceneManager::NeedsPoints(GameSceneName sceneName) {
    if (sceneName == GameSceneName::Title || sceneName == GameSceneName::Download) return false;
    const bool hasAccount = SaveDataUtility::GetInt(SaveDataUtility::KeyRegisterd) != -1;
    return hasAccount && !GameManager::Instance()->IsDifferenceMasterHash;
}

// Removes everything that covers the current screen, and shows the shared header and background again.
void GameSceneManager::ClearPopUps() {
    Dialog::DestroyAll();
    if (Loading::IsExists()) engine::Destroy(Loading::Instance()->TipsLoadingObject);
    for (const auto& popUp : std::exchange(PopUps, {})) engine::Destroy(popUp);
    GameManager::Instance()->CommonObjectEnabled(true);
    CommonHeaderController::Instance()->CloseMenuButton();
}

// Hides the current screen and lets it complete its work.
engine::Routine GameSceneManager::LeaveScreen(bool fadeOn, std::string next, int thisChange) {
    FadeController->MaskRaycastEnable(true);
    if (fadeOn) {
        isFadedOut = true;
        co_await RunFade(FadeDirection::ToBlack);
    } else if (MainSceneBase) {
        co_await engine::WhenEnded(MainSceneBase->StartRoutine(MainSceneBase->OnExitDirection()));
    }
    co_await engine::Until([] { return !CommonBackgroundController::Instance()->InAnimation(); });
    if (IsSuperseded(thisChange) || !MainSceneBase) co_return;

    // An interrupted scene change may have already called OnEnd. Don't call it twice.
    if (endingScene != MainSceneBase) {
        endingScene = MainSceneBase;
        endRoutine = MainSceneBase->StartRoutine(MainSceneBase->OnEnd(next));
    }
    co_await engine::WhenEnded(endRoutine);
}

// Destroys the current screen. After the download screen, also hides the header for one frame.
engine::Routine GameSceneManager::RemoveScene() {
    auto game = GameManager::Instance();
    auto header = CommonHeaderController::Instance();
    if (MainSceneObject) {
        engine::Destroy(MainSceneObject);
        MainSceneObject = nullptr;
        MainSceneBase = nullptr;
        endingScene = nullptr;
        if (Loading::IsExists()) Loading::Instance()->OnSceneEnd();
        if (game->IsDownload) header->SetActiveHeader(false);
    }
    co_await engine::NextFrame();

    if (game->IsDownload) {
        game->IsDownload = false;
        header->SetActiveHeader(true);
    }
    ResetSharedObjects();
}

// Removes what the old screen has left behind in the header and in the background.
void GameSceneManager::ResetSharedObjects() {
    auto header = CommonHeaderController::Instance();
    if (header->OnCheckTransition) {
        Debug::LogWarning("OnCheckTransition not cleared. PrevSceneName=", EnumName(prevSceneName));
        header->OnCheckTransition = nullptr;
    }
    auto background = CommonBackgroundController::Instance();
    if (background->ImageVisible()) {
        Debug::LogWarning("SetBackgroundImage not cleared. PrevSceneName=", EnumName(prevSceneName));
        background->SetBackgroundImage(nullptr);
    }
}

void GameSceneManager::UpdateHistory(GameSceneName sceneName) {
    if (!DeleteHistories(sceneName)) Histories.push_back({sceneName, nullptr});
    currentSceneName = sceneName;
}

// Loads the scene of the next screen. The new screen may request another screen change while it is loading.
// isLoadingScene delays that change until loading is complete.
void GameSceneManager::LoadScene(const std::string& next) {
    isLoadingScene = true;
    engine::World::LoadScene(next);
    constexpr bool includeInactive = false;
    CreateMainSceneObject(next, includeInactive);
    isLoadingScene = false;

    engine::Resources::ReleaseUnused();
    if (AssetBundleManager::IsExists()) AssetBundleManager::Instance()->ReleaseUnused();

    if (MainSceneBase) MainSceneBase->SetVisible(false);  // RevealScreen shows it when it is ready
    ChangeSceneLoading = false;
    Debug::Log("Scene Change : ", next);
}

// Moves the root objects of the new scene under MainSceneObject, so they can be destroyed together. Objects
// that survive scene changes aren't moved.
void GameSceneManager::CreateMainSceneObject(const std::string& name, bool includeInactive) {
    MainSceneObject = engine::SceneObject::New(name, Object());
    for (const auto& root : std::vector(engine::World::Roots())) {
        bool isPartOfScene = root->ActiveSelf() || root == SceneBase::StartScene;
        if (isPartOfScene && !engine::World::IsKeptAcrossScenes(root) && !root->Get<GameManager>())
            root->SetParent(MainSceneObject, engine::Keep::WorldPlacement);
    }
    MainSceneBase = MainSceneObject->GetInChildren<SceneBase>(includeInactive);
}

// Waits until the new screen is ready, and reveals it.
engine::Routine GameSceneManager::RevealScreen(bool fadeOn, int thisChange) {
    co_await engine::Until([this, thisChange] {
        return IsSuperseded(thisChange) || !MainSceneBase || MainSceneBase->IsReadyScene;
    });
    co_await engine::Until([this] {
        return !LeftScreen && !CommonHeaderController::Instance()->InAnimation() &&
               !CommonBackgroundController::Instance()->InAnimation();
    });
    if (IsSuperseded(thisChange)) co_return;

    if (MainSceneBase) MainSceneBase->SetVisible(true);
    FadeScreenRunning = false;
    if (fadeOn) {
        co_await RunFade(FadeDirection::FromBlack);
    } else {
        if (isFadedOut) {  // an interrupted scene change has left the screen faded out
            FadeController->FadeRelease();
            FadeController->MaskRaycastEnable(true);
        }
        if (MainSceneBase)
            co_await engine::WhenEnded(MainSceneBase->StartRoutine(MainSceneBase->OnEntranceDirection()));
    }
    if (IsSuperseded(thisChange)) co_return;

    isFadedOut = false;
    FadeController->MaskRaycastEnable(false);
}

// Fades the screen out or in. Polls the state of the fade, because its callback isn't called if the fade is
// interrupted.
engine::Routine GameSceneManager::RunFade(FadeDirection direction) {
    FadeScreenRunning = true;
    if (direction == FadeDirection::ToBlack)
        FadeController->FadeOut(FadeTime, nullptr);
    else
        FadeController->FadeIn(FadeTime, nullptr);
    co_await engine::Until(
        [this] { return FadeController->CurrentScreenState() == FadeScreen::ScreenState::NONE; });
    FadeScreenRunning = false;
}

GameSceneName GameSceneManager::GetActiveScene() const {
    return GetGameSceneName(engine::World::ActiveScene());
}

GameSceneName GameSceneManager::GetGameSceneName(const std::string& strScene) {
    for (const auto& member : EnumMembers<GameSceneName>())
        if (member.name == strScene || std::to_string(member.value) == strScene)
            return static_cast<GameSceneName>(member.value);
    Debug::LogError("Error : GameSceneが見つかりません。[", strScene, "]");
    return GameSceneName::Non;
}

GameSceneName GameSceneManager::UpperSceneName() const {
    return Histories.size() < 2 ? GameSceneName::Non : Histories[Histories.size() - 2].SceneName;
}

bool GameSceneManager::DeleteHistories(GameSceneName sceneName) {
    auto found = std::find_if(Histories.rbegin(), Histories.rend(),
                              [&](const HistoryData& entry) { return entry.SceneName == sceneName; });
    if (found == Histories.rend()) return false;
    Histories.erase(found.base(), Histories.end());
    return true;
}

GameSceneName GameSceneManager::PopHistories() {
    if (Histories.empty()) return GameSceneName::Non;
    GameSceneName last = Histories.back().SceneName;
    Histories.pop_back();
    return last;
}

GameSceneName GameSceneManager::CheckHistories(const std::function<bool(GameSceneName)>& predicate) const {
    for (auto entry = Histories.rbegin(); entry != Histories.rend(); ++entry)
        if (predicate(entry->SceneName)) return entry->SceneName;
    return GameSceneName::Non;
}

void GameSceneManager::SetDepositedData(DeliveryPtr data) {
    if (Histories.empty()) {
        Debug::Log("No histories. create for editor.");
        Histories.push_back({GetActiveScene(), nullptr});
    }
    Histories.back().DepositedData = std::move(data);
}

void GameSceneManager::DumpHistories() const {
    Debug::Log("Histories count=", Histories.size());
    for (std::size_t i = 0; i < Histories.size(); ++i)
        Debug::Log("[", i, "] ", EnumName(Histories[i].SceneName));
}

void GameSceneManager::FadeIn(float duration, engine::Action<> onFinish, bool isWhite,
                              bool isLoadingTemplateOn) {
    FadeController->FadeIn(duration, std::move(onFinish), isWhite, isLoadingTemplateOn);
}
void GameSceneManager::FadeOut(float duration, engine::Action<> onFinish, bool isWhite,
                               bool isLoadingTemplateOn) {
    FadeController->FadeOut(duration, std::move(onFinish), isWhite, isLoadingTemplateOn);
}
void GameSceneManager::FadeRelease() { FadeController->FadeRelease(); }

REGISTER_COMPONENT(GameSceneManager)

}  // namespace game
