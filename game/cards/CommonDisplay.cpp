/*
 * Turns league IDs, ranks, match counts and login times into display text. Some functions return
 * the text, while others write it into labels that the caller passes in. The words come from
 * TextOf by key, so this code mainly chooses the key and the number to insert. Nothing is
 * remembered between calls; the only shared data is the constant list of league names, in which a
 * league's position is its ID.
 */
#include "game/cards/CommonDisplay.h"

#include <algorithm>

#include "game/core/TextManager.h"
#include "game/ui/MenuUtility.h"

namespace game {
namespace {

// Text keys for the singular, plural and abbreviation of a word, such as "win", "wins" and "W".
struct Word {
    const char *singular, *plural, *abbreviation;

    std::string TextFor(int count, CommonDisplay::RecordDisplayType type) const {
        if (type == CommonDisplay::RecordDisplayType::Short) return TextOf(abbreviation);
        // Only Multi ever uses the plural, and only from 2 upwards: "0" and "1" go with the
        // singular, and Single keeps it for every count.
        const bool isPlural = type == CommonDisplay::RecordDisplayType::Multi && count >= 2;
        return TextOf(isPlural ? plural : singular);
    }
};

void DisplayCount(int count, const std::string& word, const CommonDisplay::TextPtr& wordText,
                  const CommonDisplay::TextPtr& countText) {
    if (countText) countText->SetText(std::to_string(count));
    // Without a count label, number and word are joined directly, so a space between them has to
    // be part of the word's text.
    if (wordText) wordText->SetText(countText ? word : std::to_string(count) + word);
}

const char* TournamentKey(int rank) {
    // Only these exact ranks have their own text. A rank between them, such as 3 or 5, isn't
    // rounded to the next round but gets the default.
    switch (rank) {
        case 0:
            return "PROFILE_SQUAD_NOT_HELD";
        case 1:
            return "CS_TOURNAMENT_RESULT_DIALOG_CHAMPION";
        case 2:
            return "CS_TOURNAMENT_RESULT_DIALOG_SEDOND";
        case 4:
            return "CS_TOURNAMENT_RESULT_DIALOG_BEST4";
        case 8:
            return "CS_TOURNAMENT_RESULT_DIALOG_BEST8";
        case 16:
            return "CS_TOURNAMENT_RESULT_DIALOG_BEST16";
        default:
            return "PROFILE_ACHIEVEMENT_LOST";
    }
}

// Returns the time since a player's last login in the largest unit that fits, such as "3 days ago".
std::string TimeSinceLogin(int minutes) {
    // Both divisions round down, so 1500 minutes become 25 hours and then 1 day, which is the unit
    // shown.
    const int hours = minutes / 60;
    const int days = hours / 24;
    // Exactly 365 days are still shown as a number of days; this text starts at 366.
    if (days > CommonDisplay::LAST_LOGIN_OVER_YEAR) return TextOf("FRIEND_ITEM_LAST_LOGIN_TIME_OVER_YEAR");
    if (days >= 1) return TextOf("FRIEND_ITEM_LAST_LOGIN_TIME_DAYS_FORMAT", days);
    if (hours >= 1) return TextOf("FRIEND_ITEM_LAST_LOGIN_TIME_HOURS_FORMAT", hours);
    return TextOf("FRIEND_ITEM_LAST_LOGIN_TIME_MINUTES_FORMAT", minutes);
}

}  // namespace

const std::vector<std::string> CommonDisplay::LeagueNameList = {"Beginner", "C", "B", "A", "S", "SS"};

std::string CommonDisplay::GetGroupLeagueName(int leagueId) {
    // The lower bound is tested while the ID is still signed, because -1 would turn into a huge
    // index in the cast below.
    bool isLeague = leagueId >= 0 && leagueId < GetGroupLeagueCount();
    return isLeague ? LeagueNameList[static_cast<std::size_t>(leagueId)] : "";
}

std::string CommonDisplay::DisplayGroupLeagueName(int leagueId) {
    return GetGroupLeagueName(leagueId) + " " + TextOf("PROFILE_ACHIEVEMENT_LEAGUE");
}

std::string CommonDisplay::DivisionText(int leagueId) {
    return TextOf("FRIEND_ITEM_CS_DIV_FORMAT", GetGroupLeagueName(leagueId));
}

std::string CommonDisplay::GetRankingText(int rankNumber, RankingDisplayType displayType) {
    switch (displayType) {
        case RankingDisplayType::Tournament:
            return TextOf(TournamentKey(rankNumber));
        case RankingDisplayType::GroupLeague:
            return RankText(rankNumber, "CS_LEAGUE_RESULT_RANK_SUFF");
        default:
            return {};
    }
}

std::string CommonDisplay::RankText(int rank, const std::string& textKey) {
    // For the key "CS_LEAGUE_RESULT_RANK_SUFF", rank 1 first looks for
    // "CS_LEAGUE_RESULT_RANK_SUFF_FIRST". If that key doesn't exist, rank 1 is formatted like any
    // other rank.
    const std::string firstPlaceKey = textKey + "_FIRST";
    const bool isSpecial = rank == 1 && TextManager::Instance().IsKeyCheck(firstPlaceKey);
    return isSpecial ? TextOf(firstPlaceKey) : TextOf(textKey, rank);
}

void CommonDisplay::DisplayRecord(int win, int draw, int lose, const TextPtr& winText,
                                  const TextPtr& drawText, const TextPtr& loseText,
                                  RecordDisplayType displayType, const TextPtr& winCountText,
                                  const TextPtr& drawCountText, const TextPtr& loseCountText) {
    const Word winWord{"MATCH_WIN", "MATCH_WINS", "MATCH_WIN_SHORT"};
    const Word drawWord{"MATCH_DRAW", "MATCH_DRAWS", "MATCH_DRAW_SHORT"};
    const Word lossWord{"MATCH_LOSE", "MATCH_LOSSES", "MATCH_LOSE_SHORT"};

    DisplayCount(win, winWord.TextFor(win, displayType), winText, winCountText);
    DisplayCount(draw, drawWord.TextFor(draw, displayType), drawText, drawCountText);
    DisplayCount(lose, lossWord.TextFor(lose, displayType), loseText, loseCountText);
}

void CommonDisplay::DisplayLastLoginTime(const DateTime& lastLoginDate, const TextPtr& lastLoginText) {
    // The difference is in seconds. The conversion below drops the fraction, so 119 seconds count
    // as 1 minute.
    const double seconds = MenuUtility::CurrentTime() - lastLoginDate;
    // If the device's clock is slow, the login can appear to be in the future. Count that as 0 minutes.
    const int minutes = std::max(0, static_cast<int>(seconds / 60));
    lastLoginText->SetText(TimeSinceLogin(minutes));
}

void CommonDisplay::DisplayEmblem(const engine::Ptr<EmblemView>& emblemView, int emblemId, float size) {
    // A negative size is treated like 0. Non leaves the render layer of the emblem as it is.
    if (size > 0)
        emblemView->SetUpAndSizeSet(emblemId, size, CameraSetter::DepthType::Non);
    else
        emblemView->SetUp(emblemId, CameraSetter::DepthType::Non);
}

}  // namespace game
