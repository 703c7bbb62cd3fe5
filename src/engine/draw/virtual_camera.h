// Virtual cameras, which draw nothing themselves. The CameraBrain on a real camera moves it to the
// virtual camera with the highest priority, and blends when another one takes over.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/draw/camera.h"
#include "engine/scene/scene_object.h"

namespace engine {

class VirtualCamera : public Component {
  public:
    int priority = 10;  // the highest wins; if equal, the camera enabled last
    float fieldOfView = 40;
    Ref<SceneObject> follow, lookAt;

    const std::string& Name() const { return Object().Name(); }

    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(VirtualCamera, (Component), (priority, fieldOfView, follow, lookAt), (),
                         ())
};

// Moves the virtual camera on the same object, so that it stays at an offset from the object that
// the camera follows.
class CameraFollow : public Component {
  public:
    Vector3 offset{0, 4, -9};
    float damping = 1;  // seconds until the camera has covered 99% of the way

    void OnLateFrame() override;
    BOOST_DESCRIBE_CLASS(CameraFollow, (Component), (offset, damping), (), ())

    static constexpr int FrameOrder = 100;
};

// Turns a virtual camera towards its lookAt object. Both components belong on the same object.
class CameraAim : public Component {
  public:
    void OnLateFrame() override;
    BOOST_DESCRIBE_CLASS(CameraAim, (Component), (), (), ())

    static constexpr int FrameOrder = 101;  // runs after CameraFollow has moved the camera
};

// A sine wave of camera shake, in metres for positions and degrees for rotations.
struct NoiseWave {
    float frequency = 1, amplitude = 0;
};
BOOST_DESCRIBE_STRUCT(NoiseWave, (), (frequency, amplitude))

struct NoiseProfile : Asset {
    std::vector<NoiseWave> position, rotation;
};
BOOST_DESCRIBE_STRUCT(NoiseProfile, (), (position, rotation))

class CameraNoise : public Component {
  public:
    AssetRef<NoiseProfile> profile;  // null: a default shake
    float amplitude = 0, frequency = 1;

    BOOST_DESCRIBE_CLASS(CameraNoise, (Component), (profile, amplitude, frequency), (), ())
};

// The game's camera settings store these values as numbers, so their order must not change.
enum class BlendStyle { Cut, EaseInOut, EaseIn, EaseOut, HardIn, HardOut, Linear };
BOOST_DESCRIBE_ENUM(BlendStyle, Cut, EaseInOut, EaseIn, EaseOut, HardIn, HardOut, Linear)

struct BlendRule {
    std::string from, to;  // names of virtual cameras, or AnyCamera
    BlendStyle style = BlendStyle::EaseInOut;
    float time = 0;
};

class CameraBrain : public Component {
  public:
    static constexpr std::string_view AnyCamera = "AnyCamera";

    // The last matching rule applies. If none matches, the camera changes without a blend.
    std::vector<BlendRule> rules;

    VirtualCamera* Live() const { return live_.Get(); }
    // Returns whether the view is still on its way to the current virtual camera.
    bool IsBlending() const { return blendTime_ < blend_.time; }

    void OnLateFrame() override;
    BOOST_DESCRIBE_CLASS(CameraBrain, (Component), (), (), ())

    static constexpr int FrameOrder = 200;  // runs after everything that moves virtual cameras

  private:
    struct Pose {
        Vector3 position;
        Quaternion rotation;
        float fieldOfView = 60;
    };

    static Pose PoseOf(const VirtualCamera& camera);
    void StartBlend(const std::string& to);

    Ref<VirtualCamera> live_;
    std::string liveName_;
    Pose start_;
    BlendRule blend_;
    float blendTime_ = 0;
};

}  // namespace engine
