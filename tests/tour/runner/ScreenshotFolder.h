#pragma once
#include <string>

// Output folder of the tour, for test screens that save images of their own.
inline std::string screenshotFolder;
