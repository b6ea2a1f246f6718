/*
 * Tests the components that lay out UI objects: rows, columns, grids, size fitters and aspect
 * fitters. Each test reads a small object tree from JSON, puts it below a shared root, changes
 * sizes or settings, and compares rectangles written as text. Changing a size only marks the
 * layout as pending. Reading a rectangle runs it, so no test has to start a layout itself. After
 * each test, the fixture checks that all counted objects are gone.
 */
#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/core/Prefab.h"
#include "engine/core/World.h"
#include "engine/ui/GridLayout.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LinearLayout.h"
#include "engine/ui/SizeFitter.h"

using namespace engine;

namespace {

// The tests build objects below a root rectangle of 1000 x 500 pixels.
class LayoutTest : public testing::Test {
protected:
    void TearDown() override {
        // The fixture's own reference has to go first. Otherwise the root would still be in memory
        // after the world is cleared and would count as a leak.
        root = nullptr;
        World::Clear();
        EXPECT_EQ(RefCounted::CountInMemory(), initialCount) << "objects or components leaked";
    }

    // Only the first object of the prefab is created, so the content needs a single outermost
    // object. Its children come with it.
    void Make(const char* content) {
        root = SceneObject::NewRect("root", nullptr);
        root->transform.SetSizeDelta({1000, 500});
        Instantiate(Prefab::Read(content, "test")[0], root);
    }

    // Returns an object's rectangle as "x y width height", relative to the upper left corner of its parent.
    std::string BoxOf(const char* name) {
        // Positions count upwards from the parent's pivot. Subtracting the parent's lower left
        // corner makes them independent of both pivots, and the top distance is what remains of
        // the parent's height above the object. Scale is not included.
        const Transform& object = root->Find(name)->transform;
        const Transform& parent = root->Find(name)->Parent()->transform;
        const glm::vec2 lowerLeft = glm::vec2(object.LocalPosition()) + object.RectMin() - parent.RectMin();
        const float top = parent.Size().y - lowerLeft.y - object.Size().y;
        // Halves are rounded away from zero, so 37.5 becomes "38". Position and size are rounded
        // separately.
        auto text = [](float number) { return std::to_string(std::lround(number)); };
        return text(lowerLeft.x) + " " + text(top) + " " + text(object.Size().x) + " " +
               text(object.Size().y);
    }
    std::string BoxesOf(const char* first, const char* second) { return BoxOf(first) + "; " + BoxOf(second); }

    // Taken when the fixture is constructed, before the test creates objects, so that objects
    // which already existed don't count as leaks.
    int initialCount = RefCounted::CountInMemory();
    Ptr<SceneObject> root;
};

// The padding is left, top, right, bottom. "hidden" is inactive and "free" is ignored by the row,
// so neither takes up space or spacing. The different pivot of "b" must not influence its place.
TEST_F(LayoutTest, ARowKeepsOrSetsTheSizesOfItsChildren) {
    Make(R"({
        "name": "row", "at": ["center", 0, 0, 400, 100],
        "RowLayout": { "Spacing": 10, "Padding": [5, 6, 7, 8] },
        "children": [
            { "name": "a", "at": ["center", 0, 0, 50, 20],
              "LayoutElement": { "MinWidth": 40, "PreferredWidth": 100, "PreferredHeight": 30 } },
            { "name": "hidden", "at": ["center", 0, 0, 50, 20], "active": false },
            { "name": "free", "at": ["center", 0, 0, 50, 20], "LayoutElement": { "Ignored": true } },
            { "name": "b", "at": ["center", 0, 0, 60, 40], "pivot": [0, 1],
              "LayoutElement": { "FlexibleWidth": 1 } }
        ] })");
    auto row = root->Find("row")->Get<RowLayout>();

    // The children keep their sizes.
    EXPECT_EQ(BoxesOf("a", "b"), "5 6 50 20; 65 6 60 40");
    // An ignored child stays where its own anchors put it, in the middle of the row: (400 - 50) /
    // 2 = 175 and (100 - 20) / 2 = 40.
    EXPECT_EQ(BoxOf("free"), "175 40 50 20");
    // "b" ends at the padding, 400 - 7 - 60 = 333 and 100 - 8 - 40 = 52. "a" is one spacing
    // further left, 333 - 10 - 50 = 273.
    row->SetAlign(Alignment::BottomRight);
    EXPECT_EQ(BoxesOf("a", "b"), "273 72 50 20; 333 52 60 40");

