// Sends notifications between the SDK's modules, and from the native classes to them.
//
//   NotificationCenter::Default().AddObserver(*this, NotificationSdkKeys::ServerConfigUpdated,
//                                             [this](const AppServerConfig& config) { ... });
//   NotificationCenter::Default().Post(NotificationSdkKeys::ServerConfigUpdated, config);
//
// An observer can have one handler for each notification; adding a second one has no effect. The
// handler is removed when the observer ends. Native classes post their data as JSON strings, which
// are converted to the type that the handler expects. If this fails, the handler receives a
// default-constructed value.
#pragma once

#include <any>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/files/records.h"
#include "engine/tasks/life.h"
#include "sdk/core/configuration.h"

namespace sdk {

template <class Data = void>
struct NotificationKey {
    const char* Identifier;
};

struct NotificationSdkKeys {
    static constexpr NotificationKey<> Initialize{"quendar.sdk.initialize"};
    static constexpr NotificationKey<AppServerConfig> ServerConfigUpdated{
        "quendar.sdk.server.config.updated"};
    static constexpr NotificationKey<> AgreementAccepted{"quendar.sdk.agreement.accepted"};
};

class NotificationCenter {
  public:
    using Handler = std::function<void(const std::any& data)>;

    static NotificationCenter& Default();

    void AddObserver(const engine::Owner& observer, const std::string& name, Handler handler);
    void AddObserver(const engine::Owner& observer, const std::string& name,
                     std::function<void()> handler);
    void AddObserver(const engine::Owner& observer, NotificationKey<> key,
                     std::function<void()> handler) {
        AddObserver(observer, std::string(key.Identifier), std::move(handler));
    }
    template <class Data>
    void AddObserver(const engine::Owner& observer, NotificationKey<Data> key,
                     std::type_identity_t<std::function<void(const Data&)>> handler) {
        AddObserver(observer, std::string(key.Identifier),
                    Handler([key, handler = std::move(handler)](const std::any& data) {
                        if (handler) handler(Read<Data>(key.Identifier, data));
                    }));
    }

    void RemoveObserver(const engine::Owner& observer, const std::string& name);
    void RemoveObserverAll(const engine::Owner& observer);

    // Calls the handlers immediately, in the order in which they were added. Exceptions are logged.
    void Post(const std::string& name, const std::any& data = {});
    void Post(NotificationKey<> key) { Post(std::string(key.Identifier)); }
    template <class Data>
    void Post(NotificationKey<Data> key, std::type_identity_t<Data> data) {
        Post(std::string(key.Identifier), std::any(std::move(data)));
    }

  private:
    struct ObserverHandler {
        const engine::Owner* observer;
        engine::Life life;
        std::function<void(const std::any&)> handler;
    };

    template <class Data>
    static Data Read(std::string_view name, const std::any& data) {
        if (const Data* value = std::any_cast<Data>(&data)) return *value;
        const std::string* text = std::any_cast<std::string>(&data);
        if (!text) return {};
        engine::Result<Data> read = engine::ReadRecord<Data>(*text, name);
        if (read) return std::move(*read);
        LogUnreadable(read.error);
        return {};
    }
    static void LogUnreadable(const std::string& error);

    std::map<std::string, std::vector<ObserverHandler>> handlers_;
};

}  // namespace sdk
