/*
 * Replaces placeholder objects, which carry a SimpleCaller or OtherCaller component, by the
 * prefabs they name, and examines the result. Each test puts small JSON prefabs into the files map
 * and instantiates a screen whose children are the placeholders. The screen's CallerScreen
 * component receives the callbacks that the JSON binds by object and method name, and appends them
 * to one string. The replacement is complete when Make returns; no test here runs a frame.
 */
#include "engine/core/Register.h"
#include "game/ui/widgets/OtherCaller.h"
#include "tests/game/ui/TouchFixture.h"

namespace {

struct CallerScreen : engine::Component {
    std::string createdObjects;  // the name of each placeholder and of the object that replaced it
    // The instance is null if the prefab could not be loaded. Entries end with a space, so
    // expected strings such as "Caller=Caller " do too.
    void OnCreatedPrefab(std::string name, engine::Ptr<engine::SceneObject> instance) {
        createdObjects += name + (instance ? "=" + instance->name + " " : " nothing ");
    }
    // The method is listed here because the JSON refers to it by its name.
    BOOST_DESCRIBE_CLASS(CallerScreen, (engine::Component), (OnCreatedPrefab), (), ())
};
REGISTER_COMPONENT(CallerScreen)

class PrefabCallerTest : public TouchFixture {
protected:
    // Creates a screen with these children.
    ObjectPtr Make(const std::string& children) {
        // The children must be JSON objects separated by commas. The name "Screen" is also the
        // target of the callbacks in the tests.
        files["Screen"] =
            R"({ "name": "Screen", "at": "center", "CallerScreen": {}, "children": [)" + children + "] }";
        return engine::Instantiate("Screen");
    }
    static std::string CreatedObjects(const ObjectPtr& screen) {
        return screen->Get<CallerScreen>()->createdObjects;
    }
};

TEST_F(PrefabCallerTest, TheCreatedObjectReplacesThePlaceholder) {
    // "Last" follows the container, so a child that was merely appended to the root would not be
    // found under "Inside".
    files["Piece"] =
        R"({ "name": "Piece", "at": ["center", 0, 0, 30, 30], "PrefabCallerHelper": { "ChildrenContainer": "Inside" },
                          "children": [ { "name": "Inside" }, { "name": "Last" } ] })";
    ObjectPtr screen = Make(R"({ "name": "Before" },
        { "name": "Caller", "at": ["top-left", 5, -6, 70, 80], "children": [{ "name": "Child" }],
          "SimpleCaller": { "PrefabPath": "Piece", "OnCreatedPrefab": ["Screen", "OnCreatedPrefab"] } },
        { "name": "After" })");
    // By default the new object takes over the placeholder's name; otherwise the entry would be
    // "Caller=Piece ".
    EXPECT_EQ(CreatedObjects(screen), "Caller=Caller ");
    ASSERT_EQ(screen->Children().size(), 3u);

    const ObjectPtr& instance = screen->Children()[1];
    EXPECT_TRUE(instance->Find("Inside/Child"));
    // The placeholder's anchor, position and size win over the prefab's own centred 30 x 30
    // rectangle.
    EXPECT_EQ(instance->transform.AnchorMin(), glm::vec2(0, 1));
    EXPECT_EQ(instance->transform.AnchoredPosition(), glm::vec2(5, -6));
    EXPECT_EQ(instance->transform.Size(), glm::vec2(70, 80));
}

// A placeholder can load a prefab that is itself a placeholder. The screen must receive the object that
// replaces the second placeholder.
TEST_F(PrefabCallerTest, APlaceholderCanCreateAnotherPlaceholder) {
    files["Inner"] = R"({ "name": "Inner", "CallerScreen": {} })";
    // Outer keeps the default renaming, so the object made from Inner is called Outer. The first
    // placeholder turns renaming off, which leaves that name in place.
    files["Outer"] = R"({ "name": "Outer", "SimpleCaller": { "PrefabPath": "Inner" } })";
    ObjectPtr screen = Make(
        R"({ "name": "Caller", "SimpleCaller": { "PrefabPath": "Outer", "MigrateName": false, "OnCreatedPrefab": ["Screen", "OnCreatedPrefab"] } })");
    EXPECT_EQ(CreatedObjects(screen), "Caller=Outer ");
    ASSERT_EQ(screen->Children().size(), 1u);
    // Inner carries this component merely as a mark by which the final object can be recognized.
    EXPECT_TRUE(screen->Children()[0]->Get<CallerScreen>());
}

TEST_F(PrefabCallerTest, APlaceholderWithoutAPrefabStays) {
    // The capture must exist before Make, which already tries to load the prefab.
    game::DebugLogCapture log;
    ObjectPtr screen = Make(
        R"({ "name": "Caller", "SimpleCaller": { "PrefabPath": "Nowhere", "OnCreatedPrefab": ["Screen", "OnCreatedPrefab"] } },
           { "name": "Off", "active": false, "SimpleCaller": { "PrefabPath": "Nowhere", "OnCreatedPrefab": ["Screen", "OnCreatedPrefab"] } })");
    // A failed load still calls back, with null. The inactive placeholder neither calls back nor
    // logs.
    EXPECT_EQ(CreatedObjects(screen), "Caller nothing ");
    EXPECT_EQ(log.Text(), "not found prefab=[Nowhere]\n");
    EXPECT_EQ(screen->Children().size(), 2u);
}

TEST_F(PrefabCallerTest, SharedWidgetsHaveStandardPositions) {
    for (const char* path : {"PagerSet", "RowListSet"})
        files[std::string("UI/Other/Prefabs/") + path] = R"({ "at": ["center", 0, 0, 10, 10] })";
    ObjectPtr screen =
        Make(R"({ "name": "Free", "at": ["center", 1, 2, 3, 4], "OtherCaller": { "Prefab": "PagerSet" } },
        { "name": "Pager", "at": "center", "OtherCaller": { "Prefab": "PagerSet", "Setting": "Standard" } },
        { "name": "List", "at": "center", "OtherCaller": { "Prefab": "RowListSet", "Setting": "Standard" } })");
    auto& free = screen->Find("Free")->transform;
    // Without a setting, the position comes from the placeholder but the size from the prefab: 10
    // x 10, not 3 x 4.
    EXPECT_EQ(free.AnchoredPosition(), glm::vec2(1, 2));
    EXPECT_EQ(free.SizeDelta(), glm::vec2(10, 10));

    auto& pager = screen->Find("Pager")->transform;
    // The standard setting moves the pager and keeps the prefab's size, whereas it replaces the
    // size of the list.
    EXPECT_EQ(pager.AnchoredPosition(), glm::vec2(11, 12));
    EXPECT_EQ(pager.SizeDelta(), glm::vec2(10, 10));
    EXPECT_EQ(screen->Find("List")->transform.SizeDelta(), glm::vec2(-55, -158));
}

}  // namespace
