#include "sample/assets/AssetHost.h"

#include <httplib.h>

#include <chrono>
#include <filesystem>
#include <sstream>
#include <thread>

#include "engine/storage/File.h"
#include "engine/storage/Folders.h"
#include "sample/HttpHost.h"

namespace sample {
namespace {

namespace fs = std::filesystem;

// Reads the file in the build folder that belongs to a request path. Returns nothing if there is no such
// file.
std::optional<std::vector<std::uint8_t>> ReadRequestedFile(std::string path) {
    fs::path build = fs::read_symlink("/proc/self/exe").parent_path();
    path.erase(0, 1);
    if (!engine::IsSafeRelativeName(path)) return std::nullopt;
    fs::path file = path.starts_with("Android/")       ? build / "sample/bundles" / path.substr(8)
                    : path.starts_with("BannerImage/") ? build / "bundles" / path
                    : path.starts_with("Webview/")     ? build / "sample" / path
                                                       : fs::path();
    // Clients request images below a language folder ("BannerImage/text_eng/season.png"). Images without text
    // exist only once, in "BannerImage".
    if (std::size_t language = path.find('/') + 1; !fs::is_regular_file(file) &&
                                                   path.starts_with("BannerImage/") &&
                                                   path.find('/', language) != path.npos)
        file = build / "bundles/BannerImage" / path.substr(path.find('/', language) + 1);
    if (!fs::is_regular_file(file)) return std::nullopt;
    return engine::ReadFile(file);
}

}  // namespace

AssetHost::AssetHost()
    : host(std::make_unique<HttpHost>([this](httplib::Server& server) {
          server.Get("/.*", [this](const auto& request, auto& response) { Respond(request, response); });
      })) {}
AssetHost::~AssetHost() = default;

void AssetHost::Start() { host->Start(); }
void AssetHost::Stop() { host->Stop(); }
std::string AssetHost::Address() const { return host->Address(); }

void AssetHost::Respond(const httplib::Request& request, httplib::Response& response) {
    AssetFaults currentFaults;
    {
        std::lock_guard lock(mutex);
        currentFaults = faults;
    }
    std::this_thread::sleep_for(std::chrono::duration<double>(currentFaults.delay));
    auto file = currentFaults.status ? std::nullopt : ReadRequestedFile(request.path);
    if (file) {
        std::string bytes(file->begin(), file->end());
        if (!currentFaults.isTruncated) {
            response.set_content(std::move(bytes), "application/octet-stream");
        } else {
            std::size_t size = bytes.size();
            response.set_content_provider(
                size, "application/octet-stream",
                [bytes = std::move(bytes)](std::size_t at, std::size_t, httplib::DataSink& sink) {
                    return at == 0 && sink.write(bytes.data(), bytes.size() / 2);
                });
        }
    } else {
        response.status = currentFaults.status ? currentFaults.status : 404;
    }
}

std::string AssetHost::Command(const std::string& line) {
    std::istringstream words(line);
    std::string word;
    words >> word;
    if (word == "stop" || word == "start") {
        word == "stop" ? Stop() : Start();
        return "";
    }
    std::lock_guard lock(mutex);
    if (word == "delay" && words >> faults.delay) {
    } else if (word == "refuse" || word == "lack") {
        faults.status = word == "refuse" ? 503 : 404;
    } else if (word == "cut") {
        faults.isTruncated = true;
    } else if (word == "clear") {
        faults = {};
    } else {
        return "assets needs stop, start, delay SECONDS, refuse, lack, cut or clear";
    }
    return "";
}

}  // namespace sample
