#include "game/social/FriendsSceneController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/text/TextLayout.h"
#include "game/core/ClipBoard.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/delivery/ClubProfileDeliveryData.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/ProfileMessages.h"
#include "game/net/club/UserDataManager.h"
#include "game/social/FriendActions.h"
#include "game/social/FriendConfirmDialog.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

enum SortDirection { DescendingOrder, AscendingOrder };  // states of SortButton

FriendConfirmDialog::PurposeType PurposeOf(MessageRespondFriendRequest::ResponsType response) {
    using ResponsType = MessageRespondFriendRequest::ResponsType;
    switch (response) {
        case ResponsType::Accept:
            return FriendConfirmDialog::PurposeType::Accept;
        case ResponsType::Dany:
            return FriendConfirmDialog::PurposeType::Denial;
        default:
            return FriendConfirmDialog::PurposeType::Cancel;
    }
}

int CharacterCount(const std::string& text) { return static_cast<int>(engine::DecodeUtf8(text).size()); }

}  // namespace

engine::Routine FriendsSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    if (GameSceneManager::Instance()->PrevSceneName() != GameSceneName::Home)
        SoundLoadHelper::HomeSoundLoad();

    const auto player = UserDataManager::Instance()->UserData;
    PlayerUserID->SetText(player->id_game);
    MaxFriendCount = player->max_friend_count;
    ClubNameInput->Limit = ConfigDatabase::GetConfigKeyInt("USER_NAME_LENGTH_MAX");
    ShowListGroup(DisplayListCategory::List);
    // If the request fails, the screen stays hidden, and an error dialog returns the player to the title
    // screen.
    if (!co_await ApiGetFriends()) co_return;

    // The saved sort order applies when the list is next updated. Until then, it is sorted by last login.
    const int savedType = SaveDataUtility::GetInt(SaveDataUtility::KeyFriendSortID);
    const bool isValid = savedType > 0 && savedType <= static_cast<int>(FriendSortType::ClubLevel);
    if (isValid) SortType = static_cast<FriendSortType>(savedType);

    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_FRIEND, TutorialType::SubDialog);
}

engine::Routine FriendsSceneController::OnEntranceDirection() {
    StartRoutine(SceneBase::OnEntranceDirection());  // the screen fades in while its parts slide in
    co_await MenuDirection::EnterScreenByMoving(
        this, {.uppers = {SelectCategoryArea->Object(), SelectListTypeArea->Object(), SortGroup},
               .lefts = {TotalView->Object()->Parent()},
               .list = RowList->GetScrollRect()});
}

void FriendsSceneController::UpdateList(engine::Routine update) {
    listUpdate.Stop();
    listUpdate = StartRoutine(std::move(update));
}

// Functions that load and display lists of clubs

// Fetches the player's friends and shows them. Returns false if the request has failed.
engine::Task<bool> FriendsSceneController::ApiGetFriends() {
    LoadingScope loading;
    auto message = MessageGetFriends::New();
    co_await message->Send();
    const auto reply = message->ReceiveData();
    if (!reply) co_return false;

    constexpr bool onlyFriends = true;
    Clubs friends = MakeFriendItemList(*reply, ButtonSetType::FriendList, onlyFriends);
    NowFriendCount = static_cast<int>(friends.size());
    ShowFriendCount();

    loading = LoadingScope(LoadingScope::Kind::Lock);  // without the busy icon
    co_await CreateFriendList(std::move(friends));
    co_return true;
}

// Fetches and shows the clubs that have sent the player a friend request, or those that have received one.
engine::Routine FriendsSceneController::ApiGetFriendRequests(MessageGetFriendRequests::RequestType type) {
    LoadingScope loading;
    auto message = MessageGetFriendRequests::New({.request_type = static_cast<int>(type)});
    co_await message->Send();
    loading.Release();
    const auto reply = message->ReceiveData();
    if (!reply) co_return;

    const bool isSent = type == MessageGetFriendRequests::RequestType::Apply;
    Clubs clubs = MakeFriendItemList(*reply, isSent ? ButtonSetType::SentList : ButtonSetType::RequestList);
    TotalView->SetCount(static_cast<int>(clubs.size()));
    co_await CreateFriendList(std::move(clubs));
}

