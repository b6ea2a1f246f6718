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

// A squad as a match needs it: 18 members in the order of its slots (field players, keeper, bench), and its
// plans. It is a record, so that a match can be played again as it was.
struct MatchSide : game::DataBasis {
    // Abilities on one cell of the pitch, in the order of the tables' columns.
    using Values = std::array<float, 13>;

    struct Member : game::DataBasis {
        int id = 0;  // 0: a free place on the bench
        int card = 0, level = 0, cell = 0;
        int condition = 100;  // what his stamina leaves of his abilities, in percent
        int vital = 0;        // what the condition of the day adds to them
        game::List<int> abilities = game::Empty;
        game::List<int> equipment = game::Empty;  // what it adds, in percent; empty without any

        Values ValuesOn(int cell) const;
        int PowerOn(int cell) const;  // as the squad screen shows it

        RECORD(Member, id, card, level, cell, condition, vital, abilities, equipment)
    };

    game::MatchTeamData::TeamType type = game::MatchTeamData::TeamType::UserTeam;
    game::List<Member> members = game::Empty;
    int captain = 0, free_kicks = 0, corners = 0, penalties = 0;
    int tactic = 3, formation = 1;
    game::List<int> changes = game::Empty;  // whom to change, by lead and part of the match
    game::List<int> tactics = game::Empty;  // the tactic, by lead and part of the second half

    // What is planned with that lead: 0 for the first of three parts (changes) or of two (tactics).
    int ChangeAt(int lead, int part) const { return changes[(2 - std::clamp(lead, -2, 2)) * 3 + part]; }
    int TacticAt(int lead, int part) const { return tactics[(2 - std::clamp(lead, -2, 2)) * 2 + part]; }

    std::shared_ptr<game::MatchTeamData> LineUp() const;

    RECORD(MatchSide, type, members, captain, free_kicks, corners, penalties, tactic, formation, changes,
           tactics)
};

// Whether eleven footballers of the club stand in that squad.
bool IsComplete(const Club& club, const game::UserTeam& team);

std::set<int> PersonsOf(const MatchSide& side);

// The squad as it kicks off at that time. Somebody of the club steps in where it has a gap, or one of the
// rivals: nobody plays on both sides.
MatchSide SideOf(const Club& club, const game::UserTeam& team, std::int64_t kickOff,
                 const std::set<int>& rivals = {});
MatchSide SideOf(const game::MasterChallengeTeam& team,
                 const game::List<game::MasterChallengeFootballer>& footballers);

}  // namespace sample
