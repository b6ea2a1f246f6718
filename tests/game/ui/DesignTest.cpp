/*
 * Checks the setter components that turn named design values, such as colours, lengths and sorting
 * orders, into properties of cameras, canvases, texts and rectangles. Most tests pass a JSON node
 * to Make, which builds an object from it, and then compare the properties of its components with
 * expected numbers. Some tests change a field or another object afterwards, and then call Setup or
 * run a frame to have the change applied. The screen size is global, so tests that change it set
 * it back to 1334 x 750.
 */
#include "engine/core/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Shadow.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "game/ui/design/CameraSetter.h"
#include "game/ui/design/CanvasSetter.h"
#include "game/ui/design/ConstantSetter.h"
#include "game/ui/design/GradientColor2.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/design/VariableSetter.h"
#include "tests/game/ui/TouchFixture.h"

namespace {

using namespace game;

class DesignTest : public TouchFixture {
protected:
    // Stores the JSON text under the name "Node" and instantiates that prefab. Setters have
    // already done their work when an object is returned, unless a test runs a frame first.
    ObjectPtr Make(const std::string& node) {
        // Every call reuses the name "Node", so a cached prefab from an earlier call would hide
        // the new JSON.
        engine::Prefab::ClearCache();
        files["Node"] = node;
        return engine::Instantiate("Node");
    }
};

TEST_F(DesignTest, EveryColorTypeHasAColour) {
    DebugLogCapture log;
    EXPECT_EQ(ColorTypeExtensions::GetColor(ColorType::ScreenMask), engine::Color(0, 0, 0, 127 / 255.0f));
    EXPECT_EQ(ColorTypeExtensions::GetColorTag("abc", ColorType::Common_Title),
              "<color=#F9BC30FF>abc</color>");
    // The log must still be empty here, because the checks after the loop look for messages that
    // only the loop may cause.
    EXPECT_EQ(log.Text(), "");

    // The returned colours don't matter here. A member without a colour is noticed by the message
    // that GetColor logs.
    for (const auto& member : EnumMembers<ColorType>())
        ColorTypeExtensions::GetColor(static_cast<ColorType>(member.value));
    // Non has no colour of its own, so the result is the fallback, opaque black.
    EXPECT_EQ(ColorTypeExtensions::GetColor(ColorType::Non), engine::Color(0, 0, 0, 1));
    EXPECT_TRUE(log.Contains("GetColor fail colorType=Non(0)"));
    // The message contains the name of the member, so this prefix would appear if a member
    // starting with "Common" had no colour.
    EXPECT_FALSE(log.Contains("colorType=Common"));
}

TEST_F(DesignTest, TheEffectOfTheRatioDependsOnTheConstant) {
    using Constant = ConstantSetter::ConstantType;
    // A value without a matching constant must give 0 instead of failing.
    constexpr auto unknownConstant = static_cast<Constant>(7);
    // For example, a ratio of 0.5 turns the reference width 1334 into 667. For a sorting order,
    // the fraction is dropped: 1000 + 5.9 gives 1005, not 1006.
    struct {
        Constant constant;
        float ratio, value;
    } cases[] = {
        // Lengths are multiplied by the ratio.
        {.constant = Constant::ReferenceResolution_W, .ratio = 0.5f, .value = 667},
        {.constant = Constant::Switch_Space, .ratio = 1, .value = -12},
        {.constant = Constant::Dialog_TitleLabel_Top, .ratio = 3, .value = 0},
        // The ratio is an offset to the sorting order 1000.
        {.constant = Constant::SortingOrder_Over, .ratio = 5.9f, .value = 1005},
        // Colours ignore the ratio.
        {.constant = Constant::Color_ScreenMask, .ratio = 2, .value = 50000},
        {.constant = unknownConstant, .ratio = 1, .value = 0},
    };

    for (const auto& [constant, ratio, value] : cases)
        EXPECT_FLOAT_EQ(ConstantSetter::GetValue(constant, ratio), value)
            << "constant " << static_cast<int>(constant);
}

// Rect_Left and Rect_Right set the insets of a horizontally stretched rectangle. Rect_Width has no effect on
// it.
TEST_F(DesignTest, ConstantSetterSetsTheInsetsOfAStretchedRectangle) {
    auto& rect = Make(R"({ "at": ["wide-top", 7, 9, 11, 50], "ConstantSetter": { "Settings": [
        { "Parameter": "Rect_Left", "Constant": "One", "Ratio": 10 }, { "Parameter": "Rect_Right", "Constant": "One", "Ratio": 20 },
        { "Parameter": "Rect_Width", "Constant": "One", "Ratio": 99 }, { "Parameter": "Rect_Height", "Constant": "Header_H" } ] } })")
                     ->transform;
    // The size delta of a stretched rectangle is the negative sum of its insets, here -30. The
    // height 64 comes from Header_H and replaces the 50 of the node.
    EXPECT_EQ(rect.SizeDelta(), glm::vec2(-(10 + 20), 64));
    // The centre moves by half the difference of the insets, (10 - 20) / 2 = -5. The vertical
    // position 9 isn't touched by any setting.
    EXPECT_EQ(rect.AnchoredPosition(), glm::vec2((10 - 20) / 2, 9));
}

