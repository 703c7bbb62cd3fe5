// Everything that the game shows, plays or reads is asked for here, by its path below content/.
//
//   AssetsManager::Load(this, "AssetRaw/Texture/coin.png",
//                       [this](const AssetRef<Sprite>& coin) { icon->sprite = coin; });
//
// What the callback takes says what is wanted: an AssetRef, a text (std::string) or AssetBytes. It
// is called at once when that is loaded already, else in a later frame. All who ask for the same
// path share one asset; capital letters make no difference.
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

    // For whoever has an end: the owner holds the asset until then, and is not called any more.
    // When it cannot be loaded, `failed` hears why.
    template <class Handler>
    static void Load(const engine::Owner* owner, std::string_view path, Handler done,
                     Failed failed = {});

    // For everyone else: holds the asset until the request is given back with Unload, and calls in
    // any case. Null without a path or a handler.
    template <class Handler>
    static Request LoadAsync(std::string_view path, Handler handler, Failed failed = {});
    static void Unload(const Request& request);

    // Loads it for good.
    static void Preload(std::string_view path);

    // Paths of scenes end in ".scene". Each load takes one release.
    static void LoadBattleSceneAsync(std::string_view path, LoadSceneMode mode, Failed failed = {});
    static void ReleaseBattleScene(std::string_view path);
    static engine::Signal<engine::Scene&, LoadSceneMode>& SceneLoaded();

    // Starts with the package, what has been downloaded since, and a folder "sandbox" beside it.
    static void InitApp();
    // Starts with nothing: whoever calls it mounts folders in the database.
    static void Init();
    static void InitSandbox();
    // Once in every rendered frame.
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
    static bool IsMissing(const Handler& handler) {
        if constexpr (std::is_constructible_v<bool, const Handler&>) return !handler;
        return false;
    }

    static State& GetState();
    static void RemoveUnusedAssets();
    static void FinishScenes();
    static void Finish(AssetRequest& request);
    static void Fail(AssetRequest& request);
    static bool IsValid(std::string_view path, bool hasHandler);
    static Request Find(std::string_view path, const std::type_info& type);
    static void Start(std::string_view path, const Request& request);
    static void Join(AssetRequest& request, Failed failed);
    static void Hold(const engine::Owner* owner, const engine::Life& life, const Request& request);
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
    Join(*request, std::move(failed));
    return request;
}

template <class Handler>
void AssetsManager::Load(const engine::Owner* owner, std::string_view path, Handler done,
                         Failed failed) {
    using T = typename ArgumentOf<Handler>::Type;
    if (!IsValid(path, !IsMissing(done))) return;
    const engine::Life life = owner->GetLife();
    const Request request = LoadAsync(
        path,
        [life, done = std::move(done)](const T& asset) {
            if (!life.Ended()) done(asset);
        },
        [life, failed = std::move(failed)](const std::string& error) {
            if (failed && !life.Ended()) failed(error);
        });
    if (request) Hold(owner, life, request);
}
