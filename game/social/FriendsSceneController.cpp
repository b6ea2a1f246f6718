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

bool IsFriend(const std::shared_ptr<MessageGetFriends::UserFriendInfo>& club) {
    return club->friend_state == static_cast<int>(MessageGetFriends::StateType::Friends);
}

int CountFriends(const MessageGetFriends::MessageReceiveData& clubs) {
    return static_cast<int>(std::ranges::count_if(clubs.user_friends, IsFriend));
}

}  // namespace

engine::Routine FriendsSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    if (GameSceneManager::Instance()->PrevSceneName() != GameSceneName::Home)
        SoundLoadHelper::HomeSoundLoad();
    const auto player = UserDataManager::Instance()->UserData;
    PlayerUserID->SetText(player->id_game);
    MaxFriendCount = player->max_friend_count;
    ShowListGroup(false);
    // If the request fails, the screen stays hidden, and an error dialog returns the player to the title
    // screen.
    if (!co_await ApiGetFriends()) co_return;
    if (int saved = SaveDataUtility::GetInt(SaveDataUtility::KeyFriendSortID);
        saved > 0 && saved <= static_cast<int>(FriendSortType::ClubLevel))
        // The saved sort order applies when the list is next updated. Until then, it is sorted by last login.
        SortType = static_cast<FriendSortType>(saved);
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_FRIEND, TutorialType::SubDialog);
}

engine::Routine FriendsSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(
        this, {SelectCategoryArea->Object(), SelectListTypeArea->Object(), SortGroup},
        {TotalView->Object()->Parent()}, {}, {ListGroup}, nullptr, true);
}

void FriendsSceneController::Run(engine::Routine next) {
    work.Stop();
    work = StartRoutine(std::move(next));
}

// Functions that load and display lists of clubs

engine::Task<bool> FriendsSceneController::ApiGetFriends() {
    LoadingScope loading;
    auto message = MessageGetFriends::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;
    Clubs friends = MakeFriendItemList(*reply, ButtonSetType::FriendList, true);
    NowFriendCount = static_cast<int>(friends.size());
    ShowFriendCount();
    loading = LoadingScope(LoadingScope::Kind::Lock);
    co_await CreateFriendList(std::move(friends));
    co_return true;
}

engine::Routine FriendsSceneController::ApiGetFriendRequests(MessageGetFriendRequests::RequestType type) {
    const bool isSent = type == MessageGetFriendRequests::RequestType::Apply;
    std::shared_ptr<MessageGetFriends::MessageReceiveData> reply;
    {
        LoadingScope loading;
        auto message = MessageGetFriendRequests::New({.request_type = static_cast<int>(type)});
        co_await message->Send();
        reply = message->ReceiveData();
    }
    if (!reply) co_return;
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
        if (onlyFriends && !IsFriend(entry)) continue;
        auto profile = std::find_if(reply.user_profiles.begin(), reply.user_profiles.end(),
                                    [&](const auto& each) { return each->user_id == entry->user_id; });
        if (profile != reply.user_profiles.end()) clubs.push_back(FriendListItemData::Of(**profile, buttons));
    }
    return SortFriendItemList(std::move(clubs));
}

FriendsSceneController::Clubs FriendsSceneController::SortFriendItemList(Clubs clubs) const {
    return FriendSortExtensions::GetSortedNodeList(std::move(clubs), SortType, SortButton->GetActive() != 0);
}

engine::Routine FriendsSceneController::CreateFriendList(Clubs clubs) {
    DisplayFriendList = std::move(clubs);
    ShowOrder();
    co_await RowList->Show(
        "UI/Friend/Prefabs/FriendRow", {ListSetBase::ListNodeType::FriendList}, DisplayFriendList.size(),
        {this, [this](int index, engine::Ptr<engine::SceneObject> row) {
             row->Get<FriendListItem>()->SetupNode(DisplayFriendList[static_cast<std::size_t>(index)],
                                                   {this, &FriendsSceneController::OnClickButtonListener});
         }});
    RowList->GetNothingText()->SetText(TextOf("FRIEND_LIST_NOTHING"));
}

void FriendsSceneController::ShowFriendCount() {
    TotalView->SetCount(NowFriendCount, MaxFriendCount, nullptr);
    TotalView->SetPlusButtonActive(false);
}

// Functions that switch between tabs