TEST_F(DesignTest, CameraSetterSetsDepthLayersAndProjection) {
    DebugLogCapture log;
    // Builds a camera on the layer Header with the given setter settings. Layers 5 and FieldOfView
    // 60 are starting values that show whether the setter replaces them.
    auto camera = [&](const std::string& settings) {
        return Make(
                   R"({ "layer": "Header", "Camera": { "Layers": 5, "FieldOfView": 60 }, "CameraSetter": {)" +
                   settings + "} }")
            ->Get<engine::Camera>();
    };

    auto header = camera(R"("Depth": "Header", "DepthOffset": 5)");
    // The depth of Header is 1000, and DepthOffset adds 5.
    EXPECT_EQ(header->Depth, 1005);
    EXPECT_EQ(header->Layers, CameraSetter::GetCullingMask(CameraSetter::DepthType::Header));
    EXPECT_TRUE(header->Orthographic);
    EXPECT_EQ(header->VisibleHeightAt(0), 750);

    engine::Screen::SetSize({1600, 720});  // the camera must adapt to the new window size
    EXPECT_EQ(header->VisibleHeightAt(0), 720);

    // The cameras below are created with the usual size again.
    engine::Screen::SetSize({1334, 750});
    EXPECT_EQ(log.Text(), "");

    // This setting leaves the layers alone, so the 5 of the node survives, while the depth is
    // still set.
    auto other = camera(R"("Depth": "Background", "Setting": "Standard2D_ExceptCullingMask")");
    EXPECT_EQ(other->Depth, -1000);
    EXPECT_EQ(other->Layers, 5);

    // Standard3D switches to a perspective projection and replaces the field of view 60 with 35.
    auto models = camera(R"("Depth": "Non", "Setting": "Standard3D")");
    EXPECT_EQ(models->Depth, 0);
    EXPECT_FALSE(models->Orthographic);
    EXPECT_EQ(models->FieldOfView, 35);
    EXPECT_EQ(log.Text(), "");

    // The object stays on the layer Header, which is the bit 0x20, but Scene_Over selects the mask
    // 0x10. The setter reports such a mismatch.
    camera(R"("Depth": "Scene_Over")");
    EXPECT_TRUE(log.Contains("not match layer setting. cullingMask=0x00000010 gameObject=0x00000020"));
}

// Screens wider than 16:9 display the whole canvas height of 750 units. All other screens display the whole
// width of 1334 units.
TEST_F(DesignTest, CanvasSetterFitsTheCanvasToTheScreen) {
    // The aspect ratio 1600 / 1000 = 1.6 is below 16:9, so the width is fixed. 1500 / 750 = 2 is
    // above it, so the height is fixed.
    struct {
        glm::vec2 screen, canvas;
    } cases[] = {
        {.screen = {1600, 1000}, .canvas = {1334, 833.75f}},  // 1334 * 1000 / 1600
        {.screen = {1500, 750}, .canvas = {1500, 750}},
    };

    for (const auto& c : cases) {
        SCOPED_TRACE(c.screen.x);
        engine::Screen::SetSize(c.screen);
        // The canvas finds its camera by the name "Node", which is the name of the root object.
        ObjectPtr canvas = Make(R"({ "name": "Node", "Camera": {}, "CameraSetter": {}, "children": [
            { "name": "Canvas", "Canvas": { "Camera": "Node" }, "CanvasSetter": { "Order": "Over", "OrderOffset": 3 } } ] })")
                               ->Find("Canvas");

        EXPECT_NEAR(canvas->transform.Size().x, c.canvas.x, 0.01);
        EXPECT_NEAR(canvas->transform.Size().y, c.canvas.y, 0.01);
        // Over stands for 1000, and OrderOffset adds 3.
        EXPECT_EQ(canvas->Get<engine::Canvas>()->GetSortingOrder(), 1003);
    }
    engine::Screen::SetSize({1334, 750});
}

