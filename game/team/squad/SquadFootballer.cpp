/*
 * Displays a footballer of the squad with his card, model and shadow, and turns touches into taps
 * and drags. SetUp stores his data and draws the card, while SetModel adds the model, whose idle
 * animation depends on his condition. OnPointerDown decides whether he may react to a touch.
 * OnDrag then starts a drag once the finger has moved far enough, and OnDragEnd finishes it; a
 * touch that stays close is reported by OnPointerClick. Callbacks pass these events on, and the
 * squad itself isn't changed here.
 */
#include "game/team/squad/SquadFootballer.h"

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "engine/ui/Canvas.h"
#include "game/cards/CardName.h"
#include "game/cards/FootballerIcon.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/net/club/GridHelper.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/ui/design/FootballerPositionTypeExtensions.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

// A touch that moves further than this along either axis isn't a tap. In screen pixels.
constexpr float CheckDistance = 30;

// Stands in for the real condition while a footballer is dragged, and for footballers of other
// clubs.
constexpr int averageCondition = 3;

const char* IdleMotionFor(int condition) {
    if (condition == 1) return "tention_down";
    if (condition >= 2 && condition <= 4) return "tention_middle";
    return "tention_high";
}

bool IsTap(const engine::PointerEvent& event) {
    const glm::vec2 distance = glm::abs(event.position - event.pressPosition);
    // The larger of the two distances counts, not the diagonal. A movement of (20, 25) is still a
    // tap, but (31, 0) isn't.
    return std::max(distance.x, distance.y) <= CheckDistance;
}

}  // namespace

void SquadFootballer::SetUp(const Info& newInfo) {
    info = newInfo;
    Refresh();
}

void SquadFootballer::Refresh() {
    ShowCard();
    ShowPower();
}

void SquadFootballer::ShowCard() {
    const FootballerMaster& master = info.member->GetSetFootballerMaster();
    CardName::Show(Name, FootballerDatabaseExtension::GetShootName(master));

    const FootballerPositionType position = info.member->GetBasePosition();
    Position->SetText(FootballerPositionTypeExtensions::GetCode(position));
    TextSetter::SetColor(Position, FootballerPositionTypeExtensions::GetColorType(position));
    ShowStars(FootballerRarityDatabase::GetDisplayedStarCount(master.RarityId));
    ShowCondition();
}

void SquadFootballer::ShowStars(int stars) {
    const bool isOwnProfile = info.isOwn && info.teamType == TeamType::Profile;
    const bool hasStars = stars > 0 && !isOwnProfile;
    Stars->SetEnabled(hasStars);
    if (!hasStars) return;
    // The sprites start at one star, so three stars use index 2. The check above excludes zero,
    // which would wrap around to a huge index.
    Stars->SetSprite(StarSprites[static_cast<std::size_t>(stars) - 1]);
    Stars->SetNativeSize();
}

// Displays the condition and stamina of the player's own footballers, except on the profile screen.
void SquadFootballer::ShowCondition() {
    const bool isVisible = HasVisibleCondition();
    Condition->SetEnabled(isVisible);
    StaminaBaseImage->SetActive(isVisible);
    if (!isVisible) return;
    // Limiting the condition to 1 to 5 keeps the index below between 0 and 4.
    const int condition = std::clamp(FootballerIcon::ConditionOf(*UserFootballerData()), 1, 5);
    Condition->SetSprite(Conditions[static_cast<std::size_t>(condition) - 1]);
    UpdateStaminaIcon();
}

// Only the power depends on the cell, so the rest of the card isn't redrawn. This doesn't move him
// on the screen; MoveAnimated does that.
void SquadFootballer::MoveToCell(int slot, int cell) {
    info.slot = slot;
    info.cell = cell;
    ShowPower();
}

void SquadFootballer::ShowPower() { Power->SetText(std::to_string(info.member->GetTotalPower(info.cell))); }

void SquadFootballer::SetCaptain(bool isCaptain) { Frame->SetEnabled(isCaptain); }

void SquadFootballer::SetDuplicateWarning(bool isDuplicate) {
    CautionImage->SetActive(false);  // restarts the animation, so that all warnings pulsate in time
    CautionImage->SetActive(isDuplicate);
}

// Updates the footballer's data, and displays his stamina.
void SquadFootballer::UpdateStaminaIcon() {
    if (!HasVisibleCondition()) return;
    auto footballer = UserFootballerManager::Instance()->GetUserFootbalerByKey(Id());
    // Takes the manager's current object, because the stored one may be outdated. If the lookup
    // fails, the old data stays in use.
    if (footballer) info.member->UserFootballerData = footballer;
    UserFootballerData()->SetCurrentStaminaGaugeUI(StaminaImages, info.teamType);
}

void SquadFootballer::SetModel(const Model& newModel) {
    // The footballer owns his model, so the old one is destroyed here. Don't pass the current
    // model again, because it would be destroyed too.
    if (model) engine::Destroy(model->Object());
    model = newModel;
    SetSquadFootballerAnimation();
}

void SquadFootballer::SetSquadFootballerAnimation() {
    if (!model) return;
    // The user data is read only for the player's own footballers.
    const int condition = info.isOwn ? FootballerIcon::ConditionOf(*UserFootballerData()) : averageCondition;
    model->SetAnimation(IdleMotionFor(condition));
}

