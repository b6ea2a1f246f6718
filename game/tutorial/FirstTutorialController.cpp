/*
 * Lets a new player choose an emblem, a uniform and a club name, and mirrors each choice on the
 * images and texts in the Decision members. Initialize fills both lists and preselects an entry in
 * each, after which the button handlers take over. The choices are stored in TutorialManager,
 * where the name also survives a restart of the tutorial. One index identifies an entry
 * throughout: the item, its row in the list and, for uniforms, the kit given to ModelController.
 */
#include "game/tutorial/FirstTutorialController.h"

#include <algorithm>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/GameManager.h"

namespace game {

// FillList calls this only after the row's image has loaded. A row that is skipped gets neither a
// sprite nor an action here, and FirstSelectable looks for the sprite to find a row that can be
// chosen.
void TutorialListButtonController::Setup(engine::SpriteRef sprite, engine::Action<> newAction) {
    Icon->SetSprite(std::move(sprite));
    Icon->SetEnabled(true);
    action = std::move(newAction);
}

engine::Routine FirstTutorialController::Initialize() {
    SetUpNameInput();
    EmblemItems = ItemsForNewPlayers(ItemDatabase::ItemType::Emblem);
    UniformItems = ItemsForNewPlayers(ItemDatabase::ItemType::Uniform);
    if (EmblemItems.empty()) Debug::LogError("m_item_master item_pram_2 emblem tutorial flag none");
    if (UniformItems.empty()) Debug::LogError("m_item_master item_pram_2 uniform tutorial flag none");

    // Load the models while the lists are being filled.
    std::vector<UniformMaster> kits;
    // The kits keep the order of UniformItems, so a row's index can later be passed to
    // SelectUniformChange as it is.
    for (const ItemMaster& item : UniformItems) kits.push_back(UniformDatabase::Get(item.ItemParam1));
    const engine::RoutineHandle modelSetup = ModelController->StartRoutine(ModelController->Setup(kits));

    const ItemImages emblemImages{.pathFormat = AssetBundlePath, .errorMessage = "エンブレム読み込み失敗"};
    const engine::Action<int> onEmblemTouched(this, &FirstTutorialController::OnEmblemListButton);
    co_await FillList(EmblemListScrollRect, EmblemListButtonPrefab, EmblemItems, emblemImages,
                      onEmblemTouched);
    const ItemImages kitImages{.pathFormat = UniformAssetBundlePath,
                               .errorMessage = "ユニフォーム読み込み失敗"};
    const engine::Action<int> onKitTouched(this, &FirstTutorialController::OnUniformListButton);
    co_await FillList(UniformListScrollRect, UniformListButtonPrefab, UniformItems, kitImages, onKitTouched);
    // The preselection below already switches the model's uniform, so the models must be set up by
    // then.
    co_await modelSetup;

    // Preselecting stores an item ID even if the player never touches the list. An empty list is
    // skipped because SelectRow needs an existing row.
    if (!EmblemItems.empty()) OnEmblemListButton(FirstSelectable(EmblemListScrollRect));
    if (!UniformItems.empty()) OnUniformListButton(FirstSelectable(UniformListScrollRect));
}

void FirstTutorialController::SetUpNameInput() {
    NameInputField->Limit = ConfigDatabase::GetConfigKeyInt("USER_NAME_LENGTH_MAX");
    NameHint->SetText(TextOf("NAMEINPUT_PLACEHOLDER", NameInputField->Limit));
    // If the tutorial was interrupted and starts again, restore the name that the player has already entered.
    NameInputField->SetValue(TutorialManager::Instance()->InputName);
    // Passes the restored name on to the club name texts, and writes the field's own value back to
    // TutorialManager.
    OnNameInputEndEdit(NameInputField->GetValue());
}

FirstTutorialController::Items FirstTutorialController::ItemsForNewPlayers(ItemDatabase::ItemType type) {
    Items items = ItemDatabase::GetAll();
    // An item stays only if both its type and its tutorial flag match. The remaining items keep
    // their order, which becomes the order of the rows.
    std::erase_if(items, [type](const ItemMaster& item) {
        return item.ItemType != static_cast<int>(type) || item.ItemParam2 != ItemMasterTutorialFlag;
    });
    return items;
}

// Adds a button for each item to the list. The player can't select items whose image can't be loaded.
engine::Routine FirstTutorialController::FillList(engine::Ptr<engine::ScrollView> list, ObjectPtr rowPrefab,
                                                  Items items, ItemImages images,
                                                  engine::Action<int> onTouched) {
    for (int i = 0; i < static_cast<int>(items.size()); ++i) {
        const std::string icon(items[i].IconName);
        // The row is created before its image is loaded and stays in the list if loading fails.
        // Otherwise the rows after a failed one would move up and no longer match the indices of
        // their items.
        auto row = engine::Instantiate(rowPrefab, list->Content)->Get<TutorialListButtonController>();
        row->Object()->name = Format("{0}{1}", rowPrefab->name, i);

        const auto sprite = co_await AssetBundleManager::Instance()->LoadAsset<engine::SpriteRef>(
            AssetBundleLoadType::COMMON, Format(images.pathFormat, icon), Object());
        if (sprite)
            row->Setup(sprite, [i, onTouched] { onTouched(i); });
        else
            Debug::LogError(images.errorMessage, icon);
    }
}

void FirstTutorialController::PageUpdae(int page) {
    // Hiding the old page first matters when page equals CurrentPage: in the reverse order the
    // page would end up hidden.
    PageViewObjects[CurrentPage]->SetActive(false);
    PageViewObjects[page]->SetActive(true);
    CurrentPage = page;
}

int FirstTutorialController::FirstSelectable(const engine::Ptr<engine::ScrollView>& list) {
    const auto& rows = list->Content->Children();
    const auto found = std::ranges::find_if(rows, [](const ObjectPtr& row) {
        return row->Get<TutorialListButtonController>()->Sprite() != nullptr;
    });
    // If rows 0 and 1 have no image but row 2 does, the result is 2. If no row has one, the result
    // is 0, and the selection then goes to a row without a sprite.
    return found == rows.end() ? 0 : static_cast<int>(found - rows.begin());
}

engine::SpriteRef FirstTutorialController::SelectRow(const engine::Ptr<engine::ScrollView>& list, int index,
                                                     const ObjectPtr& marker) {
    const ObjectPtr& row = list->Content->Children()[index];
    // Each list has a single marker that moves from row to row, so selecting a row also unmarks
    // the previous one. The index isn't checked and must belong to an existing row.
    marker->SetParent(row);
    marker->SetActive(true);
    return row->Get<TutorialListButtonController>()->Sprite();
}

void FirstTutorialController::OnEmblemListButton(int index) {
    const auto sprite = SelectRow(EmblemListScrollRect, index, SelectEmblemObject);
    for (const auto& image : DecisionEmblemImages) image->SetSprite(sprite);
    TutorialManager::Instance()->SelectEmblemItemID = EmblemItems[index].Id;
}

void FirstTutorialController::OnUniformListButton(int index) {
    const auto sprite = SelectRow(UniformListScrollRect, index, SelectUniformObject);
    for (const auto& image : DecisionUniformImages) image->SetSprite(sprite);
    TutorialManager::Instance()->SelectUniformItemID = UniformItems[index].Id;
    // Shows the chosen kit on the model, using the index from the list that Initialize passed to
    // Setup.
    ModelController->SelectUniformChange(index);
}

void FirstTutorialController::OnNameInputEndEdit(std::string inputName) {
    // The texts are set before the name is moved into TutorialManager, because inputName can't be
    // relied on after the move.
    for (const auto& text : DecisionClubNames) text->SetText(inputName);
    TutorialManager::Instance()->InputName = std::move(inputName);
}

// Checks the name before the player leaves the page where it is entered, and registers the club after the
// confirmation page. Returns true if the player may continue to the given page.
engine::Task<bool> FirstTutorialController::NextPageErrorCheck(int page) {
    switch (static_cast<PageType>(page)) {
        case PageType::NameErrorCheck: {
            // Reads the name that OnNameInputEndEdit stored, not the input field itself. Only an
            // empty name is rejected, and the message is awaited before the result is returned.
            const bool hasName = !TutorialManager::Instance()->InputName.empty();
            if (!hasName) co_await CommonDialog::ShowMessage(TextOf("NAMEINPUT_STRING_NOT_ENOUGH"));
            co_return hasName;
        }
        case PageType::NameApiCall:
            // The result of the registration decides whether the player may continue.
            co_return co_await GameManager::Instance()->NewUserCreate();
        default:
            co_return true;
    }
}

REGISTER_COMPONENT(TutorialListButtonController)
REGISTER_COMPONENT(FirstTutorialController)

}  // namespace game
