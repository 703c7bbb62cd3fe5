// Checks that clothes cover the body in all animations. Skin that the clothes cover while a
// character stands still must stay inside the clothes and behind them. Also checks hair and hats,
// and what the hands hold.
#include <fmt/format.h>

#include <ranges>

#include "command.h"
#include "engine/draw/shapes.h"
#include "headwear.h"
#include "match_view/characters/bone_ctrl.h"
#include "movements.h"
#include "options.h"
#include "people.h"
#include "studio.h"

using engine::SceneObject;
using engine::SkinnedShape;
using engine::Vector3;

namespace {

constexpr const char* ClothesUsage =
    R"(./dev clothes: checks in all animations that clothes cover the body, that hats cover hair,
that the racket stays outside the head, and that the bottle reaches the mouth.
Prints the command that draws each fault.
)";

// All lengths are in metres. Skin that sticks out less is hardly visible.
constexpr float Tolerance = 0.02f;
// When a knee bends, clothes slide on the leg. So this much of the skin above the hem may appear.
constexpr float Sliding = 0.05f;

// The bones of all characters, by number.
class Bones {
  public:
    // The positions of all bones at one moment.
    using Pose = std::vector<Vector3>;

    int Number(const std::string& name) {
        const auto number = std::ranges::find(names_, name) - names_.begin();
        if (number == std::ssize(names_)) names_.push_back(name);
        return static_cast<int>(number);
    }
    Pose PoseOf(const BoneCtrl& body) const {
        Pose pose;
        for (const std::string& name : names_)
            pose.push_back(body.GetBone(name)->Transform().Position());
        return pose;
    }

  private:
    std::vector<std::string> names_;
};
using Pose = Bones::Pose;

struct Ball {
    int bone;
    float radius;
    friend bool operator==(const Ball&, const Ball&) = default;
};

// A part of the body or of the clothes: a surface around several balls.
struct Piece {
    std::string name;
    std::vector<Ball> balls;
    std::vector<int> sortedBy;  // the bones whose average position sorts the piece
    float under;                // see engine::Drawable

    // Returns whether both have the same shape.
    friend bool operator==(const Piece& a, const Piece& b) {
        return a.balls == b.balls && a.sortedBy == b.sortedBy && a.under == b.under;
    }
    Vector3 SortingPlace(const Pose& pose) const {
        Vector3 sum;
        for (const int bone : sortedBy) sum = sum + pose[bone];
        return sum * (1 / static_cast<float>(sortedBy.size()));
    }
};

// Skin that is visible through clothes.
struct Fault {
    float depth;  // how far the skin sticks out; negative if the clothes cover it
    float turn;   // the direction in which the character has to look to show it on an image
    float time = 0;
    std::string limb = {}, cloth = {};
};

// Measures how far a limb sticks out of a piece of clothing. `place` is 0 at the start of the limb
// and 1 at its end. If the skin sticks out further than `limit`, the result may be too small.
Fault Measure(const Piece& limb, float place, const Piece& cloth, const Pose& pose, float limit) {
    Fault fault{-1, 0};
    const auto check = [&](float depth, Vector3 side, float turn) {
        if (depth > fault.depth)
            fault = {depth, turn - std::atan2(side.x, side.z) / engine::DegreesToRadians};
    };
    const Vector3 from = pose[limb.balls[0].bone], to = pose[limb.balls[1].bone];
    const Vector3 middle = Lerp(from, to, place), along = Normalized(to - from);
    // From a side on which the limb is much nearer than the clothes, it is drawn over them.
    Vector3 nearer = limb.SortingPlace(pose) - cloth.SortingPlace(pose);
    nearer = nearer - along * Dot(nearer, along);
    check(Length(nearer) - (limb.under - cloth.under), nearer, 180);

    static const std::vector<Vector3> sides = [] {
        std::vector<Vector3> found;
        for (const float tilt : {0.0f, -22.5f, 22.5f, -45.0f, 45.0f})
            for (float turn = 0; turn < 360; turn += 30)
                found.push_back(engine::Quaternion::FromEuler({tilt, turn, 0}) * Vector3(0, 0, 1));
        return found;
    }();
    const float radius = engine::Lerp(limb.balls[0].radius, limb.balls[1].radius, place);
    const auto rotation = engine::Quaternion::Look(Cross(along, {0.6f, 0, 0.8f}), along);
    for (const Vector3& local : sides) {
        if (fault.depth > limit) break;
        const Vector3 side = rotation * local;
        float reach = -1e6f;
        for (const Ball& ball : cloth.balls)
            reach = std::max(reach, Dot(pose[ball.bone], side) + ball.radius);
        check(Dot(middle, side) + radius - reach, side, 90);
    }
    return fault;
}

