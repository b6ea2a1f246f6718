/*
 * Picks the badge sprite by division and can move the object to another render layer; the sized
 * variant does the same and then makes the badge square.
 */
#include "game/cards/ChampionshipBadgeImageHelper.h"

#include "engine/core/Register.h"
#include "engine/core/RenderLayers.h"

namespace game {

void ChampionshipBadgeImageHelper::SetUp(int division, CameraSetter::DepthType depthType) {
    // A division outside the list, such as -1, keeps the previous badge, while the layer is still
    // applied.
    if (division >= 0 && division < static_cast<int>(SpriteList.size()))
        Get<engine::Image>()->SetSprite(SpriteList[static_cast<std::size_t>(division)]);
    if (depthType != CameraSetter::DepthType::Non)
        Object()->layer = engine::RenderLayers::Number(GetName(depthType));
}

void ChampionshipBadgeImageHelper::SetUpAndSizeSet(int division, float size,
                                                   CameraSetter::DepthType depthType) {
    SetUp(division, depthType);
    transform().SetSize({size, size});
}

REGISTER_COMPONENT(ChampionshipBadgeImageHelper)

}  // namespace game
