#pragma once
#include <string>

// The output folder of the current tour. Test screens can save images there, too.
inline std::string screenshotFolder;
