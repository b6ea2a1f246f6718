#include "game/match/session/MatchHighlightBuilder.h"

#include <algorithm>

#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/masterdata/match/MatchSceneDatabase.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

namespace {

using Variable = CommentaryVariableType;
using Ids = std::vector<int>;

// Scene IDs for fouls, cards, injuries and substitutions. `distantChangeScene` shows a substitution from
// farther away.
constexpr int foulScenes[] = {11, 132, 133}, yellowCardScene = 12, redCardScene = 13, injuryScene = 14;
constexpr int changeScene = 15, distantChangeScene = 21;
// Scenes with special commentary for the substitution of an injured footballer. If the server's tables lack
// them, the normal substitution scenes are shown.
constexpr int injuredChangeScene = 121, distantInjuredChangeScene = 122;
constexpr int celebrationScenes[] = {137, 138};
// IDs of the highlights for substitutions and changes of tactics. The scenes of such a highlight are
// variants: each substitution or change shows only one of them.
constexpr int changeHighlight = 15, opponentChangeHighlight = 16, tacticsHighlight = 17;
constexpr int centreGrid = 33;

void SetName(MatchTurnData& turn, Variable variable, int footballerID) {
    turn.CommentaryTurnData.SetVariable(variable, MatchManager().GetFootballerNameByID(footballerID));
}

void AddIfValid(Ids& ids, int id) {
    if (id >= 1) ids.push_back(id);
}

// Adds the footballers in the background of a scene to `ids`. Skips goalkeepers, duplicates and unknown IDs.
void AddBackground(const Ids& backgroundIDs, Ids& ids) {
    for (int id : backgroundIDs) {
        const auto* footballer = MatchManager().FindFootballer(id);
        if (footballer && !footballer->IsGoalKeeper && std::find(ids.begin(), ids.end(), id) == ids.end())
            ids.push_back(id);
    }
}

}  // namespace

std::vector<MatchHighlightBuilder::Slot> MatchHighlightBuilder::SlotsOf(const MatchHighlightMaster& row) {
    return {{row.SceneId1, row.SceneGrid1},      {row.SceneId2, row.SceneGrid2},
            {row.SceneId3, row.SceneGrid3},      {row.SceneId4, row.SceneGrid4},
            {row.SceneId5, row.SceneGrid5},      {row.SceneIdShoot, row.SceneGridShoot},
            {row.SceneIdGoal, row.SceneGridGoal}};
}

MatchHighlightBuilder::Scene MatchHighlightBuilder::SceneOf(int sceneID, int gridID) {
    auto row = MatchSceneDatabase::Get(sceneID);
    Scene scene;
    scene.SceneName = row.FileName;
    scene.SceneID = row.Id;
    scene.GridID = gridID;
    return scene;
}

std::vector<MatchHighlightBuilder::Highlight> MatchHighlightBuilder::CreateHighlightDataList(
    const MatchTurnConversion::Turns& turns) {
    std::vector<Highlight> highlights;
    for (const auto& turn : turns) {
        highlights.push_back(GetHighlghtSceneData(turn));
        SetCommentaryCounts(*turn);
    }
    return highlights;
}

void MatchHighlightBuilder::SetCommentaryCounts(MatchTurnData& turn) const {
    auto& commentary = turn.CommentaryTurnData;
    commentary.SetVariable(Variable::HomeRemainChangeCount, std::to_string(Home.RemainChangeCount));
    commentary.SetVariable(Variable::AwayRemainChangeCount, std::to_string(Away.RemainChangeCount));
    commentary.SetVariable(Variable::HomeFieldFootballerCount, std::to_string(Home.FieldFootballerCount));
    commentary.SetVariable(Variable::AwayFieldFootballerCount, std::to_string(Away.FieldFootballerCount));
}

MatchHighlightBuilder::Highlight MatchHighlightBuilder::GetHighlghtSceneData(
    const std::shared_ptr<MatchTurnData>& turn) {
    auto highlight = std::make_shared<MatchSceneData::HighlightSetData>();
    highlight->ResponseData = turn;
    auto& scenes = highlight->Datas;
    if (turn->IsSpecialorCombinationTurn()) {
        AddSpecialScene(*turn, scenes);
    } else if (turn->IsAccidentTurn) {
        AddAccidentScenes(*turn, scenes);
    } else {
        if (turn->HighlightID != 0) AddKeyScenes(*turn, scenes);
        if (turn->ActionTurnData) AddActionScenes(*turn, scenes);
    }
    return highlight;
}

