// The base classes of widgets, and a central object that they report to.
#pragma once

#include <functional>
#include <map>

#include "engine/ui/graphic.h"

class IWidget {
  public:
    std::int64_t m_Uid = 0;  // the id of the widget in its template; 0: none

    virtual ~IWidget() = default;
    std::int64_t Uid() const { return m_Uid; }
    virtual void UnBind() {}  // releases what the widget is bound to

    BOOST_DESCRIBE_CLASS(IWidget, (), (m_Uid), (), ())
};

class UIControl {
  public:
    using Object = engine::SceneObject;

    static UIControl& Instance();

    // Widgets call these when the pointer enters and leaves their node. Both call `onHover`,
    // PopHover() with a null target.
    void PushHover(std::int64_t uid, Object* target);
    void PopHover(std::int64_t uid);
    Object* LastHover() const { return lastHover_.Get(); }
    std::function<void(std::int64_t uid, Object* target)> onHover;

    engine::Subscription BindUpdate(std::function<void()> update) {
        return updates.Add(std::move(update));
    }
    engine::Signal<> updates;

    // Asks `onVerify` whether the player may press (or release) an object. To refuse, `onVerify`
    // sets `Executing`; Verify() then returns false.
    bool Verify(int type, const Object& object, bool press, std::string path = {});
    std::function<void(int type, const std::string& path, bool press)> onVerify;
    bool Executing = false;
    // Returns the path of an object, such as "Root/Main/Close".
    static std::string GetUrl(const Object& object);

    // Unbinds all widgets and removes the listeners.
    void Quit();
    engine::Signal<> onQuit;

  private:
    std::map<std::int64_t, engine::Ref<Object>> hovers_;
    engine::Ref<Object> lastHover_;
};

// A widget that is unbound by UIControl::Quit() and when it is destroyed. Classes that override
// OnCreated() or OnDestroyed() must call these.
class UIRect : public engine::Component, public IWidget {
  public:
    void OnCreated() override;
    void OnDestroyed() override { UnBind(); }
    BOOST_DESCRIBE_CLASS(UIRect, (engine::Component, IWidget), (), (), ())
};

// The base class of visible widgets, which is also unbound by UIControl::Quit() and when it is
// destroyed. Draws nothing itself.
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
