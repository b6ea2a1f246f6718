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

// One side's input for the simulation of a match: the 18 members of its squad in the order of the slots
// (outfield players, goalkeeper, substitutes), and its plans for substitutions and tactics. A record, because
// it is saved for replays.
struct MatchSide : game::DataBasis {
    // A footballer's abilities on a grid cell of the pitch, in the order of the columns in the master tables.
    using Values = std::array<float, 13>;

    struct Member : game::DataBasis {
        int id = 0;  // id of the footballer; 0 for an empty slot on the bench
        int card = 0, level = 0, cell = 0;
        int condition = 100;  // percentage of his abilities that he has at his current stamina
        int vital = 0;        // percentage that his current form adds to his abilities
        game::List<int> abilities = game::Empty;
        // Percentage that his equipment adds to each ability. Empty without equipment.
        game::List<int> equipment = game::Empty;

        Values ValuesOn(int cell) const;
        int PowerOn(int cell) const;  // total power on a grid cell, as displayed on the squad screen

        RECORD(Member, id, card, level, cell, condition, vital, abilities, equipment)
    };

    game::MatchTeamData::TeamType type = game::MatchTeamData::TeamType::UserTeam;
    game::List<Member> members = game::Empty;
    int captain = 0, free_kicks = 0, corners = 0, penalties = 0;
    int tactic = 3, formation = 1;
    // The plan for substitutions: the role (FootballerStats::Role) to substitute, or 0 for none, by goal
    // difference and part of the match. See ChangeAt().
    game::List<int> changes = game::Empty;
    // The plan for tactics: the id of the tactic to change to, or 0 for no change, by goal difference and
    // part of the second half. See TacticAt().
    game::List<int> tactics = game::Empty;

    // Return the planned role or tactic. `lead` is the goal difference. `part` is 0 to 2 for substitutions,
    // and 0 or 1 for tactics.
    int ChangeAt(int lead, int part) const { return changes[(2 - std::clamp(lead, -2, 2)) * 3 + part]; }
    int TacticAt(int lead, int part) const { return tactics[(2 - std::clamp(lead, -2, 2)) * 2 + part]; }

    std::shared_ptr<game::MatchTeamData> LineUp() const;

    RECORD(MatchSide, type, members, captain, free_kicks, corners, penalties, tactic, formation, changes,
           tactics)
};

// Returns true if all eleven starters of the squad still belong to the club.
bool IsComplete(const Club& club, const game::UserTeam& team);

// Returns the ids of the persons who play for a side. Several cards can belong to the same person.
std::set<int> PersonsOf(const MatchSide& side);

// Creates a side from a squad of a player's or simulated club, with the footballers' form at kick-off.
// `rivals` are the ids of the persons who play for the opponent. Since nobody can play for both sides, other
// footballers of the club replace them. Missing starters are replaced as well.
MatchSide SideOf(const Club& club, const game::UserTeam& team, std::int64_t kickOff,
                 const std::set<int>& rivals = {});
// Creates a side from a computer-controlled team.
MatchSide SideOf(const game::MasterChallengeTeam& team,
                 const game::List<game::MasterChallengeFootballer>& footballers);

}  // namespace sample
