/*
 * Loads assets over several frames and unloads them when their references are gone. A request
 * gives its address a slot, counts a reference and queues the handle. Tick() turns the queues into
 * tasks once the bundle lists are read, then advances dependency lists, bundles, assets and scenes
 * in that order, so that one stage can serve the next in the same call. Tasks find their slot
 * through its handle, because the asset may have been released meanwhile. Release() follows the
 * dependencies of a slot and gives their references back.
 */
#include "assets/asset_db.h"

#include "assets/encrypt_util.h"
#include "engine/draw/texture.h"
#include "engine/scene/template.h"
#include "engine/tasks/log.h"

using engine::Asset;
using engine::AssetRef;
using engine::Log;

namespace {

constexpr std::string_view SceneSep = ".scene";

void CheckUrl(std::string_view url, std::string_view example) {
    if (!url.starts_with(AssetIndex::protocolSep))
        throw std::invalid_argument(
            fmt::format("[AssetDB] invalid url: {}, examples: asset://foo/bar{}", url, example));
}

// Empties a queue and returns its requests in the order in which they are handled: the oldest one,
// then the others from the newest to the oldest.
std::vector<AssetHandle> TakeRequests(std::vector<AssetHandle>& queue) {
    std::vector<AssetHandle> taken = std::exchange(queue, {});
    // Requests 1, 2, 3, 4 are handled as 1, 4, 3, 2. An empty queue is skipped because begin() + 1
    // would lie past its end.
    if (!taken.empty()) std::reverse(taken.begin() + 1, taken.end());
    return taken;
}

// Calls a function for each handle. Returns the results that are not null.
template <class Get>
auto Collect(const std::vector<AssetHandle>& handles, Get get) {
    std::vector<decltype(get(AssetHandle()))> all;
    for (AssetHandle handle : handles)
        if (auto result = get(handle)) all.push_back(std::move(result));
    return all;
}

AssetRef<Asset> AsType(const AssetRef<Asset>& asset, const std::type_info& type) {
    if (type != typeid(engine::Texture)) return asset;
    const auto sprite = std::dynamic_pointer_cast<engine::Sprite>(asset);
    return sprite ? sprite->texture : asset;
}

}  // namespace

AssetDB::AssetDB(int preAllocCapacity, LoadMode mode)
    : loadMode_(mode), handles_(preAllocCapacity), slots_(preAllocCapacity) {
    if (mode == LoadMode::Editor) Log::Warning("AssetDB", "已开启编辑器模拟加载");
}

AssetDB::~AssetDB() = default;

// The extension includes its dot, because FindType() looks up the text from the last dot onwards.
// Registering an extension again replaces its type.
void AssetDB::RegisterAsset(const AssetType& type) {
    ext2AssetType_.insert_or_assign(std::string(type.extension), type);
}

void AssetDB::UnRegisterAsset(std::string_view extension) {
    ext2AssetType_.erase(std::string(extension));
}

// The extension must end the address and not occur earlier in it. For a binary type ".bin",
// "a.bin" matches but "a.bin.bin" does not, because the first match is at 1 and not at 5.
bool AssetDB::IsBinaryFile(TovikString url) const {
    const std::string_view text = url.Value();
    for (const auto& [extension, type] : ext2AssetType_)
        if (type.isBinary && text.ends_with(extension) &&
            text.find(extension) == text.size() - extension.size())
            return true;
    return false;
}

const AssetType* AssetDB::FindType(std::string_view url) const {
    const std::string_view extension = url.substr(std::min(url.rfind('.'), url.size()));
    const auto found = ext2AssetType_.find(extension);
    if (found != ext2AssetType_.end()) return &found->second;
    if (extension.empty())
        Log::Error("AssetDB", "url: {} 缺少后缀!", url);
    else
        Log::Error("AssetDB", "未知的后缀类型: {}!", extension);
    return nullptr;
}

AssetHandle AssetDB::Load(std::string_view url) {
    CheckUrl(url, ".prefab");
    return Request(ToKey(url), requestAssetTasks_);
}

