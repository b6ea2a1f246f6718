#pragma once
#include <litehtml/litehtml.h>

#include <chrono>
#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

// Resource limits for a web page, far above what real pages need. They protect the client from malformed
// pages that would take too much time or memory.
class PageLimits {
public:
    static constexpr int MaxImages = 200, MaxImports = 50, MaxFontSize = 400, MaxHeight = 1000000;
    static constexpr std::size_t MaxStyleSize = 256 << 10;

    static bool IsTooComplex(const std::string& html);
    static bool IsStyleTooComplex(std::string_view style);

    explicit PageLimits(double seconds = 2);
    // These functions throw a std::length_error if the page exceeds a limit. The time limit applies to the
    // CPU time of the thread, so it doesn't depend on how busy the machine is.
    void CheckTime();
    void CheckTables(const litehtml::element::ptr& page);

private:
    void CheckTable(const litehtml::element::ptr& table);

    double deadline;  // in seconds of the thread's CPU time
    std::chrono::steady_clock::time_point nextCheck;
    std::size_t cellCount = 0;  // number of cells in all tables of the page
};

}  // namespace engine
