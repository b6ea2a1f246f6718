#pragma once
#include "game/delivery/SquadDeliveryData.h"
#include "game/team/squad/ChangingInformationDisplay.h"
#include "game/team/squad/SquadGridController.h"
#include "game/team/squad/SquadMemberList.h"
#include "game/team/squad/SquadUIController.h"
#include "game/tutorial/TutorialAttention.h"
#include "game/ui/dialog/LeaveQuestion.h"
#include "game/ui/screens/GameSceneName.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The squad screen: a team on the pitch. The player's own is lined up here and kicks off; an opponent's, or
// that of another club, can be looked at. Changes stay on the device until they are saved, and none is lost
// unasked.
class SquadSceneController : public SceneBase {
public:
    enum class Buttontype {
        NextTeamButton,
        KickOffButton,
        BackTeamButton,
        TeamNameCorrection,
        SetPieceTakerButton,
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

    // The teams.
    void SetUpMatch();
    engine::Answer<bool> LoadTeam();
    engine::Routine ShowTeam();  // the own one as it is being edited, or the opponent's
    engine::Routine ShowOwnTeam();
    engine::Routine ShowOtherTeam();
    engine::Routine SwitchTo(PlayerType whose);
    engine::Routine OnChangeTeamButton(int step);
    engine::Routine Rebuild(engine::Routine build);  // behind a fade

    // Changes.
    bool MayChange() const;
    bool IsChangeTeam();
    engine::Answer<bool> HasChanges();  // that can still be saved
    engine::Routine DropLateChanges();
    engine::Routine FollowTime();  // shortly before the match, and when it begins
    engine::Routine ShowWhatMayChange();
    bool HasDeparted() const;
    engine::Answer<bool> Save();
    engine::Answer<LeaveQuestion::Answer> AskToLeave();
    engine::Answer<bool> SaveIfChanged(const char* question);  // whether to go on
    void ShowLineUp(bool isReference = false);                 // all that the panels tell of it
    void UpdatePositiveButton();
    void UpdateCaptainInfo();
    void SetupFormationText();

    engine::Routine AskAndSave();
    engine::Routine KickOff(bool isSkip);
    void ShowStamina();
    engine::Routine RecoverStamina();
    engine::Routine SetupRecommendTeam();
    engine::Routine ChooseSubstitute(Piece outgoing);
    engine::Routine ChooseCaptain();
    engine::Routine GoToStrategy();
    engine::Routine Leave(GameSceneName to, bool isBack);
    engine::Routine LeaveByMenu(GameSceneName to);
    void BackToProfile();

    void OnTouched(Piece piece);
    void OpenCardDetailDialog(int footballerID, FootballerGridPositionType place);
    engine::Routine GoToTraining(int footballerID, engine::Action<> closeDetail);
    void OnCarried(SquadGridController::Carried carried);
    void OpenList(ChangingInformationDisplay::Purpose purpose);
    void CloseList();

    engine::Ptr<SquadGridController> GridController;
    engine::Ptr<SquadUIController> SquadUIManager;
    engine::Ptr<ChangingInformationDisplay> ChangingInformation;
    engine::Ptr<SquadMemberList> MemberList;
    engine::Ptr<engine::SceneObject> LeftBlock, RightBlock, CenterBlock, PitchBlock;
    std::vector<engine::Ptr<TutorialAttention>> TutorialAnchors;

    std::shared_ptr<SquadDeliveryData> delivery;
    std::shared_ptr<MatchTeam> TeamForSet, TeamForSaveCompare;
    std::vector<int> CurrentTeamSetIDList;
    bool CanGoMatch = false;

    BOOST_DESCRIBE_CLASS(SquadSceneController, (SceneBase), (OnButton), (),
                         (GridController, SquadUIManager, ChangingInformation, MemberList, LeftBlock,
                          RightBlock, CenterBlock, PitchBlock, TutorialAnchors))
};

}  // namespace game
