/*
 * Checks how characters look in a running match: their clothes and colours, the way joints follow
 * hips and hands, and the timing of tips and effects. The fixture starts the match, and tests
 * reach the characters through its view. They change something, let time pass with Run() so that
 * loading and movement take effect, and then read bones, shapes or effects. Tests that place bones
 * by hand first switch the animators off, while the test of all movements steps through the clips
 * on a character of its own.
 */
#include "engine/anim/animator.h"
#include "engine/draw/shapes.h"
#include "engine/files/files.h"
#include "engine/scene/template.h"
#include "engine/tasks/background.h"
#include "match/rally/game_logic.h"
#include "match_view/characters/person_look.h"
#include "match_view/characters/role_appearance_ctrl.h"
#include "match_view/characters/trail_tail_shake.h"
#include "match_view/load_asset.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "watched_match_fixture.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

class AppearanceTest : public WatchedMatchTest {
  protected:
    // An empty string from Start() means that the match has begun. Player() and the views are used
    // without null checks, so all tests here rely on it.
    AppearanceTest() {
        match.isAutoPlayed = false;
        EXPECT_EQ(match.Start(1), "");
    }
    RoleAppearanceCtrl& Player() {
        return *match.View()->actorViewMgr.GetHomeView()->RoleShowCtrl();
    }
};

TEST_F(AppearanceTest, WearsBodyAndRacketButNoBottle) {
    ASSERT_TRUE(Player().boneCtrl);
    EXPECT_NE(Player().boneCtrl->GetPart(ActorPart::Body), nullptr);
    const SceneObject* racket = Player().boneCtrl->GetPart(ActorPart::Racket);
    ASSERT_NE(racket, nullptr);
    // The hit bone is compared only after some time has passed. It must then be exactly at the hit
    // point of the racket, wherever the hand holds it.
    Run(0.1);
    EXPECT_EQ(Player().hitBone->Transform().Position(),
              racket->Find("Prop_R/hitPoint")->Transform().Position());
    EXPECT_EQ(Player().boneCtrl->GetPart(ActorPart::Bottle), nullptr);
}

TEST_F(AppearanceTest, OpponentsLookLikeTheirAvatars) {
    const auto shirt = [&](const ActorView* view) {
        const SceneObject* body = view->RoleShowCtrl()->boneCtrl->GetPart(ActorPart::Body);
        return body->Find("parts/shirt")->Get<engine::SkinnedShape>()->color;
    };
    const ActorViewMgr& players = match.View()->actorViewMgr;
    // The colour #EF7156, with each channel divided by 255 so that the exact comparison holds.
    const engine::Color orange{0xEF / 255.0f, 0x71 / 255.0f, 0x56 / 255.0f};
    EXPECT_EQ(shirt(players.GetAwayView()), orange);
    EXPECT_NE(shirt(players.GetHomeView()), orange);
    // Makes background work finish within each frame, so that a fixed time is enough for the print
    // to appear.
    engine::FinishWorkEveryFrame(true);
    Run(0.1);  // loads the print
    const BoneCtrl& opponent = *players.GetAwayView()->RoleShowCtrl()->boneCtrl;
    const SceneObject* const print = opponent.GetPart(ActorPart::Body)->Find("parts/shirt/print");
    EXPECT_TRUE(print->Get<engine::SkinnedShape>()->wraps[0].front);
    const auto headband = [](const ActorView* view) {
        return view->RoleShowCtrl()->boneCtrl->GetBone("head")->Find("band");
    };
    EXPECT_NE(headband(players.GetAwayView()), nullptr);
    EXPECT_EQ(headband(players.GetHomeView()), nullptr);
}

