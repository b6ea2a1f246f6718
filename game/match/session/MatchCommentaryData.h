#pragma once
#include <map>
#include <string>

#include "game/masterdata/match/CommentaryVariableType.h"

namespace game {

// The values that commentary lines can mention at a certain point of the match, such as names and counts.
struct MatchCommentaryData {
    // The commentary on a duel depends on which sides use a skill. ShootSkill marks commentary lines about
    // shots.
    enum class ConditionType { SkillNone, OffenseSkill, DefenseSkill, BothSkil, ShootSkill };

    ConditionType Type = ConditionType::SkillNone;
    std::map<CommentaryVariableType, std::string> VariableStrings;

    void SetVariable(CommentaryVariableType type, std::string text) {
        VariableStrings[type] = std::move(text);
    }
};

}  // namespace game
