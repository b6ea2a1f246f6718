/*
 * Checks the life cycle of objects and components, the references between them, prefabs read from
 * JSON, scene changes and the placement of objects. The Tracer component writes a mark to callLog
 * for each hook, so that tests can compare the order of calls as text. Prefab::Read gives detached
 * originals whose hooks don't run; Instantiate makes live copies of them, and Make does both for a
 * short text. Tests that need several content files replace the prefab source with SetContent and
 * reset it at their end. TearDown clears the world and compares the number of counted objects,
 * which reveals leaks.
 */
#include "engine/core/SceneObject.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/core/World.h"

using namespace engine;

namespace {

std::string callLog;  // the hooks that have been called, in order

// Logs its hooks, each with its mark: "a+" (created), "aon" (enabled), "aoff" (disabled), "a-" (destroyed),
// "a1" (first frame) and "af" (every frame).
struct Tracer : Component {
    std::string Mark = "?";
    int Answer = 0;
    Ptr<SceneObject> Friend;
    Ptr<Tracer> Other;
    Event<int> OnAnswer;
    Action<> Finished;

    void LogHook(const char* hook) { callLog += Mark + hook + " "; }
    void OnCreated() override { LogHook("+"); }
    void OnEnabled() override { LogHook("on"); }
    void OnDisabled() override { LogHook("off"); }
    void OnDestroyed() override { LogHook("-"); }
    void OnFirstFrame() override { LogHook("1"); }
    void OnFrame() override { LogHook("f"); }
    // Event handlers in prefabs refer to this method by name, so it is described along with the
    // fields.
    void Take(int value) { Answer = value; }

    BOOST_DESCRIBE_CLASS(Tracer, (Component), (Mark, Answer, Friend, Other, OnAnswer, Finished, Take), (), ())
};
REGISTER_COMPONENT(Tracer)

Ptr<SceneObject> Make(const char* text, const Ptr<SceneObject>& parent = nullptr) {
    return Instantiate(Prefab::Read(text, "test")[0], parent);
}

// A component that instantiates a child object in OnCreated, and destroys its own object in OnDestroyed.
struct Expander : Component {
    // Runs Instantiate while another Instantiate is in progress; the marks around it show that the
    // child's hooks finish before it returns.
    void OnCreated() override {
        callLog += "expand ";
        Make(R"({ "name": "made", "Tracer": { "Mark": "m" } })", Object());
        callLog += "expanded ";
    }
    // The object is already being destroyed here, so DestroyNow must cope with being called again.
    void OnDestroyed() override { DestroyNow(Object()); }
    BOOST_DESCRIBE_CLASS(Expander, (Component), (), (), ())
};
REGISTER_COMPONENT(Expander)

class SceneObjectTest : public testing::Test {
protected:
    void SetUp() override { callLog.clear(); }
    void TearDown() override {
        World::Clear();
        EXPECT_EQ(RefCounted::CountInMemory(), initialCount) << "objects or components leaked";
    }

    static std::string TakeCallLog() { return std::exchange(callLog, {}); }
    // Uses these files instead of the content folder until SetSource is called.
    static void SetContent(const std::map<std::string, std::string>& files) {
        // The function holds its own copy of files, because it stays installed after this call. An
        // empty result means that there is no such file.
        Prefab::SetSource([files](const std::string& path) -> std::optional<std::string> {
            auto file = files.find(path);
            if (file == files.end()) return std::nullopt;
            return file->second;
        });
    }

    int initialCount = RefCounted::CountInMemory();
};

TEST_F(SceneObjectTest, HooksRunInOrderBeforeInstantiateReturns) {
    auto originals = Prefab::Read(R"({
        "name": "top", "Tracer": { "Mark": "a" },
        "children": [
            { "name": "hole", "Expander": {} },
            { "name": "sleeping", "active": false, "Tracer": { "Mark": "s" } },
            { "name": "last", "Tracer": { "Mark": "b", "enabled": false } }
        ] })",
                                  "test");
    EXPECT_EQ(TakeCallLog(), "");

    auto top = Instantiate(originals[0]);
    // Each component is created and, if enabled, gets OnEnabled before the next one's turn. "s" is
    // missing because its object is inactive, and "b" is created but not enabled.
    EXPECT_EQ(TakeCallLog(), "a+ aon expand m+ mon expanded b+ ");
    StepFrame(1 / 30.0);
    // The first-frame hooks of both components run before either frame hook.
    EXPECT_EQ(TakeCallLog(), "a1 m1 af mf ");

    top->Find("sleeping")->SetActive(true);
    top->Find("last")->Get<Tracer>()->SetEnabled(true);
    // The inactive object gets its postponed OnCreated at its first activation.
    EXPECT_EQ(TakeCallLog(), "s+ son bon ");
    top->SetActive(false);
    EXPECT_EQ(TakeCallLog(), "aoff moff soff boff ");
    top->SetActive(true);
    StepFrame(1 / 30.0);
    // OnFirstFrame runs for s and b, which have not had a frame yet, but not again for a and m.
    EXPECT_EQ(TakeCallLog(), "aon mon son bon s1 b1 af mf sf bf ");
    top->SetActive(false);
    TakeCallLog();

    // Objects are destroyed at the end of the frame.
    Destroy(top);
    EXPECT_TRUE(top);
    StepFrame(1 / 30.0);
    EXPECT_FALSE(top);
    // No "off" marks appear, since the objects were already inactive, and parents come before
    // their children.
    EXPECT_EQ(TakeCallLog(), "a- m- s- b- ");
    // The reference tests as empty but still keeps the object's memory, so its fields can be read.
    EXPECT_EQ(top->name, "top");
}

