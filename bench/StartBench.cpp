// Measures the client's start, as a player sees it, and its CPU time while idle. Each baseline is measured in
// the same run: an empty window with the same libraries, also rendered in software. `ratio` must stay below
// `limit`.
//
// build/play/run_bench --benchmark_filter='Title|RestOn' --benchmark_counters_tabular=true
#include <benchmark/benchmark.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <thread>

#include "bench/window/XvfbProgram.h"

namespace {

namespace fs = std::filesystem;

const fs::path built = fs::read_symlink("/proc/self/exe").parent_path();
const XvfbProgram::Command client = {built / "client"}, bareWindow = {built / "bare_window"};

// Returns a device folder that the game has already been started with.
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
    double duration, baseline;  // milliseconds
};

// Compares the best of several runs, because other programs on the machine can only add time.
void Compare(benchmark::State& state, double limit, Times (*run)()) {
    Times best{1e9, 1e9};
    try {
        Device();
        for (auto _ : state) {
            const Times times = run();
            best = {std::min(best.duration, times.duration), std::min(best.baseline, times.baseline)};
            state.SetIterationTime(times.duration / 1000);
        }
    } catch (const std::exception& error) {
        return state.SkipWithError(error.what());
    }
    state.counters["best"] = best.duration;
    state.counters["baseline"] = best.baseline;
    state.counters["ratio"] = best.duration / best.baseline;
    state.counters["limit"] = limit;
}

double BareWindowsPicture() { return XvfbProgram(bareWindow, Device()).WaitForFirstFrame(); }

Times FirstPicture() { return {XvfbProgram(client, Device()).WaitForFirstFrame(), BareWindowsPicture()}; }
Times TapPrompt() { return {XvfbProgram(client, Device()).WaitForTitlePrompt(), BareWindowsPicture()}; }

// Runs the `play` script when everything is already built. The baseline is one second.
Times PlayCommand() {
    const fs::path play = built.parent_path().parent_path() / "play";
    return {XvfbProgram({play}, Device()).WaitForFirstFrame(), 1000};
}

// Returns the CPU time per frame of both programs, measured simultaneously.
Times Rest(const XvfbProgram& game, const XvfbProgram& bare, int secondsBefore) {
    using std::chrono::seconds;
    std::this_thread::sleep_for(seconds(secondsBefore));
    const Times before{game.ProcessorTime(), bare.ProcessorTime()};
    std::this_thread::sleep_for(seconds(3));
    return {(game.ProcessorTime() - before.duration) / 90, (bare.ProcessorTime() - before.baseline) / 90};
}

Times RestOnTitle(bool isHidden) {
    XvfbProgram bare(bareWindow, Device()), game(client, Device());
    game.WaitForTitlePrompt();
    if (isHidden) game.HideWindow();
    return Rest(game, bare, 2);
}

// Measures the CPU time on a screen. `commands` are tour commands that lead there from the home screen. The
// measurement begins after all figures have played their idle animations once.
Times RestOnScreen(const char* commands) {
    const fs::path folder = fs::path(Device()) / "tour", script = folder / "rest.tour";
    fs::remove_all(folder);
    fs::create_directories(folder);
    std::ofstream(script) << "server know\ndownloaded\nsave language 3\nsee Prompt\ntap StartArea\n"
                          << "tap GuestButton\nscene Home\n"
                          << commands << "\nrun 2\npicture there\nrest 60\n";
    XvfbProgram bare(bareWindow, Device()), game({built / "tour", script, folder, folder / "device"}, folder);
    game.WaitForFile(folder / "there.png");
    return Rest(game, bare, 10);
}

void Add(const char* name, double limit, Times (*run)(), int runs) {
    benchmark::RegisterBenchmark(name, Compare, limit, run)
        ->Iterations(runs)
        ->UseManualTime()
        ->Unit(benchmark::kMillisecond);
}

const bool areAdded = [] {
    Add("TitleFirstPicture", 2, FirstPicture, 10);
    Add("TitleTapPrompt", 4, TapPrompt, 10);
    Add("TitlePlayCommand", 1, PlayCommand, 10);
    Add(
        "TitleFrameAtRest", 3, [] { return RestOnTitle(false); }, 3);
    Add(
        "TitleFrameWhileHidden", 0.2, [] { return RestOnTitle(true); }, 3);
    Add(
        "RestOnHome", 3, [] { return RestOnScreen(""); }, 2);
    Add(
        "RestOnSquad", 3,
        [] { return RestOnScreen("tap Tabs/switch1\nrun 0.6\ntap ChallengeSquad\nscene Squad"); }, 2);
    Add(
        "RestOnClubProfile", 3, [] { return RestOnScreen("go ClubProfile\nscene ClubProfile"); }, 2);
    return true;
}();

}  // namespace
