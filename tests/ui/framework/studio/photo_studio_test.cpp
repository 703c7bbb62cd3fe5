/*
 * Checks the studio that shows one model to its own camera, so that the UI can use the picture.
 * The studio, a turning animation and two models come from asset bundles written as text. Requests
 * are counted: the latest one decides which model is shown, and the studio closes when all of them
 * have been released. ModelPhoto does this for one image and releases its request when it is
 * destroyed.
 */
#include <gmock/gmock.h>

#include "assets/package_test.h"
#include "core/app.h"
#include "engine/anim/animator.h"
#include "engine/ui/image.h"
#include "ui/framework/studio/camera_model_system.h"

using engine::SceneObject;

namespace {

class PhotoStudioTest : public PackageTest {
  protected:
    // The data list gives the racket the position (1, 0, 0), and the clip turns it once around in
    // 4 seconds. The first test checks both.
    PhotoStudioTest() {
        AddBundle("assetraw/prefabs/photostudio", {{"singlephotostudio.prefab", R"(/Studio
  SinglePhotoStudio rtCamera=@camera showObjParent=@mount
    singlePhotoStudioDataList = [{actorType: RacketEquip, Position: [1, 0, 0]}, {actorType: Shoes}]
  /camera active=false
    Camera
  /mount
)"}});
        AddBundle("assetraw/art/animation/ui",
                  {{"racketrotatecontroller.controller",
                    "controller C\n  states = [{name: Racket_Rotate_Show}]\n"},
                   {"racket_rotate_show.anim",
                    "clip Racket_Rotate_Show\n  loop = true\n"
                    "  rotation = {0: [0, 0, 0], 4: [0, 360, 0]}\n"}});
        // The two models are in separate bundles, so one of them can load while the other is
        // already loaded.
        AddBundle("racket", {{"racket.prefab", "/Racket\n"}});
        AddBundle("shoes", {{"shoes.prefab", "/Shoes\n"}});
        Start();
        // The next line uses App::Instance, so the component must exist before it.
        SceneObject::Create("App").AddComponent<App>();
        App::Instance->cameraModelSystem = std::make_shared<CameraModelSystem>();
    }
    void Load() {
        System().Initialize();
        Frames(5);
    }

    static CameraModelSystem& System() { return *App::Instance->cameraModelSystem; }
    static std::vector<std::string> Shown() {
        std::vector<std::string> names;
        // A destroyed model can still be a child of the mount, so it is left out.
        for (const auto& model : System().Studio()->showObjParent->Children())
            if (!model->IsDestroyed()) names.push_back(model->Name());
        return names;
    }
};

TEST_F(PhotoStudioTest, ShowsTheLatestModelUntilAllRequestsAreReleased) {
    EXPECT_EQ(System().WillCreateSingleRTObj("racket/racket.prefab", RTActorType::RacketEquip),
              nullptr);
    EXPECT_THAT(loggedProblems, testing::ElementsAre(testing::HasSubstr("not initialized yet")));
    // The failed request above was not counted, so this release must not disturb the count of the
    // later ones.
    System().WillDespawnRTObj();
    Load();

    const auto racket =
        System().WillCreateSingleRTObj("racket/racket.prefab", RTActorType::RacketEquip);
    // The result is there before any frame has run, although the model still has to load.
    ASSERT_NE(racket, nullptr);
    EXPECT_EQ(System().WillCreateSingleRTObj("racket/racket.prefab", RTActorType::RacketEquip),
              racket);
    Frames(60);
    EXPECT_THAT(Shown(), testing::ElementsAre("Racket(Clone)"));
    const SceneObject& model = *System().Studio()->ShowObj();
    EXPECT_EQ(model.Transform().Position().x, 1);
    EXPECT_GT(model.Transform().LocalRotation().y, 0.1f);  // the racket turns slowly

    // If another model is requested before the first one has loaded, only the last one may appear.
    System().WillCreateSingleRTObj("shoes/shoes.prefab", RTActorType::Shoes);
    System().WillCreateSingleRTObj("racket/racket.prefab", RTActorType::RacketEquip);
    System().WillCreateSingleRTObj("shoes/shoes.prefab", RTActorType::Shoes);
    Frames(10);
    EXPECT_THAT(Shown(), testing::ElementsAre("Shoes(Clone)"));

    // Two requests for the racket and the three after it make 5. A request counts even if it names
    // the model that is already shown, so each needs its own release.
    for (int users = 5; users > 0; --users) {
        EXPECT_FALSE(System().Studio()->IsClosed());
        System().WillDespawnRTObj();
    }
    EXPECT_TRUE(System().Studio()->IsClosed());
    EXPECT_EQ(System().Studio()->rtCamera->targetTexture, nullptr);
    EXPECT_THAT(Shown(), testing::IsEmpty());
}

TEST_F(PhotoStudioTest, ReleasesThePhotoWhenItsOwnerIsDestroyed) {
    Load();
    auto& image = SceneObject::Create("Image").AddComponent<engine::RawImage>();
    {
        ModelPhoto photo;
        photo.Show(image, "racket/racket.prefab", RTActorType::RacketEquip);
        // The second call replaces the request of the first, so the end of this one photo is
        // enough to close the studio.
        photo.Show(image, "shoes/shoes.prefab", RTActorType::Shoes);
        Frames(10);
        EXPECT_THAT(Shown(), testing::ElementsAre("Shoes(Clone)"));
        EXPECT_NE(image.texture, nullptr);
        EXPECT_TRUE(image.Object().ActiveSelf());
    }
    // The image outlives the photo, so it must not keep the texture of a closed studio.
    EXPECT_EQ(image.texture, nullptr);
    EXPECT_TRUE(System().Studio()->IsClosed());
    App::Instance->cameraModelSystem = nullptr;  // a logout destroys the studio in this way
    Frames(2);
    EXPECT_EQ(SceneObject::FindActive("Studio(Clone)"), nullptr);
}

}  // namespace
