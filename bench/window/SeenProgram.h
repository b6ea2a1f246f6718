#pragma once
#include <X11/Xlib.h>

#include <chrono>
#include <functional>
#include <string>
#include <vector>

// A program on a screen of its own (Xvfb, drawn by the processor), measured by what a player would see there
// and by the processor time that it takes. It ends with this object.
class SeenProgram {
public:
    using Command = std::vector<std::string>;
    SeenProgram(const Command& command, const std::string& deviceFolder);  // throws when there is no Xvfb
    ~SeenProgram();

    // Milliseconds since the start; both throw when nothing comes within 20 seconds.
    double UntilPicture();
    double UntilPrompt();  // of the title, after its picture

    void UntilFile(const std::string& path) const;  // that it writes

    double ProcessorTime() const;  // of all its threads so far, in milliseconds; with a program that it runs
    void HideWindow();

private:
    using Row = std::vector<unsigned long>;
    Row Look(int fromBottom) const;
    double Await(const std::function<bool()>& isThere) const;

    pid_t server = 0, program = 0;
    Display* display = nullptr;
    std::chrono::steady_clock::time_point start;
};
