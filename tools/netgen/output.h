// Text output of the protoc plug-in: a new file, or an insertion into a file that protoc generates.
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

    // Sets the value of $name$ for the following texts.
    void Set(const std::string& name, const std::string& value) { values_[name] = value; }
    // Prints a text. A line break at its beginning is skipped.
    void Print(const char* text) { printer_.Print(values_, text + (*text == '\n')); }

  private:
    std::unique_ptr<google::protobuf::io::ZeroCopyOutputStream> stream_;
    google::protobuf::io::Printer printer_{stream_.get(), '$'};
    std::map<std::string, std::string> values_;
};
