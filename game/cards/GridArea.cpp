/*
 * Labels a cell of the pitch with its position and switches its highlight. SetUp starts every cell
 * as Normal and unmarked, and SetGridImage changes the highlight later.
 */
#include "game/cards/GridArea.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerGridPositionType.h"

namespace game {

void GridArea::SetUp(int gridID) {
    GridID = gridID;
    const FootballerGridPositionType position = GridFromDetailPosition(gridID);
    GridText->SetText(position == FootballerGridPositionType::None
                          ? ""
                          : TextManager::Instance().GetString(GetLabel(position)));
    SetEnableOnPointerImage(false);
    SetGridImage(OnFootballerGridType::Normal);
}

void GridArea::SetGridImage(OnFootballerGridType type) {
    constexpr float GridTransparentValue = 0.5f;
    LightImage->SetEnabled(type == OnFootballerGridType::Best);
    NormalGridImage->SetEnabled(type == OnFootballerGridType::Normal);
    // Best and Good share this image: Best shows it opaque together with the light, Good at alpha
    // 0.5 without the light.
    BestGridImage->SetEnabled(type != OnFootballerGridType::Normal);
    BestGridImage->SetColor({1, 1, 1, type == OnFootballerGridType::Best ? 1 : GridTransparentValue});
}

REGISTER_COMPONENT(GridArea)

}  // namespace game
