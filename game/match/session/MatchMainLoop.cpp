// Match playback of MatchSceneController, from the first frame to the transition to the next screen.
#include <algorithm>

#include "engine/core/Prefab.h"
#include "engine/core/Time.h"
#include "engine/ui/Button.h"
#include "game/core/Debug.h"
#include "game/core/SoundManager.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/match/MatchSceneDatabase.h"
#include "game/match/session/MatchSceneController.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

using Status = MatchScenePlaybackManager::MatchStatus;
using Phase = MatchSceneView::Phase;
using Variable = CommentaryVariableType;

namespace {

constexpr float BgmFadeWait = 1;
// Missing in release builds.
constexpr const char* debugMenu = "UI/Debug/Prefabs/MatchDebugMenu";
constexpr const char* tutorialSkipMenu = "UI/Debug/Prefabs/MatchTutorialSkip";

SoundResourceID JingleOf(ResultType result) {
    switch (result) {
        case ResultType::Win:
            return SoundResourceID::OXU_jingle_01;
        case ResultType::Lose:
            return SoundResourceID::OXU_jingle_02;
        case ResultType::Draw:
            break;
    }
    return SoundResourceID::OXU_jingle_03;
}

}  // namespace

// Plays the match from the line-ups to the result screen, and then leaves the match screen.
engine::Routine MatchSceneController::MainLoop() {
    if (requestedMatch->IsTutorial) AddDebugTutorialSkip();
    firstHalf = highlightBuilder.CreateHighlightDataList(turns.first);
    secondHalf = highlightBuilder.CreateHighlightDataList(turns.second);
    if (!IsSkipMode) {
        const bool isDebug = requestedMatch->IsHithlightDebugMode || requestedMatch->Type == TeamType::None;
        playback = StartRoutine(isDebug ? HighlightDebugLoop() : PlayMatch());
        co_await engine::WhenEnded(playback);  // wait until the match ends or the player skips it
    }
    co_await PlayFinish();

    if (requestedMatch->IsTutorial) {
        LeaveTutorialMatch();
        co_return;
    }
    co_await PlayResult();
    SceneDestination();
}

void MatchSceneController::LeaveTutorialMatch() {
    MatchState = State::None;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Tutorial);
}

// Shows developers the button that leaves the tutorial match.
void MatchSceneController::AddDebugTutorialSkip() {
    if (!engine::Prefab::Exists(tutorialSkipMenu)) return;
    const auto menu = engine::Instantiate(tutorialSkipMenu, Object());
    menu->GetInChildren<engine::Button>()->OnClick.Add(
        {this, &MatchSceneController::OnClickDebugTutorialSkip});
}

void MatchSceneController::OnClickDebugTutorialSkip() {
    const bool isPaused = engine::Time::Scale() <= 0;  // an explanation is open
    if (requestedMatch->IsTutorial && !isPaused) LeaveTutorialMatch();
}

// Skips to the final whistle. Does nothing before the first scene is visible. At the half-time whistle, only
// skips to the half-time panel, after which the match ends.
void MatchSceneController::SkipRun() {
    if (!playback.IsRunning() || !isReadyToShow) return;
    Debug::Log("スキップ処理");
    IsSkipMode = true;
    if (MatchState != State::HalfTime) playback.Stop();
    ScenePlayer->Stop();
}

// Plays both halves and the half-time break.
engine::Routine MatchSceneController::PlayMatch() {
    MatchState = State::Preparation;
    std::vector<Highlight> allHighlights;
    for (OtherHighlight type : {OtherHighlight::StadiumView, OtherHighlight::Starting,
                                OtherHighlight::FirstFinish, OtherHighlight::Half})
        allHighlights.push_back(highlightBuilder.GetOtherHighlightData(type));
    allHighlights.insert(allHighlights.end(), firstHalf.begin(), firstHalf.end());
    allHighlights.insert(allHighlights.end(), secondHalf.begin(), secondHalf.end());
    co_await LoadScenes(allHighlights);

    MatchState = State::Starting;
    View->StartingMenuInitialze(match.MyClub.Over, match.VsClub.Over);
    co_await PlayOtherHighlight(OtherHighlight::StadiumView);
    co_await ScenePlayer->CreateScenePrefab(highlightBuilder.GetOtherHighlightData(OtherHighlight::Starting));
    co_await CreateFirstScenes(firstHalf);
    View->Show(Phase::Playing);
    co_await PlayOtherHighlight(OtherHighlight::Starting);
    co_await PlayHalf(firstHalf);

    co_await PlayHalfTime();
    co_await CreateFirstScenes(secondHalf);
    if (IsSkipMode) co_return;
    View->Show(Phase::Playing);
    co_await PlayHalf(secondHalf);
}

