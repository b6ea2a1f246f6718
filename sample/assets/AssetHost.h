#pragma once
#include <memory>
#include <mutex>
#include <string>

namespace httplib {
struct Request;
struct Response;
}  // namespace httplib

namespace sample {

class HttpHost;

// The HTTP server for the files that clients download: asset bundles below "/Android/", images below
// "/BannerImage/" and web pages below "/Webview/". Can simulate failures and slow replies.
class AssetHost {
public:
    AssetHost();
    ~AssetHost();

    void Start();
    void Stop();
    std::string Address() const;

    // Runs one of the "assets" commands that sample/SampleWorld.h describes. `line` doesn't include the word
    // "assets". Returns an error message, or an empty string on success.
    std::string Command(const std::string& line);

private:
    struct AssetFaults {
        double delay = 0;          // seconds before each reply
        int status = 0;            // if not 0, the HTTP status of every reply
        bool isTruncated = false;  // closes the connection after sending half of each file
    };

    void Respond(const httplib::Request& request, httplib::Response& response);
    AssetFaults CurrentFaults();

    std::unique_ptr<HttpHost> host;
    std::mutex mutex;  // guards `faults`, because several threads handle requests
    AssetFaults faults;
};

}  // namespace sample
