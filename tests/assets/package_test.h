// Fixture for tests that load assets. It has a package in a temporary folder. The test first adds
// files to the package, then calls Start().
#pragma once

#include <filesystem>

#include "assets/asset_db.h"
#include "assets/assets_manager.h"
#include "assets/encrypt_util.h"
#include "engine/files/files.h"
#include "engine/tasks/background.h"
#include "support/engine_test.h"

class PackageTest : public EngineTest {
  protected:
    PackageTest() {
        engine::SetFolders({folder + "/package", folder + "/player"});
        engine::FinishWorkEveryFrame(true);
    }

    using Texts = std::vector<std::pair<std::string, std::string>>;  // name, content

    static std::string Bundle(const std::string& folder, const Texts& texts) {
        std::vector<AssetBundle::File> files;
        for (const auto& [name, content] : texts) files.push_back({folder + "/" + name, content});
        return AssetBundle::Write(files);
    }
    // Adds a file to the package and to its list of files.
    void AddFile(const std::string& path, const std::string& content) {
        engine::WriteFile(folder + "/package/" + path, content);
        list += path + "\n";
    }
    // Adds a bundle with these files. For "ui/common", its name is ui/common.bundle. `needs` lists
    // the bundles on which it depends, without ".bundle".
    void AddBundle(const std::string& path, const Texts& texts,
                   const std::vector<std::string>& needs = {}) {
        AddFile(path + ".bundle", Bundle(path, texts));
        for (const std::string& key : needs) list += "\t" + key + ".bundle\n";
        for (const auto& [name, content] : texts) list += "\t\t" + name + "\n";
    }
    void Start() {
        engine::WriteFile(folder + "/package/files.txt", list);
        AssetsManager::InitApp();
    }
    static void Frames(int count) {
        for (; count > 0; --count) {
            engine::Step(1 / 60.0);
            AssetsManager::Update();
        }
    }

    std::string list;
};