    // The row sets their sizes. After padding and spacing, 378 x 86 pixels are left for them.
    row->SetAlign(Alignment::TopLeft);
    // "a" gets its preferred 100 x 30. "b" prefers nothing, but its flexible width takes the
    // remaining 378 - 100 = 278 pixels. Its height becomes 0.
    row->SetSizesChildren(true, true);
    EXPECT_EQ(BoxesOf("a", "b"), "5 6 100 30; 115 6 278 0");
    // Expanding makes every child flexible, so the 278 spare pixels are split evenly: 100 + 139 =
    // 239 for "a" and 139 for "b". Both get the full height of 86.
    row->SetExpandsChildren(true, true);
    EXPECT_EQ(BoxesOf("a", "b"), "5 6 239 86; 254 6 139 86");

    // 82 - 12 - 10 leaves 60 pixels. "a" shrinks below its preferred width, but not below its
    // minimum of 40, and nothing remains for "b".
    root->Find("row")->transform.SetSize({82, 100});  // 40 pixels too narrow for the preferred width of "a"
    EXPECT_EQ(BoxesOf("a", "b"), "5 6 60 86; 75 6 0 86");

    // A third child costs another spacing: 400 - 12 - 20 = 368. Without the 100 pixels for "a",
    // 268 are shared by three children, 89.3 each.
    root->Find("hidden")->SetActive(true);
    root->Find("hidden")->SetSiblingIndex(0);
    root->Find("row")->transform.SetSize({400, 100});
    EXPECT_EQ(BoxOf("hidden"), "5 6 89 86");
    root->Find("hidden")->SetActive(false);
    EXPECT_EQ(BoxesOf("a", "b"), "5 6 239 86; 254 6 139 86");
}

// Sizes travel upwards and places travel downwards: the cell determines the height of the row, the
// row that of the list, and the list then sets the width of the row. The pivot at the top edge
// lets the list grow downwards.
TEST_F(LayoutTest, ParentsFitTheirChildrenAndPlaceThem) {
    Make(R"({
        "name": "list", "at": ["wide-top", 0, 0, 0, 0], "pivot": [0.5, 1],
        "ColumnLayout": { "SizesWidth": true, "SizesHeight": true, "ExpandsWidth": true },
        "SizeFitter": { "Height": "Preferred" },
        "children": [
            { "name": "head", "at": "center", "LayoutElement": { "PreferredHeight": 50 } },
            { "name": "row", "at": "center", "RowLayout": { "SizesWidth": true, "SizesHeight": true },
              "children": [
                  { "name": "cell", "at": "center",
                    "LayoutElement": { "PreferredWidth": 30, "PreferredHeight": 70 } } ] }
        ] })");
    EXPECT_EQ(BoxOf("list"), "0 0 1000 120");
    EXPECT_EQ(BoxOf("row"), "0 50 1000 70");

    // A change two levels below the list must still reach it: 50 + 90 = 140.
    root->Find("cell")->Get<LayoutElement>()->SetPreferredSize({40, 90});
    EXPECT_EQ(BoxOf("list"), "0 0 1000 140");
    EXPECT_EQ(BoxOf("cell"), "0 0 40 90");

    // The copy adds another 50 pixels, 140 + 50 = 190.
    Instantiate(root->Find("head"), root->Find("list"));
    EXPECT_EQ(BoxOf("list"), "0 0 1000 190");

    // The list is as wide as the root, so a narrower root must also reach the row inside the list.
    root->transform.SetSizeDelta({600, 500});
    EXPECT_EQ(BoxOf("row"), "0 50 600 90");
}

// The row must already use the new sizes of its children in the first layout pass, because there is no second
// pass.
TEST_F(LayoutTest, ARowUsesTheFittedSizesOfItsChildren) {
    Make(R"({
        "name": "row", "at": ["center", 0, 0, 400, 100], "RowLayout": { "Align": "Right" },
        "children": [
            { "name": "label", "at": ["center", 0, 0, 10, 20],
              "SizeFitter": { "Width": "Preferred", "Height": "Preferred" },
              "LayoutElement": { "PreferredWidth": 100, "PreferredHeight": 60 } },
            { "name": "sign", "at": ["center", 0, 0, 30, 20] }
        ] })");
    // "label" starts at 400 - 30 - 100 = 270. With its old width of 10 it would start at 360.
    EXPECT_EQ(BoxesOf("label", "sign"), "270 20 100 60; 370 40 30 20");
}

