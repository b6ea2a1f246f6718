#pragma once
#include "engine/draw/Camera.h"
#include "game/cards/GridArea.h"
#include "game/models/FootballerCombinationController.h"
#include "game/models/FootballerModelParentController.h"
#include "game/net/club/MatchTeam.h"
#include "game/net/club/TeamManager.h"
#include "game/team/squad/SquadFootballer.h"

namespace game {

// Displays a squad on the pitch. Players can edit their own squad by dragging footballers from cell to cell.
// All changes are applied to the team that was passed to SetUp.
class SquadGridController : public engine::Component {
public:
    using Piece = engine::Ptr<SquadFootballer>;  // moves from cell to cell, like a piece on a game board
    using TeamPtr = std::shared_ptr<MatchTeam>;

    struct Setting {
        TeamPtr team;
        TeamManager::Members members;
        TeamType teamType = TeamType::None;
        PlayerType playerType = PlayerType::None;
        bool isMovable = false;
        int captainID = 0;
    };
    engine::Routine SetUp(Setting setting);                  // ends when all 3D models have been loaded
    engine::Routine SetUpVisibleFootballers(bool isFadeIn);  // hides all footballers, or fades them in
    void SetVisible(bool isVisible);

    // Replaces the footballer in a slot with one who isn't in the squad yet.
    void ChangeFootballers(int slot, std::shared_ptr<UserFootballer> footballer);
    void SetCaptain(int id);
    void Refresh();  // updates the footballers after training or a change of equipment
    void UpdateFootballerStaminas();
    void PlayFootballerAnimation();  // restarts the idle animations

    const std::vector<Piece>& SquadAllFootballerList() const { return pieces; }  // indexed by slot
    Piece Find(int footballerID) const;  // returns null if the footballer isn't in the squad
    int GetTeamTotalPower() const;
    bool IsDraggingFootballer() const { return static_cast<bool>(CurrentSelectingFootballer); }

    // The state of a drag, passed to OnDragChanged.
    struct DragState {
        Piece piece;     // the dragged footballer; null when the drag has ended
        int cell = 0;    // the cell under the finger, or 0 if there is none
        Piece occupant;  // the footballer in this cell, who would swap places with `piece`, or null
    };
    engine::Action<DragState> OnDragChanged;
    engine::Action<Piece> OnTouched;
    engine::Action<> OnChanged;

    void OnFrame() override;

private:
    void RemovePieces();
    void CreatePieces();
    Piece CreatePiece(std::shared_ptr<TeamMemberFootballer> member, int slot, int atlasIndex);
    UniformMaster OpponentKit() const;
    FootballerAppearance AppearanceOf(const SquadFootballer& piece) const;
    void PrepareModels();
    engine::Routine LoadModel(Piece piece);
    engine::Routine LoadAndFadeIn(Piece piece);
    void UpdateCamera();
    void UpdateLayout();
    void CreateCells();
    static void LayOutCell(GridArea& cell);
    void RenewAtlases();
    void CreateAtlases(glm::vec2 imageSize);
    const engine::Ptr<engine::Camera>& CameraOf(int atlasIndex) const {
        return ModelCameras[static_cast<std::size_t>(atlasIndex % 2)];
    }
    void UpdateArmband(const SquadFootballer& piece) const;
    void MarkDuplicates();
    void SortByDepth();
    void UpdateCombinationSkillEffect();  // shows the combination skills that are active among the starters
    void HideCombinationEffectsOf(const Piece& piece);

    void OnDragStart(Piece piece);
    void OnDrag(Piece piece, glm::vec2 point);
    void Drop3DFootballerCallback(Piece piece);
    engine::Ptr<GridArea> CellAt(glm::vec2 point) const;
    bool CanMoveTo(const SquadFootballer& piece, int cell) const;
    void EndDrag();
    void MovePiece(int slot, int cell);
    void MoveToNewCell(int slot);
    void MovePositionFootballer(const Piece& piece);
    void PlayLandingSmoke(glm::vec2 position);

    // Parent objects for the cells, footballers, shadows and effects, which are created at run time.
    engine::Ptr<engine::SceneObject> Cells, Pieces, Shadows, Smoke, CombinationEffects;
    engine::Ptr<engine::SceneObject> DragRing;
    engine::Ptr<FootballerModelParentController> FootballerModelController;
    engine::Ptr<engine::Camera> Camera;  // renders the effects that mark active combination skills
    std::vector<engine::Ptr<engine::Camera>> ModelCameras;
    engine::Ptr<FootballerCombinationController> CombinationController;

    Setting setting;
    std::vector<Piece> pieces;
    std::vector<engine::Ptr<GridArea>> cells;
    Piece CurrentSelectingFootballer;            // the dragged footballer, or null
    engine::Ptr<GridArea> CurrentOnPointerGrid;  // the cell under the finger during a drag, or null
    int setUpCount = 0;      // number of SetUp calls; a newer call cancels the previous one
    float layoutHeight = 0;  // screen height for which the cells were last arranged
    float atlasScale = 0;    // screen scale for which the atlases were created; 0 if there are none

    BOOST_DESCRIBE_CLASS(SquadGridController, (engine::Component), (OnDragChanged, OnTouched, OnChanged), (),
                         (Cells, Pieces, Shadows, Smoke, CombinationEffects, DragRing,
                          FootballerModelController, Camera, ModelCameras, CombinationController, pieces,
                          cells, CurrentSelectingFootballer, CurrentOnPointerGrid))
};

}  // namespace game
