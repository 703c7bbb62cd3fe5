/*
 * Rewrites the JSON responses in a server folder. EditResponse reads a file, lets a callback
 * change the parsed JSON and writes it back under the same name; WriteAdvancedAccount uses it for
 * the account and for the gift. The two files are written one after the other, so an error in the
 * second leaves the first one changed.
 */
#include "drive/advanced_account.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "config/tables/item_conf.h"
#include "engine/files/files.h"

void EditResponse(const std::string& serverFolder, const std::string& response,
                  const std::function<void(nlohmann::json&)>& edit) {
    const std::string file = fmt::format("{}/game/{}.json", serverFolder, response);
    nlohmann::json json = nlohmann::json::parse(*engine::ReadFile(file));
    edit(json);
    if (const std::string error = engine::WriteFile(file, json.dump()); !error.empty())
        throw std::runtime_error(error);
}

void WriteAdvancedAccount(const std::string& serverFolder, int level) {
    constexpr int Coach = 1001;
    EditResponse(serverFolder, "Player.EnterMainViewRsp", [&](nlohmann::json& account) {
        account["playerLv"] = {{"curLv", level}, {"bestLv", level}};
        for (auto& item : account["items"])
            if (item["id"] == ItemConfManager::expID) item["num"] = "2000";  // account level 10
        for (auto& equip : account["equips"]) equip["lv"] = 5;
        account["playerExercise"]["lv"] = 10;
        account["playerBox"]["exp"] = 10;  // from opened chests
        account["initCoachId"] = Coach;
        // The inner braces make one object of the three pairs, the outer ones an array with this
        // object as its only element.
        account["coachs"] = {{{"id", Coach}, {"lv", 1}, {"star", 1}}};
        account["slots"][0]["coachId"] = Coach;
    });
    EditResponse(serverFolder, "Shop.OpenGiftRsp", [](nlohmann::json& gift) {
        gift["data"]["total"] = 3;
        gift["data"]["receive"] = 0b111;  // the rewards of all three days
    });
}
