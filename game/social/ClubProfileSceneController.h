#pragma once
#include <memory>
#include <string>

#include "engine/ui/Text.h"
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/cards/EmblemView.h"
#include "game/cards/NationalFlagView.h"
#include "game/models/FootballerModelParentController.h"
#include "game/net/ProfileMessages.h"
#include "game/social/TrophyView.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/ScrollMessageController.h"

namespace game {

// A club's public profile: its record, latest honours and captain. On the profile of another club, a button
// sends, cancels or accepts a friend request, or ends the friendship. On the profile of the player's own
// club, this button opens the club settings.
class ClubProfileSceneController : public SceneBase {
public:
    // The button's possible actions: Edit opens the club settings, the others change the friend status.
    enum class ButtonType { Edit, Request, Cancel, UnFriend, Pending };

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    // `destination`: 0 opens the achievements, 1 performs the action of the current ButtonType, and 2 opens
    // the squad.
    void OnButton(int destination);

private:
    using Profile = MessageUserGetUserProfile::MessageReceiveData;
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using TextPtr = engine::Ptr<engine::Text>;

    // Fetches a club's profile and shows it. Returns false if a request has failed.
    engine::Task<bool> ApiGetUserProfile(int userID);
    void ShowClub();
    void ShowRecord();
    void ShowExp();
    void ShowLastLogin();
    void ShowHonours();
    engine::Routine ShowCaptain();
    void ShowButton(ButtonType button);
    void ShowFriendState();
    engine::Routine OnButtonType();  // performs the button's current action
    engine::Routine UpdateFriendState();
    void OpenAchievements();
    void OpenSettings();
    std::vector<int> OutfieldCardIDs() const;
    void OpenSquad();
    bool IsOwn() const;

    ObjectPtr TopBlock, LeftBlock, RightBlock, RightButtonBlock, OwnProfile, OtherProfile,
        NextLevelLabelObject, LevelMaxLabelObject;
    engine::Ptr<EmblemView> Emblem;
    engine::Ptr<ScrollMessageController> CallScrollMessage;
    engine::Ptr<ChampionshipBadgeImageHelper> CSRankBadgeImage;
    engine::Ptr<NationalFlagView> NationalFlagImage;
    TextPtr ClubNameText, ClubLevelText, ExperiencePointText, LastLoginTimeText, UserIDText, OverallText,
        WinTimesText, DrawTimesText, LoseTimesText, WinLabelText, DrawLabelText, LoseLabelText,
        TotalFootballersText, OverallScoreText, AllLostScoreText, FootballerNameText, UniformNumber,
        AttributeText;
    engine::Ptr<engine::Image> CurrentExperiencePointBarImage, FootballerRarityImage, AttributeIcon;
    std::vector<ObjectPtr> LeagueAreaObject;
    std::vector<engine::Ptr<TrophyView>> Trophies;
    std::vector<TextPtr> LeagueNameText, LeagueRankText;
    std::vector<ObjectPtr> StateButtons;  // indexed by ButtonType
    engine::Ptr<FootballerModelParentController> FootballerController;
    engine::Ptr<engine::CanvasGroup> Background;

    std::shared_ptr<Profile> profile;
    std::shared_ptr<UserFootballer> captain;
    ButtonType ClickedButtonType = ButtonType::Edit;  // despite its name, the button's current action

    BOOST_DESCRIBE_CLASS(ClubProfileSceneController, (SceneBase), (OnButton), (),
                         (TopBlock, LeftBlock, RightBlock, RightButtonBlock, OwnProfile, OtherProfile,
                          LevelMaxLabelObject, Emblem, CallScrollMessage, CSRankBadgeImage, NationalFlagImage,
                          ClubNameText, ClubLevelText, ExperiencePointText, LastLoginTimeText, UserIDText,
                          OverallText, WinTimesText, DrawTimesText, LoseTimesText, WinLabelText,
                          DrawLabelText, LoseLabelText, TotalFootballersText, OverallScoreText,
                          AllLostScoreText, FootballerNameText, UniformNumber, CurrentExperiencePointBarImage,
                          FootballerRarityImage, AttributeIcon, AttributeText, LeagueAreaObject, Trophies,
                          LeagueNameText, LeagueRankText, StateButtons, FootballerController,
                          NextLevelLabelObject, Background))
};

}  // namespace game
