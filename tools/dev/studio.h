// Characters to be looked at, without a lobby or a match around them.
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

// The application without its first scene, a camera and a light.
class Studio {
    engine::Engine engine_;

  public:
    Studio();

    static void Run(int frames);

    engine::Camera& camera;
};

class Figure : public engine::Owner {
  public:
    // What its skeleton wears and does is up to the caller, once it is there.
    Figure(const std::string& skeleton, engine::Vector3 place, float turn,
           std::function<void(BoneCtrl&)> dress);
    ~Figure();
    Figure(const Figure&) = delete;

  private:
    engine::Ref<engine::SceneObject> skeleton_;
};

}  // namespace dev
