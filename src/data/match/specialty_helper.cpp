/*
 * Keeps the server's last answer about the drills and derives from it which drills are locked, how
 * many stars they have and how many free ones are left. A played drill goes from StarTutorLevel()
 * through RequestDrill(), which waits for results_ before it asks the server, to EndSpecialty(),
 * which sends the report and opens the result panel. The getters read openTutorialLevelViewRsp_,
 * which stays empty until OpenUISpecialty() or RefreshForNewDay() has received a response.
 * QuickBattle() changes only the counts of used drills in it.
 */
#include "data/match/specialty_helper.h"

#include <algorithm>

#include "config/tables/item_conf.h"
#include "config/tables/normal_const_parameter.h"
#include "config/tables/specialized_training_conf.h"
#include "data/items_data.h"
#include "data/match/actor_data.h"
#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/match/match_records.h"
#include "data/match/match_starter.h"
#include "data/player_datas.h"
#include "data/ui_utils.h"
#include "data/user_datas.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "gameserver/guide.h"
#include "gameserver/guide.pb.h"
#include "gameserver/shop.h"
#include "gameserver/shop.pb.h"
#include "match/modes/match_mode.h"
#include "net/messages/json.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

using engine::Log;

namespace {

// A repeated refusal is left out of the log, but the player is informed in both cases.
void OnRefusal(const char* what, const Refusal& refusal) {
    if (!refusal.isRepeated)
        Log::Error("Specialty", "{}:res.Code = {}", what, ToString(refusal.code));
    refusal.InformPlayer();
}

}  // namespace

// Starts with an empty response instead of null, so the getters can dereference the pointer before
// the first request.
SpecialtyHelper::SpecialtyHelper()
    : openTutorialLevelViewRsp_(std::make_unique<Guide::OpenTutorialLevelViewRsp>()) {}
// Defined here because the header only declares the response type, and unique_ptr needs the
// complete type to delete it.
SpecialtyHelper::~SpecialtyHelper() = default;

SpecialtyHelper& SpecialtyHelper::Instance() {
    return engine::Engine::Part<SpecialtyHelper>();
}

void SpecialtyHelper::OpenUISpecialty() {
    Ask(
        Server().Guide().OpenTutorialLevelView(),
        [this](const Guide::OpenTutorialLevelViewRsp& response) {
            *openTutorialLevelViewRsp_ = response;
            UIUtils::ReportEnterEvent("16、专项训练");
            UISpecialty::Open();
        },
        [](const Refusal& refusal) { OnRefusal("OpenUISpecialty", refusal); });
}

void SpecialtyHelper::RefreshForNewDay(std::function<void()> onResponse) {
    AskQuietly(Server().Guide().OpenTutorialLevelView(),
               [this, onResponse =
                          std::move(onResponse)](const Guide::OpenTutorialLevelViewRsp& response) {
                   // With any code but the zero value, the old progress is kept and onResponse is
                   // not called.
                   if (response.code() != Code{}) return;
                   *openTutorialLevelViewRsp_ = response;
                   onResponse();
               });
}

// Subtracts the used drills of this kind from the daily limit: a limit of 3 and an entry of 1 give
// 2. A kind without an entry counts as unused. Without row 1 the limit is 0, so the result can be
// negative.
int SpecialtyHelper::GetFreeNum(int type) const {
    const auto& used = openTutorialLevelViewRsp_->usedfreenummap();
    const auto entry = used.find(type);
    const auto* rules = NormalConstParameterManager::Get(1);
    return (rules ? rules->TrainDailyFrequency : 0) - (entry == used.end() ? 0 : entry->second);
}

std::int64_t SpecialtyHelper::TrainingVoucherNum() {
    return Datas().itemDatas->GetItemCount(ItemConfManager::trainingID);
}

int SpecialtyHelper::LevelTypeNum() const {
    return openTutorialLevelViewRsp_->levels_size();
}

std::vector<const Configs::SpecializedTrainingConf*> SpecialtyHelper::GetLevelConfigs(int type) {
    std::vector<const Configs::SpecializedTrainingConf*> levels;
    SpecializedTrainingConfManager::ForEach([&](const Configs::SpecializedTrainingConf* level) {
        if (static_cast<int>(level->TrainType) == type) levels.push_back(level);
    });
    // The sort is stable, so levels of equal difficulty keep the order of the table.
    std::ranges::stable_sort(levels, {}, &Configs::SpecializedTrainingConf::Difficulty);
    return levels;
}

// An unknown ID leaves both pointers null, so a non-null progress implies a non-null level. The
// progress points into openTutorialLevelViewRsp_ and must not be kept beyond the next response.
SpecialtyHelper::DrillProgress SpecialtyHelper::Find(int levelId) const {
    DrillProgress found{.level = SpecializedTrainingConfManager::Get(levelId)};
    if (!found.level) return found;
    for (const Share::TutorialLevel& kind : openTutorialLevelViewRsp_->levels())
        if (kind.typ() == static_cast<int>(found.level->TrainType) && !found.progress)
            found.progress = &kind;
    return found;
}

// Compares IDs as numbers: if unlocklv is 5, level 5 is open and level 6 is locked. An unknown
// level, or a kind without progress, counts as locked.
bool SpecialtyHelper::GetLevelIsLock(int levelId) const {
    const Share::TutorialLevel* const progress = Find(levelId).progress;
    return !progress || progress->unlocklv() < levelId;
}

