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

// Serves the files that clients download: asset bundles below "/Android/", images below "/BannerImage/" and
// web pages below "/Webview/". Commands make it fail or respond slowly.
class AssetHost {
public:
    AssetHost();
    ~AssetHost();

    void Start();
    void Stop();
    std::string Address() const;

    // Runs a command, without its first word "assets"; see SampleWorld. Returns an error message, or an empty
    // string on success.
    std::string Command(const std::string& words);

private:
    struct AssetFaults {
        double delay = 0;          // seconds before each reply
        int status = 0;            // HTTP status of every reply; 0: none
        bool isTruncated = false;  // each reply is cut off in the middle
    };

    void Answer(const httplib::Request& request, httplib::Response& response);

    std::unique_ptr<HttpHost> host;
    std::mutex mutex;  // guards `faults`: requests are handled on several threads
    AssetFaults faults;
};

}  // namespace sample