TEST_F(SceneObjectTest, CopiesRemapInternalReferencesAndKeepTheirState) {
    auto top = Make(R"({
        "name": "top", "Tracer": { "Friend": "child", "Other": "child", "OnAnswer": ["child", "Take"] },
        "children": [ { "name": "child", "Tracer": { "Mark": "c", "OnAnswer": ["top", "Take", 9] } } ] })");
    auto outside = SceneObject::New("outside");
    top->Get<Tracer>()->Answer = 5;
    // This reference leads out of the copied tree, so the copy must keep it, while references
    // within the tree move to the copied objects.
    top->Find("child")->Get<Tracer>()->Friend = outside;

    auto copy = Instantiate(top);
    EXPECT_EQ(copy->Get<Tracer>()->Answer, 5);
    EXPECT_EQ(copy->Get<Tracer>()->Friend, copy->Find("child"));
    EXPECT_EQ(copy->Find("child")->Get<Tracer>()->Friend, outside);

    // The event handlers of the copy change only the copy.
    copy->Get<Tracer>()->OnAnswer(7);
    EXPECT_EQ(copy->Get<Tracer>()->Other->Answer, 7);
    EXPECT_EQ(top->Get<Tracer>()->Other->Answer, 0);
    copy->Get<Tracer>()->Other->OnAnswer(1);
    EXPECT_EQ(copy->Get<Tracer>()->Answer, 9) << "the argument in the prefab overrides that of the event";
}

TEST_F(SceneObjectTest, RootsOfASceneCanReferToEachOther) {
    // The first root names a node in the second, which comes later in the text, so names can't be
    // resolved until both roots are read.
    DetachedObjects roots = Prefab::Read(R"([
        { "name": "a", "Tracer": { "Friend": "b/inner" } },
        { "name": "b", "children": [ { "name": "inner" } ] } ])",
                                         "file");
    EXPECT_EQ(roots[0]->Get<Tracer>()->Friend, roots[1]->Find("inner"));
}

TEST_F(SceneObjectTest, DestructionEmptiesReferencesButFieldsStayReadable) {
    auto a = SceneObject::New("a")->AddComponent<Tracer>();
    auto b = SceneObject::New("b")->AddComponent<Tracer>();
    a->Other = b;
    b->Other = a;  // a reference cycle
    a->Answer = 3;
    int calls = 0;
    // The action is tied to a, not to b, which stores it; destroying a is what disables it.
    b->Finished = Action<>(a, [&calls] { ++calls; });

    b->Finished();
    DestroyNow(a->Object());
    b->Finished();
    EXPECT_EQ(calls, 1) << "a callback must not run after its target is destroyed";
    EXPECT_FALSE(a);
    EXPECT_EQ(a->Answer, 3);
    EXPECT_FALSE(b->Other);
    // Unlike a reference to a destroyed object, one that was never set has nothing to read and
    // throws.
    EXPECT_THROW(Ptr<Tracer>()->Take(1), EmptyReferenceError);
}

TEST_F(SceneObjectTest, ASceneChangeDestroysAllButPersistentObjects) {
    SetContent({{"Scenes/One", R"([{ "name": "one", "Tracer": { "Mark": "1" } }, { "name": "other" }])"},
                {"Scenes/Two", R"([{ "name": "two" }])"}});
    World::LoadScene("One");
    // World::Clear in TearDown has to remove this object too, or the count there would differ.
    World::KeepAcrossScenes(SceneObject::New("keeper"));

    TakeCallLog();
    World::LoadScene("Two");
    EXPECT_EQ(TakeCallLog(), "1off 1- ");
    EXPECT_EQ(World::ActiveScene(), "Two");
    EXPECT_TRUE(World::Find("two"));
    EXPECT_FALSE(World::Find("one"));
    EXPECT_TRUE(World::Find("keeper"));

    LogCapture log;
    World::LoadScene("Missing");
    EXPECT_TRUE(log.Contains("Scenes/Missing"));
    Prefab::SetSource(nullptr);
}

