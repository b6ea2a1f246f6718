#pragma once
#include <string>
#include <vector>

#include "engine/resources/Texture.h"
#include "game/match/playback/MatchScenePlaybackController.h"

// Plays match scenes one after another, and saves a film strip of each in the output folder of the tour. Each
// scene is played twice: first the player's team attacks, then it defends. The environment variable SCENES
// selects the scenes, such as "Goal01 Pass02", or "all". For "all", increase the time in Highlights.tour;
// otherwise, the tour times out.
class HighlightsScreen : public engine::Component {
public:
    void OnFirstFrame() override;

private:
    engine::Routine Run();
    engine::Routine Film(std::string name, bool isMyTeamAttack);
    std::vector<std::string> SelectedScenes() const;

    engine::Ptr<game::MatchScenePlaybackController> Player;
    std::vector<std::string> Scenes;

    BOOST_DESCRIBE_CLASS(HighlightsScreen, (engine::Component), (), (), (Player, Scenes))
};
