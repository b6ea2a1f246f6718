/*
 * Fills one row of the fixture list from a copy of its match and handles the taps on that row.
 * SetUp has to run before a tap arrives, because the handlers read the stored match. The review
 * and the squad selection run as routines through one shared handle, so a row runs at most one of
 * them at a time, while the replay changes the scene directly. Selecting a squad goes from a time
 * check to a dialog to a server request, and the number on the row changes only after the server
 * has accepted.
 */
#include "game/competitions/ChampionshipFixturesItem.h"

#include "engine/core/Register.h"
#include "game/competitions/ChampionshipSceneController.h"
#include "game/core/TextManager.h"
#include "game/match/ReviewText.h"
#include "game/team/sets/SquadSelectDialog.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {
namespace {

// Returns the text key of the message that explains why the server refused the squad, or null if the server
// accepted it.
const char* RefusalKey(const MessageSetTeamOrder& message) {
    // If several flags are set, the first one tested here decides the message.
    if (message.IsInvalidArgument) return "CS_SETTING_REQUEST_ERROR";
    if (message.IsOrderTimeUp) return "CS_SETTING_TIME_LIMIT";
    if (message.IsNotJoinSeason) return "CS_SETTING_NOT_QUALIFIED";
    return nullptr;
}

}  // namespace

void ChampionshipFixturesItem::SetUp(const Match& match) {
    MyData = match;
    const ChampionshipClub& opponent = match.Opponent();
    AwayEmblemView->SetUp(opponent.EmblemID, CameraSetter::DepthType::Non);
    AwayClubName->SetText(opponent.Name);

    // A match without a scheduled kick-off shows an empty time.
    StartTime->SetText(match.kickofftime ? match.kickofftime->ToString("HH:mm") : "");
    if (match.IsCurrent) TextSetter::SetColor(StartTime, ColorType::Common_Title);
    CurrentFrame->SetActive(match.IsCurrent);
    MatchName->SetText(match.MatchName);
    // The order in the list matters: the home label comes first, the away label second.
    const ObjectPtr &homeLabel = HomeAwayList[0], &awayLabel = HomeAwayList[1];
    homeLabel->SetActive(match.IsHome);
    awayLabel->SetActive(!match.IsHome);
    ShowSquad(match.SquadNum);

    UpcomingMatch->SetActive(!match.IsOver);
    PlayedMatch->SetActive(match.IsOver);
    // The result is passed on only for a finished match, because ResultType also holds a win or a
    // loss while there is no result yet.
    if (match.IsOver) {
        ReviewButtonsObject->SetActive(!match.IsForfeited);
        ResultIcon->Initialze(match.ResultType);
        Score->Initialze(match.OwnScore(), match.OpponentScore());
    }
}

void ChampionshipFixturesItem::ShowSquad(int setID) {
    SquadView->SetActive(setID > 0);
    SquadNum->SetText(std::to_string(setID));
}

// Runs an action triggered by the player, unless another one is still running.
void ChampionshipFixturesItem::RunIfIdle(engine::Routine work) {
    // A tap that comes while a routine is running is dropped, not queued.
    if (!running.IsRunning()) running = StartRoutine(std::move(work));
}

void ChampionshipFixturesItem::OnClickReview() { RunIfIdle(ReviewText::Show(MyData.Review)); }

void ChampionshipFixturesItem::OnClickReplay() {
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Match, MyData.ToReplay(),
                                              {.updateHeader = false});
}

// The deadline is the kick-off minus SettingTimeLimit minutes. With a limit of 10, a kick-off at
// 20:00 gives 600 seconds and a deadline of 19:50. Without a kick-off time, no squad can be
// chosen.
bool ChampionshipFixturesItem::CanChooseSquad() const {
    if (!MyData.kickofftime) return false;
    const double secondsBeforeKickOff = ChampionshipSceneController::SettingTimeLimit * 60;
    const DateTime deadline = MyData.kickofftime->AddSeconds(-secondsBeforeKickOff);
    return MenuUtility::IsRemainingTime(deadline, MenuUtility::CurrentTime());
}

// The deadline is checked before the dialog opens. If it passes while the player is choosing, the
// server can still refuse through IsOrderTimeUp.
engine::Routine ChampionshipFixturesItem::ChooseSquad() {
    if (!CanChooseSquad()) {
        co_await CommonDialog::ShowMessage(TextOf("CS_SETTING_TIME_LIMIT"));
        co_return;
    }
    // If the dialog returns no squad, nothing is sent and the row stays as it is.
    if (const auto squad = co_await SquadSelectDialog::Choose(TeamType::Championship))
        co_await SetTeamOrder(squad->TeamID, squad->SetID);
}

// Selects a squad for the match. If the server refuses, shows the reason.
engine::Routine ChampionshipFixturesItem::SetTeamOrder(int teamID, int setID) {
    // The server is given the team's ID. The set number is needed only for the display.
    auto message = MessageSetTeamOrder::New({.championship_season_id = MyData.SeasonID,
                                             .type = static_cast<int>(MyData.Type),
                                             .match_no = MyData.OrderNo,
                                             .user_team_id = teamID});
    co_await message->Send();
    if (!message->IsSuccess) co_return;

    // A refusal comes in a request that has itself succeeded, so it is checked separately from
    // IsSuccess.
    if (const char* refusal = RefusalKey(*message))
        co_await CommonDialog::ShowMessage(TextOf(refusal));
    else
        ShowSquad(setID);
}

REGISTER_COMPONENT(ChampionshipFixturesItem)

}  // namespace game
