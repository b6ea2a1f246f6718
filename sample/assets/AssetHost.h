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

// The host of everything that clients download as it is: the asset bundles that the build packed, below
// "/Android/", pictures below "/BannerImage/" and web pages below "/Webview/". It can be told to behave
// badly.
class AssetHost {
public:
    AssetHost();
    ~AssetHost();

    void Start();
    void Stop();
    std::string Address() const;

    // The words behind "assets" of a command; see SampleWorld. Empty when they were understood, otherwise
    // what is wrong.
    std::string Command(const std::string& words);

private:
    struct Behaviour {
        double delay = 0;        // seconds before a reply
        int failure = 0;         // the status of every reply
        bool isCutting = false;  // the connection ends in the middle of a reply
    };

    void Answer(const httplib::Request& request, httplib::Response& response);

    std::unique_ptr<HttpHost> host;
    std::mutex mutex;  // guards what follows: replies are given by several threads
    Behaviour behaviour;
};

}  // namespace sample
