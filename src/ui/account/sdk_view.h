// A view of the SDK: a template that is shown in front of the game's panels until it is closed. A
// component T on its root controls it.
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
    using Use = std::function<void(engine::SceneObject&)>;
    void Open(Use use, std::function<void()> failed);
    // Creates another instance, which has to destroy itself.
    void Add(Use use) const;
    engine::SceneObject* Root() const { return root_.Get(); }

  private:
    std::string path_, name_;
    engine::Ref<engine::SceneObject> root_;
    struct Opening {
        Use use;
        std::function<void()> failed;
    };
    std::vector<Opening> waiting_;  // for the template to load
};

template <class T>
class SdkView : public SdkViewBase {
  public:
    using SdkViewBase::SdkViewBase;

    // Opens the view unless it is open, then calls `use`. Calls `failed` if the template can't be
    // loaded.
    void Open(std::function<void(T&)> use, std::function<void()> failed = nullptr) {
        SdkViewBase::Open(With(std::move(use)), std::move(failed));
    }
    void Add(std::function<void(T&)> use) const { SdkViewBase::Add(With(std::move(use))); }
    // Returns null while the view is not open.
    T* Get() const { return Root() ? Root()->template Get<T>() : nullptr; }

  private:
    static Use With(std::function<void(T&)> use) {
        return [use = std::move(use)](engine::SceneObject& root) { use(*root.Get<T>()); };
    }
};
