// Loads the config tables when the game starts. Other libraries use its signals to load their own
// data at the same time, or to continue when everything is loaded.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/tasks/life.h"

class BadmintonBaseConfig;

namespace Configs {
struct Robot;
}

class ConfigMgr : public engine::Owner {
  public:
    // A TextLoader loads the text of a file, such as "AssetRaw/DataTable/confs/robot.csv". Then it
    // calls TextDone with the text, or Failed with an error. This can happen before the TextLoader
    // returns.
    using TextDone = std::function<void(const std::string& text)>;
    using Failed = std::function<void(const std::string& error)>;
    using TextLoader = std::function<void(const std::string& path, TextDone done, Failed failed)>;
    // A function that reads the rows of a table from a text. Returns an error, or an empty string.
    using LoadMethod = std::function<std::string(std::string_view text)>;

    static ConfigMgr& GetInstance();

    // Starts to load all tables that the game needs at the start. Can be called again, to reload
    // them.
    void Init();
    void RequestLoadCsv(const std::string& file, LoadMethod loadMethod);
    void CheckFinish();
    // Called once per frame.
    void Update() { onUpdate.Call(); }

    bool configInited = false;
    // The first error, with file, line, column and cell. Empty if there is none. After an error,
    // the game can't start.
    std::string error;

    // True when Init() has requested all tables. Until then, totalCount is not complete, so
    // CheckFinish() does nothing.
    bool checking = false;
    int totalCount = 0;
    int curCount = 0;

    // The two possible values of `loadText`. FromContent() loads a file from the folder content/,
    // FromPackage() loads it from the package.
    static void FromContent(const std::string& path, TextDone done, Failed failed);
    static void FromPackage(const std::string& path, TextDone done, Failed failed);
    TextLoader loadText = FromContent;

    engine::Signal<> onInit;    // sent when Init() has requested all tables
    engine::Signal<> onFinish;  // sent when all tables are loaded, before configInited is set
    engine::Signal<> onFail;    // sent when a table can't be loaded; `error` says why
    engine::Signal<> onUpdate;

    // The settings of a match. The library `match` creates this object when onInit is called.
    std::shared_ptr<BadmintonBaseConfig> gameBaseConfig;
    const std::shared_ptr<BadmintonBaseConfig>& GetBaseConfig() const { return gameBaseConfig; }

    // Return and set how sensitive the game is to swipes. The value is saved on the device.
    float GetSwipSensitivity();
    void SetSwipSensitivity(float value);
    float defaultSwipSensitivity = 0;  // used until the player changes the setting

    // Returns the computer opponents that a player with this rank score can meet: all bosses except
    // those in killBossList. If there are none, returns the ordinary opponents. If there are none
    // of these either, returns the legendary ones.
    static std::vector<const Configs::Robot*> GenTargetRankRobotList(
        int rank, const std::vector<int>& killBossList);

  private:
    void Fail(const std::string& what);

    int cycle_ = 0;  // number of Init() calls; the results of earlier calls are ignored
    std::optional<float> swipSensitivityCache_;
};
