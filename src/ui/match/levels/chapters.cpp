/*
 * Works out the player's place in the story from level numbers and the tables of levels and
 * chapters. BestLv() decides which chapter is current and which are won; whether a chapter may
 * open also depends on the days since registration.
 */
#include "ui/match/levels/chapters.h"

#include <fmt/format.h>

#include <algorithm>
#include <ctime>

#include "config/tables/chapter_conf.h"
#include "config/tables/level_conf.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"

int ChapterOf(int level) {
    // With an empty table, the inner max keeps the upper bound at 1: std::clamp must not get an
    // upper bound below the lower one.
    level = std::clamp(level, 1, std::max(LevelConfManager::GetLength(), 1));
    const Configs::LevelConf* const row = LevelConfManager::Get(level);
    return row ? row->ChapterId : 1;
}

bool IsChapterWon(int chapter) {
    const auto levels = LevelConfManager::ManyByChapterId(chapter);
    // If the last row is level 20, the chapter is won from a BestLv() of 21. Relies on the last
    // row having the highest level.
    return levels && levels.back()->LevelId < Datas().battleLvData->BestLv();
}

const Configs::ChapterConf* CurrentChapter() {
    return ChapterConfManager::Get(ChapterOf(Datas().battleLvData->BestLv()));
}

bool IsUnlockDateReached(const Configs::ChapterConf& chapter) {
    // RegisterDay() can fall again when the player travels to another time zone. Chapters that are
    // already open stay open.
    return chapter.ChapterId <= ChapterOf(Datas().battleLvData->CurLv()) ||
           Datas().userData->RegisterDay() >= chapter.UnlockDays;
}

std::string UnlockDate(const Configs::ChapterConf& chapter) {
    const std::time_t registered = Datas().userData->registerTime;
    std::tm date = *std::localtime(&registered);
    // The day of registration is day 1. mktime() carries surplus days into the next month: May 30
    // with UnlockDays 4 gives May 33, which becomes June 2.
    date.tm_mday += chapter.UnlockDays - 1;
    date.tm_hour = 12;  // noon, so that a change to summer time can't change the date
    std::mktime(&date);
    return fmt::format("{}月{}日", date.tm_mon + 1, date.tm_mday);
}

bool IsNewChapterDue() {
    const BattleLvData& levels = *Datas().battleLvData;
    const Configs::ChapterConf* const next = CurrentChapter();
    const bool isReached = levels.data && levels.data->hasNewChapter;
    return next && (levels.IsChapterUnseen() || (isReached && IsUnlockDateReached(*next)));
}
