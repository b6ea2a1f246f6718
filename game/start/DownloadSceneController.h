#pragma once
#include "engine/ui/Image.h"
#include "game/ui/screens/GameSceneName.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

class AssetBundleDownLoadController;
class DownloadSceneUIController;

// The download screen. It opens after the title screen if assets need to be downloaded, and keeps the device
// awake during the download. Then it opens the next screen, depending on the player's progress.
class DownloadSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;
    void OnDestroyed() override;

    // The parameters of GameSceneManager::ChangeScene.
    struct SceneChange {
        GameSceneName scene;
        std::shared_ptr<SceneDeliveryData> deliveryData;
        bool updateHeader = true;
    };
    static SceneChange ChooseNextScene();  // returns the screen that opens after the download

private:
    engine::Routine DownLoad();
    engine::Routine NextScene();

    engine::Ptr<AssetBundleDownLoadController> AssetBundleDownload;
    engine::Ptr<DownloadSceneUIController> UIController;
    engine::Ptr<engine::SceneObject> MiddelBlock;
    engine::SpriteRef BackgroundImage;
    bool IsEntranceDirectionWait = false;  // despite the name, true when the opening animation is complete

    BOOST_DESCRIBE_CLASS(DownloadSceneController, (SceneBase), (), (),
                         (AssetBundleDownload, UIController, MiddelBlock, BackgroundImage))
};

}  // namespace game
