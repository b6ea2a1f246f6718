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
    // Returns a code such as "FW". Unlike the text for GetLabel(position), it doesn't depend on the server.
    static std::string GetCode(FootballerPositionType position) {
        return boost::to_upper_copy(EnumName(position));
    }
};

}  // namespace game
