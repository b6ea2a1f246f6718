#pragma once
#include "game/ui/screens/SceneBase.h"

// A test screen with header, side menu and ticker messages, for a club that owns some currency.
class HeaderScreen : public game::SceneBase {
public:
    void OnLanguage(int row);  // row of the language table
    void OnNext();             // changes to the other one of two such screens

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;
    engine::Routine OnExitDirection() override;

private:
    void ShowHeader();
    engine::Routine Move(bool isEnter);

    BOOST_DESCRIBE_CLASS(HeaderScreen, (game::SceneBase), (OnLanguage, OnNext), (), ())
};