TEST_F(AppearanceTest, OpponentsHaveTheSameSkinEverywhere) {
    const auto shapes = [](const ActorView* view) {
        // A multimap, because several shapes of a body may have the same name.
        std::multimap<std::string, engine::Color> colors;
        const SceneObject* body = view->RoleShowCtrl()->boneCtrl->GetPart(ActorPart::Body);
        for (const auto* shape : body->GetAllInChildren<engine::SkinnedShape>())
            colors.emplace(shape->Object().Name(), shape->color);
        return colors;
    };
    const ActorViewMgr& players = match.View()->actorViewMgr;
    const auto player = shapes(players.GetHomeView()), opponent = shapes(players.GetAwayView());
    const engine::Color skin = player.find("skin")->second;
    // The player's own colours only serve to find out which shapes show skin. The shapes with the
    // same names on the opponent must then all have the opponent's skin colour, so a sleeve or leg
    // left in the player's tone is found.
    for (const auto& [name, color] : player)
        if (color == skin) {
            EXPECT_EQ(opponent.find(name)->second, opponent.find("skin")->second) << name;
        }
}

// Cut-scenes show a character only when it wears everything.
TEST_F(AppearanceTest, HiddenCharactersGetTheClothesOfTheirAvatar) {
    constexpr int Avatar = 10005;
    BoneCtrl& character = *Player().boneCtrl;
    // The character is hidden before it gets its clothes, so loading and colouring must not depend
    // on it being active.
    character.Object().SetActive(false);
    WearAvatarLook(character, RoleAssetHelper::GetPartPath(1, ActorPart::Body, true, "body01"),
                   Avatar);
    Run(0.1);
    const SceneObject& shirt = *character.GetPart(ActorPart::Body)->Find("parts/shirt");
    EXPECT_EQ(shirt.Get<engine::SkinnedShape>()->color,
              engine::Color(0x6F / 255.0f, 0x8C / 255.0f, 0x4A / 255.0f));
}

TEST_F(AppearanceTest, ShortsOfOpponentsAreAsWideAsTheirBuild) {
    // The distance between the outer and inner thigh bones stands for the width of the shorts.
    const auto hem = [](const ActorView* view) {
        const BoneCtrl& body = *view->RoleShowCtrl()->boneCtrl;
        return engine::Length(body.GetBone("thighOutL")->Transform().Position() -
                              body.GetBone("thighInL")->Transform().Position());
    };
    const ActorViewMgr& players = match.View()->actorViewMgr;
    Run(0.1);
    constexpr float Height = 0.96f, Breadth = 1.14f;  // of the opponent's build, "round"
    // The build scales the width by both factors: 0.96 * 1.14 makes the opponent's shorts about
    // 1.094 times as wide as the player's.
    EXPECT_NEAR(hem(players.GetAwayView()), hem(players.GetHomeView()) * Height * Breadth, 1e-4f);
}

TEST_F(AppearanceTest, KneesSkirtsAndShortsTurnWithTheHips) {
    const BoneCtrl& body = *Player().boneCtrl;
    // A running animator would overwrite the bones that are set below.
    for (auto* animator : body.Object().GetAllInChildren<engine::Animator>(true))
        animator->SetEnabled(false);
    SceneObject& hips = *body.GetBone("hips");
    // Half a turn is the hardest case: legs that kept their old direction would point exactly the
    // wrong way.
    hips.Transform().SetLocalEuler({0, 180, 0});
    hips.Transform().SetLocalPosition({0, 0.75f, 0});  // so that the knees have to bend
    Run(0.05);
    // A dot product above 0.99 allows about 8 degrees between the bone and the hips.
    for (const char* bone : {"thighL", "thighR", "kneeL", "kneeR"})
        EXPECT_GT(
            engine::Dot(body.GetBone(bone)->Transform().Forward(), hips.Transform().Forward()),
            0.99f)
            << bone;
    const Vector3 foot = body.GetBone("footL")->Transform().Position();
    const Vector3 knee = body.GetBone("kneeL")->Transform().Position();
    // Measures how far the knee lies in front of the middle between foot and hip, as seen from the
    // turned hips. A knee that bends backwards would give a negative value.
    EXPECT_GT(engine::Dot(knee - Lerp(foot, body.GetBone("hipL")->Transform().Position(), 0.5f),
                          hips.Transform().Forward()),
              0.05f);
}

