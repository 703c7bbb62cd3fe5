// The chapters of the story.
#pragma once

#include <string>

namespace Configs {
struct ChapterConf;
}

// Of a level; behind the last level it is still the last chapter, before the first the first.
int ChapterOf(int level);
bool IsChapterWon(int chapter);                               // to its last level
const Configs::ChapterConf* PresentChapter();                 // the one of the next level to win
bool IsItsDay(const Configs::ChapterConf& chapter);           // on which this player may begin it
std::string UnlockDate(const Configs::ChapterConf& chapter);  // that day, as "5月3日"
bool IsNewChapterDue();  // it is to be unlocked and to introduce itself
