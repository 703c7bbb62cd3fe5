/*
 * Keeps one list of requests between the callers and the asset database. A load first looks for a
 * request with the same address and type, and starts one in the database only if there is none.
 * Update() polls the database once per frame, copies finished assets into their requests and calls
 * the waiting handlers. References are counted, and a periodic sweep moves requests without any
 * aside, so that their handles can be released. The functions share one State, which Init()
 * replaces.
 */
#include "assets/assets_manager.h"

#include <filesystem>

#include "assets/asset_db.h"
#include "engine/engine.h"
#include "engine/scene/scene.h"
#include "engine/tasks/log.h"

using engine::Log;
using LoadState = AssetRequest::LoadState;

struct AssetsManager::State {
    struct SceneLoad {
        std::string url;
        AssetHandle handle;
        Failed failed;
    };

    std::unique_ptr<AssetDB> db = MakeDB();
    int RemoveFrame = 0;  // frames since unused assets were removed
    // Assets that are still loading, in the order of the requests.
    std::vector<Request> loadingAsset;
    // All requests, by the address of the asset. An asset can be requested as several types, for
    // example as a sprite and as a texture. Each type has its own request.
    std::unordered_map<TovikString, std::vector<Request>> assets;
    std::vector<Request> unusedAssets;  // still loading; released when they have finished
    std::vector<SceneLoad> sceneLoads;
    std::unordered_set<std::string> reported;  // errors that were already logged

    static std::unique_ptr<AssetDB> MakeDB() {
        // Creates the engine's list of scenes before the database. The engine destroys its parts in
        // reverse order, so the database can still use the list in its destructor.
        engine::Scene::Count();
        auto db = std::make_unique<AssetDB>();
        for (const AssetType& type : AllAssetTypes()) db->RegisterAsset(type);
        return db;
    }

    void Report(const std::string& error) {
        // insert() tells whether the text is new, so a repeated error is logged once until Init()
        // replaces the State.
        if (reported.insert(error).second) Log::Error("Assets", "{}", error);
    }
};

namespace {

constexpr int RemovalInterval = 250;

std::string UrlOf(std::string_view path) {
    return fmt::format("{}{}", AssetIndex::protocolSep, path);
}

std::string SandboxMountPath() {
    return (std::filesystem::path(engine::GetFolders().package).parent_path() / "sandbox").string();
}

AssetHandle Unpack(std::uint64_t handle) {
    return AssetHandle::FromPacked(handle);
}

}  // namespace

AssetsManager::State& AssetsManager::GetState() {
    return engine::Engine::Part<State>();
}

AssetDB& AssetsManager::DB() {
    return *GetState().db;
}

void AssetsManager::Init() {
    GetState() = State();
}

void AssetsManager::InitSandbox() {
    Init();
    DB().Mount(SandboxMountPath());
    DB().GlobFiles();
}

void AssetsManager::InitApp() {
    Init();
    // The order decides which copy of a file is used: assetDir wins over the package, and the
    // package over the sandbox. GlobFiles() comes last because it indexes the folders mounted so
    // far.
    DB().Mount(SandboxMountPath());
    DB().Mount(engine::GetFolders().package);
    DB().Mount(engine::GetFolders().player + "/assetDir");
    DB().GlobFiles();
}

bool AssetsManager::IsValid(std::string_view path, bool hasHandler) {
    if (path.empty()) Log::Error("Assets", "path is null");
    if (!hasHandler) Log::Error("Assets", "handler is null");
    return !path.empty() && hasHandler;
}

AssetsManager::Request AssetsManager::Find(std::string_view path, const std::type_info& type) {
    State& state = GetState();
    const auto found = state.assets.find(AssetIndex::ToKey(UrlOf(path)));
    if (found == state.assets.end()) return nullptr;
    for (const Request& request : found->second) {
        // typeid needs the object, not the pointer, to give the derived type. LoadAsync() casts
        // the result statically, so the type must match exactly.
        const AssetRequest& known = *request;
        if (typeid(known) == type && state.db->IsValid(Unpack(request->handle_))) return request;
    }
    return nullptr;
}

void AssetsManager::Start(std::string_view path, const Request& request) {
    State& state = GetState();
    const TovikString url = AssetIndex::ToKey(UrlOf(path));
    request->url = url.Value();
    request->handle_ = state.db->Load(request->url).Packed();
    request->loadState = LoadState::Loading;
    state.loadingAsset.push_back(request);
    state.assets[url].push_back(request);
}

void AssetsManager::AddRequester(AssetRequest& request, Failed failed) {
    // LoadAsync() has already registered the handler, so for a loaded asset it runs here, before
    // the load returns.
    request.Retain();
    if (request.loadState == LoadState::Loaded)
        request.InvokeAllCallbacks();
    else if (failed)
        request.failed_.push_back(std::move(failed));
}

void AssetsManager::KeepForOwner(const engine::Owner* owner, const engine::Life& life,
                                 const Request& request) {
    // LoadAsync() has just added a reference. If the owner already holds the asset, that reference
    // is given back: a second load takes the count from 1 to 2 and back to 1. The life is checked
    // too, because a new owner can have the address of one that ended.
    for (const AssetRequest::Holder& holder : request->holders_)
        if (holder.owner == owner && !holder.life.Ended()) return request->Release();
    request->holders_.push_back({owner, life});
}

void AssetsManager::Unload(const Request& request) {
    if (request) request->Release();
}

void AssetsManager::Preload(std::string_view path) {
    DB().Load(UrlOf(path));
}

