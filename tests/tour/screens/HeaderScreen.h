#pragma once
#include "game/ui/screens/SceneBase.h"

// A screen of the tests' own, below header, side menu and running messages, with a club that owns something.
class HeaderScreen : public game::SceneBase {
public:
    void OnLanguage(int row);  // of the language table
    void OnNext();             // to the other one of two such screens

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;
    engine::Routine OnExitDirection() override;

private:
    void ShowHeader();
    engine::Routine Move(bool isEnter);

    BOOST_DESCRIBE_CLASS(HeaderScreen, (game::SceneBase), (OnLanguage, OnNext), (), ())
};
