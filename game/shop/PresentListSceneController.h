#pragma once
#include <optional>

#include "engine/ui/Button.h"
#include "game/cards/lists/TotalViewSet.h"
#include "game/net/ShopMessages.h"
#include "game/shop/PresentListItem.h"
#include "game/ui/lists/PagerSet.h"
#include "game/ui/lists/RowListSet.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/screens/SceneDeliveryData.h"
#include "game/ui/widgets/MultiToggleButton.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The present box and the history of opened presents. The server divides both into pages. The player can
// receive a single present or a whole page at once. Presents stay in the box if the player has reached the
// maximum number of footballers or items.
class PresentListSceneController : public SceneBase {
public:
    // The selected tabs and page. They are saved when the player buys roster slots, and restored when the
    // player comes back to this screen.
    struct DepositedData : SceneDeliveryData {
        int Category = 0, Expiration = 0, Sort = 0;
        int CurrentPage = PagerSet::MinPage, Total = 0;
    };

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnPageChanged(engine::Ptr<PagerSet>) { UpdatePage(currentPage); }
    void OnCategoryChanged(engine::Ptr<SwitchSet>) { UpdatePage(firstPage); }
    void OnExpirationChanged(engine::Ptr<SwitchSet>) { UpdatePage(firstPage); }
    void OnSortButtonClick() { UpdatePage(currentPage); }
    void OnHistoryButtonClick();
    void OnReceiveAllButtonClick();

private:
    using PageRequest = MessageItemGetPresentList::MessageSendData;
    using Present = std::shared_ptr<UserPresent>;
    using IDs = std::vector<int>;

    struct Page {
        int number = PagerSet::MinPage;
        int total = 0;  // number of presents on all pages
        List<UserPresent> presents;
    };

    static constexpr bool firstPage = true, currentPage = false;  // values for `resetPage`
    void UpdatePage(bool resetPage) { StartRoutine(ShowPage(resetPage)); }
    engine::Routine ShowPage(bool resetPage) {
        constexpr bool initial = false;
        co_await UpdatePageProcess(resetPage, initial, {});
    }
    // Loads and displays the first page or, if `resetPage` is false, the current one. Returns false if the
    // request fails.
    engine::Task<bool> UpdatePageProcess(bool resetPage, bool initial, IDs deleteIDs);
    PageRequest MakePageRequest(int page) const;
    engine::Task<std::optional<Page>> LoadPage(int number);
    engine::Routine ReplaceList(Page page);
    engine::Routine ReplaceRows(Page page, IDs deleteIDs);
    void ShowPresents(const Page& page);
    void ResizeList();
    void ShowRows();
    engine::Ptr<PresentListItem> CreateRow() const;
    void SetUpRow(PresentListItem& row, const UserPresent& present);
    engine::Routine SwitchView();  // switches between the present box and the history
    engine::Routine MoveTabs();

    void OnListItemClick(int listID);
    engine::Routine ReceiveOne(Present present);
    engine::Routine ReceivePage();
    engine::Routine ReceiveListItemProcess(bool bulk, List<UserPresent> presents);
    // Shows why a present couldn't be received. Returns true if the player taps the button that offers more
    // roster slots.
    engine::Task<bool> ExplainRefusal(Present present, bool isFull, bool isExpired);
    void SaveSelection() const;
    void RestoreSelection();

    engine::Ptr<engine::SceneObject> UpperBlock, ListBlock, LeftBlock, RightBlock;
    engine::Ptr<SwitchSet> CategorySelection, ExpirationSelection;
    engine::Ptr<engine::Button> ReceiveAllButton;
    engine::Ptr<MultiToggleButton> SortButton;
    engine::Ptr<PagerSet> Pager;
    engine::Ptr<TotalViewSet> TotalView;
    engine::Ptr<RowListSet> Rows;
    engine::Ptr<engine::SceneObject> HistoryButton, UnreceivedButton;

    List<UserPresent> PageListDatas;  // the presents on the current page
    bool IsViewHistory = false;
    bool hasHistoryRows = false;  // the rows show presents that have already been received

    BOOST_DESCRIBE_CLASS(PresentListSceneController, (SceneBase),
                         (OnPageChanged, OnCategoryChanged, OnExpirationChanged, OnSortButtonClick,
                          OnHistoryButtonClick, OnReceiveAllButtonClick),
                         (),
                         (UpperBlock, ListBlock, LeftBlock, RightBlock, CategorySelection,
                          ExpirationSelection, ReceiveAllButton, SortButton, Pager, TotalView, Rows,
                          HistoryButton, UnreceivedButton))
};

}  // namespace game