// Loads the files of all scenes in the highlights.
engine::Routine MatchSceneController::LoadScenes(std::vector<Highlight> highlights) {
    std::vector<std::string> files;
    for (const auto& highlight : highlights)
        for (const std::string& scene : highlight->GetSceneList())
            files.push_back(ScenePlayer->FileOf(scene, highlight));
    co_await ScenePlayer->SceneLoad(Utility::GetListExceptDuplication(files));
}

// Creates the first scenes of a half while a panel still covers the pitch, so the player never sees an empty
// pitch.
engine::Routine MatchSceneController::CreateFirstScenes(const std::vector<Highlight>& half) {
    if (!half.empty()) co_await ScenePlayer->CreateScenePrefab(half.front());
}

engine::Routine MatchSceneController::PlayHalf(std::vector<Highlight> highlights) {
    MatchState = State::SceneRunning;
    View->ClearCommentary();
    for (const auto& highlight : highlights) {
        if (highlight->Datas.empty()) continue;
        const MatchTurnData& turn = *highlight->ResponseData;
        MatchManager().SetHighlightData(highlight);
        SetMatchStatus(Status::Playing);
        MatchManager().IsMyTeamAttack = turn.HomeTurn == MatchManager().IsMyTeamHome;
        UpdateTime(turn);
        co_await Play(highlight);
    }
}

engine::Routine MatchSceneController::PlayHalfTime() {
    MatchState = State::HalfTime;
    SetMatchStatus(Status::Half);
    // The first half ends in minute 45, or later if the last turn was in stoppage time.
    constexpr int turnsPerHalf = static_cast<int>(MatchClock::TrunMaxfloat) / 2;
    const auto whistle = clock.Advance(turnsPerHalf, 0);
    View->UpdateTimeText(whistle.minute, whistle.stoppageMinutes);

    const auto& halves = match.MatchData->half_game_results;
    if (!halves.empty()) {
        SetScore(*halves[0]);
        View->HalfTimeUpdate(*halves[0]);
    }

    co_await PlayOtherHighlight(OtherHighlight::FirstFinish);
    View->Show(Phase::HalfTime);
    SoundManager::Instance()->PlaySound(SoundResourceID::OXU_inGameSE_09);
    co_await PlayOtherHighlight(OtherHighlight::Half);
    clock.BeginSecondHalf();
    View->UpdateTimeText(MatchClock::HalfTime, 0);
}

// Plays the scene after the final whistle and shows the final score, even if the player skipped the match.
engine::Routine MatchSceneController::PlayFinish() {
    MatchState = State::FinishScene;
    MatchManager().IsMyTeamAttack = true;
    SetMatchStatus(Status::Finish);
    ScenePlayer->DestroyScenePrefab();
    if (IsSkipMode) {
        ScenePlayer->SkipHighlights(firstHalf);
        ScenePlayer->SkipHighlights(secondHalf);
    }

    const auto& halves = match.MatchData->half_game_results;
    if (!halves.empty()) SetScore(*halves.back());
    Result = match.Result.value_or(ResultOfScore());
    View->FinishUpdate(Result);

    const Highlight finish = highlightBuilder.GetOtherHighlightData(OtherHighlight::Finish, Result);
    co_await LoadScenes({finish});
    SoundManager::Instance()->PlaySound(JingleOf(Result));
    View->IntervalFadeIn();
    View->Show(Phase::Finish);
    co_await Play(finish);
}

