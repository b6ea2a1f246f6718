#pragma once
#include <atomic>
#include <cstdint>
#include <string>
#include <string_view>

// Time in the sample world: UTC, in seconds since 1970.
namespace sample {

constexpr std::int64_t secondsOfDay = 86400;

std::int64_t Now();
// Seconds that the sample world is ahead of the system clock. Tours run on a fixed date.
inline std::atomic<std::int64_t> clockAhead = 0;

// Start of the day or week. Weeks begin on Monday.
std::int64_t StartOfDay(std::int64_t time);
std::int64_t StartOfWeek(std::int64_t time);

// The date format of the server's replies.
std::string FormatDate(std::int64_t time);
std::int64_t ParseDate(std::string_view date);  // 0 if there is no date

}  // namespace sample
