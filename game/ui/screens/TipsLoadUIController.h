#pragma once
#include <string>
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/banner/CarouselItem.h"

namespace game {

// The page that is displayed during long waits: a sequence of tips, each with an image of a footballer, and
// an animated "loading" label.
class TipsLoadUIController : public engine::Component {
public:
    enum class AnimationType { In = 1, Out = 2 };

    void StartTipsAnimation(std::vector<std::string> titles, std::vector<std::string> bodies);
    engine::Routine FadeAnimation(bool isEnter);  // fades the page in or out; destroys it after fading out

protected:
    void PlayText(AnimationType type);  // plays the animations of the title and the text

    engine::Ptr<engine::ClipPlayer> TitleTipsAnimation, BodyTipsAnimation;
    engine::Ptr<engine::Text> TitleTipsText;
    engine::Ptr<engine::CanvasGroup> TipsLoadCanvas;

private:
    engine::Routine ShowTips(std::vector<std::string> titles, std::vector<std::string> bodies);
    engine::Routine AnimateLoadTextFor(float seconds);
    void ShowRandomFootballer();  // displays an image of a random footballer
    void ShowTip(const std::string& title, const std::string& body);
    void AnimateLoadText();

    engine::Ptr<engine::Text> BodyTipsText;
    std::vector<engine::SpriteRef> NowloadTextSprites;  // animation frames of the "loading" label
    engine::Ptr<engine::Image> LoadTextImage;
    engine::Ptr<engine::Image> NaviImage;
    std::vector<engine::SpriteRef> NaviSprites;
    float TipsAnimationSpeed = 5;  // seconds per tip

    float TextAnimationTimeCnt = 0;
    std::size_t LoadTextSpriteIndex = 0;

    BOOST_DESCRIBE_CLASS(TipsLoadUIController, (engine::Component), (), (),
                         (TitleTipsAnimation, BodyTipsAnimation, TitleTipsText, BodyTipsText, TipsLoadCanvas,
                          NowloadTextSprites, LoadTextImage, NaviImage, NaviSprites, TipsAnimationSpeed))
};

// An image in the tip carousel of the download screen.
class TipsItem : public CarouselItem {
public:
    void SetTexture(const std::vector<engine::SpriteRef>& sprites) {
        BannerIcon->SetSprite(sprites.at(ID - 1));
    }

    engine::Ptr<engine::Image> BannerIcon;

    BOOST_DESCRIBE_CLASS(TipsItem, (CarouselItem), (BannerIcon), (), ())
};

}  // namespace game
