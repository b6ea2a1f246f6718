/*
 * Builds the side that a club or a computer-run team fields in a match, and converts it to the
 * line-up data. Both SideOf functions fill `members` slot by slot, so that the index in that list
 * is the slot number, and a slot that can't be filled holds a member with the id 0. For a club,
 * unavailable footballers are replaced while the list grows, then form, set-piece takers and plans
 * are added. AbilitiesOn and PowerOn later combine these stored values with a grid cell, and
 * PowerOn also ranks the candidates during replacement.
 */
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
// The order of `abilities` and `equipment` in every member. Both are plain lists without keys, so
// code that fills or reads them has to keep to this order.
constexpr FootballerAbilityType columns[] = {Pas, Dri, Sho, Cut, Tkl, Blk, Sav, Rsh, Set, Vsn, Men, Jdg, Rea};

// The slots of the footballers who take these roles if the squad doesn't specify anybody else.
constexpr int captainSlot = 0, freeKickSlot = 2, cornerSlot = 3, penaltySlot = 0;

// Returns the percentage of his abilities that a footballer retains at his current stamina.
int ConditionOf(const UserFootballer& footballer, bool isKeeper) {
    const int maxStamina = footballer.GetStaminaMax();
    // Avoids a division by zero below.
    if (maxStamina < 1) return 100;

    // Integer division rounds down, so 2 of 3 stamina points count as 66 percent. Unknown stamina
    // counts as full.
    const int staminaPercent = footballer.stamina.value_or(maxStamina) * 100 / maxStamina;
    float ratio = 1;
    // Takes the first row whose limit isn't below the percentage, which relies on rows sorted by
    // rising stamina. With limits of 50 and 100, a footballer at 60 percent gets the second row.
    // Above the highest limit, the ratio of the last row stays in force.
    for (const auto& row : MasterStaminaCalculationDatabase::GetAll()) {
        ratio = isKeeper ? row.KeeperRatio : row.FieldPlayerRatio;
        if (staminaPercent <= row.Stamina) break;
    }
    return static_cast<int>(std::lround(ratio * 100));
}

// Returns the percentage that a footballer's form at a given time adds to his abilities. An arrow on his card
// shows his form. It changes daily, in a cycle that starts when he joins the club. A team talk raises it to
// the best level for a number of days.
int FormBonusOf(const UserFootballer& footballer, std::int64_t time) {
    // The boost still applies in the very second in which it ends.
    if (ParseDate(footballer.vital_boost_dt) >= time)
        return VitalDatabase::Get(static_cast<int>(VitalDatabase::IconID::Up)).PrmUpVal;

    const auto formCycle = FootballerVitalDatabase::GetVitalDatas(footballer.GetFootballerMaster().VitalType);
    if (formCycle.empty()) return 0;
    // Counts full periods of 24 hours since he joined, not calendar days. The lower limit of 0
    // keeps the index valid if `time` is before that. Seven days into a cycle of five entries, the
    // index is 2.
    const auto days = std::max<std::int64_t>(0, time - ParseDate(footballer.get_dt)) / secondsPerDay;
    return VitalDatabase::Get(formCycle[days % formCycle.size()].Value).PrmUpVal;
}

std::shared_ptr<Member> MakeMember(const UserFootballer& footballer) {
    auto member = std::make_shared<Member>();
    member->id = footballer.id;
    member->card = footballer.footballer_id;
    member->level = footballer.level;
    for (FootballerAbilityType type : columns)
        member->abilities.push_back(footballer.GetAbilityWithPoints(type));
    // The list stays empty without equipment, which AbilitiesOn treats as a bonus of 0.
    if (footballer.equipment_id == 0) return member;

    for (FootballerAbilityType type : columns) {
        const float factor = footballer.GetCorrectionNum(FootballerGridPositionType::None, type);
        // Stores the factor as a percentage to add, so 1.05 becomes 5. Rounding matters because
        // the float difference can be slightly below 0.05, and truncation would then give 4.
        member->equipment.push_back(static_cast<int>(std::lround((factor - 1) * 100)));
    }
    return member;
}

