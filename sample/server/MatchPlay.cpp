#include "sample/server/MatchPlay.h"

#include <algorithm>
#include <cmath>

#include "sample/server/Match.h"

namespace sample {

using namespace game;

namespace {

constexpr int turnsPerHalf = 10;
constexpr float homeAdvantage = 1.2f;  // factor for the home team's strength in the battle for possession
constexpr float baseWeight = 0.5f;     // SubstitutionWeight() of a rested footballer who plays well
constexpr auto anyRole = FootballerPositionType::None;

// Returns true for set pieces and special skills that can lead to a goal.
bool CanLeadToGoal(MatchEvent event) {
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

void SetRating(FootballerState& footballer, float rating) {
    footballer.stats.rating = std::clamp(rating, 3.0f, 10.0f);
    footballer.result->rating = std::round(footballer.stats.rating * 10) / 10;
}

// Moves the ratings of idle footballers between those of the others in their team, because the review is
// about the footballers with the highest and the lowest one.
void RateIdleFootballers(const FootballerGroup& idle, const FootballerGroup& others) {
    if (others.empty()) return;
    constexpr float displayedStep = 0.1f;
    const auto [worst, best] = std::ranges::minmax(
        others, {}, [](const FootballerState* footballer) { return footballer->stats.rating; });
    const float lowest = worst->stats.rating + displayedStep, highest = best->stats.rating - displayedStep;
    if (lowest > highest) return;
    for (FootballerState* footballer : idle)
        SetRating(*footballer, std::clamp(footballer->stats.rating, lowest, highest));
}

std::optional<MatchEvent> TakeFirst(std::vector<MatchEvent>& events) {
    if (events.empty()) return {};
    const MatchEvent first = events.front();
    events.erase(events.begin());
    return first;
}

}  // namespace

PlayedMatch Match::Play() {
    for (TeamState& team : teams) team.form = RandomInRange("MATCH_TOTALPOWER_RANDAM");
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
    match.homeReview = WriteReviewFor(0);
    match.awayReview = WriteReviewFor(1);
    return std::move(match);
}

// Reads the events and the result that the match must have.
void Match::ApplyOverrides() {
    bool mustBeTied = false;
    for (int value : options.overrides.events) {
        const auto event = static_cast<MatchEvent>(value);
        if (event == MatchEvent::Change)
            isSubstitutionRequested = true;
        else if (event == MatchEvent::Tactics)
            isTacticChangeRequested = true;
        else if (event == MatchEvent::Final)
            mustBeTied = options.isCup;  // only tied cup matches have a deciding attack
        else if (CanLeadToGoal(event))
            goalEvents.push_back(event);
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
    const int requestedTurns = static_cast<int>(goalEvents.size() + otherEvents.size()) + RemainingGoals();
    for (std::vector<int>& turns : highlightTurns) {
        const int count = std::min(turnsPerHalf, std::max(Pick(4, 6), (requestedTurns + 1) / 2));
        for (int number = 1; number <= turnsPerHalf; number++) turns.push_back(number);
        std::ranges::shuffle(turns, random);
        turns.resize(count);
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
    const std::vector<int>& turnsToPlay = highlightTurns[half - 1];
    for (turn = 1; turn <= turnsPerHalf; turn++) {
        if (std::ranges::find(turnsToPlay, turn) != turnsToPlay.end()) PlayTurn();
        for (int side : {0, 1}) {
            FollowTacticsPlan(side);
            FollowSubstitutionPlan(side);
        }
    }
    FinishHalf();
}

void Match::UpdatePossession() {
    const float home = teams[0].PossessionStrength() * homeAdvantage, away = teams[1].PossessionStrength();
    homePossession = home / (home + away);
}

// The side with more possession attacks more often.
int Match::ChooseAttackingSide() {
    return std::uniform_real_distribution<float>(0, 1)(random) < homePossession ? 0 : 1;
}

void Match::PlayTurn() {
    UpdatePossession();
    int side = ChooseAttackingSide();
    // Decides what happens in this turn. The lowest numbers stand for the remaining goals, the next ones for
    // the requested events.
    const int randomNumber = Pick(1, turnsLeft);
    turnsLeft--;

    // If the result is predetermined, distributes the remaining goals over the remaining turns.
    const int remainingGoals = RemainingGoals();
    std::optional<bool> mustScore;
    if (goalsLeft[0]) {
        mustScore = randomNumber <= remainingGoals;
        if (*mustScore) side = Pick(1, remainingGoals) <= *goalsLeft[0] ? 0 : 1;
    }

    if (PlayRequestedEvent(randomNumber - remainingGoals, side, mustScore)) return;
    if (PlayRandomEvent(side, mustScore)) return;
    PlayAttack(side, mustScore);
}

// Developer commands can request events for a match, such as a penalty. Returns the one that happens in this
// turn, if any, and removes it from the pending events. If the turn must end with a goal, only set pieces and
// attacking skills are possible. Otherwise, `randomNumber` decides whether an event happens.
std::optional<MatchEvent> Match::TakeRequestedEvent(int randomNumber, std::optional<bool> mustScore) {
    if (mustScore.value_or(false)) return TakeFirst(goalEvents);

    // One of these events is reserved for each of the remaining goals.
    const int freeGoalEvents = std::max(0, static_cast<int>(goalEvents.size()) - RemainingGoals());
    const int otherCount = static_cast<int>(otherEvents.size());
    if (randomNumber <= otherCount) return TakeFirst(otherEvents);
    if (randomNumber <= otherCount + freeGoalEvents) return TakeFirst(goalEvents);
    return {};
}

bool Match::PlayRequestedEvent(int randomNumber, int side, std::optional<bool> mustScore) {
    const std::optional<MatchEvent> event = TakeRequestedEvent(randomNumber, mustScore);
    if (!event) return false;

    // Unless the result is predetermined, requested set pieces and attacking skills lead to a goal.
    const bool leadsToGoal = !mustScore && CanLeadToGoal(*event);
    const std::optional<bool> eventMustScore = leadsToGoal ? true : mustScore;
    if (PlayEvent(*event, side, eventMustScore)) return true;
    // If the event is impossible for the attacking side, let the other side attack, unless the attacking side
    // must score in this turn.
    const bool canSwitchSides = !mustScore.value_or(false);
    return canSwitchSides && PlayEvent(*event, 1 - side, eventMustScore);
}

bool Match::PlayEvent(MatchEvent event, int side, std::optional<bool> mustScore) {
    switch (event) {
        case MatchEvent::Corner:
            return PlayCorner(side, mustScore);
        case MatchEvent::Special:
        case MatchEvent::Bond:
            return mustScore.value_or(true) &&  // the skill always leads to a goal
                   PlaySpecialSkill(side, SkillType::Attacking, event == MatchEvent::Bond);
        case MatchEvent::Wall:
            for (bool isBond : {false, true})
                if (PlaySpecialSkill(side, SkillType::Defensive, isBond)) return true;
            return false;
        default:
            return PlayFoul(side, event, mustScore);
    }
}

bool Match::PlayRandomEvent(int side, std::optional<bool> mustScore) {
    const bool mayScore = mustScore.value_or(true), mayFail = !mustScore.value_or(false);
    const int roll = Pick(1, 100);
    if (roll <= 10) {
        const MatchEvent foul = Chance(20) ? MatchEvent::Penalty : MatchEvent::FreeKick;
        return PlayFoul(side, foul, mustScore);
    }
    if (roll <= 19) return PlayCorner(side, mustScore);
    if (roll <= 29) return mayScore && PlaySpecialSkill(side, SkillType::Attacking, Chance(50));
    if (roll <= 33) return mayFail && PlaySpecialSkill(side, SkillType::Defensive, Chance(50));
    return false;
}

// Chooses the turns for substitutions (one in the first half, two in the second) and for changes of tactics
// (early and late in the second half). The last change of tactics leaves enough time to affect the result.
void Match::SchedulePlans() {
    for (Plan& plan : plans)
        plan = {.firstSubstitution = Pick(5, 10),
                .secondSubstitution = Pick(2, 6),
                .lastSubstitution = Pick(7, 9),
                .firstTacticChange = Pick(1, 3),
                .lastTacticChange = Pick(6, 7)};
}

void Match::FollowTacticsPlan(int side) {
    const Plan& plan = plans[side];
    const bool isDue = half == 2 && (turn == plan.firstTacticChange || turn == plan.lastTacticChange);
    if (!isDue) return;

    const TeamState& team = teams[side];
    const int part = turn == plan.firstTacticChange ? 0 : 1;
    int tactic = team.Side().TacticAt(Lead(side), part);
    if (!tactic && isTacticChangeRequested)
        tactic = team.Tactic() == offensiveTactic ? balancedTactic : offensiveTactic;
    if (tactic && tactic != team.Tactic()) ChangeTactic(side, tactic);
}

// Returns the part of the match for MatchSide::RoleToSubstitute() if the side can make a substitution in this
// turn.
std::optional<int> Match::DueSubstitution(int side) const {
    const Plan& plan = plans[side];
    if (half == 1 && turn == plan.firstSubstitution) return 0;
    if (half == 2 && turn == plan.secondSubstitution) return 1;
    if (half == 2 && turn == plan.lastSubstitution) return 2;
    return {};
}

// Chooses a random outfield player with the given role who can be substituted. Footballers who are much
// better than their substitutes are less likely to leave. Returns null if there is none.
FootballerState* Match::ChooseFootballerToReplace(const TeamState& team, FootballerPositionType role) {
    return ChooseFootballer(team.OutfieldPlayers(), random, [&](const FootballerState& footballer) {
        const bool hasRole = role == anyRole || footballer.stats.role == role;
        const bool isSubstitute = footballer.result->changed_from_user_footballer_id > 0;
        if (!hasRole || isSubstitute) return 0.0f;

        int bestPower = 0;
        for (const FootballerState* replacement : team.Replacements(footballer))
            bestPower = std::max(bestPower, replacement->member->PowerOn(footballer.cell));
        const float relativePower = static_cast<float>(bestPower) / static_cast<float>(footballer.power);
        return SubstitutionWeight(footballer) * std::pow(relativePower, 10.0f);
    });
}

void Match::FollowSubstitutionPlan(int side) {
    const std::optional<int> part = DueSubstitution(side);
    if (!part) return;

    // Keep enough substitutions for the injuries and sent-off goalkeepers that are scheduled for later.
    const TeamState& team = teams[side];
    const auto reservedSubstitutions = std::ranges::count_if(otherEvents, [](MatchEvent event) {
        return event == MatchEvent::Injury || event == MatchEvent::KeeperRed;
    });
    if (team.SubstitutionsLeft() <= reservedSubstitutions) return;

    const auto plannedRole =
        static_cast<FootballerPositionType>(team.Side().RoleToSubstitute(Lead(side), *part));
    FootballerState* out = ChooseFootballerToReplace(team, plannedRole);
    if (!out) return;

    // If the club's plan doesn't say who should be substituted, footballers are only substituted if they are
    // tired, booked or playing badly, and rarely before half-time.
    constexpr int lastPart = 2;
    const bool isRequested = plannedRole != anyRole || (isSubstitutionRequested && *part == lastPart);
    if (!isRequested) {
        if (SubstitutionWeight(*out) <= baseWeight) return;
        if (half == 1 && !Chance(10)) return;
    }
    Substitute(side, *out, ChooseReplacement(team, *out));
}

// Returns how likely a footballer is to be substituted, relative to the others. Footballers who are tired,
// booked or playing badly are more likely, and those who have scored are less likely.
float Match::SubstitutionWeight(const FootballerState& footballer) const {
    const float tiredness = static_cast<float>(100 - footballer.member->condition) / 5;
    const float exertion = 0.5f * static_cast<float>(footballer.result->scene_count);
    const float booking = footballer.result->yellow_card_count ? 3.0f : 0.0f;
    const float weakness = 3 * std::max(0.0f, 6 - footballer.stats.rating);
    const float scorerFactor = footballer.stats.goals ? 0.2f : 1.0f;
    return scorerFactor * (baseWeight + tiredness + exertion + booking + weakness);
}

// Chooses a random substitute for `out`. Stronger footballers are more likely.
FootballerState& Match::ChooseReplacement(const TeamState& team, const FootballerState& out) {
    return *ChooseFootballer(team.Replacements(out), random, [&](const FootballerState& footballer) {
        return std::pow(static_cast<float>(footballer.member->PowerOn(out.cell)), 6.0f);
    });
}

void Match::Substitute(int side, FootballerState& out, FootballerState& in) {
    auto change = MakeRecord(match.action_scenes, side);
    change->out_footballer_id = out.Id();
    change->in_footballer_id = in.Id();
    match.action_scenes.push_back(change);
    teams[side].Substitute(out, in);
}

void Match::ChangeTactic(int side, int tactic) {
    auto change = MakeRecord(match.action_scenes, side);
    change->from_tactic_id = teams[side].Tactic();
    change->to_tactic_id = tactic;
    match.action_scenes.push_back(change);
    teams[side].SetTactic(tactic);
}

void Match::FinishHalf() {
    const int exactPossession = static_cast<int>(std::lround(homePossession * 100));
    const int possession = std::clamp(exactPossession + Pick(-5, 5), 20, 80);

    auto result = std::make_shared<MatchApiReceiveData::UserHalfGameResult>();
    result->user_match_status_id = options.id;
    result->game_progress = half;
    result->home_team_control_power = static_cast<float>(possession) / 100;
    result->away_team_control_power = static_cast<float>(100 - possession) / 100;
    result->home_team_score = teams[0].goals;
    result->away_team_score = teams[1].goals;
    result->home_team_skill_performed_count = teams[0].skills;
    result->away_team_skill_performed_count = teams[1].skills;
    match.half_game_results.push_back(result);
}

// Adjusts the footballers' ratings to the result of the match, with a small random difference.
void Match::FinishRatings() {
    for (int side : {0, 1}) {
        const float resultBonus = 0.2f * static_cast<float>(std::clamp(Lead(side), -2, 2));
        FootballerGroup idle, others;
        for (FootballerState& footballer : teams[side].AllFootballers()) {
            if (!footballer.result->is_participated) continue;
            // Missed penalties only count after the match, so nobody is substituted because of them.
            const float rating = footballer.stats.rating - 0.6f * footballer.stats.missedPenalties;
            const bool isIdle = rating == FootballerStats::initialRating;
            (isIdle ? idle : others).push_back(&footballer);
            const float randomBonus = static_cast<float>(Pick(-3, 3)) / 10;
            SetRating(footballer, rating + resultBonus + randomBonus);
        }
        RateIdleFootballers(idle, others);
    }
    ChooseManOfTheMatch();
}

void Match::ChooseManOfTheMatch() {
    const FootballerState* best = nullptr;
    for (int side : {0, 1})
        for (const FootballerState& footballer : teams[side].AllFootballers()) {
            if (!footballer.result->is_participated) continue;
            if (best && best->stats.rating >= footballer.stats.rating) continue;
            best = &footballer;
            match.isBestInHomeTeam = side == 0;
        }
    if (!best) return;
    best->result->is_mom = 1;
    match.bestFootballer = best->Id();
}

MatchReview Match::WriteReviewFor(int side) {
    std::vector<FootballerStats> stats;
    for (const FootballerState& footballer : teams[side].AllFootballers())
        if (footballer.result->is_participated) stats.push_back(footballer.stats);

    const auto& secondHalf = *match.half_game_results[1];
    const float possession =
        side == 0 ? secondHalf.home_team_control_power : secondHalf.away_team_control_power;
    const int possessionPercent = static_cast<int>(std::lround(possession * 100));
    return WriteReview(teams[side].goals, teams[1 - side].goals, possessionPercent, stats,
                       teams[side].Side().read_reviews, random);
}

PlayedMatch PlayMatch(const MatchSide& home, const MatchSide& away, const MatchOptions& options,
                      std::mt19937& random) {
    const int requestedSeed = options.overrides.seed;
    if (!requestedSeed) return Match(home, away, options, random).Play();

    std::mt19937 repeatableRandom(static_cast<unsigned>(requestedSeed));
    return Match(home, away, options, repeatableRandom).Play();
}

}  // namespace sample
