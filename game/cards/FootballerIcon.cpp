/*
 * Fills a footballer's card, either from the player's own footballer or from master data. Both
 * routes lead to Setup, which stops old loads, hides the card, gathers all values in a Content and
 * writes them to the images and texts. The adjustments for the type of screen follow, because they
 * override what the earlier steps have switched on. The card appears when the loading of its
 * portrait ends. Setup also stores its IDs, view and sort order, from which CopyFrom can repeat it
 * on another card.
 */
#include "game/cards/FootballerIcon.h"

#include "engine/core/Register.h"
#include "game/assets/LoadImage.h"
#include "game/cards/CardName.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerPersonDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/footballer/VitalDatabase.h"
#include "game/masterdata/region/CountryDatabase.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

using Sort = FootballerSortType;
using ImagePtr = engine::Ptr<engine::Image>;

// If a list is sorted by an ability, its cards show the value of that ability instead of the level.
bool ShowsAbility(Sort sort) {
    switch (sort) {
        case Sort::PAS:
        case Sort::DRI:
        case Sort::SHO:
        case Sort::CUT:
        case Sort::TKL:
        case Sort::BLK:
        case Sort::SAV:
        case Sort::RSH:
            return true;
        default:
            return false;
    }
}

// The number that belongs to a sort order is used directly as the ability's enum value, so the two
// must stay in step. Callers check ShowsAbility first, because the other sort orders have no
// ability.
FootballerAbilityType AbilityOf(Sort sort) { return static_cast<FootballerAbilityType>(GetNumber(sort)); }

// An empty list gives -1, for which ShowSprite hides the image.
int LastIndex(const FootballerIcon::Sprites& sprites) { return static_cast<int>(sprites.size()) - 1; }

// Shows the sprite with the given index, or hides the image if the index is invalid.
void ShowSprite(const ImagePtr& image, const FootballerIcon::Sprites& sprites, int index) {
    bool isValid = index >= 0 && index < static_cast<int>(sprites.size());
    // The image is switched on as well as off, so a reused card gets back an icon that its
    // previous footballer didn't have.
    image->SetEnabled(isValid);
    if (isValid) image->SetSprite(sprites[static_cast<std::size_t>(index)]);
}

template <class T>
void CopyEnabled(const engine::Ptr<T>& from, const engine::Ptr<T>& to) {
    to->SetEnabled(from->IsEnabled());
}
void CopyImage(const ImagePtr& from, const ImagePtr& to) {
    CopyEnabled(from, to);
    to->SetSprite(from->GetSprite());
}
void CopyText(const engine::Ptr<engine::Text>& from, const engine::Ptr<engine::Text>& to) {
    CopyEnabled(from, to);
    to->SetText(from->GetText());
}

}  // namespace

const engine::Color FootballerIcon::FootballerSilhouetteColor{12 / 255.0f, 5 / 255.0f, 13 / 255.0f, 1};

int FootballerIcon::ConditionOf(const UserFootballer& footballer) {
    std::optional<DateTime> boostEnd;
    // Without a boost, the end stays empty, and no missing date is converted.
    if (footballer.vital_boost_dt.HasValue())
        boostEnd = MenuUtility::ConvertServerTimeToClientTime(footballer.vital_boost_dt);
    return footballer.GetVitalCurrent(boostEnd).IconId;
}

// The values of one card, gathered before any of them is displayed. This way the display code
// doesn't need to know whether they come from an owned footballer or from master data. Indices
// start at 0, while the ranks, types and conditions they are derived from start at 1.
struct FootballerIcon::Content {
    std::string name;
    int starsIndex = 0, positionIndex = 0, attributeIndex = 0;  // in Stars, Positions and Attributes
    int countryID = 0;
    int total = 0;
    bool isNew = false;
    int lockIndex = -1, tensionIndex = -1;  // in Locks and Tensions; -1: no icon
    std::optional<int> sortValue;           // the ability if the list is sorted by one, otherwise the level

    // Set the values that depend on whether the player owns the footballer.
    void SetOwnedValues(const UserFootballer& owned, Sort sort, FootballerGridPositionType gridPosition);
    void SetMasterValues(const FootballerMaster& master, int level, Sort sort);
};

