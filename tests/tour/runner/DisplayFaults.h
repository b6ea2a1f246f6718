#pragma once
#include <string>

// Searches the screen for something that a player would notice as a fault on any screen: a text that is cut
// off, has no translation, lacks a name or number, or overlaps another text; or a picture that is missing.
// Returns a description of the first one, or an empty string if there is none. If `expectsNames` is false,
// texts may lack names.
std::string FindDisplayFault(bool expectsNames);