// The bare limbs of a character, and the clothes that cover parts of them.
class Outfit {
  public:
    // Finds out what the clothes cover in this pose.
    Outfit(int number, const std::vector<Piece>& clothes, const std::vector<Piece>& limbs,
           const Pose& standing)
        : number(number), limbs_(limbs) {
        std::vector<bool> isUsed(clothes.size());
        const auto isCovered = [&](const Piece& limb, float place) {
            bool found = false;
            for (std::size_t i = 0; i < clothes.size(); ++i)
                if (Measure(limb, engine::Clamp01(place), clothes[i], standing, 0).depth <= 0)
                    found = isUsed[i] = true;
            return found;
        };
        for (std::size_t i = 0; i < limbs.size(); ++i) {
            const std::vector<Ball>& ends = limbs[i].balls;
            const float length = Length(standing[ends[0].bone] - standing[ends[1].bone]);
            const float sliding = Sliding / std::max(length, Sliding);
            for (int tenth = 0; tenth <= 10; ++tenth) {
                const float place = static_cast<float>(tenth) / 10;
                if (isCovered(limbs[i], place - sliding) && isCovered(limbs[i], place + sliding))
                    covered_.emplace_back(i, place);
            }
        }
        for (std::size_t i = 0; i < clothes.size(); ++i)
            if (isUsed[i]) clothes_.push_back(clothes[i]);
    }

    const int number;  // of the character, on the image that ./dev figures draws

    // Returns the place that sticks out furthest.
    Fault Check(const Pose& pose) const {
        Fault worst{-1, 0};
        for (const auto& [limb, place] : covered_) {
            Fault least{1, 0};
            for (const Piece& cloth : clothes_) {
                Fault fault = Measure(limbs_[limb], place, cloth, pose, least.depth);
                if (fault.depth >= least.depth) continue;
                least = std::move(fault);
                least.limb = limbs_[limb].name;
                least.cloth = cloth.name;
                if (least.depth <= worst.depth) break;
            }
            if (least.depth > worst.depth) worst = least;
        }
        return worst;
    }

    bool CoversSkin() const { return !covered_.empty(); }

    // Returns whether both characters are covered by clothes of the same shape.
    friend bool operator==(const Outfit& a, const Outfit& b) {
        return a.clothes_ == b.clothes_ && a.limbs_ == b.limbs_ && a.covered_ == b.covered_;
    }

  private:
    std::vector<Piece> clothes_, limbs_;
    std::vector<std::pair<std::size_t, float>> covered_;  // limbs, and places on them
};

// A character who stands still, and the outfits of all characters with the same bones.
struct Model {
    Model(dev::Person who, bool isInMatch, std::vector<Outfit> worn = {})
        : person(std::move(who)),
          outfits(std::move(worn)),
          figure(RoleAssetHelper::GetActorBipPath(person.sex, isInMatch), {}, 0,
                 [this](BoneCtrl& loaded) {
                     body = &loaded;
                     person.dress(loaded);
                     dev::ShowMoment(loaded, "AssetRaw/Art/Animation/outgame/static_idle.anim", 0);
                 }) {
        const auto isDressed = [&] {
            return body && body->GetPart(ActorPart::Body) && !body->IsDressing();
        };
        for (int frame = 0; frame < 600 && !isDressed(); ++frame) dev::Studio::Run(1);
        dev::Studio::Run(2);  // shows the pose
    }

    const dev::Person person;
    engine::Ref<BoneCtrl> body;
    std::vector<Outfit> outfits;
    dev::Figure figure;
};
using Models = std::vector<std::unique_ptr<Model>>;

