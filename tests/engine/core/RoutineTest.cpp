/*
 * Checks when routines run, wait and end, using coroutines that write marks to the shared callLog.
 * The fixture's tests start routines on the component owner, then advance the game with Frame,
 * which returns the marks added since the log was last taken. The order of the marks shows the
 * order of resumption and of destructor calls. TearDown clears the world and expects that no
 * routine is left, so a test may leave routines waiting.
 */
#include "engine/core/Routine.h"

#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

using namespace engine;

namespace {

// What the routines of these tests have done, for example "a0 a1 a! ~a " (see Count).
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

// Logs when the local variables of a routine are destroyed.
struct Guard {
    std::string name;
    ~Guard() { callLog += "~" + name + " "; }
};

// Takes name by value, because a coroutine outlives the call and a reference to a temporary string
// would dangle. With 0 frames it runs to its end without waiting.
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

Routine CountTwice() {
    co_await Count("x", 0);
    co_await Count("y", 1);
    callLog += "both! ";
}

Routine Fail(int frames) {
    co_await Frames(frames);
    throw std::runtime_error("broken");
}

Routine ContinueAfterFailure() {
    // The error of the nested routine does not reach this one; the await simply returns.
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

    // These functions return what the routines have logged since the last call. Frame first advances the game
    // by one frame.
    static std::string TakeCallLog() { return std::exchange(callLog, {}); }
    static std::string Frame() {
        StepFrame(Time::frameLength);
        return TakeCallLog();
    }

    Ptr<Owner> owner;
};

TEST_F(RoutineTest, ParentsResumeInTheFrameInWhichTheChildEnds) {
    Count("never", 1);  // this routine is created, but not started
    EXPECT_EQ(callLog, "");

    // StartRoutine runs a routine at once up to its first wait, so "c0" is logged before a frame
    // passes.
    auto child = owner->StartRoutine(Count("c", 1));
    auto parent = owner->StartRoutine(WaitFor("p", child));
    EXPECT_EQ(TakeCallLog(), "c0 ");
    // The child's local variables are destroyed before its waiter resumes.
    EXPECT_EQ(Frame(), "c! ~c p! ");
    EXPECT_FALSE(child.IsRunning());
    EXPECT_EQ(Frame(), "pnext ~p ");
    EXPECT_FALSE(parent.IsRunning());

    // A routine that awaits a nested routine resumes in the frame in which the nested routine ends.
    owner->StartRoutine(CountTwice());
    // Count("x", 0) doesn't wait, so the second nested routine starts before a frame passes, too.
    EXPECT_EQ(TakeCallLog(), "x! ~x y0 ");
    EXPECT_EQ(Frame(), "y! ~y both! ");
    EXPECT_FALSE(owner->StartRoutine(Count("z", 0)).IsRunning());
}

TEST_F(RoutineTest, StoppingRunsDestructorsAndLeavesWaitersWaiting) {
    auto child = owner->StartRoutine(Count("c", 9));
    auto waiter = owner->StartRoutine(WaitFor("w", child));
    TakeCallLog();

    // Stop destroys the child's local variables right away, but a stopped routine doesn't count as
    // ended for those that await it.
    child.Stop();
    EXPECT_TRUE(child.WasStopped());
    EXPECT_EQ(TakeCallLog(), "~c ");
    EXPECT_EQ(Frame(), "");
    EXPECT_TRUE(waiter.IsRunning());

    owner->Object()->SetActive(false);
    EXPECT_TRUE(waiter.IsRunning()) << "routines of inactive objects keep running";

    DestroyNow(owner->Object());
    EXPECT_EQ(TakeCallLog(), "~w ");
    // A destroyed owner can still be asked to start a routine, but the handle comes back not
    // running.
    EXPECT_FALSE(owner->StartRoutine(Count("late", 1)).IsRunning());
}

// Destroys the object in the second check of its condition.
Routine DestroyWhileWaiting(Ptr<SceneObject> object) {
    Guard guard{"last"};
    bool isFirst = true;
    std::string text = "a text that is too long for the small string optimization";
    // The condition still reads its captured text after it has destroyed the owner, so it must
    // stay in memory until its call returns. With the text on the heap, memory checkers can notice
    // a premature release.
    co_await Until([&isFirst, object, text] {
        if (!std::exchange(isFirst, false)) DestroyNow(object);
        callLog += text.substr(0, 6) + " ";
        return !object;
    });
    callLog += "never ";
}

TEST_F(RoutineTest, AConditionMayDestroyItsOwner) {
    owner->StartRoutine(DestroyWhileWaiting(owner->Object()));
    // The second check returns true, but the routine's owner is gone by then, so the routine ends
    // without logging "never".
    EXPECT_EQ(Frame(), "a text a text ~last ");
}

Routine WaitSeconds(double* endTime) {
    co_await Seconds(0.1);
    *endTime = Time::Now();
}
Routine WaitUnscaledSeconds(double* endTime) {
    co_await UnscaledSeconds(0.1);
    *endTime = Time::UnscaledNow();
}
Routine WaitThreeFrames(std::uint64_t* endFrame) {
    co_await Frames(3);
    *endFrame = Time::Frame();
}
Routine WaitForFlag(bool* flag) {
    co_await Until([flag] { return *flag; });
    callLog += "when ";
}

TEST_F(RoutineTest, PausingStopsTimedWaitsButNotFrameWaits) {
    const double startTime = Time::Now();
    const std::uint64_t startFrame = Time::Frame();
    double endTime = 0, unscaledEndTime = 0;
    std::uint64_t endFrame = 0;

    owner->StartRoutine(WaitSeconds(&endTime));
    Time::SetScale(0);
    Frame();
    const double unscaledStartTime = Time::UnscaledNow();
    owner->StartRoutine(WaitUnscaledSeconds(&unscaledEndTime));
    // 0.1 s is three frames, so the unscaled wait ends within these four although game time stands
    // still.
    for (int i = 0; i < 4; ++i) Frame();
    EXPECT_EQ(endTime, 0);
    EXPECT_NEAR(unscaledEndTime - unscaledStartTime, 0.1, 1e-6);

    owner->StartRoutine(WaitThreeFrames(&endFrame));
    Time::SetScale(1);
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_NEAR(endTime - startTime, 0.1, 1e-6);
    // Five frames passed while paused, 1 + 4, and the wait that started after them takes three
    // more.
    EXPECT_EQ(endFrame, startFrame + 5 + 3);
}

TEST_F(RoutineTest, UntilWaitsForACondition) {
    bool flag = false;
    owner->StartRoutine(WaitForFlag(&flag));
    EXPECT_EQ(Frame(), "");
    flag = true;
    EXPECT_EQ(Frame(), "when ");
}

TEST_F(RoutineTest, AnErrorEndsOnlyTheFailedRoutine) {
    LogCapture log;
    auto failing = owner->StartRoutine(Fail(1));
    auto other = owner->StartRoutine(Count("o", 2));
    owner->StartRoutine(ContinueAfterFailure());

    // Fail(0) throws without waiting, so "after" appears before the first frame; Fail(1) throws
    // during it.
    EXPECT_EQ(TakeCallLog(), "o0 after ");
    EXPECT_EQ(Frame(), "o1 ");
    EXPECT_FALSE(failing.IsRunning());
    EXPECT_TRUE(other.IsRunning());
    EXPECT_TRUE(log.Contains("broken"));
}

TEST_F(RoutineTest, AMemberRoutineKeepsItsObjectInMemory) {
    auto other = SceneObject::New("other")->AddComponent<Owner>();
    // The routine runs on owner but is a member of other, so destroying other doesn't stop it.
    // Once the reference below is cleared, it is up to the routine to keep the component in
    // memory.
    auto handle = owner->StartRoutine(other->Member());
    DestroyNow(other->Object());
    other = nullptr;

    Frame();
    EXPECT_FALSE(handle.IsRunning());
}

// Passes its result to the routine that awaits it; without the delay, that routine continues in
// the same frame.
Task<std::string> FetchName(bool isDelayed) {
    if (isDelayed) co_await NextFrame();
    co_return "Robin";
}

Routine Greet(std::string* greeting) {
    if (co_await FetchName(false) == "Robin") *greeting += "now ";
    std::string name = co_await FetchName(true);
    *greeting += name;
}

TEST(TaskTest, ReturnsAValue) {
    std::string greeting;
    // Without an owner, no object's destruction ends this routine, so it has to run to its end.
    auto routine = RoutineScheduler::Start(Greet(&greeting), nullptr);
    EXPECT_EQ(greeting, "now ");

    StepFrame(1 / 30.0);
    StepFrame(1 / 30.0);
    EXPECT_EQ(greeting, "now Robin");
    EXPECT_FALSE(routine.IsRunning());
}

}  // namespace
