#include "game/shop/PresentListSceneController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/SoundManager.h"
#include "game/core/TextManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/shop/InventoryController.h"
#include "game/shop/ItemConfirmDialog.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

std::vector<int> IdsOf(const List<UserPresent>& presents) {
    std::vector<int> ids;
    for (const auto& present : presents) ids.push_back(present->id);
    return ids;
}

// The result of an attempt to receive presents.
struct Outcome {
    using Result = MessageItemGetPresent::MessageReceiveData::UserPresentExtra::ReceiveResult;

    int received = 0, refused = 0, expired = 0;  // number of presents with each result
    // True if some of the presents had already been received by an earlier request whose reply was lost.
    bool wasReplyLost = false;
    std::vector<int> removedIDs;  // presents that are no longer in the box

    void Add(int id, Result result) {
        const bool isReceived = result == Result::Success || result == Result::AlreadyRceived,
                   isExpired = result == Result::Expires;
        received += isReceived;
        expired += isExpired;
        refused += result == Result::FullItems || result == Result::FullFootballers;
        wasReplyLost |= result == Result::AlreadyRceived;
        if (isReceived || isExpired) removedIDs.push_back(id);
    }
};

}  // namespace

engine::Routine PresentListSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    DepositedData chosen;
    if (auto kept =
            std::dynamic_pointer_cast<DepositedData>(GameSceneManager::Instance()->GetDepositedData()))
        chosen = *kept;
    CategorySelection->SetActive(chosen.Category);
    ExpirationSelection->SetActive(chosen.Expiration);
    SortButton->SetActive(chosen.Sort);
    Pager->SetChanged({this, &PresentListSceneController::OnPageChanged});
    Pager->SetRowListPage(chosen.CurrentPage, chosen.Total);
    Rows->GetNothingText()->SetText(TextOf("PRESENTLIST_LIST_NOTHING"));
    // If the request fails, leave the screen hidden. The error dialog then returns to the title screen.
    if (!co_await UpdatePageProcess(false, true, {})) co_return;
    SoundManager::Instance()->LoadSoungGroup(SoundGroupID::Present);
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_PRESENTLIST, TutorialType::SubDialog);
}

engine::Routine PresentListSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {UpperBlock}, {LeftBlock}, {RightBlock}, {},
                                                Rows->GetScrollRect(), true);
}

// Functions that load and display a page of presents

PresentListSceneController::PageRequest PresentListSceneController::MakePageRequest(int page) const {
    using enum PageRequest::ObjType;
    using enum PageRequest::SortOrder;
    const bool isOldestFirst = SortButton->GetActive() == 1;
    if (IsViewHistory)
        return {.obj_type = All,
                .state = PageRequest::PresentState::Opened,
                .expire_date_state = PageRequest::ExpirationState::All,
                .page = page,
                .order = isOldestFirst ? OpenOld : OpenNew};
    static constexpr PageRequest::ObjType kinds[] = {All, OnlyFootballer, OnlyItem, OnlyOhter};
    const bool hasExpiration = ExpirationSelection->GetActive() == 1;
    return {.obj_type = kinds[CategorySelection->GetActive()],
            .state = PageRequest::PresentState::Unopened,
            .expire_date_state =
                hasExpiration ? PageRequest::ExpirationState::Have : PageRequest::ExpirationState::All,
            .page = page,
            .order = isOldestFirst ? Old : New};
}

engine::Task<bool> PresentListSceneController::UpdatePageProcess(bool resetPage, bool initial,
                                                                 IDs deleteIDs) {
    int page = resetPage ? PagerSet::MinPage : Pager->GetCurrentPage();
    std::shared_ptr<MessageItemGetPresentList::MessageReceiveData> reply;
    // If the requested page no longer exists, request the last page instead.
    for (int last = 0; page != last && (!reply || reply->item_list.empty());) {
        if (last > 0) page = last;
        auto message = MessageItemGetPresentList::New(MakePageRequest(page));
        co_await message->Send();
        reply = message->ReceiveData();
        if (!reply) co_return false;
        last = PagerSet::CalcMaxPage(reply->item_count);
    }

    LoadingScope loading(LoadingScope::Kind::Lock);
    const auto scroll = Rows->GetScrollRect();
    const IDs before = IdsOf(PageListDatas), after = IdsOf(reply->item_list);
    const bool isAnotherList = resetPage && !initial;
    if (!deleteIDs.empty())
        co_await MenuDirection::ExitRowListItem(scroll, before, after, deleteIDs);
    else if (isAnotherList)
        co_await MenuDirection::EnterRowList(scroll, false);
    PageListDatas = reply->item_list;
    ShowRows();
    if (resetPage) scroll->SetVerticalPosition(1);
    Pager->SetRowListPage(page, reply->item_count);
    ReceiveAllButton->SetInteractable(reply->item_count > 0);
    const int newCount = reply->item_count + static_cast<int>(deleteIDs.size()) - TotalView->GetCount();
    if (!IsViewHistory) TotalView->SetCount(reply->item_count);
    if (!deleteIDs.empty())
        co_await MenuDirection::EnterRowListItem(scroll, before, after,
                                                 SortButton->GetActive() == 0 ? std::max(newCount, 0) : 0);
    else if (isAnotherList)
        co_await MenuDirection::EnterRowList(scroll, true);
    co_return true;
}

