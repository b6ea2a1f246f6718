#include "game/shop/PresentListSceneController.h"

#include <algorithm>
#include <deque>
#include <map>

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
        if (result == Result::AlreadyRceived) wasReplyLost = true;
        switch (result) {
            case Result::Success:
            case Result::AlreadyRceived:
                ++received;
                removedIDs.push_back(id);
                break;
            case Result::Expires:
                ++expired;
                removedIDs.push_back(id);
                break;
            case Result::FullItems:
            case Result::FullFootballers:
                ++refused;
                break;
        }
    }
};

// Plays each sound only once, even if a whole page of presents was received.
void PlaySounds(const Outcome& outcome) {
    auto sounds = SoundManager::Instance();
    if (outcome.received > 0) sounds->PlaySound(SoundResourceID::OXU_SysSE_09);
    if (outcome.refused + outcome.expired > 0) sounds->PlaySound(SoundResourceID::OXU_SysSE_10);
}

// Shows the result of receiving a whole page of presents.
engine::Routine ShowBulkResult(Outcome outcome) {
    std::string text = TextOf("PRESENTLIST_RECEIVE_BULK_SUCCESS", outcome.received);
    if (outcome.refused > 0) text += "\n" + TextOf("PRESENTLIST_RECEIVE_BULK_OVER", outcome.refused);
    if (outcome.expired > 0) text += "\n" + TextOf("PRESENTLIST_RECEIVE_BULK_EXPIRED", outcome.expired);

    auto dialog = CommonDialog::Generate(Dialog::SizeType::CommonMidium);
    dialog->SetTitle(TextOf("PRESENTLIST_RECEIVE_BULK_TITLE"));
    dialog->SetText(text);
    dialog->SetupButtonOK();
    co_await dialog->Show();
}

void UpdatePlayer(const MessageItemGetPresent::MessageReceiveData& reply) {
    constexpr bool updatesHeader = true;
    auto player = UserDataManager::Instance();
    player->UpdataUserPoint(reply.user_point, updatesHeader);
    player->UpdataUserItemList(reply.user_items);
    UserFootballerManager::Instance()->UpdateUserFootballers(reply.user_footballers);
}

// Receives presents, and updates the player's data. Returns nothing if the request fails.
engine::Task<std::optional<Outcome>> ReceivePresents(std::vector<int> ids) {
    auto message = MessageItemGetPresent::New({.ids = ids});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return std::nullopt;

    Outcome outcome;
    for (const auto& present : reply->user_presents) outcome.Add(present->id, present->result);
    PlaySounds(outcome);
    UpdatePlayer(*reply);
    if (outcome.wasReplyLost) co_await UserFootballerManager::Instance()->GetAllUserFootballersAPI();
    co_return outcome;
}

}  // namespace

engine::Routine PresentListSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    Pager->SetChanged({this, &PresentListSceneController::OnPageChanged});
    Rows->GetNothingText()->SetText(TextOf("PRESENTLIST_LIST_NOTHING"));
    RestoreSelection();

    // If the request fails, leave the screen hidden. The error dialog then returns to the title screen.
    constexpr bool resetPage = false, initial = true;
    const bool isLoaded = co_await UpdatePageProcess(resetPage, initial, {});
    if (!isLoaded) co_return;

    SoundManager::Instance()->LoadSoungGroup(SoundGroupID::Present);
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_PRESENTLIST, TutorialType::SubDialog);
}

engine::Routine PresentListSceneController::OnEntranceDirection() {
    constexpr bool isEnter = true;
    co_await MenuDirection::EnterScreenByMoving(
        this,
        {.uppers = {UpperBlock}, .lefts = {LeftBlock}, .rights = {RightBlock}, .list = Rows->GetScrollRect()},
        isEnter);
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

    static constexpr PageRequest::ObjType typesByTab[] = {All, OnlyFootballer, OnlyItem, OnlyOhter};
    const bool hasExpiration = ExpirationSelection->GetActive() == 1;
    return {.obj_type = typesByTab[CategorySelection->GetActive()],
            .state = PageRequest::PresentState::Unopened,
            .expire_date_state =
                hasExpiration ? PageRequest::ExpirationState::Have : PageRequest::ExpirationState::All,
            .page = page,
            .order = isOldestFirst ? Old : New};
}

