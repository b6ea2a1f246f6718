/*
 * Runs the tip page: it fades in, then cycles through the tips in order, each with a randomly
 * picked image, while the loading label animates. StartTipsAnimation launches ShowTips, which
 * drives the other steps and, once tips are running, loops without an end of its own. Its waits
 * between tips are spent in AnimateLoadTextFor, so the label advances frame by frame during them.
 * FadeAnimation(false) ends the page by destroying its object.
 */
#include "game/ui/screens/TipsLoadUIController.h"

#include <algorithm>
#include <random>
#include <utility>

#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace game {
namespace {

constexpr float TextAnimationSpeed = 0.2f;             // seconds per frame of the "loading" label
constexpr float TipsTextAnimationIntervalTime = 0.5f;  // pause between two tips, in seconds
constexpr float TipsLoadFadeSpeed = 0.15f;             // change of the page's opacity per frame

// count must be at least 1, since count - 1 would wrap around for 0.
std::size_t RandomIndex(std::size_t count) {
    static std::mt19937 random{std::random_device{}()};
    return std::uniform_int_distribution<std::size_t>(0, count - 1)(random);
}

}  // namespace

void TipsLoadUIController::StartTipsAnimation(std::vector<std::string> titles,
                                              std::vector<std::string> bodies) {
    StartRoutine(ShowTips(std::move(titles), std::move(bodies)));
}

engine::Routine TipsLoadUIController::ShowTips(std::vector<std::string> titles,
                                               std::vector<std::string> bodies) {
    if (titles.empty()) {  // show the page without a tip
        TipsLoadCanvas->SetAlpha(1);
        co_return;
    }
    ShowRandomFootballer();
    co_await FadeAnimation(true);

    for (std::size_t tip = 0;; tip = (tip + 1) % titles.size()) {
        // bodies may be shorter than titles; the surplus titles get an empty body.
        ShowTip(titles[tip], tip < bodies.size() ? bodies[tip] : "");
        co_await AnimateLoadTextFor(TipsAnimationSpeed);
        PlayText(AnimationType::Out);
        co_await AnimateLoadTextFor(TipsTextAnimationIntervalTime);
        ShowRandomFootballer();
    }
}

engine::Routine TipsLoadUIController::AnimateLoadTextFor(float seconds) {
    // Counts from an offset up to TipsAnimationSpeed: with 5 seconds per tip, a pause of 0.5
    // seconds runs from 4.5 to 5.
    const float start = TipsAnimationSpeed - seconds;
    for (float time = start; time < TipsAnimationSpeed; time += engine::Time::Delta()) {
        AnimateLoadText();
        co_await engine::NextFrame();
    }
}

void TipsLoadUIController::ShowRandomFootballer() {
    if (NaviImage && !NaviSprites.empty()) NaviImage->SetSprite(NaviSprites[RandomIndex(NaviSprites.size())]);
}

void TipsLoadUIController::ShowTip(const std::string& title, const std::string& body) {
    TitleTipsText->SetText(title);
    BodyTipsText->SetText(body);
    PlayText(AnimationType::In);
}

void TipsLoadUIController::PlayText(AnimationType type) {
    std::string suffix = type == AnimationType::In ? "In" : "Out";
    TitleTipsAnimation->Play("TipsTitle" + suffix);
    BodyTipsAnimation->Play("TipsBody" + suffix);
}

void TipsLoadUIController::AnimateLoadText() {
    TextAnimationTimeCnt += engine::Time::Delta();
    if (TextAnimationTimeCnt <= TextAnimationSpeed || NowloadTextSprites.empty()) return;
    LoadTextSpriteIndex = (LoadTextSpriteIndex + 1) % NowloadTextSprites.size();
    LoadTextImage->SetSprite(NowloadTextSprites[LoadTextSpriteIndex]);
    // Dropping the excess makes frames slightly longer than TextAnimationSpeed: at 0.03 seconds
    // per update, the sprite changes on every 7th update, at 0.21.
    TextAnimationTimeCnt = 0;
}

engine::Routine TipsLoadUIController::FadeAnimation(bool isEnter) {
    const float finalAlpha = isEnter ? 1 : 0;
    const float alphaStep = isEnter ? TipsLoadFadeSpeed : -TipsLoadFadeSpeed;
    // The exact comparison works because clamp returns the limit itself: from 0, six steps reach
    // about 0.9 and the seventh gives 1.
    while (TipsLoadCanvas && TipsLoadCanvas->GetAlpha() != finalAlpha) {
        TipsLoadCanvas->SetAlpha(std::clamp(TipsLoadCanvas->GetAlpha() + alphaStep, 0.f, 1.f));
        co_await engine::NextFrame();
    }
    if (!isEnter) engine::Destroy(Object());
}

REGISTER_COMPONENT(TipsLoadUIController)
REGISTER_COMPONENT(TipsItem)

}  // namespace game
