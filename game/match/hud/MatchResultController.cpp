#include "game/match/hud/MatchResultController.h"

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/match/ReviewText.h"
#include "game/match/hud/MatchSceneView.h"
#include "game/social/FriendActions.h"
#include "game/social/FriendConfirmDialog.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

// Returns the match review from the match data. If there is none, returns the one passed by the previous
// screen.
std::optional<MatchReviewData> ReviewOf(const MatchApiReceiveData::MatchCommonData& match) {
    if (const auto& review = match.match_result)
        return MatchReviewData{.ResultTextKey = review->result_text_key,
                               .GoodTextKey = review->good_text_key,
                               .BadTextKey = review->bad_text_key,
                               .GoodFootballerID = review->good_footballer_id,
                               .BadFootballerID = review->bad_footballer_id};
    auto requestedMatch = GameSceneManager::Instance()->GetDeliveryData<MatchDeliveryData>();
    if (requestedMatch && requestedMatch->MatchReviewData) return *requestedMatch->MatchReviewData;
    return std::nullopt;
}

}  // namespace

void MatchResultController::Initialze(std::shared_ptr<MatchApiReceiveData::MatchCommonData> match,
                                      ResultType result, const MatchSceneView& clubs) {
    const auto& manager = MatchManager();
    IsNextButton = false;
    Object()->SetActive(true);
    TeamView->Initialze(clubs.MyEmblem()->EmblemSprite, clubs.VsEmblem()->EmblemSprite, clubs.MyName(),
                        clubs.VsName());
    OwnEmblemView->EffectEnabled(true);
    ScoreView->Initialze(manager.MyTeamScore(), manager.OpponentScore());
    Result->Initialze(result);
    TabSwitch->SetTexts({clubs.MyName(), clubs.VsName()});

    SetSides(*match, clubs);
    ShowManOfTheMatch();
    review = ReviewOf(*match);
    // The server has sent an incomplete match if one of the clubs has no list of footballers.
    const bool isComplete = match->home_players.HasValue() && match->away_players.HasValue();
    ReviewButtonObject->SetActive(isComplete && review.has_value());
    FriendButtonObject->SetActive(isComplete && VsUserData.has_value());
    UpdateList();
    StartRoutine(MenuDirection::EnterScreenByFade(Body, true));
}

void MatchResultController::SetSides(const MatchApiReceiveData::MatchCommonData& match,
                                     const MatchSceneView& clubs) {
    Side home{.rows = MatchResultItem::CreateList(match.home_players, match.ChangeDatas)};
    Side away{.rows = MatchResultItem::CreateList(match.away_players, match.ChangeDatas)};
    // The second half's record contains the possession for the whole match.
    if (match.half_game_results.size() > 1) {
        home.controlPower = match.half_game_results[1]->home_team_control_power;
        away.controlPower = match.half_game_results[1]->away_team_control_power;
    }

    const auto& manager = MatchManager();
    sides = {manager.MyTeamValue(home, away), manager.OpponentValue(home, away)};
    sides[0].clubName = clubs.MyName();
    sides[1].clubName = clubs.VsName();
}

// Shows the man of the match. If both clubs have one, shows the opponent's.
void MatchResultController::ShowManOfTheMatch() {
    MomObject->SetActive(false);
    for (const Side& side : sides)
        for (const auto& row : side.rows) {
            const bool isManOfTheMatch = row.result->is_mom > 0;
            if (!isManOfTheMatch) continue;
            MomObject->SetActive(true);
            MomView->Show(row.info);
            MomClubText->SetText("(" + side.clubName + ")");
        }
}

void MatchResultController::OnCategoryChanged() { UpdateList(); }

// Shows the footballers of the selected tab. Cancels the entrance animation of the previous tab.
void MatchResultController::UpdateList() {
    listEntrance.Stop();
    const Side& side = sides[static_cast<std::size_t>(TabSwitch->GetActive())];
    ControlPower->SetText(TextManager::Instance().GetString("COMMON_PARCENT", side.controlPower * 100));
    List->Show("UI/Match/Prefabs/ResultRow", side.rows.size(), [&](int index, RowListSet::ObjectPtr row) {
        const bool isOdd = index % 2 != 0;
        row->Get<MatchResultItem>()->Initialize(side.rows[static_cast<std::size_t>(index)], isOdd);
    });

    // The list doesn't react to touch until its rows have arrived.
    RaycastMask->SetActive(true);
    engine::Action<> finished(this, [this] { RaycastMask->SetActive(false); });
    listEntrance = StartRoutine(MenuDirection::EnterRowList(List->GetScrollRect(), true, nullptr, finished));
}

void MatchResultController::OnclickReviewButton() {
    if (!dialog.IsRunning()) dialog = StartRoutine(ReviewText::Show(*review));
}

void MatchResultController::OnclickFriendButton() {
    if (!dialog.IsRunning()) dialog = StartRoutine(RequestFriend());
}

// Sends a friend request to the opponent. Hides the request button once the server has replied. If there is
// no reply, the player can try again.
engine::Routine MatchResultController::RequestFriend() {
    if (!co_await FriendConfirmDialog::Confirm(FriendConfirmDialog::PurposeType::Request, *VsUserData))
        co_return;
    const auto reply = co_await FriendActions::Request(VsUserData->UserID);
    if (reply || reply.isRefused) FriendButtonObject->SetActive(false);
}

REGISTER_COMPONENT(MatchResultController)

}  // namespace game