void FootballerIcon::Content::SetOwnedValues(const UserFootballer& owned, Sort sort,
                                             FootballerGridPositionType gridPosition) {
    isNew = owned.new_flag == 1;
    // An owned footballer has a lock icon in either state: index 0 if unlocked, 1 otherwise. Only
    // cards from master data keep -1 and show none.
    lockIndex = owned.lock_flag == UserFootballer::LockFlag::Off ? 0 : 1;
    // Condition 3 selects Tensions[2]. A condition of 0 would give -1 and hide the icon.
    tensionIndex = ConditionOf(owned) - 1;
    total = owned.GetTotalPower(gridPosition);
    // When sorting by nationality, the value stays empty, because the card shows a flag in its
    // place.
    if (ShowsAbility(sort))
        sortValue = owned.GetAbilityCurrent(AbilityOf(sort), gridPosition);
    else if (sort != Sort::Nationality)
        sortValue = owned.level;
}

void FootballerIcon::Content::SetMasterValues(const FootballerMaster& master, int level, Sort sort) {
    // The new, lock and tension fields keep their defaults, which hide those icons for a
    // footballer that isn't owned.
    total = FootballerDatabaseExtension::GetTotalPower(master, level);
    sortValue =
        ShowsAbility(sort) ? FootballerDatabaseExtension::GetAbility(master, level, AbilityOf(sort)) : level;
}

void FootballerIcon::SetupWithUserData(ViewType viewType, int userFootballerID,
                                       FootballerSortType sortSelectType,
                                       FootballerGridPositionType gridPostityonType, TeamType teamType) {
    // The footballer's ID is left empty here, because Setup takes it from the owned footballer.
    Setup(viewType, std::nullopt, userFootballerID, sortSelectType, gridPostityonType, teamType);
}

void FootballerIcon::SetupWithMasterData(ViewType viewType, int footballerID,
                                         FootballerSortType sortSelectType) {
    Setup(viewType, footballerID, std::nullopt, sortSelectType, FootballerGridPositionType::None,
          TeamType::None);
}

void FootballerIcon::SetupWithMasterDataWithLoginBonusType(int footballerID,
                                                           FootballerSortType sortSelectType) {
    SetupWithMasterData(ViewType::LoginBonus, footballerID, sortSelectType);
}

// Sets up the card and starts loading the portrait. If the player doesn't own the footballer
// `userFootballerID`, only the back of the card is shown.
void FootballerIcon::Setup(ViewType viewType, std::optional<int> footballerID,
                           std::optional<int> userFootballerID, FootballerSortType sortSelectType,
                           FootballerGridPositionType gridPostityonType, TeamType teamType) {
    // This has to come first. If an earlier portrait finished during or after the setup, its
    // callback would reveal the card with the wrong picture.
    AbortProcess();
    Reset();
    View = viewType;
    FootballerID = footballerID;
    UserFootballerID = userFootballerID;
    SortSelectType = sortSelectType;

    std::shared_ptr<UserFootballer> owned;
    if (userFootballerID) {
        owned = UserFootballerManager::Instance()->GetUserFootbalerByKey(*userFootballerID);
        if (!owned) return;
        FootballerID = owned->footballer_id;
    }

    const FootballerMaster master = FootballerDatabase::Get(FootballerID.value_or(0));
    const Content content = CreateContent(master, owned.get(), viewType, sortSelectType, gridPostityonType);
    Show(content);
    ShowStamina(owned.get(), teamType);
    ShowSortValue(sortSelectType, content);
    // Runs after the three display steps because it switches off parts that they have just
    // enabled, such as the total on a login bonus card.
    ApplyView(viewType);
    // Started last, because the end of this load makes the card visible, and by then everything
    // else must be in place.
    LoadPortrait(master.IconName);
}

