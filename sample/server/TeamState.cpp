/*
 * Keeps the state of one side during a match: who is in goal, who plays outfield, who sits on the
 * bench, and how strong they are. The constructor builds one state per occupied slot, and
 * `keeper`, `outfieldPlayers` and `bench` merely point to these states. `Enter` computes the
 * values that depend on a footballer's cell, both at the start and in `Substitute`. Tactic and
 * form aren't stored in these values. `Ability` applies them at each call, and the goalkeeper and
 * possession strengths build on it.
 */
#include "sample/server/TeamState.h"

#include <algorithm>
#include <functional>

#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/match/MasterFieldDatabase.h"
#include "game/masterdata/match/MasterGkParameterDatabase.h"
#include "game/masterdata/skill/MasterSkillCaptainDatabase.h"
#include "game/net/club/UserTeam.h"

namespace sample {

using namespace game;
using enum FootballerAbilityType;

namespace {

constexpr std::size_t keeperSlot = TeamMembers::KeeperSlot, firstBenchSlot = TeamMembers::StartSlotCount;
constexpr int tirednessThreshold = 95;  // footballers whose condition is below this percentage count as tired

// Returns how much a footballer on this grid cell counts in the battle for possession.
int PossessionWeight(int cell) {
    // The table is read once, on the first call, and then shared by all matches.
    static const std::map<int, int> weights = [] {
        std::map<int, int> all;
        for (const auto& row : MasterFieldDatabase::GetAll()) all[row.Position] = row.Weight;
        return all;
    }();
    auto found = weights.find(cell);
    // A cell without a row in the table counts with the neutral weight 1.
    return found == weights.end() ? 1 : found->second;
}

MasterGkParameterMaster KeeperWeights(int cell) {
    static const auto rows = MasterGkParameterDatabase::GetAll();
    for (const auto& row : rows)
        if (row.Position == cell) return row;
    // A cell without its own row uses the first row, so the table must not be empty.
    return rows.front();
}

// Returns the captain skill's multipliers for the abilities. They apply to all footballers of the side for
// the whole match, even if the captain leaves the pitch.
MatchSide::AbilityValues CaptainFactors(const MatchSide& side) {
    using Skill = MasterSkillCaptainMaster;
    // `Enter` multiplies factor i by ability i, so these columns must have the same order as
    // `AbilityValues` and at least as many entries.
    static constexpr int Skill::*columns[] = {&Skill::Pas, &Skill::Dri, &Skill::Sho, &Skill::Cut, &Skill::Tkl,
                                              &Skill::Blk, &Skill::Sav, &Skill::Rsh, &Skill::Sep, &Skill::Vsn,
                                              &Skill::Men, &Skill::Jdg, &Skill::Rea};
    MatchSide::AbilityValues factors;
    factors.fill(1);
    const auto captain =
        std::ranges::find(side.members, side.captain, [](const auto& member) { return member->id; });
    // Without a captain among the members, or without a captain skill, all factors stay 1 and
    // change nothing.
    if (captain == side.members.end()) return factors;

    const auto card = FootballerDatabase::Get((*captain)->card);
    const int skillId = FootballerDatabaseExtension::GetCaptainSkillID(card);
    const auto skill = MasterSkillCaptainDatabase::TryGet(skillId);
    if (!skill) return factors;
    // The columns are percentages on top of 1. For example, 5 gives the factor 1.05, which turns
    // an ability of 80 into 84.
    for (std::size_t i = 0; i < factors.size(); i++)
        factors[i] += static_cast<float>((*skill).*columns[i]) / 100;
    return factors;
}

std::shared_ptr<PlayerResult> MakeEmptyResult(const MatchSide::Member& member) {
    auto result = std::make_shared<PlayerResult>();
    result->user_footballer = std::make_shared<MatchApiReceiveData::MatchFootballer>();
    result->user_footballer->id = member.id;
    result->user_footballer->footballer_id = member.card;
    result->user_footballer->level = member.level;
    return result;
}

// The role comes from the card, not from the cell where the footballer plays. The threshold is
// exclusive: a condition of 94 counts as tired, 95 doesn't.
FootballerStats MakeEmptyStats(const MatchSide::Member& member) {
    const FootballerMaster card = FootballerDatabase::Get(member.card);
    return {.cardId = member.card,
            .role = FootballerDatabaseExtension::GetBasePosition(card),
            .isTired = member.condition < tirednessThreshold};
}

// Returns how much a side's tactic raises or lowers its footballers' abilities.
int AdjustmentFor(const TeamTacticMaster& tactic, FootballerAbilityType type) {
    switch (type) {
        case Pas:
            return tactic.AdjustPas;
        case Dri:
            return tactic.AdjustDri;
        case Sho:
            return tactic.AdjustSho;
        case Cut:
            return tactic.AdjustCut;
        case Tkl:
            return tactic.AdjustTkl;
        case Blk:
            return tactic.AdjustBlk;
        case Sav:
            return tactic.AdjustSav;
        case Rsh:
            return tactic.AdjustRsh;
        default:
            // Other abilities, such as vision and composure, have no adjustment of their own.
            return 0;
    }
}

}  // namespace

TeamState::TeamState(const MatchSide& side, PlayerResults& results)
    : side(side),
      captainFactors(CaptainFactors(side)),
      substitutionsLeft(ConfigDatabase::GetConfig<int>("MEMBER_CHANGEABLE_COUNT")) {
    // `outfieldPlayers` and `bench` contain pointers to the elements of this vector, so it must not
    // reallocate.
    footballers.reserve(side.members.size());
    for (std::size_t slot = 0; slot < side.members.size(); slot++) {
        const MatchSide::Member& member = *side.members[slot];
        // Skipped slots still advance `slot`, so the goalkeeper and the bench are recognised
        // correctly despite gaps.
        if (!member.id) continue;  // an empty slot
        results.push_back(MakeEmptyResult(member));
        // The state keeps only a plain pointer to the result. `results` owns it and must keep it
        // for as long as this state is used.
        FootballerState& footballer = footballers.emplace_back(FootballerState{
            .member = &member, .result = results.back().get(), .stats = MakeEmptyStats(member)});
        // Substitutes don't get a cell, power or abilities until `Substitute` calls `Enter` for
        // them.
        if (slot >= firstBenchSlot) {
            bench.push_back(&footballer);
            continue;
        }

        Enter(footballer, member.cell);
        if (slot == keeperSlot)
            keeper = &footballer;
        else
            outfieldPlayers.push_back(&footballer);
    }
    SetTactic(side.tactic);
}

void TeamState::Enter(FootballerState& footballer, int cell) {
    footballer.cell = cell;
    footballer.power = footballer.member->PowerOn(cell);
    footballer.abilities = footballer.member->AbilitiesOn(cell);
    // The abilities were just read afresh from the member, so the captain's factors are applied
    // only once. `power` doesn't include them.
    std::ranges::transform(footballer.abilities, captainFactors, footballer.abilities.begin(),
                           std::multiplies());
    footballer.stats.isOutOfPosition = footballer.power < footballer.member->PowerOn(0);
    footballer.result->is_participated = 1;
}

FootballerState* TeamState::FindOutfieldPlayer(int id) const {
    auto found = std::ranges::find(outfieldPlayers, id, &FootballerState::Id);
    return found == outfieldPlayers.end() ? nullptr : *found;
}

// Compares persons instead of footballer ids, because different cards can show the same person.
// The bench isn't searched.
FootballerState* TeamState::FindPerson(int person) const {
    auto isPerson = [person](const FootballerState* footballer) {
        return footballer && FootballerDatabase::Get(footballer->member->card).PersonId == person;
    };
    const auto found = std::ranges::find_if(outfieldPlayers, isPerson);
    if (found != outfieldPlayers.end()) return *found;
    return isPerson(keeper) ? keeper : nullptr;
}

void TeamState::SetTactic(int id) { tactic = TeamTacticDatabase::Get(id); }

// Returns a footballer's effective ability. For passes, it is the average of passing and vision. For shots,
// it is the average of shooting and composure.
float TeamState::Ability(const FootballerState& footballer, FootballerAbilityType type) const {
    FootballerAbilityType secondType = type;
    if (type == Pas) secondType = Vsn;
    if (type == Sho) secondType = Men;
    const float average =
        (footballer.abilities[*AbilityColumn(type)] + footballer.abilities[*AbilityColumn(secondType)]) / 2;
    // With passing 80, vision 60, an adjustment of 5 and a form of 1.1, a pass gets (70 + 5) * 1.1
    // = 82.5. The lower limit keeps the result positive even with a large negative adjustment.
    return std::max(1.0f, (average + static_cast<float>(AdjustmentFor(tactic, type))) * form);
}

// Returns the goalkeeper's ability against a shot. The shooter's position determines how much saving and
// rushing out count. Positioning makes up a fifth of the result.
float TeamState::KeeperAbility(int cell) const {
    auto ability = [this](FootballerAbilityType type) { return Ability(*keeper, type); };
    const float saving = (ability(Sav) + ability(Rea)) / 2;
    const float rushingOut = (ability(Rsh) + ability(Jdg)) / 2;

    const auto weights = KeeperWeights(cell);
    // The weights are percentages. Saving 80 and rushing out 60 with weights 70 and 30 give a
    // reach of 74. With positioning 64, the method returns (4 * 74 + 64) / 5 = 72.
    const float reach =
        (saving * static_cast<float>(weights.Sav) + rushingOut * static_cast<float>(weights.Rsh)) / 100;
    return (4 * reach + ability(Set)) / 5;
}

float TeamState::PossessionStrength() const {
    // Starts at 1, so that the strength isn't zero when no outfield players are left.
    float sum = 1;
    for (const FootballerState* footballer : outfieldPlayers) {
        const float strength = Ability(*footballer, Pas) + Ability(*footballer, Dri) +
                               Ability(*footballer, Cut) + Ability(*footballer, Tkl);
        sum += strength * static_cast<float>(PossessionWeight(footballer->cell));
    }
    return sum;
}

// Footballers in `halfRow` count half: three in `row` and two in `halfRow` give 4. The goalkeeper
// isn't counted.
float TeamState::CountInRows(int row, int halfRow) const {
    float count = 0;
    for (const FootballerState* footballer : outfieldPlayers) {
        if (footballer->Row() == row) count += 1;
        if (footballer->Row() == halfRow) count += 0.5f;
    }
    return count;
}

FootballerGroup TeamState::Replacements(const FootballerState& out) const {
    FootballerGroup replacements;
    if (substitutionsLeft < 1) return replacements;
    // Compares the roles of the cards, so a footballer who plays out of position is replaced by
    // one who matches his card, not his cell.
    for (FootballerState* footballer : bench)
        if (footballer->stats.role == out.stats.role) replacements.push_back(footballer);
    return replacements;
}

FootballerState* TeamState::ReserveKeeper() const {
    if (substitutionsLeft < 1) return nullptr;
    const auto found = std::ranges::find(bench, FootballerPositionType::Gk,
                                         [](FootballerState* footballer) { return footballer->stats.role; });
    return found == bench.end() ? nullptr : *found;
}

// `out` must be on the pitch and `in` on the bench. The caller checks `substitutionsLeft`
// beforehand, for example through `Replacements`. `out` isn't put on the bench, so he can't
// return.
void TeamState::Substitute(FootballerState& out, FootballerState& in) {
    substitutionsLeft--;
    Enter(in, out.cell);
    in.result->changed_from_user_footballer_id = out.Id();
    std::erase(bench, &in);
    if (keeper == &out)
        keeper = &in;
    else
        *std::ranges::find(outfieldPlayers, &out) = &in;
}

// Uses up no substitution and leaves the footballer's state and result intact. It has no effect on
// the goalkeeper.
void TeamState::LeavePitch(FootballerState& footballer) { std::erase(outfieldPlayers, &footballer); }

void TeamState::ReplaceSentOffKeeper(FootballerState& in, FootballerState& out) {
    // The reserve takes over the goalkeeper's cell, but an outfield player makes room for him.
    // `Substitute` records the goalkeeper as the replaced footballer, so the id of `out` must be
    // written afterwards. The side ends up with one outfield player fewer.
    Substitute(*keeper, in);
    in.result->changed_from_user_footballer_id = out.Id();
    LeavePitch(out);
}

}  // namespace sample
