#pragma once
#include <litehtml/litehtml.h>

#include <chrono>
#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

// What a page may take: far more than any needs. Whoever goes beyond forgot to end something, or wrote a few
// lines whose work doubles with each of them. Most of it is a matter of time; the rest would take all memory
// at once, or more calls inside of each other than a thread can hold.
class PageLimits {
public:
    static constexpr int MaxPictures = 200, MaxImports = 50, MaxFontSize = 400, MaxHeight = 1000000;
    static constexpr std::size_t MaxStyleSize = 256 << 10;

    static bool IsEndless(const std::string& text);      // of a page, as it came
    static bool IsEndlessStyle(std::string_view style);  // one of its style sheets

    explicit PageLimits(double seconds = 2);
    // These end the page by a std::length_error. The time is that of the thread's own work: on a busy machine
    // a page takes no more of it.
    void CheckTime();
    void CheckTables(const litehtml::element::ptr& page);

private:
    void CheckTable(const litehtml::element::ptr& table);

    double end;
    std::chrono::steady_clock::time_point nextLook;
    std::size_t places = 0;  // in the page's tables
};

}  // namespace engine
