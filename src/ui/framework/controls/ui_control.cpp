/*
 * Reports which widget the pointer is over, asks onVerify about presses, and makes widgets release
 * their data. UIRect and UIGraphic add their UnBind() to onQuit when they are created. One call of
 * Quit() therefore reaches them all.
 */
#include "ui/framework/controls/ui_control.h"

#include "engine/engine.h"
#include "engine/scene/component_type.h"

UIControl& UIControl::Instance() {
    return engine::Engine::Part<UIControl>();
}

void UIControl::PushHover(std::int64_t uid, Object* target) {
    lastHover_ = target;
    hovers_.emplace(uid, target);
    if (onHover) onHover(uid, target);
}

void UIControl::PopHover(std::int64_t uid) {
    const auto found = hovers_.find(uid);
    if (found == hovers_.end()) return;
    if (lastHover_ == found->second) lastHover_ = nullptr;
    if (onHover) onHover(uid, nullptr);
}

bool UIControl::Verify(int type, const Object& object, bool press, std::string path) {
    // Without a listener the press is allowed: the assignment yields false, and its negation is
    // true.
    if (!onVerify) return !(Executing = false);
    onVerify(type, path.empty() ? GetUrl(object) : path, press);
    return !Executing;
}

// The recursion climbs to the object without a parent, whose name starts the path without a slash.
std::string UIControl::GetUrl(const Object& object) {
    const Object* above = object.Parent();
    return above ? GetUrl(*above) + "/" + object.Name() : object.Name();
}

void UIControl::Quit() {
    onQuit.Call();
    onVerify = nullptr;
    Executing = false;
    updates.Clear();
}

void UIRect::OnCreated() {
    UIControl::Instance().onQuit.Add(GetLife(), [this] { UnBind(); });
}

void UIGraphic::OnCreated() {
    Graphic::OnCreated();
    UIControl::Instance().onQuit.Add(GetLife(), [this] { UnBind(); });
}

COMPONENT(UIRect);
COMPONENT(UIGraphic);
COMPONENT(UIMaskRect);
