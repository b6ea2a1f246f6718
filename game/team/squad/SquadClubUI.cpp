/*
 * Fills a panel of labels for one of several types of squad and, for a championship, runs a
 * countdown. Each SettingItems method goes through Show, which resets the shared elements. Once a
 * deadline is stored, OnFrame rewrites the value each frame and reports when the deadline passes.
 */
#include "game/team/squad/SquadClubUI.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/ui/MenuUtility.h"

namespace game {

void SquadClubUI::SettingItemsForChallenge(const std::string& stage, const std::string& match) {
    Show(stage, match);
}

// Displays the time left for changes to the squad before the next championship match.
void SquadClubUI::SettingItemsForChampionship(const std::string& nextMatchTime) {
    const auto kickOff = MenuUtility::ConvertServerTimeToClientTime(nextMatchTime);
    if (!kickOff) {
        ShowNote(TextOf("SQUAD_NEXT_MATCH_UNKNOWN"));
        return;
    }
    const int closedMinutes = ConfigDatabase::GetConfigKeyInt("CS_TEAM_CHANGE_TIMELIMIT");
    // If changes close 10 minutes before a match at 18:00, this subtracts 600 seconds and the
    // deadline is 17:50.
    deadline = kickOff->AddSeconds(-60.0 * closedMinutes);
    Show(TextOf("SQUAD_CHANGE_UNTIL"), TimeLeft());
}

void SquadClubUI::SettingItemsForProfile(int rank, int ranking) {
    Show(TextOf("SQUAD_GROUP_PLACE"),
         ranking < 1 ? TextOf("PROFILE_SQUAD_NOT_HELD") : std::to_string(ranking));
    CSRankBadgeImage->Object()->SetActive(true);
    CSRankBadgeImage->SetUp(rank);
    BackGround->SetEnabled(false);
}

void SquadClubUI::ShowNote(const std::string& text) {
    Show("", "");
    Note->SetText(text);
}

// Clears the note and hides the badge, so callers that need either must set it after this call.
void SquadClubUI::Show(const std::string& label, const std::string& value) {
    Label->SetText(label);
    Value->SetText(value);
    Note->SetText("");
    CSRankBadgeImage->Object()->SetActive(false);
}

bool SquadClubUI::IsPassPossibleSaveNextChampionMatch() const {
    // Without a deadline, the squad counts as open. The exact moment of the deadline already
    // counts as closed.
    return deadline && !(MenuUtility::CurrentTime() < *deadline);
}

std::string SquadClubUI::TimeLeft() const {
    // Requires a deadline. Stops at zero, so that the countdown doesn't become negative
    // afterwards. For example, 3725 seconds give 1 hour, 2 minutes and 5 seconds.
    const int seconds = std::max(0, static_cast<int>(*deadline - MenuUtility::CurrentTime()));
    return TextOf("COMMON_TIMESPAN_HMS_FORMAT", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

// Updates the countdown, and notifies the screen at the deadline.
void SquadClubUI::OnFrame() {
    if (!deadline) return;
    Value->SetText(TimeLeft());
    const bool wasClosed = isClosed;
    isClosed = IsPassPossibleSaveNextChampionMatch();
    // Comparing with the previous frame limits the call to changes of state. If the deadline has
    // already passed when it is set, the first frame reports it.
    if (isClosed != wasClosed) CountTextChangedAction();
}

REGISTER_COMPONENT(SquadClubUI)

}  // namespace game
