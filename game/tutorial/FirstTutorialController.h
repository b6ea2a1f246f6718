#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/tutorial/TutorialModelController.h"

namespace game {

// A button that selects an emblem or a kit for the new club.
class TutorialListButtonController : public engine::Component {
public:
    void Setup(engine::SpriteRef sprite, engine::Action<> action);
    const engine::SpriteRef& Sprite() const { return Icon->GetSprite(); }
    void OnTouch() { action(); }

private:
    engine::Ptr<engine::Image> Icon;
    engine::Action<> action;

    BOOST_DESCRIBE_CLASS(TutorialListButtonController, (engine::Component), (OnTouch), (), (Icon, action))
};

// The pages where a new player selects the emblem, kit and name of their club. TutorialManager stores the
// selection. The club is registered when the player leaves the confirmation page.
class FirstTutorialController : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    // Pages with special behaviour: the first displays the kit on two footballers, the second follows the
    // page with the name, and the third follows the confirmation page.
    enum class PageType { FootballerView = 3, NameErrorCheck = 6, NameApiCall = 7 };

    static constexpr const char* PrefabPath = "UI/Tutorial/Prefab/FirstTutorialPrefab";
    static constexpr const char *AssetBundlePath = "{0}.png", *UniformAssetBundlePath = "{0}_m.png";
    // Value of ItemParam2 that marks the items available to new players.
    static constexpr int ItemMasterTutorialFlag = 1;

    engine::Routine Initialize();  // lists the emblems and kits, and loads footballers who wear the kits
    void PageUpdae(int page);      // displays a page
    bool IsBackButtonPage(int page) const { return IsBackButtonPageFlags[page] == 1; }
    bool IsFootballerViewPage(int page) const { return page == static_cast<int>(PageType::FootballerView); }

    // Returns true if the player may continue to this page. Otherwise, shows a dialog with the reason. Also
    // registers the club when the player leaves the confirmation page.
    engine::Task<bool> NextPageErrorCheck(int page);

    void OnEmblemListButton(int index);
    void OnUniformListButton(int index);
    void OnNameInputEndEdit(std::string inputName);

private:
    using Items = std::vector<ItemMaster>;

    void SetUpNameInput();
    static Items ItemsForNewPlayers(ItemDatabase::ItemType type);
    struct ItemImages {
        const char* pathFormat;    // path of an item's image; {0} stands for the item's icon name
        const char* errorMessage;  // logged if an image can't be loaded
    };
    engine::Routine FillList(engine::Ptr<engine::ScrollView> list, ObjectPtr rowPrefab, Items items,
                             ItemImages images, engine::Action<int> onTouched);
    // Returns the index of the first emblem or kit in the list whose image could be loaded, or 0 if there is
    // none.
    static int FirstSelectable(const engine::Ptr<engine::ScrollView>& list);
    // Moves the marker to the selected row of a list, and returns the image of this row.
    static engine::SpriteRef SelectRow(const engine::Ptr<engine::ScrollView>& list, int index,
                                       const ObjectPtr& marker);

    std::vector<ObjectPtr> PageViewObjects;  // the pages; only the current one is active
    std::vector<int> IsBackButtonPageFlags;  // 1 for pages with a back button instead of a cancel button
    engine::Ptr<engine::TextInput> NameInputField;
    engine::Ptr<engine::Text> NameHint;
    ObjectPtr SelectEmblemObject, SelectUniformObject;  // markers on the selected emblem and kit
    // These display the selection on the following pages.
    std::vector<engine::Ptr<engine::Image>> DecisionEmblemImages, DecisionUniformImages;
    std::vector<engine::Ptr<engine::Text>> DecisionClubNames;
    engine::Ptr<TutorialModelController> ModelController;
    engine::Ptr<engine::ScrollView> EmblemListScrollRect, UniformListScrollRect;
    ObjectPtr EmblemListButtonPrefab, UniformListButtonPrefab;

    int CurrentPage = 0;
    Items EmblemItems, UniformItems;

    BOOST_DESCRIBE_CLASS(FirstTutorialController, (engine::Component), (OnNameInputEndEdit), (),
                         (PageViewObjects, IsBackButtonPageFlags, NameInputField, NameHint,
                          SelectEmblemObject, SelectUniformObject, DecisionEmblemImages,
                          DecisionUniformImages, DecisionClubNames, ModelController, EmblemListScrollRect,
                          UniformListScrollRect, EmblemListButtonPrefab, UniformListButtonPrefab))
};

}  // namespace game
