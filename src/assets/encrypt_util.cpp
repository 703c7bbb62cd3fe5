#include "assets/encrypt_util.h"

#include "assets/xx_hash.h"
#include "engine/files/files.h"
#include "engine/tasks/log.h"

std::string EncryptUtil::GenerateByte8(std::string_view targetPath) {
    const std::uint64_t hash = XXHash::Hash64(targetPath);
    std::string header;
    for (std::size_t i = 0; i < EncryptPrependOffset; ++i)
        header += static_cast<char>(hash >> 8 * i);
    return header;
}

std::string EncryptUtil::PrependEncryptHeadToFile(const std::string& filePath,
                                                  std::string_view targetPath) {
    const engine::Result<std::string> file = engine::ReadFile(filePath);
    if (!file) return file.error;
    std::string error = engine::WriteFile(filePath, GenerateByte8(targetPath) + *file);
    if (error.empty())
        engine::Log::Info("Assets", "bundle 加密: {} 头部插入 {} 字节", filePath,
                          EncryptPrependOffset);
    return error;
}
