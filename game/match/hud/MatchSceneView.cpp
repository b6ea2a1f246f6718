#include "game/match/hud/MatchSceneView.h"

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "game/core/TextManager.h"

namespace game {

void MatchSceneView::OnCreated() {
    Score->UpdateScore = {this, &MatchSceneView::UpdateScore};
    Commentary->AddLiveValues = {this, [this](MatchCommentaryController::LiveValues& live) {
                                     live[CommentaryVariableType::HomeClubName] = HomeName();
                                     live[CommentaryVariableType::AwayClubName] = AwayName();
                                 }};
    Show(Phase::None);
}

engine::Routine MatchSceneView::Initialze(Club myClub, Club vsClub) {
    myName = engine::EscapeTags(myClub.Name);
    vsName = engine::EscapeTags(vsClub.Name);
    HomeNameText->SetText(myName);
    AwayNameText->SetText(vsName);
    UpdateScore();
    UpdateTimeText(0, 0);
    Commentary->Initialize();
    HomeEmblemView->SetUp(myClub.EmblemID, CameraSetter::DepthType::Non);
    AwayEmblemView->SetUp(vsClub.EmblemID, CameraSetter::DepthType::Non);
    co_await engine::Until([this] { return !HomeEmblemView->IsLoading && !AwayEmblemView->IsLoading; });
    auto myEmblem = HomeEmblemView->EmblemSprite, vsEmblem = AwayEmblemView->EmblemSprite;
    for (const auto& clubs : {HalfTimeView->TeamView, FinishView->TeamView, Interval->TeamView})
        clubs->Initialze(myEmblem, vsEmblem, myName, vsName, 0, 0);
    Tactics->HomeView->Emblem->SetSprite(myEmblem);
    Tactics->AwayView->Emblem->SetSprite(vsEmblem);
}

void MatchSceneView::StartingMenuInitialze(int myTotalPower, int vsTotalPower) {
    HomeStartingTopView->Initialze(HomeEmblemView->EmblemSprite, myName, myTotalPower,
                                   MatchManager().MyTeamStartingMemberDatas);
    AwayStartingTopView->Initialze(AwayEmblemView->EmblemSprite, vsName, vsTotalPower,
                                   MatchManager().VsTeamStartingMemberDatas);
    Show(Phase::LineUps);
}

void MatchSceneView::Show(Phase phase) {
    bool isPlaying = phase == Phase::Playing, isBreak = phase == Phase::HalfTime;
    // Remove the commentary on the previous part of the match.
    if (phase == Phase::Finish || (isPlaying && HalfTimeView->Object()->ActiveSelf())) Commentary->Clear();
    StartingTopViewObject->SetActive(phase == Phase::LineUps);
    LineUpEmblemView->EffectEnabled(phase == Phase::LineUps);
    for (const auto& object : ViewObjects) object->SetActive(isPlaying);
    FooterObject->SetActive(isPlaying || isBreak || phase == Phase::Finish);
    SkipObject->SetActive((isPlaying || isBreak) && !MatchManager().IsTutorial);
    HalfTimeView->Object()->SetActive(isBreak);
    FinishView->Object()->SetActive(phase == Phase::Finish);
    if (!isPlaying) Interval->Close();  // stops a goal animation if the player has skipped the match
}

void MatchSceneView::UpdateTimeText(int time, int additionalTime) {
    auto& texts = TextManager::Instance();
    TimeText->SetText(additionalTime != 0 ? texts.GetString("MATCH_CLOCK_ADD", time, additionalTime)
                                          : texts.GetString("MATCH_CLOCK", time));
}

void MatchSceneView::UpdateScore() {
    const auto& manager = MatchManager();
    HomeScoreText->SetText(std::to_string(manager.SelectOwn(manager.HomeScore, manager.AwayScore)));
    AwayScoreText->SetText(std::to_string(manager.SelectOpponent(manager.HomeScore, manager.AwayScore)));
}

void MatchSceneView::HalfTimeUpdate(const MatchApiReceiveData::UserHalfGameResult& result) {
    const auto& manager = MatchManager();
    float control = manager.SelectOwn(result.home_team_control_power, result.away_team_control_power);
    HalfTimeView->ViewUpdate(
        manager.SelectOwn(result.home_team_score, result.away_team_score),
        manager.SelectOpponent(result.home_team_score, result.away_team_score),
        static_cast<int>(control * 100),
        manager.SelectOwn(result.home_team_skill_performed_count, result.away_team_skill_performed_count),
        manager.SelectOpponent(result.home_team_skill_performed_count,
                               result.away_team_skill_performed_count));
}

void MatchSceneView::FinishUpdate(ResultType result) {
    const auto& manager = MatchManager();
    FinishView->Initialze(manager.SelectOwn(manager.HomeScore, manager.AwayScore),
                          manager.SelectOpponent(manager.HomeScore, manager.AwayScore), result);
}

const std::string& MatchSceneView::HomeName() const { return MatchManager().IsMyTeamHome ? myName : vsName; }
const std::string& MatchSceneView::AwayName() const { return MatchManager().IsMyTeamHome ? vsName : myName; }

void MatchSceneView::ParameterPlay(const Info* left, const Info* right, const MatchTurnData* turn,
                                   bool isLeftAttack, HighlightActionType type, bool isNameOnly) {
    Parameters->Play(left, right, turn, isLeftAttack, type, isNameOnly);
}

void MatchSceneView::SkillPlay(bool isLeft, int skillID, bool isSpecial, bool isCombination) {
    Skills->Play(isLeft, skillID, isSpecial, isCombination);
}

void MatchSceneView::TacticsChangePlay(int fromTactics, int toTactics, bool isHome) {
    Tactics->OnTacticsChangePlay(fromTactics, toTactics, isHome == MatchManager().IsMyTeamHome);
}

void MatchSceneView::ScorePlay(bool isMyGoal) {
    IsHomeScoreUpdate = isMyGoal;
    Interval->IsGoal = true;
    Score->Play(isMyGoal);
}

void MatchSceneView::HighlightGoalAnimationPlay() {
    const auto& manager = MatchManager();
    if (manager.Status != MatchScenePlaybackManager::MatchStatus::Playing) return;
    Interval->Play(manager.SelectOwn(manager.HomeScore, manager.AwayScore),
                   manager.SelectOpponent(manager.HomeScore, manager.AwayScore), IsHomeScoreUpdate);
}

void MatchSceneView::TutorialShow(float wait, int textGroupID) {
    if (!tutorial)
        tutorial = engine::Instantiate<MatchTutorialNaviView>(MatchTutorialNaviView::PrefabPath, Object());
    tutorial->StartRoutine(tutorial->Play(wait, textGroupID));
}

// Fades to black at the end of a highlight and clears the commentary. After a goal, the goal animation is
// shown instead.
engine::Routine MatchSceneView::IntervalFadeOut() {
    if (Interval->IsGoal || MatchManager().Status != MatchScenePlaybackManager::MatchStatus::Playing)
        co_return;
    co_await Interval->FadeOut();
    Commentary->Clear();
}

REGISTER_COMPONENT(MatchSceneView)

}  // namespace game
