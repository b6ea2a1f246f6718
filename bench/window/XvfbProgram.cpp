#include "bench/window/XvfbProgram.h"

#include <X11/Xutil.h>
#include <fcntl.h>
#include <sched.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <thread>

namespace {

// Size of the program's window, and height of the margins above and below it, in pixels.
constexpr int width = 1334, height = 750, margin = 20;

// Starts a program without output. `setUpProcess` is called in the new process before the program starts.
pid_t Start(const XvfbProgram::Command& command, const std::function<void()>& setUpProcess) {
    std::vector<char*> words;
    for (const std::string& word : command) words.push_back(const_cast<char*>(word.c_str()));
    words.push_back(nullptr);

    const pid_t process = fork();
    const bool isNewProcess = process == 0;
    if (!isNewProcess) return process;

    setUpProcess();
    const int devNull = open("/dev/null", O_WRONLY);
    dup2(devNull, STDOUT_FILENO);
    dup2(devNull, STDERR_FILENO);
    execvp(words[0], words.data());
    _exit(127);
}

// Enables or disables real-time priority for this process and its children, if permitted.
void SetRealtimePriority(bool isEnabled) {
    const sched_param priority{isEnabled ? 1 : 0};
    sched_setscheduler(0, isEnabled ? SCHED_RR : SCHED_OTHER, &priority);
}

void End(pid_t process) {
    if (process <= 0) return;
    kill(process, SIGTERM);
    waitpid(process, nullptr, 0);
}

double CpuTimeOf(pid_t process) {
    clockid_t clock;
    timespec time{};
    if (clock_getcpuclockid(process, &clock) != 0 || clock_gettime(clock, &time) != 0)
        throw std::runtime_error("the program has ended");
    return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

}  // namespace

XvfbProgram::XvfbProgram(const Command& command, const std::string& deviceFolder) {
    SetRealtimePriority(true);
    const std::string displayName = StartServer();
    if (!displayName.empty()) display = XOpenDisplay(displayName.c_str());
    if (!display) {
        End(server);
        throw std::runtime_error("can't start Xvfb (package xvfb)");
    }

    start = std::chrono::steady_clock::now();
    program = Start(command, [&] {
        setenv("DISPLAY", displayName.c_str(), 1);
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);
        setenv("XDG_DATA_HOME", deviceFolder.c_str(), 1);
        unsetenv("WAYLAND_DISPLAY");
        unsetenv("SDL_VIDEODRIVER");
    });
}

// Starts the virtual display and returns its name, such as ":1". Returns an empty string if it doesn't start.
std::string XvfbProgram::StartServer() {
    int displayPipe[2];
    if (pipe2(displayPipe, O_CLOEXEC) != 0) throw std::runtime_error("can't create a pipe");
    const std::string size = std::to_string(width) + "x" + std::to_string(height + 2 * margin) + "x24";
    server = Start({"Xvfb", "-displayfd", "3", "-screen", "0", size, "-nolisten", "tcp"},
                   [&] { dup2(displayPipe[1], 3); });
    close(displayPipe[1]);

    // The server writes the number of the display, followed by a line feed.
    std::string number;
    char digit;
    while (read(displayPipe[0], &digit, 1) == 1 && digit != '\n') number += digit;
    close(displayPipe[0]);
    return number.empty() ? "" : ":" + number;
}

XvfbProgram::~XvfbProgram() {
    End(program);
    XCloseDisplay(display);
    End(server);
    SetRealtimePriority(false);
}

XvfbProgram::Row XvfbProgram::ReadRow(int fromBottom) const {
    Row row(width);
    XImage* image = XGetImage(display, DefaultRootWindow(display), 0, margin + height - fromBottom, width, 1,
                              AllPlanes, ZPixmap);
    for (int x = 0; x < width; ++x) row[x] = XGetPixel(image, x, 0) & 0xFFFFFF;
    XDestroyImage(image);
    return row;
}

double XvfbProgram::WaitUntil(const std::function<bool()>& condition) const {
    constexpr double timeout = 20000;  // in milliseconds
    while (true) {
        const std::chrono::duration<double, std::milli> elapsed = std::chrono::steady_clock::now() - start;
        if (condition()) return elapsed.count();
        if (elapsed.count() > timeout) throw std::runtime_error("timed out waiting for the program");
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

// Waits until the virtual display isn't black anymore, which means that the program has drawn its first
// frame.
double XvfbProgram::WaitForFirstFrame() {
    return WaitUntil([this] { return std::ranges::count(ReadRow(height / 2), 0ul) < width / 2; });
}

// Waits until the prompt appears on the title screen. The prompt causes the first change in this row of
// pixels.
double XvfbProgram::WaitForTitlePrompt() {
    constexpr int promptHeight = 118;
    WaitForFirstFrame();
    auto green = [](unsigned long pixel) { return static_cast<int>(pixel >> 8 & 0xFF); };
    const Row before = ReadRow(promptHeight);
    return WaitUntil([&] {
        const Row now = ReadRow(promptHeight);
        int changedPixels = 0;
        for (int x = 0; x < width; ++x)
            if (std::abs(green(now[x]) - green(before[x])) > 24) ++changedPixels;
        return changedPixels > 20;
    });
}

void XvfbProgram::WaitForFile(const std::string& path) const {
    WaitUntil([&] { return std::filesystem::exists(path); });
}

double XvfbProgram::CpuTime() const {
    const std::string number = std::to_string(program);
    std::ifstream children("/proc/" + number + "/task/" + number + "/children");
    double total = CpuTimeOf(program);
    pid_t child;
    while (children >> child) total += CpuTimeOf(child);
    return total;
}

void XvfbProgram::HideWindow() {
    Window root, parent, *windows = nullptr;
    unsigned count = 0;
    XQueryTree(display, DefaultRootWindow(display), &root, &parent, &windows, &count);
    for (unsigned i = 0; i < count; ++i) XUnmapWindow(display, windows[i]);
    XFree(windows);
    XSync(display, False);
}
