/*
 * Creates cards, icons, list rows and badges from their prefabs and compares what they visibly
 * show with expected strings. Before each test, the fixture fills the tables and texts and stores
 * one-pixel images in asset bundles, so a loaded picture can only be told from another by its
 * texture name. A typical test sets up a widget, runs frames until it is no longer in process, and
 * then gathers its active labels and images into one string. Widgets are often reused for several
 * setups within a test, so anything left over from the previous setup makes the next comparison
 * fail.
 */
#include "engine/storage/File.h"
#include "engine/storage/Folders.h"
#include "game/assets/AssetBundleManager.h"
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/cards/FootballerIcon.h"
#include "game/cards/FootballerSkillIcon.h"
#include "game/cards/IconManager.h"
#include "game/cards/ItemIcon.h"
#include "game/home/missions/MissionListItem.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/shop/ShopListItem.h"
#include "tests/game/assets/Bundles.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/ui/TouchFixture.h"

using namespace game;
using View = FootballerIcon::ViewType;
using ItemView = ItemIcon::ViewType;

namespace {

class CardsTest : public TouchFixture {
protected:
    // The order matters to the reader of a failure: tables come before the texts, and the asset
    // manager is initialized before its LoadPath is used as the folder for the bundles.
    CardsTest() {
        SetSampleTables();
        TextManager::Instance().NowLangauage = 3;
        TextManager::Instance().LoadMasterText();
        auto assets = AssetBundleManager::Instance();
        assets->Initialize();
        for (const char* imagePath : {"footballer/footballer_0006", "footballer/footballer_0010",
                                      "flags/flag_velm", "item/drink_m", "item/drink_l", "item/ticket_m",
                                      "item/ticket_special_m", "item/coins_m", "emblem/tx_emblem_0004"})
            StoreImageBundle(assets->LoadPath, std::string("icon/") + imagePath);
    }
    // Stores an asset bundle with a one-pixel image on the device.
    void StoreImageBundle(const std::string& folder, const std::string& path) {
        // Each call overwrites the same dot.png. That does no harm, because its bytes are put into
        // the bundle before the next call.
        const std::string file = engine::PersistentFolder() + "dot.png";
        engine::Bitmap{1, 1, {255, 255, 255, 255}}.SavePng(file);
        // The image inside the bundle is named after the last part of the path, while the bundle
        // keeps the whole path and has no extension. For "icon/item/drink_m", the bundle is
        // common/icon/item/drink_m and contains drink_m.png.
        const std::string name = path.substr(path.rfind('/') + 1) + ".png";
        engine::WriteFile(folder + "common/" + path, MakeBundle({{name, ContentOf(file)}}));
    }

