#pragma once
#include <string>

#include "engine/core/Action.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/delivery/ResultType.h"

namespace game {

// Shows the result of a match (win, loss or draw), optionally with an opening animation.
class MatchResultIconTween : public engine::Component {
public:
    void Initialze(ResultType resultType, engine::Action<> onEnded = nullptr);
    void StartAnimation();
    bool IsEndAnim() const { return IsEndAnimation; }

    static std::string ResultText(ResultType resultType);

private:
    void ColorText(ResultType resultType);
    void ColorImage(ResultType resultType);
    void AnimationUpdate(float scale);

    engine::Ptr<engine::Image> AnimationImage;
    engine::Ptr<engine::Text> AnimationText;
    float AnimationTime = 1;
    bool IsTextColored = false;  // true if the result changes the colour of the text instead of the image
    engine::Action<> OnEndAnimation;
    bool IsEndAnimation = false;

    BOOST_DESCRIBE_CLASS(MatchResultIconTween, (engine::Component), (), (),
                         (AnimationImage, AnimationText, AnimationTime, IsTextColored))
};

}  // namespace game
