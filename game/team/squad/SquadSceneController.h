#pragma once
#include "game/delivery/SquadDeliveryData.h"
#include "game/team/squad/ChangingInformationDisplay.h"
#include "game/team/squad/SquadGridController.h"
#include "game/team/squad/SquadMemberList.h"
#include "game/team/squad/SquadUIController.h"
#include "game/tutorial/TutorialAttention.h"
#include "game/ui/dialog/UnsavedChangesPrompt.h"
#include "game/ui/screens/GameSceneName.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

class Dialog;
struct BestSquad;

// The squad screen, which displays a squad (also called a team or a team set) on the pitch. Players can edit
// their own squads and start matches here. Other clubs' squads can only be viewed. Changes aren't sent to the
// server until the player saves them. Before unsaved changes are lost, the player is asked whether to save
// them.
class SquadSceneController : public SceneBase {
public:
    enum class Buttontype {
        NextTeamButton,
        KickOffButton,
        BackTeamButton,
        TeamNameCorrection,
        SetPieceTakerButton,  // for choosing the captain
        StaminaButton,
        RecommendButton,
        ReserveButton,
        SkipButton,
        SaveButton,
        StrategyButton,
        BackProfileButton,
        MyTeamButton,
        VsTeamButton
    };
    static constexpr float SquadTeamChangeFadeTime = 0.25f;

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;
    void OnButton(int destination);

private:
    using Piece = SquadGridController::Piece;

    void SetUpTeamSets();
    void ConnectPanels();
    void ConnectHeader();

    // These functions load and display a squad of the player or the opponent.
    void SetUpMatch();
    engine::Task<bool> LoadTeam();
    engine::Routine ShowTeam();  // shows the player's team with its unsaved changes, or the opponent's team
    engine::Routine ShowOwnTeam();
    engine::Routine ShowOtherTeam();
    TeamManager::Members OpponentMembers() const;
    int OpponentPower() const;
    PlayerType OpponentType() const;
    // The index of the displayed squad in CurrentTeamSetIDList, or the size of the list if it isn't there.
    int TeamSetIndex() const;
    engine::Routine SwitchTo(PlayerType owner);
    engine::Routine OnChangeTeamButton(int step);
    engine::Routine SaveAndShowSet(int teamSetID);
    engine::Routine LoadAndShowSet(int teamSetID);
    engine::Routine Rebuild(engine::Routine build);

    // Editing the squad and saving changes
    void OnTacticsChanged();
    bool CanSaveChanges() const;
    bool IsChangeTeam() const;  // returns true if the squad has changes that can be saved
    bool HasMissingFootballer() const;
    engine::Task<bool> SaveTeam();
    engine::Task<bool> Save();
    engine::Task<UnsavedChangesPrompt::Answer> AskToLeave();
    // If there are unsaved changes, asks the player whether to save them. Returns true if none remain.
    engine::Task<bool> SaveIfChanged(const char* question);
    // Updates all panels that depend on the squad. `isSaved` must be true if the squad has just been loaded
    // and has no unsaved changes.
    void ShowLineUp(bool isSaved = false);
    void UpdatePositiveButton();
    void UpdateCaptainInfo();
    void SetupFormationText();

    engine::Routine AskAndSave();
    engine::Routine KickOff(bool isSkip);
    void ShowStamina();
    engine::Routine RecoverStamina();
    engine::Routine SetupRecommendTeam();
    int PowerOf(const BestSquad& best) const;
    void UseSquad(const BestSquad& best);
    engine::Routine ChooseSubstitute(Piece outgoing);
    engine::Routine ChooseCaptain();
    engine::Routine GoToStrategy();
    engine::Routine Leave(GameSceneName to, bool isBack);
    void BackToProfile();

    void OnTouched(Piece piece);
    void OpenOpponentDetailDialog(const SquadFootballer& piece);
    void OpenCardDetailDialog(int footballerID, FootballerGridPositionType position);
    engine::Routine ShowCardDetails(engine::Ptr<Dialog> dialog);
    engine::Routine GoToTraining(int footballerID, engine::Action<> closeDetail);
    void OnDragChanged(SquadGridController::DragState drag);
    void ShowComparison(ChangingInformationDisplay::Purpose purpose);
    void SetPitchVisible(bool isVisible);
    engine::Routine OpenList(ChangingInformationDisplay::Purpose purpose);
    engine::Task<SquadMemberList::Choice> ChooseFromList();

    engine::Ptr<SquadGridController> GridController;
    engine::Ptr<SquadUIController> SquadUIManager;
    engine::Ptr<ChangingInformationDisplay> ChangingInformation;
    engine::Ptr<SquadMemberList> MemberList;
    engine::Ptr<engine::SceneObject> LeftBlock, RightBlock, CenterBlock, PitchBlock;
    std::vector<engine::Ptr<TutorialAttention>> TutorialAnchors;

    std::shared_ptr<SquadDeliveryData> selection;  // the displayed squad, and the match that it will play
    // The player's squad with its unsaved changes, and the same squad as it is saved on the server.
    std::shared_ptr<MatchTeam> TeamForSet, TeamForSaveCompare;
    std::vector<int> CurrentTeamSetIDList;  // the squads that the player can switch between
    bool CanGoMatch = false;                // true if the match can be started from this screen
    // True if the club had items that restore its vitality when this screen was opened.
    bool hadRecoveryItems = false;

    BOOST_DESCRIBE_CLASS(SquadSceneController, (SceneBase), (OnButton), (),
                         (GridController, SquadUIManager, ChangingInformation, MemberList, LeftBlock,
                          RightBlock, CenterBlock, PitchBlock, TutorialAnchors))
};

}  // namespace game
