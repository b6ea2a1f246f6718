#pragma once
#include <map>
#include <string>

#include "game/masterdata/match/CommentaryVariableType.h"

namespace game {

// The values that commentary lines can mention at a given point in the match, such as names and counts.
struct MatchCommentaryData {
    // The scene that a commentary line describes. ShootSkill is a shot. All others are duels, in which
    // neither side, one side or both sides use a skill.
    enum class ConditionType { SkillNone, OffenseSkill, DefenseSkill, BothSkil, ShootSkill };

    ConditionType Type = ConditionType::SkillNone;
    std::map<CommentaryVariableType, std::string> VariableStrings;

    void SetVariable(CommentaryVariableType type, std::string text) {
        VariableStrings[type] = std::move(text);
    }
};

}  // namespace game
