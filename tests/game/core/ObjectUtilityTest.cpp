/*
 * Checks the helpers that copy scene objects, search their children and switch components. Each
 * test builds a small tree below a fresh root, and the fixture clears the world afterwards so that
 * no objects reach the next test.
 */
#include "game/core/ObjectUtility.h"

#include <gtest/gtest.h>

#include "engine/core/Register.h"

using namespace engine;
using namespace game;

namespace {

struct Lamp : Component {
    BOOST_DESCRIBE_CLASS(Lamp, (Component), (), (), ())
};
REGISTER_COMPONENT(Lamp)

class ObjectUtilityTest : public testing::Test {
protected:
    ~ObjectUtilityTest() { World::Clear(); }
    Ptr<SceneObject> root = SceneObject::New("root");
};

TEST_F(ObjectUtilityTest, CopiesKeepTheirPositionAndGetTheParentsLayer) {
    root->layer = 7;
    root->transform.SetLocalPosition({1, 1, 1});

    auto source = SceneObject::New("source");
    source->transform.SetLocalPosition({2, 0, 0});
    SceneObject::New("below", source);

    auto copy = Utility::Instantiate(root, source);
    // The local position is kept, not the one in the world: with the parent at (1, 1, 1), keeping
    // the world position would give (1, -1, -1) here.
    EXPECT_EQ(copy->transform.LocalPosition(), glm::vec3(2, 0, 0));
    // The parent's layer reaches the children of the copy too.
    EXPECT_EQ(copy->Children()[0]->layer, 7);

    // With false as the third argument the copy keeps the layer of its source.
    EXPECT_EQ(Utility::Instantiate(root, source, false)->layer, 0);
    EXPECT_FALSE(Utility::Instantiate(nullptr, source)->Parent());
    EXPECT_FALSE(Utility::Instantiate(root, nullptr));
}

TEST_F(ObjectUtilityTest, SearchIsLimitedToTheGivenDepth) {
    auto child = SceneObject::New("child", root);
    auto grandchild = SceneObject::New("grandchild", child);
    // The searches below must also find inactive objects and look beneath them.
    child->SetActive(false);

    // Depth 0 looks at no children, 1 only at direct children, and -1 has no limit.
    EXPECT_FALSE(Utility::SearchSceneObjectInChildren(root, "child", 0));
    EXPECT_EQ(Utility::SearchSceneObjectInChildren(root, "child", 1), child);
    EXPECT_FALSE(Utility::SearchSceneObjectInChildren(root, "grandchild", 1));
    EXPECT_EQ(Utility::SearchSceneObjectInChildren(root, "grandchild", -1), grandchild);
}

TEST_F(ObjectUtilityTest, SetEnablesEnablesOnlyOneComponent) {
    // The null entry checks that gaps in the list are skipped but still count as an index.
    const std::vector<Ptr<Lamp>> lamps = {root->AddComponent<Lamp>(), nullptr, root->AddComponent<Lamp>()};
    const auto enabledStates = [&] { return std::pair(lamps[0]->IsEnabled(), lamps[2]->IsEnabled()); };

    Utility::SetEnables(lamps, 2);
    EXPECT_EQ(enabledStates(), std::pair(false, true));

    for (int index : {-1, 1, 3}) {  // none of them is the index of a component
        Utility::SetEnables(lamps, index);
        EXPECT_EQ(enabledStates(), std::pair(false, false)) << index;
    }
}

}  // namespace
