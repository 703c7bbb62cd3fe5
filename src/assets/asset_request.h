// An asset that was requested from AssetsManager. All requests for the same path and type share one
// AssetRequest.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/scene/asset.h"

using AssetBytes = std::vector<std::byte>;

// Counts the references to an object that is shared.
class Reference {
  public:
    int refCount = 0;

    bool IsUnused() const { return refCount < 1; }
    void Retain() { ++refCount; }
    void Release() { --refCount; }
};

class AssetRequest : public Reference {
  public:
    enum class LoadState { Init, Loading, Loaded, Unload };
    using Failed = std::function<void(const std::string& error)>;

    AssetRequest() = default;
    AssetRequest(const AssetRequest&) = delete;
    AssetRequest& operator=(const AssetRequest&) = delete;
    virtual ~AssetRequest() = default;

    std::string url;
    LoadState loadState = LoadState::Init;
    std::string error;  // empty unless loading failed

  protected:
    friend class AssetsManager;

    // Copies the loaded asset from the database into this request. Returns false if the asset has
    // another type or is empty.
    virtual bool Take() = 0;
    virtual void InvokeAllCallbacks() = 0;
    // Calls a handler. Logs an exception instead of throwing it, so that the other handlers are
    // called.
    void Call(const std::function<void()>& handler) const;

    std::uint64_t handle_ = 0;

  private:
    // An object that has loaded the asset. The asset stays loaded until the object's life ends.
    struct Holder {
        const engine::Owner* owner;
        engine::Life life;
    };

    std::vector<Failed> failed_;
    std::vector<Holder> holders_;
};

namespace detail {

bool Fetch(std::uint64_t handle, std::string& text);
bool Fetch(std::uint64_t handle, AssetBytes& bytes);
engine::AssetRef<engine::Asset> Fetch(std::uint64_t handle, const std::type_info& type);
template <class T>
bool Fetch(std::uint64_t handle, engine::AssetRef<T>& object) {
    object = std::dynamic_pointer_cast<T>(Fetch(handle, typeid(T)));
    return object != nullptr;
}

}  // namespace detail

// A request for an asset of type T: std::string, AssetBytes or an engine::AssetRef.
template <class T>
class AssetRequestOf final : public AssetRequest {
  public:
    using Handler = std::function<void(const T&)>;

    T asset;

    void RegisterCallback(Handler handler) { completed_.push_back(std::move(handler)); }

  protected:
    bool Take() override { return detail::Fetch(handle_, asset); }
    void InvokeAllCallbacks() override {
        for (const Handler& handler : std::exchange(completed_, {})) Call([&] { handler(asset); });
    }

  private:
    std::vector<Handler> completed_;
};

using AssetRequestText = AssetRequestOf<std::string>;
using AssetRequestByte = AssetRequestOf<AssetBytes>;
template <class T>
using AssetRequestObject = AssetRequestOf<engine::AssetRef<T>>;