void AssetsManager::LoadBattleSceneAsync(std::string_view path, LoadSceneMode mode, Failed failed) {
    State& state = GetState();
    const std::string url = AssetIndex::ToKey(UrlOf(path)).ToString();
    try {
        // The braces are evaluated from left to right, so if LoadScene() throws, `failed` has not
        // been moved yet and can still be called below.
        state.sceneLoads.push_back({url, state.db->LoadScene(url, mode), std::move(failed)});
    } catch (const std::invalid_argument& refused) {
        state.Report(refused.what());
        if (failed) failed(refused.what());
    }
}

void AssetsManager::ReleaseBattleScene(std::string_view path) {
    DB().ReleaseByUrl(UrlOf(path));
}

engine::Signal<engine::Scene&, LoadSceneMode>& AssetsManager::SceneLoaded() {
    return DB().sceneLoaded;
}

void AssetsManager::Update() {
    State& state = GetState();
    state.db->Tick();
    // The counter is compared before it is increased, so the sweep runs on every 251st call.
    if (state.RemoveFrame++ == RemovalInterval) {
        state.RemoveFrame = 0;
        RemoveUnusedAssets();
    }

    // Calls the handlers of finished requests. Handlers can add requests to loadingAsset, so the
    // loop uses indexes.
    std::size_t kept = 0;
    for (std::size_t i = 0; i < state.loadingAsset.size(); ++i) {
        // This pointer keeps the request alive while Fail() removes it from `assets`. `kept` never
        // passes `i`, so writing back only fills slots that were already read.
        const Request request = std::move(state.loadingAsset[i]);
        if (state.db->IsLoading(Unpack(request->handle_)))
            state.loadingAsset[kept++] = request;
        else
            Finish(*request);
    }
    state.loadingAsset.resize(kept);

    std::erase_if(state.unusedAssets, [&](const Request& request) {
        // An unused request that is still loading stays until the loop above has finished it,
        // because Take() needs its handle.
        if (request->loadState == LoadState::Loading) return false;
        state.db->Release(Unpack(request->handle_));
        return true;
    });

    FinishScenes();
}

void AssetsManager::FinishScenes() {
    State& state = GetState();
    // Finished loads are moved out first, because a handler can start another scene and so change
    // sceneLoads.
    std::vector<State::SceneLoad> finished;
    std::erase_if(state.sceneLoads, [&](State::SceneLoad& load) {
        if (state.db->IsLoading(load.handle)) return false;
        finished.push_back(std::move(load));
        return true;
    });
    for (const State::SceneLoad& load : finished) {
        if (state.db->IsSucceeded(load.handle)) continue;
        const std::string error = "Load asset failed: " + load.url;
        // A scene that was released while it was loading has not failed, so no error is reported.
        if (state.db->IsFailed(load.handle)) state.Report(error);
        state.db->Release(load.handle);
        if (load.failed) engine::CallAndLogErrors("Assets", error, [&] { load.failed(error); });
    }
}

void AssetsManager::Finish(AssetRequest& request) {
    if (!request.Take()) return Fail(request);
    // Set before the handlers run, so that a handler which loads the same asset again is called at
    // once. With the state still Loading, it would wait in a list that no later pass calls.
    request.loadState = LoadState::Loaded;
    request.failed_.clear();
    request.InvokeAllCallbacks();
}

void AssetsManager::Fail(AssetRequest& request) {
    State& state = GetState();
    request.loadState = LoadState::Unload;
    request.error = "Load asset failed: " + request.url;
    state.Report(request.error);
    // Removes the request before the handlers run, so that a handler which tries again gets a new
    // request and not this one.
    const auto known = state.assets.find(AssetIndex::ToKey(request.url));
    if (known != state.assets.end())
        std::erase_if(known->second, [&](const Request& other) { return other.get() == &request; });
    state.db->Release(Unpack(std::exchange(request.handle_, 0)));
    for (const Failed& failed : std::exchange(request.failed_, {}))
        request.Call([&] { failed(request.error); });
}

void AssetsManager::RemoveUnusedAssets() {
    State& state = GetState();
    for (auto& [url, requests] : state.assets) {
        std::erase_if(requests, [&](const Request& request) {
            // Ended owners give back their references here, not when they end. With a count of 3
            // and two ended owners, 1 remains and the request stays.
            const auto ended =
                std::erase_if(request->holders_, [](auto& holder) { return holder.life.Ended(); });
            request->refCount -= static_cast<int>(ended);
            if (request->IsUnused()) state.unusedAssets.push_back(request);
            return request->IsUnused();
        });
    }
    std::erase_if(state.assets, [](const auto& entry) { return entry.second.empty(); });
}

void AssetRequest::Call(const std::function<void()>& handler) const {
    engine::CallAndLogErrors("Assets", url, handler);
}

// An asset that the database holds as bytes is copied into the string unchanged. Empty content
// returns false, so the request fails.
bool detail::Fetch(std::uint64_t handle, std::string& text) {
    const AssetDB& db = AssetsManager::DB();
    if (const std::string* loaded = db.GetText(Unpack(handle)))
        text = *loaded;
    else if (const AssetBytes* bytes = db.GetBytes(Unpack(handle)))
        text.assign(reinterpret_cast<const char*>(bytes->data()), bytes->size());
    return !text.empty();
}

bool detail::Fetch(std::uint64_t handle, AssetBytes& bytes) {
    const AssetBytes* loaded = AssetsManager::DB().GetBytes(Unpack(handle));
    if (loaded) bytes = *loaded;
    return !bytes.empty();
}

engine::AssetRef<engine::Asset> detail::Fetch(std::uint64_t handle, const std::type_info& type) {
    return AssetsManager::DB().GetAsset(Unpack(handle), type);
}
