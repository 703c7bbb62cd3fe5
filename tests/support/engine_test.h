// Fixture for tests that need the engine. Each test has its own engine, and time only passes in
// Run().
#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "support/temporary_folder.h"

class EngineTest : public testing::Test {
  private:
    const TemporaryFolder folder_;

  protected:
    EngineTest() { engine::SetFolders({.player = folder + "/player"}); }

    // Runs frames of 1/60 s for this time.
    static void Run(double seconds) {
        for (int frames = static_cast<int>(seconds * 60 + 0.5); frames > 0; --frames)
            engine::Step(1 / 60.0);
    }

    // The warnings and errors that were logged so far, each as "tag: text".
    std::vector<std::string> loggedProblems;
    const std::string& folder = folder_.path;

  private:
    engine::Subscription listening_ = engine::Log::Listen([this](const engine::LogLine& line) {
        if (line.level >= engine::LogLevel::Warning)
            loggedProblems.push_back(fmt::format("{}: {}", line.tag, line.text));
    });
    engine::Engine engine_;
};
