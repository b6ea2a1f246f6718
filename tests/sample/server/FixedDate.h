#pragma once
#include "sample/server/Clock.h"

// Starts the sample world at the same time on every day. Its opponents, seasons and missions, and the
// footballers' condition depend on the date.
struct FixedDate {
    FixedDate() { sample::clockOffset += sample::ParseDate("2026-12-24 13:46:00") - sample::Now(); }
    ~FixedDate() { sample::clockOffset = 0; }
};
