#pragma once
#include <array>
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// Announces a skill with its icon, name and level.
class MatchSkillText : public engine::Component {
public:
    void Initialze(int skillID);

private:
    engine::Ptr<engine::Image> Icon;
    engine::Ptr<engine::Text> NameText, LevelText, ValueText;

    BOOST_DESCRIBE_CLASS(MatchSkillText, (engine::Component), (), (), (Icon, NameText, LevelText, ValueText))
};

// Announces the skills used in a match: those of the player's club on the left, the opponent's on the right.
class MatchSkillView : public engine::Component {
public:
    // `isHome` selects the left side.
    void Play(bool isHome, int skillID, bool isSpecialSkill, bool isCombinationSkill);
    void FinishPlay();
    bool IsPlaying() const { return isPlaying[0] || isPlaying[1]; }

    void OnCreated() override;

private:
    std::vector<engine::Ptr<engine::ClipPlayer>> SkillAnimations;  // for the left and the right club
    std::vector<engine::Ptr<MatchSkillText>> MatchSkillTexts;
    std::array<bool, 2> isPlaying{};

    BOOST_DESCRIBE_CLASS(MatchSkillView, (engine::Component), (), (), (SkillAnimations, MatchSkillTexts))
};

}  // namespace game
