#pragma once
#include <string>

// Where the tour's pictures go, for screens that take some of their own.
inline std::string pictureFolder;
