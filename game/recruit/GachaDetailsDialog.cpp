/*
 * Shows the prizes of a recruitment campaign in a dialog, with their probabilities where the
 * region's configuration asks for them. Open fetches the prizes, has DropRates calculate the rows,
 * and then fills the summary per rarity and the list before it shows the dialog.
 */
#include "game/recruit/GachaDetailsDialog.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/region/MasterRegionConfigDatabase.h"
#include "game/ui/design/FootballerPositionTypeExtensions.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

// The chance is already in percent, so it isn't multiplied by 100: 1.5 becomes 1.50%.
std::string Percent(float chance) { return Format("{0:f2}%", chance); }

}  // namespace

// Takes the campaign by value, because the coroutine still needs it after it has been suspended.
engine::Routine GachaDetailsDialog::Open(GachaEventList campaign) {
    LoadingScope loading;
    auto message = MessageGetGachaDropInfo::New({.gacha_id = campaign.GachaId});
    co_await message->Send();
    // Released by hand, since the scope would otherwise last until the coroutine ends, which is
    // after dialog->Show().
    loading.Release();
    const auto reply = message->ReceiveData();
    // Without a reply there is nothing to list, so no dialog is created.
    if (!reply) co_return;

    auto dialog = Make<GachaDetailsDialog>(Buttons::Close);
    const std::vector<DropRates::Rarity> rarities = DropRates::SearchWeight(campaign);
    const auto region = MasterRegionConfigDatabase::Get(GameManager::Instance()->RegionID);
    const bool areChancesShown = region.GachaProbability == 1;
    dialog->WeightViewObject->SetActive(areChancesShown);
    if (areChancesShown) {
        dialog->SetWeightView(campaign, rarities);
    } else {  // centre the list, because nothing is displayed next to it
        engine::Transform& list = dialog->ScoutListViewRect->transform;
        list.SetAnchoredPosition({0, list.AnchoredPosition().y});
    }
    // The list is filled even if the chances are hidden; the flag then only blanks the text in
    // each row.
    dialog->ShowRows(DropRates::RowsOf(rarities, reply->gacha_item_list), areChancesShown);
    co_await dialog->Show();
}

void GachaDetailsDialog::ShowRows(std::vector<DetailsItemData> rows, bool areChancesShown) {
    // Captures the rows by value, because the routine started below can still call this after
    // ShowRows has returned and its parameter is gone.
    auto showRow = [rows, areChancesShown](int index, ObjectPtr row) {
        row->Get<DetailsItem>()->SetupNode(rows[static_cast<std::size_t>(index)], areChancesShown);
    };
    StartRoutine(RowList->Show("UI/Recruit/Prefabs/DetailsItem",
                               {.type = ListSetBase::ListNodeType::GachaDetails, .isAnimation = false},
                               rows.size(), {this, showRow}));
}

void GachaDetailsDialog::SetWeightView(const GachaEventList& campaign,
                                       const std::vector<DropRates::Rarity>& rarities) {
    constexpr const char* remarks[] = {"GACHA_DETAILS_REMARK_ITEM", "GACHA_DETAILS_REMARK_FOOTBALLER",
                                       "GACHA_DETAILS_REMARK_MIX"};  // indexed by DescriptionType
    EventNameText->SetText(campaign.EventName);
    // Description must be a valid index of remarks, from 0 to 2. Extend the array along with the
    // enum.
    DescriptionText->SetText(TextOf(remarks[static_cast<std::size_t>(campaign.Description)]));

    // The dialog has a fixed set of views. With two rarities, the first two are filled and the
    // rest are hidden; rarities beyond the number of views wouldn't appear.
    for (std::size_t i = 0; i < GachaWeights.size(); ++i) {
        const bool isUsed = i < rarities.size();
        GachaWeights[i]->Object()->SetActive(isUsed);
        if (isUsed) GachaWeights[i]->Setup(rarities[i]);
    }
}

void GachaWeight::Setup(const DropRates::Rarity& rarity) {
    RarityText->SetText(rarity.stars ? "★" + std::to_string(rarity.stars) : TextOf("GACHA_WEIGHT_ITEMS"));
    WeightText->SetText(Percent(rarity.chance));
}

// Sets every text, if need be to an empty one, so that a row which is set up again keeps nothing
// from its previous prize.
void DetailsItem::SetupNode(const DetailsItemData& row, bool isWeightShown) {
    const bool isFootballer = row.ItemType == GachaEventList::PickUpType::Footballer;
    ItemNameText->SetText(row.NameString);
    RarityText->SetText(isFootballer ? TextOf("STAR_FORMAT", row.Rarity) : "");
    WeightText->SetText(isWeightShown ? Percent(row.Weight) : "");
    PositionText->SetText("");
    // For an item, FootballerID holds an item ID, which must not be looked up among the
    // footballers.
    if (!isFootballer) return;

    const FootballerMaster card = FootballerDatabase::Get(row.FootballerID);
    const FootballerPositionType position = FootballerDatabaseExtension::GetBasePosition(card);
    PositionText->SetText(FootballerPositionTypeExtensions::GetCode(position));
    PositionText->SetColor(FootballerPositionTypeExtensions::GetColor(position));
}

REGISTER_COMPONENT(GachaDetailsDialog)
REGISTER_COMPONENT(GachaWeight)
REGISTER_COMPONENT(DetailsItem)

}  // namespace game
