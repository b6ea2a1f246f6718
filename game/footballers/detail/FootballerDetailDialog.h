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

// Everything about one footballer. The player's own can be locked, given points and boots, and sent to
// training from here. Openers start it with RequestBegin or Show, and look at isChangeStatus when it has
// ended.
class FootballerDetailDialog : public ButtonDialog {
public:
    using DialogPtr = engine::Ptr<FootballerDetailDialog>;
    // Takes the way to the training over from the dialog: gets the footballer, and what ends the dialog.
    using GoOtherSceneAction = engine::Action<int, engine::Action<>>;

    // An owned footballer, on that place of the squad, or one of the player looked at last.
    static DialogPtr GenerateByUserFootballer(int userFootballerID,
                                              FootballerGridPositionType gridPositionType = {},
                                              TeamType teamType = TeamType::None,
                                              PlayerType playerType = PlayerType::None,
                                              GoOtherSceneAction goOtherSceneIfPossibleAction = nullptr,
                                              EndedDelegate onEnded = nullptr);
    // A card at a level.
    static DialogPtr GenerateForLevelSet(int footballerID, int level, EndedDelegate onEnded = nullptr);
    // A member of an opponent's squad in his kit. What he is able to stays secret.
    static DialogPtr GenerateForCPU(const TeamMemberFootballer& footballer, int uniformMasterID, int gridID,
                                    EndedDelegate onEnded = nullptr);

    void DisableLockButton() { LockButton->SetInteractable(false); }

    bool isChangeStatus = false;  // points or equipment were changed from here

    void OnClickLockButton() { Run(ChangeLock()); }
    void OnClickPointButton() { Run(AssignPoints()); }
    void OnClickEquipButton() { Run(ChangeEquipment()); }
    void OnClickEquipIconButton();
    void OnCategoryChanged(engine::Ptr<SwitchSet> tabs);

protected:
    engine::Routine OnAfterProcessOpen() override;

private:
    void SetItem();  // as the owned footballer is now
    void SetItemFromMaster(const FootballerMaster& card, const FootballerLook& look);
    void Run(engine::Routine routine);
    engine::Routine ChangeLock();
    engine::Routine AssignPoints();
    engine::Routine ChangeEquipment();
    void GoToTraining();

    engine::Ptr<FootballerPlate> Plate;
    engine::Ptr<engine::Text> NamePlateText, PositionText, ParameterPointText;
    engine::Ptr<engine::Image> RarityImage;
    ObjectPtr NonTradeableArea, ParameterPointBox, FieldObject, StatsObject;
    std::vector<ObjectPtr> OwnerObjects;      // what only his own club sees
    std::vector<ObjectPtr> GachaHideObjects;  // what a card has not that nobody has signed
    engine::Ptr<engine::Button> LockButton;
    engine::Ptr<AbilityTable> Parameters;
    std::vector<engine::Ptr<FootballerSkillIcon>> SkillIconList;
    engine::Ptr<ItemIcon> EquipIcon;
    engine::Ptr<ConditionGraph> VitalGraph;
    std::vector<engine::Ptr<engine::Text>> StatsTexts;  // matches, goals, awards

    std::shared_ptr<UserFootballer> CurrentUserFootballer;  // null: a card, or a computer's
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
