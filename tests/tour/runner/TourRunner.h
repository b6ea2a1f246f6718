#pragma once
#include <functional>
#include <glm/vec2.hpp>
#include <initializer_list>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/SceneObject.h"
#include "engine/device/FakeDevice.h"
#include "engine/input/Input.h"
#include "tests/tour/runner/InjectedFault.h"
#include "tests/tour/runner/ScreenQueries.h"
#include "tests/tour/runner/Script.h"

// Executes the commands of a script in the client, headless and with a fixed time step. The sample game
// server runs in the parent process, so it survives client restarts.
class TourRunner {
public:
    // Sends a request to the parent process and returns its reply.
    using Ask = std::function<std::string(const std::string& request)>;

    TourRunner(std::string script, std::string screenshotFolder, Ask ask);

    // Why the client process ends: the script is complete, or the script restarts the client, kills it, or
    // continues on a new device.
    enum class End { Done, Restart, Kill, NewDevice };
    // Executes the commands, starting at `commandIndex`. On return, `commandIndex` is the index of the next
    // command.
    End Play(const std::vector<Command>& commands, std::size_t& commandIndex);

private:
    struct FaultTimeout {};  // thrown if the script can't continue because of an injected fault

    End PlayScript(const std::vector<Command>& commands, std::size_t& commandIndex);
    void Execute(const Command& command);

    // Time.
    void Step();
    void Run(double seconds);
    void RunInRealTime(double seconds);
    void Watch(const Command& command);
    void AdvanceClock(double seconds);

    // Setup.
    void StartWith(const std::string& scene);
    void StartTools(const Command& command);
    void SkipDownload(const Command& command);
    void GoTo(const Command& command);
    void ControlServer(const Command& command);
    void AllowAutomaticDialogs(const Command& command);
    void SuppressAutomaticDialogs();

    // Gestures and keys.
    static std::optional<glm::vec2> FindTouchable(const std::string& object);
    glm::vec2 AwaitTouchable(const Command& command, const std::string& object);
    void TouchAt(glm::vec2 point, int finger, double duration);
    void Tap(const Command& command);
    bool TapFirstAvailable(std::initializer_list<const char*> objects);
    void StartDrag(const Command& command);
    void MoveDrag(glm::vec2 offset);
    void EndDrag();
    void Drag(const Command& command);
    void Flick(const Command& command);
    void Press(engine::Key key);
    void Type(const Command& command);
    void TypeAt(glm::vec2 point, const std::string& text);

    // Expectations. Await waits until the condition is true, and fails the tour after a timeout.
    void Await(const Command& command, const std::string& what, const std::function<bool()>& condition);
    [[noreturn]] void FailAfterTimeout(const Command& command, const std::string& what);
    void AwaitScene(const Command& command);
    void AwaitContent(const Command& command);
    void AwaitDisappearance(const Command& command);
    bool IsDisplayed(const Command& command) const;
    std::vector<Content> ExpectedContents(const Command& command) const;
    void AwaitToggle(const Command& command);
    void AwaitDisabledButton(const Command& command);
    void AwaitRequest(const Command& command);
    void CheckRequests(const Command& command);
    void CheckInventory(int line);
    void CheckSavedSettings(int line);
    void CheckDisplay(int line);
    void CompareWithFullRedraw(int line, const std::string& name);

    // Output.
    void Note(const Command& command);
    std::string ReadNote(const Command& command, const std::string& object) const;
    void Film(const Command& command);
    void TakeScreenshot(const std::string& name);
    void TakeCheckedScreenshot(const Command& command);

    // Recovery after an injected fault.
    bool IsFaultInjected();
    void TapRetry();
    void GoHome();
    void EnterClubName();
    void GoBack();

    std::string script;
    Ask ask;
    engine::FakeDevice device;
    bool isStarted = false;
    bool hasTools = false;  // true if the client was started with the developer tools
    // The dialogs that the script allows to open automatically: any of "tutorials", "news" and "bonus".
    std::set<std::string> allowedDialogs;
    glm::vec2 dragPosition{0};     // position of the finger that is dragging an object
    bool isDragging = false;       // if true, taps must use a second finger
    InjectedFault fault;           // the first of the faults listed in the environment variable FAULT
    bool isFaultInjected = false;  // true once the fault has occurred
    bool isRetrying = false;       // true while TapRetry is running
    double retryUntil = 0;         // game time until which the runner taps "retry" in error dialogs
    bool wasKilled = false;        // true if the injected fault has killed the previous client process
};
