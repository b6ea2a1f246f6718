#include "sample/server/MatchPlay.h"

#include <algorithm>
#include <cmath>

#include "sample/server/Match.h"

namespace sample {

using namespace game;

namespace {

constexpr int turnsOfHalf = 10;
constexpr float noReason = 0.5f;  // to go, which everybody has

}  // namespace

PlayedMatch Match::Play() {
    for (Eleven& side : sides) side.form = Draw("MATCH_TOTALPOWER_RANDAM");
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

// Between the two settings of that name.
float Match::Draw(const std::string& range) {
    auto setting = [&](const char* end) { return ConfigDatabase::GetConfigKeyFloat(range + end); };
    return std::uniform_real_distribution<float>(setting("_MIN"), setting("_MAX"))(random);
}

void Match::PlayHalf() {
    for (turn = 1; turn <= turnsOfHalf; turn++) {
        if (std::ranges::find(turns[half - 1], turn) != turns[half - 1].end()) PlayTurn();
        for (int side : {0, 1}) FollowPlans(side);
    }
    CloseHalf();
}

int Match::NextAttacker() {
    float home = sides[0].Control() * 1.15f, away = sides[1].Control();
    homeControl = home / (home + away);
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
    Man* out = DrawMan(own.Field(), random, [&](const Man& man) {
        bool isAsked = whom == Anybody || man.notes.role == whom;
        bool isFresh = man.result->changed_from_user_footballer_id > 0;
        return isAsked && !isFresh && !own.Replacements(man).empty() ? ReasonToGo(man) : 0.0f;
    });
    // Without a plan only for a reason, and seldom before the break.
    bool isNeeded = whom != Anybody || (isChangeWished && isLast) ||
                    (out && ReasonToGo(*out) > noReason && (half == 2 || Chance(35)));
    if (out && isNeeded) ChangeMan(side, *out, Replacement(own, *out));
}

// Who is tired, booked or plays badly goes before others.
float Match::ReasonToGo(const Man& man) const {
    const int duels = man.result->scene_count;
    return noReason + static_cast<float>(100 - man.member->condition) / 5 + 0.5f * static_cast<float>(duels) +
           (man.result->yellow_card_count ? 3.0f : 0.0f) + 3 * std::max(0.0f, 6 - man.notes.rating);
}

// Whom the bench has for him, the better ones more often.
Man& Match::Replacement(const Eleven& own, const Man& out) {
    return *DrawMan(own.Replacements(out), random, [&](const Man& man) {
        return std::pow(static_cast<float>(man.member->PowerOn(out.cell)), 6.0f);
    });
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

PlayedMatch PlayMatch(const MatchSide& home, const MatchSide& away, const MatchTerms& terms,
                      std::mt19937& random) {
    std::mt19937 own(static_cast<unsigned>(terms.wishes.seed));
    return Match(home, away, terms, terms.wishes.seed ? own : random).Play();
}

}  // namespace sample
