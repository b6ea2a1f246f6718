#include "sample/server/MatchPlay.h"

#include <algorithm>
#include <cmath>

#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/match/HighlightAction.h"
#include "game/masterdata/match/MatchFoulHighlightPickupDatabase.h"
#include "game/masterdata/match/MatchFreekickHighlightPickupDatabase.h"
#include "game/masterdata/match/MatchHighlightPickupDatabase.h"
#include "game/masterdata/skill/MasterSkillSpecialDatabase.h"

namespace sample {

using namespace game;

namespace {

using Member = MatchSide::Member;
using Result = MatchApiReceiveData::UserFootballeGameResult;
using Scene = MatchApiReceiveData::UserGameScene;
using enum FootballerAbilityType;

constexpr int keeperSlot = 10, firstBenchSlot = 11;

// One side during the match.
struct Eleven {
    const MatchSide* side;
    std::vector<const Member*> field;  // who plays now, without the keeper
    std::vector<const Member*> bench;
    List<Result>* results;
    int skills = 0;

    const Member& Keeper() const { return side->members[keeperSlot]; }
};

class Match {
public:
    Match(const MatchSide& home, const MatchSide& away, const Goals& goals, int statusId,
          std::mt19937& random)
        : random(random), statusId(statusId) {
        match.goals = goals;
        match.home_match_team = LineUp(home);
        match.away_match_team = LineUp(away);
        sides[0] = Enter(home, match.home_players);
        sides[1] = Enter(away, match.away_players);
    }

    PlayedMatch Play() {
        for (int half : {1, 2}) PlayHalf(half);
        Rate();
        return std::move(match);
    }

private:
    enum class Outcome { Goal, Saved, Blocked, Lost, Foul, Change };
    struct Turn {
        int side;  // 0 the home side
        Outcome outcome;
    };

    int Pick(int from, int to) { return std::uniform_int_distribution(from, to)(random); }
    template <class T>
    const T& PickOne(const std::vector<T>& list) {
        return list[Pick(0, static_cast<int>(list.size()) - 1)];
    }

    static std::shared_ptr<MatchTeamData> LineUp(const MatchSide& side);
    Eleven Enter(const MatchSide& side, List<Result>& results);
    Result& ResultOf(const Eleven& eleven, int id);

    void PlayHalf(int half);
    void PlayAttack(int half, int turn, const Turn& what);
    bool PlaySpecialSkill(int half, int turn, int side);
    void PlayFoul(int half, int turn, int side);
    void PlayChange(int half, int turn, int side);
    const Member& PickAttacker(const Eleven& eleven);
    const Member& PickDefender(const Eleven& eleven);
    int UseSkill(Eleven& eleven, const Member& member);
    void Decide(Eleven& winner, const Member& strong, float& high, int& skill, float low);
    void Rate();