void MatchHighlightBuilder::AddSpecialScene(MatchTurnData& turn, std::vector<Scene>& scenes) const {
    Scene scene = SceneOf(turn.SpecialSkillID, centreGrid);
    scene.IsKeyScene = scene.IsShootScene = true;
    for (int performer : {turn.OffenseFootballerID, turn.DefenseFootballerID}) {
        if (performer < 1) continue;
        SetName(turn, Variable::SpecialSkillName, performer);
        SetName(turn, Variable::ShootedFootballer, performer);
    }
    AddIfValid(scene.OffenseFootballerIDs, turn.OffenseFootballerID);
    AddIfValid(scene.DefenseFootballerIDs, turn.DefenseFootballerID);
    for (int id : turn.OffenseMobFootballerIDs) scene.OffenseFootballerIDs.push_back(id);
    for (int id : turn.DefenseMobFootballerIDs) scene.DefenseFootballerIDs.push_back(id);
    scenes.push_back(scene);
    AddGoalPerformance(turn.ShootResult, turn.OffenseFootballerID, scenes);
}

// Adds a scene's main footballer to `ids`. Returns false if his ID is 0; the scene must then be skipped.
// `slot` is the scene's index in the highlight.
bool MatchHighlightBuilder::AddMainFootballer(const Ids& mainFootballerIDs, std::size_t slot, Ids& ids) {
    if (slot >= mainFootballerIDs.size()) return true;
    if (mainFootballerIDs[slot] == 0) return false;
    ids.push_back(mainFootballerIDs[slot]);
    return true;
}

void MatchHighlightBuilder::AddKeyScenes(MatchTurnData& turn, std::vector<Scene>& scenes) const {
    auto row = MatchHighlightDatabase::Get(turn.HighlightID);
    bool hasShotDuel = false;  // true once one of the scenes shows the shooter's duel
    int shooter = 0;
    auto slots = SlotsOf(row);
    for (std::size_t i = 0; i < slots.size(); ++i) {
        if (slots[i].sceneID == 0) continue;
        Scene scene = SceneOf(slots[i].sceneID, slots[i].gridID);
        scene.IsCommentaryScene = true;
        scene.IsKeyScene = row.KeyScene == static_cast<int>(i) + 1;
        if (scene.IsKeyScene) {
            SetName(turn, Variable::OffenseKeyFootballer, turn.OffenseFootballerID);
            SetName(turn, Variable::DefenseKeyFootballer, turn.DefenseFootballerID);
        }
        if (i >= ShootSlot) {
            scene.IsShootScene = true;
            scene.IsGoalScene = i == GoalSlot;
            scene.OffenseFootballerIDs.push_back(shooter = turn.ShooterFootballerID);
            SetName(turn, Variable::ShootedFootballer, shooter);
            if (turn.ShooterActionType != HighlightActionType::None && !hasShotDuel)
                scene.IsParameterScene = hasShotDuel = true;
        } else if (scene.IsKeyScene) {
            if (turn.IsFinalizeTurn) scene.OffenseFootballerIDs.push_back(turn.ShooterFootballerID);
            scene.OffenseFootballerIDs.push_back(turn.OffenseFootballerID);
            scene.DefenseFootballerIDs.push_back(turn.DefenseFootballerID);
        }
        if (!AddMainFootballer(turn.OffenseMainFootballerIDs, i, scene.OffenseFootballerIDs) ||
            !AddMainFootballer(turn.DefenseMainFootballerIDs, i, scene.DefenseFootballerIDs))
            continue;
        AddBackground(turn.OffenseMobFootballerIDs, scene.OffenseFootballerIDs);
        AddBackground(turn.DefenseMobFootballerIDs, scene.DefenseFootballerIDs);
        for (Ids* ids : {&scene.OffenseFootballerIDs, &scene.DefenseFootballerIDs}) {
            *ids = Utility::GetListExceptDuplication(*ids);
            std::erase(*ids, 0);
        }
        scenes.push_back(scene);
    }
    AddGoalPerformance(turn.ShootResult, shooter, scenes);
}