// Loads and displays a page: the first one if `resetPage` is true, otherwise the current one. `initial` is
// true while the screen is still hidden. `deleteIDs` are the presents that have just been removed from the
// box. Their rows disappear before the new ones are displayed.
engine::Task<bool> PresentListSceneController::UpdatePageProcess(bool resetPage, bool initial,
                                                                 IDs deleteIDs) {
    const int requestedPage = resetPage ? PagerSet::MinPage : Pager->GetCurrentPage();
    const std::optional<Page> page = co_await LoadPage(requestedPage);
    if (!page) co_return false;

    LoadingScope touchLock(LoadingScope::Kind::Lock);
    const bool isAnotherList = resetPage && !initial;
    if (!deleteIDs.empty())
        co_await ReplaceRows(*page, deleteIDs);
    else if (isAnotherList)
        co_await ReplaceList(*page);
    else
        ShowPresents(*page);

    Pager->SetRowListPage(page->number, page->total);
    if (!IsViewHistory) TotalView->SetCount(page->total);
    ReceiveAllButton->SetInteractable(page->total > 0);
    co_return true;
}

// Fades out the whole list, and fades in another one.
engine::Routine PresentListSceneController::ReplaceList(Page page) {
    const auto scroll = Rows->GetScrollRect();
    co_await MenuDirection::EnterRowList(scroll, false);
    ShowPresents(page);
    scroll->SetVerticalPosition(1);
    co_await MenuDirection::EnterRowList(scroll, true);
}

// Fades out the rows of removed presents, and moves the others to their places on the updated page.
engine::Routine PresentListSceneController::ReplaceRows(Page page, IDs deleteIDs) {
    const auto scroll = Rows->GetScrollRect();
    const IDs oldIDs = IdsOf(PageListDatas), newIDs = IdsOf(page.presents);
    co_await MenuDirection::ExitRowListItem(scroll, oldIDs, newIDs, deleteIDs);
    ShowPresents(page);

    // New presents can have arrived since the last request.
    const int remainingCount = TotalView->GetCount() - static_cast<int>(deleteIDs.size());
    const int arrivedCount = std::max(page.total - remainingCount, 0);
    const bool isNewestFirst = SortButton->GetActive() == 0;
    co_await MenuDirection::EnterRowListItem(scroll, oldIDs, newIDs, isNewestFirst ? arrivedCount : 0);
}

void PresentListSceneController::ShowPresents(const Page& page) {
    PageListDatas = page.presents;
    ResizeList();
    ShowRows();
}

// Requests a page of presents from the server. If the page no longer exists, requests the last page instead.
// Returns nothing if a request fails.
engine::Task<std::optional<PresentListSceneController::Page>> PresentListSceneController::LoadPage(
    int number) {
    while (true) {
        auto message = MessageItemGetPresentList::New(MakePageRequest(number));
        co_await message->Send();
        auto reply = message->ReceiveData();
        if (!reply) co_return std::nullopt;

        const int lastPage = PagerSet::CalcMaxPage(reply->item_count);
        const bool exists = !reply->item_list.empty() || number == lastPage;
        if (exists)
            co_return Page{.number = number, .total = reply->item_count, .presents = reply->item_list};
        number = lastPage;
    }
}

// Fits the list between the controls above and below it. In the history, there are fewer controls above it.
void PresentListSceneController::ResizeList() {
    static constexpr float top = 142, topOfHistory = 78, bottom = 84;
    const float upper = IsViewHistory ? topOfHistory : top;
    ListBlock->transform.SetSizeDelta({ListBlock->transform.SizeDelta().x, -upper - bottom});
    ListBlock->transform.SetAnchoredPosition({0, (bottom - upper) / 2});
}

