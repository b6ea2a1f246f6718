#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/resources/Texture.h"
#include "engine/ui/Text.h"
#include "game/core/SoundManager.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

class AssetBundleDownLoadController;
class CommonDialog;

// The title screen. The game starts here and returns here after every serious error. Updates the server
// addresses, master tables, strings and sounds, then waits for a tap. After the tap, logs the player in and
// opens the next screen.
class TitleSceneController : public SceneBase {
public:
    void OnCreated() override;
    engine::Routine OnStart() override;

    void OnStartButton();
    void OnNewsButton();
    void OnClearButton();
    void OnContactButton();

    // Returns the saved volume of a sound group, or 0 if it is muted.
    static float GetBgmVolume(SoundManager::VolumeKey key);

    static inline bool IsTitleStart = true;  // false if the player has returned here from another screen
    bool IsBusy = true;                      // while true, taps are ignored

private:
    void ShowLabels();
    void LoadTexts();
    engine::Routine LoadSounds();

    engine::Routine EnterGame();
    engine::Task<bool> LogIn();
    engine::Task<bool> CompleteLogin(bool hasNoClub);
    engine::Task<bool> LinkSocialAccount(bool hasNoClub);
    engine::Task<bool> ApiGetUserMissions();
    engine::Routine FinishTutorial();
    void OpenNextScreen();
    void ConfirmClear(engine::Ptr<CommonDialog> warning);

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