void MatchHighlightBuilder::AddAccidentScenes(MatchTurnData& turn, std::vector<Scene>& scenes) {
    const auto& foul = *turn.AccidentData;
    if (foul.is_injured >= 1) injuredFootballerIDs.insert(foul.injured_footballer_id);
    for (const Slot& slot : SlotsOf(MatchHighlightDatabase::Get(turn.HighlightID))) {
        if (slot.sceneID == 0) continue;
        Scene scene = SceneOf(slot.sceneID, slot.gridID);
        scene.IsShootScene = true;
        scene.IsKeeperChangeEnabled = foul.changed_in_keeper_id >= 1;
        scene.OffenseFootballerIDs.push_back(foul.shooter_id);
        bool isFoul =
            std::find(std::begin(foulScenes), std::end(foulScenes), slot.sceneID) != std::end(foulScenes);
        bool isCard = slot.sceneID == yellowCardScene || slot.sceneID == redCardScene;
        if (isCard) scene.IsTurnMirror = false;
        if ((isFoul || isCard) && foul.foul_footballer_id >= 1) {
            scene.DefenseFootballerIDs.push_back(foul.foul_footballer_id);
            SetName(turn, isCard ? Variable::CardedFootballer : Variable::FouledFootballer,
                    foul.foul_footballer_id);
        }
        if (isFoul || isCard || slot.sceneID == injuryScene) {
            AddIfValid(scene.OffenseFootballerIDs, foul.injured_footballer_id);
            if (!isCard && foul.is_injured >= 1)
                SetName(turn, Variable::InjuredFootballer, foul.injured_footballer_id);
        }
        scenes.push_back(scene);
    }
    if (foul.freekick_highlight_id != 0) AddFreekickScenes(turn, scenes);
}

// Adds the scenes after a foul: sending-off, substitution of the goalkeeper, free kick or penalty, and goal
// celebration. `turn.HomeTurn` is true if the home side was fouled.
void MatchHighlightBuilder::AddFreekickScenes(MatchTurnData& turn, std::vector<Scene>& scenes) {
    const auto& foul = *turn.AccidentData;
    Side& foulingSide = turn.HomeTurn ? Away : Home;
    const bool isKeeperChange = foul.changed_in_keeper_id >= 1;
    if (foul.is_workout >= 1) {
        if (foul.foul_footballer_id >= 1) {
            Scene scene = SceneOf(MatchSceneData::SendingOffScene, centreGrid);
            scene.IsChangeTeam = true;
            scene.IsKeeperChangeEnabled = isKeeperChange;
            scene.OffenseFootballerIDs = {foul.foul_footballer_id};
            SetName(turn, Variable::FouledFootballer, foul.foul_footballer_id);
            SetName(turn, Variable::CardedFootballer, foul.foul_footballer_id);
            scenes.push_back(scene);
        }
        --foulingSide.FieldFootballerCount;
    }
    if (foul.changed_out_footballer_id >= 1) {
        SetName(turn, Variable::ChangeOutFootballer, foul.changed_out_footballer_id);
        if (isKeeperChange) {
            Scene scene =
                SceneOf(distantChangeScene, MatchHighlightDatabase::Get(opponentChangeHighlight).SceneGrid1);
            scene.OffenseFootballerIDs = {foul.changed_out_footballer_id, foul.changed_in_keeper_id};
            scene.InFootballerId = foul.changed_in_keeper_id;
            scene.OutFootballerId = foul.changed_out_footballer_id;
            scene.IsChangeTeam = scene.IsKeeperChangeEnabled = true;
            SetName(turn, Variable::ChangeInFootballer, foul.changed_in_keeper_id);
            scenes.push_back(scene);
            --foulingSide.RemainChangeCount;
        }
    }
    int shooter = 0;
    for (const Slot& slot : SlotsOf(MatchHighlightDatabase::Get(foul.freekick_highlight_id))) {
        if (slot.sceneID == 0) continue;
        Scene scene = SceneOf(slot.sceneID, slot.gridID);
        scene.IsShootScene = scene.IsCommentaryScene = true;
        scene.OffenseFootballerIDs = {shooter = foul.shooter_id};
        scene.WorkOutPkKeeperFootballerID = std::max(foul.changed_in_keeper_id, 0);
        SetName(turn, Variable::ShootedFootballer, shooter);
        scenes.push_back(scene);
    }
    AddGoalPerformance(turn.ShootResult, shooter, scenes);
}

// Adds the celebration of a goal. Some footballers have their own celebration, whose scene ID equals their
// card ID.
void MatchHighlightBuilder::AddGoalPerformance(HighlightShootResultType result, int footballerID,
                                               std::vector<Scene>& scenes) const {
    if (result != HighlightShootResultType::Success || footballerID < 1) return;
    int sceneID = celebrationScenes[IsTutorial || Utility::RandomByPercent(50) ? 0 : 1];
    if (const auto* footballer = MatchManager().FindFootballer(footballerID))
        if (auto celebration = MatchSceneDatabase::TryGet(footballer->ID);
            celebration && !celebration->FileName.empty())
            sceneID = celebration->Id;
    Scene performance = SceneOf(sceneID, centreGrid);
    performance.OffenseFootballerIDs = {footballerID};
    scenes.push_back(performance);
    scenes.push_back(SceneOf(MatchSceneData::PointViewScene, centreGrid));
}

