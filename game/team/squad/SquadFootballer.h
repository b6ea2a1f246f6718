#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Text.h"
#include "game/masterdata/competition/TeamType.h"
#include "game/models/FootballerModelParentController.h"
#include "game/net/club/TeamMemberFootballer.h"

namespace game {

// A footballer on the pitch of the squad screen: an image of his 3D model, with his card above it. He can be
// tapped or dragged to another cell. The pivot point is at his feet.
class SquadFootballer : public engine::Component,
                        public engine::PointerClickHandler,
                        public engine::DragHandler,
                        public engine::DragEndHandler {
public:
    using Model = FootballerModelParentController::Model;

    static constexpr float MoveFinishTime = 0.2f, FootballerFadeInTime = 0.2f;
    static constexpr float DraggingFootballerSize = 1.4f;
    static constexpr float UnitsPerPixel = 0.01f;  // for the 3D models and the combination effects
    static constexpr float FigureScale = 0.475f;   // makes the model fit into its image

    struct Shown {
        std::shared_ptr<TeamMemberFootballer> member;
        int slot = 0;
        int cell = 0;
        TeamType teamType = TeamType::None;
        bool isOwn = false;
    };
    void SetUp(const Shown& shown);
    void SetFigure(const Model& figure);
    void MoveToCell(int slot, int cell);  // also updates the power displayed for him
    void ShowPowerInCell(int cell);       // called while he is dragged over the cell
    void SetCaptain(bool isCaptain);
    void SetSameFootballer(bool isTwice);  // warns that the squad contains the same person twice
    void UpdateStaminaIcon();
    void Refresh();                      // call after training
    void SetSquadFootballerAnimation();  // depends on his condition
    void Glide(glm::vec2 target);        // moves him with an animation
    void PlaceGround();  // moves the shadow and the anchor of the combination effects to his feet
    void SetUpVisibleFootballer(bool isFadeIn);

    int Id() const { return shown.member->Id(); }
    const std::shared_ptr<TeamMemberFootballer>& TeamFootballer() const { return shown.member; }
    const std::shared_ptr<UserFootballer>& UserFootballerData() const {
        return shown.member->UserFootballerData;
    }
    const Model& Figure() const { return figure; }
    int Slot() const { return shown.slot; }
    int GridID() const { return shown.cell; }

    bool IsMovePossible = false;
    engine::Ptr<engine::RawImage> Picture;
    int SheetFrame = 0;  // index of his image in the shared render textures
    // The shadow on the grass, and the anchor of the combination effects. They move with the footballer and
    // are destroyed with him.
    engine::Ptr<engine::SceneObject> Shadow, Spot;
    using Handler = engine::Action<engine::Ptr<SquadFootballer>>;
    Handler TouchCallback, DragStartAction, DragEndAction;
    engine::Action<engine::Ptr<SquadFootballer>, glm::vec2> DragAction;  // also passes the finger's position

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnDragEnd(engine::PointerEvent& event) override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    void ShowCard();
    void Follow(glm::vec2 screenPoint);

    engine::Ptr<engine::SceneObject> CautionImage, StaminaBaseImage;
    engine::Ptr<engine::Image> Frame, Condition, Stars;
    std::vector<engine::Ptr<engine::Image>> StaminaImages;
    engine::Ptr<engine::Text> Name, Power, Position;
    std::vector<engine::SpriteRef> Conditions, StarSprites;

    Shown shown;
    Model figure;
    int finger = -1;  // ID of the finger that is dragging him, or -1
    bool isDragged = false;

    BOOST_DESCRIBE_CLASS(SquadFootballer, (engine::Component), (), (),
                         (CautionImage, StaminaBaseImage, Frame, Condition, Stars, StaminaImages, Name, Power,
                          Position, Conditions, StarSprites, TouchCallback, DragStartAction, DragEndAction,
                          DragAction, Picture, Shadow, Spot, figure))
};

}  // namespace game