// Combines friend entries with the profiles of their clubs. Omits clubs whose profile is missing from the
// reply.
FriendsSceneController::Clubs FriendsSceneController::MakeFriendItemList(
    const MessageGetFriends::MessageReceiveData& reply, ButtonSetType buttons, bool onlyFriends) const {
    Clubs clubs;
    for (const auto& entry : reply.user_friends) {
        if (onlyFriends && !entry->IsFriend()) continue;
        const auto profile = std::ranges::find(reply.user_profiles, entry->user_id, &UserProfile::user_id);
        if (profile != reply.user_profiles.end()) clubs.push_back(FriendListItemData::Of(**profile, buttons));
    }
    return SortFriendItemList(std::move(clubs));
}

FriendsSceneController::Clubs FriendsSceneController::SortFriendItemList(Clubs clubs) const {
    const bool isAscending = SortButton->GetActive() != DescendingOrder;
    return FriendSortExtensions::GetSortedNodeList(std::move(clubs), SortType, isAscending);
}

// Shows the clubs in the list.
engine::Routine FriendsSceneController::CreateFriendList(Clubs clubs) {
    DisplayFriendList = std::move(clubs);
    ListGroup->SetActive(true);
    ShowSortOrder();

    ListSetBase::UpdateNode showClub(this, [this](int index, engine::Ptr<engine::SceneObject> row) {
        row->Get<FriendListItem>()->SetupNode(DisplayFriendList[static_cast<std::size_t>(index)],
                                              {this, &FriendsSceneController::OnClickButtonListener});
    });
    // OnEntranceDirection fades in the first list.
    const bool isAnimation = IsReadyScene;
    co_await RowList->Show("UI/Friend/Prefabs/FriendRow",
                           {.type = ListSetBase::ListNodeType::FriendList, .isAnimation = isAnimation},
                           DisplayFriendList.size(), showClub);
    RowList->GetNothingText()->SetText(TextOf("FRIEND_LIST_NOTHING"));
}

void FriendsSceneController::ShowFriendCount() {
    TotalView->SetCount(NowFriendCount, MaxFriendCount, nullptr);
    TotalView->SetPlusButtonActive(false);  // this button is for buying roster slots
}

// Functions that switch between tabs

void FriendsSceneController::SetPartVisible(const engine::Ptr<engine::SceneObject>& part, bool isVisible) {
    if (part->ActiveSelf() != isVisible) StartRoutine(FadePart(part, isVisible));
}

engine::Routine FriendsSceneController::FadePart(engine::Ptr<engine::SceneObject> part, bool isVisible) {
    LoadingScope touchLock(LoadingScope::Kind::Lock);
    const auto group = part->Get<engine::CanvasGroup>();
    part->SetActive(true);
    co_await MenuDirection::EnterScreenByFade(group, isVisible);
    part->SetActive(isVisible);
    group->SetAlpha(1);
}

void FriendsSceneController::ShowListGroup(DisplayListCategory category) {
    const bool isSearchResult = category == DisplayListCategory::Search;
    // Hide the previous list until CreateFriendList shows the new one.
    ListGroup->SetActive(false);
    RowList->Clear();
    SetPartVisible(UserIDSearch, false);
    SetPartVisible(ClubNameSearch, false);
    SetPartVisible(ReSearchButton, isSearchResult);
    SetPartVisible(SortGroup, !isSearchResult);
    SetPartVisible(SelectListTypeArea->Object(), !isSearchResult);
    SetPartVisible(SelectSearchTypeArea->Object(), isSearchResult);
}

void FriendsSceneController::ShowSearchGroup() {
    const bool isById = SelectedSearchType() == SearchType::UserID;
    SetPartVisible(ListGroup, false);
    SetPartVisible(UserIDSearch, isById);
    SetPartVisible(ClubNameSearch, !isById);
    SetPartVisible(ReSearchButton, false);
    SetPartVisible(SortGroup, false);
    SetPartVisible(SelectListTypeArea->Object(), false);
    SetPartVisible(SelectSearchTypeArea->Object(), true);
    ShowFriendCount();
}

void FriendsSceneController::OnSelectCategoryClick(engine::Ptr<SwitchSet> category) {
    listUpdate.Stop();
    if (category->GetActive() == static_cast<int>(DisplayListCategory::Search)) {
        ShowSearchGroup();
    } else {
        ShowListGroup(DisplayListCategory::List);
        OnSelectListTypeClick(SelectListTypeArea);
    }
}

// The previous tab's list remains visible until the server has replied.
void FriendsSceneController::OnSelectListTypeClick(engine::Ptr<SwitchSet>) { UpdateList(ShowTab()); }

