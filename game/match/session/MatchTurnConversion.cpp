/*
 * Turns the server's records of one match into playback turns, sorted by turn number within each
 * half. CreateTurns passes each record to the converter for its kind, which builds one
 * MatchTurnData. A duel is filled in steps: first the footballers and skill IDs, then SetOutcome,
 * SetShotDuel and SetUpSkill, which read what the earlier steps wrote. Those three are static, so
 * MatchTutorialHelper can apply them to turns that it builds from master tables. The converter
 * only keeps a reference to the match, so the match must outlive it.
 */
#include "game/match/session/MatchTurnConversion.h"

#include <algorithm>

#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/match/MasterMatchFinalizePhaseHighlightDatabase.h"
#include "game/masterdata/match/MatchHighlightPickupDatabase.h"
#include "game/masterdata/skill/SkillDatabase.h"

namespace game {

using MatchApiReceiveData::UserGameScene;

namespace {

// Removes zeros and duplicates.
std::vector<int> DistinctIDs(std::vector<int> ids) {
    // For example, {7, 0, 7, 9} is reduced to one 7 and one 9. The result can therefore be shorter
    // than the number of slots in the record, or empty.
    ids = Utility::GetListExceptDuplication(ids);
    std::erase(ids, 0);
    return ids;
}

MatchCommentaryData::ConditionType ConditionOf(bool hasOffenseSkill, bool hasDefenseSkill) {
    using Condition = MatchCommentaryData::ConditionType;
    // This case has to be tested first. Otherwise a turn in which both sides use a skill would be
    // reported as OffenseSkill.
    if (hasOffenseSkill && hasDefenseSkill) return Condition::BothSkil;
    if (hasOffenseSkill) return Condition::OffenseSkill;
    return hasDefenseSkill ? Condition::DefenseSkill : Condition::SkillNone;
}

// Looks the skill up with Get, so SetUpSkill calls this only for a skill that TryGet has already
// found.
std::string SkillNameOf(int skillID) { return TextOf(SkillDatabase::Get(skillID).NameTk); }

// The sort must be stable: turns with equal numbers keep the order in which CreateTurns added
// them. If a duel and a substitution both have turn number 12, the duel stays first.
void SortByTurnNum(MatchTurnConversion::Turns& turns) {
    std::stable_sort(turns.begin(), turns.end(),
                     [](const auto& a, const auto& b) { return a->TurnNum < b->TurnNum; });
}

}  // namespace

MatchTurnConversion::Halves MatchTurnConversion::CreateTurns() const {
    Halves halves;
    // `convert` is a pointer to a member function, so one loop serves four record types, each with
    // its own converter.
    auto addTurns = [&](const auto& records, auto convert) {
        for (const auto& record : records) {
            if (!record) continue;
            // Any progress value other than 1 puts the turn in the second half.
            Turns& half = record->game_progress == GameProgressFirstHalf ? halves.first : halves.second;
            half.push_back(std::make_shared<MatchTurnData>((this->*convert)(*record)));
        }
    };
    // The order of these four calls decides the order of events within a turn, because the sort
    // below doesn't reorder equal turn numbers.
    addTurns(match.accident_scenes, &MatchTurnConversion::ResponseAccidentSceneDataConvert);
    addTurns(match.key_scenes, &MatchTurnConversion::ResponseDataConvert);
    addTurns(match.special_scenes, &MatchTurnConversion::ResponseSpecialSceneDataConvert);
    addTurns(match.action_scenes, &MatchTurnConversion::ResponseActionTurnDataConvert);
    // This scene is optional and is put in the second half without checking any progress value.
    // Its turn number is the largest int, so sorting leaves it at the end.
    if (match.finalize_scene)
        halves.second.push_back(
            std::make_shared<MatchTurnData>(ResponseFinalizeSceneDataConvert(*match.finalize_scene)));
    SortByTurnNum(halves.first);
    SortByTurnNum(halves.second);
    return halves;
}

// Converts a duel ("key scene") and the shot that may follow it.
MatchTurnData MatchTurnConversion::ResponseDataConvert(const UserGameScene& data) const {
    MatchTurnData turn(data.is_home_turn == IsHomeFlag);
    turn.TurnNum = data.turn;
    turn.OffenseFootballerID = data.attacker_footballer_id;
    // The casts to int drop any fraction: a power of 812.7 would become 812.
    turn.OffenseBaseParameter = static_cast<int>(data.attacker_base_power);
    turn.OffenseBuffParameter = static_cast<int>(data.attacker_buff_power);
    turn.OffenseSkillID = data.attacker_skill_id;
    turn.DefenseFootballerID = data.defender_footballer_id;
    turn.DefenseBaseParameter = static_cast<int>(data.defender_base_power);
    turn.DefenseBuffParameter = static_cast<int>(data.defender_buff_power);
    turn.DefenseSkillID = data.defender_skill_id;
    turn.ShooterFootballerID = data.shooter_footballer_id;
    turn.ShooterBaseParameter = static_cast<int>(data.shooter_base_power);
    turn.ShooterBuffParameter = static_cast<int>(data.shooter_buff_power);
    // A negative ID becomes 0, which means that no skill is used. The attacker's and defender's
    // IDs are stored as received, and the later checks for `> 0` treat a negative one as no skill
    // too.
    turn.ShooterSkillID = std::max(data.shooter_skill_id, 0);
    turn.BlockerFootballerID = data.blocker_footballer_id;
    turn.BlockerBaseParameter = static_cast<int>(data.keeper_base_power);
    turn.BlockerBuffParameter = static_cast<int>(data.keeper_buff_power);
    turn.BlockerSkillID = std::max(data.keeper_skill_id, 0);

    // Must come before SetShotDuel, which reads the ShootResult set here.
    SetOutcome(turn, data.highlight_pickup_id);
    SetShotDuel(turn);

    // Don't remove zeros from these lists: MatchHighlightBuilder skips a scene if its footballer is 0.
    turn.OffenseMainFootballerIDs = {data.scene_attacker_footballer1_id, data.scene_attacker_footballer2_id,
                                     data.scene_attacker_footballer3_id, data.scene_attacker_footballer4_id,
                                     data.scene_attacker_footballer5_id};
    turn.DefenseMainFootballerIDs = {data.scene_defender_footballer1_id, data.scene_defender_footballer2_id,
                                     data.scene_defender_footballer3_id, data.scene_defender_footballer4_id,
                                     data.scene_defender_footballer5_id};
    // Unlike in the main lists above, the position in a background list isn't tied to a scene, so
    // unused slots can be dropped.
    turn.OffenseMobFootballerIDs = DistinctIDs(
        {data.attacker_mob_footballer1_id, data.attacker_mob_footballer2_id, data.attacker_mob_footballer3_id,
         data.attacker_mob_footballer4_id, data.attacker_mob_footballer5_id, data.attacker_mob_footballer6_id,
         data.attacker_mob_footballer7_id, data.attacker_mob_footballer8_id});
    turn.DefenseMobFootballerIDs = DistinctIDs(
        {data.defender_mob_footballer1_id, data.defender_mob_footballer2_id, data.defender_mob_footballer3_id,
         data.defender_mob_footballer4_id, data.defender_mob_footballer5_id, data.defender_mob_footballer6_id,
         data.defender_mob_footballer7_id});
    constexpr bool isNormalSkill = true;
    // Comes after all four skill IDs are set, because it looks up the level and effects of each.
    SetUpSkill(turn, isNormalSkill);
    return turn;
}

void MatchTurnConversion::SetOutcome(MatchTurnData& turn, int highlightPickupID) {
    // The record's ID selects a row of the pickup table, and that row holds the actual highlight
    // ID. The casts below don't check the values, so the numbers in the table must match those of
    // the enums.
    const auto pickup = MatchHighlightPickupDatabase::Get(highlightPickupID);
    turn.HighlightID = pickup.HighlightId;
    turn.ShootResult = static_cast<HighlightShootResultType>(pickup.ShootResult);
    turn.ActionResult = static_cast<HighlightActionResultType>(pickup.ActionResult);
    turn.ActionType = static_cast<HighlightActionType>(pickup.ActionType);
}

void MatchTurnConversion::SetShotDuel(MatchTurnData& turn) {
    if (turn.ShooterSkillID <= 0) return;
    // With a shooter's skill, a Block result gives a duel against a blocking defender. Every other
    // result, including a goal, gives a duel against the goalkeeper. Without a skill,
    // ShooterActionType keeps its default, None.
    const bool isBlocked = turn.ShootResult == HighlightShootResultType::Block;
    turn.ShooterActionType = isBlocked ? HighlightActionType::Sho_Blk : HighlightActionType::Sho_Gk;
}

// Converts a foul or a corner.
MatchTurnData MatchTurnConversion::ResponseAccidentSceneDataConvert(const UserGameAccidentPhase& data) const {
    MatchTurnData turn(data.is_home == IsHomeFlag);
    turn.TurnNum = data.turn;
    turn.IsAccidentTurn = true;
    turn.AccidentData = data;
    // This is used directly as the highlight ID, without going through the pickup table as a duel
    // does.
    turn.HighlightID = data.foul_highlight_id;
    turn.ShooterFootballerID = data.shooter_id;
    turn.AccidentFootballerID = data.foul_footballer_id;
    // A tie counts as a goal, but a shooter's power of 0 never does: 500 against 500 scores, 0
    // against 0 doesn't. Without a goal, ShootResult stays None.
    const bool isGoal = data.shooter_buff_power > 0 && data.shooter_buff_power >= data.keeper_buff_power;
    if (isGoal) turn.ShootResult = HighlightShootResultType::Success;
    return turn;
}

// Converts the use of a special skill.
MatchTurnData MatchTurnConversion::ResponseSpecialSceneDataConvert(const UserGameSpecialPhase& data) const {
    MatchTurnData turn(data.is_home == IsHomeFlag);
    turn.TurnNum = data.turn;
    turn.SpecialData = data;
    turn.SpecialSkillID = data.special_skill_id;
    turn.IsSpecialHomeTeamPerformed = data.is_home_team_performed > 0;
    const auto skill = MasterSkillSpecialDatabase::Get(data.special_skill_id);
    // A second person in the skill's row makes it a combination. Exactly one of the two flags is
    // set, and SetPerformers relies on this one to decide whether to add partners.
    turn.IsCombinationTurn = skill.PersonId2 >= 1;
    turn.IsSpecialTurn = !turn.IsCombinationTurn;

    SetPerformers(turn, skill, data.skill_id);
    // These are appended rather than assigned, because SetPerformers may already have put the
    // performer's partners in one of the lists.
    for (int id : {data.attacker_mob_footballer_id1, data.attacker_mob_footballer_id2,
                   data.attacker_mob_footballer_id3, data.attacker_mob_footballer_id4,
                   data.attacker_mob_footballer_id5})
        turn.OffenseMobFootballerIDs.push_back(id);
    for (int id : {data.defender_mob_footballer_id1, data.defender_mob_footballer_id2,
                   data.defender_mob_footballer_id3, data.defender_mob_footballer_id4,
                   data.defender_mob_footballer_id5})
        turn.DefenseMobFootballerIDs.push_back(id);
    // Removes unused slots and also partners who weren't found in the squad, since
    // UserFootballerIDOfPerson returns 0 for them.
    std::erase(turn.OffenseMobFootballerIDs, 0);
    std::erase(turn.DefenseMobFootballerIDs, 0);

    constexpr bool isNormalSkill = false;
    SetUpSkill(turn, isNormalSkill);
    turn.SpecialMaster = skill;
    return turn;
}

// Sets the footballers who perform a special skill. Attacking skills always lead to a goal. The panels show
// the name and icon of the skill `announcedSkillID`.
void MatchTurnConversion::SetPerformers(MatchTurnData& turn, const MasterSkillSpecialMaster& skill,
                                        int announcedSkillID) const {
    const bool isHome = turn.IsSpecialHomeTeamPerformed;
    const bool isAttack = skill.Type == SpecialSkillOffenseType;
    // The skill's shooter takes precedence. If ShooterPersonId is 0 and PersonId1 is 42, then
    // person 42 is the performer.
    const int performerPersonID = skill.ShooterPersonId >= 1 ? skill.ShooterPersonId : skill.PersonId1;
    // The skill table names persons, but turns refer to squad members, so the ID must be
    // translated using the squad of the side that performs the skill.
    const int performerID = UserFootballerIDOfPerson(isHome, performerPersonID);
    if (isAttack) {
        turn.OffenseFootballerID = performerID;
        turn.OffenseSkillID = announcedSkillID;
        turn.ShootResult = HighlightShootResultType::Success;
    } else {
        turn.DefenseFootballerID = performerID;
        turn.DefenseSkillID = announcedSkillID;
    }

    if (!turn.IsCombinationTurn) return;
    auto& partnerIDs = isAttack ? turn.OffenseMobFootballerIDs : turn.DefenseMobFootballerIDs;
    for (int personID : {skill.PersonId2, skill.PersonId3, skill.PersonId4})
        if (personID > 0) partnerIDs.push_back(UserFootballerIDOfPerson(isHome, personID));
}

int MatchTurnConversion::UserFootballerIDOfPerson(bool isHome, int personID) const {
    for (const auto& player : isHome ? match.home_players : match.away_players) {
        const auto& footballer = player->user_footballer;
        // Entries without a footballer are skipped, and the first match in the squad's order wins.
        if (footballer && FootballerDatabase::Get(footballer->footballer_id).PersonId == personID)
            return footballer->id;
    }
    return 0;
}

// Converts a substitution or a change of tactics.
MatchTurnData MatchTurnConversion::ResponseActionTurnDataConvert(const UserGameActionTurn& data) const {
    MatchTurnData turn(data.is_home == IsHomeFlag);
    turn.TurnNum = data.turn;
    // The turn has no highlight or duel: everything specific to the event is in this copy of the
    // record.
    turn.ActionTurnData = data;
    return turn;
}

// Converts the additional attack that decides a tied cup match. It always ends with a goal.
MatchTurnData MatchTurnConversion::ResponseFinalizeSceneDataConvert(const UserGameFinalizePhase& data) const {
    MatchTurnData turn(data.is_home == IsHomeFlag);
    turn.IsFinalizeTurn = true;
    turn.TurnNum = MatchTurnData::AdditionalAttackTurnNum;
    turn.ShootResult = HighlightShootResultType::Success;
    turn.OffenseFootballerID = data.shooter_id;
    turn.ShooterFootballerID = data.shooter_id;
    turn.BlockerFootballerID = data.keeper_id;
    // The first defender in the record also acts as the opponent in the duel, so he appears here
    // and at the head of the main defenders below.
    turn.DefenseFootballerID = data.defender_mob_footballer_id1;
    // If the table has no such row, HighlightID stays 0, which means none.
    if (auto row = MasterMatchFinalizePhaseHighlightDatabase::TryGet(data.highlight_id))
        turn.HighlightID = row->HighlightId;
    // The record's background footballers become the main footballers of the scenes here. Zeros
    // are kept, so each list has exactly five entries and the positions still match the scenes.
    turn.OffenseMainFootballerIDs = {data.attacker_mob_footballer_id1, data.attacker_mob_footballer_id2,
                                     data.attacker_mob_footballer_id3, data.attacker_mob_footballer_id4,
                                     data.attacker_mob_footballer_id5};
    turn.DefenseMainFootballerIDs = {data.defender_mob_footballer_id1, data.defender_mob_footballer_id2,
                                     data.defender_mob_footballer_id3, data.defender_mob_footballer_id4,
                                     data.defender_mob_footballer_id5};
    return turn;
}

void MatchTurnConversion::SetUpSkill(MatchTurnData& turn, bool isNormal) {
    auto setUp = [isNormal](int id, int& level, std::optional<SkillNormalMaster>& normalSkill) {
        // An ID that is 0, negative or unknown leaves the level and the normal skill at their
        // defaults.
        const auto skill = id > 0 ? SkillDatabase::TryGet(id) : std::nullopt;
        if (!skill) return;
        level = skill->Level;
        if (isNormal) normalSkill = SkillNormalDatabase::Get(id);
    };
    setUp(turn.OffenseSkillID, turn.OffenseSkillLevel, turn.OffenseSkillNormalMaster);
    setUp(turn.DefenseSkillID, turn.DefenseSkillLevel, turn.DefenseSkillNormalMaster);
    setUp(turn.ShooterSkillID, turn.ShooterSkillLevel, turn.ShooterSkillNormalMaster);
    setUp(turn.BlockerSkillID, turn.BlockerSkillLevel, turn.BlockerSkillNormalMaster);

    auto& commentary = turn.CommentaryTurnData;
    // Only the skills of the attacker and defender count here, not those of the shooter and
    // blocker. The IDs are tested rather than the normal skills, so a special skill also affects
    // the type.
    commentary.Type = ConditionOf(turn.OffenseSkillID > 0, turn.DefenseSkillID > 0);
    // Filled only by the lookup above when `isNormal` is true, so a special skill sets no name
    // variable.
    if (turn.OffenseSkillNormalMaster)
        commentary.SetVariable(CommentaryVariableType::OffenseSkillName, SkillNameOf(turn.OffenseSkillID));
    if (turn.DefenseSkillNormalMaster)
        commentary.SetVariable(CommentaryVariableType::DefenseSkillName, SkillNameOf(turn.DefenseSkillID));
}

}  // namespace game
