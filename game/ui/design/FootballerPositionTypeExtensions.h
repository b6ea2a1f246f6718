#pragma once
#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/ui/design/ColorType.h"

namespace game {

// The colours that represent forwards, midfielders, defenders and goalkeepers.
struct FootballerPositionTypeExtensions {
    static engine::Color GetColor(FootballerPositionType position) {
        return ColorTypeExtensions::GetColor(GetColorType(position));
    }
    static ColorType GetColorType(FootballerPositionType position) {
        constexpr ColorType colours[] = {ColorType::Common_Text, ColorType::Position_FW,
                                         ColorType::Position_MF, ColorType::Position_DF,
                                         ColorType::Position_GK};
        return colours[static_cast<std::size_t>(position)];
    }
};

}  // namespace game
