/*
 * Brings the game to the point where a player is logged in. The constructor starts the game, then
 * a local server unless an address is given, and begins the login; WaitForLogin() runs frames
 * until the login is through and then builds the lobby's stage. Whether server_ is set decides how
 * time passes: with a local server, frames run without pauses and the server takes part in each,
 * otherwise they run in real time.
 */
#include "lobby.h"

#include <fmt/format.h>

#include <chrono>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <thread>

#include "client/first_scene.h"
#include "client/init_steps.h"
#include "client/services.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/user_datas.h"
#include "engine/files/files.h"
#include "engine/tasks/step.h"
#include "ui/lobby/stage/enter_lobby.h"

namespace dev {

constexpr double Frame = 1 / 60.0;

std::string CopyAccount(const std::string& file) {
    const auto text = engine::ReadFile(file);
    if (!text) throw std::runtime_error(text.error);
    const std::string copy = engine::GetFolders().player + "/account.json";
    std::string error;
    try {
        constexpr bool Throws = true, IgnoresComments = true;
        // The type object_t makes valid JSON that is no object, such as a list, throw as well, so
        // it ends in the same message as broken JSON.
        const nlohmann::json::object_t account =
            nlohmann::json::parse(*text, nullptr, Throws, IgnoresComments);
        error = engine::WriteFile(copy, nlohmann::json(account).dump());
    } catch (const nlohmann::json::exception& exception) {
        error = file + " is not a saved account: " + exception.what();
    }
    if (!error.empty()) throw std::runtime_error(error);
    return copy;
}

Lobby::Lobby(const Options& options) {
    client::StartGame();
    client::BuildFirstScene();
    address_ = options.server;
    if (address_.empty()) {
        // Created before the server and declared before it in the class, so it is also destroyed
        // after it.
        clock_.emplace();
        server_ = std::make_unique<server::LocalServer>(server::LocalServer::Options{
            .accountFile = options.account.empty() ? "" : CopyAccount(options.account),
            .seed = options.isRepeatable ? 1 : 0,
            .answersBetweenFrames = options.isRepeatable,
            .log = options.log,
            .sendCode = [code = code_](const std::string& sent) { *code = sent; }});
        address_ = "http://" + server_->Address();
    }
    LogInWithoutAccount(address_);
}

bool Lobby::WaitForLogin() {
    const auto& player = Datas();
    // One round is 0.05 seconds of game time, which is three frames in RunFast(). The 400 rounds
    // below add up to 20 seconds, and with a local server they pass much faster.
    const auto run = [this] { server_ ? RunFast(0.05) : Run(0.05); };
    for (int i = 0; i < 400 && !player.userData->hasEnterView; ++i) run();
    if (player.userData->hasEnterView) {
        // A new player has not chosen yet, so this is requested before the stage is built.
        if (!PlayerHelper::IsPlayerSelectedSex()) player.userData->ReqSelectSex(0);
        const engine::Task<> stage = BuildLobbyStage();
        for (int i = 0; i < 100 && !stage.Done(); ++i) run();
    }
    if (!player.userData->hasEnterView)
        fmt::print(stderr, "the player could not log in within 20 seconds\n");
    return player.userData->hasEnterView;
}

std::string Lobby::SimulateFaults(const std::string& text) {
    server::SimulatedFaults faults;
    std::string error = server::ParseFaults(text, faults);
    if (server_) server_->SimulateFaults(faults);
    return error;
}

std::string Lobby::Notify(const std::string& name, const std::string& json) {
    return server_ ? server_->Notify(name, json) : "only a local server can send notifications";
}

void Lobby::RunFast(double seconds) const {
    for (int frame = 0; frame < seconds * 60; ++frame) {
        engine::Step(Frame);
        // Comes after the step, so that the server sees the requests that the game made in this
        // frame.
        if (server_) server_->FinishFrame(Frame);
    }
}

void Lobby::Run(double seconds) {
    // Counts frames of fixed length, not the clock: if the steps themselves take long, this lasts
    // longer than the given seconds.
    for (double time = 0; time < seconds; time += Frame) {
        std::this_thread::sleep_for(std::chrono::duration<double>(Frame));
        engine::Step(Frame);
    }
}

}  // namespace dev
