// Loads assets by address, over several frames, and counts the references to them. An asset holds a
// reference to its bundle, and a bundle to the bundles that it needs. Whatever has no references
// left is unloaded.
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
    // Editor: addresses get handles, but loading them fails.
    enum class LoadMode { Editor, Runtime };
    // None removes one reference. Self unloads the asset at once, and All also everything that it
    // needs.
    enum class ReleaseMode { None, Self, All };
    enum class Status { Invalid, Loading, Succeeded, Failed };

    explicit AssetDB(int preAllocCapacity = 4096, LoadMode mode = LoadMode::Runtime);
    ~AssetDB() override;

    void RegisterAsset(const AssetType& type);
    void UnRegisterAsset(std::string_view extension);
    bool IsBinaryFile(TovikString url) const;

    // Return the handle of an address and add a reference to it. Throw if the address is invalid.
    // Tick() does the loading.
    AssetHandle Load(std::string_view url);
    AssetHandle LoadAllAssets(std::string_view bundleUrl);
    AssetHandle LoadScene(std::string_view url, LoadSceneMode mode);
    void Tick();

    void Release(AssetHandle handle, ReleaseMode mode = ReleaseMode::None);
    void ReleaseByUrl(std::string_view url, ReleaseMode mode = ReleaseMode::None);
    void UnMount(std::string_view dirPath);

    bool IsValid(AssetHandle handle) const { return handles_.IsValid(handle); }
    Status GetStatus(AssetHandle handle) const;
    bool IsLoading(AssetHandle handle) const { return GetStatus(handle) == Status::Loading; }
    bool IsSucceeded(AssetHandle handle) const { return GetStatus(handle) == Status::Succeeded; }
    bool IsFailed(AssetHandle handle) const { return GetStatus(handle) == Status::Failed; }
    // Returns the loaded asset, or null for texts and bytes. For the type Texture, returns the
    // texture of a sprite.
    engine::AssetRef<engine::Asset> GetAsset(
        AssetHandle handle, const std::type_info& type = typeid(engine::Asset)) const;
    const std::string* GetText(AssetHandle handle) const;
    const AssetBytes* GetBytes(AssetHandle handle) const;
    // Return the assets that LoadAllAssets() loads. Assets that are not loaded yet are left out.
    std::vector<AssetHandle> GetAllAssetHandles(AssetHandle handle) const;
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
    // The state of a handle.
    struct Slot {
        TovikString url;
        int refCount = 0;
        Status status = Status::Loading;
        std::vector<AssetHandle> dependencies;  // holds one reference to each
        bool isAssetList = false;               // created by LoadAllAssets()

        engine::AssetRef<engine::Asset> asset;
        std::optional<std::string> text;
        std::optional<AssetBytes> bytes;

        bool isBundle = false;  // open or loading
        std::unique_ptr<AssetBundle> bundle;

        std::optional<LoadSceneMode> sceneMode;  // only if it was requested as a scene
        std::string sceneName;                   // of the open scene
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
        FileRead read;  // for files outside of bundles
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
    // Continue a task. Return whether it is finished.
    bool Advance(DepsTask& task);
    bool Advance(BundleTask& task);
    bool Advance(AssetTask& task);
    bool BeginOpening(BundleTask& task, Slot& slot);
    void LoadFromBundle(AssetHandle handle, Slot& slot, AssetBundle& bundle);
    void StoreContent(Slot& slot, std::string_view bytes);
    void OpenScene(AssetHandle handle);

    // Finds the assets that templates refer to.
    engine::AssetRef<engine::Asset> Find(std::string_view path,
                                         const std::type_info& type) override;

    const LoadMode loadMode_;
    std::map<std::string, AssetType, std::less<>> ext2AssetType_;
    HandleManager<UAsset> handles_;
    std::deque<Slot> slots_;  // by the handle's index
    std::unordered_map<TovikString, AssetHandle> url2handle_;

    std::unordered_set<TovikString> reported_;  // missing assets that were already logged

    std::vector<AssetHandle> requestAllAssetTasks_;
    std::vector<AssetHandle> requestAssetTasks_;
    std::vector<DepsTask> depsTasks_;
    std::deque<BundleTask> bundleTasks_;
    std::vector<AssetTask> assetTasks_;
    std::vector<AssetHandle> sceneTasks_;
};
