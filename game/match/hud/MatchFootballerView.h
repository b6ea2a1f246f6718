#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/match/playback/MatchFootballerInfo.h"

namespace game {

// A footballer on the panels of a match: his portrait, in the shirt that he wears there if there is room for
// one, his place and his short name.
class MatchFootballerView : public engine::Component {
public:
    void Show(const MatchFootballerInfo& info);
    void ShowPortrait(int footballerID);  // of a card; unseen until it has come

    static void SetPosition(const engine::Ptr<engine::Text>& text, FootballerPositionType position);

private:
    engine::Ptr<engine::Image> FootballerIcon, Shirt;
    engine::Ptr<engine::Text> PositionText, FootballerNameText;
    engine::RoutineHandle load;

    BOOST_DESCRIBE_CLASS(MatchFootballerView, (engine::Component), (), (),
                         (FootballerIcon, Shirt, PositionText, FootballerNameText))
};

}  // namespace game
