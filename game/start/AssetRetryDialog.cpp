#include "game/start/AssetRetryDialog.h"

#include "engine/device/Device.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/TextManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {
namespace {

std::string RetryQuestion() {
    const bool isStorageFull =
        AssetBundleManager::Instance()->ErrorType == AssetBundleManager::ProcessErrorType::IOException;
    if (isStorageFull) return TextOf("ERROR_STORAGE_FULL");
    return TextOf(AssetRetryDialog::TextKey(engine::TheDevice().language->Code()));
}

}  // namespace

// Asks the player whether to retry a failed operation.
void AssetRetryDialog::OnOpenRetryDialog(engine::Action<> pushRetryDialogOkButton,
                                         std::string assetBundlePath, std::string assetPath, bool) {
    if (IsDialogOpen()) return;  // the player's answer will also apply to this failure
    Debug::LogWarning("## AssetBundle process retry : ", assetBundlePath, ", ", assetPath);

    const auto onAnswered = [this, retry = pushRetryDialogOkButton](ButtonDialog& answered) {
        dialog = nullptr;
        if (answered.Result == ButtonDialog::ButtonAreaType::OK)
            retry();
        else
            GiveUp();
    };
    auto question = CommonDialog::GenerateSelection(RetryQuestion(), onAnswered);
    dialog = question;
    question->RequestBegin();
    AssetBundleManager::Instance()->StartRoutine(GiveUpIfDestroyed(dialog));
}

// If a scene change destroys the dialog, cancels all operations that are waiting for the player's answer.
engine::Routine AssetRetryDialog::GiveUpIfDestroyed(engine::Ptr<engine::RefCounted> opened) {
    engine::RefCounted* watched = opened.Raw();
    co_await engine::Until([watched] { return watched->IsDestroyed(); });
    if (dialog.Raw() != watched) co_return;
    dialog = nullptr;
    AssetBundleManager::Instance()->CancelRetries();
}

// Returns to the title screen, and cancels all operations that are waiting for the player's answer.
void AssetRetryDialog::GiveUp() {
    auto assets = AssetBundleManager::Instance();
    assets->DownloadPartitionProgress = 0;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Title);
    OnGivenUp();
    assets->ReDownload();  // doesn't download anything: resets the manager and cancels the operations
}

// The text key depends on the device's language, not on the language selected in the game.
std::string AssetRetryDialog::TextKey(const std::string& systemLanguage) {
    if (systemLanguage.starts_with("zh")) return "NETWORK_ERROR_RETRY_CN";
    if (systemLanguage.starts_with("ja")) return "NETWORK_ERROR_RETRY_JP";
    return "NETWORK_ERROR_RETRY";
}

}  // namespace game