// Displays the presents in PageListDatas. Reuses the rows of presents that were already displayed.
void PresentListSceneController::ShowRows() {
    using Row = engine::Ptr<PresentListItem>;
    static constexpr float top = 142, topOfHistory = 78, bottom = 84;
    const float upper = IsViewHistory ? topOfHistory : top;
    ListBlock->transform.SetSizeDelta({ListBlock->transform.SizeDelta().x, -upper - bottom});
    ListBlock->transform.SetAnchoredPosition({0, (bottom - upper) / 2});

    const auto container = Rows->GetContainer();
    std::vector<Row> rows;
    for (const auto& child : container->Children()) rows.push_back(child->Get<PresentListItem>());
    const bool isSameView = std::exchange(hasHistoryRows, IsViewHistory) == IsViewHistory;
    const IDs presentIDs = IdsOf(PageListDatas);
    auto isKept = [&](const Row& row) {
        return isSameView && std::ranges::find(presentIDs, row->GetID()) != presentIDs.end();
    };
    auto unusedRows = std::ranges::stable_partition(rows, isKept);
    for (int index = 0; const auto& present : PageListDatas) {
        auto row = std::find_if(rows.begin(), unusedRows.begin(),
                                [&](const Row& each) { return each->GetID() == present->id; });
        Row presentRow;
        if (row != unusedRows.begin()) {
            presentRow = *row;
        } else {
            if (unusedRows.empty())
                presentRow =
                    engine::Instantiate("UI/Present/Prefabs/PresentRow", container)->Get<PresentListItem>();
            else {
                presentRow = unusedRows.front();
                unusedRows.advance(1);
            }
            if (IsViewHistory)
                presentRow->SetupReceived(*present);
            else
                presentRow->SetupNotReceived(*present, {this, &PresentListSceneController::OnListItemClick});
        }
        presentRow->Object()->SetSiblingIndex(index++);
    }
    for (const Row& row : unusedRows) {
        row->Object()->SetParent(nullptr);
        engine::Destroy(row->Object());
    }
}

void PresentListSceneController::OnHistoryButtonClick() { RunIfIdle(SwitchView()); }

engine::Routine PresentListSceneController::SwitchView() {
    IsViewHistory = !IsViewHistory;
    HistoryButton->SetActive(!IsViewHistory);
    UnreceivedButton->SetActive(IsViewHistory);
    ReceiveAllButton->Object()->SetActive(!IsViewHistory);
    UpperBlock->SetActive(true);
    LoadingScope loading(LoadingScope::Kind::Lock);
    co_await MenuDirection::EnterScreenByMoving(this, {UpperBlock}, {}, {}, {}, nullptr, !IsViewHistory);
    UpperBlock->SetActive(!IsViewHistory);
    co_await UpdatePageProcess(true, false, {});
}

// Functions that let the player claim presents

void PresentListSceneController::OnListItemClick(int listID) {
    const auto present =
        std::ranges::find_if(PageListDatas, [listID](const auto& each) { return each->id == listID; });
    if (present != PageListDatas.end()) RunIfIdle(ReceiveOne(*present));
}

engine::Routine PresentListSceneController::ReceiveOne(Present present) {
    auto question = ItemConfirmDialog::GenerateForReceiveConfirmInPresentList(*present);
    if (co_await question->Ask()) co_await ReceiveListItemProcess(false, {present});
}

void PresentListSceneController::OnReceiveAllButtonClick() { RunIfIdle(ReceivePage()); }

