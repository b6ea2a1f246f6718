#pragma once
#include <X11/Xlib.h>

#include <chrono>
#include <functional>
#include <string>
#include <vector>

// Runs a program on its own virtual display (Xvfb, rendered in software). Measures when the program's first
// images appear and how much CPU time it uses. The destructor ends the program.
class XvfbProgram {
public:
    using Command = std::vector<std::string>;
    XvfbProgram(const Command& command, const std::string& deviceFolder);  // throws if Xvfb isn't installed
    ~XvfbProgram();

    // These functions wait for an image and return the milliseconds since the program's start. They throw
    // after 20 seconds.
    double WaitForFirstFrame();
    double WaitForTitlePrompt();  // waits for the "tap to start" prompt, which appears after the first frame

    void WaitForFile(const std::string& path) const;  // waits until the program has created this file

    double CpuTime() const;  // total CPU time in milliseconds, including a child process
    void HideWindow();

private:
    using Row = std::vector<unsigned long>;
    Row ReadRow(int fromBottom) const;
    double WaitUntil(const std::function<bool()>& condition) const;

    pid_t server = 0, program = 0;
    Display* display = nullptr;
    std::chrono::steady_clock::time_point start;
};
