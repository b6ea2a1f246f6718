#pragma once
#include "engine/ui/Text.h"
#include "game/competitions/challenge/ExpGrowth.h"
#include "game/ui/widgets/CommonGaugeView.h"

namespace game {

// Level and experience of the club or a footballer, which grow before the player's eyes.
class ChallengeResulteExpView : public engine::Component {
public:
    void Initialze(ExpGrowth before);
    engine::Routine StartAddExp(int gain, int levelUpCount);
    const ExpGrowth& Growth() const { return growth; }

private:
    void Show();
    void ExpNumUpdate(int into);
    void ShowLevelUp();

    engine::Ptr<CommonGaugeView> GaugeView;
    engine::Ptr<engine::Text> LevelText, LevelTextPrefix;
    engine::Ptr<engine::Text> ExpText;                                         // may be left out
    engine::Ptr<engine::SceneObject> LevelUpText, LevelMaxLabelObject, Spark;  // at the gauge's end
    float LevelUpAnimationTime = 0.3f;
    bool HasJingle = false;
    ExpGrowth growth;

    BOOST_DESCRIBE_CLASS(ChallengeResulteExpView, (engine::Component), (), (),
                         (GaugeView, LevelText, LevelTextPrefix, ExpText, LevelUpText, LevelMaxLabelObject,
                          Spark, LevelUpAnimationTime, HasJingle))
};

}  // namespace game
