#pragma once
#include <atomic>
#include <cstdint>
#include <string>
#include <string_view>

// Functions for the time in the sample world. All times are in seconds since 1970, UTC.
namespace sample {

constexpr std::int64_t secondsPerDay = 86400;

std::int64_t Now();
// How far the sample world is ahead of the system clock, in seconds. Tests set it to run on a fixed date.
inline std::atomic<std::int64_t> clockOffset = 0;

// Return the first or last second of the day or week that contains `time`. Days begin at midnight in the
// player's time zone, and weeks on Monday.
std::int64_t StartOfDay(std::int64_t time);
std::int64_t EndOfDay(std::int64_t time);
std::int64_t StartOfWeek(std::int64_t time);
std::int64_t EndOfWeek(std::int64_t time);
int DaysBetween(std::int64_t from, std::int64_t to);  // the number of midnights
// Returns true if two days or two weeks are the same. Their starts can differ by a few hours, because players
// can travel to another time zone.
bool IsSamePeriod(std::int64_t start, std::int64_t otherStart);

// Convert between a time and the date format of requests and replies ("2026-12-24 13:46:00").
std::string FormatDate(std::int64_t time);
std::int64_t ParseDate(std::string_view date);  // returns 0 if the date is empty or invalid

}  // namespace sample
