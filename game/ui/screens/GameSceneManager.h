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

// Shows one screen at a time and leads from each to the next: the old one leaves and ends, the next is
// loaded, kept hidden until it is ready, then shown. Remembers the way (the header's "back" follows it) and
// carries one record to the next screen. Asked anew during a change, it goes where it was asked last.
class GameSceneManager : public Singleton<GameSceneManager> {
public:
    // Screens usually change without the fade: they have their own exits and entrances. A forced change is
    // one that a screen asks for while it is still starting.
    void ChangeScene(GameSceneName nextSceneName, DeliveryPtr delivery, bool fadeOn, bool updateHeader,
                     bool forcedChange);
    // Starts a fresh way from the home screen.
    void ChangeSceneWithClearHistory(GameSceneName nextSceneName, DeliveryPtr delivery, bool fadeOn,
                                     bool updateHeader);

    // Screens that aren't part of the game yet can't be opened: nothing changes then.
    static bool IsThere(GameSceneName sceneName);

    GameSceneName CurrentSceneName() const { return currentSceneName; }
    GameSceneName PrevSceneName() const { return prevSceneName; }
    bool IsChangingScene() const { return isChangingScene; }
    bool IsLoading() const { return ChangeSceneLoading; }
    int ChangeNumber() const { return changeNumber; }  // of the latest change that was asked for
    GameSceneName GetActiveScene() const;
    static GameSceneName GetGameSceneName(const std::string& strScene);
    template <class T>
    engine::Ptr<T> GetMainScene() const {
        return MainSceneBase.As<T>();
    }

    // The record given with the last change; one of another type counts as none.
    const DeliveryPtr& DeliveryData() const { return deliveryData; }
    template <class T>
    std::shared_ptr<T> GetDeliveryData() const {
        return std::dynamic_pointer_cast<T>(deliveryData);
    }

    // The way here, oldest first. A screen that expects to be returned to parks its state with its entry.
    GameSceneName UpperSceneName() const;
    bool DeleteHistories(GameSceneName sceneName);  // whatever follows the scene's last entry
    void ClearHistories() { Histories.clear(); }
    GameSceneName PopHistories();
    GameSceneName CheckHistories(const std::function<bool(GameSceneName)>& predicate) const;
    void SetDepositedData(DeliveryPtr data);
    DeliveryPtr GetDepositedData() const {
        return Histories.empty() ? nullptr : Histories.back().DepositedData;
    }
    void DumpHistories() const;

    // Fades of the screens' own.
    void FadeIn(float duration, engine::Action<> onFinish, bool isWhite = false, bool isAboveLoading = false);
    void FadeOut(float duration, engine::Action<> onFinish, bool isWhite = false,
                 bool isAboveLoading = false);
    void FadeRelease();
    bool IsFadeFinished() const { return !FadeScreenRunning; }
    const engine::Ptr<FadeScreen>& Fade() const { return FadeController; }
    engine::Ptr<engine::Camera> MaskCamera;  // of the fades and the touch blocker; dialogs move its depth
    std::vector<engine::Ptr<engine::SceneObject>> PopUps;  // above the screen: the next change ends them

    void OnFirstFrame() override;
    void OnDestroyed() override;

private:
    struct HistoryData {
        GameSceneName SceneName;
        DeliveryPtr DepositedData;
    };

    engine::Routine Change(GameSceneName nextSceneName, bool fadeOn, bool updateHeader, bool forcedChange,
                           int number);
    void ClearPopUps();
    engine::Routine Leave(bool fadeOn, std::string next, int number);
    engine::Routine RemoveScene();
    void EnterHistory(GameSceneName sceneName);
    void LoadScene(const std::string& next);
    void CollectScene(const std::string& name, bool includeInactive);
    engine::Routine Enter(bool fadeOn, int number);
    engine::Routine RunFade(bool out);
    static bool NeedsPoints(GameSceneName sceneName);
    bool IsOvertaken(int number) const { return number != changeNumber; }

    engine::Ptr<FadeScreen> FadeController;
    float FadeTime = 0.3f;

    DeliveryPtr deliveryData;
    bool ChangeSceneLoading = false;
    bool FadeScreenRunning = false;
    engine::Ptr<engine::SceneObject> MainSceneObject;  // holds every object of the scene
    engine::Ptr<SceneBase> MainSceneBase;
    GameSceneName prevSceneName = GameSceneName::Non;
    GameSceneName currentSceneName = GameSceneName::Non;
    bool isChangingScene = false;
    std::vector<HistoryData> Histories;
    int changeNumber = 0;
    bool isCollecting = false;     // between the load of a scene and the collection of its objects
    bool isFadedOut = false;       // by a change that hasn't faded in yet
    engine::RoutineHandle ending;  // the OnEnd of the scene that is left
    engine::Ptr<SceneBase> endingScene;

    BOOST_DESCRIBE_CLASS(GameSceneManager, (Singleton<GameSceneManager>), (MaskCamera), (),
                         (FadeController, FadeTime))
};

}  // namespace game
