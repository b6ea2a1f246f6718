#pragma once
#include <string>
#include <string_view>

// Where the client keeps its files on the device. Both folders exist and end with a '/'. Whole files are read
// and written with engine/storage/File.h.
namespace engine {

const std::string& PrivateFolder();     // for this program alone: settings, identifiers, preferences
const std::string& PersistentFolder();  // larger data that could be fetched again

// Puts both folders into another one: a test's own, or that of a second client. Until then it is the place
// that the system has for this program.
void SetDeviceFolder(const std::string& folder);

// The folder of one server's client inside the usual place: each server knows the device by another
// identifier.
std::string DeviceFolderOf(std::string_view server);

// Makes this program the only one on its device folder until it ends, and clears away what killed writes
// left. False: another one runs there.
bool ClaimDeviceFolder();

// Whether a name from outside may become a path below a folder of ours: relative, without "." and ".." parts,
// backslashes, colons (schemes, drives) and control characters.
bool IsSafeRelativeName(std::string_view name);

}  // namespace engine
