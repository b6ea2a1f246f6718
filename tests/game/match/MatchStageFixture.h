/*
 * Loads the match scene, fills the line-ups of both clubs with numbered footballers and drives the
 * playback controller frame by frame. A test that plays scenes calls SetUpStage first, then
 * StartHighlight, which creates the scenes and starts them, and then lets time pass with Run or
 * PlayToTheEnd. All of this goes through the shared manager and its player, so several highlights
 * in one test continue the same match. The remaining helpers read from the manager which
 * footballers are visible and where they and the ball are.
 */
#pragma once
#include <set>

#include "engine/core/Time.h"
#include "engine/draw/Environment.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "game/match/tracks/MatchBallManager.h"
#include "game/match/tracks/MatchFootballerController.h"
#include "tests/game/core/GameFixture.h"

// Base class of tests that play match scenes. The footballers of the player's club have the match IDs 1 to
// 18, those of the opponent 101 to 118. The goalkeepers are 11 and 111.
class MatchStageFixture : public GameFixture {
protected:
    using Player = game::MatchScenePlaybackController;
    using HighlightScene = game::MatchSceneData::HighlightSceneData;

    MatchStageFixture() {
        files["Scenes/Match"] = R"([{ "use": "Match/Stage" }])";
        engine::World::LoadScene("Match");

        manager = game::MatchScenePlaybackManager::Instance();
        player = manager->ScenePlaybackController;

        FillLineUp(manager->MyTeamStartingMemberDatas, 1, true);
        FillLineUp(manager->MyTeamBenchMemberDatas, 12, true);
        FillLineUp(manager->VsTeamStartingMemberDatas, 101, false);
        FillLineUp(manager->VsTeamBenchMemberDatas, 112, false);
    }
    // The environment is global. Resetting it keeps the settings of this stage out of the next
    // test.
    ~MatchStageFixture() override { engine::Environment::Current() = {}; }

    template <class Members>
    void FillLineUp(Members& members, int firstID, bool isMine) {
        for (std::size_t i = 0; i < members.size(); ++i) {
            const int id = firstID + static_cast<int>(i);
            auto footballer = std::make_shared<game::MatchApiReceiveData::MatchFootballer>();
            footballer->id = id;
            footballer->footballer_id = id;
            members[i] = game::MatchFootballerInfo(footballer, 0, 1);
            members[i]->IsMyTeam = isMine;
            // The remainder ignores the club: 11 and 111 are the goalkeepers in the starting
            // line-ups, 12 and 112 the first footballers on the benches.
            members[i]->IsGoalKeeper = id % 100 == 11 || id % 100 == 12;
        }
    }

    void SetUpStage() {
        player->StartRoutine(player->StadiumInitialize());
        player->StartRoutine(player->BallInitialize());
        player->StartRoutine(player->Initialize());
        player->StartRoutine(player->EffectInitialize({}, false));
        // The routines need frames to finish. After 300 frames the loop gives up, so a stage that
        // never becomes ready doesn't hang the test.
        for (setUpFrames = 0; !player->IsReady() && setUpFrames < 300; ++setUpFrames) Run(1);
    }

    void StartHighlight(std::vector<HighlightScene> scenes, bool isMyTeamAttack = true,
                        std::shared_ptr<game::MatchTurnData> turn = nullptr) {
        manager->IsMyTeamAttack = isMyTeamAttack;

        auto highlight = std::make_shared<game::MatchSceneData::HighlightSetData>();
        highlight->Datas = std::move(scenes);
        highlight->ResponseData = std::move(turn);
        manager->SetHighlightData(highlight);

        // RunScene needs the scenes that this routine creates, so it must not be called before the
        // routine has finished.
        auto creation = player->StartRoutine(player->CreateScenePrefab(highlight));
        while (creation.IsRunning()) Run(1);
        player->RunScene();
    }
    // Returns how long the scenes took, in seconds. Gives up after a minute.
    float PlayToTheEnd() {
        const double start = engine::Time::Now();
        while (player->State == Player::RunState::Running && engine::Time::Now() < start + 60) Run(1);
        return static_cast<float>(engine::Time::Now() - start);
    }
    // A multiset keeps duplicates, so a footballer who is shown by two models counts twice and a
    // test can notice it.
    std::multiset<int> VisibleMatchIDs() const {
        std::multiset<int> ids;
        for (const auto& footballer : manager->FootballerControllers)
            if (footballer->IsModelVisible()) ids.insert(footballer->Info.MatchID());
        return ids;
    }
    glm::vec3 PositionOf(int id) const { return manager->GetFootballerDataByID(id)->transform().Position(); }
    glm::vec3 Ball() const { return manager->BallController->transform().Position(); }

    engine::Ptr<game::MatchScenePlaybackManager> manager;
    engine::Ptr<Player> player;
    int setUpFrames = 0;  // number of frames that SetUpStage took
};
