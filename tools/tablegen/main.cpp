// Generates the C++ code of the config tables: a header for each table, the enums, and descriptions
// of the columns, which src/config/table.cpp uses to load the tables. The build runs it:
//
//   tablegen schema/tables.schema OUTPUT_FOLDER SOURCE_COUNT
//
// The descriptions are divided into SOURCE_COUNT files, so that they compile in parallel.
#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>

#include "schema.h"

namespace {

const std::string banner = "// Generated from schema/tables.schema.\n";

// Throws for a type that is not in the map. ReadSchema has already rejected such types, so its
// list of plain types and this map must be extended together.
std::string TypeName(const ColumnDef& column) {
    static const std::map<std::string, std::string> names = {
        {"int", "int"},
        {"long", "std::int64_t"},
        {"ulong", "std::uint64_t"},
        {"ushort", "std::uint16_t"},
        {"float", "float"},
        {"bool", "bool"},
        {"string", "std::string"},
        {"int[]", "std::vector<int>"},
        {"float[]", "std::vector<float>"},
        {"string[]", "std::vector<std::string>"},
    };
    // The enum needs its namespace, because a field may have the same name.
    return column.isEnum ? "Configs::" + column.type : names.at(column.type);
}

// Returns the name of a CellType value: "int[]" becomes IntList and "ulong" becomes Ulong. Enum
// columns are read as Int, which fits because Enums() declares each enum with int as its
// underlying type.
std::string CellTypeName(const ColumnDef& column) {
    if (column.isEnum) return "Int";
    std::string name = column.type.substr(0, column.type.find('['));
    name[0] = static_cast<char>(std::toupper(name[0]));
    return name + (column.type.ends_with("[]") ? "List" : "");
}

// Changes only the first letter: ItemType becomes itemType.
std::string Lower(std::string name) {
    name[0] = static_cast<char>(std::tolower(name[0]));
    return name;
}

std::string Comment(const std::string& text) {
    return text.empty() ? "" : "  // " + text;
}

// With a string_view, callers can look up a row by a literal without creating a std::string.
std::string ArgumentType(const ColumnDef& column) {
    return column.type == "string" ? "std::string_view" : TypeName(column);
}

std::string Enums(const Schema& schema) {
    std::string out = banner + "#pragma once\n\nnamespace Configs {\n";
    for (const EnumDef& e : schema.enums) {
        // In a format string "{{" prints a single brace, so "{{{}" is an opening brace followed by
        // the comment.
        out += fmt::format("\nenum class {} : int {{{}\n", e.name, Comment(e.comment));
        for (const auto& member : e.members)
            out +=
                fmt::format("    {} = {},{}\n", member.name, member.value, Comment(member.comment));
        out += "};\n";
    }
    return out + "\n}  // namespace Configs\n";
}

// For lookup number 2 of a table Item, with many rows by the int columns Type and Level, this
// writes ManyByTypeLevel(int type, int level), which returns FindRows(2, type, level). The number
// is the position in table.lookups. It must stay equal to the position in the array that
// Description writes, or the function would search by other columns.
std::string LookupFunction(const TableDef& table, std::size_t number) {
    const LookupDef& lookup = table.lookups[number];
    std::string name, parameters, arguments;
    for (std::size_t index : lookup.columns) {
        const ColumnDef& column = table.columns[index];
        name += column.property;
        parameters += fmt::format("{}{} {}", parameters.empty() ? "" : ", ", ArgumentType(column),
                                  Lower(column.property));
        arguments += ", " + Lower(column.property);
    }
    return fmt::format(
        "    static {} {}{}({}) {{\n        return {}({}{});\n    }}\n",
        lookup.many ? fmt::format("Rows<{}>", table.name) : fmt::format("const {}*", table.name),
        lookup.many ? "ManyBy" : "GetBy", name, parameters, lookup.many ? "FindRows" : "FindRow",
        number, arguments);
}

std::string Header(const TableDef& table) {
    std::string out = banner + "#pragma once\n\n";
    if (!table.extraMembers.empty()) out += "#include <unordered_map>\n\n";
    out +=
        "#include \"config/table.h\"\n#include \"config/tables/enums.h\"\n\nnamespace Configs "
        "{\n\n";

    // A comment of several lines works here, because the schema reader joins its lines with "\n//
    // ". The "{{}}" after a field's name prints as {}, so that numbers start as 0 instead of being
    // uninitialized.
    out += fmt::format("// {}\nstruct {} {{\n", table.comment, table.name);
    for (const ColumnDef& column : table.columns)
        out += fmt::format("    {} {}{{}};{}\n", TypeName(column), column.property,
                           Comment(column.comment));
    for (const std::string& member : table.extraMembers) out += "    " + member + "\n";
    out += "};\n\n";

    // The first column is the key, so its type becomes the class's key argument. This agrees with
    // lookup 0, which the schema reader always sets to column 0.
    out += fmt::format("class {0}Manager : public TableClass<{0}Manager, {0}, {1}> {{\n  public:\n",
                       table.name, ArgumentType(table.columns[0]));
    out += fmt::format("    static constexpr const char* CsvFile = \"{}\";\n", table.file);
    out += "    static Table table;\n";
    for (const auto& [name, key] : table.namedRows)
        out += fmt::format("    static constexpr int {} = {};\n", name, key);
    // Starts at 1, because lookup 0 is the one by key that every table has, and no function is
    // written for it.
    for (std::size_t i = 1; i < table.lookups.size(); ++i) out += LookupFunction(table, i);
    out += "};\n\n}  // namespace Configs\n";
    // Callers write Configs::PoolManager, because the short name could also mean an object pool.
    if (table.name != "Pool") out += fmt::format("\nusing Configs::{}Manager;\n", table.name);
    return out;
}

// Writes three arrays and then the TableInfo that refers to them, so the arrays must come first.
// Their names begin with the table's name in Lower form, which Source uses again to name the
// TableInfo. The offsetof of each column records where its value is located in the row's struct.
std::string Description(const TableDef& table) {
    const std::string prefix = Lower(table.name);
    std::string out = fmt::format("constexpr Column {}Columns[] = {{\n", prefix);
    for (const ColumnDef& column : table.columns)
        out += fmt::format(
            "    {{\"{}\", \"{}\", CellType::{}, offsetof({}, {}), \"{}\", \"{}\", {}, {}, {}}},\n",
            column.name, column.property, CellTypeName(column), table.name, column.property,
            column.refersTo, column.sameLengthAs, column.minLength, column.isConsecutive,
            column.isAscending);
    out += fmt::format("}};\nconstexpr Lookup {}Lookups[] = {{", prefix);
    // A lookup of many rows by the columns 1 and 3 becomes "{true, 1, 3}, ". The format library
    // prints a bool as true or false, which is valid C++ as it stands.
    for (const LookupDef& lookup : table.lookups) {
        out += fmt::format("{{{}", lookup.many);
        for (std::size_t column : lookup.columns) out += fmt::format(", {}", column);
        out += "}, ";
    }
    // A std::array, because a table may list no rows, and a built-in array can't have the size 0.
    out += fmt::format("}};\nconstexpr std::array<int, {}> {}Rows = {{", table.rows.size(), prefix);
    for (const std::string& row : table.rows) out += row + ", ";
    return out + fmt::format(
                     "}};\n"
                     "constexpr TableInfo {0}Info{{\"{1}\", {1}Manager::CsvFile, {2}, "
                     "{0}Columns, {0}Lookups, {0}Rows, sizeof({1}), MakeRecords<{1}>, "
                     "LoadAfter<{1}>}};\n\n",
                     prefix, table.name, table.startup);
}

// Collects three texts in one pass, because the includes must precede all descriptions, and each
// description must precede the definition that uses it. The constinit makes the compiler reject a
// table that would need code to run at startup, so tables can already be used while other global
// objects are being initialized.
std::string Source(const std::vector<TableDef>& tables) {
    std::string includes = "#include <array>\n#include <cstddef>\n\n", descriptions, definitions;
    for (const TableDef& table : tables) {
        includes += fmt::format("#include \"config/tables/{}.h\"\n", table.HeaderName());
        descriptions += Description(table);
        definitions += fmt::format("constinit Table {}Manager::table{{{}Info}};\n", table.name,
                                   Lower(table.name));
    }
    return banner + includes + "\nnamespace Configs {\n\nnamespace {\n\n" + descriptions +
           "}  // namespace\n\n" + definitions + "\n}  // namespace Configs\n";
}

// The generated function returns a span over a static array, so the result stays valid after the
// call. The tables keep the order of the schema.
std::string AllTables(const Schema& schema) {
    std::string includes, list;
    for (const TableDef& table : schema.tables) {
        includes += fmt::format("#include \"config/tables/{}.h\"\n", table.HeaderName());
        list += fmt::format("    &{}Manager::table,\n", table.name);
    }
    return banner + includes + "\nnamespace Configs {\n\nstd::span<Table* const> AllTables() {\n" +
           "    static Table* const all[] = {\n" + list +
           "    };\n    return all;\n}\n\n}  // namespace Configs\n";
}

// Writes a file only if its content has changed, so that unchanged files are not compiled again.
void Write(const std::filesystem::path& path, const std::string& text) {
    std::ifstream old(path, std::ios::binary);
    // A file that does not exist yet fails the first test and is written. Both streams are binary,
    // so the comparison sees the exact bytes that were written.
    if (old && std::string(std::istreambuf_iterator<char>(old), {}) == text) return;
    // The same path is opened for writing next, which some systems refuse while it is still open
    // for reading.
    old.close();
    std::ofstream file(path, std::ios::binary);
    // The flush brings out errors such as a full disk here. Without it, the buffer would be
    // written by the destructor, which ignores failures.
    if (!(file << text).flush()) throw std::runtime_error(path.string() + ": cannot be written");
}

}  // namespace

