#pragma once
#include <string>

#include "engine/core/Component.h"
#include "engine/ui/CanvasGroup.h"

namespace game {

// Base of every screen's controller. A screen prepares itself in OnStart and calls SceneBase::OnStart when it
// is ready; until then it is kept hidden. An error in OnStart leads to the title. Its entrance and exit fade
// the whole screen by default.
class SceneBase : public engine::Component {
public:
    virtual engine::Routine OnStart();
    virtual engine::Routine OnEnd(std::string nextScene);
    virtual void SetVisible(bool visible);  // all its cameras
    virtual engine::Routine OnEntranceDirection();
    virtual engine::Routine OnExitDirection();

    // The first screen of the process waits, switched off, until the game is initialised.
    void OnCreated() override;

    engine::Ptr<engine::CanvasGroup> WholeCanvasGroup;  // what fades: its own one, which holds all of it
    bool IsReadyScene = false;
    static inline engine::Ptr<engine::SceneObject> StartScene;  // that first screen while it waits

protected:
    // What the player starts here: one thing at a time. Nothing when there is something already.
    void Work(engine::Routine work);
    bool IsWorking() const { return working.IsRunning(); }

private:
    void StartScreen();
    engine::Routine RunStart();
    static void OnRoutineError(engine::Component& owner);

    bool isStarting = false;
    engine::RoutineHandle working;

    BOOST_DESCRIBE_CLASS(SceneBase, (engine::Component), (WholeCanvasGroup), (), ())
};

}  // namespace game
