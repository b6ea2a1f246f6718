// The client's start and its rest, as a player sees them, each beside the measure in the same run: a bare
// window of the same libraries, drawn by the processor, too. `ratio` is to stay below `limit`.
// build/play/run_bench --benchmark_filter='Title|RestOn' --benchmark_counters_tabular=true
#include <benchmark/benchmark.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <thread>

#include "bench/window/SeenProgram.h"

namespace {

namespace fs = std::filesystem;

const fs::path built = fs::read_symlink("/proc/self/exe").parent_path();
const SeenProgram::Command client = {built / "client"}, bareWindow = {built / "bare_window"};

// One on which the game has been started before.
const std::string& Device() {
    static const std::string folder = [] {
        const fs::path path = fs::temp_directory_path() / "start-bench";
        fs::remove_all(path);
        fs::create_directories(path);
        SeenProgram(client, path).UntilPrompt();
        return path.string();
    }();
    return folder;
}

struct Times {
    double taken, measure;  // milliseconds
};

// The best of several runs counts: whatever else runs on the machine only adds.
void Compare(benchmark::State& state, double limit, Times (*run)()) {
    Times best{1e9, 1e9};
    try {
        Device();
        for (auto _ : state) {
            const Times times = run();
            best = {std::min(best.taken, times.taken), std::min(best.measure, times.measure)};
            state.SetIterationTime(times.taken / 1000);
        }
    } catch (const std::exception& error) {
        return state.SkipWithError(error.what());
    }
    state.counters["best"] = best.taken;
    state.counters["measure"] = best.measure;
    state.counters["ratio"] = best.taken / best.measure;
    state.counters["limit"] = limit;
}

double BareWindowsPicture() { return SeenProgram(bareWindow, Device()).UntilPicture(); }

Times FirstPicture() { return {SeenProgram(client, Device()).UntilPicture(), BareWindowsPicture()}; }
Times TapPrompt() { return {SeenProgram(client, Device()).UntilPrompt(), BareWindowsPicture()}; }

// Already built; the measure is a second.
Times PlayCommand() {
    const fs::path play = built.parent_path().parent_path() / "play";
    return {SeenProgram({play}, Device()).UntilPicture(), 1000};
}

// Processor time a frame, of both at once.
Times Rest(const SeenProgram& game, const SeenProgram& bare, int secondsBefore) {
    using std::chrono::seconds;
    std::this_thread::sleep_for(seconds(secondsBefore));
    const Times before{game.ProcessorTime(), bare.ProcessorTime()};
    std::this_thread::sleep_for(seconds(3));
    return {(game.ProcessorTime() - before.taken) / 90, (bare.ProcessorTime() - before.measure) / 90};
}

Times RestOnTitle(bool isHidden) {
    SeenProgram bare(bareWindow, Device()), game(client, Device());
    game.UntilPrompt();
    if (isHidden) game.HideWindow();
    return Rest(game, bare, 2);
}

// A tour goes there from the home screen, by these commands. Figures have gone through their loops by then.
Times RestOnScreen(const char* way) {
    const fs::path folder = fs::path(Device()) / "tour", script = folder / "rest.tour";
    fs::remove_all(folder);
    fs::create_directories(folder);
    std::ofstream(script) << "server know\ndownloaded\nsave language 3\nsee Prompt\ntap StartArea\n"
                          << "tap GuestButton\nscene Home\n"
                          << way << "\nrun 2\npicture there\nrest 60\n";
    SeenProgram bare(bareWindow, Device()), game({built / "tour", script, folder, folder / "device"}, folder);
    game.UntilFile(folder / "there.png");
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
