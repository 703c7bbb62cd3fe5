#include "sdk/core/data_storage.h"

#include "sdk/core/logger.h"
#include "sdk/core/platform_kit.h"

namespace sdk {

void TovikDataStorage::Setup() {
    Logger::Core().Info("存储模块初始化成功");
}

bool TovikDataStorage::HasKey(const std::string& key) const {
    return NativePlatformKit::Service().StorageHasKey(key);
}

void TovikDataStorage::DeleteKey(const std::string& key) {
    try {
        NativePlatformKit::Service().StorageDeleteKey(key);
    } catch (const std::exception& error) {
        Logger::Core().Error("删除失败 - {}", error.what());
    }
}

void TovikDataStorage::SetText(const std::string& key, const std::string& json) {
    try {
        NativePlatformKit::Service().StorageSet(key, json);
    } catch (const std::exception& error) {
        Logger::Core().Error("存储失败 - {}", error.what());
    }
}

std::string TovikDataStorage::GetText(const std::string& key) const {
    return NativePlatformKit::Service().StorageGet(key, "");
}

}  // namespace sdk