    PlayedMatch match;
    std::mt19937& random;
    int statusId;
    Eleven sides[2];
};

std::shared_ptr<MatchTeamData> Match::LineUp(const MatchSide& side) {
    auto team = std::make_shared<MatchTeamData>();
    team->team_type = side.type;
    for (std::size_t i = 0; i < side.members.size(); i++) {
        const int slot = static_cast<int>(i);
        team->Footballer(slot) = side.members[i].id;
        if (slot < TeamMembers::FieldSlots) team->Position(slot) = side.members[i].cell;
    }
    team->match_footballer_ck_id = team->match_footballer_fk_id = side.setPieces;
    team->match_footballer_pk_id = team->match_footballer_captain_id = side.captain;
    return team;
}

Eleven Match::Enter(const MatchSide& side, List<Result>& results) {
    Eleven eleven{&side, {}, {}, &results};
    for (std::size_t i = 0; i < side.members.size(); i++) {
        const Member& member = side.members[i];
        if (!member.id) continue;
        if (i < keeperSlot) eleven.field.push_back(&member);
        if (i >= firstBenchSlot) eleven.bench.push_back(&member);
        auto result = std::make_shared<Result>();
        result->user_footballer = std::make_shared<MatchApiReceiveData::MatchFootballer>();
        result->user_footballer->id = member.id;
        result->user_footballer->footballer_id = member.card;
        result->user_footballer->level = member.level;
        result->is_participated = i < firstBenchSlot;
        result->rating = 6;
        results.push_back(result);
    }
    return eleven;
}

Result& Match::ResultOf(const Eleven& eleven, int id) {
    return **std::ranges::find_if(*eleven.results,
                                  [id](const auto& result) { return result->user_footballer->id == id; });
}

// The goals come at any time between attacks that fail, a foul now and then, and changes late in the match.
void Match::PlayHalf(int half) {
    std::vector<Turn> turns;
    for (int side : {0, 1}) {
        int goals = (side == 0 ? match.goals.home : match.goals.away)[half - 1];
        for (int i = 0; i < goals; i++) turns.push_back({side, Outcome::Goal});
        for (int i = Pick(1, 2); i > 0; i--)
            turns.push_back({side, PickOne<Outcome>({Outcome::Saved, Outcome::Blocked, Outcome::Lost})});
        if (Pick(1, 100) <= 25) turns.push_back({side, Outcome::Foul});
    }
    std::ranges::shuffle(turns, random);
    if (half == 2)
        for (int side : {0, 1})
            turns.insert(
                turns.begin() + Pick(static_cast<int>(turns.size()) / 2, static_cast<int>(turns.size())),
                {side, Outcome::Change});
    int number = 0;
    for (const Turn& turn : turns) {
        number++;
        if (turn.outcome == Outcome::Foul)
            PlayFoul(half, number, turn.side);
        else if (turn.outcome == Outcome::Change)
            PlayChange(half, number, turn.side);
        else if (turn.outcome != Outcome::Goal || !PlaySpecialSkill(half, number, turn.side))
            PlayAttack(half, number, turn);
    }

    auto result = std::make_shared<MatchApiReceiveData::UserHalfGameResult>();
    result->user_match_status_id = statusId;
    result->game_progress = half;
    float home = sides[0].side->Strength(), away = sides[1].side->Strength();
    result->home_team_control_power = std::round(100 * home / (home + away)) + Pick(-6, 6);
    result->away_team_control_power = 100 - result->home_team_control_power;
    result->home_team_score = match.goals.home[0] + (half == 2 ? match.goals.home[1] : 0);
    result->away_team_score = match.goals.away[0] + (half == 2 ? match.goals.away[1] : 0);
    result->home_team_skill_performed_count = sides[0].skills;
    result->away_team_skill_performed_count = sides[1].skills;
    match.half_game_results.push_back(result);
}

// Those further up come first: rows of the pitch count from the attack.
const Member& Match::PickAttacker(const Eleven& eleven) {
    std::vector<const Member*> candidates;
    for (const Member* member : eleven.field)
        for (int row = member->cell / 10; row < 5; row++) candidates.push_back(member);
    return candidates.empty() ? *PickOne(eleven.field) : *PickOne(candidates);
}

const Member& Match::PickDefender(const Eleven& eleven) {
    std::vector<const Member*> candidates;
    for (const Member* member : eleven.field)
        for (int row = member->cell / 10; row > 3; row--) candidates.push_back(member);
    return candidates.empty() ? *PickOne(eleven.field) : *PickOne(candidates);
}

// His first normal skill, or 0.
int Match::UseSkill(Eleven& eleven, const Member& member) {
    FootballerMaster card = FootballerDatabase::Get(member.card);
    bool isNormal = card.SkillId1 > 0 && card.SkillId1 < 2000;
    if (isNormal) eleven.skills++;
    return isNormal ? card.SkillId1 : 0;
}

// A skill lifts the winner above the other where his ability doesn't do it alone.
void Match::Decide(Eleven& winner, const Member& strong, float& high, int& skill, float low) {
    if (high > low) return;
    skill = UseSkill(winner, strong);
    high = std::floor(low) + Pick(1, 9);
}

void Match::PlayAttack(int half, int number, const Turn& turn) {
    struct Duel {
        HighlightActionType type;
        FootballerAbilityType attack, defence;
    };
    static constexpr Duel duels[] = {{HighlightActionType::Dri, Dri, Tkl},
                                     {HighlightActionType::Pas, Pas, Cut},
                                     {HighlightActionType::Sho_Blk, Sho, Blk},
                                     {HighlightActionType::Sho_Gk, Sho, Blk}};
    const Duel& duel = duels[Pick(0, 3)];
    bool isWon = turn.outcome != Outcome::Lost;
    auto shot = turn.outcome == Outcome::Goal      ? HighlightShootResultType::Success
                : turn.outcome == Outcome::Blocked ? HighlightShootResultType::Block
                                                   : HighlightShootResultType::Failure;
    std::vector<int> rows;
    for (const auto& row : MatchHighlightPickupDatabase::GetAll())
        if (row.ActionType == static_cast<int>(duel.type) && row.ActionResult == (isWon ? 1 : 2) &&
            row.ShootResult == static_cast<int>(shot))
            rows.push_back(row.Id);

    Eleven &own = sides[turn.side], &other = sides[1 - turn.side];
    const Member &attacker = PickAttacker(own), &defender = PickDefender(other);
    const Member &shooter = PickAttacker(own), &keeper = other.Keeper(), &helper = PickDefender(other);
    bool isBlocked = turn.outcome == Outcome::Blocked;
    const Member& blocker = isBlocked ? helper : keeper;

    auto scene = std::make_shared<Scene>();
    scene->user_match_status_id = statusId;
    scene->game_progress = half, scene->turn = number;
    scene->highlight_pickup_id = rows.empty() ? 0 : PickOne(rows);
    scene->is_home_turn = turn.side == 0;
    scene->attacker_footballer_id = attacker.id, scene->defender_footballer_id = defender.id;
    scene->attacker_base_power = scene->attacker_buff_power = attacker.Ability(duel.attack);
    scene->defender_base_power = scene->defender_buff_power = defender.Ability(duel.defence);
    if (isWon)
        Decide(own, attacker, scene->attacker_buff_power, scene->attacker_skill_id,
               scene->defender_buff_power);
    else
        Decide(other, defender, scene->defender_buff_power, scene->defender_skill_id,
               scene->attacker_buff_power);
    if (isWon) {
        scene->shooter_footballer_id = shooter.id, scene->blocker_footballer_id = blocker.id;
        scene->shooter_base_power = scene->shooter_buff_power = shooter.Ability(Sho);
        scene->keeper_base_power = scene->keeper_buff_power = blocker.Ability(isBlocked ? Blk : Sav);
        if (turn.outcome == Outcome::Goal)
            Decide(own, shooter, scene->shooter_buff_power, scene->shooter_skill_id,
                   scene->keeper_buff_power);
        else
            Decide(other, blocker, scene->keeper_buff_power, scene->keeper_skill_id,
                   scene->shooter_buff_power);
        ResultOf(own, shooter.id).shoot_count++;
    }
    scene->keeper_footballer_id = keeper.id;

    // The scenes of a highlight follow one another: first the duel, then the shot.
    scene->scene_attacker_footballer1_id = scene->scene_attacker_footballer2_id = attacker.id;
    scene->scene_attacker_footballer3_id = scene->scene_attacker_footballer4_id =
        scene->scene_attacker_footballer5_id = shooter.id;
    scene->scene_defender_footballer1_id = scene->scene_defender_footballer2_id = defender.id;
    scene->scene_defender_footballer3_id = scene->scene_defender_footballer4_id =
        scene->scene_defender_footballer5_id = isWon ? blocker.id : helper.id;
    static constexpr int Scene::*attackers[] = {
        &Scene::attacker_mob_footballer1_id, &Scene::attacker_mob_footballer2_id,
        &Scene::attacker_mob_footballer3_id, &Scene::attacker_mob_footballer4_id,
        &Scene::attacker_mob_footballer5_id, &Scene::attacker_mob_footballer6_id,
        &Scene::attacker_mob_footballer7_id, &Scene::attacker_mob_footballer8_id};
    static constexpr int Scene::*defenders[] = {
        &Scene::defender_mob_footballer1_id, &Scene::defender_mob_footballer2_id,
        &Scene::defender_mob_footballer3_id, &Scene::defender_mob_footballer4_id,
        &Scene::defender_mob_footballer5_id, &Scene::defender_mob_footballer6_id,
        &Scene::defender_mob_footballer7_id};
    auto addOthers = [&](const Eleven& eleven, auto& slots, std::initializer_list<int> known) {
        std::size_t slot = 0;
        for (const Member* member : eleven.field)
            if (slot < std::size(slots) && std::ranges::find(known, member->id) == known.end())
                (*scene).*slots[slot++] = member->id;
    };
    addOthers(own, attackers, {attacker.id, shooter.id});
    addOthers(other, defenders, {defender.id, blocker.id, helper.id});
    match.key_scenes.push_back(scene);

    for (int id : {attacker.id, shooter.id}) ResultOf(own, id).scene_count++;
    for (int id : {defender.id, blocker.id}) ResultOf(other, id).scene_count++;
    ResultOf(isWon ? own : other, isWon ? attacker.id : defender.id).rating += 0.3f;
    if (turn.outcome == Outcome::Goal) {
        match.scorers.push_back(shooter.id);
        ResultOf(own, shooter.id).rating += 1;
        ResultOf(other, keeper.id).rating -= 0.4f;
    } else if (isWon) {
        ResultOf(other, blocker.id).rating += 0.5f;
    }
}

// Somebody's own way of scoring, when he, or everybody it takes, is on the pitch.
bool Match::PlaySpecialSkill(int half, int number, int side) {
    static constexpr int attacking = 1;
    if (Pick(1, 100) > 40) return false;
    Eleven& own = sides[side];
    auto find = [&](int person) -> const Member* {
        for (const Member* member : own.field)
            if (FootballerDatabase::Get(member->card).PersonId == person) return member;
        return nullptr;
    };
    for (const auto& skill : MasterSkillSpecialDatabase::GetAll()) {
        const Member* performer = find(skill.ShooterPersonId);
        bool isComplete = performer != nullptr;
        for (int person : {skill.PersonId2, skill.PersonId3, skill.PersonId4})
            isComplete &= !person || find(person);
        if (skill.Type != attacking || !isComplete) continue;
        auto phase = std::make_shared<UserGameSpecialPhase>();
        phase->id = static_cast<int>(match.special_scenes.size()) + 1;
        phase->match_id = statusId;
        phase->game_progress = half, phase->turn = number;
        phase->is_home = phase->is_home_team_performed = side == 0;
        phase->special_skill_id = skill.Id;
        // Skills are numbered like their scenes: 3013 is 901, 4013 is 911.
        phase->skill_id = (skill.Id > 910 ? 4003 + (skill.Id - 910) * 10 : 3003 + (skill.Id - 900) * 10);
        phase->keeper_id = sides[1 - side].Keeper().id;
        phase->defender_mob_footballer_id1 = PickDefender(sides[1 - side]).id;
        match.special_scenes.push_back(phase);
        own.skills++;
        match.scorers.push_back(performer->id);
        Result& result = ResultOf(own, performer->id);
        result.shoot_count++, result.scene_count++;
        result.rating += 1.4f;
        return true;
    }
    return false;
}

// A defender brings an attacker down; the free kick is saved.
void Match::PlayFoul(int half, int number, int side) {
    Eleven &own = sides[side], &other = sides[1 - side];
    const Member &fouler = PickDefender(other), &fouled = PickAttacker(own), &keeper = other.Keeper();
    auto phase = std::make_shared<UserGameAccidentPhase>();
    phase->id = static_cast<int>(match.accident_scenes.size()) + 1;
    phase->match_id = statusId;
    phase->game_progress = half, phase->turn = number, phase->is_home = side == 0;
    phase->foul_footballer_id = fouler.id, phase->injured_footballer_id = fouled.id;
    phase->intcard_type = Pick(0, 1);
    phase->set_play_type = 1;
    phase->shooter_id = own.side->setPieces ? own.side->setPieces : fouled.id;
    phase->keeper_id = keeper.id;
    phase->keeper_base_power = phase->keeper_buff_power = keeper.Ability(Sav);
    phase->shooter_base_power = phase->shooter_buff_power =
        std::min(fouled.Ability(Sho), keeper.Ability(Sav) - 1);
    for (const auto& row : MatchFoulHighlightPickupDatabase::GetAll())
        if (!row.Injury && row.CardType == phase->intcard_type) phase->foul_highlight_id = row.HighlightId;
    for (const auto& row : MatchFreekickHighlightPickupDatabase::GetAll())
        if (row.Type == phase->set_play_type && !row.IsGoal) phase->freekick_highlight_id = row.HighlightId;
    match.accident_scenes.push_back(phase);
    Result& result = ResultOf(other, fouler.id);
    result.foul_count++, result.yellow_card_count += phase->intcard_type;
    result.rating -= 0.5f;
}

void Match::PlayChange(int half, int number, int side) {
    Eleven& own = sides[side];
    if (own.bench.empty()) return;
    std::size_t out = Pick(0, static_cast<int>(own.field.size()) - 1),
                in = Pick(0, static_cast<int>(own.bench.size()) - 1);
    auto change = std::make_shared<UserGameActionTurn>();
    change->id = static_cast<int>(match.action_scenes.size()) + 1;
    change->match_id = statusId;
    change->game_progress = half, change->turn = number, change->is_home = side == 0;
    change->out_footballer_id = own.field[out]->id, change->in_footballer_id = own.bench[in]->id;
    change->from_tactic_id = change->to_tactic_id = own.side->tactic;
    match.action_scenes.push_back(change);
    Result& result = ResultOf(own, change->in_footballer_id);
    result.is_participated = 1;
    result.changed_from_user_footballer_id = change->out_footballer_id;
    own.field[out] = own.bench[in];
    own.bench.erase(own.bench.begin() + static_cast<std::ptrdiff_t>(in));
}

void Match::Rate() {
    Result* best = nullptr;
    for (List<Result>* players : {&match.home_players, &match.away_players})
        for (auto& result : *players) {
            result->rating = result->is_participated ? std::clamp(result->rating, 4.0f, 10.0f) : 0;
            if (best && best->rating >= result->rating) continue;
            best = result.get();
            match.isBestAtHome = players == &match.home_players;
        }
    if (!best) return;
    best->is_mom = 1;
    match.bestFootballer = best->user_footballer->id;
}

}  // namespace

float MatchSide::Strength() const {
    float sum = 0;
    for (std::size_t i = 0; i < members.size() && i <= keeperSlot; i++) {
        const Member& member = members[i];
        using enum FootballerAbilityType;
        sum += i == keeperSlot ? (member.Ability(Sav) + member.Ability(Rsh) + member.Ability(Rea)) / 3
                               : (member.Ability(Pas) + member.Ability(Dri) + member.Ability(Sho) +
                                  member.Ability(Cut) + member.Ability(Tkl) + member.Ability(Blk)) /
                                     6;
    }
    return std::max(1.0f, sum);
}

MatchSide SideOf(const Club& club, const UserTeam& team) {
    using F = UserFootballer;
    struct Fields {
        FootballerAbilityType type;
        std::optional<int> F::*base, F::*point;
    };
    static constexpr Fields fields[] = {
        {Pas, &F::pas_base, &F::pas_point}, {Dri, &F::dri_base, &F::dri_point},
        {Sho, &F::sho_base, &F::sho_point}, {Cut, &F::cut_base, &F::cut_point},
        {Tkl, &F::tkl_base, &F::tkl_point}, {Blk, &F::blk_base, &F::blk_point},
        {Sav, &F::sav_base, &F::sav_point}, {Rsh, &F::rsh_base, &F::rsh_point},
        {Set, &F::sep_base, &F::sep_point}, {Vsn, &F::vsn_base, &F::vsn_point},
        {Men, &F::men_base, &F::men_point}, {Jdg, &F::jdg_base, &F::jdg_point},
        {Rea, &F::rea_base, &F::rea_point}};
    MatchSide side;
    side.tactic = team.tactic_id.value_or(3);
    for (int slot = 0; slot < UserTeam::Slots; slot++) {
        Member member;
        if (auto footballer = club.Footballer(team.Footballer(slot))) {
            member.id = footballer->id, member.card = footballer->footballer_id,
            member.level = footballer->level;
            for (const Fields& field : fields)
                member.abilities[static_cast<int>(field.type)] = static_cast<float>(
                    ((*footballer).*field.base).value_or(0) + ((*footballer).*field.point).value_or(0));
        }
        member.cell = slot < UserTeam::StartSlots ? team.Position(slot) : 0;
        side.members.push_back(member);
    }
    side.captain = team.user_footballer_captain_id.value_or(0);
    side.setPieces = team.user_footballer_fk_id.value_or(0);
    if (!side.captain) side.captain = side.members[0].id;
    if (!side.setPieces) side.setPieces = side.members[2].id;
    return side;
}

MatchSide SideOf(const MasterChallengeTeam& team, const List<MasterChallengeFootballer>& footballers) {
    using F = MasterChallengeFootballer;
    static constexpr std::pair<FootballerAbilityType, std::optional<int> F::*> fields[] = {
        {Pas, &F::pas}, {Dri, &F::dri}, {Sho, &F::sho}, {Cut, &F::cut}, {Tkl, &F::tkl},
        {Blk, &F::blk}, {Sav, &F::sav}, {Rsh, &F::rsh}, {Set, &F::sep}, {Vsn, &F::vsn},
        {Men, &F::men}, {Jdg, &F::jdg}, {Rea, &F::rea}};
    const int cells[] = {team.footballer_1_pos,
                         team.footballer_2_pos,
                         team.footballer_3_pos,
                         team.footballer_4_pos,
                         team.footballer_5_pos,
                         team.footballer_6_pos,
                         team.footballer_7_pos,
                         team.footballer_8_pos,
                         team.footballer_9_pos,
                         team.footballer_10_pos,
                         90};
    MatchSide side;
    side.type = MatchTeamData::TeamType::CPUTeam;
    side.tactic = team.tactics_id.value_or(3);
    std::vector<int> ids = team.GetChallengeStartMemberFootballerIDs();
    for (int id : team.GetChallengeBenchFootballerIDs()) ids.push_back(id);
    for (std::size_t i = 0; i < ids.size(); i++) {
        Member member;
        for (const auto& footballer : footballers) {
            if (footballer->id != ids[i]) continue;
            member.id = footballer->id, member.card = footballer->footballer_id,
            member.level = footballer->level;
            for (auto [type, field] : fields)
                member.abilities[static_cast<int>(type)] =
                    static_cast<float>(((*footballer).*field).value_or(0));
        }
        member.cell = i < std::size(cells) ? cells[i] : 0;
        side.members.push_back(member);
    }
    side.captain = team.footballer_captain_id.value_or(0);
    side.setPieces = team.footballer_fk_id.value_or(0);
    return side;
}

// Six chances a half; the stronger side uses more of them.
Goals DrawGoals(const MatchSide& home, const MatchSide& away, std::mt19937& random) {
    float ratio = home.Strength() / away.Strength();
    auto draw = [&](float advantage) {
        float chance = std::clamp(0.12f * std::pow(advantage, 4.0f), 0.02f, 0.4f);
        int goals = 0;
        for (int i = 0; i < 6; i++) goals += std::uniform_real_distribution<float>(0, 1)(random) < chance;
        return goals;
    };
    Goals goals;
    for (int half : {0, 1}) {
        goals.home[half] = draw(ratio * 1.02f);
        goals.away[half] = draw(1 / ratio);
    }
    return goals;
}

Goals SpreadGoals(int home, int away, std::mt19937& random) {
    Goals goals;
    for (int i = 0; i < home; i++) goals.home[random() % 2]++;
    for (int i = 0; i < away; i++) goals.away[random() % 2]++;
    return goals;
}

PlayedMatch PlayMatch(const MatchSide& home, const MatchSide& away, const Goals& goals, int statusId,
                      std::mt19937& random) {
    return Match(home, away, goals, statusId, random).Play();
}

}  // namespace sample
