#include "game/footballers/roster/RosterSceneController.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/footballers/UserFootballerRequests.h"
#include "game/footballers/roster/ItemUse.h"
#include "game/footballers/roster/SellFootballerDialogs.h"
#include "game/net/FootballerMessages.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

using ListNodeType = ListSetBase::ListNodeType;

engine::Routine RosterSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    auto footballers = UserFootballerManager::Instance();
    if (footballers->UserAllFootballerList.empty()) co_await footballers->GetAllUserFootballersAPI();
    auto teams = TeamManager::Instance();
    if (teams->AllMyTeamList.empty()) co_await teams->GetAllTeamAPI();

    co_await engine::NextFrame();  // MemberList is initialized in its first frame
    // Reset the filter also here, because OnEnd isn't called if the player quits the game.
    MemberList->ResetFootballerPickOutState();
    co_await DisplayMermberListForRoster();
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_ROSTER, TutorialType::SubDialog);
}

engine::Routine RosterSceneController::OnEnd(std::string nextScene) {
    MemberList->ResetFootballerPickOutState();
    co_await SceneBase::OnEnd(nextScene);
}

engine::Routine RosterSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(
        this, {.uppers = {UpperBlock}, .rights = {RightBlock}, .centers = {CenterBlock}});
}

void RosterSceneController::OnCategoryChanged(engine::Ptr<SwitchSet> tabs) {
    CurrentTabType = static_cast<SelectTabType>(tabs->GetActive());
    StartRoutine(DisplayMermberListForRoster());
}

// Updates the list for the current tab. The sale tab omits footballers who are already on the transfer list.
engine::Routine RosterSceneController::DisplayMermberListForRoster() {
    static constexpr ListNodeType listTypes[] = {ListNodeType::RosterList, ListNodeType::RosterItem,
                                                 ListNodeType::RosterSell};
    const bool isSale = CurrentTabType == SelectTabType::Sell;
    SellViewObj->SetActive(isSale);
    UseViewObj->SetActive(CurrentTabType == SelectTabType::Item);

    Footballers listed;
    for (const auto& footballer : UserFootballerManager::Instance()->UserAllFootballerList) {
        const bool isOnTransferList = footballer->trade_stat != UserFootballer::TradeFlag::Normal;
        if (!isSale || !isOnTransferList) listed.push_back(footballer);
    }
    return MemberList->SetUpEveryOpen(listTypes[static_cast<std::size_t>(CurrentTabType)], std::move(listed));
}

RosterSceneController::Footballers RosterSceneController::Selected() const {
    return UserFootballerManager::Instance()->GetUserFootballerByKeyList(
        MemberList->GetSelectedUserFootabllerIDList());
}

int RosterSceneController::SellPrice() const {
    int price = 0;
    for (const auto& footballer : Selected()) price += SellFootballerInformation::GetSellPrice(*footballer);
    return price;
}

void RosterSceneController::ShowSelection() { SellPriceText->SetText(Utility::Separate(SellPrice())); }

void RosterSceneController::OnClickOKButton() {
    if (IsWorking()) return;
    if (CurrentTabType == SelectTabType::Sell) RunIfIdle(Sell());
    if (CurrentTabType == SelectTabType::Item) RunIfIdle(UseItem());
}

// Sells the selected footballers after the player has confirmed the price.
engine::Routine RosterSceneController::Sell() {
    const Footballers selected = Selected();
    const int price = SellPrice();
    auto sell = [=, this] { return SendSale(selected, price); };
    co_await SellFootballerConfirmDialog::Open(selected, price, sell);
}

// Sells footballers. Returns false if the server refuses the sale.
engine::Task<bool> RosterSceneController::SendSale(Footballers footballers, int price) {
    std::vector<int> ids;
    for (const auto& footballer : footballers) ids.push_back(footballer->id);
    auto message = MessageUserSellUserFootballer::New({.user_footballer_ids = ids});
    co_await message->Send();
    if (message->IsAlreadyExist) {
        co_await CommonDialog::ShowMessage(TextOf("ERROR_USER_FOOTBALLER_IS_CONTAINED_CS_TEAM"));
        co_return false;
    }
    const bool isSold = co_await StoreSale(message, ids);

    // Calculate the balance before the sale from the new balance. The last balance known to this device may
    // be outdated, because the player can also spend cash on another device.
    const int newBalance = UserDataManager::Instance()->GetCashNum();
    if (isSold) co_await SellFootballerDecisionDialog::Open(newBalance - price, newBalance);
    StartRoutine(DisplayMermberListForRoster());  // the confirmation closes meanwhile
    co_return true;
}

// Updates the roster and the player's cash after a sale. Returns true if the footballers were sold.
engine::Task<bool> RosterSceneController::StoreSale(std::shared_ptr<MessageUserSellUserFootballer> message,
                                                    std::vector<int> footballerIDs) {
    const auto reply = message->ReceiveData();
    if (!reply) {
        // The sale may have succeeded even if the reply was lost.
        const bool haveLeftClub = co_await UserFootballerRequests::HaveLeftClub(footballerIDs);
        co_return haveLeftClub && message->IsAlreadyApplied;
    }

    auto player = UserDataManager::Instance();
    constexpr bool updatesHeader = true;
    const bool hadEquipment =
        UserFootballerManager::Instance()->RemoveUserFootballers(reply->user_footballers);
    if (hadEquipment) co_await player->GetItemlistData();
    player->UpdataUserPoint(reply->user_point, updatesHeader);
    co_return true;
}

engine::Routine RosterSceneController::UseItem() {
    if (co_await ItemUse::UseOn(Selected())) co_await DisplayMermberListForRoster();
}

REGISTER_COMPONENT(RosterSceneController)

}  // namespace game
