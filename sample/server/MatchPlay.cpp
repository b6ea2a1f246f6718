#include "sample/server/MatchPlay.h"

#include <algorithm>
#include <cmath>

#include "sample/server/Match.h"

namespace sample {

using namespace game;

namespace {

constexpr int turnsPerHalf = 10;
constexpr float homeAdvantage = 1.15f;  // factor for the home team's strength in the battle for possession
constexpr float baseWeight = 0.5f;      // the minimum value returned by SubstitutionWeight()

// Returns true for set pieces and special skills that can lead to a goal.
bool CanScore(MatchEvent event) {
    switch (event) {
        case MatchEvent::FreeKick:
        case MatchEvent::Penalty:
        case MatchEvent::Corner:
        case MatchEvent::Special:
        case MatchEvent::Bond:
            return true;
        default:
            return false;
    }
}

std::optional<MatchEvent> TakeFirst(std::vector<MatchEvent>& events) {
    if (events.empty()) return {};
    const MatchEvent first = events.front();
    events.erase(events.begin());
    return first;
}

}  // namespace

PlayedMatch Match::Play() {
    for (TeamState& side : sides) side.form = RandomInRange("MATCH_TOTALPOWER_RANDAM");
    ApplyOverrides();
    ScheduleTurns();
    SchedulePlans();
    for (int number : {1, 2}) {
        half = number;
        PlayHalf();
    }
    const bool isTied = Lead(0) == 0;
    if (options.isCup && isTied) PlayDecidingAttack();

    FinishRatings();
    match.homeReview = Review(0);
    match.awayReview = Review(1);
    return std::move(match);
}

// Reads the events and the result that the match must have.
void Match::ApplyOverrides() {
    bool mustBeTied = false;
    for (int value : options.overrides.events) {
        const auto event = static_cast<MatchEvent>(value);
        if (event == MatchEvent::Change)
            isChangeRequested = true;
        else if (event == MatchEvent::Tactics)
            isTacticRequested = true;
        else if (event == MatchEvent::Final)
            mustBeTied = options.isCup;  // only tied cup matches have a deciding attack
        else if (CanScore(event))
            scoringEvents.push_back(event);
        else
            otherEvents.push_back(event);
    }

    goalsLeft[0] = options.overrides.home_goals;
    goalsLeft[1] = options.overrides.away_goals;
    if (mustBeTied) {
        const int goals = goalsLeft[0] ? std::min(*goalsLeft[0], *goalsLeft[1]) : Pick(0, 2);
        goalsLeft[0] = goalsLeft[1] = goals;
    }
}

// Randomly chooses the turns that contain a highlight: four to six in each half, or more if the match
// overrides specify more events and goals.
void Match::ScheduleTurns() {
    const int requestedTurns = static_cast<int>(scoringEvents.size() + otherEvents.size()) +
                               goalsLeft[0].value_or(0) + goalsLeft[1].value_or(0);
    for (auto& highlightTurns : turns) {
        const int count = std::min(turnsPerHalf, std::max(Pick(4, 6), (requestedTurns + 1) / 2));
        for (int number = 1; number <= turnsPerHalf; number++) highlightTurns.push_back(number);
        std::ranges::shuffle(highlightTurns, random);
        highlightTurns.resize(count);
        turnsLeft += count;
    }
}

// Returns a random value between two settings in m_config. Their names are `range` with the suffixes "_MIN"
// and "_MAX".
float Match::RandomInRange(const std::string& range) {
    const float min = ConfigDatabase::GetConfigKeyFloat(range + "_MIN");
    const float max = ConfigDatabase::GetConfigKeyFloat(range + "_MAX");
    return std::uniform_real_distribution<float>(min, max)(random);
}

void Match::PlayHalf() {
    const std::vector<int>& highlightTurns = turns[half - 1];
    for (turn = 1; turn <= turnsPerHalf; turn++) {
        if (std::ranges::find(highlightTurns, turn) != highlightTurns.end()) PlayTurn();
        for (int side : {0, 1}) {
            FollowTacticsPlan(side);
            FollowSubstitutionPlan(side);
        }
    }
    FinishHalf();
}

void Match::UpdatePossession() {
    const float home = sides[0].PossessionStrength() * homeAdvantage, away = sides[1].PossessionStrength();
    homePossession = home / (home + away);
}

// The side with more possession attacks more often.
int Match::ChooseAttackingSide() {
    return std::uniform_real_distribution<float>(0, 1)(random) < homePossession ? 0 : 1;
}

void Match::PlayTurn() {
    UpdatePossession();
    int side = ChooseAttackingSide();
    int randomNumber = Pick(1, turnsLeft);
    turnsLeft--;

    // If the result is predetermined, distributes the remaining goals over the remaining turns.
    const bool isPredetermined = goalsLeft[0].has_value();
    Goal goal;
    if (isPredetermined) {
        const int remainingGoals = *goalsLeft[0] + *goalsLeft[1];
        goal = randomNumber <= remainingGoals;
        if (*goal) side = Pick(1, remainingGoals) <= *goalsLeft[0] ? 0 : 1;
        randomNumber -= remainingGoals;
    }

    if (const auto event = TakeRequestedEvent(randomNumber, goal)) {
        // Unless the result is predetermined, requested set pieces and attacking skills lead to a goal.
        const Goal eventGoal = !isPredetermined && CanScore(*event) ? Goal(true) : goal;
        if (PlayEvent(*event, side, eventGoal)) return;
        // If the event is impossible for the attacking side, let the other side attack, unless the attacking
        // side must score in this turn.
        const bool canSwitchSides = !isPredetermined || !*goal;
        if (canSwitchSides && PlayEvent(*event, 1 - side, eventGoal)) return;
    }
    if (!PlayRandomEvent(side, goal)) PlayAttack(side, goal);
}

// Developer commands can request events for a match, such as a penalty. Returns the one that happens in this
// turn, if any, and removes it from the pending events. If the turn must end with a goal, only set pieces and
// attacking skills are possible. Otherwise, `randomNumber` decides whether an event happens.
std::optional<MatchEvent> Match::TakeRequestedEvent(int randomNumber, Goal goal) {
    if (goal == Goal(true)) return TakeFirst(scoringEvents);

    const int otherCount = static_cast<int>(otherEvents.size());
    int scoringCount = static_cast<int>(scoringEvents.size());
    // Reserves one of these events for each of the remaining goals.
    if (goalsLeft[0]) scoringCount = std::max(0, scoringCount - *goalsLeft[0] - *goalsLeft[1]);
    if (randomNumber <= otherCount) return TakeFirst(otherEvents);
    if (randomNumber <= otherCount + scoringCount) return TakeFirst(scoringEvents);
    return {};
}

bool Match::PlayEvent(MatchEvent event, int side, Goal goal) {
    switch (event) {
        case MatchEvent::Corner:
            return PlayCorner(side, goal);
        case MatchEvent::Special:
        case MatchEvent::Bond:
            return goal != Goal(false) &&
                   PlaySpecialSkill(side, SkillType::Attacking, event == MatchEvent::Bond);
        case MatchEvent::Wall:
            return PlaySpecialSkill(side, SkillType::Defensive, false) ||
                   PlaySpecialSkill(side, SkillType::Defensive, true);
        default:
            return PlayFoul(side, event, goal);
    }
}

bool Match::PlayRandomEvent(int side, Goal goal) {
    const bool maySucceed = goal != Goal(false), mayFail = goal != Goal(true);
    const int roll = Pick(1, 100);
    if (roll <= 10) {
        const MatchEvent foul = Chance(20) ? MatchEvent::Penalty : MatchEvent::FreeKick;
        return PlayFoul(side, foul, goal);
    }
    if (roll <= 15) return PlayCorner(side, goal);
    if (roll <= 25) return maySucceed && PlaySpecialSkill(side, SkillType::Attacking, Chance(50));
    if (roll <= 29) return mayFail && PlaySpecialSkill(side, SkillType::Defensive, Chance(50));
    return false;
}

// Chooses the turns for substitutions (one in the first half, two in the second) and for changes of tactics
// (early and late in the second half).
void Match::SchedulePlans() {
    for (Plan& plan : plans)
        plan = {.firstChange = Pick(5, 10),
                .secondChange = Pick(2, 6),
                .lastChange = Pick(7, 9),
                .firstTactic = Pick(1, 3),
                .lastTactic = Pick(7, 9)};
}

void Match::FollowTacticsPlan(int side) {
    const Plan& plan = plans[side];
    const bool isDue = half == 2 && (turn == plan.firstTactic || turn == plan.lastTactic);
    if (!isDue) return;

    const TeamState& own = sides[side];
    const int part = turn == plan.firstTactic ? 0 : 1;
    int tactic = own.Side().TacticAt(Lead(side), part);
    if (!tactic && isTacticRequested)
        tactic = own.Tactic() == offensiveTactic ? balancedTactic : offensiveTactic;
    if (tactic && tactic != own.Tactic()) ChangeTactic(side, tactic);
}

// Returns the part of the match for MatchSide::ChangeAt() if the side can make a substitution in this turn.
std::optional<int> Match::DueSubstitution(int side) const {
    const Plan& plan = plans[side];
    if (half == 1 && turn == plan.firstChange) return 0;
    if (half == 2 && turn == plan.secondChange) return 1;
    if (half == 2 && turn == plan.lastChange) return 2;
    return {};
}

void Match::FollowSubstitutionPlan(int side) {
    const std::optional<int> part = DueSubstitution(side);
    if (!part) return;

    // Keep enough substitutions for the injuries and sent-off goalkeepers that are scheduled for later.
    const TeamState& own = sides[side];
    const auto reservedChanges = std::ranges::count_if(otherEvents, [](MatchEvent event) {
        return event == MatchEvent::Injury || event == MatchEvent::KeeperRed;
    });
    if (own.ChangesLeft() <= reservedChanges) return;

    constexpr int anyRole = 0, lastPart = 2;
    const int plannedRole = own.Side().ChangeAt(Lead(side), *part);
    FootballerState* out = ChooseFootballer(own.Field(), random, [&](const FootballerState& footballer) {
        const bool hasPlannedRole = plannedRole == anyRole || footballer.stats.role == plannedRole;
        const bool isSubstitute = footballer.result->changed_from_user_footballer_id > 0;
        const bool canLeave = hasPlannedRole && !isSubstitute && !own.Replacements(footballer).empty();
        return canLeave ? SubstitutionWeight(footballer) : 0.0f;
    });
    if (!out) return;

    // If the club's plan doesn't say who should be substituted, footballers are only substituted if they are
    // tired, booked or playing badly, and rarely before half-time.
    const bool isRequested = plannedRole != anyRole || (isChangeRequested && *part == lastPart);
    if (!isRequested) {
        if (SubstitutionWeight(*out) <= baseWeight) return;
        if (half == 1 && !Chance(35)) return;
    }
    Substitute(side, *out, ChooseReplacement(own, *out));
}

// Returns how likely a footballer is to be substituted, relative to the others. Footballers who are tired,
// booked or playing badly are more likely.
float Match::SubstitutionWeight(const FootballerState& footballer) const {
    const float tiredness = static_cast<float>(100 - footballer.member->condition) / 5;
    const float exertion = 0.5f * static_cast<float>(footballer.result->scene_count);
    const float booking = footballer.result->yellow_card_count ? 3.0f : 0.0f;
    const float weakness = 3 * std::max(0.0f, 6 - footballer.stats.rating);
    return baseWeight + tiredness + exertion + booking + weakness;
}

// Chooses a random substitute for `out`. Stronger footballers are more likely.
FootballerState& Match::ChooseReplacement(const TeamState& own, const FootballerState& out) {
    return *ChooseFootballer(own.Replacements(out), random, [&](const FootballerState& footballer) {
        return std::pow(static_cast<float>(footballer.member->PowerOn(out.cell)), 6.0f);
    });
}

void Match::Substitute(int side, FootballerState& out, FootballerState& in) {
    auto change = MakeRecord(match.action_scenes, side);
    change->out_footballer_id = out.Id();
    change->in_footballer_id = in.Id();
    match.action_scenes.push_back(change);
    sides[side].Change(out, in);
}

void Match::ChangeTactic(int side, int tactic) {
    auto change = MakeRecord(match.action_scenes, side);
    change->from_tactic_id = sides[side].Tactic();
    change->to_tactic_id = tactic;
    match.action_scenes.push_back(change);
    sides[side].SetTactic(tactic);
}

void Match::FinishHalf() {
    const int exactPossession = static_cast<int>(std::lround(homePossession * 100));
    const int possession = std::clamp(exactPossession + Pick(-5, 5), 20, 80);

    auto result = std::make_shared<MatchApiReceiveData::UserHalfGameResult>();
    result->user_match_status_id = options.id;
    result->game_progress = half;
    result->home_team_control_power = static_cast<float>(possession) / 100;
    result->away_team_control_power = static_cast<float>(100 - possession) / 100;
    result->home_team_score = sides[0].goals;
    result->away_team_score = sides[1].goals;
    result->home_team_skill_performed_count = sides[0].skills;
    result->away_team_skill_performed_count = sides[1].skills;
    match.half_game_results.push_back(result);
}

// Adjusts the footballers' ratings to the result of the match, with a small random difference.
void Match::FinishRatings() {
    for (int side : {0, 1}) {
        const float resultBonus = 0.2f * static_cast<float>(std::clamp(Lead(side), -2, 2));
        for (FootballerState& footballer : sides[side].AllFootballers()) {
            if (!footballer.result->is_participated) continue;
            const float randomBonus = static_cast<float>(Pick(-3, 3)) / 10;
            const float rating = footballer.stats.rating + resultBonus + randomBonus;
            footballer.stats.rating = std::clamp(rating, 3.0f, 10.0f);
            footballer.result->rating = std::round(footballer.stats.rating * 10) / 10;
        }
    }
    ChooseManOfTheMatch();
}

void Match::ChooseManOfTheMatch() {
    const FootballerState* best = nullptr;
    for (int side : {0, 1})
        for (const FootballerState& footballer : sides[side].AllFootballers()) {
            if (!footballer.result->is_participated) continue;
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

    const auto& secondHalf = *match.half_game_results[1];
    const float possession =
        side == 0 ? secondHalf.home_team_control_power : secondHalf.away_team_control_power;
    const int possessionPercent = static_cast<int>(std::lround(possession * 100));
    return WriteReview(sides[side].goals, sides[1 - side].goals, possessionPercent, stats, random);
}

PlayedMatch PlayMatch(const MatchSide& home, const MatchSide& away, const MatchOptions& options,
                      std::mt19937& random) {
    const int requestedSeed = options.overrides.seed;
    if (!requestedSeed) return Match(home, away, options, random).Play();

    std::mt19937 repeatableRandom(static_cast<unsigned>(requestedSeed));
    return Match(home, away, options, repeatableRandom).Play();
}

}  // namespace sample
