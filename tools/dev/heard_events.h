// Hears every event of the game that carries nothing or something that can be told.
#pragma once

#include <functional>
#include <memory>
#include <string>

class EventDispatcher;

namespace dev {

// As long as what it returns is kept.
std::shared_ptr<void> HearEvents(EventDispatcher& events,
                                 std::function<void(const std::string&)> say);

}  // namespace dev
