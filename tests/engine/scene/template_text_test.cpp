/*
 * Checks the parser that turns template text into a tree of blocks with fields and child blocks.
 * Show flattens the tree into one line, so that a single comparison covers names, line numbers,
 * values and nesting.
 */
#include "engine/scene/template_text.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Returns all blocks as one line of text.
std::string Show(const std::vector<TemplateBlock>& blocks) {
    std::string text;
    for (const TemplateBlock& block : blocks) {
        // Keyword and name are joined without a gap, so clip Show becomes clipShow(.
        text += block.keyword + block.name + "(";
        for (const auto& field : block.fields)
            text += fmt::format("{}@{}={} ", field.name, field.line, field.value.dump());
        text += Show(block.blocks) + ")";
    }
    return text;
}

TEST(TemplateText, ReadsNodesComponentsAndValues) {
    const char* text = R"(# a comment
/Root active=false   # another

  Image sprite=ui/a.png color=#F0F size=[1, -2.5e1]
  Rows
    list = [{name: "音\n量", max: 1},
            {name: b, on: true}]
    node = @Panel/Title
  /"Two Words"
clip Show length=0.3
)";
    const auto blocks = ParseTemplateText(text, "a");
    ASSERT_TRUE(blocks) << blocks.error;
    EXPECT_EQ(Show(*blocks),
              R"(/Root(active@2=false Image(sprite@4="ui/a.png" color@4="#F0F" size@4=[1,-25.0] ))"
              R"(Rows(list@6=[{"name":"音\n量","max":1},{"name":"b","on":true}] )"
              R"(node@8="@Panel/Title" )/Two Words())clipShow(length@10=0.3 ))");
}

TEST(TemplateText, KeepsNumbersThatAreTooLarge) {
    // The first number does not fit into 64 bits and becomes a double. 1e999 exceeds even a
    // double, so its text is kept as a string.
    EXPECT_EQ(Show(*ParseTemplateText("a b=99999999999999999999 c=1e999", "f")),
              "a(b@1=1e+20 c@1=\"1e999\" )");
}

TEST(TemplateText, ErrorsNameTheLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"/A\n  Image size=[1, 2\n", "f:3: a bracket is not closed: expected ]"},
        {"/A\n  Image text=\"open\n", "f:2: a string has no closing quote"},
        {"/A\n    Image\n  Text\n",
         "f:3: the indentation differs from the line above in this block"},
        {"/A\n  Image\n    size 3\n", "f:3: expected = after size"},
        {"/A\n  Image size=\n", "f:2: expected a value"},
        {"/A\n  Image text=\"\\q\"\n", "f:2: a string has an invalid escape sequence"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(ParseTemplateText(text, "f").error, expected);
}

}  // namespace
