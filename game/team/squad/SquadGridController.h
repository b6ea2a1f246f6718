#pragma once
#include "engine/draw/Camera.h"
#include "game/cards/GridArea.h"
#include "game/models/FootballerCombinationController.h"
#include "game/models/FootballerModelParentController.h"
#include "game/net/club/MatchTeam.h"
#include "game/net/club/TeamManager.h"
#include "game/team/squad/SquadFootballer.h"

namespace game {

// Displays a squad on the pitch. The player can edit their own squad by dragging footballers from cell to
// cell. All changes are applied to the team that was passed to SetUp.
class SquadGridController : public engine::Component {
public:
    using Piece = engine::Ptr<SquadFootballer>;
    using TeamPtr = std::shared_ptr<MatchTeam>;

    struct Setting {
        TeamPtr team;
        TeamManager::Members members;
        TeamType teamType = TeamType::None;
        PlayerType playerType = PlayerType::None;
        bool isMovable = false;
        int captainID = 0;  // ID of the squad member
    };
    engine::Routine SetUp(Setting setting);  // returns when all models are loaded
    engine::Routine SetUpVisibleFootballers(bool isFadeIn);
    void SetVisible(bool isVisible);

    // Replaces the footballer in a slot with one who isn't in the squad yet.
    void ChangeFootballers(int slot, std::shared_ptr<UserFootballer> footballer);
    void ShowCaptain(int id);
    void Refresh();  // call after training or a change of equipment
    void UpdateFootballerStaminas();
    void PlayFootballerAnimation();

    const std::vector<Piece>& SquadAllFootballerList() const { return pieces; }  // by slot
    Piece Find(int footballerID) const;  // null if he isn't in the squad
    int GetTeamTotalPower() const;
    bool IsDraggingFootballer() const { return static_cast<bool>(CurrentSelectingFootballer); }

    // State of a drag. `cell` is the cell that the footballer `piece` is over, or his own cell if he isn't
    // over another one. `other` is the footballer in that cell. `piece` is null after the end of the drag.
    struct DragState {
        Piece piece, other;
        int cell = 0;
    };
    engine::Action<DragState> OnDragChanged;
    engine::Action<Piece> OnTouched;
    engine::Action<> OnChanged;

    void OnFrame() override;

private:
    FootballerAppearance AppearanceOf(const TeamMemberFootballer& member, bool isCaptain) const;
    Piece MakePiece(std::shared_ptr<TeamMemberFootballer> member, int slot, int frame);
    engine::Routine LoadFigure(Piece piece);
    engine::Routine Appear(Piece piece);
    void PlaceCamera();
    void PlaceAll();
    void MakeCells();
    static void PlaceCell(GridArea& cell);
    void MakeSheets(glm::vec2 frame);
    const engine::Ptr<engine::Camera>& CameraOf(int frame) const {
        return FigureCameras[static_cast<std::size_t>(frame % 2)];
    }
    void MarkDuplicates();
    void OrderCards();
    void UpdateCombinationSkillEffect();  // for the combination skills of the starters
    void HideBondsOf(const Piece& piece);

    void OnDragStart(Piece piece);
    void OnDrag(Piece piece, glm::vec2 point);
    void Drop3DFootballerCallback(Piece piece);
    engine::Ptr<GridArea> CellAt(glm::vec2 point) const;
    bool MayTake(const SquadFootballer& piece, int cell) const;
    void EndDrag();
    void MovePositionFootballer(const Piece& piece);

    engine::Ptr<engine::SceneObject> Cells, Pieces, Shadows, Smoke, Bonds;  // parents of the created objects
    engine::Ptr<engine::SceneObject> DragRing;
    engine::Ptr<FootballerModelParentController> FootballerModelController;
    engine::Ptr<engine::Camera> Camera;  // for the combination effects
    std::vector<engine::Ptr<engine::Camera>> FigureCameras;
    engine::Ptr<FootballerCombinationController> CombinationController;

    Setting setting;
    std::vector<Piece> pieces;
    std::vector<engine::Ptr<GridArea>> cells;
    Piece CurrentSelectingFootballer;
    engine::Ptr<GridArea> CurrentOnPointerGrid;
    int setUpCount = 0;
    float layoutHeight = 0;  // screen height at the last update of the positions

    BOOST_DESCRIBE_CLASS(SquadGridController, (engine::Component), (OnDragChanged, OnTouched, OnChanged), (),
                         (Cells, Pieces, Shadows, Smoke, Bonds, DragRing, FootballerModelController, Camera,
                          FigureCameras, CombinationController, pieces, cells, CurrentSelectingFootballer,
                          CurrentOnPointerGrid))
};

}  // namespace game
