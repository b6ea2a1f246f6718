#pragma once
#include <memory>
#include <string>

namespace sample {

class HttpHost;

// The host of everything that clients download as it is: asset bundles, banners, web pages. For now it serves
// the files of the bundles folder beside the program.
class AssetHost {
public:
    AssetHost();
    ~AssetHost();

    void Start();
    void Stop();
    std::string Address() const;

    // The words behind "assets" of a command. Empty when they were understood, otherwise what is wrong.
    std::string Command(const std::string& words);

private:
    std::unique_ptr<HttpHost> host;
};

}  // namespace sample