    // `prefab` is the bare name of a prefab in UI/Icon/Prefabs. Rows and badges live in other
    // folders, so their tests call Instantiate directly.
    template <class Card>
    engine::Ptr<Card> CreateCard(const char* prefab) {
        return engine::Instantiate<Card>(std::string("UI/Icon/Prefabs/") + prefab);
    }
    // Returns what the visible nodes among `names` display: the text of each label, and the node name of each
    // image.
    template <class Card>
    static std::string VisibleContent(const engine::Ptr<Card>& card,
                                      std::initializer_list<const char*> names) {
        // The result follows the order of `names`, not the order on the screen. A visible label
        // "Maranth" and a visible image "Lock" give "Maranth Lock".
        std::string content;
        for (const char* name : names) {
            auto graphic = card->Object()->Find(name)->template Get<engine::Graphic>();
            // Skips nodes that are switched off themselves as well as those whose parent is
            // inactive, so hiding a container empties the result.
            if (!graphic->IsActiveAndEnabled()) continue;
            auto text = graphic.template As<engine::Text>();
            // The cast above yields null for an image, which is then represented by its node name.
            // A visible label without text still adds a space once something precedes it, so it
            // shows up as a double space.
            content += (content.empty() ? "" : " ") + (text ? text->GetText() : std::string(name));
        }
        return content;
    }
    // Total must stay first in this list, because the tests cut the total power off the front of
    // the string.
    static std::string VisibleFootballerContent(const engine::Ptr<FootballerIcon>& card) {
        return VisibleContent(card, {"Total", "Name", "AbilityLv", "AbilityName", "AbilityValue", "Country",
                                     "Lock", "Tension", "Stamina", "New"});
    }
    // Returns an empty string if the image has no sprite. The object itself must have an Image
    // component.
    static std::string TextureName(const engine::Ptr<engine::SceneObject>& object) {
        auto sprite = object->Get<engine::Image>()->GetSprite();
        return sprite ? sprite->texture->name : "";
    }
};

TEST_F(CardsTest, FootballerCardsShowTheValueByWhichTheListIsSorted) {
    auto owned = std::make_shared<UserFootballer>();
    // This is the ID of the player's own copy, which SetupWithUserData takes. SetupWithMasterData
    // takes the footballer_id, 10101, instead.
    owned->id = 5;
    owned->footballer_id = 10101;
    owned->level = 12;
    owned->get_dt = "2026-12-01 00:00:00";
    owned->sho_base = 94;
    UserFootballerManager::Instance()->UpdateUserFootballer(owned);

    auto card = CreateCard<FootballerIcon>("FootballerIcon");
    auto show = [&](FootballerSortType sort) {
        card->SetupWithUserData(View::Roster, 5, sort, FootballerGridPositionType::None, TeamType::None);
        // The card needs frames to finish its setup. Reading it earlier would return the content
        // of a card that is still hidden.
        RunUntil([&] { return !card->InProcess(); });
        std::string content = VisibleFootballerContent(card);
        // If the content has no space, find returns npos, adding 1 wraps to 0, and the whole
        // string is kept.
        return content.substr(content.find(' ') + 1);  // omits the total power, which comes first
    };

    EXPECT_EQ(show(FootballerSortType::Lv), "Maranth Lv 12 Lock Tension");
    std::string images;
    for (const char* name : {"Back", "RareMark", "Attribute", "Position", "Lock"})
        images += card->Object()->Find(name)->Get<engine::Image>()->GetSprite()->name + " ";
    EXPECT_EQ(images, "card-back-5 card-mark-5 card-plate-tec place-fw lock-open ");
    // This sort type has no value of its own on the card, so the level is shown as for Lv.
    EXPECT_EQ(show(FootballerSortType::VSN), "Maranth Lv 12 Lock Tension");
    // The 94 comes from sho_base above. RSH below shows 0, because the test sets no base value for
    // it.
    EXPECT_EQ(show(FootballerSortType::SHO), "Maranth SHO 94 Lock Tension");
    EXPECT_EQ(show(FootballerSortType::RSH), "Maranth RSH 0 Lock Tension");
    // Sorting by nationality shows the flag in place of an ability. The flag is an image, so it
    // appears as its node name, Country.
    EXPECT_EQ(show(FootballerSortType::Nationality), "Maranth Country Lock Tension");

    // The footballer is changed through the shared pointer without another UpdateUserFootballer,
    // so this relies on the manager holding the same object. Stamina 3 of 10 makes the Stamina
    // node appear, and new_flag the New node.
    owned->stamina = 3;
    owned->max_stamina = 10;
    owned->new_flag = 1;
    EXPECT_EQ(show(FootballerSortType::Lv), "Maranth Lv 12 Lock Tension Stamina New");

    card->SetupWithMasterData(View::Museum_NotReleased, 10101, FootballerSortType::Non);
    RunUntil([&] { return !card->InProcess(); });
    // A footballer that isn't released reveals nothing, not even the name or the total power.
    EXPECT_EQ(VisibleFootballerContent(card), "");

    card->SetupWithMasterData(View::Recruit, 10101, FootballerSortType::Non);
    RunUntil([&] { return !card->InProcess(); });
    // Drops a total of two digits and the space after it. substr throws if the content is shorter
    // than three characters, so an empty card ends the test with an exception. Without user data,
    // the card shows level 1.
    EXPECT_EQ(VisibleFootballerContent(card).substr(3), "Maranth Lv 1");

    card->SetupWithMasterDataWithLoginBonusType(10101, FootballerSortType::Non);
    RunUntil([&] { return !card->InProcess(); });
    // The login bonus card leaves out the total too, so nothing is cut off here.
    EXPECT_EQ(VisibleFootballerContent(card), "Maranth");

    // The player doesn't own this footballer, so the back of the card stays visible.
    card->SetupWithUserData(View::Roster, 99, FootballerSortType::Non, FootballerGridPositionType::None,
                            TeamType::None);
    // Runs a fixed number of frames, because the expected outcome is that loading doesn't end. The
    // frames give a wrong card the time to hide the Loading node.
    Run(5);
    EXPECT_TRUE(card->Object()->Find("Loading")->ActiveSelf());
}

// When a list scrolls fast, a reused card must not show the portrait or flag of its previous footballer.
TEST_F(CardsTest, ReusedCardsIgnoreTheImagesOfTheirPreviousFootballer) {
    auto card = CreateCard<FootballerIcon>("FootballerIcon");

    // No frame runs between the two setups, so the first one is still pending when the second
    // replaces it. Sorting by nationality makes the first request involve the flag as well.
    card->SetupWithMasterData(View::Recruit, 10101, FootballerSortType::Nationality);
    card->SetupWithMasterData(View::Recruit, 10061, FootballerSortType::Lv);
    // The whole card stays hidden while its images load, so that it never combines new text with
    // an old portrait.
    EXPECT_FALSE(card->GetWholeContainer()->ActiveSelf());
    Run(5);
    EXPECT_NE(TextureName(card->Object()->Find("Portrait")).find("footballer_0006"), std::string::npos);

    auto copy = CreateCard<FootballerIcon>("FootballerIcon");
    // Copying takes over the finished state: the copy is checked without running a frame, and it
    // must already be visible with the same portrait.
    copy->CopyFrom(card);

    EXPECT_TRUE(copy->GetWholeContainer()->ActiveSelf());
    EXPECT_EQ(VisibleFootballerContent(copy), VisibleFootballerContent(card));
    EXPECT_EQ(TextureName(copy->Object()->Find("Portrait")), TextureName(card->Object()->Find("Portrait")));
}

TEST_F(CardsTest, ShopOffersHaveTheButtonForTheirCurrency) {
    auto row = engine::Instantiate<ShopListItem>("UI/Shop/Prefabs/ShopRow");
    // Every call sets up the same row again, so the button of the previous currency must be hidden
    // as well as the new one shown.
    auto show = [&](ShopListItem::CostType currency, int stock, int maximum) {
        ShopItemListData offer;
        offer.cost_type = static_cast<int>(currency);
        offer.now_stock = stock;
        offer.max_stock = maximum;
        row->SetEventItem(offer, [](int) {});
        return VisibleContent(row, {"Stock", "Buy", "BuyForMoney", "SoldOut"});
    };
    using enum ShopListItem::CostType;
    EXPECT_EQ(show(Coin, 3, 5), "3 / 5 Buy");
    // A maximum of -1 means that the stock is unlimited. The stock of 0 is then ignored: no
    // numbers appear and the offer can be bought.
    EXPECT_EQ(show(Cash, 0, -1), "Buy");
    // With a limit of 5 and none left, the stock turns red and SoldOut replaces the button.
    EXPECT_EQ(show(Coin, 0, 5), "<color=#D0373BFF>0 / 5</color> SoldOut");
    // Offers for Money never show their stock here, though it still decides between BuyForMoney
    // and SoldOut, as the next case shows.
    EXPECT_EQ(show(Money, 1, 1), "BuyForMoney");
    EXPECT_EQ(show(Money, 0, 1), "SoldOut");
    EXPECT_EQ(show(None, 1, 1), "1 / 1") << "an offer in an unknown currency can't be bought";
}

TEST_F(CardsTest, MissionsHighlightTheirRewardsAndCheckThoseThatGaveItems) {
    using enum MissionItemData::MissionState;
    using enum LoginBonus::BonusType;
    auto row = engine::Instantiate<MissionListItem>("UI/Mission/Prefabs/MissionRow");
    // SetupNode gets a single reward, so the string describes one slot. IconMask and Done depend
    // on the state of the mission, the two Shine nodes on the reward.
    auto show = [&](MissionItemData::MissionState state, LoginBonus::BonusType type, int id) {
        auto reward = std::make_shared<RewardData>();
        reward->obj_type = static_cast<int>(type);
        reward->obj_id = id;
        row->SetupNode({.State = state, .Rewards = {reward}}, nullptr);
        return VisibleContent(row, {"IconMask", "Shine1", "Shine4", "Done"});
    };
    EXPECT_EQ(show(InProgress, Item, 3001), "");
    // An item shines only while it waits to be collected. Once collected, it gets the Done mark
    // instead.
    EXPECT_EQ(show(ClearUnacquired, Item, 3001), "IconMask Shine1");
    EXPECT_EQ(show(ClearGet, Item, 3001), "IconMask Done");
    EXPECT_EQ(show(InProgress, Footballer, 10101), "Shine4") << "footballers are always highlighted";
    // A collected footballer keeps its highlight and gets no Done mark, unlike an item in the same
    // state.
    EXPECT_EQ(show(ClearGet, Footballer, 10101), "IconMask Shine4");
    EXPECT_EQ(show(InProgress, Footballer, 0), "") << "without an ID, the slot stays empty";
}

TEST_F(CardsTest, ItemIconsShowWhatTheScreenRequires) {
    // Defines the count that is displayed as infinite. Among the cases below, item 4 shows ∞ for
    // 9999, whereas coins show the number.
    SetTable("m_config", "[{Id: 1, ConfigKey: 'ITEM_INFINITY_COUNT', Value: '9999'}]");

    // Each case gives the view, item ID, count and expected visible content. A count of 1 isn't
    // written out in the Items view, while 12 is. Items 3001 and 4003 recur in several views,
    // which shows that the view decides about name, count and New: item 4003 with count 2 shows
    // everything in Exchange but just "2" in Shop.
    struct {
        ItemView view;
        int item, count;
        const char* content;
    } cases[] = {
        {ItemView::Items, 3001, 1, "Isotonic drink New"},
        {ItemView::Items, 3001, 12, "Isotonic drink 12 New"},
        {ItemView::Items, 4, 9999, "Recruit ticket ∞ New"},
        {ItemView::Items, 1, 9999, "Coins 9999 New"},
        {ItemView::Exchange, 4003, 2, "Night ticket 2 New Expiration"},
        {ItemView::Shop, 4003, 2, "2"},
        {ItemView::Recruit, 3001, 12, "Isotonic drink New"},
        {ItemView::Emblems, 1004, 2, ""},
        {ItemView::MissionListGetItem, 3001, 2, ""},
        {ItemView::Result, 3001, 2, "Isotonic drink"},
    };
    // One icon goes through all cases, as in a recycled list, so each setup must also hide what
    // the one before had shown.
    auto icon = CreateCard<ItemIcon>("ItemIcon");
    for (const auto& c : cases) {
        icon->SetupWithMasterData(c.view, c.item, c.count, true);
        RunUntil([&] { return !icon->InProcess(); });
        EXPECT_EQ(VisibleContent(icon, {"Name", "Count", "New", "Expiration"}), c.content)
            << "view " << static_cast<int>(c.view) << ", item " << c.item << ", count " << c.count;
        EXPECT_TRUE(icon->Object()->Find("Whole")->ActiveSelf());
    }
    // Checks the picture left by the last case, item 3001 in the Result view, which uses the large
    // image. Both sizes are stored, so choosing the wrong one would give drink_m. Adding a case at
    // the end can change this expectation.
    EXPECT_EQ(TextureName(icon->Object()->Find("Picture")), "drink_l");

    // An offer in the shop has its own image.
    icon->SetupShopWithMasterData(ItemView::Shop, "icon/item/coins_m.png", 3001);
    RunUntil([&] { return !icon->InProcess(); });
    // The given path wins over the item's own picture: item 3001 would otherwise show a drink.
    EXPECT_EQ(TextureName(icon->Object()->Find("Picture")), "coins_m");

    icon->SetupWithMasterData(ItemView::Items, 123456);  // this item doesn't exist
    Run(5);
    EXPECT_FALSE(icon->Object()->Find("Whole")->ActiveSelf());
    // A failed setup must also end the process, or code that waits for InProcess to become false
    // would wait forever.
    EXPECT_FALSE(icon->InProcess());
}

TEST_F(CardsTest, ImagePathsDependOnItemTypeAndSize) {
    using Size = ItemIcon::IconSizeType;
    using Type = ItemDatabase::ItemType;
    auto icon = CreateCard<ItemIcon>("ItemIcon");

    // An emblem has one image for all sizes, so its path gets no suffix even when the large size
    // is requested. Uniforms get _m or _l before the extension.
    EXPECT_EQ(icon->MakeIconPath("a", Type::Emblem, Size::LargeSize), "a.png");
    EXPECT_EQ(icon->MakeIconPath("a", Type::Uniform, Size::MidiumSize), "a_m.png");
    EXPECT_EQ(icon->MakeIconPath("a", Type::Uniform, Size::LargeSize), "a_l.png");
}

TEST_F(CardsTest, IconManagerFindsIconsByName) {
    auto icons = IconManager::Instance();
    icons->Initialize();

    EXPECT_EQ(icons->GetRaritySprite(5)->name, "RarityMark05");
    EXPECT_EQ(icons->GetAttributeSprite(FootballerAttributeType::SPD)->name, "AttributeNameplateSPD");
    EXPECT_EQ(icons->GetTentionWithShadowSprite(3)->name, "SquadTension3");
    EXPECT_TRUE(icons->GetSkillSprite(1011));

    auto badge = engine::Instantiate<ChampionshipBadgeImageHelper>("UI/Other/Prefabs/DivisionBadge");
    // The first argument selects the badge: 4 gives the sprite division-s.
    badge->SetUpAndSizeSet(4, 98, CameraSetter::DepthType::Non);
    EXPECT_EQ(badge->Get<engine::Image>()->GetSprite()->name, "division-s");

    // Gives skill 1 an icon name for which no sprite exists.
    SetTable("m_skill", "[{Id: 1, SkillSpecId: 1, IconName: 'Somersault'}]");
    auto skill = CreateCard<FootballerSkillIcon>("FootballerSkillIcon");
    skill->Setup(1, true);
    // The icon is hidden, because there is no sprite for this skill.
    EXPECT_EQ(skill->Object()->Find("Icon")->Get<engine::Image>()->GetColor().a, 0);

    // Must exist before the lookup below, so that it captures the message.
    DebugLogCapture log;
    auto first = icons->GetRaritySprite(12);  // this rarity doesn't exist
    EXPECT_TRUE(first);
    // An unknown rarity yields a placeholder rather than null, and it is the same sprite that an
    // attribute of None gets. Callers therefore can't detect a missing icon by testing for null.
    EXPECT_EQ(first, icons->GetAttributeSprite(FootballerAttributeType::None));
    EXPECT_TRUE(log.Contains("アイコンレア度がない : 12"));

    // Comes last, because clearing the cache removes even valid icons: rarity 5, found above, now
    // gives null instead of the placeholder.
    icons->IconCacheClear(true);
    EXPECT_FALSE(icons->GetRaritySprite(5));
}

}  // namespace