TEST_F(AppearanceTest, ShouldersRiseWithTheArms) {
    const BoneCtrl& body = *Player().boneCtrl;
    for (auto* animator : body.Object().GetAllInChildren<engine::Animator>(true))
        animator->SetEnabled(false);
    const engine::Transform& shoulder = body.GetBone("shoulderL")->Transform();
    // A copy of the position before any hand moves. It is the reference both for placing the hand
    // and for measuring the shoulder.
    const Vector3 arm = body.GetBone("armL")->Transform().LocalPosition();
    const auto rise = [&](float hand) {
        body.GetBone("handL")->Transform().SetLocalPosition(arm + Vector3{0, hand, 0});
        Run(0.05);
        return shoulder.LocalPosition() - arm;
    };
    // A hand half a metre below the arm leaves the shoulder where it was. Half a metre above, the
    // shoulder rises by 0.06 and doesn't move sideways.
    EXPECT_LT(engine::Length(rise(-0.5f)), 1e-4f);
    EXPECT_LT(engine::Length(rise(0.5f) - Vector3{0, 0.06f, 0}), 1e-4f);
}

TEST_F(AppearanceTest, ElbowsStayOnTheirSideWhenTheHandPassesThem) {
    const BoneCtrl& body = *Player().boneCtrl;
    for (auto* animator : body.Object().GetAllInChildren<engine::Animator>(true))
        animator->SetEnabled(false);
    const Vector3 arm = body.GetBone("armL")->Transform().LocalPosition();
    const auto elbow = [&](float hand) {
        // Only z differs between the two calls, by 0.08, while the hand stays beside and below the
        // arm. An elbow that changed sides would move much farther than the 0.1 allowed.
        body.GetBone("handL")->Transform().SetLocalPosition(arm + Vector3{-0.27f, -0.36f, hand});
        Run(0.05);
        return body.GetBone("elbowL")->Transform().LocalPosition();
    };
    EXPECT_LT(engine::Length(elbow(-0.12f) - elbow(-0.2f)), 0.1f);
}

// A joint leaps if a hand comes too close to the shoulder, or a foot to the hip.
TEST_F(AppearanceTest, ElbowsAndKneesDoNotLeapInAnyMovement) {
    // At 60 frames per second this limit equals 21 metres per second, so only real leaps exceed it
    // and not fast swings.
    constexpr float Frame = 1 / 60.0f, Longest = 0.35f;  // in metres, within a frame
    const engine::Owner owner;
    SceneObject* character = nullptr;
    LoadAsset<engine::ViewTemplate>(&owner, RoleAssetHelper::GetActorBipPath(1, true),
                                    [&](const auto& model) { character = &model->Instantiate(); });
    Run(0.1);
    auto& animator = *character->Get<engine::Animator>();
    // With speed 0 the animator stays at the time that Play() sets, so the loop below alone
    // decides which pose is shown.
    animator.speed = 0;
    // Files are listed with the content folder in front, but assets are loaded by the path from
    // AssetRaw on, so the part before it is cut off.
    for (const std::string& file : engine::ListFiles("content/AssetRaw/Art/Animation/ingame"))
        LoadAsset<engine::AnimationClip>(&owner, file.substr(file.find("AssetRaw")),
                                         [&](const auto& clip) { animator.clips.push_back(clip); });
    Run(0.1);
    // Without this check the test would pass without testing anything if the folder were empty or
    // the clips failed to load.
    EXPECT_GT(animator.clips.size(), 50u);
    for (const auto& clip : animator.clips) {
        // Starts empty for each clip, so the change from the last pose of one clip to the first of
        // the next doesn't count as a leap.
        std::map<std::string, Vector3> before;
        for (float time = 0; time < clip->length; time += Frame) {
            // The start time is a fraction of the length: 0.25 s into a clip of 0.5 s is 0.5.
            animator.Play(clip->name, time / clip->length);
            engine::Step(Frame);
            for (const std::string joint :
                 {"hips/body/elbowL", "hips/body/elbowR", "kneeL", "kneeR"}) {
                const Vector3 position =
                    character->Find("root/" + joint)->Transform().LocalPosition();
                // The first pose has nothing to be compared with.
                if (time > 0) {
                    EXPECT_LT(engine::Length(position - before[joint]), Longest)
                        << joint << " in " << clip->name << " after " << time << " s";
                }
                before[joint] = position;
            }
        }
    }
}

