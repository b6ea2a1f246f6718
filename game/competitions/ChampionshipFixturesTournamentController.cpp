/*
 * Draws a tournament bracket from the season's matches and entries. The controller first turns
 * both lists into a ChampionshipBracket, then waits for the profiles of the clubs, and finally
 * hands each slot to the component at the same index. The first round has its own list of club
 * tags, while each match has an icon for its winner and a score with lines. Winners are marked by
 * colour, with a separate one for the champion, so the path of a club can be followed through the
 * rounds.
 */
#include "game/competitions/ChampionshipFixturesTournamentController.h"

#include "engine/core/Register.h"
#include "game/cards/CardName.h"
#include "game/core/Debug.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

// Frames and lines both take their colour from here, so a club's path has the same colour in all
// of them.
engine::Color WinnerColor(bool isChampion) {
    return ColorTypeExtensions::GetColor(isChampion ? ColorType::Championship_TournamentLine_Champion
                                                    : ColorType::Championship_TournamentLine_Win);
}

// The frame of a club that hasn't won keeps the colour it already has.
void PaintFrame(const engine::Ptr<engine::Image>& frame, const ChampionshipBracket::Club& slot) {
    if (slot.isChampion || slot.isWin) frame->SetColor(WinnerColor(slot.isChampion));
}

// Returns the club in a slot of the bracket, or an empty one if it isn't known yet.
ChampionshipClub ClubIn(const ChampionshipBracket::Club& slot, const List<UserProfile>& profiles) {
    return slot.entry ? ChampionshipClub::Of(slot.entry, profiles) : ChampionshipClub();
}

}  // namespace

void ChampionshipFixturesClubTag::SetIcon(const ChampionshipBracket::Club& slot, const ChampionshipClub& club,
                                          bool isPlayer, bool isDispDetail) {
    Emblem->Object()->SetActive(slot.entry != nullptr);
    // This is set before the return below, so the cover follows isRemaining even in a slot without
    // a club.
    LoseCover->SetActive(!slot.isRemaining);
    if (!slot.entry) return;

    if (isDispDetail) Club = club;  // otherwise, a tap on the emblem does nothing
    CardName::Show(ClubNameText, club.Name);
    Emblem->SetUp(club.EmblemID, CameraSetter::DepthType::Non);
    Emblem->EffectEnabled(isPlayer);
    if (isPlayer) {
        TextSetter::SetColor(ClubNameText, ColorType::Common_Title);
        // The effect controller is obtained from the EmblemView class, not from this emblem. It is
        // started only for the player's own club.
        EmblemView::GetEffectController()->Play();
    }
    PaintFrame(Frame, slot);
}

void ChampionshipFixturesMatchIcon::SetIcon(const ChampionshipBracket::Club& slot,
                                            const ChampionshipClub& club, bool isBranchEmpty) {
    const bool isKnown = slot.entry != nullptr;
    ClubEmblem->Object()->SetActive(isKnown);
    // An unknown winner shows the placeholder only if the match can still take place. On an empty
    // branch, both the emblem and the placeholder are hidden.
    Unknown->SetActive(!isKnown && !isBranchEmpty);
    // Unlike in the club tag, the cover also requires a known club, so an open slot doesn't look
    // like a defeat.
    LoseCover->SetActive(isKnown && !slot.isRemaining);
    if (!isKnown) return;

    ClubEmblem->SetUp(club.EmblemID, CameraSetter::DepthType::Non);
    PaintFrame(Frame, slot);
}

void ChampionshipFixturesTournamentMatchData::SetMatchData(const ChampionshipBracket::Match& match) {
    using Winner = ChampionshipBracket::Match::Winner;
    const bool isDecided = match.winner != Winner::Unknown;
    // A match can be decided without being scheduled. Its winner's lines are still coloured below,
    // but no score is shown.
    const bool showsScore = isDecided && match.isScheduled;
    UpperPointText->SetText(showsScore ? std::to_string(match.homePoint) : "");
    BottomPointText->SetText(showsScore ? std::to_string(match.awayPoint) : "");
    if (!isDecided) return;

    // The home club is the upper one. If it wins 2:1, the upper score, UpperLine and WiningLine
    // are coloured, and BottomLine stays as it is.
    const bool isHomeWin = match.winner == Winner::Home;
    TextSetter::SetColor(isHomeWin ? UpperPointText : BottomPointText, ColorType::Common_Title);
    const engine::Color color = WinnerColor(match.isChampion);
    for (const auto& line : isHomeWin ? UpperLine : BottomLine) line->SetColor(color);
    for (const auto& line : WiningLine) line->SetColor(color);
}

engine::Routine ChampionshipFixturesTournamentController::SetTournamentResult(
    List<ChampionshipTournament> matchList, List<ChampionshipUser> userList, bool isDispDetail) {
    const auto bracket = ChampionshipBracket::Of(matchList, userList);
    if (!bracket) {
        Debug::LogError("Can't show the tournament bracket: no match has been played yet");
        co_return;
    }

    // The division rank of the first match stands for the whole tournament. The cup is set before
    // the wait, so it is shown even if the profiles can't be fetched.
    Cup->SetUp(matchList.front()->division_rank, ClubAchievements::Trophy::CupGold);
    const auto profiles = co_await FetchProfiles(userList);
    // Without the profiles, the clubs and matches are left untouched.
    if (!profiles.HasValue()) co_return;

    ShowFirstRoundClubs(*bracket, profiles, isDispDetail);
    ShowMatches(*bracket, profiles);
}

void ChampionshipFixturesTournamentController::ShowFirstRoundClubs(const ChampionshipBracket& bracket,
                                                                   const List<UserProfile>& profiles,
                                                                   bool isDispDetail) {
    const auto player = UserDataManager::Instance()->UserData;
    // The number of tags in the scene sets the range, so the bracket needs at least as many
    // first-round slots.
    for (std::size_t i = 0; i < ClubTags.size(); ++i) {
        const ChampionshipBracket::Club& slot = bracket.firstRoundClubs[i];
        // If the player's data isn't loaded or the slot is empty, no club is highlighted here.
        const bool isPlayer = player && slot.entry && slot.entry->user_id == player->id;
        ClubTags[i]->SetIcon(slot, ClubIn(slot, profiles), isPlayer, isDispDetail);
    }
}

void ChampionshipFixturesTournamentController::ShowMatches(const ChampionshipBracket& bracket,
                                                           const List<UserProfile>& profiles) {
    // One index addresses the winner, the match and both components, so MatchIcons and MatchDatas
    // must list the matches in the order of the bracket.
    for (std::size_t i = 0; i < MatchIcons.size(); ++i) {
        const ChampionshipBracket::Club& winner = bracket.winners[i];
        MatchIcons[i]->SetIcon(winner, ClubIn(winner, profiles), bracket.IsBranchEmpty(i));
        MatchDatas[i]->SetMatchData(bracket.matches[i]);
    }
}

REGISTER_COMPONENT(ChampionshipFixturesClubTag)
REGISTER_COMPONENT(ChampionshipFixturesMatchIcon)
REGISTER_COMPONENT(ChampionshipFixturesTournamentMatchData)
REGISTER_COMPONENT(ChampionshipFixturesTournamentController)

}  // namespace game
