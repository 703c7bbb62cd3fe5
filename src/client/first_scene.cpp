#include "client/first_scene.h"

#include "engine/draw/camera.h"
#include "engine/draw/font.h"
#include "engine/draw/light.h"
#include "engine/draw/line.h"
#include "engine/draw/screen.h"
#include "engine/draw/shapes.h"
#include "engine/tasks/clock.h"

namespace client {
namespace {

using namespace engine;

constexpr Color Floor{0.36f, 0.52f, 0.55f}, Court{0.30f, 0.60f, 0.55f}, Chalk{0.94f, 0.96f, 0.93f};
constexpr Color Skin{0.93f, 0.76f, 0.64f}, Shoes{0.97f, 0.97f, 0.98f};
constexpr float HalfLength = 6.7f, HalfWidth = 3.05f, NetTop = 1.55f;

struct Outfit {
    Color shirt, shorts, hair;
};

void AddRect(SceneObject& parent, Vector2 from, Vector2 to, Color color, int order) {
    auto& shape = SceneObject::Create("Floor", &parent).AddComponent<PolygonShape>();
    shape.corners = {{from.x, 0, from.y}, {to.x, 0, from.y}, {to.x, 0, to.y}, {from.x, 0, to.y}};
    shape.color = color;
    shape.sortingOrder = order;
}

void AddLine(SceneObject& parent, Vector2 from, Vector2 to) {
    constexpr Vector2 Half{0.025f, 0.025f};
    AddRect(parent, from - Half, to + Half, Chalk, -98);
}

void BuildCourt() {
    SceneObject& court = SceneObject::Create("Court");
    AddRect(court, {-40, -14}, {40, 13}, Floor, -100);
    AddRect(court, {-HalfWidth - 0.9f, -HalfLength - 1.1f}, {HalfWidth + 0.9f, HalfLength + 1.1f},
            Court, -99);
    for (float x : {-HalfWidth, -2.59f, 2.59f, HalfWidth})
        AddLine(court, {x, -HalfLength}, {x, HalfLength});
    for (float z : {-HalfLength, -5.94f, -1.98f, 1.98f, 5.94f, HalfLength})
        AddLine(court, {-HalfWidth, z}, {HalfWidth, z});
    AddLine(court, {0, -HalfLength}, {0, -1.98f});
    AddLine(court, {0, 1.98f}, {0, HalfLength});

    auto& wall = SceneObject::Create("Wall", &court).AddComponent<BoxShape>();
    wall.Transform().SetPosition({0, 0.5f, 13});
    wall.size = {40, 1, 0.2f};
    wall.color = {0.33f, 0.45f, 0.55f};

    SceneObject& net = SceneObject::Create("Net", &court);
    net.Transform().SetPosition({0, 0.79f, 0});
    auto& threads = net.AddComponent<GridShape>();
    threads.size = {2 * HalfWidth, 0.72f};
    threads.cell = {0.12f, 0.12f};
    threads.threadWidth = 0.012f;
    threads.color = {0.12f, 0.16f, 0.20f, 0.75f};
    auto& tape = SceneObject::Create("Tape", &court).AddComponent<BoxShape>();
    tape.Transform().SetPosition({0, NetTop - 0.04f, 0});
    tape.size = {2 * HalfWidth, 0.075f, 0.01f};
    tape.color = Chalk;
    for (float x : {-HalfWidth, HalfWidth}) {
        auto& post = SceneObject::Create("Post", &court).AddComponent<CapsuleShape>();
        post.from = {x, 0, 0};
        post.to = {x, NetTop, 0};
        post.fromRadius = post.toRadius = 0.035f;
        post.color = {0.30f, 0.34f, 0.40f};
    }
}

void AddShadow(SceneObject& owner, float radius) {
    auto& shadow = SceneObject::Create("Shadow", &owner).AddComponent<DiscShape>();
    shadow.radius = radius;
    shadow.soft = true;
    shadow.color = {0.05f, 0.15f, 0.18f, 0.55f};
    shadow.sortingOrder = -90;
}

// Sways on its feet and swings when the shuttle comes.
class Player : public Component {
  public:
    enum Bone {
        Hips,
        Chest,
        Neck,
        Head,
        Hair,
        LeftShoulder,
        LeftElbow,
        LeftHand,
        RightShoulder,
        RightElbow,
        RightHand,
        LeftHip,
        LeftKnee,
        LeftFoot,
        LeftToe,
        RightHip,
        RightKnee,
        RightFoot,
        RightToe,
        BoneCount
    };

    float phase = 0;  // of the rally at which it hits

