#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/net/ChallengeTypes.h"
#include "game/ui/design/ColorType.h"
#include "game/ui/design/GradientColor2.h"

namespace game {

// Shows the difficulty of a stage or match, either as the colour of a heading or as a coloured tag with the
// name of the difficulty.
class ChallengeHeader : public engine::Component {
public:
    static ColorType GetColor(Difficulty difficulty);

    void SetDifficulty(Difficulty difficulty);

private:
    engine::Ptr<GradientColor2> HeaderColor;
    engine::Ptr<engine::Image> Tag;
    engine::Ptr<engine::Text> Difficulty;

    BOOST_DESCRIBE_CLASS(ChallengeHeader, (engine::Component), (), (), (HeaderColor, Tag, Difficulty))
};

}  // namespace game
