// A folder for one test, deleted at its end. Tests run in parallel, so they must not share files.
#pragma once

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <string>

struct TemporaryFolder {
    TemporaryFolder() { std::filesystem::remove_all(path); }
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::string path = fmt::format("{}plumora_{}", testing::TempDir(), getpid());
};
