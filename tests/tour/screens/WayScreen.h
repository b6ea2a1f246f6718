#pragma once
#include "engine/ui/Text.h"
#include "game/ui/screens/SceneBase.h"

// A screen of the tests' own from which others can be reached; it shows the way so far.
class WayScreen : public game::SceneBase {
public:
    engine::Routine OnStart() override;
    void OnGo();
    void OnFade();
    void OnTwice();  // changes its mind at once
    void OnStuck();  // to one that never gets ready, and says so
    void OnTips();

private:
    engine::Routine ShowTips();

    engine::Ptr<engine::Text> Way;
    static inline bool isNextStuck = false;

    BOOST_DESCRIBE_CLASS(WayScreen, (game::SceneBase), (OnGo, OnFade, OnTwice, OnStuck, OnTips), (), (Way))
};