TEST_F(DesignTest, TextSetterSetsTextSizeColourAndEffect) {
    ObjectPtr object = Make(R"({ "at": "center", "Text": {}, "Shadow": {}, "TextSetter": {
        "TextID": "COMMON_BUTTON_OK", "FontSize": "Dialog_Title", "FontSizeValue": 18, "FontColor": "Dialog_Title" } })");
    Run(1);
    auto text = object->Get<engine::Text>();
    EXPECT_EQ(text->GetText(), "OK");
    // The named size Dialog_Title is 40 and takes precedence over FontSizeValue.
    EXPECT_EQ(text->GetSize(), 40);
    EXPECT_EQ(text->GetColor(), ColorTypeExtensions::GetColor(ColorType::Dialog_Title));
    // No effect is requested, so the shadow that the node already had is switched off.
    EXPECT_FALSE(object->Get<engine::Shadow>()->IsEnabled());

    auto setter = object->Get<TextSetter>();
    // With Non as the named size, FontSizeValue is used instead.
    setter->FontSize = TextSetter::FontSizeType::Non;
    setter->FontSizeValue = 18;
    setter->FontEffect = TextSetter::EffectType::Outline_Standard;
    // Changed fields only reach the text and its effects through Setup.
    setter->Setup();
    EXPECT_EQ(text->GetSize(), 18);
    // The node has no outline, so Setup must have added one. The next line dereferences it, hence
    // ASSERT.
    ASSERT_TRUE(object->Get<engine::Outline>());
    EXPECT_EQ(object->Get<engine::Outline>()->GetDistance(), glm::vec2(2, -2));

    setter->FontEffect = TextSetter::EffectType::Shadow_Standard;
    setter->Setup();
    // Changing the effect disables the old component but doesn't remove it.
    EXPECT_FALSE(object->Get<engine::Outline>()->IsEnabled());
    EXPECT_TRUE(object->Get<engine::Shadow>()->IsEnabled());
}

TEST_F(DesignTest, PlayerInputIsDisplayedWithoutMarkup) {
    ObjectPtr field =
        Make(R"({ "at": ["center", 0, 0, 90, 200], "TextInput": { "ValueText": "Typed" }, "children": [
        { "name": "Typed", "at": "stretch", "Text": {}, "TextSetter": {} } ] })");
    field->Get<engine::TextInput>()->SetValue("<color=#FF0000>Rovers and friends</color>");
    Run(1);
    auto text = field->Find("Typed")->Get<engine::Text>();
    EXPECT_EQ(text->Layout().Lines().size(), 1u);
    // The text is wider than its words alone, which shows that the tags are displayed as ordinary
    // characters.
    EXPECT_GT(text->PreferredWidth(),
              engine::TextLayout("Rovers and friends", {text->GetFont(), text->GetSize(), 1, false}).Width());

    text = Make(R"({ "at": ["center", 0, 0, 900, 200], "Text": { "RichText": false }, "TextSetter": {} })")
               ->Get<engine::Text>();
    text->SetText("<color=#FF0000>Rovers</color>");
    Run(1);
    // The string has 15 + 6 + 8 = 29 characters. If the tags were interpreted, only the 6 letters
    // of the name would have glyphs.
    EXPECT_EQ(text->Layout().Glyphs().size(), text->GetText().size())
        << "texts with player input must not interpret tags";
}

TEST_F(DesignTest, VariableSetterCopiesTheSizeToASibling) {
    ObjectPtr row = Make(R"({ "at": "center", "children": [
        { "name": "Elder", "at": ["center", 0, 0, 10, 20] },
        { "name": "Leader", "at": ["center", 0, 0, 70, 80], "VariableSetter": { "Target": "Brother_Elder", "Parameter": "Rect_Width" } } ] })");
    auto& elder = row->Find("Elder")->transform;
    // Brother_Elder refers to the sibling named Elder. Only its width changes, and its height
    // stays 20.
    EXPECT_EQ(elder.Size(), glm::vec2(70, 20));

    row->Find("Leader")->transform.SetSizeDelta({90, 80});
    // A later change of the size is copied within one frame.
    Run(1);
    EXPECT_EQ(elder.Size(), glm::vec2(90, 20));
}

TEST_F(DesignTest, GradientColor2TintsTheCornersOfEachGlyph) {
    engine::UiMesh mesh;
    // The vertices 0 to 3 belong to this quad, and 4 to 7 to the next one. The alpha of 0.5 must
    // survive the tint.
    mesh.AddQuad({{0, 0}, {10, 10}}, {{0, 0}, {1, 1}}, engine::Color(1, 1, 1, 0.5f), -1);
    mesh.AddQuad({{10, 0}, {20, 10}}, {{0, 0}, {1, 1}}, engine::Color(), -1);

    auto gradient = Make(R"({ "GradientColor2": { "m_colorLeftTop": "#FF0000" } })")->Get<GradientColor2>();
    gradient->Modify(mesh);

    // The vertices of a quad start at the lower left corner and are in clockwise order.
    EXPECT_EQ(mesh.vertices[1].color, engine::Color(1, 0, 0, 0.5f));
    // Index 5 is 4 + 1, the upper left corner of the second quad. Index 6 is its upper right
    // corner, which keeps its colour.
    EXPECT_EQ(mesh.vertices[5].color, engine::Color(1, 0, 0));
    EXPECT_EQ(mesh.vertices[6].color, engine::Color());
}

}  // namespace
