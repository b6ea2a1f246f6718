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
constexpr int celebrationScenes[] = {137, 138};
// IDs of the highlights for substitutions and changes of tactics. Substitutions only use the grid cell of
// their highlight.
constexpr int changeHighlight = 15, distantChangeHighlight = 16, tacticsHighlight = 17;
constexpr int centreGrid = 33;

void SetCommentaryName(MatchTurnData& turn, Variable variable, int footballerID) {
    turn.CommentaryTurnData.SetVariable(variable, MatchManager().GetFootballerNameByID(footballerID));
}

void AddIfValid(Ids& ids, int id) {
    if (id >= 1) ids.push_back(id);
}

// Returns true if the main footballer of a scene is unknown. `slot` is the scene's index in the highlight.
bool LacksMainFootballer(const Ids& mainFootballerIDs, std::size_t slot) {
    return slot < mainFootballerIDs.size() && mainFootballerIDs[slot] == 0;
}

// Adds the main footballer of a scene and those in the background to `ids`. Skips duplicates, unknown IDs and
// goalkeepers in the background.
void AddFootballers(const Ids& mainFootballerIDs, std::size_t slot, const Ids& backgroundIDs, Ids& ids) {
    if (slot < mainFootballerIDs.size()) ids.push_back(mainFootballerIDs[slot]);
    for (int id : backgroundIDs) {
        const auto* footballer = MatchManager().FindFootballer(id);
        if (footballer && !footballer->IsGoalKeeper) ids.push_back(id);
    }
    ids = Utility::GetListExceptDuplication(ids);
    std::erase(ids, 0);
}

// Adds the footballers in the main duel or the shot to a scene, and to the commentary.
void AddDuelists(MatchTurnData& turn, MatchHighlightBuilder::Scene& scene) {
    if (scene.IsKeyScene) {
        SetCommentaryName(turn, Variable::OffenseKeyFootballer, turn.OffenseFootballerID);
        SetCommentaryName(turn, Variable::DefenseKeyFootballer, turn.DefenseFootballerID);
    }

    if (scene.IsShootScene) {
        scene.OffenseFootballerIDs.push_back(turn.ShooterFootballerID);
        SetCommentaryName(turn, Variable::ShootedFootballer, turn.ShooterFootballerID);
    } else if (scene.IsKeyScene) {
        if (turn.IsFinalizeTurn) scene.OffenseFootballerIDs.push_back(turn.ShooterFootballerID);
        scene.OffenseFootballerIDs.push_back(turn.OffenseFootballerID);
        scene.DefenseFootballerIDs.push_back(turn.DefenseFootballerID);
    }
}

// Returns the ID of the scene with a footballer's own goal celebration. It is the same as his card ID. Most
// footballers have none.
std::optional<int> OwnCelebrationOf(int footballerID) {
    const auto* footballer = MatchManager().FindFootballer(footballerID);
    if (!footballer) return std::nullopt;
    const auto scene = MatchSceneDatabase::TryGet(footballer->ID);
    if (!scene || scene->FileName.empty()) return std::nullopt;
    return scene->Id;
}

// Returns the ID of the scene that follows the final whistle.
int FullTimeSceneOf(ResultType result) {
    switch (result) {
        case ResultType::Win:
            return 117;
        case ResultType::Lose:
            return 116;
        case ResultType::Draw:
            break;
    }
    return 115;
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
        if (turn->ActionTurnData) {
            AddTacticsChange(*turn, scenes);
            AddSubstitution(*turn, scenes);
        }
    }
    return highlight;
}

// Adds the scene of a special skill. The commentary variable SpecialSkillName contains the name of the
// footballer who uses the skill, not the name of the skill.
void MatchHighlightBuilder::AddSpecialScene(MatchTurnData& turn, std::vector<Scene>& scenes) const {
    Scene scene = SceneOf(turn.SpecialSkillID, centreGrid);
    scene.IsKeyScene = true;
    scene.IsShootScene = true;
    for (int performerID : {turn.OffenseFootballerID, turn.DefenseFootballerID}) {
        if (performerID < 1) continue;
        SetCommentaryName(turn, Variable::SpecialSkillName, performerID);
        SetCommentaryName(turn, Variable::ShootedFootballer, performerID);
    }

    AddIfValid(scene.OffenseFootballerIDs, turn.OffenseFootballerID);
    AddIfValid(scene.DefenseFootballerIDs, turn.DefenseFootballerID);
    for (int id : turn.OffenseMobFootballerIDs) scene.OffenseFootballerIDs.push_back(id);
    for (int id : turn.DefenseMobFootballerIDs) scene.DefenseFootballerIDs.push_back(id);
    scenes.push_back(scene);
    AddGoalPerformance(turn.ShootResult, turn.OffenseFootballerID, scenes);
}

