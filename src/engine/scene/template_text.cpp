/*
 * Turns the text of a template into a tree of TemplateBlock values in a single pass, without a
 * separate list of tokens. ReadBelow() compares indentations and calls itself for the lines below
 * each block, ReadBlock() reads a block's first line, and Value() reads what follows an equals
 * sign. They share one position in the text and leave it right behind what they have read, so the
 * order of the calls is the grammar. Fail() throws a TemplateError, which ParseTemplateText()
 * turns into a message instead of a result.
 */
#include "engine/scene/template_text.h"

#include "engine/files/records.h"
#include "engine/scene/component_type.h"

namespace engine {
namespace {

class Reader {
  public:
    explicit Reader(std::string_view text) : text_(text) {}

    std::vector<TemplateBlock> Read() {
        std::vector<TemplateBlock> top;
        ReadBelow(top, nullptr, -1);
        return top;
    }

  private:
    // Reads the lines below a block, which are indented by more than `above` spaces. Below a
    // component or a part, each line is a field; below a node, each line begins a block.
    void ReadBelow(std::vector<TemplateBlock>& blocks, TemplateBlock* owner, int above) {
        // Ends without consuming the first line that is not deep enough, so that the callers can
        // compare the same line with their own indentation. With indentations of 0, 2, 4 and 0
        // spaces, the last line ends the nested calls and becomes a sibling of the first.
        for (int indent = -1; NextLine() && Indent() > above;) {
            if (indent < 0) indent = Indent();
            if (Indent() != indent)
                Fail("the indentation differs from the line above in this block");
            if (owner && owner->keyword != "/") {
                ReadField(*owner);
                if (!AtLineEnd()) Fail("unexpected text after the value");
            } else {
                blocks.push_back(ReadBlock());
                TemplateBlock& block = blocks.back();
                // Passes the saved indentation, because a list that spans several lines has moved
                // lineStart_, and Indent() would now measure another line. The reference stays
                // valid, since the call adds nothing to `blocks` itself.
                ReadBelow(block.blocks, &block, indent);
            }
        }
    }

    TemplateBlock ReadBlock() {
        TemplateBlock block;
        block.line = line_;
        if (Take('/')) {
            block.keyword = "/";
            block.name = Name();
        } else {
            block.keyword = Name();
        }
        while (!AtLineEnd()) {
            const std::size_t start = at_;
            const std::string word = Name();
            // In the first line of a block, the = must touch the name. The position goes back
            // because ReadField() reads the name itself.
            if (Peek() == '=') {
                at_ = start;
                ReadField(block);
            } else if (block.name.empty() && !FindComponentType(block.keyword)) {
                // In "/UISetting fill" the name is already set, so fill becomes a field that is
                // true. In "clip Show", Show is the name, as long as clip is not a component type.
                block.name = word;
            } else {
                block.Set({word, true, line_});
            }
        }
        return block;
    }

    void ReadField(TemplateBlock& block) {
        TemplateBlock::Field field;
        field.line = line_;
        field.name = Name();
        SkipBlanks();
        if (!Take('=')) Fail("expected = after " + field.name);
        SkipBlanks();
        field.value = Value(0);
        block.fields.push_back(std::move(field));
    }

    std::string Name() {
        SkipBlanks();
        if (Peek() == '"') return Text();
        const std::size_t start = at_;
        while (at_ < text_.size() && !std::strchr(" \t\r\n=,:{}[]\"", text_[at_])) ++at_;
        if (at_ == start) Fail("expected a name");
        return std::string(text_.substr(start, at_ - start));
    }

    Json Value(int depth) {
        // Bounds the recursion: a value inside 32 brackets is still read, one inside 33 is not.
        if (depth > 32) Fail("brackets are nested too deeply");
        // Only inside brackets may a value start on a later line. At depth 0, a missing value
        // makes Word() fail at the line end instead of taking text from the next line.
        if (depth > 0) SkipSpace();
        switch (Peek()) {
            case '"':
                return Text();
            case '[': {
                Json list = Json::array();
                for (++at_; !Closes(']');) list.push_back(Value(depth + 1));
                return list;
            }
            case '{': {
                Json record = Json::object();
                for (++at_; !Closes('}');) {
                    std::string key = Name();
                    SkipSpace();
                    if (!Take(':')) Fail("expected : after " + key);
                    record[std::move(key)] = Value(depth + 1);
                }
                return record;
            }
            default:
                return Word();
        }
    }

