/*
 * Builds a grid of labelled footballer cards and item icons, seven to a row, from two tables of
 * cases. Creation loads the sample data and fills the grid; a language change loads the texts,
 * removes the children and fills the grid again. For a footballer case, a sample record first goes
 * into UserFootballerManager, and the card is then set up from the record's ID or from its master
 * card ID; the loading case skips both steps. The position of a case in its table decides its cell
 * and, for footballers, also the attributes, so moving a case changes both.
 */
#include "tests/tour/screens/CardsScreen.h"

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/ui/Text.h"
#include "game/cards/FootballerIcon.h"
#include "game/cards/ItemIcon.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/net/club/UserFootballerManager.h"
#include "tests/tour/screens/SampleData.h"

using game::FootballerIcon, game::ItemIcon, game::UserFootballerManager;
using Sort = game::FootballerSortType;
using View = FootballerIcon::ViewType;
using ItemView = ItemIcon::ViewType;

namespace {

// Returns the ID of a card with this number of stars: 0 selects the first one in m_footballer, 1 the second
// one.
int FindCard(int stars, std::size_t index) {
    // `auto` makes a local copy, so the filter below removes cards from this list and not from the
    // database.
    auto cards = game::FootballerDatabase::GetAll();
    std::erase_if(cards, [stars](const auto& card) {
        return game::FootballerRarityDatabase::Get(card.RarityId).StarNum != stars;
    });
    // If fewer than `index + 1` cards have this number of stars, the result is 0 instead of a card
    // ID.
    return index < cards.size() ? cards[index].Id : 0;
}

// Adds a footballer with the given number of stars to the player's club, and returns his ID. His level,
// stamina, lock and other attributes depend on `number`, so the cards differ.
int AddFootballer(int stars, int number) {
    auto footballer = std::make_shared<game::UserFootballer>();
    // The ID depends on `number` alone, so a refill after a language change passes the same IDs to
    // the manager again.
    footballer->id = 100 + number;
    footballer->footballer_id = FindCard(stars, number % 3);
    // The different divisors keep the attributes from repeating together. Number 9, for example,
    // gets level 24 + 3 * 2 = 30, stamina 100 - 13 * 1 = 87 and a lock, because 9 % 5 is 4.
    // Stamina stays between 9 and 100.
    footballer->level = 24 + 3 * (number % 7);
    footballer->stamina = 100 - 13 * (number % 8);
    footballer->max_stamina = 100;
    footballer->lock_flag = static_cast<game::UserFootballer::LockFlag>(number % 5 == 4);
    // The remainder keeps the day between 1 and 7, so the fixed "0" in front of it gives a
    // two-digit day.
    footballer->get_dt = "2026-12-0" + std::to_string(1 + number % 7) + " 12:00:00";
    // 12 is the index of the case "New" in AddFootballerCards. If a case is inserted before it,
    // this number must change too.
    footballer->new_flag = number == 12;
    SetAllAbilities(*footballer, 70 + number % 20);
    UserFootballerManager::Instance()->UpdateUserFootballer(footballer);
    return footballer->id;
}

}  // namespace

void CardsScreen::OnCreated() {
    LoadSampleData();
    Fill();
}

void CardsScreen::OnLanguage(int languageID) {
    // The texts come first, because Fill sets up new cards, which should use the new language.
    // Labels and cards are all children of this object, so the loop removes both before the grid
    // is built again.
    LoadTexts(languageID);
    for (const auto& old : Object()->Children()) engine::Destroy(old);
    Fill();
}

void CardsScreen::Fill() {
    AddFootballerCards();
    AddItemCards();
}

CardsScreen::ObjectPtr CardsScreen::AddCard(const std::string& prefab, const std::string& label, int column,
                                            int row) {
    // Offsets count from the top left corner, so y is negative. Column 2 in row 1 gives (20 + 432,
    // -44 - 214) = (452, -258).
    glm::vec2 position(20 + 216 * column, -44 - 214 * row);
    auto name = engine::SceneObject::NewRect(label, Object());
    name->transform.SetAnchors({0, 1}, {0, 1});
    // With the pivot in the lower left corner, the label stands above `position` and the card
    // hangs below it. The width of 210 leaves a gap of 6 to the next column.
    name->transform.SetPivot({0, 0});
    name->transform.SetAnchoredPosition(position);
    name->transform.SetSize({210, 30});
    auto text = name->AddComponent<engine::Text>();
    text->SetText(label);
    text->SetSize(20);

    auto card = engine::Instantiate(prefab, Object());
    card->transform.SetAnchors({0, 1}, {0, 1});
    card->transform.SetAnchoredPosition(position + glm::vec2(100, -84));
    return card;
}

