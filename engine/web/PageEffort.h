#pragma once
#include <litehtml/litehtml.h>

#include <chrono>
#include <cstddef>
#include <string_view>

namespace engine {

// Counts what the library does to style a page and to lay it out, and ends it by an error where that would
// take seconds: with unlucky styles the work doubles with every element that lies inside of another.
class PageEffort {
public:
    litehtml::element::ptr Make(std::string_view tag, const litehtml::document::ptr& document);
    void Add(std::size_t steps);

private:
    std::size_t done = 0;
    std::chrono::steady_clock::time_point begin = std::chrono::steady_clock::now();
};

}  // namespace engine
