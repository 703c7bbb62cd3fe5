// A folder for one test, deleted at its end. Tests run in parallel, so they must not share files.
#pragma once

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <string>

struct OwnFolder {
    OwnFolder() { std::filesystem::remove_all(path); }
    ~OwnFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
    OwnFolder(const OwnFolder&) = delete;
    OwnFolder& operator=(const OwnFolder&) = delete;

    const std::string path = fmt::format("{}plumora_{}", testing::TempDir(), getpid());
};
