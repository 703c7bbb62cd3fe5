// The chapters of the story, which group its levels: which chapter the player has reached, and when
// the next one can be unlocked.
#pragma once

#include <string>

namespace Configs {
struct ChapterConf;
}

// Returns the chapter of a level. Levels after the last one belong to the last chapter, levels
// before the first one to the first.
int ChapterOf(int level);
bool IsChapterWon(int chapter);  // whether the player has won all levels of the chapter
const Configs::ChapterConf* CurrentChapter();  // the chapter of the next level to win
bool IsUnlockDateReached(const Configs::ChapterConf& chapter);
std::string UnlockDate(const Configs::ChapterConf& chapter);  // such as "5月3日"
bool IsNewChapterDue();  // whether a new chapter has to be unlocked or introduced
