// Measures what the game needs. For commands that look for leaks.
#pragma once

namespace dev {

struct Memory {
    long all = 0;    // in megabytes
    long files = 0;  // the part that contains files, such as fonts and the program itself
};
Memory CurrentMemory();

// Returns the number of objects in all scenes, including inactive ones.
int CountObjects();

}  // namespace dev
