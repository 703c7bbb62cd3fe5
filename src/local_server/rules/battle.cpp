// Starts and results of matches.
#include <algorithm>
#include <cstdlib>

#include "config/tables/challenge_clubchairman_conf.h"
#include "config/tables/chapter_conf.h"
#include "config/tables/enums.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/normal_const_parameter.h"
#include "config/tables/rank_score.h"
#include "config/tables/robot.h"
#include "config/tables/robot_numeric_conf.h"
#include "config/tables/settlement_score_conf.h"
#include "config/tables/tower_conf.h"
#include "gameserver/battle.pb.h"
#include "local_server/opponents.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {
namespace {

using Share::MAIN_LEVEL;

// Each match draws the attention of the next club president. After enough matches, the president
// can be challenged for a limited time.
void DrawAttention(PlayerAccount& account) {
    constexpr int ENOUGH = 10;
    Share::Chairperson& state = *account.Snapshot().mutable_chairperson();
    if (!IsOpen(account, Configs::FunctionMark::ChallengeClubchairman) ||
        !Row<ChallengeClubchairmanConfManager>(state.id()) || state.end_at() > PlayerAccount::Now())
        return;
    const int attention = state.attention() < ENOUGH ? state.attention() + 1 : 1;
    state.set_attention(attention);
    state.set_end_at(attention < ENOUGH ? 0
                                        : PlayerAccount::Now() +
                                              Row<NormalConstParameterManager>(1)->ChallengeTime);
    Battle::NotifychairpersonData push;
    *push.mutable_data() = state;
    account.Notify(push);
}

// Counts what missions need from any match.
template <class Report>
void CountDeeds(PlayerAccount& account, const Report& report) {
    DrawAttention(account);
    account.Count(Deed::Smash, report.smash());
    account.Count(Deed::DropShot, report.lobball());
    if (report.result() == Battle::Win) account.Count(Deed::Win);
}

// Stores the reward, which the player can get a second time by watching an advertisement.
void NoteForDoubling(PlayerAccount& account, const PlayerAccount::Items& reward) {
    auto& noted = account.notes["doubled"] = nlohmann::json::array();
    for (const PlayerAccount::Item& item : reward) noted.push_back({item.id(), item.num()});
}

Code StartLevel(PlayerAccount& account, const Battle::StartLevelChallengeReq& request,
                Battle::StartLevelChallengeRsp& answer) {
    const Configs::LevelConf* level = Row<LevelConfManager>(request.levelid());
    const Share::PlayerLv& progress = account.Snapshot().playerlv();
    if (!level || request.leveltype() != MAIN_LEVEL) return PARAM_INVALID;
    const bool isAhead = progress.hasnewchapter() && level->LevelId == progress.bestlv();
    if (level->LevelId > progress.bestlv() || isAhead) return UNLOCK_LV;
    if (!Describe(level->RobotId, *answer.mutable_robot())) return MISS_CONFIG;
    if (!account.Pay({{ItemConfManager::staminaID, level->Consumption}})) return ITEM_NOT_ENOUGH;
    account.notes["level"] = level->LevelId;
    *answer.mutable_playerlv() = progress;
    return SUCCESS;
}

Code EndLevel(PlayerAccount& account, const Battle::EndLevelChallengeReq& request,
              Battle::EndLevelChallengeRsp& answer) {
    Share::PlayerLv& progress = *account.Snapshot().mutable_playerlv();
    const Configs::LevelConf* level = Row<LevelConfManager>(account.TakeStarted("level"));
    answer.set_result(request.result());
    *answer.mutable_playerlv() = progress;
    if (!level) return MISS_DATA;
    CountDeeds(account, request);
    if (request.result() != Battle::Win) return account.notes["lost"] = level->LevelId, SUCCESS;

    std::vector<int> ids = level->ClearAwardId, counts = level->ClearAwardCount;
    const bool isFirst = account.notes.value("beaten", 0) < level->LevelId;
    if (isFirst) {
        account.notes["beaten"] = level->LevelId;
        ids.insert(ids.end(), level->FirstAwardId.begin(), level->FirstAwardId.end());
        counts.insert(counts.end(), level->FirstAwardCount.begin(), level->FirstAwardCount.end());
        ids.push_back(CardOf(account.Snapshot().initcoachid()));
        counts.push_back(level->CoachNum);
    }
    *answer.mutable_reward() = account.GiveTogether(ids, counts);
    NoteForDoubling(account, answer.reward());
    // After the last level, bestlv is one past the end. The first level of a new chapter is locked
    // until the client opens the chapter.
    if (level->LevelId == progress.bestlv()) {
        const Configs::LevelConf* next = Row<LevelConfManager>(level->LevelId + 1);
        progress.set_bestlv(level->LevelId + 1);
        if (next && next->ChapterId != level->ChapterId)
            progress.set_hasnewchapter(true);
        else
            progress.set_curlv(progress.bestlv());
    }
    *answer.mutable_playerlv() = progress;
    return SUCCESS;
}

Code SweepLevel(PlayerAccount& account, const Battle::SweepLevelReq& request,
                Battle::SweepLevelRsp&) {
    const Configs::LevelConf* level = Row<LevelConfManager>(request.levelid());
    if (!level || request.n() < 1 || request.n() > 100) return PARAM_INVALID;
    if (level->LevelId >= account.Snapshot().playerlv().bestlv()) return UNLOCK_LV;
    if (!account.Pay(
            {{ItemConfManager::staminaID, std::int64_t{level->Consumption} * request.n()}}))
        return ITEM_NOT_ENOUGH;
    std::vector<int> counts = level->ClearAwardCount;
    for (int& count : counts) count *= request.n();
    account.Give(level->ClearAwardId, counts, "sweep_level");
    return SUCCESS;
}

Code UnlockNewChapter(PlayerAccount& account, const Battle::UnlockNewChapterReq&,
                      Battle::UnlockNewChapterRsp& answer) {
    Share::PlayerLv& progress = *account.Snapshot().mutable_playerlv();
    const Configs::LevelConf* level = Row<LevelConfManager>(progress.bestlv());
    const Configs::ChapterConf* chapter =
        level ? Row<ChapterConfManager>(level->ChapterId) : nullptr;
    if (!progress.hasnewchapter() || !chapter) return OPERATE_REPEAT;
    if (account.Age() + 1 < chapter->UnlockDays) return LOCK;
    progress.set_hasnewchapter(false);
    progress.set_curlv(progress.bestlv());
    *answer.mutable_playerlv() = progress;
    return SUCCESS;
}

Code ReceiveChapterReward(PlayerAccount& account, const Battle::ReceiveChapterRewardReq&,
                          Battle::ReceiveChapterRewardRsp& answer) {
    const int next = account.notes.value("chapterRewards", 0) + 1;
    const Configs::ChapterConf* chapter = Row<ChapterConfManager>(next);
    const Configs::LevelConf* open = First<LevelConfManager>([&](const Configs::LevelConf& level) {
        return level.ChapterId == next && level.LevelId > account.notes.value("beaten", 0);
    });
    if (!chapter || open) return MISS_DATA;
    account.notes["chapterRewards"] = next;
    *answer.mutable_reward() = account.Give(chapter->ChapterAwardId, chapter->ChapterAwardCount);
    return SUCCESS;
}

// Ranked duels. The robot table has one opponent for each range of scores. The rival is drawn from
// all opponents of about the same power, except the previous rival.
Code StartBattle(PlayerAccount& account, const Battle::StartBattleReq&,
                 Battle::StartBattleRsp& answer) {
    const int score = account.Snapshot().playerdata().rankscore();
    const Configs::Robot* const range = First<RobotManager>([&](const Configs::Robot& row) {
        return row.BossId == 0 && row.ScoreMin <= score && score < row.ScoreMax;
    });
    const Configs::RobotNumericConf* const typical =
        range ? Row<RobotNumericConfManager>(range->IndexId) : nullptr;
    if (!typical) return MISS_CONFIG;
    constexpr float Spread = 0.12f;
    const int last = account.notes.value("lastRival", 0);
    const auto* const rival = DrawFrom(All<RobotNumericConfManager>(), [&](const auto& row) {
        return row.Id != last && std::abs(row.Power() / typical->Power() - 1) <= Spread;
    });
    if (!rival || !Describe(rival->Id, *answer.mutable_robot())) return MISS_CONFIG;
    answer.mutable_robot()->set_cups(score);
    answer.set_rivalscore(score);
    account.notes["duel"] = 1;
    account.notes["lastRival"] = rival->Id;
    return SUCCESS;
}

// Rates a match by the table: actions add points, a flawless match multiplies their sum.
int Rate(const Battle::ReportBattle3Req& report, google::protobuf::Map<int, float>& record) {
    const std::pair<int, int> deeds[] = {{1, report.result() == Battle::Win},
                                         {2, report.selfmatchscore()},
                                         {3, report.smash()},
                                         {4, report.skykill()},
                                         {5, report.keepreturn()},
                                         {6, report.errornum() == 0},
                                         {7, report.rivalmatchscore() == 0}};
    float sum = 0, factor = 1;
    for (const auto& [id, count] : deeds) {
        const Configs::SettlementScoreConf* row = Row<SettlementScoreConfManager>(id);
        if (!row || count == 0) continue;
        record[id] = static_cast<float>(count);
        (static_cast<int>(row->ActionType) == 1 ? sum : factor) += row->ActionScore * count;
    }
    return static_cast<int>(sum * factor);
}

Code ReportBattle(PlayerAccount& account, const Battle::ReportBattle3Req& request,
                  Battle::ReportBattle3Rsp& answer) {
    Player::PlayerData& player = *account.Snapshot().mutable_playerdata();
    answer.set_rankscore(player.rankscore());
    if (account.TakeStarted("duel") == 0) return MISS_DATA;
    CountDeeds(account, request);
    account.Count(Deed::Duel);

    const Configs::RankScore* rank = Row<RankScoreManager>(1);
    for (const Configs::RankScore* row : All<RankScoreManager>())
        if (player.rankscore() >= row->NeedScore) rank = row;
    const bool won = request.result() == Battle::Win;
    const int change = won ? rank->WinScore : -std::min(rank->LoseScore, player.rankscore());
    player.set_rankscore(player.rankscore() + change);
    // Reaching a tier for the first time gives a chest.
    constexpr int COMMON_CHEST = 60001;
    const Configs::RankScore* const next = Row<RankScoreManager>(rank->Id + 1);
    const bool isRise =
        next && player.rankscoremax() < next->NeedScore && player.rankscore() >= next->NeedScore;
    player.set_rankscoremax(std::max(player.rankscoremax(), player.rankscore()));
    answer.set_rankscore(player.rankscore());
    answer.set_rankscorechange(change);
    answer.set_rivalscore(std::max(0, player.rankscore() - 2 * change));
    answer.set_rivalscorechange(-change);

    const int rating = Rate(request, *answer.mutable_record());
    const int best = account.notes.value("bestRating", 0);
    answer.set_battlescore(rating);
    answer.set_isnewrecord(rating > best);
    account.notes["bestRating"] = std::max(rating, best);
    if (won)
        *answer.mutable_reward() =
            account.Give({ItemConfManager::coinID, COMMON_CHEST}, {100 + rating / 10, isRise});
    NoteForDoubling(account, answer.reward());
    return SUCCESS;
}

Code DoubleReward(PlayerAccount& account, const Battle::DoubleRewardReq& request,
                  Battle::DoubleRewardRsp& answer) {
    const nlohmann::json noted = account.notes.value("doubled", nlohmann::json::array());
    if (!noted.is_array() || noted.empty()) return OPERATE_REPEAT;
    if (!account.TakeAdToken(request.adtoken())) return AD_VERIFY_FAIL;
    account.notes["doubled"] = nlohmann::json::array();
    std::vector<int> ids, counts;
    for (const nlohmann::json& item : noted) {
        ids.push_back(item[0]);
        counts.push_back(item[1]);
    }
    *answer.mutable_reward() = account.Give(ids, counts);
    return SUCCESS;
}

Code StartTower(PlayerAccount& account, const Battle::StartTowerChallengeReq&,
                Battle::StartTowerChallengeRsp& answer) {
    const Configs::TowerConf* floor = Row<TowerConfManager>(account.Snapshot().tower());
    if (!floor) return UP_LIMIT;
    if (!Describe(floor->RobotId, *answer.mutable_robot())) return MISS_CONFIG;
    account.notes["tower"] = floor->LayerId;
    return SUCCESS;
}

Code EndTower(PlayerAccount& account, const Battle::EndTowerChallengeReq& request,
              Battle::EndTowerChallengeRsp& answer) {
    const Configs::TowerConf* floor = Row<TowerConfManager>(account.TakeStarted("tower"));
    answer.set_result(request.result());
    answer.set_tower(account.Snapshot().tower());
    if (!floor) return MISS_DATA;
    CountDeeds(account, request);
    if (request.result() != Battle::Win) return SUCCESS;
    *answer.mutable_reward() = account.Give(floor->PassId, floor->PassCount);
    account.Snapshot().set_tower(floor->LayerId + 1);  // one past the end after the last floor
    answer.set_tower(account.Snapshot().tower());
    return SUCCESS;
}

Code StartChairperson(PlayerAccount& account, const Battle::StartchairpersonChallengeReq&,
                      Battle::StartchairpersonChallengeRsp& answer) {
    const auto* challenge =
        Row<ChallengeClubchairmanConfManager>(account.Snapshot().chairperson().id());
    if (!challenge) return MISS_CONFIG;
    if (PlayerAccount::Now() >= account.Snapshot().chairperson().end_at()) return LOCK;
    Share::RobotData& robot = *answer.mutable_robot();
    if (!Describe(challenge->Robotid, robot)) return MISS_CONFIG;
    using enum Configs::Attribute;
    for (const auto& [attribute, factor] : {std::pair(AttributeMove, challenge->Speedmultiply),
                                            {AttributePower, challenge->Strengthmultiply},
                                            {AttributeEndurance, challenge->Endurancemultiply},
                                            {AttributeStamina, challenge->Powermultiply},
                                            {AttributeReaction, challenge->Reactionmultiply}})
        (*robot.mutable_attribute())[static_cast<int>(attribute)] *= factor;
    account.notes["chairperson"] = challenge->Id;
    return SUCCESS;
}

Code EndChairperson(PlayerAccount& account, const Battle::EndchairpersonChallengeReq& request,
                    Battle::EndchairpersonChallengeRsp& answer) {
    const auto* challenge =
        Row<ChallengeClubchairmanConfManager>(account.TakeStarted("chairperson"));
    Share::Chairperson& state = *account.Snapshot().mutable_chairperson();
    answer.set_result(request.result());
    *answer.mutable_chairperson() = state;
    if (!challenge) return MISS_DATA;
    if (request.result() == Battle::Win) {
        *answer.mutable_reward() = account.Give({challenge->RewardId}, {challenge->RewardNum});
        state.set_id(challenge->Id + 1);
        state.set_attention(0);
        state.set_end_at(0);
    }
    CountDeeds(account, request);  // after a win, the match counts for the next president
    *answer.mutable_chairperson() = state;
    return SUCCESS;
}

}  // namespace

void Rules::AddBattle() {
    On(StartLevel);
    On(EndLevel);
    On(SweepLevel);
    On(UnlockNewChapter);
    On(ReceiveChapterReward);
    On(StartBattle);
    On(ReportBattle);
    On(DoubleReward);
    On(StartTower);
    On(EndTower);
    On(StartChairperson);
    On(EndChairperson);
}

}  // namespace server
