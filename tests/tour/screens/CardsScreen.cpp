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

// Adds a footballer with the given number of stars to the player's club, and returns his ID. His level,
// stamina, lock and other attributes depend on `number`, so the cards differ.
int AddFootballer(int stars, int number) {
    auto manager = UserFootballerManager::Instance();
    int found = 0, skipped = 0;
    for (const auto& card : game::FootballerDatabase::GetAll())
        if (game::FootballerRarityDatabase::Get(card.RarityId).StarNum == stars && skipped++ == number % 3)
            found = card.Id;
    auto footballer = std::make_shared<game::UserFootballer>();
    footballer->id = 100 + number;
    footballer->footballer_id = found;
    footballer->level = 24 + 3 * (number % 7);
    footballer->stamina = 100 - 13 * (number % 8);
    footballer->max_stamina = 100;
    footballer->lock_flag = static_cast<game::UserFootballer::LockFlag>(number % 5 == 4);
    footballer->get_dt = "2026-12-0" + std::to_string(1 + number % 7) + " 12:00:00";
    footballer->new_flag = number == 12;
    int value = 70 + number % 20;
    footballer->pas_base = footballer->dri_base = footballer->sho_base = footballer->cut_base =
        footballer->tkl_base = footballer->blk_base = footballer->sav_base = footballer->rsh_base =
            footballer->vsn_base = footballer->men_base = footballer->jdg_base = footballer->rea_base =
                footballer->sep_base = footballer->fed_base = value;
    manager->UpdateUserFootballer(footballer);
    return footballer->id;
}

}  // namespace

void CardsScreen::OnCreated() {
    LoadSampleData();
    Fill();
}

void CardsScreen::OnLanguage(int languageID) {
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
    glm::vec2 position(20 + 216 * column, -44 - 214 * row);
    auto name = engine::SceneObject::NewRect(label, Object());
    name->transform.SetAnchors({0, 1}, {0, 1});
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
    struct Case {
        const char* label;
        int stars;
        View view = View::Roster;
        Sort sort = Sort::Lv;
        bool isOwned = true;
    };
    const Case cases[] = {{"One star", 1},
                          {"Two", 2},
                          {"Three", 3},
                          {"Four", 4},
                          {"Five", 5},
                          {"Six", 6},
                          {"Seven", 7},
                          {"Sorted by shooting", 5, View::Roster, Sort::SHO},
                          {"By tackling", 4, View::Roster, Sort::TKL},
                          {"By saving", 7, View::Roster, Sort::SAV},
                          {"By nation", 3, View::Roster, Sort::Nationality},
                          {"Not owned yet", 5, View::Recruit, Sort::SHO, false},
                          {"New", 3},
                          {"Loading", 0},
                          {"Museum, missing", 5, View::Museum_NotReleased, Sort::Lv, false},
                          {"Museum, owned", 4, View::Museum_Released, Sort::Non, false},
                          {"Login bonus, 80 %", 3, View::LoginBonus, Sort::Non, false},
                          {"Selling, 80 %", 3, View::SellConfirm}};
    for (int i = 0; const Case& c : cases) {
        auto card = AddCard("UI/Icon/Prefabs/FootballerIcon", c.label, i % 7, i / 7)->Get<FootballerIcon>();
        int owned = c.stars ? AddFootballer(c.stars, i) : 0;
        if (c.isOwned && c.stars)
            card->SetupWithUserData(c.view, owned, c.sort, game::FootballerGridPositionType::None,
                                    game::TeamType::None);
        else if (c.stars)
            card->SetupWithMasterData(
                c.view, UserFootballerManager::Instance()->GetUserFootbalerByKey(owned)->footballer_id,
                c.sort);
        ++i;
    }
}

void CardsScreen::AddItemCards() {
    struct Case {
        const char* label;
        ItemView view;
        int item, count;
        bool isNew = false;
    };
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
    for (int i = 0; const Case& c : cases) {
        auto icon = AddCard("UI/Icon/Prefabs/ItemIcon", c.label, i % 7, 3 + i / 7)->Get<ItemIcon>();
        icon->SetupWithMasterData(c.view, c.item, c.count, c.isNew);
        ++i;
    }
}

REGISTER_COMPONENT(CardsScreen)
