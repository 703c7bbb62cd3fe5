// The storage module of the SDK. Passes the values that other modules store, as JSON, to the native
// storage of the device.
#pragma once

#include "sdk/core/services.h"

namespace sdk {

class TovikDataStorage : public IRegisterDataStorage {
  public:
    bool HasKey(const std::string& key) const override;
    void DeleteKey(const std::string& key) override;
    void Setup() override;

  protected:
    void SetText(const std::string& key, const std::string& json) override;
    std::string GetText(const std::string& key) const override;
};

}  // namespace sdk