AssetHandle AssetDB::LoadAllAssets(std::string_view bundleUrl) {
    CheckUrl(bundleUrl, bundleSep);
    if (!bundleUrl.ends_with(bundleSep))
        throw std::invalid_argument(fmt::format("[AssetDB] invalid bundle url: {}", bundleUrl));
    // The suffix gives the list a slot of its own beside that of the bundle. The list refers to
    // the assets, and they refer to the bundle.
    return Request(ToKey(fmt::format("{}{}", bundleUrl, loadAllAssetsSep)), requestAllAssetTasks_);
}

AssetHandle AssetDB::LoadScene(std::string_view url, LoadSceneMode mode) {
    CheckUrl(url, SceneSep);
    if (!url.ends_with(SceneSep))
        throw std::invalid_argument(fmt::format("[AssetDB] invalid scene url: {}", url));
    // Request() only queues the handle, so the mode can still be set afterwards. LoadFromBundle()
    // needs it to accept a scene.
    const AssetHandle handle = Request(ToKey(url), requestAssetTasks_);
    Slot& slot = *Find(handle);
    slot.sceneMode = mode;
    if (slot.status == Status::Succeeded) {  // the scene is already loaded: only open it
        slot.status = Status::Loading;
        sceneTasks_.push_back(handle);
    }
    return handle;
}

AssetHandle AssetDB::Request(TovikString url, std::vector<AssetHandle>& queue) {
    AssetHandle handle = GetHandle(url);
    // A known address shares its slot. Only a failed one is queued again, so a new request is also
    // a retry. Otherwise the slot just gains a reference.
    if (Slot* known = Find(handle)) {
        ++known->refCount;
        if (known->status != Status::Failed) return handle;
    } else {
        handle = NewHandle(url, 1);
    }
    Find(handle)->status = loadMode_ == LoadMode::Runtime ? Status::Loading : Status::Failed;
    if (loadMode_ == LoadMode::Runtime) queue.push_back(handle);
    return handle;
}

AssetHandle AssetDB::NewHandle(TovikString url, int refCount) {
    const AssetHandle handle = handles_.Malloc();
    // Malloc() may have raised the capacity. A deque that grows at its end keeps references to its
    // elements valid. RequestAllAssets() and others depend on this, because they hold a Slot while
    // new slots are made.
    slots_.resize(handles_.Capacity());
    Slot& slot = slots_[handle.index];
    slot.url = url;
    slot.refCount = refCount;
    url2handle_[url] = handle;
    return handle;
}

AssetDB::Slot* AssetDB::Find(AssetHandle handle) {
    return IsValid(handle) ? &slots_[handle.index] : nullptr;
}

const AssetDB::Slot* AssetDB::Find(AssetHandle handle) const {
    return IsValid(handle) ? &slots_[handle.index] : nullptr;
}

void AssetDB::AddDependency(Slot& slot, AssetHandle dependency) {
    ++Find(dependency)->refCount;
    slot.dependencies.push_back(dependency);
}

// Also follows the dependencies of dependencies, and counts a handle as depending on itself. The
// recursion ends because BeginOpening() asks here before it adds a dependency, so bundles cannot
// form a circle.
bool AssetDB::DependsOn(AssetHandle handle, AssetHandle dependency) const {
    if (handle == dependency) return true;
    const Slot* slot = Find(handle);
    return slot && std::any_of(slot->dependencies.begin(), slot->dependencies.end(),
                               [&](AssetHandle next) { return DependsOn(next, dependency); });
}

void AssetDB::Fail(Slot& slot, std::string_view why) {
    if (!why.empty()) Log::Error("AssetDB", "加载资源: {} 失败! {}", slot.url.Value(), why);
    slot.status = Status::Failed;
    // With isBundle unset, RequestBundle() can open the bundle again, but failedTick holds this
    // back until the next Tick().
    slot.isBundle = false;
    slot.failedTick = tick_;
    // The list is emptied so that a retry fills it afresh and a later Release() does not give the
    // same references back twice.
    for (AssetHandle dependency : std::exchange(slot.dependencies, {})) Release(dependency);
}

