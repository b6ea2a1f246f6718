#pragma once
#include <vector>

#include "engine/ui/Image.h"
#include "game/ui/design/CameraSetter.h"

namespace game {

// Shows the badge of a division in the image component of the same object.
class ChampionshipBadgeImageHelper : public engine::Component {
public:
    void SetUp(int division, CameraSetter::DepthType depthType = CameraSetter::DepthType::Non);
    void SetUpAndSizeSet(int division, float size, CameraSetter::DepthType depthType);

private:
    std::vector<engine::SpriteRef> SpriteList;  // badge images, indexed by Division

    BOOST_DESCRIBE_CLASS(ChampionshipBadgeImageHelper, (engine::Component), (), (), (SpriteList))
};

}  // namespace game
