#pragma once
#include "engine/ui/Image.h"
#include "game/footballers/AbilityTable.h"
#include "game/footballers/FootballerPlate.h"
#include "game/footballers/training/TrainingRules.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/widgets/CommonGaugeView.h"

namespace game {

// Displays the result of a training session. The gauge fills up level by level, and the abilities increase
// with each level until they match the server's data.
class TrainingSynthesisResultDialog : public ButtonDialog {
public:
    enum class TrainingResultType { Non = 0, Great = 1, EXCELLENT = 2 };
    using Footballer = TrainingRules::Footballer;

    static engine::Routine ShowEnhancement(Footballer before, Footballer after, int successResult);
    static engine::Routine ShowLimitBreak(Footballer before, Footballer after);

    void OnLateFrame() override { UpdateGaugeText(); }

protected:
    engine::Routine OnAfterProcessOpen() override;

private:
    static engine::Ptr<TrainingSynthesisResultDialog> Make(Footballer before, Footballer after,
                                                           bool isEnhancement);
    engine::Routine RaiseLevels();
    engine::Routine RaiseLimit();
    void SetGauge(int newLow, int value, int newHigh);
    engine::Routine FillGauge(int newLow, int from, int to, int newHigh);
    void ShowMaxLevel();
    void ShowStatChanges(const UserFootballer& now);
    const engine::Ptr<CommonGaugeView>& GaugeView() const { return GaugeViews[IsEnhancement ? 0 : 1]; }
    void PlayLevelUpEffect();
    void UpdateGaugeText();

    engine::Ptr<FootballerPlate> Plate;
    ObjectPtr EnhancementUIParent, LimitBreakUIParent, LevelMaxLabelObject, LevelUpEffectObject;
    engine::Ptr<engine::Image> ResultBanner;
    engine::Ptr<engine::Text> TitleResultLabel, ResultText, AfterMaxLabel;
    std::vector<engine::Ptr<CommonGaugeView>> GaugeViews;  // [0]: experience, [1]: limit break points
    std::vector<engine::Ptr<engine::Text>> GaugeTexts;     // the labels of the gauges, such as "12/30"
    engine::Ptr<AbilityRow> Level, BonusPoint, MaxLevel;
    engine::Ptr<AbilityTable> Abilitys;

    Footballer BeforeUserFootballer, AfterUserFootballer;
    bool IsEnhancement = true;
    // The values at which the gauge is empty (`low`) and full (`high`). The gauge shows either experience or
    // limit break points.
    int low = 0, high = 0;

    BOOST_DESCRIBE_CLASS(TrainingSynthesisResultDialog, (ButtonDialog), (), (),
                         (Plate, EnhancementUIParent, LimitBreakUIParent, ResultBanner, LevelMaxLabelObject,
                          LevelUpEffectObject, TitleResultLabel, ResultText, AfterMaxLabel, GaugeViews,
                          GaugeTexts, Level, BonusPoint, MaxLevel, Abilitys))
};

}  // namespace game
