#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Action.h"
#include "engine/draw/Camera.h"
#include "game/core/Singleton.h"
#include "game/ui/screens/FadeScreen.h"
#include "game/ui/screens/GameSceneName.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

using DeliveryPtr = std::shared_ptr<SceneDeliveryData>;

struct SceneChangeOptions {
    bool fadeOn = false;        // fades to black; usually false, because screens have their own transitions
    bool updateHeader = true;   // fetches the current vitality, cash and coins for the header
    bool forcedChange = false;  // allows a call during another screen change, which otherwise logs an error
};

// Displays one screen at a time and changes between screens: it ends and destroys the current screen, loads
// the next one, and reveals it when it is ready. It also stores the history for the back button and passes
// data to the next screen. If another change is requested during a change, only the latest one is completed.
class GameSceneManager : public Singleton<GameSceneManager> {
public:
    void ChangeScene(GameSceneName nextSceneName, DeliveryPtr delivery = nullptr,
                     SceneChangeOptions options = {});
    // Changes the screen and clears the history, so the back button leads to the home screen.
    void ChangeSceneWithClearHistory(GameSceneName nextSceneName, DeliveryPtr delivery = nullptr,
                                     SceneChangeOptions options = {});

    // Returns false if the screen has no scene file. ChangeScene ignores such screens.
    static bool SceneExists(GameSceneName sceneName);

    GameSceneName CurrentSceneName() const { return currentSceneName; }
    GameSceneName PrevSceneName() const { return prevSceneName; }
    // Return true from the start of a screen change until the next screen has been revealed or, for
    // IsLoading, until it has been loaded.
    bool IsChangingScene() const { return isChangingScene; }
    bool IsLoading() const { return ChangeSceneLoading; }
    int SceneChangeCount() const { return latestChange; }  // number of screen changes requested so far
    GameSceneName GetActiveScene() const;  // like CurrentSceneName, but also works before the first frame
    static GameSceneName GetGameSceneName(const std::string& strScene);  // accepts a name or a number
    template <class T>
    engine::Ptr<T> GetMainScene() const {
        return MainSceneBase.As<T>();
    }

    // Return the data passed to the latest call to ChangeScene. Null if there is none or it isn't of type T.
    const DeliveryPtr& DeliveryData() const { return deliveryData; }
    template <class T>
    std::shared_ptr<T> GetDeliveryData() const {
        return std::dynamic_pointer_cast<T>(deliveryData);
    }

    // The history of opened screens, oldest first. A screen can store its state in its entry with
    // SetDepositedData and restore it when the player returns.
    GameSceneName UpperSceneName() const;  // returns the previous screen in the history, or Non
    // Deletes all history entries that are newer than the latest entry of the given screen. Returns false if
    // the history doesn't contain the screen.
    bool DeleteHistories(GameSceneName sceneName);
    void ClearHistories() { Histories.clear(); }
    GameSceneName PopHistories();  // removes the latest entry and returns its screen
    // Returns the latest screen in the history for which the predicate is true, or Non.
    GameSceneName CheckHistories(const std::function<bool(GameSceneName)>& predicate) const;
    void SetDepositedData(DeliveryPtr data);
    DeliveryPtr GetDepositedData() const {
        return Histories.empty() ? nullptr : Histories.back().DepositedData;
    }
    void DumpHistories() const;

    // Fades within a screen, without a screen change. FadeOut covers the screen, and FadeIn reveals it.
    void FadeIn(float duration, engine::Action<> onFinish, bool isWhite = false,
                bool isLoadingTemplateOn = false);
    void FadeOut(float duration, engine::Action<> onFinish, bool isWhite = false,
                 bool isLoadingTemplateOn = false);
    void FadeRelease();
    // Refers to the fade of a screen change, not to FadeIn and FadeOut.
    bool IsFadeFinished() const { return !FadeScreenRunning; }
    const engine::Ptr<FadeScreen>& Fade() const { return FadeController; }
    // The camera that draws fades and the loading indicator. Its depth determines whether they cover open
    // dialogs.
    engine::Ptr<engine::Camera> MaskCamera;
    // Objects that don't belong to the screen, but must also be destroyed at the next screen change, such as
    // the pages of the tutorial.
    std::vector<engine::Ptr<engine::SceneObject>> PopUps;
    // The last frame of the previous screen. It fades out while the next screen is loading, which appears
    // afterwards.
    engine::Ptr<engine::SceneObject> LeftScreen;

    void OnFirstFrame() override;
    void OnDestroyed() override;

private:
    struct HistoryData {
        GameSceneName SceneName;
        DeliveryPtr DepositedData;
    };

    enum class FadeDirection { ToBlack, FromBlack };

    engine::Routine Change(GameSceneName nextSceneName, SceneChangeOptions options, int thisChange);
    void ClearPopUps();
    engine::Routine LeaveScreen(bool fadeOn, std::string next, int thisChange);
    engine::Routine RemoveScene();
    void ResetSharedObjects();
    void UpdateHistory(GameSceneName sceneName);
    void LoadScene(const std::string& next);
    void CreateMainSceneObject(const std::string& name, bool includeInactive);
    engine::Routine RevealScreen(bool fadeOn, int thisChange);
    engine::Routine RunFade(FadeDirection direction);
    static bool NeedsPoints(GameSceneName sceneName);
    bool IsSuperseded(int thisChange) const { return thisChange != latestChange; }

    engine::Ptr<FadeScreen> FadeController;
    float FadeTime = 0.3f;

    DeliveryPtr deliveryData;
    bool ChangeSceneLoading = false;
    bool FadeScreenRunning = false;
    engine::Ptr<engine::SceneObject> MainSceneObject;  // parent of all objects of the current screen
    engine::Ptr<SceneBase> MainSceneBase;
    GameSceneName prevSceneName = GameSceneName::Non;
    GameSceneName currentSceneName = GameSceneName::Non;
    bool isChangingScene = false;
    std::vector<HistoryData> Histories;
    int latestChange = 0;              // number of the latest requested screen change, starting at 1
    bool isLoadingScene = false;       // true while LoadScene is running
    bool isFadedOut = false;           // true from a fade-out until the next screen is revealed
    engine::RoutineHandle endRoutine;  // runs OnEnd of endingScene
    engine::Ptr<SceneBase> endingScene;

    BOOST_DESCRIBE_CLASS(GameSceneManager, (Singleton<GameSceneManager>), (MaskCamera), (),
                         (FadeController, FadeTime))
};

}  // namespace game
