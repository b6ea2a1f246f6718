#pragma once
#include "engine/ui/Toggle.h"
#include "game/footballers/FootballerPlate.h"
#include "game/footballers/training/TrainingAddButtonController.h"
#include "game/footballers/training/TrainingMemberList.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/CommonGaugeView.h"
#include "game/ui/widgets/CountBadge.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// Displays a footballer's level and the progress towards the next level. The training screen has two gauges:
// one for the current state, and one for the predicted state after the training.
class TrainingGauge : public engine::Component {
public:
    // If `isEnhancement` is true, displays the experience gained since the last level-up. Otherwise, displays
    // the total number of limit break points, as in "12/30 pts".
    void Show(const TrainingRules::Gauge& gauge, bool isEnhancement);
    void Clear(bool isEnhancement);

private:
    void ShowGauge(const TrainingRules::Gauge& gauge, bool isEnhancement);

    engine::Ptr<CommonGaugeView> GaugeView;
    engine::Ptr<engine::Text> LevelLabel, Level, ExpValue;

    BOOST_DESCRIBE_CLASS(TrainingGauge, (engine::Component), (), (), (GaugeView, LevelLabel, Level, ExpValue))
};

// The training screen. To train a footballer, the player gives away up to ten others. The footballer gains
// experience or, if the others are versions of himself, a higher level cap. The screen displays predictions;
// the server determines the actual result.
class TrainingSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEnd(std::string nextScene) override;
    engine::Routine OnEntranceDirection() override;

    void OnCategoryChanged(engine::Ptr<SwitchSet> tabs);
    void OnClickSelectBaseFootballerButtonCallback() { RunIfIdle(ChooseBase()); }
    void OnClickMaterialFrameCallback() { RunIfIdle(ChooseMaterials()); }
    void OnClickSynthesisButton() { RunIfIdle(Train()); }
    void OnClickFootballerParameterButton() { RunIfIdle(AssignPoints()); }
    void OnClickFootballerDetailsButton() { RunIfIdle(ShowDetails()); }

private:
    using Footballer = TrainingRules::Footballer;
    using ListNodeType = TrainingRules::ListNodeType;
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    Footballer Base() const;
    TrainingRules::Footballers Materials() const;
    int SynthesisCost() const;
    void SetBase(int userFootballerID);
    void SetTopBaseFootballerInfo();  // displays the footballer to train
    void SetTopMaterials(std::vector<int> userFootballerIDs);
    void ShowCost();
    void ShowGauges();
    void SetBackCallback();
    engine::Routine ChooseBase();
    engine::Routine ChooseMaterials();
    engine::Task<std::vector<int>> Choose(ListNodeType listType, std::vector<int> chosen);
    engine::Routine OpenList();
    engine::Routine CloseList();
    enum class Fade { In, Out };
    engine::Routine FadePage(const ObjectPtr& page, Fade fade);
    engine::Routine Train();
    engine::Routine AssignPoints();
    engine::Routine ShowDetails();

    ObjectPtr LeftBlock, CenterBlock, RightBlock, TopPage, FootballerListParentRect;
    engine::Ptr<SwitchSet> Tabs;
    engine::Ptr<FootballerPlate> Plate;
    std::vector<engine::Ptr<TrainingAddButtonController>> MaterialAddButtonControllerList;
    engine::Ptr<TrainingMemberList> MemberList;
    ObjectPtr BaseInformation, BaseButtons, TargetText, MaterialSlots, MaterialHint;
    engine::Ptr<engine::Text> TargetLabel, InfoLabel, MaterialTitle, MaterialHintLabel, MaterialCountText,
        ResultLabel, GameCashCostText;
    engine::Ptr<TrainingGauge> BeforeGauge, AfterGauge;
    engine::Ptr<engine::Button> SynthesisOKButton;
    engine::Ptr<CountBadge> PointBadge;

    int SelectedBaseUserFootballerID = -1;  // the footballer to train, or -1
    // IDs of the footballers that the training will consume, in order of selection.
    std::vector<int> SelectUserFootballerIDList;
    bool IsEnhancement = true;
    engine::Action<> OnPreviousSceneCallback;

    BOOST_DESCRIBE_CLASS(TrainingSceneController, (SceneBase),
                         (OnCategoryChanged, OnClickSelectBaseFootballerButtonCallback,
                          OnClickMaterialFrameCallback, OnClickSynthesisButton,
                          OnClickFootballerParameterButton, OnClickFootballerDetailsButton),
                         (),
                         (LeftBlock, CenterBlock, RightBlock, TopPage, FootballerListParentRect, Tabs, Plate,
                          MaterialAddButtonControllerList, MemberList, BaseInformation, BaseButtons,
                          TargetText, MaterialSlots, MaterialHint, TargetLabel, InfoLabel, MaterialTitle,
                          MaterialHintLabel, MaterialCountText, ResultLabel, GameCashCostText, BeforeGauge,
                          AfterGauge, SynthesisOKButton, PointBadge, OnPreviousSceneCallback))
};

}  // namespace game
