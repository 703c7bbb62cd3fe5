// How panels and data modules reach the red dots.
#pragma once

#include <functional>
#include <string>

#include "core/events/event.h"

class RedPointNode;
class RedPointShowItem;

// A panel shows a red dot.
EVENT(129, ON_REDPOINT_REG,
      void(std::string path, RedPointShowItem* dot, std::function<void(RedPointNode&)> onChange));
EVENT(130, ON_REDPOINT_SET, void(std::string path, bool isOn));  // a red dot's state
EVENT(131, ON_REDPOINT_GET, void(std::string path));  // a panel asks for a red dot's state
