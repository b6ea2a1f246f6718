#include "game/ui/banner/BannerCommonAnimation.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "game/core/SoundManager.h"
#include "game/core/TouchUtil.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

// Sibling index of each slot; the middle slot is drawn last, in front of the others.
constexpr int siblingIndices[] = {0, 1, 2, 6, 4, 5, 3};
constexpr float sideScale = 0.7f;

bool HasTouch(engine::Touch::Phase phase) {
    const auto& touches = engine::Input::Touches();
    return !touches.empty() && touches.front().phase == phase;
}

}  // namespace

engine::Routine BannerCommonAnimation::SetUp(std::vector<ObjectPtr> banners, std::vector<ItemPtr> item,
                                             int bannerNum, ObjectPtr pageOjbect,
                                             std::vector<ImagePtr> pageController,
                                             std::vector<engine::SpriteRef> pageSprite,
                                             engine::Action<> gachaBannerAction) {
    Banners = std::move(banners);
    Item = std::move(item);
    MaxBannerNum = bannerNum;
    PageObject = std::move(pageOjbect);
    PageController = std::move(pageController);
    PageSprite = std::move(pageSprite);

    BannerInitPos.clear();
    for (const auto& slot : Banners) BannerInitPos.push_back(slot->transform.LocalPosition());
    ShowPageIcons();

    AssignIDs();
    for (const auto& card : Item) {
        card->Show(card->ID, TopBannerTextures);
        card->SetBannerFrame(card == GetMiddleBannerItem());
        co_await engine::NextFrame();
    }

    BannerChangeAction = std::move(gachaBannerAction);
}

engine::Routine BannerCommonAnimation::SetUp(int bannerNum, engine::Action<> gachaBannerAction) {
    return SetUp(Banners, Item, bannerNum, PageObject, PageController, PageSprite,
                 std::move(gachaBannerAction));
}

// Shows a page icon for each banner. Creates the missing ones as copies of the first.
void BannerCommonAnimation::ShowPageIcons() {
    if (PageController.empty()) return;
    while (static_cast<int>(PageController.size()) < MaxBannerNum) {
        const ObjectPtr icon = engine::Instantiate(PageController.front()->Object(), PageObject);
        icon->name = "Dot" + std::to_string(PageController.size() + 1);
        PageController.push_back(icon->Get<engine::Image>());
    }
    for (std::size_t page = 0; page < PageController.size(); ++page)
        PageController[page]->Object()->SetActive(static_cast<int>(page) < MaxBannerNum);
}

void BannerCommonAnimation::AssignIDs() {
    for (std::size_t slot = 0; slot < Item.size(); ++slot) Item[slot]->ID = InitialIDOf(slot);
}

// Returns the ID of the banner that a slot of the carousel displays initially, or 0 if there is none. The
// middle slot starts with banner 1.
int BannerCommonAnimation::InitialIDOf(std::size_t slot) const {
    const int offset = static_cast<int>(slot) - static_cast<int>(Middle());
    const bool isOutermost = slot == 0 || slot + 1 == Item.size();
    if (WrapsAround()) return isOutermost ? 0 : OffsetID(1, offset, MaxBannerNum);
    const bool hasBanner = offset >= 0 && offset < MaxBannerNum;
    return hasBanner ? 1 + offset : 0;
}

void BannerCommonAnimation::AddTexture(engine::TextureRef texture) {
    TopBannerTextures.push_back(std::move(texture));
    if (!IsMoving()) UpdateCards();  // during a move, FinishMove updates the cards
}

void BannerCommonAnimation::UpdateCards() {
    for (const auto& card : Item) card->Show(card->ID, TopBannerTextures);
    if (!WrapsAround()) return;
    // The outermost cards are only visible while the carousel moves. They display the previous and the next
    // banner.
    std::size_t left = LeftBannerIndex(), last = Item.size() - 1;
    Item[left - 1]->Show(OffsetID(Item[left]->ID, -1, MaxBannerNum), TopBannerTextures);
    Item[last]->Show(OffsetID(Item[last - 1]->ID, 1, MaxBannerNum), TopBannerTextures);
}

void BannerCommonAnimation::SetPageIcon(int pageNumber) {
    for (std::size_t page = 0; page < PageController.size(); ++page)
        PageController[page]->SetSprite(PageSprite[static_cast<int>(page) == pageNumber - 1 ? 1 : 0]);
}

bool BannerCommonAnimation::CanMove(CarouselDirection direction, int bannerCount) const {
    if (WrapsAround()) return true;
    const int id = GetMiddleBannerItem()->ID;
    return direction == CarouselDirection::Left ? id + bannerCount <= MaxBannerNum : id - bannerCount >= 1;
}

void BannerCommonAnimation::OneLeftMove(float speed) { Move(CarouselDirection::Left, speed); }
void BannerCommonAnimation::OneRightMove(float speed) { Move(CarouselDirection::Right, speed); }

// Starts to move all cards to the neighbouring slots, unless the carousel is already moving or at its end.
void BannerCommonAnimation::Move(CarouselDirection direction, float speed) {
    if (IsMoving() || !CanMove(direction, 1)) return;
    LeftMove = direction == CarouselDirection::Left;
    RightMove = !LeftMove;
    SoundManager::Instance()->PlaySound(SoundResourceID::OXU_SysSE_23);
    MoveItems(Item, direction, speed);
    ShiftIDs(Item, direction, MaxBannerNum);
    StartRoutine(DrawIndexChange(RightMove ? Middle() - 1 : Middle() + 1));
}

