#pragma once
#include "game/masterdata/match/StadiumDatabase.h"
#include "game/match/hud/MatchResultController.h"
#include "game/match/hud/MatchSceneView.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "game/match/session/MatchClock.h"
#include "game/match/session/MatchHighlightChoice.h"
#include "game/match/session/MatchKits.h"
#include "game/match/session/MatchPreparation.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// A match from its line-ups to its result. The server has decided it before it begins: this screen plays it
// back, moment after moment, until the player has seen enough or skips to the end, and then leads back to
// where he came from.
class MatchSceneController : public SceneBase {
public:
    // What is going on.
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
    void SkipRun();  // to the end of the match, at any moment

    // For developers, in the mode of theirs: plays one highlight, with skills, or all from there on.
    enum class PlayType { OncePlay, NormalAll };
    void DebugPlay(int highlightID, PlayType type, int attackerSkillID, int defenderSkillID,
                   int specialSkillID);
    static inline bool DebugButtonEnabled = true;  // of the picture's quality

    void OnDestroyed() override;

private:
    using Highlight = MatchHighlightChoice::Highlight;
    using Other = MatchHighlightChoice::OtherHighlighType;

    // Before it is seen.
    engine::Routine SetUpStage();
    void SetUpTeams();
    void CreateTurns();
    engine::Routine WaitForStage();
    void DressStadium();
    engine::Routine HangEmblem(engine::Ptr<EmblemView> club, int emblemID, StadiumParts::Renderers cloths);
    engine::Routine ShowAdvertisement(std::string name, StadiumParts::Renderers boards);
    engine::Routine Reveal();

    // The match, in its order.
    engine::Routine MainLoop();
    engine::Routine PlayMatch();
    engine::Routine PlayHalf(std::vector<Highlight> highlights);
    engine::Routine PlayHalfTime();
    engine::Routine MakeFirst(const std::vector<Highlight>& half);
    engine::Routine PlayFinish();
    engine::Routine PlayResult();
    engine::Routine Play(Highlight highlight);
    engine::Routine PlayOther(Other type);
    void SetMatchStatus(MatchScenePlaybackManager::MatchStatus status);
    void UpdateTime(const MatchTurnData& turn);
    void SetScore(const MatchApiReceiveData::UserHalfGameResult& result);
    ResultType ResultOfScore() const;
    void SceneDestination();
    engine::Routine HighlightDebugLoop();
    Highlight MakeDebugHighlight(int highlightID, int attackerSkillID = 0, int defenderSkillID = 0,
                                 int specialSkillID = 0);

    engine::Ptr<MatchScenePlaybackController> ScenePlayer;
    engine::Ptr<MatchSceneView> View;
    engine::Ptr<MatchResultController> ResultController;

    std::shared_ptr<MatchDeliveryData> delivery;
    StadiumMaster stadium;
    MatchPreparation match;
    MatchKits kits;
    MatchTurnConversion::Halves turns;
    MatchHighlightChoice choice;
    MatchClock clock;
    ResultType Result = ResultType::Win;
    bool IsSkipMode = false;
    bool isReadyToShow = false;  // the first picture stands
    engine::RoutineHandle playing;

    Highlight debugHighlight;  // asked for
    PlayType DebugHighlightType = PlayType::OncePlay;

    BOOST_DESCRIBE_NESTED_ENUM(State, None, Starting, Preparation, SceneRunning, HalfTime, FinishScene,
                               ResultLoop, SceneFinish, HighlightDebugMode)
    BOOST_DESCRIBE_CLASS(MatchSceneController, (SceneBase), (SkipRun), (),
                         (ScenePlayer, View, ResultController))
};

}  // namespace game
