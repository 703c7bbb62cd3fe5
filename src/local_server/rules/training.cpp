// Rules for drills, in which the player practises a single shot.
#include <algorithm>
#include <limits>

#include "config/tables/item_conf.h"
#include "config/tables/normal_const_parameter.h"
#include "config/tables/specialized_training_conf.h"
#include "gameserver/guide.pb.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {
namespace {

Share::TutorialLevel& ProgressOf(PlayerAccount& account, int kind) {
    auto& levels = *account.State<Guide::OpenTutorialLevelViewRsp>().mutable_levels();
    const auto found = std::ranges::find(levels, kind, &Share::TutorialLevel::typ);
    if (found != levels.end()) return *found;
    levels.Add()->set_typ(kind);
    return *(levels.end() - 1);
}

bool IsMastered(const Share::TutorialLevel& progress,
                const Configs::SpecializedTrainingConf& level) {
    return level.Id < progress.maxlv() ||
           (level.Id == progress.maxlv() &&
            progress.star() == static_cast<int>(level.StarCondition.size()));
}

// Unlocks the levels of all drills. A level requires all stars of the previous level of its kind, a
// certain account level, and a certain level of the story to be won.
void UnlockLevels(PlayerAccount& account) {
    const Configs::SpecializedTrainingConf* previous = nullptr;
    for (const Configs::SpecializedTrainingConf* row : Rows<SpecializedTrainingConfManager>()) {
        Share::TutorialLevel& progress = ProgressOf(account, static_cast<int>(row->TrainType));
        const bool isFirst = !previous || previous->TrainType != row->TrainType;
        if ((isFirst || IsMastered(progress, *previous)) && account.Level() >= row->UnlockGrade &&
            account.WonLevel() >= row->UnlockLevels) {
            progress.set_unlocklv(row->Id);
            progress.set_curlv(row->Id);
        }
        previous = row;
    }
}

Code OpenTutorial(PlayerAccount& account, const Guide::OpenTutorialLevelViewReq&,
                  Guide::OpenTutorialLevelViewRsp& response) {
    UnlockLevels(account);
    response = account.State<Guide::OpenTutorialLevelViewRsp>();
    return SUCCESS;
}

int& UsedFreeTrainings(PlayerAccount& account, int kind) {
    return (*account.State<Guide::OpenTutorialLevelViewRsp>().mutable_usedfreenummap())[kind];
}

// Takes the price of a training from the player's account. Some trainings are free each day. The
// others cost one training voucher each.
Code PayTraining(PlayerAccount& account, int kind, Share::ConsumptionType type, int times) {
    int& used = UsedFreeTrainings(account, kind);
    if (type != Share::CONSUMPTION_FREE)
        return account.Pay({{ItemConfManager::trainingID, times}}) ? SUCCESS : ITEM_NOT_ENOUGH;
    if (used + times > Row<NormalConstParameterManager>(1)->TrainDailyFrequency) return UP_LIMIT;
    used += times;
    return SUCCESS;
}

Code StartTutorial(PlayerAccount& account, const Guide::StartTutorialLevelReq& request,
                   Guide::StartTutorialLevelRsp&) {
    const auto* training = Row<SpecializedTrainingConfManager>(request.levelid());
    if (!training) return PARAM_INVALID;
    const int kind = static_cast<int>(training->TrainType);
    UnlockLevels(account);
    if (training->Id > ProgressOf(account, kind).unlocklv()) return UNLOCK_LV;
    const Code result = PayTraining(account, kind, request.typ(), 1);
    if (result != SUCCESS) return result;
    account.progress.startedTraining = training->Id;
    account.progress.isTrainingFree = request.typ() == Share::CONSUMPTION_FREE;
    return SUCCESS;
}

// Returns the price of the started training, because it could not be played.
void RefundTraining(PlayerAccount& account, int kind) {
    int& used = UsedFreeTrainings(account, kind);
    if (account.progress.isTrainingFree)
        used = std::max(used - 1, 0);  // 0: a new day has begun since
    else
        account.Give({ItemConfManager::trainingID}, {1});
}

// Gives the reward of a level without playing it, if the player has earned all of its stars.
Code SweepTutorial(PlayerAccount& account, const Guide::SweepTutorialLevelReq& request,
                   Guide::SweepTutorialLevelRsp& response) {
    const auto* training = Row<SpecializedTrainingConfManager>(request.levelid());
    if (!training || request.n() < 1 || request.n() > MaxRepetitions) return PARAM_INVALID;
    const int kind = static_cast<int>(training->TrainType);
    if (!IsMastered(ProgressOf(account, kind), *training)) return UNLOCK_LV;
    const Code result = PayTraining(account, kind, request.typ(), request.n());
    response.set_usedfreenum(UsedFreeTrainings(account, kind));
    if (result != SUCCESS) return result;
    std::vector<int> counts = training->BasicRewardQuantity;
    for (int& count : counts) count *= request.n();
    account.Give(training->BasicRewardId, counts, "sweep_training");
    account.Count(PlayerAction::Train, request.n());
    return SUCCESS;
}

Code EndTutorial(PlayerAccount& account, const Guide::EndTutorialLevelReq& request,
                 Guide::EndTutorialLevelRsp& response) {
    const auto* training =
        Row<SpecializedTrainingConfManager>(account.EndMatch(account.progress.startedTraining));
    if (!training) return MISS_DATA;
    const int kind = static_cast<int>(training->TrainType);
    if (IsUnplayed(request)) {
        RefundTraining(account, kind);
        return SUCCESS;
    }
    int hits = 0;
    for (const int count : request.hits())  // the sum may not fit into an int
        hits += std::clamp(count, 0, std::numeric_limits<int>::max() - hits);
    response.set_usablen(hits);
    account.Count(PlayerAction::Train);
    if (hits < training->GuaranteeNumber) return SUCCESS;
    std::vector<int> ids = training->BasicRewardId, counts = training->BasicRewardQuantity;

    // The player gets each star's reward only once. The account stores only the hardest level that
    // the player has completed and its stars, so easier levels give no more rewards for stars.
    Share::TutorialLevel& progress = ProgressOf(account, kind);
    const auto stars = static_cast<int>(std::ranges::count_if(
        training->StarCondition, [&](int condition) { return hits >= condition; }));
    if (training->Id >= progress.maxlv()) {
        const bool isHigherLevel = training->Id > progress.maxlv();
        const int previousStars = isHigherLevel ? 0 : progress.star();
        for (int star = previousStars; star < std::min<int>(stars, training->StarRewardId.size());
             ++star) {
            ids.push_back(training->StarRewardId[star]);
            counts.push_back(training->StarRewardQuantity[star]);
        }
        progress.set_maxlv(training->Id);
        progress.set_star(std::max(previousStars, stars));
        progress.set_arrivenum(isHigherLevel ? hits : std::max(hits, progress.arrivenum()));
    }
    *response.mutable_reward() = account.Give(ids, counts);
    return SUCCESS;
}

}  // namespace

bool HasFreeTraining(PlayerAccount& account) {
    UnlockLevels(account);
    const auto& trainings = account.State<Guide::OpenTutorialLevelViewRsp>();
    return std::ranges::any_of(trainings.levels(), [&](const Share::TutorialLevel& progress) {
        const auto used = trainings.usedfreenummap().find(progress.typ());
        return progress.unlocklv() > 0 &&
               (used == trainings.usedfreenummap().end() ||
                used->second < Row<NormalConstParameterManager>(1)->TrainDailyFrequency);
    });
}

void Rules::AddTraining() {
    Register(OpenTutorial);
    Register(StartTutorial);
    Register(EndTutorial);
    Register(SweepTutorial);
}

}  // namespace server
