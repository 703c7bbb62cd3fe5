// schema/tables.schema as the generator sees it; its own first lines explain the format.
#pragma once

#include <string>
#include <vector>

struct ColumnDef {
    std::string name{};
    std::string property{};
    std::string type{};  // a plain type such as int, a list of one such as int[], or an enum
    std::string comment{};
    std::string refersTo{};
    std::string beside{};
    std::string least = "0";
    bool counts = false;
    bool rises = false;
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
    std::vector<std::pair<std::string, std::string>> namedRows{};  // and their keys
    std::vector<std::string> also{};

    std::string HeaderName() const;  // item_conf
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

// Throws std::runtime_error with file and line of the first mistake.
Schema ReadSchema(const std::string& path);
