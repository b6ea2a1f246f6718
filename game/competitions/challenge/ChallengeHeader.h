#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/net/ChallengeTypes.h"
#include "game/ui/design/ColorType.h"
#include "game/ui/design/GradientColor2.h"

namespace game {

// A heading in the colour of a difficulty, or a tag with its name.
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