// Adds the scenes of a normal turn: the build-up, the duel that decides the turn, and the shot. Skips scenes
// whose main footballer is unknown.
void MatchHighlightBuilder::AddKeyScenes(MatchTurnData& turn, std::vector<Scene>& scenes) const {
    const auto row = MatchHighlightDatabase::Get(turn.HighlightID);
    const auto slots = SlotsOf(row);
    // The shooter's duel is shown in the first scene of the shot.
    const std::size_t firstShotSlot = slots[ShootSlot].sceneID != 0 ? ShootSlot : GoalSlot;
    const bool hasShot = slots[firstShotSlot].sceneID != 0;
    const bool hasShotDuel = turn.ShooterActionType != HighlightActionType::None;

    for (std::size_t i = 0; i < slots.size(); ++i) {
        if (slots[i].sceneID == 0) continue;
        Scene scene = SceneOf(slots[i].sceneID, slots[i].gridID);
        scene.IsCommentaryScene = true;
        scene.IsKeyScene = row.KeyScene == static_cast<int>(i) + 1;
        scene.IsShootScene = i >= ShootSlot;
        scene.IsGoalScene = i == GoalSlot;
        scene.IsParameterScene = hasShotDuel && i == firstShotSlot;
        AddDuelists(turn, scene);

        if (LacksMainFootballer(turn.OffenseMainFootballerIDs, i) ||
            LacksMainFootballer(turn.DefenseMainFootballerIDs, i))
            continue;
        AddFootballers(turn.OffenseMainFootballerIDs, i, turn.OffenseMobFootballerIDs,
                       scene.OffenseFootballerIDs);
        AddFootballers(turn.DefenseMainFootballerIDs, i, turn.DefenseMobFootballerIDs,
                       scene.DefenseFootballerIDs);
        scenes.push_back(scene);
    }
    if (hasShot) AddGoalPerformance(turn.ShootResult, turn.ShooterFootballerID, scenes);
}

// Adds the scenes of a foul or a corner, and everything that follows from a foul: cards, substitutions and
// the free kick.
void MatchHighlightBuilder::AddAccidentScenes(MatchTurnData& turn, std::vector<Scene>& scenes) {
    const auto& foul = *turn.AccidentData;
    for (const Slot& slot : SlotsOf(MatchHighlightDatabase::Get(turn.HighlightID))) {
        if (slot.sceneID == 0) continue;
        Scene scene = SceneOf(slot.sceneID, slot.gridID);
        scene.IsShootScene = true;
        scene.IsKeeperChangeEnabled = foul.changed_in_keeper_id >= 1;
        scene.OffenseFootballerIDs.push_back(foul.shooter_id);
        AddFoulFootballers(turn, slot.sceneID, scene);
        scenes.push_back(scene);
    }
    if (foul.freekick_highlight_id != 0) {
        if (foul.is_workout >= 1) AddSendingOff(turn, scenes);
        if (foul.changed_out_footballer_id >= 1) AddKeeperChange(turn, scenes);
        AddFreekickScenes(turn, scenes);
    }
}

// Adds the footballers who committed and suffered a foul to a scene, and to the commentary. Does nothing if
// the scene shows neither a foul nor a card or an injury.
void MatchHighlightBuilder::AddFoulFootballers(MatchTurnData& turn, int sceneID, Scene& scene) {
    const auto& foul = *turn.AccidentData;
    const bool isFoul =
        std::find(std::begin(foulScenes), std::end(foulScenes), sceneID) != std::end(foulScenes);
    const bool isCard = sceneID == yellowCardScene || sceneID == redCardScene;
    const bool isInjury = sceneID == injuryScene;
    if (!isFoul && !isCard && !isInjury) return;

    if (isCard) scene.IsTurnMirror = false;
    if (!isInjury && foul.foul_footballer_id >= 1) {
        scene.DefenseFootballerIDs.push_back(foul.foul_footballer_id);
        SetCommentaryName(turn, isCard ? Variable::CardedFootballer : Variable::FouledFootballer,
                          foul.foul_footballer_id);
    }
    AddIfValid(scene.OffenseFootballerIDs, foul.injured_footballer_id);
    if (!isCard && foul.is_injured >= 1)
        SetCommentaryName(turn, Variable::InjuredFootballer, foul.injured_footballer_id);
}