TEST(PeopleFileTest, ReportsInvalidColorsAndUnknownKeysShapesAndBuilds) {
    const std::pair<const char*, const char*> cases[] = {
        {R"("shirt": "FFFFFF")", "people.json: people[0].shirt: expected"},
        {R"("shirts": "#FFFFFF")", "people.json: people[0].shirts: there is no such field"},
        {R"("wears": [{"shape": "hatt"}])", "people.json: the person with avatar 7 wears hatt"},
        {R"("build": "thick")", "people.json: the person with avatar 7 has the build thick"},
    };
    // Doubled braces are literal in fmt, so the first case becomes {"people": [{"avatar": 7,
    // "shirt": "FFFFFF"}]}, which lacks the # of a colour. Wrong fields are reported by their
    // index in the list, unknown shapes and builds by the avatar.
    for (const auto& [field, error] : cases)
        EXPECT_THAT(CheckPeopleFile(fmt::format(R"({{"people": [{{"avatar": 7, {}}}]}})", field)),
                    testing::HasSubstr(error));
}

TEST_F(AppearanceTest, TwoOverlappingTipsDisappearWhenTheFirstEnds) {
    Player().ShowBadTip();
    Run(0.2);
    Player().ShowBadTip();
    EXPECT_TRUE(Player().badTip->ActiveSelf());
    // Now 0.35 s after the first tip but only 0.15 s after the second. The end of the first hides
    // both.
    Run(0.15);
    EXPECT_FALSE(Player().badTip->ActiveSelf());
    // Gives the second tip time to end as well, which must not cause a problem although the object
    // is already hidden.
    Run(0.3);
    EXPECT_THAT(loggedProblems, testing::IsEmpty());
}

TEST_F(AppearanceTest, ShowsTheLandingOfAJumpSmashUnlessAnotherHitFollows) {
    const auto landed = [&] { return Player().downVfx->IsPlaying(); };
    Player().TryShowSmashSt(ShotType::Fly_Smash);
    EXPECT_TRUE(Player().blinkVfx->IsPlaying());
    Run(0.2);
    // Another shot before the landing cancels the effect that is still to come. The check 0.6 s
    // after the smash is late enough to prove it, since an undisturbed smash shows its landing
    // within 0.5 s.
    Player().TryShowSmashSt(ShotType::Drop_Far);
    Run(0.4);
    EXPECT_FALSE(landed());
    Player().TryShowSmashSt(ShotType::Fly_Smash);
    Run(0.4);
    EXPECT_FALSE(landed());
    Run(0.1);
    EXPECT_TRUE(landed());
}

TEST_F(AppearanceTest, MovesSweatIntoViewOnlyWhenShown) {
    // While hidden, the sweat is parked far below the court, and showing it moves it back to the
    // origin of its parent.
    EXPECT_LT(Player().sweat->Transform().LocalPosition().y, -100);
    Player().ShowSweat(true);
    EXPECT_EQ(Player().sweat->Transform().LocalPosition(), Vector3());
}

TEST_F(AppearanceTest, ShakesOnlyTheTailOfATrail) {
    SceneObject& object = SceneObject::Create("Trail");
    auto& trail = object.AddComponent<engine::TrailRenderer>();
    auto& shake = object.AddComponent<TrailTailShake>();
    // Much longer than the test runs, so that no point expires and the count stays at five.
    trail.time = 10;
    shake.tailPointCount = 2;
    shake.isOpenShark = true;
    // One position per frame gives one point each, at x = 0 to 4.
    for (int i = 0; i < 5; ++i) {
        object.Transform().SetPosition({static_cast<float>(i), 0, 0});
        Run(1 / 60.0);
    }
    Run(1);  // the trail must stay in its place during this second
    const std::vector<Vector3>& points = trail.Points();
    ASSERT_EQ(points.size(), 5u);
    for (int i = 0; i < 5; ++i) {
        // The newest point comes first, so points[0] is at x = 4 and points[4] at x = 0. With a
        // tail of two, points 0 to 2 must not move at all, and 3 and 4 by at most the intensity.
        const float away = engine::Length(points[i] - Vector3(static_cast<float>(4 - i), 0, 0));
        EXPECT_LE(away, i < 3 ? 0 : shake.shakeIntensity) << i;
    }
}

}  // namespace