void AssetDB::Tick() {
    ++tick_;
    TickBundleAssetListTasks();
    if (ListsAreRead()) {
        // Whole bundles come first because they put their assets into requestAssetTasks_, which
        // the next loop empties in the same frame.
        for (AssetHandle handle : TakeRequests(requestAllAssetTasks_))
            if (Slot* slot = Find(handle)) RequestAllAssets(*slot);
        for (AssetHandle handle : TakeRequests(requestAssetTasks_)) RequestAsset(handle);
    }
    std::erase_if(depsTasks_, [this](DepsTask& task) { return Advance(task); });
    // Opening a bundle can add tasks to this list, for the bundles that it needs. A bundle may wait
    // for one that finishes later in the list, so the list is repeated while bundles finish.
    for (bool hasFinished = true; std::exchange(hasFinished, false);)
        for (std::size_t i = 0; i < bundleTasks_.size();) {
            // If A needs B and stands before it, the first pass finishes B and the second finishes
            // A. The loop uses an index because Advance() can append to the deque, which
            // invalidates iterators but not the reference to the current task.
            const bool isFinished = Advance(bundleTasks_[i]);
            isFinished ? void(bundleTasks_.erase(bundleTasks_.begin() + i)) : void(++i);
            hasFinished |= isFinished;
        }
    // Runs after the bundles, so that an asset can be loaded in the frame in which its bundle
    // opens.
    std::erase_if(assetTasks_, [this](AssetTask& task) { return Advance(task); });
    for (AssetHandle handle : std::exchange(sceneTasks_, {}))
        engine::CallAndLogErrors("AssetDB", "a scene", [&] { OpenScene(handle); });
}

void AssetDB::RequestAllAssets(Slot& slot) {
    const auto assets = bundleKey2Assets_.find(GetBundleKey(slot.url));
    if (assets == bundleKey2Assets_.end()) return Fail(slot, "");
    slot.isAssetList = true;
    // This is the status of the list alone. GetStatus() also looks at the assets.
    slot.status = Status::Succeeded;
    // Request() has already counted the reference, so the handle is added directly.
    // AddDependency() would count it a second time.
    for (TovikString url : assets->second)
        if (!url.Value().ends_with(".sprite"))  // a .sprite file contains settings of an image
            slot.dependencies.push_back(Request(url, requestAssetTasks_));
}

void AssetDB::RequestAsset(AssetHandle handle) {
    Slot* slot = Find(handle);
    if (!slot) return;  // the asset was released while the request was waiting
    const TaskType type = GetTaskType(slot->url);
    if (type == TaskType::None) {
        if (reported_.insert(slot->url).second) GetTaskType(slot->url, true);
        return Fail(*slot, "");
    }
    if (type != TaskType::Asset) {
        const AssetHandle bundle = RequestBundle(GetBundleKey(slot->url));
        if (!IsValid(bundle)) return Fail(*slot, "");
        // The address was that of the bundle, so both handles mean the same slot. As its own
        // dependency, it would wait for itself.
        if (bundle == handle) return;
        AddDependency(*slot, bundle);
    }
    assetTasks_.push_back({handle, type, {}});
}

// Returns the handle of a bundle, and starts to open the bundle if it is closed. Returns an invalid
// handle if there is no such file.
AssetHandle AssetDB::RequestBundle(TovikString bundleKey) {
    const TovikString url = BundleUrl(bundleKey);
    AssetHandle handle = GetHandle(url);
    const Slot* known = Find(handle);
    // A bundle that is open or opening is shared. One that failed in this Tick() is returned as
    // failed, and one that failed earlier is opened again.
    if (known && (known->isBundle || known->failedTick == tick_)) return handle;
    if (!GetBundleFilePath(bundleKey)) {
        Log::Error("AssetDB", "查找 bundle: {} 失败!", bundleKey.Value());
        return {};
    }
    // The count begins at 0 because the caller adds its reference with AddDependency().
    if (!known) handle = NewHandle(url, 0);
    Slot& slot = *Find(handle);
    slot.isBundle = true;
    slot.status = Status::Loading;
    // The dependencies are often known already. The bundle can then be opened in this frame.
    if (DepsTask task{bundleKey, {}}; !Advance(task)) depsTasks_.push_back(std::move(task));
    bundleTasks_.push_back({handle, bundleKey, {}});
    return handle;
}

