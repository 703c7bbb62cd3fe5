// The fields and functions of the player's data that ./dev net can show and call. New ones have to
// be added here.
#pragma once

#include <boost/describe/class.hpp>

#include "data/email_data.h"
#include "data/growth/coachs_data.h"
#include "data/growth/consumable_data.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/growth/skill_data.h"
#include "data/growth/skin_data.h"
#include "data/guide/guide_data.h"
#include "data/guide/plot_data.h"
#include "data/guide/story_data.h"
#include "data/items_data.h"
#include "data/login_data.h"
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/battle_result_datas.h"
#include "data/match/chairperson_data.h"
#include "data/match/challenge_data.h"
#include "data/match/rank_data.h"
#include "data/misc_data.h"
#include "data/player_datas.h"
#include "data/rewards/activity_data.h"
#include "data/rewards/ad_data.h"
#include "data/rewards/chest_data.h"
#include "data/rewards/shop_datas.h"
#include "data/rewards/task_data.h"
#include "data/user_datas.h"
#include "gameserver/coach.pb.h"
#include "gameserver/mail.pb.h"
#include "gameserver/mission.pb.h"
#include "gameserver/player.pb.h"
#include "gameserver/shop.pb.h"
#include "gameserver/system.pb.h"

// Attaches to each listed struct a compile-time list of member pointers with their names, through
// which generic code can find a member by its text name. Fields and member functions share one
// list. Only names written here are found: a misspelt or removed one stops the build, while a
// newly added one is simply absent until it is listed. The empty first parentheses mean that no
// base classes are described. Each macro has to stand in the namespace of its struct, after its
// full definition, and can name only public members. An overloaded function needs its signature in
// front of the name.
BOOST_DESCRIBE_STRUCT(Item, (), (count))
BOOST_DESCRIBE_STRUCT(EquipData, (), (id, lv, star))
BOOST_DESCRIBE_STRUCT(PlayerExercise, (), (lv))
BOOST_DESCRIBE_STRUCT(JuiceData, (), (id, lv, upgradeAt))
BOOST_DESCRIBE_STRUCT(RewardItem, (), (rewardId, rewardCount, type, isNew))
BOOST_DESCRIBE_STRUCT(PlayerBox, (), (lv, exp, score, score_box))
BOOST_DESCRIBE_STRUCT(SignData, (), (total, receive, isGetDouble))
BOOST_DESCRIBE_STRUCT(MissionItem, (), (id, do_, get))
BOOST_DESCRIBE_STRUCT(GiftData, (), (shopId, grid, total, receive, goodsId))
BOOST_DESCRIBE_STRUCT(PlayerLv, (), (curLv, bestLv, hasNewChapter))
BOOST_DESCRIBE_STRUCT(CoachData, (), (id, lv, star))
BOOST_DESCRIBE_STRUCT(CoachSlotData, (), (id, coachId, coachLv, coachLvExp, skillLv, trainingLv))
BOOST_DESCRIBE_STRUCT(SlotGiftContainer, (), (gifts))
// On the command line, a MatchReport is written as "0 11 5": the player has won 11 to 5.
BOOST_DESCRIBE_STRUCT(MatchReport, (), (result, selfMatchScore, rivalMatchScore))
BOOST_DESCRIBE_STRUCT(ResultInfo, (),
                      (isHomeWin, homeScore, awayScore, rankScore, rankScoreChange, ratingScore))
BOOST_DESCRIBE_STRUCT(ActorInfo, (),
                      (nickName, score, sex, wearEquipDic, skinDic, drinkId, drinkLevel))
BOOST_DESCRIBE_STRUCT(UpgradeCheck, (), (possible, materialEnough, levelEnough))

BOOST_DESCRIBE_STRUCT(UserDatas, (),
                      (pid, nickName, avatarUrl, modifyNickNameTimes, sexType, regionData,
                       avatarData, titleData, rankTitleData, accountLevel, accountexp, powerCount,
                       initCoachId, seasonData, registerTime, curGuideId, isGuideFinish,
                       opponentPlayerScore, listBulletin, RegisterDay, StartBattleReq,
                       ModifyNickNameReq, ReqSelectSex, SetTitleRsp, SetAvatarRsp, GetTitlesReq,
                       GetAvatarsReq, Bulletin, LatestBulletin, SetGuideReq, SavePoint))
