#include "sample/assets/AssetHost.h"

#include <httplib.h>

#include <filesystem>

#include "sample/HttpHost.h"

namespace sample {

AssetHost::AssetHost()
    : host(std::make_unique<HttpHost>([](httplib::Server& server) {
          auto program = std::filesystem::read_symlink("/proc/self/exe");
          server.set_mount_point("/", program.parent_path() / "bundles");
      })) {}
AssetHost::~AssetHost() = default;

void AssetHost::Start() { host->Start(); }
void AssetHost::Stop() { host->Stop(); }
std::string AssetHost::Address() const { return host->Address(); }

std::string AssetHost::Command(const std::string& words) {
    if (words == "stop")
        Stop();
    else if (words == "start")
        Start();
    else
        return "the asset host only knows stop and start";
    return "";
}

}  // namespace sample
