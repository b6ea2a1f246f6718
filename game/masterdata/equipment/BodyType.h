#pragma once
#include <boost/describe/enum.hpp>

namespace game {

// The bodies of footballers; the number is also that of the body's file. Captains wear the armband.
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
