// Returns the icon, the name and the value of a character's attribute, as panels show them.
#pragma once

#include <string>

#include "config/tables/enums.h"

struct AttributeHelper {
    static std::string GetAttributeIconPath(Configs::Attribute type);
    static std::string GetAttributeName(Configs::Attribute type);
    // Returns "5" or "5%", for example.
    static std::string GetAttributeValueStr(Configs::Attribute type, int value);
};
