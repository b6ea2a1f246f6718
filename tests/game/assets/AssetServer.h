#pragma once
#include <httplib.h>

#include <atomic>
#include <mutex>
#include <thread>

#include "engine/storage/File.h"
#include "engine/ui/CanvasGroup.h"
#include "game/assets/AssetBundleManager.h"
#include "tests/game/assets/Bundles.h"
#include "tests/game/core/GameFixture.h"

// A test fixture that runs an asset host on the loopback address. The AssetBundleManager downloads its
// bundles from there.
class AssetServer : public GameFixture {
protected:
    AssetServer() {
        server.set_keep_alive_max_count(1);
        server.Get("/Android/(.*)", [this](const httplib::Request& request, httplib::Response& response) {
            const int concurrent = ++running;
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            {
                std::lock_guard lock(mutex);
                maxConcurrent = std::max(maxConcurrent, concurrent);
                requests.push_back(request.matches[1]);

                auto file = servedFiles.find(request.matches[1]);
                if (file == servedFiles.end())
                    response.status = missingFileStatus;
                else
                    response.set_content(file->second, "application/octet-stream");
            }
            --running;
        });
        const int port = server.bind_to_any_port("127.0.0.1");
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();

        assets = game::AssetBundleManager::Instance();
        assets->Initialize();
        host = "http://127.0.0.1:" + std::to_string(port);
        assets->SetServerURL(host);
        screen = engine::SceneObject::New("Screen")->AddComponent<engine::CanvasGroup>();
    }
    ~AssetServer() {
        engine::World::Clear();
        server.stop();
        thread.join();
    }

    using Names = std::vector<std::string>;

    static std::string BundleOf(const std::string& name) {
        return std::string(engine::AsText(MakeBundle({{"name.txt", name}})));
    }

    // Adds a patch to the table of asset bundles, and its bundles to the files that the server provides. Each
    // bundle contains a text file with the bundle's name.
    void AddPatch(int patch, const std::string& hash, std::vector<Names> partitions) {
        using Structure = game::AssetBundleDataStructure;
        rows.push_back({.PartitionNumber = 1,
                        .AssetBundleName = patch == 0 ? Structure::FirstDownloadDataHashString
                                                      : Structure::PatchDataHashString,
                        .AssetBundleHash = hash,
                        .PatchNumber = patch});

        for (int number = 1; const Names& names : partitions) {
            for (const std::string& name : names) {
                rows.push_back({.PartitionNumber = number, .AssetBundleName = name, .PatchNumber = patch});
                std::lock_guard lock(mutex);
                servedFiles.emplace(name, BundleOf(name));
            }
            ++number;
        }
    }

    engine::RoutineHandle Start(bool isCheck = false) {
        assets->SetAssetBundleVersionDataList(rows);
        return screen->StartRoutine(assets->StartDownloadAssetBundleFlow("common", isCheck));
    }
    // Downloads all pending bundles. Returns the names of the requested files.
    Names Download() {
        auto flow = Start();
        RunUntil([&] { return !flow.IsRunning(); });
        EXPECT_EQ(assets->ProcessState, game::AssetBundleManager::ProcessStateType::None);
        EXPECT_TRUE(assets->ProcessIsDone);
        return TakeRequests();
    }
    void Serve(const std::string& name, const std::string& content) {
        std::lock_guard lock(mutex);
        servedFiles[name] = content;
    }
    // Returns the names of the files requested since the last call.
    Names TakeRequests() {
        std::lock_guard lock(mutex);
        return std::exchange(requests, {});
    }
    // Returns the content of a file on the device, or "none" if the file doesn't exist.
    std::string Stored(const std::string& path) {
        auto bytes = engine::ReadFile(engine::PersistentFolder() + path);
        return bytes ? std::string(bytes->begin(), bytes->end()) : "none";
    }
    std::string StateText() { return Stored("AndroidDownloadStateFileCommon"); }

    // Runs the same check as the title screen. Returns true if the download screen is needed.
    bool CheckFindsDownloads() {
        auto flow = Start(true);
        RunUntil([&] { return !flow.IsRunning(); });

        auto count = screen->StartRoutine(assets->CheckDownload("common"));
        RunUntil([&] { return !count.IsRunning(); });

        game::SaveDataUtility::Set(game::SaveDataUtility::IsFirstDownload, "false");
        return assets->IsDownloadNeeded();
    }

    httplib::Server server;
    std::string host;
    std::thread thread;
    std::mutex mutex;  // guards servedFiles, requests and maxConcurrent
    std::map<std::string, std::string> servedFiles;
    int missingFileStatus = 404;  // HTTP status for unknown files; 503 simulates a failing host
    Names requests;
    int maxConcurrent = 0;
    std::atomic<int> running = 0;

    game::AssetBundleManager::VersionDataList rows;
    engine::Ptr<game::AssetBundleManager> assets;
    engine::Ptr<engine::Component> screen;
};
