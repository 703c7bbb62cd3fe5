// Functions for the chapters of the story.
#pragma once

#include <string>

namespace Configs {
struct ChapterConf;
}

// Returns the chapter of a level. Levels after the last one belong to the last chapter, levels
// before the first one to the first.
int ChapterOf(int level);
bool IsChapterWon(int chapter);                // up to its last level
const Configs::ChapterConf* CurrentChapter();  // with the next level to win
bool IsUnlockDateReached(
    const Configs::ChapterConf& chapter);  // whether this player may start it today
std::string UnlockDate(const Configs::ChapterConf& chapter);  // such as "5月3日"
bool IsNewChapterDue();                                       // it has to be unlocked or introduced
