/*
 * Reads the schema in one pass and checks afterwards what may refer to later lines. A line without
 * indentation opens a table or an enum, and the indented lines below it belong to that one, so
 * Reader remembers which kind was opened last and appends to the last element of its list. Lookups
 * are resolved at once and must therefore follow the columns they name. The first error throws, so
 * the caller gets either a complete schema or none.
 */
#include "schema.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>
#include <stdexcept>

namespace {

using Tokens = std::vector<std::string>;

// Any run of spaces or tabs separates tokens, so columns can be aligned freely. A blank line gives
// no tokens.
Tokens Split(const std::string& line) {
    std::istringstream stream(line);
    Tokens tokens;
    for (std::string token; stream >> token;) tokens.push_back(token);
    return tokens;
}

// Converts a column's name to a field's name: "item_type" to ItemType.
std::string PropertyOf(const std::string& column) {
    // Underscores are dropped and raise the next letter. The other letters keep their case, so
    // "itemID" becomes ItemID.
    std::string property;
    bool raise = true;
    for (char c : column) {
        if (c != '_') property += raise ? static_cast<char>(std::toupper(c)) : c;
        raise = c == '_';
    }
    return property;
}

class Reader {
  public:
    explicit Reader(const std::string& path) : path_(path), file_(path) {
        if (!file_) throw std::runtime_error(path + ": cannot be read");
    }

    // Can be called only once, since it uses up the file and moves the schema out.
    Schema Read() {
        std::string commentAbove;  // the comment lines directly above, which describe the table
        for (std::string line; std::getline(file_, line);) {
            ++line_;
            // A # starts a comment wherever it stands, as there is no way to quote it. The text
            // begins two characters later, after the usual space. The min covers a # at the end of
            // the line, where substr would otherwise throw.
            const std::size_t hash = line.find('#');
            const std::string comment =
                hash == line.npos ? "" : line.substr(std::min(hash + 2, line.size()));
            const Tokens tokens = Split(line.substr(0, hash));
            if (!tokens.empty()) ReadLine(tokens, line.substr(0, hash), comment, commentAbove);
            // A line with tokens ends the block, and so does a blank line or an empty comment.
            // Thus a comment separated from the table by a blank line does not describe it.
            if (!tokens.empty() || comment.empty())
                commentAbove.clear();
            else
                commentAbove += (commentAbove.empty() ? "" : "\n// ") + comment;
        }
        Resolve();
        return std::move(schema_);
    }

  private:
    // Being noreturn, it lets ColumnIndex and Table end with a call of it instead of a return.
    [[noreturn]] void Fail(const std::string& what) const {
        throw std::runtime_error(line_ ? fmt::format("{}:{}: {}", path_, line_, what)
                                       : fmt::format("{}: {}", path_, what));
    }

    void ReadLine(const Tokens& tokens, const std::string& line, const std::string& comment,
                  const std::string& commentAbove) {
        // Only a space counts as indentation. A line that begins with a tab is taken for the start
        // of a table or an enum. The line can't be empty here, because it has tokens.
        if (line[0] != ' ') {
            inTable_ = tokens[0] == "table";
            if (inTable_ &&
                (tokens.size() == 3 || (tokens.size() == 5 && tokens[3] == "startup"))) {
                // A table is described by the comment above it, but an enum by the comment on its
                // own line.
                TableDef table{tokens[1], tokens[2], commentAbove};
                if (tokens.size() == 5) table.startup = tokens[4];
                schema_.tables.push_back(table);
                // Lookup 0 finds a single row by the first column. The generator relies on it
                // being there and numbers the lookups from the schema from 1.
                schema_.tables.back().lookups.push_back({false, {0}});
            } else if (tokens[0] == "enum" && tokens.size() == 2) {
                schema_.enums.push_back({tokens[1], comment, {}});
            } else {
                Fail("expected \"table NAME FILE [startup N]\" or \"enum NAME\"");
            }
        } else if (inTable_) {
            ReadTableLine(schema_.tables.back(), tokens, line, comment);
        } else if (tokens.size() == 2 && !schema_.enums.empty()) {
            schema_.enums.back().members.push_back({tokens[0], tokens[1], comment});
        } else {
            Fail("expected the name and the number of an enum member");
        }
    }

