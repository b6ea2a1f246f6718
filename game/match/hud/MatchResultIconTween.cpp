#include "game/match/hud/MatchResultIconTween.h"

#include <algorithm>

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/design/TextSetter.h"

namespace game {

void MatchResultIconTween::Initialze(ResultType resultType, engine::Action<> onEnded) {
    using namespace ColorTypeExtensions;
    OnEndAnimation = std::move(onEnded);
    IsEndAnimation = false;
    AnimationText->SetText(ResultText(resultType));
    AnimationImage->SetColor(GetColor(resultType == ResultType::Win    ? ColorType::Common_Title
                                      : resultType == ResultType::Lose ? ColorType::Match_Lose
                                                                       : ColorType::Match_Draw));
    bool isFadedOut = resultType == ResultType::Lose;
    TextSetter::SetColor(AnimationText, isFadedOut ? ColorType::Match_Win : ColorType::Non);
    if (!isFadedOut) AnimationText->SetColor({0, 0, 0});
}

// Returns the word for a result, such as "WIN". Removes the leading space, which is only needed in win/loss
// records ("1 WIN").
std::string MatchResultIconTween::ResultText(ResultType resultType) {
    static constexpr const char* keys[] = {"MATCH_WIN", "MATCH_LOSE", "MATCH_DRAW"};
    std::string word = TextManager::Instance().GetString(keys[static_cast<int>(resultType)]);
    return word.substr(std::min(word.find_first_not_of(' '), word.size()));
}

void MatchResultIconTween::StartAnimation() {
    engine::Tween::StopAll(Object());
    engine::Action<> ended(this, [this] {
        IsEndAnimation = true;
        OnEndAnimation();
    });
    engine::Tween::Value(Object(), 0, 1, {AnimationTime, engine::Ease::QuadOut, 0, ended},
                         {this, &MatchResultIconTween::AnimationUpdate});
}

void MatchResultIconTween::AnimationUpdate(float value) {
    AnimationText->transform().SetLocalScale({value, value, 1});
    AnimationImage->transform().SetLocalScale({value, 1, 1});
}

REGISTER_COMPONENT(MatchResultIconTween)

}  // namespace game
