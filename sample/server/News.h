#pragma once
#include <cstdint>
#include <string>

namespace sample {

class World;

// The news pages, which follow the world: what they announce is there, and their dates count from today.
struct NewsPage {
    int languageId = 3;
    std::string webFiles;  // the address of their pictures and style sheet
    std::string query;     // what links carry on: language and session
    bool isLoggedIn = false;
    std::string item;  // the key of one; the overview without
};
std::string MakeNewsPage(const World& world, const NewsPage& wanted, std::int64_t now);  // empty: no such

}  // namespace sample