Outfit ReadOutfit(int number, const BoneCtrl& body, Bones& bones) {
    std::vector<Piece> clothes, limbs;
    const SceneObject& own = *body.GetPart(ActorPart::Body);
    const engine::Color skin = own.Find("parts/skin")->Get<SkinnedShape>()->color;
    for (const SkinnedShape* shape : body.Object().GetAllInChildren<SkinnedShape>()) {
        // Hair has its own bones.
        if (std::ranges::any_of(shape->bones, [&](const auto& bone) {
                return !bone || body.GetBone(bone->Name()) != bone.Get();
            }))
            continue;
        const auto bone = [&](int index) { return bones.Number(shape->bones[index]->Name()); };
        const auto add = [&](std::vector<Piece>& pieces, std::string name,
                             std::vector<Ball> balls) {
            std::vector<int> sortedBy;
            for (const int index : shape->sortedBy) sortedBy.push_back(bone(index));
            if (sortedBy.empty())
                for (const Ball& ball : balls) sortedBy.push_back(ball.bone);
            pieces.push_back(
                {std::move(name), std::move(balls), std::move(sortedBy), shape->under});
        };
        const SceneObject* part = &shape->Object();
        while (part->Parent() != &body.Object()) part = part->Parent();
        const std::string name =
            part->Name().substr(0, part->Name().find('(')) + "/" + shape->Object().Name();
        for (const engine::Limb& limb : shape->limbs) {
            const bool isBare = shape->color == skin;
            add(isBare ? limbs : clothes,
                isBare ? fmt::format("the skin between {} and {}", shape->bones[limb.from]->Name(),
                                     shape->bones[limb.to]->Name())
                       : name,
                {{bone(limb.from), limb.fromRadius}, {bone(limb.to), limb.toRadius}});
        }
        for (const engine::Wrap& wrap : shape->wraps) {
            if (wrap.color.a <= 0) continue;  // only a print
            const auto addAround = [&](const auto& indexes) {
                std::vector<Ball> balls;
                for (const auto i : indexes) balls.push_back({bone(wrap.bones[i]), wrap.radii[i]});
                add(clothes, name, std::move(balls));
            };
            if (wrap.waist.above.empty()) {
                addAround(std::views::iota(std::size_t{0}, wrap.bones.size()));
            } else {
                addAround(wrap.waist.above);
                addAround(wrap.waist.below);
            }
        }
    }
    return {number, clothes, limbs, bones.PoseOf(body)};
}

// Loads all characters as they are in a match. Those with the same bones and clothes are needed
// only once. Adds the number of characters whose hair or hat is drawn in a wrong order to `faults`.
Models LoadModels(Bones& bones, int& faults) {
    Models models;
    const std::vector<dev::Person> people = dev::AllPeople();
    for (std::size_t i = 0; i < people.size(); ++i) {
        auto model = std::make_unique<Model>(people[i], true);
        const int number = static_cast<int>(i) + 1;
        faults += !dev::CheckHeadwear(number, *model->body);
        Outfit outfit = ReadOutfit(number, *model->body, bones);
        const Pose pose = bones.PoseOf(*model->body);
        const auto same = std::ranges::find_if(models, [&](const auto& other) {
            return std::ranges::equal(pose, bones.PoseOf(*other->body),
                                      [](Vector3 a, Vector3 b) { return Length(a - b) < 0.001f; });
        });
        std::vector<Outfit>& outfits = same == models.end() ? model->outfits : (*same)->outfits;
        if (std::ranges::find(outfits, outfit) == outfits.end()) outfits.push_back(outfit);
        if (same == models.end()) models.push_back(std::move(model));
    }
    return models;
}

// Shows a movement and returns the number of outfits that do not cover the body all the time.
int CheckMovement(const dev::Movement& movement, const Models& models, const Bones& bones) {
    constexpr int Moments = 6;
    std::map<int, Fault> faults;  // by the character's number
    for (int moment = 0; moment < Moments; ++moment) {
        const float time = (static_cast<float>(moment) + 0.5f) / Moments;
        for (const auto& model : models) dev::ShowMoment(*model->body, movement.clip, time);
        dev::Studio::Run(1);
        for (const auto& model : models) {
            const Pose pose = bones.PoseOf(*model->body);
            for (const Outfit& outfit : model->outfits) {
                Fault fault = outfit.Check(pose);
                fault.time = time;
                const auto [worst, isFirst] = faults.try_emplace(outfit.number, fault);
                if (fault.depth > worst->second.depth) worst->second = fault;
            }
        }
    }
    std::erase_if(faults, [](const auto& found) { return found.second.depth < Tolerance; });
    for (const auto& [number, fault] : faults)
        fmt::print(
            "Character {}, {} at {:.2f}: {} sticks {:.0f} cm out of {}. To see it:\n"
            "  ./dev moves OUT.png {} {} --turn {:.0f}\n",
            number, movement.name, fault.time, fault.limb, 100 * fault.depth, fault.cloth, number,
            movement.name, fault.turn);
    return static_cast<int>(faults.size());
}

