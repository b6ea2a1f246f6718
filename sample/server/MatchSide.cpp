#include "sample/server/MatchSide.h"

#include <algorithm>
#include <cmath>

#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerPower.h"
#include "game/masterdata/footballer/FootballerVitalDatabase.h"
#include "game/masterdata/footballer/MasterStaminaCalculationDatabase.h"
#include "game/masterdata/footballer/PositionCorrection.h"
#include "game/masterdata/footballer/VitalDatabase.h"
#include "game/masterdata/match/MasterMemberChangeMatrixDatabase.h"
#include "game/masterdata/match/MasterTeamTacticChangeDatabase.h"
#include "sample/server/Club.h"

namespace sample {

using namespace game;

namespace {

using Member = MatchSide::Member;
using enum FootballerAbilityType;
constexpr FootballerAbilityType columns[] = {Pas, Dri, Sho, Cut, Tkl, Blk, Sav, Rsh, Set, Vsn, Men, Jdg, Rea};

// Returns the percentage of his abilities that a footballer retains at his current stamina.
int ConditionOf(const UserFootballer& footballer, bool isKeeper) {
    int max = footballer.GetStaminaMax();
    if (max < 1) return 100;
    int percent = footballer.stamina.value_or(max) * 100 / max;
    float ratio = 1;
    for (const auto& row : MasterStaminaCalculationDatabase::GetAll()) {
        ratio = isKeeper ? row.KeeperRatio : row.FieldPlayerRatio;
        if (percent <= row.Stamina) break;
    }
    return static_cast<int>(std::lround(ratio * 100));
}

// Returns the percentage that a footballer's form at a given time adds to his abilities. An arrow on his card
// shows his form. It changes daily, in a cycle that starts when he joins the club. A team talk raises it to
// the best level for a number of days.
int FormBonusOf(const UserFootballer& footballer, std::int64_t time) {
    if (ParseDate(footballer.vital_boost_dt) >= time)
        return VitalDatabase::Get(static_cast<int>(VitalDatabase::IconID::Up)).PrmUpVal;
    const auto formCycle = FootballerVitalDatabase::GetVitalDatas(footballer.GetFootballerMaster().VitalType);
    const auto days = std::max<std::int64_t>(0, time - ParseDate(footballer.get_dt)) / secondsPerDay;
    return formCycle.empty() ? 0 : VitalDatabase::Get(formCycle[days % formCycle.size()].Value).PrmUpVal;
}

std::shared_ptr<Member> MakeMember(const UserFootballer& footballer) {
    auto member = std::make_shared<Member>();
    member->id = footballer.id;
    member->card = footballer.footballer_id;
    member->level = footballer.level;
    for (FootballerAbilityType type : columns)
        member->abilities.push_back(footballer.GetAbilityWithPoints(type));
    if (footballer.equipment_id == 0) return member;
    for (FootballerAbilityType type : columns)
        member->equipment.push_back(static_cast<int>(
            std::lround((footballer.GetCorrectionNum(FootballerGridPositionType::None, type) - 1) * 100)));
    return member;
}

// Sets a side's plans for substitutions and tactics: first the defaults from the master tables, then the
// club's own plans for this squad. `club` is null for computer-controlled teams.
void SetPlans(MatchSide& side, const Club* club, int teamId) {
    side.changes.assign(15, 0);
    side.tactics.assign(10, 0);
    auto set = [&](List<int>& plan, int lead, std::initializer_list<int> parts) {
        if (std::abs(lead) <= 2)
            std::ranges::copy(parts, plan.begin() + (2 - lead) * static_cast<int>(parts.size()));
    };
    for (const auto& row : MasterMemberChangeMatrixDatabase::GetAll())
        set(side.changes, row.PointDiff, {row.EarlyStage, row.MiddleStage, row.LastStage});
    for (const auto& row : MasterTeamTacticChangeDatabase::GetAll())
        set(side.tactics, row.PointDiff, {row.EarlyStage, row.LastStage});
    if (!club) return;
    for (const auto& row : club->member_changes)
        if (row->user_team_id == teamId)
            set(side.changes, row->point_diff, {row->early_stage, row->middle_stage, row->last_stage});
    for (const auto& row : club->tactic_changes)
        if (row->user_team_id == teamId)
            set(side.tactics, row->point_diff, {row->early_stage, row->last_stage});
}

bool HasMember(const MatchSide& side, int id) {
    return std::ranges::any_of(side.members, [id](const auto& member) { return member->id == id; });
}

int PersonOf(int card) { return FootballerDatabase::Get(card).PersonId; }

// Chooses the club's strongest available footballer for a grid cell, or returns null if there is none.
// `missing` is the footballer to replace, or null if he has left the club. Footballers with the same position
// are preferred, and only goalkeepers replace goalkeepers.
std::shared_ptr<Member> FindReplacement(const Club& club, const MatchSide& side, const UserTeam& team,
                                        int cell, const UserFootballer* missing,
                                        const std::set<int>& opponentPersons) {
    using enum FootballerPositionType;
    std::shared_ptr<Member> best;
    std::pair<bool, int> bestRating;
    for (const auto& footballer : club.footballers) {
        bool isUnavailable =
            HasMember(side, footballer->id) || opponentPersons.contains(PersonOf(footballer->footballer_id));
        for (int slot = 0; slot < UserTeam::StartSlotCount; slot++)
            isUnavailable |= team.Footballer(slot) == footballer->id;
        const auto position = footballer->GetBasePosition();
        const auto requiredPosition = missing ? missing->GetBasePosition() : position;
        if (isUnavailable || (position == Gk) != (requiredPosition == Gk)) continue;
        auto member = MakeMember(*footballer);
        const std::pair rating(position == requiredPosition, member->PowerOn(cell));
        if (!best || rating > bestRating) {
            best = member;
            bestRating = rating;
        }
    }
    return best;
}

}  // namespace

MatchSide::Values MatchSide::Member::ValuesOn(int gridCell) const {
    Values values = {};
    float positionFactor =
        GetPositionCorrection(FootballerDatabase::Get(card).AbilityId, GridFromDetailPosition(gridCell));
    for (std::size_t i = 0; i < values.size() && i < abilities.size(); i++) {
        float factor = positionFactor + (i < equipment.size() ? static_cast<float>(equipment[i]) / 100 : 0);
        values[i] = std::floor(factor * static_cast<float>(abilities[i]) *
                               static_cast<float>(condition + vital) / 100);
    }
    return values;
}

int MatchSide::Member::PowerOn(int gridCell) const {
    Values values = ValuesOn(gridCell);
    FootballerMaster master = FootballerDatabase::Get(card);
    return CalcFootballerPower(FootballerDatabaseExtension::GetBasePosition(master), master.AbilityId,
                               [&](auto type) { return values[*AbilityColumn(type)]; });
}

std::shared_ptr<MatchTeamData> MatchSide::LineUp() const {
    auto team = std::make_shared<MatchTeamData>();
    team->team_type = type;
    for (int slot = 0; slot < std::ssize(members); slot++) {
        team->Footballer(slot) = members[slot]->id;
        if (slot < TeamMembers::FieldSlotCount) team->Position(slot) = members[slot]->cell;
    }
    team->match_footballer_ck_id = corners;
    team->match_footballer_fk_id = free_kicks;
    team->match_footballer_pk_id = penalties;
    team->match_footballer_captain_id = captain;
    return team;
}

bool IsComplete(const Club& club, const UserTeam& team) {
    for (int slot = 0; slot < UserTeam::StartSlotCount; slot++)
        if (!club.Footballer(team.Footballer(slot))) return false;
    return true;
}

std::set<int> PersonsOf(const MatchSide& side) {
    std::set<int> persons;
    for (const auto& member : side.members)
        if (member->id) persons.insert(PersonOf(member->card));
    return persons;
}

MatchSide SideOf(const Club& club, const UserTeam& team, std::int64_t kickOff,
                 const std::set<int>& opponentPersons) {
    MatchSide side;
    side.tactic = team.tactic_id.value_or(3);
    side.formation = team.formation_id.value_or(1);
    bool usesStamina = team.team_type == static_cast<int>(TeamType::Championship);
    for (int slot = 0; slot < UserTeam::SlotCount; slot++) {
        int cell = slot < UserTeam::StartSlotCount ? team.Position(slot) : 0;
        auto footballer = club.Footballer(team.Footballer(slot));
        // A member of the squad isn't available if he has already replaced another member, or if he also
        // plays for the opponent, even with a different card.
        const bool isAvailable = footballer && !HasMember(side, footballer->id) &&
                                 !opponentPersons.contains(PersonOf(footballer->footballer_id));
        const bool isStarter = slot < UserTeam::StartSlotCount;
        std::shared_ptr<Member> member;
        if (!isAvailable && (footballer || isStarter))
            member = FindReplacement(club, side, team, cell, footballer.get(), opponentPersons);
        if (!member && footballer && (isAvailable || isStarter)) member = MakeMember(*footballer);
        if (!member) member = std::make_shared<Member>();
        if (isAvailable && usesStamina && member->id == footballer->id)
            member->condition = ConditionOf(*footballer, slot == UserTeam::KeeperSlot);
        if (member->id) member->vital = FormBonusOf(*club.Footballer(member->id), kickOff);
        member->cell = cell;
        side.members.push_back(member);
    }
    auto idForRole = [&](const std::optional<int>& id, int slot) {
        return id && HasMember(side, *id) ? *id : side.members[slot]->id;
    };
    side.captain = idForRole(team.user_footballer_captain_id, 0);
    side.free_kicks = idForRole(team.user_footballer_fk_id, 2);
    side.corners = idForRole(team.user_footballer_ck_id, 3);
    side.penalties = idForRole(team.user_footballer_pk_id, 0);
    SetPlans(side, &club, team.id);
    return side;
}

MatchSide SideOf(const MasterChallengeTeam& team, const List<MasterChallengeFootballer>& footballers) {
    using F = MasterChallengeFootballer;
    static constexpr std::optional<int> F::*fields[] = {&F::pas, &F::dri, &F::sho, &F::cut, &F::tkl,
                                                        &F::blk, &F::sav, &F::rsh, &F::sep, &F::vsn,
                                                        &F::men, &F::jdg, &F::rea};
    std::vector<int> cells = team.GetChallengeFootballerCells();
    cells.push_back(SquadGKIndexFromGrid);
    MatchSide side;
    side.type = MatchTeamData::TeamType::CPUTeam;
    side.tactic = team.tactics_id.value_or(3);
    side.formation = team.formation_id.value_or(1);
    std::vector<int> ids = team.GetChallengeStartMemberFootballerIDs();
    for (int id : team.GetChallengeBenchFootballerIDs()) ids.push_back(id);
    for (std::size_t i = 0; i < ids.size(); i++) {
        auto member = std::make_shared<Member>();
        auto footballer = std::ranges::find(footballers, ids[i], [](const auto& entry) { return entry->id; });
        if (footballer != footballers.end()) {
            member->id = ids[i];
            member->card = (*footballer)->footballer_id;
            member->level = (*footballer)->level;
            for (auto field : fields) member->abilities.push_back(((**footballer).*field).value_or(0));
        }
        member->cell = i < cells.size() ? cells[i] : 0;
        side.members.push_back(member);
    }
    side.captain = team.footballer_captain_id.value_or(ids[0]);
    side.free_kicks = team.footballer_fk_id.value_or(ids[2]);
    side.corners = team.footballer_ck_id.value_or(ids[3]);
    side.penalties = team.footballer_pk_id.value_or(ids[0]);
    SetPlans(side, nullptr, 0);
    return side;
}

}  // namespace sample