FootballerIcon::Content FootballerIcon::CreateContent(const FootballerMaster& master,
                                                      const UserFootballer* owned, ViewType viewType,
                                                      FootballerSortType sort,
                                                      FootballerGridPositionType position) const {
    using Extension = FootballerDatabaseExtension;
    constexpr bool isLongName = false;
    Content content;
    content.name = Extension::GetVisibleName(master, isLongName);
    // A footballer with 5 stars gets index 4. ShowSortValue adds the 1 again when it needs the
    // number of stars.
    content.starsIndex = FootballerRarityDatabase::GetDisplayedStarCount(master.RarityId) - 1;
    content.positionIndex = static_cast<int>(Extension::GetBasePosition(master)) - 1;
    content.attributeIndex = static_cast<int>(Extension::GetAttributeType(master)) - 1;
    content.countryID = FootballerPersonDatabase::Get(master.PersonId).CountryId;

    if (owned) {
        content.SetOwnedValues(*owned, sort, position);
    } else {
        // A released footballer in the museum is presented at his maximum level, any other unowned
        // one at the minimum level. Total power and abilities are calculated for that level.
        const int level = viewType == ViewType::Museum_Released ? Extension::GetLevelMax(master)
                                                                : FootballerLevelDatabase::FootballerLevelMin;
        content.SetMasterValues(master, level, sort);
    }
    return content;
}

void FootballerIcon::Show(const Content& content) {
    // For a silhouette, the last sprites of Backs and Attributes replace the ones that would
    // reveal the footballer's rarity and attribute. New sprites must therefore be inserted before
    // the last one, not appended.
    const bool isSilhouette = View == ViewType::Museum_NotReleased;
    Icon->SetColor(isSilhouette ? FootballerSilhouetteColor : engine::Color(1, 1, 1));
    Shade->SetEnabled(!isSilhouette);
    ShowSprite(Back, Backs, isSilhouette ? LastIndex(Backs) : content.starsIndex);
    ShowSprite(Attribute, Attributes, isSilhouette ? LastIndex(Attributes) : content.attributeIndex);

    // The name and the total are switched on explicitly, because ApplyView may have hidden them
    // for the card's previous content.
    Name->SetEnabled(true);
    CardName::Show(Name, content.name);
    Total->SetEnabled(true);
    Total->SetText(std::to_string(content.total));

    ShowSprite(RareMark, RareMarks, content.starsIndex);
    ShowSprite(Star, Stars, content.starsIndex);
    // Removes the gray tint that ApplyView gives these two images for footballers that aren't
    // released.
    for (const ImagePtr& image : {RareMark, Star}) image->SetColor({1, 1, 1});
    ShowSprite(Position, Positions, content.positionIndex);
    New->SetEnabled(content.isNew);
    ShowSprite(Lock, Locks, content.lockIndex);
    ShowSprite(Tension, Tensions, content.tensionIndex);
}

void FootballerIcon::ShowStamina(const UserFootballer* owned, TeamType teamType) {
    // Cards from master data have no stamina, so the whole block is hidden instead of showing
    // empty gauges.
    bool isKnown = owned && owned->stamina && owned->max_stamina;
    StaminaParent->SetActive(isKnown);
    if (isKnown) owned->SetCurrentStaminaGaugeUI(StaminaGages, teamType);
}

// Shows the value that the list is sorted by: an ability, the footballer's country or, for all other sort
// orders, his level.
void FootballerIcon::ShowSortValue(FootballerSortType sort, const Content& content) {
    // Everything is switched off first, so each branch below only enables what it needs, and no
    // flag or ability of the previous footballer remains.
    Country->SetEnabled(false);
    for (const auto& text : {AbilityLv, AbilityValue, AbilityName}) text->SetEnabled(false);
    AbilityNamePlate()->Get<engine::Image>()->SetEnabled(false);

    const std::string valueText = content.sortValue ? std::to_string(*content.sortValue) : "";
    if (ShowsAbility(sort)) {
        AbilityParent->SetActive(true);
        ShowAbility(AbilityOf(sort), content.sortValue.value_or(0), content.starsIndex + 1);
    } else if (sort == Sort::Nationality) {
        AbilityParent->SetActive(false);
        LoadFlag(content.countryID);
    } else if (sort >= Sort::Non && sort <= Sort::Lv) {
        // This branch depends on the order of the sort types: every value from Non to Lv that
        // isn't handled above shows the level.
        AbilityParent->SetActive(true);
        AbilityLv->SetEnabled(true);
        AbilityLv->SetText(TextOf("COMMON_PARAMETER_LV", valueText));
    } else {
        Debug::LogWarning("wrong sortType=", static_cast<int>(sort), " selectionValue=[", valueText, "]");
    }
}

