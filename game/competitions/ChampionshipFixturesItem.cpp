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
    if (message.IsInvalidArgument) return "CS_SETTING_REQUEST_ERROR";
    if (message.IsOrderTimeUp) return "CS_SETTING_TIME_LIMIT";
    if (message.IsNotJoinSeason) return "CS_SETTING_NOT_QUALIFIED";
    return nullptr;
}

}  // namespace

void ChampionshipFixturesItem::SetUp(const Match& data) {
    MyData = data;
    const ChampionshipClub& opponent = data.Opponent();
    AwayEmblemView->SetUp(opponent.EmblemID, CameraSetter::DepthType::Non);
    AwayClubName->SetText(opponent.Name);

    StartTime->SetText(data.kickofftime ? data.kickofftime->ToString("HH:mm") : "");
    if (data.IsCurrent) TextSetter::SetColor(StartTime, ColorType::Common_Title);
    CurrentFrame->SetActive(data.IsCurrent);
    MatchName->SetText(data.MatchName);
    HomeAwayList[0]->SetActive(data.IsHome);
    HomeAwayList[1]->SetActive(!data.IsHome);
    ShowSquad(data.SquadNum);

    UpcomingMatch->SetActive(!data.IsOver);
    PlayedMatch->SetActive(data.IsOver);
    if (data.IsOver) {
        ReviewButtonsObject->SetActive(!data.IsForfeited);
        ResultIcon->Initialze(data.ResultType);
        Score->Initialze(data.OwnScore(), data.OpponentScore());
    }
}

void ChampionshipFixturesItem::ShowSquad(int setID) {
    SquadView->SetActive(setID > 0);
    SquadNum->SetText(std::to_string(setID));
}

// Handles a tap by running the given routine. Ignores the tap if the previous one is still being handled.
void ChampionshipFixturesItem::Run(engine::Routine routine) {
    if (!running.IsRunning()) running = StartRoutine(std::move(routine));
}

void ChampionshipFixturesItem::OnClickReview() { Run(ReviewText::Show(MyData.Review)); }

void ChampionshipFixturesItem::OnClickReplay() {
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Match, MyData.ToReplay(),
                                              {.updateHeader = false});
}

bool ChampionshipFixturesItem::CanChooseSquad() const {
    const double limit = ChampionshipSceneController::SettingTimeLimit * 60;
    return MyData.kickofftime &&
           MenuUtility::IsRemainingTime(MyData.kickofftime->AddSeconds(-limit), MenuUtility::CurrentTime());
}

engine::Routine ChampionshipFixturesItem::ChooseSquad() {
    if (!CanChooseSquad()) {
        co_await CommonDialog::ShowMessage(TextOf("CS_SETTING_TIME_LIMIT"));
        co_return;
    }
    if (const auto squad = co_await SquadSelectDialog::Choose(TeamType::Championship))
        co_await SetTeamOrder(squad->TeamID, squad->SetID);
}

engine::Routine ChampionshipFixturesItem::SetTeamOrder(int teamID, int setID) {
    auto message = MessageSetTeamOrder::New({.championship_season_id = MyData.SeasonID,
                                             .type = static_cast<int>(MyData.Type),
                                             .match_no = MyData.OrderNo,
                                             .user_team_id = teamID});
    co_await message->Send();
    if (!message->IsSuccess) co_return;

    if (const char* refusal = RefusalKey(*message))
        co_await CommonDialog::ShowMessage(TextOf(refusal));
    else
        ShowSquad(setID);
}

REGISTER_COMPONENT(ChampionshipFixturesItem)

}  // namespace game
