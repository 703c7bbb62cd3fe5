// Loads the assets of the game, by their paths in the folder content/.
//
//   AssetsManager::Load(this, "AssetRaw/Texture/coin.png",
//                       [this](const AssetRef<Sprite>& coin) { icon->sprite = coin; });
//
// The parameter of the callback decides the type of the asset: an AssetRef, a std::string or
// AssetBytes. If the asset is already loaded, the callback is called before Load() returns,
// otherwise in a later frame. Paths are not case-sensitive.
#pragma once

#include <string_view>
#include <typeinfo>

#include "assets/asset_request.h"

class AssetDB;

namespace engine {
class Scene;
}

enum class LoadSceneMode { Single, Additive };

class AssetsManager {
  public:
    using Failed = AssetRequest::Failed;
    using Request = std::shared_ptr<AssetRequest>;

    // Loads an asset and passes it to `done`, or an error to `failed`. Keeps the asset loaded until
    // the owner ends. After that, no callback is called.
    template <class Handler>
    static void Load(const engine::Owner* owner, std::string_view path, Handler done,
                     Failed failed = {});

    // Loads an asset without an owner, and keeps it loaded until the returned request is passed to
    // Unload(). The callbacks are called even after that. Returns null if the path or the handler
    // is empty.
    template <class Handler>
    static Request LoadAsync(std::string_view path, Handler handler, Failed failed = {});
    static void Unload(const Request& request);

    // Loads an asset and never unloads it.
    static void Preload(std::string_view path);

    // Load and release a scene. Paths end in ".scene". Call ReleaseBattleScene() once for each
    // load.
    static void LoadBattleSceneAsync(std::string_view path, LoadSceneMode mode, Failed failed = {});
    static void ReleaseBattleScene(std::string_view path);
    static engine::Signal<engine::Scene&, LoadSceneMode>& SceneLoaded();

    // Creates a new database with the files of the package, the downloaded files, and those in the
    // folder "sandbox" beside the package.
    static void InitApp();
    // Create a new database. With Init(), it has no files until the caller mounts folders in DB().
    // With InitSandbox(), it has only the files in the folder "sandbox".
    static void Init();
    static void InitSandbox();
    // Called once per frame.
    static void Update();
    static AssetDB& DB();

  private:
    struct State;

    template <class Handler>
    struct ArgumentOf : ArgumentOf<decltype(&Handler::operator())> {};
    template <class Handler, class Argument>
    struct ArgumentOf<void (Handler::*)(Argument)> {
        using Type = std::remove_cvref_t<Argument>;
    };
    template <class Handler, class Argument>
    struct ArgumentOf<void (Handler::*)(Argument) const> {
        using Type = std::remove_cvref_t<Argument>;
    };

    template <class Handler>
    static bool IsMissing(const Handler&) {
        return false;
    }
    template <class Signature>
    static bool IsMissing(const std::function<Signature>& handler) {
        return !handler;
    }

    static State& GetState();
    static void RemoveUnusedAssets();
    static void FinishScenes();
    static void Finish(AssetRequest& request);
    static void Fail(AssetRequest& request);
    static bool IsValid(std::string_view path, bool hasHandler);
    static Request Find(std::string_view path, const std::type_info& type);
    static void Start(std::string_view path, const Request& request);
    static void AddRequester(AssetRequest& request, Failed failed);
    static void KeepForOwner(const engine::Owner* owner, const engine::Life& life,
                             const Request& request);
};

template <class Handler>
AssetsManager::Request AssetsManager::LoadAsync(std::string_view path, Handler handler,
                                                Failed failed) {
    using T = typename ArgumentOf<Handler>::Type;
    if (!IsValid(path, !IsMissing(handler))) return nullptr;
    auto request =
        std::static_pointer_cast<AssetRequestOf<T>>(Find(path, typeid(AssetRequestOf<T>)));
    if (!request) {
        request = std::make_shared<AssetRequestOf<T>>();
        Start(path, request);
    }
    request->RegisterCallback(std::move(handler));
    AddRequester(*request, std::move(failed));
    return request;
}

template <class Handler>
void AssetsManager::Load(const engine::Owner* owner, std::string_view path, Handler done,
                         Failed failed) {
    using T = typename ArgumentOf<Handler>::Type;
    if (!IsValid(path, !IsMissing(done))) {
        if (failed) failed("Load asset failed: the path or the handler is missing");
        return;
    }
    const engine::Life life = owner->GetLife();
    const Request request = LoadAsync(
        path,
        [life, done = std::move(done)](const T& asset) {
            if (!life.Ended()) done(asset);
        },
        [life, failed = std::move(failed)](const std::string& error) {
            if (failed && !life.Ended()) failed(error);
        });
    if (request) KeepForOwner(owner, life, request);
}