TEST_F(LayoutTest, AGridWrapsItsRows) {
    Make(R"({
        "name": "grid", "at": ["center", 0, 0, 250, 10],
        "GridLayout": { "CellSize": [80, 40], "Spacing": [5, 10] }, "SizeFitter": { "Height": "Preferred" },
        "children": [ { "name": "a", "at": "center" }, { "name": "b", "at": "center" },
                      { "name": "c", "at": "center" }, { "name": "d", "at": "center" } ] })");
    // Three cells fill the width exactly, 3 * 80 + 2 * 5 = 250, so a fourth one has to wrap.
    EXPECT_EQ(BoxOf("c"), "170 0 80 40");
    EXPECT_EQ(BoxOf("d"), "0 50 80 40");
    EXPECT_EQ(root->Find("grid")->transform.Size().y, 40 + 10 + 40);

    // With two columns, the second row contains "c" and "d".
    auto grid = root->Find("grid")->Get<GridLayout>();
    // Two columns are 165 pixels wide. Centered, they start at 42.5, and "d" is at 42.5 + 85 =
    // 127.5, rounded to 128.
    grid->SetColumns(2);
    grid->SetAlign(Alignment::Top);
    EXPECT_EQ(BoxOf("d"), "128 50 80 40");
}

TEST_F(LayoutTest, AspectFittersFollowASideOrTheParent) {
    Make(R"({
        "name": "frame", "at": ["center", 0, 0, 400, 100],
        "children": [
            { "name": "high", "at": ["center", 0, 0, 50, 50],
              "AspectFitter": { "Fit": "HeightFollows", "Aspect": 2 } },
            { "name": "in", "at": "stretch", "AspectFitter": { "Fit": "InsideParent", "Aspect": 2 } },
            { "name": "round", "at": "stretch", "AspectFitter": { "Fit": "AroundParent", "Aspect": 2 } }
        ] })");
    // The width of 50 stays and the height becomes 50 / 2 = 25. The top is at 37.5, which is
    // rounded to 38.
    EXPECT_EQ(BoxOf("high"), "175 38 50 25");
    EXPECT_EQ(BoxOf("in"), "100 0 200 100");
    // Covering 400 x 100 at this aspect takes 400 x 200, so 50 pixels stick out above and below.
    EXPECT_EQ(BoxOf("round"), "0 -50 400 200");

    root->Find("frame")->transform.SetSize({100, 100});
    EXPECT_EQ(BoxOf("in"), "0 25 100 50");
}

// Resizing an element triggers a new layout; moving or scaling it doesn't.
TEST_F(LayoutTest, OnlySizeChangesTriggerALayout) {
    Make(R"({ "name": "list", "at": ["center", 0, 0, 400, 100], "ColumnLayout": {},
              "children": [ { "name": "a", "at": "center" } ] })");
    BoxOf("a");  // triggers the pending layout
    EXPECT_FALSE(Transform::isLayoutPending);

    // The flag must be clear before these changes; otherwise the checks below would say nothing
    // about them.
    root->Find("list")->transform.SetAnchoredPosition({0, 30});
    root->Find("a")->transform.SetLocalScale(2);
    EXPECT_FALSE(Transform::isLayoutPending);

    root->Find("a")->transform.SetSizeDelta({10, 10});
    EXPECT_TRUE(Transform::isLayoutPending);
}

TEST_F(LayoutTest, LayoutsIgnoreThePreviousPositionsOfTheirChildren) {
    Make(R"({ "name": "row", "at": ["center", 0, 0, 400, 100], "RowLayout": {} })");
    for (const char* name : {"a", "b"}) {
        auto child = SceneObject::NewRect(name, nullptr);
        child->transform.SetPosition({500, 600, 0});
        // Keeping the world placement gives the child a local position far outside the row, which
        // the layout has to replace completely.
        child->SetParent(root->Find("row"), Keep::WorldPlacement);
    }

    EXPECT_EQ(BoxesOf("a", "b"), "0 0 100 100; 100 0 100 100");
}

}  // namespace
