// Cameras that only say how they would look. The brain on a real camera shows the picture of the
// one with the highest priority, and glides there when that changes.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/draw/camera.h"
#include "engine/scene/scene_object.h"

namespace engine {

class VirtualCamera : public Component {
  public:
    int priority = 10;  // among equals the latest wins
    float fieldOfView = 40;
    Ref<SceneObject> follow, lookAt;

    const std::string& Name() const { return Object().Name(); }

    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(VirtualCamera, (Component), (priority, fieldOfView, follow, lookAt), (),
                         ())
};

// Keeps its virtual camera at a distance from what that follows.
class CameraFollow : public Component {
  public:
    Vector3 offset{0, 4, -9};
    float damping = 1;  // seconds until it has nearly caught up

    void OnLateFrame() override;
    BOOST_DESCRIBE_CLASS(CameraFollow, (Component), (offset, damping), (), ())

    static constexpr int FrameOrder = 100;
};

// Turns its virtual camera towards what that looks at.
class CameraAim : public Component {
  public:
    void OnLateFrame() override;
    BOOST_DESCRIBE_CLASS(CameraAim, (Component), (), (), ())

    static constexpr int FrameOrder = 101;  // from where the camera has moved to
};

// A shaking hand: waves of several speeds, in metres and degrees at an amplitude of 1.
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
    AssetRef<NoiseProfile> profile;  // none: a plain shake
    float amplitude = 0, frequency = 1;

    BOOST_DESCRIBE_CLASS(CameraNoise, (Component), (profile, amplitude, frequency), (), ())
};

// The numbers stand in the game's camera files.
enum class BlendStyle { Cut, EaseInOut, EaseIn, EaseOut, HardIn, HardOut, Linear };
BOOST_DESCRIBE_ENUM(BlendStyle, Cut, EaseInOut, EaseIn, EaseOut, HardIn, HardOut, Linear)

struct BlendRule {
    std::string from, to;  // names of cameras, or AnyCamera
    BlendStyle style = BlendStyle::EaseInOut;
    float time = 0;
};

class CameraBrain : public Component {
  public:
    static constexpr std::string_view AnyCamera = "AnyCamera";

    std::vector<BlendRule> rules;  // without one that fits, the picture changes at once

    VirtualCamera* Live() const { return live_.Get(); }

    void OnLateFrame() override;
    BOOST_DESCRIBE_CLASS(CameraBrain, (Component), (), (), ())

    static constexpr int FrameOrder = 200;  // behind all that move virtual cameras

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
