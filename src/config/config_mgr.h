// Loads the tables when the game starts, and reports when all are loaded or what has failed. Other
// modules use its signals to load their own data at the same time.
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
    // Requests the text of a file, such as "AssetRaw/DataTable/confs/robot.csv". Calls one of the
    // two callbacks, possibly at once.
    using TextDone = std::function<void(const std::string& text)>;
    using Failed = std::function<void(const std::string& error)>;
    using TextLoader = std::function<void(const std::string& path, TextDone done, Failed failed)>;
    // Reads the text of a table. Returns the error, or an empty string.
    using LoadMethod = std::function<std::string(std::string_view text)>;

    static ConfigMgr& GetInstance();

    // Requests all startup tables. Can be called again, after a logout.
    void Init();
    void RequestLoadCsv(const std::string& file, LoadMethod loadMethod);
    void CheckFinish();
    // Call it once per frame.
    void Update() { onUpdate.Call(); }

    bool configInited = false;
    // The first error, with file, line, column and cell. The game can't start then.
    std::string error;

    bool checking = false;  // all tables were requested
    int totalCount = 0;
    int curCount = 0;

    // Sources of the texts: the files below content/, or the package.
    static void FromContent(const std::string& path, TextDone done, Failed failed);
    static void FromPackage(const std::string& path, TextDone done, Failed failed);
    TextLoader loadText = FromContent;

    engine::Signal<> onInit;    // the tables were requested
    engine::Signal<> onFinish;  // all tables are loaded; called before configInited is set
    engine::Signal<> onFail;    // `error` contains the reason
    engine::Signal<> onUpdate;

    // The settings of the match. Its module creates them on onInit.
    std::shared_ptr<BadmintonBaseConfig> gameBaseConfig;
    const std::shared_ptr<BadmintonBaseConfig>& GetBaseConfig() const { return gameBaseConfig; }

    // Return and set the sensitivity for swipes, which is saved on the device.
    float GetSwipSensitivity();
    void SetSwipSensitivity(float value);
    float defaultSwipSensitivity = 0;  // from the swipe settings of the match

    // Returns the computer opponents for a rank score: the bosses that are not beaten yet, or else
    // the ordinary opponents, or else the legendary ones.
    static std::vector<const Configs::Robot*> GenTargetRankRobotList(
        int rank, const std::vector<int>& killBossList);

  private:
    void Fail(const std::string& what);

    int cycle_ = 0;  // number of Init() calls; requests of earlier ones are ignored
    std::optional<float> swipSensitivityCache_;
};
