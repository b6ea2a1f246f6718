#pragma once
#include "engine/ui/Button.h"
#include "game/cards/FootballerSkillIcon.h"
#include "game/cards/GridArea.h"
#include "game/cards/ItemIcon.h"
#include "game/footballers/AbilityTable.h"
#include "game/footballers/FootballerPlate.h"
#include "game/footballers/detail/ConditionGraph.h"
#include "game/net/club/TeamMemberFootballer.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// Displays all information about a footballer. The player's own footballers can be locked, given points and
// equipment, and sent to training. Create the dialog with one of the Generate functions, then open it with
// RequestBegin or Show.
class FootballerDetailDialog : public ButtonDialog {
public:
    using DialogPtr = engine::Ptr<FootballerDetailDialog>;
    // Replaces the default action of the training button, which is to open the training screen. Parameters:
    // the footballer's ID, and a callback that closes the dialog.
    using GoOtherSceneAction = engine::Action<int, engine::Action<>>;

    // Creates the dialog for a footballer of the player's club or, if `playerType` is OpponentUser, of the
    // other club whose profile was loaded last. `gridPositionType` is the footballer's position in the squad.
    static DialogPtr GenerateByUserFootballer(int userFootballerID,
                                              FootballerGridPositionType gridPositionType = {},
                                              TeamType teamType = TeamType::None,
                                              PlayerType playerType = PlayerType::None,
                                              GoOtherSceneAction goOtherSceneIfPossibleAction = nullptr,
                                              EndedDelegate onEnded = nullptr);
    // Creates the dialog for any card, even if the player doesn't own it. Displays its abilities at `level`.
    static DialogPtr GenerateForLevelSet(int footballerID, int level, EndedDelegate onEnded = nullptr);
    // Creates the dialog for a member of a computer opponent's squad, who wears the opponent's kit. His
    // abilities are hidden.
    static DialogPtr GenerateForCPU(const TeamMemberFootballer& footballer, int uniformMasterID, int gridID,
                                    EndedDelegate onEnded = nullptr);

    void DisableLockButton() { LockButton->SetInteractable(false); }

    bool isChangeStatus = false;  // true if the player has assigned points or changed the equipment

    void OnClickLockButton() { RunIfOwned(ChangeLock()); }
    void OnClickPointButton() { RunIfOwned(AssignPoints()); }
    void OnClickEquipButton() { RunIfOwned(ChangeEquipment()); }
    void OnClickEquipIconButton();
    void OnCategoryChanged(engine::Ptr<SwitchSet> tabs);

protected:
    engine::Routine OnAfterProcessOpen() override;

private:
    void SetItem();  // displays the data of CurrentUserFootballer
    // Displays everything that footballers with the same card have in common, and the 3D model.
    void SetItemFromMaster(const FootballerMaster& card, const FootballerAppearance& look);
    void CreatePositionCells();
    void CreatePositionCell(int gridID, int row, int column);
    void ShowPositions(const FootballerMaster& card);
    bool IsOfOtherClub() const;
    void ShowAbilities();
    void ShowConditions();
    void HideClubData();
    void SetUpTrainingButton(GoOtherSceneAction goOtherScene);
    void RunIfOwned(engine::Routine routine);
    engine::Routine ChangeLock();
    engine::Routine AssignPoints();
    engine::Routine ChangeEquipment();
    void GoToTraining();

    engine::Ptr<FootballerPlate> Plate;
    engine::Ptr<engine::Text> NamePlateText, PositionText, ParameterPointText;
    engine::Ptr<engine::Image> RarityImage;
    ObjectPtr NonTradeableArea, ParameterPointBox, FieldObject, StatsObject;
    std::vector<ObjectPtr> OwnerObjects;  // visible only for the player's own footballers
    // Objects that display the lock, bonus points, equipment and condition. Hidden for footballers who don't
    // belong to a player's club, because they have none of these.
    std::vector<ObjectPtr> GachaHideObjects;
    engine::Ptr<SwitchSet> Pages;
    engine::Ptr<engine::Button> LockButton;
    engine::Ptr<AbilityTable> Parameters;
    std::vector<engine::Ptr<FootballerSkillIcon>> SkillIconList;
    engine::Ptr<ItemIcon> EquipIcon;
    engine::Ptr<ConditionGraph> VitalGraph;
    std::vector<engine::Ptr<engine::Text>> StatsTexts;  // matches, goals, player-of-the-match awards

    // The displayed footballer. Null if the dialog was created by GenerateForLevelSet or GenerateForCPU.
    std::shared_ptr<UserFootballer> CurrentUserFootballer;
    FootballerGridPositionType GridPositionType = FootballerGridPositionType::None;
    TeamType CurrentTeamType = TeamType::None;
    bool isOwned = false;
    std::vector<engine::Ptr<GridArea>> cells;

    BOOST_DESCRIBE_CLASS(FootballerDetailDialog, (ButtonDialog),
                         (OnClickLockButton, OnClickPointButton, OnClickEquipButton, OnClickEquipIconButton,
                          OnCategoryChanged),
                         (),
                         (Plate, NamePlateText, PositionText, ParameterPointText, RarityImage,
                          NonTradeableArea, ParameterPointBox, FieldObject, StatsObject, OwnerObjects,
                          GachaHideObjects, Pages, LockButton, Parameters, SkillIconList, EquipIcon,
                          VitalGraph, StatsTexts, cells))
};

}  // namespace game
