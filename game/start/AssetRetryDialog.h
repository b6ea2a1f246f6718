#pragma once
#include <string>

#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "game/core/SingletonSimple.h"

namespace game {

// A dialog that asks the player whether to retry when assets couldn't be downloaded or read. If several
// operations fail, the answer applies to all of them. The dialog isn't tied to a particular screen, because
// all screens load assets.
class AssetRetryDialog : public SingletonSimple<AssetRetryDialog> {
public:
    // Opens the dialog. `pushRetryDialogOkButton` is called if the player wants to retry.
    void OnOpenRetryDialog(engine::Action<> pushRetryDialogOkButton, std::string assetBundlePath,
                           std::string assetPath, bool isDownLoading);

    bool IsDialogOpen() const { return static_cast<bool>(dialog); }

    // Called if the player doesn't want to retry. Set by AssetBundleDownLoadController.
    engine::Action<> OnGivenUp;

    // Returns the text key of the dialog's message. `systemLanguage` is a language code such as "ja" or
    // "zh-TW".
    static std::string TextKey(const std::string& systemLanguage);

private:
    void GiveUp();
    engine::Routine GiveUpIfDestroyed(engine::Ptr<engine::RefCounted> opened);

    engine::Ptr<engine::RefCounted> dialog;
};

}  // namespace game