// A key in bundleKey2Deps_ means that the dependencies are known, even if there are none. A bundle
// without a .deps file therefore gets an empty entry, for which its BundleTask waits.
bool AssetDB::Advance(DepsTask& task) {
    if (bundleKey2Deps_.contains(task.bundleKey)) return true;
    if (!task.read.Started()) {
        const std::string* path = GetDepsFilePath(task.bundleKey);
        if (!path) {
            AddDeps(task.bundleKey, "");
            return true;
        }
        task.read = ReadInBackground(*path);
    }
    const engine::Result<std::string>* list = task.read.Get();
    if (!list) return false;
    if (!*list) {
        Log::Warning("AssetDB", "加载 deps: {} 失败! error: {}, 准备重试", task.bundleKey.Value(),
                     list->error);
        // The read counts as not started again, so the next Tick() repeats it. The bundle stays in
        // the status Loading until its dependencies are known.
        task.read = {};
        return false;
    }
    AddDeps(task.bundleKey, **list);
    return true;
}

// The file is opened in the background while the dependencies load, but the bundle succeeds only
// after all of them have. Its assets can then refer to assets in those bundles.
bool AssetDB::Advance(BundleTask& task) {
    Slot* slot = Find(task.handle);
    if (!slot) return true;  // the bundle was released while it was loading
    if (!bundleKey2Deps_.contains(task.bundleKey)) return false;
    if (!task.opening.Started() && !BeginOpening(task, *slot)) return true;
    for (AssetHandle dependency : slot->dependencies) {
        const Status status = GetStatus(dependency);
        if (status == Status::Loading) return false;
        if (status != Status::Succeeded) {
            Fail(*slot, "a dependency could not be loaded");
            return true;
        }
    }
    auto* opened = task.opening.Get();
    if (!opened) return false;
    if (*opened) {
        slot->bundle = std::move(**opened);
        slot->status = Status::Succeeded;
    } else {
        Log::Error("AssetDB", "加载 bundle: {} 失败! {}", task.bundleKey.Value(), opened->error);
        Fail(*slot, "");
    }
    return true;
}

bool AssetDB::BeginOpening(BundleTask& task, Slot& slot) {
    for (TovikString key : bundleKey2Deps_[task.bundleKey]) {
        const AssetHandle dependency = RequestBundle(key);
        // If A and B list each other and A is first, A gets B as a dependency. When B then asks
        // for A, A already depends on B, so B fails, and A fails because of B.
        if (!IsValid(dependency) || DependsOn(dependency, task.handle)) {
            Fail(slot, fmt::format("its dependency {} {}", key.Value(),
                                   IsValid(dependency) ? "depends on it" : "is missing"));
            return false;
        }
        AddDependency(slot, dependency);
    }
    const std::size_t offset =
        encryptionBundles_.contains(task.bundleKey) ? EncryptUtil::EncryptPrependOffset : 0;
    // RequestBundle() found the path before it added the task, so the pointer is not null. The
    // path is copied, so the work does not depend on the index.
    task.opening = BackgroundResult<engine::Result<std::unique_ptr<AssetBundle>>>(
        [path = *GetBundleFilePath(task.bundleKey), offset] {
            return AssetBundle::Open(path, offset);
        });
    return true;
}

bool AssetDB::Advance(AssetTask& task) {
    Slot* slot = Find(task.handle);
    if (!slot) return true;
    if (task.type == TaskType::BundleAsset) {
        Slot* dependency = Find(slot->dependencies.front());
        if (dependency && dependency->status == Status::Loading) return false;
        if (dependency && dependency->bundle)
            LoadFromBundle(task.handle, *slot, *dependency->bundle);
        else
            Fail(*slot, "");
        return true;
    }
    if (!task.read.Started()) {
        const std::string* path = GetAssetFilePath(slot->url);
        if (!path) {
            Fail(*slot, "");
            return true;
        }
        task.read = ReadInBackground(*path);
    }
    const engine::Result<std::string>* file = task.read.Get();
    if (!file) return false;
    // A file outside a bundle counts as failed if it is empty, just as if it cannot be read. The
    // message tells the two apart.
    if (file->value.empty())
        Fail(*slot, *file ? "error: the file is empty" : "error: " + file->error);
    else
        StoreContent(*slot, **file);
    return true;
}