// Displays the presents in PageListDatas. Rows of presents that were already displayed keep their content,
// and the others are reused for new presents.
void PresentListSceneController::ShowRows() {
    using Row = engine::Ptr<PresentListItem>;
    const bool isSameView = hasHistoryRows == IsViewHistory;
    hasHistoryRows = IsViewHistory;

    const IDs presentIDs = IdsOf(PageListDatas);
    std::map<int, Row> rowsByID;
    std::deque<Row> unusedRows;
    for (const auto& child : Rows->GetContainer()->Children()) {
        const auto row = child->Get<PresentListItem>();
        const bool isListed = std::ranges::find(presentIDs, row->GetID()) != presentIDs.end();
        if (isSameView && isListed)
            rowsByID[row->GetID()] = row;
        else
            unusedRows.push_back(row);
    }

    for (int index = 0; const auto& present : PageListDatas) {
        Row& row = rowsByID[present->id];
        if (!row) {
            if (unusedRows.empty()) unusedRows.push_back(CreateRow());
            row = unusedRows.front();
            unusedRows.pop_front();
            SetUpRow(*row, *present);
        }
        row->Object()->SetSiblingIndex(index);
        ++index;
    }

    for (const Row& row : unusedRows) {
        row->Object()->SetParent(nullptr);
        engine::Destroy(row->Object());
    }
}

engine::Ptr<PresentListItem> PresentListSceneController::CreateRow() const {
    return engine::Instantiate("UI/Present/Prefabs/PresentRow", Rows->GetContainer())->Get<PresentListItem>();
}

void PresentListSceneController::SetUpRow(PresentListItem& row, const UserPresent& present) {
    if (IsViewHistory)
        row.SetupReceived(present);
    else
        row.SetupNotReceived(present, {this, &PresentListSceneController::OnListItemClick});
}

void PresentListSceneController::OnHistoryButtonClick() { RunIfIdle(SwitchView()); }

engine::Routine PresentListSceneController::SwitchView() {
    IsViewHistory = !IsViewHistory;
    HistoryButton->SetActive(!IsViewHistory);
    UnreceivedButton->SetActive(IsViewHistory);
    ReceiveAllButton->Object()->SetActive(!IsViewHistory);

    StartRoutine(MoveTabs());
    constexpr bool resetPage = true;
    co_await ShowPage(resetPage);
}

// Slides the tabs in or out. Only the unopened presents have tabs.
engine::Routine PresentListSceneController::MoveTabs() {
    const bool hasTabs = !IsViewHistory;
    UpperBlock->SetActive(true);
    LoadingScope touchLock(LoadingScope::Kind::Lock);
    co_await MenuDirection::EnterScreenByMoving(this, {.uppers = {UpperBlock}}, hasTabs);
    UpperBlock->SetActive(hasTabs);
}

// Functions that let the player claim presents

void PresentListSceneController::OnListItemClick(int listID) {
    const auto present =
        std::ranges::find_if(PageListDatas, [listID](const auto& each) { return each->id == listID; });
    if (present != PageListDatas.end()) RunIfIdle(ReceiveOne(*present));
}

engine::Routine PresentListSceneController::ReceiveOne(Present present) {
    auto question = ItemConfirmDialog::GenerateForReceiveConfirmInPresentList(*present);
    constexpr bool bulk = false;
    if (co_await question->Ask()) co_await ReceiveListItemProcess(bulk, {present});
}

void PresentListSceneController::OnReceiveAllButtonClick() { RunIfIdle(ReceivePage()); }