void CardsScreen::AddFootballerCards() {
    // The defaults describe an owned card in the roster, sorted by level, so a case lists only
    // what differs. Zero stars mark the card that stays in its loading state.
    struct Case {
        const char* label;
        int stars;
        View view = View::Roster;
        Sort sort = Sort::Lv;
        bool isOwned = true;
    };
    const Case cases[] = {
        {.label = "One star", .stars = 1},
        {.label = "Two", .stars = 2},
        {.label = "Three", .stars = 3},
        {.label = "Four", .stars = 4},
        {.label = "Five", .stars = 5},
        {.label = "Six", .stars = 6},
        {.label = "Seven", .stars = 7},
        {.label = "Sorted by shooting", .stars = 5, .sort = Sort::SHO},
        {.label = "By tackling", .stars = 4, .sort = Sort::TKL},
        {.label = "By saving", .stars = 7, .sort = Sort::SAV},
        {.label = "By nation", .stars = 3, .sort = Sort::Nationality},
        {.label = "Not owned yet", .stars = 5, .view = View::Recruit, .sort = Sort::SHO, .isOwned = false},
        {.label = "New", .stars = 3},
        {.label = "Loading", .stars = 0},
        {.label = "Museum, missing", .stars = 5, .view = View::Museum_NotReleased, .isOwned = false},
        {.label = "Museum, owned",
         .stars = 4,
         .view = View::Museum_Released,
         .sort = Sort::Non,
         .isOwned = false},
        {.label = "Login bonus, 80 %",
         .stars = 3,
         .view = View::LoginBonus,
         .sort = Sort::Non,
         .isOwned = false},
        {.label = "Selling, 80 %", .stars = 3, .view = View::SellConfirm},
    };
    for (int number = 0; const Case& c : cases) {
        const int column = number % 7, row = number / 7;
        auto card = AddCard("UI/Icon/Prefabs/FootballerIcon", c.label, column, row)->Get<FootballerIcon>();
        // The loading card gets no setup call, so it keeps the state in which the prefab was
        // instantiated.
        const bool isLoading = c.stars == 0;
        if (!isLoading) {
            const int id = AddFootballer(c.stars, number);
            // Cards that aren't owned get a record as well, but only to pick the master card:
            // SetupWithMasterData receives the card ID, not the ID of the record.
            const int cardId = UserFootballerManager::Instance()->GetUserFootbalerByKey(id)->footballer_id;
            if (c.isOwned)
                card->SetupWithUserData(c.view, id, c.sort, game::FootballerGridPositionType::None,
                                        game::TeamType::None);
            else
                card->SetupWithMasterData(c.view, cardId, c.sort);
        }
        // The loading case counts too, so it keeps its cell and the later cases keep their
        // attributes.
        ++number;
    }
}

void CardsScreen::AddItemCards() {
    struct Case {
        const char* label;
        ItemView view;
        int item, count;
        bool isNew = false;
    };
    // The values are view, item ID, count and the flag for new items. Item 4 appears in four
    // different views, which makes their layouts easy to compare.
    const Case cases[] = {{"Items", ItemView::Items, 3001, 12},
                          {"New", ItemView::Items, 4, 3, true},
                          {"For a time", ItemView::Exchange, 4003, 2},
                          {"Recruit, no count", ItemView::Recruit, 7020, 5},
                          {"Login bonus, shop", ItemView::Shop, 1, 50},
                          {"Presents, shirts", ItemView::Uniforms, 1020, 1},
                          {"Emblems", ItemView::Emblems, 1004, 1},
                          {"Equipment", ItemView::EquipmentChange, 7021, 3},
                          {"Mission", ItemView::MissionListProgress, 4, 1},
                          {"Mission, received", ItemView::MissionListGetItem, 4, 1},
                          {"Mission", ItemView::MissionProgress, 1, 1},
                          {"Result", ItemView::Result, 4, 1},
                          {"Without end", ItemView::Items, 9001, 999999},
                          {"Unknown", ItemView::Items, 999999, 1}};
    for (int number = 0; const Case& c : cases) {
        // The 18 footballer cases fill rows 0 to 2, so the items start at row 3. More than 21
        // footballer cases would overlap them.
        const int column = number % 7, row = 3 + number / 7;
        auto icon = AddCard("UI/Icon/Prefabs/ItemIcon", c.label, column, row)->Get<ItemIcon>();
        icon->SetupWithMasterData(c.view, c.item, c.count, c.isNew);
        ++number;
    }
}

REGISTER_COMPONENT(CardsScreen)
