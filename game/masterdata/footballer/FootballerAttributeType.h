#pragma once
#include <boost/describe/enum.hpp>

namespace game {

// What a card is strong in.
enum class FootballerAttributeType { None = 0, PWR = 1, BAL = 2, SPD = 3, TEC = 4 };
BOOST_DESCRIBE_ENUM(FootballerAttributeType, None, PWR, BAL, SPD, TEC)

}  // namespace game