// The server sends stars only for maxlv; each lower level counts as complete. With maxlv 12, star
// 2 and three conditions per level, level 11 has 3 stars, level 12 has 2 and level 13 has 0.
int SpecialtyHelper::GetLevelStar(int levelId) const {
    const auto [level, progress] = Find(levelId);
    if (!progress || progress->unlocklv() == 0 || levelId > progress->maxlv()) return 0;
    return levelId == progress->maxlv() ? progress->star()
                                        : static_cast<int>(level->StarCondition.size());
}

// Only maxlv itself can have a fraction. With the conditions 10, 15 and 20, an arrivenum of 15
// gives (15 - 10) / (20 - 10) = 0.5.
float SpecialtyHelper::GetFinishNumProgress(int levelId) const {
    const auto [level, progress] = Find(levelId);
    if (!progress || progress->unlocklv() == 0 || levelId > progress->maxlv()) return 0;
    if (levelId < progress->maxlv()) return 1;
    const auto& stars = level->StarCondition;
    // This check and the next leave only values strictly between the first and last condition, so
    // the divisor below can't be zero, even if there is a single condition.
    if (stars.empty() || progress->arrivenum() <= stars.front()) return 0;
    if (progress->arrivenum() >= stars.back()) return 1;
    return static_cast<float>(progress->arrivenum() - stars.front()) /
           static_cast<float>(stars.back() - stars.front());
}

// Without a request nothing changes, and spacialtyId still names the earlier drill. Otherwise it
// is set before the server answers, so it names the new drill even if that is refused.
void SpecialtyHelper::StarTutorLevel(int levelId, Share::ConsumptionType typ) {
    const MatchRequestPtr request = MatchRequest::Begin();
    if (!request) return;
    // Drills take place on the court of the first level.
    Datas().battleLvData->challengingLvId = 1;
    spacialtyId = levelId;
    engine::Detach(RequestDrill(levelId, typ, request), "a drill", Datas().userData->GetLife());
}

// Takes its arguments by value, because the coroutine can outlast the call in StarTutorLevel().
engine::Task<> SpecialtyHelper::RequestDrill(int levelId, Share::ConsumptionType typ,
                                             MatchRequestPtr request) {
    const engine::Task<bool> isAllowed = results_.AllowNextMatch();
    // Ends before the server is asked, so no drill is started there.
    if (!co_await isAllowed) co_return;
    Ask(
        Server().Guide().StartTutorialLevel(levelId, typ),
        [this, request, levelId](const Guide::StartTutorialLevelRsp&) {
            // Reached only if the server has accepted the start, so a refusal leaves the panels
            // open and results_ without a started match.
            results_.OnMatchStart();
            PlayerDatas& datas = Datas();
            datas.battleLvData->isPVE = true;
            UISpecialty::Close();
            UIBottomMenu::CloseSelfAndCurTab();
            datas.actorData->GenFakeRobotInfo(levelId);
            // The game is started by the callback of UIGameTips::Preload(), and therefore not
            // before the tips are requested. The lambda copies levelId because it may run after
            // this handler has returned.
            BattleHelper::ShowOpponent<UiSpecialtyGame>(
                request,
                [levelId] { MatchStarter::Current().PreloadSpecializeTrainingGame(levelId); },
                [] {
                    UIGameTips::Preload(
                        [] { MatchStarter::Current().StartSpecializeTrainingGame(); });
                });
        },
        [](const Refusal& refusal) { OnRefusal("StarTutorLevel", refusal); });
}

// Sets hitNum and missedMostBy at once, but reward still belongs to the previous drill until the
// response arrives. The panel opens after that, when all three describe the same drill.
void SpecialtyHelper::EndSpecialty(const MatchReport& report) {
    hitNum = static_cast<int>(report.hits.size());
    missedMostBy = report.lostMostBy;
    results_.Send(MakeTrainingEndRequest(report),
                  [this](const Guide::EndTutorialLevelRsp& response) {
                      reward = ItemsData::ConvertToReawrd(response.reward());
                      Log::Info("Specialty", "[Specialty] open result");
                      UISpecializedTrainingResult::Open();
                  });
}

void SpecialtyHelper::QuickBattle(int levelId, Share::ConsumptionType typ, int n,
                                  std::function<void()> onComplete) {
    Ask(
        Server().Guide().SweepTutorialLevel(typ, n, levelId),
        [this, levelId, onComplete](const Guide::SweepTutorialLevelRsp& response) {
            // GetFreeNum() reads the map, not this total, so the entry of the kind is updated too.
            // With a limit of 3 and a response of 2, it then returns 1 without a new request.
            openTutorialLevelViewRsp_->set_usedfreenum(response.usedfreenum());
            if (const auto* level = SpecializedTrainingConfManager::Get(levelId))
                (*openTutorialLevelViewRsp_
                      ->mutable_usedfreenummap())[static_cast<int>(level->TrainType)] =
                    response.usedfreenum();
            // Runs after the counts are updated, so the callback can already read them. It is not
            // called after a refusal.
            if (onComplete) onComplete();
        },
        [](const Refusal& refusal) { OnRefusal("QuickBattle", refusal); });
}

void SpecialtyHelper::OpenShopView() const {
    Ask(
        Server().Shop().GetShopData(ShopId),
        [](const Shop::GetShopDataRsp& response) {
            if (response.shops().empty()) return;
            UIUtils::ReportEnterEvent("16.1、专项训练商店");
            // Copies the first shop into the lambda, which may run when the response no longer
            // exists.
            UISpecialtyShop::Open([shop = response.shops(0)] { UISpecialtyShop::ShowShop(shop); });
        },
        [](const Refusal& refusal) {
            if (!refusal.isRepeated)
                Log::Error("Specialty", "res.Code != Code.Success   Code = {}",
                           ToString(refusal.code));
            refusal.InformPlayer();
        });
}
