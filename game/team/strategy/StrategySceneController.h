#pragma once
#include "engine/ui/Button.h"
#include "game/delivery/SquadDeliveryData.h"
#include "game/net/club/UserTeam.h"
#include "game/team/strategy/StrategyCell.h"
#include "game/ui/dialog/UnsavedChangesPrompt.h"
#include "game/ui/screens/GameSceneName.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The match plan screen. The player plans substitutions and changes of tactics, depending on the phase of the
// match and the goal difference.
class StrategySceneController : public SceneBase {
public:
    enum class SelectTabType { STRATEGY, TACTICS };

    engine::Routine OnStart() override;
    void OnClickChangeButton(int selectNum) { RunIfIdle(EditChange(selectNum)); }
    void OnClickTacticsButton(int selectNum) { RunIfIdle(EditTactics(selectNum)); }
    void OnClickOKButton() { RunIfIdle(SaveTeamAndGoBackScene()); }
    void OnClickCancelButton();
    void OnCategoryChanged(engine::Ptr<SwitchSet> switchSet) {
        RunIfIdle(ChangeCategory(switchSet->GetActive()));
    }

private:
    void ReadPlans();
    void ShowPage();
    void ChangePlan(int& plannedValue, int newValue);
    engine::Routine EditChange(int cell);
    engine::Routine EditTactics(int cell);
    engine::Routine ChangeCategory(int tab);
    engine::Task<bool> DataSave();
    engine::Routine SaveTeamAndGoBackScene();
    engine::Routine Leave(GameSceneName to, bool isBack);
    void GoBack();
    engine::Task<UnsavedChangesPrompt::Answer> AskToSave();
    std::string SelectTabText() const;

    engine::SpriteRef Background;
    engine::Ptr<engine::SceneObject> StrategyObject, TacticsObject;
    engine::Ptr<SwitchSet> TabSelection;
    engine::Ptr<engine::Button> OKButton;
    engine::Ptr<engine::Text> TeamNameText;
    // The cells of the plans for substitutions and tactics, row by row. Each row is for a goal difference,
    // each column for a phase of the match.
    std::vector<engine::Ptr<StrategyCell>> ChangeCells, TacticsCells;

    std::shared_ptr<SquadDeliveryData> selection;  // data to return to the squad screen
    int SelectTeamID = 0;                          // ID of the squad whose plans are displayed
    // The plans with their unsaved changes. Each record is a row of the table.
    List<UserTeamMemberChange> MemberChangeList = Empty;
    List<UserTeamTacticChange> TacticChangeList = Empty;
    SelectTabType SelectTab = SelectTabType::STRATEGY;  // the current tab
    bool isEdited = false;                              // true if the current tab has unsaved changes

    BOOST_DESCRIBE_CLASS(StrategySceneController, (SceneBase),
                         (OnClickChangeButton, OnClickTacticsButton, OnClickOKButton, OnClickCancelButton,
                          OnCategoryChanged),
                         (),
                         (Background, StrategyObject, TacticsObject, TabSelection, OKButton, TeamNameText,
                          ChangeCells, TacticsCells))
};

}  // namespace game
