// The SDK's access to the device through native classes (engine/device/native.h): the log, the
// storage, and information about the device. AndroidBridgeCallable receives the result of a native
// method:
//
//   account.Call("Authorize", 7, AndroidBridgeCallable<Authorisation>::New(
//       {.Owner = GetLife(), .OnSuccessCallable = [this](const Authorisation& response) { ... }}));
#pragma once

#include <memory>
#include <string>

#include "engine/device/native.h"
#include "engine/tasks/log.h"
#include "sdk/core/services.h"

namespace sdk {

// The names under which the native classes are registered. To see their methods, search for the
// engine::NativeClass with this name.
struct NativeNames {
    static constexpr const char* CoreWrapper = "quendar.native.CoreWrapper";
    static constexpr const char* Logger = "quendar.native.Logger";
    static constexpr const char* HttpManager = "quendar.native.HttpManager";
    static constexpr const char* CustomerService = "quendar.native.CustomerService";
};

class IPlatformServiceKit {
  public:
    virtual ~IPlatformServiceKit() = default;

    virtual void EnableLog(bool) {}
    virtual void WriteLog(engine::LogLevel level, const std::string& tag,
                          const std::string& content) = 0;
    virtual IRegisterNativePlatformInfo& GetNativeInfo() = 0;

    virtual void StorageSet(const std::string& key, const std::string& value);
    virtual std::string StorageGet(const std::string& key, const std::string& defaultValue);
    virtual bool StorageHasKey(const std::string& key);
    virtual void StorageDeleteKey(const std::string& key);
};

struct NativePlatformKit {
    // Returns the implementation that uses the native classes. If the build has none, returns one
    // that uses the engine's log and preferences.
    static IPlatformServiceKit& Service();
};

// Receives the result of a native method, which calls one of the two handlers. Most methods do so
// once. The one-tap login (moblie_carrier.h) calls InvokeSuccessHandler() for each of its steps.
class NativeCallback {
  public:
    virtual ~NativeCallback() = default;

    void InvokeSuccessHandler(const std::string& jsonRaw);
    void InvokeFailureHandler(int code, const std::string& message);
    BOOST_DESCRIBE_CLASS(NativeCallback, (), (InvokeSuccessHandler, InvokeFailureHandler), (), ())

  protected:
    // Receives the result as JSON. Returns an error message if it cannot be parsed, otherwise an
    // empty string.
    virtual std::string OnSuccess(const std::string& jsonRaw) = 0;
    virtual void OnFailure(const ServiceError& error) = 0;
    virtual void OnFinished() = 0;

  private:
    void CallThenFinish(const std::function<void()>& handler);
};

template <class T>
class AndroidBridgeCallable : public NativeCallback {
  public:
    // Creates the object to pass to a native method as its callback. It exists as long as the
    // native method uses it.
    static engine::NativeObject New(ResultCallable<T> callable) {
        return engine::NativeObject(std::shared_ptr<NativeCallback>(
            std::make_shared<AndroidBridgeCallable>(std::move(callable))));
    }
    explicit AndroidBridgeCallable(ResultCallable<T> callable) : callable_(std::move(callable)) {}

  protected:
    std::string OnSuccess(const std::string& jsonRaw) override {
        const engine::Result<T> read = engine::ReadRecord<T>(jsonRaw, "a native callback");
        if (read && callable_.OnSuccessCallable && !callable_.Owner.Ended())
            callable_.OnSuccessCallable(*read);
        return read.error;
    }
    void OnFailure(const ServiceError& error) override {
        if (callable_.OnFailureCallable && !callable_.Owner.Ended())
            callable_.OnFailureCallable(error);
    }
    void OnFinished() override {
        if (callable_.OnFinallyCallable && !callable_.Owner.Ended()) callable_.OnFinallyCallable();
    }

  private:
    ResultCallable<T> callable_;
};

}  // namespace sdk
