#pragma once
#include <atomic>
#include <cstdint>
#include <string>
#include <string_view>

// Times of the sample world: universal ones, in seconds since 1970.
namespace sample {

constexpr std::int64_t secondsOfDay = 86400;

std::int64_t Now();
inline std::atomic<std::int64_t> clockAhead = 0;  // of the machine's clock: tours have a day of their own

// The first second of that day or week. Weeks begin on Mondays.
std::int64_t StartOfDay(std::int64_t time);
std::int64_t StartOfWeek(std::int64_t time);

// Dates as the server writes them.
std::string DateText(std::int64_t time);
std::int64_t TimeOf(std::string_view date);  // 0 for none

}  // namespace sample
