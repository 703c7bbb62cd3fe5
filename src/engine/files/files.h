// Files of the game and of the player. Paths are plain; a failure names its file.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/files/result.h"
#include "engine/tasks/life.h"

namespace engine {

// What was built with the program stands beside its folder.
std::string BesideProgram(const std::string& name);

struct Folders {
    std::string package;  // what came with the game; never written to
    std::string player;   // where it keeps what belongs to the player
};
// Until they are set: "package" beside the program, and a folder of the user's own.
const Folders& GetFolders();
// Empty ones stay as they are.
void SetFolders(Folders folders);

Result<std::string> ReadFile(const std::string& path);
enum class Readers { Everybody, OwnerAlone };
// Replaces the old file only when the new one is whole on the disk. The error, empty if it went
// well. What only its owner may read makes its folder private too.
std::string WriteFile(const std::string& path, std::string_view bytes,
                      Readers readers = Readers::Everybody);
// All files below a folder, with their paths in order; none when there is no such folder.
std::vector<std::string> ListFiles(const std::string& folder);

// Slow work without the engine in it, on another thread. It is done in a later frame, unless the
// owner has ended.
void InBackground(const Life& owner, std::function<void()> work, std::function<void()> done);
// For runs that have to be the same each time: every frame waits for the work that was begun before
// it.
void FinishWorkEveryFrame(bool always);

}  // namespace engine
