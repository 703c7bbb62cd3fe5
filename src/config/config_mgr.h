// Brings the tables into memory when the game starts, and says when all of them are there or why
// not. What rooms above this one load in the same step, they add to its signals.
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
    // Asks for the text of a file by its path, such as "AssetRaw/DataTable/confs/robot.csv". Calls
    // one of the two, perhaps at once.
    using TextDone = std::function<void(const std::string& text)>;
    using Failed = std::function<void(const std::string& error)>;
    using TextLoader = std::function<void(const std::string& path, TextDone done, Failed failed)>;
    // A table's Load: gives what is wrong with the text.
    using LoadMethod = std::function<std::string(std::string_view text)>;

    static ConfigMgr& GetInstance();

    // Requests all tables of the start; may be called again, after a logout.
    void Init();
    void RequestLoadCsv(const std::string& file, LoadMethod loadMethod);
    void CheckFinish();
    // Once in every rendered frame.
    void Update() { onUpdate.Call(); }

    bool configInited = false;
    // The first table that is missing or wrong, with line, column and cell. The start is over then.
    std::string error;

    bool checking = false;  // all requests are made
    int totalCount = 0;
    int curCount = 0;

    // Where texts come from: the files below content/, or what the game was packed into.
    static void FromContent(const std::string& path, TextDone done, Failed failed);
    static void FromPackage(const std::string& path, TextDone done, Failed failed);
    TextLoader loadText = FromContent;

    engine::Signal<> onInit;    // the tables are requested
    engine::Signal<> onFinish;  // they are all there; configInited rises after it
    engine::Signal<> onFail;    // error says why
    engine::Signal<> onUpdate;

    // The match's tuning, made by its room on onInit.
    std::shared_ptr<BadmintonBaseConfig> gameBaseConfig;
    const std::shared_ptr<BadmintonBaseConfig>& GetBaseConfig() const { return gameBaseConfig; }

    // How far a swipe of the player's finger counts. The device remembers it.
    float GetSwipSensitivity();
    void SetSwipSensitivity(float value);
    float defaultSwipSensitivity = 0;  // the tuning of swipes sets it

    // The computer opponents for a rank score: bosses that are not beaten yet, else ordinary ones,
    // else the legendary.
    static std::vector<const Configs::Robot*> GenTargetRankRobotList(
        int rank, const std::vector<int>& killBossList);

  private:
    void Fail(const std::string& what);

    int cycle_ = 0;  // what an earlier Init requested no longer counts
    std::optional<float> swipSensitivityCache_;
};
