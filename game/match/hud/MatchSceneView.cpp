/*
 * Switches the panels of the match screen by phase and passes effects on to the views that play
 * them. It also translates between two orientations: match data may be ordered by home and away,
 * while the screen has the player's club on the left. Initialze must complete before
 * StartingMenuInitialze, which uses the loaded emblems and escaped names. A goal runs through
 * ScorePlay, which records the scoring side, and HighlightGoalAnimationPlay, which uses it.
 */
#include "game/match/hud/MatchSceneView.h"

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "game/cards/CardName.h"
#include "game/core/TextManager.h"

namespace game {

void MatchSceneView::OnCreated() {
    // Lets the score animation choose the moment at which the displayed numbers change.
    Score->UpdateScore = {this, &MatchSceneView::UpdateScore};
    // The names are looked up whenever this callback runs, not stored here, because Initialze sets
    // them only later.
    Commentary->AddLiveValues = {this, [this](MatchCommentaryController::LiveValues& live) {
                                     live[CommentaryVariableType::HomeClubName] = HomeName();
                                     live[CommentaryVariableType::AwayClubName] = AwayName();
                                 }};
    Show(Phase::None);
}

engine::Routine MatchSceneView::Initialze(Club myClub, Club vsClub) {
    // Escaped once, here. The views below and the name getters all receive the escaped text, so it
    // must not be escaped again.
    myName = engine::EscapeTags(myClub.Name);
    vsName = engine::EscapeTags(vsClub.Name);
    CardName::Show(HomeNameText, myName);
    CardName::Show(AwayNameText, vsName);
    UpdateScore();
    UpdateTimeText(0, 0);
    Commentary->Initialize();

    HomeEmblemView->SetUp(myClub.EmblemID, CameraSetter::DepthType::Non);
    AwayEmblemView->SetUp(vsClub.EmblemID, CameraSetter::DepthType::Non);
    // The sprites are read only after this wait, because they are passed on to the other panels
    // below and nothing here would replace them later.
    co_await engine::Until([this] { return !HomeEmblemView->IsLoading && !AwayEmblemView->IsLoading; });

    const engine::SpriteRef myEmblem = HomeEmblemView->EmblemSprite;
    const engine::SpriteRef vsEmblem = AwayEmblemView->EmblemSprite;
    for (const auto& teamView : {HalfTimeView->TeamView, FinishView->TeamView, Interval->TeamView})
        teamView->Initialze(myEmblem, vsEmblem, myName, vsName);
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

// Every panel's state is derived from `phase` alone, not from the previous phase, so a skip can
// jump from Playing straight to Finish.
void MatchSceneView::Show(Phase phase) {
    const bool isLineUps = phase == Phase::LineUps;
    const bool isPlaying = phase == Phase::Playing;
    const bool isHalfTime = phase == Phase::HalfTime;
    const bool isFinish = phase == Phase::Finish;

    if (isFinish) ClearCommentary();

    StartingTopViewObject->SetActive(isLineUps);
    LineUpEmblemView->EffectEnabled(isLineUps);
    for (const auto& object : ViewObjects) object->SetActive(isPlaying);
    FooterObject->SetActive(isPlaying || isHalfTime || isFinish);
    // Tutorial matches can't be skipped, so the button stays hidden in them.
    SkipObject->SetActive((isPlaying || isHalfTime) && !MatchManager().IsTutorial);
    HalfTimeView->Object()->SetActive(isHalfTime);
    FinishView->Object()->SetActive(isFinish);
    if (!isPlaying) Interval->Close();  // stops a goal animation if the player has skipped the match
}

void MatchSceneView::UpdateTimeText(int time, int additionalTime) {
    const bool isAdditionalTime = additionalTime != 0;
    TimeText->SetText(isAdditionalTime ? TextOf("MATCH_CLOCK_ADD", time, additionalTime)
                                       : TextOf("MATCH_CLOCK", time));
}

void MatchSceneView::UpdateScore() {
    HomeScoreText->SetText(std::to_string(MatchManager().MyTeamScore()));
    AwayScoreText->SetText(std::to_string(MatchManager().OpponentScore()));
}

void MatchSceneView::HalfTimeUpdate(const MatchApiReceiveData::UserHalfGameResult& result) {
    const auto& manager = MatchManager();
    const int homeScore = result.home_team_score;
    const int awayScore = result.away_team_score;
    const int homeSkills = result.home_team_skill_performed_count;
    const int awaySkills = result.away_team_skill_performed_count;
    // Round down, but keep values such as 0.53f, which is slightly less than 0.53.
    constexpr float tolerance = 0.001f;
    // 0.53f * 100 is about 52.999996, which a plain cast would cut to 52; with the tolerance it
    // becomes 53. A value of 0.537 still gives 53.
    const int homePossession = static_cast<int>(result.home_team_control_power * 100 + tolerance);
    // Derived from the rounded home value so that both always add up to BaseDominationRate.
    // Rounding each side down separately would turn 0.535 and 0.465 into 53 and 46.
    const int awayPossession = MatchHalfTimeView::BaseDominationRate - homePossession;
    // The result is ordered by home and away; MyTeamValue and OpponentValue pick the number for
    // the player's club and for the opponent.
    HalfTimeView->ViewUpdate(manager.MyTeamValue(homeScore, awayScore),
                             manager.OpponentValue(homeScore, awayScore),
                             manager.MyTeamValue(homePossession, awayPossession),
                             manager.MyTeamValue(homeSkills, awaySkills),
                             manager.OpponentValue(homeSkills, awaySkills));
}

void MatchSceneView::FinishUpdate(ResultType result) {
    FinishView->Initialze(MatchManager().MyTeamScore(), MatchManager().OpponentScore(), result);
}

// Unlike the Home and Away panels, these follow the actual venue: if the player's club is away,
// HomeName() returns the opponent's name.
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
    // Converts the venue into a screen side. The comparison is true if the change belongs to the
    // player's club: when that club is away, `isHome` = false gives true.
    Tactics->OnTacticsChangePlay(fromTactics, toTactics, isHome == MatchManager().IsMyTeamHome);
}

void MatchSceneView::ScorePlay(bool isMyGoal) {
    // Kept for HighlightGoalAnimationPlay, which is called separately and isn't told who scored.
    IsHomeScoreUpdate = isMyGoal;
    // Makes IntervalFadeOut leave out the fade to black.
    Interval->IsGoal = true;
    Score->Play(isMyGoal);
}

void MatchSceneView::HighlightGoalAnimationPlay() {
    const auto& manager = MatchManager();
    if (manager.Status != MatchScenePlaybackManager::MatchStatus::Playing) return;
    Interval->Play(manager.MyTeamScore(), manager.OpponentScore(), IsHomeScoreUpdate);
}

void MatchSceneView::TutorialShow(float wait, int textGroupID) {
    // Created on first use; later calls reuse the same instance.
    if (!tutorial)
        tutorial = engine::Instantiate<MatchTutorialNaviView>(MatchTutorialNaviView::PrefabPath, Object());
    tutorial->StartRoutine(tutorial->Play(wait, textGroupID));
}

// Fades to black at the end of a highlight and clears the commentary. After a goal, the goal animation covers
// the pitch instead.
engine::Routine MatchSceneView::IntervalFadeOut() {
    // Outside the Playing status, neither the fade nor the clearing takes place.
    if (MatchManager().Status != MatchScenePlaybackManager::MatchStatus::Playing) co_return;
    if (!Interval->IsGoal) co_await Interval->FadeOut();
    // Comes after the awaited fade, so the last line stays up until the fade has finished.
    Commentary->Clear();
}

REGISTER_COMPONENT(MatchSceneView)

}  // namespace game
