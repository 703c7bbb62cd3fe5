// Reports the game's events as text, except those whose arguments can't be printed.
#pragma once

#include <functional>
#include <memory>
#include <string>

class EventDispatcher;

namespace dev {

// Calls `print` with the name and the arguments of each event, until the returned object is
// destroyed.
std::shared_ptr<void> ListenToEvents(EventDispatcher& events,
                                     std::function<void(const std::string&)> print);

}  // namespace dev
