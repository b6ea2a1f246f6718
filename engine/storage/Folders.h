#pragma once
#include <string>
#include <string_view>

// The folders for the client's files on the device. Both folders exist, and their paths end with '/'. Use
// engine/storage/File.h to read and write files.
namespace engine {

const std::string& PrivateFolder();     // readable only by this user: settings, identifiers, preferences
const std::string& PersistentFolder();  // larger data that could be downloaded again

// Sets the device folder, which contains both of them, for tests or a second client. By default, it is the
// system's folder for this program.
void SetDeviceFolder(const std::string& folder);

// Returns a separate device folder for a server, inside the default one. Servers can't share a folder,
// because each knows the device by a different identifier.
std::string DeviceFolderOf(std::string_view server);

// Locks the device folder until the program ends, and deletes files left behind by interrupted writes.
// Returns false if another instance is using the folder.
bool LockDeviceFolder();

// Returns true if a name from outside the program is safe as a path below one of the client's folders: it is
// relative and has no "." or ".." parts, backslashes, colons (schemes, drives) or control characters.
bool IsSafeRelativeName(std::string_view name);

}  // namespace engine
