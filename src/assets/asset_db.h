// The database of loaded assets. It loads them over several frames, and counts the references to
// each asset and bundle. An asset has a reference to its bundle, and a bundle to the bundles that
// it depends on. Assets and bundles without references are unloaded.
//
// To load assets in the game, use assets_manager.h.
#pragma once

#include <deque>
#include <optional>
#include <unordered_set>

#include "assets/asset_bundle.h"
#include "assets/asset_index.h"
#include "assets/assets_manager.h"
#include "assets/debug/debug_asset_info.h"
#include "assets/handle.h"
#include "assets/importers.h"

struct UAsset;
using AssetHandle = Handle<UAsset>;

class AssetDB : public engine::Owner, public AssetIndex, private engine::AssetSource {
  public:
    // Runtime is the normal mode. Editor is not supported: all assets fail to load.
    enum class LoadMode { Editor, Runtime };
    // What Release() does. None: removes one reference. Self: unloads the asset, even if it has
    // other references. All: unloads the asset and everything that it depends on.
    enum class ReleaseMode { None, Self, All };
    enum class Status { Invalid, Loading, Succeeded, Failed };

    explicit AssetDB(int preAllocCapacity = 4096, LoadMode mode = LoadMode::Runtime);
    ~AssetDB() override;

    void RegisterAsset(const AssetType& type);
    void UnRegisterAsset(std::string_view extension);
    bool IsBinaryFile(TovikString url) const;

    // Add a reference to an asset and return its handle. If it is not loaded yet, Tick() loads it
    // over the next frames. Throw if the address is invalid.
    AssetHandle Load(std::string_view url);
    AssetHandle LoadAllAssets(std::string_view bundleUrl);
    AssetHandle LoadScene(std::string_view url, LoadSceneMode mode);

    // Called once per frame.
    void Tick();

    void Release(AssetHandle handle, ReleaseMode mode = ReleaseMode::None);
    void ReleaseByUrl(std::string_view url, ReleaseMode mode = ReleaseMode::None);
    void UnMount(std::string_view dirPath);

    bool IsValid(AssetHandle handle) const { return handles_.IsValid(handle); }
    Status GetStatus(AssetHandle handle) const;
    bool IsLoading(AssetHandle handle) const { return GetStatus(handle) == Status::Loading; }
    bool IsSucceeded(AssetHandle handle) const { return GetStatus(handle) == Status::Succeeded; }
    bool IsFailed(AssetHandle handle) const { return GetStatus(handle) == Status::Failed; }
    // Returns a loaded asset. Returns null if it is not loaded, or if it is a text or bytes. If the
    // asset is a sprite and `type` is Texture, returns the sprite's texture.
    engine::AssetRef<engine::Asset> GetAsset(
        AssetHandle handle, const std::type_info& type = typeid(engine::Asset)) const;
    const std::string* GetText(AssetHandle handle) const;
    const AssetBytes* GetBytes(AssetHandle handle) const;

    // Returns the handles of all assets in a bundle. `handle` was returned by LoadAllAssets().
    std::vector<AssetHandle> GetAllAssetHandles(AssetHandle handle) const;
    // Return the loaded assets of a bundle: all objects, all texts, or all binary files. `handle`
    // was returned by LoadAllAssets().
    std::vector<engine::AssetRef<engine::Asset>> GetAllAsset(AssetHandle handle) const;
    std::vector<const std::string*> GetAllText(AssetHandle handle) const;
    std::vector<const AssetBytes*> GetAllBytes(AssetHandle handle) const;

    std::vector<TovikString> GetLoadingAssets() const;

    AssetHandle GetHandle(TovikString url) const;
    TovikString GetUrlByHandle(AssetHandle handle) const;
    int GetRefCount(AssetHandle handle) const;
    DebugAssetDBInfo GetDebugAssetDBInfo() const;

    engine::Signal<engine::Scene&, LoadSceneMode> sceneLoaded;

  private:
    // An asset or a bundle. A handle contains the index of its slot.
    struct Slot {
        TovikString url;
        int refCount = 0;
        Status status = Status::Loading;
        std::vector<AssetHandle> dependencies;  // this slot holds one reference to each of them
        bool isAssetList = false;               // true: requested with LoadAllAssets()

        engine::AssetRef<engine::Asset> asset;
        std::optional<std::string> text;
        std::optional<AssetBytes> bytes;

        bool isBundle = false;  // true: a bundle; false: an asset
        std::unique_ptr<AssetBundle> bundle;
        // The last call of Tick() in which the slot failed to load. A bundle is not opened again in
        // the same call, because two damaged bundles that need each other would never end it.
        int failedTick = 0;

        std::optional<LoadSceneMode> sceneMode;  // null: not requested as a scene
        std::string sceneName;                   // the name of the open scene
    };

    struct DepsTask {
        TovikString bundleKey;
        FileRead read;
    };
    struct BundleTask {
        AssetHandle handle;
        TovikString bundleKey;
        BackgroundResult<engine::Result<std::unique_ptr<AssetBundle>>> opening;
    };
    struct AssetTask {
        AssetHandle handle;
        TaskType type;
        FileRead read;  // used for a file that is in no bundle
    };

    const AssetType* FindType(std::string_view url) const;
    AssetHandle Request(TovikString url, std::vector<AssetHandle>& queue);
    AssetHandle NewHandle(TovikString url, int refCount);
    Slot* Find(AssetHandle handle);
    const Slot* Find(AssetHandle handle) const;
    void AddDependency(Slot& slot, AssetHandle dependency);
    bool DependsOn(AssetHandle handle, AssetHandle dependency) const;
    void Fail(Slot& slot, std::string_view why);

    void RequestAllAssets(Slot& slot);
    void RequestAsset(AssetHandle handle);
    AssetHandle RequestBundle(TovikString bundleKey);
    // Continues a task. Called once per frame until it returns true, when the task is finished.
    bool Advance(DepsTask& task);
    bool Advance(BundleTask& task);
    bool Advance(AssetTask& task);
    bool BeginOpening(BundleTask& task, Slot& slot);
    void LoadFromBundle(AssetHandle handle, Slot& slot, AssetBundle& bundle);
    void StoreContent(Slot& slot, std::string_view bytes);
    void OpenScene(AssetHandle handle);

    // Finds an asset to which a template refers. The interface engine::AssetSource requires this
    // function.
    engine::AssetRef<engine::Asset> Find(std::string_view path,
                                         const std::type_info& type) override;

    const LoadMode loadMode_;
    int tick_ = 0;  // the number of calls of Tick()
    std::map<std::string, AssetType, std::less<>> ext2AssetType_;
    HandleManager<UAsset> handles_;
    std::deque<Slot> slots_;  // Handle::index is the index in this list
    std::unordered_map<TovikString, AssetHandle> url2handle_;

    std::unordered_set<TovikString> reported_;  // missing assets that were already logged

    std::vector<AssetHandle> requestAllAssetTasks_;
    std::vector<AssetHandle> requestAssetTasks_;
    std::vector<DepsTask> depsTasks_;
    std::deque<BundleTask> bundleTasks_;
    std::vector<AssetTask> assetTasks_;
    std::vector<AssetHandle> sceneTasks_;
};
