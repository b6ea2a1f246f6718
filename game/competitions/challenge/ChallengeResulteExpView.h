#pragma once
#include "engine/ui/Text.h"
#include "game/competitions/challenge/ExpGrowth.h"
#include "game/ui/widgets/CommonGaugeView.h"

namespace game {

// Shows the level and experience of a club or a footballer, and animates their increase.
class ChallengeResulteExpView : public engine::Component {
public:
    void Initialze(ExpGrowth before);  // shows the state before the match
    // Animates the increase by `gain` experience. `levelUpCount` determines the speed.
    engine::Routine StartAddExp(int gain, int levelUpCount);
    const ExpGrowth& Growth() const { return growth; }

private:
    void Show();
    void ExpNumUpdate(int expInLevel, int levelExpRange);  // shows the experience as a number
    void ShowLevelUp();
    void CelebrateClubLevel();  // plays a jingle and animates the new level

    engine::Ptr<CommonGaugeView> GaugeView;
    engine::Ptr<engine::Text> LevelText, LevelTextPrefix;
    engine::Ptr<engine::Text> ExpText;  // null if the prefab doesn't display the experience as a number
    // The caption of ExpText, which the first new level replaces. Null if there is no ExpText.
    engine::Ptr<engine::SceneObject> NextLvExpText;
    engine::Ptr<engine::SceneObject> LevelUpText, LevelMaxLabelObject;
    engine::Ptr<engine::SceneObject> Spark;  // a light at the end of the gauge while it is filling
    bool IsClub = false;  // true: plays a jingle on each new level, and hides the label after some seconds
    ExpGrowth growth;

    BOOST_DESCRIBE_CLASS(ChallengeResulteExpView, (engine::Component), (), (),
                         (GaugeView, LevelText, LevelTextPrefix, ExpText, NextLvExpText, LevelUpText,
                          LevelMaxLabelObject, Spark, IsClub))
};

}  // namespace game