void FootballerIcon::ShowAbility(FootballerAbilityType ability, int value, int stars) {
    AbilityValue->SetEnabled(true);
    AbilityValue->SetText(std::to_string(value));
    AbilityName->SetEnabled(true);
    AbilityName->SetText(TextOf(GetLabel(ability)));
    // The ability's number is also used as a color type, so reordering either enum would change
    // the colors.
    AbilityName->SetColor(ColorTypeExtensions::GetColor(static_cast<ColorType>(GetNumber(ability))));
    // Must follow the text changes above, because the placement is calculated from the widths of
    // both texts.
    PlaceAbilityName(stars);
}

// Places the name of an ability to the left of its value. If the stars leave no space there, places the name
// above the value, with a background.
void FootballerIcon::PlaceAbilityName(int stars) {
    constexpr float starsLeft = 12, starWidth = 16;
    constexpr float maxOverlap = 8;  // how far the name may extend over the last star
    constexpr float gap = 4;         // between the name and the value
    constexpr float platePadding = 4;
    constexpr float offsetBesideValue = -2, offsetAboveValue = 14;

    const engine::Transform& value = AbilityValue->transform();
    // Starts from the right edge of the value's field and goes back over the digits and the gap.
    // With a position of 100, a field width of 60 and digits 30 wide, the name ends at 100 + 30 -
    // 30 - 4 = 96. If it is 40 wide, it starts at 56.
    const float nameRight =
        value.AnchoredPosition().x + value.Size().x / 2 - AbilityValue->PreferredWidth() - gap;
    const float nameLeft = nameRight - AbilityName->PreferredWidth();
    const float starsRight = starsLeft + starWidth * static_cast<float>(stars);
    // With 3 stars, the stars end at 12 + 48 = 60, and a name that starts at 56 fits, because 56 +
    // 8 is more than 60. With 4 stars they end at 76, so the same name moves above the value.
    const bool fitsBesideStars = nameLeft + maxOverlap > starsRight;

    const ObjectPtr& plate = AbilityNamePlate();
    const float offset = fitsBesideStars ? offsetBesideValue : offsetAboveValue;
    // The horizontal position is the same in both cases, and only the height differs. The padding
    // lets the plate extend a little beyond the end of the name.
    plate->transform.SetAnchoredPosition({nameRight + platePadding, value.AnchoredPosition().y + offset});
    plate->Get<engine::Image>()->SetEnabled(!fitsBesideStars);
}

// Adapts the card to the type of screen that displays it.
void FootballerIcon::ApplyView(ViewType viewType) {
    switch (viewType) {
        case ViewType::LoginBonus:
            New->SetEnabled(false);
            Total->SetEnabled(false);
            AbilityParent->SetActive(false);
            transform().SetLocalScale(LoginBonusSize);
            break;
        case ViewType::Museum_NotReleased:
            // Show has just set these parts from the real data, so they are hidden here to keep
            // the footballer unknown.
            for (const ImagePtr& image : {Position, Lock, Tension, New}) image->SetEnabled(false);
            for (const auto& text : {Name, Total}) text->SetEnabled(false);
            for (const ObjectPtr& part : {StaminaParent, AbilityParent}) part->SetActive(false);
            // The rarity stays visible but is dimmed to half brightness.
            for (const ImagePtr& image : {RareMark, Star}) image->SetColor({0.5f, 0.5f, 0.5f});
            break;
        case ViewType::SellConfirm:
            transform().SetLocalScale({0.8f, 0.8f, 1});
            break;
        default:
            // Types from PresentList to MissionClear need no changes, which relies on their order
            // in the enum. For a type outside that range, the card is still displayed, and only a
            // warning is logged.
            if (viewType < ViewType::PresentList || viewType > ViewType::MissionClear)
                Debug::LogWarning("wrong viewType=", static_cast<int>(viewType));
    }
}

void FootballerIcon::SetColor(ColorType color) {
    // The portrait keeps this tint until the next Show, which sets its color again.
    Icon->SetColor(ColorTypeExtensions::GetColor(color));
    TextSetter::SetColor(Name, color);
}

void FootballerIcon::LoadPortrait(const std::string& path) {
    // Even if the portrait is missing, the rest of the card is shown.
    auto showCard = [this] {
        WholeContainer->SetActive(true);
        Loading->SetActive(false);
    };
    // The handle is kept so that AbortProcess can stop the load before its callback reveals a card
    // that has since been given other content.
    portraitLoad = LoadImage(Icon, path, {this, showCard});
}

