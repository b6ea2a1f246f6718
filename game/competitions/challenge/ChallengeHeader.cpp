#include "game/competitions/challenge/ChallengeHeader.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"

namespace game {

ColorType ChallengeHeader::GetColor(game::Difficulty difficulty) {
    return difficulty == Difficulty::Sp     ? ColorType::Header_Challenge_Special
           : difficulty == Difficulty::Hard ? ColorType::Header_Challenge_Hard
                                            : ColorType::Header_Challenge_Normal;
}

// Shows the name of a difficulty on a background in its colour. For special stages, the background is gold
// and the text is black, for better contrast.
void ChallengeHeader::SetDifficulty(game::Difficulty difficulty) {
    static constexpr const char* names[] = {"CHALLENGE_STAGE_NORMAL", "CHALLENGE_STAGE_HARD",
                                            "CHALLENGE_STAGE_SPECIAL"};
    // Limit the difficulty to its valid range. It is invalid if the match is missing from the master table.
    difficulty = std::clamp(difficulty, Difficulty::Normal, Difficulty::Sp);
    const engine::Color color = ColorTypeExtensions::GetColor(GetColor(difficulty));
    if (HeaderColor) {
        HeaderColor->colorLeftTop(color);
        HeaderColor->colorLeftBottom(color);
    }
    if (Difficulty) Difficulty->SetText(TextOf(names[static_cast<int>(difficulty)]));
    if (!Tag) return;
    Tag->SetColor(color);
    Difficulty->SetColor(difficulty == Difficulty::Sp ? engine::Color(0, 0, 0) : engine::Color(1, 1, 1));
}

REGISTER_COMPONENT(ChallengeHeader)

}  // namespace game