    // Returns whether the closing bracket of a list or object comes next, and skips it. If not,
    // skips the comma before the next element.
    bool Closes(char bracket) {
        SkipSpace();
        if (Take(bracket)) return true;
        // The comma is optional and may also come last: [1 2] and [1, 2,] both give two elements.
        if (Take(',')) SkipSpace();
        if (at_ >= text_.size()) Fail(std::string("a bracket is not closed: expected ") + bracket);
        return Take(bracket);
    }

    // Reads a number, true, false or null. Everything else is a string.
    Json Word() {
        const std::size_t start = at_;
        while (at_ < text_.size() && !std::strchr(" \t\r\n,{}[]\"", text_[at_])) ++at_;
        const std::string_view word = text_.substr(start, at_ - start);
        if (word.empty()) Fail("expected a value");
        if (word == "true" || word == "false") return word == "true";
        if (word == "null") return nullptr;
        // Integers are tried first, so 24 stays an integer instead of becoming a double.
        if (std::int64_t number = 0; detail::Parse(word, number)) return number;
        if (double number = 0; detail::Parse(word, number)) return number;
        return std::string(word);
    }

    std::string Text() {
        const std::size_t start = at_++;
        // Steps over a backslash together with the next character, so that an escaped quote does
        // not end the string. This can move at_ past the end of the text, so the size is checked
        // again before the slice is taken.
        while (at_ < text_.size() && text_[at_] != '"' && text_[at_] != '\n')
            at_ += text_[at_] == '\\' ? 2 : 1;
        if (at_ >= text_.size() || text_[at_] != '"') Fail("a string has no closing quote");
        ++at_;
        // The slice includes both quotes, which makes it a complete JSON string whose escapes the
        // parser decodes. With exceptions turned off, a failure gives a discarded value.
        const Json text = Json::parse(text_.substr(start, at_ - start), nullptr, false);
        if (text.is_discarded()) Fail("a string has an invalid escape sequence");
        return text.get<std::string>();
    }

    char Peek() const { return at_ < text_.size() ? text_[at_] : '\0'; }
    bool Take(char expected) {
        if (Peek() != expected) return false;
        ++at_;
        return true;
    }

    int Indent() const { return static_cast<int>(at_ - lineStart_); }

    void SkipBlanks() {
        while (Peek() == ' ' || Peek() == '\t' || Peek() == '\r') ++at_;
        // A # starts a comment only before a blank, a line end or another #, so color=#F4F1E8
        // keeps its value. The newline is not skipped, because AtLineEnd() has to see it.
        const bool comment =
            Peek() == '#' && (at_ + 1 >= text_.size() || std::strchr(" \t\r\n#", text_[at_ + 1]));
        if (comment) at_ = std::min(text_.find('\n', at_), text_.size());
    }
    bool AtLineEnd() {
        SkipBlanks();
        return at_ >= text_.size() || text_[at_] == '\n';
    }
    // Newlines have to be passed here, where line_ and lineStart_ advance with them. Otherwise,
    // line numbers and indentations would be wrong.
    void SkipSpace() {
        while (AtLineEnd() && at_ < text_.size()) {
            ++at_;
            ++line_;
            lineStart_ = at_;
        }
    }
    // Skips empty lines and comments. Returns false at the end of the text.
    bool NextLine() {
        SkipSpace();
        return at_ < text_.size();
    }

    [[noreturn]] void Fail(std::string what) const { throw TemplateError{line_, std::move(what)}; }

    std::string_view text_;
    std::size_t at_ = 0, lineStart_ = 0;
    int line_ = 1;
};

}  // namespace

// Returns the first match, as ReadField() keeps repeated names. The pointer is valid until
// `fields` changes.
const TemplateBlock::Field* TemplateBlock::Find(std::string_view field) const {
    for (const Field& candidate : fields)
        if (candidate.name == field) return &candidate;
    return nullptr;
}

void TemplateBlock::Set(Field field) {
    for (Field& old : fields)
        if (old.name == field.name) return void(old = std::move(field));
    fields.push_back(std::move(field));
}

Result<std::vector<TemplateBlock>> ParseTemplateText(std::string_view text, std::string_view file) {
    try {
        return {Reader(text).Read(), {}};
    } catch (const TemplateError& error) {
        return {{}, fmt::format("{}:{}: {}", file, error.line, error.what)};
    }
}

}  // namespace engine