void AssetDB::StoreContent(Slot& slot, std::string_view bytes) {
    slot.status = Status::Succeeded;
    if (IsBinaryFile(slot.url)) {
        // The bytes are copied because the view points into a bundle or into the read of a task,
        // and the slot must not depend on either.
        const auto* first = reinterpret_cast<const std::byte*>(bytes.data());
        slot.bytes.emplace(first, first + bytes.size());
    } else {
        slot.text = bytes;
    }
}

void AssetDB::LoadFromBundle(AssetHandle handle, Slot& slot, AssetBundle& bundle) {
    const std::string_view url = slot.url.Value();
    const AssetType* type = FindType(url);
    if (!type) return Fail(slot, "");
    const std::string_view name = url2AssetInfo_[slot.url].assetPath.Value();
    const AssetBundle::File* file = bundle.Find(name);
    if (!file) return Fail(slot, "is not in its bundle");
    if (!type->importer) return StoreContent(slot, file->bytes);
    // Load() sets no scene mode, so a scene requested only with it fails here.
    if (url.ends_with(SceneSep) && !slot.sceneMode) return Fail(slot, "is a scene");

    auto result = bundle.LoadAsset(name, type->importer, *this);
    if (!result) return Fail(slot, result.error);
    slot.asset = std::move(*result);
    if (slot.sceneMode) {
        const std::string& path = file->path;
        // The path is used because it keeps upper and lower case. For "AssetRaw/Scene/Main.scene",
        // start is 15 and the length is 25 - 15 - 6 = 4, which gives "Main". Without a slash,
        // start is 0.
        const std::size_t start = path.rfind('/') + 1;
        slot.sceneName = path.substr(start, path.size() - start - SceneSep.size());
        // The status stays Loading until OpenScene() has opened the scene.
        sceneTasks_.push_back(handle);
    } else {
        slot.status = Status::Succeeded;
    }
}

void AssetDB::OpenScene(AssetHandle handle) {
    Slot* slot = Find(handle);
    if (!slot) return;
    const LoadSceneMode mode = *slot->sceneMode;
    const auto scene = std::dynamic_pointer_cast<engine::SceneTemplate>(slot->asset);
    slot->status = Status::Failed;  // the result if Open() throws an exception
    engine::Scene& opened = scene->Open(slot->sceneName);
    // The slot is looked up again because it may have been released while the scene was opening.
    if (Slot* current = Find(handle)) current->status = Status::Succeeded;
    if (mode == LoadSceneMode::Single) opened.UnloadOthers();
    sceneLoaded.Call(opened, mode);
}

// Searches only a bundle that is already open. It starts no loading and counts no reference, so
// something else, such as a dependency between bundles, has to keep that bundle open.
AssetRef<Asset> AssetDB::Find(std::string_view path, const std::type_info& type) {
    const TovikString url = ToKey(fmt::format("{}{}", protocolSep, path));
    const auto info = url2AssetInfo_.find(url);
    if (info == url2AssetInfo_.end()) return nullptr;
    const Slot* slot = Find(GetHandle(BundleUrl(info->second.bundleKey)));
    const AssetType* assetType = FindType(url.Value());
    if (!slot || !slot->bundle || !assetType || !assetType->importer) return nullptr;
    const auto asset =
        slot->bundle->LoadAsset(info->second.assetPath.Value(), assetType->importer, *this);
    if (!asset) Log::Error("AssetDB", "加载资源: {} 失败! {}", url.Value(), asset.error);
    return AsType(*asset, type);
}

