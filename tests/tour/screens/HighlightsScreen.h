#pragma once
#include <string>
#include <vector>

#include "engine/resources/Texture.h"
#include "game/match/playback/MatchScenePlaybackController.h"

// Plays match scenes one after another, each with the player's team attacking and then defending, and saves a
// film strip of each beside the tour's screenshots, with a frame every half second. The environment variable
// SCENES selects other scenes: "Goal01 Pass02", or "all", for which the tour's `run` must be longer.
class HighlightsScreen : public engine::Component {
public:
    void OnFirstFrame() override;

private:
    engine::Routine Run();
    engine::Routine Film(std::string name, bool isMyTeamAttack);
    std::vector<std::string> Chosen() const;

    engine::Ptr<game::MatchScenePlaybackController> Player;
    std::vector<std::string> Scenes;

    BOOST_DESCRIBE_CLASS(HighlightsScreen, (engine::Component), (), (), (Player, Scenes))
};
