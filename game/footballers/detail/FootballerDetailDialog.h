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
// equipment, and sent to training. After creating the dialog, open it with RequestBegin or Show. When it has
// been closed, isChangeStatus tells whether the footballer has changed.
class FootballerDetailDialog : public ButtonDialog {
public:
    using DialogPtr = engine::Ptr<FootballerDetailDialog>;
    // Called instead of opening the training screen. Parameters: the footballer's ID, and a callback that
    // closes the dialog.
    using GoOtherSceneAction = engine::Action<int, engine::Action<>>;

    // For a footballer who belongs to the player or to the club whose profile was loaded last.
    // `gridPositionType` is his position in the squad.
    static DialogPtr GenerateByUserFootballer(int userFootballerID,
                                              FootballerGridPositionType gridPositionType = {},
                                              TeamType teamType = TeamType::None,
                                              PlayerType playerType = PlayerType::None,
                                              GoOtherSceneAction goOtherSceneIfPossibleAction = nullptr,
                                              EndedDelegate onEnded = nullptr);
    // For a card from the master table, at the given level.
    static DialogPtr GenerateForLevelSet(int footballerID, int level, EndedDelegate onEnded = nullptr);
    // For a member of an opponent's squad, in the opponent's kit. His abilities aren't displayed.
    static DialogPtr GenerateForCPU(const TeamMemberFootballer& footballer, int uniformMasterID, int gridID,
                                    EndedDelegate onEnded = nullptr);

    void DisableLockButton() { LockButton->SetInteractable(false); }

    bool isChangeStatus = false;  // points or equipment were changed in this dialog

    void OnClickLockButton() { Run(ChangeLock()); }
    void OnClickPointButton() { Run(AssignPoints()); }
    void OnClickEquipButton() { Run(ChangeEquipment()); }
    void OnClickEquipIconButton();
    void OnCategoryChanged(engine::Ptr<SwitchSet> tabs);

protected:
    engine::Routine OnAfterProcessOpen() override;

private:
    void SetItem();  // updates the dialog to the footballer's current state
    void SetItemFromMaster(const FootballerMaster& card, const FootballerAppearance& look);
    void Run(engine::Routine routine);
    engine::Routine ChangeLock();
    engine::Routine AssignPoints();
    engine::Routine ChangeEquipment();
    void GoToTraining();

    engine::Ptr<FootballerPlate> Plate;
    engine::Ptr<engine::Text> NamePlateText, PositionText, ParameterPointText;
    engine::Ptr<engine::Image> RarityImage;
    ObjectPtr NonTradeableArea, ParameterPointBox, FieldObject, StatsObject;
    std::vector<ObjectPtr> OwnerObjects;      // visible only for the player's own footballers
    std::vector<ObjectPtr> GachaHideObjects;  // hidden for cards that the player doesn't own
    engine::Ptr<engine::Button> LockButton;
    engine::Ptr<AbilityTable> Parameters;
    std::vector<engine::Ptr<FootballerSkillIcon>> SkillIconList;
    engine::Ptr<ItemIcon> EquipIcon;
    engine::Ptr<ConditionGraph> VitalGraph;
    std::vector<engine::Ptr<engine::Text>> StatsTexts;  // matches, goals, awards

    std::shared_ptr<UserFootballer> CurrentUserFootballer;  // null after GenerateForLevelSet, GenerateForCPU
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
                          GachaHideObjects, LockButton, Parameters, SkillIconList, EquipIcon, VitalGraph,
                          StatsTexts, cells))
};

}  // namespace game
