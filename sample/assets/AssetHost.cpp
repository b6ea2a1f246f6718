/*
 * Serves files from the build folder over HTTP and can spoil the replies on purpose. Each request
 * takes a snapshot of the current faults, waits for the delay, and then gets either the simulated
 * status or the file that its path maps to, whole or cut in half. Command() changes the faults
 * while other threads handle requests, so both sides go through the mutex.
 */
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

constexpr std::string_view bundleFolder = "Android/", imageFolder = "BannerImage/", pageFolder = "Webview/";

// Returns the file in the build folder that belongs to a request path. The file may not exist.
fs::path FileFor(const std::string& path) {
    const fs::path build = fs::read_symlink("/proc/self/exe").parent_path();
    if (path.starts_with(bundleFolder)) return build / "sample/bundles" / path.substr(bundleFolder.size());
    if (path.starts_with(pageFolder)) return build / "sample" / path;
    // An empty path is never a regular file, so the caller treats other folders like missing
    // files.
    if (!path.starts_with(imageFolder)) return {};

    // Clients request images below a language folder ("BannerImage/text_eng/season.png"). Images without text
    // exist only once, in "BannerImage".
    const fs::path image = build / "bundles" / path;
    // The search starts after "BannerImage/" (12 characters). In "BannerImage/text_eng/season.png"
    // it finds the slash at 20, so the fallback is "BannerImage/season.png". An image in the
    // language folder takes precedence.
    const std::size_t languageEnd = path.find('/', imageFolder.size());
    if (fs::is_regular_file(image) || languageEnd == path.npos) return image;
    return build / "bundles" / imageFolder / path.substr(languageEnd + 1);
}

// Returns nothing if there is no file for the request path.
std::optional<std::vector<std::uint8_t>> ReadRequestedFile(std::string path) {
    path.erase(0, 1);  // the leading slash
    if (!engine::IsSafeRelativeName(path)) return std::nullopt;
    const fs::path file = FileFor(path);
    if (!fs::is_regular_file(file)) return std::nullopt;
    return engine::ReadFile(file);
}

// Closes the connection after sending half of the file.
void SendHalf(const std::string& bytes, const std::string& contentType, httplib::Response& response) {
    // The reply announces the full size. For 1000 bytes, the first call writes 500; the next one
    // has offset 500 and returns false, which makes httplib give up the connection. The lambda
    // owns a copy of the bytes because it runs after Respond() has returned.
    response.set_content_provider(bytes.size(), contentType,
                                  [bytes](std::size_t offset, std::size_t, httplib::DataSink& sink) {
                                      return offset == 0 && sink.write(bytes.data(), bytes.size() / 2);
                                  });
}

}  // namespace

AssetHost::AssetHost()
    : host(std::make_unique<HttpHost>([this](httplib::Server& server) {
          // HttpHost creates a new server at each start and calls this again, so the handler also
          // exists after a restart.
          server.Get("/.*", [this](const auto& request, auto& response) { Respond(request, response); });
      })) {}
AssetHost::~AssetHost() = default;

void AssetHost::Start() { host->Start(); }
void AssetHost::Stop() { host->Stop(); }
std::string AssetHost::Address() const { return host->Address(); }

void AssetHost::Respond(const httplib::Request& request, httplib::Response& response) {
    // One copy for the whole request: a command that arrives during the delay only affects later
    // requests, and the mutex isn't held while sleeping.
    const AssetFaults currentFaults = CurrentFaults();
    std::this_thread::sleep_for(std::chrono::duration<double>(currentFaults.delay));
    if (currentFaults.status) {
        response.status = currentFaults.status;
        return;
    }

    const auto file = ReadRequestedFile(request.path);
    if (!file) {
        response.status = 404;
        return;
    }
    const std::string bytes(file->begin(), file->end()), contentType = "application/octet-stream";
    if (currentFaults.isTruncated)
        SendHalf(bytes, contentType, response);
    else
        response.set_content(bytes, contentType);
}

AssetHost::AssetFaults AssetHost::CurrentFaults() {
    std::lock_guard lock(mutex);
    return faults;
}

std::string AssetHost::Command(const std::string& line) {
    std::istringstream words(line);
    std::string word;
    words >> word;
    // Stopping and starting must happen before the mutex is locked. Stop() waits for running
    // requests, and these need the mutex in CurrentFaults(), so holding it here could block both
    // sides forever.
    if (word == "stop") {
        Stop();
        return "";
    }
    if (word == "start") {
        Start();
        return "";
    }

    constexpr const char* usage = "assets needs stop, start, delay SECONDS, refuse, lack, cut or clear";
    std::lock_guard lock(mutex);
    if (word == "delay") {
        words >> faults.delay;
        if (!words) return usage;
    } else if (word == "refuse" || word == "lack") {
        // Refuse and lack replace each other, while delay and cut stay in force. As long as a
        // status is set, no file is sent, so cut has no visible effect.
        faults.status = word == "refuse" ? 503 : 404;
    } else if (word == "cut") {
        faults.isTruncated = true;
    } else if (word == "clear") {
        faults = {};
    } else {
        return usage;
    }
    return "";
}

}  // namespace sample
