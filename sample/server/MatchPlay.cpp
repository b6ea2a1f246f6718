#include "sample/server/MatchPlay.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/match/MasterMatchFinalizePhaseHighlightDatabase.h"
#include "game/masterdata/match/MatchHighlightDatabase.h"
#include "game/masterdata/skill/MasterSkillSpecialDatabase.h"
#include "game/masterdata/skill/SkillNormalDatabase.h"
#include "sample/server/Eleven.h"
#include "sample/server/Films.h"

namespace sample {

using namespace game;

namespace {

using Action = HighlightActionType;
using Duel = HighlightActionResultType;
using Shot = HighlightShootResultType;
using Scene = MatchApiReceiveData::UserGameScene;
using enum FootballerAbilityType;

constexpr int turnsOfHalf = 10, fewestMen = 7;
constexpr int middleOfGoal = 13, freeKickCell = 23;
constexpr int headerSkill = 103;  // its levels follow as the last digit
// What keepers have ahead of who shoots: they see it coming.
constexpr float initiative = 1.08f;  // of who has the ball
constexpr float keeperInPlay = 1.12f, keeperAtPenalty = 0.88f, keeperAtFreeKick = 1.4f, keeperAtCorner = 1.4f;

// What somebody brings into a duel.
struct Hand {
    Man* man = nullptr;
    float base = 0, buff = 0;  // with his skill
    int skill = 0;
};

struct Attack {
    Action action = {};
    Duel duel = {};
    Shot shot = {};
    Films::Wing wing = Films::Middle;
    Hand attacker, defender;  // of the duel
    Hand shooter, stopper;    // of the shot; nobody when the ball is lost before
    Man *partner = nullptr, *starter = nullptr;

    bool IsGoal() const { return shot == Shot::Success; }
};

class Match {
public:
    Match(const MatchSide& home, const MatchSide& away, const MatchTerms& terms, std::mt19937& random)
        : terms(terms), random(random), sides{{home, match.home_players}, {away, match.away_players}} {
        match.home_match_team = home.LineUp();
        match.away_match_team = away.LineUp();
    }

    PlayedMatch Play();

private:
    int Pick(int from, int to) { return std::uniform_int_distribution(from, to)(random); }
    bool Chance(int percent) { return Pick(1, 100) <= percent; }
    template <class T>
    const T& PickOne(const std::vector<T>& list) {
        return list[Pick(0, static_cast<int>(list.size()) - 1)];
    }

    void SetTurns();
    void PlayHalf();
    void PlayTurn();
    int NextAttacker();

    // Each plays one turn of that side's attack; false when the match doesn't allow it. Whether it has to end
    // in a goal may be given.
    using Goal = std::optional<bool>;
    bool PlayEvent(MatchEvent event, int side, Goal goal);
    void PlayAttack(int side, Goal goal);
    std::optional<MatchEvent> DrawWish(int drawn, Goal& goal);
    bool PlaySpecialSkill(int side, bool isAttack, bool isBond);
    bool PlayFoul(int side, MatchEvent event, Goal goal);
    bool PlayCorner(int side, Goal goal);
    void PlaySetPiece(UserGameAccidentPhase& phase, int side, Films::SetPiece type, Man& shooter, Goal goal);
    void PlayFinal();

    Attack DrawAttack(int side, float luck);
    Man* DrawAttacker(const Eleven& own, int column, FootballerAbilityType type, const People& others);
    Man* DrawDefender(const Eleven& other, int column, FootballerAbilityType type, const People& others);
    Hand Play(const Eleven& own, Man* man, FootballerAbilityType type, float luck, bool maySkill = true);
    Hand PlayKeeper(const Eleven& own, int cell, float luck, bool maySkill);
    float Form() { return std::uniform_real_distribution<float>(worstForm, bestForm)(random); }
    void Show(const Attack& attack, int side);
    void Score(int side, Man& scorer);
    int WithLines(const Films::Attack& film, int side) const;

    void DrawPlans();
    void FollowPlans(int side);
    void ChangeMan(int side, Man& out, Man& in);
    void ChangeTactic(int side, int tactic);

    void CloseHalf();
    void Rate();
    MatchReview Review(int side);

