#include "match_view/characters/person_look.h"

#include "core/utils/json_helper.h"
#include "engine/draw/shapes.h"
#include "match_view/characters/bone_ctrl.h"

using engine::Color;
using engine::Limb;
using engine::SceneObject;
using engine::SkinnedShape;
using engine::Vector3;

namespace {

// A piece of hair, a beard, a pair of glasses: capsules in the space of a bone.
struct LookShape {
    std::string name, bone;
    Vector3 from, to;
    float fromRadius = 0, toRadius = 0;
    float white = 0;          // mixed into the colour in which it is worn
    Color color{0, 0, 0, 0};  // its own, instead of that one
};
BOOST_DESCRIBE_STRUCT(LookShape, (), (name, bone, from, to, fromRadius, toRadius, white, color))

struct Worn {
    std::string shape;
    Color color;
};
BOOST_DESCRIBE_STRUCT(Worn, (), (shape, color))

struct Person {
    int avatar = 0;
    float breadth = 1;  // of the trunk, against the usual figure
    Color skin, shirt, trim, bottom, shoes;
    bool longSleeves = false;
    std::vector<Worn> wears;
};
BOOST_DESCRIBE_STRUCT(Person, (),
                      (avatar, breadth, skin, shirt, trim, bottom, shoes, longSleeves, wears))

struct People {
    std::vector<Person> people;
    std::vector<LookShape> shapes;
};
BOOST_DESCRIBE_STRUCT(People, (), (people, shapes))

// The colour of a limb by the bones at its ends; null: the body's own.
const Color* ColorOf(const Person& person, std::string_view from, std::string_view to) {
    const auto isOne = [](std::string_view bone, std::initializer_list<std::string_view> names) {
        return std::ranges::any_of(names, [&](auto name) { return bone.starts_with(name); });
    };
    if (isOne(from, {"toe"})) return &person.shoes;
    if (isOne(to, {"waist", "knee"})) return &person.bottom;
    if (isOne(to, {"neck"})) return &person.trim;
    if (isOne(from, {"shoulder", "elbow"}) && person.longSleeves) return &person.shirt;
    return isOne(to, {"foot", "elbow", "hand", "head"}) ? &person.skin : nullptr;
}

void Paint(SkinnedShape& shape, const Person& person) {
    const auto nameOf = [&](int bone) -> std::string_view {
        const bool isThere = bone >= 0 && bone < static_cast<int>(shape.bones.size());
        return isThere && shape.bones[bone] ? shape.bones[bone]->Name() : std::string_view();
    };
    std::erase_if(shape.limbs, [&](const Limb& limb) {  // his own hair comes instead
        return nameOf(limb.to) == "crown" || nameOf(limb.to) == "tail";
    });
    const bool isShirt = shape.Object().Name() == "shirt";
    if (isShirt) shape.color = person.shirt;
    for (Limb& limb : shape.limbs) {
        const std::string_view to = nameOf(limb.to);
        if (isShirt || to == "waist") {
            limb.fromRadius *= person.breadth;
            limb.toRadius *= person.breadth;
        }
        const Color* const color = isShirt ? nullptr : ColorOf(person, nameOf(limb.from), to);
        if (color) limb.color = *color;
    }
}

void Wear(const BoneCtrl& skeleton, const Worn& worn, const std::vector<LookShape>& shapes) {
    for (const LookShape& look : shapes) {
        SceneObject* const bone = look.name == worn.shape ? skeleton.GetBone(look.bone) : nullptr;
        if (!bone) continue;
        auto& capsule = SceneObject::Create(look.name, bone).AddComponent<engine::CapsuleShape>();
        capsule.from = look.from;
        capsule.to = look.to;
        capsule.fromRadius = look.fromRadius;
        capsule.toRadius = look.toRadius;
        capsule.color =
            look.color.a > 0 ? look.color : engine::Lerp(worn.color, Color(), look.white);
    }
}

}  // namespace

void DressLikePicture(const BoneCtrl& skeleton, SceneObject& body, int avatarId) {
    JsonHelper::LoadJson<People>(
        &skeleton, "AssetRaw/Config/people.json",
        [&skeleton, body = engine::Ref(&body), avatarId](const People& people) {
            const auto person = std::ranges::find(people.people, avatarId, &Person::avatar);
            if (!body || person == people.people.end()) return;
            for (SkinnedShape* shape : body->GetAllInChildren<SkinnedShape>())
                Paint(*shape, *person);
            for (const Worn& worn : person->wears) Wear(skeleton, worn, people.shapes);
        });
}
