#pragma once
#include <algorithm>
#include <array>
#include <cstdint>
#include <set>

#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/net/MatchRecords.h"

namespace game {
struct UserTeam;
}

namespace sample {

struct Club;

// Ids in the table m_team_tactic.
constexpr int balancedTactic = 3, offensiveTactic = 4;

// A footballer's result in a match, as the client receives it.
using PlayerResult = game::MatchApiReceiveData::UserFootballeGameResult;
using PlayerResults = game::List<PlayerResult>;

// One side's input for the simulation of a match: the 18 members of its squad in the order of the slots
// (outfield players, goalkeeper, substitutes), and its plans for substitutions and tactics. Saved with past
// matches, so that they can be replayed.
struct MatchSide : game::DataBasis {
    // One value for each ability, in the order of the columns in the master tables.
    using AbilityValues = std::array<float, 13>;

    struct Member : game::DataBasis {
        int id = 0;  // id of the footballer; 0 for an empty slot on the bench
        int card = 0, level = 0, cell = 0;
        int condition = 100;  // remaining percentage of his abilities at his current stamina
        int vital = 0;        // percentage that the footballer's current form adds to his abilities
        game::List<int> abilities = game::Empty;
        // Percentage that the footballer's equipment adds to each ability. Empty without equipment.
        game::List<int> equipment = game::Empty;

        // The footballer's abilities in this grid cell, with the effects of his condition, form and
        // equipment.
        AbilityValues AbilitiesOn(int cell) const;
        int PowerOn(int cell) const;  // the footballer's total power if he plays in this grid cell

        RECORD(Member, id, card, level, cell, condition, vital, abilities, equipment)
    };

    game::MatchTeamData::TeamType type = game::MatchTeamData::TeamType::UserTeam;
    game::List<Member> members = game::Empty;
    int captain = 0, free_kicks = 0, corners = 0, penalties = 0;
    int tactic = balancedTactic;
    // The substitution plan: the role (FootballerPositionType) of the footballer to be substituted, for each
    // goal difference and part of the match. 0: any footballer who is tired, booked or playing badly. Use
    // RoleToSubstitute() to read it.
    game::List<int> changes = game::Empty;
    // The tactics plan: the id of the new tactic, for each goal difference and part of the second half. 0: no
    // change. Use TacticAt() to read it.
    game::List<int> tactics = game::Empty;
    game::List<game::Text> read_reviews = game::Empty;  // see Club::read_reviews

    // Plans have one row for each goal difference from `maxLead` to -`maxLead`, and one column for each part
    // of the match.
    static constexpr int maxLead = 2, planRows = 2 * maxLead + 1;
    static constexpr int substitutionColumns = 3, tacticColumns = 2;
    static int PlanRowFor(int lead) { return maxLead - std::clamp(lead, -maxLead, maxLead); }

    // Returns the role (FootballerPositionType) of the footballer to substitute, or 0 for any footballer.
    // `lead` is the goal difference. `part` is 0 in the first half, 1 early and 2 late in the second half.
    int RoleToSubstitute(int lead, int part) const {
        return changes[PlanRowFor(lead) * substitutionColumns + part];
    }
    // Returns the id of the tactic to change to. `part` is 0 early and 1 late in the second half.
    int TacticAt(int lead, int part) const { return tactics[PlanRowFor(lead) * tacticColumns + part]; }

    std::shared_ptr<game::MatchTeamData> LineUp() const;

    RECORD(MatchSide, type, members, captain, free_kicks, corners, penalties, tactic, changes, tactics,
           read_reviews)
};

// Returns true if all eleven starters of the squad still belong to the club.
bool IsComplete(const Club& club, const game::UserTeam& team);

// Returns the person ids of a side's footballers. Different cards can show the same person.
std::set<int> PersonsOf(const MatchSide& side);

// Creates a side from one of a club's squads, with the footballers' form at kick-off. Replaces missing
// starters, and footballers who already play for the opponent. `opponentPersons` are the person ids of the
// opponent's footballers.
MatchSide SideOf(const Club& club, const game::UserTeam& team, std::int64_t kickOff,
                 const std::set<int>& opponentPersons = {});
// Creates a side from a computer-controlled team.
MatchSide SideOf(const game::MasterChallengeTeam& team,
                 const game::List<game::MasterChallengeFootballer>& footballers);

}  // namespace sample
