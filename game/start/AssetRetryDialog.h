#pragma once
#include <string>

#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "game/core/SingletonSimple.h"

namespace game {

// The question whether to try again what could not be fetched or read: one dialog for everything that waits.
// Screens come and go, and any of them may need an asset: this stays.
class AssetRetryDialog : public SingletonSimple<AssetRetryDialog> {
public:
    void OnOpenRetryDialog(engine::Action<> pushRetryDialogOkButton, std::string assetBundlePath,
                           std::string assetPath, bool isDownLoading);

    bool IsDialogOpen() const { return static_cast<bool>(dialog); }

    engine::Action<> OnGivenUp;  // of the controller whose download may run

    static std::string TextKey(const std::string& systemLanguage);  // a code like "ja", "zh"

private:
    void GiveUp();
    engine::Routine Watch(engine::Ptr<engine::Referenced> opened);

    engine::Ptr<engine::Referenced> dialog;
};

}  // namespace game
