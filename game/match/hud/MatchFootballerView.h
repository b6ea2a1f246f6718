#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/match/playback/MatchFootballerInfo.h"

namespace game {

// Shows a footballer's portrait, position and short name on a match panel. The optional shirt image shows his
// current kit.
class MatchFootballerView : public engine::Component {
public:
    void Show(const MatchFootballerInfo& info);
    // `footballerID` is a card ID. The portrait is hidden until its image has been loaded.
    void ShowPortrait(int footballerID);

    // Shows a footballer's position, such as FW, in the colour of the position.
    static void ShowPosition(const engine::Ptr<engine::Text>& text, FootballerPositionType position);

private:
    engine::Ptr<engine::Image> FootballerIcon, Shirt;
    engine::Ptr<engine::Text> PositionText, FootballerNameText;
    engine::RoutineHandle portraitLoad;

    BOOST_DESCRIBE_CLASS(MatchFootballerView, (engine::Component), (), (),
                         (FootballerIcon, Shirt, PositionText, FootballerNameText))
};

}  // namespace game
