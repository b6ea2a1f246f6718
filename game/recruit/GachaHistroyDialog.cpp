/*
 * Fetches the player's draw history, turns the reply into display rows and shows them in a dialog.
 * CreateList resolves all names up front by joining the reply's tables with the client's master
 * data, so the list callback only copies finished strings into a row's widgets.
 */
#include "game/recruit/GachaHistroyDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

using Reply = MessageGetUserGachaHistory::MessageReceiveData;

// Returns an empty record if there is no row with this ID.
template <class Row>
Row RowOf(const List<Row>& rows, int id) {
    auto found = std::ranges::find(rows, id, [](const auto& row) { return row->id; });
    // The rows are held by pointer, hence the double dereference. The caller gets a copy, and an
    // ID without a row yields default fields, so the lookups in EventOf need no null checks.
    return found == rows.end() ? Row() : **found;
}

// Returns the step if the campaign has several steps ("Step 2"). Otherwise, if several footballers or items
// were obtained in one draw, returns their number ("x10").
std::string DrawDescription(const MessageGetUserGachaHistory::GachaData& draw, bool isCampaignInSteps) {
    // The step wins over the number: a draw of 10 in a campaign with steps shows only its step.
    if (isCampaignInSteps) return TextOf("GACHA_HISTORY_STEP_DISPLAY", draw.step);
    if (draw.lot_count >= 2) return TextOf("GACHA_HISTORY_CAMPAIGN_DISPLAY", draw.lot_count);
    return "";
}

// Returns the name of the recruitment campaign in which a footballer or item was obtained, followed by the
// description of the draw.
std::string EventOf(const Reply& reply, const MessageGetUserGachaHistory::UserGachaItemHistory& drawn) {
    const auto draw = RowOf(reply.gacha_list, drawn.gacha_id);
    const auto campaign = RowOf(reply.gacha_campaign_list, drawn.gacha_campaign_id);
    // The name is two lookups away: the campaign gives the info ID, and the info row gives the
    // text key.
    const std::string name = TextOf(RowOf(reply.gacha_info_list, campaign.gacha_info_id).name_tk);
    const std::string description = DrawDescription(draw, campaign.is_step == 1);
    return description.empty() ? name : TextOf("COMMON_SPACE_ONE_TWO", name, description);
}

}  // namespace

std::vector<HistroyItemData> HistroyItemData::CreateList(const Reply& reply) {
    std::vector<HistroyItemData> rows;
    for (const auto& drawn : reply.user_gacha_history_list) {
        const bool isFootballer = drawn->obj_type == ObjectType::Footballer;
        const bool isItem = drawn->obj_type == ObjectType::Item;
        // Must come first, because the code below treats whatever isn't a footballer as an item.
        if (!isFootballer && !isItem) continue;

        HistroyItemData row{.Count = drawn->obj_count,
                            .GachaEventString = EventOf(reply, *drawn),
                            .PlayDate = drawn->play_dt,
                            .ItemType = drawn->obj_type};
        if (isFootballer) {
            const FootballerMaster card = FootballerDatabase::Get(drawn->obj_id);
            row.Rarity = drawn->rarity;
            constexpr bool isLongName = true;
            row.TitleString = FootballerDatabaseExtension::GetVisibleName(card, isLongName);
        } else {
            row.TitleString = TextOf(ItemDatabase::Get(drawn->obj_id).NameTk);
        }
        rows.push_back(row);
    }
    // Compares parsed times rather than the date strings. Being stable, the sort keeps rows with
    // the same time in the order of the reply.
    std::ranges::stable_sort(rows, std::greater(),
                             [](const HistroyItemData& row) { return DateTime::Parse(row.PlayDate); });
    return rows;
}

engine::Routine GachaHistroyDialog::Open() {
    LoadingScope loading;
    auto message = MessageGetUserGachaHistory::New();
    co_await message->Send();
    // Ends the loading state before the reply is checked, so it doesn't last while the dialog is
    // open.
    loading.Release();
    const auto reply = message->ReceiveData();
    if (!reply) co_return;

    auto dialog = Make<GachaHistroyDialog>(Buttons::Close);
    const std::vector<HistroyItemData> rows = HistroyItemData::CreateList(*reply);
    // The callback holds its own copy of the rows, so it doesn't depend on the lifetime of this
    // routine's vector.
    auto showRow = [rows](int index, ObjectPtr row) {
        row->Get<HistroyItem>()->SetupNode(rows[static_cast<std::size_t>(index)]);
    };
    // Started without waiting, so the dialog can appear while the list is still being filled.
    dialog->StartRoutine(
        dialog->RowList->Show("UI/Recruit/Prefabs/HistroyItem",
                              {.type = ListSetBase::ListNodeType::GachaHistory, .isAnimation = false},
                              rows.size(), {dialog, showRow}));
    co_await dialog->Show();
}

void HistroyItem::SetupNode(const HistroyItemData& row) {
    const bool isFootballer = row.ItemType == HistroyItemData::ObjectType::Footballer;
    // Three stars and the name "Ken" give "★3     Ken". Items skip the format, as their Rarity is
    // -1.
    TitleName->SetText(isFootballer ? Format(FootballerNameFormat, row.Rarity, row.TitleString)
                                    : row.TitleString);
    // Counts of 0 or 1 write an empty text, which also clears a number left from an earlier call.
    Count->SetText(row.Count > 1 ? TextOf("COMMON_COUNT", row.Count) : "");
    GachaEvent->SetText(row.GachaEventString);
    ReceiveDate->SetText(MenuUtility::GetDateText(row.PlayDate));
}

REGISTER_COMPONENT(GachaHistroyDialog)
REGISTER_COMPONENT(HistroyItem)

}  // namespace game