// Checks what characters of all builds hold: the racket must not pass through the head, and the
// bottle must reach the mouth. Prints each fault, and returns their number.
int CheckHands(const dev::Movement& movement, const Models& models) {
    constexpr int Moments = 60;
    constexpr float HeadRadius = 0.173f, BottleLength = 0.23f;
    // The shaft and the edge of the racket, relative to the hand.
    static const std::vector<Vector3> racket = {{0, 0.1f, 0},      {0, 0.15f, 0},    {0, 0.2f, 0},
                                                {0, 0.25f, 0},     {0, 0.3f, 0},     {0, 0.35f, 0},
                                                {-0.1f, 0.45f, 0}, {0.1f, 0.45f, 0}, {0, 0.49f, 0},
                                                {-0.1f, 0.53f, 0}, {0.1f, 0.53f, 0}, {0, 0.62f, 0}};
    struct Nearest {
        float toHead = 1, toMouth = 1, time = 0;
    };
    std::vector<Nearest> found(models.size());
    for (int moment = 0; moment < Moments; ++moment) {
        const float time = static_cast<float>(moment) / Moments;
        for (const auto& model : models) dev::ShowMoment(*model->body, movement.clip, time);
        dev::Studio::Run(1);
        for (std::size_t i = 0; i < models.size(); ++i) {
            const SceneObject& body = *models[i]->body->Object().Find("root/hips/body");
            const auto distance = [&](const char* hand, Vector3 held, const char* target) {
                return Length(body.Find(hand)->Transform().ToWorld() * held -
                              body.Find(target)->Transform().Position());
            };
            Nearest& nearest = found[i];
            for (const Vector3& point : racket)
                if (const float toHead = distance("handR", point, "head"); toHead < nearest.toHead)
                    nearest = {toHead, nearest.toMouth, time};
            nearest.toMouth = std::min(
                nearest.toMouth, distance("handL", {0, BottleLength, 0}, "head/face/mouthOpen"));
        }
    }
    int faults = 0;
    const auto report = [&](const Model& model, const std::string& fault) {
        const int number = model.outfits.front().number;
        fmt::print("Character {}, {}: {}. To see it:\n  ./dev moves OUT.png {} {}\n", number,
                   movement.name, fault, number, movement.name);
        ++faults;
    };
    // Characters train without a racket.
    const bool hasRacket = movement.name.find("/train_") == std::string::npos;
    for (std::size_t i = 0; i < models.size(); ++i) {
        const float depth = HeadRadius - found[i].toHead;
        if (hasRacket && depth > Tolerance)
            report(*models[i], fmt::format("the racket is {:.0f} cm inside the head at {:.2f}",
                                           100 * depth, found[i].time));
        // Only the player drinks, whose build is average.
        const Vector3 height = models[i]->body->Object().Find("root")->Transform().LocalScale();
        if (movement.IsDrinking() && height == Vector3(1, 1, 1) && found[i].toMouth > 0.05f)
            report(*models[i], fmt::format("the bottle stays {:.0f} cm away from the mouth",
                                           100 * found[i].toMouth));
    }
    return faults;
}

int Clothes(const std::vector<std::string>& arguments) {
    const std::string error = dev::ReadOptions(arguments, {});
    if (!error.empty()) return dev::PrintUsage(error, ClothesUsage);
    const dev::Studio studio;
    Bones bones;
    int faults = 0;
    const std::vector<dev::Movement> movements = dev::AllMovements();
    Models models = LoadModels(bones, faults);
    for (const bool isInMatch : {true, false}) {
        if (!isInMatch)
            for (std::unique_ptr<Model>& model : models)
                model = std::make_unique<Model>(model->person, false, model->outfits);
        for (const dev::Movement& movement : movements)
            if (movement.isInMatch == isInMatch)
                faults += CheckMovement(movement, models, bones) + CheckHands(movement, models);
    }
    std::size_t outfits = 0;
    for (const auto& model : models)
        outfits += std::ranges::count_if(model->outfits, &Outfit::CoversSkin);
    fmt::print("Checked {} outfits in {} movements.\n", outfits, movements.size());
    return faults > 0 || outfits == 0 || movements.empty() ? 1 : 0;
}
DEV_COMMAND("clothes", "checks that clothes cover the body in all animations", Clothes);

}  // namespace