// Adds the sending-off of the footballer who committed a foul. `turn.HomeTurn` is true if the home side was
// fouled.
void MatchHighlightBuilder::AddSendingOff(MatchTurnData& turn, std::vector<Scene>& scenes) {
    const auto& foul = *turn.AccidentData;
    --SideOf(!turn.HomeTurn).FieldFootballerCount;
    if (foul.foul_footballer_id < 1) return;

    Scene scene = SceneOf(MatchSceneData::SendingOffScene, centreGrid);
    scene.IsChangeTeam = true;
    scene.IsKeeperChangeEnabled = foul.changed_in_keeper_id >= 1;
    scene.OffenseFootballerIDs = {foul.foul_footballer_id};
    SetCommentaryName(turn, Variable::FouledFootballer, foul.foul_footballer_id);
    SetCommentaryName(turn, Variable::CardedFootballer, foul.foul_footballer_id);
    scenes.push_back(scene);
}

// If the goalkeeper was sent off, adds the substitution of another footballer by the new goalkeeper.
void MatchHighlightBuilder::AddKeeperChange(MatchTurnData& turn, std::vector<Scene>& scenes) {
    const auto& foul = *turn.AccidentData;
    SetCommentaryName(turn, Variable::ChangeOutFootballer, foul.changed_out_footballer_id);
    if (foul.changed_in_keeper_id < 1) return;

    const int gridID = MatchHighlightDatabase::Get(distantChangeHighlight).SceneGrid1;
    Scene scene = SceneOf(distantChangeScene, gridID);
    scene.OffenseFootballerIDs = {foul.changed_out_footballer_id, foul.changed_in_keeper_id};
    scene.InFootballerId = foul.changed_in_keeper_id;
    scene.OutFootballerId = foul.changed_out_footballer_id;
    scene.IsChangeTeam = true;
    scene.IsKeeperChangeEnabled = true;
    SetCommentaryName(turn, Variable::ChangeInFootballer, foul.changed_in_keeper_id);
    scenes.push_back(scene);
    --SideOf(!turn.HomeTurn).RemainChangeCount;
}

// Adds the free kick or penalty after a foul, and the goal celebration.
void MatchHighlightBuilder::AddFreekickScenes(MatchTurnData& turn, std::vector<Scene>& scenes) const {
    const auto& foul = *turn.AccidentData;
    bool hasShot = false;
    for (const Slot& slot : SlotsOf(MatchHighlightDatabase::Get(foul.freekick_highlight_id))) {
        if (slot.sceneID == 0) continue;
        hasShot = true;
        Scene scene = SceneOf(slot.sceneID, slot.gridID);
        scene.IsShootScene = true;
        scene.IsCommentaryScene = true;
        scene.OffenseFootballerIDs = {foul.shooter_id};
        scene.WorkOutPkKeeperFootballerID = std::max(foul.changed_in_keeper_id, 0);
        SetCommentaryName(turn, Variable::ShootedFootballer, foul.shooter_id);
        scenes.push_back(scene);
    }
    if (hasShot) AddGoalPerformance(turn.ShootResult, foul.shooter_id, scenes);
}

// Adds the celebration of a goal, and the panel with the new score.
void MatchHighlightBuilder::AddGoalPerformance(HighlightShootResultType result, int footballerID,
                                               std::vector<Scene>& scenes) const {
    if (result != HighlightShootResultType::Success || footballerID < 1) return;

    const bool isFirstVariant = IsTutorial || Utility::RandomByPercent(50);
    const int commonCelebration = celebrationScenes[isFirstVariant ? 0 : 1];
    Scene performance = SceneOf(OwnCelebrationOf(footballerID).value_or(commonCelebration), centreGrid);
    performance.OffenseFootballerIDs = {footballerID};
    scenes.push_back(performance);
    scenes.push_back(SceneOf(MatchSceneData::PointViewScene, centreGrid));
}

