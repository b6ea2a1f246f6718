#pragma once
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Text.h"
#include "game/masterdata/competition/TeamType.h"
#include "game/models/FootballerModelParentController.h"
#include "game/net/club/TeamMemberFootballer.h"

namespace game {

// A footballer on the pitch of the squad screen: an image of his 3D model, with a small card above it. He can
// be tapped, or dragged to another cell. The pivot of his rectangle is at his feet.
class SquadFootballer : public engine::Component,
                        public engine::PointerDownHandler,
                        public engine::PointerUpHandler,
                        public engine::PointerClickHandler,
                        public engine::DragHandler,
                        public engine::DragEndHandler {
public:
    using Model = FootballerModelParentController::Model;

    static constexpr float MoveFinishTime = 0.2f, FootballerFadeInTime = 0.2f;
    static constexpr float DraggingFootballerSize = 1.4f;
    static constexpr float UnitsPerPixel = 0.01f;  // converts UI positions to world units
    static constexpr float ModelScale = 0.475f;    // scale that fits a 3D model into its image

    struct Info {
        std::shared_ptr<TeamMemberFootballer> member;
        int slot = 0;
        int cell = 0;
        TeamType teamType = TeamType::None;
        bool isOwn = false;
    };
    void SetUp(const Info& info);
    void SetModel(const Model& model);
    void MoveToCell(int slot, int cell);  // also updates the displayed power, which depends on the cell
    void SetCaptain(bool isCaptain);
    void SetDuplicateWarning(bool isDuplicate);  // warns that the squad contains the same person twice
    void UpdateStaminaIcon();
    void Refresh();                      // updates the footballer's card after training
    void SetSquadFootballerAnimation();  // selects an idle animation based on the footballer's condition
    // `target` is the new position of the footballer's feet.
    void MoveAnimated(glm::vec2 target, engine::Action<> onLanded);
    void UpdateGroundObjects();                  // moves Shadow and EffectAnchor to the footballer's feet
    void SetUpVisibleFootballer(bool isFadeIn);  // hides the footballer, or fades him in

    int Id() const { return info.member->Id(); }
    const std::shared_ptr<TeamMemberFootballer>& TeamFootballer() const { return info.member; }
    const std::shared_ptr<UserFootballer>& UserFootballerData() const {
        return info.member->UserFootballerData;
    }
    const Model& GetModel() const { return model; }
    int Slot() const { return info.slot; }
    int GridID() const { return info.cell; }

    bool IsMovePossible = false;
    engine::Ptr<engine::RawImage> ModelImage;
    int AtlasIndex = 0;  // index of the footballer's image in the atlases of SquadGridController
    // The footballer's shadow on the grass, and the point where combination effects are attached. Both move
    // with the footballer and are destroyed with him.
    engine::Ptr<engine::SceneObject> Shadow, EffectAnchor;
    using Handler = engine::Action<engine::Ptr<SquadFootballer>>;
    Handler TouchCallback, DragStartAction, DragEndAction;
    // Called whenever the finger moves during a drag. The second parameter is the position of the finger,
    // relative to the pivot of the parent object.
    engine::Action<engine::Ptr<SquadFootballer>, glm::vec2> DragAction;

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnDragEnd(engine::PointerEvent& event) override;
    void OnLateFrame() override;
    void OnDisabled() override { Release(); }
    void OnDestroyed() override;

private:
    void ShowCard();
    void ShowPower();  // the power depends on the cell
    void ShowStars(int stars);
    void ShowCondition();
    bool HasVisibleCondition() const { return info.isOwn && info.teamType != TeamType::Profile; }
    void Release();
    void StartDrag(int draggingFinger);
    void FollowFinger(glm::vec2 screenPoint);

    engine::Ptr<engine::CanvasGroup> Card;
    engine::Ptr<engine::SceneObject> CautionImage, StaminaBaseImage;
    engine::Ptr<engine::Image> Frame, Condition, Stars;
    std::vector<engine::Ptr<engine::Image>> StaminaImages;
    engine::Ptr<engine::Text> Name, Power, Position;
    std::vector<engine::SpriteRef> Conditions, StarSprites;

    Info info;
    Model model;
    // The footballer who is pressed, or null. Until he is released, all others ignore touches.
    static inline engine::Ptr<SquadFootballer> pressedFootballer;
    bool mayReact = false;  // false if the current touch must be ignored
    int finger = -1;        // ID of the finger that is dragging the footballer, or -1
    bool isDragged = false;

    BOOST_DESCRIBE_CLASS(SquadFootballer, (engine::Component), (), (),
                         (Card, CautionImage, StaminaBaseImage, Frame, Condition, Stars, StaminaImages, Name,
                          Power, Position, Conditions, StarSprites, TouchCallback, DragStartAction,
                          DragEndAction, DragAction, ModelImage, Shadow, EffectAnchor, model))
};

}  // namespace game
