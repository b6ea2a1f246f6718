#pragma once
#include "engine/ui/Text.h"
#include "game/ui/screens/SceneBase.h"

// A test screen with a button for each kind of scene change. It displays the names of the previous and the
// current scene. Two scenes contain this screen, stadium00 and stadium_001; the buttons switch between them.
class SceneChangeScreen : public game::SceneBase {
public:
    engine::Routine OnStart() override;
    void OnGo();
    void OnFade();
    void OnTwice();          // requests another scene change while the first one is still running
    void OnFailingScreen();  // switches to a screen that fails to start and displays an error dialog
    void OnTips();

private:
    engine::Routine ShowTips();

    engine::Ptr<engine::Text> SceneNames;
    static inline bool failsNextStart = false;

    BOOST_DESCRIBE_CLASS(SceneChangeScreen, (game::SceneBase),
                         (OnGo, OnFade, OnTwice, OnFailingScreen, OnTips), (), (SceneNames))
};