void SquadFootballer::SetUpVisibleFootballer(bool isFadeIn) {
    for (const auto& object : {Card->Object(), Shadow}) {
        // Stops an earlier fade, which would otherwise keep changing the alpha value set below.
        // Without isFadeIn, everything stays transparent.
        engine::Tween::StopAll(object);
        object->Get<engine::CanvasGroup>()->SetAlpha(0);
        if (isFadeIn) engine::Tween::Fade(object, 1, {.seconds = FootballerFadeInTime});
    }

    if (!model) return;
    model->FadeTo(0, 0);
    if (isFadeIn) model->FadeTo(1, FootballerFadeInTime);
}

// Returns to the idle animation when the landing animation after a drag has finished.
void SquadFootballer::OnLateFrame() {
    if (model && model->SelfAnimator()->IsFinished()) SetSquadFootballerAnimation();
    // Runs every frame, so that the shadow and the effects follow him during both drags and
    // animated moves.
    UpdateGroundObjects();
}

void SquadFootballer::UpdateGroundObjects() {
    const glm::vec2 feet = transform().AnchoredPosition();
    if (Shadow) Shadow->transform.SetAnchoredPosition(feet);
    if (EffectAnchor) EffectAnchor->transform.SetLocalPosition({feet * UnitsPerPixel, 0});
}

void SquadFootballer::MoveAnimated(glm::vec2 target, engine::Action<> onLanded) {
    const glm::vec2 start = transform().AnchoredPosition();
    auto moveTo = [this, start, target](float progress) {
        transform().SetAnchoredPosition(glm::mix(start, target, progress));
    };
    // An earlier move must end first, or two animations would set the position at the same time.
    engine::Tween::StopAll(Object());
    engine::Tween::Value(
        Object(), 0, 1,
        {.seconds = MoveFinishTime, .ease = engine::Ease::QuadOut, .onEnd = std::move(onLanded)},
        {this, moveTo});
}

void SquadFootballer::OnPointerDown(engine::PointerEvent&) {
    if (pressedFootballer == this) return;  // another finger is already pressing him
    // All footballers share pressedFootballer, so only one reacts at a time. If another one is
    // pressed, mayReact stays false for this touch, and its taps and swipes are ignored.
    mayReact = !pressedFootballer;
    if (mayReact) pressedFootballer = engine::Ptr(this);
}

void SquadFootballer::OnPointerUp(engine::PointerEvent&) { Release(); }

void SquadFootballer::Release() {
    // Only the footballer who holds the press may clear it. Lifting a finger from an ignored one
    // must not release the other.
    if (pressedFootballer == this) pressedFootballer = nullptr;
}

void SquadFootballer::OnPointerClick(engine::PointerEvent& event) {
    if (mayReact && !isDragged && IsTap(event)) TouchCallback(engine::Ptr(this));
}

void SquadFootballer::OnDrag(engine::PointerEvent& event) {
    const bool isSwipe = mayReact && !isDragged && !IsTap(event);
    if (isSwipe) {
        if (IsMovePossible)
            StartDrag(event.finger);
        else
            mayReact = false;  // not a tap either, even if the finger returns before it is lifted
    }
    // Also runs for the event that started the drag, so he moves to the finger at once. Other
    // fingers can't move him.
    if (isDragged && event.finger == finger) FollowFinger(event.position);
}

void SquadFootballer::StartDrag(int draggingFinger) {
    finger = draggingFinger;
    isDragged = true;
    ModelImage->transform().SetLocalScale(DraggingFootballerSize);
    // A move that is still running would pull him away from the finger.
    engine::Tween::StopAll(Object());
    Object()->SetSiblingIndex(static_cast<int>(Object()->Parent()->Children().size()));  // draws him on top
    if (model) {
        model->SetAnimation(IdleMotionFor(averageCondition));
        model->Renderer()->Alpha = 0.8f;
    }
    DragStartAction(engine::Ptr(this));
}

void SquadFootballer::FollowFinger(glm::vec2 screenPoint) {
    auto point = engine::Canvas::ScreenToRect(Object()->Parent(), screenPoint);
    // If the point can't be converted, he stays where he is and DragAction isn't called.
    if (!point) return;
    transform().SetAnchoredPosition(*point);
    DragAction(engine::Ptr(this), *point);
}

void SquadFootballer::OnDragEnd(engine::PointerEvent& event) {
    if (!isDragged || event.finger != finger) return;
    // The drag state is reset before DragEndAction, so that its handler finds the drag finished
    // and can start a new move.
    isDragged = false;
    finger = -1;
    ModelImage->transform().SetLocalScale(1);
    if (model) {
        model->Renderer()->Alpha = 1;
        model->SetAnimation("landing");
    }
    DragEndAction(engine::Ptr(this));
}

// The model, the shadow and the effect anchor are destroyed explicitly, together with the
// footballer they belong to.
void SquadFootballer::OnDestroyed() {
    if (model) engine::Destroy(model->Object());
    if (Shadow) engine::Destroy(Shadow);
    if (EffectAnchor) engine::Destroy(EffectAnchor);
}

REGISTER_COMPONENT(SquadFootballer)

}  // namespace game
