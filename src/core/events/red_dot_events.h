// Events with which panels and data modules use the red dots (red_point_module.h).
#pragma once

#include <functional>
#include <string>

#include "core/events/event.h"

class RedPointNode;
class RedPointShowItem;

// Connects a panel's red dot with a path of the tree. `onChange` is called when its state changes.
EVENT(129, ON_REDPOINT_REG,
      void(std::string path, RedPointShowItem* dot, std::function<void(RedPointNode&)> onChange));
EVENT(130, ON_REDPOINT_SET, void(std::string path, bool isOn));  // sets a red dot
EVENT(131, ON_REDPOINT_GET, void(std::string path));  // notifies the panels of a red dot's state
