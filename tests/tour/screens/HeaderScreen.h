#pragma once
#include "game/ui/screens/SceneBase.h"

// A test screen for the header with the player's currency, the side menu and the ticker.
class HeaderScreen : public game::SceneBase {
public:
    void OnLanguage(int languageID);
    void OnNext();  // switches between the scenes Information and ClubProfileSquad, which look the same

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;
    engine::Routine OnExitDirection() override;

private:
    void ShowHeader();
    engine::Routine Move(bool isEnter);

    BOOST_DESCRIBE_CLASS(HeaderScreen, (game::SceneBase), (OnLanguage, OnNext), (), ())
};
