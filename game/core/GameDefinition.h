#pragma once
#include <boost/describe/enum.hpp>

namespace game {

namespace GameDefinition {

// Types of loading indicators. Normal displays a busy icon and blocks touches, Tips displays a page with
// tips.
enum class LoadType { Non = 0, Normal = 1, Tips = 2 };

struct Specification {
    static constexpr int MaxHavingSkillNum = 4;  // maximum number of skills per footballer
    static constexpr int CoinItemID = 1;
    static constexpr int LimitBreakMaxCount = 5;

    enum class GachaType { None = -1, Free = 0, Charge = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(GachaType, None, Free, Charge)
};

}  // namespace GameDefinition

using GameDefinition::LoadType;

// The version of this build, which is sent to the server.
struct BuildDefine {
    static constexpr const char* RevisionNumber = "1.0.2";
    static constexpr int RevisionNumberCode = 1;
};

}  // namespace game