TEST_F(SceneObjectTest, ErrorsInContentAreReportedWithTheirLine) {
    // These prefabs contain each other.
    const std::string snake = R"({ "children": [ { "use": "UI/Tail" } ] })";
    const std::string tail = R"({ "children": [
        { "use": "UI/Snake" } ] })";
    SetContent({{"UI/Snake", snake}, {"UI/Tail", tail}});

    struct Case {
        const char *text, *message;
    };
    // Line numbers come from the breaks inside the texts, with blank lines and comments counted. A
    // missing comma is reported on the line where it is missing, 2, not on the line of the next
    // name, 3.
    const Case cases[] = {
        {R"({ "name": "a",
              "Tracer": { "Mrak": 1 } })",
         "file:2: expected a field of Tracer (Mark, Answer"},
        {R"({ "name": "a",

              "Tracer": { "Answer": "x" } })",
         "file:3: expected a whole number"},
        {R"({ "Tracr": {} })", "file:1: expected a component type"},
        {R"({ "Tracer": { "Friend": "nobody" } })", "file:1: expected the name of a node"},
        {R"({ "name": "a", "Tracer": { "OnAnswer": ["a", "Tkae"] } })",
         "expected an operation of a: Tracer (Take"},
        {R"({ "at": ["middle", 0, 0, 1, 1] })", "file:1: expected an anchor preset"},
        {R"({ // comment
              "name": "a"
              "tag": "b" })",
         "file:2: expected , or }"},
        {R"({ "name": "\ud83d!" })", "file:1: expected both halves of a surrogate pair"},
        {R"({ "use": "UI/Snake" })", "UI/Tail:2: expected a prefab other than \"UI/Snake\""},
    };
    for (const auto& [text, message] : cases) {
        SCOPED_TRACE(text);
        try {
            Prefab::Read(text, "file");
            // Without this, a text that is read without an error would pass unnoticed.
            ADD_FAILURE() << "no error";
        } catch (const ContentError& error) {
            EXPECT_NE(std::string(error.what()).find(message), std::string::npos) << error.what();
        }
    }
    Prefab::SetSource(nullptr);
}

TEST_F(SceneObjectTest, NamesMayContainEscapedCharacters) {
    EXPECT_EQ(Prefab::Read(R"({ "name": "\u00e9\ud83d\ude00!" })", "file")[0]->name, "é😀!");
}

TEST_F(SceneObjectTest, RectanglesFollowTheirParents) {
    auto canvas = SceneObject::NewRect("canvas", nullptr);
    canvas->transform.SetSizeDelta({1000, 500});
    auto box = Make(R"({ "at": ["box", 10, 20, 100, 50] })", canvas);
    // Positions count from the canvas's middle with y up, while "box" counts from its upper left
    // corner: x = -500 + 10 + 50 = -440, y = 250 - 20 - 25 = 205.
    const glm::vec2 middleOfBox(-500 + 10 + 100 / 2, 250 - 20 - 50 / 2);
    EXPECT_EQ(glm::vec2(box->transform.LocalPosition()), middleOfBox);

    auto inner = Make(R"({ "at": ["stretch", 1, 2, 3, 4] })", box);
    constexpr int upperLeft = 1;
    // "stretch" gives the margins left, top, right and bottom, so the size is 96 by 44.
    EXPECT_EQ(inner->transform.Size(), glm::vec2(100 - 1 - 3, 50 - 2 - 4));
    EXPECT_EQ(inner->transform.WorldCorners()[upperLeft], glm::vec3(-500 + 10 + 1, 250 - 20 - 2, 0));

    const unsigned version = inner->transform.Version();
    canvas->transform.SetSizeDelta({2000, 500});
    // The version also changes when an ancestor two levels up is resized.
    EXPECT_NE(inner->transform.Version(), version);
    EXPECT_EQ(inner->transform.WorldCorners()[upperLeft].x, -1000 + 10 + 1);

    inner->transform.SetLocalPosition({0, 0, 5});
    EXPECT_EQ(inner->transform.LocalPosition(), glm::vec3(0, 0, 5));
}

TEST_F(SceneObjectTest, PlacementIsLeftHandedWithYUp) {
    // After a rotation by 90° about the Y axis, the object faces right (+X) instead of forward (+Z).
    auto parent = SceneObject::New("parent");
    parent->transform.SetEulerAngles({0, 90, 0});
    parent->transform.SetPosition({1, 0, 0});
    EXPECT_NEAR(parent->transform.Forward().x, 1, 1e-5);

    auto child = SceneObject::New("child");
    child->transform.SetPosition({1, 0, 2});
    child->SetParent(parent, Keep::WorldPlacement);
    // The child lies 2 ahead of the parent on the world's Z axis. The turned parent's local X axis
    // points to -Z, so that is -2 along it.
    EXPECT_NEAR(child->transform.LocalPosition().x, -2, 1e-5);
    EXPECT_NEAR(child->transform.Position().z, 2, 1e-5);

    child->transform.SetLocalEulerAngles({10, 20, 30});
    const glm::vec3 angles = child->transform.LocalEulerAngles();
    EXPECT_NEAR(angles.x, 10, 1e-3);
    EXPECT_NEAR(angles.y, 20, 1e-3);
    EXPECT_NEAR(angles.z, 30, 1e-3);

    child->transform.LookAt({1, 0, 10});
    // LookAt takes a world position: the child at (1, 0, 2) turns to +Z although its parent faces
    // +X.
    EXPECT_NEAR(child->transform.Forward().z, 1, 1e-4);
}

}  // namespace
