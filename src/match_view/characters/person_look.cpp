#include "match_view/characters/person_look.h"

#include <nlohmann/json.hpp>

#include "core/utils/json_helper.h"
#include "engine/draw/shapes.h"
#include "match_view/characters/bone_ctrl.h"

using engine::Color;
using engine::Limb;
using engine::SceneObject;
using engine::SkinnedShape;
using engine::Vector3;

namespace {

// A capsule or dome that is attached to a bone. All shapes with the same name together are one
// accessory, such as hair, a beard or glasses.
struct LookShape {
    std::string name, bone;
    Vector3 from, to;
    float fromRadius = 0, toRadius = 0;
    // If `up` is set, this is a dome on a ball around `from`, with the radius `fromRadius`. See
    // engine::Dome.
    Vector3 up;
    float edge = 0, width = 0;
    float under = 0, underFromBehind = 0;
    float white = 0;          // 0 to 1: how much white is mixed into the accessory's colour
    Color color{0, 0, 0, 0};  // replaces the accessory's colour, unless transparent
};
BOOST_DESCRIBE_STRUCT(LookShape, (),
                      (name, bone, from, to, fromRadius, toRadius, up, edge, width, under,
                       underFromBehind, white, color))

struct Worn {
    std::string shape;
    Color color;
};
BOOST_DESCRIBE_STRUCT(Worn, (), (shape, color))

// The shape of a body. The numbers are factors, except for `stoop`.
struct Build {
    std::string name;
    float height = 1;
    float breadth = 1;  // of trunk and limbs
    float shoulders = 1, belly = 1;
    float stoop = 0;  // how far the head and the shoulders are bent forward, in metres
};
BOOST_DESCRIBE_STRUCT(Build, (), (name, height, breadth, shoulders, belly, stoop))

struct Person {
    int avatar = 0;
    std::string build;  // empty: average
    Color skin, shirt, trim, bottom, shoes;
    std::string print;  // the path of an image on the shirt, drawn in the colour `trim`
    bool longSleeves = false;
    std::vector<Worn> wears;
};
BOOST_DESCRIBE_STRUCT(Person, (),
                      (avatar, build, skin, shirt, trim, bottom, shoes, print, longSleeves, wears))

struct People {
    std::vector<Build> builds;
    std::vector<Person> people;
    std::vector<LookShape> shapes;
};
BOOST_DESCRIBE_STRUCT(People, (), (builds, people, shapes))

// Changes the bones. The head and the racket keep their size.
void Grow(const BoneCtrl& skeleton, const Build& build) {
    const auto resize = [&](const char* name, float factor) {
        engine::Transform& bone = skeleton.GetBone(name)->Transform();
        bone.SetLocalScale(bone.LocalScale() * factor);
    };
    resize("root", build.height);
    resize("head", 1 / build.height);
    resize("handR", 1 / build.height);
    for (const char* name : {"armL", "armR", "neck", "head"}) {
        engine::Transform& bone = skeleton.GetBone(name)->Transform();
        const Vector3 place = bone.LocalPosition();
        bone.SetLocalPosition(
            {place.x * build.shoulders, place.y - build.stoop / 2, place.z + build.stoop});
    }
    // The nodes below these bones are the seams and hems of clothes.
    for (const char* name :
         {"hipL", "hipR", "thighL", "thighR", "kneeL", "kneeR", "sockL", "sockR"})
        skeleton.GetBone(name)->Transform().SetLocalScale({build.breadth, 1, build.breadth});
    for (const char* name : {"sideL", "sideR"}) {
        engine::Transform& bone = skeleton.GetBone(name)->Transform();
        const Vector3 place = bone.LocalPosition();
        bone.SetLocalPosition({place.x * build.breadth, place.y, place.z});
    }
    // Below a large belly, the hem of the shirt is narrow and deep.
    const float roundness = std::sqrt(build.belly);
    skeleton.GetBone("waist")->Transform().SetLocalScale(
        {build.breadth / roundness, 1, build.breadth * roundness});
}

// Changes the thickness of a part of the body or of clothes.
void Broaden(SkinnedShape& shape, const Build& build) {
    const float breadth = build.height * build.breadth;
    for (Limb& limb : shape.limbs) {
        limb.fromRadius *= breadth;
        limb.toRadius *= breadth;
    }
    for (engine::Wrap& wrap : shape.wraps)
        for (std::size_t i = 0; i < wrap.radii.size(); ++i) {
            const SceneObject* const bone = shape.bones[wrap.bones[i]].Get();
            const bool isBelly = bone && bone->Name().starts_with("side");
            wrap.radii[i] *= isBelly ? breadth * build.belly : breadth;
        }
}

void Print(const SkinnedShape& shirt, const Person& person) {
    auto& print = SceneObject::Create("print", &shirt.Object()).AddComponent<SkinnedShape>();
    print.color = person.trim;
    print.bones = shirt.bones;
    print.sortedBy = shirt.sortedBy;
    print.under = shirt.under;
    print.wraps = shirt.wraps;
    for (engine::Wrap& wrap : print.wraps) wrap.color.a = 0;
    AssetsManager::Load(&print, person.print,
                        [&print](const engine::AssetRef<engine::Texture>& image) {
                            for (engine::Wrap& wrap : print.wraps) wrap.front = wrap.back = image;
                        });
}

// defaultSkin: the skin colour in the template of the body
void Paint(SkinnedShape& shape, const Person& person, const Build& build, Color defaultSkin) {
    const std::string& name = shape.Object().Name();
    // Remove the default hair and the number on the player's shirt. The person's own hair is one of
    // the accessories.
    if (name == "hair" || name == "number") return shape.Object().Destroy();
    if (name != "skin" && name != "ears" && name != "neck") Broaden(shape, build);
    const Color arms = person.longSleeves ? person.shirt : person.skin;
    const Color cuffs = person.longSleeves ? person.shirt : person.trim;
    const std::map<std::string_view, Color> colors = {
        {"arms", arms},        {"shirt", person.shirt}, {"sleeves", person.shirt},
        {"cuffs", cuffs},      {"collar", person.trim}, {"trousers", person.bottom},
        {"trim", person.trim}, {"hem", person.trim},    {"shoes", person.shoes}};
    if (const auto color = colors.find(name); color != colors.end())
        shape.color = color->second;
    else if (shape.color == defaultSkin)
        shape.color = person.skin;
    if (name == "shirt" && !person.print.empty()) Print(shape, person);
}

engine::Shape& AddShape(SceneObject& object, const LookShape& look) {
    if (look.up != Vector3()) {
        auto& shape = object.AddComponent<SkinnedShape>();
        shape.bones = {engine::Ref<SceneObject>(&object)};
        shape.domes = {{.middle = look.from,
                        .radius = look.fromRadius,
                        .up = look.up,
                        .edge = look.edge,
                        .width = look.width}};
        return shape;
    }
    auto& capsule = object.AddComponent<engine::CapsuleShape>();
    capsule.from = look.from;
    capsule.to = look.to;
    capsule.fromRadius = look.fromRadius;
    capsule.toRadius = look.toRadius;
    return capsule;
}

void Wear(const BoneCtrl& skeleton, const Worn& worn, const std::vector<LookShape>& shapes) {
    for (const LookShape& look : shapes) {
        SceneObject* const bone = look.name == worn.shape ? skeleton.GetBone(look.bone) : nullptr;
        if (!bone) continue;
        engine::Shape& shape = AddShape(SceneObject::Create(look.name, bone), look);
        shape.under = look.under;
        shape.underFromBehind = look.underFromBehind;
        shape.color = look.color.a > 0 ? look.color : engine::Lerp(worn.color, Color(), look.white);
    }
}

void ApplyLook(const BoneCtrl& skeleton, const SceneObject& body, const People& people,
               int avatarId) {
    const auto person = std::ranges::find(people.people, avatarId, &Person::avatar);
    if (person == people.people.end()) return;
    const auto found = std::ranges::find(people.builds, person->build, &Build::name);
    const Build build = found == people.builds.end() ? Build() : *found;
    Grow(skeleton, build);
    const Color defaultSkin = body.Find("parts/skin")->Get<SkinnedShape>()->color;
    for (SkinnedShape* shape : body.GetAllInChildren<SkinnedShape>(true))
        Paint(*shape, *person, build, defaultSkin);
    for (const Worn& worn : person->wears) Wear(skeleton, worn, people.shapes);
}

}  // namespace

