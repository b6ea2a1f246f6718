#pragma once
#include <string>
#include <string_view>

// The folders where the client stores files on the device. They always exist, and their paths end with '/'.
// Use engine/storage/File.h to read and write files.
namespace engine {

// The folder for settings, identifiers and preferences, which is readable only by the current user.
const std::string& PrivateFolder();
const std::string& PersistentFolder();  // the folder for asset bundles and other large files

// Sets the device folder, which contains the private and the persistent folder. The default is the
// application data folder of the current user.
void SetDeviceFolder(const std::string& folder);

// Returns a separate device folder for a server. If servers shared a folder, the client would confuse the IDs
// that they assign to the device.
std::string DeviceFolderOf(std::string_view server);

// Locks the device folder until the program ends, and deletes files left behind by interrupted writes.
// Returns false if another instance is using the folder.
bool LockDeviceFolder();

// Returns true if an untrusted name can safely be used as a path inside one of the client's folders: it is
// relative and has no "." or ".." parts, backslashes, colons (schemes, drives) or control characters.
bool IsSafeRelativeName(std::string_view name);

}  // namespace engine
