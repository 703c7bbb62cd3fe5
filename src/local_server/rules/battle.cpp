// Rules for matches: what they cost, who the opponent is, and the rewards for the result.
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
#include "gameserver/player.pb.h"
#include "local_server/opponents.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {
namespace {

using Share::MAIN_LEVEL;

void NotifyPresident(PlayerAccount& account) {
    Battle::NotifychairpersonData notification;
    *notification.mutable_data() = account.Snapshot().chairperson();
    account.Notify(notification);
}

// After a number of matches, the player can challenge a club president, a special opponent, for a
// limited time. Counts a match for this challenge.
void CountMatchForPresident(PlayerAccount& account) {
    constexpr int MatchesNeeded = 10;
    Share::Chairperson& state = *account.Snapshot().mutable_chairperson();
    if (!IsOpen(account, Configs::FunctionMark::ChallengeClubchairman) ||
        !Row<ChallengeClubchairmanConfManager>(state.id()) || state.end_at() > ServerTime())
        return;
    const int attention = state.attention() < MatchesNeeded ? state.attention() + 1 : 1;
    state.set_attention(attention);
    state.set_end_at(attention < MatchesNeeded
                         ? 0
                         : ServerTime() + Row<NormalConstParameterManager>(1)->ChallengeTime);
    NotifyPresident(account);
}

// Counts the player's actions in a match, for missions.
template <class Report>
void CountActions(PlayerAccount& account, const Report& report) {
    CountMatchForPresident(account);
    account.Count(PlayerAction::Smash, report.smash());
    account.Count(PlayerAction::DropShot, report.lobball());
    if (report.result() == Battle::Win) account.Count(PlayerAction::Win);
}

// Stores the reward of a match, because the player can get it a second time by watching an
// advertisement.
void StoreRepeatableReward(PlayerAccount& account, const PlayerAccount::Items& reward) {
    account.progress.repeatableReward.clear();
    for (const PlayerAccount::Item& item : reward)
        account.progress.repeatableReward.push_back({item.id(), static_cast<int>(item.num())});
}

// Fills in the opponent of a match. Returns false if there is no such opponent.
bool SetOpponent(PlayerAccount& account, int id, Share::RobotData& robot) {
    account.progress.lastOpponent = id;
    return FillRobot(id, robot);
}

Code StartLevel(PlayerAccount& account, const Battle::StartLevelChallengeReq& request,
                Battle::StartLevelChallengeRsp& response) {
    const Configs::LevelConf* level = Row<LevelConfManager>(request.levelid());
    const Share::PlayerLv& progress = account.Snapshot().playerlv();
    if (!level || request.leveltype() != MAIN_LEVEL) return PARAM_INVALID;
    const bool isInLockedChapter = progress.hasnewchapter() && level->LevelId == progress.bestlv();
    if (level->LevelId > progress.bestlv() || isInLockedChapter) return UNLOCK_LV;
    if (!SetOpponent(account, level->RobotId, *response.mutable_robot())) return MISS_CONFIG;
    if (!account.Pay({{ItemConfManager::staminaID, level->Consumption}})) return ITEM_NOT_ENOUGH;
    account.progress.startedLevel = level->LevelId;
    *response.mutable_playerlv() = progress;
    return SUCCESS;
}

Code EndLevel(PlayerAccount& account, const Battle::EndLevelChallengeReq& request,
              Battle::EndLevelChallengeRsp& response) {
    Share::PlayerLv& progress = *account.Snapshot().mutable_playerlv();
    const Configs::LevelConf* level =
        Row<LevelConfManager>(account.EndMatch(account.progress.startedLevel));
    response.set_result(request.result());
    *response.mutable_playerlv() = progress;
    if (!level) return MISS_DATA;
    if (IsUnplayed(request)) {
        account.Give({ItemConfManager::staminaID}, {level->Consumption});
        return SUCCESS;
    }
    CountActions(account, request);
    if (request.result() != Battle::Win) return SUCCESS;

    std::vector<int> ids = level->ClearAwardId, counts = level->ClearAwardCount;
    const bool isFirst = level->LevelId == progress.bestlv();
    if (isFirst) {
        ids.insert(ids.end(), level->FirstAwardId.begin(), level->FirstAwardId.end());
        counts.insert(counts.end(), level->FirstAwardCount.begin(), level->FirstAwardCount.end());
        ids.push_back(CardOfCoach(account.Snapshot().initcoachid()));
        counts.push_back(level->CoachNum);
    }
    *response.mutable_reward() = account.GiveMerged(ids, counts);
    StoreRepeatableReward(account, response.reward());
    // bestlv is the level after the last one won, even if there is no such level. curlv is the
    // level that the player can play next. It stays at the end of a chapter until the client opens
    // the next chapter.
    if (isFirst) {
        const Configs::LevelConf* next = Row<LevelConfManager>(level->LevelId + 1);
        progress.set_bestlv(level->LevelId + 1);
        if (next && next->ChapterId != level->ChapterId)
            progress.set_hasnewchapter(true);
        else
            progress.set_curlv(progress.bestlv());
    }
    *response.mutable_playerlv() = progress;
    return SUCCESS;
}

Code SweepLevel(PlayerAccount& account, const Battle::SweepLevelReq& request,
                Battle::SweepLevelRsp&) {
    const Configs::LevelConf* level = Row<LevelConfManager>(request.levelid());
    if (!level || request.n() < 1 || request.n() > MaxRepetitions) return PARAM_INVALID;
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
                      Battle::UnlockNewChapterRsp& response) {
    Share::PlayerLv& progress = *account.Snapshot().mutable_playerlv();
    const Configs::LevelConf* level = Row<LevelConfManager>(progress.bestlv());
    const Configs::ChapterConf* chapter =
        level ? Row<ChapterConfManager>(level->ChapterId) : nullptr;
    if (!progress.hasnewchapter()) return OPERATE_REPEAT;
    // There is no chapter if the player has won the last level by editing the saved account.
    if (chapter && account.DaysSinceRegistration() + 1 < chapter->UnlockDays) return LOCK;
    progress.set_hasnewchapter(false);
    progress.set_curlv(progress.bestlv());
    *response.mutable_playerlv() = progress;
    return SUCCESS;
}

// Gives the rewards of all completed chapters that were not given yet. Usually this is one. There
// are more if the client has missed the end of a chapter, for example because it lost the
// connection.
Code ReceiveChapterReward(PlayerAccount& account, const Battle::ReceiveChapterRewardReq&,
                          Battle::ReceiveChapterRewardRsp& response) {
    int& rewarded = account.progress.rewardedChapters;
    while (const Configs::ChapterConf* next = Row<ChapterConfManager>(rewarded + 1)) {
        const bool isWon = !First<LevelConfManager>([&](const Configs::LevelConf& level) {
            return level.ChapterId == next->ChapterId && level.LevelId > account.WonLevel();
        });
        if (!isWon) break;
        ++rewarded;
        response.mutable_reward()->MergeFrom(
            account.Give(next->ChapterAwardId, next->ChapterAwardCount));
    }
    return response.reward().empty() ? MISS_DATA : SUCCESS;
}

// Starts a ranked duel. The table Robot names a typical opponent for each range of scores. The
// actual opponent is drawn from all opponents with about the same power, except those of the last
// match and the last duel.
Code StartBattle(PlayerAccount& account, const Battle::StartBattleReq&,
                 Battle::StartBattleRsp& response) {
    const int score = account.Snapshot().playerdata().rankscore();
    const Configs::Robot* const scoreRange = First<RobotManager>([&](const Configs::Robot& row) {
        return row.BossId == 0 && row.ScoreMin <= score && score < row.ScoreMax;
    });
    const Configs::RobotNumericConf* const averageOpponent =
        scoreRange ? Row<RobotNumericConfManager>(scoreRange->IndexId) : nullptr;
    if (!averageOpponent) return MISS_CONFIG;
    constexpr float MaxDifference = 0.12f;
    PlayerProgress& progress = account.progress;
    const auto* const opponent = DrawRow(Rows<RobotNumericConfManager>(), [&](const auto& row) {
        return row.Id != progress.lastOpponent && row.Id != progress.lastDuelOpponent &&
               std::abs(row.Power() / averageOpponent->Power() - 1) <= MaxDifference;
    });
    if (!opponent || !SetOpponent(account, opponent->Id, *response.mutable_robot()))
        return MISS_CONFIG;
    response.mutable_robot()->set_cups(score);
    response.set_rivalscore(score);
    progress.lastDuelOpponent = opponent->Id;
    progress.startedDuel = 1;
    return SUCCESS;
}

// Calculates the rating of a match from the table SettlementScoreConf: some actions add points,
// others, such as a match without errors, multiply the sum.
int CalculateRating(const Battle::ReportBattle3Req& report,
                    google::protobuf::Map<int, float>& record) {
    // A player who gives up, or lets all shuttles fall, makes no errors either. This is no
    // achievement, so only winners are praised for it.
    const bool won = report.result() == Battle::Win;
    const std::pair<int, int> actions[] = {{1, won},
                                           {2, report.selfmatchscore()},
                                           {3, report.smash()},
                                           {4, report.skykill()},
                                           {5, report.keepreturn()},
                                           {6, won && report.errornum() == 0},
                                           {7, won && report.rivalmatchscore() == 0}};
    float points = 0, factor = 1;
    for (const auto& [id, count] : actions) {
        const Configs::SettlementScoreConf* row = Row<SettlementScoreConfManager>(id);
        if (!row || count == 0) continue;
        const bool addsPoints = row->ActionType == Configs::ResultAction::ResultActionType1;
        record[id] = static_cast<float>(count);
        (addsPoints ? points : factor) += row->ActionScore * count;
    }
    constexpr float Highest = 1e9f;  // the numbers come from the client, and may be too high
    return static_cast<int>(std::clamp(points * factor, 0.0f, Highest));
}

Code ReportBattle(PlayerAccount& account, const Battle::ReportBattle3Req& request,
                  Battle::ReportBattle3Rsp& response) {
    Player::PlayerData& player = *account.Snapshot().mutable_playerdata();
    response.set_rankscore(player.rankscore());
    if (account.EndMatch(account.progress.startedDuel) == 0) return MISS_DATA;
    CountActions(account, request);
    account.Count(PlayerAction::Duel);

    const Configs::RankScore* rank = Row<RankScoreManager>(1);
    for (const Configs::RankScore* row : Rows<RankScoreManager>())
        if (player.rankscore() >= row->NeedScore) rank = row;
    const bool won = request.result() == Battle::Win;
    // Both players had the same score before the duel: see StartBattle().
    const int score = player.rankscore();
    const auto changeOf = [&](bool isWinner) {
        return isWinner ? rank->WinScore : -std::min(rank->LoseScore, score);
    };
    const int change = changeOf(won), rivalChange = changeOf(!won);
    player.set_rankscore(score + change);
    // The player gets this chest for reaching a tier of the ranked duels for the first time.
    constexpr int CommonChest = 60001;
    const Configs::RankScore* const next = Row<RankScoreManager>(rank->Id + 1);
    const bool hasNewTier =
        next && player.rankscoremax() < next->NeedScore && player.rankscore() >= next->NeedScore;
    player.set_rankscoremax(std::max(player.rankscoremax(), player.rankscore()));
    response.set_rankscore(player.rankscore());
    response.set_rankscorechange(change);
    response.set_rivalscore(score + rivalChange);
    response.set_rivalscorechange(rivalChange);

    const int rating = CalculateRating(request, *response.mutable_record());
    const int best = account.progress.bestRating;
    response.set_battlescore(rating);
    response.set_isnewrecord(rating > best);
    account.progress.bestRating = std::max(rating, best);
    if (won)
        *response.mutable_reward() =
            account.Give({ItemConfManager::coinID, CommonChest}, {100 + rating / 10, hasNewTier});
    StoreRepeatableReward(account, response.reward());
    return SUCCESS;
}

Code DoubleReward(PlayerAccount& account, const Battle::DoubleRewardReq& request,
                  Battle::DoubleRewardRsp& response) {
    if (account.progress.repeatableReward.empty()) return OPERATE_REPEAT;
    if (!account.RedeemAdToken(request.adtoken())) return AD_VERIFY_FAIL;
    std::vector<int> ids, counts;
    for (const auto& [item, count] : std::exchange(account.progress.repeatableReward, {})) {
        ids.push_back(item);
        counts.push_back(count);
    }
    *response.mutable_reward() = account.Give(ids, counts);
    return SUCCESS;
}

Code StartTower(PlayerAccount& account, const Battle::StartTowerChallengeReq&,
                Battle::StartTowerChallengeRsp& response) {
    const Configs::TowerConf* floor = Row<TowerConfManager>(account.Snapshot().tower());
    if (!floor) return UP_LIMIT;
    if (!SetOpponent(account, floor->RobotId, *response.mutable_robot())) return MISS_CONFIG;
    account.progress.startedTowerFloor = floor->LayerId;
    return SUCCESS;
}

Code EndTower(PlayerAccount& account, const Battle::EndTowerChallengeReq& request,
              Battle::EndTowerChallengeRsp& response) {
    const Configs::TowerConf* floor =
        Row<TowerConfManager>(account.EndMatch(account.progress.startedTowerFloor));
    response.set_result(request.result());
    response.set_tower(account.Snapshot().tower());
    if (!floor) return MISS_DATA;
    CountActions(account, request);
    if (request.result() != Battle::Win) return SUCCESS;
    *response.mutable_reward() = account.Give(floor->PassId, floor->PassCount);
    // The number of the next floor to win. No floor has this number if the player has won the last
    // one.
    account.Snapshot().set_tower(floor->LayerId + 1);
    response.set_tower(account.Snapshot().tower());
    return SUCCESS;
}

Code StartChairperson(PlayerAccount& account, const Battle::StartchairpersonChallengeReq&,
                      Battle::StartchairpersonChallengeRsp& response) {
    const auto* challenge =
        Row<ChallengeClubchairmanConfManager>(account.Snapshot().chairperson().id());
    if (!challenge) return MISS_CONFIG;
    if (ServerTime() >= account.Snapshot().chairperson().end_at()) return LOCK;
    Share::RobotData& robot = *response.mutable_robot();
    if (!SetOpponent(account, challenge->Robotid, robot)) return MISS_CONFIG;
    using enum Configs::Attribute;
    for (const auto& [attribute, factor] : {std::pair(AttributeMove, challenge->Speedmultiply),
                                            {AttributePower, challenge->Strengthmultiply},
                                            {AttributeEndurance, challenge->Endurancemultiply},
                                            {AttributeStamina, challenge->Powermultiply},
                                            {AttributeReaction, challenge->Reactionmultiply}})
        (*robot.mutable_attribute())[static_cast<int>(attribute)] *= factor;
    account.progress.startedChairperson = challenge->Id;
    return SUCCESS;
}

Code EndChairperson(PlayerAccount& account, const Battle::EndchairpersonChallengeReq& request,
                    Battle::EndchairpersonChallengeRsp& response) {
    const auto* challenge = Row<ChallengeClubchairmanConfManager>(
        account.EndMatch(account.progress.startedChairperson));
    Share::Chairperson& state = *account.Snapshot().mutable_chairperson();
    response.set_result(request.result());
    *response.mutable_chairperson() = state;
    if (!challenge) return MISS_DATA;
    if (request.result() == Battle::Win) {
        *response.mutable_reward() = account.Give({challenge->RewardId}, {challenge->RewardNum});
        state.set_id(challenge->Id + 1);
        state.set_attention(0);
        state.set_end_at(0);
    }
    // A win starts the challenge of the next club president. Count the match only now, so that it
    // counts for that challenge.
    CountActions(account, request);
    *response.mutable_chairperson() = state;
    return SUCCESS;
}

}  // namespace

void EndMissedChallenge(PlayerAccount& account) {
    Share::Chairperson& state = *account.Snapshot().mutable_chairperson();
    if (state.end_at() == 0 || state.end_at() > ServerTime()) return;
    state.set_attention(0);
    state.set_end_at(0);
    NotifyPresident(account);
}

void Rules::AddBattle() {
    Register(StartLevel);
    Register(EndLevel);
    Register(SweepLevel);
    Register(UnlockNewChapter);
    Register(ReceiveChapterReward);
    Register(StartBattle);
    Register(ReportBattle);
    Register(DoubleReward);
    Register(StartTower);
    Register(EndTower);
    Register(StartChairperson);
    Register(EndChairperson);
}

}  // namespace server