void AssetDB::Release(AssetHandle handle, ReleaseMode mode) {
    Slot* slot = Find(handle);
    if (!slot) return;
    // If two assets hold a bundle and each is released once, the count of the bundle goes from 2
    // to 1 to 0, and then it is unloaded.
    slot->refCount = mode == ReleaseMode::None ? slot->refCount - 1 : 0;
    if (slot->refCount > 0) return;
    // The slot is emptied and its handle freed before the dependencies are released, so a call
    // that comes back to this handle finds nothing and ends.
    const Slot released = std::exchange(*slot, {});
    handles_.Free(handle);
    url2handle_.erase(released.url);
    engine::Scene* scene =
        released.sceneName.empty() ? nullptr : engine::Scene::Find(released.sceneName);
    if (scene && scene != &engine::Scene::Active()) scene->Unload();
    // With Self, the bundle of a single asset loses one reference. A list passes Self on to its
    // assets, which are then unloaded even if they have other references.
    const bool releasesOnlySelf = mode == ReleaseMode::Self && !released.isAssetList;
    for (AssetHandle dependency : released.dependencies)
        Release(dependency, releasesOnlySelf ? ReleaseMode::None : mode);
}

void AssetDB::ReleaseByUrl(std::string_view url, ReleaseMode mode) {
    Release(GetHandle(ToKey(url)), mode);
}

void AssetDB::UnMount(std::string_view dirPath) {
    std::string folder(dirPath);
    std::replace(folder.begin(), folder.end(), '\\', '/');
    if (std::erase(mounts_, folder) == 0) return;
    // A bundle and its assets can both be among the addresses, so a handle may already be
    // released. Release() ignores it then.
    for (TovikString url : AddressesBelow(folder)) Release(GetHandle(url), ReleaseMode::All);
}

// A list reports its first asset that has not succeeded, so a failed asset hides a later one that
// is still loading. A list without assets has only its own status.
AssetDB::Status AssetDB::GetStatus(AssetHandle handle) const {
    const Slot* slot = Find(handle);
    if (!slot) return Status::Invalid;
    if (slot->isAssetList)
        for (AssetHandle asset : slot->dependencies)
            if (const Status status = GetStatus(asset); status != Status::Succeeded) return status;
    return slot->status;
}

AssetRef<Asset> AssetDB::GetAsset(AssetHandle handle, const std::type_info& type) const {
    const Slot* slot = Find(handle);
    return slot ? AsType(slot->asset, type) : nullptr;
}

const std::string* AssetDB::GetText(AssetHandle handle) const {
    const Slot* slot = Find(handle);
    return slot && slot->text ? &*slot->text : nullptr;
}

const AssetBytes* AssetDB::GetBytes(AssetHandle handle) const {
    const Slot* slot = Find(handle);
    return slot && slot->bytes ? &*slot->bytes : nullptr;
}

std::vector<AssetHandle> AssetDB::GetAllAssetHandles(AssetHandle handle) const {
    const Slot* slot = Find(handle);
    return slot && slot->isAssetList ? slot->dependencies : std::vector<AssetHandle>();
}

// Leaves out assets that give null, so the result can be shorter than that of
// GetAllAssetHandles(), and the positions need not match.
std::vector<AssetRef<Asset>> AssetDB::GetAllAsset(AssetHandle handle) const {
    return Collect(GetAllAssetHandles(handle),
                   [this](AssetHandle asset) { return GetAsset(asset); });
}

std::vector<const std::string*> AssetDB::GetAllText(AssetHandle handle) const {
    return Collect(GetAllAssetHandles(handle),
                   [this](AssetHandle asset) { return GetText(asset); });
}

std::vector<const AssetBytes*> AssetDB::GetAllBytes(AssetHandle handle) const {
    return Collect(GetAllAssetHandles(handle),
                   [this](AssetHandle asset) { return GetBytes(asset); });
}

// Covers only assets that have a task, not queued requests, bundles or scenes that wait to be
// opened. The address is empty if the asset was released before its task ended.
std::vector<TovikString> AssetDB::GetLoadingAssets() const {
    std::vector<TovikString> urls;
    for (const AssetTask& task : assetTasks_) urls.push_back(GetUrlByHandle(task.handle));
    return urls;
}

AssetHandle AssetDB::GetHandle(TovikString url) const {
    const auto found = url2handle_.find(url);
    return found == url2handle_.end() ? AssetHandle() : found->second;
}

TovikString AssetDB::GetUrlByHandle(AssetHandle handle) const {
    const Slot* slot = Find(handle);
    return slot ? slot->url : TovikString();
}

int AssetDB::GetRefCount(AssetHandle handle) const {
    const Slot* slot = Find(handle);
    return slot ? slot->refCount : 0;
}
