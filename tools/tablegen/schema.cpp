#include "schema.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>
#include <stdexcept>

namespace {

using Words = std::vector<std::string>;

Words Split(const std::string& line) {
    std::istringstream stream(line);
    Words words;
    for (std::string word; stream >> word;) words.push_back(word);
    return words;
}

// Converts a column's name to a field's name: "item_type" to ItemType.
std::string PropertyOf(const std::string& column) {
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

    Schema Read() {
        std::string above;  // the comment line above a table describes it
        for (std::string line; std::getline(file_, line);) {
            ++line_;
            const std::size_t hash = line.find('#');
            const std::string comment =
                hash == line.npos ? "" : line.substr(std::min(hash + 2, line.size()));
            const Words words = Split(line.substr(0, hash));
            if (!words.empty()) Block(words, line.substr(0, hash), comment, above);
            above = words.empty() ? comment : "";
        }
        Resolve();
        return std::move(schema_);
    }

  private:
    [[noreturn]] void Fail(const std::string& what) const {
        throw std::runtime_error(line_ ? fmt::format("{}:{}: {}", path_, line_, what)
                                       : fmt::format("{}: {}", path_, what));
    }

    void Block(const Words& words, const std::string& line, const std::string& comment,
               const std::string& above) {
        if (line[0] != ' ') {
            inTable_ = words[0] == "table";
            if (inTable_ && (words.size() == 3 || (words.size() == 5 && words[3] == "startup"))) {
                TableDef table{words[1], words[2], above};
                if (words.size() == 5) table.startup = words[4];
                schema_.tables.push_back(table);
                schema_.tables.back().lookups.push_back({false, {0}});
            } else if (words[0] == "enum" && words.size() == 2) {
                schema_.enums.push_back({words[1], comment, {}});
            } else {
                Fail("neither a table nor an enum");
            }
        } else if (inTable_) {
            TableLine(schema_.tables.back(), words, line, comment);
        } else if (words.size() == 2 && !schema_.enums.empty()) {
            schema_.enums.back().members.push_back({words[0], words[1], comment});
        } else {
            Fail("an enum's member has a name and a number");
        }
    }

    void TableLine(TableDef& table, const Words& words, const std::string& line,
                   const std::string& comment) {
        const Words rest(words.begin() + 1, words.end());
        if (words[0] == "unique" || words[0] == "many") {
            LookupDef lookup{words[0] == "many", {}};
            for (const std::string& property : rest)
                lookup.columns.push_back(ColumnIndex(table, property));
            table.lookups.push_back(lookup);
        } else if (words[0] == "rows") {
            for (const std::string& row : rest) {
                const std::size_t key = row.find('=') + 1;  // 0: has no name
                table.rows.push_back(row.substr(key));
                if (key != 0) table.namedRows.emplace_back(row.substr(0, key - 1), row.substr(key));
            }
        } else if (words[0] == "also") {
            table.also.push_back(line.substr(line.find("also") + 5) +
                                 (comment.empty() ? "" : "// " + comment));
        } else {
            table.columns.push_back(Column(words, comment));
        }
    }

    ColumnDef Column(const Words& words, const std::string& comment) {
        if (words.size() < 2) Fail("a column has a name and a type");
        ColumnDef column{words[0], PropertyOf(words[0]), words[1], comment};
        for (std::size_t i = 2; i < words.size(); ++i) {
            const bool more = i + 1 < words.size();
            if (words[i] == "counts")
                column.counts = true;
            else if (words[i] == "rises")
                column.rises = true;
            else if (words[i] == "->" && more)
                column.refersTo = words[++i];
            else if (words[i] == "beside" && more)
                column.beside = words[++i];
            else if (words[i] == "least" && more)
                column.least = words[++i];
            else
                Fail("unknown word " + words[i]);
        }
        return column;
    }

    std::size_t ColumnIndex(const TableDef& table, const std::string& property) const {
        for (std::size_t i = 0; i < table.columns.size(); ++i)
            if (table.columns[i].property == property) return i;
        Fail(fmt::format("{} has no column {}", table.name, property));
    }

    const TableDef& Table(const std::string& name) const {
        for (const TableDef& table : schema_.tables)
            if (table.name == name) return table;
        Fail("no table " + name);
    }

    // Checks references after everything has been read, because they can refer to later tables.
    // Errors then have no line number.
    void Resolve() {
        line_ = 0;
        static const std::set<std::string> plain = {"int",     "long",    "ulong",  "ushort",
                                                    "float",   "bool",    "string", "int[]",
                                                    "float[]", "string[]"};
        std::set<std::string> enums;
        for (const EnumDef& e : schema_.enums) enums.insert(e.name);
        for (TableDef& table : schema_.tables)
            for (ColumnDef& column : table.columns) {
                column.isEnum = enums.contains(column.type);
                if (!column.isEnum && !plain.contains(column.type))
                    Fail(fmt::format("{}.{}: unknown type {}", table.name, column.name,
                                     column.type));
                if (!column.beside.empty()) ColumnIndex(table, column.beside);
                if (column.refersTo.empty()) continue;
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

std::string TableDef::HeaderName() const {
    std::string name = file.substr(file.find('/') + 1);
    return name.substr(0, name.find_first_of(".\\"));
}

Schema ReadSchema(const std::string& path) {
    return Reader(path).Read();
}
