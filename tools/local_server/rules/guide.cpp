// Stories, guides and the training of single shots.
#include <algorithm>

#include "config/tables/normal_const_parameter.h"
#include "config/tables/specialized_training_conf.h"
#include "gameserver/guide.pb.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {
namespace {

// Moves the entries that differ from the id to the front and cuts off the rest, so duplicates go
// too. An id that is not in the list changes nothing.
void Remove(google::protobuf::RepeatedField<std::int32_t>& list, int id) {
    list.erase(std::remove(list.begin(), list.end(), id), list.end());
}

Code PlotEnd(PlayerAccount& account, const Guide::PlotEndReq& request, Guide::PlotEndRsp& answer) {
    auto& plots = *account.Snapshot().mutable_plots();
    // Ending a plot twice is harmless: the second call finds nothing to remove and answers with
    // the same list. The answer carries the whole list that remains, not just the difference.
    Remove(plots, request.plotid());
    *answer.mutable_plots() = plots;
    return SUCCESS;
}

Code StartGuide(PlayerAccount&, const Guide::StartGuideReq&, Guide::StartGuideRsp&) {
    return SUCCESS;
}

Code EndGuide(PlayerAccount& account, const Guide::EndGuideReq& request,
              Guide::EndGuideRsp& answer) {
    auto& guides = *account.Snapshot().mutable_guides();
    Remove(guides, request.guideid());
    *answer.mutable_guides() = guides;
    return SUCCESS;
}

// Scans the table from its first row for this kind and difficulty. Null when the kind has no such
// difficulty, which is how EndTutorial notices that there is nothing further to open.
const Configs::SpecializedTrainingConf* NextTraining(int kind, int level) {
    return First<SpecializedTrainingConfManager>([&](const Configs::SpecializedTrainingConf& row) {
        return static_cast<int>(row.TrainType) == kind && row.Difficulty == level;
    });
}

Code OpenTutorial(PlayerAccount& account, const Guide::OpenTutorialLevelViewReq&,
                  Guide::OpenTutorialLevelViewRsp& answer) {
    // StartTutorial and EndTutorial change this same stored message, so the answer shows the free
    // attempts used and the progress made so far.
    answer = account.The<Guide::OpenTutorialLevelViewRsp>();
    return SUCCESS;
}

Code StartTutorial(PlayerAccount& account, const Guide::StartTutorialLevelReq& request,
                   Guide::StartTutorialLevelRsp&) {
    const auto* training = Row<SpecializedTrainingConfManager>(request.levelid());
    if (!training) return PARAM_INVALID;
    auto& used = *account.The<Guide::OpenTutorialLevelViewRsp>().mutable_usedfreenummap();
    const int kind = static_cast<int>(training->TrainType);
    // A kind that is not in the map yet is added with 0. With a daily frequency of 3, the counts
    // 0, 1 and 2 pass, and the fourth free start is refused. Other ways of paying skip this check.
    if (request.typ() == Share::CONSUMPTION_FREE &&
        used[kind] >= Row<NormalConstParameterManager>(1)->TrainDailyFrequency)
        return UP_LIMIT;
    // Counted at the start, so a training that is begun and never ended still uses up a free
    // attempt.
    if (request.typ() == Share::CONSUMPTION_FREE) ++used[kind];
    // The request that ends the training is not asked for its level; this note tells EndTutorial
    // which row to judge by. A later start overwrites it.
    account.notes["training"] = training->Id;
    return SUCCESS;
}

Code EndTutorial(PlayerAccount& account, const Guide::EndTutorialLevelReq& request,
                 Guide::EndTutorialLevelRsp& answer) {
    const auto* training = Row<SpecializedTrainingConfManager>(account.TakeStarted("training"));
    if (!training) return MISS_DATA;
    int hits = 0;
    for (const int count : request.hits()) hits += count;
    answer.set_usablen(hits);
    // Comes before the test below, so that a training with too few hits counts as a deed too.
    account.Count(Deed::Train);
    // Too few hits are no error: the answer reports them, but there is no reward and the progress
    // stays as it was.
    if (hits < training->GuaranteeNumber) return SUCCESS;
    *answer.mutable_reward() = account.Give(training->BasicRewardId, training->BasicRewardQuantity);

    // The next difficulty opens, and the best result is kept.
    const int kind = static_cast<int>(training->TrainType);
    auto& levels = *account.The<Guide::OpenTutorialLevelViewRsp>().mutable_levels();
    auto found = std::ranges::find(levels, kind, &Share::TutorialLevel::typ);
    if (found == levels.end()) {
        levels.Add()->set_typ(kind);
        // Adding an entry may move the array, so the iterator is taken anew from the end.
        found = levels.end() - 1;
    }
    Share::TutorialLevel& progress = *found;
    // One star for each condition reached: with conditions 3, 5 and 8, six hits make two stars.
    const auto stars = std::ranges::count_if(training->StarCondition,
                                             [&](int condition) { return hits >= condition; });
    // A training easier than the hardest one passed leaves the progress alone. A new entry starts
    // with maxlv 0.
    if (training->Difficulty >= progress.maxlv()) {
        progress.set_maxlv(training->Difficulty);
        progress.set_star(static_cast<int>(stars));
        progress.set_arrivenum(hits);
        // After the last difficulty there is no next row, and unlocklv and curlv keep their
        // values.
        if (const auto* next = NextTraining(kind, training->Difficulty + 1)) {
            progress.set_unlocklv(next->Difficulty);
            progress.set_curlv(next->Difficulty);
        }
    }
    return SUCCESS;
}

}  // namespace

void Rules::AddGuide() {
    On(PlotEnd);
    On(StartGuide);
    On(EndGuide);
    On(OpenTutorial);
    On(StartTutorial);
    On(EndTutorial);
}

}  // namespace server