engine::Routine FriendsSceneController::ShowTab() {
    using RequestType = MessageGetFriendRequests::RequestType;
    switch (static_cast<DisplayListType>(SelectListTypeArea->GetActive())) {
        case DisplayListType::Friends:
            co_await ApiGetFriends();
            break;
        case DisplayListType::Requests:
            co_await ApiGetFriendRequests(RequestType::Receive);
            break;
        case DisplayListType::Sent:
            co_await ApiGetFriendRequests(RequestType::Apply);
            break;
    }
}

// Functions that search for clubs

FriendsSceneController::SearchType FriendsSceneController::SelectedSearchType() const {
    return SelectSearchTypeArea->GetActive() == static_cast<int>(DisplaySearchType::UserID)
               ? SearchType::UserID
               : SearchType::ClubName;
}

void FriendsSceneController::OnSelectSearchTypeClick(engine::Ptr<SwitchSet>) {
    listUpdate.Stop();
    ShowSearchGroup();
}

void FriendsSceneController::OnReSearchButtonClick() {
    UserIDInput->SetValue("");
    ClubNameInput->SetValue("");
    ReSearchButton->SetActive(false);
    ShowSearchGroup();
}

void FriendsSceneController::OnValueChangedSearchUserID(std::string id) {
    const int requiredLength = ConfigDatabase::GetConfigKeyInt("USER_ID_GAME_LENGTH_MAX");
    UserIDSearchButton->SetInteractable(CharacterCount(id) >= requiredLength);
}

void FriendsSceneController::OnValueChangedSearchClubName(std::string name) {
    const int length = CharacterCount(name);
    const int maxLength = ConfigDatabase::GetConfigKeyInt("USER_NAME_LENGTH_MAX");
    ClubNameSearchButton->SetInteractable(length >= 1 && length <= maxLength);
}

void FriendsSceneController::OnSearchButtonClick() {
    const SearchType type = SelectedSearchType();
    const auto& input = type == SearchType::UserID ? UserIDInput : ClubNameInput;
    UpdateList(ApiSearchUser(type, input->GetValue()));
}

// Searches for clubs and shows them, or a message if there are none.
engine::Routine FriendsSceneController::ApiSearchUser(SearchType type, std::string text) {
    auto foundClubs = co_await FindClubs(type, text);
    if (!foundClubs) co_return;
    if (foundClubs->empty()) {
        co_await CommonDialog::ShowMessage(
            TextOf(type == SearchType::UserID ? "FRIEND_SEARCH_USER_NOTHING" : "FRIEND_SEARCH_CLUB_NOTHING"));
        co_return;
    }
    ShowListGroup(DisplayListCategory::Search);
    co_await CreateFriendList(std::move(*foundClubs));
}

// Returns the clubs that match the search text, or std::nullopt if a request has failed.
engine::Task<std::optional<FriendsSceneController::Clubs>> FriendsSceneController::FindClubs(
    SearchType type, std::string text) {
    LoadingScope loading;
    auto search = MessageSearchUser::New({.search_type = static_cast<int>(type), .search_id = text});
    co_await search->Send();
    if (search->IsUserNotFound) co_return Clubs();
    const auto users = search->ReceiveData();
    if (!users) co_return std::nullopt;

    MessageUserGetUserProfileList::MessageSendData request{.user_ids = Empty};
    for (const auto& user : users->users) request.user_ids.push_back(user->id);
    auto profiles = MessageUserGetUserProfileList::New(request);
    co_await profiles->Send();
    const auto reply = profiles->ReceiveData();
    if (!reply) co_return std::nullopt;

    Clubs clubs;
    for (const auto& profile : reply->user_profiles)
        clubs.push_back(FriendListItemData::Of(*profile, ButtonSetType::SearchView));
    co_return clubs;
}

void FriendsSceneController::OnCopyButtonClick() {
    ClipBoard::ExportString(PlayerUserID->GetText());
    StartRoutine(CommonDialog::ShowMessage(TextOf("FRIEND_BUTTON_COPY_TEXT")));
}

// Functions that sort the list of clubs

void FriendsSceneController::OnOrderButtonClick() { StartRoutine(SortFriendList()); }

