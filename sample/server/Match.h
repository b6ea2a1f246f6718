#pragma once
#include <optional>
#include <set>
#include <vector>

#include "game/masterdata/config/ConfigDatabase.h"
#include "sample/server/Eleven.h"
#include "sample/server/Films.h"
#include "sample/server/MatchPlay.h"

namespace sample {

// What somebody brings into a duel.
struct Hand {
    Man* man = nullptr;
    float base = 0, buff = 0;  // with his skill
    int skill = 0;
};

// One attack, from the duel to the shot.
struct Attack {
    game::HighlightActionType action = {};
    game::HighlightActionResultType duel = {};
    game::HighlightShootResultType shot = {};
    Films::Wing wing = Films::Middle;
    Hand attacker, defender;  // of the duel
    Hand shooter, stopper;    // of the shot; nobody when the ball is lost before
    Man *partner = nullptr, *starter = nullptr;

    bool IsGoal() const { return shot == game::HighlightShootResultType::Success; }
};

// A match while it is played.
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

    float Draw(const std::string& range);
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
    void PlaySetPiece(game::UserGameAccidentPhase& phase, int side, Films::SetPiece type, Man& shooter,
                      Goal goal);
    void PlayFinal();

    Attack DrawAttack(int side, float luck);
    Man* DrawAttacker(const Eleven& own, int column, game::FootballerAbilityType type, const People& others);
    Man* DrawDefender(const Eleven& other, int column, game::FootballerAbilityType type,
                      const People& others);
    Hand Play(const Eleven& own, Man* man, game::FootballerAbilityType type, float luck,
              bool maySkill = true);
    Hand PlayKeeper(const Eleven& own, int cell, float luck, bool maySkill);
    float Form() { return std::uniform_real_distribution<float>(worstForm, bestForm)(random); }
    void Show(const Attack& attack, int side);
    void NameMen(game::MatchApiReceiveData::UserGameScene& scene, const Attack& attack,
                 const Films::Attack& film, int side);
    void Rate(const Attack& attack, int side);
    void Score(int side, Man& scorer);
    int WithLines(const Films::Attack& film, int side) const;

    void DrawPlans();
    void FollowPlans(int side);
    float ReasonToGo(const Man& man) const;
    Man& Replacement(const Eleven& own, const Man& out);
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
    float worstForm = game::ConfigDatabase::GetConfigKeyFloat("MATCH_PARAMETER_RANDAM_MIN"),
          bestForm = game::ConfigDatabase::GetConfigKeyFloat("MATCH_PARAMETER_RANDAM_MAX");
};

}  // namespace sample
