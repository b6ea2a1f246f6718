#pragma once
#include <boost/describe/enum.hpp>

namespace game {

// Body meshes of footballers: field players (FP) with long or short sleeves, and goalkeepers. Captains wear
// an armband. The value is also the number in the mesh's file name.
enum class BodyType {
    FPLong = 1,
    FPShort = 2,
    CaptainLong = 1001,
    CaptainShort = 1002,
    GK = 10001,
    CaptainGK = 11001
};
BOOST_DESCRIBE_ENUM(BodyType, FPLong, FPShort, CaptainLong, CaptainShort, GK, CaptainGK)

}  // namespace game
