#pragma once
#include <map>
#include <string>

#include "game/masterdata/match/CommentaryVariableType.h"

namespace game {

// What the lines of the commentary can name at a moment of the match.
struct MatchCommentaryData {
    enum class ConditionType { SkillNone, OffenseSkill, DefenseSkill, BothSkil, ShootSkill };

    ConditionType Type = ConditionType::SkillNone;
    std::map<CommentaryVariableType, std::string> VariableStrings;

    void SetVariable(CommentaryVariableType type, std::string text) {
        VariableStrings[type] = std::move(text);
    }
};

}  // namespace game
