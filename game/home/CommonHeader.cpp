// The game-specific part of CommonHeaderController: displays the club's vitality, cash and coins, and defines
// what the back button does on each screen.

#include <cmath>

#include "engine/core/Time.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "game/core/SoundManager.h"
#include "game/delivery/ClubProfileDeliveryData.h"
#include "game/delivery/PlayGachDeliveryData.h"
#include "game/net/club/UserDataManager.h"
#include "game/settings/pages/HelpDialog.h"
#include "game/settings/pages/NewsDialog.h"
#include "game/shop/UseOrPurchaseUserItemDialog.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {

using Scene = GameSceneName;

namespace {

// Calls a callback and clears the variable that contained it. Clears it before the call, because the callback
// may store a new one there.
void RunOnce(engine::Action<>& callback) {
    auto once = std::exchange(callback, nullptr);
    once();
}

}  // namespace

engine::Routine CommonHeaderController::FetchPoints() {
    constexpr bool isUpdateHeader = false;  // UpdateStatus displays the new values within a second
    co_await UserDataManager::Instance()->GetUserPointData(isUpdateHeader);
}

// Gets the latest vitality from UserDataManager.
void CommonHeaderController::UpdateHeaderDate() {
    const auto& player = UserDataManager::Instance();
    NowVitality = player->GetNowVitality();
    MaxVitality = player->GetMaxVitality();
    VitalityMaxTime = player->GetMaxVitalityTime();
    timeCnt = VitalityUpdateDealy;  // UpdateStatus displays the new values in the next frame
}

void CommonHeaderController::UpdateStatus() {
    if (!PrivateHeaderVisible) return;

    timeCnt += engine::Time::Delta();
    if (timeCnt > VitalityUpdateDealy) {
        UpdateHeaderDate();  // updates the stored vitality and the time when it will be full
        UpdateVitality();
        timeCnt = 0;
    }

    const auto& player = UserDataManager::Instance();
    if (player->UserPoint) {
        const int cash = player->GetCashNum();
        const int coins = player->GetCoinNum();
        const bool hasGained = cash > LoaclCashNum || coins > LoaclCoinNum;
        if (hasGained) SoundManager::Instance()->PlaySound(SoundResourceID::OXU_SysSE_08);
        LoaclCashNum = cash;
        LoaclCoinNum = coins;
        SetCache(cash);
        SetCoin(coins);
    }

    SetBattery(engine::TheDevice().battery->Level());
    SetTime(MenuUtility::CurrentTime());
}

// Displays the club's vitality. Calculates it from the time when it will be fully recovered. If this time or
// the recovery rate is unknown, displays the last value from the server.
void CommonHeaderController::UpdateVitality() {
    if (!UserDataManager::Instance()->UserPoint) return;
    constexpr float noRemainingTime = -1;

    const auto fullVitalityTime = DateTime::Parse(VitalityMaxTime, DateTime::Kind::Local);
    if (!fullVitalityTime || VitalityRecovery <= 0) {
        NowLocalVitality = NowVitality;
        SetVitality(NowVitality, MaxVitality, noRemainingTime);
        return;
    }

    const double secondsUntilFull = *fullVitalityTime - MenuUtility::CurrentTime();
    if (secondsUntilFull < 0) {
        NowLocalVitality = MaxVitality;
        SetVitality(MaxVitality, MaxVitality, noRemainingTime);
        return;
    }

    NowLocalVitality = MaxVitality - static_cast<int>(std::ceil(secondsUntilFull / 60 / VitalityRecovery));
    if (NowLocalVitality < 0)
        Debug::LogWarning("now action piont is -");
    else
        SetVitality(NowLocalVitality, MaxVitality, static_cast<float>(secondsUntilFull));
}

// Handles the back key of the device or keyboard. Unlike the back button in the header, it works on all
// screens except during a match, a download, the first tutorial or the presentation of new recruits, which
// disables the header.
void CommonHeaderController::InputControl() {
    if (!engine::Input::IsPressed(engine::Key::Back)) return;
    auto scenes = GameSceneManager::Instance();
    const GameSceneName current = scenes->CurrentSceneName();
    const GameSceneName active = scenes->GetActiveScene();  // the same screen, but also known at startup
    if (current == Scene::Tutorial || current == Scene::Download || current == Scene::Match) return;

    if (!Dialog::DialogObjects.empty()) {
        Dialog::ClearLastDialog();
        return;
    }
    if (scenes->IsLoading()) return;

    const auto recruitment = scenes->GetDeliveryData<PlayGachDeliveryData>();
    const bool isTutorial = recruitment && recruitment->IsTutorial;
    const bool hasNoPreviousScreen = isTutorial || active == Scene::Title || active == Scene::Home;
    // Don't leave a screen that is waiting for a reply, or the player's data wouldn't be updated.
    const auto screen = scenes->GetMainScene<SceneBase>();
    const bool canLeave = screen && screen->IsReadyScene && !Loading::Instance()->IsLoading();
    if (hasNoPreviousScreen)
        ShowExitDialog();
    else if (canLeave)
        OnBackButton();
}

void CommonHeaderController::OnBackButton() {
    auto scenes = GameSceneManager::Instance();
    switch (scenes->GetActiveScene()) {
        case Scene::Training:
            return RunOnce(BackCallback);
        case Scene::Challenge:
            // Reopening the screen returns from the matches of one stage to the list of stages.
            if (InSceneTransition)
                return scenes->ChangeScene(Scene::Challenge, nullptr, {.updateHeader = false});
            if (BackCallback) return RunOnce(BackCallback);
            break;
        case Scene::Squad:
            if (BackSaveDialog && SquadReturnMyTeamAction) return RunOnce(SquadReturnMyTeamAction);
            break;
        default:
            break;
    }

    // If the previous screen is a club profile, let it show the same club again.
    std::shared_ptr<ClubProfileDeliveryData> profile;
    if (scenes->UpperSceneName() == Scene::ClubProfile && MoveSceneUserId != 0) {
        profile = std::make_shared<ClubProfileDeliveryData>();
        profile->UserID = MoveSceneUserId;
    }
    OnBackWithDeliveryData(profile);
}

void CommonHeaderController::OnSideMenuHelpButton() { HelpDialog::Generate()->RequestBegin(); }
void CommonHeaderController::OnSideMenuInformationButton() { NewsDialog::Generate()->RequestBegin(); }
void CommonHeaderController::OnBuyButton() {
    UseOrPurchaseUserItemDialog::GenerateForBuyCoin()->RequestBegin();
}

}  // namespace game
