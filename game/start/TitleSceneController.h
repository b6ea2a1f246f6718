#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/resources/Texture.h"
#include "engine/ui/Text.h"
#include "game/core/SoundManager.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

class AssetBundleDownLoadController;

// The first screen, and the one that every serious error leads back to. It brings hosts, master tables, texts
// and sounds up to date and then waits for a tap, which logs the player in and leads on.
class TitleSceneController : public SceneBase {
public:
    void OnCreated() override;
    engine::Routine OnStart() override;

    void OnStartButton();
    void OnNewsButton();
    void OnClearButton();
    void OnContactButton();

    // Not heard at all while muted.
    static float GetBgmVolume(SoundManager::VolumeKey key);

    static inline bool IsTitleStart = true;  // the player doesn't come back from another screen
    bool IsBusy = true;                      // taps do nothing

private:
    void ShowLabels();
    void LoadTexts();
    engine::Routine LoadSounds();

    engine::Routine Enter();
    engine::Answer<bool> LinkSocialAccount(bool hasNoClub);
    engine::Answer<bool> ApiGetUserMissions();
    engine::Routine FinishTutorial();
    void GoOn();

    engine::Ptr<engine::Text> UserID, AppliVersion;
    engine::SpriteRef BackgroundImage;
    engine::Ptr<AssetBundleDownLoadController> AssetBundleDownload;
    engine::Ptr<engine::ClipPlayer> TitleLogoAnimation;
    engine::Ptr<engine::SceneObject> TapToStartAnimation, NewsButton, myButtonSet;

    BOOST_DESCRIBE_CLASS(TitleSceneController, (SceneBase),
                         (OnStartButton, OnNewsButton, OnClearButton, OnContactButton), (),
                         (UserID, AppliVersion, BackgroundImage, AssetBundleDownload, TitleLogoAnimation,
                          TapToStartAnimation, NewsButton, myButtonSet))
};

}  // namespace game
