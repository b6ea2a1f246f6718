#pragma once
#include <string>
#include <vector>

#include "engine/resources/Texture.h"
#include "game/match/playback/MatchScenePlaybackController.h"

// Plays scenes of the match one after the other, as they are when the player's side attacks and when it
// defends, and keeps a film strip of each beside the tour's pictures: a moment every half second. The
// environment's SCENES can name others: "Goal01 Pass02", or "all", for which the tour must run longer.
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
