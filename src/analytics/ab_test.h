// A/B tests: fetches the experiments that include this player from the analytics service, with the
// values of their variables. The address of the service is TovikDBConfig::abTestEndPoint; without
// it, there are no experiments.
//
//   TovikABTest::FetchVariable(GetLife(), "12", "trail", [this](const std::string& value) { ... });
//
// Experiments are cached for ten minutes. With ABFetch::Cached, a later call sends a new request;
// if this fails, the callback receives the old values. With ABFetch::Forced, each call sends a
// request; if this fails, the callback receives no value.
#pragma once

#include <functional>
#include <memory>
#include <stdexcept>
#include <vector>

#include "engine/files/records.h"
#include "engine/net/http.h"

namespace analytics {

class ABExperiment {
  public:
    explicit ABExperiment(const engine::Json& rawData);

    std::string Id() const { return GetProperty("id"); }
    std::string GroupId() const { return GetProperty("group_id"); }
    bool HasProperty(const std::string& key) const;
    // Returns a property of the experiment as a string, empty if there is none with this name.
    std::string GetProperty(const std::string& name) const;
    // Returns a property, or the default if there is none with this name. Throws
    // std::invalid_argument if the property cannot be converted to T.
    template <class T>
    T GetProperty(const std::string& name, T defaultValue) const {
        engine::RecordReader reader;
        const engine::Json* json = FindProperty(name);
        if (json && !reader.Read(*json, defaultValue)) throw std::invalid_argument(reader.Error());
        return defaultValue;
    }

    bool HasVariable(const std::string& key) const;
    std::string GetVariable(const std::string& key) const;
    // Returns the value of a variable, or the default if there is none with this name that can be
    // converted to T.
    template <class T>
    T GetVariable(const std::string& key, T defaultValue) const {
        T value{};
        const auto read = [&](const engine::Json& json) {
            engine::RecordReader reader;
            return reader.Read(json, value) ? "" : reader.Error();
        };
        return FindVariable(key, read) ? value : defaultValue;
    }
    // Returns an object with the names and values of all variables. If there are several variables
    // with the same name, it contains the last one.
    engine::Json GetAllVariable() const;

  private:
    const engine::Json* FindProperty(const std::string& name) const;  // null if there is none
    // Passes the value of a variable to `read`, which returns an empty string if it accepts the
    // value, or else an error message. If several variables have the same name, tries one after the
    // other. Returns whether a value was accepted.
    bool FindVariable(const std::string& key,
                      const std::function<std::string(const engine::Json&)>& read) const;

    std::shared_ptr<const engine::Json> rawData_;
};

enum class ABFetch { Cached, Forced };

class ABTestService : public engine::Owner {
  public:
    static constexpr const char* APIPath = "/api/v1/abtest/client/experiments";

    static ABTestService& Instance();

    void SetServerHost(const std::string& host);
    const std::string& ServerHost() const { return serverHost_; }
    // Requests the experiments, or uses the cached ones. Then calls onCompleted with the result. If
    // no server host is set, only logs an error and does not call onCompleted.
    void FetchExperiments(ABFetch fetch, const engine::Life& owner,
                          std::function<void(bool success)> onCompleted);
    const std::vector<ABExperiment>& GetExperiments() const { return experiments_; }
    // Returns null if there is no experiment with this ID. The pointer is valid until the next
    // fetch.
    const ABExperiment* GetExperiment(const std::string& experimentId) const;
    std::vector<ABExperiment> GetExperimentsByVariable(const std::string& variableKey) const;

    float fetchTimeOut = 30;  // seconds

  private:
    bool OnResponse(const engine::HttpResponse& response);

    std::string serverHost_;
    std::int64_t lastFetchTime_ = 0;  // seconds since 1970
    std::vector<ABExperiment> experiments_;
};

struct TovikABTest {
    static void SetFetchTimeOut(float seconds) { ABTestService::Instance().fetchTimeOut = seconds; }

    // Passes null to the callback if the experiment does not include the player.
    static void FetchExperiment(const engine::Life& owner, const std::string& experimentId,
                                std::function<void(const ABExperiment*)> callback,
                                ABFetch fetch = ABFetch::Cached);
    static void FetchExperimentsByVariable(
        const engine::Life& owner, const std::string& variableKey,
        std::function<void(const std::vector<ABExperiment>&)> callback,
        ABFetch fetch = ABFetch::Cached);
    static void FetchVariable(const engine::Life& owner, const std::string& experimentId,
                              const std::string& variableKey,
                              std::function<void(const std::string&)> callback,
                              ABFetch fetch = ABFetch::Cached);
    template <class T>
    static void FetchVariable(const engine::Life& owner, const std::string& experimentId,
                              const std::string& variableKey, T defaultValue,
                              std::type_identity_t<std::function<void(const T&)>> callback,
                              ABFetch fetch = ABFetch::Cached) {
        FetchExperiment(
            owner, experimentId,
            [=](const ABExperiment* experiment) {
                if (!callback) return;
                callback(experiment ? experiment->GetVariable(variableKey, defaultValue)
                                    : defaultValue);
            },
            fetch);
    }
};

}  // namespace analytics