    void ReadTableLine(TableDef& table, const Tokens& tokens, const std::string& line,
                       const std::string& comment) {
        const Tokens rest(tokens.begin() + 1, tokens.end());
        // These four words are tested before columns, so no column can be called unique, many,
        // rows or member. Lookups name their columns by property, such as ItemType, not item_type.
        if (tokens[0] == "unique" || tokens[0] == "many") {
            LookupDef lookup{tokens[0] == "many", {}};
            for (const std::string& property : rest)
                lookup.columns.push_back(ColumnIndex(table, property));
            table.lookups.push_back(lookup);
        } else if (tokens[0] == "rows") {
            for (const std::string& row : rest) {
                // In "First=1" the = is at 5, so key is 6, the value is "1" and the name "First".
                // Without a =, npos + 1 wraps around to 0, and the whole token is the value.
                const std::size_t key = row.find('=') + 1;  // 0: the row has no name
                table.rows.push_back(row.substr(key));
                if (key != 0) table.namedRows.emplace_back(row.substr(0, key - 1), row.substr(key));
            }
        } else if (tokens[0] == "member") {
            // Taken from the line instead of the tokens, so that the spacing of the C++ code
            // survives. The 7 skips "member" and the space after it.
            table.extraMembers.push_back(line.substr(line.find("member") + 7) +
                                         (comment.empty() ? "" : "// " + comment));
        } else {
            table.columns.push_back(ReadColumn(tokens, comment));
        }
    }

    ColumnDef ReadColumn(const Tokens& tokens, const std::string& comment) {
        if (tokens.size() < 2) Fail("expected the name and the type of a column");
        ColumnDef column{tokens[0], PropertyOf(tokens[0]), tokens[1], comment};
        for (std::size_t i = 2; i < tokens.size(); ++i) {
            // A rule that needs a value but stands last matches no branch below and ends in Fail.
            // The ++i in the branches steps over the value, so that it is not read as a rule.
            const bool hasValue = i + 1 < tokens.size();
            if (tokens[i] == "consecutive")
                column.isConsecutive = true;
            else if (tokens[i] == "ascending")
                column.isAscending = true;
            else if (tokens[i] == "->" && hasValue)
                column.refersTo = tokens[++i];
            else if (tokens[i] == "same_length_as" && hasValue)
                column.sameLengthAs = tokens[++i];
            else if (tokens[i] == "min_length" && hasValue)
                column.minLength = tokens[++i];
            else
                Fail(fmt::format("unknown rule or missing value: {}", tokens[i]));
        }
        return column;
    }

    // Resolve also calls this just for the check and ignores the index.
    std::size_t ColumnIndex(const TableDef& table, const std::string& property) const {
        for (std::size_t i = 0; i < table.columns.size(); ++i)
            if (table.columns[i].property == property) return i;
        Fail(fmt::format("{} has no column {}", table.name, property));
    }

    const TableDef& Table(const std::string& name) const {
        for (const TableDef& table : schema_.tables)
            if (table.name == name) return table;
        Fail("unknown table " + name);
    }

    // Checks types and references. This is done after the whole file was read, because they can
    // refer to later lines. The errors have no line number.
    void Resolve() {
        // Tells Fail to leave out the line number, which would otherwise be that of the last line.
        line_ = 0;
        static const std::set<std::string> plain = {"int",     "long",    "ulong",  "ushort",
                                                    "float",   "bool",    "string", "int[]",
                                                    "float[]", "string[]"};
        std::set<std::string> enums;
        for (const EnumDef& e : schema_.enums) enums.insert(e.name);
        for (TableDef& table : schema_.tables)
            for (ColumnDef& column : table.columns) {
                // Only now are all enums known, so a column can use one that is declared further
                // down.
                column.isEnum = enums.contains(column.type);
                if (!column.isEnum && !plain.contains(column.type))
                    Fail(fmt::format("{}.{}: unknown type {}", table.name, column.name,
                                     column.type));
                if (!column.sameLengthAs.empty()) ColumnIndex(table, column.sameLengthAs);
                if (column.refersTo.empty()) continue;
                // A reference to "Item" becomes "Item.Id" if Id is the property of its first
                // column, and "Item.Type" is only checked. Afterwards every reference that is not
                // empty names both a table and a column.
                const std::size_t dot = column.refersTo.find('.');
                const TableDef& other = Table(column.refersTo.substr(0, dot));
                if (dot == column.refersTo.npos)
                    column.refersTo += "." + other.columns[0].property;
                else
                    ColumnIndex(other, column.refersTo.substr(dot + 1));
            }
    }

    std::string path_;
    std::ifstream file_;
    int line_ = 0;
    bool inTable_ = false;
    Schema schema_;
};

}  // namespace

// Drops the first folder and everything from the first dot or backslash: "a/item.csv" gives
// "item". Without a slash, npos + 1 is 0 and the name is kept from its start. The result names the
// generated header, so two tables must not share it.
std::string TableDef::HeaderName() const {
    std::string name = file.substr(file.find('/') + 1);
    return name.substr(0, name.find_first_of(".\\"));
}

Schema ReadSchema(const std::string& path) {
    return Reader(path).Read();
}
