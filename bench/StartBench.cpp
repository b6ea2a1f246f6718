// Measures the client's start-up time and its CPU time while idle. The baseline is an empty window with the
// same libraries, also rendered in software and measured in the same run. The results include `ratio`,
// the client's time divided by the baseline, which must stay below `limit`.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <thread>

#include "bench/window/XvfbProgram.h"

namespace {

namespace fs = std::filesystem;

const fs::path buildFolder = fs::read_symlink("/proc/self/exe").parent_path();
const XvfbProgram::Command client = {buildFolder / "client"};
const XvfbProgram::Command bareWindow = {buildFolder / "bare_window"};

// Returns a device folder in which the client has already been started once, so its first start isn't
// measured.
const std::string& Device() {
    static const std::string folder = [] {
        const fs::path path = fs::temp_directory_path() / "start-bench";
        fs::remove_all(path);
        fs::create_directories(path);
        XvfbProgram(client, path).WaitForTitlePrompt();
        return path.string();
    }();
    return folder;
}

struct Times {
    double clientTime, baselineTime;  // in milliseconds
};

// Compares the shortest times of several measurements, because other programs on the machine can only make a
// measurement longer.
void Compare(benchmark::State& state, double limit, Times (*measure)()) {
    Times best{1e9, 1e9};
    try {
        Device();
        for (auto _ : state) {
            const Times times = measure();
            best.clientTime = std::min(best.clientTime, times.clientTime);
            best.baselineTime = std::min(best.baselineTime, times.baselineTime);
            state.SetIterationTime(times.clientTime / 1000);
        }
    } catch (const std::exception& error) {
        state.SkipWithError(error.what());
        return;
    }

    state.counters["best"] = best.clientTime;
    state.counters["baseline"] = best.baselineTime;
    state.counters["ratio"] = best.clientTime / best.baselineTime;
    state.counters["limit"] = limit;
}

double BareWindowFirstFrame() { return XvfbProgram(bareWindow, Device()).WaitForFirstFrame(); }

Times ClientFirstFrame() {
    return {XvfbProgram(client, Device()).WaitForFirstFrame(), BareWindowFirstFrame()};
}
Times TapPrompt() { return {XvfbProgram(client, Device()).WaitForTitlePrompt(), BareWindowFirstFrame()}; }

// Measures the time from running the `play` script to the first frame, with everything already built.
// Compares it with a fixed baseline of one second.
Times PlayCommand() {
    const fs::path playScript = buildFolder.parent_path().parent_path() / "play";
    return {XvfbProgram({playScript}, Device()).WaitForFirstFrame(), 1000};
}

// Returns the CPU time per frame of the client and, as the baseline, of an empty window. Both are measured at
// the same time, after `warmUpSeconds`.
Times IdleCpuTime(const XvfbProgram& game, const XvfbProgram& emptyWindow, int warmUpSeconds) {
    using std::chrono::seconds;
    constexpr int measuredSeconds = 3;
    constexpr int frameCount = measuredSeconds * 30;
    std::this_thread::sleep_for(seconds(warmUpSeconds));
    const Times before{game.CpuTime(), emptyWindow.CpuTime()};
    std::this_thread::sleep_for(seconds(measuredSeconds));
    const Times after{game.CpuTime(), emptyWindow.CpuTime()};
    return {(after.clientTime - before.clientTime) / frameCount,
            (after.baselineTime - before.baselineTime) / frameCount};
}

Times IdleOnTitle(bool isHidden) {
    XvfbProgram emptyWindow(bareWindow, Device());
    XvfbProgram game(client, Device());
    game.WaitForTitlePrompt();
    if (isHidden) game.HideWindow();
    return IdleCpuTime(game, emptyWindow, 2);
}

// Measures the idle CPU time on a screen. `commands` are the steps of an end-to-end test (see
// tests/tour/README.md) that lead to it from the home screen. The measurement begins after all footballer
// models have played their idle animations once.
Times IdleOnScreen(const char* commands) {
    const fs::path folder = fs::path(Device()) / "tour";
    const fs::path script = folder / "rest.tour";
    fs::remove_all(folder);
    fs::create_directories(folder);
    std::ofstream(script) << "server know\ndownloaded\nsave language 3\nsee Prompt\ntap StartArea\n"
                          << "tap GuestButton\nscene Home\n"
                          << commands << "\nrun 2\nscreenshot ready\nrest 60\n";

    XvfbProgram emptyWindow(bareWindow, Device());
    XvfbProgram game({buildFolder / "tour", script, folder, folder / "device"}, folder);
    game.WaitForFile(folder / "ready.png");
    return IdleCpuTime(game, emptyWindow, 10);
}

// Registers a benchmark. `limit` is the highest accepted ratio between the client's time and the baseline.
void Add(const char* name, double limit, Times (*measure)(), int repetitions) {
    benchmark::RegisterBenchmark(name, Compare, limit, measure)
        ->Iterations(repetitions)
        ->UseManualTime()
        ->Unit(benchmark::kMillisecond);
}

const bool isRegistered = [] {
    Add("TitleFirstFrame", 2, ClientFirstFrame, 10);
    Add("TitleTapPrompt", 4, TapPrompt, 10);
    Add("TitlePlayCommand", 1, PlayCommand, 10);
    Add(
        "TitleIdleFrame", 3, [] { return IdleOnTitle(false); }, 3);
    Add(
        "TitleIdleFrameWhileHidden", 0.2, [] { return IdleOnTitle(true); }, 3);
    Add(
        "IdleOnHome", 3, [] { return IdleOnScreen(""); }, 2);
    Add(
        "IdleOnSquad", 3,
        [] { return IdleOnScreen("tap Tabs/switch1\nrun 0.6\ntap ChallengeSquad\nscene Squad"); }, 2);
    Add(
        "IdleOnClubProfile", 3, [] { return IdleOnScreen("go ClubProfile\nscene ClubProfile"); }, 2);
    return true;
}();

}  // namespace