std::shared_ptr<Member> MakeMember(const MasterChallengeFootballer& footballer) {
    using F = MasterChallengeFootballer;
    // Must list the abilities in the same order as `columns`, because only the index tells them
    // apart.
    static constexpr std::optional<int> F::*abilities[] = {&F::pas, &F::dri, &F::sho, &F::cut, &F::tkl,
                                                           &F::blk, &F::sav, &F::rsh, &F::sep, &F::vsn,
                                                           &F::men, &F::jdg, &F::rea};
    auto member = std::make_shared<Member>();
    member->id = footballer.id;
    member->card = footballer.footballer_id;
    member->level = footballer.level;
    // A missing ability is stored as 0 rather than skipped, so that the following ones keep their
    // index.
    for (auto ability : abilities) member->abilities.push_back((footballer.*ability).value_or(0));
    return member;
}

// Sets the row for the goal difference `lead` in a plan for substitutions or tactics.
void SetPlanRow(List<int>& plan, int lead, std::initializer_list<int> cells) {
    // Rows for larger goal differences have no place in the plan and would be written outside the
    // list.
    if (std::abs(lead) > MatchSide::maxLead) return;
    // The plan is one flat list, row after row. With three cells per row, row 2 starts at index 6,
    // so the number of cells has to match the plan's number of columns.
    std::ranges::copy(cells, plan.begin() + MatchSide::PlanRowFor(lead) * static_cast<int>(cells.size()));
}

// Sets a side's plans for substitutions and tactics to the defaults from the master tables.
void SetDefaultPlans(MatchSide& side) {
    // SetPlanRow only overwrites existing cells, so both lists need their full size first. Goal
    // differences that the tables don't cover keep 0.
    side.changes.assign(MatchSide::planRows * MatchSide::substitutionColumns, 0);
    side.tactics.assign(MatchSide::planRows * MatchSide::tacticColumns, 0);
    for (const auto& row : MasterMemberChangeMatrixDatabase::GetAll())
        SetPlanRow(side.changes, row.PointDiff, {row.EarlyStage, row.MiddleStage, row.LastStage});
    for (const auto& row : MasterTeamTacticChangeDatabase::GetAll())
        SetPlanRow(side.tactics, row.PointDiff, {row.EarlyStage, row.LastStage});
}

// Replaces the default plans with the club's own plans for one of its squads.
void SetClubPlans(MatchSide& side, const Club& club, int teamId) {
    // Only goal differences for which the club has a row are overwritten; the others keep their
    // default.
    for (const auto& row : club.member_changes)
        if (row->user_team_id == teamId)
            SetPlanRow(side.changes, row->point_diff, {row->early_stage, row->middle_stage, row->last_stage});
    for (const auto& row : club.tactic_changes)
        if (row->user_team_id == teamId)
            SetPlanRow(side.tactics, row->point_diff, {row->early_stage, row->last_stage});
}

bool HasMember(const MatchSide& side, int id) {
    return std::ranges::any_of(side.members, [id](const auto& member) { return member->id == id; });
}

// While SideOf is still filling the first slots, later starters aren't in `side.members` yet. This
// check keeps FindReplacement from taking one of them away from his own slot.
bool IsStarterOf(const UserTeam& team, int footballerId) {
    for (int slot = 0; slot < UserTeam::StartSlotCount; slot++)
        if (team.FootballerId(slot) == footballerId) return true;
    return false;
}

int PersonOf(int card) { return FootballerDatabase::Get(card).PersonId; }

// Returns false if the footballer already plays for `side`, or for the opponent, even with a different card.
bool IsAvailable(const UserFootballer& footballer, const MatchSide& side,
                 const std::set<int>& opponentPersons) {
    return !HasMember(side, footballer.id) && !opponentPersons.contains(PersonOf(footballer.footballer_id));
}

