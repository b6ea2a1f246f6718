#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/tutorial/TutorialModelController.h"

namespace game {

// An emblem or a kit to choose.
class TutorialListButtonController : public engine::Component {
public:
    void Setup(engine::SpriteRef sprite, engine::Action<> action);
    const engine::SpriteRef& Sprite() const { return Picture->GetSprite(); }
    void OnTouch() { action(); }

private:
    engine::Ptr<engine::Image> Picture;
    engine::Action<> action;

    BOOST_DESCRIBE_CLASS(TutorialListButtonController, (engine::Component), (OnTouch), (), (Picture, action))
};

// What a new player chooses for his club: emblem, kit and name. On leaving the page that asks whether all is
// right the club is founded. The choices lie with the tutorial manager until then.
class FirstTutorialController : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    enum class PageType { FootballerView = 3, NameErrorCheck = 6, NameApiCall = 7 };

    static constexpr const char* PrefabPath = "UI/Tutorial/Prefab/FirstTutorialPrefab";
    static constexpr const char *AssetBundlePath = "{0}.png", *UniformAssetBundlePath = "{0}_m.png";
    static constexpr int ItemMasterTutorialFlag = 1;  // an item that a new player may choose

    engine::Routine Initialize();  // lists and figures
    void PageUpdae(int page);
    bool IsBackButtonPage(int page) const { return IsBackButtonPageFlags[page] == 1; }
    bool IsFootballerViewPage(int page) const { return page == static_cast<int>(PageType::FootballerView); }
    engine::Answer<bool> NextPageErrorCheck(int page);  // whether that page may be entered

    void OnEmblemListButton(int index);
    void OnUniformListButton(int index);
    void OnNameInputEndEdit(std::string inputName);

private:
    using Items = std::vector<ItemMaster>;
    static Items ItemsToChoose(ItemDatabase::ItemType type);
    struct ListKind {
        const char *pathFormat, *problem;
    };
    engine::Routine FillList(engine::Ptr<engine::ScrollView> list, ObjectPtr rowPrefab, Items items,
                             ListKind kind, engine::Action<int> onTouched);
    static int FirstSeen(const engine::Ptr<engine::ScrollView>& list);  // 0 also when there is no picture
    static engine::SpriteRef Choose(const engine::Ptr<engine::ScrollView>& list, int index,
                                    const ObjectPtr& mark);

    std::vector<ObjectPtr> PageViewObjects;  // one a page
    std::vector<int> IsBackButtonPageFlags;  // 1, or its way back is a refusal
    engine::Ptr<engine::TextInput> NameInputField;
    engine::Ptr<engine::Text> NameHint;
    ObjectPtr SelectEmblemObject, SelectUniformObject;  // marks of what is chosen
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
