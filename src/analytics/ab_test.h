// The experiments that this player takes part in, and what their variables say for him. They come
// from the maker's service, and are good for ten minutes. Only a configuration with an address for
// them has any.
//
//   TovikABTest::FetchVariable(GetLife(), "12", "trail", [this](const std::string& value) { ... });
//
// A forced fetch asks the service again, and has nothing to give when that fails; the others answer
// with what is known.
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
    // As text; empty when there is none.
    std::string GetProperty(const std::string& name) const;
    // Throws when it does not fit.
    template <class T>
    T GetProperty(const std::string& name, T defaultValue) const {
        engine::RecordReader reader;
        const engine::Json* json = FindProperty(name);
        if (json && !reader.Read(*json, defaultValue)) throw std::invalid_argument(reader.Error());
        return defaultValue;
    }

    bool HasVariable(const std::string& key) const;
    std::string GetVariable(const std::string& key) const;
    // The first value of that name that fits.
    template <class T>
    T GetVariable(const std::string& key, T defaultValue) const {
        T value{};
        const auto read = [&](const engine::Json& json) {
            engine::RecordReader reader;
            return reader.Read(json, value) ? "" : reader.Error();
        };
        return FindVariable(key, read) ? value : defaultValue;
    }
    // Each by its name; of two the latter.
    engine::Json GetAllVariable() const;

  private:
    const engine::Json* FindProperty(const std::string& name) const;  // null is none
    // The reader says why it cannot use a value.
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
    // Never called back without a host.
    void FetchExperiments(ABFetch how, const engine::Life& owner,
                          std::function<void(bool success)> onCompleted);
    const std::vector<ABExperiment>& GetExperiments() const { return experiments_; }
    const ABExperiment* GetExperiment(const std::string& experimentId) const;
    std::vector<ABExperiment> GetExperimentsByVariable(const std::string& variableKey) const;

    float fetchTimeOut = 30;  // seconds

  private:
    bool OnAnswer(const engine::HttpResponse& response);

    std::string serverHost_;
    std::int64_t lastFetchTime_ = 0;  // seconds since 1970
    std::vector<ABExperiment> experiments_;
};

struct TovikABTest {
    static void SetFetchTimeOut(float seconds) { ABTestService::Instance().fetchTimeOut = seconds; }

    // Null when he takes part in no such experiment.
    static void FetchExperiment(const engine::Life& owner, const std::string& experimentId,
                                std::function<void(const ABExperiment*)> callback,
                                ABFetch how = ABFetch::Cached);
    static void FetchExperimentsByVariable(
        const engine::Life& owner, const std::string& variableKey,
        std::function<void(const std::vector<ABExperiment>&)> callback,
        ABFetch how = ABFetch::Cached);
    static void FetchVariable(const engine::Life& owner, const std::string& experimentId,
                              const std::string& variableKey,
                              std::function<void(const std::string&)> callback,
                              ABFetch how = ABFetch::Cached);
    template <class T>
    static void FetchVariable(const engine::Life& owner, const std::string& experimentId,
                              const std::string& variableKey, T defaultValue,
                              std::type_identity_t<std::function<void(const T&)>> callback,
                              ABFetch how = ABFetch::Cached) {
        FetchExperiment(
            owner, experimentId,
            [=](const ABExperiment* experiment) {
                callback(experiment ? experiment->GetVariable(variableKey, defaultValue)
                                    : defaultValue);
            },
            how);
    }
};

}  // namespace analytics
