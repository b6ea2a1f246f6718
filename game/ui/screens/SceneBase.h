#pragma once
#include <string>

#include "engine/core/Component.h"
#include "engine/ui/CanvasGroup.h"

namespace game {

// Base class of all screen controllers. A screen prepares its content in OnStart and finally calls
// SceneBase::OnStart, which reveals it. If OnStart fails, the game returns to the title. By default, the
// whole screen fades in and out.
class SceneBase : public engine::Component {
public:
    // The stages of a screen. OnEntranceDirection and OnExitDirection play the animations that reveal and
    // hide the screen. OnEnd is called before the screen is destroyed.
    virtual engine::Routine OnStart();
    virtual engine::Routine OnEnd(std::string nextScene);
    virtual void SetVisible(bool visible);  // enables or disables all cameras of the screen
    virtual engine::Routine OnEntranceDirection();
    virtual engine::Routine OnExitDirection();

    // Starts the screen. If the game isn't initialized yet, initializes it first, and keeps the screen
    // inactive until then.
    void OnCreated() override;

    // The canvas group used to fade the screen. Defaults to the one on this object.
    engine::Ptr<engine::CanvasGroup> WholeCanvasGroup;
    bool IsReadyScene = false;
    // While the game is being initialized, the root object of the first screen, which is inactive during this
    // time. Otherwise null.
    static inline engine::Ptr<engine::SceneObject> StartScene;

protected:
    // Runs an action triggered by the player, unless another one is still running.
    void RunIfIdle(engine::Routine work);
    bool IsWorking() const { return working.IsRunning(); }

private:
    void StartScreen();
    engine::Routine RunStart();
    static void ReportFailedStart(engine::Component& owner);

    bool isStarting = false;
    engine::RoutineHandle working;

    BOOST_DESCRIBE_CLASS(SceneBase, (engine::Component), (WholeCanvasGroup), (), ())
};

}  // namespace game
