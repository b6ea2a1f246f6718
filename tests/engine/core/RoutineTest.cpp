#include "engine/core/Routine.h"

#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

using namespace engine;

namespace {

std::string callLog;

struct Owner : Component {
    int Value = 0;
    Routine Member() {
        co_await NextFrame();
        ++Value;  // safe even if the component was destroyed, because the routine keeps it in memory
    }
    BOOST_DESCRIBE_CLASS(Owner, (Component), (Value), (), ())
};
REGISTER_COMPONENT(Owner)

struct Guard {
    std::string name;
    ~Guard() { callLog += "~" + name + " "; }
};

Routine Count(std::string name, int frames) {
    Guard guard{name};
    for (int i = 0; i < frames; ++i) {
        callLog += name + std::to_string(i) + " ";
        co_await NextFrame();
    }
    callLog += name + "! ";
}

Routine WaitFor(std::string name, RoutineHandle handle) {
    Guard guard{name};
    co_await handle;
    callLog += name + "! ";
    co_await NextFrame();
    callLog += name + "next ";
}

Routine Steps() {
    co_await Count("x", 0);
    co_await Count("y", 1);
    callLog += "steps! ";
}

Routine Fail(int frames) {
    co_await Frames(frames);
    throw std::runtime_error("broken");
}

Routine AfterFailure() {
    co_await Fail(0);
    callLog += "after ";
}

class RoutineTest : public testing::Test {
protected:
    void SetUp() override {
        callLog.clear();
        owner = SceneObject::New("owner")->AddComponent<Owner>();
    }
    void TearDown() override {
        owner = nullptr;
        World::Clear();
        EXPECT_EQ(RoutineScheduler::RunningCount(), 0);
    }
    std::string Frame() {
        StepFrame(Time::frameLength);
        return std::exchange(callLog, {});
    }
    Ptr<Owner> owner;
};

TEST_F(RoutineTest, ParentsResumeInTheFrameInWhichTheChildEnds) {
    Count("never", 1);  // this routine is created, but not started
    EXPECT_EQ(callLog, "");
    auto child = owner->StartRoutine(Count("c", 1));
    auto parent = owner->StartRoutine(WaitFor("p", child));
    EXPECT_EQ(std::exchange(callLog, {}), "c0 ");
    EXPECT_EQ(Frame(), "c! ~c p! ");
    EXPECT_FALSE(child.IsRunning());
    EXPECT_EQ(Frame(), "pnext ~p ");
    EXPECT_FALSE(parent.IsRunning());

    // A routine that awaits a nested routine resumes in the frame in which the nested routine ends.
    auto steps = owner->StartRoutine(Steps());
    EXPECT_EQ(std::exchange(callLog, {}), "x! ~x y0 ");
    EXPECT_EQ(Frame(), "y! ~y steps! ");
    EXPECT_FALSE(owner->StartRoutine(Count("z", 0)).IsRunning());
}

TEST_F(RoutineTest, StoppingRunsDestructorsAndLeavesWaitersWaiting) {
    auto child = owner->StartRoutine(Count("c", 9));
    auto waiter = owner->StartRoutine(WaitFor("w", child));
    callLog.clear();
    child.Stop();
    EXPECT_TRUE(child.WasStopped());
    EXPECT_EQ(callLog, "~c ");
    EXPECT_EQ(Frame(), "~c ");
    EXPECT_TRUE(waiter.IsRunning());
    owner->Object()->SetActive(false);
    EXPECT_TRUE(waiter.IsRunning()) << "routines of inactive objects keep running";
    DestroyNow(owner->Object());
    EXPECT_EQ(callLog, "~w ");
    EXPECT_FALSE(owner->StartRoutine(Count("late", 1)).IsRunning());
}

TEST_F(RoutineTest, AConditionMayDestroyItsOwner) {
    struct Local {
        static Routine Last(Ptr<SceneObject> object) {
            Guard guard{"last"};
            bool isFirst = true;
            std::string text = "a text that is too long for the small string optimization";
            co_await Until([&isFirst, object, text] {
                if (!std::exchange(isFirst, false)) DestroyNow(object);
                callLog += text.substr(0, 6) + " ";
                return !object;
            });
            callLog += "never ";
        }
    };
    owner->StartRoutine(Local::Last(owner->Object()));
    EXPECT_EQ(Frame(), "a text a text ~last ");
}

TEST_F(RoutineTest, PausingStopsTimedWaitsButNotFrameWaits) {
    struct Local {
        static Routine WaitSeconds(double* ended) {
            co_await Seconds(0.1);
            *ended = Time::Now();
        }
        static Routine WaitThreeFrames(int* frames) {
            co_await Frames(3);
            *frames = static_cast<int>(Time::Frame());
        }
        static Routine WaitForFlag(bool* flag) {
            co_await Until([flag] { return *flag; });
            callLog += "when ";
        }
    };
    double start = Time::Now(), ended = 0;
    int frames = 0, frame = static_cast<int>(Time::Frame());
    bool flag = false;
    owner->StartRoutine(Local::WaitSeconds(&ended));
    Time::SetScale(0);
    for (int i = 0; i < 5; ++i) Frame();
    EXPECT_EQ(ended, 0);
    owner->StartRoutine(Local::WaitThreeFrames(&frames));
    Time::SetScale(1);
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_NEAR(ended - start, 0.1, 1e-6);
    EXPECT_EQ(frames, frame + 8);
    owner->StartRoutine(Local::WaitForFlag(&flag));
    EXPECT_EQ(Frame(), "");
    flag = true;
    EXPECT_EQ(Frame(), "when ");
}

TEST_F(RoutineTest, AnErrorEndsOnlyTheFailedRoutine) {
    LogCapture log;
    auto failing = owner->StartRoutine(Fail(1));
    auto other = owner->StartRoutine(Count("o", 2));
    owner->StartRoutine(AfterFailure());
    EXPECT_EQ(std::exchange(callLog, {}), "o0 after ");
    EXPECT_EQ(Frame(), "o1 ");
    EXPECT_FALSE(failing.IsRunning());
    EXPECT_TRUE(other.IsRunning());
    EXPECT_TRUE(log.Contains("broken"));
}

TEST_F(RoutineTest, AMemberRoutineKeepsItsObjectInMemory) {
    auto other = SceneObject::New("other")->AddComponent<Owner>();
    auto handle = owner->StartRoutine(other->Member());
    DestroyNow(other->Object());
    other = nullptr;
    Frame();
    EXPECT_FALSE(handle.IsRunning());
}

}  // namespace

namespace {
engine::Task<std::string> FetchName(bool later) {
    if (later) co_await engine::NextFrame();
    co_return "Robin";
}
engine::Routine Greet(std::string* greeting) {
    if (co_await FetchName(false) == "Robin") *greeting += "now ";
    std::string name = co_await FetchName(true);
    *greeting += name;
}
TEST(TaskTest, ReturnsAValue) {
    std::string greeting;
    auto running = engine::RoutineScheduler::Start(Greet(&greeting), nullptr);
    EXPECT_EQ(greeting, "now ");
    engine::StepFrame(1 / 30.0);
    engine::StepFrame(1 / 30.0);
    EXPECT_EQ(greeting, "now Robin");
    EXPECT_FALSE(running.IsRunning());
}
}  // namespace
