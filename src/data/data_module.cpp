#include "data/data_module.h"

#include <stdexcept>

#include "core/app.h"
#include "engine/tasks/log.h"
#include "net/network_screen.h"
#include "net/network_system.h"

Protocol::Proto* ServerLink::Server() {
    const App* const app = App::Instance;
    return app && app->networkSystem ? app->networkSystem->proto().get() : nullptr;
}

void Refusal::Tell() const {
    if (isLate || (code != Code{} && !NetworkSystem::NotifiesPlayer(code)))
        NetworkScreen::Current().ShowTip("没有成功，请稍后再试");
}

Protocol::Proto& DataModule::Server() {
    if (Protocol::Proto* const server = ServerLink::Current().Server()) return *server;
    throw std::logic_error("the player's data are asked for before any login");
}

DataModule::Refused DataModule::LogAndTell(std::string text) {
    return [text = std::move(text)](const Refusal& why) {
        if (!why.isRepeated)
            engine::Log::Error("Data", "{} ({})", text, static_cast<int>(why.code));
        why.Tell();
    };
}
