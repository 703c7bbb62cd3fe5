// The content of schema/tables.schema. The first lines of that file explain its format.
#pragma once

#include <string>
#include <vector>

struct ColumnDef {
    std::string name{};
    std::string property{};
    std::string type{};  // a basic type such as int, a list such as int[], or an enum
    std::string comment{};
    std::string refersTo{};
    std::string sameLengthAs{};
    std::string minLength = "0";
    bool isConsecutive = false;
    bool isAscending = false;
    bool isEnum = false;
};

struct LookupDef {
    bool many;
    std::vector<std::size_t> columns{};
};

struct TableDef {
    std::string name{};
    std::string file{};
    std::string comment{};
    std::string startup = "0";
    std::vector<ColumnDef> columns{};
    std::vector<LookupDef> lookups{};
    std::vector<std::string> rows{};
    std::vector<std::pair<std::string, std::string>> namedRows{};  // name -> key
    std::vector<std::string> extraMembers{};

    std::string HeaderName() const;  // such as "item_conf"
};

struct EnumDef {
    struct Member {
        std::string name{};
        std::string value{};
        std::string comment{};
    };
    std::string name{};
    std::string comment{};
    std::vector<Member> members{};
};

struct Schema {
    std::vector<EnumDef> enums{};
    std::vector<TableDef> tables{};
};

// Throws std::runtime_error with the file and line of the first error.
Schema ReadSchema(const std::string& path);