engine::Routine PresentListSceneController::ReceivePage() {
    auto question = CommonDialog::GenerateSelection(TextOf("PRESENTLIST_RECEIVE_BULK_CONFIRM"));
    question->ShowTitle(TextOf("PRESENTLIST_RECEIVE_BULK_TITLE"));
    question->SetButtonText(ButtonDialog::ButtonAreaType::Cancel, "PRESENTLIST_BUTTON_RECEIVE_NO");
    constexpr bool bulk = true;
    if (co_await question->Ask()) co_await ReceiveListItemProcess(bulk, PageListDatas);
}

// Receives presents and displays the result. `bulk` is true for a whole page, and false for a single present.
engine::Routine PresentListSceneController::ReceiveListItemProcess(bool bulk, List<UserPresent> presents) {
    const std::optional<Outcome> outcome = co_await ReceivePresents(IdsOf(presents));
    if (!outcome) co_return;

    const bool isReceived = outcome->received > 0;
    if (bulk) {
        co_await ShowBulkResult(*outcome);
    } else if (isReceived) {
        co_await ItemConfirmDialog::GenerateForReceiveSuccessInPresentList(*presents.front())->Show();
    } else {
        const bool isFull = outcome->refused > 0, isExpired = outcome->expired > 0;
        const bool wantsMoreSlots = co_await ExplainRefusal(presents.front(), isFull, isExpired);
        if (wantsMoreSlots) {
            SaveSelection();
            co_await InventoryController::BuyRosterSlots();
            co_return;
        }
    }

    // Update the balance and the list at the same time.
    if (bulk || isReceived) StartRoutine(CommonHeaderController::Instance()->FetchPoints());
    constexpr bool resetPage = false, initial = false;
    if (!outcome->removedIDs.empty()) co_await UpdatePageProcess(resetPage, initial, outcome->removedIDs);
}

// Explains why a present couldn't be received. If the roster is full, also offers to buy more slots, and
// returns true if the player accepts.
engine::Task<bool> PresentListSceneController::ExplainRefusal(Present present, bool isFull, bool isExpired) {
    using enum ButtonDialog::ButtonAreaType;
    constexpr bool isLongName = false;
    std::string text = present->GetName(isLongName);
    if (isFull) text += "\n\n" + TextOf("PRESENTLIST_RECEIVE_SINGLE_OVER");
    if (isExpired) text += "\n\n" + TextOf("PRESENTLIST_RECEIVE_SINGLE_EXPIRED");
    auto notice = CommonDialog::GenerateOK(text);

    const bool isRosterFull = isFull && present->obj_type == UserPresent::ObjType::Footballer;
    if (isRosterFull)
        notice->SetButtonWithTextID(Area2, ButtonCaller::ButtonType::Label_Normal_M, UISoundType::OK,
                                    "PRESENTLIST_BUTTON_FOOTBALLER_EXTEND");
    co_await notice->Show();
    co_return notice->Result == Area2;
}

// Saves the selected tabs and the page in the screen history, for the player's next visit to this screen.
void PresentListSceneController::SaveSelection() const {
    auto selection = std::make_shared<DepositedData>();
    selection->Category = CategorySelection->GetActive();
    selection->Expiration = ExpirationSelection->GetActive();
    selection->Sort = SortButton->GetActive();
    selection->CurrentPage = Pager->GetCurrentPage();
    selection->Total = TotalView->GetCount();
    GameSceneManager::Instance()->SetDepositedData(selection);
}

// Selects the tabs and the page that SaveSelection has saved, or the defaults if it hasn't saved any.
void PresentListSceneController::RestoreSelection() {
    const auto saved =
        std::dynamic_pointer_cast<DepositedData>(GameSceneManager::Instance()->GetDepositedData());
    const DepositedData selection = saved ? *saved : DepositedData();
    CategorySelection->SetActive(selection.Category);
    ExpirationSelection->SetActive(selection.Expiration);
    SortButton->SetActive(selection.Sort);
    Pager->SetRowListPage(selection.CurrentPage, selection.Total);
}

REGISTER_COMPONENT(PresentListSceneController)

}  // namespace game