engine::Routine PresentListSceneController::ReceivePage() {
    auto question = CommonDialog::GenerateSelection(TextOf("PRESENTLIST_RECEIVE_BULK_CONFIRM"));
    question->SetTitle(true);
    question->SetTitle(TextOf("PRESENTLIST_RECEIVE_BULK_TITLE"));
    question->SetButtonText(ButtonDialog::ButtonAreaType::Cancel, "PRESENTLIST_BUTTON_RECEIVE_NO");
    if (co_await question->Ask()) co_await ReceiveListItemProcess(true, PageListDatas);
}

engine::Routine PresentListSceneController::ReceiveListItemProcess(bool bulk, List<UserPresent> presents) {
    auto player = UserDataManager::Instance();
    auto message = MessageItemGetPresent::New({.ids = IdsOf(presents)});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return;
    Outcome outcome;
    for (const auto& present : reply->user_presents) outcome.Add(present->id, present->result);
    // Play each sound only once, even if a whole page of presents was received.
    if (outcome.received > 0) SoundManager::Instance()->PlaySound(SoundResourceID::OXU_SysSE_09);
    if (outcome.refused + outcome.expired > 0)
        SoundManager::Instance()->PlaySound(SoundResourceID::OXU_SysSE_10);
    player->UpdataUserPoint(reply->user_point, true);
    player->UpdataUserItemList(reply->user_items);
    auto footballers = UserFootballerManager::Instance();
    footballers->UpdateUserFootballers(reply->user_footballers);
    if (outcome.wasReplyLost) co_await footballers->GetAllUserFootballersAPI();

    if (bulk) {
        std::string text = TextOf("PRESENTLIST_RECEIVE_BULK_SUCCESS", outcome.received);
        if (outcome.refused > 0) text += "\n" + TextOf("PRESENTLIST_RECEIVE_BULK_OVER", outcome.refused);
        if (outcome.expired > 0) text += "\n" + TextOf("PRESENTLIST_RECEIVE_BULK_EXPIRED", outcome.expired);
        auto notice = CommonDialog::GenerateOK(text);
        notice->SetTitle(true);
        notice->SetTitle(TextOf("PRESENTLIST_RECEIVE_BULK_TITLE"));
        co_await notice->Show();
        co_await player->GetUserPointData(true);
    } else if (outcome.received > 0) {
        co_await ItemConfirmDialog::GenerateForReceiveSuccessInPresentList(*presents.front())->Show();
        co_await player->GetUserPointData(true);
    } else if (co_await ExplainRefusal(presents.front(), outcome.refused > 0, outcome.expired > 0)) {
        SaveSelection();
        co_await InventoryController::Extend();
        co_return;
    }
    if (!outcome.removedIDs.empty()) co_await UpdatePageProcess(false, false, outcome.removedIDs);
}

// Explains why a present couldn't be received. If the roster is full, also offers to buy more slots.
engine::Task<bool> PresentListSceneController::ExplainRefusal(Present present, bool isFull, bool isExpired) {
    using enum ButtonDialog::ButtonAreaType;
    std::string text = present->GetName(false);
    if (isFull) text += "\n\n" + TextOf("PRESENTLIST_RECEIVE_SINGLE_OVER");
    if (isExpired) text += "\n\n" + TextOf("PRESENTLIST_RECEIVE_SINGLE_EXPIRED");
    auto notice = CommonDialog::GenerateOK(text);
    if (isFull && present->obj_type == UserPresent::ObjType::Footballer && TotalViewSet::CanBuyRosterSlots())
        notice->SetButtonWithTextID(Area2, ButtonCaller::ButtonType::Label_Normal_M, UISoundType::OK,
                                    "PRESENTLIST_BUTTON_FOOTBALLER_EXTEND");
    co_await notice->Show();
    co_return notice->Result == Area2;
}

// Saves the selected tabs and the page in the screen history, for the player's next visit to this screen.
void PresentListSceneController::SaveSelection() const {
    auto chosen = std::make_shared<DepositedData>();
    chosen->Category = CategorySelection->GetActive();
    chosen->Expiration = ExpirationSelection->GetActive();
    chosen->Sort = SortButton->GetActive();
    chosen->CurrentPage = Pager->GetCurrentPage();
    chosen->Total = TotalView->GetCount();
    GameSceneManager::Instance()->SetDepositedData(chosen);
}

REGISTER_COMPONENT(PresentListSceneController)

}  // namespace game
