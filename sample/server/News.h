#pragma once
#include <cstdint>
#include <string>

namespace sample {

class World;

// A request for a web page with news about the current season and current offers.
struct NewsRequest {
    int languageId = 3;
    std::string webFiles;  // URL of the folder with the images and the style sheet
    std::string query;     // query parameters for links: language and session
    bool isLoggedIn = false;
    std::string itemKey;  // the news item to show; empty: the list of all items
};
// Returns the page as HTML, or an empty string if there is no such news item.
std::string MakeNewsPage(const World& world, const NewsRequest& request, std::int64_t now);

}  // namespace sample
