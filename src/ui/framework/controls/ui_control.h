// The base classes of widgets, and UIControl, which notifies its listeners when the pointer is over
// a widget. UIControl::Quit() releases the data and listeners of all widgets.
#pragma once

#include <functional>
#include <map>

#include "engine/ui/graphic.h"

class IWidget {
  public:
    std::int64_t m_Uid = 0;  // the id of the widget in its template; 0: none

    virtual ~IWidget() = default;
    std::int64_t Uid() const { return m_Uid; }
    virtual void UnBind() {}  // releases the data and listeners of the widget

    BOOST_DESCRIBE_CLASS(IWidget, (), (m_Uid), (), ())
};

class UIControl {
  public:
    using Object = engine::SceneObject;

    static UIControl& Instance();

    // Widgets call PushHover() when the pointer enters their node, and PopHover() when it leaves.
    // Both functions call `onHover`. When the pointer leaves, the target is null.
    void PushHover(std::int64_t uid, Object* target);
    void PopHover(std::int64_t uid);
    Object* LastHover() const { return lastHover_.Get(); }
    std::function<void(std::int64_t uid, Object* target)> onHover;

    engine::Subscription BindUpdate(std::function<void()> update) {
        return updates.Add(std::move(update));
    }
    engine::Signal<> updates;

    // Calls `onVerify`, which can set `Executing` to true to forbid that the player presses or
    // releases this object. Returns whether it is allowed.
    bool Verify(int type, const Object& object, bool press, std::string path = {});
    std::function<void(int type, const std::string& path, bool press)> onVerify;
    bool Executing = false;
    // Returns the path of an object, such as "Root/Main/Close".
    static std::string GetUrl(const Object& object);

    // Calls UnBind() of all widgets, and removes `onVerify` and the listeners of `updates`.
    void Quit();
    engine::Signal<> onQuit;

  private:
    std::map<std::int64_t, engine::Ref<Object>> hovers_;
    engine::Ref<Object> lastHover_;
};

// The base class of widgets that draw nothing. UnBind() is called when the widget is destroyed, and
// by UIControl::Quit(). Derived classes that override OnCreated() or OnDestroyed() must call the
// function of this class.
class UIRect : public engine::Component, public IWidget {
  public:
    void OnCreated() override;
    void OnDestroyed() override { UnBind(); }
    BOOST_DESCRIBE_CLASS(UIRect, (engine::Component, IWidget), (), (), ())
};

// The base class of widgets that draw something. UnBind() is called when the widget is destroyed,
// and by UIControl::Quit().
class UIGraphic : public engine::Graphic, public IWidget {
  public:
    void OnCreated() override;
    void OnDestroyed() override { UnBind(); }
    BOOST_DESCRIBE_CLASS(UIGraphic, (engine::Graphic, IWidget), (), (), ())
};

// An invisible area that receives touches.
class UIMaskRect : public engine::HitTarget {
  public:
    BOOST_DESCRIBE_CLASS(UIMaskRect, (engine::HitTarget), (), (), ())
};
