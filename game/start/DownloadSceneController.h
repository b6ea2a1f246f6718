#pragma once
#include "engine/ui/Image.h"
#include "game/ui/screens/GameSceneName.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

class AssetBundleDownLoadController;
class DownloadSceneUIController;

// The screen between title and game while assets are fetched. It keeps the device awake, and leads on to
// wherever the player has to go next.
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
    static Next ChooseNext();  // from the settings and the configuration

private:
    engine::Routine DownLoad();
    engine::Routine NextScene();

    engine::Ptr<AssetBundleDownLoadController> AssetBundleDownload;
    engine::Ptr<DownloadSceneUIController> UIController;
    engine::Ptr<engine::SceneObject> MiddelBlock;
    engine::SpriteRef BackgroundImage;
    bool IsEntranceDirectionWait = false;  // the entrance has ended

    BOOST_DESCRIBE_CLASS(DownloadSceneController, (SceneBase), (), (),
                         (AssetBundleDownload, UIController, MiddelBlock, BackgroundImage))
};

}  // namespace game
