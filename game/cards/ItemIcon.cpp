/*
 * Fills an item icon for one screen and loads its image. StartSetup stops the previous load,
 * clears the icon and stores the request; ShowDetails applies the item's data, ApplyView adapts
 * the result to the screen and chooses the image path, ArrangePlates lays out what is still
 * visible, and Load fetches the image. The order matters, because each step overrides or reads
 * what the one before it has set. The setup with a given path skips ApplyView. CopyFrom takes over
 * a finished icon or repeats the setup of one that is still loading.
 */
#include "game/cards/ItemIcon.h"

#include "engine/core/Register.h"
#include "game/assets/LoadImage.h"
#include "game/cards/CardName.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/ui/design/TextSetter.h"

namespace game {

using ItemType = ItemDatabase::ItemType;

void ItemIcon::SetupWithMasterData(ViewType viewType, int itemID) {
    Setup(viewType, itemID, std::nullopt, std::nullopt, std::nullopt);
}

void ItemIcon::SetupWithMasterData(ViewType viewType, int itemID, int count, bool isNew) {
    Setup(viewType, itemID, std::nullopt, count, isNew);
}

// Passes no count, so ShowCount hides the number; ShowAmount can show an amount there afterwards.
void ItemIcon::SetupShopWithMasterData(ViewType viewType, const std::string& iconPath, int itemID) {
    Setup(viewType, iconPath, itemID, std::nullopt, std::nullopt, std::nullopt);
}

void ItemIcon::Setup(ViewType viewType, std::optional<int> itemID, std::optional<int> userItemID,
                     std::optional<int> count, std::optional<bool> isNew) {
    StartSetup(viewType, itemID, userItemID, count, isNew);
    const ItemMaster item = ItemDatabase::Get(itemID.value_or(0));
    if (item.IconName.empty()) {  // this version of the client doesn't know the item, so show nothing
        // Reset has already hidden the container, so nothing remains visible once the loading
        // indicator is off.
        Loading->SetActive(false);
        return;
    }
    ShowDetails(item);
    const std::string path = ApplyView(item);
    ArrangePlates();
    Load(path);
}

// Sets up the icon with the image at `path` instead of the item's own image. Used only by the shop.
void ItemIcon::Setup(ViewType viewType, const std::string& path, std::optional<int> itemID,
                     std::optional<int> userItemID, std::optional<int> count, std::optional<bool> isNew) {
    StartSetup(viewType, itemID, userItemID, count, isNew);
    const ItemMaster item = ItemDatabase::Get(itemID.value_or(0));
    ShowDetails(item);
    if (viewType == ViewType::Shop)
        HideNameAndMarks();
    else
        Debug::LogWarning("wrong viewType=", static_cast<int>(viewType));
    ArrangePlates();
    Load(path);
}

void ItemIcon::StartSetup(ViewType viewType, std::optional<int> itemID, std::optional<int> userItemID,
                          std::optional<int> count, std::optional<bool> isNew) {
    // Stop the previous load before anything else, so that its callback can't reveal the container
    // while the new item is being set up.
    AbortProcess();
    // Clears the view and the stored values, so it must run before they are assigned below.
    Reset();
    View = viewType;
    ItemID = itemID;
    UserItemID = userItemID;
    ItemCount = count;
    IsNew = isNew;
    // The setup with a given path never calls MakeIconPath, so the size needs a value here for
    // ArrangePlates and LoadingIndicatorSize to read.
    SetIconSize = IconSizeType::MidiumSize;

    // The messages below don't stop the setup. It goes on with the item ID alone, and the user
    // item ID is merely stored.
    if (!userItemID) return;
    Debug::LogError("not supported. userItemID=", *userItemID);
    if (count) Debug::LogWarning("Count and User Item ID cannot be specified at the same time.");
    if (isNew) Debug::LogWarning("IsNew and User Item ID cannot be specified at the same time.");
}

void ItemIcon::ShowDetails(const ItemMaster& item) {
    const ItemType type = static_cast<ItemType>(item.ItemType);
    // Reused icons may still have the scale of the result screen or the small size and dark tint
    // of the mission list, so size, scale and color are set back before ApplyView runs.
    Icon->transform().SetSize(type == ItemType::Emblem ? EmblemSize : ImageSize);
    Icon->transform().SetLocalScale(1);
    Icon->SetColor({1, 1, 1});

    Name->SetEnabled(true);
    CardName::Show(Name, TextOf(item.NameTk));
    ShowCount(type);
    New->SetEnabled(IsNew.value_or(false));
    // A nonempty validity date is enough to show the mark; the date isn't compared with the
    // current time here.
    Expiration->SetEnabled(!item.ValidityDt.empty());
}

// Displays the number of items if there are at least two. The configured number ITEM_INFINITY_COUNT stands
// for an unlimited supply, unless the item is money.
void ItemIcon::ShowCount(ItemType itemType) {
    const bool isMoney = itemType == ItemType::CashPoint || itemType == ItemType::GamePoint;
    // ItemCount is tested first because it is dereferenced at the end. If the configured number
    // were 9999, a count of 9999 tickets would show the infinity text, but 9999 of a currency
    // would show "9999".
    const bool isUnlimited =
        ItemCount && !isMoney && *ItemCount == ConfigDatabase::GetConfig<int>("ITEM_INFINITY_COUNT");
    // A missing count, 0 and 1 all hide the number, and 2 is the first one shown. An unlimited
    // supply is visible whatever the configured number is.
    const bool isVisible = isUnlimited || ItemCount.value_or(0) >= 2;
    Count->SetEnabled(isVisible);
    if (isVisible) Count->SetText(isUnlimited ? TextOf("ITEM_COUNT_INFINITY") : std::to_string(*ItemCount));
}

// Shows the amount even if it is 0 or 1, unlike ShowCount. Call it after the setup, which decides
// anew whether the count and its plate are visible. The plate is switched on here because
// ArrangePlates has already run by then.
void ItemIcon::ShowAmount(int amount, ColorType color) {
    Count->SetText(Utility::Separate(amount));
    TextSetter::SetColor(Count, color);
    Count->SetEnabled(true);
    CountPlate->SetActive(true);
}

// Leaves the count alone; screens that don't want it must disable it themselves.
void ItemIcon::HideNameAndMarks() {
    Name->SetEnabled(false);
    New->SetEnabled(false);
    Expiration->SetEnabled(false);
}

// Adapts the icon to the type of screen that displays it (`View`). Returns the path of the item's image,
// whose size also depends on the screen.
std::string ItemIcon::ApplyView(const ItemMaster& item) {
    const ItemType type = static_cast<ItemType>(item.ItemType);
    // View can be dereferenced because StartSetup has just stored it.
    switch (*View) {
        case ViewType::PresentList:
        case ViewType::SquadSelection:
        case ViewType::Emblems:
        case ViewType::Uniforms:
            HideNameAndMarks();
            Count->SetEnabled(false);
            break;
        case ViewType::LoginBonus:
        case ViewType::Shop:
            HideNameAndMarks();
            break;
        // These screens keep everything that ShowDetails has switched on.
        case ViewType::Items:
        case ViewType::Exchange:
        case ViewType::UseItem:
            break;
        case ViewType::Recruit:
            Count->SetEnabled(false);
            break;
        case ViewType::Result:
            // Enlarging or shrinking the image by scale leaves its size untouched, and ShowDetails
            // sets the scale back to 1 at the next setup.
            Icon->transform().SetLocalScale(ResultIconScale);
            return GachaItemIconSetup(item.IconName, type);
        case ViewType::GachaPlay:
        case ViewType::MissionProgress:
        case ViewType::MissionClear:
            return GachaItemIconSetup(item.IconName, type);
        case ViewType::EquipmentChange:
            for (auto* part : {&CountPlate->transform, &Expiration->transform(), &New->transform()})
                part->SetLocalScale({1.3f, 1.3f, 1});
            break;
        case ViewType::MissionListProgress:
        case ViewType::MissionListClear:
        case ViewType::MissionListGetItem:
            return MissionListItemIconSetup(item.IconName, type, *View);
        default:
            // An unlisted view is only logged. It keeps all the details and gets the medium image.
            Debug::LogWarning("wrong viewType=", static_cast<int>(*View));
    }
    return MakeIconPath(item.IconName, type, IconSizeType::MidiumSize);
}

std::string ItemIcon::MakeIconPath(const std::string& iconName, ItemType itemType, IconSizeType iconSize) {
    // Besides building the path, this records the size, so the layout and the loading indicator
    // match the image that is requested.
    SetIconSize = iconSize;
    // Emblems use one suffix for every size, but the size recorded above still affects their
    // layout.
    if (itemType == ItemType::Emblem) return iconName + AddNoSizeIconName;
    // Only the large size has its own suffix. Small icons use the same image as medium ones, drawn
    // in a smaller rectangle.
    return iconName + (iconSize == IconSizeType::LargeSize ? AddLargeIconName : AddIconName);
}

// Hides the count and the marks for new and expiring items. Returns the path of the large image.
std::string ItemIcon::GachaItemIconSetup(const std::string& iconName, ItemType itemType) {
    Count->SetEnabled(false);
    New->SetEnabled(false);
    Expiration->SetEnabled(false);
    return MakeIconPath(iconName, itemType, IconSizeType::LargeSize);
}

// Shows only a small image, which is darkened if the player has already received the item. Returns the path
// of the image.
std::string ItemIcon::MissionListItemIconSetup(const std::string& iconName, ItemType itemType,
                                               ViewType viewType) {
    HideNameAndMarks();
    Count->SetEnabled(false);

    const bool isReceived = viewType == ViewType::MissionListGetItem;
    const bool isClear = viewType == ViewType::MissionListClear;
    const bool isInMissionList = isReceived || isClear || viewType == ViewType::MissionListProgress;
    if (!isInMissionList) return MakeIconPath(iconName, itemType, IconSizeType::MidiumSize);

    Icon->SetColor(isReceived ? engine::Color(0.5f, 0.5f, 0.5f) : engine::Color(1, 1, 1));
    // ArrangePlates later gives the background this same size.
    Icon->transform().SetSize({SmallSizeIconX, SmallSizeIconY});
    return MakeIconPath(iconName, itemType,
                        isClear ? IconSizeType::SmallSizeLighting : IconSizeType::SmallSize);
}

// Shows only the backgrounds that are needed. If the item's name is visible, moves the image and the count up
// to make room for it.
void ItemIcon::ArrangePlates() {
    // Reads the visibility left by ShowDetails and ApplyView, so it must run after both.
    const bool isNamed = Name->IsEnabled();
    NamePlate->SetActive(isNamed);
    CountPlate->SetActive(Count->IsEnabled());
    const bool isSmall =
        SetIconSize == IconSizeType::SmallSize || SetIconSize == IconSizeType::SmallSizeLighting;
    // A small icon has its count at (-4, 4), with or without a name. Otherwise the count is at
    // (-12, 42) above a name and at (-12, 10) without one.
    if (isSmall)
        CountPlate->transform.SetAnchoredPosition({-4, 4});
    else
        CountPlate->transform.SetAnchoredPosition({-12, isNamed ? 42 : 10});

    const bool hasBackground = View != ViewType::GachaPlay;
    Back->SetEnabled(hasBackground);
    if (!hasBackground) return;

    // The background shrinks with a small image. At other sizes it stays at ImageSize, even behind
    // an emblem, whose image has EmblemSize.
    Back->transform().SetSize(isSmall ? Icon->transform().Size() : ImageSize);
    const glm::vec2 position = View == ViewType::Result ? ResultIconPosition : glm::vec2(0);
    // On the result screen a named item is at ResultIconPosition plus (0, 17); on other screens
    // with a background it is at (0, 17), or (0, 0) without a name.
    Icon->transform().SetAnchoredPosition(position + glm::vec2(0, isNamed ? 17 : 0));
}

float ItemIcon::LoadingIndicatorSize() const {
    switch (SetIconSize) {
        case IconSizeType::SmallSize:
        case IconSizeType::SmallSizeLighting:
            return LoadingSmallIconSize;
        case IconSizeType::LargeSize:
            return LoadingLargeIconSize;
        default:
            return LoadingMidiumIconSize;
    }
}

void ItemIcon::Load(const std::string& path) {
    if (path.empty()) return;
    if (LoadingImage)
        LoadingImage->transform().SetSize(glm::vec2(LoadingIndicatorSize()));
    else
        Debug::Log("not get image");

    auto showIcon = [this] {
        const bool isMissing = !Icon->GetSprite();
        if (isMissing) return;  // keep the loading indicator
        Icon->SetKeepsAspect(true);
        // The container has been hidden since Reset, so the name, count and plates appear together
        // with the image and not before it.
        WholeContainer->SetActive(true);
        Loading->SetActive(false);
    };
    load = LoadImage(Icon, path, {this, showIcon});
}

// Hides the old content instead of erasing it: texts and sprites keep their values until the next
// setup replaces them.
void ItemIcon::Reset() {
    WholeContainer->SetActive(false);
    Loading->SetActive(true);
    View.reset();
    ItemID.reset();
    UserItemID.reset();
    ItemCount.reset();
    IsNew.reset();
}

// Copies the content of another icon. If that icon is still loading, loads the same item instead.
void ItemIcon::CopyFrom(const engine::Ptr<ItemIcon>& source) {
    // Copying an icon onto itself would abort its own load.
    if (source == this) return;
    // A load still running here could later replace the copied image.
    AbortProcess();
    if (!source->InProcess())
        CopyContent(*source);
    else if (source->View)
        Setup(*source->View, source->ItemID, source->UserItemID, source->ItemCount, source->IsNew);
    else
        Reset();
}

void ItemIcon::CopyContent(const ItemIcon& from) {
    View = from.View;
    ItemID = from.ItemID;
    UserItemID = from.UserItemID;
    ItemCount = from.ItemCount;
    IsNew = from.IsNew;

    for (auto text : {&ItemIcon::Name, &ItemIcon::Count}) {
        (this->*text)->SetEnabled((from.*text)->IsEnabled());
        (this->*text)->SetText((from.*text)->GetText());
    }
    // The name also goes through CardName::Show, just as in ShowDetails.
    CardName::Show(Name, from.Name->GetText());

    for (auto image : {&ItemIcon::New, &ItemIcon::Expiration, &ItemIcon::Back, &ItemIcon::Icon})
        (this->*image)->SetEnabled((from.*image)->IsEnabled());
    Icon->SetSprite(from.Icon->GetSprite());
    // The color carries the darkening of items already received.
    Icon->SetColor(from.Icon->GetColor());
    // The layout isn't calculated again for the copy, so the results of ShowDetails, ApplyView and
    // ArrangePlates are taken from the source's transforms.
    for (auto image : {&ItemIcon::Icon, &ItemIcon::Back}) {
        const engine::Transform& original = (from.*image)->transform();
        engine::Transform& copy = (this->*image)->transform();
        copy.SetSize(original.Size());
        copy.SetLocalScale(original.LocalScale());
        copy.SetAnchoredPosition(original.AnchoredPosition());
    }

    CountPlate->transform.SetAnchoredPosition(from.CountPlate->transform.AnchoredPosition());
    // Copying the container and the loading indicator too makes a source that shows only its
    // indicator, or nothing at all, look the same here.
    for (auto part :
         {&ItemIcon::NamePlate, &ItemIcon::CountPlate, &ItemIcon::WholeContainer, &ItemIcon::Loading})
        (this->*part)->SetActive((from.*part)->ActiveSelf());
}

REGISTER_COMPONENT(ItemIcon)

}  // namespace game
