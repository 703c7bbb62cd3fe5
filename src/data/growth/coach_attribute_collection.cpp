/*
 * Looks up the table rows for a coach's level, stars and training, and adds their attributes to
 * the sums in `col`.
 */
#include "data/growth/coach_attribute_collection.h"

#include "config/tables/coach.h"
#include "config/tables/coach_train_upgrade.h"

void CoachAttributeCollection::AddCoach(int coachId, int level, int star, int trainingLevel) {
    const Configs::Coach* const coach = CoachManager::Get(coachId);
    // An unknown coach adds nothing. Below, each missing row only leaves out its own share.
    if (!coach) return;
    if (const auto* atLevel = CoachUpgrade1Manager::GetByCoachIdGrade(coachId, level))
        AddLvConf(*atLevel);
    if (const auto* atStar = CoachAdvanceManager::GetByCoachIdQuality(coachId, star))
        AddStarConf(*atStar);
    if (const auto* trained =
            CoachTrainUpgradeManager::GetByTrainIdTrainLv(coach->TrainId, trainingLevel))
        AddVals(trained->AttributeType, trained->AttributeNum);
}
