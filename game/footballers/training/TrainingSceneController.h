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

// A level with the way to the next one: as it is, or as it would be.
class TrainingGauge : public engine::Component {
public:
    // The way's end stands alone where it is the same for all: "12/30 pts".
    void Show(const TrainingRules::Gauge& gauge, bool isEnhancement);
    void Clear(bool isEnhancement);

private:
    engine::Ptr<CommonGaugeView> GaugeView;
    engine::Ptr<engine::Text> LevelLabel, Level, ExpValue;

    BOOST_DESCRIBE_CLASS(TrainingGauge, (engine::Component), (), (), (GaugeView, LevelLabel, Level, ExpValue))
};

// One footballer trains with up to ten others, who are used up; or breaks his level's limit with cards of his
// own. The screen foretells what it brings and costs; the server decides.
class TrainingSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEnd(std::string nextScene) override;
    engine::Routine OnEntranceDirection() override;

    void OnCategoryChanged(engine::Ptr<SwitchSet> tabs);
    void OnClickSelectBaseFootballerButtonCallback() { Work(ChooseBase()); }
    void OnClickMaterialFrameCallback() { Work(ChooseMaterials()); }
    void OnClickSynthesisButton() { Work(Train()); }
    void OnClickFootballerParameterButton() { Work(AssignPoints()); }
    void OnClickFootballerDetailsButton() { Work(ShowDetails()); }

private:
    using Footballer = TrainingRules::Footballer;
    using ListNodeType = TrainingRules::ListNodeType;
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    Footballer Base() const;
    TrainingRules::Footballers Materials() const;
    int SynthesisCost() const;
    void SetBase(int userFootballerID);
    void SetTopBaseFootballerInfo();
    void SetTopMaterials(std::vector<int> userFootballerIDs);
    void SetBackCallback();
    engine::Routine ChooseBase();
    engine::Routine ChooseMaterials();
    engine::Answer<std::vector<int>> Choose(ListNodeType kind, std::vector<int> chosen);
    engine::Routine Train();
    engine::Routine AssignPoints();
    engine::Routine ShowDetails();

    ObjectPtr LeftBlock, CenterBlock, RightBlock, TopTopics, FootballerListParentRect;
    engine::Ptr<SwitchSet> Tabs;
    engine::Ptr<FootballerPlate> Plate;
    std::vector<engine::Ptr<TrainingAddButtonController>> MaterialAddButtonControllerList;
    engine::Ptr<TrainingMemberList> MemberList;
    ObjectPtr BaseInformation, BaseButtons, TargetText, MaterialHint;
    engine::Ptr<engine::Text> TargetLabel, MaterialTitle, MaterialHintLabel, MaterialCountText,
        GameCashCostText;
    engine::Ptr<TrainingGauge> BeforeGauge, AfterGauge;
    engine::Ptr<engine::Button> SynthesisOKButton;
    engine::Ptr<CountBadge> PointBadge;

    int SelectedBaseUserFootballerID = -1;
    std::vector<int> SelectUserFootballerIDList;  // materials, in the order of the choice
    bool IsEnhancement = true;
    engine::Action<> OnPreviousSceneCallback;

    BOOST_DESCRIBE_CLASS(TrainingSceneController, (SceneBase),
                         (OnCategoryChanged, OnClickSelectBaseFootballerButtonCallback,
                          OnClickMaterialFrameCallback, OnClickSynthesisButton,
                          OnClickFootballerParameterButton, OnClickFootballerDetailsButton),
                         (),
                         (LeftBlock, CenterBlock, RightBlock, TopTopics, FootballerListParentRect, Tabs,
                          Plate, MaterialAddButtonControllerList, MemberList, BaseInformation, BaseButtons,
                          TargetText, MaterialHint, TargetLabel, MaterialTitle, MaterialHintLabel,
                          MaterialCountText, GameCashCostText, BeforeGauge, AfterGauge, SynthesisOKButton,
                          PointBadge, OnPreviousSceneCallback))
};

}  // namespace game
