// Reads and writes files of the game and of the player. Errors name the file.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/files/result.h"

namespace engine {

// Returns the path of a file or folder that lies next to the program's folder. For the program
// /game/bin/play and the name "package", this is /game/package.
std::string BesideProgram(const std::string& name);

struct Folders {
    std::string package;  // the game's own files; never written to
    std::string player;   // saved data of the player
};
// Returns the folders in use. By default, these are "package" next to the program's folder, and a
// folder in the user's home.
const Folders& GetFolders();
// Sets the folders. An empty string leaves a folder unchanged.
void SetFolders(Folders folders);

Result<std::string> ReadFile(const std::string& path);
enum class Readers { Everyone, OwnerOnly };
// Replaces the old file only when the new one is completely on the disk. Returns the error, or an
// empty string. With Readers::OwnerOnly, other users of the machine can read neither the file nor
// its folder.
std::string WriteFile(const std::string& path, std::string_view bytes,
                      Readers readers = Readers::Everyone);
// Returns the paths of all files below a folder, sorted. Empty if there is no such folder.
std::vector<std::string> ListFiles(const std::string& folder);

}  // namespace engine
