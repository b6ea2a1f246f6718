#pragma once
#include "game/match/hud/MatchBreakViews.h"
#include "game/match/hud/MatchChangeAnimationController.h"
#include "game/match/hud/MatchClockAnimationController.h"
#include "game/match/hud/MatchCommentaryController.h"
#include "game/match/hud/MatchHighlightIntervalAnimationView.h"
#include "game/match/hud/MatchParameterAnimationController.h"
#include "game/match/hud/MatchScoreAnimationController.h"
#include "game/match/hud/MatchSkillView.h"
#include "game/match/hud/MatchStartingTopView.h"
#include "game/match/hud/MatchTacticsChangeController.h"
#include "game/match/hud/MatchTutorialNaviView.h"
#include "game/match/playback/MatchPanels.h"

namespace game {

// Manages the panels of the match screen: line-ups, clock, score, duels, commentary, half-time and full time.
// The player's club is always on the left. In the names of panels and their parts, Home means left and Away
// means right, even if the player's club is the away side.
class MatchSceneView : public MatchPanels {
public:
    enum class Phase { None, LineUps, Playing, HalfTime, Finish };
    struct Club {
        std::string Name;  // club name as entered by the player; Initialze escapes any markup in it
        int EmblemID = 1;
    };

    // Shows both clubs. Completes when their emblems have been loaded or have failed to load.
    engine::Routine Initialze(Club myClub, Club vsClub);
    void StartingMenuInitialze(int myTotalPower, int vsTotalPower);
    void Show(Phase phase);

    void UpdateTimeText(int time, int additionalTime);
    void UpdateScore();  // displays the score, excluding goals that haven't been shown yet
    void HalfTimeUpdate(const MatchApiReceiveData::UserHalfGameResult& result);
    void FinishUpdate(ResultType result);
    void ClearCommentary() { Commentary->Clear(); }  // removes the line on the previous part of the match

    // Names of the clubs that actually play at home and away, with markup escaped.
    const std::string& HomeName() const;
    const std::string& AwayName() const;
    const engine::Ptr<EmblemView>& MyEmblem() const { return HomeEmblemView; }
    const engine::Ptr<EmblemView>& VsEmblem() const { return AwayEmblemView; }
    const std::string& MyName() const { return myName; }
    const std::string& VsName() const { return vsName; }

    // Implementation of MatchPanels: called by match scenes to show and hide panels
    void ParameterPlay(const Info* left, const Info* right, const MatchTurnData* turn, bool isLeftAttack,
                       HighlightActionType type, bool isNameOnly) override;
    void ParameterOff() override { Parameters->ParameterOff(); }
    void ParameterFinishPlay(bool isSpecialSkill) override { Parameters->FinishPlay(isSpecialSkill); }
    void ParameterErasePlay() override { Parameters->StartRoutine(Parameters->ErasePlay()); }
    void NameErasePlay() override { Parameters->StartRoutine(Parameters->OnNameErasePlay()); }
    void SkillPlay(bool isLeft, int skillID, bool isSpecial, bool isCombination) override;
    void SkillFinishPlay() override { Skills->FinishPlay(); }
    bool IsSkillPlaying() const override { return Skills->IsPlaying(); }
    void ChangePlay(const Info* in, const Info* out) override { Changes->Play(in, out); }
    void ChangeFinishPlay() override { Changes->FinishPlay(); }
    void TacticsChangePlay(int fromTactics, int toTactics, bool isHome) override;
    void TacticsErasePlay() override { Tactics->StartRoutine(Tactics->OnTacticsErasePlay()); }
    void ClockPlay() override { Clock->Play(); }
    void ScorePlay(bool isMyGoal) override;
    void HighlightGoalAnimationPlay() override;
    void CommentaryPlay(int sceneID, int select) override { Commentary->Play(sceneID, select); }
    void SetCommentaryVariable(CommentaryVariableType type, const std::string& text) override {
        Commentary->SetCurrentVariable(type, text);
    }
    void TutorialShow(float wait, int textGroupID) override;
    void IntervalFadeIn() override { Interval->FadeIn(); }
    engine::Routine IntervalFadeOut() override;

    void OnCreated() override;

private:
    engine::Ptr<engine::Text> HomeScoreText, AwayScoreText, HomeNameText, AwayNameText, TimeText;
    // HomeEmblemView and AwayEmblemView show the left and the right club. LineUpEmblemView shows the player's
    // club on the line-up panel.
    engine::Ptr<EmblemView> HomeEmblemView, AwayEmblemView, LineUpEmblemView;
    engine::Ptr<engine::SceneObject> StartingTopViewObject;
    engine::Ptr<MatchStartingTopView> HomeStartingTopView, AwayStartingTopView;
    // Objects that are hidden before kick-off, at half-time and at full time.
    std::vector<engine::Ptr<engine::SceneObject>> ViewObjects;
    engine::Ptr<engine::SceneObject> FooterObject, SkipObject;
    engine::Ptr<MatchHalfTimeView> HalfTimeView;
    engine::Ptr<MatchFinishView> FinishView;
    engine::Ptr<MatchParameterAnimationController> Parameters;
    engine::Ptr<MatchSkillView> Skills;
    engine::Ptr<MatchChangeAnimationController> Changes;
    engine::Ptr<MatchTacticsChangeController> Tactics;
    engine::Ptr<MatchClockAnimationController> Clock;
    engine::Ptr<MatchScoreAnimationController> Score;
    engine::Ptr<MatchHighlightIntervalAnimationView> Interval;
    engine::Ptr<MatchCommentaryController> Commentary;
    engine::Ptr<MatchTutorialNaviView> tutorial;
    std::string myName, vsName;
    bool IsHomeScoreUpdate = false;  // the left club scored the latest goal

    BOOST_DESCRIBE_CLASS(MatchSceneView, (MatchPanels), (), (),
                         (HomeScoreText, AwayScoreText, HomeNameText, AwayNameText, TimeText, HomeEmblemView,
                          AwayEmblemView, LineUpEmblemView, StartingTopViewObject, HomeStartingTopView,
                          AwayStartingTopView, ViewObjects, FooterObject, SkipObject, HalfTimeView,
                          FinishView, Parameters, Skills, Changes, Tactics, Clock, Score, Interval,
                          Commentary))
};

}  // namespace game
