#include "game/start/DownloadSceneUIController.h"

#include <utility>

#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/core/TextManager.h"

namespace game {
namespace {

// The order in which the carousel's slots are drawn when it isn't moving, from back to front.
constexpr int DrawOrder[] = {0, 1, 2, 5, 6, 4, 3};

}  // namespace

void DownloadSceneUIController::OnCreated() {
    MaxDrawBannerInScreen = Count() - 2;
    LeftBannerIndex = Count() / 2 - MaxDrawBannerInScreen / 2;
    MiddleBannerPrefabIndex = Count() / 2;
    for (int tip = 1; tip <= MaxBannerNum; ++tip) {
        TipsTopTexts.push_back(TextManager::Instance().GetString("TIPS_TOP_TEXT_0" + std::to_string(tip)));
        TipsUnderTexts.push_back(
            TextManager::Instance().GetString("TIPS_UNDER_TEXT_0" + std::to_string(tip)));
    }
    BannerIDInit();
    BannerPrefabReset();
    SetBothSide();
}

// Assigns the tips to the slots of the carousel. The first tip is in the middle.
void DownloadSceneUIController::BannerIDInit() {
    for (int i = 1; i < Count() - 1; ++i)
        Item[i]->ID = i < MiddleBannerPrefabIndex ? i + MaxBannerNum - 2 : i - 2;
}

// Updates the images of the outermost slots, because one of them moves into view in the next step.
void DownloadSceneUIController::SetBothSide() {
    if (IsSwapping()) return;
    auto next = [](int tip, int step) { return (tip - 1 + step + MaxBannerNum) % MaxBannerNum; };
    Item[LeftBannerIndex - 1]->BannerIcon->SetSprite(TipsSprites[next(Item[LeftBannerIndex]->ID, -1)]);
    Item[Count() - 1]->BannerIcon->SetSprite(TipsSprites[next(Item[Count() - 2]->ID, 1)]);
}

engine::Routine DownloadSceneUIController::TipsLoop() {
    TipsAnimation[0]->Play(TopTipsAnimationName);
    for (int lines = 0;;) {
        co_await engine::NextFrame();
        if (TipsAnimation[0]->IsPlaying() || TipsAnimation[1]->IsPlaying()) continue;
        bool isUpper = ++lines % 2 == 0;
        if (isUpper) OneLeftMove(1);
        TipsAnimation[isUpper ? 0 : 1]->Play(isUpper ? TopTipsAnimationName : UnderTipsAnimationName);
    }
}

void DownloadSceneUIController::OneLeftMove(float speed) {
    if (LeftMove || RightMove) return;
    LeftMove = true;
    for (int i = 0; i < Count() - 1; ++i) {
        Item[i + 1]->SetAnimation(false, i, speed);
        if (IsSwapping())
            std::swap(Item[i]->ID, Item[i + 1]->ID);
        else if (i > 0)
            Item[i]->ID = Item[i]->ID % MaxBannerNum + 1;
    }
}

void DownloadSceneUIController::OneRightMove(float speed) {
    if (LeftMove || RightMove) return;
    RightMove = true;
    for (int i = 0; i < Count() - 1; ++i) {
        Item[i]->SetAnimation(true, i, speed);
        if (IsSwapping())
            std::swap(Item[Count() - i - 1]->ID, Item[Count() - i - 2]->ID);
        else if (i > 0)
            Item[i]->ID = Item[i]->ID == 1 ? MaxBannerNum : Item[i]->ID - 1;
    }
}

// Halfway through a movement of the carousel, brings the new middle image to the front. At the end, the slots
// jump back to their original positions and display the next images.
void DownloadSceneUIController::OnFrame() {
    if (!LeftMove && !RightMove) return;
    int middle = MiddleBannerPrefabIndex, step = LeftMove ? -1 : 1;
    const engine::ClipPlayer& movement = *Item[middle]->BannerAnimation;
    if (movement.IsPlaying()) {
        if (movement.NormalizedTime(Join("Animation", middle, "to", middle + step)) < 0.5f) return;
        for (int position : DrawOrder)
            if (int slot = position - step; slot >= 0 && slot < Count())
                Banners[slot]->SetSiblingIndex(Count() - 1);
        return;
    }
    BannerPrefabReset();
    SetBothSide();
    LeftMove = RightMove = false;
}

// Moves all slots of the carousel back to their fixed positions, and displays the current tips in them.
void DownloadSceneUIController::BannerPrefabReset() {
    for (int i = 0; i < Count(); ++i) {
        Item[i]->BannerAnimation->Show(Join("Animation", i, "to", i ? i - 1 : 1), 0);
        if (Item[i]->ID != 0) Item[i]->SetTexture(TipsSprites);
    }
    for (int i = 0; i < Count(); ++i) Banners[DrawOrder[i]]->SetSiblingIndex(i);
    TopTipsText->SetText(TipsTopTexts[MiddleTip() - 1]);
    UnderTipsText->SetText(TipsUnderTexts[MiddleTip() - 1]);
}

REGISTER_COMPONENT(DownloadSceneUIController)

}  // namespace game