// Adds the change of tactics, if the turn contains one.
void MatchHighlightBuilder::AddTacticsChange(MatchTurnData& turn, std::vector<Scene>& scenes) {
    const auto& action = *turn.ActionTurnData;
    const bool isTacticsChange = action.from_tactic_id >= 1 && action.to_tactic_id >= 1;
    if (!isTacticsChange) return;

    const bool isHome = action.is_home == MatchTurnConversion::IsHomeFlag;
    const auto& texts = TextManager::Instance();
    const std::string key = "MATCH_TACTICS_" + std::to_string(action.to_tactic_id);
    const std::string tactics = texts.IsKeyCheck(key) ? texts.GetString(key) : "";
    auto& commentary = turn.CommentaryTurnData;
    commentary.SetVariable(isHome ? Variable::HomeStrategy : Variable::AwayStrategy, tactics);
    commentary.SetVariable(Variable::ChangedStrategyClubName, SideOf(isHome).ClubName);

    const auto row = MatchHighlightDatabase::Get(tacticsHighlight);
    Scene scene = SceneOf(row.SceneId1, row.SceneGrid1);
    scene.FromTacticsId = action.from_tactic_id;
    scene.ToTacticsId = action.to_tactic_id;
    scene.IsHome = isHome;
    scenes.push_back(scene);
}

// Adds the substitution, if the turn contains one.
void MatchHighlightBuilder::AddSubstitution(MatchTurnData& turn, std::vector<Scene>& scenes) {
    const auto& action = *turn.ActionTurnData;
    const bool isSubstitution = action.out_footballer_id >= 1 && action.in_footballer_id >= 1;
    if (!isSubstitution) return;

    // The camera is closer to the substitutions of the club that has the first attack of the match. In the
    // tutorial, it is always close.
    const bool isHome = action.is_home == MatchTurnConversion::IsHomeFlag;
    const bool hasFirstAttack = isHome == MatchManager().IsHomeAttack();
    const bool isNear = hasFirstAttack || IsTutorial;
    const auto row = MatchHighlightDatabase::Get(isNear ? changeHighlight : distantChangeHighlight);
    Scene scene = SceneOf(isNear ? changeScene : distantChangeScene, row.SceneGrid1);
    scene.OffenseFootballerIDs = {action.out_footballer_id, action.in_footballer_id};
    scene.InFootballerId = action.in_footballer_id;
    scene.OutFootballerId = action.out_footballer_id;
    SetCommentaryName(turn, Variable::ChangeInFootballer, action.in_footballer_id);
    SetCommentaryName(turn, Variable::ChangeOutFootballer, action.out_footballer_id);
    scenes.push_back(scene);
    --SideOf(isHome).RemainChangeCount;
}

// Creates a highlight that shows the start, the half-time break or the end of a match. Its scenes have fixed
// IDs.
MatchHighlightBuilder::Highlight MatchHighlightBuilder::GetOtherHighlightData(OtherHighlighType type,
                                                                              ResultType result) {
    struct FixedScene {
        int sceneID;
        bool isMirrored = false;
    };
    std::vector<FixedScene> fixedScenes;
    switch (type) {
        case OtherHighlighType::None:
            break;
        case OtherHighlighType::StadiumView:
            fixedScenes = {{.sceneID = 109}};
            break;
        case OtherHighlighType::Starting:
            fixedScenes = {{.sceneID = 111}, {.sceneID = 114, .isMirrored = true}};
            break;
        case OtherHighlighType::FirstFinish:
            fixedScenes = {{.sceneID = 112}};
            break;
        case OtherHighlighType::Half:
            fixedScenes = {{.sceneID = 110}};
            break;
        case OtherHighlighType::Finish:
            fixedScenes = {{.sceneID = FullTimeSceneOf(result), .isMirrored = true}};
            break;
        case OtherHighlighType::Result:
            fixedScenes = {{.sceneID = 139}};
            break;
    }

    auto highlight = std::make_shared<MatchSceneData::HighlightSetData>();
    for (const FixedScene& fixedScene : fixedScenes) {
        Scene scene = SceneOf(fixedScene.sceneID, 0);
        scene.IsTurnMirror = fixedScene.isMirrored;
        highlight->Datas.push_back(scene);
    }
    return highlight;
}

}  // namespace game
