/*
 * Checks how a singleton component comes into being: from its prefab on first use, or from an
 * object that is already in the scene. The fixture supplies the prefab and empty scenes from
 * memory and counts the reads, which shows whether an instance was reused or built again.
 */
#include "game/core/Singleton.h"

#include <gtest/gtest.h>

#include "engine/core/Loop.h"
#include "engine/core/Register.h"

using namespace engine;
using game::DebugLogCapture;

namespace {

struct StandManager : game::Singleton<StandManager> {
    int Seats = 0;
    BOOST_DESCRIBE_CLASS(StandManager, (game::Singleton<StandManager>), (Seats), (), ())
};
REGISTER_COMPONENT(StandManager)

class SingletonTest : public testing::Test {
protected:
    SingletonTest() {
        Prefab::SetSource([this](const std::string& path) -> std::optional<std::string> {
            if (path == "Singletons/StandManager") {
                ++prefabReads;
                return R"({ "name": "x", "StandManager": { "Seats": 9 } })";
            }
            if (path.starts_with("Scenes/")) return "[]";
            return std::nullopt;
        });
    }
    ~SingletonTest() {
        World::Clear();
        // The cache outlives the test. Without clearing it, a later test could get the prefab
        // without reading it, and its counter would be wrong.
        Prefab::ClearCache();
        // The source refers to this fixture, so it must be removed before the fixture is gone.
        Prefab::SetSource(nullptr);
    }

    int prefabReads = 0;  // how often the prefab of StandManager has been read
};

TEST_F(SingletonTest, IsCreatedOnceFromItsPrefabAndSurvivesSceneChanges) {
    // Asking whether an instance exists must not create one.
    EXPECT_FALSE(StandManager::IsExists());

    auto stand = StandManager::Instance();
    EXPECT_EQ(stand->Seats, 9);
    // The object is named after its type, not "x" as in the prefab.
    EXPECT_EQ(stand->Object()->name, "StandManager");

    World::LoadScene("Home");
    EXPECT_EQ(StandManager::Instance(), stand);
    EXPECT_EQ(prefabReads, 1);

    stand->Destroy();
    // Destruction takes effect by the end of a frame, so one is run before the check.
    StepFrame(1 / 30.0);
    EXPECT_FALSE(StandManager::IsExists());
    EXPECT_NE(StandManager::Instance(), stand);
}

TEST_F(SingletonTest, UsesAnInstanceThatTheSceneContains) {
    auto first = SceneObject::New("placed")->AddComponent<StandManager>();

    DebugLogCapture log;
    EXPECT_EQ(StandManager::Instance(), first);
    EXPECT_EQ(log.Text(), "[Singleton] Using instance already created: placed\n");

    SceneObject::New("second")->AddComponent<StandManager>();
    // The second component doesn't replace the first; it only causes the message checked below.
    EXPECT_EQ(StandManager::CreateInstance(), first);
    EXPECT_TRUE(log.Contains("there should never be more than 1 singleton"));
}

}  // namespace