    void Dress(const Outfit& outfit) {
        auto& body = Object().AddComponent<SkinnedShape>();
        for (int i = 0; i < BoneCount; ++i) {
            bones_[i] = &SceneObject::Create("Bone", &Object());
            body.bones.push_back(bones_[i]);
        }
        body.limbs = {
            {LeftToe, LeftFoot, 0.045f, 0.05f, Shoes},
            {RightToe, RightFoot, 0.045f, 0.05f, Shoes},
            {LeftKnee, LeftFoot, 0.065f, 0.045f, Skin},
            {RightKnee, RightFoot, 0.065f, 0.045f, Skin},
            {LeftHip, LeftKnee, 0.10f, 0.085f, outfit.shorts},
            {RightHip, RightKnee, 0.10f, 0.085f, outfit.shorts},
            {Hips, Chest, 0.145f, 0.175f, outfit.shirt},
            {LeftShoulder, LeftElbow, 0.065f, 0.055f, outfit.shirt},
            {RightShoulder, RightElbow, 0.065f, 0.055f, outfit.shirt},
            {LeftElbow, LeftHand, 0.045f, 0.04f, Skin},
            {RightElbow, RightHand, 0.045f, 0.04f, Skin},
            {Neck, Head, 0.06f, 0.06f, Skin},
            {Head, Head, 0.125f, 0.125f, Skin},
            {Hair, Hair, 0.13f, 0.13f, outfit.hair},
        };
        BuildRacket();
        AddShadow(Object(), 0.5f);
    }

    void OnFrame() override {
        const float time = static_cast<float>(Clock::Time());
        const float bounce = 0.02f * std::sin(time * 5 + phase),
                    step = 0.05f * std::sin(time * 2.5f);
        // From 0 at rest to 1 with the racket up at the hit.
        const float beat = std::cos((time / 1.6f + phase) * Pi);
        const float swing = std::pow(std::max(beat, 0.0f), 6.0f);
        const float crouch = 0.06f - bounce;
        Place(Hips, {0, 0.90f - crouch, 0});
        Place(Chest, {0.02f, 1.28f - crouch, 0.05f});
        Place(Neck, {0.02f, 1.46f - crouch, 0.06f});
        Place(Head, {0.02f, 1.62f - crouch, 0.08f});
        Place(Hair, {0.02f, 1.66f - crouch, 0.04f});
        Place(LeftShoulder, {-0.20f, 1.36f - crouch, 0.05f});
        Place(LeftElbow, {-0.38f, 1.16f - crouch + 0.2f * swing, 0.16f});
        Place(LeftHand, {-0.36f, 1.22f - crouch + 0.35f * swing, 0.38f});
        Place(RightShoulder, {0.22f, 1.36f - crouch, 0.05f});
        Place(RightElbow, Lerp(Vector3(0.42f, 1.18f, 0.02f), Vector3(0.40f, 1.56f, 0.06f), swing));
        Place(RightHand, Lerp(Vector3(0.46f, 1.26f, 0.26f), Vector3(0.42f, 1.84f, 0.20f), swing));
        for (float side : {-1.0f, 1.0f}) {
            const int leg = side < 0 ? LeftHip : RightHip;
            Place(leg, {side * 0.10f, 0.86f - crouch, 0});
            Place(leg + 1, {side * 0.20f, 0.47f - crouch / 2, 0.10f + side * step});
            Place(leg + 2, {side * 0.25f, 0.08f, -0.05f + side * step});
            Place(leg + 3, {side * 0.28f, 0.05f, 0.13f + side * step});
        }
        racket_->SetLocalPosition(bones_[RightHand]->Transform().LocalPosition());
        racket_->SetLocalEuler({Lerp(35, 8, swing), 0, Lerp(-20, -6, swing)});
    }

  private:
    void Place(int bone, Vector3 place) { bones_[bone]->Transform().SetLocalPosition(place); }

    void BuildRacket() {
        SceneObject& racket = SceneObject::Create("Racket", &Object());
        racket_ = &racket.Transform();
        auto& shaft = racket.AddComponent<CapsuleShape>();
        shaft.from = {0, -0.08f, 0};
        shaft.to = {0, 0.36f, 0};
        shaft.fromRadius = 0.018f;
        shaft.toRadius = 0.009f;
        shaft.color = {0.20f, 0.24f, 0.30f};
        SceneObject& head = SceneObject::Create("Head", &racket);
        head.Transform().SetLocalPosition({0, 0.49f, 0});
        auto& frame = head.AddComponent<LineRenderer>();
        frame.useWorldSpace = false;
        frame.startWidth = frame.endWidth = 0.022f;
        frame.colorGradient = Gradient::Between({0.95f, 0.55f, 0.35f}, {0.95f, 0.55f, 0.35f});
        for (int i = 0; i <= 24; ++i) {
            const float angle = static_cast<float>(i) / 12 * Pi;
            frame.points.push_back({0.105f * std::sin(angle), 0.135f * std::cos(angle), 0});
        }
        SceneObject& strings = SceneObject::Create("Strings", &head);
        strings.Transform().SetLocalPosition({0, -0.10f, 0});
        auto& grid = strings.AddComponent<GridShape>();
        grid.size = {0.15f, 0.20f};
        grid.cell = {0.03f, 0.03f};
        grid.threadWidth = 0.004f;
        grid.color = {1, 1, 1, 0.6f};
    }

