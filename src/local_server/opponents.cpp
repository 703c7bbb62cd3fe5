/*
 * Translates rows of the config tables into the message that describes a robot opponent.
 * FillRobot() finds the robot's row first, so an unknown id leaves the message untouched. It then
 * copies the row, looks up the name in the language table, and has FillBehavior() convert each
 * behavior row it finds. Lists are appended to, so the message should be empty at the start.
 */
#include "local_server/opponents.h"

#include "config/tables/language.h"
#include "config/tables/robot_behavior.h"
#include "config/tables/robot_numeric_conf.h"
#include "local_server/tables.h"

namespace server {
namespace {

// All robots have this racket, because the tables name none for them.
constexpr int FirstRacket = 30001;

void FillBehavior(const Configs::RobotBehavior& row, Share::RobotBehaviorData& data) {
    // Generic, so that one function can append to lists with different element types.
    const auto add = [](const auto& values, auto* list) {
        list->Add(values.begin(), values.end());
    };
    data.set_id(row.Id);
    add(row.ReciveMistake, data.mutable_recivemistake());
    data.set_mistakeprop(row.MistakeProp);
    add(row.ReciveCount, data.mutable_recivecount());
    data.set_missprop(row.MissProp);
    add(row.HitCount, data.mutable_hitcount());
    add(row.HitRatio, data.mutable_hitratio());
    add(row.TargetRangeDistance, data.mutable_targetrangedistance());
    add(row.TargetRangeRatio, data.mutable_targetrangeratio());
    data.set_bullettimerate(row.BullettimeRate);
    data.set_totalframetimes(row.TotalFrameTimes);
    add(row.BullettimeHeightlimits, data.mutable_bullettimeheightlimits());
    data.set_handicapvaloffset(row.HandicapValOffset);
    data.set_hittype(row.HitType);
    add(row.HitLevel, data.mutable_hitlevel());
    data.set_targettype(row.TargetType);
    // Only a pair of numbers is a point, and other entries are skipped. Later points then move up:
    // if the second is empty, the third gets index 1.
    for (const auto* point : {&row.TargetCoordinates1, &row.TargetCoordinates2,
                              &row.TargetCoordinates3, &row.TargetCoordinates4}) {
        if (point->size() != 2) continue;
        Share::Group2& target = *data.add_targetcoordinates();
        target.set_x((*point)[0]);
        target.set_y((*point)[1]);
    }
    data.set_hitspeed(row.HitSpeed);
}

}  // namespace

bool FillRobot(int robotId, Share::RobotData& robot) {
    const Configs::RobotNumericConf* row = Row<RobotNumericConfManager>(robotId);
    if (!row) return false;
    robot.set_id(robotId);
    // Kept in a variable because both iterators below must come from the same map.
    const std::unordered_map<int, float> attributes = row->Attributes();
    robot.mutable_attribute()->insert(attributes.begin(), attributes.end());
    robot.set_sex(static_cast<int>(row->Sex));
    (*robot.mutable_equip())[static_cast<int>(Configs::EquipPart::Racket)] = FirstRacket;
    // ShoesId is an id in the table Equip1. The other ids are in the table Fashion.
    for (const auto& [part, fashion] :
         {std::pair(1, row->HairId), {2, row->CoatId}, {3, row->PantsId}, {4, row->ShoesId}})
        if (fashion != 0) (*robot.mutable_fashion())[part] = fashion;
    robot.set_avatarid(row->AvatarId);
    // NicknameId is the key of a text, not the name itself.
    const Configs::Language* name = First<LanguageManager>(
        [&](const Configs::Language& text) { return text.Key == row->NicknameId; });
    // If the text is missing, the key is shown, so the robot still has a name.
    robot.set_nickname(name ? name->Cn : row->NicknameId);
    robot.set_cups(-1);  // no trophies; for duels, StartBattle() sets them
    robot.set_titleid(row->TitleId);
    // Ids without a row are skipped, so there can be fewer behaviors than ids. The others keep
    // their order.
    for (const int id : row->RobotBehaviorId)
        if (const Configs::RobotBehavior* behavior = Row<RobotBehaviorManager>(id))
            FillBehavior(*behavior, *robot.add_behaviors());
    robot.set_bodyshape(row->BodyShape);
    robot.set_skincolor(row->SkinColor);
    robot.mutable_skillid()->Add(row->SkillId.begin(), row->SkillId.end());
    return true;
}

}  // namespace server
