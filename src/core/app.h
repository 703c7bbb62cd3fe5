// The application object. It is created with the first scene, lives as long as the program and
// holds the services that live long: everyone reaches them through it.
//
//   App::Instance->audioManager->PlaySfx("sfx_general_get");
//
// A logout replaces them, so nobody keeps one longer than a call. What a service is made of stands
// in its own header; which there are and what they do in a frame, in one table (core/services.h).
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/scene/scene_object.h"

class AudioManager;
class CameraModelSystem;
class EventDispatcher;
class HttpReq;
class NetworkSystem;
class RedPointModule;
class SceneEnvironmentSystem;
class TimeMgr;
class TimerSystem;
class UIQueueModule;
class VirtualCameraControlller;
class VirtualCameraManager;
struct AppSetting;
struct GameSetting;
struct Service;

class App : public engine::Component {
  public:
    static App* Instance;
    static App& GetInstance() { return *Instance; }

    std::shared_ptr<EventDispatcher> globalDispatcher;
    std::shared_ptr<AudioManager> audioManager;
    std::shared_ptr<TimerSystem> timerSystem;
    std::shared_ptr<TimeMgr> timeMgr;
    std::shared_ptr<RedPointModule> redPointModule;
    std::shared_ptr<UIQueueModule> uiQueueModule;
    std::shared_ptr<CameraModelSystem> cameraModelSystem;
    std::shared_ptr<SceneEnvironmentSystem> sceneEnvironmentSystem;
    std::shared_ptr<HttpReq> httpReq;
    std::shared_ptr<NetworkSystem> networkSystem;
    engine::Ref<VirtualCameraManager> virtualCameraManager;
    engine::Ref<VirtualCameraControlller> virCam;

    // Of the first scene.
    bool isDebugModel = false;
    bool isRemoteResourceModel = false;
    engine::Ref<engine::SceneObject> canvas;   // entry screens stand below it
    engine::Ref<engine::SceneObject> Splash;   // fades in and out at the start
    engine::Ref<engine::SceneObject> useInfo;  // a text: who plays which version
    std::string ip;
    std::string shakeProfile6D;  // the noise with which match cameras shake

    std::shared_ptr<AppSetting> m_appSetting;
    std::shared_ptr<GameSetting> gameSetting;
    std::string bundleNumber = "1.0";
    std::string versionStr = "version";
    std::string envVersion;  // "release", "preview" or another
    std::string ppsUrl;      // address of the game service

    // What the logins yield.
    std::string wsUrl;
    std::string deviceId;
    std::string openID;
    std::string accountCode;
    std::string loginToken;
    std::string token;
    std::int64_t aId = 0;
    std::int32_t sid = 0;
    bool isNewPlayer = false;
    bool isMaintenance = false;

    engine::Ref<engine::SceneObject> rvGameScene;
    engine::Ref<engine::SceneObject> uiAppEntry;
    engine::Ref<engine::SceneObject> uiMiniAppEntry;
    bool isEndShowSplash = true;

    bool IsOnlineRelease() const { return envVersion == "release"; }
    bool IsOnlinePreview() const { return envVersion == "preview"; }

    // A new, empty dispatcher: every earlier registration is gone.
    void InitEvent();
    // New services in place of those that are there. Old ones may be on the call stack: they live
    // on to the end of the frame.
    void OnApplicationBasicInitComplete();
    // What every logout does with the services: they end, and all is as it was at the start.
    void StartOver();

    void OnCreated() override;
    void OnPhysicsStep() override;
    void OnFrame() override;
    void OnDestroyed() override;

  private:
    void ForEachService(void (*Service::*call)(App& app));

    BOOST_DESCRIBE_CLASS(App, (engine::Component),
                         (isDebugModel, isRemoteResourceModel, canvas, Splash, useInfo, ip,
                          shakeProfile6D),
                         (), ())
};

// Of the first scene: paces the frames of the whole game.
class BootStrap : public engine::Component {
  public:
    void OnCreated() override;
    void OnFirstFrame() override;

    BOOST_DESCRIBE_CLASS(BootStrap, (engine::Component), (), (), ())
};
