// What the widgets of all panels have in common, and the one place to which they report.
#pragma once

#include <functional>
#include <map>

#include "engine/ui/graphic.h"

class IWidget {
  public:
    std::int64_t m_Uid = 0;  // of its template, if that gives it one

    virtual ~IWidget() = default;
    std::int64_t Uid() const { return m_Uid; }
    virtual void UnBind() {}  // lets go of what it was bound to

    BOOST_DESCRIBE_CLASS(IWidget, (), (m_Uid), (), ())
};

class UIControl {
  public:
    using Object = engine::SceneObject;

    static UIControl& Instance();

    // What a finger or the mouse is on; `onHover` hears it, with null when it leaves.
    void PushHover(std::int64_t uid, Object* target);
    void PopHover(std::int64_t uid);
    Object* LastHover() const { return lastHover_.Get(); }
    std::function<void(std::int64_t uid, Object* target)> onHover;

    engine::Subscription BindUpdate(std::function<void()> update) {
        return updates.Add(std::move(update));
    }
    engine::Signal<> updates;

    // Reports what is about to be done to an object; false forbids it. Whoever listens forbids it
    // by setting `Executing`.
    bool Verify(int type, const Object& object, bool press, std::string path = {});
    std::function<void(int type, const std::string& path, bool press)> onVerify;
    bool Executing = false;
    // "Root/Main/Close"
    static std::string GetUrl(const Object& object);

    // Unbinds all widgets and forgets who listens.
    void Quit();
    engine::Signal<> onQuit;

  private:
    std::map<std::int64_t, engine::Ref<Object>> hovers_;
    engine::Ref<Object> lastHover_;
};

// Widgets that are unbound when all end, or when they do. Whoever overrides the hooks calls them
// too.
class UIRect : public engine::Component, public IWidget {
  public:
    void OnCreated() override;
    void OnDestroyed() override { UnBind(); }
    BOOST_DESCRIBE_CLASS(UIRect, (engine::Component, IWidget), (), (), ())
};

// The same for what is seen. By itself it shows nothing.
class UIGraphic : public engine::Graphic, public IWidget {
  public:
    void OnCreated() override;
    void OnDestroyed() override { UnBind(); }
    BOOST_DESCRIBE_CLASS(UIGraphic, (engine::Graphic, IWidget), (), (), ())
};

// Takes fingers and shows nothing.
class UIMaskRect : public engine::HitTarget {
  public:
    BOOST_DESCRIBE_CLASS(UIMaskRect, (engine::HitTarget), (), (), ())
};