    PlayedMatch match;
    const MatchTerms& terms;
    std::vector<MatchEvent> scoringWishes, otherWishes;
    bool isChangeWished = false, isTacticWished = false;
    struct Plan {  // the turns of its halves in which a side does what it has planned
        int firstChange = 0, secondChange = 0, lastChange = 0, firstTactic = 0, lastTactic = 0;
    } plans[2];
    std::mt19937& random;
    Eleven sides[2];  // 0 the home side
    int half = 1, turn = 0;
    std::vector<int> turns[2];  // those that are shown, of each half
    int turnsLeft = 0;
    std::optional<int> missing[2];  // goals to come, when the score is given
    Films::Seen shown;
    std::set<int> specials;  // special skills that there have been
    bool mayHead = false;    // in the attack that is being drawn
    float homeControl = 0.5f;
    float worstForm = ConfigDatabase::GetConfigKeyFloat("MATCH_PARAMETER_RANDAM_MIN"),
          bestForm = ConfigDatabase::GetConfigKeyFloat("MATCH_PARAMETER_RANDAM_MAX");
};

PlayedMatch Match::Play() {
    SetTurns();
    DrawPlans();
    for (half = 1; half <= 2; half++) PlayHalf();
    half = 2;
    if (terms.isCup && sides[0].goals == sides[1].goals) PlayFinal();
    Rate();
    match.homeReview = Review(0), match.awayReview = Review(1);
    return std::move(match);
}

// Four to six turns of a half are shown, and more when more is wished for.
void Match::SetTurns() {
    bool hasFinal = false;
    for (int wish : terms.wishes.events) switch (auto event = static_cast<MatchEvent>(wish)) {
            case MatchEvent::Change:
                isChangeWished = true;
                break;
            case MatchEvent::Tactics:
                isTacticWished = true;
                break;
            case MatchEvent::Final:
                hasFinal = terms.isCup;
                break;
            case MatchEvent::FreeKick:
            case MatchEvent::Penalty:
            case MatchEvent::Corner:
            case MatchEvent::Special:
            case MatchEvent::Bond:
                scoringWishes.push_back(event);
                break;
            default:
                otherWishes.push_back(event);
        }
    missing[0] = terms.wishes.home_goals, missing[1] = terms.wishes.away_goals;
    // The last goal is then that of the final phase.
    if (hasFinal) missing[0] = missing[1] = missing[0] ? std::min(*missing[0], *missing[1]) : Pick(0, 2);

    int needed = static_cast<int>(scoringWishes.size() + otherWishes.size()) + missing[0].value_or(0) +
                 missing[1].value_or(0);
    for (auto& some : turns) {
        int count = std::min(turnsOfHalf, std::max(Pick(4, 6), (needed + 1) / 2));
        for (int number = 1; number <= turnsOfHalf; number++) some.push_back(number);
        std::ranges::shuffle(some, random);
        some.resize(count);
        turnsLeft += count;
    }
}

void Match::PlayHalf() {
    for (turn = 1; turn <= turnsOfHalf; turn++) {
        if (std::ranges::find(turns[half - 1], turn) != turns[half - 1].end()) PlayTurn();
        for (int side : {0, 1}) FollowPlans(side);
    }
    CloseHalf();
}

int Match::NextAttacker() {
    float home = sides[0].Control() * 1.05f, away = sides[1].Control();
    homeControl = home * home / (home * home + away * away);
    return std::uniform_real_distribution<float>(0, 1)(random) < homeControl ? 0 : 1;
}

void Match::PlayTurn() {
    int side = NextAttacker(), drawn = Pick(1, turnsLeft--);
    Goal goal;
    if (missing[0]) {  // as many as are left have to fall in the turns that are left
        int open = *missing[0] + *missing[1];
        goal = drawn <= open;
        if (*goal) side = Pick(1, open) <= *missing[0] ? 0 : 1;
        drawn -= open;
    }
    if (auto wish = DrawWish(drawn, goal)) {
        bool isFree = !missing[0] || !*goal;  // it may be the other side's as well
        if (PlayEvent(*wish, side, goal) || (isFree && PlayEvent(*wish, 1 - side, goal))) return;
        if (!missing[0]) goal = {};
    }
    int kind = Pick(1, 100);
    bool isShown = kind <= 10 ? PlayFoul(side, Chance(20) ? MatchEvent::Penalty : MatchEvent::FreeKick, goal)
                   : kind <= 15 ? PlayCorner(side, goal)
                   : kind <= 25 ? goal != Goal(false) && PlaySpecialSkill(side, true, Chance(50))
                   : kind <= 29 ? goal != Goal(true) && PlaySpecialSkill(side, false, Chance(50))
                                : false;
    if (!isShown) PlayAttack(side, goal);
}

// What is wished for comes at any time; set pieces and attacking skills take the goals that have to fall.
std::optional<MatchEvent> Match::DrawWish(int drawn, Goal& goal) {
    auto take = [](std::vector<MatchEvent>& wishes) -> std::optional<MatchEvent> {
        if (wishes.empty()) return {};
        MatchEvent first = wishes.front();
        wishes.erase(wishes.begin());
        return first;
    };
    if (goal == Goal(true)) return take(scoringWishes);
    int others = static_cast<int>(otherWishes.size()), scoring = static_cast<int>(scoringWishes.size());
    if (missing[0]) scoring = std::max(0, scoring - *missing[0] - *missing[1]);
    if (drawn <= others) return take(otherWishes);
    if (drawn > others + scoring) return {};
    if (!missing[0]) goal = true;
    return take(scoringWishes);
}

bool Match::PlayEvent(MatchEvent event, int side, Goal goal) {
    switch (event) {
        case MatchEvent::Corner:
            return PlayCorner(side, goal);
        case MatchEvent::Special:
        case MatchEvent::Bond:
            return goal != Goal(false) && PlaySpecialSkill(side, true, event == MatchEvent::Bond);
        case MatchEvent::Wall:
            return PlaySpecialSkill(side, false, false) || PlaySpecialSkill(side, false, true);
        default:
            return PlayFoul(side, event, goal);
    }
}

// Those further up and nearer to the wing have the ball more often, and those who know what to do with it.
Man* Match::DrawAttacker(const Eleven& own, int column, FootballerAbilityType type, const People& others) {
    return DrawMan(own.Field(), random, [&](const Man& man) {
        static constexpr float rows[] = {1, 6, 5, 3, 1, 0.6f};
        if (std::ranges::find(others, &man) != others.end()) return 0.0f;
        int distance = std::abs(man.cell % 10 - column);
        return rows[std::min(man.cell / 10, 5)] * own.Ability(man, type) / static_cast<float>(1 + distance);
    });
}

// The other side's left is their right.
Man* Match::DrawDefender(const Eleven& other, int column, FootballerAbilityType type, const People& others) {
    return DrawMan(other.Field(), random, [&](const Man& man) {
        static constexpr float rows[] = {1, 0.5f, 1, 2, 4, 5};
        if (std::ranges::find(others, &man) != others.end()) return 0.0f;
        int distance = std::abs(6 - man.cell % 10 - column);
        return rows[std::min(man.cell / 10, 5)] * other.Ability(man, type) / static_cast<float>(1 + distance);
    });
}

// Values rise with a skill only.
Hand Match::Play(const Eleven& own, Man* man, FootballerAbilityType type, float luck, bool maySkill) {
    Hand hand{man, std::max(1.0f, std::floor(own.Ability(*man, type) * Form() * luck))};
    hand.buff = hand.base;
    FootballerMaster card = FootballerDatabase::Get(man->member->card);
    for (int id : {card.SkillId1, card.SkillId2, card.SkillId3, card.SkillId4}) {
        if (id / 10 == headerSkill && !mayHead) continue;
        auto skill = maySkill && id ? SkillNormalDatabase::TryGet(id) : std::nullopt;
        if (!skill || Pick(1, 1000) > skill->Incidence) continue;
        int points = type == Pas   ? skill->Pas
                     : type == Dri ? skill->Dri
                     : type == Sho ? skill->Sho
                     : type == Cut ? skill->Cut
                     : type == Tkl ? skill->Tkl
                     : type == Blk ? skill->Blk
                                   : std::max(skill->Sav, skill->Rsh);
        if (points <= static_cast<int>(hand.buff - hand.base)) continue;
        hand.buff = hand.base + static_cast<float>(points), hand.skill = id;
    }
    return hand;
}

Hand Match::PlayKeeper(const Eleven& own, int cell, float luck, bool maySkill) {
    float share = own.KeeperAbility(cell) / own.Ability(*own.Keeper(), Sav);
    return Play(own, own.Keeper(), Sav, share * luck, maySkill);
}

Attack Match::DrawAttack(int side, float luck) {
    const Eleven &own = sides[side], &other = sides[1 - side];
    Attack attack;
    int place = Pick(1, 10);
    attack.wing = place <= 3 ? Films::Left : place <= 6 ? Films::Right : Films::Middle;
    int kind = Pick(1, 100);
    attack.action = kind <= 36   ? Action::Dri
                    : kind <= 72 ? Action::Pas
                    : kind <= 86 ? Action::Sho_Blk
                                 : Action::Sho_Gk;
    bool isPass = attack.action == Action::Pas, isDribble = attack.action == Action::Dri;
    FootballerAbilityType with = isPass ? Pas : isDribble ? Dri : Sho;
    FootballerAbilityType against = isPass ? Cut : isDribble ? Tkl : Blk;

    mayHead = attack.wing != Films::Middle && attack.action != Action::Sho_Blk;  // where crosses come from
    Man* attacker = DrawAttacker(own, attack.wing, with, {});
    attack.partner = DrawAttacker(own, attack.wing, Sho, {attacker});
    attack.starter = DrawAttacker(own, Films::Middle, Pas, {attacker, attack.partner});
    Man* defender = DrawDefender(other, attack.wing, against, {});
    attack.attacker = Play(own, attacker, with, initiative * luck);
    attack.defender = attack.action == Action::Sho_Gk
                          ? PlayKeeper(other, middleOfGoal, keeperInPlay / luck, true)
                          : Play(other, defender, against, 1 / luck);
    bool isWon = attack.attacker.buff > attack.defender.buff;
    attack.duel = isWon ? Duel::Success : Duel::Failure, attack.shot = Shot::Failure;
    auto shoot = [&](Man* shooter, float advantage) {
        if (shooter == attacker && !isPass && !isDribble)
            attack.shooter = attack.attacker;
        else
            attack.shooter = Play(own, shooter, Sho, luck);
        attack.stopper = PlayKeeper(other, middleOfGoal, advantage / luck, attack.shooter.skill > 0);
        if (attack.shooter.buff > attack.stopper.buff) attack.shot = Shot::Success;
    };
    if (isPass || isDribble) {
        if (!isWon) return attack;
        // In the films a dribble in the middle ends with his own shot, a pass to the wing comes back.
        bool isWing = attack.wing != Films::Middle,
             isOwn = isPass ? isWing || Chance(50) : !isWing || Chance(50);
        shoot(isOwn ? attacker : attack.partner, keeperInPlay);
        // The more of them stand behind the ball, the more often one is in its way.
        int crowd = other.Formation().DfNum - own.Formation().FwNum;
        if (!Chance(20 + 5 * crowd)) return attack;
        Hand block = Play(other, DrawDefender(other, attack.wing, Blk, {defender}), Blk, 1 / luck,
                          attack.shooter.skill > 0);
        if (block.buff < attack.shooter.buff) return attack;
        attack.stopper = block, attack.shot = Shot::Block;
    } else if (attack.action == Action::Sho_Gk) {
        attack.shooter = attack.attacker, attack.stopper = attack.defender;
        if (isWon) attack.shot = Shot::Success;
    } else if (isWon) {
        shoot(attacker, keeperInPlay);
        attack.stopper = attack.defender;  // the duel that is shown
    } else {
        attack.shooter = attack.attacker, attack.stopper = attack.defender;
    }
    return attack;
}

void Match::PlayAttack(int side, Goal goal) {
    // Who leads by three goals takes it easier.
    const int ease = std::max(0, sides[side].goals - sides[1 - side].goals - 2);
    float luck = std::pow(0.85f, static_cast<float>(ease));
    Attack attack = DrawAttack(side, luck);
    // Until it ends as it has to, with more and more luck.
    while (goal && attack.IsGoal() != *goal) attack = DrawAttack(side, luck *= *goal ? 1.01f : 1 / 1.01f);
    Show(attack, side);
}

// The lines for a goal that turns the match.
int Match::WithLines(const Films::Attack& film, int side) const {
    int own = sides[side].goals, other = sides[1 - side].goals;
    bool isLate = half == 2 && turn >= 8;
    if (own == other && isLate) return Films::All().WithLines(film, Films::LateLead);
    if (own + other == 0) return Films::All().WithLines(film, Films::FirstGoal);
    return own + 1 == other ? Films::All().WithLines(film, Films::Equaliser) : film.pickup;
}

void Match::Score(int side, Man& scorer) {
    sides[side].goals++;
    if (missing[side]) --*missing[side];
    scorer.result->shoot_count++, scorer.result->scene_count++;
    scorer.notes.goals++, scorer.notes.rating += 1.1f;
    MatchNotes& keeper = sides[1 - side].Keeper()->notes;
    keeper.conceded++, keeper.rating -= 0.35f;
}

void Match::Show(const Attack& attack, int side) {
    Eleven &own = sides[side], &other = sides[1 - side];
    int shotSkill = attack.shooter.skill;
    const Films::Attack& film = Films::All().Draw(
        {attack.action, attack.duel, attack.shot, attack.wing, attack.shooter.man == attack.attacker.man,
         shotSkill ? std::optional(shotSkill / 10 == headerSkill) : std::nullopt},
        shown, random);
    bool isShooting = attack.action == Action::Sho_Blk || attack.action == Action::Sho_Gk;
    auto scene = std::make_shared<Scene>();
    scene->user_match_status_id = terms.id;
    scene->game_progress = half, scene->turn = turn;
    scene->is_home_turn = side == 0;
    scene->highlight_pickup_id = attack.IsGoal() ? WithLines(film, side) : film.pickup;

    const Hand &attacker = attack.attacker, &defender = attack.defender;
    scene->attacker_footballer_id = attacker.man->Id(), scene->defender_footballer_id = defender.man->Id();
    scene->attacker_base_power = attacker.base, scene->attacker_buff_power = attacker.buff;
    scene->defender_base_power = defender.base, scene->defender_buff_power = defender.buff;
    scene->attacker_skill_id = attacker.skill, scene->defender_skill_id = defender.skill;
    scene->keeper_footballer_id = other.Keeper()->Id();
    own.skills += attacker.skill > 0, other.skills += defender.skill > 0;
    if (attack.shooter.man) {
        const Hand &shooter = attack.shooter, &stopper = attack.stopper;
        scene->shooter_footballer_id = shooter.man->Id(), scene->blocker_footballer_id = stopper.man->Id();
        scene->shooter_base_power = shooter.base, scene->shooter_buff_power = shooter.buff;
        scene->keeper_base_power = stopper.base, scene->keeper_buff_power = stopper.buff;
        if (!isShooting) {  // else it is the duel above
            scene->shooter_skill_id = shooter.skill, scene->keeper_skill_id = stopper.skill;
            own.skills += shooter.skill > 0, other.skills += stopper.skill > 0;
        }
    }

    // Two men play it, who pass to each other; somebody behind them begins. Who is named first is in the
    // film.
    Man* ball[6];
    auto pass = [&](Man* man) { return man == attacker.man ? attack.partner : attacker.man; };
    int duel = film.keyScene - 1;
    ball[duel] = attacker.man;
    for (int i = duel; i < 5; i++) ball[i + 1] = film.steps[i].passesOn ? pass(ball[i]) : ball[i];
    for (int i = duel - 1; i >= 0; i--) ball[i] = film.steps[i].passesOn ? pass(ball[i + 1]) : ball[i + 1];
    if (duel > 0 && film.steps[0].passesOn) ball[0] = attack.starter;
    People men = {ball[1], pass(ball[1]), attack.starter}, guards;
    if (attack.stopper.man && attack.stopper.man != other.Keeper()) guards.push_back(attack.stopper.man);
    while (men.size() < 8 && men.size() < own.Field().size())
        men.push_back(DrawAttacker(own, attack.wing, Pas, men));
    while (guards.size() < 7 && guards.size() < other.Field().size())
        guards.push_back(DrawDefender(other, attack.wing, Cut, guards));

    static constexpr int Scene::*carriers[] = {
        &Scene::scene_attacker_footballer1_id, &Scene::scene_attacker_footballer2_id,
        &Scene::scene_attacker_footballer3_id, &Scene::scene_attacker_footballer4_id,
        &Scene::scene_attacker_footballer5_id};
    static constexpr int Scene::*markers[] = {
        &Scene::scene_defender_footballer1_id, &Scene::scene_defender_footballer2_id,
        &Scene::scene_defender_footballer3_id, &Scene::scene_defender_footballer4_id,
        &Scene::scene_defender_footballer5_id};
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
    for (int i = 0; i < 5; i++) {
        (*scene).*carriers[i] = ball[i]->Id();
        bool isDuel = i == duel && defender.man != other.Keeper();
        (*scene).*markers[i] = isDuel ? defender.man->Id() : guards[(i + 1) % guards.size()]->Id();
    }
    for (std::size_t i = 0; i < men.size(); i++) (*scene).*attackers[i] = men[i]->Id();
    for (std::size_t i = 0; i < guards.size(); i++) (*scene).*defenders[i] = guards[i]->Id();
    match.key_scenes.push_back(scene);

    for (const Hand* hand : {&attacker, &defender}) hand->man->result->scene_count++;
    bool isWon = attack.duel == Duel::Success;
    (isWon ? attacker : defender).man->notes.rating += 0.3f;
    (isWon ? defender : attacker).man->notes.rating -= 0.15f;
    (isWon ? defender : attacker).man->notes.lostDuels++;
    if (attack.IsGoal()) {
        Man* last = attack.shooter.man == attacker.man ? attack.partner : attacker.man;
        last->notes.passes++, last->notes.rating += 0.5f;
        Score(side, *attack.shooter.man);
    } else if (attack.shooter.man) {
        attack.shooter.man->notes.missedChances++, attack.shooter.man->notes.rating -= 0.1f;
        attack.stopper.man->notes.rating += 0.3f;
    }
}

// Somebody's own way of scoring or of saving the day, when he, or everybody it takes, is on the pitch.
bool Match::PlaySpecialSkill(int side, bool isAttack, bool isBond) {
    static constexpr int attacking = 1;
    int owner = isAttack ? side : 1 - side;
    Eleven &own = sides[owner], &attackers = sides[side], &defenders = sides[1 - side];
    for (const auto& skill : MasterSkillSpecialDatabase::GetAll()) {
        if ((skill.Type == attacking) != isAttack || (skill.PersonId2 > 0) != isBond) continue;
        People performers;
        for (int person : {skill.ShooterPersonId ? skill.ShooterPersonId : skill.PersonId1, skill.PersonId1,
                           skill.PersonId2, skill.PersonId3, skill.PersonId4})
            if (person) performers.push_back(own.FindPerson(person));
        bool isComplete = std::ranges::find(performers, nullptr) == performers.end();
        if (!isComplete || !specials.insert(skill.Id * 2 + owner).second) continue;

        auto phase = std::make_shared<UserGameSpecialPhase>();
        phase->id = static_cast<int>(match.special_scenes.size()) + 1;
        phase->match_id = terms.id;
        phase->game_progress = half, phase->turn = turn;
        phase->is_home = side == 0, phase->is_home_team_performed = owner == 0;
        phase->special_skill_id = skill.Id;
        // Skills are numbered like their scenes: 3013 is 901, 4013 is 911.
        phase->skill_id = skill.Id > 910 ? 4003 + (skill.Id - 910) * 10 : 3003 + (skill.Id - 900) * 10;
        phase->keeper_id = defenders.Keeper()->Id();
        using P = UserGameSpecialPhase;
        static constexpr int P::*attackerIds[] = {
            &P::attacker_mob_footballer_id1, &P::attacker_mob_footballer_id2, &P::attacker_mob_footballer_id3,
            &P::attacker_mob_footballer_id4, &P::attacker_mob_footballer_id5};
        static constexpr int P::*defenderIds[] = {
            &P::defender_mob_footballer_id1, &P::defender_mob_footballer_id2, &P::defender_mob_footballer_id3,
            &P::defender_mob_footballer_id4, &P::defender_mob_footballer_id5};
        People others = performers;
        for (auto id : attackerIds) {
            others.push_back(DrawAttacker(attackers, Films::Middle, Sho, others));
            (*phase).*id = others.back() ? others.back()->Id() : 0;
        }
        for (auto id : defenderIds) {
            others.push_back(DrawDefender(defenders, Films::Middle, Blk, others));
            (*phase).*id = others.back() ? others.back()->Id() : 0;
        }
        match.special_scenes.push_back(phase);
        own.skills++;
        performers[0]->notes.rating += 0.3f;
        if (isAttack) Score(side, *performers[0]);
        return true;
    }
    return false;
}

// A defender brings an attacker down, with what may follow: cards, an injury, and the set piece.
bool Match::PlayFoul(int side, MatchEvent event, Goal goal) {
    Eleven &own = sides[side], &other = sides[1 - side];
    bool isKeeper = event == MatchEvent::KeeperRed, maySendOff = other.Field().size() > fewestMen;
    Man* reserve = isKeeper ? other.ReserveKeeper() : nullptr;
    if (isKeeper && (!reserve || !maySendOff)) return false;
    bool isBooked = event == MatchEvent::SecondYellow,
         isNew = event == MatchEvent::Red || event == MatchEvent::Yellow;
    Man* fouler = isKeeper ? other.Keeper() : DrawMan(other.Field(), random, [&](const Man& man) {
        int yellow = man.result->yellow_card_count;
        if ((isBooked && !yellow) || (isNew && yellow)) return 0.0f;
        int cell = man.cell / 10;
        return static_cast<float>((10 + FootballerAbilityDatabase::Get(man.member->card).Roughness) *
                                  (1 + cell));
    });
    bool isInjured = event == MatchEvent::Injury || Chance(6);
    Man* fouled = DrawMan(own.Field(), random, [&](const Man& man) {
        if (isInjured && !own.Replacement(man)) return 0.0f;
        return 110.0f -
               static_cast<float>(isInjured ? FootballerAbilityDatabase::Get(man.member->card).Toughness : 0);
    });
    if (!fouler || !fouled) return false;

    int yellow = fouler->result->yellow_card_count, luck = Pick(1, 100);
    enum {
        None,
        Yellow,
        Red
    } card = isKeeper || event == MatchEvent::Red      ? Red
             : isBooked || event == MatchEvent::Yellow ? Yellow
             : luck <= 4 && !yellow                    ? Red
             : luck <= (yellow ? 15 : 45)              ? Yellow
                                                       : None;
    bool isSentOff = card == Red || (card == Yellow && yellow);
    if (isSentOff && !maySendOff) card = None, isSentOff = false;

    auto phase = std::make_shared<UserGameAccidentPhase>();
    phase->foul_footballer_id = fouler->Id(), phase->injured_footballer_id = fouled->Id();
    phase->intcard_type = isSentOff ? Red : card, phase->is_workout = isSentOff,
    phase->is_injured = isInjured;
    bool isPenalty = event == MatchEvent::Penalty || isKeeper;
    std::vector<int> films = Films::All().Fouls(isInjured, phase->intcard_type);
    std::erase_if(films, [&](int film) { return Films::All().IsInArea(film) != isPenalty; });
    phase->foul_highlight_id = PickOne(films);

    fouler->result->foul_count++, fouler->notes.rating -= 0.2f;
    if (card == Yellow) fouler->result->yellow_card_count++;
    if (card) fouler->notes.cards++, fouler->notes.rating -= 0.3f;
    if (isSentOff) {
        fouler->result->is_red_card = 1, fouler->notes.rating -= 1.5f;
        if (isKeeper) {
            Man* out = DrawAttacker(other, Films::Middle, Sho, {});
            phase->changed_in_keeper_id = reserve->Id(), phase->changed_out_footballer_id = out->Id();
            other.ChangeKeeper(*reserve, *out);
        } else {
            other.Leave(*fouler);
        }
    }
    Man* shooter = own.Find(isPenalty ? own.Side().penalties : own.Side().free_kicks);
    if (!shooter || shooter == fouled) shooter = DrawAttacker(own, Films::Middle, Sho, {fouled});
    PlaySetPiece(*phase, side, isPenalty ? Films::Penalty : Films::FreeKick, *shooter, goal);
    match.accident_scenes.push_back(phase);
    if (!isInjured) return true;
    fouled->result->is_injured = 1;
    ChangeMan(side, *fouled, *own.Replacement(*fouled));
    return true;
}

// The keeper turns a shot behind; whoever shot it waits for the corner.
bool Match::PlayCorner(int side, Goal goal) {
    const Eleven& own = sides[side];
    auto phase = std::make_shared<UserGameAccidentPhase>();
    phase->foul_highlight_id = PickOne(Films::All().ShotsBehind());
    Man* shooter = DrawAttacker(own, Films::Middle, Sho, {own.Find(own.Side().corners)});
    PlaySetPiece(*phase, side, Films::Corner, *shooter, goal);
    match.accident_scenes.push_back(phase);
    return true;
}

void Match::PlaySetPiece(UserGameAccidentPhase& phase, int side, Films::SetPiece type, Man& shooter,
                         Goal goal) {
    Eleven &own = sides[side], &other = sides[1 - side];
    float advantage = type == Films::Penalty  ? keeperAtPenalty
                      : type == Films::Corner ? keeperAtCorner
                                              : keeperAtFreeKick;
    int cell = type == Films::FreeKick ? freeKickCell : middleOfGoal;
    Hand shot, save;
    bool isGoal = false;
    float luck = 1;
    do {
        shot = Play(own, &shooter, Sho, luck, false), save = PlayKeeper(other, cell, advantage / luck, false);
        isGoal = shot.buff >= save.buff;
        if (goal) luck *= *goal ? 1.01f : 1 / 1.01f;
    } while (goal && isGoal != *goal);
    phase.id = static_cast<int>(match.accident_scenes.size()) + 1;
    phase.match_id = terms.id;
    phase.game_progress = half, phase.turn = turn, phase.is_home = side == 0;
    phase.set_play_type = type;
    phase.shooter_id = shooter.Id(), phase.keeper_id = other.Keeper()->Id();
    phase.shooter_base_power = phase.shooter_buff_power = shot.base;
    phase.keeper_base_power = phase.keeper_buff_power = save.base;
    phase.freekick_highlight_id = PickOne(Films::All().SetPieces(type, isGoal));
    if (isGoal)
        Score(side, shooter);
    else
        shooter.notes.missedChances++, other.Keeper()->notes.rating += 0.3f;
}

// The last attack of a cup match that is level.
void Match::PlayFinal() {
    int side = NextAttacker();
    if (terms.wishes.home_goals && *terms.wishes.home_goals != *terms.wishes.away_goals)
        side = *terms.wishes.home_goals > *terms.wishes.away_goals ? 0 : 1;
    missing[side].reset();
    Eleven &own = sides[side], &other = sides[1 - side];
    Man* shooter = DrawAttacker(own, Films::Middle, Sho, {});
    auto rows = MasterMatchFinalizePhaseHighlightDatabase::GetAll();
    auto phase = std::make_shared<UserGameFinalizePhase>();
    phase->id = 1, phase->user_match_status_id = terms.id;
    phase->game_progress = 3, phase->turn = 1, phase->is_home = side == 0;
    phase->shooter_id = shooter->Id(), phase->keeper_id = other.Keeper()->Id();
    phase->highlight_id = PickOne(rows).Id;
    using P = UserGameFinalizePhase;
    static constexpr std::pair<int P::*, int P::*> ids[] = {
        {&P::attacker_mob_footballer_id1, &P::defender_mob_footballer_id1},
        {&P::attacker_mob_footballer_id2, &P::defender_mob_footballer_id2},
        {&P::attacker_mob_footballer_id3, &P::defender_mob_footballer_id3},
        {&P::attacker_mob_footballer_id4, &P::defender_mob_footballer_id4},
        {&P::attacker_mob_footballer_id5, &P::defender_mob_footballer_id5}};
    People men = {shooter}, guards;
    for (auto [attacker, defender] : ids) {
        men.push_back(DrawAttacker(own, Films::Middle, Pas, men));
        guards.push_back(DrawDefender(other, Films::Middle, Blk, guards));
        (*phase).*attacker = men.back()->Id(), (*phase).*defender = guards.back()->Id();
    }
    match.finalize_scene = phase;
    Score(side, *shooter);
    half = 3;
    CloseHalf();
}

// Changes come late in the first half, until the 75th minute and in the last minutes; the tactic after the
// break and late.
void Match::DrawPlans() {
    for (Plan& plan : plans) plan = {Pick(5, 10), Pick(2, 6), Pick(7, 9), Pick(1, 3), Pick(7, 9)};
}

void Match::FollowPlans(int side) {
    Eleven& own = sides[side];
    const Plan& plan = plans[side];
    int lead = own.goals - sides[1 - side].goals;
    bool isLast = half == 2 && turn == plan.lastChange;
    if (half == 2 && (turn == plan.firstTactic || turn == plan.lastTactic)) {
        int tactic = own.Side().TacticAt(lead, turn == plan.firstTactic ? 0 : 1);
        if (isTacticWished && !tactic) tactic = own.Tactic() == 4 ? 3 : 4;
        if (tactic && tactic != own.Tactic()) ChangeTactic(side, tactic);
    }
    int part = half == 1 && turn == plan.firstChange    ? 0
               : half == 2 && turn == plan.secondChange ? 1
               : isLast                                 ? 2
                                                        : -1;
    // What is still wished for may need the changes that are left.
    auto needsOne = [](MatchEvent event) {
        return event == MatchEvent::Injury || event == MatchEvent::KeeperRed;
    };
    if (part < 0 || own.ChangesLeft() <= std::ranges::count_if(otherWishes, needsOne)) return;
    enum { Anybody };
    int whom = own.Side().ChangeAt(lead, part);
    Man *out = nullptr, *in = nullptr;
    int most = 0;
    for (Man* man : own.Field()) {
        if (man->result->changed_from_user_footballer_id) continue;  // has just come on
        Man* next = own.Replacement(*man);
        if (!next || (whom != Anybody && man->notes.role != whom)) continue;
        int gain = next->member->PowerOn(man->cell) - man->member->PowerOn(man->cell);
        if (!out || gain > most) out = man, in = next, most = gain;
    }
    // Anybody: only for somebody better, and seldom before the break.
    bool isWished = isChangeWished && isLast;
    if (out && (whom != Anybody || isWished || (most > 0 && (half == 2 || Chance(35)))))
        ChangeMan(side, *out, *in);
}

void Match::ChangeMan(int side, Man& out, Man& in) {
    auto change = std::make_shared<UserGameActionTurn>();
    change->id = static_cast<int>(match.action_scenes.size()) + 1;
    change->match_id = terms.id;
    change->game_progress = half, change->turn = turn, change->is_home = side == 0;
    change->out_footballer_id = out.Id(), change->in_footballer_id = in.Id();
    match.action_scenes.push_back(change);
    sides[side].Change(out, in);
}

void Match::ChangeTactic(int side, int tactic) {
    auto change = std::make_shared<UserGameActionTurn>();
    change->id = static_cast<int>(match.action_scenes.size()) + 1;
    change->match_id = terms.id;
    change->game_progress = half, change->turn = turn, change->is_home = side == 0;
    change->from_tactic_id = sides[side].Tactic(), change->to_tactic_id = tactic;
    match.action_scenes.push_back(change);
    sides[side].SetTactic(tactic);
}

void Match::CloseHalf() {
    auto result = std::make_shared<MatchApiReceiveData::UserHalfGameResult>();
    result->user_match_status_id = terms.id;
    result->game_progress = half;
    int possession = std::clamp(static_cast<int>(std::lround(homeControl * 100)) + Pick(-5, 5), 20, 80);
    result->home_team_control_power = static_cast<float>(possession) / 100;
    result->away_team_control_power = static_cast<float>(100 - possession) / 100;
    result->home_team_score = sides[0].goals, result->away_team_score = sides[1].goals;
    result->home_team_skill_performed_count = sides[0].skills;
    result->away_team_skill_performed_count = sides[1].skills;
    match.half_game_results.push_back(result);
}

void Match::Rate() {
    Man* best = nullptr;
    for (int side : {0, 1})
        for (Man& man : sides[side].Everybody()) {
            if (!man.result->is_participated) continue;
            float team =
                0.2f * static_cast<float>(std::clamp(sides[side].goals - sides[1 - side].goals, -2, 2));
            man.notes.rating =
                std::clamp(man.notes.rating + team + static_cast<float>(Pick(-3, 3)) / 10, 3.0f, 10.0f);
            man.result->rating = std::round(man.notes.rating * 10) / 10;
            if (best && best->notes.rating >= man.notes.rating) continue;
            best = &man;
            match.isBestAtHome = side == 0;
        }
    if (!best) return;
    best->result->is_mom = 1;
    match.bestFootballer = best->Id();
}

MatchReview Match::Review(int side) {
    std::vector<MatchNotes> notes;
    for (const Man& man : sides[side].Everybody())
        if (man.result->is_participated) notes.push_back(man.notes);
    const auto& result = *match.half_game_results[1];
    float possession = side == 0 ? result.home_team_control_power : result.away_team_control_power;
    return WriteReview(sides[side].goals, sides[1 - side].goals,
                       static_cast<int>(std::lround(possession * 100)), notes, random);
}

}  // namespace

PlayedMatch PlayMatch(const MatchSide& home, const MatchSide& away, const MatchTerms& terms,
                      std::mt19937& random) {
    std::mt19937 own(static_cast<unsigned>(terms.wishes.seed));
    return Match(home, away, terms, terms.wishes.seed ? own : random).Play();
}

}  // namespace sample
