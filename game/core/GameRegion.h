/*
 * Enums for region and client type, described for Boost so that their enumerators can be listed by
 * name.
 */
#pragma once
#include <boost/describe/enum.hpp>

namespace game {

enum class GameRegion { Non = 0, ja = 1, en = 2, LimitValue = 3 };
BOOST_DESCRIBE_ENUM(GameRegion, Non, ja, en, LimitValue)

enum class ClientType { Editor = 0, iOS = 1, Android = 2, LimitValue = 3, Other = 100, Now = Android };
// Now is left out because it has the same value as Android.
BOOST_DESCRIBE_ENUM(ClientType, Editor, iOS, Android, LimitValue, Other)

}  // namespace game