void FootballerIcon::LoadFlag(int countryID) {
    // The card doesn't wait for the flag, so it can already be visible when the flag arrives.
    flagLoad = LoadImage(Country, "icon/flags/" + CountryDatabase::Get(countryID).IconName + ".png");
}

void FootballerIcon::AbortProcess() {
    portraitLoad.Stop();
    flagLoad.Stop();
}

void FootballerIcon::Reset() {
    // Hiding the container is enough here. The images and texts keep their old values until Show
    // replaces them.
    WholeContainer->SetActive(false);
    Loading->SetActive(true);
    // An empty view tells CopyFrom that this card has no content that could be set up again.
    View.reset();
    FootballerID.reset();
    UserFootballerID.reset();
    SortSelectType.reset();
}

// Copies the content of another card. If that card is still loading, loads the same footballer instead.
void FootballerIcon::CopyFrom(const engine::Ptr<FootballerIcon>& source) {
    // Going on would stop the card's own loads.
    if (source == this) return;
    // A portrait or flag that is still loading for the old content would later overwrite the
    // copied images.
    AbortProcess();
    // A card that is still loading has no finished images to copy, so its stored request is
    // repeated. The sort order can be read without a check, because it is set and cleared together
    // with the view. Grid position and team type aren't stored, so None is passed for both.
    if (!source->InProcess())
        CopyContent(*source);
    else if (source->View)
        Setup(*source->View, source->FootballerID, source->UserFootballerID, *source->SortSelectType,
              FootballerGridPositionType::None, TeamType::None);
    else
        Reset();
}

void FootballerIcon::CopyContent(const FootballerIcon& from) {
    View = from.View;
    FootballerID = from.FootballerID;
    UserFootballerID = from.UserFootballerID;
    SortSelectType = from.SortSelectType;

    // Pointers to members let one loop handle the same image on both cards. An image that is added
    // to the card must also be listed here, otherwise the copy keeps its old one.
    for (auto image :
         {&FootballerIcon::Back, &FootballerIcon::RareMark, &FootballerIcon::Star, &FootballerIcon::Attribute,
          &FootballerIcon::Position, &FootballerIcon::New, &FootballerIcon::Lock, &FootballerIcon::Tension,
          &FootballerIcon::Country, &FootballerIcon::Icon, &FootballerIcon::Shade})
        CopyImage(from.*image, this->*image);
    // Stops at the shorter list, so with 3 gauges here and 2 on the other card, the third stays
    // unchanged.
    for (std::size_t i = 0; i < StaminaGages.size() && i < from.StaminaGages.size(); ++i) {
        CopyEnabled(from.StaminaGages[i], StaminaGages[i]);
        StaminaGages[i]->SetFillAmount(from.StaminaGages[i]->GetFillAmount());
    }

    for (auto text : {&FootballerIcon::Name, &FootballerIcon::Total, &FootballerIcon::AbilityLv,
                      &FootballerIcon::AbilityValue, &FootballerIcon::AbilityName})
        CopyText(from.*text, this->*text);
    // Copying the text doesn't adjust its field, so the name is fitted again to the width
    // available on this card.
    CardName::Show(Name, from.Name->GetText());

    AbilityName->SetColor(from.AbilityName->GetColor());
    const ObjectPtr& plate = AbilityNamePlate();
    const ObjectPtr& fromPlate = from.AbilityNamePlate();
    // The position was calculated from the text widths on the other card and is taken over instead
    // of being measured again.
    plate->transform.SetAnchoredPosition(fromPlate->transform.AnchoredPosition());
    CopyEnabled(fromPlate->Get<engine::Image>(), plate->Get<engine::Image>());

    // The container comes near the end, so the card becomes visible only after its content has
    // been copied.
    for (auto part : {&FootballerIcon::StaminaParent, &FootballerIcon::AbilityParent,
                      &FootballerIcon::WholeContainer, &FootballerIcon::Loading})
        (this->*part)->SetActive((from.*part)->ActiveSelf());
}

REGISTER_COMPONENT(FootballerIcon)

}  // namespace game
