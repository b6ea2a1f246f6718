/*
 * Displays a match result as a word over an image, and tints one of the two by the result.
 * Initialze sets the text and colours, stores the callback and clears the end flag; StartAnimation
 * then scales both parts up from nothing. When the tween ends, the flag read by IsEndAnim is set
 * and the callback runs.
 */
#include "game/match/hud/MatchResultIconTween.h"

#include <algorithm>

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

// Draw leaves the switch and shares the final return, so the function also has a result for values
// outside the enum.
ColorType ColorOfResult(ResultType result) {
    switch (result) {
        case ResultType::Win:
            return ColorType::Common_Title;
        case ResultType::Lose:
            return ColorType::Match_Lose;
        case ResultType::Draw:
            break;
    }
    return ColorType::Match_Draw;
}

}  // namespace

void MatchResultIconTween::Initialze(ResultType resultType, engine::Action<> onEnded) {
    OnEndAnimation = std::move(onEnded);
    IsEndAnimation = false;
    AnimationText->SetText(ResultText(resultType));
    if (IsTextColored)
        ColorText(resultType);
    else
        ColorImage(resultType);
}

void MatchResultIconTween::ColorText(ResultType resultType) {
    const bool isWin = resultType == ResultType::Win;
    TextSetter::SetColor(AnimationText, isWin ? ColorType::Match_Win : ColorOfResult(resultType));
}

// Colours the image behind the text, and makes the text readable on it.
void MatchResultIconTween::ColorImage(ResultType resultType) {
    AnimationImage->SetColor(ColorTypeExtensions::GetColor(ColorOfResult(resultType)));
    if (resultType == ResultType::Lose) {
        TextSetter::SetColor(AnimationText, ColorType::Match_Win);  // white
    } else {
        TextSetter::SetColor(AnimationText, ColorType::Non);  // lets the text keep the colour set below
        AnimationText->SetColor(engine::Color{0, 0, 0});
    }
}

// Returns the word for a result, such as "WIN". Removes the leading space, which is only needed in win/loss
// records ("1 WIN").
std::string MatchResultIconTween::ResultText(ResultType resultType) {
    static constexpr const char* keys[] = {"MATCH_WIN", "MATCH_LOSE", "MATCH_DRAW"};
    // The enum value is the index, so `keys` must stay in the numeric order of ResultType,
    // starting at 0.
    std::string word = TextManager::Instance().GetString(keys[static_cast<int>(resultType)]);
    // For " WIN" the search gives 1 and "WIN" remains. For an empty or blank word it gives npos,
    // which substr would reject with an exception; the limit to size() yields an empty string
    // instead.
    return word.substr(std::min(word.find_first_not_of(' '), word.size()));
}

void MatchResultIconTween::StartAnimation() {
    // Without this, a second start would leave two tweens writing different scales to the same
    // objects.
    engine::Tween::StopAll(Object());
    engine::Action<> ended(this, [this] {
        // Set before the callback runs, so that code called from it already sees IsEndAnim()
        // return true.
        IsEndAnimation = true;
        OnEndAnimation();
    });
    engine::Tween::Value(Object(), 0, 1,
                         {.seconds = AnimationTime, .ease = engine::Ease::QuadOut, .onEnd = ended},
                         {this, &MatchResultIconTween::AnimationUpdate});
}

void MatchResultIconTween::AnimationUpdate(float scale) {
    // The text grows in both directions, but the image only in width: at 0.5 it has half its width
    // and its full height.
    AnimationText->transform().SetLocalScale({scale, scale, 1});
    AnimationImage->transform().SetLocalScale({scale, 1, 1});
}

REGISTER_COMPONENT(MatchResultIconTween)

}  // namespace game
