#include "game/team/squad/SquadFootballer.h"

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "engine/core/Screen.h"
#include "engine/ui/Canvas.h"
#include "game/cards/CardName.h"
#include "game/cards/FootballerIcon.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/net/club/GridHelper.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/ui/design/FootballerPositionTypeExtensions.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

// In reference pixels, along either axis. Touches that move further than this are drags.
constexpr float CheckDistance = 30;
constexpr glm::vec2 FingerToFeet{0, -34};  // offset of the feet, so that he is held at his legs

const char* const idleMotions[] = {"tention_down", "tention_middle", "tention_high"};

bool IsStillPressed(const engine::PointerEvent& event) {
    const glm::vec2 distance = glm::abs(event.position - event.pressPosition) / engine::Screen::Scale();
    return std::max(distance.x, distance.y) <= CheckDistance;
}

}  // namespace

void SquadFootballer::SetUp(const Shown& newShown) {
    shown = newShown;
    ShowCard();
    MoveToCell(shown.slot, shown.cell);
}

void SquadFootballer::ShowCard() {
    const FootballerMaster& master = shown.member->GetSetFootballerMaster();
    CardName::Show(Name, FootballerDatabaseExtension::GetVisibleName(master, false));
    const FootballerPositionType position = shown.member->GetBasePosition();
    Position->SetText(TextManager::Instance().GetString(GetLabel(position)));
    TextSetter::SetColor(Position, FootballerPositionTypeExtensions::GetColorType(position));
    const int stars = FootballerRarityDatabase::ShownStars(master.RarityId);
    const bool hasStars = (shown.teamType != TeamType::Profile || !shown.isOwn) && stars > 0;
    Stars->SetEnabled(hasStars);
    if (hasStars) {
        Stars->SetSprite(StarSprites[static_cast<std::size_t>(stars) - 1]);
        Stars->SetNativeSize();
    }
    // Condition and stamina are displayed only for the player's own footballers, and never on profiles.
    const bool isKnown = shown.isOwn && shown.teamType != TeamType::Profile;
    Condition->SetEnabled(isKnown);
    StaminaBaseImage->SetActive(isKnown);
    if (isKnown) {
        const int condition = std::clamp(FootballerIcon::ConditionOf(*UserFootballerData()), 1, 5);
        Condition->SetSprite(Conditions[static_cast<std::size_t>(condition) - 1]);
        UpdateStaminaIcon();
    }
}

void SquadFootballer::MoveToCell(int slot, int cell) {
    shown.slot = slot, shown.cell = cell;
    ShowPowerInCell(cell);
}

void SquadFootballer::ShowPowerInCell(int cell) {
    Power->SetText(std::to_string(shown.member->GetTotalPower(cell)));
}

void SquadFootballer::SetCaptain(bool isCaptain) { Frame->SetEnabled(isCaptain); }
void SquadFootballer::SetSameFootballer(bool isTwice) { CautionImage->SetActive(isTwice); }

void SquadFootballer::UpdateStaminaIcon() {
    if (!shown.isOwn || shown.teamType == TeamType::Profile) return;
    auto now = UserFootballerManager::Instance()->GetUserFootbalerByKey(Id(), true);
    if (now) shown.member->UserFootballerData = now;
    UserFootballerData()->SetCurrentStaminaGaugeUI(StaminaImages, shown.teamType);
}

void SquadFootballer::Refresh() {
    ShowCard();
    MoveToCell(shown.slot, shown.cell);
}

void SquadFootballer::SetFigure(const Model& newFigure) {
    if (figure) engine::Destroy(figure->Object());
    figure = newFigure;
    if (!figure) return;
    SetSquadFootballerAnimation();
}

void SquadFootballer::SetSquadFootballerAnimation() {
    if (!figure) return;
    const int condition = shown.isOwn ? FootballerIcon::ConditionOf(*UserFootballerData()) : 3;
    figure->SetAnimation(idleMotions[condition == 1 ? 0 : condition <= 4 && condition >= 2 ? 1 : 2]);
}

void SquadFootballer::SetUpVisibleFootballer(bool isFadeIn) {
    if (!figure) return;
    figure->FadeTo(0, 0);
    if (isFadeIn) figure->FadeTo(1, FootballerFadeInTime);
}

void SquadFootballer::OnLateFrame() {
    if (figure && figure->SelfAnimator()->IsFinished()) SetSquadFootballerAnimation();  // after landing
    PlaceGround();
}

void SquadFootballer::PlaceGround() {
    const glm::vec2 feet = transform().AnchoredPosition();
    if (Shadow) Shadow->transform.SetAnchoredPosition(feet);
    if (Spot) Spot->transform.SetLocalPosition({feet * UnitsPerPixel, 0});
}

void SquadFootballer::Glide(glm::vec2 target) {
    const glm::vec2 from = transform().AnchoredPosition();
    engine::Tween::StopAll(Object());
    engine::Tween::Value(
        Object(), 0, 1, {.seconds = MoveFinishTime, .ease = engine::Ease::QuadOut},
        {this, [this, from, target, startScale = Picture->transform().LocalScale().x](float progress) {
             transform().SetAnchoredPosition(glm::mix(from, target, progress));
             Picture->transform().SetLocalScale(glm::mix(startScale, 1.0f, progress));
         }});
}

// Touches that only pass over the footballer aren't taps, even if he can't be dragged.
void SquadFootballer::OnPointerClick(engine::PointerEvent& event) {
    if (!isDragged && IsStillPressed(event)) TouchCallback(engine::Ptr(this));
}

void SquadFootballer::OnDrag(engine::PointerEvent& event) {
    if (!isDragged) {
        if (!IsMovePossible || finger >= 0 || IsStillPressed(event)) return;
        finger = event.finger;
        isDragged = true;
        Picture->transform().SetLocalScale(DraggingFootballerSize);
        engine::Tween::StopAll(Object());
        Object()->SetSiblingIndex(static_cast<int>(Object()->Parent()->Children().size()));
        if (figure) {
            figure->SetAnimation(idleMotions[1]);
            figure->Renderer()->Alpha = 0.8f;
        }
        DragStartAction(engine::Ptr(this));
    }
    if (event.finger == finger) Follow(event.position);
}

void SquadFootballer::Follow(glm::vec2 screenPoint) {
    auto point = engine::Canvas::ScreenToRect(Object()->Parent(), screenPoint);
    if (!point) return;
    transform().SetAnchoredPosition(*point + FingerToFeet);
    DragAction(engine::Ptr(this), *point);
}

void SquadFootballer::OnDragEnd(engine::PointerEvent& event) {
    if (!isDragged || event.finger != finger) return;
    isDragged = false;
    finger = -1;
    if (figure) {
        figure->Renderer()->Alpha = 1;
        figure->SetAnimation("landing");
    }
    DragEndAction(engine::Ptr(this));
}

void SquadFootballer::OnDestroyed() {
    if (figure) engine::Destroy(figure->Object());
    for (const auto& each : {Shadow, Spot})
        if (each) engine::Destroy(each);
}

REGISTER_COMPONENT(SquadFootballer)

}  // namespace game
