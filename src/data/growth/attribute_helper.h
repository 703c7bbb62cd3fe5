// Returns the icon, the name and the value of a character's attribute, as panels show them.
#pragma once

#include <string>

#include "config/tables/enums.h"

struct AttributeHelper {
    static std::string GetAttributeIconPath(Configs::Attribute type);
    static std::string GetAttributeName(Configs::Attribute type);
    static std::string GetAttributeValueStr(Configs::Attribute type, int value);  // "5" or "5%"
};