void FriendsSceneController::ShowListGroup(bool isSearchResult) {
    ListGroup->SetActive(true);
    SearchGroup->SetActive(false);
    ReSearchButton->SetActive(isSearchResult);
    SortGroup->SetActive(!isSearchResult);
    SelectListTypeArea->Object()->SetActive(!isSearchResult);
    SelectSearchTypeArea->Object()->SetActive(isSearchResult);
}

void FriendsSceneController::ShowSearchGroup() {
    ListGroup->SetActive(false);
    SearchGroup->SetActive(true);
    ReSearchButton->SetActive(false);
    SortGroup->SetActive(false);
    SelectListTypeArea->Object()->SetActive(false);
    SelectSearchTypeArea->Object()->SetActive(true);
    const bool isById = SelectedSearchType() == SearchType::UserID;
    OwnIDPanel->SetActive(isById);
    SearchTitle->SetText(TextOf(isById ? "FRIEND_SEARCH_ID_TITLE" : "FRIEND_SEARCH_CLUB_TITLE"));
    SearchNote->SetText(isById ? TextOf("FRIEND_SEARCH_ID_NOTE") : "");
    SearchInput->InCapitals = isById;
    SearchInput->SetValue("");
    OnValueChangedSearch("");
    ShowFriendCount();
}

void FriendsSceneController::OnSelectCategoryClick(engine::Ptr<SwitchSet> category) {
    work.Stop();
    if (category->GetActive() == static_cast<int>(DisplayListCategory::Search)) {
        ShowSearchGroup();
    } else {
        ShowListGroup(false);
        Run(ShowTab());
    }
}

void FriendsSceneController::OnSelectListTypeClick(engine::Ptr<SwitchSet>) { Run(ShowTab()); }

engine::Routine FriendsSceneController::ShowTab() {
    using RequestType = MessageGetFriendRequests::RequestType;
    const auto type = static_cast<DisplayListType>(SelectListTypeArea->GetActive());
    if (type == DisplayListType::Friends)
        co_await ApiGetFriends();
    else
        co_await ApiGetFriendRequests(type == DisplayListType::Sent ? RequestType::Apply
                                                                    : RequestType::Receive);
}

// Functions that search for clubs

FriendsSceneController::SearchType FriendsSceneController::SelectedSearchType() const {
    return SelectSearchTypeArea->GetActive() == static_cast<int>(DisplaySearchType::UserID)
               ? SearchType::UserID
               : SearchType::ClubName;
}

void FriendsSceneController::OnSelectSearchTypeClick(engine::Ptr<SwitchSet>) {
    work.Stop();
    ShowSearchGroup();
}

void FriendsSceneController::OnValueChangedSearch(std::string text) {
    const int length = static_cast<int>(engine::DecodeUtf8(text).size());
    if (SelectedSearchType() == SearchType::UserID)
        SearchButton->SetInteractable(length >= ConfigDatabase::GetConfigKeyInt("USER_ID_GAME_LENGTH_MAX"));
    else
        SearchButton->SetInteractable(length >= 1 &&
                                      length <= ConfigDatabase::GetConfigKeyInt("USER_NAME_LENGTH_MAX"));
}

void FriendsSceneController::OnSearchButtonClick() {
    Run(ApiSearchUser(SelectedSearchType(), SearchInput->GetValue()));
}

engine::Routine FriendsSceneController::ApiSearchUser(SearchType type, std::string text) {
    Clubs foundClubs;
    {
        LoadingScope loading;
        auto search = MessageSearchUser::New({.search_type = static_cast<int>(type), .search_id = text});
        co_await search->Send();
        if (!search->IsUserNotFound) {
            auto users = search->ReceiveData();
            if (!users) co_return;
            MessageUserGetUserProfileList::MessageSendData request{.user_ids = Empty};
            for (const auto& user : users->users) request.user_ids.push_back(user->id);
            auto profiles = MessageUserGetUserProfileList::New(request);
            co_await profiles->Send();
            auto reply = profiles->ReceiveData();
            if (!reply) co_return;
            for (const auto& profile : reply->user_profiles)
                foundClubs.push_back(FriendListItemData::Of(*profile, ButtonSetType::SearchView));
        }
    }
    if (foundClubs.empty()) {
        co_await CommonDialog::ShowMessage(
            TextOf(type == SearchType::UserID ? "FRIEND_SEARCH_USER_NOTHING" : "FRIEND_SEARCH_CLUB_NOTHING"));
        co_return;
    }
    ShowListGroup(true);
    co_await CreateFriendList(std::move(foundClubs));
}

