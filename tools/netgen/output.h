// Writes generated code to a new file, or inserts it into a file that protoc generates. `place`
// names an insertion point of protoc, such as "class_scope:Shop.OpenGiftReq".
#pragma once

#include <google/protobuf/compiler/code_generator.h>
#include <google/protobuf/io/printer.h>
#include <google/protobuf/io/zero_copy_stream.h>

#include <map>
#include <memory>
#include <string>

class Output {
  public:
    Output(google::protobuf::compiler::GeneratorContext& context, const std::string& file)
        : stream_(context.Open(file)) {}
    Output(google::protobuf::compiler::GeneratorContext& context, const std::string& file,
           const std::string& place)
        : stream_(context.OpenForInsert(file, place)) {}

    // Sets the text that replaces $name$ in later calls of Print().
    void Set(const std::string& name, const std::string& value) { values_[name] = value; }
    // Writes a text. If it begins with a line break, this line break is left out.
    void Print(const char* text) { printer_.Print(values_, text + (*text == '\n')); }

  private:
    std::unique_ptr<google::protobuf::io::ZeroCopyOutputStream> stream_;
    google::protobuf::io::Printer printer_{stream_.get(), '$'};
    std::map<std::string, std::string> values_;
};
