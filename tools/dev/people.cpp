/*
 * Lists characters as recipes: each Person holds a function that dresses a skeleton later, so
 * making the list changes no BoneCtrl. The tables are read while the list is made, and the
 * functions keep their own copies of what they need. Opponents take their look from an avatar,
 * outfits from single pieces of clothing, and both get body and racket from WearBody.
 */
#include "people.h"

#include <map>
#include <string>

#include "config/tables/equip_1.h"
#include "config/tables/fashion.h"
#include "config/tables/robot_numeric_conf.h"
#include "match_view/characters/bone_ctrl.h"
#include "match_view/characters/person_look.h"

namespace dev {
namespace {

// Adds the body and a racket. avatar: the avatar of an opponent; 0: default clothes
void WearBody(BoneCtrl& character, int sex, int avatar = 0) {
    const std::string body = RoleAssetHelper::GetPartPath(sex, ActorPart::Body, false, "body01");
    if (avatar != 0)
        WearAvatarLook(character, body, avatar);
    else
        character.ReplacePart(ActorPart::Body, body);
    character.ReplacePart(ActorPart::Racket,
                          "AssetRaw/Prop/Racket/racket_01/Prefab/racket_01.prefab");
}

// Returns one opponent for each avatar.
std::vector<Person> Opponents() {
    std::map<int, int> sexes;
    // emplace keeps the first row of an avatar and ignores later ones, also if their sex differs.
    // The map sorts the opponents by avatar.
    RobotNumericConfManager::ForEach(
        [&](const auto* row) { sexes.emplace(row->AvatarId, static_cast<int>(row->Sex)); });
    std::vector<Person> people;
    for (const auto& [avatar, sex] : sexes)
        people.push_back({sex, [=](BoneCtrl& body) { WearBody(body, sex, avatar); }});
    return people;
}

// Returns outfits that together show each piece of clothing at least once: the first pieces of all
// kinds, then the second ones, and so on.
std::vector<Person> Outfits() {
    std::map<ActorPart, std::vector<std::string>> pieces;
    FashionManager::ForEach([&](const auto* row) {
        pieces[ConvertFashionPartToActorPart(row->Part)].push_back(row->Path);
    });
    // Of the equipment, only shoes are clothes that belong in an outfit.
    Equip1Manager::ForEach([&](const auto* row) {
        if (row->Part == Configs::EquipPart::Shoes) pieces[ActorPart::Shoes].push_back(row->Path);
    });
    // The kind with the most pieces decides how many outfits there are. Both sexes get that many,
    // plus the default clothes.
    std::size_t count = 0;
    for (const auto& [part, names] : pieces) count = std::max(count, names.size());
    std::vector<Person> people;
    for (const int sex : {0, 1}) {
        people.push_back(DefaultPerson(sex));
        for (std::size_t i = 0; i < count; ++i)
            people.push_back({sex, [=](BoneCtrl& body) {
                                  WearBody(body, sex);
                                  // Shorter lists start again: with three hats and two pairs of
                                  // shoes, the third outfit has the third hat and the first shoes.
                                  // No list is empty, because a kind is added together with its
                                  // first piece, so the remainder is defined.
                                  for (const auto& [part, names] : pieces)
                                      body.ReplacePart(
                                          part, RoleAssetHelper::GetPartPath(
                                                    sex, part, false, names[i % names.size()]));
                              }});
    }
    return people;
}

}  // namespace

Person DefaultPerson(int sex) {
    return {sex, [sex](BoneCtrl& body) { WearBody(body, sex); }};
}

std::vector<Person> AllPeople() {
    std::vector<Person> people = Opponents();
    for (Person& person : Outfits()) people.push_back(std::move(person));
    return people;
}

}  // namespace dev
