#pragma once
#include <boost/describe/enum.hpp>

namespace game {

namespace GameDefinition {

// How the player is told to wait: touches blocked with a busy mark, or a page of tips.
enum class LoadType { Non = 0, Normal = 1, Tips = 2 };

struct Specification {
    static constexpr int MaxHavingSkillNum = 4;  // skills a footballer can hold
    static constexpr int CoinItemID = 1;
    static constexpr int LimitBreakMaxCount = 5;

    enum class GachaType { None = -1, Free = 0, Charge = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(GachaType, None, Free, Charge)
};

}  // namespace GameDefinition

using GameDefinition::LoadType;

// What this build calls itself towards the server.
struct BuildDefine {
    static constexpr const char* RevisionNumber = "1.0.2";
    static constexpr int RevisionNumberCode = 1;
};

}  // namespace game
