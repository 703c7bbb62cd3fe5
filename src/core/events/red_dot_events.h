// Events with which panels and data modules use the red dots (red_point_module.h).
#pragma once

#include <functional>
#include <string>

#include "core/events/event.h"

class RedPointNode;
class RedPointShowItem;

// Connects a panel's red dot with a path of the tree. `onChange` is called when the state of the
// node at this path changes.
EVENT(129, ON_REDPOINT_REG,
      void(std::string path, RedPointShowItem* dot, std::function<void(RedPointNode&)> onChange));
EVENT(130, ON_REDPOINT_SET, void(std::string path, bool isOn));  // turns a red dot on or off
// Calls the `onChange` function of this path again, with the current state.
EVENT(131, ON_REDPOINT_GET, void(std::string path));
