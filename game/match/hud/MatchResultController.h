#pragma once
#include <array>

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "game/cards/EmblemView.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/match/hud/MatchFootballerView.h"
#include "game/match/hud/MatchResultIconTween.h"
#include "game/match/hud/MatchResultItem.h"
#include "game/match/hud/MatchScoreView.h"
#include "game/match/hud/MatchTeamView.h"
#include "game/social/FriendListItemData.h"
#include "game/ui/lists/RowListSet.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

class MatchSceneView;

// The match result screen: statistics for each footballer, the man of the match, a review, and a button that
// sends a friend request to the opponent. The first tab shows the player's club.
class MatchResultController : public engine::Component {
public:
    // `clubs` provides the names and emblems of both clubs.
    void Initialze(std::shared_ptr<MatchApiReceiveData::MatchCommonData> match, ResultType result,
                   const MatchSceneView& clubs);
    // Sets the recipient of friend requests. Without a recipient, the friend request button is hidden.
    void SetVsUserData(const FriendListItemData& club) { VsUserData = club; }

    bool IsNextButton = false;  // the OK button has been tapped

    void OnclickOkButton() { IsNextButton = true; }
    void OnclickReviewButton();
    void OnclickFriendButton();
    void OnCategoryChanged();

private:
    void SetSides(const MatchApiReceiveData::MatchCommonData& match, const MatchSceneView& clubs);
    void ShowManOfTheMatch();
    void UpdateList();
    engine::Routine RequestFriend();

    engine::Ptr<engine::CanvasGroup> Body;
    engine::Ptr<MatchTeamView> TeamView;
    engine::Ptr<EmblemView> OwnEmblemView;
    engine::Ptr<MatchScoreView> ScoreView;
    engine::Ptr<MatchResultIconTween> Result;
    engine::Ptr<SwitchSet> TabSwitch;
    engine::Ptr<engine::Text> ControlPower;
    engine::Ptr<engine::SceneObject> MomObject;
    engine::Ptr<MatchFootballerView> MomView;
    engine::Ptr<engine::Text> MomClubText;
    engine::Ptr<RowListSet> List;
    engine::Ptr<engine::SceneObject> ReviewButtonObject, FriendButtonObject, RaycastMask;

    struct Side {
        std::string clubName;
        std::vector<MatchResultItem::RowData> rows;
        float controlPower = 0;
    };
    std::array<Side, 2> sides;  // one per tab: the player's club, the opponent
    std::optional<MatchReviewData> review;
    std::optional<FriendListItemData> VsUserData;
    engine::RoutineHandle listEntrance, dialog;

    BOOST_DESCRIBE_CLASS(MatchResultController, (engine::Component),
                         (OnclickOkButton, OnclickReviewButton, OnclickFriendButton, OnCategoryChanged), (),
                         (Body, TeamView, OwnEmblemView, ScoreView, Result, TabSwitch, ControlPower,
                          MomObject, MomView, MomClubText, List, ReviewButtonObject, FriendButtonObject,
                          RaycastMask))
};

}  // namespace game
