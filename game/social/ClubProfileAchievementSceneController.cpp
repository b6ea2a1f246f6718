/*
 * Loads a club's user data and its championship results, then displays them as a summary and two
 * tabbed lists. The results are sorted once on arrival and kept in a member that the summary and
 * the rows read, so it must be filled before either is shown. If a fetch yields nothing, the start
 * routine ends early and the screen stays unfilled.
 */
#include "game/social/ClubProfileAchievementSceneController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/cards/CommonDisplay.h"
#include "game/core/TextManager.h"
#include "game/delivery/ClubProfileDeliveryData.h"
#include "game/net/ProfileMessages.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/UserDataManager.h"
#include "game/social/AchievementRows.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

// Displays the club from whose profile this screen was opened, or by default the player's own club.
engine::Routine ClubProfileAchievementSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    auto club = GameSceneManager::Instance()->GetDeliveryData<ClubProfileDeliveryData>();
    auto users = UserDataManager::Instance();
    userID = club ? club->UserID : users->UserData->id;

    LoadingScope loading;
    // The profile screen has usually fetched this club already.
    const bool isFetched = users->SearchUserData && users->SearchUserData->id == userID;
    // SearchUserData is shared between screens. If it holds a different club, it is replaced here,
    // because ShowSummary reads the name, level and emblem from it.
    if (!isFetched) co_await users->GetUserData(userID);
    if (!users->SearchUserData) co_return;
    auto message = MessageGetChampionshipProfileList::New({.user_id = userID});
    co_await message->Send();
    const auto reply = message->ReceiveData();
    if (!reply) co_return;
    // Ends the loading state before the lists are built. The early returns above end it by leaving
    // the scope.
    loading.Release();

    seasons = reply->championship_profiles;
    // The season list passes index == 0 to its rows to single out the latest season, so it relies
    // on this order.
    std::ranges::stable_sort(seasons, std::greater(), &ChampionshipProfile::championship_season_id);
    trophiesByDivision = ClubAchievements::ByDivision(seasons);
    ShowSummary();
    co_await ShowLists();
    co_await SceneBase::OnStart();
}

void ClubProfileAchievementSceneController::ShowSummary() {
    const auto& user = *UserDataManager::Instance()->SearchUserData;
    ClubEmblemView->SetUp(ItemDatabaseExtention::GetUserDataEmblemId(user), CameraSetter::DepthType::Non);
    ClubNameText->SetText(user.name);
    LvNumberText->SetText(TextOf("COMMON_PARAMETER_LV", user.level));
    TrophyTotalCount->SetText(std::to_string(ClubAchievements::Total(seasons)));

    // The record adds up all seasons in the list, whatever their division.
    int won = 0, drawn = 0, lost = 0;
    for (const auto& season : seasons) {
        won += season->win_num;
        drawn += season->draw_num;
        lost += season->lose_num;
    }
    CommonDisplay::DisplayRecord(won, drawn, lost, WinLabelText, DrawLabelText, LoseLabelText,
                                 CommonDisplay::RecordDisplayType::Short, WinText, DrawText, LoseText);
}

engine::Routine ClubProfileAchievementSceneController::ShowLists() {
    const std::string emptyListText = TextOf("COMMON_LIST_NOTHING");
    // The callback reads the member list by row index, so `seasons` must keep its order and size
    // while the rows are in use. The same holds for `trophiesByDivision` below.
    ListSetBase::UpdateNode showSeason(this, [this](int index, engine::Ptr<engine::SceneObject> row) {
        row->Get<CSHistoryListItem>()->SetupNode(*seasons[static_cast<std::size_t>(index)], index == 0);
    });
    co_await CSHistoryRowListSet->Show(
        "UI/Club/Prefabs/SeasonRow", {ListSetBase::ListNodeType::CSHistoryList}, seasons.size(), showSeason);
    CSHistoryRowListSet->GetNothingText()->SetText(emptyListText);
    CSHistoryContainer->Object()->SetActive(false);  // the screen opens on the tab with the trophies

    ListSetBase::UpdateNode showDivision(this, [this](int index, engine::Ptr<engine::SceneObject> row) {
        row->Get<TrophyListItem>()->SetupNode(trophiesByDivision[static_cast<std::size_t>(index)]);
    });
    co_await TrophyRowListSet->Show("UI/Club/Prefabs/TrophyRow", {ListSetBase::ListNodeType::TrophyList},
                                    trophiesByDivision.size(), showDivision);
    TrophyRowListSet->GetNothingText()->SetText(emptyListText);
}

void ClubProfileAchievementSceneController::ChangeValueSwitchSet(engine::Ptr<SwitchSet> tabs) {
    // SwitchByFade takes the container to hide first and the one to show second.
    const bool isHistory = tabs->GetActive() == static_cast<int>(ProfileAchievementType::CSHistory);
    StartRoutine(isHistory ? MenuDirection::SwitchByFade(TrophyContainer, CSHistoryContainer)
                           : MenuDirection::SwitchByFade(CSHistoryContainer, TrophyContainer));
}

void ClubProfileAchievementSceneController::OnButton(int destination) {
    constexpr int profileButton = 0;
    if (destination != profileButton) return;
    // Passes the displayed club's ID along. Without it, the profile screen would have to fall back
    // on the club it displayed last or on the player's own.
    auto profile = std::make_shared<ClubProfileDeliveryData>();
    profile->UserID = userID;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::ClubProfile, profile);
}

REGISTER_COMPONENT(ClubProfileAchievementSceneController)

}  // namespace game
