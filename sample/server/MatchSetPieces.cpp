#include "sample/server/Match.h"

#include <algorithm>

#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/match/MasterMatchFinalizePhaseHighlightDatabase.h"

namespace sample {

using namespace game;

namespace {

using enum FootballerAbilityType;

constexpr int fewestMen = 7;
constexpr int middleOfGoal = 13, freeKickCell = 23;
// What keepers have ahead of who shoots: they see it coming.
constexpr float keeperAtPenalty = 0.88f, keeperAtFreeKick = 1.4f, keeperAtCorner = 1.4f;

}  // namespace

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
        if (isInjured && own.Replacements(man).empty()) return 0.0f;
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
    phase->foul_highlight_id = Films::Draw(films, shown, random);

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
    ChangeMan(side, *fouled, Replacement(own, *fouled));
    return true;
}

// The keeper turns a shot behind; whoever shot it waits for the corner.
bool Match::PlayCorner(int side, Goal goal) {
    const Eleven& own = sides[side];
    auto phase = std::make_shared<UserGameAccidentPhase>();
    phase->foul_highlight_id = Films::Draw(Films::All().ShotsBehind(), shown, random);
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
    phase.freekick_highlight_id = Films::Draw(Films::All().SetPieces(type, isGoal), shown, random);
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

}  // namespace sample