// Shows the result screen until the player leaves it.
engine::Routine MatchSceneController::PlayResult() {
    // Create the scene behind the result while the final score still covers the pitch. Otherwise, the last
    // shot of the previous scene would appear behind the result for a moment.
    const Highlight stadium = highlightBuilder.GetOtherHighlightData(OtherHighlight::Result);
    co_await ScenePlayer->CreateScenePrefab(stadium);

    engine::Action<> playResultMusic(this, [this] {
        if (MatchState != State::SceneFinish) SoundManager::Instance()->PlayBgm(SoundResourceID::OXU_bgm_04);
    });
    SoundManager::Instance()->StopBgm(BgmFadeWait, playResultMusic);
    View->Show(Phase::None);
    ResultController->Initialze(match.MatchData, Result, *View);
    MatchState = State::ResultLoop;
    StartRoutine(Play(stadium));
    co_await engine::Until([this] { return ResultController->IsNextButton; });
}

engine::Routine MatchSceneController::PlayOtherHighlight(OtherHighlight type) {
    return Play(highlightBuilder.GetOtherHighlightData(type));
}

// Plays a highlight and waits until its last scene has ended.
engine::Routine MatchSceneController::Play(Highlight highlight) {
    MatchManager().SetHighlightData(highlight);
    co_await ScenePlayer->CreateScenePrefab(highlight);
    ScenePlayer->RunScene();
    isReadyToShow = true;
    co_await engine::Until(
        [this] { return ScenePlayer->State != MatchScenePlaybackController::RunState::Running; });
}

void MatchSceneController::SetMatchStatus(Status status) { MatchManager().Status = status; }

// Advances the match clock to a turn. Each turn starts with a random delay.
void MatchSceneController::UpdateTime(const MatchTurnData& turn) {
    const int minDelay = ConfigDatabase::GetConfigKeyInt("MATCH_TIME_RANGE_MIN");
    const int maxDelay = ConfigDatabase::GetConfigKeyInt("MATCH_TIME_RANGE_MAX");
    const int delay = minDelay + Utility::RandomBelow(std::max(maxDelay - minDelay, 1));
    const auto moment = clock.Advance(turn.TurnNum, delay);

    const int remainingMinutes = static_cast<int>(MatchClock::TimeMax) - moment.minute;
    View->UpdateTimeText(moment.minute, moment.stoppageMinutes);
    View->SetCommentaryVariable(Variable::ElapsedTime, std::to_string(moment.minute));
    View->SetCommentaryVariable(Variable::RemainingTime, std::to_string(remainingMinutes));
}

// Updates the score, and the names of the winner and the loser for the commentary. In a draw, both
// variables contain the names of both clubs.
void MatchSceneController::SetScore(const MatchApiReceiveData::UserHalfGameResult& result) {
    const int homeScore = result.home_team_score;
    const int awayScore = result.away_team_score;
    MatchManager().HomeScore = homeScore;
    MatchManager().AwayScore = awayScore;
    View->UpdateScore();

    const std::string bothNames = TextOf("COMMON_PAGE", View->HomeName(), View->AwayName());
    std::string winner = bothNames, loser = bothNames;
    if (homeScore > awayScore) {
        winner = View->HomeName();
        loser = View->AwayName();
    } else if (homeScore < awayScore) {
        winner = View->AwayName();
        loser = View->HomeName();
    }
    View->SetCommentaryVariable(Variable::WinClubName, winner);
    View->SetCommentaryVariable(Variable::LossClubName, loser);
}

ResultType MatchSceneController::ResultOfScore() const {
    const int myScore = MatchManager().MyTeamScore();
    const int opponentScore = MatchManager().OpponentScore();
    if (myScore == opponentScore) return ResultType::Draw;
    return myScore > opponentScore ? ResultType::Win : ResultType::Lose;
}

