/*
 * Runs a screen that shows either a list of clubs or a search form. Tabs, searches, sorting and
 * row buttons each end in CreateFriendList, which stores the clubs in DisplayFriendList and builds
 * the rows from it. Replies for the tabs pass through MakeFriendItemList, which also sorts them,
 * while search results keep the order of the reply. Updates started through UpdateList share
 * listUpdate, so a newer one replaces an older one that is still waiting for the server.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/TextInput.h"
#include "game/cards/lists/TotalViewSet.h"
#include "game/net/FriendMessages.h"
#include "game/social/FriendListItem.h"
#include "game/social/FriendSort.h"
#include "game/ui/lists/RowListSetPool.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/MultiToggleButton.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The friends screen. Lists the player's friends and friend requests, and searches for clubs by player ID or
// club name. Search results replace the search form until the player starts a new search.
class FriendsSceneController : public SceneBase {
public:
    enum class DisplayListCategory { List, Search };
    // The enumerators of these three types are matched against the active position of their
    // SwitchSet, so their order must follow that of the buttons: position 2 here loads the sent
    // requests.
    enum class DisplayListType { Friends, Requests, Sent };
    enum class DisplaySearchType { UserID, ClubName };

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnSelectCategoryClick(engine::Ptr<SwitchSet>);
    // Ignores its argument, because ShowTab reads the position from SelectListTypeArea.
    // OnSelectCategoryClick relies on this call to reload the current tab.
    void OnSelectListTypeClick(engine::Ptr<SwitchSet>);
    void OnSelectSearchTypeClick(engine::Ptr<SwitchSet>);
    void OnValueChangedSearchUserID(std::string id);
    // Counts decoded characters, not bytes: a name of five kana has length 5, although it takes 15
    // bytes in UTF-8.
    void OnValueChangedSearchClubName(std::string name);
    void OnSearchButtonClick();
    // Hides ReSearchButton at once, so that ShowSearchGroup finds it inactive and doesn't fade it
    // out.
    void OnReSearchButtonClick();
    void OnCopyButtonClick();
    void OnOrderButtonClick();
    void OnSortButtonClick();

private:
    using Clubs = std::vector<FriendListItemData>;
    using ButtonSetType = FriendListItemData::ButtonSetType;
    using SearchType = MessageSearchUser::SearchType;
    using ResponsType = MessageRespondFriendRequest::ResponsType;

    // A routine that runs as listUpdate must await CreateFriendList directly, as ApiSearchUser
    // does. Calling this from there would stop the caller itself.
    void UpdateList(engine::Routine update);  // starts an update of the list; cancels the previous one
    engine::Task<bool> ApiGetFriends();       // shows the friends; returns false if the request has failed
    engine::Routine ShowTab();
    engine::Routine ApiGetFriendRequests(MessageGetFriendRequests::RequestType type);
    engine::Routine ApiSearchUser(SearchType type, std::string text);
    // An empty result means that no club was found and leads to a message; std::nullopt means a
    // failed request, after which ApiSearchUser leaves the form as it is.
    static engine::Task<std::optional<Clubs>> FindClubs(SearchType type, std::string text);
    engine::Routine SortFriendList();

    Clubs MakeFriendItemList(const MessageGetFriends::MessageReceiveData& reply, ButtonSetType buttons,
                             bool onlyFriends = false) const;
    Clubs SortFriendItemList(Clubs clubs) const;
    engine::Routine CreateFriendList(Clubs clubs);
    // Fades a part of the screen in or out, unless it is visible or hidden already.
    void SetPartVisible(const engine::Ptr<engine::SceneObject>& part, bool isVisible);
    // Sets the alpha back to 1 even after fading out, so that a part which is later shown with a
    // plain SetActive, like ListGroup, isn't transparent.
    static engine::Routine FadePart(engine::Ptr<engine::SceneObject> part, bool isVisible);
    void ShowListGroup(DisplayListCategory category);
    void ShowSearchGroup();
    void SortDisplayedClubs();
    void ShowSortOrder();
    void ShowFriendCount();
    SearchType SelectedSearchType() const;

    // Takes the club by value, since the routines started here wait for dialogs and replies while
    // DisplayFriendList may be replaced.
    void OnClickButtonListener(FriendListItemData club, FriendListItem::ButtonType button);
    void OpenProfile(int userID);
    engine::Routine StartFriendlyMatch(FriendListItemData club);
    engine::Routine ApiRequestFriend(FriendListItemData club);
    // A lost reply counts as success, but brings no clubs, so the current tab is fetched again.
    engine::Routine ApiRespondFriendRequest(FriendListItemData club, ResponsType response);

    engine::Ptr<SwitchSet> SelectCategoryArea, SelectListTypeArea, SelectSearchTypeArea;
    engine::Ptr<engine::SceneObject> ListGroup, UserIDSearch, ClubNameSearch, SortGroup, ReSearchButton;
    engine::Ptr<RowListSetPool> RowList;
    engine::Ptr<TotalViewSet> TotalView;
    engine::Ptr<MultiToggleButton> SortButton;
    engine::Ptr<engine::Text> OrderLabel, PlayerUserID;
    engine::Ptr<engine::TextInput> UserIDInput, ClubNameInput;
    engine::Ptr<engine::Button> UserIDSearchButton, ClubNameSearchButton;

    Clubs DisplayFriendList;
    // ApiGetFriends recounts NowFriendCount; new friendships increase it in between, so the search
    // form can show it without a request.
    int NowFriendCount = 0, MaxFriendCount = 30;
    // Also the index into the label keys of ShowSortOrder, which is why OnStart accepts only saved
    // values from 1 to 4.
    FriendSortType SortType = FriendSortType::LastLogin;  // SortButton selects the direction
    engine::RoutineHandle listUpdate;

    BOOST_DESCRIBE_CLASS(FriendsSceneController, (SceneBase),
                         (OnSelectCategoryClick, OnSelectListTypeClick, OnSelectSearchTypeClick,
                          OnValueChangedSearchUserID, OnValueChangedSearchClubName, OnSearchButtonClick,
                          OnReSearchButtonClick, OnCopyButtonClick, OnOrderButtonClick, OnSortButtonClick),
                         (),
                         (SelectCategoryArea, SelectListTypeArea, SelectSearchTypeArea, ListGroup,
                          UserIDSearch, ClubNameSearch, SortGroup, ReSearchButton, RowList, TotalView,
                          SortButton, OrderLabel, PlayerUserID, UserIDInput, ClubNameInput,
                          UserIDSearchButton, ClubNameSearchButton))
};

}  // namespace game
