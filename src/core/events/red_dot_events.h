// Events with which panels and data modules control the red notification dots. The state of each
// dot has a path, such as "Main|Shop" (red_point_module.h).
#pragma once

#include <functional>
#include <string>

#include "core/events/event.h"

class RedPointNode;
class RedPointShowItem;

// Connects a red dot on a panel with the state at this path. When the state changes, the dot is
// updated and `onChange` is called. No code sends this event yet: panels call
// RedPointShowItem::ShowStateOf().
EVENT(129, ON_REDPOINT_REG,
      void(std::string path, RedPointShowItem* dot, std::function<void(RedPointNode&)> onChange));
// Turns the red dots with this path on or off.
EVENT(130, ON_REDPOINT_SET, void(std::string path, bool isOn));
// Updates the red dots with this path and calls their `onChange` function, although the state has
// not changed.
EVENT(131, ON_REDPOINT_GET, void(std::string path));
