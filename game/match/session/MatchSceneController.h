#pragma once
#include <functional>

#include "game/masterdata/match/StadiumDatabase.h"
#include "game/match/hud/MatchResultController.h"
#include "game/match/hud/MatchSceneView.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "game/match/session/MatchClock.h"
#include "game/match/session/MatchHighlightBuilder.h"
#include "game/match/session/MatchPreparation.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The match screen. Plays back a match that the server has already simulated, from the line-ups to the
// result, and then returns to the previous screen. The player can skip to the end.
class MatchSceneController : public SceneBase {
public:
    enum class State {
        None,
        Starting,
        Preparation,
        SceneRunning,
        HalfTime,
        FinishScene,
        ResultLoop,
        SceneFinish,
        HighlightDebugMode
    };
    State MatchState = State::None;

    engine::Routine OnStart() override;
    void SkipRun();  // skips to the end of the match

    enum class PlayType { OncePlay, NormalAll };
    // For developer mode: plays a highlight with the given skills. If `type` is NormalAll, then also
    // plays all later highlights in MatchHighlightDatabase.
    void DebugPlay(int highlightID, PlayType type, int attackerSkillID, int defenderSkillID,
                   int specialSkillID);
    // For developers: leaves the tutorial match.
    void OnClickDebugTutorialSkip();
    static inline bool DebugButtonEnabled = true;  // set by the debug menu; currently has no effect

    void OnDestroyed() override;

private:
    using Highlight = MatchHighlightBuilder::Highlight;
    using OtherHighlight = MatchHighlightBuilder::OtherHighlighType;

    // The steps that prepare the match behind the loading screen.
    int StadiumID() const;
    engine::Routine SetUpStage();
    void SetUpTeams();
    void StoreLineUps() const;
    void CreateTurns();
    engine::Routine WaitForStage();
    engine::Routine WaitFor(std::function<bool()> isReady, const char* name);
    void DecorateStadium();
    engine::Routine ShowEmblem(engine::Ptr<EmblemView> view, int emblemID, StadiumParts::Renderers flags);
    engine::Routine ShowAdvertisement(std::string name, StadiumParts::Renderers boards);
    engine::Routine Reveal();

    // Functions that play back the match
    engine::Routine MainLoop();
    void LeaveTutorialMatch();
    void AddDebugTutorialSkip();
    engine::Routine PlayMatch();
    engine::Routine LoadScenes(std::vector<Highlight> highlights);
    engine::Routine PlayHalf(std::vector<Highlight> highlights);
    engine::Routine PlayHalfTime();
    engine::Routine CreateFirstScenes(const std::vector<Highlight>& half);
    engine::Routine PlayFinish();
    engine::Routine PlayResult();
    engine::Routine Play(Highlight highlight);
    engine::Routine PlayOtherHighlight(OtherHighlight type);
    void SetMatchStatus(MatchScenePlaybackManager::MatchStatus status);
    void UpdateTime(const MatchTurnData& turn);
    void SetScore(const MatchApiReceiveData::UserHalfGameResult& result);
    ResultType ResultOfScore() const;
    void SceneDestination();
    engine::Routine HighlightDebugLoop();
    Highlight MakeDebugHighlight(int highlightID, int attackerSkillID = 0, int defenderSkillID = 0,
                                 int specialSkillID = 0);
    Highlight NextDebugHighlight(const MatchTurnData& currentTurn);

    engine::Ptr<MatchScenePlaybackController> ScenePlayer;
    engine::Ptr<MatchSceneView> View;
    engine::Ptr<MatchResultController> ResultController;

    std::shared_ptr<MatchDeliveryData> requestedMatch;  // what the previous screen asked for
    StadiumMaster stadium;
    MatchPreparation match;
    MatchTurnConversion::Halves turns;
    MatchHighlightBuilder highlightBuilder;
    std::vector<Highlight> firstHalf, secondHalf;
    MatchClock clock;
    ResultType Result = ResultType::Win;
    bool IsSkipMode = false;
    bool isReadyToShow = false;      // the first scene has been created, so the loading screen can be closed
    engine::RoutineHandle playback;  // plays the match until the final whistle or until it is skipped

    Highlight debugHighlight;  // the highlight requested by DebugPlay; null: none
    PlayType DebugHighlightType = PlayType::OncePlay;

    BOOST_DESCRIBE_NESTED_ENUM(State, None, Starting, Preparation, SceneRunning, HalfTime, FinishScene,
                               ResultLoop, SceneFinish, HighlightDebugMode)
    BOOST_DESCRIBE_CLASS(MatchSceneController, (SceneBase), (SkipRun), (),
                         (ScenePlayer, View, ResultController))
};

}  // namespace game
