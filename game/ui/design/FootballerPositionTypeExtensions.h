#pragma once
#include <boost/algorithm/string/case_conv.hpp>

#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/ui/design/ColorType.h"

namespace game {

// The colours and codes that represent forwards, midfielders, defenders and goalkeepers.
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
    // Returns a code that is the same in all languages, such as "FW". Returns an empty string for None.
    static std::string GetCode(FootballerPositionType position) {
        if (position == FootballerPositionType::None) return "";
        return boost::to_upper_copy(EnumName(position));
    }
};

}  // namespace game