// The handler covers the whole function, so any error from the schema, the arguments or the files
// ends as one message and the exit code 1.
int main(int count, char** values) try {
    if (count != 4) throw std::runtime_error("usage: tablegen SCHEMA OUTPUT_FOLDER SOURCE_COUNT");
    const Schema schema = ReadSchema(values[1]);
    const std::filesystem::path folder = values[2];
    std::filesystem::create_directories(folder);

    Write(folder / "enums.h", Enums(schema));
    Write(folder / "all_tables.cpp", AllTables(schema));
    for (const TableDef& table : schema.tables)
        Write(folder / (table.HeaderName() + ".h"), Header(table));

    const std::size_t sources = std::stoul(values[3]);
    for (std::size_t i = 0; i < sources; ++i) {
        // Returns the first table of part n. Ten tables in four parts start at 0, 2, 5 and 7 and
        // end at 10. Each part ends where the next begins, so no table is lost or written twice.
        // The multiplication must come before the division, or the rounding would drop tables.
        const auto part = [&](std::size_t n) {
            return schema.tables.begin() +
                   static_cast<std::ptrdiff_t>(schema.tables.size() * n / sources);
        };
        // The two iterators in braces form a vector of the tables between them. If there are more
        // sources than tables, some files contain no table but are still written, so the build can
        // count on their names.
        Write(folder / fmt::format("tables{}.cpp", i), Source({part(i), part(i + 1)}));
    }
    return 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}