// Lets the player choose the sort order, and sorts the list.
engine::Routine FriendsSceneController::SortFriendList() {
    auto chosen = co_await SortFriendDialog::Choose();
    if (!chosen) co_return;
    SortType = *chosen;
    // By default, club names are sorted in ascending order, and other values in descending order.
    SortButton->SetActive(SortType == FriendSortType::ClubName ? AscendingOrder : DescendingOrder);
    SortDisplayedClubs();
}

// Called after a click has changed the direction that SortButton displays.
void FriendsSceneController::OnSortButtonClick() { SortDisplayedClubs(); }

void FriendsSceneController::SortDisplayedClubs() {
    UpdateList(CreateFriendList(SortFriendItemList(DisplayFriendList)));
}

void FriendsSceneController::ShowSortOrder() {
    constexpr const char* keys[] = {"FRIEND_SORT_LAST_LOGIN", "FRIEND_SORT_LAST_LOGIN",
                                    "FRIEND_SORT_DIVISION", "FRIEND_SORT_CLUB_NAME", "SORT_LV"};
    OrderLabel->SetText(TextOf(keys[static_cast<int>(SortType)]));
}

// Handlers for the buttons in the list rows

void FriendsSceneController::OnClickButtonListener(FriendListItemData club,
                                                   FriendListItem::ButtonType button) {
    using enum FriendListItem::ButtonType;
    switch (button) {
        case FriendlyMatch:
            StartRoutine(StartFriendlyMatch(club));
            break;
        case Request:
            StartRoutine(ApiRequestFriend(club));
            break;
        case Accept:
            StartRoutine(ApiRespondFriendRequest(club, ResponsType::Accept));
            break;
        case Deny:
            StartRoutine(ApiRespondFriendRequest(club, ResponsType::Dany));
            break;
        case Cancel:
            StartRoutine(ApiRespondFriendRequest(club, ResponsType::Cancel));
            break;
        default:
            OpenProfile(club.UserID);
    }
}

void FriendsSceneController::OpenProfile(int userID) {
    auto club = std::make_shared<ClubProfileDeliveryData>();
    club->UserID = userID;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::ClubProfile, club);
}

engine::Routine FriendsSceneController::StartFriendlyMatch(FriendListItemData club) {
    const std::string question = TextOf("FRIEND_MATCH_CONFIM", engine::EscapeTags(club.ClubName));
    const bool isConfirmed = co_await CommonDialog::Ask(question);
    if (!isConfirmed) co_return;

    auto match = std::make_shared<MatchDeliveryData>();
    match->Type = TeamType::Championship;
    match->UserID = club.UserID;
    match->IsFrendlyMatch = true;
    CommonHeaderController::Instance()->BackCallback = nullptr;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Match, match, {.updateHeader = false});
}

// Sends a friend request to a club that was found by a search. The result is displayed with the number of
// friends, without its limit. Then returns to the search form, even if the server refuses the request, unless
// the player has closed the result with the back key.
engine::Routine FriendsSceneController::ApiRequestFriend(FriendListItemData club) {
    const bool isConfirmed =
        co_await FriendConfirmDialog::Confirm(FriendConfirmDialog::PurposeType::Request, club);
    if (!isConfirmed) co_return;

    const auto reply = co_await FriendActions::Request(
        club.UserID, {this, [this](int friendCount) { TotalView->SetCount(friendCount); }});
    if (reply.areFriends) ++NowFriendCount;
    if (reply.isConfirmed) OnReSearchButtonClick();
}

// Accepts, denies or cancels a friend request, after the player has confirmed this, and updates the list. If
// the server refuses this, the list remains as it is.
engine::Routine FriendsSceneController::ApiRespondFriendRequest(FriendListItemData club,
                                                                ResponsType response) {
    const bool isConfirmed = co_await FriendConfirmDialog::Confirm(PurposeOf(response), club);
    if (!isConfirmed) co_return;

    const auto reply = co_await FriendActions::Respond(club.UserID, response);
    const bool hasSucceeded = reply || reply.wasReplyLost;
    if (!hasSucceeded) co_return;
    if (response == ResponsType::Accept) ++NowFriendCount;
    if (reply.wasReplyLost) {
        UpdateList(ShowTab());
        co_return;
    }

    Clubs clubs = MakeFriendItemList(*reply.clubs, club.buttonSetType);
    TotalView->SetCount(static_cast<int>(clubs.size()));
    UpdateList(CreateFriendList(std::move(clubs)));
}

REGISTER_COMPONENT(FriendsSceneController)

}  // namespace game
