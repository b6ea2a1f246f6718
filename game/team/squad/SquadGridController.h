#pragma once
#include "engine/draw/Camera.h"
#include "game/cards/GridArea.h"
#include "game/models/FootballerCombinationController.h"
#include "game/models/FootballerModelParentController.h"
#include "game/net/club/MatchTeam.h"
#include "game/net/club/TeamManager.h"
#include "game/team/squad/SquadFootballer.h"

namespace game {

// A squad on the pitch. Own ones can be edited: footballers are carried from cell to cell, and the team that
// was given follows every change.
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
        int captainID = 0;  // by the members' ids
    };
    engine::Routine SetUp(Setting setting);  // ends when all have come
    engine::Routine SetUpVisibleFootballers(bool isFadeIn);
    void SetVisible(bool isVisible);

    // Somebody else takes a place: who isn't in the squad yet, or plays elsewhere in it.
    void ChangeFootballers(int slot, std::shared_ptr<UserFootballer> footballer);
    void ShowCaptain(int id);
    void Refresh();  // after some were trained, or wear something else
    void UpdateFootballerStaminas();
    void PlayFootballerAnimation();

    const std::vector<Piece>& SquadAllFootballerList() const { return pieces; }  // by slot
    Piece Find(int footballerID) const;                                          // null: not in the squad
    int GetTeamTotalPower() const;
    bool IsDraggingFootballer() const { return static_cast<bool>(CurrentSelectingFootballer); }

    // While one is carried: the cell below him, or his own, and who else stands there. Without a piece: he
    // was let go.
    struct Carried {
        Piece piece, other;
        int cell = 0;
    };
    engine::Action<Carried> OnCarried;
    engine::Action<Piece> OnTouched;
    engine::Action<> OnChanged;

    void OnFrame() override;

private:
    FootballerLook LookOf(const TeamMemberFootballer& member, bool isCaptain) const;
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
    void MarkTwins();
    void OrderCards();
    void UpdateCombinationSkillEffect();  // among the eleven
    void HideBondsOf(const Piece& piece);

    void OnDragStart(Piece piece);
    void OnDrag(Piece piece, glm::vec2 point);
    void Drop3DFootballerCallback(Piece piece);
    engine::Ptr<GridArea> CellAt(glm::vec2 point) const;
    bool MayTake(const SquadFootballer& piece, int cell) const;
    void Leave();
    void MovePositionFootballer(const Piece& piece);

    engine::Ptr<engine::SceneObject> Cells, Pieces, Shadows, Smoke, Bonds;  // below the pieces
    engine::Ptr<engine::SceneObject> DragRing;
    engine::Ptr<FootballerModelParentController> FootballerModelController;
    engine::Ptr<engine::Camera> Camera;  // of the bonds
    std::vector<engine::Ptr<engine::Camera>> FigureCameras;
    engine::Ptr<FootballerCombinationController> CombinationController;

    Setting setting;
    std::vector<Piece> pieces;
    std::vector<engine::Ptr<GridArea>> cells;
    Piece CurrentSelectingFootballer;
    engine::Ptr<GridArea> CurrentOnPointerGrid;
    int built = 0;
    float placedFor = 0;  // height of the screen

    BOOST_DESCRIBE_CLASS(SquadGridController, (engine::Component), (OnCarried, OnTouched, OnChanged), (),
                         (Cells, Pieces, Shadows, Smoke, Bonds, DragRing, FootballerModelController, Camera,
                          FigureCameras, CombinationController, pieces, cells, CurrentSelectingFootballer,
                          CurrentOnPointerGrid))
};

}  // namespace game