// Chooses the club's strongest available footballer for a grid cell, or returns null if there is none.
// `missing` is the footballer to replace, or null if he has left the club. Footballers with the same position
// are preferred, and only goalkeepers replace goalkeepers.
std::shared_ptr<Member> FindReplacement(const Club& club, const MatchSide& side, const UserTeam& team,
                                        int cell, const UserFootballer* missing,
                                        const std::set<int>& opponentPersons) {
    using enum FootballerPositionType;
    std::shared_ptr<Member> best;
    // Pairs are compared by their first value, so the same position outweighs any power: (true,
    // 50) beats (false, 90).
    std::pair<bool, int> bestRating;
    for (const auto& footballer : club.footballers) {
        if (!IsAvailable(*footballer, side, opponentPersons) || IsStarterOf(team, footballer->id)) continue;
        const auto position = footballer->GetBasePosition();
        // If the missing footballer is unknown, each candidate's own position counts as the
        // required one. All of them then pass the next check, and power alone decides.
        const auto requiredPosition = missing ? missing->GetBasePosition() : position;
        if ((position == Gk) != (requiredPosition == Gk)) continue;

        // SideOf sets form and condition only after this choice, so neither influences the
        // comparison.
        auto member = MakeMember(*footballer);
        const std::pair rating(position == requiredPosition, member->PowerOn(cell));
        // On a tie, the footballer who comes first in the club's list stays.
        if (!best || rating > bestRating) {
            best = member;
            bestRating = rating;
        }
    }
    return best;
}

// Returns the footballer who takes a slot of the squad: its member or, if he isn't available, a replacement.
// If there is nobody, the result has the id 0.
std::shared_ptr<Member> MakeMemberForSlot(const Club& club, const MatchSide& side, const UserTeam& team,
                                          int slot, const std::set<int>& opponentPersons) {
    const bool isStarter = slot < UserTeam::StartSlotCount;
    const auto footballer = club.Footballer(team.FootballerId(slot));
    if (footballer && IsAvailable(*footballer, side, opponentPersons)) return MakeMember(*footballer);
    // A bench slot that names nobody from the club stays empty, whereas a starter's slot is always
    // worth a search.
    if (!footballer && !isStarter) return std::make_shared<Member>();

    const int cell = isStarter ? team.Cell(slot) : 0;
    // The replacement may come from the bench. His own slot is handled later, finds him already in
    // `side` and looks for somebody else in turn.
    if (auto replacement = FindReplacement(club, side, team, cell, footballer.get(), opponentPersons))
        return replacement;
    // Without a replacement, a starter plays anyway, because each side needs eleven footballers.
    return footballer && isStarter ? MakeMember(*footballer) : std::make_shared<Member>();
}

}  // namespace

MatchSide::AbilityValues MatchSide::Member::AbilitiesOn(int gridCell) const {
    AbilityValues values = {};
    const float positionFactor =
        GetPositionCorrection(FootballerDatabase::Get(card).AbilityId, GridFromDetailPosition(gridCell));
    // Abilities that the member lacks stay 0.
    for (std::size_t i = 0; i < values.size() && i < abilities.size(); i++) {
        const float equipmentBonus = i < equipment.size() ? static_cast<float>(equipment[i]) / 100 : 0;
        const float factor = positionFactor + equipmentBonus;
        // The equipment bonus is added to the position factor, and form to condition, before the
        // two sums are multiplied. An ability of 81 with a position factor of 0.5, an equipment
        // bonus of 25, a condition of 90 and a form bonus of 5 gives 81 * 0.75 * 95 / 100 = 57.7,
        // rounded down to 57.
        values[i] = std::floor(factor * static_cast<float>(abilities[i]) *
                               static_cast<float>(condition + vital) / 100);
    }
    return values;
}

int MatchSide::Member::PowerOn(int gridCell) const {
    const AbilityValues values = AbilitiesOn(gridCell);
    const FootballerMaster master = FootballerDatabase::Get(card);
    // The position comes from the card, not from the cell. The cell only matters through the
    // values that AbilitiesOn has reduced or raised for it.
    return CalcFootballerPower(FootballerDatabaseExtension::GetBasePosition(master), master.AbilityId,
                               [&](auto type) { return values[*AbilityColumn(type)]; });
}

std::shared_ptr<MatchTeamData> MatchSide::LineUp() const {
    auto team = std::make_shared<MatchTeamData>();
    team->team_type = type;
    for (int slot = 0; slot < std::ssize(members); slot++) {
        team->FootballerId(slot) = members[slot]->id;
        // Only slots on the pitch have a cell in the line-up; bench footballers are listed by id
        // alone.
        if (slot < TeamMembers::FieldSlotCount) team->Cell(slot) = members[slot]->cell;
    }
    team->match_footballer_ck_id = corners;
    team->match_footballer_fk_id = free_kicks;
    team->match_footballer_pk_id = penalties;
    team->match_footballer_captain_id = captain;
    return team;
}

