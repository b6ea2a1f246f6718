#include "game/competitions/challenge/ChallengeHeader.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"

namespace game {

ColorType ChallengeHeader::GetColor(game::Difficulty difficulty) {
    switch (difficulty) {
        case Difficulty::Sp:
            return ColorType::Header_Challenge_Special;
        case Difficulty::Hard:
            return ColorType::Header_Challenge_Hard;
        default:
            return ColorType::Header_Challenge_Normal;
    }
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
    if (Tag) {
        const engine::Color black(0, 0, 0), white(1, 1, 1);
        Tag->SetColor(color);
        Difficulty->SetColor(difficulty == Difficulty::Sp ? black : white);
    }
}

REGISTER_COMPONENT(ChallengeHeader)

}  // namespace game