std::string CheckPeopleFile(std::string_view text) {
    const auto json = engine::ParseJson(text, PeopleFile);
    if (!json) return json.error;
    engine::RecordReader reader(engine::Keys::AnyCase, engine::UnknownKeys::Errors);
    People people;
    if (!reader.Read(*json, people)) return fmt::format("{}: {}", PeopleFile, reader.Error());
    for (const Person& person : people.people) {
        if (!person.build.empty() &&
            std::ranges::find(people.builds, person.build, &Build::name) == people.builds.end())
            return fmt::format(
                "{}: the person with avatar {} has the build {}, but there is no "
                "such entry in builds",
                PeopleFile, person.avatar, person.build);
        for (const Worn& worn : person.wears)
            if (std::ranges::find(people.shapes, worn.shape, &LookShape::name) ==
                people.shapes.end())
                return fmt::format(
                    "{}: the person with avatar {} wears {}, but there is no such entry in shapes",
                    PeopleFile, person.avatar, worn.shape);
    }
    return {};
}

void WearAvatarLook(BoneCtrl& character, const std::string& bodyTemplate, int avatarId) {
    // The file is loaded first. Otherwise, the character would be visible in the default clothes
    // until then.
    JsonHelper::LoadJson<People>(
        &character, std::string(PeopleFile),
        [&character, bodyTemplate, avatarId](const People& people) {
            character.ReplacePart(ActorPart::Body, bodyTemplate,
                                  [&character, people, avatarId](const SceneObject& body) {
                                      ApplyLook(character, body, people, avatarId);
                                  });
        },
        [&character, bodyTemplate](const std::string&) {
            character.ReplacePart(ActorPart::Body, bodyTemplate);
        });
}
