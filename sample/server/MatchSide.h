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

// A squad as input for a match: 18 members in the order of the squad's slots (outfield players, goalkeeper,
// bench), and the plans for changes. It is a record, so that a match can be replayed exactly.
struct MatchSide : game::DataBasis {
    // Abilities at a cell of the pitch, in the order of the tables' columns.
    using Values = std::array<float, 13>;

    struct Member : game::DataBasis {
        int id = 0;  // 0: an empty slot on the bench
        int card = 0, level = 0, cell = 0;
        int condition = 100;  // percentage of his abilities that he retains at his current stamina
        int vital = 0;        // percentage that his current form adds to them
        game::List<int> abilities = game::Empty;
        game::List<int> equipment = game::Empty;  // percentage added to each ability; may be empty

        Values ValuesOn(int cell) const;
        int PowerOn(int cell) const;  // as displayed on the squad screen

        RECORD(Member, id, card, level, cell, condition, vital, abilities, equipment)
    };

    game::MatchTeamData::TeamType type = game::MatchTeamData::TeamType::UserTeam;
    game::List<Member> members = game::Empty;
    int captain = 0, free_kicks = 0, corners = 0, penalties = 0;
    int tactic = 3, formation = 1;
    // The role to substitute, by goal difference and part of the match.
    game::List<int> changes = game::Empty;
    // The tactic to use, by goal difference and part of the second half.
    game::List<int> tactics = game::Empty;

    // Returns the plan for a goal difference. `part` starts at 0: there are three parts for substitutions and
    // two for tactics.
    int ChangeAt(int lead, int part) const { return changes[(2 - std::clamp(lead, -2, 2)) * 3 + part]; }
    int TacticAt(int lead, int part) const { return tactics[(2 - std::clamp(lead, -2, 2)) * 2 + part]; }

    std::shared_ptr<game::MatchTeamData> LineUp() const;

    RECORD(MatchSide, type, members, captain, free_kicks, corners, penalties, tactic, formation, changes,
           tactics)
};

// True if all eleven starters of the squad belong to the club.
bool IsComplete(const Club& club, const game::UserTeam& team);

std::set<int> PersonsOf(const MatchSide& side);

// Creates a side from a squad at the time of its kick-off. Missing starters, and footballers whose person is
// in `rivals`, are replaced by others of the club: nobody can play for both sides.
MatchSide SideOf(const Club& club, const game::UserTeam& team, std::int64_t kickOff,
                 const std::set<int>& rivals = {});
MatchSide SideOf(const game::MasterChallengeTeam& team,
                 const game::List<game::MasterChallengeFootballer>& footballers);

}  // namespace sample
