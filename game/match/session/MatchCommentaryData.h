#pragma once
#include <map>
#include <string>

#include "game/masterdata/match/CommentaryVariableType.h"

namespace game {

// Values that commentary lines can insert at a certain point of the match: names, counts and the score.
struct MatchCommentaryData {
    enum class ConditionType { SkillNone, OffenseSkill, DefenseSkill, BothSkil, ShootSkill };

    ConditionType Type = ConditionType::SkillNone;
    std::map<CommentaryVariableType, std::string> VariableStrings;

    void SetVariable(CommentaryVariableType type, std::string text) {
        VariableStrings[type] = std::move(text);
    }
};

}  // namespace game
