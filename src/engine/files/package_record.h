// Reads an optional settings file from the package folder. Without the file, all fields keep their
// defaults. Errors are logged; the fields before the error are kept.
#pragma once

#include <filesystem>

#include "engine/files/files.h"
#include "engine/files/records.h"
#include "engine/tasks/log.h"

namespace engine {

template <class T>
T ReadPackageRecord(const std::string& name) {
    const std::string path = GetFolders().package + "/" + name;
    if (!std::filesystem::exists(path)) return {};
    const Result<std::string> text = ReadFile(path);
    auto read = ReadRecord<T>(*text, path);
    if (!read) Log::Error("Package", "{}", text ? read.error : text.error);
    return std::move(*read);
}

}  // namespace engine
