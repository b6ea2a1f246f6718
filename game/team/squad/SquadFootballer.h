#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Text.h"
#include "game/masterdata/competition/TeamType.h"
#include "game/models/FootballerModelParentController.h"
#include "game/net/club/TeamMemberFootballer.h"

namespace game {

// A footballer on the pitch of the squad screen: the picture of his figure and the card above him. He is
// tapped, or taken with a finger and carried to another cell. He stands where his rectangle hangs, his feet
// at its pivot.
class SquadFootballer : public engine::Component,
                        public engine::PointerClickHandler,
                        public engine::DragHandler,
                        public engine::DragEndHandler {
public:
    using Model = FootballerModelParentController::Model;

    static constexpr float MoveFinishTime = 0.2f, FootballerFadeInTime = 0.2f;
    static constexpr float DraggingFootballerSize = 1.4f;
    static constexpr float UnitsPerPixel = 0.01f;  // of the worlds of figures and bonds
    static constexpr float FigureScale = 0.475f;   // he is as tall as his place

    struct Shown {
        std::shared_ptr<TeamMemberFootballer> member;
        int slot = 0;
        int cell = 0;
        TeamType teamType = TeamType::None;
        bool isOwn = false;
    };
    void SetUp(const Shown& shown);
    void SetFigure(const Model& figure);
    void MoveToCell(int slot, int cell);  // his card tells his power there
    void ShowPowerOn(int cell);           // over which he is carried
    void SetCaptain(bool isCaptain);
    void SetSameFootballer(bool isTwice);  // another card of his person plays, too
    void UpdateStaminaIcon();
    void Refresh();                      // after he was trained
    void SetSquadFootballerAnimation();  // how he feels today
    void Glide(glm::vec2 place);         // to his cell
    void PlaceGround();                  // his shadow and the start of his bonds follow him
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
    int SheetFrame = 0;  // which part of the figures' pictures it shows
    // On the grass, and where bonds start; they go and end with him.
    engine::Ptr<engine::SceneObject> Shadow, Spot;
    using Handler = engine::Action<engine::Ptr<SquadFootballer>>;
    Handler TouchCallback, DragStartAction, DragEndAction;
    engine::Action<engine::Ptr<SquadFootballer>, glm::vec2> DragAction;  // with the finger's place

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
    int finger = -1;  // that carries him
    bool isCarried = false;

    BOOST_DESCRIBE_CLASS(SquadFootballer, (engine::Component), (), (),
                         (CautionImage, StaminaBaseImage, Frame, Condition, Stars, StaminaImages, Name, Power,
                          Position, Conditions, StarSprites, TouchCallback, DragStartAction, DragEndAction,
                          DragAction, Picture, Shadow, Spot, figure))
};

}  // namespace game
