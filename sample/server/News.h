#pragma once
#include <cstdint>
#include <string>

namespace sample {

class World;

// A request for a news page. The pages announce what is currently available in the world, with dates relative
// to today.
struct NewsPage {
    int languageId = 3;
    std::string webFiles;  // URL of the images and the style sheet
    std::string query;     // query parameters for links: language and session
    bool isLoggedIn = false;
    std::string item;  // key of a single news item; empty: the overview
};
// Returns an empty string if there is no such item.
std::string MakeNewsPage(const World& world, const NewsPage& request, std::int64_t now);

}  // namespace sample
