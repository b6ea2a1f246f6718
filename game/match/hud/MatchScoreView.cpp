/*
 * Fills the three labels of a score, the two numbers and the separator, then colours the numbers
 * according to which side leads.
 */
#include "game/match/hud/MatchScoreView.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/design/TextSetter.h"

namespace game {

void MatchScoreView::Initialze(int leftScore, int rightScore) {
    // The text between the numbers is what remains of a score without them.
    std::string separator = TextManager::Instance().GetString("COMMON_SCORE", "", "");
    std::erase(separator, ' ');
    ScoreBaseText->SetText(separator);
    HomeScoreText->SetText(std::to_string(leftScore));
    AwayScoreText->SetText(std::to_string(rightScore));
    // In a draw neither number is recoloured, so both keep their current colours; 2-1 passes true
    // and highlights the left one.
    if (leftScore != rightScore) UpdateTextColor(leftScore > rightScore);
}

void MatchScoreView::UpdateTextColor(bool isHome) {
    TextSetter::SetColor(isHome ? HomeScoreText : AwayScoreText, ColorType::Common_Title);
    TextSetter::SetColor(isHome ? AwayScoreText : HomeScoreText, ColorType::Common_Modest);
}

REGISTER_COMPONENT(MatchScoreView)

}  // namespace game