// Leaves the match screen. Returns to the screen that started the match, if possible. Otherwise, opens the
// result screen after a challenge match, or the home screen after any other match.
void MatchSceneController::SceneDestination() {
    MatchState = State::SceneFinish;
    ScenePlayer->DestroyScenePrefab();
    const auto& challengeResult = match.ChallengeDeliveryData;
    if (challengeResult) {
        challengeResult->HomeScore = MatchManager().HomeScore;
        challengeResult->AwayScore = MatchManager().AwayScore;
        challengeResult->Result = Result;
    }

    using enum GameSceneName;
    auto scenes = GameSceneManager::Instance();
    const GameSceneName previous = scenes->UpperSceneName();
    const bool canReturn = previous == Challenge || previous == Championship ||
                           previous == ChampionshipFixtures || previous == Events || previous == Friends;
    if (canReturn)
        scenes->ChangeScene(previous);
    else if (challengeResult)
        scenes->ChangeScene(ChallengeResult, challengeResult);
    else
        scenes->ChangeScene(Home);
}

// Developer mode: plays the highlights requested by DebugPlay until the match is skipped.
engine::Routine MatchSceneController::HighlightDebugLoop() {
    MatchState = State::HighlightDebugMode;
    View->Show(Phase::Playing);
    SetMatchStatus(Status::Playing);
    MatchManager().IsMyTeamAttack = MatchManager().IsMyTeamHome;
    isReadyToShow = true;
    if (engine::Prefab::Exists(debugMenu)) engine::Instantiate(debugMenu, Object());

    while (true) {
        co_await engine::Until([this] { return bool(debugHighlight); });
        const Highlight currentHighlight = debugHighlight;
        co_await Play(currentHighlight);
        if (debugHighlight != currentHighlight) continue;  // another highlight has been requested
        debugHighlight = NextDebugHighlight(*currentHighlight->ResponseData);
        if (!debugHighlight) View->IntervalFadeIn();  // fade in again after the last highlight
    }
}

// Returns the highlight that follows automatically in the master table, or null if there is none.
MatchSceneController::Highlight MatchSceneController::NextDebugHighlight(const MatchTurnData& currentTurn) {
    if (DebugHighlightType != PlayType::NormalAll) return nullptr;
    const auto rows = MatchHighlightDatabase::GetAll();
    auto row = std::ranges::find(rows, currentTurn.HighlightID, &MatchHighlightMaster::Id);
    if (row != rows.end()) ++row;
    return row != rows.end() ? MakeDebugHighlight(row->Id) : nullptr;
}

// Creates a highlight for developer mode. The footballers in it are arbitrary, except for the performer of a
// special skill.
MatchSceneController::Highlight MatchSceneController::MakeDebugHighlight(int highlightID, int attackerSkillID,
                                                                         int defenderSkillID,
                                                                         int specialSkillID) {
    auto turn = std::make_shared<MatchTurnData>();
    if (specialSkillID >= 1) {
        UserGameSpecialPhase phase;
        phase.is_home = MatchTurnConversion::IsHomeFlag;
        phase.is_home_team_performed = 1;
        phase.skill_id = specialSkillID;
        phase.special_skill_id = specialSkillID;
        *turn = MatchTurnConversion(*match.MatchData).ResponseSpecialSceneDataConvert(phase);
    } else {
        turn->OffenseSkillID = attackerSkillID;
        turn->DefenseSkillID = defenderSkillID;
        constexpr bool isNormalSkill = true;
        MatchTurnConversion::SetUpSkill(*turn, isNormalSkill);
    }
    turn->TurnNum = 1;
    turn->HighlightID = highlightID;
    return highlightBuilder.GetHighlghtSceneData(turn);
}

void MatchSceneController::DebugPlay(int highlightID, PlayType type, int attackerSkillID, int defenderSkillID,
                                     int specialSkillID) {
    // An unknown ID selects the first highlight.
    const auto rows = MatchHighlightDatabase::GetAll();
    if (rows.empty()) return;
    if (!MatchHighlightDatabase::TryGet(highlightID)) highlightID = rows.front().Id;

    debugHighlight = MakeDebugHighlight(highlightID, attackerSkillID, defenderSkillID, specialSkillID);
    DebugHighlightType = type;
    ScenePlayer->Stop();
    MatchManager().SkillFinishPlay();
    MatchManager().ParameterFinishPlay();
}

}  // namespace game
