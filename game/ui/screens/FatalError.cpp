#include "game/ui/screens/FatalError.h"

#include "game/core/EnumNames.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {
namespace {

// Opens the title screen, or restarts it if the error has stopped it. Replaces any screen change in progress,
// which may have caused the error.
void ReturnToTitle(GameErrorCode errorCode) {
    const auto& scenes = GameSceneManager::Instance();
    // After a failed login, the title screen accepts another tap.
    const bool canTapAgain =
        errorCode == GameErrorCode::LoginMessageFailed && scenes->CurrentSceneName() == GameSceneName::Title;
    if (canTapAgain) return;
    scenes->ChangeScene(GameSceneName::Title, nullptr, {.fadeOn = true, .forcedChange = true});
}

}  // namespace

std::string FatalError::MessageText(GameErrorCode errorCode, const std::string& debugMessage,
                                    const std::exception* innerException) {
    if (!Debug::isDebugBuild) return "ErrorCode : " + EnumName(errorCode);
    return innerException ? debugMessage + "\\n" + innerException->what() : debugMessage;
}

void FatalError::Report(GameErrorCode errorCode, const std::string& debugMessage,
                        const std::exception* innerException) {
    std::string text = MessageText(errorCode, debugMessage, innerException);
    Debug::LogError(text);
    const auto onClosed = [errorCode](ButtonDialog&) { ReturnToTitle(errorCode); };
    if (auto dialog = CommonDialog::SystemGenerateOK(text, onClosed))
        dialog->RequestBegin();
    else
        ReturnToTitle(errorCode);
}

engine::Routine FatalError::ReportBreak(GameErrorCode errorCode, std::string debugMessage) {
    Report(errorCode, debugMessage);
    for (;;) co_await engine::NextFrame();
}

}  // namespace game