    SceneObject* bones_[BoneCount] = {};
    engine::Transform* racket_ = nullptr;
};

void AddPlayer(Vector3 place, float turn, float phase, const Outfit& outfit) {
    SceneObject& object = SceneObject::Create("Player");
    object.Transform().SetPosition(place);
    object.Transform().SetEuler({0, turn, 0});
    auto& player = object.AddComponent<Player>();
    player.phase = phase;
    player.Dress(outfit);
}

// Flies from one racket to the other and back.
class Shuttle : public Component {
  public:
    void Build() {
        auto& feathers = Object().AddComponent<CapsuleShape>();
        feathers.from = {0, 0, 0.02f};
        feathers.to = {0, 0, -0.09f};
        feathers.fromRadius = 0.03f;
        feathers.toRadius = 0.055f;
        feathers.color = {1, 1, 1};
        auto& trail = Object().AddComponent<TrailRenderer>();
        trail.time = 0.45f;
        trail.startWidth = 0.10f;
        trail.colorGradient = Gradient::Between({1, 0.95f, 0.75f, 0.8f}, {1, 0.75f, 0.45f, 0});
        shadow_ = &SceneObject::Create("ShuttleShadow");
        AddShadow(*shadow_, 0.12f);
    }

    void OnFrame() override {
        const float flight = static_cast<float>(Clock::Time()) / 1.6f;
        const float t = flight - std::floor(flight);
        const bool away = static_cast<int>(flight) % 2 == 0;
        const Vector3 near{-0.66f, 2.3f, -3.9f}, far{0.35f, 2.3f, 4.1f};
        Vector3 place = away ? Lerp(near, far, t) : Lerp(far, near, t);
        place.y += 8 * t * (1 - t);
        const Vector3 way = place - Transform().Position();
        if (Length(way) > 1e-4f) Transform().SetRotation(Quaternion::Look(way));
        Transform().SetPosition(place);
        shadow_->Transform().SetPosition({place.x, 0, place.z});
    }

  private:
    SceneObject* shadow_ = nullptr;
};

void AddTitle() {
    Screen::Overlay().Add({}, [](Batch& batch) {
        Font& font = *Font::Default();
        const auto centered = [&](float height, std::string_view text, int size, Color color,
                                  bool bold) {
            const float width = AddText(nullptr, font, {}, text, size, color, bold);
            const Vector2 start{std::round((static_cast<float>(Screen::Width()) - width) / 2),
                                std::round(static_cast<float>(Screen::Height()) * height)};
            AddText(&batch, font, start, text, size, color, bold);
        };
        const int size = Screen::Width() / 8;
        centered(0.86f, "Plumora", size, {1, 1, 1}, false);
        centered(0.82f, "一对一羽毛球", size / 3, {0.92f, 0.96f, 0.97f}, false);
    });
}

}  // namespace

void ShowFirstScene() {
    auto& camera = SceneObject::Create("MainCamera").AddComponent<Camera>();
    camera.Transform().SetPosition({0, 3.4f, -12.5f});
    camera.Transform().SetEuler({9, 0, 0});
    camera.fieldOfView = 52;
    auto& light = SceneObject::Create("SceneLight").AddComponent<Light>();
    light.Transform().SetEuler({50, 35, 0});

    BuildCourt();
    AddPlayer({-1.1f, 0, -4.2f}, 0, 0,
              {{0.93f, 0.49f, 0.38f}, {0.20f, 0.26f, 0.36f}, {0.24f, 0.19f, 0.18f}});
    AddPlayer({0.8f, 0, 4.2f}, 180, 1,
              {{0.35f, 0.55f, 0.85f}, {0.93f, 0.94f, 0.96f}, {0.45f, 0.31f, 0.22f}});
    SceneObject::Create("Shuttle").AddComponent<Shuttle>().Build();
    AddTitle();
}

}  // namespace client