// Checks only that the club still has all starters. Gaps on the bench don't matter, and neither
// does a clash with the opponent.
bool IsComplete(const Club& club, const UserTeam& team) {
    for (int slot = 0; slot < UserTeam::StartSlotCount; slot++)
        if (!club.Footballer(team.FootballerId(slot))) return false;
    return true;
}

std::set<int> PersonsOf(const MatchSide& side) {
    std::set<int> persons;
    // Empty slots have the id 0 and no footballer behind them, so they are left out.
    for (const auto& member : side.members)
        if (member->id) persons.insert(PersonOf(member->card));
    return persons;
}

MatchSide SideOf(const Club& club, const UserTeam& team, std::int64_t kickOff,
                 const std::set<int>& opponentPersons) {
    const bool usesStamina = team.team_type == static_cast<int>(TeamType::Championship);
    MatchSide side;
    side.tactic = team.tactic_id.value_or(balancedTactic);
    // The order matters: each slot is checked against the members added before it, which keeps
    // replacements from appearing twice.
    for (int slot = 0; slot < UserTeam::SlotCount; slot++) {
        auto member = MakeMemberForSlot(club, side, team, slot, opponentPersons);
        member->cell = slot < UserTeam::StartSlotCount ? team.Cell(slot) : 0;
        if (member->id) {
            // Every member with an id was made from one of the club's footballers, so this lookup
            // finds him.
            const UserFootballer& footballer = *club.Footballer(member->id);
            member->vital = FormBonusOf(footballer, kickOff);
            // Chosen by slot, so whoever stands in goal gets the goalkeeper's ratio, whatever his
            // own position is.
            if (usesStamina) member->condition = ConditionOf(footballer, slot == UserTeam::KeeperSlot);
        }
        // Empty members are added too, because skipping one would shift all later slots.
        side.members.push_back(member);
    }

    auto idForRole = [&](const std::optional<int>& chosenId, int defaultSlot) {
        // A chosen footballer who was replaced can't take the role, so it passes to whoever now
        // holds the default slot.
        return chosenId && HasMember(side, *chosenId) ? *chosenId : side.members[defaultSlot]->id;
    };
    side.captain = idForRole(team.user_footballer_captain_id, captainSlot);
    side.free_kicks = idForRole(team.user_footballer_fk_id, freeKickSlot);
    side.corners = idForRole(team.user_footballer_ck_id, cornerSlot);
    side.penalties = idForRole(team.user_footballer_pk_id, penaltySlot);
    SetDefaultPlans(side);
    // Has to follow SetDefaultPlans, which resets both plans.
    SetClubPlans(side, club, team.id);
    side.read_reviews = club.read_reviews;
    return side;
}

MatchSide SideOf(const MasterChallengeTeam& team, const List<MasterChallengeFootballer>& footballers) {
    std::vector<int> ids = team.GetChallengeStartMemberFootballerIDs();
    for (int id : team.GetChallengeBenchFootballerIDs()) ids.push_back(id);
    std::vector<int> cells = team.GetChallengeFootballerCells();
    // The team's list of cells lacks the goalkeeper's, so his is added behind the others. If it
    // has ten cells, the footballer in slot 10 gets it.
    cells.push_back(SquadGKIndexFromGrid);

    MatchSide side;
    side.type = MatchTeamData::TeamType::CPUTeam;
    side.tactic = team.tactics_id.value_or(balancedTactic);
    for (std::size_t slot = 0; slot < ids.size(); slot++) {
        const auto footballer =
            std::ranges::find(footballers, ids[slot], [](const auto& f) { return f->id; });
        // An id without a matching footballer leaves an empty member, so that the slots still line
        // up with `cells`.
        auto member = footballer == footballers.end() ? std::make_shared<Member>() : MakeMember(**footballer);
        member->cell = slot < cells.size() ? cells[slot] : 0;
        side.members.push_back(member);
    }

    // The default is read even if the team names somebody, so `ids` needs at least four entries,
    // up to `cornerSlot`.
    side.captain = team.footballer_captain_id.value_or(ids[captainSlot]);
    side.free_kicks = team.footballer_fk_id.value_or(ids[freeKickSlot]);
    side.corners = team.footballer_ck_id.value_or(ids[cornerSlot]);
    side.penalties = team.footballer_pk_id.value_or(ids[penaltySlot]);
    SetDefaultPlans(side);
    return side;
}

}  // namespace sample
