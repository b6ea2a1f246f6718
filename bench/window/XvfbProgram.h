#pragma once
#include <X11/Xlib.h>

#include <chrono>
#include <functional>
#include <string>
#include <vector>

// Runs a program on its own virtual display (Xvfb, rendered in software) and measures its start-up time and
// CPU time. The destructor terminates the program.
class XvfbProgram {
public:
    using Command = std::vector<std::string>;
    XvfbProgram(const Command& command, const std::string& deviceFolder);  // throws if Xvfb isn't installed
    ~XvfbProgram();

    // Wait for an event, and return the time since the program's start in milliseconds. Throw an exception
    // after 20 seconds.
    double WaitForFirstFrame();   // waits until the program has displayed its first frame
    double WaitForTitlePrompt();  // waits for the "tap to start" prompt, which appears after the first frame

    void WaitForFile(const std::string& path) const;  // waits until the program has created this file

    double CpuTime() const;  // CPU time of the program and its child processes, in milliseconds
    void HideWindow();

private:
    std::string StartServer();
    using Row = std::vector<unsigned long>;
    Row ReadRow(int fromBottom) const;
    double WaitUntil(const std::function<bool()>& condition) const;

    pid_t server = 0, program = 0;
    Display* display = nullptr;
    std::chrono::steady_clock::time_point start;
};
