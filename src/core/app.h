// The application object. It is created with the first scene, exists until the program ends, and
// owns the long-lived services:
//
//   App::Instance->audioManager->PlaySfx("sfx_general_get");
//
// A logout replaces the services, so do not store pointers to them. client/services.cpp lists all
// services, with what each of them does in a frame.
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

    // Values that the first scene can set. client::BuildFirstScene() sets canvas, Splash and
    // useInfo. The others keep their default values in this build.
    bool isDebugModel = false;
    bool isRemoteResourceModel = false;
    engine::Ref<engine::SceneObject> canvas;   // the parent of the splash and login screens
    engine::Ref<engine::SceneObject> Splash;   // the splash screen, which is shown at the start
    engine::Ref<engine::SceneObject> useInfo;  // shows the player's id and the version
    std::string ip;
    std::string shakeProfile6D;  // file that describes how match cameras shake

    std::shared_ptr<AppSetting> m_appSetting;
    std::shared_ptr<GameSetting> gameSetting;
    std::string bundleNumber = "1.0";
    std::string versionStr = "version";
    std::string envVersion;  // the kind of build: "release" or "preview"; others: a test build
    std::string ppsUrl;      // URL of the game service

    // The fields from here to isMaintenance are set before or during the login.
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

    // Replaces the event dispatcher with a new one without listeners.
    void InitEvent();
    // Creates the services. Replaces existing ones, but destroys them only at the end of the frame,
    // because one of their functions may still be running.
    void OnApplicationBasicInitComplete();
    // Ends all services and creates new ones. Called at each logout.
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

// A component of the first scene. It sets the frame rate. Its object is kept when another scene is
// loaded.
class BootStrap : public engine::Component {
  public:
    void OnCreated() override;
    void OnFirstFrame() override;

    BOOST_DESCRIBE_CLASS(BootStrap, (engine::Component), (), (), ())
};
