// Downloads 200 asset bundles of 1 MB from the loopback address on the download screen, at 30 frames per
// second. Counts the frames until all bundles are stored (at least 200, since one download starts per frame)
// and measures the time of the longest frame, excluding drawing.
#include <benchmark/benchmark.h>
#include <httplib.h>

#include <chrono>
#include <filesystem>
#include <random>
#include <thread>

#include "bench/FrameWithoutDrawing.h"
#include "engine/core/World.h"
#include "engine/storage/Folders.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/DeploymentSettings.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "generated/masterdata/m_assetbundle_version_android_generated.h"
#include "sample/HttpHost.h"
#include "tests/game/assets/Bundles.h"

namespace {

using Clock = std::chrono::steady_clock;

constexpr int bundleCount = 200;
constexpr double frameLength = 33;  // in milliseconds

// Returns the master table that lists the bundles to download. Its first row contains the hash of the files
// for the first download.
std::vector<std::uint8_t> BundleTable() {
    flatbuffers::FlatBufferBuilder builder;
    std::vector<flatbuffers::Offset<MasterData::AssetBundleVersionAndroidServer>> rows;
    for (int i = 0; i <= bundleCount; ++i) {
        const std::string name = i == 0 ? "FirstDownloadDataHashString" : "common/b" + std::to_string(i);
        rows.push_back(
            MasterData::CreateAssetBundleVersionAndroidServerDirect(builder, i + 1, 1, name.c_str(), "hash"));
    }
    builder.Finish(MasterData::CreateAssetBundleVersionAndroidsServerDirect(builder, &rows));
    return {builder.GetBufferPointer(), builder.GetBufferPointer() + builder.GetSize()};
}

std::string IncompressibleBundle() {
    std::string noise(1 << 20, ' ');
    std::mt19937 random;
    for (char& byte : noise) byte = static_cast<char>(random());
    const auto bytes = MakeBundle({{"noise.bytes", noise}});
    return {bytes.begin(), bytes.end()};
}

// Runs a frame and sleeps until its 33 ms have passed. Returns the duration without the sleep, in
// milliseconds.
double RunFrameInRealTime() {
    const auto start = Clock::now();
    RunFrameWithoutDrawing();
    const auto end = Clock::now();
    std::this_thread::sleep_until(start + std::chrono::microseconds(33333));
    return std::chrono::duration<double, std::milli>(end - start).count();
}

struct FrameTimes {
    int count = 0;
    int lateCount = 0;   // number of frames that took longer than frameLength
    double longest = 0;  // in milliseconds

    void Add(double duration) {
        ++count;
        if (duration > frameLength) ++lateCount;
        longest = std::max(longest, duration);
    }
};

// Downloads all bundles on the download screen. Returns false if this takes more than 1,000 frames.
bool DownloadBundles(FrameTimes& times) {
    engine::World::LoadScene("Download");
    const auto assets = game::AssetBundleManager::Instance();
    for (int i = 0; i < 1000 && assets->DownloadPartitionProgress < bundleCount; ++i) {
        const double duration = RunFrameInRealTime();
        const bool hasStarted = assets->DownloadPartitionProgress > 0;
        if (hasStarted) times.Add(duration);
    }
    return assets->DownloadPartitionProgress >= bundleCount;
}

void DownloadOf200Bundles(benchmark::State& state) {
    const std::string folder = (std::filesystem::temp_directory_path() / "download-bench").string();
    const std::string bundle = IncompressibleBundle();
    sample::HttpHost host([&bundle](httplib::Server& server) {
        server.Get("/Android/.*", [&bundle](const auto&, httplib::Response& response) {
            response.set_content(bundle, "application/octet-stream");
        });
    });
    host.Start();
    game::DeploymentSettings::Set("passphrase", "grass");

    FrameTimes times;
    for (auto _ : state) {
        std::filesystem::remove_all(folder);
        engine::SetDeviceFolder(folder);
        game::DatabaseManager::Instance()->LoadMasterDataFromBinary(BundleTable(),
                                                                    "m_assetbundle_version_android");
        game::GameManager::Instance()->AssetBundleHostName = host.Address();
        if (!DownloadBundles(times)) state.SkipWithError("the download didn't finish in time");
        engine::World::Clear();
    }

    state.counters["frames"] = benchmark::Counter(times.count, benchmark::Counter::kAvgIterations);
    state.counters["longest frame, ms"] = times.longest;
    state.counters["late frames"] = times.lateCount;
    std::filesystem::remove_all(folder);
}
BENCHMARK(DownloadOf200Bundles)->Unit(benchmark::kMillisecond)->Iterations(3);

}  // namespace
