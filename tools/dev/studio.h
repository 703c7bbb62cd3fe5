// Shows characters without a lobby or a match, for screenshots:
//
//   dev::Studio studio;
//   dev::Figure figure(RoleAssetHelper::GetActorBipPath(sex, false), {}, 150, [](BoneCtrl& body) {
//       body.ReplacePart(...);
//   });
//   studio.Run(20);
#pragma once

#include <functional>
#include <string>

#include "engine/draw/camera.h"
#include "engine/engine.h"

class BoneCtrl;

namespace dev {

// The application with only a camera and a light. Its first scene is not loaded.
class Studio {
    engine::Engine engine_;

  public:
    Studio();

    static void Run(int frames);

    engine::Camera& camera;
};

class Figure : public engine::Owner {
  public:
    // Loads a skeleton. `dress` is called when it is loaded, to add body parts and animations.
    Figure(const std::string& skeleton, engine::Vector3 position, float turn,
           std::function<void(BoneCtrl&)> dress);
    ~Figure();
    Figure(const Figure&) = delete;

  private:
    engine::Ref<engine::SceneObject> skeleton_;
};

}  // namespace dev
