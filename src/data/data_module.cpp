/*
 * Implements what the data modules share: access to the server, and the handling of failed
 * requests.
 */
#include "data/data_module.h"

#include <stdexcept>

#include "core/app.h"
#include "engine/tasks/log.h"
#include "net/network_screen.h"
#include "net/network_system.h"
#include "ui/framework/turns.h"

Protocol::Proto* ServerProvider::Server() {
    const App* const app = App::Instance;
    return app && app->networkSystem ? app->networkSystem->proto().get() : nullptr;
}

void Refusal::InformPlayer() const {
    if (isAutomatic) return;
    // isLate is tested separately because a late request may carry the success code, which the
    // second condition would pass over.
    if (isLate || (code != Code{} && !NetworkSystem::NotifiesPlayer(code)))
        NetworkScreen::Current().ShowTip("没有成功，请稍后再试");
}

Protocol::Proto& DataModule::Server() {
    if (Protocol::Proto* const server = ServerProvider::Current().Server()) return *server;
    throw std::logic_error(
        "a data module sent a request before the first login to the game server");
}

std::shared_ptr<const void> DataModule::ExpectPanel() {
    // The shared pointer remembers the real type, so the Turn is destroyed properly although
    // callers see only void.
    return std::make_shared<Turns::Turn>(Turns::ExpectPanel());
}

DataModule::Refused DataModule::LogAndInform(std::string text) {
    return [text = std::move(text)](const Refusal& refusal) {
        // A repeated request was not sent and has no error code, so it is not logged.
        if (!refusal.isRepeated)
            engine::Log::Error("Data", "{} ({})", text, static_cast<int>(refusal.code));
        refusal.InformPlayer();
    };
}
