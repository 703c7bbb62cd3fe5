/*
 * Keeps a tree of on/off states and passes each change of a leaf on to the dots and towards the
 * root. ON_REDPOINT_SET finds a leaf by its path; the leaf notifies its dots, then each ancestor
 * recalculates its state and notifies its own. ON_REDPOINT_GET repeats the notification of one
 * node. OnInit() must run first, because it creates the root where Resolve() starts.
 */
#include "core/red_dots/red_point_module.h"

#include <algorithm>

#include "core/app.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/events/red_dot_events.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"

namespace {

// Each path also creates the nodes along it, so Main|Task needs no entry. A path must not be the
// start of another one, or its node would have children and could not be set.
constexpr const char* Paths[] = {"Main|Equip",
                                 "Main|Shop",
                                 "Main|Coach|Msg",
                                 "Main|Coach|Recruit",
                                 "Main|Coach|Book",
                                 "Main|Task|Main",
                                 "Main|Task|Day",
                                 "Main|Task|Week",
                                 "Main|Mail",
                                 "Main|MainView|PlayerInfo|Avatar",
                                 "Main|MainView|PlayerInfo|Title",
                                 "Main|MainView|SignIn",
                                 "Main|MainTutorial",
                                 "Main|tutoriallevel"};

// Removes the first name from a path and returns it: "Main" from "Main|Shop".
std::string_view TakeFirstName(std::string_view& path) {
    const std::size_t bar = std::min(path.find('|'), path.size());
    const std::string_view name = path.substr(0, bar);
    // Without a bar, the length is the limit: "Shop" gives bar = 4, and the path becomes empty,
    // which ends the callers' loops.
    path.remove_prefix(std::min(bar + 1, path.size()));
    return name;
}

}  // namespace

COMPONENT(RedPointShowItem);

void RedPointShowItem::Show(bool status) {
    if (imageAssetDB) imageAssetDB->SetActive(status);
}

void RedPointShowItem::ShowStateOf(const std::string& path) {
    if (App::Instance->redPointModule) App::Instance->redPointModule->Watch(path, *this);
}

void RedPointNode::SetRedPointStatus(bool on) {
    // The state of a node with children comes from them, so a value set here would be lost at the
    // next refresh.
    if (!children.empty())
        return engine::Log::Error("RedPointModule", "只能设置叶子节点 {}", nodeName);
    status = on;
    NotifyPointStatus();
    if (parent) parent->RefreshStatus();
}

// Stores the new status before it refreshes the parent, which reads it. If Main|Task|Day goes off
// while Main|Task|Week is on, Main|Task stays on.
void RedPointNode::RefreshStatus() {
    status = std::any_of(children.begin(), children.end(),
                         [](const auto& child) { return child.second.status; });
    NotifyPointStatus();
    if (parent) parent->RefreshStatus();
}

void RedPointNode::NotifyPointStatus() {
    for (const auto& item : watchers)
        if (item) item->Show(status);
    if (showItem) showItem->Show(status);
    if (statusChangeFunc) statusChangeFunc(*this);
}

void RedPointModule::OnInit(EventDispatcher& dispatcher) {
    root_ = std::make_shared<RedPointNode>();
    root_->nodeName = "Main";
    for (std::string_view path : Paths) {
        RedPointNode* node = root_.get();
        for (TakeFirstName(path); !path.empty();) {
            const std::string name(TakeFirstName(path));
            // Paths with a common start share nodes, such as Coach. A std::map does not move its
            // elements, so the parent pointers stay valid while children are added.
            RedPointNode& child = node->children[name];
            child.nodeName = name;
            child.parent = node;
            node = &child;
        }
    }
    dispatcher.Register(EventsDef::ON_REDPOINT_REG, this, &RedPointModule::SetRedPointNodeCallBack);
    dispatcher.Register(EventsDef::ON_REDPOINT_SET, this, &RedPointModule::SetInvoke);
    dispatcher.Register(EventsDef::ON_REDPOINT_GET, this, &RedPointModule::GetInvoke);
}

void RedPointModule::redPointSetInvoke(const std::string& key, int redType) {
    if (redType == 1 || redType == 2) Dispatch(EventsDef::ON_REDPOINT_SET, key, redType == 1);
}

RedPointNode* RedPointModule::Resolve(std::string_view path) {
    const std::string_view first = TakeFirstName(path);
    if (path.empty()) {
        if (first != "Main") engine::Log::Error("RedPointModule", "Error: {}", first);
        return nullptr;  // the root node has no red dot
    }
    RedPointNode* node = root_.get();
    while (!path.empty()) {
        const auto child = node->children.find(TakeFirstName(path));
        if (child == node->children.end()) {
            engine::Log::Error("RedPointModule", "Error: 不包含子节点 {}", first);
            return nullptr;
        }
        node = &child->second;
    }
    return node;
}

void RedPointModule::SetRedPointNodeCallBack(std::string path, RedPointShowItem* item,
                                             OnPointNumChange callBack) {
    RedPointNode* node = Resolve(path);
    if (!node) return;
    // Unlike Watch(), this accepts one registration per node and does not show the current state
    // at once.
    if (node->showItem || node->statusChangeFunc)
        return engine::Log::Error("RedPointModule", "不允许多次注册 {}", path);
    node->showItem = item;
    node->statusChangeFunc = std::move(callBack);
}

void RedPointModule::Watch(const std::string& path, RedPointShowItem& item) {
    RedPointNode* node = Resolve(path);
    if (!node) return;
    // Drops empty references and an earlier entry of this dot, so that a repeated call does not
    // notify it twice.
    std::erase_if(node->watchers, [&](const auto& other) { return !other || other == &item; });
    node->watchers.push_back(&item);
    item.Show(node->status);
}

void RedPointModule::SetInvoke(std::string path, bool status) {
    if (RedPointNode* node = Resolve(path)) node->SetRedPointStatus(status);
}

void RedPointModule::GetInvoke(std::string path) {
    if (RedPointNode* node = Resolve(path)) node->NotifyPointStatus();
}
