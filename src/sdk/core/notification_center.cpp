#include "sdk/core/notification_center.h"

#include <algorithm>

#include "engine/engine.h"
#include "sdk/core/logger.h"

namespace sdk {

NotificationCenter& NotificationCenter::Default() {
    return engine::Engine::Part<NotificationCenter>();
}

void NotificationCenter::AddObserver(const engine::Owner& observer, const std::string& name,
                                     Handler handler) {
    std::vector<ObserverHandler>& handlers = handlers_[name];
    std::erase_if(handlers, [](const ObserverHandler& existing) { return existing.life.Ended(); });
    if (std::ranges::find(handlers, &observer, &ObserverHandler::observer) == handlers.end())
        handlers.push_back({&observer, observer.GetLife(), std::move(handler)});
}

void NotificationCenter::AddObserver(const engine::Owner& observer, const std::string& name,
                                     std::function<void()> handler) {
    AddObserver(observer, name,
                Handler([handler = std::move(handler)](const std::any&) { handler(); }));
}

void NotificationCenter::RemoveObserver(const engine::Owner& observer, const std::string& name) {
    const auto found = handlers_.find(name);
    if (found == handlers_.end()) return;
    std::erase_if(found->second,
                  [&](const ObserverHandler& existing) { return existing.observer == &observer; });
    if (found->second.empty()) handlers_.erase(found);
}

void NotificationCenter::RemoveObserverAll(const engine::Owner& observer) {
    std::vector<std::string> names;
    for (const auto& [name, handlers] : handlers_) names.push_back(name);
    for (const std::string& name : names) RemoveObserver(observer, name);
}

void NotificationCenter::Post(const std::string& name, const std::any& data) {
    const auto found = handlers_.find(name);
    if (found == handlers_.end()) return;
    // Loops over a copy, because a handler may add or remove observers.
    for (const ObserverHandler& observer : std::vector(found->second)) {
        if (observer.life.Ended()) continue;
        try {
            observer.handler(data);
        } catch (const std::exception& error) {
            Logger::Core().Error("Notification handler error: {}", error.what());
        }
    }
}

void NotificationCenter::LogUnreadable(const std::string& error) {
    Logger::Core().Error("{}", error);
}

}  // namespace sdk
