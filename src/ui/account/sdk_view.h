// Opens and closes a page of the account SDK, which is shown in front of the game's panels. The
// page is created from a template. T is the component on the root node of the template:
//
//   SdkView<SDKUILoginController> view{"TSDKLoginView/LoginController", "TovikLoginView"};
//   view.Open([page](SDKUILoginController& controller) { controller.OpenPage(page); });
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"

class SdkViewBase : public engine::Owner {
  public:
    SdkViewBase(std::string path, std::string name)
        : path_(std::move(path)), name_(std::move(name)) {}
    ~SdkViewBase() override { Close(); }

    void Close();

  protected:
    using Callback = std::function<void(engine::SceneObject&)>;
    void Open(Callback callback, std::function<void()> onFailed);
    // Opens an additional instance of the page. Close() does not close this instance, so it must
    // destroy itself.
    void OpenAnother(Callback callback) const;
    engine::SceneObject* Root() const { return root_.Get(); }

  private:
    std::string path_, name_;
    engine::Ref<engine::SceneObject> root_;
    struct PendingOpen {
        Callback callback;
        std::function<void()> onFailed;
    };
    std::vector<PendingOpen> pendingOpens_;  // calls of Open() that wait for the template to load
};

template <class T>
class SdkView : public SdkViewBase {
  public:
    using SdkViewBase::SdkViewBase;

    // Opens the page if it is not open yet, then calls `callback`. If the template can't be loaded,
    // shows a message and calls `onFailed`.
    void Open(std::function<void(T&)> callback, std::function<void()> onFailed = nullptr) {
        SdkViewBase::Open(WithComponent(std::move(callback)), std::move(onFailed));
    }
    void OpenAnother(std::function<void(T&)> callback) const {
        SdkViewBase::OpenAnother(WithComponent(std::move(callback)));
    }
    // Returns null if the page is not open.
    T* Get() const { return Root() ? Root()->template Get<T>() : nullptr; }

  private:
    static Callback WithComponent(std::function<void(T&)> callback) {
        return [callback = std::move(callback)](engine::SceneObject& root) {
            callback(*root.Get<T>());
        };
    }
};
