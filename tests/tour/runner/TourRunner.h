#pragma once
#include <functional>
#include <glm/vec2.hpp>
#include <initializer_list>
#include <optional>
#include <set>
#include <string>

#include "engine/core/SceneObject.h"
#include "engine/device/FakeDevice.h"
#include "tests/tour/runner/InjectedFault.h"
#include "tests/tour/runner/Script.h"

// Executes the commands of a script in the client, headless and with a fixed time step. The sample world runs
// in the parent process, which survives restarts of the client: `ask` sends it a request and returns the
// reply.
class TourRunner {
public:
    using Ask = std::function<std::string(const std::string& request)>;

    TourRunner(std::string script, std::string screenshotFolder, Ask ask);

    enum class End { Done, Restart, Kill, Move };
    // Executes commands from index `at` on. Afterwards `at` is the index after the last one executed.
    End Play(const std::vector<Command>& commands, std::size_t& at);

private:
    struct StepTimeout {};  // thrown when the script can't continue after an injected fault

    End PlayScript(const std::vector<Command>& commands, std::size_t& at);
    void Execute(const Command& command);
    void TypeAt(glm::vec2 point, const std::string& text);
    void AdvanceClock(double seconds);
    void AllowGreetings(const Command& command);
    void SuppressGreetings();
    void Step();
    void Run(double seconds);
    void Rest(double seconds);
    void CheckInventory(int line);
    bool HasFault();
    void TapRetry();
    void GoHome();
    bool TapOneOf(std::initializer_list<const char*> objects);
    void Await(const Command& command, const std::string& what, const std::function<bool()>& condition);
    glm::vec2 AwaitTouchable(const Command& command, const std::string& object);
    static std::optional<glm::vec2> FindTouchable(const std::string& object);
    void Carry(const Command& command);
    void Flick(const Command& command);
    void Drop();
    void TakeScreenshot(const std::string& name);
    void CheckTexts(int line);
    void CompareWithFullRedraw(int line, const std::string& name);

    std::string script;
    Ask ask;
    engine::FakeDevice device;
    bool isStarted = false;
    std::set<std::string> greetings;  // greetings that aren't suppressed: tutorials, news, bonus
    glm::vec2 finger{0};              // position of the touch that drags something
    bool isCarrying = false;          // taps then use a second finger
    InjectedFault fault;              // the first fault
    // hasFault: the request that fails has reached the server.
    bool hasFault = false, isRetrying = false;
    double retryUntil = 0;  // until this time, the runner itself taps "retry" in dialogs that offer it
    bool isKilled = false;  // the fault has already killed the client, which was then restarted
};
