#pragma once
#include <string>

#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "game/core/SingletonSimple.h"

namespace game {

// Asks the player whether to retry after assets couldn't be downloaded or read. A single dialog serves all
// waiting operations. It isn't tied to a screen, because all screens load assets.
class AssetRetryDialog : public SingletonSimple<AssetRetryDialog> {
public:
    void OnOpenRetryDialog(engine::Action<> pushRetryDialogOkButton, std::string assetBundlePath,
                           std::string assetPath, bool isDownLoading);

    bool IsDialogOpen() const { return static_cast<bool>(dialog); }

    engine::Action<> OnGivenUp;  // set by the controller of the running download

    static std::string TextKey(const std::string& systemLanguage);  // a code such as "ja" or "zh"

private:
    void GiveUp();
    engine::Routine Watch(engine::Ptr<engine::RefCounted> opened);

    engine::Ptr<engine::RefCounted> dialog;
};

}  // namespace game
