#pragma once
#include "engine/ui/Image.h"
#include "game/ui/screens/GameSceneName.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

class AssetBundleDownLoadController;
class DownloadSceneUIController;

// The screen that downloads assets between the title and the game. Keeps the device awake during the
// download, then opens the next screen that the player needs.
class DownloadSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;
    void OnDestroyed() override;

    struct Next {
        GameSceneName scene;
        std::shared_ptr<SceneDeliveryData> delivery;
        bool updateHeader = true;
    };
    static Next ChooseNext();  // depends on the saved settings and the configuration

private:
    engine::Routine DownLoad();
    engine::Routine NextScene();

    engine::Ptr<AssetBundleDownLoadController> AssetBundleDownload;
    engine::Ptr<DownloadSceneUIController> UIController;
    engine::Ptr<engine::SceneObject> MiddelBlock;
    engine::SpriteRef BackgroundImage;
    bool IsEntranceDirectionWait = false;  // true once the opening animation is complete

    BOOST_DESCRIBE_CLASS(DownloadSceneController, (SceneBase), (), (),
                         (AssetBundleDownload, UIController, MiddelBlock, BackgroundImage))
};

}  // namespace game
