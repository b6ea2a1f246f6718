#include "sample/server/MatchPlay.h"

#include <algorithm>
#include <cmath>

#include "sample/server/Match.h"

namespace sample {

using namespace game;

namespace {

constexpr int turnsPerHalf = 10;
constexpr float baseWeight = 0.5f;  // the minimum value returned by SubstitutionWeight()

}  // namespace

PlayedMatch Match::Play() {
    for (TeamState& side : sides) side.form = RandomInRange("MATCH_TOTALPOWER_RANDAM");
    ScheduleTurns();
    SchedulePlans();
    for (half = 1; half <= 2; half++) PlayHalf();
    half = 2;
    if (options.isCup && sides[0].goals == sides[1].goals) PlayDecidingAttack();
    Rate();
    match.homeReview = Review(0);
    match.awayReview = Review(1);
    return std::move(match);
}

// Randomly chooses the turns that contain a highlight: four to six in each half, or more if the match
// overrides specify more events and goals.
void Match::ScheduleTurns() {
    bool hasDecidingAttack = false;
    for (int value : options.overrides.events) switch (auto event = static_cast<MatchEvent>(value)) {
            case MatchEvent::Change:
                isChangeRequested = true;
                break;
            case MatchEvent::Tactics:
                isTacticRequested = true;
                break;
            case MatchEvent::Final:
                hasDecidingAttack = options.isCup;
                break;
            case MatchEvent::FreeKick:
            case MatchEvent::Penalty:
            case MatchEvent::Corner:
            case MatchEvent::Special:
            case MatchEvent::Bond:
                scoringEvents.push_back(event);
                break;
            default:
                otherEvents.push_back(event);
        }
    goalsLeft[0] = options.overrides.home_goals;
    goalsLeft[1] = options.overrides.away_goals;
    // To force a deciding attack, let both sides score the same number of goals: cup matches only have one if
    // the score is tied.
    if (hasDecidingAttack)
        goalsLeft[0] = goalsLeft[1] = goalsLeft[0] ? std::min(*goalsLeft[0], *goalsLeft[1]) : Pick(0, 2);

    int needed = static_cast<int>(scoringEvents.size() + otherEvents.size()) + goalsLeft[0].value_or(0) +
                 goalsLeft[1].value_or(0);
    for (auto& highlightTurns : turns) {
        int count = std::min(turnsPerHalf, std::max(Pick(4, 6), (needed + 1) / 2));
        for (int number = 1; number <= turnsPerHalf; number++) highlightTurns.push_back(number);
        std::ranges::shuffle(highlightTurns, random);
        highlightTurns.resize(count);
        turnsLeft += count;
    }
}

// Returns a random value between two settings in m_config. Their names are `range` with the suffixes "_MIN"
// and "_MAX".
float Match::RandomInRange(const std::string& range) {
    auto setting = [&](const char* end) { return ConfigDatabase::GetConfigKeyFloat(range + end); };
    return std::uniform_real_distribution<float>(setting("_MIN"), setting("_MAX"))(random);
}

void Match::PlayHalf() {
    for (turn = 1; turn <= turnsPerHalf; turn++) {
        if (std::ranges::find(turns[half - 1], turn) != turns[half - 1].end()) PlayTurn();
        for (int side : {0, 1}) FollowPlans(side);
    }
    FinishHalf();
}

int Match::ChooseAttackingSide() {
    float home = sides[0].PossessionStrength() * 1.15f, away = sides[1].PossessionStrength();
    homePossession = home / (home + away);
    return std::uniform_real_distribution<float>(0, 1)(random) < homePossession ? 0 : 1;
}

void Match::PlayTurn() {
    int side = ChooseAttackingSide(), randomNumber = Pick(1, turnsLeft--);
    Goal goal;
    // If the result is predetermined, distributes the remaining goals over the remaining turns.
    if (goalsLeft[0]) {
        int remainingGoals = *goalsLeft[0] + *goalsLeft[1];
        goal = randomNumber <= remainingGoals;
        if (*goal) side = Pick(1, remainingGoals) <= *goalsLeft[0] ? 0 : 1;
        randomNumber -= remainingGoals;
    }
    if (auto event = TakeRequestedEvent(randomNumber, goal)) {
        // A developer command has requested this event. If it is impossible for the attacking side, let the
        // other side attack, unless the attacking side must score in this turn.
        bool canSwitchSides = !goalsLeft[0] || !*goal;
        if (PlayEvent(*event, side, goal) || (canSwitchSides && PlayEvent(*event, 1 - side, goal))) return;
        if (!goalsLeft[0]) goal = {};
    }
    int kind = Pick(1, 100);
    bool isShown = kind <= 10 ? PlayFoul(side, Chance(20) ? MatchEvent::Penalty : MatchEvent::FreeKick, goal)
                   : kind <= 15 ? PlayCorner(side, goal)
                   : kind <= 25 ? goal != Goal(false) && PlaySpecialSkill(side, true, Chance(50))
                   : kind <= 29 ? goal != Goal(true) && PlaySpecialSkill(side, false, Chance(50))
                                : false;
    if (!isShown) PlayAttack(side, goal);
}

// Developer commands can request events for a match, such as a penalty. Returns the one that happens in this
// turn, if any, and removes it from the pending events. If the turn must end with a goal, only set pieces and
// attacking skills are possible. Otherwise, `randomNumber` decides whether an event happens.
std::optional<MatchEvent> Match::TakeRequestedEvent(int randomNumber, Goal& goal) {
    auto take = [](std::vector<MatchEvent>& events) -> std::optional<MatchEvent> {
        if (events.empty()) return {};
        MatchEvent first = events.front();
        events.erase(events.begin());
        return first;
    };
    if (goal == Goal(true)) return take(scoringEvents);
    int others = static_cast<int>(otherEvents.size()), scoring = static_cast<int>(scoringEvents.size());
    if (goalsLeft[0]) scoring = std::max(0, scoring - *goalsLeft[0] - *goalsLeft[1]);
    if (randomNumber <= others) return take(otherEvents);
    if (randomNumber > others + scoring) return {};
    if (!goalsLeft[0]) goal = true;
    return take(scoringEvents);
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

// Chooses the turns for substitutions (one in the first half, two in the second) and for changes of tactics
// (early and late in the second half).
void Match::SchedulePlans() {
    for (Plan& plan : plans) plan = {Pick(5, 10), Pick(2, 6), Pick(7, 9), Pick(1, 3), Pick(7, 9)};
}

void Match::FollowPlans(int side) {
    TeamState& own = sides[side];
    const Plan& plan = plans[side];
    int lead = own.goals - sides[1 - side].goals;
    bool isLast = half == 2 && turn == plan.lastChange;
    if (half == 2 && (turn == plan.firstTactic || turn == plan.lastTactic)) {
        int tactic = own.Side().TacticAt(lead, turn == plan.firstTactic ? 0 : 1);
        if (isTacticRequested && !tactic) tactic = own.Tactic() == 4 ? 3 : 4;
        if (tactic && tactic != own.Tactic()) ChangeTactic(side, tactic);
    }
    int part = half == 1 && turn == plan.firstChange    ? 0
               : half == 2 && turn == plan.secondChange ? 1
               : isLast                                 ? 2
                                                        : -1;
    // Keep enough substitutions for the injuries and sent-off goalkeepers that are scheduled for later.
    auto needsSubstitution = [](MatchEvent event) {
        return event == MatchEvent::Injury || event == MatchEvent::KeeperRed;
    };
    if (part < 0 || own.ChangesLeft() <= std::ranges::count_if(otherEvents, needsSubstitution)) return;
    enum { AnyRole };
    int plannedRole = own.Side().ChangeAt(lead, part);
    FootballerState* out = ChooseFootballer(own.Field(), random, [&](const FootballerState& footballer) {
        bool hasPlannedRole = plannedRole == AnyRole || footballer.stats.role == plannedRole;
        bool isSubstitute = footballer.result->changed_from_user_footballer_id > 0;
        return hasPlannedRole && !isSubstitute && !own.Replacements(footballer).empty()
                   ? SubstitutionWeight(footballer)
                   : 0.0f;
    });
    // If the club's plan doesn't say who should be substituted, footballers are only substituted if they are
    // tired, booked or playing badly, and rarely before half-time.
    bool isNeeded = plannedRole != AnyRole || (isChangeRequested && isLast) ||
                    (out && SubstitutionWeight(*out) > baseWeight && (half == 2 || Chance(35)));
    if (out && isNeeded) Substitute(side, *out, ChooseReplacement(own, *out));
}

// Returns how likely a footballer is to be substituted, relative to the others. Footballers who are tired,
// booked or playing badly are more likely.
float Match::SubstitutionWeight(const FootballerState& footballer) const {
    const int duels = footballer.result->scene_count;
    return baseWeight + static_cast<float>(100 - footballer.member->condition) / 5 +
           0.5f * static_cast<float>(duels) + (footballer.result->yellow_card_count ? 3.0f : 0.0f) +
           3 * std::max(0.0f, 6 - footballer.stats.rating);
}

// Chooses a random substitute for `out`. Stronger footballers are more likely.
FootballerState& Match::ChooseReplacement(const TeamState& own, const FootballerState& out) {
    return *ChooseFootballer(own.Replacements(out), random, [&](const FootballerState& footballer) {
        return std::pow(static_cast<float>(footballer.member->PowerOn(out.cell)), 6.0f);
    });
}

void Match::Substitute(int side, FootballerState& out, FootballerState& in) {
    auto change = std::make_shared<UserGameActionTurn>();
    change->id = static_cast<int>(match.action_scenes.size()) + 1;
    change->match_id = options.id;
    change->game_progress = half;
    change->turn = turn;
    change->is_home = side == 0;
    change->out_footballer_id = out.Id();
    change->in_footballer_id = in.Id();
    match.action_scenes.push_back(change);
    sides[side].Change(out, in);
}

void Match::ChangeTactic(int side, int tactic) {
    auto change = std::make_shared<UserGameActionTurn>();
    change->id = static_cast<int>(match.action_scenes.size()) + 1;
    change->match_id = options.id;
    change->game_progress = half;
    change->turn = turn;
    change->is_home = side == 0;
    change->from_tactic_id = sides[side].Tactic();
    change->to_tactic_id = tactic;
    match.action_scenes.push_back(change);
    sides[side].SetTactic(tactic);
}

void Match::FinishHalf() {
    auto result = std::make_shared<MatchApiReceiveData::UserHalfGameResult>();
    result->user_match_status_id = options.id;
    result->game_progress = half;
    int possession = std::clamp(static_cast<int>(std::lround(homePossession * 100)) + Pick(-5, 5), 20, 80);
    result->home_team_control_power = static_cast<float>(possession) / 100;
    result->away_team_control_power = static_cast<float>(100 - possession) / 100;
    result->home_team_score = sides[0].goals;
    result->away_team_score = sides[1].goals;
    result->home_team_skill_performed_count = sides[0].skills;
    result->away_team_skill_performed_count = sides[1].skills;
    match.half_game_results.push_back(result);
}

void Match::Rate() {
    FootballerState* best = nullptr;
    for (int side : {0, 1})
        for (FootballerState& footballer : sides[side].AllFootballers()) {
            if (!footballer.result->is_participated) continue;
            float team =
                0.2f * static_cast<float>(std::clamp(sides[side].goals - sides[1 - side].goals, -2, 2));
            footballer.stats.rating = std::clamp(
                footballer.stats.rating + team + static_cast<float>(Pick(-3, 3)) / 10, 3.0f, 10.0f);
            footballer.result->rating = std::round(footballer.stats.rating * 10) / 10;
            if (best && best->stats.rating >= footballer.stats.rating) continue;
            best = &footballer;
            match.isBestInHomeTeam = side == 0;
        }
    if (!best) return;
    best->result->is_mom = 1;
    match.bestFootballer = best->Id();
}

MatchReview Match::Review(int side) {
    std::vector<FootballerStats> stats;
    for (const FootballerState& footballer : sides[side].AllFootballers())
        if (footballer.result->is_participated) stats.push_back(footballer.stats);
    const auto& result = *match.half_game_results[1];
    float possession = side == 0 ? result.home_team_control_power : result.away_team_control_power;
    return WriteReview(sides[side].goals, sides[1 - side].goals,
                       static_cast<int>(std::lround(possession * 100)), stats, random);
}

PlayedMatch PlayMatch(const MatchSide& home, const MatchSide& away, const MatchOptions& options,
                      std::mt19937& random) {
    std::mt19937 own(static_cast<unsigned>(options.overrides.seed));
    return Match(home, away, options, options.overrides.seed ? own : random).Play();
}

}  // namespace sample
