// Changes the built-in server's JSON files for new accounts, so that tools and tests can begin with
// an advanced player. Accounts that the server has already loaded stay as they are, so call these
// functions before the player logs in.
#pragma once

#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string>

// Changes one of the JSON files, such as "Player.EnterMainViewRsp". `serverFolder` is a copy of
// content/server.
void EditResponse(const std::string& serverFolder, const std::string& response,
                  const std::function<void(nlohmann::json&)>& edit);

// Lets new players start at this level of the story. They have already done what the first guides
// teach: they have a coach and better equipment, and have opened a chest and the gift for new
// players.
void WriteAdvancedAccount(const std::string& serverFolder, int level);
