#include "game/start/DownloadSceneUIController.h"

#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/core/TextManager.h"

namespace game {
namespace {

// The order in which the carousel's slots are drawn when it isn't moving, from back to front.
constexpr int DrawOrder[] = {0, 1, 2, 5, 6, 4, 3};

}  // namespace

void DownloadSceneUIController::OnCreated() {
    MaxDrawBannerInScreen = SlotCount() - 2;
    LeftBannerIndex = SlotCount() / 2 - MaxDrawBannerInScreen / 2;
    MiddleBannerPrefabIndex = SlotCount() / 2;

    for (int tip = 1; tip <= MaxBannerNum; ++tip) {
        TipsTopTexts.push_back(TextOf("TIPS_TOP_TEXT_0" + std::to_string(tip)));
        TipsUnderTexts.push_back(TextOf("TIPS_UNDER_TEXT_0" + std::to_string(tip)));
    }

    BannerIDInit();
    BannerPrefabReset();
    SetBothSide();
}

// Assigns the tips to the slots of the carousel. The first tip is in the middle.
void DownloadSceneUIController::BannerIDInit() {
    for (int slot = 1; slot < SlotCount() - 1; ++slot)
        Item[slot]->ID = OffsetID(1, slot - MiddleBannerPrefabIndex, MaxBannerNum);
}

// Updates the images of the outermost slots, because one of them moves into view in the next step.
void DownloadSceneUIController::SetBothSide() {
    if (!WrapsAround(Item, MaxBannerNum)) return;
    const int first = LeftBannerIndex, last = SlotCount() - 2;  // the visible slots
    const int previousTip = OffsetID(Item[first]->ID, -1, MaxBannerNum);
    const int nextTip = OffsetID(Item[last]->ID, 1, MaxBannerNum);
    Item[first - 1]->BannerIcon->SetSprite(TipsSprites[previousTip - 1]);
    Item[last + 1]->BannerIcon->SetSprite(TipsSprites[nextTip - 1]);
}

engine::Routine DownloadSceneUIController::TipsLoop() {
    for (;;) {
        TipsAnimation[0]->Play(TopTipsAnimationName);
        co_await WaitForText();
        TipsAnimation[1]->Play(UnderTipsAnimationName);
        co_await WaitForText();
        OneLeftMove(1);
    }
}

// Waits until the animations of both lines have ended.
engine::Routine DownloadSceneUIController::WaitForText() {
    do {
        co_await engine::NextFrame();
    } while (TipsAnimation[0]->IsPlaying() || TipsAnimation[1]->IsPlaying());
}

void DownloadSceneUIController::OneLeftMove(float speed) { Move(CarouselDirection::Left, speed); }
void DownloadSceneUIController::OneRightMove(float speed) { Move(CarouselDirection::Right, speed); }

// Starts to move all images to the neighbouring slots, unless the carousel is already moving.
void DownloadSceneUIController::Move(CarouselDirection direction, float speed) {
    if (LeftMove || RightMove) return;
    LeftMove = direction == CarouselDirection::Left;
    RightMove = !LeftMove;
    MoveItems(Item, direction, speed);
    ShiftIDs(Item, direction, MaxBannerNum);
    SortSlots(LeftMove ? -1 : 1);
}

// At the end of a movement of the carousel, the slots jump back to their original positions and display the
// next images.
void DownloadSceneUIController::OnFrame() {
    const bool isMoving = LeftMove || RightMove;
    if (!isMoving || Item[MiddleBannerPrefabIndex]->BannerAnimation->IsPlaying()) return;
    BannerPrefabReset();
    SetBothSide();
    LeftMove = RightMove = false;
}

// Draws the slots in the order of the positions that they are moving to. `shift` is the number of slots by
// which the images move to the right.
void DownloadSceneUIController::SortSlots(int shift) {
    for (int position : DrawOrder) {
        const int slot = position - shift;
        if (slot >= 0 && slot < SlotCount()) Banners[slot]->SetSiblingIndex(SlotCount() - 1);
    }
}

// Moves all slots of the carousel back to their fixed positions, and displays the current tips in them.
void DownloadSceneUIController::BannerPrefabReset() {
    for (int i = 0; i < SlotCount(); ++i) {
        const int neighbour = i > 0 ? i - 1 : 1;  // all clips of a slot start at its fixed position
        Item[i]->BannerAnimation->Show(Join("Animation", i, "to", neighbour), 0);
        if (Item[i]->ID != 0) Item[i]->SetTexture(TipsSprites);
    }
    for (int i = 0; i < SlotCount(); ++i) Banners[DrawOrder[i]]->SetSiblingIndex(i);

    TopTipsText->SetText(TipsTopTexts[MiddleTip() - 1]);
    UnderTipsText->SetText(TipsUnderTexts[MiddleTip() - 1]);
}

REGISTER_COMPONENT(DownloadSceneUIController)

}  // namespace game
