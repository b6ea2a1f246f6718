#pragma once
#include "engine/ui/Text.h"
#include "game/ui/screens/SceneBase.h"

// A test screen with a button for each kind of scene change. It shows the names of the previous and the
// current scene.
class SceneChangeScreen : public game::SceneBase {
public:
    engine::Routine OnStart() override;
    void OnGo();
    void OnFade();
    void OnTwice();  // requests a second scene change immediately after the first
    void OnStuck();  // changes to a screen that can't start and reports that in a dialog
    void OnTips();

private:
    engine::Routine ShowTips();

    engine::Ptr<engine::Text> Way;
    static inline bool isNextStuck = false;

    BOOST_DESCRIBE_CLASS(SceneChangeScreen, (game::SceneBase), (OnGo, OnFade, OnTwice, OnStuck, OnTips), (),
                         (Way))
};