void FriendsSceneController::OnCopyButtonClick() {
    ClipBoard::ExportString(PlayerUserID->GetText());
    StartRoutine(CommonDialog::ShowMessage(TextOf("FRIEND_BUTTON_COPY_TEXT")));
}

// Functions that sort the list of clubs

void FriendsSceneController::OnOrderButtonClick() { StartRoutine(SortFriendList()); }

engine::Routine FriendsSceneController::SortFriendList() {
    auto chosen = co_await SortFriendDialog::Choose();
    if (!chosen) co_return;
    SortType = *chosen;
    // By default, club names are sorted in ascending order, and other values in descending order.
    SortButton->SetActive(SortType == FriendSortType::ClubName);
    OnSortButtonClick();
}

void FriendsSceneController::OnSortButtonClick() {
    Run(CreateFriendList(SortFriendItemList(DisplayFriendList)));
}

void FriendsSceneController::ShowOrder() {
    constexpr const char* keys[] = {"FRIEND_SORT_LAST_LOGIN", "FRIEND_SORT_LAST_LOGIN",
                                    "FRIEND_SORT_DIVISION", "FRIEND_SORT_CLUB_NAME", "SORT_LV"};
    OrderLabel->SetText(TextOf(keys[static_cast<int>(SortType)]));
}

// Handlers for the buttons in the list rows

void FriendsSceneController::OnClickButtonListener(FriendListItemData club,
                                                   FriendListItem::ButtonType button) {
    using enum FriendListItem::ButtonType;
    if (button == FriendlyMatch) {
        StartRoutine(StartFriendlyMatch(club));
    } else if (button == Request) {
        StartRoutine(ApiRequestFriend(club));
    } else if (button == Accept || button == Deny || button == Cancel) {
        StartRoutine(ApiRespondFriendRequest(club, button == Accept ? ResponsType::Accept
                                                   : button == Deny ? ResponsType::Dany
                                                                    : ResponsType::Cancel));
    } else {
        auto delivery = std::make_shared<ClubProfileDeliveryData>();
        delivery->UserID = club.UserID;
        GameSceneManager::Instance()->ChangeScene(GameSceneName::ClubProfile, delivery, false, true, false);
    }
}

engine::Routine FriendsSceneController::StartFriendlyMatch(FriendListItemData club) {
    if (!co_await CommonDialog::Ask(TextOf("FRIEND_MATCH_CONFIM", engine::EscapeTags(club.ClubName))))
        co_return;
    auto match = std::make_shared<MatchDeliveryData>();
    match->Type = TeamType::Championship;
    match->UserID = club.UserID;
    match->IsFrendlyMatch = true;
    CommonHeaderController::Instance()->BackCallback = nullptr;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Match, match, false, false, false);
}

// Requests the current number of friends. Called after the server has refused a request, because the known
// number may be outdated.
engine::Routine FriendsSceneController::RecountFriends() {
    LoadingScope loading;
    auto message = MessageGetFriends::New();
    co_await message->Send();
    if (auto reply = message->ReceiveData()) NowFriendCount = CountFriends(*reply);
}

// Sends a friend request to a club that was found by a search. Then returns to the search form, even if the
// request fails.
engine::Routine FriendsSceneController::ApiRequestFriend(FriendListItemData club) {
    if (!co_await FriendConfirmDialog::Confirm(FriendConfirmDialog::PurposeType::Request, club)) co_return;
    const auto reply = co_await FriendActions::Request(club.UserID);
    NowFriendCount += reply.areFriends;
    if (reply.isRefused) co_await RecountFriends();
    ShowSearchGroup();
}

engine::Routine FriendsSceneController::ApiRespondFriendRequest(FriendListItemData club,
                                                                ResponsType response) {
    using enum FriendConfirmDialog::PurposeType;
    const auto purpose = response == ResponsType::Accept ? Accept
                         : response == ResponsType::Dany ? Denial
                                                         : Cancel;
    if (!co_await FriendConfirmDialog::Confirm(purpose, club)) co_return;
    auto reply = co_await FriendActions::Respond(club.UserID, response);
    if (reply.isRefused) {  // the displayed list may be outdated, so request it again
        co_await RecountFriends();
        Run(ShowTab());
    }
    if (!reply) co_return;
    NowFriendCount += response == ResponsType::Accept;
    Clubs clubs = MakeFriendItemList(*reply.clubs, club.buttonSetType);
    TotalView->SetCount(static_cast<int>(clubs.size()));
    Run(CreateFriendList(std::move(clubs)));
}

REGISTER_COMPONENT(FriendsSceneController)

}  // namespace game