BOOST_DESCRIBE_STRUCT(ItemsData, (),
                      (itemsMap, startRecoverStaminaTime, RecoverStamina, GetItemName, GetIcon))
BOOST_DESCRIBE_STRUCT(ShopDatas, (),
                      (dicShopData, giftData, consumeEquipGrid, titleGrid, ReqAllShop,
                       ReqBuyShopGood, ReqBuyShopGoodWithGoodsId, ReqAdBuyShopGood, ReqRefreshShop,
                       GetGoodsData, RefreshConsumeEquipGrid, RefreshTitleGrid, GetShopBuyTimes,
                       OpenGiftUI, BuyGiftPack, ReceiveGiftReward))
BOOST_DESCRIBE_STRUCT(EmailData, (),
                      (listMail, curEmail, listMailData, GetEmailList, ReadMail, ReceiveMail,
                       ReceiveAllMail, DeleteMailList, DeleteAllReadMail))
BOOST_DESCRIBE_STRUCT(TaskData, (),
                      (leadMission, missionItems, activity, receivedActivities, GetMissionList,
                       ReceiveMissionReward, ReceiveActivityReward))
BOOST_DESCRIBE_STRUCT(EquipsData, (),
                      (equipMap, allEquipMap, WearEquipReq, UpgradeEquipLevelReq, canEquipEvolve))
BOOST_DESCRIBE_STRUCT(ConsumableData, (),
                      (allMap, newMap, existUpgradeItemID, GetConsumableList, CanUpgrade,
                       UpgradeConsumableReq, GetQuickUpgradeMaterialCount,
                       QuickUpgradeConsumableReq, UseConsumableReq))
BOOST_DESCRIBE_STRUCT(SkinData, (),
                      (equippedSkins, haveList, newList, GetShowList, SendPlayerFashion, ClickNew))
BOOST_DESCRIBE_STRUCT(CoachsData, (),
                      (slotData, coachData, slotGift, FillGifts, UseCoach, UpgradeCoachLevel,
                       CoachStarUp, CoachTrain, GetCoachRedDot, GetRedDot, GetLotteryCoachData,
                       LotteryCoach, SelectCoach))
BOOST_DESCRIBE_STRUCT(ExerciseData, (), (data, GetRedPoint, UpgradeLv))
BOOST_DESCRIBE_STRUCT(SkillData, (), (skills))
BOOST_DESCRIBE_STRUCT(ActorData, (), (killBossList, curFakeInfo, GenActorInfo, GetActorProp))
BOOST_DESCRIBE_STRUCT(BattleLvData, (),
                      (data, isCurCptFinished, resultInfo, StartLv, EndLv, SweepLv, GetCptReward,
                       GetCptUnlockedCount, UnlockNewChapter))
BOOST_DESCRIBE_STRUCT(BattleResultDatas, (), (resultInfo, SendFinishInfo, ReqDoubleReward))
BOOST_DESCRIBE_STRUCT(RankData, (),
                      (rankScore, hisRankScore, beyond, records, ClearRankItem, GetRankItem,
                       GetRankList3, GetRankBeyond, ClaimRankRewardReq, ClaimAllRankRewardReq,
                       GetUnReceived, GetCurRank))
BOOST_DESCRIBE_STRUCT(ChestData, (), (data, prevData, rewardItems, OpenBoxReq, OpenPointsBox))
BOOST_DESCRIBE_STRUCT(AdData, (), (adTimes, nextResetTime, CreateAd, WatchAd))
BOOST_DESCRIBE_STRUCT(ActivityData, (),
                      (data, toOpenSign, OpenSign, Sign, SignAgain, GetBtnName, GetRedPoint,
                       GetTiktokReward, GetBilibiliEntryReward, GetBilibiliDesktopReward))
BOOST_DESCRIBE_STRUCT(ChallengeData, (), (CurrentFloorId, SetCurrentFloorId))
BOOST_DESCRIBE_STRUCT(ChairpersonData, (), (Chairperson, IsOpen, IsTargetPlot))
BOOST_DESCRIBE_STRUCT(PlotData, (), (triggerPlotIds, TriggerPlot, ReqPlotEnd))
BOOST_DESCRIBE_STRUCT(GuideData, (), (forceGuids, weakGuids, StartGuideReq, EndGuideReq))
BOOST_DESCRIBE_STRUCT(LoginData, (), ())
BOOST_DESCRIBE_STRUCT(MiscData, (), ())
BOOST_DESCRIBE_STRUCT(StoryData, (), ())
