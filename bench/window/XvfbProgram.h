#pragma once
#include <X11/Xlib.h>

#include <chrono>
#include <functional>
#include <string>
#include <vector>

// Runs a program on a virtual display of its own (Xvfb, rendered in software). Measures when its images
// appear and how much CPU time it uses. The destructor ends the program.
class XvfbProgram {
public:
    using Command = std::vector<std::string>;
    XvfbProgram(const Command& command, const std::string& deviceFolder);  // throws if Xvfb isn't installed
    ~XvfbProgram();

    // Each of these waits for an image and returns the milliseconds since the program's start. They throw
    // after 20 seconds.
    double WaitForFirstFrame();
    double WaitForTitlePrompt();  // the prompt of the title screen, which appears after its image

    void WaitForFile(const std::string& path) const;  // waits until the program has created the file

    double ProcessorTime() const;  // CPU time so far in milliseconds, including a child process
    void HideWindow();

private:
    using Row = std::vector<unsigned long>;
    Row ReadRow(int fromBottom) const;
    double Await(const std::function<bool()>& isThere) const;

    pid_t server = 0, program = 0;
    Display* display = nullptr;
    std::chrono::steady_clock::time_point start;
};