void BannerCommonAnimation::DoubleLeft() {
    if (IsMoving() || !CanMove(CarouselDirection::Left, 2)) return;
    DoubleMoveLeft = true;
    OneLeftMove(DoubleMoveSpeed);
}

void BannerCommonAnimation::DoubleRight() {
    if (IsMoving() || !CanMove(CarouselDirection::Right, 2)) return;
    DoubleMoveRight = true;
    OneRightMove(DoubleMoveSpeed);
}

void BannerCommonAnimation::OnButton(int destination) {
    if (FlickIsOK || IsFlick()) return;
    enum Destination { Previous, Next, TwoBack, TwoForward };
    switch (destination) {
        case Previous:
            return OneRightMove(1);
        case Next:
            return OneLeftMove(1);
        case TwoBack:
            return DoubleRight();
        case TwoForward:
            return DoubleLeft();
        default:
            return MiddleButton();
    }
}

// Shortly after the start of a move, brings the card that is moving to the middle in front of the others.
engine::Routine BannerCommonAnimation::DrawIndexChange(std::size_t index) {
    co_await engine::Seconds(0.066);
    Banners[index]->SetSiblingIndex(static_cast<int>(Banners.size()));
}

engine::Routine BannerCommonAnimation::StartBannerAnimationCheck(engine::Action<> finishAction) {
    for (;;) {
        FlickCheck();  // before FinishMove, because `finishAction` may block touches until its animation ends
        if (IsMoving()) {
            const ItemPtr& middle = GetMiddleBannerItem();
            if (middle->IsMoving())
                middle->SetBannerFrame(false);
            else
                FinishMove(finishAction);
        }
        co_await engine::NextFrame();
    }
}

void BannerCommonAnimation::FinishMove(const engine::Action<>& finishAction) {
    BannerTemplateReset();
    SetPageIcon(GetMiddleBannerItem()->ID);
    LeftMove = RightMove = false;

    // A move by two banners consists of two moves.
    const bool continuesLeft = DoubleMoveLeft, continuesRight = DoubleMoveRight;
    DoubleMoveLeft = DoubleMoveRight = false;
    GetMiddleBannerItem()->SetBannerFrame(!continuesLeft && !continuesRight);
    if (continuesLeft)
        OneLeftMove(DoubleMoveSpeed);
    else if (continuesRight)
        OneRightMove(DoubleMoveSpeed);
    else
        finishAction();
}

// Moves all cards back to their slots, and displays the current banners in them.
void BannerCommonAnimation::BannerTemplateReset() {
    for (std::size_t i = 0; i < Banners.size(); ++i) {
        Banners[i]->transform.SetLocalPosition(BannerInitPos[i]);
        Banners[i]->transform.SetLocalScale(i == Middle() ? glm::vec3(1)
                                                          : glm::vec3(sideScale, sideScale, 1));
        if (i < std::size(siblingIndices)) Banners[i]->SetSiblingIndex(siblingIndices[i]);
        Item[i]->SetBannerFrame(i == Middle());
    }
    UpdateCards();
}

void BannerCommonAnimation::ResetBannerInfo() {
    BannerTemplateReset();
    SetPageIcon(GetMiddleBannerItem()->ID);
    BannerChangeAction();
}

void BannerCommonAnimation::ResetBanner(int pageNum) {
    for (int i = 1; i < pageNum && CanMove(CarouselDirection::Left, 1); ++i)
        ShiftIDs(Item, CarouselDirection::Left, MaxBannerNum);
    ResetBannerInfo();
}

// Detects flicks and moves the carousel. A flick must start on the carousel and be more horizontal than
// vertical.
void BannerCommonAnimation::FlickCheck() {
    if (HasTouch(engine::Touch::Phase::Began)) {
        ISFilck = FlickAreaEnter;
        TouchStartPos = TouchUtil::GetPos();
    }
    if (IsFlick()) {
        ISFilck = false;  // a flick moves the carousel only once
        FlickIsOK = true;
        if (TouchUtil::GetPos().x > TouchStartPos.x)
            OneRightMove(1);
        else
            OneLeftMove(1);
    }
    if (HasTouch(engine::Touch::Phase::Ended)) ISFilck = FlickIsOK = false;
}

// Returns true if the current touch is a flick that hasn't moved the carousel yet.
bool BannerCommonAnimation::IsFlick() const {
    const bool areTouchesBlocked = Loading::Instance()->IsLimit();
    if (!ISFilck || areTouchesBlocked) return false;

    // If frames take long, the finger may already have been lifted, and thus have left the carousel.
    if (!FlickAreaEnter && !HasTouch(engine::Touch::Phase::Ended)) return false;
    const glm::vec3 distance = glm::abs(TouchUtil::GetPos() - TouchStartPos);
    return distance.x > distance.y && distance.x > FlickDifferenceValue;
}

// Cross-fades from one group to another.
engine::Routine BannerCommonAnimation::CloseFade(engine::Ptr<engine::CanvasGroup> fadeIn,
                                                 engine::Ptr<engine::CanvasGroup> fadeOut) {
    constexpr float seconds = 0.15f;
    for (float time = 0; time < seconds;) {
        time = std::min(time + engine::Time::Delta(), seconds);
        fadeOut->SetAlpha(1 - time / seconds);
        fadeIn->SetAlpha(time / seconds);
        co_await engine::NextFrame();
    }
}

REGISTER_COMPONENT(BannerCommonAnimation)

}  // namespace game
