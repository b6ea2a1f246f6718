#pragma once
#include <string>

// The output folder of the current tour. Test screens can also save images there.
inline std::string screenshotFolder;