// Returns the next variant of a scene, so repeated events look different. All variants have the commentary of
// the scene `sceneID`.
MatchHighlightBuilder::Scene MatchHighlightBuilder::NextVariant(const MatchHighlightMaster& row, int sceneID,
                                                                int& variantIndex) {
    auto slots = SlotsOf(row);
    slots[0].sceneID = sceneID;
    Scene scene = SceneOf(sceneID, slots[0].gridID);
    std::erase_if(slots, [](const Slot& slot) { return !MatchSceneDatabase::TryGet(slot.sceneID); });
    if (!slots.empty()) {
        const Slot& next = slots[static_cast<std::size_t>(variantIndex++) % slots.size()];
        scene.SceneName = SceneOf(next.sceneID, next.gridID).SceneName;
        scene.GridID = next.gridID;
    }
    return scene;
}

void MatchHighlightBuilder::AddActionScenes(MatchTurnData& turn, std::vector<Scene>& scenes) {
    const auto& action = *turn.ActionTurnData;
    const bool isHome = action.is_home == MatchTurnConversion::IsHomeFlag;
    auto& commentary = turn.CommentaryTurnData;
    if (action.from_tactic_id >= 1 && action.to_tactic_id >= 1) {
        auto& texts = TextManager::Instance();
        std::string key = "MATCH_TACTICS_" + std::to_string(action.to_tactic_id);
        commentary.SetVariable(isHome ? Variable::HomeStrategy : Variable::AwayStrategy,
                               texts.IsKeyCheck(key) ? texts.GetString(key) : "");
        commentary.SetVariable(Variable::ChangedStrategyClubName, (isHome ? Home : Away).ClubName);
        auto row = MatchHighlightDatabase::Get(tacticsHighlight);
        Scene scene = NextVariant(row, row.SceneId1, nextTacticsVariant);
        scene.FromTacticsId = action.from_tactic_id;
        scene.ToTacticsId = action.to_tactic_id;
        scene.IsHome = isHome;
        scenes.push_back(scene);
    }
    if (action.out_footballer_id >= 1 && action.in_footballer_id >= 1) {
        // Except in the tutorial, the camera is further away from the opponent's substitutions than from
        // those of the player's club.
        const bool isMyClub = isHome == MatchManager().IsMyTeamHome;
        auto row = MatchHighlightDatabase::Get(isMyClub ? changeHighlight : opponentChangeHighlight);
        const bool isNear = isMyClub || IsTutorial;
        const int injuredScene = isNear ? injuredChangeScene : distantInjuredChangeScene;
        const bool hasInjuredScene = injuredFootballerIDs.contains(action.out_footballer_id) &&
                                     MatchSceneDatabase::TryGet(injuredScene);
        const int sceneID = hasInjuredScene ? injuredScene : isNear ? changeScene : distantChangeScene;
        Scene scene = NextVariant(row, sceneID, nextChangeVariant);
        scene.OffenseFootballerIDs = {action.out_footballer_id, action.in_footballer_id};
        scene.InFootballerId = action.in_footballer_id;
        scene.OutFootballerId = action.out_footballer_id;
        SetName(turn, Variable::ChangeInFootballer, action.in_footballer_id);
        SetName(turn, Variable::ChangeOutFootballer, action.out_footballer_id);
        scenes.push_back(scene);
        --(isHome ? Home : Away).RemainChangeCount;
    }
}

MatchHighlightBuilder::Highlight MatchHighlightBuilder::GetOtherHighlightData(OtherHighlighType type,
                                                                              ResultType result) {
    struct OtherScene {
        int sceneID;
        bool isMirrored;
    };
    std::vector<OtherScene> otherScenes;
    switch (type) {
        case OtherHighlighType::None:
            break;
        case OtherHighlighType::StadiumView:
            otherScenes = {{109, false}};
            break;
        case OtherHighlighType::Starting:
            otherScenes = {{111, false}, {114, true}};
            break;
        case OtherHighlighType::FirstFinish:
            otherScenes = {{112, false}};
            break;
        case OtherHighlighType::Half:
            otherScenes = {{110, false}};
            break;
        case OtherHighlighType::Finish:
            otherScenes = {{result == ResultType::Win ? 117 : result == ResultType::Lose ? 116 : 115, true}};
            break;
        case OtherHighlighType::Result:
            otherScenes = {{139, false}};
            break;
    }
    auto highlight = std::make_shared<MatchSceneData::HighlightSetData>();
    for (const OtherScene& otherScene : otherScenes) {
        highlight->Datas.push_back(SceneOf(otherScene.sceneID, 0));
        highlight->Datas.back().IsTurnMirror = otherScene.isMirrored;
    }
    return highlight;
}

}  // namespace game
